namespace Engine;

/// <summary>
/// Adds up what all voices play. Whatever becomes louder, softer or silent does so over a few milliseconds, so that nothing clicks; when many sounds
/// meet, the whole gets softer instead of distorted. The game's thread starts and steers voices, another one asks for their sum.
/// </summary>
/// <param name="ceiling">No sample of the sum is greater.</param>
internal sealed class Mixer(float ceiling = 0.97f)
{
    internal const int Rate = 44100, Channels = 2;
    private const int Slots = 2 * Audio.RealVoices, BlockSamples = 256, RampSamples = Rate / 100;
    private const float RecoverySeconds = 0.3f;

    /// <summary>One sound that plays. Who starts it owns it until it is in use; then the mixer does until it is free again.</summary>
    private sealed class Voice
    {
        internal readonly short[] Read = new short[BlockSamples * 2 * Channels];
        internal SoundFile.Reader? Reader;
        internal SoundFile File = null!;
        internal int Number;
        internal volatile float Volume;
        internal volatile bool InUse, Loop, Paused, Stopping, Over;
        internal float Gain, Between;
        internal float LastLeft, LastRight, NextLeft, NextRight;
        internal int ReadCount, ReadAt;
    }

    private readonly Voice[] voices = [.. Enumerable.Range(0, Slots).Select(_ => new Voice())];
    private readonly float[] ahead = new float[BlockSamples * Channels], block = new float[BlockSamples * Channels];
    private float aheadPeak, aheadLimit = 1, gain = 1;
    private int taken = BlockSamples, lastNumber;

    /// <summary>Whether anything is still to be heard, or to be ended. The end of a fade is mixed before it is heard.</summary>
    internal bool Busy => aheadPeak > 0 || Array.Exists(voices, static v => v.InUse && (!v.Paused || v.Stopping || v.Gain > 0));

    internal int Start(SoundFile file, in VoiceState state)
    {
        foreach (var voice in voices)
        {
            if (voice.InUse) continue;
            var first = (int)(state.StartSeconds * file.Rate);
            if (voice.Reader is null) voice.Reader = new SoundFile.Reader(file);
            voice.Reader.Open(file, first);
            (voice.File, voice.Volume, voice.Loop, voice.Paused) = (file, state.Volume, state.Loop, state.Paused);
            (voice.Stopping, voice.Over, voice.ReadCount, voice.ReadAt, voice.Between) = (false, false, 0, 0, 1);
            (voice.LastLeft, voice.LastRight, voice.NextLeft, voice.NextRight) = (0, 0, 0, 0);
            // Sounds begin softly by themselves, but not in their middle.
            voice.Gain = first > 0 || state.Loop || state.Paused ? 0 : state.Volume;
            voice.Number = ++lastNumber * Slots + Array.IndexOf(voices, voice);
            voice.InUse = true;
            return voice.Number;
        }
        return 0;
    }

    internal void Update(int number, in VoiceState state)
    {
        if (Find(number) is { } voice) (voice.Volume, voice.Paused) = (state.Volume, state.Paused);
    }

    internal bool Playing(int number) => Find(number) is { Over: false };

    internal void Stop(int number)
    {
        if (Find(number) is { } voice) voice.Stopping = true;
    }

    /// <summary>There was a gap, after which nothing sets in at full strength.</summary>
    internal void BeginSoftly()
    {
        Array.Clear(ahead);
        foreach (var voice in voices)
            if (voice.InUse) voice.Gain = 0;
    }

    private Voice? Find(int number) => voices[number % Slots] is { InUse: true } voice && voice.Number == number ? voice : null;

    /// <summary>Hands out the next samples of the sum, left and right in turn.</summary>
    internal void Take(Span<float> into)
    {
        for (var done = 0; done < into.Length;)
        {
            if (taken == BlockSamples)
            {
                MixBlock();
                taken = 0;
            }
            var count = Math.Min(into.Length - done, (BlockSamples - taken) * Channels);
            block.AsSpan(taken * Channels, count).CopyTo(into[done..]);
            done += count;
            taken += count / Channels;
        }
    }

    /// <summary>Mixes one block ahead of what is heard, to know in time how much softer it has to be.</summary>
    private void MixBlock()
    {
        ahead.CopyTo(block, 0);
        Array.Clear(ahead);
        foreach (var voice in voices)
            if (voice.InUse) Add(voice);
        aheadPeak = 0;
        foreach (var sample in ahead) aheadPeak = Math.Max(aheadPeak, Math.Abs(sample));
        var limit = Math.Min(1, ceiling / Math.Max(aheadPeak, 1e-6f));
        var next = Math.Min(Math.Min(aheadLimit, limit), gain + (float)BlockSamples / Rate / RecoverySeconds);
        if (gain < 1 || next < 1)
            for (var i = 0; i < block.Length; i++) block[i] *= gain + (next - gain) * i / block.Length;
        (gain, aheadLimit) = (next, limit);
    }

    private void Add(Voice voice)
    {
        var step = (float)voice.File.Rate / Rate;
        for (var i = 0; i < BlockSamples; i++)
        {
            var wanted = voice.Stopping || voice.Paused ? 0 : voice.Volume;
            voice.Gain += Math.Clamp(wanted - voice.Gain, -1f / RampSamples, 1f / RampSamples);
            if (voice.Gain == 0 && (voice.Stopping || voice.Paused)) break;
            for (voice.Between += step; voice.Between >= 1; voice.Between--)
            {
                (voice.LastLeft, voice.LastRight) = (voice.NextLeft, voice.NextRight);
                if (!Advance(voice)) break;
            }
            if (voice.Over) break;
            ahead[i * 2] += (voice.LastLeft + (voice.NextLeft - voice.LastLeft) * voice.Between) * voice.Gain;
            ahead[i * 2 + 1] += (voice.LastRight + (voice.NextRight - voice.LastRight) * voice.Between) * voice.Gain;
        }
        if (voice.Stopping && (voice.Over || voice.Gain == 0)) voice.InUse = false;
    }

    /// <summary>Reads the voice's next sample; false at its end.</summary>
    private static bool Advance(Voice voice)
    {
        var channels = voice.File.Channels;
        if (voice.ReadAt == voice.ReadCount)
        {
            voice.ReadAt = 0;
            voice.ReadCount = voice.Reader!.Read(voice.Read.AsSpan(0, BlockSamples * channels));
            if (voice.ReadCount == 0 && voice.Loop)
            {
                voice.Reader.Position = 0;
                voice.ReadCount = voice.Reader.Read(voice.Read.AsSpan(0, BlockSamples * channels));
            }
            if (voice.ReadCount == 0)
            {
                voice.Over = true;
                return false;
            }
        }
        var at = voice.ReadAt++ * channels;
        (voice.NextLeft, voice.NextRight) = (voice.Read[at] / 32768f, voice.Read[at + channels - 1] / 32768f);
        return true;
    }
}
