/*
 * Draws desk goods and a few larger pieces as vector drawings at the place an entry names. Stamps,
 * Inks, Twine and Pigeons hand Row a label, a spacing and a routine for one item, and Row sets out
 * the copies; the other methods do their own layout. A method reads its numbers from the Joiner's
 * entry, draws on sheets from j.Paper(), and calls Finish on them for the Piece. Quills and
 * Footbridge use two sheets, Back and Front, to leave room between them for what is put in or on
 * the piece.
 */
using System.Numerics;

namespace ContentBuilder;

/// <summary>What clerks keep on their desks, always several of a kind. All of it is put down like things; size: how large one is.</summary>
public static class Stationery
{
    /// <summary>
    /// Callers pick from these by a remainder with a literal divisor, so length and order both
    /// matter. Stamps, Inks and Quills use % 5, Capsules % 4, which leaves out Honey, and Parcels %
    /// 3, which leaves Teal, Red and Plum. A sixth colour would go unused until those divisors
    /// change, and a shorter list would be read past its end.
    /// </summary>
    static readonly Stuff[] colours = [Stuff.Teal, Stuff.Red, Stuff.Plum, Stuff.Blue, Stuff.Honey];

    /// <summary>Draws some of a kind side by side, the outer ones first. apart: how far, in their own width.</summary>
    public static Piece Row(Joiner j, string shows, float apart, Action<Sketch, int> draw, float lean = 4)
    {
        // A fraction in count is cut off by the cast. A count of zero gives a piece with nothing
        // drawn that still names what it shows.
        var (count, size, s) = ((int)j.Entry.Number("count"), j.Entry.Number("size"), j.Paper());
        // The index in the middle of the row, which falls between two items when count is even: 2
        // for five items, 1.5 for four. Offsets from it keep the row centred on the entry's place.
        var middle = (count - 1) / 2f;
        // Later items cover earlier ones, so going inwards puts the middle one in front. The sort
        // is stable, so of two equally far out the left one comes first: five items are drawn as
        // 0, 4, 1, 3, 2.
        foreach (var i in Enumerable.Range(0, count).OrderByDescending(i => MathF.Abs(i - middle)))
            s.From(View.Width - j.At.X + (i - middle) * size * apart, j.At.Y + s.Chance.Between(-0.06f, 0.06f) * size, () =>
            {
                // The shadow is drawn inside From, so it moves, leans and scales with its item,
                // and before draw, so it lies beneath it. Routines handed to Row therefore stand
                // their item on y = 0, in units of which 100 make up size.
                s.Ellipse(8, -1, 44, 8, s.Shade, 0.55f, 4);
                draw(s, i);
            }, s.Chance.Between(-lean, lean), size / 100 * s.Chance.Between(0.92f, 1.06f));
        return new() { Back = s.Finish(), Shows = [shows] };
    }

    /// <summary>Rubber stamps with turned handles.</summary>
    public static Piece Stamps(Joiner j) => Row(j, "Stamp", 0.52f, (s, i) =>
    {
        // Two woods against five rubbers: a pairing comes back only after ten stamps.
        var (wood, rubber) = (i % 2 == 0 ? Stuff.Oak : Stuff.Honey, colours[i % 5]);
        // The parts go from the foot up, each lapping a little over the one before so that no gap
        // shows: the block reaches down to -12 over rubber that starts at -14, and the knob's
        // lower edge at -51 covers the handle's end at -55.
        s.Path(Sketch.Rect(-27, -14, 54, 14, 3), s.Across(-27, 27, (0, rubber[1]), (1, rubber[3])));
        s.Path(Sketch.Rect(-24, -26, 48, 14, 4), s.Across(-24, 24, (0, wood[0]), (0.4f, wood[1]), (1, wood[3])));
        s.Path("M-10 -25Q-4 -40 -9 -55H9Q4 -40 10 -25Z", s.Across(-10, 10, (0, wood[1]), (0.4f, wood[2]), (1, wood[4])));
        s.Knob(0, -72, 21, 21, wood[0], wood[3], 6);
        s.Ellipse(-8, -80, 5, 3.5f, "#ffffff", 0.6f, 1);
    });

    /// <summary>Bottles of ink.</summary>
    public static Piece Inks(Joiner j) => Row(j, "Bottle", 0.62f, (s, i) =>
    {
        // Steps of two through five colours meet them all before one repeats: Blue, Teal, Plum,
        // Honey, Red for i from 0 to 4.
        var ink = colours[(i * 2 + 3) % 5];
        const string Glass = "M-14 -70H14V-56Q34 -50 34 -34V-8Q34 0 24 0H-24Q-34 0 -34 -8V-34Q-34 -50 -14 -56Z";
        s.Path(Glass, s.Across(-34, 34, (0, ink[0]), (0.3f, ink[1]), (0.7f, ink[2]), (1, ink[4])));
        s.Path(Sketch.Rect(-22, -38, 44, 24, 3), Stuff.Cream[0], 0.95f);
        s.Stroke("M-14 -30H12M-14 -22H6", ink[3], 2.4f, 0.8f);
        s.Stroke("M-27 -42V-10", "#ffffff", 4, 0.6f);
        // The cork ends at -66, four units below the top of the neck at -70, and so looks pushed
        // in.
        s.Path(Sketch.Rect(-12, -86, 24, 20, 4), s.Across(-12, 12, (0, Stuff.Honey[0]), (1, Stuff.Honey[3])));
    }, 2);

    /// <summary>Balls of string.</summary>
    public static Piece Twine(Joiner j) => Row(j, "String", 0.78f, (s, i) =>
    {
        // The second of every three balls is pale, which is the middle one in a row of three.
        Stuff cord = i % 3 == 1 ? Stuff.Cream : Stuff.Honey;
        s.Ellipse(0, -38, 42, 39, s.Radial(-12, -52, 58, (0, cord[0]), (0.5f, cord[1]), (1, cord[3])));
        // This outline is the ellipse of the line above, 42 by 39 around (0, -38), written as a
        // path. The strands start and end outside it and are cut off at the edge, so the two
        // shapes must be changed together.
        s.Inside("M-42 -38a42 39 0 1 0 84 0a42 39 0 1 0 -84 0Z", () =>
        {
            // Thirteen dark strands run across, then seven lighter ones run down over them, which
            // makes the winding look crossed.
            for (var n = -6; n < 7; n++) s.Stroke($"M-50 {n * 7 - 30}Q0 {n * 7 - 62} 50 {n * 7 - 44}", cord[3], 1.8f, 0.6f);
            for (var n = -3; n < 4; n++) s.Stroke($"M{n * 8 - 26} -84Q{n * 8 + 22} -40 {n * 8 - 14} 4", cord[0], 2.2f, 0.75f);
        });
    }, 24);

    /// <summary>Parcels on one another.</summary>
    public static Piece Parcels(Joiner j)
    {
        // y is the foot of the next parcel and climbs as the pile grows.
        var (count, size, y, s) = ((int)j.Entry.Number("count"), j.Entry.Number("size"), j.At.Y, j.Paper());
        var (paper, x) = (new Stuff("#f6cf98", "#dba467", "#b97c4a", "#87523c", "#523038"), View.Width - j.At.X);
        s.Ellipse(x + size * 0.08f, y - 2, size * 0.6f, size * 0.08f, s.Shade, 0.65f, 4);
        // From the bottom up, so that a parcel covers the shadow and upper edge of the one below.
        for (var i = 0; i < count; i++)
        {
            // Adding count lets piles of different heights begin with different string: three
            // parcels start with Teal, four with Red.
            var (w, h, string_) = (size * s.Chance.Between(0.72f, 1), size * s.Chance.Between(0.34f, 0.5f), colours[(i + count) % 3]);
            // No scale is passed here, unlike in Row, so what lies inside is measured in parts of
            // w, h and size.
            s.From(x + s.Chance.Between(-0.08f, 0.08f) * size, y, () =>
            {
                var face = Sketch.Rect(-w / 2, -h, w, h, 4);
                s.Shadow(face, 0.35f, 3, new(3, 2));
                s.Path(face, s.Linear(new(-w / 2, -h), new(w * 0.3f, h * 0.3f), (0, paper[0].Mix(paper[1], 0.5f)), (0.5f, paper[1]), (1, paper[2])));
                // Dark string first, then a thinner bright one moved by one unit, so that a dark
                // edge stays along it.
                s.Stroke($"M{-w * 0.2f} {-h}V0M{-w / 2} {-h * 0.42f}H{w / 2}", string_[3], size * 0.035f);
                s.Stroke($"M{-w * 0.2f - 1} {-h}V0M{-w / 2} {-h * 0.42f - 1}H{w / 2}", string_[1], size * 0.02f);
                // The bow sits where the strings cross. Each q leaves the knot and its t mirrors
                // the bend to come back, which closes one loop on the left and one on the right.
                s.Stroke($"M{-w * 0.2f} {-h * 0.42f}q{-size * 0.12f} {-size * 0.13f} {-size * 0.13f} 0t{size * 0.13f} 0q{size * 0.12f} {-size * 0.13f} {size * 0.13f} 0t{-size * 0.13f} 0", string_[1], size * 0.022f);
                // The label keeps clear of the string: it begins right of the upright one at -0.2w
                // and ends at -0.52h, above the level one at -0.42h.
                s.Path(Sketch.Rect(w * 0.06f, -h * 0.86f, w * 0.34f, h * 0.34f, 1.5f), Stuff.Cream[0]);
                s.Stroke($"M{w * 0.1f} {-h * 0.74f}h{w * 0.22f}M{w * 0.1f} {-h * 0.63f}h{w * 0.16f}", paper[4], 1.4f, 0.7f);
            }, s.Chance.Between(-2.5f, 2.5f));
            // The next parcel sinks one unit into this one, so that no light shows between them.
            // With y at 300 and heights of 40 and 50, y goes to 261 and then 212, while the pile's
            // upper edge is at 211; the "top" spot at y + 2 is thus just inside the last parcel.
            y -= h - 1;
        }
        return new() { Back = s.Finish(), Shows = ["Box", "Parcel"], Spots = { ["top"] = new(Resting.Stand, y + 2) } };
    }

    /// <summary>Pigeons that have moved into the pigeonholes.</summary>
    public static Piece Pigeons(Joiner j) => Row(j, "Pigeon", 0.66f, (s, i) =>
    {
        Stuff coat = i % 3 == 1 ? new("#fff4e6", "#e4cfc4", "#bfa2a8", "#8a7088", "#5a4868") : new("#cfd4ea", "#9aa2c4", "#747a9e", "#52547a", "#35345a");
        // A second From, so that only the bird is mirrored and not the shadow Row has drawn. Even
        // birds look right and odd ones left, so a pair faces each other.
        s.From(0, 0, () =>
        {
            // Painted from back to front: tail, body, sheen of the neck, wing, feathers, beak and
            // eye.
            s.Path("M-34 -18Q-64 -12 -62 -2Q-40 2 -22 -8Z", coat[3]);
            s.Path("M-38 -26C-34 -54 -2 -48 8 -70C12 -92 44 -90 42 -64C44 -30 34 0 2 0C-22 0 -38 -8 -38 -26Z", s.Radial(-6, -48, 62, (0, coat[0]), (0.5f, coat[1]), (1, coat[3])));
            s.Path("M14 -56Q28 -46 42 -54Q42 -40 36 -30Q20 -32 12 -44Z", Stuff.Teal[1], 0.75f, 1);
            s.Path("M-36 -24Q-20 -46 6 -36Q10 -16 -14 -10Q-30 -8 -36 -24Z", coat[2]);
            s.Stroke("M-30 -18Q-12 -12 2 -24M-28 -26Q-14 -22 0 -32", coat[4], 2.6f, 0.6f);
            s.Path("M41 -70L56 -63L41 -59Z", Stuff.Honey[1]);
            s.Stroke("M24 -70Q29 -65 34 -70", "#2a1a3c", 2.8f);
        }, across: i % 2 == 0 ? 1 : -1);
    }, 0);

    /// <summary>A jar of quills.</summary>
    public static Piece Quills(Joiner j)
    {
        var (count, size, s) = ((int)j.Entry.Number("count"), j.Entry.Number("size"), j.Paper());
        // The pot gets its own sheet, so that something put among the quills can come between them
        // and the pot.
        var front = j.Paper();
        s.From(View.Width - j.At.X, j.At.Y, () =>
        {
            s.Ellipse(8, -1, 36, 7, s.Shade, 0.6f, 4);
            for (var i = 0; i < count; i++)
            {
                var plume = colours[i % 5];
                // The quills turn about one point 20 above the foot, which the pot hides. They
                // spread evenly from -34 to 34: five stand at -34, -17, 0, 17 and 34. A single
                // quill is handled apart, as count - 1 would make the division 0 / 0.
                s.From(0, -20, () =>
                {
                    s.Path("M0 -18Q-17 -60 -3 -104Q4 -110 6 -102Q18 -60 2 -18Z", s.Across(-14, 14, (0, Stuff.Cream[0]), (0.5f, plume[0]), (1, plume[2])));
                    s.Stroke("M0 0Q4 -50 2 -98", plume[3], 1.8f);
                    s.Stroke("M-7 -50l6 5M-9 -66l8 6M11 -56l-7 6M11 -76l-7 6", plume[3], 1.2f, 0.6f);
                }, count == 1 ? 0 : (i * 2f / (count - 1) - 1) * 34);
            }
        }, scale: size / 100);
        // Place and scale must match those of the back sheet, or the pot comes away from its
        // quills and shadow.
        front.From(View.Width - j.At.X, j.At.Y, () =>
        {
            front.Path("M-24 -42Q0 -36 24 -42Q28 -14 20 0Q0 4 -20 0Q-28 -14 -24 -42Z", front.Across(-24, 24, (0, Stuff.Teal[0]), (0.35f, Stuff.Teal[1]), (1, Stuff.Teal[3])));
            front.Stroke("M-25 -24Q0 -18 25 -24", Stuff.Cream[0], 4, 0.9f);
        }, scale: size / 100);
        return new() { Back = s.Finish(), Front = front.Finish(), Shows = ["Feather", "Quill"], Spots = { ["in"] = new(Resting.Stand, j.At.Y - size * 0.3f, true) } };
    }

    /// <summary>Brass capsules for the tube post, which lie on one another like logs.</summary>
    public static Piece Capsules(Joiner j)
    {
        var (count, size, s, brass) = ((int)j.Entry.Number("count"), j.Entry.Number("size"), j.Paper(), Stuff.Brass);
        s.Ellipse(View.Width - j.At.X + 4, j.At.Y, count * size * 0.3f, 6, s.Shade, 0.6f, 4);
        // count is the length of the lowest row, not the total: 3 gives 3 + 2 + 1 = 6 capsules.
        // The ends are half of size across, so steps of 0.5 make neighbours touch, and 0.25 rests
        // the lowest row on the ground. A row is one shorter and centred, so it sits over the
        // gaps, and a rise of 0.43, about 0.5 times the sine of 60 degrees, lets the circles
        // touch.
        for (var (row, left) = (0, count); left > 0; row++, left--)
            for (var i = 0; i < left; i++)
                s.From(View.Width - j.At.X + (i - (left - 1) / 2f) * size * 0.5f, j.At.Y - size * (0.25f + row * 0.43f), () =>
                {
                    // The body behind the end. The disc of radius 25 covers most of it, and its
                    // upper corners, about 29 from the centre, stay in sight.
                    s.Path("M-25 0L-19 -22H19L25 0Z", brass[3]);
                    s.Knob(0, 0, 25, 25, brass[1], brass[3], 7);
                    // Neighbours in a row differ, and a capsule shares its colour with the one
                    // below it to the right.
                    s.Ring(0, 0, 19, colours[(row + i) % 4][2], 6);
                    s.Knob(0, 0, 12, 12, Stuff.Cream[0], Stuff.Cream[2], 3);
                }, scale: size / 100);
        return new() { Back = s.Finish(), Shows = ["Capsule"] };
    }

    /// <summary>Postcards pegged to a line. from: x, y, x, y and how far it sags. size: the width of a card.</summary>
    public static Piece Postcards(Joiner j)
    {
        var (n, count, size, s) = (j.Entry.Numbers("from", 5), (int)j.Entry.Number("count"), j.Entry.Number("size"), j.Paper());
        (Hue, Hue, Hue)[] views = [("#8fd0e0", "#4f9c84", "#ffe28a"), ("#ffc08a", "#b85a6c", "#fff0c0"), ("#b8a4e0", "#4a5c9c", "#fff6d8"), ("#f8e2a8", "#7fae6c", "#e8705a"), ("#a8e0d0", "#3f7f9c", "#ffffff")];
        s.Stroke(Sketch.Line(Enumerable.Range(0, 33).Select(i => Sketch.Sagging(n, i / 32f))), "#4a2c34", 2.4f);
        for (var i = 0; i < count; i++)
        {
            // The half puts cards in the middle of equal stretches, clear of the line's ends: four
            // hang at 0.125, 0.375, 0.625 and 0.875. The line's first x chooses the view to begin
            // with, so two lines can start differently.
            var (p, (sky, land, sun)) = (Sketch.Sagging(n, (i + 0.5f) / count), views[(i + (int)n[0]) % views.Length]);
            s.From(p.X, p.Y, () =>
            {
                // Every third card stands upright. The halves below are whole-number divisions,
                // exact because both widths are even.
                var (w, h) = i % 3 == 2 ? (72, 100) : (100, 70);
                var card = Sketch.Rect(-w / 2, 4, w, h, 3);
                s.Shadow(card, 0.4f, 5, new(7, 9));
                s.Path(card, Stuff.Cream[0]);
                // Sky and hill are drawn larger than the picture and cut here, six units inside
                // the card, which leaves its pale border.
                s.Inside(Sketch.Rect(-w / 2 + 6, 10, w - 12, h - 12), () =>
                {
                    s.Path(card, s.Down(10, h, (0, sky), (1, sun)));
                    s.Ellipse(w * 0.2f, h * 0.42f, 10, 10, sun);
                    s.Path($"M{-w} {h * 0.75f}Q{-w * 0.3f} {h * 0.35f} 0 {h * 0.72f}Q{w * 0.3f} {h * 0.5f} {w} {h * 0.8f}V{h + 20}H{-w}Z", land);
                });
                // The pegs come last and reach from -7 to 16, over both the line at 0 and the
                // card's edge at 4.
                foreach (var x in (float[])[-w * 0.3f, w * 0.3f]) s.Path(Sketch.Rect(x - 4, -7, 8, 23, 2), s.Across(x - 4, x + 4, (0, Stuff.Honey[0]), (1, Stuff.Honey[3])));
            }, s.Chance.Between(-5, 5), size / 100);
        }
        return new() { Back = s.Finish(), Shows = ["Postcard"], Spots = { [""] = new(Resting.Wall), ["below"] = new(Resting.Hang) } };
    }

    /// <summary>A footbridge of planks on ropes, high up. from: x, y, x, y and how far it sags.</summary>
    public static Piece Footbridge(Joiner j)
    {
        var (n, wood, back, s) = (j.Entry.Numbers("from", 5), j.Wood(Stuff.Oak), j.Paper(), j.Paper());
        const float Rail = 62;
        // One plank for each full 17 units between the ends: 340 gives 20. They are drawn 15.2
        // wide, which leaves narrow gaps.
        var planks = (int)(MathF.Abs(n[2] - n[0]) / 17);
        // The far rope goes on the back sheet before the planks, whose tops then cover the feet of
        // its uprights.
        Rope(back, -Rail - 8, -10);
        s.Stroke(Line(15), wood[4], 9);
        for (var i = 0; i < planks; i++)
        {
            var p = Sketch.Sagging(n, (i + 0.5f) / planks);
            // A plank is split between the sheets: its top lies behind whoever crosses and its
            // front edge before them. The two overlap by one unit, so no seam shows.
            back.Path(Sketch.Rect(p.X - 7.6f, p.Y - 11, 15.2f, 14, 2), back.Down(p.Y - 11, p.Y + 3, (0, wood[2]), (1, wood[1])));
            s.Path(Sketch.Rect(p.X - 7.6f, p.Y + 2, 15.2f, s.Chance.Between(12, 17), 2), s.Down(p.Y + 2, p.Y + 17, (0, wood[0]), (0.4f, wood[2]), (1, wood[3])));
        }
        // The near rope is drawn after the plank fronts, so its uprights cross over them.
        Rope(s, -Rail, 4);
        foreach (var end in (Vector2[])[Sketch.Sagging(n, 0), Sketch.Sagging(n, 1)])
            foreach (var height in (float[])[-Rail, 8])
            {
                s.Ring(end.X, end.Y + height, 8, Stuff.Iron[4], 6);
                s.Ring(end.X - 0.7f, end.Y + height - 0.7f, 8, Stuff.Iron[0], 2.6f);
            }
        return new() { Back = back.Finish(), Front = s.Finish(), Shows = ["Bridge"], Spots = { ["on"] = new(Resting.Stand, null, true), [""] = new(Resting.Wall), ["below"] = new(Resting.Hang) } };

        string Line(float lower) => Sketch.Line(Enumerable.Range(0, 41).Select(i => Sketch.Sagging(n, i / 40f) + new Vector2(0, lower)));
        void Rope(Sketch on, float rail, float foot)
        {
            // An upright at every fifth plank, counted from the first end: 0, 5, 10, 15 and 20 on
            // a bridge of 20. The cast keeps the division from being cut to whole numbers.
            for (var i = 0; i <= planks; i += 5) on.Stroke(Sketch.Sagging(n, (float)i / planks) + new Vector2(0, rail), Sketch.Sagging(n, (float)i / planks) + new Vector2(0, foot), "#8a5438", 4.5f);
            on.Stroke(Line(rail), "#6a3c38", 6);
            // Light dashes over the darker stroke look like the twist of the rope.
            on.Stroke(Line(rail - 1), "#e8b880", 3.4f, 1, [5, 4]);
        }
    }
}
