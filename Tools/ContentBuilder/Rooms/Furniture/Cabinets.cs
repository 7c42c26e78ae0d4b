/*
 * Draws cases, wall boards and shelves as Pieces, and tells with Spots where other things may
 * stand, lie or hang. Bookcase, Drawers, ToolWall and Bench are given in measures of space that
 * are projected onto the paper; HangingShelf works in flat units from the start. Later shapes
 * cover earlier ones, so the order of drawing decides what is hidden: grounds and far faces come
 * first, edges, slabs and crowns last. Bookcase alone makes two sketches, Back and Front, so that
 * what stands on its boards can come between them.
 */
using System.Numerics;

namespace ContentBuilder;

/// <summary>
/// Furniture with boards, drawers and hooks. Everywhere a, b, c, d are the front corners, clockwise from the upper left, and A, B, C, D those
/// behind them.
/// </summary>
public static class Cabinets
{
    /// <summary>boards: their heights in centimetres.</summary>
    public static Piece Bookcase(Joiner j)
    {
        var ((x0, x1), (z0, z1), top, boards, wood) = (j.Width, j.Depth, j.Entry.Number("top"), j.Entry.Numbers("boards"), j.Wood(Stuff.Oak));
        // Each board's spot is named by its index, "0" for the first, and only these places inside
        // the case pass true. The top is set 10 above the front edge because the crown in Front
        // rises 12 above it, so things stand a little into the crown and do not float.
        var spots = boards.Select((height, i) => (i.ToString(), new Spot(Resting.Stand, j.Standing(height, z0, z1), true)))
            .Append(("top", new(Resting.Stand, j.View.At(0, top, z0).Y - 10))).Append(("side", new(Resting.Wall)));
        return new() { Back = Back().Finish(), Front = Front().Finish(), Spots = spots.ToDictionary(s => s.Item1, s => s.Item2), Distance = z0,
            Shows = ["Bookcase"] };

        Sketch Back()
        {
            var s = j.Paper();
            // a and c are opposite corners of the front, A and C of the back. The other corners
            // are put together from these, since front and back are upright rectangles on the
            // paper.
            var (a, c, A, C) = (s.At(x0, top, z0), s.At(x1, 0, z0), s.At(x0, top, z1), s.At(x1, 0, z1));
            var width = c.X - a.X;
            s.Shadow(Sketch.Polygon(8, s.At(x0 - 6, 0, z1), s.At(x1 + 34, 0, z1 + 4), s.At(x1 + 40, 0, z0 - 26), s.At(x0 - 6, 0, z0 - 16)), 0.6f, 8);
            // An outer side shows only when the whole case lies to one side of x = 0: from -120 to
            // -20 it is the right side, from 20 to 120 the left, and a case across the middle
            // shows neither.
            if (x1 < 0) s.Path(Sketch.Polygon(0, s.At(x1, top, z0), s.At(x1, top, z1), s.At(x1, 0, z1), s.At(x1, 0, z0)),
                s.Across(c.X, C.X, (0, wood[2]), (1, wood[4])));
            if (x0 > 0) s.Path(Sketch.Polygon(0, s.At(x0, top, z0), s.At(x0, top, z1), s.At(x0, 0, z1), s.At(x0, 0, z0)),
                s.Across(a.X, A.X, (0, wood[1]), (1, wood[3])));
            // A dark ground over the whole front; the back wall, the inner sides and the boards
            // are laid on it.
            s.Path(Sketch.Polygon(5, a, new(c.X, a.Y), c, new(a.X, c.Y)), wood[4]);
            // back boards and the inner side
            var (from, to) = (Math.Max(a.X, A.X), Math.Min(c.X, C.X));
            // The wall is cut to the front opening. If a far corner falls outside it, the case's
            // own side hides that part, and the wall ends at the front edge.
            s.Boards(new(from, a.Y), to - from, c.Y - a.Y, 6, j.Wood("inside", Stuff.Teal), lying: false, light: 2, dark: 3, radius: 1, grain: 2,
                spread: 0.08f);
            // An inner side shows only where the far corner lies within the opening; otherwise the
            // wall already reaches that edge.
            if (A.X > a.X) s.Path(Sketch.Polygon(0, a, new(A.X, a.Y), new(A.X, c.Y), new(a.X, c.Y)), s.Across(a.X, A.X, (0, wood[2]), (1, wood[3])));
            if (C.X < c.X) s.Path(Sketch.Polygon(0, new(C.X, a.Y), new(c.X, a.Y), c, new(C.X, c.Y)), s.Across(C.X, c.X, (0, wood[3]), (1, wood[2])));
            for (var i = 0; i < boards.Length; i++)
            {
                // boards must ascend, because each compartment ends at the next board and the last
                // one at top. With boards 10, 50, 90 and top 130, the last compartment is shaded
                // from 90 up to 130.
                var (front, back, above) = (s.At(0, boards[i], z0).Y, s.At(0, boards[i], z1).Y,
                    s.At(0, i + 1 < boards.Length ? boards[i + 1] : top, z0).Y);
                // shade under the board above and in the corners
                s.Path(Sketch.Rect(a.X, above, width, front - above),
                    s.Down(above, front, (0, s.Shade.At(0.78f)), (0.4f, s.Shade.At(0.25f)), (1, s.Shade.At(0.05f))));
                s.Path(Sketch.Rect(a.X, above, width, front - above),
                    s.Across(a.X, c.X, (0, s.Shade.At(0.45f)), (0.25f, s.Shade.At(0)), (0.75f, s.Shade.At(0)), (1, s.Shade.At(0.35f))));
                // The upper face of the board: its far edge is cut to the opening like the wall,
                // while its near edge takes the whole width.
                s.Path(Sketch.Polygon(0, new(Math.Max(a.X, A.X), back), new(Math.Min(c.X, C.X), back), new(c.X, front), new(a.X, front)),
                    s.Down(back, front, (0, wood[3]), (0.3f, wood[2]), (1, wood[1])));
                s.Shadow(Sketch.Rect(a.X, back - 3, width, 7), 0.5f, 2);
            }
            return s;
        }

        Sketch Front()
        {
            var s = j.Paper();
            // thick is 7 centimetres brought to paper units at the depth of the front, so the
            // edges of a case further away get thinner.
            var (a, c, thick, chance) = (s.At(x0, top, z0), s.At(x1, 0, z0), 7 * s.Scale(z0), s.Chance);
            var width = c.X - a.X;
            foreach (var height in boards)
            {
                var y = s.At(0, height, z0).Y;
                // Begins 3 above the lower edge of the board, which is drawn next and covers the
                // overlap, so no light gap is left between them.
                s.ShadeBelow(a.X, y + thick - 3, width, 12, 0.6f);
                s.Path(Sketch.Rect(a.X + 2, y, width - 4, thick, 3), s.Down(y, y + thick, (0, wood[1]), (0.5f, wood[2]), (1, wood[3])));
                s.Stroke(new(a.X + 8, y + 1.2f), new(c.X - 8, y + 1.2f), wood[0], 2, 0.75f);
                // A line may be 60 long, so it starts at least 80 before the right edge and ends
                // inside. The bounds keep their order only if the front is wider than 96 on the
                // paper.
                for (var i = 0; i < 7; i++) s.Grain(chance.Between(a.X + 16, c.X - 80), y + chance.Between(5, thick - 4), chance.Between(20, 60), wood);
            }
            // The uprights come after the boards and cover their ends.
            foreach (var x in (float[])[a.X, c.X - thick])
            {
                s.Path(Sketch.Rect(x, a.Y, thick, c.Y - a.Y, 4), s.Across(x, x + thick, (0, wood[1]), (0.5f, wood[2]), (1, wood[3])));
                s.Stroke(new(x + 1.4f, a.Y + 6), new(x + 1.4f, c.Y - 6), wood[0], 1.6f, 0.6f);
                for (var i = 0; i < 6; i++)
                {
                    // A line starts at least 90 above the foot and is at most 80 long, so it ends
                    // before the foot.
                    var (gx, gy) = (x + chance.Between(4, thick - 4), chance.Between(a.Y + 10, c.Y - 90));
                    s.Stroke(new(gx, gy), new(gx, gy + chance.Between(30, 80)), wood[3], 1.2f, 0.4f);
                }
            }
            // crown and skirt
            s.Path(Sketch.Rect(a.X - 9, a.Y - 12, width + 18, 20, 6), s.Down(a.Y - 12, a.Y + 8, (0, wood[0]), (0.3f, wood[1]), (1, wood[3])));
            s.ShadeBelow(a.X - 2, a.Y + 8, width + 4, 10, 0.5f);
            // Crown and skirt are wider than the case and come last, to cover the ends of the
            // uprights.
            s.Path(Sketch.Rect(a.X - 4, c.Y - 14, width + 8, 16, 4), s.Down(c.Y - 14, c.Y + 2, (0, wood[1]), (1, wood[3])));
            return s;
        }
    }

    /// <summary>A bench with two rows of three drawers.</summary>
    public static Piece Drawers(Joiner j)
    {
        var ((x0, x1), (z0, z1), height, wood, s) = (j.Width, j.Depth, j.Entry.Number("top"), j.Wood(Stuff.Oak), j.Paper());
        var (a, c) = (s.At(x0, height, z0), s.At(x1, 0, z0));
        s.Shadow(Sketch.Polygon(10, s.At(x0 - 30, 0, z1), s.At(x1, 0, z1), s.At(x1, 0, z0 - 30), s.At(x0 - 14, 0, z0 - 34)), 0.65f, 10);
        // As with the bookcase, only the side turned to x = 0 can be seen. It is drawn here
        // because the box below is told to leave out its sides.
        if (x0 > 0) s.Path(Sketch.Polygon(0, s.At(x0, height - 4, z1), s.At(x0, height - 4, z0), s.At(x0, 0, z0), s.At(x0, 0, z1)),
            s.Across(s.At(x0, 0, z1).X, a.X, (0, wood[4]), (1, wood[3])));
        if (x1 < 0) s.Path(Sketch.Polygon(0, s.At(x1, height - 4, z1), s.At(x1, height - 4, z0), s.At(x1, 0, z0), s.At(x1, 0, z1)),
            s.Across(c.X, s.At(x1, 0, z1).X, (0, wood[3]), (1, wood[4])));
        s.Box(x0, x1, 0, height - 8, z0, z1, wood, boards: 5, top: false, sides: false, darker: 1);
        // Starts the drawers just below the slab, which takes the upper 8 of the height.
        var top = a.Y + 9 * s.Scale(z0);
        var column = (c.X - a.X) / 3;
        // With 230 from top to the foot, h is 96 and the rows are 104 apart, which leaves 8
        // between them and 22 below the lower one.
        var (w, h) = (column - 18, (c.Y - top - 30) / 2 - 4);
        for (var i = 0; i < 6; i++)
        {
            // i / 2 is the column, in whole numbers, and i % 2 the row: i = 3 is the lower drawer
            // of the middle column.
            var (x, y) = (a.X + i / 2 * column + 10, top + 8 + i % 2 * (c.Y - top - 22) / 2);
            s.Path(Sketch.Rect(x - 2, y - 2, w + 4, h + 5, 7), wood[4]);
            s.Path(Sketch.Rect(x, y, w, h, 6), s.Linear(new(x, y), new(x + w * 0.3f, y + h), (0, wood[1]), (0.5f, wood[2]), (1, wood[3])));
            s.Path(Sketch.Rect(x + 7, y + 7, w - 14, h - 14, 5), s.Down(y, y + h, (0, wood[3]), (1, wood[2])));
            // Smaller than the recess under it by 2 at the top and the sides and by 1 at the foot,
            // so that a thin rim of the recess stays visible.
            s.Path(Sketch.Rect(x + 9, y + 9, w - 18, h - 17, 5),
                s.Linear(new(x, y), new(x + w * 0.3f, y + h), (0, wood[1].Mix(wood[2], 0.4f)), (1, wood[2].Mix(wood[3], 0.6f))));
            s.Stroke(new(x + 6, y + 1.3f), new(x + w - 6, y + 1.3f), wood[0], 1.8f, 0.6f);
            for (var g = 0; g < 5; g++) s.Grain(s.Chance.Between(x + 14, x + w * 0.5f), s.Chance.Between(y + 14, y + h - 12),
                s.Chance.Between(20, w * 0.4f), wood, 1.3f, 0.35f);
            var (kx, ky) = (x + w / 2, y + h / 2);
            s.Ellipse(kx + 2, ky + 5, 12, 8, s.Shade, 0.6f, 2);
            s.Ellipse(kx, ky, 9.5f, 9.5f, s.Radial(kx - 3, ky - 4, 12, (0, "#fff0b0"), (0.45f, "#f0b44c"), (1, "#8a4e30")));
        }
        // top slab with its shadow
        s.Box(x0 - 8, x1 + 8, height - 8, height, z0 - 8, z1, Stuff.Honey, boards: 1, topBoards: 4, sides: false);
        // Only left.X, left.Y and right.X are used: together they give the lower front edge of the
        // slab, which juts out 8 beyond the drawers.
        var (left, right) = (s.At(x0 - 8, height - 8, z0 - 8), s.At(x1 + 8, 0, z0 - 8));
        s.ShadeBelow(left.X + 6, left.Y, right.X - left.X - 12, 14, 0.6f);
        // Things stand 0.6 of the way from the far edge to the near one: with far at 300 and near
        // at 340, at 324.
        var (near, far) = (j.View.At(0, height, z0).Y, j.View.At(0, height, z1).Y);
        return new()
        {
            Back = s.Finish(), Distance = z0,
            Spots = { ["top"] = new(Resting.Stand, far + (near - far) * 0.6f), ["lie"] = new(Resting.Lie), ["front"] = new(Resting.Wall) },
        };
    }

    /// <summary>A board on the wall with hooks for tools, and shelves at the given heights.</summary>
    public static Piece ToolWall(Joiner j)
    {
        var ((x0, x1), (low, high), z, wood, shelves, s) = (j.Width, j.Entry.Range("height"), j.Entry.Number("z"), j.Wood(Stuff.Oak),
            j.Entry.Numbers("shelves"), j.Paper());
        // The board lies at a single depth, so two opposite corners describe it and there are no
        // sides to draw.
        var (a, c) = (s.At(x0, high, z), s.At(x1, low, z));
        var (w, h) = (c.X - a.X, c.Y - a.Y);
        s.Shadow(Sketch.Rect(a.X - 6, a.Y + 4, w + 20, h, 6), 0.5f, 8);
        s.Path(Sketch.Rect(a.X, a.Y, w, h, 5), wood[4]);
        s.Boards(a, w, h, 6, j.Wood("inside", Stuff.Plum), light: 2, dark: 3, radius: 2, spread: 0.07f);
        s.Path(Sketch.Rect(a.X, a.Y, w, h), s.Down(a.Y, c.Y, (0, s.Shade.At(0.4f)), (0.25f, s.Shade.At(0)), (0.8f, s.Shade.At(0)),
            (1, s.Shade.At(0.55f))));
        foreach (var x in (float[])[a.X - 4, c.X - 8]) s.Path(Sketch.Rect(x, a.Y, 12, h, 3), s.Across(x, x + 12, (0, wood[1]), (1, wood[3])));
        // The ledge begins 8 above the board and juts out 10 on either side. The "top" spot at a.Y
        // - 6 lies 2 below its upper edge, so things touch the wood.
        Shelf(a.Y - 8, 10);
        var spots = new Dictionary<string, Spot> { ["top"] = new(Resting.Stand, a.Y - 6), [""] = new(Resting.Wall) };
        for (var i = 0; i < shelves.Length; i++)
        {
            // Spots are numbered as the entry lists the shelves. Unlike the boards of Bookcase,
            // these heights may come in any order, since no shelf looks at the next.
            var y = s.At(0, shelves[i], z).Y;
            Shelf(y, 0);
            spots[i.ToString()] = new(Resting.Stand, y + 0.5f);
        }
        return new() { Back = s.Finish(), Spots = spots };

        void Shelf(float y, float over)
        {
            s.ShadeBelow(a.X - over + 4, y + 8, w + over * 2 - 8, 14, 0.65f);
            s.Path(Sketch.Rect(a.X - over, y, w + over * 2, 11, 3), s.Down(y, y + 11, (0, wood[0]), (0.25f, wood[1]), (1, wood[3])));
        }
    }

    /// <summary>A low wide box to put things on.</summary>
    public static Piece Bench(Joiner j)
    {
        var ((x0, x1), (z0, z1), height, wood, s) = (j.Width, j.Depth, j.Entry.Number("top"), j.Wood(Stuff.Oak), j.Paper());
        s.Box(x0, x1, 0, height, z0, z1, wood, boards: 2, topBoards: 2, shadow: 10);
        return new() { Back = s.Finish(), Distance = z0,
            Spots = { ["top"] = new(Resting.Stand, j.Standing(height, z0, z1)), ["front"] = new(Resting.Wall) } };
    }

    /// <summary>A board on two ropes, in units of the room. ropes: how high the left and the right one begin.</summary>
    public static Piece HangingShelf(Joiner j)
    {
        var ((left, right), y, ropes, wood, s) = (j.Entry.Range("x"), j.Entry.Number("y"), j.Entry.Numbers("ropes", 2), j.Wood(Stuff.Honey), j.Paper());
        // Turning swaps the ends: the right end in the room is the smaller x here. That is why the
        // rope at x0 takes ropes[1], the height of the right one.
        var (x0, x1) = (View.Width - right, View.Width - left);
        foreach (var (x, top) in ((float, float)[])[(x0 + 16, ropes[1]), (x1 - 16, ropes[0])])
        {
            // Both strokes run on below y, where the front edge of the board, drawn later, covers
            // their ends. The narrow light stroke on the broad dark one makes the rope look round.
            s.Stroke(new(x, top), new(x, y + 6), "#5b3036", 5, 0.9f);
            s.Stroke(new(x - 0.8f, top), new(x - 0.8f, y + 4), "#e0b07a", 2.2f, 0.9f);
        }
        s.Shadow(Sketch.Rect(x0 + 6, y + 10, x1 - x0, 20, 6), 0.45f, 6);
        s.Path(Sketch.Polygon(2, new(x0 + 8, y - 7), new(x1 - 14, y - 7), new(x1, y + 2), new(x0, y + 2)),
            s.Down(y - 7, y + 2, (0, wood[2]), (1, wood[1])));
        s.Path(Sketch.Rect(x0, y, x1 - x0, 13, 4), s.Down(y, y + 13, (0, wood[0]), (0.3f, wood[1]), (1, wood[3])));
        // These must keep the same x as the ropes above, so that each rope seems to come out below
        // the board and hold it.
        foreach (var x in (float[])[x0 + 16, x1 - 16]) s.Knob(x, y + 14, 6, 5, "#f0c690", "#7d4636");
        return new() { Back = s.Finish(), Spots = { ["top"] = new(Resting.Stand, y + 2) } };
    }
}
