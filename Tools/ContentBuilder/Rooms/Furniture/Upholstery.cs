/*
 * Paints seats and a carpet, each as a Piece on its own Sketch. Armchair is drawn flat around its
 * foot and scaled once for its distance, with Buttons adding the quilting of its back. Pouf,
 * WindowSeat and Carpet place their points in the room through At, so their shapes follow the
 * perspective. All paint from back to front, and the spots on top of the seats are worked out from
 * the same heights as the drawing.
 */
using System.Numerics;

namespace ContentBuilder;

/// <summary>What is soft to sit and to walk on.</summary>
public static class Upholstery
{
    /// <summary>A wing chair that stands at x and z.</summary>
    public static Piece Armchair(Joiner j)
    {
        var ((x, z), cloth, s) = (j.Entry.Range("at"), j.Wood("cloth", Stuff.Red), j.Paper());
        // The entry's x is negated on its way into the room. The foot is where that point of the
        // floor appears, and k turns room units into drawing units there.
        var (foot, k) = (s.At(-x, 0, z), s.Scale(z));
        // Inside, the foot is 0, 0 and up is negative. Sizes are in room units, since From scales
        // the whole by k.
        s.From(foot.X, foot.Y, () =>
        {
            s.Ellipse(6, -4, 64, 15, s.Shade, 0.7f, 5);
            foreach (var side in (float[])[-1, 1]) s.Path($"M{side * 40 - 5} -14h10l-2.5 16h-5z", s.Across(side * 40 - 5, side * 40 + 5, (0, Stuff.Oak[1]), (1, Stuff.Oak[4])));
            const string Back = "M-40 -50L-43 -112Q-42 -130 -22 -131Q0 -143 22 -131Q42 -130 43 -112L40 -50Z";
            s.Path(Back, s.Radial(-12, -112, 70, (0, cloth[1]), (0.55f, cloth[2]), (1, cloth[4])));
            // The quilting spreads past the rounded corners and below the last row, so it is kept
            // inside the outline of the back.
            s.Inside(Back, () => s.Buttons(-36, -120, 72, 4, 18, cloth));
            foreach (var side in (float[])[-1, 1])
                s.From(0, 0, () =>
                {
                    const string Wing = "M34 -66Q30 -100 36 -124Q54 -128 54 -106Q54 -90 46 -80L46 -62Z";
                    s.Shadow(Wing, 0.5f, 2.5f, new(-2, 1));
                    // The left wing is the right one mirrored, gradient included. Choosing the
                    // tones by side keeps the two from being shaded as exact mirror images.
                    s.Path(Wing, s.Across(32, 55, (0, cloth[3]), (0.6f, cloth[side < 0 ? 1 : 2]), (1, cloth[side < 0 ? 2 : 3])));
                }, across: side);
            s.Path(Sketch.Rect(-46, -34, 92, 23, 5), s.Down(-34, -11, (0, cloth[4]), (0.35f, cloth[2]), (1, cloth[3])));
            s.Path(Sketch.Polygon(7, new(-32, -62), new(32, -62), new(39, -42), new(38, -29), new(-38, -29), new(-39, -42)),
                s.Down(-62, -29, (0, cloth[3]), (0.3f, cloth[1]), (0.56f, cloth[0].Mix(cloth[1], 0.6f)), (0.66f, cloth[2]), (1, cloth[3])));
            // The arms come after the cushion because they stand in front of its ends.
            foreach (var side in (float[])[-1, 1])
                s.From(0, 0, () =>
                {
                    s.Path("M33 -72Q42 -82 51 -74L58 -58L36 -46Z", s.Down(-80, -50, (0, cloth[2]), (0.5f, cloth[1]), (1, cloth[3])));
                    const string Arm = "M37 -13V-47A12 12 0 1 1 54 -45L51 -13Z";
                    s.Shadow(Arm, 0.45f, 2, new(-2, 0));
                    s.Path(Arm, s.Linear(new(38, -68), new(54, -14), (0, cloth[1]), (0.4f, cloth[2]), (1, cloth[3])));
                    s.Stroke("M40.5 -17V-49A8.4 8.4 0 1 1 50.6 -47L48 -17", Stuff.Brass[1], 1.7f, 0.9f, [0.01f, 3.4f]);
                }, across: side);
            s.Stroke("M-33 -15H33", Stuff.Brass[1], 1.7f, 0.9f, [0.01f, 3.4f]);
        }, scale: k);
        // The seat lies 46 above the foot and the top of the back 135. Both are multiplied by k
        // and subtracted, since y grows downward: at a scale of 0.5 the seat is 23 above the foot.
        return new()
        {
            Back = s.Finish(), Distance = z, Shows = ["Chair"],
            Spots = { ["seat"] = new(Resting.Stand, foot.Y - 46 * k), ["top"] = new(Resting.Stand, foot.Y - 135 * k), [""] = new(Resting.Wall) },
        };
    }

    /// <summary>A round stool or platform of velvet with a fringe.</summary>
    public static Piece Pouf(Joiner j)
    {
        var ((x, z), radius, height, cloth, s) = (j.Entry.Range("at"), j.Entry.Number("radius"), j.Entry.Number("top"), j.Wood("cloth", Stuff.Red), j.Paper());
        s.Shadow(Disc(radius + 6, 0), 0.65f, 7, new(6, 4));
        // Turns from 0.5 to 1 are the half of the circle nearer the viewer, the only part of the
        // side that shows. v goes from the top edge down to the floor. A radius of 60 gives 12
        // folds.
        s.Folds((u, v) => On(0.5f + u / 2, radius, height * (1 - v)), (int)(radius / 5), cloth, 0.6f);
        foreach (var t in Drapery.Steps((int)(radius * 1.3f))) s.Stroke(On(0.5f + t / 2, radius, height), On(0.5f + t / 2, radius, height - 8), Stuff.Brass[t < 0.6f ? 1 : 2], 2);
        var (middle, k) = (s.At(-x, height, z), s.Scale(z));
        // The top is painted after the side and its fringe, so it closes over their upper edge.
        s.Path(Disc(radius, height), s.Radial(middle.X - radius * k * 0.3f, middle.Y, radius * k * 1.3f, (0, cloth[1]), (0.6f, cloth[2]), (1, cloth[3])));
        s.Stroke(Disc(radius, height), Stuff.Brass[1], 3);
        return new()
        {
            Back = s.Finish(), Distance = z - radius * 0.6f, Shows = ["Stool"],
            Spots = { ["top"] = new(Resting.Stand, middle.Y + 4), ["lie"] = new(Resting.Lie), [""] = new(Resting.Wall) },
        };

        // As if it stood in the middle: far to a side, true perspective makes a round thing look bent.
        Vector2 On(float turn, float r, float y) => s.At(float.CosPi(turn * 2) * r, y, z + float.SinPi(turn * 2) * r * 0.8f) - new Vector2(x * s.Scale(z), 0);
        // On draws the circle about the middle of the room and then moves it to its place, with
        // its depth reduced to 0.8. The top, its rim and the shadow all use this, so they stay
        // aligned.
        string Disc(float r, float y) => Sketch.Polygon(0, [.. Drapery.Steps(48).Select(t => On(t, r, y))]);
    }

    /// <summary>Buttons that pull the cloth into diamonds.</summary>
    static void Buttons(this Sketch s, float x, float y, float width, int rows, float apart, Stuff cloth)
    {
        // Odd rows are moved by half of apart. With the armchair's numbers this gives rows of 5
        // and 4 buttons in turn, 14.4 from one another.
        for (var row = 0; row < rows; row++)
            for (var bx = x + row % 2 * apart / 2; bx <= x + width; bx += apart)
            {
                var by = y + row * apart * 0.8f;
                // The creases run from a button to the places of its two neighbours in the next
                // row, which closes the diamonds.
                s.Stroke($"M{bx - apart / 2} {by + apart * 0.8f}L{bx} {by}l{apart / 2} {apart * 0.8f}", cloth[4], apart * 0.05f, 0.35f);
                s.Ellipse(bx, by, apart * 0.2f, apart * 0.2f, cloth[4], 0.6f, apart * 0.1f);
                s.Knob(bx, by, apart * 0.09f, apart * 0.09f, cloth[0], cloth[3], 0.4f);
            }
    }

    /// <summary>A panelled box below a window, with a cushion on it.</summary>
    public static Piece WindowSeat(Joiner j)
    {
        var ((x0, x1), (z0, z1), height, wood, cloth, s) = (j.Width, j.Depth, j.Entry.Number("top"), j.Wood(Stuff.Oak), j.Wood("cloth", Stuff.Red), j.Paper());
        s.Box(x0, x1, 0, height - 10, z0, z1, wood, shadow: 10);
        var (a, c) = (s.At(x0, height - 10, z0), s.At(x1, 0, z0));
        // One panel for each full 70 of width: 240 gives 3, and a box narrower than 70 has none.
        var panels = (int)((x1 - x0) / 70);
        var width = (c.X - a.X - 8) / panels;
        for (var i = 0; i < panels; i++)
        {
            // The dark frame shows 3 wide at the left and top but 1 at the right and bottom,
            // because the lighter field on it is set off centre. That makes the panel look sunk.
            s.Path(Sketch.Rect(a.X + 9 + i * width, a.Y + 10, width - 10, c.Y - a.Y - 18, 4), wood[4], 0.6f);
            s.Path(Sketch.Rect(a.X + 12 + i * width, a.Y + 13, width - 14, c.Y - a.Y - 22, 3), s.Down(a.Y, c.Y, (0, wood[3]), (1, wood[2])));
        }
        s.ShadeBelow(a.X, a.Y, c.X - a.X, 12, 0.6f);
        // The cushion reaches 1 below the top of the wood, so no gap shows, and juts out 3 at the
        // sides and 4 in front, over the shade just drawn.
        s.Box(x0 - 3, x1 + 3, height - 11, height, z0 - 4, z1, cloth, radius: 8);
        return new() { Back = s.Finish(), Distance = z0, Spots = { ["top"] = new(Resting.Stand, j.Standing(height, z0, z1)), ["front"] = new(Resting.Wall) } };
    }

    /// <summary>A long carpet with a border, strewn with stars.</summary>
    public static Piece Carpet(Joiner j)
    {
        var ((x0, x1), (near, far), cloth, border, s) = (j.Width, j.Depth, j.Wood("cloth", Stuff.Blue), j.Wood("border", Stuff.Red), j.Paper());
        var (middle, gold) = (new Vector2(x0 + x1, near + far) / 2, Stuff.Brass[1]);
        // A negative inset makes the field 3 larger all round, so the shadow looks out from under
        // the carpet.
        s.Shadow(Field(-3), 0.6f, 4, new(2, 4));
        // The threads run the whole length, and the fields painted over them leave only the ends
        // as a fringe.
        for (var x = x0; x <= x1; x += 4) s.Stroke(s.At(x, 0, far + 12), s.At(x, 0, near - 7), Stuff.Cream[2], 2);
        // Each field covers the middle of the one before. What remains is a border to 5, a gold
        // line to 7, a border to 29, gold to 32, and then the cloth.
        foreach (var (inset, colour) in ((float, Hue)[])[(0, border[3]), (5, gold), (7, border[2]), (29, gold), (32, cloth[3])]) s.Path(Field(inset), colour);
        // An inset of 18 is the middle of the border between 7 and 29. A length of 396 gives steps
        // of 30. Both sides of the carpet must be longer than 36, or the loops would not advance.
        for (var z = near + 18; z < far; z += (far - near - 36) / 12)
            foreach (var x in (float[])[x0 + 18, x1 - 18]) Star(new(x, z), 8, 4, 0.45f, gold);
        for (var x = x0 + 18; x < x1; x += (x1 - x0 - 36) / 12)
            foreach (var z in (float[])[near + 18, far - 18]) Star(new(x, z), 8, 4, 0.45f, gold);
        for (var i = 0; i < 46; i++) Star(new(s.Chance.Between(x0 + 42, x1 - 42), s.Chance.Between(near + 42, far - 42)), s.Chance.Between(2.5f, 5), 4, 0.35f, gold.At(0.6f));
        var radius = Math.Min(x1 - x0, far - near) * 0.3f;
        // With a waist of 1 no point is drawn in, so 30 rays make a disc of 60 corners. Smaller
        // discs on larger ones leave rings.
        foreach (var (size, colour) in ((float, Hue)[])[(1, gold), (0.97f, cloth[2]), (0.82f, gold), (0.8f, cloth[4])]) Star(middle, radius * size, 30, 1, colour);
        Star(middle, radius * 0.76f, 8, 0.42f, Stuff.Brass[2]);
        Star(middle, radius * 0.2f, 20, 1, border[2]);
        return new() { Back = s.Finish(), IsGround = true, Shows = ["Rug"] };

        string Field(float inset) => Sketch.Polygon(3, s.At(x0 + inset, 0, far - inset), s.At(x1 - inset, 0, far - inset), s.At(x1 - inset, 0, near + inset), s.At(x0 + inset, 0, near + inset));
        // The star is laid out on the floor, with Y as the distance, and only then sent through
        // At, so it lies flat in perspective. Each second point is pulled in to waist times the
        // size.
        void Star(Vector2 at, float size, int rays, float waist, Hue colour) => s.Path(Sketch.Polygon(0, [.. Enumerable.Range(0, rays * 2).Select(i =>
            at + new Vector2(float.CosPi((float)i / rays), float.SinPi((float)i / rays)) * size * (i % 2 == 0 ? 1 : waist)).Select(p => s.At(p.X, 0, p.Y))]), colour);
    }
}
