/*
 * Plays generated sine notes and shows through the brightness of a square how each source fares.
 * Build lays out the notes and a looping tone, then sets a timer that loads the same scene again,
 * so everything repeats. Add makes the samples, the source and its Lamp, which polls the source
 * every frame.
 */
using System.Numerics;

namespace Engine.Demos;

/// <summary>
/// 40 notes that share 32 voices: bright squares are heard, dim ones wait for a voice, dark ones are over. Below them a tone that fades out while the
/// scene is loaded anew.
/// </summary>
public sealed class Sounds : Demo
{
    private const int Rate = 22050, Notes = 40;
    private const float SceneSeconds = 8, FadeSeconds = 3;

    public override void Build()
    {
        new SceneObject("camera").Add<Camera>().Background = new Color(0.2f, 0.1f, 0.3f);
        // Eight notes to a row, each a semitone above the last: note 12 has 440 Hz. They last 2 to
        // 5.9 seconds, so they can end before the reload at 8.
        for (var i = 0; i < Notes; i++)
            Add($"note {i}", new Vector3(-315 + 90 * (i % 8), 200 - 90 * (i / 8), 0), 220 * MathF.Pow(2, i / 12f), 2 + i * 0.1f, 0.05f);

        var tone = Add("tone", new Vector3(0, -300, 0), 110, 1, 0.3f);
        tone.Loop = true;
        tone.Priority = 0;
        tone.SceneObject.SurviveSceneLoads();
        // The fade runs from 6.5 to 9.5 seconds, across the reload at 8. Object and tween must
        // both survive that, and the tone is destroyed at the end.
        Tweens.Value(tone.SceneObject, 0.3f, 0, FadeSeconds, volume => tone.Volume = volume)
            .DelaySeconds(SceneSeconds - FadeSeconds / 2).SurviveClear().OnDone(tone.SceneObject.DestroyNow);
        Tweens.AfterSeconds(null, SceneSeconds, () => Scenes.Load(nameof(Sounds)));
    }

    private static AudioSource Add(string name, Vector3 place, float pitch, float seconds, float volume)
    {
        var samples = new short[(int)(Rate * seconds)];
        for (var i = 0; i < samples.Length; i++) samples[i] = (short)(MathF.Sin(i * pitch * MathF.Tau / Rate) * short.MaxValue);
        var item = new SceneObject(name);
        item.Transform.LocalPosition = place;
        var source = item.Add<AudioSource>();
        source.Clip = new AudioClip(name, SoundFile.FromSamples(Rate, 1, samples));
        source.Volume = volume;
        source.Play();
        item.Add<Lamp>();
        return source;
    }

    private sealed class Lamp : SceneComponent
    {
        protected override void EachFrame()
        {
            var source = this.Get<AudioSource>()!;
            // A note's volume of 0.05 * 20 gives full brightness; the tone dims only once it falls
            // below 0.05.
            var brightness = source.Heard ? 0.3f + 0.7f * MathF.Min(source.Volume * 20, 1) : source.Playing ? 0.4f : 0.15f;
            (this.Get<Block>() ?? SceneObject.Add<Block>()).Set(new Vector2(38), new Color(brightness, brightness * 0.8f, brightness * 0.3f));
        }
    }
}
