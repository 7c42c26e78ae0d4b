namespace ContentBuilder;

/// <summary>An engineer's hand: takes back what stands out of a piece of music, such as a single stroke of a mallet, and would drown a find.</summary>
static class Fader
{
    /// <summary>So many decibels above the whole piece are left alone, and of all above them so much is left.</summary>
    const float Free = 4, Left = 1 / 3f;
    const double MomentSeconds = 0.1;

    public static void Even(Mix music)
    {
        var most = Loudness.OfMusic(music) + Free;
        float[] gains = [.. Loudness.Moments(music, MomentSeconds).Select(energy => Math.Min(0, (most - Loudness.ToLufs(energy)) * (1 - Left)))];
        // A moment's gain holds for its middle; in between it moves steadily.
        const float Step = (float)(MomentSeconds * Mix.Rate / Loudness.StepsPerMoment), Middle = Loudness.StepsPerMoment / 2f;
        for (var i = 0; i < music.Length; i++)
        {
            var at = Math.Clamp(i / Step - Middle, 0, gains.Length - 1);
            var (before, after) = (gains[(int)at], gains[Math.Min((int)at + 1, gains.Length - 1)]);
            var gain = Decibels.ToGain(before + (after - before) * (at - (int)at));
            music.Left[i] *= gain;
            music.Right[i] *= gain;
        }
    }
}
