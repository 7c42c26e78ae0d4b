/*
 * Keeps a countdown for each voice instead of playing it. Start and Stop change the dictionary and
 * the list together, so each number in the list has its entry; Advance lowers the time left, from
 * which Playing answers.
 */
namespace Engine;

/// <summary>Voices that only take their time.</summary>
internal sealed class HeadlessSound : ISoundBackEnd
{
    private readonly Dictionary<int, (VoiceState State, float Left)> voices = [];
    private readonly List<int> running = [];
    private int lastVoice;

    internal IEnumerable<float> Volumes => running.Select(voice => voices[voice].State.Volume);

    public int Start(SoundFile sound, in VoiceState state)
    {
        // A sound of 3 seconds started at 1 has 2 left.
        voices[++lastVoice] = (state, sound.Length - state.StartSeconds);
        running.Add(lastVoice);
        return lastVoice;
    }

    public void Update(int voice, in VoiceState state)
    {
        if (voices.TryGetValue(voice, out var v)) voices[voice] = v with { State = state };
    }

    /// <summary>
    /// A looping voice plays until stopped, even when its time left has fallen below zero.
    /// </summary>
    public bool Playing(int voice) => voices.TryGetValue(voice, out var v) && (v.State.Loop || v.Left > 0);

    public void Stop(int voice)
    {
        voices.Remove(voice);
        running.Remove(voice);
    }

    public void Advance(float seconds)
    {
        foreach (var voice in running)
            if (voices[voice] is { State.Paused: false } v) voices[voice] = v with { Left = v.Left - seconds };
    }
}
