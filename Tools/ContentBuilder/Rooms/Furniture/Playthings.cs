/*
 * Draws toys, garlands and a toy railway, each public method that takes a Joiner returning a
 * finished Piece. Blocks, marbles, crayons and paper boats hand Heap a function that draws one toy
 * around its own origin, and Heap chooses places and sizes. Garland and Hung share Star and Sheet,
 * so that a single hanging thing matches those on a thread. Colours and small turns come from the
 * sketch's Chance, so an added or moved draw changes what follows on that sketch.
 */
using System.Numerics;

namespace ContentBuilder;

/// <summary>Toys that lie about in crowds, in units of the room.</summary>
public static class Playthings
{
    static readonly Stuff[] paints = [Stuff.Red, Stuff.Blue, Stuff.Brass, Stuff.Emerald, Stuff.Plum, Stuff.Honey];
    /// <summary>
    /// The product is cut down to a whole index, which stays inside the array as long as Next stays
    /// below 1.
    /// </summary>
    static Stuff Paint(Sketch s) => paints[(int)(s.Chance.Next() * paints.Length)];

    /// <summary>Building blocks in a heap. count: of them; size: how long a side is.</summary>
    public static Piece Blocks(Joiner j) => Heap(j, ["Block", "Brick"], (s, size) =>
    {
        var (paint, kind) = (Paint(s), (int)(s.Chance.Next() * 5));
        // The shapes stand on y = 25 around their middle. Lifting that by half the size and
        // scaling by size / 54 puts their foot close to the place Heap chose, before the turn.
        s.From(0, -size / 2, () =>
        {
            // The gradient is set in the block's own coordinates, so it turns along with the
            // block.
            var light = s.Linear(new(-25, -25), new(25, 25), (0, paint[0]), (0.4f, paint[1]), (1, paint[3]));
            s.Ellipse(4, 25, 30, 7, s.Shade, 0.5f, 3);
            if (kind == 0) s.Path("M-32 25L0 -24L32 25Z", light);
            else if (kind == 1) s.Path("M-32 25V-14H32V25H17A17 17 0 0 0 -17 25Z", light);
            else if (kind == 2)
            {
                s.Path(Sketch.Rect(-15, -25, 30, 50, 3), s.Across(-15, 15, (0, paint[1]), (0.3f, paint[0]), (1, paint[3])));
                s.Ellipse(0, -25, 15, 4.5f, paint[0]);
            }
            else
            {
                s.Path(Sketch.Rect(-25, -25, 50, 50, 5), light);
                s.Path(Sketch.Rect(-18, -18, 36, 36, 4), paint[3], 0.35f);
                if (kind == 3) s.Ellipse(0, 0, 10, 10, Stuff.Cream[0]);
                else s.Path("M0 -12L4 -4L12 -3L6 3L8 12L0 7L-8 12L-6 3L-12 -3L-4 -4Z", Stuff.Cream[0]);
            }
        }, s.Chance.Between(-24, 24), size / 54);
    });

    /// <summary>Glass marbles that have rolled apart.</summary>
    public static Piece Marbles(Joiner j) => Heap(j, ["Marble"], (s, size) =>
    {
        var (paint, other) = (Paint(s), Paint(s));
        // The shadow is drawn outside From and measured in size, so it stays level while the
        // marble turns by up to 180 degrees. The marble is 44 across, hence size / 44 below.
        s.Ellipse(-size * 0.36f, -size * 0.06f, size * 0.6f, size * 0.16f, s.Shade, 0.5f, 3);
        s.From(0, -size / 2, () =>
        {
            s.Ellipse(0, 0, 22, 22, s.Radial(-8, -9, 34, (0, paint[0]), (0.45f, paint[1]), (1, paint[4])));
            s.Path("M-16 8Q-4 -18 16 -12Q2 -4 -2 16Q-10 16 -16 8Z", other[1], 0.9f);
            s.Ellipse(-8, -10, 5, 3.5f, "#ffffff", 0.95f);
        }, s.Chance.Between(0, 180), size / 44);
    });

    /// <summary>Crayons, most of them without their tips.</summary>
    public static Piece Crayons(Joiner j) => Heap(j, ["Crayon"], (s, size) =>
    {
        var paint = Paint(s);
        s.From(0, 0, () =>
        {
            s.Shadow(Sketch.Rect(-40, -3, 80, 13, 5), 0.5f, 2.5f);
            // The tip is cut off flat, 6 high at x = 40. From end to end the crayon measures 80,
            // which the scale of size / 80 turns into size.
            s.Path("M-40 -7H28L40 -3V3L28 7H-40Z", s.Down(-7, 7, (0, paint[0]), (0.4f, paint[1]), (1, paint[3])));
            s.Path(Sketch.Rect(-32, -7, 52, 14), paint[2], 0.8f);
            s.Stroke("M-26 -7V7M14 -7V7", "#fff4d8", 2, 0.8f);
        }, s.Chance.Between(-70, 70), size / 80);
    });

    /// <summary>Boats folded out of paper.</summary>
    public static Piece PaperBoats(Joiner j) => Heap(j, ["Boat"], (s, size) => s.From(0, 0, () => PaperBoat(s), s.Chance.Between(-10, 10), size / 90));

    /// <summary>
    /// The origin lies near the bottom of the hull and the boat rises to y = -62, so callers give
    /// the point it rests on.
    /// </summary>
    public static void PaperBoat(Sketch s)
    {
        s.Ellipse(6, 1, 44, 7, s.Shade, 0.45f, 3);
        s.Path("M-22 -22L0 -62L22 -22Z", s.Across(-22, 22, (0, "#ffffff"), (0.5f, "#f8ecdc"), (1, "#b8a0b8")));
        s.Path("M-48 -30L-24 -18H24L48 -30L28 2H-28Z", s.Across(-48, 48, (0, "#ffffff"), (0.4f, "#f4e4d4"), (1, "#a088b0")));
        s.Stroke("M0 -60V-20M-24 -18H24", "#a890a8", 1.4f, 0.6f);
    }

    /// <summary>Stars cut from paper, or sheets with drawings, on a thread. from: x and y of both ends, and how far it sags; of: stars or sheets.</summary>
    public static Piece Garland(Joiner j)
    {
        var (ends, sheets, s) = (j.Entry.Numbers("from", 5), j.Entry.Text("of", "stars") == "sheets", j.Paper());
        s.Stroke(Sketch.Line(Drapery.Steps(30).Select(t => Sketch.Sagging(ends, t))), "#f0e0d0", 1.8f, 0.8f);
        // Cut down to a whole number: ends 300 apart carry 6 stars or 4 sheets. Ends closer than
        // one step leave the bare thread.
        var count = (int)(Math.Abs(ends[2] - ends[0]) / (sheets ? 62 : 46));
        for (var i = 0; i < count; i++)
        {
            // Adding a half puts each in the middle of its share of the thread, away from the
            // ends: four hang at 0.125, 0.375, 0.625 and 0.875.
            var (p, paint) = (Sketch.Sagging(ends, (i + 0.5f) / count), Paint(s));
            if (sheets)
            {
                s.From(p.X, p.Y, () => Sheet(s, paint, i), s.Chance.Between(-7, 7));
                continue;
            }
            // A star is drawn around its middle and its upper point is 18 away, so 17 lower that
            // point just meets the thread. A sheet hangs from its upper edge and needs no such
            // shift.
            s.From(p.X, p.Y + 17, () => Star(s, paint), s.Chance.Between(-16, 16));
        }
        return new() { Back = s.Finish(), Shows = sheets ? ["Drawing", "Peg"] : ["Star"], Spots = { [""] = new(Resting.Hang) } };
    }

    /// <summary>One more of what hangs on threads, on a thread of its own. of: star or sheet; rope: where that begins.</summary>
    public static Piece Hung(Joiner j)
    {
        // Room units are mirrored here: the x of the room is taken from the view's width to get
        // the x on paper.
        var (x, y, s) = (View.Width - j.At.X, j.At.Y, j.Paper());
        s.Stroke(new(x, j.Entry.Number("rope")), new(x, y), "#f0e0d0", 1.8f, 0.8f);
        var (paint, sheet) = (Paint(s), j.Entry.Text("of") == "sheet");
        // The place in the room chooses the drawing, so moving a sheet can change it: an x of 413
        // gives 413 % 4 = 1, the sun. The thread ends at the star's middle and is covered by it,
        // as it was drawn before.
        s.From(x, y, () => { if (sheet) Sheet(s, paint, (int)j.At.X); else Star(s, paint); }, s.Chance.Between(-9, 9), j.Entry.Number("size", 1));
        return new() { Back = s.Finish() };
    }

    static void Star(Sketch s, Stuff paint)
    {
        // Ten points lie 36 degrees apart, beginning straight up, with the even ones at 18 and the
        // odd ones at 8 from the middle.
        var star = Sketch.Polygon(1, [.. Enumerable.Range(0, 10).Select(k => new Vector2(float.SinPi(k / 5f), -float.CosPi(k / 5f)) * (k % 2 == 0 ? 18 : 8))]);
        s.Shadow(star, 0.35f, 4, new(5, 7));
        s.Path(star, s.Linear(new(-14, -14), new(14, 14), (0, paint[0]), (1, paint[2])));
    }

    /// <summary>A drawing on a peg: a house, a sun, a fish or a flower.</summary>
    static void Sheet(Sketch s, Stuff paint, int kind)
    {
        // The upper edge is y = 0, where the thread passes, and the peg drawn last reaches over it
        // from -8 to 10. kind must not be negative, since the remainder that picks the drawing
        // would be negative too.
        const string Paper = "M-24 0H24L25 62Q0 65 -25 62Z";
        s.Shadow(Paper, 0.4f, 4, new(5, 7));
        s.Path(Paper, s.Linear(new(-24, 0), new(24, 62), (0, "#fffaf0"), (0.6f, "#f0e0e0"), (1, "#b8a0c0")));
        string[] lines = ["M-14 46V28L0 14L14 28V46ZM-4 46V36H4V46", "M-10 30a10 10 0 1 1 20 0a10 10 0 1 1 -20 0M0 14V8M0 46v6M-16 30h-5M16 30h5M-11 19l-4 -4M11 41l4 4M11 19l4 -4M-11 41l-4 4", "M-16 32Q0 16 12 32Q0 48 -16 32ZM12 32l9 -8v16Z", "M0 54V34M-7 28a7 7 0 1 1 14 0a7 7 0 1 1 -14 0M0 44q8 -2 10 -8"];
        foreach (var (width, opacity) in ((float, float)[])[(3.4f, 0.8f), (1.8f, 0.7f)]) s.Stroke(lines[kind % 4], paint[width > 3 ? 1 : 2], width, opacity, [9, 1.5f]);
        s.Path(Sketch.Rect(-3, -8, 6, 18, 2), s.Across(-3, 3, (0, Stuff.Honey[0]), (1, Stuff.Honey[3])));
    }

    /// <summary>Rails in a bow over the floor, with a train that was never pushed. at: x and z of its middle; size: half its width and depth; train: where on it, from 0 to 1.</summary>
    public static Piece Railway(Joiner j)
    {
        var ((x, z), (rx, rz), train, s) = (j.Entry.Range("at"), j.Entry.Range("size"), j.Entry.Number("train"), j.Paper());
        // 84 divides by 3, so the pattern of every third sleeper in another shade closes without a
        // break where the ring meets itself.
        for (var i = 0; i < 84; i++)
        {
            var (a, b) = (On(i / 84f, 0.93f), On(i / 84f, 1.07f));
            s.Stroke(a + new Vector2(1, 3), b + new Vector2(1, 3), s.Shade, 7, 0.4f);
            s.Stroke(a, b, Stuff.Honey[i % 3 == 0 ? 3 : 2], 6);
        }
        // Both rails lie within the sleepers, which reach from 0.93 to 1.07 of the bow.
        foreach (var size in (float[])[0.965f, 1.035f])
        {
            s.Stroke(Sketch.Line(Drapery.Steps(90).Select(t => On(t, size))), Stuff.Iron[3], 4.5f);
            s.Stroke(Sketch.Line(Drapery.Steps(90).Select(t => On(t, size) - new Vector2(0, 1))), Stuff.Iron[0], 1.6f);
        }
        Stuff[] cars = [Stuff.Blue, Stuff.Red, Stuff.Emerald];
        // The engine is i = 0 and comes last, so it lies over the cars where they overlap.
        for (var i = 2; i >= 0; i--)
        {
            // The train heads for smaller turns, with each car 0.062 of the round behind the one
            // before it. The angle runs from the point ahead to the car, so a car's left end,
            // where the engine has its chimney, faces forward. At 0.75, the side nearest the
            // viewer, ahead lies to the left and the car stands almost level.
            var (p, ahead) = (On(train + i * 0.062f, 1), On(train + i * 0.062f - 0.01f, 1));
            var (paint, brass, engine) = (cars[i], Stuff.Brass, i == 0);
            s.From(p.X, p.Y, () =>
            {
                s.Ellipse(0, 2, 40, 8, s.Shade, 0.6f, 3);
                s.Path(Sketch.Rect(-36, -30, 72, 24, 4), s.Down(-30, -6, (0, paint[0]), (0.4f, paint[1]), (1, paint[3])));
                if (engine)
                {
                    s.Path(Sketch.Rect(8, -54, 28, 30, 3), s.Down(-54, -24, (0, paint[1]), (1, paint[3])));
                    s.Path(Sketch.Rect(4, -59, 36, 7, 3), Stuff.Red[2]);
                    s.Path(Sketch.Rect(14, -47, 15, 13, 2), "#ffe890");
                    s.Path("M-28 -30l-4 -22h17l-4 22Z", s.Across(-32, -15, (0, brass[0]), (1, brass[3])));
                    s.Knob(-4, -33, 6, 6, brass[0], brass[3]);
                }
                else
                    for (var w = 0; w < 3; w++) s.Path(Sketch.Rect(-28 + w * 20, -25, 14, 11, 2), "#ffe890");
                foreach (var wx in (float[])[-23, 0, 23])
                {
                    s.Ellipse(wx, -3, 8, 8, Stuff.Iron[4]);
                    s.Ellipse(wx, -3, 5, 5, Stuff.Red[1]);
                }
            }, MathF.Atan2(p.Y - ahead.Y, p.X - ahead.X) * 180 / MathF.PI, s.Scale(z) * 0.42f);
        }
        return new() { Back = s.Finish(), IsGround = true, Shows = ["Train", "Engine", "Rail"], Spots = { [""] = new(Resting.Lie) } };

        // turn counts whole rounds, so values past 1 simply go on around: 0 is the right end, 0.25
        // the back and 0.75 the front. size stretches the bow about its middle, which keeps
        // sleepers and rails in line.
        Vector2 On(float turn, float size) => s.At(-x + float.CosPi(turn * 2) * rx * size, 0, z + float.SinPi(turn * 2) * rz * size);
    }

    /// <summary>Several around a middle, the nearest last. count; size: of one; spread: how far to the sides and to the back.</summary>
    static Piece Heap(Joiner j, string[] shows, Action<Sketch, float> draw)
    {
        var (count, size, (wide, deep), s) = ((int)j.Entry.Number("count"), j.Entry.Number("size"), j.Entry.Range("spread"), j.Paper());
        // Each toy gets its own slot across the width, so they spread evenly yet not in a row:
        // with 4 toys the first lies between -0.95 and -0.55. Sorting by Y puts the lower, nearer
        // ones last and thus on top. All places are settled before the first toy is drawn, so what
        // draw takes from Chance cannot move them.
        var places = Enumerable.Range(0, count).Select(i => (X: (i + s.Chance.Between(0.1f, 0.9f)) / count * 2 - 1, Y: s.Chance.Between(-1, 1))).OrderBy(static p => p.Y).ToList();
        foreach (var (x, y) in places) s.From(View.Width - j.At.X + x * wide, j.At.Y + y * deep, () => draw(s, size * s.Chance.Between(0.8f, 1.1f)));
        return new() { Back = s.Finish(), Shows = shows };
    }
}
