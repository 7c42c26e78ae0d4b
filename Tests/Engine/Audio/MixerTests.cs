/*
 * Judges the mixer by the samples it gives out: Peak tells how loud they are, Jump whether they
 * click. Each Hear goes on where the last one ended, so the order of changes and Hear calls is the
 * timeline of a test. xUnit makes a new instance for each test, so no voice is left over from
 * another.
 */
namespace Engine.Tests.Sounds;

public sealed class MixerTests
{
    /// <summary>
    /// A whole number of waves fits into a second, so a looped Tone(1) has no seam that would
    /// itself click.
    /// </summary>
    private const int Hertz = 300;
    private const float Block = 256f / Mixer.Rate;
    private readonly Mixer mixer = new();

    /// <summary>
    /// Its steepest step is about level * Tau * Hertz / Rate, from which the limits for Jump are
    /// worked out.
    /// </summary>
    private static SoundFile Tone(float seconds, float level = 0.5f, int rate = Mixer.Rate) =>
        SoundFile.FromSamples(rate, 1, [.. Enumerable.Range(0, (int)(seconds * rate)).Select(i => (short)(MathF.Sin(MathF.Tau * Hertz * i / rate) * level * 32767))], loops: true);

    private static VoiceState At(float volume, bool loop = false, bool paused = false) => new(volume, loop, paused, 0);

    /// <summary>The left channel of the next part of a second.</summary>
    private float[] Hear(float seconds)
    {
        // Two floats for each moment, left and right in turn; Hear keeps the even places.
        var samples = new float[(int)MathF.Round(seconds * Mixer.Rate) * 2];
        mixer.Take(samples);
        return [.. samples.Where((_, i) => i % 2 == 0)];
    }

    private static float Peak(IEnumerable<float> samples) => samples.Max(MathF.Abs);

    /// <summary>The greatest step from one sample to the next; a pure tone has a small one, a click a large one.</summary>
    private static float Jump(float[] samples) => samples.Zip(samples.Skip(1), (a, b) => MathF.Abs(b - a)).Max();

    [Fact]
    public void NothingClicksWhateverIsDoneToAVoice()
    {
        var heard = new List<float>();
        var voice = mixer.Start(Tone(1), At(1, loop: true));
        Then(() => { }, 0.5f);
        Then(() => mixer.Update(voice, At(0)), 0);
        Then(() => mixer.Update(voice, At(0.8f)), 0.4f);
        Then(() => mixer.Update(voice, At(0.8f, paused: true)), 0);
        Then(() => mixer.Update(voice, At(0.8f)), 0.4f);
        Then(() => mixer.Stop(voice), 0);
        Assert.False(mixer.Busy);
        Assert.InRange(Jump([.. heard]), 0, 1.5f * 0.5f * MathF.Tau * Hertz / Mixer.Rate);

        void Then(Action change, float peak)
        {
            change();
            heard.AddRange(Hear(0.0512f));  // odd, so that each change meets another part of the wave
            // The change has faded in or out by now, so only this part is measured for loudness,
            // while Jump later sees both.
            var settled = Hear(0.05f);
            heard.AddRange(settled);
            Assert.Equal(peak, Peak(settled), 0.02f);
        }
    }

    /// <summary>Nobody asks for more once it is not busy: what is left over would be heard when sound begins again.</summary>
    [Fact]
    public void WhatFadesIsHeardToItsEnd()
    {
        var voice = mixer.Start(Tone(1), At(1, loop: true));
        Hear(20 * Block);
        mixer.Update(voice, At(1, paused: true));
        while (mixer.Busy) Hear(Block);
        mixer.Update(voice, At(1));
        Assert.InRange(Peak(Hear(Block)), 0, 0.001f);
    }

    [Fact]
    public void AfterAGapSoundComesBackSoftly()
    {
        mixer.Start(Tone(1), At(1, loop: true));
        Hear(20 * Block);
        mixer.BeginSoftly();
        var heard = Hear(0.05f);
        // The 0 in front stands for the silence of the gap, so that a hard first sample counts as
        // a jump.
        Assert.InRange(Jump([0, .. heard]), 0, 1.2f * 0.5f * MathF.Tau * Hertz / Mixer.Rate);
        Assert.Equal(0.5f, Peak(heard), 0.02f);
    }

    [Fact]
    public void ManyLoudSoundsAreNotDistorted()
    {
        var loud = Tone(2, level: 0.9f);
        for (var i = 0; i < Audio.RealVoices; i++) Assert.NotEqual(0, mixer.Start(loud, At(1)));
        var heard = Hear(1.5f);
        // So many voices at 0.9 would add up to far more than 1; the mix has to stay loud and yet
        // within range.
        Assert.InRange(Peak(heard), 0.8f, 1);
        // Leaves out the first 4410 samples, in which the level may still settle. The limit is
        // that of a tone at full level, so waves cut off flat would exceed it.
        Assert.InRange(Jump(heard[4410..]), 0, 1.2f * MathF.Tau * Hertz / Mixer.Rate);
        Hear(1);
        mixer.Start(Tone(1), At(1));
        // The loud tones ended at 2 seconds, and a single one must have its own level again.
        Assert.Equal(0.5f, Peak(Hear(0.5f)), 0.02f);
    }

    [Fact]
    public void AVoiceEndsWithItsSoundAndItsNumberIsNotThatOfTheNext()
    {
        var first = mixer.Start(Tone(0.1f, rate: 22050), At(1));
        Hear(0.09f);
        Assert.True(mixer.Playing(first));
        Hear(0.03f);
        // 0.12 seconds have gone by: the tone lasts 0.1 seconds although its rate is not the
        // mixer's.
        Assert.False(mixer.Playing(first));
        mixer.Stop(first);
        Hear(0.01f);
        var second = mixer.Start(Tone(0.1f), At(1));
        // The number of an ended voice must not stop the one that came after it.
        mixer.Stop(first);
        Hear(0.05f);
        Assert.Equal((false, true), (mixer.Playing(first), mixer.Playing(second)));
    }
}
