using System.Numerics;

namespace ContentBuilder;

/// <summary>
/// Whether a room is worth a practised player's time: enough of its finds are covered, pale, somewhere else in each group, and new. Fair they are all the
/// same. Rooms that say <c>gentle</c> are for the first weeks, and free of this.
/// </summary>
public sealed class Challenge(IEnumerable<RoomOutline> rooms)
{
    const float Whole = 0.85f, PaleContrast = 30, Apart = 25;

    readonly HashSet<string> known = [.. rooms.Where(static r => r.IsGentle).SelectMany(static r => r.Finds.Values).SelectMany(static finds => finds.Keys)];

    /// <summary>How many of a group's finds are as a rule wants them.</summary>
    /// <param name="Part">One of so many has to be.</param>
    public readonly record struct Measured(string Group, string Rule, int Count, int Of, int Part)
    {
        int Least => (Of + Part - 1) / Part;

        public override string ToString() => $"group {Group}, {Rule}: {Count} of {Of}, at least {Least}";

        public void Judge(SourceFile room, Problems problems)
        {
            if (Count < Least) problems.Add(ProblemCode.Room, room.At(1), ToString());
        }
    }

    /// <summary>What can be told by names alone, so that a change to one room draws no other anew.</summary>
    public IEnumerable<Measured> Measure(RoomOutline room) => room.IsGentle ? [] : room.Finds.Select(group =>
        new Measured(group.Key, "things that no gentle room hides", group.Value.Keys.Count(name => !known.Contains(name)), group.Value.Count, 3));

    public static IEnumerable<Measured> Measure(RoomPlan room, Dictionary<string, List<Find>> groups)
    {
        if (room.IsGentle) yield break;
        var before = new List<Vector2>();
        foreach (var (group, finds) in groups)
        {
            yield return new(group, $"finds that show less than {Whole:0%}", finds.Count(static f => f.Share < Whole), finds.Count, 3);
            yield return new(group, $"finds with a contrast below {PaleContrast}", finds.Count(static f => f.Contrast < PaleContrast), finds.Count, 4);
            var places = finds.ConvertAll(static f => new Vector2(f.Box.MidX, f.Box.MidY));
            if (before.Count > 0)
                yield return new(group, $"finds more than {Apart} from all of other groups", places.Count(place => before.TrueForAll(other => Vector2.Distance(place, other) > Apart)), finds.Count, 3);
            before.AddRange(places);
        }
    }
}
