/*
 * Draws luggage and what holds it: a wall of compartments, a pile of cases, an open case and a
 * trolley. Pigeonholes, Trunks and OpenCase share Case, which paints one closed case upwards from
 * a foot line and returns the line for the next thing to stand on, so piles are built from the
 * bottom up. What has to cover things put inside goes on a second sheet, returned as Front; the
 * rest is Back. Spots name the places where other things can be put, with heights taken from the
 * same figures as the drawing.
 */
using System.Numerics;

namespace ContentBuilder;

/// <summary>What travellers bring along, and where they leave it.</summary>
public static class Luggage
{
    /// <summary>
    /// The order matters: the label in Case picks its dot from the first three, while Pigeonholes
    /// picks a case's leather from the whole list.
    /// </summary>
    static readonly Stuff[] leathers = [Stuff.Oak, Stuff.Blue, Stuff.Red, Stuff.Cream, Stuff.Teal, Stuff.Walnut, Stuff.Plum];

    /// <summary>
    /// A wall of open compartments on cupboards; its rows are places, counted from below. holes: how many across and up. full: how many columns,
    /// from the left, are taken by cases.
    /// </summary>
    public static Piece Pigeonholes(Joiner j)
    {
        const float Cupboard = 60;
        var ((x0, x1), (z0, z1), top, (across, up), full) = (j.Width, j.Depth, j.Entry.Number("top"), j.Entry.Range("holes"), j.Entry.Number("full", 0));
        var (wood, paint, brass, s, front) = (j.Wood(Stuff.Honey), j.Wood("paint", Stuff.Teal), Stuff.Brass, j.Paper(), j.Paper());
        // Two opposite corners of the open part, on the plane of the front: a is at the top, c at
        // the height of the cupboards. The grid of holes, the rails and the spots are measured
        // from them.
        var (a, c) = (s.At(x0, top, z0), s.At(x1, Cupboard, z0));
        var (w, h, foot) = ((c.X - a.X) / across, (c.Y - a.Y) / up, s.At(0, 0, z0).Y);
        var spots = new Dictionary<string, Spot> { ["top"] = new(Resting.Stand, a.Y - 29), ["front"] = new(Resting.Wall) };
        s.Box(x0, x1, 0, top, z0, z1, paint, shadow: 30);
        for (var row = 0; row < up; row++)
        {
            // Row 0 is the lowest. With c.Y = 600 and h = 100, things stand at 594 in row 0 and at
            // 494 in row 1, the same line that Hole uses for its cases.
            spots[row.ToString()] = new(Resting.Stand, c.Y - row * h - 6, true);
            for (var column = 0; column < across; column++) Hole(column, row);
            Rail(c.Y - row * h - 4, 11, wood);
        }
        // One upright more than there are columns, since both ends need one. The break after the
        // last upright skips the labels, door and knob, which belong to a column.
        for (var column = 0; column <= across; column++)
        {
            var x = a.X + column * w;
            front.Path(Sketch.Rect(x - 4.5f, a.Y, 9, c.Y - a.Y, 2), front.Across(x - 4.5f, x + 4.5f, (0, wood[0]), (0.35f, wood[1]), (1, wood[3])));
            if (column == across) break;
            for (var row = 0; row < up; row++) front.Path(Sketch.Rect(x + w / 2 - 10, c.Y - row * h - 2, 20, 7, 2), Stuff.Cream[0], 0.9f);
            front.Path(Sketch.Rect(x + 8, c.Y + 20, w - 16, foot - c.Y - 38, 6), paint[4]);
            front.Path(Sketch.Rect(x + 11, c.Y + 23, w - 22, foot - c.Y - 43, 5), front.Linear(new(x, c.Y), new(x + w * 0.5f, foot), (0, paint[1]), (1, paint[3])));
            front.Knob(x + w / 2, (c.Y + foot) / 2, 6, 6, brass[0], brass[3], 1.5f);
        }
        front.ShadeBelow(a.X, a.Y, c.X - a.X, 16, 0.5f);
        Rail(a.Y - 22, 26, paint, 7);
        front.Stroke(Sketch.Line(new(a.X + 4, a.Y - 7), new(c.X, a.Y - 7)), brass[1], 6, 1, [0.1f, 16]);
        Rail(a.Y - 30, 12, wood, 15);
        Rail(foot - 12, 14, wood, 5);
        return new() { Back = s.Finish(), Front = front.Finish(), Distance = z0, Spots = spots, Shows = ["Suitcase"] };

        void Rail(float y, float thick, Stuff stuff, float over = 0) =>
            front.Path(Sketch.Rect(a.X - over, y, c.X - a.X + 2 * over, thick, 4), front.Down(y, y + thick, (0, stuff[0]), (0.25f, stuff[1]), (1, stuff[3])));
        // Paints one compartment on the back sheet, then its cases. x and y are its upper left
        // corner in front, deep the matching corner on the rear wall at z1. The box must be
        // painted before, or it would cover the hole.
        void Hole(int column, int row)
        {
            var (x, y) = (a.X + column * w, c.Y - (row + 1) * h);
            var (hole, deep) = (Sketch.Rect(x, y, w, h), s.At(x0 + (x1 - x0) * column / across, Cupboard + (top - Cupboard) * (row + 1) / up, z1));
            s.Inside(hole, () =>
            {
                // Sizes shrink with distance, so the rear wall is smaller by z0 / z1: at 300 and
                // 400 it is three quarters of the opening.
                var (bw, bh) = (w * z0 / z1, h * z0 / z1);
                s.Path(hole, s.Across(x, x + w, (0, wood[4]), (1, wood[3])));
                s.Path(Sketch.Polygon(0, deep + new Vector2(0, bh), deep + new Vector2(bw, bh), new(x + w, y + h), new(x, y + h)), wood[2]);
                s.Path(Sketch.Rect(deep.X, deep.Y, bw, bh), s.Down(y, y + h, (0, paint[3]), (1, paint[2])));
                s.ShadeBelow(x, y, w, h * 0.7f, 0.75f);
            });
            // Columns count from the left of the paper, and the last ones are filled: of 6 across
            // with full at 2, these are columns 4 and 5. With full at 0 none is.
            if (across - column > full) return;
            // One or two cases. Each is 0.34 of the hole high, so two take 0.68 of it and leave
            // room above. Case returns the top of the one just drawn, which becomes the foot of
            // the next.
            for (var (left, bottom) = (1 + (int)(s.Chance.Next() * 2), y + h - 6); left > 0; left--)
                bottom = Case(s, x + w / 2 + s.Chance.Between(-4, 4), bottom, w * s.Chance.Between(0.6f, 0.8f), h * 0.34f, leathers[(int)(s.Chance.Next() * leathers.Length)], 0);
        }
    }

    /// <summary>Cases on one another, each smaller than the one below. size: the width of the lowest. leathers: what each is made of.</summary>
    public static Piece Trunks(Joiner j)
    {
        var (width, y, s) = (j.Entry.Number("size"), j.At.Y, j.Paper());
        s.Ellipse(View.Width - j.At.X + width * 0.08f, y - 2, width * 0.6f, width * 0.07f, s.Shade, 0.7f, 4);
        foreach (var word in j.Entry.Words("leathers"))
        {
            // A name that Stuff.All lacks stops the build of this piece with an error that adds a
            // hint drawn from the known names.
            var leather = Stuff.All.GetValueOrDefault(word) ?? throw j.Entry.Wrong("leathers", $"there is no {word}{Engine.Nearest.Hint(word, Stuff.All.Keys)}");
            // The lower a case stands below the horizon, the more of its top shows: 340 below it,
            // a width of 100 gives a lid of 10. At the horizon or above, the lid is 0. The width
            // shrinks only after the call, so a size of 100 is followed by 80 and 64.
            y = Case(s, View.Width - j.At.X + s.Chance.Between(-0.04f, 0.04f) * width, y, width, width * 0.36f, leather, Math.Max(0, y - j.View.Horizon) * width / 3400);
            width *= 0.8f;
        }
        return new() { Back = s.Finish(), Shows = ["Suitcase"], Spots = { ["top"] = new(Resting.Stand, y), ["front"] = new(Resting.Wall) } };
    }

    /// <summary>A case that lies with its handle towards the viewer. Returns where things stand on it.</summary>
    /// <param name="lid">How much shows of its top.</param>
    static float Case(Sketch s, float middle, float foot, float width, float height, Stuff leather, float lid)
    {
        var (x, y, u, brass) = (middle - width / 2, foot - height, width / 100, Stuff.Brass);
        var face = Sketch.Rect(x, y, width, height, 6 * u);
        s.Shadow(Sketch.Rect(x + 2, foot - 5, width + 2, 8, 4), 0.6f, 2.5f);
        // The far edge is drawn in by 6 u at either side for depth. The near edge reaches 5 u
        // below the top of the face, so no gap shows behind its rounded corners.
        if (lid > 0) s.Path(Sketch.Polygon(5 * u, new(x + 6 * u, y - lid), new(x + 94 * u, y - lid), new(x + width, y + 5 * u), new(x, y + 5 * u)),
            s.Down(y - lid, y, (0, leather[1]), (1, leather[1].Mix(leather[0], 0.6f))));
        s.Path(face, s.Linear(new(x, y), new(x + width * 0.25f, foot + height * 0.3f), (0, leather[1]), (0.5f, leather[2]), (1, leather[3])));
        s.Inside(face, () =>
        {
            s.Stroke(new(x, y + height * 0.3f), new(x + width, y + height * 0.3f), leather[4], 1.2f * u, 0.7f);
            s.Stroke(Sketch.Rect(x + 3 * u, y + 3 * u, width - 6 * u, height - 6 * u, 4 * u), leather[0], 0.6f * u, 0.5f, [1.5f * u, 2 * u]);
            // The four values give the corners: the remainder picks left or right, the half picks
            // top or bottom. The clip leaves just the quarter of each knob that lies on the face.
            for (var corner = 0; corner < 4; corner++) s.Knob(x + corner % 2 * width, y + corner / 2 * height, 9 * u, 9 * u, brass[1], brass[3], -2);
        });
        foreach (var at in (float[])[x + 22 * u, x + 78 * u])
        {
            // Over the lid a strap leans a tenth of the way to the middle, here 2.8 u, to follow
            // the lid's slant. With a lid of 0 its upper points fall on the edge of the face.
            s.Path(Sketch.Polygon(0, new(at - 3.5f * u, foot), new(at - 3.5f * u, y), new(at - 3 * u + (middle - at) * 0.1f, y - lid),
                new(at + 3 * u + (middle - at) * 0.1f, y - lid), new(at + 3.5f * u, y), new(at + 3.5f * u, foot)), s.Down(y - lid, foot, (0, Stuff.Walnut[1]), (1, Stuff.Walnut[3])));
            s.Stroke(Sketch.Rect(at - 4 * u, y + height * 0.32f, 8 * u, 7 * u, 1.5f * u), brass[1], 1.6f * u);
        }
        s.From(x + (s.Chance.Next() < 0.5f ? 12 : 88) * u, y + height * 0.6f, () =>
        {
            s.Path(Sketch.Rect(-5, -4, 10, 8, 2), Stuff.Cream[0]);
            s.Ellipse(0, 0, 2.6f, 2.6f, leathers[(int)(s.Chance.Next() * 3)][1]);
        }, s.Chance.Between(-25, 25), u);
        s.Stroke($"M{middle - 11 * u} {y + height * 0.48f}v{7 * u}h{22 * u}v{-7 * u}", brass[2], 2 * u);
        s.Stroke($"M{middle - 7 * u} {y + height * 0.48f + 7 * u}h{14 * u}", Stuff.Walnut[3], 4.5f * u);
        foreach (var side in (int[])[-1, 1]) s.Knob(middle + side * 11 * u, y + height * 0.48f, 2.6f * u, 2.6f * u, brass[0], brass[3], 0.5f);
        // Things stand a third of the way into the lid, not on its front edge: with a lid of 10,
        // 3.5 above it.
        return y - lid * 0.35f;
    }

    /// <summary>A case on the floor that has burst open. size: its width.</summary>
    public static Piece OpenCase(Joiner j)
    {
        var (width, leather, lining, back, front) = (j.Entry.Number("size"), j.Wood("leather", Stuff.Blue), j.Wood("lining", Stuff.Cream), j.Paper(), j.Paper());
        // rim is the line where the lid meets the lower half, 54 above the foot for a size of 200.
        // The lid rises from it on the back sheet, and the lower half hangs from it on the front
        // sheet, so things at "in" come between them.
        var (middle, rim) = (View.Width - j.At.X, j.At.Y - width * 0.27f);
        back.From(middle, rim, () =>
        {
            back.Ellipse(8, 25, 60, 9, back.Shade, 0.7f, 3);
            back.Path(Sketch.Polygon(6, new(-46, -52), new(46, -52), new(44, -12), new(-44, -12)), back.Across(-46, 46, (0, leather[1]), (1, leather[3])));
            var inside = Sketch.Polygon(4, new(-42, -48), new(42, -48), new(40, -14), new(-40, -14));
            back.Path(inside, back.Down(-48, -14, (0, lining[1]), (1, lining[3])));
            back.Inside(inside, () =>
            {
                // The strokes start well left of the lining and run past it, and the clip cuts
                // them to its outline.
                for (var at = -60; at < 50; at += 9) back.Stroke($"M{at} -50l20 40M{at + 20} -50l-20 40", lining[4], 0.5f, 0.35f);
                back.Stroke(inside, back.Shade, 4, 0.25f);
            });
            back.Path(Sketch.Polygon(3, new(-44, -15), new(44, -15), new(50, 4), new(-50, 4)), leather[2]);
            back.Path(Sketch.Polygon(2, new(-41, -13), new(41, -13), new(46, 3), new(-46, 3)), back.Down(-13, 3, (0, lining[4]), (1, back.Shade)));
        }, scale: width / 100);
        Case(front, middle, j.At.Y, width, j.At.Y - rim, leather, 0);
        return new()
        {
            Back = back.Finish(), Front = front.Finish(), Shows = ["Suitcase"],
            Spots = { ["in"] = new(Resting.Stand, rim + 12, true), ["lid"] = new(Resting.Wall, null, true) },
        };
    }

    /// <summary>A porter's trolley with a brass hoop at either end.</summary>
    public static Piece Trolley(Joiner j)
    {
        const float Deck = 30, Wheel = 15, Hoop = 118;
        var ((x0, x1), (z0, z1), brass, s) = (j.Width, j.Depth, Stuff.Brass, j.Paper());
        s.Shadow(Sketch.Polygon(12, s.At(x0, 0, z1), s.At(x1 + 10, 0, z1), s.At(x1 + 22, 0, z0 - 14), s.At(x0, 0, z0 - 12)), 0.7f, 8);
        s.Box(x0, x1, Deck - 9, Deck, z0, z1, j.Wood(Stuff.Red), topBoards: 3);
        foreach (var x in (float[])[x0 + 3, x1 - 3])
        {
            var hoop = Sketch.Polygon(16, s.At(x, Deck, z0 + 4), s.At(x, Hoop, z0 + 4), s.At(x, Hoop, z1 - 4), s.At(x, Deck, z1 - 4));
            s.Stroke(hoop, brass[3], 7);
            s.From(-1, -1, () => s.Stroke(hoop, brass[1], 3));
        }
        foreach (var x in (float[])[x0 + 26, x1 - 26])
        {
            // The centre is one wheel's radius above the floor, so the wheel touches it. Scale
            // turns that radius into its size on paper at the trolley's front.
            var (p, r) = (s.At(x, Wheel, z0 - 2), Wheel * s.Scale(z0));
            s.Knob(p.X, p.Y, r, r, Stuff.Iron[2], Stuff.Iron[4], 6);
            s.Ring(p.X, p.Y, r * 0.7f, brass[2], 3);
            s.Knob(p.X, p.Y, r * 0.3f, r * 0.3f, brass[0], brass[3], 2);
        }
        return new() { Back = s.Finish(), Distance = z0, Shows = ["Cart", "Wheel"],
            Spots = { ["top"] = new(Resting.Stand, j.View.At(0, Deck, z0).Y - 8), ["front"] = new(Resting.Wall) } };
    }
}
