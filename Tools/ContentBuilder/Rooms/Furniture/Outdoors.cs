/*
 * Paints the open-air backdrops and street furniture of a room: sky, sea, paving, houses, bollards
 * and a lamp post. Each public method reads its measures from the joiner's entry, paints from the
 * back to the front on a sheet and returns a Piece with the spots where things may rest. An x from
 * the entry is mirrored, by negating it for At or by taking it from View.Width. Cloud and Headland
 * are helpers for Sky and Sea and draw in units of their own, which From moves into place. The
 * methods share no state.
 */
using System.Numerics;

namespace ContentBuilder;

/// <summary>What lies around a place under the open sky.</summary>
public static class Outdoors
{
    static Hue Colour(string word) => "#" + word;

    /// <summary>colours: from the top to the horizon. sun: where it stands; glow: the colours around it.</summary>
    public static Piece Sky(Joiner j)
    {
        var ((sunX, sunY), horizon, colours, s) = (j.Entry.Range("sun"), j.View.Horizon, j.Entry.Words("colours"), j.Paper());
        var (x, chance, glow) = (View.Width - sunX, s.Chance, j.Entry.Words("glow"));
        var sky = Sketch.Rect(-View.Margin, 0, View.Width + 2 * View.Margin, horizon + 50);
        // The colours are spread evenly, so five of them stand at 0, 0.25, 0.5, 0.75 and 1. The
        // entry must give at least four, because the streaks below also take the fourth from the
        // end.
        s.Path(sky, s.Down(0, horizon + 2, [.. colours.Select((c, i) => (i / (colours.Length - 1f), Colour(c)))]));
        // The glow needs three colours. The last one fades to nothing in its own hue, so the
        // circle has no visible rim.
        s.Path(sky, s.Radial(x, sunY, 620, (0, Colour(glow[0]).At(0.95f)), (0.16f, Colour(glow[1]).At(0.8f)), (0.45f, Colour(glow[2]).At(0.35f)),
            (1, Colour(glow[2]).At(0))));
        for (var i = 0; i < j.Entry.Number("stars", 0); i++)
        {
            var (y, r) = (chance.Between(4, 150), chance.Between(0.7f, 1.8f));
            // Stars fade towards the horizon: the last factor is about 0.98 at y 4 and 0.21 at y
            // 150.
            s.Ellipse(chance.Between(-View.Margin, View.Width + View.Margin), y, r, r, "#fff3d8", chance.Between(0.3f, 0.95f) * (1 - y / 190));
        }
        for (var i = 0; i < 26; i++)
        {
            var (y, w) = (chance.Between(150, horizon - 32), chance.Between(90, 260));
            // Streaks near the horizon take the last colour but one and higher ones shift to the
            // fourth from the end. With a horizon of 360 the share of the latter is 1 at y 150 and
            // about 0.01 at y 328.
            s.Ellipse(chance.Between(-400, View.Width + 400), y, w, chance.Between(3, 8),
                Colour(colours[^2]).Mix(Colour(colours[^4]), (horizon - 30 - y) / 180), chance.Between(0.25f, 0.6f), i % 4 > 0 ? 0 : 2);
        }
        // The disc comes after the streaks and before the clouds, so that clouds can cover it. The
        // same flag decides whether the piece shows a sun.
        if (j.Entry.Flag("disc")) s.Ellipse(x, sunY, 62, 62, s.Radial(x, sunY, 62, (0, "#fffdf0"), (0.7f, "#fff0b0"), (1, "#ffd678")));
        foreach (var cloud in j.Entry.List("clouds"))
        {
            var ((cx, cy), size, tones) = (cloud.Range("at"), cloud.Number("size"), cloud.Words("colours"));
            Cloud(s, View.Width - cx, cy, size, Colour(tones[0]), Colour(tones[1]), Colour(tones[2]));
            cloud.End();
        }
        return new() { Back = s.Finish(), Spots = { [""] = new(Resting.Wall) }, Shows = j.Entry.Has("disc") ? ["Sun"] : [] };
    }

    /// <summary>
    /// Draws a cloud around 0, 0, about 278 units wide, which From then scales by size. The balls
    /// and the flat base form one path, so a single gradient runs over the whole cloud and no seams
    /// show between them. Just the three middle balls get a warm gleam.
    /// </summary>
    static void Cloud(Sketch s, float cx, float cy, float size, Hue top, Hue middle, Hue bottom)
    {
        (int X, int Y, int Rx, int Ry)[] balls = [(-92, 8, 44, 20), (-52, -10, 44, 34), (0, -28, 56, 48), (56, -12, 46, 36), (100, 8, 42, 20)];
        s.From(cx, cy, () =>
        {
            var outline = string.Concat(balls.Select(b => $"M{b.X - b.Rx} {b.Y}a{b.Rx} {b.Ry} 0 1 1 {2 * b.Rx} 0a{b.Rx} {b.Ry} 0 1 1 {-2 * b.Rx} 0"));
            s.Path(outline + "M-128 10h262v10q0 9 -14 9h-234q-14 0 -14 -9z", s.Down(-74, 30, (0, top), (0.55f, middle), (1, bottom)));
            foreach (var (x, y, rx, ry) in balls[1..4])
                s.Ellipse(x - 6, y - 2, rx * 0.72f, ry * 0.72f,
                    s.Radial(x - 10, y - ry * 0.2f, rx * 0.8f, (0, ((Hue)"#ffd9c0").At(0.38f)), (1, ((Hue)"#ffd9c0").At(0))));
        }, scale: size);
    }

    /// <summary>Water up to the horizon, with glitter below the sun and a headland.</summary>
    public static Piece Sea(Joiner j)
    {
        var (sun, horizon, s) = (View.Width - j.Entry.Number("sun"), j.View.Horizon, j.Paper());
        var chance = s.Chance;
        s.Path(Sketch.Rect(-View.Margin, horizon, View.Width + 2 * View.Margin, 260),
            s.Down(horizon, horizon + 250, (0, "#ffcf86"), (0.07f, "#f08c7c"), (0.28f, "#a75b92"), (0.62f, "#4f4a94"), (1, "#2c3a7c")));
        for (var i = 0; i < 420; i++)
        {
            // The power crowds the ripples near the horizon, and those further down are wider and
            // thicker. A draw of 0.5 gives t 0.35 and a ripple about 88 below the horizon, where
            // an even spread would give 123.
            var t = MathF.Pow(chance.Next(), 1.5f);
            var w = chance.Between(10, 40) * (0.4f + t * 2);
            s.Ellipse(chance.Between(-View.Margin, View.Width + View.Margin), horizon + 3 + t * 240, w, 0.8f + t * 2.4f,
                i % 3 > 0 ? ((Hue)"#ffc08a").Mix("#7c78c8", t) : "#2a2a68", chance.Between(0.2f, 0.55f));
        }
        for (var i = 0; i < 120; i++)
        {
            var t = MathF.Pow(chance.Next(), 1.2f);
            // The path of light widens towards the viewer, from 26 to either side of the sun at
            // the horizon to 96 at the bottom.
            s.Ellipse(sun + chance.Between(-1, 1) * (26 + t * 70), horizon + 2 + t * 235, chance.Between(8, 30) * (0.5f + t * 1.3f), 0.9f + t * 2.6f,
                i % 2 > 0 ? "#fff0b4" : "#ffc873", chance.Between(0.45f, 0.95f));
        }
        s.Path(Sketch.Rect(-View.Margin, horizon - 1.5f, View.Width + 2 * View.Margin, 3), "#fff0c0", 0.7f);
        // Headland puts its foot at y 352, so this shift sets it 2 below the horizon. It must
        // follow the water and the bright line to cover them.
        s.From(0, horizon - 350, () => Headland(s));
        return new() { Back = s.Finish(), Spots = { [""] = new(Resting.Stand), ["lie"] = new(Resting.Wall) }, Shows = ["Lighthouse"] };
    }

    /// <summary>
    /// Paints from the far hill to the near one, then the houses and the lighthouse. Its x is that
    /// of the paper, since the caller shifts it in y only, so it doesn't follow the sun or the
    /// entry.
    /// </summary>
    static void Headland(Sketch s)
    {
        s.Path("M300 352Q352 330 400 326Q440 300 488 304Q520 288 552 312Q590 318 622 338Q650 346 668 352Z",
            s.Down(296, 352, (0, "#7c4a86"), (1, "#4b3576")));
        s.Path("M400 352Q440 330 486 330Q536 318 580 338Q610 344 630 352Z", s.Down(320, 352, (0, "#5c3b7c"), (1, "#3c2c68")));
        foreach (var (x, y, size) in ((float, float, float)[])[(432, 322, 1), (452, 318, 1.2f), (560, 326, 0.9f), (418, 330, 0.9f)])
            s.From(x, y, () =>
            {
                s.Path("M0 0l8 -9l8 9v12h-16z", "#9a5a80");
                s.Path("M5 2h5v6h-5z", "#ffe08a");
            }, scale: size);
        s.From(512, 306, () =>
        {
            s.Path("M-11 0L-7 -82H7L11 0Z", s.Across(-10, 10, (0, "#b9699a"), (0.45f, "#f6d6d0"), (1, "#ffcf9a")));
            foreach (var y in (int[])[-14, -42, -68])
                s.Path($"M{-Half(y)} {y}L{-Half(y - 14)} {y - 14}H{Half(y - 14)}L{Half(y)} {y}Z", s.Across(-10, 10, (0, "#7d2f5e"), (1, "#e8605e")));
            s.Path(Sketch.Rect(-11, -87, 22, 5, 2), "#4b2f63");
            s.Path(Sketch.Rect(-6, -101, 12, 14, 2), "#fff6c0");
            s.Path("M-10 -101L0 -114L10 -101Z", "#a23a5e");
        });
        // Both beams start at the lamp: the tower stands at 512, 306 and the middle of its lamp is
        // 94 higher, at y 212. Whoever moves the tower must move the beams too.
        s.Path("M512 212L150 168V236Z", s.Across(512, 150, (0, ((Hue)"#fff3b8").At(0.75f)), (1, ((Hue)"#fff3b8").At(0))), blur: 5);
        s.Path("M512 212L860 176V226Z", s.Across(512, 860, (0, ((Hue)"#fff3b8").At(0.6f)), (1, ((Hue)"#fff3b8").At(0))), blur: 5);

        // Half the tower's width at a height, which keeps the stripes flush with its slanting
        // sides: 11 at the foot, 7 at y -82 and about 8.95 at y -42.
        static float Half(int y) => 11 + 4f * y / 82;
    }

    /// <summary>Paving stones that the sun warms, with a kerb at the far end.</summary>
    public static Piece Paving(Joiner j)
    {
        var ((near, far), s, sun) = (j.Depth, j.Paper(), View.Width - j.Entry.Number("sun"));
        var (chance, edge) = (s.Chance, s.At(0, 0, far).Y);
        var (left, right) = (-View.Margin - 40f, View.Width + View.Margin + 40f);
        s.Path(Sketch.Rect(left, edge - 2, right - left, View.Height), s.Down(edge, View.Height, (0, "#b5788c"), (0.3f, "#8a5c8e"), (1, "#4a3a74")));
        // Rows run from the kerb towards the viewer and are deeper far away, where they look
        // flatter: 24 at the near end, 36 at a distance of 1000 beyond it. The last row may reach
        // past near, so no strip stays bare.
        for (var z = far - 34; z > near;)
        {
            var next = z - 24 - (z - near) * 0.012f;
            var middle = s.At(0, 0, z).X;
            // Dividing by the scale turns the paper's edges into room units for this row, so
            // distant rows get more stones. The random start shifts the joints from row to row.
            for (var x = (left - middle) / s.Scale(z) - chance.Between(0, 40); x < (right - middle) / s.Scale(z);)
            {
                var w = chance.Between(30, 54);
                var (a, b, c, d) = (s.At(x + 1.6f, 0, z), s.At(x + w - 1.6f, 0, z), s.At(x + w - 1.6f, 0, next + 2.4f), s.At(x + 1.6f, 0, next + 2.4f));
                // Warmth is greatest at the far edge below the sun. It fades sideways to 0 at 560,
                // and downwards to no less than 0.12 of itself. A stone 280 aside and 210 down
                // gets 0.5 * 0.5 = 0.25.
                var warmth = Math.Max(0, 1 - MathF.Abs((a.X + c.X) / 2 - sun) / 560) * Math.Max(0.12f, 1 - (a.Y - edge) / 420);
                var stone = ((Hue)"#7a5f98").Mix("#8f6c94", chance.Next()).Mix("#ffb884", warmth * 0.8f);
                s.Path(Sketch.Polygon(4 + (a.Y - edge) * 0.012f, a, b, c, d),
                    s.Down(a.Y, c.Y, (0, stone.Mix("#ffd9b0", 0.3f)), (0.5f, stone), (1, stone.Mix("#35266a", 0.42f))));
                x += w;
            }
            z = next;
        }
        // The kerb fills the 34 units of depth which the rows left free, and rises 8 above the
        // edge.
        var (top, bottom) = (edge - 8, s.At(0, 0, far - 34).Y);
        s.Path(Sketch.Rect(left, top, right - left, bottom - top), s.Down(top, bottom, (0, "#ffcf9a"), (0.35f, "#c98a90"), (1, "#6a4a80")));
        for (var x = left; x < right; x += chance.Between(70, 110)) s.Stroke(new(x, edge - 6), new(x, bottom), "#4a3470", 2.2f, 0.6f);
        s.ShadeBelow(left, bottom, right - left, 12, 0.5f);
        return new() { Back = s.Finish(), IsGround = true, Spots = { [""] = new(Resting.Floor), ["lie"] = new(Resting.Lie) } };
    }

    /// <summary>Houses in a row that leads away, with lit windows.</summary>
    public static Piece Houses(Joiner j)
    {
        var (s, light, x) = (j.Paper(), j.Paper(), -j.Entry.Number("x"));
        (float, float, float, Hue, Hue)[] houses =
            [(1120, 950, 430, "#c87a86", "#7a3f6c"), (950, 760, 500, "#d9a06a", "#8a5068"), (760, 560, 440, "#6f8fae", "#3f4a86"),
                (560, 290, 520, "#b57a8e", "#5a3a70")];
        // The list must run from the most distant house to the closest, as each is painted over
        // the one before. Mind the names: z grows with distance, so near, the greater number, is
        // the end further from the viewer. The overhang of the roof and the frames of the windows
        // rely on that order.
        foreach (var (near, far, height, bright, dark) in houses)
        {
            var (a, b, c, d) = (Wall(near, 0), Wall(near, height), Wall(far, height), Wall(far, 0));
            s.Path(Sketch.Polygon(0, a, b, c, d), s.Across(d.X, a.X, (0, dark), (1, bright)));
            Vector2[] roof = [s.At(x + 18, height - 8, near + 6), s.At(x + 18, height - 8, far - 6), s.At(x - 120, height + 150, far - 6),
                s.At(x - 120, height + 150, near + 6)];
            s.Path(Sketch.Polygon(3, roof), s.Down(roof[2].Y, roof[1].Y, (0, "#4a2f6c"), (1, "#8a4668")));
            for (var i = 1; i < 7; i++) s.Stroke(Vector2.Lerp(roof[0], roof[3], i / 7f), Vector2.Lerp(roof[1], roof[2], i / 7f), "#2c1c50", 2, 0.45f);
            s.Stroke(roof[0], roof[1], "#ffb27c", 3, 0.8f);
            foreach (var y in (float[])[height * 0.36f, height * 0.7f, height - 12])
                s.Path(Sketch.Polygon(0, Wall(near, y + 7), Wall(far, y + 7), Wall(far, y - 7), Wall(near, y - 7)),
                    s.Across(d.X, a.X, (0, "#3d2450"), (1, "#6e3f58")));
            foreach (var t in (float[])[0.02f, 0.5f, 0.96f])
            {
                var z = near + (far - near) * t;
                s.Path(Sketch.Polygon(0, Wall(z, height), Wall(z - 9, height), Wall(z - 9, 0), Wall(z, 0)), "#4f2e54");
            }
            foreach (var (low, high) in ((float, float)[])[(height * 0.44f, height * 0.64f), (height * 0.76f, height * 0.93f)])
                foreach (var t in (float[])[0.14f, 0.62f]) Window(near + (far - near) * t, near + (far - near) * (t + 0.24f), low, high);
        }
        return new() { Back = s.Finish(), Shining = light.Finish(), Spots = { [""] = new(Resting.Wall) } };

        Vector2 Wall(float z, float y) => s.At(x, y, z);
        // z0 must be the greater of the two: the frame adds 5 to it and takes 5 from z1 to reach
        // past the pane on both sides. The pane is painted twice, on the wall and on the light
        // sheet, which becomes the Shining of the piece, so both need the same outline.
        void Window(float z0, float z1, float low, float high)
        {
            s.Path(Sketch.Polygon(3, Wall(z0 + 5, high + 7), Wall(z1 - 5, high + 7), Wall(z1 - 5, low - 7), Wall(z0 + 5, low - 7)), "#5e3450");
            var pane = Sketch.Polygon(2, Wall(z0, high), Wall(z1, high), Wall(z1, low), Wall(z0, low));
            s.Path(pane, s.Down(Wall(z0, high).Y, Wall(z0, low).Y, (0, "#fff3b4"), (0.6f, "#ffcf6a"), (1, "#f59a4c")));
            light.Path(pane, light.Down(Wall(z0, high).Y, Wall(z0, low).Y, (0, "#ffe9a0"), (0.6f, "#ffc45c"), (1, "#f08c3c")));
            s.Stroke(Wall((z0 + z1) / 2, high), Wall((z0 + z1) / 2, low), "#5e3450", 2.6f);
            s.Stroke(Wall(z0, (low + high) / 2), Wall(z1, (low + high) / 2), "#5e3450", 2.2f);
            s.Path(Sketch.Polygon(2, Wall(z0 + 6, low - 6), Wall(z1 - 6, low - 6), Wall(z1 - 6, low - 22), Wall(z0 + 6, low - 22)), "#7a4450");
            Hue[] flowers = ["#ff8f8a", "#ffd06a", "#7fb06a"];
            for (var k = 0; k < 7; k++)
            {
                var p = Wall(z0 + (z1 - z0) * (k + 0.5f) / 7, low - 1);
                s.Ellipse(p.X, p.Y, 5, 5, flowers[k % 3]);
            }
        }
    }

    /// <summary>Iron posts at the water's edge.</summary>
    public static Piece Bollards(Joiner j)
    {
        var (z, s) = (j.Entry.Number("z"), j.Paper());
        var spots = new Dictionary<string, Spot>();
        foreach (var (place, i) in j.Entry.Numbers("x").Select((x, i) => (x, i)))
        {
            var (k, p) = (s.Scale(z), s.At(-place, 0, z));
            var (x, y, w, h) = (p.X, p.Y, 13 * k, 46 * k);
            s.Ellipse(x + w * 0.5f, y + 2, w * 1.6f, w * 0.42f, s.Shade, 0.55f, 3);
            var iron = s.Across(x - w, x + w, (0, "#a8688c"), (0.3f, "#ffc08a"), (0.55f, "#6a4478"), (1, "#2f2058"));
            s.Path($"M{x - w * 0.8f} {y}L{x - w * 0.62f} {y - h * 0.8f}H{x + w * 0.62f}L{x + w * 0.8f} {y}Q{x} {y + w * 0.4f} {x - w * 0.8f} {y}Z",
                iron);
            s.Path(Sketch.Rect(x - w, y - h, w * 2, h * 0.26f, w * 0.34f), iron);
            // Spots are named by their place in the entry's list, so three posts give "0", "1" and
            // "2", and reordering the list renames them. Things stand 2 below the rim to look
            // settled.
            spots[i.ToString()] = new(Resting.Stand, y - h + 2);
        }
        spots[""] = new(Resting.Stand);
        return new() { Back = s.Finish(), Distance = z, Spots = spots };
    }

    public static Piece LampPost(Joiner j)
    {
        var (x0, z, height, s) = (-j.Entry.Number("x"), j.Entry.Number("z"), j.Entry.Number("top"), j.Paper());
        var (foot, top, k) = (s.At(x0, 0, z), s.At(x0, height, z), s.Scale(z));
        var (x, y, w) = (foot.X, top.Y, 4.5f * k);
        var iron = s.Across(x - w, x + w, (0, "#ffb878"), (0.35f, "#6a4478"), (1, "#241a4c"));
        s.Ellipse(x + w * 2, foot.Y, w * 6, w * 1.6f, s.Shade, 0.6f, 3);
        s.Path(Sketch.Rect(x - w / 2, y + 30 * k, w, foot.Y - y - 30 * k, 2), iron);
        s.Path(Sketch.Rect(x - w * 1.5f, foot.Y - 16 * k, w * 3, 16 * k, 4), iron);
        s.Path(Sketch.Rect(x - w * 1.1f, foot.Y - 24 * k, w * 2.2f, 9 * k, 3), iron);
        s.Path(Sketch.Rect(x - w * 1.2f, y + 28 * k, w * 2.4f, 6 * k, 3), iron);
        // The lantern is drawn in its own units, hanging 28 down from the top of the post, and
        // scaled with distance. The post itself starts at 30 and its collar at 28, so that the
        // glass stays free.
        s.From(x, y, () =>
        {
            s.Path("M-12 0L-8 28L8 28L12 0Z", s.Radial(0, 14, 18, (0, "#fffbe0"), (0.5f, "#ffe28a"), (1, "#ff9f4c")));
            s.Stroke("M-12 0L-8 28M12 0L8 28M0 0L0 28", "#3a2858", 2.2f);
            s.Path("M-15 1Q-4 -6 0 -16Q4 -6 15 1Z", "#3a2858");
            s.Ellipse(0, -18, 2.6f, 2.6f, "#e0a050");
        }, scale: k);
        // Glows take x the way the entry gives it, so the mirroring is undone here. One glow sits
        // at the middle of the glass, the other is a flat pool at the foot.
        var lamp = View.Width - x;
        return new()
        {
            Back = s.Finish(), Distance = z, Shows = ["Lamp"],
                Glows = { new(lamp, y + 14 * k, 120, "#ffc060", 0.65f), new(lamp - 6, foot.Y - 10, 170, "#ffc060", 0.9f, Soft: true, Flat: 0.4f) },
            Spots = { [""] = new(Resting.Wall) },
        };
    }
}
