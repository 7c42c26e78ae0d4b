/*
 * Draws furniture with drawers, each piece on one sheet, and returns the picture with the spots
 * where things can be put. Later strokes cover earlier ones, so the order of calls matters: first
 * the body, then the drawer fronts from the shared helper, then the board on top, and Finish last.
 * z0 is the front, where the drawers are painted.
 */
using System.Numerics;

namespace ContentBuilder;

/// <summary>Furniture to work at.</summary>
public static class Desks
{
    /// <summary>A top with an inlay on two pedestals of drawers. Things can stand in the dark between them.</summary>
    public static Piece Desk(Joiner j)
    {
        var ((x0, x1), (z0, z1), height, wood, inlay, s) = (j.Width, j.Depth, j.Entry.Number("top"), j.Wood(Stuff.Oak), j.Wood("inlay", Stuff.Teal), j.Paper());
        var wide = (x1 - x0) * 0.3f;
        s.Shadow(Sketch.Polygon(10, s.At(x0 - 8, 0, z1), s.At(x1 + 14, 0, z1), s.At(x1 + 22, 0, z0 - 18), s.At(x0 - 8, 0, z0 - 14)), 0.75f, 9);
        // The pedestal whose middle lies farther from x = 0 comes first, so that the nearer one
        // covers it. From -100 to 60, wide is 48 and the middles are -76 and 36: the left one is
        // drawn first.
        foreach (var x in ((float[])[x0, x1 - wide]).OrderByDescending(x => MathF.Abs(x + wide / 2)))
        {
            s.Box(x, x + wide, 0, height - 6, z0, z1, wood, top: false);
            s.Drawers(s.At(x + 2, height - 9, z0), s.At(x + wide - 2, 5, z0), 1, 3, wood);
        }
        s.Box(x0 + wide, x1 - wide, height - 24, height - 6, z0 + 2, z0 + 3, wood, top: false, sides: false);
        s.Drawers(s.At(x0 + wide + 2, height - 9, z0), s.At(x1 - wide - 2, height - 23, z0), 1, 1, wood);
        var (a, b) = (s.At(x0, height - 7, z0), s.At(x1, 0, z0));
        s.ShadeBelow(a.X, a.Y, b.X - a.X, 18, 0.6f);
        s.Box(x0 - 6, x1 + 6, height - 7, height, z0 - 6, z1 + 4, wood);
        s.Path(Top(6), s.Down(s.At(0, height, z1).Y, a.Y, (0, inlay[3]), (1, inlay[2])));
        s.Stroke(Top(9), Stuff.Brass[1], 1.3f, 0.7f);
        return new()
        {
            Back = s.Finish(), Distance = z0, Shows = ["Desk"],
            Spots = { ["top"] = new(Resting.Stand, j.Standing(height, z1, z0)), ["lie"] = new(Resting.Lie), ["front"] = new(Resting.Wall) },
        };

        // The board juts out to z0 - 6, so an inset of 6 ends 8 behind its front edge. The brass
        // line, with 9, runs 3 inside the inlay.
        string Top(float inset) => Sketch.Polygon(3, s.At(x0 + inset, height, z1 - inset), s.At(x1 - inset, height, z1 - inset), s.At(x1 - inset, height, z0 + inset - 4), s.At(x0 + inset, height, z0 + inset - 4));
    }

    /// <summary>A cabinet of many small drawers, for cards or for buttons.</summary>
    public static Piece Catalogue(Joiner j)
    {
        var ((x0, x1), (z0, z1), height, wood, s) = (j.Width, j.Depth, j.Entry.Number("top"), j.Wood(Stuff.Honey), j.Paper());
        s.Box(x0, x1, 0, height - 5, z0, z1, wood, top: false, shadow: 16);
        // Both counts are cut to whole numbers: 200 wide and 120 high gives 7 columns and 5 rows.
        // Below 27 wide or 23 high there are no drawers.
        s.Drawers(s.At(x0 + 4, height - 9, z0), s.At(x1 - 4, 9, z0), (int)((x1 - x0) / 27), (int)(height / 23), wood, labels: true);
        s.Box(x0 - 4, x1 + 4, height - 6, height, z0 - 4, z1, wood);
        return new() { Back = s.Finish(), Distance = z0, Spots = { ["top"] = new(Resting.Stand, j.Standing(height, z0, z1)), ["front"] = new(Resting.Wall) } };
    }

    /// <summary>
    /// Splits the area between its upper left and lower right corner on the paper evenly, row by
    /// row: with 3 columns, i = 5 is the last drawer of the second row.
    /// </summary>
    static void Drawers(this Sketch s, Vector2 from, Vector2 to, int columns, int rows, Stuff wood, bool labels = false)
    {
        var (w, h, brass) = ((to.X - from.X) / columns, (to.Y - from.Y) / rows, Stuff.Brass);
        for (var i = 0; i < columns * rows; i++)
        {
            var (x, y) = (from.X + i % columns * w, from.Y + i / columns * h);
            s.Path(Sketch.Rect(x + 1, y + 1, w - 2, h - 1, 5), wood[4]);
            s.Path(Sketch.Rect(x + 3, y + 3, w - 6, h - 6, 4), s.Down(y, y + h, (0, wood[1].Mix(wood[2], s.Chance.Between(0, 0.6f))), (1, wood[2].Mix(wood[3], 0.6f))));
            s.Stroke(new(x + 7, y + 4), new(x + w - 7, y + 4), wood[0], 1.4f, 0.6f);
            for (var g = 0; g < 3; g++) s.Grain(x + w * s.Chance.Between(0.1f, 0.5f), y + h * s.Chance.Between(0.25f, 0.8f), w * 0.35f, wood, opacity: 0.3f);
            if (labels) s.Path(Sketch.Rect(x + w * 0.3f, y + h * 0.22f, w * 0.4f, h * 0.24f, 1.5f), Stuff.Cream[1]);
            // A label covers 0.22 to 0.46 of the height, so the knob then moves down and shrinks
            // to stay clear of it.
            var (knob, size) = (new Vector2(x + w / 2, y + h * (labels ? 0.68f : 0.5f)), labels ? 4 : 7);
            s.Ellipse(knob.X + 1.5f, knob.Y + 3, size, size * 0.8f, s.Shade, 0.6f, 1.5f);
            s.Knob(knob.X, knob.Y, size, size, brass[0], brass[3], size * 0.25f);
        }
    }
}
