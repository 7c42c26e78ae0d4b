using System.Numerics;

namespace ContentBuilder;

/// <summary>Bottles, jars and dried things in crowds, in which one more is not noticed. They are placed in units of the room.</summary>
public static class Apothecary
{
    static readonly Stuff[] glasses = [Stuff.Emerald, Stuff.Brass, Stuff.Plum, Stuff.Blue, Stuff.Velvet, Stuff.Teal];
    static readonly string[] shapes =
    [
        "M-6 -84H6V-62Q28 -54 28 -26Q28 0 14 0H-14Q-28 0 -28 -26Q-28 -54 -6 -62Z", "M-6 -92H6V-70Q17 -66 17 -56V-6Q17 0 11 0H-11Q-17 0 -17 -6V-56Q-17 -66 -6 -70Z",
        "M-7 -76H7V-58L24 -46V-6Q24 0 18 0H-18Q-24 0 -24 -6V-46L-7 -58Z", "M-5 -96H5V-66Q9 -50 20 -34Q26 -20 20 -6Q17 0 11 0H-11Q-17 0 -20 -6Q-26 -20 -20 -34Q-9 -50 -5 -66Z",
    ];

    /// <summary>One bottle with its cork. dim: how far back it stands in the dark.</summary>
    public static void Bottle(Sketch s, float x, float y, float height, float dim)
    {
        var (glass, shape, full, label) = (glasses[(int)(s.Chance.Next() * glasses.Length)], shapes[(int)(s.Chance.Next() * shapes.Length)], s.Chance.Between(-50, -16), s.Chance.Next() < 0.4f);
        s.From(x, y, () =>
        {
            s.Ellipse(4, -1, 26, 5, s.Shade, 0.55f, 2.5f);
            s.Path(Sketch.Rect(-5, -104, 10, 24, 2.5f), s.Across(-5, 5, (0, Stuff.Honey[1]), (1, Stuff.Oak[3])));
            s.Path(shape, s.Across(-28, 28, (0, glass[1]), (0.2f, glass[0]), (0.45f, glass[2]), (1, glass[4])));
            s.Inside(shape, () =>
            {
                s.Path(Sketch.Rect(-30, full, 60, 60), s.Across(-28, 28, (0, glass[2]), (0.3f, glass[1]), (1, glass[3])), 0.85f);
                s.Ellipse(0, full, 30, 4, glass[0], 0.6f);
                if (label)
                {
                    s.Path(Sketch.Rect(-13, -38, 26, 22, 2), Stuff.Cream[1]);
                    s.Ring(0, -27, 5, glass[3], 2.4f);
                }
            });
            s.Stroke("M-15 -10V-40", "#ffffff", 3, 0.55f);
            s.Stroke("M-8 -80H8", glass[0], 4, 0.7f);
            if (dim > 0) s.Path(shape, s.Shade, dim);
        }, s.Chance.Between(-2, 2), height / 100);
    }

    /// <summary>Bottles around a middle. height: of the tallest.</summary>
    public static Piece Bottles(Joiner j) => Crowd(j, 0.42f, ["Bottle", "Flask"], (s, x, y, height) => Bottle(s, x, y, height, 0));

    /// <summary>Glasses in which something is kept that is better not asked about.</summary>
    public static Piece Jars(Joiner j) => Crowd(j, 0.72f, ["Jar"], Jar);

    static void Jar(Sketch s, float x, float y, float height)
    {
        var (brine, kind) = (glasses[(int)(s.Chance.Next() * 3)], (int)(s.Chance.Next() * 4));
        s.From(x, y, () =>
        {
            s.Ellipse(4, -1, 38, 6, s.Shade, 0.55f, 3);
            var glass = Sketch.Rect(-33, -78, 66, 78, 13);
            s.Path(glass, s.Across(-33, 33, (0, brine[1]), (0.3f, brine[0]), (0.7f, brine[2]), (1, brine[4])));
            s.Inside(glass, () =>
            {
                s.Path(Sketch.Rect(-40, -60, 80, 70), brine[2], 0.6f);
                for (var i = 0; i < 5; i++)
                    s.From(-18 + i % 3 * 18, -14 - i / 3 * 22, () =>
                    {
                        if (kind == 0) s.Knob(0, 0, 10, 10, "#fff6dc", "#b08a78", 3);
                        else if (kind == 1) s.Path("M-3 12Q-12 0 -4 -10Q2 -16 8 -8Q2 0 6 12Z", s.Across(-9, 9, (0, "#f4c090"), (1, "#905848")));
                        else if (kind == 2) s.Stroke("M-8 10Q8 6 0 -2Q-8 -8 8 -13", "#f0a0b0", 5);
                        else s.Path("M0 12C-14 4 -8 -14 0 -14C8 -14 14 4 0 12Z", s.Across(-9, 9, (0, "#c8f090"), (1, "#3c7858")));
                    }, s.Chance.Between(-30, 30));
            });
            s.Path(Sketch.Rect(-35, -92, 70, 17, 5), s.Across(-35, 35, (0, Stuff.Honey[0]), (0.4f, Stuff.Honey[2]), (1, Stuff.Oak[3])));
            s.Stroke("M-23 -12V-62", "#ffffff", 4.5f, 0.5f);
        }, scale: height / 92);
    }

    /// <summary>What happens to stand on an alchemist's shelf.</summary>
    public static void Any(Sketch s, float x, float y, float height, float dim)
    {
        var kind = s.Chance.Next();
        if (kind < 0.66f) Bottle(s, x, y, height, dim);
        else if (kind < 0.8f) Jar(s, x, y, height * 0.62f);
        else if (kind < 0.9f) Pot(s, x, y, height * 0.6f);
        else for (var i = 0; i < 3; i++)
        {
            var (cloth, thick) = (Books.Binding(s.Chance), height * 0.17f);
            s.Path(Sketch.Rect(x - height * 0.4f + s.Chance.Between(-3, 3), y - (i + 1) * thick, height * 0.8f, thick, 2), s.Down(y - (i + 1) * thick, y - i * thick, (0, cloth[1]), (1, cloth[3])));
        }
    }

    static void Pot(Sketch s, float x, float y, float height)
    {
        var clay = glasses[(int)(s.Chance.Next() * glasses.Length)];
        s.From(x, y, () =>
        {
            s.Ellipse(4, -1, 36, 6, s.Shade, 0.55f, 3);
            s.Path("M-24 -84H24V-70Q46 -50 40 -22Q34 0 22 0H-22Q-34 0 -40 -22Q-46 -50 -24 -70Z", s.Across(-42, 42, (0, clay[1]), (0.25f, clay[0]), (0.55f, clay[2]), (1, clay[4])));
            s.Stroke("M-40 -34l10 9l10 -9l10 9l10 -9l10 9l10 -9l10 9l10 -9", Stuff.Cream[1], 4, 0.8f);
            s.Path("M-30 -92H30L26 -80H-26Z", clay[2]);
        }, scale: height / 96);
    }

    /// <summary>Stubs of candles in their own wax; some still burn.</summary>
    public static Piece CandleStubs(Joiner j)
    {
        var glows = new List<Glow>();
        return Crowd(j, 0.46f, ["Candle"], (s, x, y, height) =>
        {
            var burns = s.Chance.Next() < 0.6f;
            s.From(x, y, () =>
            {
                s.Path("M-26 0Q-24 -9 -15 -10V-72Q0 -80 15 -72V-10Q25 -8 27 0Q0 8 -26 0Z", s.Across(-18, 20, (0, "#fffdf0"), (0.35f, "#f0e0d8"), (1, "#a088b8")));
                s.Path("M-15 -72Q0 -80 15 -72V-50Q10 -44 8 -56Q4 -66 0 -48Q-5 -40 -7 -56Q-12 -60 -15 -54Z", "#fffcf0", 0.9f);
                s.Stroke("M0 -74V-84", s.Shade, 2.6f);
                if (burns) s.Path("M0 -80C-13 -92 -3 -104 1 -116C6 -104 13 -92 0 -80Z", s.Down(-116, -80, (0, "#ffb84c"), (0.7f, "#fff6b8"), (1, "#ffe080")));
            }, scale: height / 100);
            if (!burns) return;
            glows.Add(new(View.Width - x, y - height, height * 2.6f, "#ffb858", 0.45f));
            glows.Add(new(View.Width - x, y - height, height * 0.5f, "#fff4c0", 0.6f));
        }, glows);
    }

    /// <summary>Crystals that grow out of the stone. colour: a stuff.</summary>
    public static Piece Crystals(Joiner j)
    {
        var stuff = j.Wood("of", Stuff.Emerald);
        return Crowd(j, 0.34f, ["Crystal"], (s, x, y, height) => s.From(x, y + 3, () =>
        {
            s.Path("M-15 0L-18 -62L-2 -92L0 0Z", s.Down(-92, 0, (0, stuff[0]), (1, stuff[2])));
            s.Path("M-2 -92L17 -58L15 0H0Z", s.Down(-92, 0, (0, stuff[1]), (1, stuff[4])));
            s.Stroke("M-18 -62L0 -54L17 -58M0 -54V0", "#ffffff", 2, 0.5f);
        }, s.Chance.Between(-24, 24), height / 100));
    }

    /// <summary>Small caps that glow in damp corners.</summary>
    public static Piece Mushrooms(Joiner j) => Crowd(j, 0.5f, ["Mushroom", "Toadstool"], (s, x, y, height) => s.From(x, y, () =>
    {
        s.Ellipse(3, 0, 20, 4, s.Shade, 0.5f, 2);
        s.Path("M-6 0Q-9 -30 -5 -56H6Q4 -30 9 0Q0 4 -6 0Z", s.Across(-8, 9, (0, "#f4fff0"), (1, "#80a8c0")));
        s.Path("M-34 -50Q-32 -92 0 -94Q33 -92 35 -50Q0 -38 -34 -50Z", s.Radial(-10, -80, 54, (0, "#f0fff8"), (0.4f, "#84f0dc"), (1, "#2c7ca8")));
        s.Path("M-34 -50Q0 -38 35 -50Q0 -60 -34 -50Z", "#2a6490", 0.7f);
        foreach (var (sx, sy, r) in ((float, float, float)[])[(-14, -72, 5), (6, -80, 4), (17, -62, 4.5f)]) s.Ellipse(sx, sy, r, r * 0.8f, "#ffffff", 0.85f);
    }, s.Chance.Between(-9, 9), height / 96));

    /// <summary>Rolls of parchment that lean in a jar.</summary>
    public static Piece Scrolls(Joiner j)
    {
        var (size, back, s, clay) = (j.Entry.Number("size") / 100, j.Paper(), j.Paper(), j.Wood("of", Stuff.Plum));
        back.From(View.Width - j.At.X, j.At.Y, () =>
        {
            back.Ellipse(6, 0, 46, 8, back.Shade, 0.6f, 4);
            for (var i = 0; i < 7; i++)
                back.From((i - 3) * 9, -40, () =>
                {
                    var tall = back.Chance.Between(52, 78);
                    back.Path(Sketch.Rect(-8, -tall, 16, tall, 3), back.Across(-8, 8, (0, "#fff6dc"), (0.4f, "#f0d4a0"), (1, "#a87c70")));
                    back.Ellipse(0, -tall, 8, 3.4f, "#c89c78");
                    back.Stroke($"M-3 {-tall}a3 1.4 0 1 0 4 0", "#7a5058", 1.2f);
                    back.Stroke($"M-8 {-tall * 0.55f}h16", Stuff.Red[2], 3);
                }, (i - 3) * 6 + back.Chance.Between(-4, 4));
        }, scale: size);
        const string Jar = "M-30 -50H30L36 -44Q42 -14 24 0H-24Q-42 -14 -36 -44Z";
        s.From(View.Width - j.At.X, j.At.Y, () =>
        {
            s.Path(Jar, s.Across(-38, 38, (0, clay[1]), (0.25f, clay[0]), (0.5f, clay[2]), (1, clay[4])));
            s.Inside(Jar, () => s.Stroke("M-40 -28l8 7l8 -7l8 7l8 -7l8 7l8 -7l8 7l8 -7l8 7l8 -7", Stuff.Brass[1], 3, 0.9f));
            s.Path(Sketch.Rect(-34, -54, 68, 9, 4), s.Across(-34, 34, (0, clay[0]), (1, clay[3])));
        }, scale: size);
        return new() { Back = back.Finish(), Front = s.Finish(), Shows = ["Scroll"], Spots = { ["in"] = new(Resting.Stand, j.At.Y - 36 * size, true), ["front"] = new(Resting.Wall) } };
    }

    /// <summary>Bats asleep, wrapped in their wings.</summary>
    public static Piece Bats(Joiner j) => Crowd(j, 0.44f, ["Bat"], (s, x, y, height) => s.From(x, y, () =>
    {
        s.Ellipse(8, 56, 20, 40, s.Shade, 0.35f, 6);
        foreach (var side in (float[])[-1, 1]) s.Stroke($"M{side * 4} -2V12", "#4a3468", 3);
        s.Path("M-10 8Q-26 30 -20 62Q-12 78 0 100Q12 78 20 62Q26 30 10 8Z", s.Across(-22, 22, (0, "#8c78c0"), (0.35f, "#5c4894"), (1, "#2c1c58")));
        s.Stroke("M-2 12Q-10 48 0 98M8 14Q16 44 4 86M-12 18Q-18 44 -8 82", "#241650", 2, 0.7f);
        s.Path("M-10 84L-14 106L-4 97Q0 100 4 97L14 106L10 84Q0 76 -10 84Z", "#4c3a80");
        foreach (var side in (float[])[-1, 1]) s.Stroke($"M{side * 5 - 2.5f} 90q2.5 -3 5 0", "#e8d8ff", 1.5f);
    }, s.Chance.Between(-5, 5), height / 106));

    /// <summary>Parchments with signs, pinned to a wall. count: of sheets in a row; size: of one.</summary>
    public static Piece Parchments(Joiner j)
    {
        var (count, size, s, ink) = ((int)j.Entry.Number("count"), j.Entry.Number("size"), j.Paper(), (Hue)"#5c3470");
        for (var i = 0; i < count; i++)
        {
            var (sign, tall) = ((int)(s.Chance.Next() * 4), s.Chance.Between(1, 1.25f));
            s.From(View.Width - j.At.X + (i - (count - 1) / 2f) * size * 0.86f, j.At.Y + s.Chance.Between(-0.14f, 0.14f) * size, () =>
            {
                var sheet = $"M-40 {-50 * tall}Q0 {-54 * tall} 40 {-49 * tall}L38 {48 * tall}Q20 {52 * tall} 0 {48 * tall}T-39 {50 * tall}Z";
                s.Shadow(sheet, 0.5f, 4, new(4, 6));
                s.Path(sheet, s.Linear(new(-40, -50), new(40, 50), (0, "#fff4d4"), (0.6f, "#ecd2a0"), (1, "#b88c74")));
                s.Ring(0, -6, 22, ink, 2.4f, 0.8f);
                if (sign == 0) s.Stroke("M0 -28L19 5H-19ZM-10 -11H10", ink, 2, 0.8f);
                else if (sign == 1) s.Stroke("M-13 -6A13 13 0 0 0 13 -6M0 7V26M-9 17H9M-12 -24Q0 -8 12 -24", ink, 2.6f, 0.8f);
                else if (sign == 2) s.Stroke("M8 -24A18 18 0 1 0 8 12A13 13 0 1 1 8 -24Z", ink, 2.2f, 0.8f);
                else s.Stroke("M0 -28V16M-22 -6H22M-15 -21L15 9M15 -21L-15 9", ink, 2, 0.8f);
                for (var line = 0; line < 3; line++) s.Stroke($"M-26 {28 + line * 7}q6 -3 {s.Chance.Between(26, 50)} 0", ink, 1.6f, 0.5f);
                s.Knob(0, -46 * tall, 4, 4, Stuff.Red[0], Stuff.Red[3]);
            }, s.Chance.Between(-8, 8), size / 100);
        }
        return new() { Back = s.Finish(), Shows = ["Parchment"] };
    }

    /// <summary>Several of a kind around a middle. count; height: of the tallest.</summary>
    static Piece Crowd(Joiner j, float apart, string[] shows, Action<Sketch, float, float, float> draw, List<Glow>? glows = null)
    {
        var (count, height, s) = ((int)j.Entry.Number("count"), j.Entry.Number("height"), j.Paper());
        for (var i = 0; i < count; i++)
        {
            var away = (i - (count - 1) / 2f) * height * apart;
            draw(s, View.Width - j.At.X + away, j.At.Y - away * j.Slope + i * 3 % 4 * height * 0.07f, height * s.Chance.Between(0.72f, 1));
        }
        return new() { Back = s.Finish(), Shows = shows, Glows = glows ?? [] };
    }
}
