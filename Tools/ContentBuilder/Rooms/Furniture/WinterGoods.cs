/*
 * Draws winter goods as Pieces, each from the numbers of its entry in the Joiner. Gifts, logs,
 * skis, canes and the sledge stand at the entry's own place, while hearts, mittens and paper stars
 * only supply a drawing that OnStrings repeats along sagging strings. Garland walks its strings by
 * itself, as it also needs lamps that shine. The drawings work in local units around an origin
 * that From moves, turns and scales, with y growing downwards, so a height above the foot is
 * negative. Later strokes cover earlier ones, so the order of calls shapes the picture.
 */
using System.Numerics;

namespace ContentBuilder;

/// <summary>Things of one kind in which another one may hide, for a market in winter. All is put down like things, or hangs on strings.</summary>
public static class WinterGoods
{
    static readonly Stuff cake = new("#ffd29a", "#d98c50", "#a85c38", "#74382e", "#441f28");
    /// <summary>
    /// Gifts, skis and mittens pick from these with a remainder of 6, so that number has to change
    /// together with the length of this array.
    /// </summary>
    static readonly Stuff[] wools = [Stuff.Red, Stuff.Teal, Stuff.Blue, Stuff.Velvet, Stuff.Brass, Stuff.Cream];

    /// <summary>Boxes with ribbons. count: those of the lowest row; size: the width of one.</summary>
    public static Piece Gifts(Joiner j)
    {
        // The sketch counts x from the other side than the entry does, hence View.Width - At.X
        // here and in the methods below.
        var (count, rows, size, s) = ((int)j.Entry.Number("count"), (int)j.Entry.Number("rows", 1), j.Entry.Number("size"), j.Paper());
        s.Ellipse(View.Width - j.At.X + 6, j.At.Y, count * size * 0.52f, 7, s.Shade, 0.55f, 4);
        for (var row = 0; row < rows; row++)
            for (var i = 0; i < count - row; i++)
            {
                // The ribbon is four places further on in the six wools than the paper, so the two
                // never match.
                var (paper, ribbon) = (wools[(i * 2 + row * 3 + (int)j.At.X) % 6], wools[(i * 2 + row * 3 + (int)j.At.X + 4) % 6]);
                var (w, h) = (size * s.Chance.Between(0.84f, 1.08f), size * s.Chance.Between(0.62f, 0.95f));
                // Each row has one box fewer than the one beneath and is centred by itself: with a
                // count of 3, row 1 holds two boxes at 0.49 of the size to either side. Upper rows
                // are painted later and so lie in front of the lower ones.
                s.From(View.Width - j.At.X + (i - (count - row - 1) / 2f) * size * 0.98f, j.At.Y - row * size * 0.66f, () => Gift(s, w, h, paper,
                    ribbon), s.Chance.Between(-7, 7));
            }
        return new() { Back = s.Finish(), Shows = ["Gift"] };
    }

    /// <summary>
    /// Paints one box around the middle of its foot, from y = 0 up to -h, with the bow above that.
    /// The lid comes after the body and the upright ribbon, so the ribbon has to be painted once
    /// more on the lid.
    /// </summary>
    static void Gift(Sketch s, float w, float h, Stuff paper, Stuff ribbon)
    {
        var (lid, d) = (h * 0.2f, w * 0.16f);
        s.Shadow(Sketch.Rect(-w / 2, -h, w, h, 4), 0.4f, 3, new(4, 2));
        // The top face reaches 2 below the upper edge of the front, which is painted next and
        // hides the seam.
        s.Path(Sketch.Polygon(3, new(-w / 2 + d, -h - d * 0.8f), new(w / 2 - d * 0.4f, -h - d * 0.8f), new(w / 2, -h + 2), new(-w / 2, -h + 2)),
            paper[0].Mix(paper[1], 0.4f));
        s.Path(Sketch.Rect(-w / 2, -h, w, h, 4), s.Linear(new(-w / 2, -h), new(w / 2, 0), (0, paper[1]), (0.5f, paper[2]), (1, paper[3])));
        // Whole-number division gives the row and the remainder the column: i = 5 is row 1, column
        // 2, at x = 0.4w and y = -0.42h.
        for (var i = 0; i < 9; i++) s.Ellipse(-w * 0.4f + i % 3 * w * 0.4f, -h * 0.12f - i / 3 * h * 0.3f, 2.6f, 2.6f, paper[0], 0.5f);
        s.Path(Sketch.Rect(-w * 0.09f, -h, w * 0.18f, h, 1), s.Across(-w * 0.09f, w * 0.09f, (0, ribbon[0]), (0.5f, ribbon[1]), (1, ribbon[3])));
        s.Shadow(Sketch.Rect(-w / 2 - 1, -h + lid, w + 2, 4), 0.4f, 1.5f);
        s.Path(Sketch.Rect(-w / 2 - 2, -h - 1, w + 4, lid, 3), s.Across(-w / 2, w / 2, (0, paper[0]), (0.5f, paper[1]), (1, paper[2])));
        s.Path(Sketch.Rect(-w * 0.1f, -h - 1, w * 0.2f, lid, 1), ribbon[1]);
        // Both loops of the bow start and end at the same point over the middle, which the knot
        // then covers.
        foreach (var side in (int[])[-1, 1])
            s.Path($"M0 {-h - 3}C{side * w * 0.1f} {-h - w * 0.34f} {side * w * 0.4f} {-h - w * 0.3f} {side * w * 0.32f} {-h - w * 0.1f}Q{side * w * 0.2f} {-h} 0 {-h - 3}Z",
                s.Linear(new(-w * 0.3f, -h - w * 0.3f), new(w * 0.3f, -h), (0, ribbon[0]), (0.5f, ribbon[1]), (1, ribbon[3])));
        s.Ellipse(0, -h - 5, w * 0.07f, w * 0.06f, ribbon[1]);
    }

    /// <summary>Firewood, seen at its ends, with snow on top. count: logs of a row; size: the width of one.</summary>
    public static Piece Logs(Joiner j)
    {
        var (count, rows, size, s, bark) = ((int)j.Entry.Number("count"), (int)j.Entry.Number("rows"), j.Entry.Number("size"), j.Paper(), Stuff.Walnut);
        var (x0, foot, width) = (View.Width - j.At.X - count * size / 2, j.At.Y, count * size);
        s.Ellipse(x0 + width / 2 + 14, foot, width * 0.56f, 12, s.Shade, 0.6f, 6);
        // The logs differ in thickness and leave gaps, so a dark block is laid behind them first.
        s.Path(Sketch.Rect(x0 + size * 0.4f, foot - rows * size * 0.86f, width - size * 0.8f, rows * size * 0.86f, 10), bark[4]);
        for (var row = 0; row < rows; row++)
            for (var i = 0; i < count - row % 2; i++)
            {
                var r = size * s.Chance.Between(0.4f, 0.56f);
                // Odd rows hold one log fewer and are moved by half a log, so they rest in the
                // hollows. A step of 0.87 of the size is the height between rows of round things
                // packed that way. Within a row at most each fourth log is oak: i = 0 and 4 in row
                // 0, i = 3 in row 1, i = 2 in row 2.
                var (x, y, wood) = (x0 + (i + 0.5f + row % 2 * 0.5f) * size + s.Chance.Between(-2, 2), foot - size * 0.5f - row * size * 0.87f +
                    s.Chance.Between(-2, 2), i * 3 % 4 == row % 3 ? Stuff.Oak : Stuff.Honey);
                s.Ellipse(x, y, r, r, s.Linear(new(x - r, y - r), new(x + r, y + r), (0, bark[1]), (1, bark[4])));
                s.Ellipse(x, y, r * 0.84f, r * 0.84f, s.Radial(x - r * 0.3f, y - r * 0.3f, r * 1.3f, (0, wood[0]), (0.6f, wood[1]), (1, wood[2])));
                for (var ring = 1; ring < 4; ring++) s.Ring(x + s.Chance.Between(-1, 1), y + 1, r * 0.2f * ring, wood[3], 1.3f, 0.5f);
                s.Stroke(new(x, y), new(x + r * s.Chance.Between(-0.7f, 0.7f), y + r * 0.6f), wood[3], 1.6f, 0.5f);
            }
        // The line of the snow lies near the upper edge of the highest logs: 3 rows of size 40 put
        // it about 109 above the foot, while the middles of the top row are at about 90.
        var top = foot - size * 0.3f - (rows - 0.2f) * size * 0.87f;
        s.Cap(new(x0 - 4, top), new(x0 + width + 4, top), size * 0.42f, 0.5f);
        // What stands on top is set 0.24 of the size above the line of the snow.
        return new() { Back = s.Finish(), Shows = ["Log"], Spots = { [""] = new(Resting.Wall), ["top"] = new(Resting.Stand, top - size * 0.24f) } };
    }

    /// <summary>Pairs of skis that lean together, upright in the snow. count; size: their height.</summary>
    public static Piece Skis(Joiner j)
    {
        var (count, size, s) = ((int)j.Entry.Number("count"), j.Entry.Number("size"), j.Paper());
        for (var i = 0; i < count; i++)
        {
            // The place u runs from -1 to 1 over all pairs. A single pair gets 0, which also
            // avoids dividing by count - 1 = 0.
            var (colour, u) = (wools[(i * 2 + 1) % 6], count == 1 ? 0 : (float)i / (count - 1) * 2 - 1);
            // Taken once for each pair, so both its skis are equally long. w is half the width of
            // a ski.
            var (h, w) = (size * s.Chance.Between(0.85f, 1), size * 0.052f);
            foreach (var one in (int[])[-1, 1])
                s.From(View.Width - j.At.X + u * size * 0.09f * count + one * w * 1.1f, j.At.Y, () =>
                {
                    var board = $"M{-w} 0V{-h * 0.9f}Q{-w} {-h} 0 {-h}Q{w} {-h} {w} {-h * 0.9f}V0Z";
                    s.Shadow(board, 0.4f, 3, new(5, 2));
                    s.Path(board, s.Across(-w, w, (0, colour[0]), (0.4f, colour[1]), (1, colour[3])));
                    s.Path(Sketch.Rect(-w, -h * 0.7f, 2 * w, h * 0.08f), Stuff.Cream[0], 0.85f);
                    s.Path(Sketch.Rect(-w, -h * 0.58f, 2 * w, h * 0.03f), Stuff.Cream[0], 0.85f);
                    s.Path(Sketch.Rect(-w * 1.2f, -h * 0.36f, 2.4f * w, h * 0.07f, 2), Stuff.Iron[3]);
                }, u * 9 + one * 1.5f + s.Chance.Between(-2, 2));
        }
        return new() { Back = s.Finish(), Shows = ["Ski"], Spots = { [""] = new(Resting.Wall) } };
    }

    /// <summary>A long sledge with rails, which hold what lies on it. size: its width.</summary>
    public static Piece Sledge(Joiner j)
    {
        // Two sketches are needed so that a load can lie between them: back gets the far runner,
        // the deck and the far rail, s the near ones. Both are drawn in the same fixed units and
        // scaled by k, so a size of 150 makes everything 1.5 times as large.
        var (back, s, wood, k) = (j.Paper(), j.Paper(), j.Wood(Stuff.Red), j.Entry.Number("size") / 100);
        back.From(View.Width - j.At.X, j.At.Y, () =>
        {
            back.Ellipse(4, 0, 56, 6, back.Shade, 0.6f, 4);
            Runner(back, -7, -5, 0.55f);
            back.Path("M-44 -20L-38 -29H50L46 -20Z", back.Down(-29, -20, (0, Stuff.Honey[2]), (1, Stuff.Honey[1])));
            back.Stroke("M-36 -29V-43M48 -29V-43M6 -29V-42", wood[3], 2.4f);
            back.Stroke("M-38 -43H50", wood[3], 3.4f);
        }, scale: k);
        s.From(View.Width - j.At.X, j.At.Y, () =>
        {
            s.Path(Sketch.Rect(-46, -21, 93, 6, 2), s.Down(-21, -15, (0, Stuff.Honey[0]), (0.4f, Stuff.Honey[1]), (1, Stuff.Honey[3])));
            foreach (var x in (int[])[-34, 2, 38])
            {
                s.Stroke($"M{x} -17V-2", wood[3], 4.5f);
                s.Stroke($"M{x - 0.8f} -17V-2", wood[1], 2);
            }
            Runner(s, 0, 0, 1);
            s.Stroke("M-44 -20V-33M44 -20V-33M-14 -20V-32M16 -20V-32", wood[2], 3);
            s.Stroke("M-46 -34H47", wood[3], 5);
            s.Stroke("M-46 -35H47", wood[1], 2.6f);
        }, scale: k);
        // The place "in" is 20 units above the foot, at the front edge of the deck, and is scaled
        // by k like the drawing. Changing the height of the deck means changing this too.
        return new() { Back = back.Finish(), Front = s.Finish(), Shows = ["Sledge", "Sled"],
            Spots = { ["in"] = new(Resting.Stand, j.At.Y - 20 * k, true), ["front"] = new(Resting.Wall) } };

        // Serves both runners. Of bright only whether it is below 1 counts: the far runner then
        // takes darker tones of the wood.
        void Runner(Sketch on, float x, float y, float bright) => on.From(x, y, () =>
        {
            const string Shape = "M50 -1H-46C-64 -1 -68 -30 -50 -34C-42 -35 -40 -26 -47 -25";
            on.Stroke(Shape, wood[4], 5.5f);
            on.Stroke(Shape, wood[bright < 1 ? 3 : 2], 4);
            on.Stroke("M48 -2H-44C-58 -2 -62 -26 -50 -32", wood[bright < 1 ? 2 : 0], 1.2f, 0.8f);
        });
    }

    /// <summary>Gingerbread hearts on a string.</summary>
    public static Piece Hearts(Joiner j) => OnStrings(j, ["Gingerbread"], (s, i) =>
    {
        const string Heart = "M0 26C-40 4 -34 -24 -14 -24Q-4 -24 0 -14Q4 -24 14 -24C34 -24 40 4 0 26Z";
        // Icing changes in threes and the pattern in twos, so the same heart returns after six.
        var icing = i % 3 == 0 ? Stuff.Rose : i % 3 == 1 ? Stuff.Cream : Stuff.Teal;
        s.Shadow(Heart, 0.5f, 3, new(4, 6));
        s.Path(Heart, s.Radial(-10, -14, 46, (0, cake[1]), (0.6f, cake[2]), (1, cake[3])));
        // The outline is drawn again at 0.82 of its size, so the icing runs inside the edge, in
        // dashes of 0.1 with gaps of 5.4.
        s.From(0, 0, () => s.Stroke(Heart, icing[0], 3.4f, 1, [0.1f, 5.4f]), 0, 0.82f);
        // Even hearts get a squiggle, odd ones a flower: 1.257 is about a fifth of a full turn in
        // radians, so five petals close the ring around (0, -2).
        if (i % 2 == 0) s.Stroke("M-10 -2q5 -9 10 0q5 9 10 0", icing[0], 3);
        else
            for (var k = 0; k < 5; k++) s.Ellipse(MathF.Sin(k * 1.257f) * 7, -MathF.Cos(k * 1.257f) * 7 - 2, 3.2f, 3.2f, icing[0]);
    });

    /// <summary>Mittens that dry on a line.</summary>
    public static Piece Mittens(Joiner j) => OnStrings(j, ["Mitten"], (s, i) =>
    {
        const string Mitten = "M-13 -22H13V0Q27 -10 28 2Q28 12 14 18Q10 34 0 34Q-15 34 -15 14Z";
        // Two neighbours share a wool, as i / 2 is the same for 0 and 1. The second of them is
        // mirrored below, which makes a left and a right hand.
        var wool = wools[i / 2 % 6];
        s.From(0, 2, () =>
        {
            s.Shadow(Mitten, 0.4f, 3, new(4, 6));
            s.Path(Mitten, s.Radial(-6, 0, 40, (0, wool[0]), (0.45f, wool[1]), (1, wool[3])));
            s.Stroke("M-12 4l6 5l6 -5l6 5l6 -5M-13 13l6 5l6 -5l6 5l6 -5", Stuff.Cream[0], 2.2f, 0.85f);
            s.Path(Sketch.Rect(-15, -27, 30, 10, 5), s.Across(-15, 15, (0, Stuff.Cream[0]), (1, Stuff.Cream[2])));
            s.Path(Sketch.Rect(-2.5f, -36, 5, 14, 1.5f), Stuff.Honey[1]);
        }, across: i % 2 == 0 ? 1 : -1);
    });

    /// <summary>Sugar canes that stand in something. count; size: their height.</summary>
    public static Piece Canes(Joiner j)
    {
        var (count, size, s) = ((int)j.Entry.Number("count"), j.Entry.Number("size"), j.Paper());
        for (var i = 0; i < count; i++)
        {
            // A single cane stands in the middle, as count - 1 would be a divisor of zero.
            var u = count == 1 ? 0 : i * 3 % count / (count - 1f) * 2 - 1;
            s.From(View.Width - j.At.X + u * size * 0.1f * MathF.Sqrt(count), j.At.Y, () =>
            {
                var (h, w) = (size * s.Chance.Between(0.82f, 1), size * 0.085f);
                var cane = $"M0 0V{-h + w * 2.4f}C0 {-h - w * 0.7f} {w * 4} {-h - w * 0.7f} {w * 4} {-h + w * 2.6f}";
                s.From(3, 3, () => s.Stroke(cane, s.Shade, w * 1.7f, 0.35f));
                // The same line is drawn with ever thinner strokes: the cream at 1.5w leaves a
                // dark red rim of 0.15w on either side of it.
                s.Stroke(cane, Stuff.Red[3], w * 1.8f);
                s.Stroke(cane, Stuff.Cream[0], w * 1.5f);
                s.Stroke(cane, i % 3 == 2 ? Stuff.Emerald[2] : Stuff.Red[1], w * 1.5f, 1, [w * 0.1f, w * 2.6f]);
                s.From(-w * 0.4f, 0, () => s.Stroke(cane, "#ffffff", w * 0.3f, 0.6f));
            }, u * 17 + s.Chance.Between(-4, 4), across: i % 2 == 0 ? 1 : -1);
        }
        return new() { Back = s.Finish(), Shows = ["Sweet", "Cane"], Spots = { [""] = new(Resting.Wall) } };
    }

    /// <summary>Rope of fir twigs with coloured lamps. strings: from, to and how far it sags.</summary>
    public static Piece Garland(Joiner j)
    {
        // The lamps are painted on s and again alone on light, which is returned as Shining.
        var (s, light, glows) = (j.Paper(), j.Paper(), new List<Glow>());
        Hue[][] glass = [["#fff6c8", "#ffc040", "#e07020"], ["#ffd8c0", "#ff6a50", "#b02848"], ["#e0fff0", "#50d8a0", "#188878"], ["#e0f0ff",
            "#70b0ff", "#3058c8"]];
        foreach (var wire in j.Entry.List("strings"))
        {
            var n = wire.Numbers("from", 5);
            // The sag is simply added to the straight distance as a near enough length of the
            // rope: 200 apart with a sag of 20 makes 220, hence 64 twigs and 5 lamps. A rope under
            // 44 has no lamps.
            var length = Vector2.Distance(new(n[0], n[1]), new(n[2], n[3])) + n[4];
            var twigs = (int)(length / 3.4f);
            // The first pass lays the shadows of the whole rope and the second the twigs, so no
            // shadow falls on a twig of the same rope.
            for (var pass = 0; pass < 2; pass++)
                for (var i = 0; i < twigs; i++)
                {
                    var p = Sketch.Sagging(n, (i + 0.5f) / twigs);
                    var lit = s.Chance.Next();
                    if (pass == 0) s.Ellipse(p.X + 3, p.Y + 9, 9, 9, s.Shade, 0.12f, 3);
                    else s.From(p.X, p.Y, () => s.Path("M-2 0L0 -17L2 0L0 5Z", ((Hue)"#1c5c5c").Mix("#5cb890", lit)), s.Chance.Between(0, 360));
                }
            for (var i = 0; i < (int)(length / 44); i++)
            {
                var (p, colours) = (Sketch.Sagging(n, (i + 0.5f) / (int)(length / 44)), glass[i % 4]);
                foreach (var on in (Sketch[])[s, light])
                    on.From(p.X, p.Y + 4, () => on.Path("M-4 0C-12 10 -8 24 0 30C8 24 12 10 4 0Z", on.Radial(-2, 12, 17, (0, colours[0]), (0.5f,
                        colours[1]), (1, colours[2]))), s.Chance.Between(-18, 18));
                s.Path(Sketch.Rect(p.X - 4, p.Y - 2, 8, 7, 2), Stuff.Brass[3]);
                // Glows count x as the entry does, so the x of the sketch is turned back.
                glows.Add(new(View.Width - p.X, p.Y + 18, 46, colours[1], 0.4f));
            }
            wire.End();
        }
        return new() { Back = s.Finish(), Shining = light.Finish(), Glows = glows, Shows = ["Bulb"], Spots = { [""] = new(Resting.Wall),
            ["below"] = new(Resting.Hang) } };
    }

    /// <summary>Stars cut out of paper.</summary>
    public static Piece PaperStars(Joiner j) => OnStrings(j, ["Snowflake"], (s, i) =>
    {
        s.Ellipse(4, 6, 20, 20, s.Shade, 0.25f, 4);
        // Six arms, 60 degrees apart, make a full star, and i * 11 turns each star a little
        // further than the one before. The middle is painted last to cover where the arms meet.
        for (var arm = 0; arm < 6; arm++)
            s.From(0, 0, () =>
            {
                s.Stroke("M0 0V-24", i % 2 == 0 ? "#ffffff" : "#dfe8ff", 5.5f);
                s.Stroke(i % 3 == 0 ? "M0 -13L-8 -20M0 -13L8 -20" : "M0 -10L-7 -16M0 -10L7 -16M0 -18L-5 -23M0 -18L5 -23", "#ffffff", 4);
            }, arm * 60 + i * 11);
        s.Ellipse(0, 0, 6, 6, "#ffe9b8");
    });

    /// <summary>strings: from, to, how far it sags, how many, how large. drop: how far they hang below it; uneven: how much that differs.</summary>
    static Piece OnStrings(Joiner j, string[] shows, Action<Sketch, int> draw)
    {
        // Hangs the things of one kind on each string of the entry. draw gets the sketch with its
        // origin at the lower end of the thread, already tilted and scaled, and the number of the
        // thing, which starts at 0 again on each string.
        var s = j.Paper();
        foreach (var wire in j.Entry.List("strings"))
        {
            var n = wire.Numbers("from", 7);
            // 33 points from 0 to 1 make 32 short straight pieces, enough to look like a curve.
            s.Stroke(Sketch.Line(Enumerable.Range(0, 33).Select(i => Sketch.Sagging(n, i / 32f))), "#3a2c58", 2.4f, 0.9f);
            var (drop, uneven) = (wire.Number("drop", 26), wire.Number("uneven", 0.2f));
            for (var i = 0; i < n[5]; i++)
            {
                // The half step keeps things off both ends: four of them hang at 0.125, 0.375,
                // 0.625 and 0.875 of the string.
                var p = Sketch.Sagging(n, (i + 0.5f) / n[5]);
                // The thread grows with the size of the things: a drop of 26 at size 1.5 is 39,
                // and an unevenness of 0.2 lets it vary from 31.2 to 46.8.
                var hang = drop * n[6] * s.Chance.Between(1 - uneven, 1 + uneven);
                s.Stroke(p, p + new Vector2(0, hang), "#c84858", 1.8f);
                s.From(p.X, p.Y + hang, () => draw(s, i), s.Chance.Between(-7, 7), n[6]);
            }
            wire.End();
        }
        return new() { Back = s.Finish(), Shows = shows, Spots = { [""] = new(Resting.Wall), ["below"] = new(Resting.Hang) } };
    }
}
