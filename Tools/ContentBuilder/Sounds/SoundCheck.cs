/*
 * Tests a finished mix and returns a sentence about the first fault found, or null if there is
 * none. Effect and Music are the two ways in: both begin with the peak and go on to loudness, and
 * then differ, since a loop is tested at its seam, other effects at their ends, and music also for
 * its flow and highs. SoundMaker passes them the decoded sound and turns a sentence into an
 * exception. The mix is only read, and has to hold at least one sample.
 */
using Engine;

namespace ContentBuilder;

/// <summary>What every finished sound has to keep to. Each check returns what is wrong, with its value.</summary>
static class SoundCheck
{
    /// <summary>Effects are heard over it.</summary>
    public const float MusicLoudness = -23;

    /// <summary>Whoever listens hears something from this level on.</summary>
    public const float Begun = 0.003f;
    /// <summary>
    /// In this order: decibels, size of a sample, seconds, seconds, decibels, hertz, decibels.
    /// LeastHighs says how far the highs may lie below the whole, so a larger value is more
    /// lenient.
    /// </summary>
    const float HighestPeak = -1, Silence = 0.0015f, LatestBeginning = 0.01f, FadeSeconds = 2, MostLostWithoutLows = 6, HighsFrom = 3000, LeastHighs = 31;

    public static string? Effect(Mix sound, Level wanted, bool loops)
    {
        if (Peak(sound) is { } tooHigh) return tooHigh;
        if (!loops && sound.Length > Audio.LongestEffect * Mix.Rate) return $"it lasts {sound.Length / (float)Mix.Rate:0.0} s; what lasts longer than {Audio.LongestEffect} s begins late, as music does";
        // Above zero is too loud. SoundMaker has already scaled by this measure, so what is left
        // comes from the steps after that.
        var excess = wanted.Excess(sound);
        if (Math.Abs(excess) > 1) return $"it is too {(excess > 0 ? "loud" : "soft")} by {Math.Abs(excess):0.0} dB";
        var lost = Loudness.LostWithoutLows(sound);
        // A loop may begin and end away from zero as long as both meet, so it is tested by Seam in
        // place of Ends.
        return lost > MostLostWithoutLows ? $"without its lows, which laptops do not play, it loses {lost:0.0} dB and may lose {MostLostWithoutLows}: put something in the middle" : loops ? Seam(sound) : Ends(sound);
    }

    public static string? Music(Mix sound)
    {
        if (Peak(sound) is { } tooHigh) return tooHigh;
        var loudness = Loudness.OfMusic(sound);
        // The checks are chained by ??, so a later one runs only if those before it found nothing.
        return Math.Abs(loudness - MusicLoudness) > 1 ? $"its loudness is {loudness:0.0} LUFS and should be {MusicLoudness:0}" : Ends(sound) ?? Flow(sound) ?? Brightness(sound);
    }

    /// <summary>Without highs all seems to be played next door.</summary>
    static string? Brightness(Mix sound)
    {
        // Filtered in a mix of its own, since the sound itself is still needed for comparison.
        var highs = new Mix();
        highs.Add(sound, 1);
        highs.Each(HighsFrom, Filter.HighPass);
        // The second pass makes the filter steeper, so that less from below 3000 Hz counts as
        // highs.
        highs.Each(HighsFrom, Filter.HighPass);
        // A thousandth of the energy in the highs gives 30 dB, which passes; a two-thousandth
        // gives 33 and fails. The floor avoids dividing by zero when there are no highs.
        var below = 10 * Math.Log10(Energy(sound) / Math.Max(Energy(highs), 1e-12));
        return below > LeastHighs ? $"it is muffled: what lies above {HighsFrom / 1000:0} kHz is {below:0.0} dB softer than the whole and may be {LeastHighs}; make its bells and strings brighter" : null;

        static double Energy(Mix mix)
        {
            var sum = 0.0;
            foreach (var sample in mix.Left) sum += sample * sample;
            foreach (var sample in mix.Right) sum += sample * sample;
            return sum;
        }
    }

    static string? Peak(Mix sound)
    {
        var peak = 0f;
        foreach (var sample in sound.Left) peak = Math.Max(peak, Math.Abs(sample));
        foreach (var sample in sound.Right) peak = Math.Max(peak, Math.Abs(sample));
        var decibels = Decibels.Of(peak);
        return decibels > HighestPeak ? $"its peak of {decibels:0.0} dB is above {HighestPeak} dB: let it attack more softly or last longer" : null;
    }

    static string? Ends(Mix sound)
    {
        Span<float> left = sound.Left, right = sound.Right;
        var first = Math.Max(Math.Abs(left[0]), Math.Abs(right[0]));
        var last = Math.Max(Math.Abs(left[^1]), Math.Abs(right[^1]));
        if (first > Silence || last > Silence) return $"it clicks: it begins at {first:0.000} and ends at {last:0.000} instead of zero";
        // Counts samples until either side reaches Begun. If none does, the count is the whole
        // length.
        var begun = 0;
        while (begun < left.Length && Math.Abs(left[begun]) < Begun && Math.Abs(right[begun]) < Begun) begun++;
        return begun > LatestBeginning * Mix.Rate ? $"it begins after {1000f * begun / Mix.Rate:0} ms and should within {1000 * LatestBeginning:0}" : null;
    }

    /// <summary>A loop must not click where it begins again: around there nothing may jump more than elsewhere.</summary>
    static string? Seam(Mix sound)
    {
        // 4 ms on either side of the seam.
        const int Around = Mix.Rate / 250;
        var (seam, inside) = (0f, 0f);
        for (int i = 0, count = sound.Length; i < count; i++)
        {
            // For the first sample this is the last one, so that the step from the end back to the
            // beginning is measured like any other.
            var before = (i + count - 1) % count;
            var jump = Math.Max(Math.Abs(sound.Left[i] - sound.Left[before]), Math.Abs(sound.Right[i] - sound.Right[before]));
            if (i < Around || i >= count - Around) seam = Math.Max(seam, jump);
            else inside = Math.Max(inside, jump);
        }
        return seam > inside ? $"its seam clicks: it jumps by {seam:0.000} there and by {inside:0.000} elsewhere" : null;
    }

    /// <summary>Playlists fade over the first and last seconds: what matters lies between them, and there it never stops. Nor does the next track have to wait.</summary>
    static string? Flow(Mix sound)
    {
        // Has to agree with the spacing of Loudness.Moments, since seconds are turned into indices
        // with it.
        const double MomentsPerSecond = 10;
        var length = sound.Length / (double)Mix.Rate;
        if (length is < 60 or > 120) return $"it lasts {length:0} s and should last 60 to 120";
        var moments = Loudness.Moments(sound);
        // For 90 s these are 20 and 880. The length was checked before, so the slices below are
        // not empty.
        var (first, last) = ((int)(FadeSeconds * MomentsPerSecond), (int)((length - FadeSeconds) * MomentsPerSecond));
        var typical = moments[first..last].Average();
        if (moments[..first].Average() > typical * 2) return "its first two seconds are too loud to be lost to a fade";
        if (moments[last..].Average() > typical) return "its last two seconds are too loud to be lost to a fade";
        const double Faint = 300, LongestTail = 2;
        // Counts the moments behind the last one that is above a 300th of the typical: of 900
        // moments with the last such at 889, 10 are left, which is 1 s.
        var tail = (moments.Length - 1 - Array.FindLastIndex(moments, m => m > typical / Faint)) / MomentsPerSecond;
        if (tail > LongestTail) return $"its last {tail:0.0} s can hardly be heard, so that nothing seems to play: let it end with its last notes";
        // Looks from the end of the first fade until 2 s before the last one begins, so that
        // closing notes may die away. The index counts from the beginning of the track, so it
        // gives the time for the message.
        var hole = Array.FindIndex(moments, first, last - first - (int)(2 * MomentsPerSecond), m => m < typical / 3000);
        return hole >= 0 ? $"it falls silent at {hole / MomentsPerSecond:0} s" : null;
    }
}
