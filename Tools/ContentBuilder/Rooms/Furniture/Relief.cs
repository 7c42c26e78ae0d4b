/*
 * Builds a table with a landscape in stacked boards, and small models to set upon it. Draw makes
 * the table in layers from back to front: box, pigeonholes, frames and grid, then Land with grass,
 * river, lake and the boards of the hills. Outlines of lake and hills come from Blob, the river's
 * line from Smooth. Grove, Hamlet and Flock only say what one model looks like; Strew places,
 * sorts and scales them. Since later strokes cover earlier ones, the order of drawing carries the
 * depth throughout.
 */
using System.Numerics;

namespace ContentBuilder;

/// <summary>A table on which the moor stands in relief, cut out of coloured boards: one for each contour line. And what lives on it.</summary>
public static class Relief
{
    /// <summary>
    /// How much each board adds to the height; Land uses it both for where a board lies and for how
    /// thick it looks.
    /// </summary>
    const float Step = 5.5f;

    /// <summary>Of the land, from the valley to the summits.</summary>
    static readonly Hue[] ramp = ["#f3e4b4", "#dbdda6", "#b2d0a4", "#80b9a0", "#549c94", "#3c7f88", "#5c6a98", "#8a74ac", "#bfa0c8", "#f0dcea"];

    /// <summary>
    /// hills: x, z, how far it reaches, and how many boards high, of each. lake: its x, z, and how far it reaches. river: x and z of its bends. Below the
    /// table are pigeonholes for rolled maps; those around the points that free names are empty.
    /// </summary>
    public static Piece Draw(Joiner j)
    {
        var ((x0, x1), (z0, z1), top, wood, s) = (j.Width, j.Depth, j.Entry.Number("top"), j.Wood(Stuff.Walnut), j.Paper());
        // Four numbers make a hill. Turn is given before sorting, so a hill's shape depends on its
        // place in the entry and not on its distance. The farthest come first, so that near hills
        // cover them.
        var hills = j.Entry.Numbers("hills").Chunk(4).Select((h, i) => (X: -h[0], Z: h[1], Reach: h[2], Boards: (int)h[3], Turn: i * 1.7f)).OrderByDescending(h => h.Z).ToArray();
        // Takes only the rims of the pigeonholes, so that a map put into a hole lies behind its
        // rim.
        var front = j.Paper();
        // These are points on the paper, mirrored in x, unlike hills, lake and river, which are
        // places in the room with the sign of x turned. Without "free" no hole is kept empty.
        var free = j.Entry.Has("free") ? j.Entry.Numbers("free").Chunk(2).Select(p => new Vector2(View.Width - p[0], p[^1])).ToArray() : [];
        var (lake, river) = (j.Entry.Numbers("lake", 3), j.Entry.Numbers("river").Chunk(2).Select(p => new Vector2(-p[0], p[^1])).ToArray());
        s.Box(x0 - 10, x1 + 10, 0, top, z0 - 10, z1 + 10, wood, shadow: 34);
        Holes();
        // Each frame is smaller than the last and covers its middle, leaving brass rims 3 and 2
        // wide; the third is the ground on which grid and land are drawn.
        Frame(0, Stuff.Brass[2]);
        Frame(3, Stuff.Brass[0]);
        Frame(5, ramp[1].Mix(ramp[2], 0.35f));
        for (var x = x0 + 20; x < x1; x += 30) s.Stroke(s.At(x, top, z0 + 4), s.At(x, top, z1 - 4), "#7a8a70", 1, 0.4f);
        for (var z = z0 + 20; z < z1; z += 30) s.Stroke(s.At(x0 + 4, top, z), s.At(x1 - 4, top, z), "#7a8a70", 1, 0.4f);

        // Boards end where the table does; those at its far side rise above it.
        s.Inside(Sketch.Polygon(0, s.At(x0 + 5, top + 60, z1 - 5), s.At(x1 - 5, top + 60, z1 - 5), s.At(x1 - 5, top, z1 - 5), s.At(x1 - 5, top, z0 + 5), s.At(x0 + 5, top, z0 + 5), s.At(x0 + 5, top, z1 - 5)), Land);
        return new()
        {
            Back = s.Finish(), Front = front.Finish(), Distance = z0, Shows = ["Table", "Mountain", "Roll"],
            Spots = { ["hole"] = new(Resting.Wall, null, true), ["on"] = new(Resting.Stand), ["lie"] = new(Resting.Lie), ["front"] = new(Resting.Wall) },
        };

        void Land()
        {
            for (var i = 0; i < 260; i++)
            {
                var p = s.At(s.Chance.Between(x0, x1), top, s.Chance.Between(z0, z1));
                s.Stroke($"M{p.X - 4} {p.Y - 4}L{p.X} {p.Y}L{p.X + 3} {p.Y - 5}", i % 4 == 0 ? "#a878a8" : "#6c9c78", 1.6f, 0.55f);
            }
            var flow = Sketch.Line(Smooth(river).Select(p => s.At(p.X, top, p.Y)));
            var shore = Blob(-lake[0], lake[1], lake[2], 0.4f, top);
            // Sand first, then water. The river's 13 against 9 leaves 2 of sand on either side,
            // and the lake is filled after the river's water so that it covers the line across it.
            // The light streak comes later and runs on over the lake.
            s.Stroke(flow, "#b89a70", 13, 0.7f);
            s.Path(shore, "#b89a70", 0.8f, 0, new(0, -3));
            s.Stroke(flow, "#4fb0c4", 9);
            var water = s.At(-lake[0], top, lake[1]);
            s.Path(shore, s.Radial(water.X - 20, water.Y - 14, lake[2] * 2.2f, (0, "#c0f0ec"), (0.4f, "#62c0cc"), (1, "#2c7c9c")));
            s.Stroke(flow, "#d4f6f0", 2.4f, 0.7f);
            for (var i = 0; i < 6; i++) s.Stroke($"M{water.X + s.Chance.Between(-36, 26)} {water.Y + s.Chance.Between(-18, 20)}q7 -4 14 0t14 0", "#ffffff", 1.8f, 0.7f);

            // Goes up board by board over all hills rather than hill by hill, so that neighbours
            // of equal height join. Max needs at least one hill.
            for (var board = 0; board < hills.Max(h => h.Boards); board++)
            {
                var high = hills.Where(h => h.Boards > board).ToArray();
                // Board 0 takes the second colour, as the first is kept off the hills; from board
                // 8 upwards the last one is repeated.
                var (colour, height) = (ramp[Math.Min(board + 1, ramp.Length - 1)], top + board * Step);
                // Four passes, and their order matters: shadows, dark sides, bright outlines, then
                // tops. Where two hills overlap, the tops hide the outlines inside, so the pair
                // looks like one board. Sides are drawn at the board's foot and tops one Step
                // higher, which leaves the cut edge showing.
                foreach (var hill in high) s.Shadow(Contour(hill, board, height), 0.5f, 5, new(6, 7));
                foreach (var hill in high) s.Path(Contour(hill, board, height), colour.Mix(s.Shade, 0.55f));
                foreach (var hill in high) s.Stroke(Contour(hill, board, height + Step), colour.Mix("#ffffff", 0.6f), 2.6f);
                foreach (var hill in high)
                {
                    var (a, b) = (s.At(hill.X - hill.Reach, height, hill.Z + hill.Reach), s.At(hill.X + hill.Reach, height, hill.Z - hill.Reach));
                    s.Path(Contour(hill, board, height + Step), s.Linear(a, b, (0, colour.Mix("#ffffff", 0.28f)), (0.5f, colour), (1, colour.Mix(s.Shade, 0.18f))));
                }
            }
        }
        void Holes()
        {
            const int Rows = 2;
            var (a, c) = (s.At(x0 - 4, top - 11, z0 - 10), s.At(x1 + 4, 7, z0 - 10));
            // One column for each full 33 of width: a table 200 wide gets six, thus twelve holes
            // in two rows.
            var columns = (int)((x1 - x0) / 33);
            var (w, h) = ((c.X - a.X) / columns, (c.Y - a.Y) / Rows);
            for (var i = 0; i < columns * Rows; i++)
            {
                // The remainder gives the column and the quotient the row: with six columns, i = 7
                // is the second hole of the lower row.
                var (x, y) = (a.X + i % columns * w, a.Y + i / columns * h);
                var hole = Sketch.Rect(x + 3, y + 3, w - 6, h - 6, 5);
                s.Path(hole, wood[4].Mix(s.Shade, 0.5f));
                s.Inside(hole, () =>
                {
                    s.ShadeBelow(x, y, w, h * 0.6f, 0.6f);
                    // Leaves only this drawing inside the hole, so an empty one still gets its
                    // shade and its rim.
                    if (free.Any(p => p.X > x && p.X < x + w && p.Y > y && p.Y < y + h)) return;
                    var r = Math.Min(w, h) * s.Chance.Between(0.2f, 0.25f);
                    // Two rolls below and one above, as shares of the hole's size; each is left
                    // out now and then, so that the holes differ.
                    foreach (var (dx, dy) in ((float, float)[])[(0.3f, 0.68f), (0.7f, 0.7f), (0.5f, 0.34f)])
                        if (s.Chance.Next() < 0.85f) s.RollEnd(x + w * dx, y + h * dy, r);
                });
                front.Stroke(hole, front.Linear(new(x, y), new(x + w, y + h), (0, wood[0]), (0.4f, wood[1]), (1, wood[3])), 5);
            }
        }
        void Frame(float inset, Hue colour) => s.Path(Sketch.Polygon(3, s.At(x0 + inset, top, z1 - inset), s.At(x1 - inset, top, z1 - inset), s.At(x1 - inset, top, z0 + inset), s.At(x0 + inset, top, z0 + inset)), colour);
        // Higher boards shrink and shift a little to the side and back. Of four boards, the third
        // has 0.5 to the power 0.72, about 0.61 of the reach. board must stay below hill.Boards,
        // which the filter in Land ensures; beyond it the power of a negative number would be NaN.
        string Contour((float X, float Z, float Reach, int Boards, float Turn) hill, int board, float height) =>
            Blob(hill.X + board * 1.4f, hill.Z + board * 1.2f, hill.Reach * MathF.Pow(1 - (float)board / hill.Boards, 0.72f), hill.Turn + board * 0.12f, height);
        string Blob(float x, float z, float reach, float turn, float height) => Sketch.Polygon(0, [.. Enumerable.Range(0, 72).Select(i => i * MathF.Tau / 72).Select(a =>
        {
            // Three waves make the outline uneven, by at most 0.23 of the reach. They go round a
            // whole number of times (3, 5, 11), so the end meets the start; turn shifts them
            // against each other and so changes the shape.
            var r = reach * (1 + 0.13f * MathF.Sin(a * 3 + turn * 2) + 0.07f * MathF.Sin(a * 5 - turn * 3) + 0.03f * MathF.Sin(a * 11 + turn));
            return s.At(x + MathF.Cos(a) * r, height, z + MathF.Sin(a) * r * 0.82f);
        })]);
    }

    /// <summary>More points between those of a line, so that it bends.</summary>
    static IEnumerable<Vector2> Smooth(Vector2[] points) => Enumerable.Range(0, (points.Length - 1) * 10 + 1).Select(step =>
    {
        // Ten steps for each stretch, plus the end point: three points give 21. The limit keeps
        // the last step in the last stretch with t = 1. It takes two points or more.
        var i = Math.Min(step / 10, points.Length - 2);
        var (p, q, t) = (points[i], points[i + 1], step / 10f - i);
        // At the ends of the line the missing neighbour is replaced by the end point itself.
        var (before, after) = (i == 0 ? p : points[i - 1], i + 2 < points.Length ? points[i + 2] : q);
        // A Catmull-Rom curve: it gives p at t = 0 and q at t = 1, so the river passes through the
        // given points, and the neighbours set its direction there.
        return 0.5f * (2 * p + (q - before) * t + (2 * before - 5 * p + 4 * q - after) * t * t + (3 * p - before - 3 * q + after) * t * t * t);
    });

    /// <summary>Strews small models around a place, the farthest first. spread: how far to the side and to the back.</summary>
    static Piece Strew(Joiner j, string shows, Action<Sketch, int> draw)
    {
        var (count, size, (rx, ry), s) = ((int)j.Entry.Number("count"), j.Entry.Number("size"), j.Entry.Range("spread"), j.Paper());
        // A spiral that turns 2.4 radians, about 137 degrees, for each model. The square root
        // spreads them evenly over the ellipse instead of crowding the middle; of four, the first
        // is at 0.35 of the spread and the last at 0.94.
        var places = Enumerable.Range(0, count).Select(i => (i * 2.4f, MathF.Sqrt((i + 0.5f) / count))).Select(p =>
            new Vector2(MathF.Cos(p.Item1) * p.Item2 * rx, MathF.Sin(p.Item1) * p.Item2 * ry) + new Vector2(s.Chance.Between(-2, 2), s.Chance.Between(-2, 2)));
        // Index comes before the sort, so a model keeps its number, and with it its colours,
        // wherever it lands in the order. OrderBy reads places to the end first, so the offsets
        // are drawn before any of the scales.
        foreach (var (i, at) in places.Index().OrderBy(p => p.Item.Y))
            s.From(View.Width - j.At.X + at.X, j.At.Y + at.Y, () =>
            {
                // The shadow belongs to the place and not to the model, so draw need only supply
                // what stands at the origin, in units where 100 becomes size.
                s.Ellipse(16, 1, 40, 10, s.Shade, 0.5f, 5);
                draw(s, i);
            }, scale: size / 100 * s.Chance.Between(0.85f, 1.12f));
        return new() { Back = s.Finish(), Shows = [shows] };
    }

    /// <summary>Model trees of felt.</summary>
    public static Piece Grove(Joiner j) => Strew(j, "Tree", static (s, i) =>
    {
        var (light, dark) = i % 3 == 0 ? ("#a4cc88", "#3f7c68") : i % 3 == 1 ? ("#7cc0a0", "#2c6c70") : ("#c4d48c", "#5c8c5c");
        // The trunk reaches up to -16 and the crown down to -10, so the crown covers its upper
        // end.
        s.Path(Sketch.Rect(-5, -16, 10, 18, 2), Stuff.Oak[2]);
        s.Ellipse(0, -50, 34, 40, s.Radial(-12, -66, 60, (0, light), (1, dark)));
        s.Ellipse(-11, -66, 9, 7, "#ffffff", 0.35f, 3);
    });

    /// <summary>Model houses with red roofs.</summary>
    public static Piece Hamlet(Joiner j) => Strew(j, "House", static (s, i) =>
    {
        var (roof, wall) = (i % 4 == 3 ? Stuff.Teal : i % 4 == 1 ? Stuff.Brick : Stuff.Red, Stuff.Cream);
        s.Path("M-30 -34H30V0H-30Z", s.Across(-30, 30, (0, wall[0]), (1, wall[2])));
        // The roof overlaps the walls by 2, and the chimney after it starts below the ridge, so
        // neither seems to float.
        s.Path("M-38 -32L-22 -72H26L38 -32Z", s.Down(-72, -32, (0, roof[0]), (0.4f, roof[1]), (1, roof[2])));
        s.Path(Sketch.Rect(8, -86, 11, 22, 1), wall[3]);
        foreach (var x in (int[])[-20, 6]) s.Path(Sketch.Rect(x, -24, 13, 13, 1), "#3c5c80");
    });

    /// <summary>Sheep of wool.</summary>
    public static Piece Flock(Joiner j) => Strew(j, "Sheep", static (s, i) => s.From(0, 0, () =>
    {
        // Legs first, so that the wool covers their tops. Odd sheep are mirrored by across, within
        // the From that Strew has set, so the shadow on the ground is not turned with them.
        foreach (var x in (int[])[-20, -8, 12, 22]) s.Path(Sketch.Rect(x, -16, 6, 17, 2), "#4a3c58");
        foreach (var (x, y, r) in ((int, int, int)[])[(-22, -30, 18), (20, -30, 18), (0, -24, 20), (-10, -42, 18), (12, -42, 18)]) s.Knob(x, y, r, r, "#ffffff", "#cfc4d4", 6);
        s.Ellipse(-38, -42, 12, 10, "#5a4868");
        s.Ellipse(-41, -44, 2, 2, "#ffffff");
    }, across: i % 2 == 0 ? 1 : -1));
}
