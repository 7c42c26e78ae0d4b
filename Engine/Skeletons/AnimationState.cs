namespace Engine;

/// <summary>One animation that plays on a track, or waits there for its turn.</summary>
public sealed class TrackEntry
{
    internal static readonly AnimationData Rest = new("", 0, [], [], [], []);

    private double told = -1;  // up to where events were told
    private float mixed;

    internal TrackEntry(int track, AnimationData animation, bool loop) => (Track, Animation, Loop) = (track, animation, loop && animation.Duration > 0);

    public int Track { get; }
    public AnimationData Animation { get; }
    public bool Loop { get; }

    /// <summary>Seconds since the animation began, or began again. Setting it leaps over events.</summary>
    public float Time
    {
        get => (float)(Loop ? Age % Animation.Duration : Math.Min(Age, Animation.Duration));
        set => told = Age = value;
    }

    internal double Age { get; private set; }
    internal TrackEntry? Next { get; private set; }
    internal double NextAt { get; private set; }

    /// <summary>What fades out while this fades in.</summary>
    internal TrackEntry? Before { get; private set; }
    internal float MixSeconds { get; private set; }
    internal float Share => Before is null ? 1 : mixed / MixSeconds;

    /// <param name="delay">Seconds after the beginning of this entry; 0 for its end.</param>
    internal void Queue(TrackEntry next, float delay)
    {
        double length = Animation.Duration;
        Next = next;
        NextAt = Math.Max(Age, delay > 0 ? delay : Loop ? Math.Floor(Age / length + 1) * length : length);
    }

    internal void Follow(TrackEntry before, float seconds)
    {
        before.Next = null;
        if (seconds > 0) (Before, MixSeconds) = (before, seconds);
    }

    /// <param name="news">Takes in the events that are passed, and the ends, which have no name.</param>
    /// <param name="last">Another animation takes over at this very moment, so the next round does not begin.</param>
    internal void Advance(double seconds, List<(TrackEntry, string?)>? news, bool last = false)
    {
        Age += seconds;
        mixed += (float)seconds;
        if (mixed >= MixSeconds) Before = null;
        Before?.Advance(seconds, null);
        if (news is null || Animation == Rest) return;
        double length = Animation.Duration;
        for (var round = Loop ? Math.Max(Math.Floor(told / length), 0) : 0; ; round++)
        {
            var start = round * length;
            if (round > 0 && (!Loop || start > Age || last && start == Age)) break;
            foreach (var (time, name) in Animation.Events)
                if (start + time > told && start + time <= Age) news.Add((this, name));
            var end = (round + 1) * length;
            if (end > told && end <= Age) news.Add((this, null));
        }
        told = Age;
    }
}

/// <summary>Plays animations on one figure. Those on higher tracks lie over those on lower ones, bone by bone.</summary>
public sealed class AnimationState(SkeletonData data, MixTable mix)
{
    private readonly List<TrackEntry?> tracks = [];
    private readonly List<(TrackEntry Entry, string? Event)> news = [];
    private readonly Pose[] posesBelow = new Pose[data.Bones.Count];
    private readonly Color[] colorsBelow = new Color[data.Slots.Count];

    /// <summary>An animation came to its end; in a loop each time.</summary>
    public event Action<TrackEntry>? Completed;

    /// <summary>The time passed an event of an animation; the text is its name.</summary>
    public event Action<TrackEntry, string>? EventRaised;

    /// <summary>Passes over to an animation and forgets what waits on the track. An unknown one changes nothing and gives null.</summary>
    public TrackEntry? SetAnimation(int track, string name, bool loop) =>
        data.FindAnimation(name) is { } animation ? Begin(new TrackEntry(track, animation, loop)) : null;

    /// <summary>Has an animation follow the last one of the track. An unknown one changes nothing and gives null.</summary>
    /// <param name="delay">Seconds from the beginning of the animation before it; 0 waits for the end of that one, or of its round in a loop.</param>
    public TrackEntry? AddAnimation(int track, string name, bool loop, float delay = 0)
    {
        if (Current(track) is not { } last) return SetAnimation(track, name, loop);
        if (data.FindAnimation(name) is not { } animation) return null;
        while (last.Next is { } next) last = next;
        var entry = new TrackEntry(track, animation, loop);
        last.Queue(entry, delay);
        return entry;
    }

    /// <summary>Fades a track out: what lies below it shows again.</summary>
    public void Stop(int track)
    {
        if (Current(track) is not null) Begin(new TrackEntry(track, TrackEntry.Rest, false));
    }

    public TrackEntry? Current(int track) => track < tracks.Count && tracks[track] is { } entry && entry.Animation != TrackEntry.Rest ? entry : null;

    /// <summary>Lets time pass, then tells what happened in it.</summary>
    public void Advance(float s)
    {
        for (var i = 0; i < tracks.Count; i++)
        {
            double left = s;
            while (tracks[i] is { Next: { } next } entry && entry.Age + left >= entry.NextAt)
            {
                var part = entry.NextAt - entry.Age;
                entry.Advance(part, news, last: true);
                left -= part;
                Begin(next);
            }
            tracks[i]?.Advance(left, news);
            if (tracks[i] is { Before: null } faded && faded.Animation == TrackEntry.Rest) tracks[i] = null;
        }
        for (var i = 0; i < news.Count; i++)
        {
            var (entry, name) = news[i];
            if (name is null) Guard.Each(Completed, entry);
            else Guard.Each(EventRaised, entry, name);
        }
        news.Clear();
    }

    /// <summary>Poses a figure. Bones that no animation moves rest.</summary>
    public void Apply(Skeleton s)
    {
        s.Rest();
        foreach (var entry in tracks)
        {
            if (entry is null) continue;
            for (var i = 0; i < posesBelow.Length; i++) posesBelow[i] = s.Bones[i].Pose;
            for (var i = 0; i < colorsBelow.Length; i++) colorsBelow[i] = s.Slots[i].ShownColor;
            ApplyMixed(entry, s);
            ApplyWhole(entry, s);
        }
    }

    internal void TakeStateOf(AnimationState other)
    {
        tracks.Clear();
        for (var i = 0; i < other.tracks.Count; i++)
            tracks.Add(other.Current(i) is { } entry ? new TrackEntry(i, entry.Animation, entry.Loop) { Time = entry.Time } : null);
    }

    private TrackEntry Begin(TrackEntry entry)
    {
        while (tracks.Count <= entry.Track) tracks.Add(null);
        // The lowest track has nothing to fade in from.
        var before = tracks[entry.Track] ?? (entry.Track > 0 ? new TrackEntry(entry.Track, TrackEntry.Rest, false) : null);
        if (before is not null) entry.Follow(before, mix[before.Animation.Name, entry.Animation.Name]);
        return tracks[entry.Track] = entry;
    }

    private void ApplyMixed(TrackEntry entry, Skeleton s)
    {
        if (entry.Before is { } before) ApplyMixed(before, s);
        var (animation, time, share) = (entry.Animation, entry.Time, entry.Share);
        for (var i = 0; i < posesBelow.Length; i++)
        {
            ref var pose = ref s.Bones[i].Pose;
            var target = i < animation.Bones.Length && animation.Bones[i] is { } motion ? motion.At(time, posesBelow[i]) : posesBelow[i];
            pose = share == 1 ? target : Pose.Mix(pose, target, share);
        }
        for (var i = 0; i < colorsBelow.Length; i++)
        {
            var target = i < animation.Slots.Length && animation.Slots[i]?.Color is { } curve ? colorsBelow[i] * curve.Color(time) : colorsBelow[i];
            s.Slots[i].ShownColor = share == 1 ? target : Color.Lerp(s.Slots[i].ShownColor, target, share);
        }
    }

    /// <summary>Pictures and their order cannot be mixed: the newest animation decides.</summary>
    private static void ApplyWhole(TrackEntry entry, Skeleton s)
    {
        var time = entry.Time;
        for (var i = 0; i < entry.Animation.Slots.Length; i++)
        {
            if (entry.Animation.Slots[i]?.Attachments is not { } keys) continue;
            foreach (var (from, name) in keys)
                if (from <= time) s.Slots[i].Shown = name;
        }
        foreach (var (from, order) in entry.Animation.Orders)
            if (from <= time) s.Order = order;
    }
}
