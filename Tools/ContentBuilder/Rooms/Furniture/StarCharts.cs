/*
 * Paints star charts in three forms, hanging, rolled in a basket and spread over a table, and a
 * lamp that lights them. The first three split their drawing over two papers, Back and Front, so
 * that things can be placed between the two layers. Hanging and Spread share the chart pattern of
 * Sky, which is painted around the upper middle of a sheet and has to be clipped by its caller.
 * The table of papers serves all charts, so a change to its order changes existing rooms.
 */
using System.Numerics;

namespace ContentBuilder;

/// <summary>Charts of the sky, hung up, rolled up and spread out. Things lie behind their sheets and between their rolls.</summary>
public static class StarCharts
{
    /// <summary>
    /// Paper, its shaded tone and its ink belong together. The entry's number is the index here, so
    /// 0 to 3 are the only valid values.
    /// </summary>
    static readonly (Hue Paper, Hue Dark, Hue Ink)[] sheets =
        [("#34429c", "#20286c", "#ffe2a0"), ("#f4e2c0", "#b89a90", "#4a4c98"), ("#4c3c94", "#2c2460", "#ffe2a0"), ("#e4dcec", "#9c90b8", "#5a4a9c")];

    /// <summary>A sheet on two strings, in units of the room. at: the middle of its batten. size: its width and height. paper: 0 to 3. ropes: the y they begin at.</summary>
    public static Piece Hanging(Joiner j)
    {
        var ((left, top), (w, h), (paper, dark, ink), rope, turn, s, front) = (j.Entry.Range("at"), j.Entry.Range("size"), sheets[(int)j.Entry.Number("paper", 0)], j.Entry.Number("ropes", -10), j.Entry.Number("turn", 0), j.Paper(), j.Paper());
        var (x, wood) = (View.Width - left, Stuff.Walnut);
        // The strings are on the back paper and outside the turned part, so they stay upright when
        // the sheet is turned.
        foreach (var side in (int[])[-1, 1]) s.Stroke(new(x + side * w * 0.42f, rope), new(x + side * w * 0.42f, top), "#8c6a50", 3);
        front.From(x, top, () =>
        {
            // The outline is made once for shadow, filling and clip. The origin is the middle of
            // the batten, and the lower edge waves around h.
            var sheet = $"M{-w / 2} 0H{w / 2}V{h * 0.9f}Q{w * 0.5f} {h * 1.02f} {w * 0.2f} {h}Q{-w * 0.1f} {h * 0.97f} {-w * 0.36f} {h * 1.02f}Q{-w * 0.52f} {h} {-w / 2} {h * 0.86f}Z";
            front.Shadow(sheet, 0.55f, 7, new(9, 12));
            front.Path(sheet, front.Linear(new(-w / 2, 0), new(w / 2, h), (0, paper.Mix("#ffffff", 0.16f)), (0.5f, paper), (1, dark)));
            front.Inside(sheet, () => Sky(front, w, h, ink));
            // its lower edge has rolled itself up
            front.Path($"M{-w * 0.5f} {h * 0.88f}Q{-w * 0.3f} {h * 0.99f} 0 {h * 0.955f}T{w / 2} {h * 0.9f}V{h * 0.96f}Q{w * 0.2f} {h * 1.05f} 0 {h * 1.02f}T{-w * 0.5f} {h * 0.97f}Z",
                front.Down(h * 0.88f, h * 1.04f, (0, paper.Mix("#ffffff", 0.3f)), (0.5f, paper), (1, dark)));
            // The batten comes after the sheet and covers its upper edge at 0, as it reaches from
            // -8 to 6.
            front.Path(Sketch.Rect(-w / 2 - 9, -8, w + 18, 14, 6), front.Down(-8, 6, (0, wood[0]), (0.35f, wood[1]), (1, wood[3])));
            foreach (var side in (int[])[-1, 1]) front.Knob(side * (w / 2 + 10), -1, 7, 8, Stuff.Brass[0], Stuff.Brass[3], 2);
        }, turn);
        return new() { Back = s.Finish(), Front = front.Finish(), Spots = { ["behind"] = new(Resting.Wall, null, true), [""] = new(Resting.Wall), ["top"] = new(Resting.Stand, top - 6), ["below"] = new(Resting.Hang) } };
    }

    /// <summary>Circles, rays and joined stars, around the middle of a sheet.</summary>
    static void Sky(Sketch s, float w, float h, Hue ink)
    {
        // The circle takes the smaller of two limits, so it fits narrow and low sheets alike: 200
        // by 300 gives 88 from the width, not 120 from the height. Its middle lies a little above
        // that of the sheet, which leaves room for the lines at the foot.
        var (cy, r) = (h * 0.46f, Math.Min(w * 0.44f, h * 0.4f));
        foreach (var part in (float[])[1, 0.94f, 0.66f, 0.34f]) s.Ring(0, cy, r * part, ink, part > 0.9f ? 1.8f : 1.1f, 0.7f);
        for (var i = 0; i < 12; i++)
        {
            var way = new Vector2(MathF.Cos(i * MathF.Tau / 12), MathF.Sin(i * MathF.Tau / 12));
            // The rays begin at the innermost ring, whose share of the radius is 0.34 too, so that
            // ring stays empty.
            s.Stroke(new Vector2(0, cy) + way * r * 0.34f, new Vector2(0, cy) + way * r, ink, 1, 0.4f);
            var far = new Vector2(0, cy) + way * r * 0.97f;
            s.Ellipse(far.X, far.Y, 2, 2, ink, 0.8f);
        }
        for (var group = 0; group < 5; group++)
        {
            var (way, at) = (s.Chance.Between(0, 6.28f), s.Chance.Between(0.3f, 0.74f) * r);
            var p = new Vector2(MathF.Cos(way) * at, cy + MathF.Sin(way) * at);
            // Each star is a random step away from the one before, as p is changed within the
            // query. ToArray is needed: the stars are read twice, and a second run would walk on
            // to new places beside the line that joins them.
            var stars = Enumerable.Range(0, 4).Select(_ => p += new Vector2(s.Chance.Between(-0.22f, 0.22f), s.Chance.Between(-0.18f, 0.24f)) * r).ToArray();
            s.Stroke(Sketch.Line(stars), ink, 1.3f, 0.65f);
            foreach (var star in stars) s.Star(star.X, star.Y, s.Chance.Between(4, 8), ink);
        }
        // Three lines like writing, each shorter at the right: they end at 0.3, 0.18 and 0.06 of
        // the width.
        for (var line = 0; line < 3; line++) s.Stroke(new(-w * 0.32f, h * (0.9f + line * 0.03f)), new(w * (0.3f - line * 0.12f), h * (0.9f + line * 0.03f)), ink, 1.4f, 0.5f);
    }

    /// <summary>A basket of rolled charts. size: its width and height. rolls: how many; those in front are drawn over what stands between them.</summary>
    public static Piece Basket(Joiner j)
    {
        var (x, y, (w, h), rolls, wood, s, front) = (View.Width - j.At.X, j.At.Y, j.Entry.Range("size"), (int)j.Entry.Number("rolls"), j.Wood(Stuff.Copper), j.Paper(), j.Paper());
        s.Ellipse(x + w * 0.1f, y, w * 0.66f, w * 0.17f, s.Shade, 0.65f, 6);
        // The dark inside of the basket. Its half height of 0.13 w matches the front rim of the
        // body, whose curve has its control point 0.26 w lower and so sinks by half of that.
        s.Ellipse(x, y - h, w * 0.5f, w * 0.13f, wood[4]);
        // The first half, rounded up, goes to the back and the rest to the front: of 5 rolls, 0 to
        // 2 are behind. Steps of 0.618, taken modulo 1, spread any number without clumps: the
        // first four lie at -0.5, 0.12, -0.26 and 0.35, times 0.78 w. All come before the body,
        // which hides their lower ends.
        for (var i = 0; i < rolls; i++) Roll(i < (rolls + 1) / 2 ? s : front, (i * 0.618f % 1 - 0.5f) * w * 0.78f);
        var body = $"M{x - w * 0.5f} {y - h}Q{x - w * 0.46f} {y - h * 0.4f} {x - w * 0.38f} {y}Q{x} {y + w * 0.12f} {x + w * 0.38f} {y}Q{x + w * 0.46f} {y - h * 0.4f} {x + w * 0.5f} {y - h}Q{x} {y - h + w * 0.26f} {x - w * 0.5f} {y - h}Z";
        front.Path(body, front.Across(x - w / 2, x + w / 2, (0, wood[2]), (0.25f, wood[0]), (0.5f, wood[1]), (1, wood[4])));
        front.Inside(body, () =>
        {
            // The bands start well outside the basket and are cut off by the clip, so they need
            // not follow its slanting sides.
            foreach (var band in (float[])[0.12f, 0.82f]) front.Stroke($"M{x - w} {y - h * (1 - band)}Q{x} {y - h * (1 - band) + w * 0.26f} {x + w} {y - h * (1 - band)}", Stuff.Brass[1], h * 0.06f);
            // Five stars in the upper row and four in the lower one.
            for (var i = 0; i < 9; i++) front.Star(x + (i % 5 - 2) * w * 0.2f, y - h * (i < 5 ? 0.62f : 0.32f) + 10, w * 0.055f, Stuff.Brass[0], 0.75f);
        });
        return new() { Back = s.Finish(), Front = front.Finish(), Spots = { ["in"] = new(Resting.Wall, null, true), ["front"] = new(Resting.Wall) } };

        void Roll(Sketch on, float dx)
        {
            // Adding 1 leaves out the first paper, and the factor just under 3 keeps the index
            // within 1 to 3.
            var (paper, thick, tall) = (sheets[1 + (int)(on.Chance.Next() * 2.99f)], w * on.Chance.Between(0.14f, 0.2f), h * on.Chance.Between(0.7f, 1.25f));
            // The origin is a fifth of the height below the rim. A roll leans more the farther it
            // is from the middle, up to 19.5 either way, with a random 6 on top.
            on.From(x + dx, y - h * 0.8f, () =>
            {
                on.Shadow(Sketch.Rect(-thick / 2, -tall, thick, tall + 20, 4), 0.4f, 3, new(4, 2));
                on.Path(Sketch.Rect(-thick / 2, -tall, thick, tall + 20, 4), on.Across(-thick / 2, thick / 2, (0, paper.Paper), (0.4f, paper.Paper.Mix("#ffffff", 0.35f)), (1, paper.Dark)));
                on.Ellipse(0, -tall, thick / 2, thick * 0.22f, paper.Dark);
                on.Ellipse(0, -tall, thick * 0.3f, thick * 0.12f, "#241c50");
                on.Path(Sketch.Rect(-thick / 2, -tall * 0.55f, thick, 6, 1), "#c04868");
            }, dx / w * 50 + on.Chance.Between(-6, 6));
        }
    }

    /// <summary>A chart that is spread over a table and hangs over its edge. width: its sides at the edge. ends: the y where it begins, the table's edge, and where it ends.</summary>
    public static Piece Spread(Joiner j)
    {
        var ((from, to), ends, (paper, dark, ink), s, front) = (j.Entry.Range("width"), j.Entry.Numbers("ends", 3), sheets[(int)j.Entry.Number("paper", 0)], j.Paper(), j.Paper());
        // Mirroring turns the given end into the left side, so x0 is always derived from to.
        var (x0, x1, w) = (View.Width - to, View.Width - from, to - from);
        var (far, edge, low) = (ends[0], ends[1], ends[2]);
        // Moves an x of the near edge to the far one, 9 hundredths closer to the column the eye
        // looks at: a point 100 away from it ends 91 away. This makes the lying part narrower at
        // the back.
        float Far(float x) => x + (View.Width - j.View.X - x) * 0.09f;
        s.Shadow(Sketch.Polygon(3, new(Far(x0), far), new(Far(x1), far), new(x1 + 4, edge), new(x0 + 4, edge)), 0.5f, 4, new(2, 3));
        // The lying part goes to the back paper and the hanging part to the front one. Both meet
        // at edge with the same x0 and x1, so the fold has no step.
        s.Path(Sketch.Polygon(3, new(Far(x0), far), new(Far(x1), far), new(x1, edge), new(x0, edge)), s.Down(far, edge, (0, paper), (1, paper.Mix("#ffffff", 0.25f))));
        for (var i = 1; i < 9; i++) s.Stroke(new(Far(x0 + w * i / 9), far + 2), new(x0 + w * i / 9, edge), ink, 1, 0.3f);
        var sheet = $"M{x0} {edge}H{x1}V{low - 16}Q{x1 - w * 0.12f} {low + 8} {x1 - w * 0.36f} {low - 5}T{x0 + w * 0.2f} {low}Q{x0 + 8} {low + 4} {x0} {low - 20}Z";
        front.Shadow(sheet, 0.55f, 5, new(5, 8));
        front.Path(sheet, front.Down(edge, low, (0, paper.Mix("#ffffff", 0.3f)), (0.14f, paper), (1, dark)));
        // The pattern is made larger than the hanging part and clipped, so it seems to go on over
        // the table. For a drop of 100 it begins 50 above the edge with a height of 220, which
        // puts the middle of its circles at 101 - 50, about 51 below the edge.
        front.Inside(sheet, () => front.From((x0 + x1) / 2, edge - (low - edge) * 0.5f, () => Sky(front, w * 1.1f, (low - edge) * 2.2f, ink)));
        front.Stroke(new(x0 + 3, edge + 1), new(x1 - 3, edge + 1), "#ffffff", 2, 0.45f);
        return new() { Back = s.Finish(), Front = front.Finish(), Spots = { ["on"] = new(Resting.Lie), ["behind"] = new(Resting.Wall, null, true), [""] = new(Resting.Wall) } };
    }

    /// <summary>A lamp with a pierced shade of brass, whose stars fall on what is around it.</summary>
    public static Piece Lamp(Joiner j)
    {
        // x stays as given, because the glows below take it like that; only the drawing is
        // mirrored.
        var (x, y, size, s, light, brass) = (j.At.X, j.At.Y, j.Entry.Number("size", 1), j.Paper(), j.Paper(), Stuff.Brass);
        s.From(View.Width - x, y, () =>
        {
            s.Ellipse(6, 0, 44, 9, s.Shade, 0.6f, 4);
            s.Path("M-34 0Q-32 -9 -12 -13Q-7 -20 -6 -32H6Q7 -20 12 -13Q32 -9 34 0Q0 9 -34 0Z", s.Linear(new(-30, -20), new(30, 4), (0, brass[0]), (0.4f, brass[1]), (1, brass[3])));
            s.Path(Sketch.Rect(-4, -92, 8, 62, 2), s.Across(-4, 4, (0, brass[0]), (0.4f, brass[2]), (1, brass[4])));
            s.Knob(0, -50, 9, 7, brass[0], brass[3], 2);
            s.Ellipse(0, -92, 50, 11, "#fffbe0");
            s.Path("M-62 -92Q-56 -158 0 -162Q56 -158 62 -92Q0 -74 -62 -92Z", s.Linear(new(-52, -150), new(56, -84), (0, "#fff3c0"), (0.3f, brass[1]), (0.7f, brass[2]), (1, brass[3])));
            s.Path("M-60 -94Q0 -76 60 -94Q62 -87 56 -86Q0 -68 -56 -86Q-62 -87 -60 -94Z", "#fff3b8");
            s.Stroke("M-44 -112Q-38 -144 -10 -152", "#ffffff", 5, 0.65f);
            s.Knob(0, -165, 8, 6, brass[0], brass[3], 2);
        }, scale: size);
        // The pierced stars are painted twice at the same place: on the lamp itself, and alone on
        // the paper that becomes Shining.
        foreach (var on in (Sketch[])[s, light])
            on.From(View.Width - x, y, () =>
            {
                foreach (var (dx, dy, r) in ((float, float, float)[])[(-34, -112, 7), (-12, -104, 8), (14, -105, 7), (37, -112, 8), (-24, -132, 6), (1, -130, 8), (25, -133, 6), (-6, -149, 4), (12, -149, 4)])
                    on.Star(dx, dy, r, "#fffbe0");
            }, scale: size);
        // The places of the glows move with the size, so they stay at the shade and the foot: at
        // size 0.5 the third lies 43 above the foot. Their extents are fixed and do not shrink
        // with the lamp.
        return new()
        {
            Back = s.Finish(), Shining = light.Finish(), Shows = ["Lamp"],
            Glows = { new(x, y - 40 * size, 400, "#ffb040", 0.95f, Soft: true), new(x + 6, y - 4 * size, 260, "#ffa040", 0.45f, Flat: 0.5f), new(x, y - 86 * size, 74, "#fff0b0", 0.7f, Flat: 0.4f), new(x, y - 90 * size, 330, "#ff9a40", 0.2f) },
        };
    }
}
