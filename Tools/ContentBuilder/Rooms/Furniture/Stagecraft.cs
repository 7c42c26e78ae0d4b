/*
 * Paints sandbags that hang from above and the back of a painted wall, both straight in
 * coordinates of the picture and without perspective. Each method reads its entry, paints on a
 * single paper from the back to the front and returns it as the Back of a Piece. Given x values
 * run against those of the picture, so they are subtracted from View.Width before use.
 */
using System.Numerics;

namespace ContentBuilder;

/// <summary>What tells that a place stands on a stage: one sees it only from the side.</summary>
public static class Stagecraft
{
    /// <summary>Sandbags on ropes from above, as x, y of its knot and size.</summary>
    public static Piece Sandbags(Joiner j)
    {
        // Shadow, filling and clip share this outline, so they stay in line if it is changed. The
        // knot is at 0, 0 and the sack hangs below it.
        const string Bag = "M-7 0C-30 16 -34 62 -22 74Q0 84 22 74C34 62 30 16 7 0Z";
        var (s, sack, rope) = (j.Paper(), Stuff.Copper, Stuff.Honey);
        foreach (var bag in j.Entry.List("bags"))
        {
            var n = bag.Numbers("at", 3);
            s.From(View.Width - n[0], n[1], () =>
            {
                // Everything here is scaled by the size, so the height is divided by it to reach
                // the top of the picture. With y 200 and size 0.5 the rope goes up to -410, which
                // is -205 after scaling and ends at -5, just outside. The size must not be 0.
                s.Stroke($"M0 0V{-n[1] / n[2] - 10}", rope[4], 5);
                s.Stroke($"M-0.8 0V{-n[1] / n[2] - 10}", rope[1], 2.6f, 1, [3, 3]);
                s.Shadow(Bag, 0.5f, 5, new(9, 8));
                s.Path(Bag, s.Radial(-12, 30, 62, (0, sack[1]), (0.55f, sack[2]), (1, sack[4])));
                // The seams are clipped to the sack, because their ends reach to its edge.
                s.Inside(Bag, () => s.Stroke("M-3 2Q-16 30 -14 78M4 2Q14 30 12 78", sack[4], 1.6f, 0.5f));
                s.Path("M-12 -8Q0 -14 12 -8L8 3Q0 6 -8 3Z", sack[1]);
                s.Stroke("M-8 2Q0 6 8 2", rope[0], 4);
                s.Path(Sketch.Rect(-11, 36, 22, 18, 3), sack[3], 0.7f);
                s.Stroke("M-6 45H6", sack[0], 2, 0.7f);
            }, scale: n[2]);
            bag.End();
        }
        return new() { Back = s.Finish(), Shows = ["Sandbag"] };
    }

    /// <summary>A painted wall from behind: canvas on a frame, with a brace that holds it up. x and y: its corners; brace: where that stands.</summary>
    public static Piece Flat(Joiner j)
    {
        var ((left, right), (top, bottom), s, wood) = (j.Entry.Range("x"), j.Entry.Range("y"), j.Paper(), j.Wood(Stuff.Honey));
        // Mirroring swaps the sides: the given right end becomes the left edge in the picture, so
        // a is the upper left corner.
        var (a, w, h) = (new Vector2(View.Width - right, top), right - left, bottom - top);
        s.Shadow(Sketch.Rect(a.X, a.Y, w, h), 0.7f, 14, new(10, 6));
        s.Path(Sketch.Rect(a.X, a.Y, w, h), s.Linear(a, a + new Vector2(w, h), (0, Stuff.Cream[2]), (0.5f, Stuff.Cream[3]), (1, Stuff.Cream[4])));
        for (var i = 0; i < 14; i++)
            s.Stroke($"M{a.X + s.Chance.Between(0, w)} {a.Y + s.Chance.Between(0, h)}q{s.Chance.Between(-20, 20)} 30 {s.Chance.Between(-10, 10)} 70",
                Stuff.Cream[4], 3, 0.16f);
        // Each lath as x, y, width and height from that corner. The uprights come first, so the
        // four crossbars lie over them.
        foreach (var (x, y, width, height) in ((float, float, float, float)[])[(0, 0, 20, h), (w - 20, 0, 20, h), (0, 0, w, 20), (0, h * 0.36f, w,
            18), (0, h * 0.7f, w, 18), (0, h - 20, w, 20)])
        {
            var lath = Sketch.Rect(a.X + x, a.Y + y, width, height, 2);
            s.Shadow(lath, 0.5f, 3, new(3, 4));
            // The shading is finished within 40 units in either direction; otherwise it would
            // stretch over the whole length of a lath and hardly show.
            s.Path(lath, s.Linear(a + new Vector2(x, y), a + new Vector2(x + Math.Min(width, 40), y + Math.Min(height, 40)), (0, wood[1]), (1, wood[3])));
        }
        if (j.Entry.Has("brace"))
        {
            // The brace starts on the upper crossbar: at a height of 400 that covers 144 to 162,
            // and the brace begins at 152. Its foot stands 26 below the canvas.
            var (from, to) = (new Vector2(a.X + w / 2, a.Y + h * 0.38f), new Vector2(View.Width - j.Entry.Number("brace"), bottom + 26));
            s.Ellipse(to.X, to.Y, 34, 8, s.Shade, 0.6f, 4);
            s.Stroke(from, to, wood[4], 15);
            s.Stroke(from - new Vector2(2, 0), to - new Vector2(2, 0), wood[2], 9);
            s.Path(Sketch.Rect(to.X - 26, to.Y - 16, 52, 18, 4), s.Down(to.Y - 16, to.Y + 2, (0, Stuff.Iron[1]), (1, Stuff.Iron[3])));
        }
        return new() { Back = s.Finish(), Spots = { [""] = new(Resting.Wall) } };
    }
}
