namespace Engine;

/// <summary>Shares the voices among the sources that play. Sound follows real time and ignores the time scale.</summary>
public static class Audio
{
    /// <summary>How many sources are heard at a time.</summary>
    public const int RealVoices = 32;

    /// <summary>In seconds. What lasts longer is taken for music, which begins a little late.</summary>
    public const float LongestEffect = 5;

    private static readonly List<AudioSource> busy = [];

    /// <summary>Where a host without a window notes the names of the clips that were started.</summary>
    internal static List<string>? Notes { get; set; }

    /// <returns>
    /// The source's share of its volume. Equal sounds that begin in the same frame would add up to a bang, as no real ones do, which are never quite in time.
    /// </returns>
    internal static float Enter(AudioSource source, AudioClip clip)
    {
        Notes?.Add(clip.Name);
        busy.Remove(source);
        var equal = 0;
        foreach (var other in busy)
            if (other.Beginning && other.Clip == clip) equal++;
        busy.Add(source);
        return MathF.Sqrt(equal + 1) - MathF.Sqrt(equal);
    }

    /// <summary>Runs late in a frame, so that what was started or changed in it is heard at once.</summary>
    internal static void Advance(float seconds)
    {
        BackEnd.Sound.Advance(seconds);
        for (var i = 0; i < busy.Count; i++) busy[i].Advance(seconds);
        busy.RemoveAll(static s => !s.Busy);
        if (busy.Count > RealVoices)
        {
            Rank();
            for (var i = RealVoices; i < busy.Count; i++) busy[i].Silence();
        }
        for (var i = 0; i < busy.Count && i < RealVoices; i++) busy[i].Sound(suspended: false);
    }

    /// <summary>No frame will run for a while, and nothing shall be heard.</summary>
    internal static void Suspend()
    {
        foreach (var source in busy)
            if (source.Busy && source.Heard) source.Sound(suspended: true);
    }

    /// <summary>Sorts the sources by priority; among equals those that are heard stay so. There are few, and they are nearly in order already.</summary>
    private static void Rank()
    {
        for (var i = 1; i < busy.Count; i++)
        {
            var source = busy[i];
            var at = i;
            for (; at > 0 && source.Priority < busy[at - 1].Priority; at--) busy[at] = busy[at - 1];
            busy[at] = source;
        }
    }
}
