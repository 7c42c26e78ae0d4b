/*
 * Draws rails, hangers and dummies, and the clothes they carry. Hanging and Form move the origin
 * to the neck and scale the paper so that a unit is a centimetre, then call Wear, which finds the
 * cut by name and runs it in the chosen cloth. The cuts are built from Cloth, Skirt and Bodice and
 * are symmetrical about x = 0 for the most part, with y growing downwards. Layers are painted from
 * the back to the front, so the order of calls within a cut matters.
 */
using System.Numerics;

namespace ContentBuilder;

/// <summary>A theatre's clothes, and what they hang on. Each cut is drawn in centimetres, from the neck down.</summary>
public static class Costumes
{
    /// <summary>
    /// The keys are the words that an entry may give as "cut". A new cut needs a line here and a
    /// method that draws from the neck at 0, 0.
    /// </summary>
    static readonly Dictionary<string, Action<Sketch, Stuff>> cuts = new()
    {
        ["gown"] = Gown, ["uniform"] = Uniform, ["cloak"] = Cloak, ["harlequin"] = Harlequin, ["tutu"] = Tutu,
    };
    static readonly string[] shows = ["Dress", "Coat"];

    /// <summary>A brass rail at a height: on wheels, or with chains: true, hung from the ceiling.</summary>
    public static Piece Rail(Joiner j)
    {
        // One paper serves the whole rail, and Tube shares s, brass and k with this method.
        var ((x0, x1), z, height, chains, s, brass) = (j.Width, j.Entry.Number("z"), j.Entry.Number("top"), j.Entry.Flag("chains"), j.Paper(), Stuff.Brass);
        var k = s.Scale(z);
        // A hung rail gets no shadow, wheels or posts, and no distance either.
        if (!chains) s.Shadow(Sketch.Polygon(20, s.At(x0, 0, z + 40), s.At(x1, 0, z + 40), s.At(x1 + 10, 0, z - 36), s.At(x0, 0, z - 36)), 0.6f, 12);
        foreach (var x in (float[])[x0, x1])
        {
            var end = s.At(x, height, z);
            // The chain starts at -10, above the upper edge of the paper, so that no end of it
            // shows there.
            if (chains) s.Stroke($"M{end.X} -10V{end.Y}", brass[2], 4.5f, 1, [4, 7]);
            else
            {
                foreach (var wheel in (Vector2[])[s.At(x, 4, z + 26), s.At(x, 4, z - 26)]) s.Knob(wheel.X, wheel.Y, 5 * k, 5 * k, Stuff.Iron[1], Stuff.Iron[4]);
                Tube(s.At(x, 10, z + 26), s.At(x, 10, z - 26));
                Tube(s.At(x, 10, z), end);
            }
        }
        Tube(s.At(x0 - 6, height, z), s.At(x1 + 6, height, z));
        foreach (var end in (Vector2[])[s.At(x0 - 8, height, z), s.At(x1 + 8, height, z)]) s.Knob(end.X, end.Y, 5.5f * k, 5.5f * k, brass[0], brass[3], 2);
        var y = j.View.At(0, height, z).Y;
        // "top" lies 2 k above the middle of a tube that is 5 k thick, so things stand just inside
        // its upper edge.
        return new() { Back = s.Finish(), Distance = chains ? null : z, Spots = { [""] = new(Resting.Hang, y), ["top"] = new(Resting.Stand, y - 2 * k) } };

        void Tube(Vector2 from, Vector2 to)
        {
            // Three strokes, each thinner and one unit further up and left, make the tube look
            // round. The widest must come first or it would hide the others.
            s.Stroke(from, to, brass[3], 5 * k);
            s.Stroke(from - Vector2.One, to - Vector2.One, brass[1], 3 * k);
            s.Stroke(from - Vector2.One * 2, to - Vector2.One * 2, brass[0], k);
        }
    }

    /// <summary>A hanger on a rail. Without a cut it waits for a picture. size: units for a centimetre.</summary>
    public static Piece Hanging(Joiner j)
    {
        var (size, s) = (j.Entry.Number("size"), j.Paper());
        // The neck lies 10 cm below the point where the piece hangs. The hook curves up to -13.25,
        // so it reaches over that point by about 3 cm.
        s.From(View.Width - j.At.X, j.At.Y + 10 * size, () =>
        {
            s.Stroke("M0 0V-6Q4 -8 3.5 -11Q0 -15.5 -3.5 -11", Stuff.Iron[0], 1.3f);
            s.Stroke("M-19 8Q-8 1 0 0Q8 1 19 8", Stuff.Honey[3], 4);
            s.Stroke("M-19 7.4Q-8 0.4 0 -0.6Q8 0.4 19 7.4", Stuff.Honey[1], 2.2f);
            // The cloth comes after the hanger and covers its arms, while the hook stays in sight.
            if (j.Entry.Has("cut")) Wear(j, s);
        }, scale: size);
        return new() { Back = s.Finish(), Shows = shows };
    }

    /// <summary>A dummy on three feet, which wears a cut.</summary>
    public static Piece Form(Joiner j)
    {
        // Height of the neck above the floor in centimetres. In the scaled drawing the floor is
        // therefore at y = Neck, where the shadow lies and the feet end.
        const float Neck = 165;
        var ((x, z), s, wood) = (j.Entry.Range("at"), j.Paper(), Stuff.Walnut);
        var (neck, k) = (s.At(-x, Neck, z), s.Scale(z));
        s.From(neck.X, neck.Y, () =>
        {
            s.Ellipse(5, Neck, 40, 10, s.Shade, 0.6f, 4);
            s.Stroke($"M0 40V{Neck + 5}M0 {Neck - 22}q-18 2 -24 21M0 {Neck - 22}q18 2 24 21", wood[3], 6);
            s.Stroke($"M-1 40V{Neck + 4}M-1 {Neck - 23}q-18 2 -24 21M-1 {Neck - 23}q18 2 24 21", wood[1], 2.5f);
            // The bust goes under the clothes, so it shows where a cut leaves the neck free.
            s.Bust();
            Wear(j, s);
        }, scale: k);
        return new() { Back = s.Finish(), Distance = z, Shows = shows, Spots = { ["top"] = new(Resting.Stand, neck.Y - 9 * k), [""] = new(Resting.Wall) } };
    }

    /// <summary>Neck and shoulders of a dummy.</summary>
    public static void Bust(this Sketch s)
    {
        var linen = Stuff.Cream;
        s.Path("M-5 -10H5Q5 0 19 5Q22 20 12 42H-12Q-22 20 -19 5Q-5 0 -5 -10Z", s.Across(-20, 20, (0, linen[1]), (0.3f, linen[0]), (1, linen[3])));
        s.Knob(0, -10, 6, 2.6f, Stuff.Honey[1], Stuff.Honey[4]);
        s.Knob(0, -15, 3.6f, 4, Stuff.Honey[0], Stuff.Honey[3]);
    }

    static void Wear(Joiner j, Sketch s)
    {
        var name = j.Entry.Text("cut");
        // An unknown name stops the build with an error on the entry that hints at the nearest
        // known cut.
        var cut = cuts.GetValueOrDefault(name) ?? throw j.Entry.Wrong("cut", $"there is no cut {name}{Engine.Nearest.Hint(name, cuts.Keys)}");
        cut(s, j.Wood("cloth", Stuff.Red));
    }

    /// <summary>A piece of cloth that is round towards the light and throws a shadow.</summary>
    public static void Cloth(this Sketch s, string shape, float half, Stuff cloth)
    {
        // The shape must be centred on x = 0, since the gradient runs from -half to half. Tone 1
        // sits at 28 percent, which is x = -7.9 for half = 18, so the light comes from the left.
        s.Shadow(shape, 0.5f, 2.2f, new(1.5f, 1.5f));
        s.Path(shape, s.Across(-half, half, (0, cloth[2]), (0.28f, cloth[1]), (0.65f, cloth[2]), (1, cloth[3].Mix(cloth[4], 0.4f))));
    }

    /// <summary>Folds that widen from one height to another; the widths are halves.</summary>
    /// <returns>Its hem.</returns>
    public static string Skirt(this Sketch s, float top, float narrow, float bottom, float wide, int folds, Stuff cloth, float depth = 0.7f)
    {
        // The outline goes down the left side, along the hem and up the right side, which keeps
        // the ring from crossing itself.
        s.Shadow(Sketch.Polygon(0, [.. Drapery.Steps(8).Select(v => On(0, v)), .. Drapery.Steps(20).Select(u => On(u, 1)), .. Drapery.Steps(8).Select(v => On(1, 1 - v))]), 0.55f, 2.6f, new(1.5f, 2));
        // Folds runs first, as an argument, and the shape it returns is then shaded from the waist
        // down to 40 percent of the height.
        s.Path(s.Folds(On, folds, cloth, depth), s.Down(top, bottom, (0, s.Shade.At(0.3f)), (0.4f, s.Shade.At(0))));
        // Ten steps for each fold are enough to keep the ripple of the hem. Callers stroke this
        // line to trim it.
        return Sketch.Line(Drapery.Steps(folds * 10).Select(u => On(u, 1)));

        // u runs across and v down. The power lets the cloth spread early: from 11 to 36 it is
        // already 21 wide at v = 0.25. The hem sags by 0.14 of wide in the middle and ripples by
        // 1.2, once for each fold, and both fade to nothing at the waist.
        Vector2 On(float u, float v) => new((u * 2 - 1) * (narrow + (wide - narrow) * MathF.Pow(v, 0.65f)),
            top + (bottom - top + float.SinPi(u) * wide * 0.14f + float.SinPi(u * folds * 2) * 1.2f) * v);
    }

    /// <summary>
    /// The sleeves come first, so the body covers their inner halves. The neckline is shared by the
    /// body and its trim, which keeps the two in line.
    /// </summary>
    public static void Bodice(this Sketch s, Stuff cloth, Stuff sleeves)
    {
        const string Neckline = "M-17 6Q-9 18 0 15Q9 18 17 6";
        foreach (var x in (float[])[-20, 20])
        {
            s.Ellipse(x + 1, 13.5f, 9, 10, s.Shade, 0.5f, 1.5f);
            s.Knob(x, 12, 8.5f, 9.5f, sleeves[x < 0 ? 0 : 1], sleeves[3], 2.5f);
            s.Stroke($"M{x - 2} 4q-4 8 0 16M{x + 2} 4q4 8 0 16", sleeves[3], 0.7f, 0.6f);
        }
        s.Cloth(Neckline + "Q19 24 11 42L0 50L-11 42Q-19 24 -17 6Z", 18, cloth);
        s.Stroke(Neckline + "M-11 42L0 50L11 42", Stuff.Brass[1], 1.7f);
        s.Stroke("M-5 19L4 25L-3.5 31L3 37L0 43L-3 37L3.5 31L-4 25L5 19", Stuff.Brass[0], 0.8f);
    }

    static void Gown(Sketch s, Stuff cloth)
    {
        // The underskirt begins at 100, where it is 28 wide and the skirt above it about 32, so
        // its upper edge stays hidden and just its hem shows.
        s.Skirt(100, 28, 130, 37, 9, Stuff.Cream, 0.5f);
        s.Stroke(s.Skirt(40, 11, 118, 36, 5, cloth), Stuff.Brass[1], 1.8f);
        s.Bodice(cloth, cloth);
    }

    static void Uniform(Sketch s, Stuff cloth)
    {
        var brass = Stuff.Brass;
        s.Cloth("M-15 52H15L14 122H3L0 74L-3 122H-14Z", 16, Stuff.Cream);
        s.Cloth("M-19 6Q-27 8 -27 30L-28 68H-18L-16 30H16L18 68H28L27 30Q27 8 19 6Z", 30, cloth);
        s.Cloth("M-6 -3H6L19 5L16 46L22 98Q10 86 7 58H-7Q-10 86 -22 98L-16 46L-19 5Z", 22, cloth);
        s.Stroke("M-27 64h8M19 64h8M-15 50H15M-5.5 -2H5.5", brass[1], 3);
        // Five rows, at 13, 20, 27, 34 and 41. They narrow with the waist, from a half width of
        // 10.3 to 6.7.
        for (var y = 13f; y < 46; y += 7)
        {
            var half = 12 - y * 0.13f;
            s.Stroke(new(-half, y), new(half, y), brass[1], 1.3f);
            foreach (var x in (float[])[-half, half]) s.Knob(x, y, 1.9f, 1.9f, brass[0], brass[2], 0.4f);
        }
        foreach (var x in (float[])[-20, 20])
        {
            // The fringe spreads a little downwards, and the knob painted after it hides its upper
            // ends.
            for (var i = -3; i <= 3; i++) s.Stroke(new(x + i * 1.8f, 6), new(x + i * 2.1f, 14), brass[2], 1.2f);
            s.Knob(x, 6, 7.5f, 3.2f, brass[0], brass[2]);
        }
    }

    static void Cloak(Sketch s, Stuff cloth)
    {
        // Skirt paints the cloak before its hem is stroked. The strip and the collar follow, so
        // the collar hides the top of both.
        s.Stroke(s.Skirt(4, 17, 126, 36, 4, cloth), Stuff.Cream[1], 7);
        s.Cloth("M-4 10H4L6 133H-6Z", 8, Stuff.Cream);
        s.Cloth("M-7 -2Q0 3 7 -2Q26 4 29 28Q14 38 0 28Q-14 38 -29 28Q-26 4 -7 -2Z", 34, Stuff.Cream);
        foreach (var (x, y) in ((float, float)[])[(-19, 21), (-11, 11), (-8, 24), (19, 21), (11, 11), (8, 24), (0, 48), (0, 72), (0, 96), (0, 118)])
            s.Path($"M{x} {y - 3}q2.6 5 0 6q-2.6 -1 0 -6z", Stuff.Plum[4]);
        s.Knob(0, 9, 3.4f, 3.4f, Stuff.Brass[0], Stuff.Brass[3]);
    }

    static void Harlequin(Sketch s, Stuff cloth)
    {
        const string Suit = "M-6 0H6L20 6Q30 30 28 62H20L16 30L15 52Q24 84 14 118H5L0 70L-5 118H-14Q-24 84 -15 52L-16 30L-20 62H-28Q-30 30 -20 6Z";
        s.Cloth(Suit, 28, cloth);
        s.Inside(Suit, () =>
        {
            // Seven columns and eight rows of lozenges, coloured by row. i = 9 is column 2 and row
            // 1, so it starts at -10, 16 in cream. The grid is larger than the suit and relies on
            // the clip.
            for (var i = 0; i < 7 * 8; i++)
                s.Path($"M{i % 7 * 10 - 30} {i / 7 * 16}l5 8l-5 8l-5 -8z", (i / 7 % 2 == 0 ? Stuff.Brass : Stuff.Cream)[1]);
            // The lozenges cover the shading that Cloth gave, so the suit is shaded once more on
            // top of them.
            s.Path(Suit, s.Across(-28, 28, (0, s.Shade.At(0.25f)), (0.3f, s.Shade.At(0)), (1, s.Shade.At(0.55f))));
        });
        s.Skirt(-2, 6, 10, 19, 7, Stuff.Cream);
    }

    static void Tutu(Sketch s, Stuff cloth)
    {
        // From the longest tier to the shortest, with hems at 69, 62 and 55, so that each shorter
        // one lies on top and all three show.
        for (var tier = 2; tier >= 0; tier--) s.Stroke(s.Skirt(41, 11, 55 + tier * 7, 31 + tier * 5, 9, tier == 1 ? Stuff.Cream : cloth, 0.5f), cloth[0], 1.2f);
        s.Bodice(cloth, Stuff.Cream);
    }
}
