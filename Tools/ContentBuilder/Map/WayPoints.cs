using System.Numerics;
using Engine;

namespace ContentBuilder;

/// <summary>
/// The points between which people walk through the town, as <c>Content/map/waypoints.tsv</c> lists them: places on the map seen from its middle, y up.
/// Each line between two points stands with one of them.
/// </summary>
sealed class WayPoints
{
    const string Ordinary = "WayPoint";
    static readonly string[] types = [Ordinary, "RespawnPoint", "AttackPoint"];

    public sealed record Point(Table.Row Row, Vector2 Place, string Type, List<int> Next);

    public List<Point> Points { get; } = [];

    public WayPoints(Table table, Problems problems)
    {
        foreach (var row in table.Rows)
        {
            if (row["id"] != $"{Points.Count}") problems.Add(ProblemCode.WrongValue, row.At("id"), $"the ids count up: this is point {Points.Count}");
            if (!types.Contains(row["type"])) problems.Add(ProblemCode.WrongValue, row.At("type"), $"\"{row["type"]}\" is none of {string.Join(", ", types)}");
            Points.Add(new(row, new(row.Number("x") ?? 0, row.Number("y") ?? 0), row["type"], []));
        }
        for (var i = 0; i < Points.Count; i++)
            foreach (var word in Points[i].Row["next"].Split(' ', StringSplitOptions.RemoveEmptyEntries))
            {
                if (!int.TryParse(word, out var other) || other < 0 || other >= Points.Count || other == i)
                    problems.Add(ProblemCode.UnknownReference, Points[i].Row.At("next"), $"there is no other point {word}");
                else if (Points[i].Next.Contains(other)) problems.Add(ProblemCode.Duplicate, Points[i].Row.At("next"), $"{i} and {other} are joined already");
                else
                {
                    Points[i].Next.Add(other);
                    Points[other].Next.Add(i);
                }
            }
    }

    /// <param name="solids">Outlines of what nobody can walk on, with names; bridges lead over the others.</param>
    public void Check(IReadOnlyList<(string Name, Vector2[] Corners)> solids, Problems problems)
    {
        if (Points.Count == 0) return;
        var reached = new HashSet<int> { 0 };
        var open = new Stack<int>(reached);
        while (open.TryPop(out var i))
            foreach (var next in Points[i].Next)
                if (reached.Add(next)) open.Push(next);
        for (var i = 0; i < Points.Count; i++)
        {
            var (row, place, _, next) = Points[i];
            if (SolidAt(place) is { } solid) problems.Add(ProblemCode.WrongValue, row.At("x"), $"point {i} lies in: {solid}");
            foreach (var other in next.Where(n => n > i))
                if (SolidAt(place) is null && SolidAt(Points[other].Place) is null && Steps(i, other).Select(SolidAt).FirstOrDefault(name => name is not null) is { } wall)
                    problems.Add(ProblemCode.WrongValue, row.At("next"), $"the way from {i} to {other} leads through: {wall}");
            if (!next.Exists(n => Points[n].Type == Ordinary))
                problems.Add(ProblemCode.WrongValue, row.At("next"), $"point {i} has no {Ordinary} beside it, where monsters could go");
            if (!reached.Contains(i)) problems.Add(ProblemCode.WrongValue, row.At("next"), $"no way leads from point 0 to point {i}");
        }

        string? SolidAt(Vector2 place)
        {
            var below = solids.Where(s => Contains(s.Corners, place)).Select(s => s.Name).ToList();
            return below.Count == 0 || below.Contains("bridge") ? null : below[0];
        }
    }

    /// <summary>Places along all lines, close enough for a walker's width.</summary>
    public IEnumerable<Vector2> Steps() => Enumerable.Range(0, Points.Count).SelectMany(i => Points[i].Next.Where(n => n > i).SelectMany(n => Steps(i, n)));

    IEnumerable<Vector2> Steps(int from, int to)
    {
        const float Step = 8;
        var (a, b) = (Points[from].Place, Points[to].Place);
        var count = (int)MathF.Ceiling(Vector2.Distance(a, b) / Step);
        return Enumerable.Range(0, count + 1).Select(k => Vector2.Lerp(a, b, (float)k / count));
    }

    /// <summary>The graph as the game walks it.</summary>
    public TemplateElement Describe(string file)
    {
        var graph = new TemplateElement("Object", new(file, 1, 1)) { RootOf = 1 }.Say("name", $"WayPoints").Say("class", $"WayPointsGraph");
        var list = new TemplateElement("wayPoints", graph.Place);
        for (var i = 0; i < Points.Count; i++)
        {
            var (row, place, type, next) = Points[i];
            list.Children.Add(new TemplateElement("item", row.In(file)).Say("position", $"{place.X} {place.Y} {MapThing.DepthOf(place.Y)}").Say("type", $"{type}").Say("index", $"{i}")
                .Say("next", $"{string.Join(' ', next)}"));
        }
        graph.Children.Add(list);
        return graph;
    }

    static bool Contains(Vector2[] corners, Vector2 p)
    {
        var odd = false;
        for (int i = 0, j = corners.Length - 1; i < corners.Length; j = i++)
            if (corners[i].Y > p.Y != corners[j].Y > p.Y && p.X < (corners[j].X - corners[i].X) * (p.Y - corners[i].Y) / (corners[j].Y - corners[i].Y) + corners[i].X) odd = !odd;
        return odd;
    }
}
