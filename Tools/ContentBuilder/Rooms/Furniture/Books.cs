/*
 * Draws books standing in a row or lying in a pile, with cloth and size taken from the sketch's
 * Chance. Row moves x on by the width of each book, and Pile moves y up by each thickness. Both
 * take their draws in a set order, so an added or moved draw changes the books that follow.
 */
namespace ContentBuilder;

/// <summary>Books that stand in rows and lie in piles.</summary>
public static class Books
{
    /// <summary>
    /// Binding picks from the whole list, Pile from the first six, so the last entry never lies in
    /// a pile. Mind the order when adding one.
    /// </summary>
    static readonly Stuff[] bindings = [Stuff.Red, Stuff.Teal, Stuff.Blue, Stuff.Plum, Stuff.Honey, Stuff.Cream, Stuff.Walnut];

    /// <summary>A colour for a book.</summary>
    public static Stuff Binding(Chance chance) => bindings[(int)(chance.Next() * bindings.Length)];

    /// <summary>Spines from the right end to the left. lean: degrees of the last one.</summary>
    public static Piece Row(Joiner j)
    {
        var (y, height, count, lean, s) = (j.At.Y, j.Entry.Number("height"), j.Entry.Number("count"), j.Entry.Number("lean", 0), j.Paper());
        // x grows to the right on the paper, which is to the left in the room.
        var (x, chance, brass) = (View.Width - j.At.X, s.Chance, Stuff.Brass);
        // A book takes about 15 units on average, so 7 for each book brings the shadow near the
        // middle of the row.
        s.Ellipse(x + count * 7, y, count * 9, 4, s.Shade, 0.5f, 3);
        for (var i = 0; i < count; i++)
        {
            var cloth = Binding(chance);
            var (w, h) = (chance.Between(10, 19), height * chance.Between(0.74f, 1));
            var hasLabel = chance.Next() < 0.6f;
            // The origin is the book's lower left corner. Only the last book gets lean, and the
            // test for it needs a whole count: with 5 it is i = 4.
            s.From(x, y, () =>
            {
                s.Path(Sketch.Rect(0, -h, w, h, 2.5f), s.Across(0, w, (0, cloth[1]), (0.35f, cloth[2]), (1, cloth[3])));
                s.Path(Sketch.Rect(0, -h + 7, w, 3), brass[1], 0.8f);
                s.Path(Sketch.Rect(0, -13, w, 3), brass[1], 0.7f);
                if (hasLabel) s.Path(Sketch.Rect(w * 0.22f, -h * 0.68f, w * 0.56f, h * 0.24f, 2), "#f6dca8", 0.75f);
                s.Stroke(new(2, -h + 4), new(2, -4), cloth[0], 1.3f, 0.6f);
            }, i == count - 1 ? lean : 0);
            x += w + 0.6f;
        }
        return new() { Back = s.Finish(), Shows = ["Book"] };
    }

    /// <summary>Books that lie on one another, around a middle.</summary>
    public static Piece Pile(Joiner j)
    {
        var (middle, foot, count, width, s) = (j.At.X, j.At.Y, j.Entry.Number("count"), j.Entry.Number("width"), j.Paper());
        var (y, chance) = (foot, s.Chance);
        s.Ellipse(View.Width - middle + 4, foot - 1, width * 0.58f, 6, s.Shade, 0.6f, 4);
        for (var i = 0; i < count; i++)
        {
            var cloth = bindings[(int)(chance.Next() * 6)];
            var (h, w) = (chance.Between(10, 15), width * chance.Between(0.78f, 1));
            var x = View.Width - middle - w / 2 + chance.Between(-5, 5);
            // Taken off before drawing, because y is the upper edge of the book. After the loop it
            // is the top of the pile, or foot if count is 0, and the spot is set from it.
            y -= h;
            s.Path(Sketch.Rect(x, y, w, h, 3), s.Down(y, y + h, (0, cloth[1]), (0.4f, cloth[2]), (1, cloth[3])));
            s.Path(Sketch.Rect(x + w * 0.06f, y + 2.5f, w * 0.93f, h - 5, 1), s.Down(y, y + h, (0, "#fff3d8"), (1, "#c9a27f")));
            // The spine covers the left end of the pages, so it has to come after them.
            s.Path(Sketch.Rect(x, y, w * 0.12f, h, 3), cloth[2]);
            s.Stroke(new(x + 3, y + 1), new(x + w - 3, y + 1), cloth[0], 1.3f, 0.7f);
        }
        return new() { Back = s.Finish(), Shows = ["Book"], Spots = { ["top"] = new(Resting.Stand, y + 2) } };
    }
}
