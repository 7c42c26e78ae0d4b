using System.Numerics;

namespace ContentBuilder;

/// <summary>Cloth that falls in folds: curtains, valances and what is still on the bolt, in units of the room.</summary>
public static class Drapery
{
    /// <summary>Folds over a surface, which gives its points for (across, along the folds), each from 0 to 1.</summary>
    /// <returns>Its outline.</returns>
    public static string Folds(this Sketch s, Func<float, float, Vector2> surface, int count, Stuff cloth, float depth = 1)
    {
        const int Fine = 24;
        var (strips, drift) = (count * 14, s.Chance.Between(0, 6));
        for (var i = 0; i < strips; i++)
        {
            var u = (float)i / strips;
            var wave = u * count * MathF.Tau + MathF.Sin(u * 7 + drift) * 1.2f;
            var tone = Math.Clamp(1.75f + u * 0.6f + depth * (MathF.Cos(wave) * 0.8f + MathF.Sin(wave * 2) * 0.25f), 0, 3.99f);
            // Each strip reaches under the next ones, or seams would show.
            s.Path(Between(u, Math.Min(1, u + 3f / strips)), cloth[(int)tone].Mix(cloth[(int)tone + 1], tone % 1));
        }
        return Between(0, 1);

        string Between(float a, float b)
        {
            var (along, across) = (Steps(Fine), Steps((int)((b - a) * strips) + 1));
            return Sketch.Polygon(0, [.. along.Select(v => surface(a, v)), .. across.Select(t => surface(a + (b - a) * t, 1)),
                .. along.Select(v => surface(b, 1 - v)), .. across.Select(t => surface(b + (a - b) * t, 0))]);
        }
    }

    /// <summary>From 0 to 1, both included.</summary>
    public static IEnumerable<float> Steps(int count) => Enumerable.Range(0, count + 1).Select(i => (float)i / count);

    /// <summary>x: its outer and its inner edge at the top. tie: the y of the cord that gathers it to the outer side.</summary>
    public static Piece Curtain(Joiner j)
    {
        var ((outer, inner), (top, bottom), tie, cloth, s) = (j.Entry.Range("x"), j.Entry.Range("y"), j.Entry.Number("tie"), j.Wood("cloth", Stuff.Red), j.Paper());
        var (edge, width, knot) = (View.Width - outer, outer - inner, (tie - top) / (bottom - top));
        var folds = Math.Max(3, (int)(MathF.Abs(width) / 26));
        s.Shadow(Sketch.Polygon(0, [.. Drapery.Steps(20).Select(v => On(1, v)), On(0, 1), On(0, 0)]), 0.6f, 8, new(5, 6));
        var outline = s.Folds(On, folds, cloth);
        s.Path(outline, s.Down(top, bottom, (0, s.Shade.At(0.55f)), (knot * 0.45f, s.Shade.At(0)), (knot * 0.85f, s.Shade.At(0.05f)), (knot, s.Shade.At(0.45f)),
            (knot + 0.08f, s.Shade.At(0.05f)), (1, s.Shade.At(0.3f))));
        s.Stroke(Sketch.Line(Steps(48).Select(v => On(1, v))), Stuff.Brass[1], 3, 0.9f);
        var (a, b) = (On(0, knot), On(1, knot));
        var cord = $"M{a.X} {a.Y - 14}Q{(a.X + b.X) / 2} {a.Y + 10} {b.X} {b.Y}";
        s.Stroke(cord, Stuff.Brass[3], 8);
        s.Stroke(cord, Stuff.Brass[1], 5, 1, [2, 6]);
        s.Tassel((a.X + b.X) / 2, a.Y + 2, 26);
        return new() { Back = s.Finish(), Shows = ["Curtain"], Spots = { [""] = new(Resting.Wall) } };

        Vector2 On(float u, float v)
        {
            var open = v < knot ? 0.36f + 0.64f * MathF.Pow(MathF.Max(0, MathF.Cos(v / knot * MathF.PI / 2)), 0.7f) : 0.36f + 0.22f * MathF.Sqrt((v - knot) / (1 - knot));
            return new(edge + width * open * u, top + (bottom - top + MathF.Sin(u * folds * MathF.Tau) * 3) * v);
        }
    }

    /// <summary>A row of swags with a fringe. y: its upper edge and how low they sag.</summary>
    public static Piece Valance(Joiner j)
    {
        var ((left, right), (top, bottom), count, cloth, s) = (j.Entry.Range("x"), j.Entry.Range("y"), (int)j.Entry.Number("count"), j.Wood("cloth", Stuff.Red), j.Paper());
        var width = (right - left) / count;
        for (var i = 0; i < count; i++)
        {
            var x = View.Width - right + i * width;
            var hem = Sketch.Line(Steps(30).Select(v => On(1, v)));
            s.Shadow(hem + $"V{top}H{x}Z", 0.55f, 7, new(3, 12));
            s.Stroke(hem, Stuff.Brass[3], 13);
            foreach (var p in Steps((int)(width / 4)).Select(v => On(1, v))) s.Stroke(p, p + new Vector2(0, 11), Stuff.Brass[1], 2);
            s.Path(s.Folds(On, 4, cloth), s.Across(x, x + width, (0, s.Shade.At(0.45f)), (0.35f, s.Shade.At(0)), (0.6f, s.Shade.At(0)), (1, s.Shade.At(0.5f))));
            s.Stroke(hem, Stuff.Brass[1], 3);

            Vector2 On(float u, float v) => new(x + width * v, top + (bottom - top) * u * (0.3f + 2.8f * v * (1 - v)));
        }
        for (var i = 0; i <= count; i++) s.Tassel(View.Width - right + i * width, top + (bottom - top) * 0.25f, (bottom - top) * 0.35f);
        return new() { Back = s.Finish(), Spots = { [""] = new(Resting.Wall), ["below"] = new(Resting.Hang) } };
    }

    /// <summary>A bolt of cloth that has rolled over the floor. x: where its end lies and where the bolt does; y: its far and its near edge.</summary>
    public static Piece Unrolled(Joiner j)
    {
        var ((end, bolt), (far, near), cloth, s) = (j.Entry.Range("x"), j.Entry.Range("y"), j.Wood("cloth", Stuff.Red), j.Paper());
        s.Shadow(Sketch.Polygon(0, [.. Steps(24).Select(v => On(0, v)), .. Steps(24).Select(v => On(1, 1 - v))]), 0.6f, 4, new(2, 5));
        s.Folds(On, 3, cloth, 0.6f);
        foreach (var u in (float[])[0.05f, 0.95f]) s.Stroke(Sketch.Line(Steps(40).Select(v => On(u, v))), Stuff.Brass[1], 3);
        var (back, front) = (On(0, 1) - Vector2.UnitY * 16, On(1, 1) - Vector2.UnitY * 16);
        s.Shadow(Sketch.Polygon(12, back, back + new Vector2(34, 22), front + new Vector2(38, 28), front + new Vector2(-16, 26)), 0.6f, 5);
        var across = Vector2.Normalize(new(back.Y - front.Y, front.X - back.X)) * 23;
        s.Stroke(back, front, s.Linear(front - across, front + across, (0, cloth[3]), (0.4f, cloth[1]), (1, cloth[3])), 46);
        s.Roll(front, 23, cloth);
        return new() { Back = s.Finish(), IsGround = true };

        // Its far edge lies nearer to the vanishing point.
        Vector2 On(float u, float v) => new(View.Width - j.View.X - (end + (bolt - end) * v - j.View.X) * (0.86f + 0.14f * u),
            far + (near - far) * u + float.SinPi(v * 2.6f + u * 0.5f) * 12 * (1 - v * 0.7f));
    }

    /// <summary>The end of a bolt of cloth.</summary>
    public static void Roll(this Sketch s, Vector2 at, float radius, Stuff cloth)
    {
        s.Knob(at.X, at.Y, radius, radius, cloth[1], cloth[3], radius * 0.25f);
        s.Stroke(Sketch.Line(Steps(60).Select(t => at + new Vector2(float.CosPi(t * 6), float.SinPi(t * 6)) * radius * (0.12f + t * 0.8f))), cloth[4], 1.3f, 0.6f);
    }

    static void Tassel(this Sketch s, float x, float y, float cord)
    {
        var brass = Stuff.Brass;
        s.Stroke(new(x, y), new(x, y + cord), brass[2], 2.5f);
        s.Path($"M{x - 4} {y + cord}h8l5 26q-9 4 -18 0z", s.Across(x - 9, x + 9, (0, brass[0]), (0.4f, brass[1]), (1, brass[3])));
        s.Knob(x, y + cord, 6, 6, brass[0], brass[3]);
        s.Knob(x, y, 5, 5, brass[0], brass[3]);
    }
}
