/*
 * Paints two things that hang: a brass orrery and strings of paper moons and stars. Draw splits
 * the orrery at its sun: what has a way over 180 goes on the back sheet, then comes the sun, and
 * the rest goes on the front sheet, so that things can hang in between. Its local functions share
 * the sun's place and the size, and Orbit turns a way in degrees into a point for planets and
 * rings alike. PaperMoons needs one sheet only and places its shapes by chance.
 */
using System.Numerics;

namespace ContentBuilder;

/// <summary>A model of the heavens that hangs from a dome, in units of the room: planets on brass arms around a sun, and two rings around all.</summary>
public static class Orrery
{
    /// <summary>
    /// Reach and Size are shares of the orrery's size. Planets with a Way over 180 are painted in
    /// the order given here, the others are sorted first.
    /// </summary>
    static readonly (float Way, float Reach, float Size, Hue Light, Hue Dark)[] planets =
    [
        (18, 0.52f, 0.085f, "#ffd9b0", "#a85a48"), (74, 0.92f, 0.13f, "#ffc890", "#a0503c"), (128, 0.6f, 0.1f, "#b8d8ff", "#3c58a8"), (164, 1, 0.15f, "#f8e0b8", "#b07850"),
        (214, 0.56f, 0.075f, "#ff9c7c", "#8c3448"), (262, 0.96f, 0.12f, "#b0f0e8", "#2c7c90"), (318, 0.72f, 0.11f, "#d4c0ff", "#5c44a0"), (350, 1.06f, 0.1f, "#a4c4ff", "#3448a4"),
    ];

    /// <summary>at: its sun. size: as far as its arms reach. rope: the y at which its rod begins.</summary>
    public static Piece Draw(Joiner j)
    {
        var ((left, y), size, top, brass, s, front) = (j.Entry.Range("at"), j.Entry.Number("size"), j.Entry.Number("rope"), Stuff.Brass, j.Paper(), j.Paper());
        var x = View.Width - left;
        Bar(s, new(x, top), new(x, y), 9);
        // Beads stop short of the sun's glow: with top 0, y 300 and size 200 they sit at 30, 76,
        // 122, 168 and 214, below the limit of 240.
        for (var bead = top + 30; bead < y - size * 0.3f; bead += 46) s.Knob(x, bead, 10, 8, brass[0], brass[3], 2);
        Hoop(s, 1.16f, -16, 180, 360);
        Hoop(s, 0.82f, 14, 180, 360);
        foreach (var planet in planets.Where(static p => p.Way > 180)) Planet(s, planet);
        s.Ellipse(x, y, size * 0.46f, size * 0.46f, s.Radial(x, y, size * 0.46f, (0, ((Hue)"#ffe9a8").At(0.5f)), (1, ((Hue)"#ffb860").At(0))));
        for (var ray = 0; ray < 16; ray++)
            s.From(x, y, () => s.Path($"M{-size * 0.035f} {-size * 0.17f}L0 {-size * (ray % 2 == 0 ? 0.3f : 0.25f)}L{size * 0.035f} {-size * 0.17f}Z", ray % 2 == 0 ? brass[1] : brass[2]), turn: ray * 22.5f);
        s.Knob(x, y, size * 0.19f, size * 0.19f, "#fff6c8", "#e08c34", size * 0.05f);
        // A greater sine lies lower on paper and must cover what is above it, so it is painted
        // later: 164, 18, 128, 74.
        foreach (var planet in planets.Where(static p => p.Way <= 180).OrderBy(static p => MathF.Sin(float.DegreesToRadians(p.Way)))) Planet(front, planet);
        Hoop(front, 0.82f, 14, 0, 180);
        Hoop(front, 1.16f, -16, 0, 180);
        return new()
        {
            Back = s.Finish(), Front = front.Finish(), Shows = ["Planet", "Ball"],
            Spots = { ["in"] = new(Resting.Hang, null, true), [""] = new(Resting.Hang), ["below"] = new(Resting.Hang) },
        };

        // Orbits lie flat and are seen from below.
        Vector2 Orbit(float way, float reach, float lean) =>
            new Vector2(float.CosPi(way / 180), float.SinPi(way / 180) * 0.34f) * reach * size is var p ? new(x + p.X, y + p.Y + p.X * MathF.Tan(float.DegreesToRadians(lean))) : default;
        void Planet(Sketch on, (float Way, float Reach, float Size, Hue Light, Hue Dark) planet)
        {
            var (p, r) = (Orbit(planet.Way, planet.Reach, 0), planet.Size * size);
            // The arm has two parts. It slants from under the sun to a joint at the planet's own
            // x, then runs straight up or down. For size 100 and a planet 30 below the sun, the
            // joint is 12 + 10 = 22 below it.
            var joint = new Vector2(p.X, y + (p.Y - y) * 0.4f + size * 0.1f);
            Bar(on, new(x, y + size * 0.1f), joint, 5);
            Bar(on, joint, p, 5);
            on.Knob(joint.X, joint.Y, 6, 6, brass[0], brass[3]);
            on.Ellipse(p.X, p.Y, r, r, on.Radial(p.X - r * 0.35f, p.Y - r * 0.4f, r * 1.5f, (0, planet.Light), (1, planet.Dark)));
            on.Ellipse(p.X - r * 0.34f, p.Y - r * 0.42f, r * 0.24f, r * 0.18f, "#ffffff", 0.55f, 1);
        }
        void Bar(Sketch on, Vector2 from, Vector2 to, float thick)
        {
            on.Stroke(from, to, brass[4], thick + 1.5f);
            on.Stroke(from, to, brass[2], thick);
            on.Stroke(from - Vector2.One, to - Vector2.One, brass[0], thick * 0.35f, 0.9f);
        }
        void Hoop(Sketch on, float reach, float lean, float from, float to)
        {
            // 41 points make 40 pieces, so both ends are exact and the two halves of a ring meet.
            // The test for from == 0 below gives the front half its brighter brass, so that half
            // must start at exactly 0.
            var line = Sketch.Line(Enumerable.Range(0, 41).Select(i => Orbit(from + (to - from) * i / 40, reach, lean)));
            on.Stroke(line, brass[4], 10);
            on.Stroke(line, from == 0 ? brass[2] : brass[3], 8);
            on.Stroke(line, brass[from == 0 ? 0 : 2], 2, 0.8f);
            for (var i = 1; i < 20; i++)
                if (Orbit(from + (to - from) * i / 20, reach, lean) is var p) on.Stroke(p - Vector2.UnitY * 3, p + Vector2.UnitY * 3, brass[4], 1.6f, 0.8f);
        }
    }

    /// <summary>Crescents and stars of gilded paper on strings. Each string hangs at an x, from a y to a y, and has so many of them.</summary>
    public static Piece PaperMoons(Joiner j)
    {
        var s = j.Paper();
        Stuff[] papers = [Stuff.Brass, Stuff.Cream, Stuff.Lavender];
        foreach (var line in j.Entry.List("strings"))
        {
            var n = line.Numbers("at", 4);
            var (x, top, end, count) = (View.Width - n[0], n[1], n[2], (int)n[3]);
            s.Stroke(new(x, top), new(x, end), "#b89a70", 1.8f, 0.8f);
            for (var i = 0; i < count; i++)
            {
                // The shapes are spaced upwards from the string's end and stay below its top; a
                // top above the paper counts as 0. With top -20, end 300 and count 3 they hang at
                // 300, 200 and 100.
                var (y, paper, size) = (end - (end - Math.Max(top, 0)) * i / count, papers[(int)(s.Chance.Next() * 3)], s.Chance.Between(15, 23));
                var moon = s.Chance.Next() < 0.62f;
                s.From(x + s.Chance.Between(-3, 3), y, () =>
                {
                    // The crescent is a large arc of radius size, closed by a flatter one of 1.3
                    // times that radius between the same two tips. The star alternates long and
                    // short corners.
                    var shape = moon ? $"M{size * 0.3f} {-size}A{size} {size} 0 1 0 {size * 0.3f} {size}A{size * 1.3f} {size * 1.3f} 0 0 1 {size * 0.3f} {-size}Z"
                        : Sketch.Polygon(2, [.. Enumerable.Range(0, 10).Select(k => new Vector2(MathF.Sin(k * MathF.Tau / 10), -MathF.Cos(k * MathF.Tau / 10)) * size * (k % 2 == 0 ? 0.95f : 0.45f))]);
                    s.Shadow(shape, 0.35f, 4, new(7, 9));
                    s.Path(shape, s.Linear(new(-size, -size), new(size, size), (0, paper[0]), (0.45f, paper[1]), (1, paper[2])));
                }, s.Chance.Between(-24, 24));
            }
            line.End();
        }
        return new() { Back = s.Finish(), Shows = ["Moon"], Spots = { ["below"] = new(Resting.Hang) } };
    }
}
