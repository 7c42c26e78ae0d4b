/*
 * Paints a beach in layers: the water with a far headland, the wet sand, and groups of rocks. Sea,
 * Sand and Rocks each read their numbers from the Joiner's entry, paint from back to front on one
 * Sketch and return the result of Finish in a Piece. Entry x values are subtracted from
 * View.Width, so the drawing mirrors the entry, while y values are used as they stand. Rocks calls
 * Stone for each rock, and Stone calls Fringe for its weed. Random values are drawn in sequence
 * from the sketch's Chance, so an added or moved draw shifts the shapes after it.
 */
using System.Numerics;

namespace ContentBuilder;

/// <summary>A beach from which the sea has just gone, early in the morning.</summary>
public static class TideShore
{
    static readonly Hue water = "#58c4bc", deep = "#1f7c94", pearl = "#fdf2e0";

    /// <summary>The sea between the horizon and the shore, with a headland and its lighthouse. sun: where it glitters. shore: the y at which it ends. light: the x of the lighthouse.</summary>
    public static Piece Sea(Joiner j)
    {
        var (sun, shore, house, horizon, s) = (View.Width - j.Entry.Number("sun"), j.Entry.Number("shore"), View.Width - j.Entry.Number("light"), j.View.Horizon, j.Paper());
        // The water starts 20 beyond the left margin and ends 20 beyond the right one, so neither
        // end shows inside the margins.
        var (left, wide, chance) = (-View.Margin - 20f, View.Width + 2f * View.Margin + 40, s.Chance);
        // The headland must come before the water: its outline dips 2 below the horizon, and the
        // water then covers that foot with a straight edge.
        Headland(s, house, horizon);
        // The water runs 40 past shore because the edge of the sand in Sand swings up to 14 below
        // it. Without the surplus a gap could open between the two.
        s.Path(Sketch.Rect(left, horizon, wide, shore - horizon + 40), s.Down(horizon, shore + 30, (0, "#d4efe6"), (0.12f, "#8cdccf"), (0.45f, water), (0.8f, "#3aa4ac"), (1, "#7cccc4")));
        s.Path(Sketch.Rect(left, horizon, wide, shore - horizon + 40), s.Radial(sun, horizon, 460, (0, pearl.At(0.95f)), (0.35f, ((Hue)"#fbe4c8").At(0.5f)), (1, pearl.At(0))));
        for (var i = 0; i < 260; i++)
        {
            // The power above 1 crowds the glints toward the horizon: about 61 in 100 fall in its
            // upper half. The same t then makes them grow, from 0.8 high at the horizon to 3 at
            // the shore, which gives the water its depth.
            var t = MathF.Pow(chance.Next(), 1.4f);
            s.Ellipse(chance.Between(left, left + wide), horizon + 3 + t * (shore - horizon), chance.Between(10, 34) * (0.4f + t * 2), 0.8f + t * 2.2f, i % 3 > 0 ? "#c8f4ea" : deep, chance.Between(0.2f, 0.5f));
        }
        for (var i = 0; i < 130; i++)
        {
            var t = MathF.Pow(chance.Next(), 1.2f);
            // The path of light widens as it comes nearer: glints lie at most 24 to a side of the
            // sun at the horizon and 114 at the shore.
            s.Ellipse(sun + chance.Between(-1, 1) * (24 + t * 90), horizon + 2 + t * (shore - horizon), chance.Between(8, 26) * (0.5f + t * 1.4f), 0.9f + t * 2.4f, "#fffbe8", chance.Between(0.5f, 0.95f));
        }
        // Breakers, each with a shade below and foam on its back.
        foreach (var (t, size) in ((float, float)[])[(0.42f, 0.5f), (0.66f, 0.8f), (0.92f, 1.2f)])
        {
            var y = horizon + (shore - horizon) * t;
            // 61 points along two sine waves, together at most 8 * size high. Adding t to the
            // phase gives each breaker a shape of its own.
            var crest = Enumerable.Range(0, 61).Select(i => new Vector2(left + wide * i / 60, y + MathF.Sin(i * 0.55f + t * 9) * 5 * size + MathF.Sin(i * 1.7f + t * 20) * 3 * size)).ToArray();
            s.Stroke(Sketch.Line(crest.Select(p => p + Vector2.UnitY * 7 * size)), deep, 9 * size, 0.35f);
            s.Stroke(Sketch.Line(crest), "#e4fbf4", 6 * size, 0.85f);
            for (var i = 0; i < 120; i++)
            {
                // The cast cuts off the fraction, so 60.9 yields the indexes 0 to 60, which are
                // the bounds of crest: a draw of 0.95 gives 57.
                var p = crest[(int)(chance.Next() * 60.9f)];
                s.Ellipse(p.X + chance.Between(-24, 24), p.Y + chance.Between(-2, 7) * size, chance.Between(4, 13) * size, chance.Between(1.5f, 4) * size, "#ffffff", chance.Between(0.4f, 0.9f));
            }
        }
        return new() { Back = s.Finish(), Spots = { [""] = new(Resting.Stand), ["lie"] = new(Resting.Wall) }, Shows = ["Lighthouse"] };
    }

    /// <summary>
    /// Drawn around the foot of the lighthouse on the horizon, with heights as negative y. The
    /// order is from far to near: the pale ridge, the darker one, then the tower over both.
    /// </summary>
    static void Headland(Sketch s, float x, float horizon) => s.From(x, horizon, () =>
    {
        s.Path("M-250 2Q-190 -10 -150 -26Q-110 -58 -60 -60Q-20 -78 26 -68Q60 -64 84 -40Q130 -30 170 -12Q210 -4 240 2Z", s.Down(-80, 2, (0, "#9cc0c0"), (1, "#6f9cae")));
        s.Path("M-90 2Q-50 -30 -8 -34Q40 -44 70 -22Q110 -12 150 2Z", s.Down(-50, 2, (0, "#7ea6b4"), (1, "#5a8aa2")));
        s.Path("M-11 -66L-7 -146H7L11 -66Z", s.Across(-10, 10, (0, "#fffaf0"), (0.5f, "#f0e0dc"), (1, "#b8b0c8")));
        // The bands narrow by 0.05 for each unit of height, as the tower does, whose half width
        // falls from 11 at -66 to 7 at -146. At y = -128 a band is 7.7 wide to each side and the
        // tower 7.9, so the bands stay inside its edge.
        foreach (var y in (float[])[-72, -100, -128]) s.Path($"M{-10.5f - (y + 72) * 0.05f} {y}H{10.5f + (y + 72) * 0.05f}L{9.6f + (y + 72) * 0.05f} {y - 13}H{-9.6f - (y + 72) * 0.05f}Z", s.Across(-10, 10, (0, "#f0887c"), (1, "#a85878")));
        s.Path(Sketch.Rect(-11, -151, 22, 5, 2), "#5a6488");
        s.Path(Sketch.Rect(-6, -164, 12, 14, 2), "#fff6c8");
        s.Path("M-9 -164L0 -176L9 -164Z", "#b85c78");
    });

    /// <summary>Wet sand with the ripples that waves have left. shore: the y where the water ends.</summary>
    public static Piece Sand(Joiner j)
    {
        // Sand and Sea read their own entries, so shore and sun must agree in both for the water
        // to meet the sand and for the glitter to go on in the glow.
        var (shore, sun, s) = (j.Entry.Number("shore"), View.Width - j.Entry.Number("sun"), j.Paper());
        var (left, wide, chance) = (-View.Margin - 20f, View.Width + 2f * View.Margin + 40, s.Chance);
        var edge = Enumerable.Range(0, 49).Select(i => new Vector2(left + wide * i / 48, shore + MathF.Sin(i * 0.8f) * 9 + MathF.Sin(i * 2.1f) * 5)).ToArray();
        // The wavy edge is closed 40 below the view. The same outline serves for the two fills and
        // as the bounds for ripples and pebbles.
        var beach = Sketch.Line(edge) + $"L{left + wide} {View.Height + 40}H{left}Z";
        s.Stroke(Sketch.Line(edge.Select(p => p - Vector2.UnitY * 5)), "#ffffff", 9, 0.8f);
        s.Path(beach, s.Down(shore, View.Height, (0, "#b4ddd4"), (0.07f, "#d4dcd0"), (0.3f, "#e2cdb8"), (0.65f, "#c4a4a4"), (1, "#8c7894")));
        s.Path(beach, s.Radial(sun, shore, 720, (0, ((Hue)"#fff8e4").At(0.85f)), (0.5f, ((Hue)"#ffe8cc").At(0.3f)), (1, pearl.At(0))));
        // The edge dips as far as shore + 14 while ripples start at shore + 12, so they have to be
        // kept inside the outline or some would lie on the water.
        s.Inside(beach, () =>
        {
            for (var i = 0; i < 230; i++)
            {
                // A power below 1 does the reverse of the one in Sea and crowds the marks toward
                // the viewer: a draw of 0.25 becomes 0.33.
                var t = MathF.Pow(chance.Next(), 0.8f);
                var (x, y, w) = (chance.Between(left, left + wide), shore + 12 + t * (View.Height - shore), chance.Between(30, 90) * (0.35f + t));
                var bend = chance.Between(-5, 5) * (0.4f + t);
                // T mirrors the control point of Q, so a ripple that bends down on its left half
                // bends up on its right.
                var ripple = $"M{x - w} {y}Q{x - w * 0.4f} {y + bend} {x} {y}T{x + w} {y + bend * 0.5f}";
                s.Stroke(ripple, "#7c6c90", 1.4f + t * 3, 0.2f);
                // The same line is carried back to its start along a higher curve, which leaves a
                // light sliver just above the dark stroke.
                s.Path(ripple + $"Q{x} {y - 3 - t * 4} {x - w} {y}Z", "#fff4e0", 0.4f);
            }
            for (var i = 0; i < 330; i++)
            {
                var t = MathF.Pow(chance.Next(), 0.7f);
                var (x, y, r) = (chance.Between(left, left + wide), shore + 16 + t * (View.Height - shore), chance.Between(1.5f, 5.5f) * (0.4f + t));
                s.Ellipse(x + r * 0.5f, y + r * 0.5f, r * 1.1f, r * 0.6f, s.Shade, 0.35f);
                s.Ellipse(x, y, r, r * 0.66f, (i % 5) switch { 0 => "#fff6ea", 1 => "#8c9cb4", 2 => "#c8a8b4", 3 => "#7c8ca4", _ => "#e8c8b4" }, 0.9f);
            }
        });
        return new() { Back = s.Finish(), IsGround = true, Spots = { [""] = new(Resting.Floor), ["lie"] = new(Resting.Lie) } };
    }

    /// <summary>Rocks that lie together. stones: x of the foot, y of the foot, width, height, and how green their tops are. Things stand on them or hide behind.</summary>
    public static Piece Rocks(Joiner j)
    {
        var (s, light) = (j.Paper(), new Stuff("#f4ece8", "#b8b4c8", "#8084a4", "#50587f", "#2c3560"));
        // Sorting by the y of the foot paints nearer stones over farther ones and puts the nearest
        // last, where Distance reads it. The list needs at least one stone for that.
        var stones = j.Entry.List("stones").Select(stone =>
        {
            var n = stone.Numbers("at", 5);
            stone.End();
            return n;
        }).OrderBy(static n => n[1]).ToList();
        foreach (var n in stones) Stone(s, View.Width - n[0], n[1], n[2], n[3], n[4], light);
        return new()
        {
            Back = s.Finish(), Distance = j.View.DepthOf(stones[^1][1]),
            Spots = { ["top"] = new(Resting.Stand), ["front"] = new(Resting.Wall), ["below"] = new(Resting.Hang) },
        };
    }

    /// <summary>
    /// Paints one rock whose foot is centred on x and y, in the five tones of tone. The parts
    /// inside its body are trimmed to the outline; green at 0 or below leaves out the weed.
    /// </summary>
    public static void Stone(this Sketch s, float x, float y, float w, float h, float green, Stuff tone)
    {
        var chance = s.Chance;
        float R(float a) => chance.Between(-a, a);
        // The points run from the left foot (0) over the top (3) to the right foot (6) and back
        // below y (7 and 8). The planes further down pick them by index, so the order must hold.
        Vector2[] outline =
        [
            new(x - w * 0.5f, y - h * 0.12f), new(x - w * (0.46f + R(0.03f)), y - h * (0.5f + R(0.08f))), new(x - w * (0.28f + R(0.05f)), y - h * (0.86f + R(0.06f))), new(x - w * (0.02f + R(0.08f)), y - h),
            new(x + w * (0.28f + R(0.05f)), y - h * (0.88f + R(0.07f))), new(x + w * (0.46f + R(0.03f)), y - h * (0.48f + R(0.08f))), new(x + w * 0.5f, y - h * 0.1f), new(x + w * 0.3f, y + h * 0.05f), new(x - w * 0.3f, y + h * 0.05f),
        ];
        var (body, soft) = (Sketch.Polygon(Math.Min(w, h) * 0.13f, outline), Math.Min(w, h) * 0.16f);
        s.Ellipse(x + w * 0.1f, y + 1, w * 0.6f, Math.Min(h * 0.2f, w * 0.14f), s.Shade, 0.55f, 6);
        s.Path(body, s.Linear(new(x - w * 0.4f, y - h), new(x + w * 0.4f, y), (0, tone[1].Mix(tone[0], 0.35f)), (0.35f, tone[2].Mix(tone[1], 0.4f)), (0.7f, tone[3]), (1, tone[4])));
        s.Inside(body, () =>
        {
            // Its planes, cracks, barnacles and weed.
            var (ridge, heart) = (new Vector2(x + w * R(0.06f), y - h * 0.62f), new Vector2(x + w * (0.14f + R(0.05f)), y - h * 0.2f));
            // The side away from the light is darkened and the next polygon brightens the left
            // one. Both meet along the line from the top through ridge to heart.
            s.Path(Sketch.Polygon(4, outline[3], outline[4], outline[5], outline[6], heart, ridge), tone[4], 0.3f, 1.5f);
            s.Path(Sketch.Polygon(4, outline[0], outline[1], ridge, heart, outline[8]), tone[1], 0.16f, 1.5f);
            s.Stroke(Sketch.Line(outline[3], ridge, heart), tone[0], 2, 0.25f);
            s.Path(Sketch.Polygon(soft, outline[1], outline[2], outline[3], outline[4], new(x + w * 0.16f, y - h * 0.66f), new(x - w * 0.14f, y - h * 0.6f)), tone[0], 0.4f, 3);
            for (var i = 0; i < 4; i++) s.Stroke($"M{x + R(w * 0.4f)} {y - h * chance.Between(0.2f, 0.8f)}q{R(w * 0.1f)} {h * 0.1f} {R(w * 0.16f)} {h * 0.24f}", tone[4], 1.8f, 0.45f);
            // One barnacle for each 9 of width, so a rock 90 wide has 10, all within the lowest 36
            // hundredths of its height.
            for (var i = 0; i < (int)(w / 9); i++)
            {
                var (bx, by, r) = (x + R(w * 0.46f), y - h * chance.Between(0.02f, 0.36f), chance.Between(2.4f, 5));
                s.Ellipse(bx, by, r, r * 0.86f, "#f4ece0", 0.9f);
                s.Ellipse(bx, by, r * 0.45f, r * 0.4f, tone[4], 0.8f);
            }
            // This leaves only the lambda; the rock itself is already painted.
            if (green <= 0) return;
            // More green brings the weed lower: at 0.5 it ends 0.66 of the height above the foot,
            // at 1 it ends at 0.48.
            var low = y - h * (0.84f - green * 0.36f);
            // The cap is drawn wider and taller than the rock and relies on Inside to cut it to
            // shape.
            s.Path($"M{x - w} {y - h * 1.2f}H{x + w}V{low}Q{x + w * 0.3f} {low - 9} {x} {low}T{x - w} {low + 4}Z", s.Linear(new(x - w * 0.4f, y - h), new(x + w * 0.4f, low), (0, "#c4ec9c"), (0.5f, "#64b88c"), (1, "#307c80")));
            s.Fringe(x - w * 0.52f, x + w * 0.52f, low, h * green * 0.6f);
        });
    }

    /// <summary>Weed that hangs from an edge.</summary>
    public static void Fringe(this Sketch s, float from, float to, float y, float length)
    {
        // Steps of 6 to 12 against strands 8 to 16 wide at the root let most neighbours overlap.
        // Nothing is drawn if from is not below to.
        for (var x = from; x < to; x += s.Chance.Between(6, 12))
        {
            var (h, w, lean) = (length * s.Chance.Between(0.45f, 1), s.Chance.Between(4, 8), s.Chance.Between(-5, 5));
            s.Path($"M{x - w} {y - 6}Q{x - w * 0.7f + lean} {y + h * 0.6f} {x + lean} {y + h}Q{x + w * 0.8f + lean} {y + h * 0.5f} {x + w} {y - 6}Z",
                s.Down(y - 6, y + h, (0, "#84cc94"), (0.5f, s.Chance.Next() < 0.5f ? "#3c9884" : "#5c9c64"), (1, "#205c70")));
        }
    }
}
