/*
 * Paints a park in autumn: trees, a lawn with a stone path, a bandstand, a bench, a heap of leaves
 * and a music stand. Each public method reads an entry through the joiner, paints the far things
 * before the near ones and returns a Piece with its spots. The bandstand and the heap use a back
 * and a front sheet, so that figures can be inside them. The palettes in crowns colour the trees
 * as well as the fallen leaves, and Leaf draws single leaves for trees and heap.
 */
using System.Numerics;

namespace ContentBuilder;

/// <summary>What stands in a park in autumn.</summary>
public static class Park
{
    /// <summary>From light to dark.</summary>
    static readonly Hue[][] crowns =
    [
        ["#ffe58a", "#ffc04a", "#f0923a", "#b85a38"], ["#ffc070", "#f58a3c", "#d45a34", "#8e3434"], ["#ff9a6a", "#e05a44", "#b23a3e", "#6e2440"],
            ["#f0e090", "#c8b44c", "#94883c", "#5c5638"],
    ];

    /// <summary>Trees on the ground, each as x and z in centimetres, its height, and the number of its colour.</summary>
    public static Piece Trees(Joiner j)
    {
        var s = j.Paper();
        // The greatest z comes first, so that nearer trees cover those behind them, whatever their
        // order in the entry. The fourth number picks a palette and must be from 0 to 3.
        foreach (var one in j.Entry.List("trees").Select(e => (Entry: e, N: e.Numbers("at", 4))).OrderByDescending(e => e.N[1]))
        {
            var (foot, k) = (s.At(-one.N[0], 0, one.N[1]), s.Scale(one.N[1]));
            // Distance takes colour away.
            var haze = Math.Clamp((one.N[1] - 700) / 1700, 0, 0.5f);
            // Haze is 0 up to a z of 700, 0.25 at 1125 and stays at 0.5 from 1550 on. ConvertAll
            // makes a new array, so the shared palette keeps its colours.
            Tree(s, foot, one.N[2] * k, Array.ConvertAll(crowns[(int)one.N[3]], c => c.Mix("#ffd9a0", haze)));
            one.Entry.End();
        }
        return new() { Back = s.Finish(), Shows = ["Tree"],
            Spots = { [""] = new(Resting.Wall), ["branch"] = new(Resting.Stand), ["below"] = new(Resting.Hang) } };
    }

    /// <summary>
    /// height is already scaled to the paper. The trunk and crown are measured in shares of it from
    /// the foot at 0, 0, with up as negative y.
    /// </summary>
    static void Tree(Sketch s, Vector2 foot, float height, Hue[] leaves)
    {
        var (chance, h, w) = (s.Chance, height, height * 0.045f);
        s.Ellipse(foot.X + h * 0.12f, foot.Y + 2, h * 0.3f, h * 0.035f, s.Shade, 0.5f, 6);
        s.From(foot.X, foot.Y, () =>
        {
            var bark = s.Across(-w, w, (0, "#b5765a"), (0.4f, "#7c4a48"), (1, "#432a40"));
            s.Path($"M{-w * 1.7f} 0Q{-w * 0.8f} {-h * 0.08f} {-w * 0.7f} {-h * 0.3f}L{-w * 2.6f} {-h * 0.52f}L{-w * 1.9f} {-h * 0.54f}L{-w * 0.1f} {-h * 0.38f}L{w * 1.6f} {-h * 0.56f}L{w * 2.3f} {-h * 0.53f}L{w * 0.8f} {-h * 0.28f}Q{w * 0.9f} {-h * 0.07f} {w * 1.9f} 0Q0 {h * 0.012f} {-w * 1.7f} 0Z", bark);
            // a crown of balls, the dark ones behind and below
            (float X, float Y, float R)[] balls =
                [(0.16f, 0.42f, 0.15f), (-0.18f, 0.44f, 0.15f), (0, 0.47f, 0.17f), (0.25f, 0.55f, 0.16f), (-0.27f, 0.57f, 0.16f), (0.06f, 0.6f, 0.2f),
                    (-0.12f, 0.66f, 0.19f), (0.17f, 0.72f, 0.16f), (-0.16f, 0.8f, 0.14f), (0.03f, 0.83f, 0.15f)];
            foreach (var (x, y, r) in balls)
            {
                var (cx, cy, radius) = (x * h, -y * h, r * h);
                // a ball with a leafy edge
                var bumps = 13;
                var edge = new System.Text.StringBuilder();
                // The loop runs to 13 inclusive, so the last curve returns to the first point.
                // Each curve ends at 0.96 of the radius and bends around a point halfway between
                // two ends, 1.1 to 1.2 radii out, which makes the bump.
                for (var i = 0; i <= bumps; i++)
                {
                    var (angle, before) = (i * MathF.Tau / bumps, (i - 0.5f) * MathF.Tau / bumps);
                    var bulge = radius * chance.Between(1.1f, 1.2f);
                    edge.Append(i == 0 ? $"M{On(angle, radius * 0.96f)}" : $"Q{On(before, bulge)} {On(angle, radius * 0.96f)}");
                }
                // The shade is painted ball by ball, so that it falls on the balls already there
                // and sets them apart.
                s.Path(edge + "Z", s.Shade, 0.22f, 4, new(h * 0.012f, h * 0.016f));
                s.Path(edge + "Z", s.Linear(new(cx - radius * 0.7f, cy - radius), new(cx + radius * 0.6f, cy + radius),
                    (0, leaves[0].Mix(leaves[1], 0.4f)), (0.4f, leaves[1]), (0.78f, leaves[2]), (1, leaves[2].Mix(leaves[3], 0.6f))));
                for (var i = 0; i < 75; i++)
                {
                    // The square root spreads the leaves evenly over the disc; without it they
                    // would crowd in the middle. The factor 1.08 lets some stick out past the
                    // edge.
                    var (angle, away) = (chance.Between(0, MathF.Tau), MathF.Sqrt(chance.Next()) * radius * 1.08f);
                    var (lx, ly) = (MathF.Cos(angle) * away, MathF.Sin(angle) * away);
                    // Light comes from above and a little from the left. A leaf half a radius left
                    // and half a radius up gets 0.85, so it takes the lightest tone even after the
                    // largest random loss of 0.35.
                    var lit = -(lx * 0.7f + ly) / radius + chance.Between(-0.35f, 0.35f);
                    var tone = lit > 0.45f ? 0 : lit > 0 ? 1 : lit > -0.6f ? 2 : 3;
                    Leaf(s, cx + lx, cy + ly, h * chance.Between(0.014f, 0.026f), chance.Between(0, 360), leaves[tone], chance.Between(0.35f, 0.8f));
                }

                string On(float angle, float away) => $"{cx + MathF.Cos(angle) * away} {cy + MathF.Sin(angle) * away * 0.94f}";
            }
        });
    }

    /// <summary>
    /// The shape is 2 units long, from -1 to 1, so a leaf comes out twice as long as size.
    /// </summary>
    static void Leaf(Sketch s, float x, float y, float size, float turn, Hue colour, float opacity = 1) =>
        s.From(x, y, () => s.Path("M-1 0Q-0.3 -0.75 1 0Q-0.3 0.75 -1 0Z", colour, opacity), turn, size);

    /// <summary>Grass with a path that leads to the far end, and fallen leaves on both. path: its middle and width at the far end and near the viewer.</summary>
    public static Piece Lawn(Joiner j)
    {
        var ((near, far), path, s) = (j.Depth, j.Entry.Numbers("path", 4), j.Paper());
        var (chance, edge, left, right) = (s.Chance, s.At(0, 0, far).Y, -View.Margin - 40f, View.Width + View.Margin + 40f);
        // meadows in the haze, and bushes where the park ends
        s.Path(Sketch.Rect(left, j.View.Horizon - 6, right - left, edge - j.View.Horizon + 12),
            s.Down(j.View.Horizon - 6, edge, (0, "#ffeab8"), (0.5f, "#f4d890"), (1, "#dcc070")));
        // The bushes are whole ellipses centred on the edge. The grass is painted after them and
        // hides their lower halves.
        for (var x = left; x < right; x += chance.Between(16, 44))
        {
            var (w, h) = (chance.Between(34, 64), chance.Between(26, 52));
            Hue[] bush = (int)(chance.Next() * 3) switch { 0 => ["#f6d488", "#c8a45c"], 1 => ["#e8b070", "#b07850"], _ => ["#d8c888", "#9c9860"] };
            s.Ellipse(x, edge, w, h, s.Down(edge - h, edge, (0, bush[0]), (1, bush[1])));
        }
        s.Path(Sketch.Rect(left, edge - 4, right - left, View.Height),
            s.Down(edge, View.Height, (0, "#f0cf74"), (0.14f, "#c9b254"), (0.45f, "#8f9448"), (1, "#4c6048")));
        for (var i = 0; i < 2600; i++)
        {
            // The power draws the blades towards the viewer, since perspective squeezes the far
            // part of the lawn: a draw of 0.5 lands at a third of the depth.
            var z = near + (far - near) * MathF.Pow(chance.Next(), 1.6f);
            var (k, y) = (s.Scale(z), s.At(0, 0, z).Y);
            var (x, t) = (chance.Between(left, right), (y - edge) / (View.Height - edge));
            Hue blade = i % 3 == 0 ? ((Hue)"#ffe58a").Mix("#b8c060", t) : i % 3 == 1 ? ((Hue)"#a8a048").Mix("#3f5a44", t)
                : ((Hue)"#d8b85a").Mix("#7c9050", t);
            s.Stroke($"M{x} {y}q{chance.Between(-3, 3) * k} {-4 * k} {chance.Between(-5, 5) * k} {-chance.Between(6, 11) * k}", blade, 1.2f + k * 0.5f,
                chance.Between(0.35f, 0.8f));
        }
        // slabs of warm stone
        var steps = Enumerable.Range(0, 21).Select(i => i / 20f).ToArray();
        // The outline goes along one side of the path and back along the other. Its dark fill is
        // what shows between the slabs.
        s.Path(Sketch.Polygon(0, [.. steps.Select(v => On(0, v)), .. steps.Reverse().Select(v => On(1, v))]), "#8a6458");
        for (float v = 0; v < 1;)
        {
            var next = Math.Min(1, v + 0.035f + (1 - v) * 0.02f);
            for (float u = 0; u < 1;)
            {
                var end = Math.Min(1, u + chance.Between(0.14f, 0.26f));
                // A rest too narrow for a slab joins the last one: from u 0.7 with a draw of 0.23,
                // only 0.07 would be left, so the slab ends at 1.
                if (1 - end < 0.09f) end = 1;
                var (a, b, c, d) = (On(u, v), On(end, v), On(end, next), On(u, next));
                var (gapX, gapY) = ((b.X - a.X) * 0.03f + 0.6f, (d.Y - a.Y) * 0.07f);
                var stone = ((Hue)"#e8bd8c").Mix("#b98a78", chance.Next()).Mix("#7c5c70", v * 0.45f);
                s.Path(Sketch.Polygon(2 + v * 6, a + new Vector2(gapX, gapY), b + new Vector2(-gapX, gapY), c - new Vector2(gapX, gapY),
                    d + new Vector2(gapX, -gapY)),
                    s.Down(a.Y, d.Y, (0, stone.Mix("#ffe8c0", 0.4f)), (0.5f, stone), (1, stone.Mix("#5a3a58", 0.35f))));
                u = end;
            }
            v = next;
        }
        for (var i = 0; i < 760; i++)
        {
            var z = near + (far - near) * MathF.Pow(chance.Next(), 1.3f);
            // Fallen leaves use the first three palettes, so their order in crowns matters. Below,
            // i % 4 picks the tones 0, 1, 2 and 2, which leaves out the darkest.
            var (k, y, x, leaves) = (s.Scale(z), s.At(0, 0, z).Y, chance.Between(left, right), crowns[i % 3]);
            s.From(x, y, () =>
            {
                s.Path("M-1 0Q-0.3 -0.75 1 0Q-0.3 0.75 -1 0Z", s.Shade, 0.35f, move: new(0.2f, 0.25f));
                s.Path("M-1 0Q-0.3 -0.75 1 0Q-0.3 0.75 -1 0Z", leaves[i % 4 == 3 ? 2 : i % 4]);
            }, chance.Between(-40, 40), 3.4f * k);
        }
        return new() { Back = s.Finish(), IsGround = true, Shows = ["Leaf", "Leave"],
            Spots = { [""] = new(Resting.Floor), ["lie"] = new(Resting.Lie) } };

        // u runs across the path, v from its far end at 0 to the viewer at 1. Depth is spaced
        // evenly in 1 / z, as a perspective picture needs: with near 200 and far 1000, v 0.5 gives
        // a z of 333, not 600. The square makes the path curve, as its middle has moved by only a
        // quarter at v 0.5.
        Vector2 On(float u, float v)
        {
            var z = 1 / (1 / far + (1 / near - 1 / far) * v);
            var (middle, width) = (path[0] + (path[2] - path[0]) * v * v, path[1] + (path[3] - path[1]) * v);
            return s.At(-middle + (u - 0.5f) * width, 0, z);
        }
    }

    /// <summary>An eight-sided pavilion on a platform, at x and z with a radius.</summary>
    public static Piece Bandstand(Joiner j)
    {
        const float Floor = 46, Eaves = 262, Top = 352, Crown = 372;
        var (x, z, r) = (-j.Entry.Number("x"), j.Entry.Number("z"), j.Entry.Number("radius"));
        var (wood, cloth) = (j.Wood(Stuff.Cream), j.Wood("roof", Stuff.Red));
        // Half a step of turn sets a side, not a corner, towards the front. Y is added to z, so
        // corners 4 to 7, with a negative Y, are the near ones.
        var corners = Enumerable.Range(0, 8).Select(i =>
            new Vector2(MathF.Cos((i + 0.5f) * MathF.PI / 4), MathF.Sin((i + 0.5f) * MathF.PI / 4))).ToArray();
        var floor = j.View.At(-x, Floor, z).Y;
        return new()
        {
            Back = Back().Finish(), Front = Front().Finish(), Distance = z - r, Shows = ["Bandstand"],
            Spots =
            {
                ["in"] = new(Resting.Stand, floor, true), ["back"] = new(Resting.Stand, j.View.At(0, Floor, z + r * 0.5f).Y, true),
                    ["edge"] = new(Resting.Stand, j.View.At(0, Floor, z - r * 0.55f).Y, true),
                ["hanging"] = new(Resting.Hang, null, true), ["roof"] = new(Resting.Wall), ["top"] = new(Resting.Stand), ["front"] = new(Resting.Wall),
            },
            Glows = { new(j.View.At(-x, 0, z).X, j.View.At(0, 190, z).Y, 150 * j.View.Scale(z), "#ffc060", 0.7f, Soft: true) },
        };

        // The index wraps, so callers can ask for i + 1 at the last corner. grown pushes the
        // corner outwards, for eaves and rims that stick out.
        Vector2 At(Sketch s, int i, float y, float grown = 0) =>
            s.At(x + corners[(i + 8) % 8].X * (r + grown), y, z + corners[(i + 8) % 8].Y * (r + grown));
        // Whether the side after a corner faces the viewer.
        bool Faces(int i)
        {
            // A side faces the viewer, who is at x 0 and z 0, if its outward direction points
            // against the line from there to its middle. That depends on where the pavilion
            // stands: side 3, which looks left, faces only if x is more than 0.92 of the radius.
            var middle = (corners[i % 8] + corners[(i + 1) % 8]) / 2;
            return Vector2.Dot(middle, new Vector2(x, z) + middle * r) < 0;
        }

        // Holds what lies behind the visitors. The order matters: the floor covers the tops of the
        // outer walls, and the far rails and posts stand before the underside of the roof.
        Sketch Back()
        {
            var s = j.Paper();
            s.Shadow(Sketch.Polygon(20, [.. Enumerable.Range(0, 8).Select(i =>
                s.At(x + 26 + corners[i].X * (r + 26), 0, z - 10 + corners[i].Y * (r + 16)))]), 0.6f, 10);
            for (var i = 0; i < 8; i++)
                if (Faces(i)) Side(s, i);
            s.Path(Sketch.Polygon(3, [.. Enumerable.Range(0, 8).Select(i => At(s, i, Floor, 5))]), Stuff.Oak[3]);
            // The planks are laid over a square around the floor and cut to its eight sides by
            // Inside.
            s.Inside(Sketch.Polygon(3, [.. Enumerable.Range(0, 8).Select(i => At(s, i, Floor, 4))]),
                () => s.Planks((u, v) => s.At(x + (u * 2 - 1) * (r + 4), Floor, z + (1 - v * 2) * (r + 4)), 12, Stuff.Honey, grain: 3, spread: 0.12f));
            // the roof from below, where the lamp shines on it
            s.Path(Sketch.Polygon(3, [.. Enumerable.Range(0, 8).Select(i => At(s, i, Eaves, 16))]),
                s.Radial(s.At(x, 0, z).X, s.At(x, Eaves, z).Y, r * 2, (0, "#ffd890"), (0.5f, "#b8705a"), (1, "#5a3050")));
            for (var i = 0; i < 8; i++)
                if (!Faces(i)) Rail(s, i);
            for (var i = 0; i < 8; i++)
                if (!IsFront(i)) Post(s, i);
            return s;
        }

        // Holds what lies before the visitors. The roof comes last to cover the tops of the posts.
        // Rails are shared out by Faces, posts by IsFront, and the door side gets no rail.
        Sketch Front()
        {
            var s = j.Paper();
            for (var i = 0; i < 8; i++)
                if (Faces(i) && !IsDoor(i)) Rail(s, i);
            for (var i = 0; i < 8; i++)
                if (IsFront(i)) Post(s, i);
            // valance, roof and a little crown on it
            var middle = s.At(x, Top, z);
            for (var i = 0; i < 8; i++)
            {
                if (!Faces(i)) continue;
                var (a, b) = (At(s, i, Eaves, 18), At(s, i + 1, Eaves, 18));
                if (a.X > b.X) (a, b) = (b, a);
                // The swap above makes the width positive. Scallops are about 26 wide, whatever
                // the side's width: 190 gives 7 of 27.1.
                var scallops = Math.Max(2, (int)MathF.Round((b.X - a.X) / 26));
                for (var k = 0; k < scallops; k++)
                {
                    var (p, q) = (Vector2.Lerp(a, b, k / (float)scallops), Vector2.Lerp(a, b, (k + 1) / (float)scallops));
                    var tone = k % 2 == 0 ? Stuff.Cream : cloth;
                    s.Path($"M{p.X} {p.Y}L{q.X + 0.4f} {q.Y}v12q{-(q.X - p.X) / 2} 17 {-(q.X - p.X) - 0.4f} 0Z",
                        s.Down(p.Y, p.Y + 24, (0, tone[1].Mix(tone[0], 0.3f)), (0.5f, tone[1]), (1, tone[2])));
                }
            }
            for (var i = 0; i < 8; i++)
            {
                var (a, b) = (At(s, i, Eaves, 18), At(s, i + 1, Eaves, 18));
                if (!Faces(i)) continue;
                const int Stripes = 3;
                for (var k = 0; k < Stripes; k++)
                {
                    // Counting on over the sides keeps the two colours alternating across the
                    // corners: side 4 ends with cloth at 14, side 5 starts with cream at 15.
                    var (tone, from, to) = ((i * Stripes + k) % 2 == 0 ? cloth : Stuff.Cream, Vector2.Lerp(a, b, k / (float)Stripes),
                        Vector2.Lerp(a, b, (k + 1) / (float)Stripes));
                    s.Path(Sketch.Polygon(0, from, to, middle), s.Linear(middle, (from + to) / 2, (0, tone[2]), (0.5f, tone[1]),
                        (1, tone[1].Mix(tone[0], 0.5f))));
                }
                // away from the light the panels are darker
                var away = Math.Clamp(((a.X + b.X) / 2 - middle.X) / (r * 2), 0, 1);
                s.Path(Sketch.Polygon(0, a, b, middle), s.Shade, 0.5f * away);
                s.Stroke(a, middle, "#fff0cc", 2, 0.5f);
                s.Stroke(a, b, "#fff0cc", 3, 0.7f);
            }
            var (tip, k2) = (s.At(x, Crown, z), s.Scale(z));
            s.Stroke(middle, tip, Stuff.Brass[2], 5 * k2);
            s.Knob(tip.X, tip.Y, 7 * k2, 7 * k2, Stuff.Brass[0], Stuff.Brass[3], 2);
            return s;
        }

        bool IsFront(int i) => corners[i % 8].Y < 0.2f;
        // Both corners must be at the very front, which holds for side 5 alone.
        bool IsDoor(int i) => corners[i % 8].Y < -0.8f && corners[(i + 1) % 8].Y < -0.8f;
        void Side(Sketch s, int i)
        {
            var (a, b, c, d) = (At(s, i, Floor, 5), At(s, i + 1, Floor, 5), At(s, i + 1, 0, 5), At(s, i, 0, 5));
            // Both pairs are swapped together, so that d stays below a and c below b for the
            // planks.
            if (a.X > b.X) (a, b, c, d) = (b, a, d, c);
            var away = Math.Clamp(((a.X + b.X) / 2 - s.At(x, 0, z).X) / (r * 2), -0.2f, 1);
            s.Path(Sketch.Polygon(2, a, b, c, d), wood[3]);
            s.Planks((u, v) => Vector2.Lerp(Vector2.Lerp(a, b, u), Vector2.Lerp(d, c, u), v), 6, wood, light: 1, dark: 2, grain: 1, spread: 0.08f);
            s.Path(Sketch.Polygon(2, a, b, c, d), s.Down(a.Y, d.Y, (0, s.Shade.At(0.3f)), (0.3f, s.Shade.At(Math.Max(0, 0.3f * away))),
                (1, s.Shade.At(0.5f))));
            s.Stroke(a, b, wood[0], 4, 0.9f);
        }
        void Post(Sketch s, int i)
        {
            // The width is scaled by the depth of the corner itself, so posts at the back are
            // thinner.
            var (foot, top, w) = (At(s, i, Floor), At(s, i, Eaves), 9 * s.Scale(z + corners[i].Y * r));
            s.Path(Sketch.Rect(foot.X - w / 2, top.Y, w, foot.Y - top.Y, 3),
                s.Across(foot.X - w / 2, foot.X + w / 2, (0, wood[0]), (0.4f, wood[1]), (1, wood[3])));
            foreach (var (y, h) in ((float, float)[])[(foot.Y - w * 1.6f, w * 1.6f), (top.Y + 12, w)])
                s.Path(Sketch.Rect(foot.X - w * 0.8f, y, w * 1.6f, h, 3),
                    s.Across(foot.X - w, foot.X + w, (0, wood[0]), (0.4f, wood[1]), (1, wood[3])));
        }
        void Rail(Sketch s, int i)
        {
            var (a, b, c, d) = (At(s, i, Floor + 42), At(s, i + 1, Floor + 42), At(s, i + 1, Floor + 6), At(s, i, Floor + 6));
            // Bars stand at sevenths, without 0 and 7, where the corner posts are. The handrail is
            // painted later and covers their upper ends.
            for (var k = 1; k < 7; k++) s.Stroke(Vector2.Lerp(a, b, k / 7f), Vector2.Lerp(d, c, k / 7f), wood[2], 4);
            for (var k = 1; k < 7; k++) s.Stroke(Vector2.Lerp(a, b, k / 7f) - new Vector2(1, 0), Vector2.Lerp(d, c, k / 7f) - new Vector2(1, 0),
                wood[0], 1.4f, 0.7f);
            s.Stroke(d, c, wood[2], 5);
            s.Stroke(a, b, wood[2], 8);
            s.Stroke(a - new Vector2(0, 2), b - new Vector2(0, 2), wood[0], 2.6f, 0.9f);
        }
    }

    /// <summary>A park bench of slats between iron ends.</summary>
    public static Piece Bench(Joiner j)
    {
        var ((x0, x1), (z0, z1), wood, s) = (j.Width, j.Depth, j.Wood(Stuff.Honey), j.Paper());
        const float Seat = 46, Back = 96;
        s.Shadow(Sketch.Polygon(10, s.At(x0 + 4, 0, z1), s.At(x1 + 20, 0, z1), s.At(x1 + 26, 0, z0 - 16), s.At(x0 + 6, 0, z0 - 10)), 0.55f, 8);
        // The rear supports come first and lean back by 8; slats and seat are then painted over
        // them, and the front legs last.
        foreach (var x in (float[])[x0 + 8, x1 - 8])
        {
            s.Stroke(s.At(x, 0, z1), s.At(x, Back + 4, z1 + 8), Stuff.Iron[3], 9);
            s.Stroke(s.At(x, 0, z1) - new Vector2(2, 0), s.At(x, Back + 4, z1 + 8) - new Vector2(2, 0), Stuff.Iron[1], 2, 0.8f);
        }
        // Slats are 10 high with gaps of 4, so the last one ends at 96, the height of Back.
        foreach (var y in (float[])[58, 72, 86]) Slat(s.At(x0, y + 10, z1), s.At(x1, y, z1));
        s.Path(Sketch.Polygon(3, s.At(x0, Seat, z1), s.At(x1, Seat, z1), s.At(x1, Seat, z0), s.At(x0, Seat, z0)), wood[4]);
        // Here u runs along the depth and v along the length, the other way round than on the
        // bandstand's floor, so that the boards run lengthwise. The dark shape beneath shows in
        // their gaps.
        s.Planks((u, v) => s.At(x0 + (x1 - x0) * v, Seat, z1 + (z0 - z1) * u), 4, wood, radius: 3, gap: 3, spread: 0.1f);
        Slat(s.At(x0, Seat, z0), s.At(x1, Seat - 5, z0));
        foreach (var x in (float[])[x0 + 8, x1 - 8])
        {
            s.Stroke(s.At(x, Seat - 5, z0), s.At(x, 0, z0 - 4), Stuff.Iron[3], 9);
            s.Stroke(s.At(x, Seat - 5, z0) - new Vector2(2, 0), s.At(x, 0, z0 - 4) - new Vector2(2, 0), Stuff.Iron[1], 2, 0.8f);
        }
        return new() { Back = s.Finish(), Distance = z0, Shows = ["Bench"],
            Spots = { ["seat"] = new(Resting.Stand, j.Standing(Seat, z0, z1)), ["top"] = new(Resting.Stand, j.View.At(0, Back, z1).Y + 2),
            [""] = new(Resting.Wall) } };

        // a is the upper left corner and c the lower right one. Grain starts at least 60 before
        // the right end, as its strokes are up to 50 long.
        void Slat(Vector2 a, Vector2 c)
        {
            s.Shadow(Sketch.Rect(a.X, a.Y + 3, c.X - a.X, c.Y - a.Y, 3), 0.4f, 2);
            s.Path(Sketch.Rect(a.X, a.Y, c.X - a.X, c.Y - a.Y, 3), s.Down(a.Y, c.Y, (0, wood[0]), (0.3f, wood[1]), (1, wood[3])));
            for (var g = 0; g < 5; g++) s.Grain(s.Chance.Between(a.X + 6, c.X - 60), s.Chance.Between(a.Y + 4, c.Y - 2), s.Chance.Between(20, 50),
                wood);
        }
    }

    /// <summary>A heap of leaves at x and z that swallows the feet of what stands in it.</summary>
    public static Piece LeafHeap(Joiner j)
    {
        var (x, z, (w, h)) = (-j.Entry.Number("x"), j.Entry.Number("z"), j.Entry.Range("size"));
        // What stands in the heap is between a full mound and a lower, slightly wider one. Its
        // feet are at a quarter of the height and the front mound reaches 0.52, so about 0.27 of
        // the height hides them.
        return new()
        {
            Back = Heap(1, -0.1f, 1).Finish(), Front = Heap(0.52f, 0.02f, 1.04f).Finish(), Distance = z,
            Spots = { ["in"] = new(Resting.Stand, j.View.At(0, h * 0.25f, z).Y, true), ["on"] = new(Resting.Lie) },
        };

        Sketch Heap(float tall, float down, float wide)
        {
            var (s, k) = (j.Paper(), j.View.Scale(z));
            var (p, rx, ry) = (s.At(x, 0, z), w * k * wide, h * k * tall);
            // Just the back mound casts a shadow, and it is known by its tall of exactly 1.
            if (tall == 1) s.Ellipse(p.X + rx * 0.15f, p.Y, rx * 1.1f, rx * 0.2f, s.Shade, 0.55f, 7);
            s.Path($"M{p.X - rx} {p.Y}Q{p.X - rx * 0.7f} {p.Y - ry * 0.9f} {p.X} {p.Y - ry}Q{p.X + rx * 0.7f} {p.Y - ry * 0.9f} {p.X + rx} {p.Y}Q{p.X} {p.Y + rx * 0.2f} {p.X - rx} {p.Y}Z", s.Down(p.Y - ry, p.Y, (0, "#e08a3c"), (1, "#8a4038")));
            for (var i = 0; i < 340; i++)
            {
                var (u, v) = (s.Chance.Between(-1, 1), s.Chance.Next());
                // Leaves follow the dome, which is high in the middle and low at the rims. With rx
                // 100, ry 50 and down -0.1, v 1 lies 47 above the foot at u 0 but 12.5 at u 1.
                var y = p.Y + rx * 0.08f * (1 - u * u) - v * ry * (1 - u * u * 0.85f) + down * ry;
                var leaves = crowns[i % 3];
                Leaf(s, p.X + u * rx * 1.02f, y + 2, 5.4f * k, s.Chance.Between(0, 360), s.Shade, 0.3f);
                // Leaves high up and not too far right take the two lightest tones, the others the
                // second and third.
                Leaf(s, p.X + u * rx * 1.02f, y, 5.4f * k, s.Chance.Between(0, 360), leaves[v > 0.55f && u < 0.4f ? i % 2 : 1 + i % 2]);
            }
            return s;
        }
    }

    /// <summary>A music stand with notes on it.</summary>
    public static Piece MusicStand(Joiner j)
    {
        var (s, size, iron) = (j.Paper(), j.Entry.Number("size", 1), Stuff.Iron);
        s.From(View.Width - j.At.X, j.At.Y, () =>
        {
            s.Ellipse(4, 0, 24, 5, s.Shade, 0.5f, 3);
            s.Stroke("M0 -8L-20 0M0 -8L20 0M0 -8L2 3M0 -8V-80", iron[3], 4);
            s.Stroke("M-1 -10V-78", iron[0], 1.4f, 0.7f);
            s.Path("M-36 -78L-32 -122H32L36 -78Z", s.Down(-122, -78, (0, iron[1]), (1, iron[3])));
            foreach (var x in (int[])[-29, 2])
            {
                s.Path($"M{x} -84L{x + 1.5f} -118H{x + 26}L{x + 27} -84Z", s.Down(-118, -84, (0, "#fff8e6"), (1, "#e8cfae")));
                for (var line = 0; line < 4; line++) s.Stroke($"M{x + 4} {-111 + line * 7}H{x + 23}", "#8a6a78", 1, 0.7f);
                // The product is taken modulo 4 before the 7 is applied, so the six notes sit 0,
                // 7, 14, 21, 0 and 7 down. That puts them on the four lines, which are 7 apart.
                for (var note = 0; note < 6; note++) s.Ellipse(x + 6 + note * 3.2f, -110 + note * 5 % 4 * 7, 1.8f, 1.4f, "#4a2c4c");
            }
        }, scale: size);
        return new() { Back = s.Finish(), Shows = ["Music"] };
    }
}
