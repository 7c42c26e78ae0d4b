/*
 * Draws copperware, a lamp, a shelf, a work table and jars, each as a piece with its picture and,
 * where it has them, its spots and glows. Entries give x in units of the room, and drawing mirrors
 * it by subtracting it from View.Width, so a right end becomes the left one on paper. Small things
 * are drawn around their own origin and set in place, turned and scaled by Sketch.From. Later
 * strokes cover earlier ones, so the order of the calls decides what lies in front.
 */
using System.Numerics;

namespace ContentBuilder;

/// <summary>What is cooked with, and where it is kept.</summary>
public static class Kitchen
{
    /// <summary>
    /// An iron rail under the ceiling, in units of the room. hooks: what hangs at which x (pan, pot, ladle or herbs), and its size.
    /// </summary>
    public static Piece PanRail(Joiner j)
    {
        var ((left, right), y, s, copper, iron) = (j.Entry.Range("x"), j.Entry.Number("y"), j.Paper(), Stuff.Copper, Stuff.Iron);
        // Mirroring swaps the ends: the room's right gives x0, which stays the smaller as long as
        // left is less than right.
        var (x0, x1) = (View.Width - right, View.Width - left);
        // The keys are the words an entry may use; they also feed the hint when a word is unknown,
        // so a new utensil needs only its method and a line here.
        var utensils = new Dictionary<string, Action> { ["pan"] = Pan, ["pot"] = Pot, ["ladle"] = Ladle, ["herbs"] = Herbs };
        foreach (var x in (float[])[x0 + 22, x1 - 22])
        {
            // Both strokes begin or end at -10, above the upper edge, so that no gap shows there.
            // The broken, wider one over the thin dark one reads as links.
            s.Stroke(new(x, -10), new(x, y), iron[4], 3);
            s.Stroke(Sketch.Line(new(x, y), new(x, -10)), iron[2], 6.5f, 1, [6, 11]);
        }
        s.Shadow(Sketch.Rect(x0 + 8, y + 14, x1 - x0, 8), 0.35f, 5);
        s.Path(Sketch.Rect(x0, y - 4, x1 - x0, 9, 4), s.Down(y - 4, y + 5, (0, iron[0]), (0.4f, iron[2]), (1, iron[4])));
        foreach (var x in (float[])[x0, x1]) s.Knob(x, y, 8, 8, Stuff.Brass[0], Stuff.Brass[3], 2);
        foreach (var hook in j.Entry.List("hooks"))
        {
            var (x, word) = (View.Width - hook.Number("x"), hook.Text("is"));
            // An unknown word stops the build of the piece here, before anything is drawn for that
            // hook.
            var draw = utensils.GetValueOrDefault(word) ?? throw hook.Wrong("is", $"no {word} hangs on a rail{Engine.Nearest.Hint(word, utensils.Keys)}");
            // The utensil's own (0, 0) comes to lie 12 below the rail, and it turns and grows
            // around that point; the methods below therefore draw downward from zero.
            s.From(x, y + 12, draw, s.Chance.Between(-3, 3), hook.Number("size", 1));
            // Drawn after the utensil so that the hook passes over it. It arches over the rail and
            // ends at y + 14, just below the utensil's origin, and does not grow with size.
            s.Stroke($"M{x - 4} {y - 3}q4 -7 7 0v14q-1 7 -7 3", iron[1], 2.4f);
            hook.End();
        }
        return new() { Back = s.Finish(), Shows = ["Pan", "Pot", "Spoon"], Spots = { [""] = new(Resting.Wall), ["top"] = new(Resting.Stand, y - 3), ["below"] = new(Resting.Hang) } };

        void Handle(float length)
        {
            // The grip narrows from 12 to 7 units towards length, where the vessel drawn
            // afterwards has to cover its open end.
            s.Path($"M-6 4a6 7 0 0 1 12 0L3.5 {length}h-7Z", s.Across(-6, 6, (0, Stuff.Brass[0]), (0.45f, Stuff.Brass[2]), (1, Stuff.Brass[3])));
            s.Ellipse(0, 5, 2.4f, 3.4f, s.Shade);
        }
        void Pan()
        {
            s.Ellipse(9, 96, 40, 42, s.Shade, 0.45f, 7);
            // The pan's disc begins at 84 - 40 = 44, so it hides the last 8 units of the handle;
            // the rivets must come after both.
            Handle(52);
            s.Ellipse(0, 84, 40, 40, s.Linear(new(-30, 54), new(30, 114), (0, copper[0]), (0.4f, copper[2]), (1, copper[4])));
            s.Ellipse(0, 84, 33, 33, s.Linear(new(-26, 60), new(26, 108), (0, "#e8783c"), (0.28f, "#ffd0a0"), (0.45f, "#f08c4c"), (0.75f, "#b04c34"), (1, "#e07c44")));
            foreach (var r in (float[])[12, 20, 27]) s.Ring(0, 84, r, copper[0], 0.8f, 0.3f);
            s.Stroke("M-35 74A36 36 0 0 1 -12 50", "#fff4e0", 2.4f, 0.85f);
            foreach (var x in (float[])[-5, 5]) s.Knob(x, 48, 2, 2, Stuff.Brass[0], Stuff.Brass[3], 0.5f);
        }
        void Pot()
        {
            s.Shadow(Sketch.Rect(-24, 44, 68, 56, 14), 0.45f, 7);
            s.Stroke("M-31 40Q-30 2 0 2Q30 2 31 40", Stuff.Brass[2], 3.5f);
            s.Path("M-33 36H33Q42 86 18 88H-18Q-42 86 -33 36Z", Polished(s, -37, 37));
            // Dents in three rows of six, the middle row pushed 3 aside: i = 7 lands at x = -25 +
            // 10 + 3 = -12 and y = 52 + 11 = 63.
            for (var i = 0; i < 18; i++) s.Ellipse(-25 + i % 6 * 10 + i / 6 % 2 * 3, 52 + i / 6 * 11, 3, 2.4f, copper[0], 0.22f);
            s.Ellipse(0, 36, 36, 6, s.Across(-36, 36, (0, copper[0]), (1, copper[2])));
            s.Ellipse(0, 36, 31, 3.6f, copper[4]);
        }
        void Ladle()
        {
            s.Ellipse(8, 106, 17, 14, s.Shade, 0.45f, 5);
            Handle(88);
            s.Path("M-18 88a18 20 0 0 0 36 0Z", Polished(s, -18, 18));
            s.Ellipse(0, 88, 18, 5, s.Across(-18, 18, (0, copper[4]), (1, copper[1])));
        }
        void Herbs()
        {
            s.Ellipse(8, 66, 22, 32, s.Shade, 0.4f, 7);
            // Since 7 and 11 share no factor, i * 7 % 11 meets each number from 0 to 10 once. The
            // stems thus fan from -21 to 21 degrees, but out of order, so that they overlap like a
            // loose bunch.
            for (var i = 0; i < 11; i++)
                s.From(0, 16, () =>
                {
                    var length = s.Chance.Between(50, 76);
                    s.Stroke(new(0, -13), new(0, length), "#5c7c58", 1.6f);
                    // Leaves climb down the stem in steps of 6; those in the last 20 units are
                    // mixed with violet and pass for blossom.
                    for (var at = 22f; at < length + 4; at += 6)
                        s.Ellipse(s.Chance.Between(-4, 4), at, 3, 5.5f, ((Hue)"#487060").Mix(at > length - 20 ? "#c098f0" : "#a8c880", s.Chance.Between(0.3f, 1)));
                }, (i * 7 % 11 - 5) * 4.2f);
            // The binding comes last and lies around y = 16, the point on which the stems turn and
            // where they all cross.
            s.Stroke("M-4 14h8M-4 18h8", Stuff.Red[1], 3);
        }
    }

    /// <summary>Copper that is round from its left to its right edge.</summary>
    static Ink Polished(Sketch s, float from, float to) =>
        s.Across(from, to, (0, "#c8603c"), (0.22f, "#ffd8ac"), (0.4f, "#f08c4c"), (0.8f, "#94402f"), (1, "#c8683f"));

    /// <summary>A lamp with a copper shade that hangs from the ceiling. at: the middle of its rim.</summary>
    public static Piece Pendant(Joiner j)
    {
        var ((x, y), size, s) = (j.Entry.Range("at"), j.Entry.Number("size", 1), j.Paper());
        // The cord stops at 40 times size above the rim, inside the cap that reaches from 50 to 32
        // and is painted over its end.
        s.Stroke(new(View.Width - x, -10), new(View.Width - x, y - 40 * size), Stuff.Iron[4], 3);
        s.From(View.Width - x, y, () =>
        {
            s.Path(Sketch.Rect(-8, -50, 16, 18, 4), s.Across(-8, 8, (0, Stuff.Brass[0]), (1, Stuff.Brass[3])));
            s.Path("M-46 0Q-40 -36 0 -38Q40 -36 46 0Z", Polished(s, -46, 46));
            s.Ellipse(0, 0, 46, 8, s.Radial(0, 0, 46, (0, "#fffbe0"), (1, "#ffb858")));
            s.Ellipse(0, 4, 11, 11, "#fffef0");
        }, scale: size);
        // Glows take x as the entry gives it, not mirrored as in the drawing. They spread with
        // size and sink with it too, except the small one, which stays 6 below the rim.
        return new()
        {
            Back = s.Finish(), Shows = ["Lamp"],
            Glows = { new(x, y + 130 * size, 340 * size, "#ffc060", 0.9f, Soft: true), new(x, y + 70 * size, 260 * size, "#ffa850", 0.3f), new(x, y + 6, 70 * size, "#fff0b0", 0.7f) },
        };
    }

    /// <summary>A board on two brackets, in units of the room.</summary>
    public static Piece Ledge(Joiner j)
    {
        var ((left, right), y, wood, s) = (j.Entry.Range("x"), j.Entry.Number("y"), j.Wood(Stuff.Honey), j.Paper());
        var (x0, x1) = (View.Width - right, View.Width - left);
        s.Shadow(Sketch.Rect(x0 + 6, y + 8, x1 - x0, 20, 6), 0.55f, 6);
        // A bracket is 10 wide, so 26 on the right leaves the same 16 as on the left. The board is
        // drawn after them and covers their tops.
        foreach (var x in (float[])[x0 + 16, x1 - 26])
            s.Path($"M{x} {y}h10v30q-5 10 -10 0Z", s.Across(x, x + 10, (0, wood[1]), (1, wood[4])));
        s.Path(Sketch.Rect(x0, y - 1, x1 - x0, 12, 4), s.Down(y, y + 11, (0, wood[0]), (0.3f, wood[1]), (1, wood[3])));
        return new() { Back = s.Finish(), Spots = { ["top"] = new(Resting.Stand, y), ["below"] = new(Resting.Hang) } };
    }

    /// <summary>A table on stout legs, with a board between them. slab: what its top is made of.</summary>
    public static Piece WorkTable(Joiner j)
    {
        // Low is the height of the lower board's top; Slab and Apron are measured down from the
        // table's top, so the apron shows 20 - 7 = 13 units.
        const float Low = 20, Leg = 11, Slab = 7, Apron = 20;
        var ((x0, x1), (z0, z1), height, wood, slab) = (j.Width, j.Depth, j.Entry.Number("top"), j.Wood(Stuff.Oak), j.Wood("slab", Stuff.Honey));
        var (back, front) = (j.Paper(), j.Paper());
        back.Shadow(Sketch.Polygon(10, back.At(x0 - 6, 0, z1), back.At(x1 + 14, 0, z1), back.At(x1 + 30, 0, z0 - 22), back.At(x0, 0, z0 - 18)), 0.7f, 10);
        // The far legs and the lower board go on the back sheet, the near legs, apron and slab on
        // the front one. What is put under the table can so stand between them.
        Legs(back, z1 - Leg);
        back.Box(x0 + 4, x1 - 4, Low - 5, Low, z0 + 2, z1, Stuff.Oak, radius: 3, topBoards: 4);
        // Darkens the lower board towards the back, where the top keeps the light away.
        back.Path(Sketch.Polygon(0, back.At(x0 + 4, Low, z1), back.At(x1 - 4, Low, z1), back.At(x1 - 4, Low, z0 + 2), back.At(x0 + 4, Low, z0 + 2)),
            back.Down(back.At(0, Low, z1).Y, back.At(0, Low, z0).Y, (0, back.Shade.At(0.85f)), (1, back.Shade.At(0.15f))));
        Legs(front, z0);
        front.Box(x0, x1, height - Apron, height - Slab, z0, z1, wood, radius: 3, top: false);
        var (a, c) = (front.At(x0, height - Slab, z0), front.At(x1, height - Apron, z0));
        // The shadow of the slab on the apron; the slab itself follows last, because it juts out
        // over apron, knobs and legs.
        front.ShadeBelow(a.X, a.Y, c.X - a.X, 14, 0.6f);
        for (var i = 0; i < 3; i++) front.Knob(a.X + (c.X - a.X) * (i + 0.5f) / 3, c.Y - 11, 6, 6, Stuff.Brass[0], Stuff.Brass[3], 1.5f);
        front.Box(x0 - 7, x1 + 7, height - Slab, height, z0 - 6, z1, slab, boards: 1, topBoards: 5);
        return new()
        {
            Back = back.Finish(), Front = front.Finish(), Distance = z0, Shows = ["Table"],
            Spots =
            {
                ["top"] = new(Resting.Stand, j.Standing(height, z0, z1)), ["lie"] = new(Resting.Lie), ["front"] = new(Resting.Wall),
                ["under"] = new(Resting.Stand, j.View.At(0, Low, z0 + 12).Y, true),
            },
        };

        void Legs(Sketch s, float z)
        {
            foreach (var x in (float[])[x0, x1 - Leg]) s.Box(x, x + Leg, 0, height - Slab, z, z + Leg, wood, top: false);
        }
    }

    /// <summary>Jars of preserves under cloths, around a middle.</summary>
    public static Piece Preserves(Joiner j)
    {
        Stuff[] fruits = [Stuff.Red, Stuff.Brass, Stuff.Plum, Stuff.Copper];
        var (count, height, s) = (j.Entry.Number("count"), j.Entry.Number("height"), j.Paper());
        // Picks the first fruit by chance; the others follow in turn, so four jars in a row never
        // hold the same fruit twice.
        var first = (int)(s.Chance.Next() * 4);
        for (var i = 0; i < count; i++)
        {
            var (fruit, cloth) = (fruits[(first + i) % 4], i % 2 == 0 ? Stuff.Red : Stuff.Blue);
            // Centres the row on At: four jars sit at -1.5, -0.5, 0.5 and 1.5 steps. A jar is
            // drawn 50 high, hence the scale: for height 60 it becomes 52.8 to 60 tall.
            s.From(View.Width - j.At.X + (i - (count - 1) / 2) * height * 0.72f, j.At.Y, () =>
            {
                s.Ellipse(4, -1, 21, 4, s.Shade, 0.6f, 2.5f);
                s.Path(Sketch.Rect(-17, -42, 34, 42, 9), s.Across(-17, 17, (0, fruit[1]), (0.4f, fruit[2]), (1, fruit[4])));
                s.Ellipse(1, -17, 10, 8, Stuff.Cream[1]);
                s.Ellipse(1, -17, 3.6f, 3.6f, fruit[2]);
                s.Stroke(new(-13, -30), new(-13, -9), "#ffffff", 2.4f, 0.5f);
                const string Cover = "M-14 -50H14L15 -43L20 -34Q13 -37 9 -33Q0 -38 -8 -33Q-13 -37 -20 -34L-15 -43Z";
                s.Path(Cover, s.Across(-20, 20, (0, Stuff.Cream[0]), (1, Stuff.Cream[2])));
                // The checks are drawn beyond the cloth on purpose and cut off by its outline,
                // which is why the shape is kept as one constant for both.
                s.Inside(Cover, () => s.Stroke("M-11 -52v20M0 -52v20M11 -52v20M-20 -47h40M-20 -37h40", cloth[1], 4.5f, 0.55f));
                s.Stroke(new(-15, -42), new(15, -42), Stuff.Oak[3], 1.6f);
            }, scale: height / 50 * s.Chance.Between(0.88f, 1));
        }
        return new() { Back = s.Finish(), Shows = ["Jar"] };
    }
}
