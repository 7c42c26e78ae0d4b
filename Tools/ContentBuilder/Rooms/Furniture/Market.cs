/*
 * Builds five market furnishings: a stall, strings of lanterns, a blanket, a bed of ice and a heap
 * of net. Each method reads its measures from the Joiner, paints on a sheet from j.Paper() and
 * returns the finished sheet in a new Piece; the stall alone uses two, one behind its goods and
 * one before them. Nothing is kept between calls. Sketches count x the other way from the room, so
 * room places are turned with View.Width - x or a minus sign, while glows keep the room's
 * direction. Page y grows downwards, and later strokes cover earlier ones.
 */
using System.Numerics;

namespace ContentBuilder;

/// <summary>What a market is made of.</summary>
public static class Market
{
    /// <summary>
    /// Height of the counter's top in room units. Both sheets, the posts and the spots measure from
    /// it, so they stay together when it changes.
    /// </summary>
    const float Counter = 88;

    /// <summary>A stall with a shelf, a counter and a striped awning. Its cloth is striped, too; a lantern hangs in it.</summary>
    public static Piece Stall(Joiner j)
    {
        // z0 is the near edge and z1 the far one. The local functions capture these values, which
        // keeps the back, the front and the awning on the same measures.
        var ((x0, x1), (z0, z1), wood) = (j.Width, j.Depth, j.Wood(Stuff.Oak));
        Stuff[] cloths = [j.Wood("cloth", Stuff.Red), Stuff.Cream];
        // Page heights, not room heights. The shelf is measured at the far edge and the counter at
        // the near one; Back() paints its board from this same shelf value, and the spot adds 4 so
        // that goods stand a little into the 11 deep board.
        var (shelf, counter) = (j.View.At(0, 165, z1).Y, j.View.At(0, Counter, z0).Y);
        // The two rows of goods lie between the counter's far and near edges. With far at 500 and
        // counter at 540, the back row stands at 514 and the front one at 530.
        var far = j.View.At(0, Counter, z1).Y;
        // The middle is negated here because View.At gets sketch directions elsewhere, while a
        // glow wants the room's. The glows' radii are multiplied by size, so they shrink with a
        // stall that stands further off.
        var (lamp, size) = (j.View.At(-(x0 + x1) / 2, 165, z0), j.View.Scale(z0));
        // The front stands before the things on the counter, the awning before all; things on the awning come last.
        return new()
        {
            Back = Back().Finish(), Front = Front().Finish(), Distance = z0, Shows = ["Stall"],
            Spots =
            {
                ["shelf"] = new(Resting.Stand, shelf + 4, true), ["back"] = new(Resting.Stand, far + (counter - far) * 0.35f, true),
                    ["counter"] = new(Resting.Stand, far + (counter - far) * 0.75f, true),
                ["on"] = new(Resting.Lie, null, true), ["front"] = new(Resting.Wall), ["awning"] = new(Resting.Wall),
                    ["roof"] = new(Resting.Stand, j.View.At(0, 312, z1).Y + 8), ["below"] = new(Resting.Hang),
            },
            Glows = { new(lamp.X, lamp.Y, 195 * size, "#ffb040", 1, Soft: true, Flat: 0.8f),
                new(lamp.X, lamp.Y, 140 * size, "#ff9030", 0.26f, Flat: 0.7f) },
        };

        // Paints from the rear forwards: shadow, inner wall, its light, shelf, then the counter's
        // top. Goods come between this sheet and Front().
        Sketch Back()
        {
            var s = j.Paper();
            s.Shadow(Sketch.Polygon(12, s.At(x0 - 14, 0, z1), s.At(x1 + 14, 0, z1), s.At(x1 + 24, 0, z0 - 40), s.At(x0 - 24, 0, z0 - 40)), 0.7f, 10);
            // Opposite corners of the inner wall. It ends 10 below the counter's top, so the
            // planks painted later cover its lower edge.
            var (a, c) = (s.At(x0 + 6, 250, z1), s.At(x1 - 6, Counter - 10, z1));
            var (w, h) = (c.X - a.X, c.Y - a.Y);
            s.Path(Sketch.Rect(a.X, a.Y, w, h), wood[4]);
            s.Boards(a, w, h, 9, j.Wood("inside", Stuff.Walnut), lying: false, light: 2, dark: 3, grain: 2, radius: 1, spread: 0.08f);
            s.Path(Sketch.Rect(a.X, a.Y, w, h), s.Radial(a.X + w / 2, a.Y + h * 0.4f, w * 0.62f, (0, ((Hue)"#ffcf7a").At(0.6f)),
                (0.5f, ((Hue)"#ff9d5a").At(0.22f)), (1, s.Shade.At(0.5f))));
            s.ShadeBelow(a.X, shelf + 8, w, 18, 0.65f);
            s.Path(Sketch.Rect(a.X - 2, shelf, w + 4, 11, 3), s.Down(shelf, shelf + 11, (0, wood[0]), (0.3f, wood[1]), (1, wood[3])));
            s.Path(Sketch.Polygon(4, s.At(x0, Counter, z1), s.At(x1, Counter, z1), s.At(x1 + 4, Counter, z0), s.At(x0 - 4, Counter, z0)), wood[3]);
            // The mapping takes u from the far edge to the near one and v along the stall, so the
            // planks follow the perspective. The dark polygon painted before them shows through
            // the joints.
            s.Planks((u, v) => s.At(x0 + (x1 - x0) * v, Counter, z1 + (z0 - z1) * u), 3, wood, radius: 2, grain: 4, spread: 0.1f);
            s.Path(Sketch.Rect(a.X, c.Y - 16, w, 18), s.Down(c.Y - 16, c.Y + 2, (0, s.Shade.At(0)), (1, s.Shade.At(0.55f))));
            return s;
        }

        // Paints the counter's face, the cloth over it and finally the awning with its posts,
        // since each must cover what comes before it.
        Sketch Front()
        {
            var s = j.Paper();
            var (a, c) = (s.At(x0 - 4, Counter, z0), s.At(x1 + 4, 0, z0));
            var (w, h) = (c.X - a.X, c.Y - a.Y);
            // A side shows only if the whole stall lies to one side of the view's middle, x 0. A
            // stall from -50 to 80 shows neither, one from 40 to 200 shows the side at 40.
            if (x0 > 0) Side(x0, x0 - 4, s.At(x0, 0, z1).X, a.X, (0, wood[4]), (1, wood[3]));
            if (x1 < 0) Side(x1, x1 + 4, c.X, s.At(x1, 0, z1).X, (0, wood[3]), (1, wood[4]));
            s.Path(Sketch.Rect(a.X, a.Y, w, h, 4), wood[4]);
            s.Boards(a, w, h, (int)MathF.Round(w / 44), wood, lying: false, light: 2, dark: 3, radius: 3, spread: 0.1f);
            s.Path(Sketch.Rect(a.X, a.Y, w, h), s.Down(a.Y, c.Y, (0, s.Shade.At(0.35f)), (0.3f, s.Shade.At(0.05f)), (1, s.Shade.At(0.62f))));
            // Rounding to whole stripes makes them fill the width exactly: a width of 470 gives 10
            // stripes of 47. Under a width of 23 the count is 0 and the loop paints none.
            var count = (int)MathF.Round(w / 46);
            var (stripe, hang) = (w / count, h * 0.36f);
            s.Shadow(Sketch.Rect(a.X, a.Y + hang * 0.8f, w, 20), 0.45f, 4);
            for (var i = 0; i < count; i++)
            {
                var (x, cloth) = (a.X + i * stripe, cloths[i % 2]);
                // The curve's control point lies 0.62 of hang below its ends, and such a curve
                // dips half as far. So the cloth falls 0.7 + 0.31, about 1.01 of hang. The extra
                // 0.6 of width runs under the next stripe and hides the seam.
                s.Path($"M{x} {a.Y}h{stripe + 0.6f}v{hang * 0.7f}q{-stripe / 2} {hang * 0.62f} {-stripe - 0.6f} 0z",
                    s.Linear(new(x, a.Y), new(x + stripe * 0.4f, a.Y + hang), (0, cloth[1].Mix(cloth[0], 0.25f)), (0.6f, cloth[1]), (1, cloth[2])));
            }
            // The edge of the counter's top comes after the cloth, so that the cloth seems to come
            // out from under it.
            s.Path(Sketch.Rect(a.X - 6, a.Y - 4, w + 12, 12, 5), s.Down(a.Y - 4, a.Y + 8, (0, wood[0]), (0.35f, wood[1]), (1, wood[3])));
            Awning(s);
            return s;

            // Joins the far upright at x to the near one at edge, which is 4 further out. from and
            // to are page x values and must run from left to right like the stops.
            void Side(float x, float edge, float from, float to, params (float, Hue)[] stops) =>
                s.Path(Sketch.Polygon(0, s.At(x, Counter, z1), s.At(edge, Counter, z0), s.At(edge, 0, z0), s.At(x, 0, z1)), s.Across(from, to, stops));
        }

        void Awning(Sketch s)
        {
            var count = (int)MathF.Round((x1 - x0) * s.Scale(z0) / 48);
            // Room heights of the awning's rear edge, its front edge and the foot of its hanging
            // border. The front edge is 44 nearer to the viewer than the counter.
            var (back, front, valance, z) = (312f, 246f, 222f, z0 - 44);
            // The posts stand on the counter's near edge, behind the awning's front, and are
            // painted before the cloth so that it covers their tops.
            foreach (var x in (float[])[x0 + 4, x1 - 4])
            {
                var (top, foot, w) = (s.At(x, front, z0), s.At(x, Counter, z0), 6 * s.Scale(z0));
                s.Path(Sketch.Rect(top.X - w / 2, top.Y, w, foot.Y - top.Y, 3),
                    s.Across(top.X - w / 2, top.X + w / 2, (0, wood[1]), (0.4f, wood[2]), (1, wood[4])));
            }
            var (u, v) = (s.At(x0 - 12, valance, z), s.At(x1 + 12, valance, z));
            // Comes after the posts and before the cloth, so that it darkens the posts and
            // whatever lies behind this sheet, but not the awning.
            s.ShadeBelow(u.X + 8, u.Y + 4, v.X - u.X - 16, 46, 0.62f);
            for (var i = 0; i < count; i++)
            {
                var cloth = cloths[i % 2];
                // The awning reaches 12 beyond the stall at both ends, hence the 24. A stall 216
                // wide with 5 stripes gets 240 / 5 = 48 for each. The added 0.3 closes the seam.
                var (left, right) = (x0 - 12 + (x1 - x0 + 24) * i / count, x0 - 12 + (x1 - x0 + 24) * (i + 1) / count + 0.3f);
                var (A, B, C, D) = (s.At(left, back, z1), s.At(right, back, z1), s.At(right, front, z), s.At(left, front, z));
                s.Path(Sketch.Polygon(0, A, B, C, D), s.Down(A.Y, D.Y, (0, cloth[2]), (0.45f, cloth[1]), (1, cloth[1].Mix(cloth[0], 0.45f))));
                var (low, w) = (s.At(left, valance, z).Y, C.X - D.X);
                var h = low - D.Y;
                // The border falls straight for 0.75 of h and its curve dips by half of 0.7, so it
                // reaches 1.1 of h, a tenth below the valance height.
                s.Path($"M{D.X} {D.Y}h{w + 0.5f}v{h * 0.75f}q{-w / 2} {h * 0.7f} {-w - 0.5f} 0z",
                    s.Down(D.Y, low + 6, (0, cloth[1].Mix(cloth[0], 0.3f)), (0.4f, cloth[1]), (1, cloth[2])));
            }
            var (from, to) = (s.At(x0 - 12, front, z), s.At(x1 + 12, front, z));
            s.Stroke(new(from.X + 3, from.Y), new(to.X - 3, from.Y), "#fff0cc", 2.4f, 0.6f);
        }
    }

    /// <summary>Paper lanterns on strings: from, to, how far it sags, how many, how large.</summary>
    public static Piece Lanterns(Joiner j)
    {
        Hue[][] papers = [["#fff0b0", "#ffc24f", "#f07a3c"], ["#ffd9c0", "#ff8a6a", "#c8405c"], ["#fff6d0", "#ffdf80", "#f0a040"],
            ["#d8f0d8", "#7fc8a8", "#3a7f8a"]];
        var (s, glows) = (j.Paper(), new List<Glow>());
        foreach (var wire in j.Entry.List("strings"))
        {
            // The first five numbers are used by Sagging for the string's course; the sixth is the
            // count, cut to a whole number, and the seventh the radius.
            var n = wire.Numbers("from", 7);
            var (count, r) = ((int)n[5], n[6]);
            s.Stroke(Sketch.Line(Enumerable.Range(0, 33).Select(i => On(i / 32f))), "#2a1a4c", 2.6f, 0.95f);
            for (var i = 0; i < count; i++)
            {
                // Half steps keep lanterns off the string's ends: four of them hang at 0.125,
                // 0.375, 0.625 and 0.875.
                var (p, paper) = (On((i + 0.5f) / count), papers[i % 4]);
                // The middle hangs r + 6 below the string. For r = 20 the upper cap begins 3.6
                // below it, so the 8 long thread ends behind the cap.
                var (x, y) = (p.X, p.Y + r + 6);
                s.Stroke(p, p + new Vector2(0, 8), "#2a1a4c", 2);
                s.Ellipse(x, y, r * 1.05f, r, s.Radial(x, y + r * 0.2f, r * 1.15f, (0, paper[0]), (0.45f, paper[1]), (1, paper[2])));
                // The ribs are narrow ellipses made of two half arcs, because an arc that ends
                // where it starts would draw nothing.
                foreach (var part in (float[])[0.35f, 0.75f])
                    s.Stroke($"M{x - r * part} {y}a{r * part} {r * 0.98f} 0 1 1 {2 * r * part} 0a{r * part} {r * 0.98f} 0 1 1 {-2 * r * part} 0",
                        paper[2], 1.2f, 0.45f);
                foreach (var (top, height) in ((float, float)[])[(-1.12f, 0.26f), (0.88f, 0.24f)]) s.Path(Sketch.Rect(x - r * 0.42f, y + r * top,
                    r * 0.84f, r * height, 2), "#4a2c5c");
                s.Stroke(new(x, y + r * 1.1f), new(x, y + r * 1.8f), "#e8605e", 2.4f);
                // The sketch's x is turned back into the room's for the glows. A wide one takes
                // the paper's colour and a small pale one marks the flame.
                glows.Add(new(View.Width - x, y, r * 4, paper[1], 0.45f));
                glows.Add(new(View.Width - x, y, r * 0.9f, "#fff6d8", 0.3f));
            }
            wire.End();

            Vector2 On(float t) => Sketch.Sagging(n, t);
        }
        return new() { Back = s.Finish(), Glows = glows, Shows = ["Lantern"], Spots = { ["below"] = new(Resting.Hang) } };
    }

    /// <summary>A striped blanket on the ground.</summary>
    public static Piece Blanket(Joiner j)
    {
        var ((x0, x1), (z0, z1), s) = (j.Width, j.Depth, j.Paper());
        Stuff[] cloths = [Stuff.Red, Stuff.Cream, Stuff.Teal, Stuff.Honey];
        s.Shadow(Sketch.Polygon(4, s.At(x0, 0, z1), s.At(x1, 0, z1), s.At(x1 + 2, 0, z0), s.At(x0, 0, z0)), 0.6f, 5, new(3, 6));
        // Twelve stripes repeat the four cloths three times. Each is 0.4 wider than its share, to
        // hide the seam with the next.
        for (var i = 0; i < 12; i++)
        {
            var (a, b, cloth) = (x0 + (x1 - x0) * i / 12, x0 + (x1 - x0) * (i + 1) / 12, cloths[i % 4]);
            s.Path(Sketch.Polygon(0, s.At(a, 0, z1), s.At(b + 0.4f, 0, z1), s.At(b + 0.4f, 0, z0), s.At(a, 0, z0)),
                s.Down(s.At(0, 0, z1).Y, s.At(0, 0, z0).Y, (0, cloth[1]), (0.6f, cloth[1].Mix(cloth[2], 0.5f)), (1, cloth[2])));
            s.Stroke(s.At(a, 0, z1), s.At(a, 0, z0), cloth[0], 1.6f, 0.4f);
        }
        foreach (var z in (float[])[z1 - 12, z1 - 20, z0 + 14, z0 + 22]) s.Stroke(Sketch.Line(s.At(x0, 0, z), s.At(x1, 0, z)), "#ffe6b0", 2.4f, 0.7f,
            [7, 6]);
        // Both corners get a thread, so there are 37 for 36 gaps. Each starts 1 above the hem, to
        // leave no gap at the cloth.
        for (var i = 0; i <= 36; i++)
        {
            var p = s.At(x0 + (x1 - x0) * i / 36, 0, z0);
            s.Stroke(p - new Vector2(0, 1), p + new Vector2(s.Chance.Between(-2, 2), s.Chance.Between(7, 11)), "#ffe0b0", 2, 0.9f);
        }
        return new() { Back = s.Finish(), IsGround = true };
    }

    /// <summary>Ice on a counter: x from the left to the right, its upper edge and its height.</summary>
    public static Piece Ice(Joiner j)
    {
        var (s, chance, (left, right), h) = (j.Paper(), new Chance(4), j.Entry.Range("width"), j.Entry.Number("height"));
        // Turning x also swaps the ends: right becomes x0, so x0 stays the smaller. y lies within
        // the heap, not on its top: at a height of 50 the bed runs from y - 20 to y + 15 and the
        // cubes' middles from y - 35 to y.
        var (x0, x1, y, oak) = (View.Width - right, View.Width - left, j.At.Y, Stuff.Oak);
        s.Path(Sketch.Rect(x0, y - h * 0.4f, x1 - x0, h * 0.7f, 10), s.Down(y - h * 0.4f, y + h * 0.3f, (0, "#dfe8ff"), (1, "#9aa6dc")));
        // One cube for every 7 of width, so 210 gives 30. Their places come from chance in turn;
        // another draw in this loop would shift those after it.
        for (var i = 0; i < (x1 - x0) / 7; i++)
        {
            var (x, cy, r, turn) = (chance.Between(x0 + 6, x1 - 6), y - chance.Between(0, h * 0.7f), chance.Between(7, 13), chance.Between(0, 90));
            s.From(x, cy, () => s.Path(Sketch.Rect(-r / 2, -r / 2, r, r, 3), i % 3 > 0 ? "#f4f8ff" : "#c3d2f8", chance.Between(0.6f, 0.95f)), turn);
        }
        // The wooden rim is painted last, to cover the lower edge of the ice.
        s.Path(Sketch.Rect(x0 - 6, y + h * 0.12f, x1 - x0 + 12, h * 0.34f, 5),
            s.Down(y + h * 0.1f, y + h * 0.46f, (0, oak[0]), (0.4f, oak[1]), (1, oak[3])));
        return new() { Back = s.Finish() };
    }

    /// <summary>A heap of fishing net with floats. size: half its width, and its height.</summary>
    public static Piece Net(Joiner j)
    {
        var (s, (w, h), cx, cy) = (j.Paper(), j.Entry.Range("size"), View.Width - j.At.X, j.At.Y);
        // The outline is in units of the heap, see P. A control point at -1.15 is needed because a
        // curve stays short of it: the crest comes out near -0.96.
        var heap = $"M{P(-1, 0)}Q{P(-0.9f, -0.6f)} {P(-0.4f, -0.8f)}Q{P(0, -1.15f)} {P(0.45f, -0.72f)}Q{P(0.95f, -0.5f)} {P(1, 0)}Q{P(0, 0.24f)} {P(-1, 0)}Z";
        s.Ellipse(cx + 8, cy + 2, w * 1.08f, h * 0.2f, s.Shade, 0.65f, 5);
        s.Path(heap, s.Linear(new(cx - w, cy - h), new(cx + w, cy), (0, "#a9846a"), (0.5f, "#6b4a62"), (1, "#33235a")));
        s.Inside(heap, () =>
        {
            // u runs from -1.75 to 1.75, well past the heap, as the strands lean by up to half a
            // unit and would otherwise leave the sides bare. Inside cuts off the rest.
            for (var i = -14; i < 15; i++)
            {
                var u = i / 8f;
                s.Stroke($"M{P(u - 0.5f, -1.1f)}Q{P(u, -0.5f)} {P(u - 0.1f, 0.3f)}", "#e8c496", 2, 0.75f);
                s.Stroke($"M{P(u + 0.5f, -1.1f)}Q{P(u, -0.5f)} {P(u + 0.1f, 0.3f)}", "#c99a78", 2, 0.65f);
            }
        });
        // The floats are painted outside the clipping, so they may overhang the outline. Their
        // places follow the heap's size, but their own size is fixed.
        foreach (var (u, v) in ((float, float)[])[(-0.8f, -0.1f), (-0.45f, -0.02f), (-0.05f, 0.04f), (0.4f, 0.02f), (0.78f, -0.1f), (-0.55f, -0.72f),
            (0.3f, -0.84f)])
        {
            var (x, y) = (cx + u * w, cy + v * h);
            s.Ellipse(x + 1, y + 3, 10, 7, s.Shade, 0.5f);
            s.Ellipse(x, y, 9.5f, 7.5f, s.Radial(x - 3, y - 3, 12, (0, "#ffd9a0"), (0.5f, "#f08a4c"), (1, "#9c3f4c")));
        }
        return new() { Back = s.Finish(), Shows = ["Net"] };

        // Turns heap units into page places: u is -1 to 1 across, v is 0 at the foot and -1 at the
        // full height. With w = 100 and h = 60, P(0.45, -0.72) lies 45 right of the middle and
        // 43.2 up.
        string P(float u, float v) => $"{cx + u * w} {cy + v * h}";
    }
}
