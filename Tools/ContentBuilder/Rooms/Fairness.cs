using SkiaSharp;

namespace ContentBuilder;

/// <summary>Whether players can find what a room hides: every find shows enough of itself, and no other thing answers to its name.</summary>
public sealed class Fairness(RoomPlan room, Stage stage, Pictures pictures)
{
    const int LeastArea = 600, LeastSide = 22, LeastLongSide = 30, FromEdge = 8, MostHard = 10, MostInNinth = 10;
    const float LeastShare = 0.4f, LeastContrast = 16, HardContrast = 25, SmallestSize = 30, LargestSize = 115;
    /// <summary>Of the finds of a group: how many have a second place, and how many may lie where the bars are in wide windows.</summary>
    const float LeastPairs = 14f / 44, MostLow = 0.25f;
    const int LeastDifferent = 70;

    /// <summary>Two silhouettes that share more are one to players.</summary>
    public const float MostAlike = 0.9f;

    /// <summary>What the interface covers in the narrowest window: the list, the watch on it, the upper corners.</summary>
    static readonly (string Name, SKRect Area)[] bars =
    [
        ("the list of finds", new(0, View.Height - 160, View.Width, View.Height)), ("the watch", new(0, View.Height - 226, 230, View.Height)),
        ("the counter", new(0, 0, 270, 95)), ("the pause button", new(View.Width - 240, 0, View.Width, 95)),
    ];

    /// <summary>The finds of each group, measured.</summary>
    public Dictionary<string, List<Find>> Groups { get; } = [];

    public void Measure()
    {
        foreach (var group in room.Groups)
        {
            var finds = stage.Movables.Where(m => m.Thing.Find && IsIn(m, group)).Select(m => new Find(m)).ToList();
            // Things that lie too close to one another never play together; who covers whom decides on that, and that on who covers whom.
            var apart = new HashSet<(Stage.Movable, Stage.Movable)>();
            for (var round = 0; round < 4; round++)
            {
                Parallel.ForEach(finds, find => find.Measure(stage, other =>
                    IsIn(other, group) && (!other.Thing.Find || other.Thing.ObjectName != find.Thing.ObjectName && !apart.Contains((find.Movable, other)))));
                var now = finds.SelectMany(a => finds.Where(b => a != b && AreTooClose(a.TapBox, b.TapBox)).Select(b => (a.Movable, b.Movable))).ToHashSet();
                if (now.SetEquals(apart)) break;
                apart = now;
            }
            Groups[group] = finds;
        }
    }

    static bool IsIn(Stage.Movable movable, string group) => movable.Thing.Group is null || movable.Thing.Group == group;

    /// <summary>As the game decides it: one box lies half on the other.</summary>
    static bool AreTooClose(SKRectI a, SKRectI b)
    {
        var common = SKRectI.Intersect(a, b);
        if (common.Width <= 0 || common.Height <= 0) return false;
        var area = common.Width * common.Height;
        return area >= 0.5f * a.Width * a.Height || area >= 0.5f * b.Width * b.Height;
    }

    public void Judge(Problems problems)
    {
        foreach (var (group, finds) in Groups)
        {
            if (room.IsScenery) continue;
            foreach (var find in finds) Judge(find, problems);
            JudgeTogether(group, finds, problems);
        }
        if (!room.IsScenery)
            foreach (var measured in Challenge.Measure(room, Groups)) measured.Judge(room.File, problems);
        JudgeNames(problems);
        foreach (var group in room.Groups) JudgeSilhouettes(group, problems);
        var different = room.Things.Where(t => t.Find).Select(t => t.ObjectName).Distinct().Count();
        if (room.Groups.Length > 1 && different <= LeastDifferent)
            problems.Add(ProblemCode.Room, room.File.At(1), $"{different} different things can be found, more than {LeastDifferent} are needed in all groups");
    }

    void Judge(Find find, Problems problems)
    {
        var (box, size) = (find.Box, find.Thing.Size);
        if (find.Visible < LeastArea) Wrong("visible area", $"{find.Visible}, at least {LeastArea}");
        else if (find.Share < LeastShare) Wrong("visible share", $"{find.Share:0%}, at least {LeastShare:0%}");
        if (find.Visible > 0 && (Math.Min(box.Width, box.Height) < LeastSide || Math.Max(box.Width, box.Height) < LeastLongSide))
            Wrong("visible size", $"{box.Width} x {box.Height}, at least {LeastSide} x {LeastLongSide}");
        if (find.Visible == 0) return;
        if (Math.Min(Math.Min(box.Left, box.Top), Math.Min(View.Width - box.Right, View.Height - box.Bottom)) is < FromEdge and var distance)
            Wrong("distance from the edge", $"{distance}, at least {FromEdge}");
        if (find.Contrast < LeastContrast) Wrong("contrast", $"{find.Contrast:0.0}, at least {LeastContrast}");
        if (size is < SmallestSize or > LargestSize) Wrong("size", $"{size}, from {SmallestSize} to {LargestSize}");
        foreach (var (name, area) in bars)
            if (box.Left < area.Right && box.Right > area.Left && box.Top < area.Bottom && box.Bottom > area.Top)
                Wrong("bars", $"{name} covers it: it lies at {box.Left} to {box.Right}, {box.Top} to {box.Bottom}");

        void Wrong(string rule, string text) => problems.Add(ProblemCode.Room, find.Thing.Place, $"{find.Thing.Picture.Name}, {rule}: {text}");
    }

    void JudgeTogether(string group, List<Find> finds, Problems problems)
    {
        var objects = finds.GroupBy(f => f.Thing.ObjectName).ToList();
        if (objects.Count < room.Amount.From || objects.Count > room.Amount.To) Wrong("finds", $"{objects.Count}, from {room.Amount.From} to {room.Amount.To}");
        var pairs = objects.Count(o => o.Count() > 1);
        var needed = (int)(room.Amount.From * LeastPairs);
        if (pairs < needed) Wrong("finds with a second place", $"{pairs}, at least {needed}");
        if (finds.Where(f => f.Contrast < HardContrast).ToList() is { Count: > MostHard } hard)
            Wrong($"finds with a contrast below {HardContrast}",
                $"{hard.Count}, at most {MostHard}: {string.Join(", ", hard.Select(f => f.Thing.Picture.Name))}");
        var low = finds.Count(f => f.Box.MidY > View.Height * 3 / 4);
        if (low > finds.Count * MostLow) Wrong("finds in the lowest quarter", $"{low}, at most {(int)(finds.Count * MostLow)}");
        new EnoughToPlay(room).Judge(group, finds, Wrong);
        var ninths = finds.GroupBy(f => (f.Box.MidX * 3 / View.Width, f.Box.MidY * 3 / View.Height))
            .ToDictionary(g => g.Key, g => g.Select(f => f.Thing.ObjectName).Distinct().Count());
        for (var i = 0; i < 9; i++)
            if (ninths.GetValueOrDefault((i % 3, i / 3)) is var held && held is 0 or > MostInNinth)
                Wrong($"finds in column {i % 3 + 1}, row {i / 3 + 1} of three", $"{held}, from 1 to {MostInNinth}");

        void Wrong(string rule, string text) => problems.Add(ProblemCode.Room, room.File.At(1), $"group {group}, {rule}: {text}");
    }

    /// <summary>Where shapes are sought, nothing that is there at the same time may have that of a find, nor turned from left to right.</summary>
    void JudgeSilhouettes(string group, Problems problems)
    {
        var shapes = RoomMaker.SilhouettesOf(room, group, pictures, withScenery: true).Select(one =>
        {
            using (one.Shape) return (one.Thing, Seen: Silhouette.AtAGlance(one.Shape));
        }).ToList();
        for (var i = 0; i < shapes.Count; i++)
            for (var j = 0; j < i; j++)
            {
                var ((find, seen), (other, otherSeen)) = shapes[i].Thing.Find ? (shapes[i], shapes[j]) : (shapes[j], shapes[i]);
                if (!find.Find || Math.Max(Silhouette.Compare(seen, otherSeen), Silhouette.Compare(seen, Silhouette.Mirror(otherSeen))) is not (> MostAlike and var alike)) continue;
                problems.Add(ProblemCode.Room, find.Place, $"{find.Picture.Name}, silhouette: {alike:0%} like that of {other.Picture.Name} in line {other.Place.Line}, at most {MostAlike:0%}");
            }
    }

    /// <summary>Nothing else that is there at the same time may answer to the name of a find.</summary>
    void JudgeNames(Problems problems)
    {
        foreach (var find in room.Things.Where(t => t.Find))
        {
            var name = find.Picture.Name;
            foreach (var other in room.Things.Where(t => t != find && t.IsTogetherWith(find)))
            {
                if (other.Picture.Code == find.Picture.Code)
                {
                    if (!other.Find) Wrong("a find's picture occurs once", $"there is another in line {other.Place.Line}");
                }
                else if (pictures.AreAlike(find.Picture, other.Picture))
                    Wrong("one name for two things", $"{other.Picture.Name} in line {other.Place.Line} answers to it, too");
            }
            if (room.Shows.Find(shown => Answers(name, shown)) is { } drawn) Wrong("one name for two things", $"the furniture shows a {drawn.ToLowerInvariant()}");

            void Wrong(string rule, string text) => problems.Add(ProblemCode.Room, find.Place, $"{name}, {rule}: {text}");
        }

        // What a thing is says the last word: a sun hat is a hat.
        static bool Answers(string name, string shown) => name.Split(' ')[^1].TrimEnd('s').Equals(shown, StringComparison.OrdinalIgnoreCase);
    }
}
