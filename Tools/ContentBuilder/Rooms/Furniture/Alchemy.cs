using System.Numerics;

namespace ContentBuilder;

/// <summary>What an alchemist works with: the cauldron on its green fire, a still, and the gold that he never made.</summary>
public static class Alchemy
{
    static readonly Hue brew = "#5ce070", bright = "#e8ffa0", deep = "#0c6a58";

    /// <summary>A great cauldron on a fire of logs; things can float in its brew.</summary>
    public static Piece Cauldron(Joiner j)
    {
        const string Body = "M-82 -146C-124 -118 -128 -62 -80 -36Q0 -14 80 -36C128 -62 124 -118 82 -146Q0 -126 -82 -146Z";
        var (back, front, iron, brass) = (j.Paper(), j.Paper(), Stuff.Iron, Stuff.Brass);
        var fire = Cellar.Fire;
        var (foot, k) = (back.At(-fire.X, 0, fire.Z), back.Scale(fire.Z));
        back.From(foot.X, foot.Y, () =>
        {
            back.Ellipse(6, 0, 120, 24, back.Shade, 0.75f, 8);
            foreach (var (x, y, turn) in ((float, float, float)[])[(-50, -6, 8), (44, -8, -12), (-8, -2, 3), (10, -14, -4)]) Log(back, x, y, turn);
            // its vapour winds up to the vault
            foreach (var (start, away, high) in ((float, float, float)[])[(-34, -46, 190), (18, 40, 240), (44, -26, 150)])
                back.Path($"M{start - 16} -146C{start + away - 30} {-146 - high * 0.3f} {start - away - 20} {-146 - high * 0.6f} {start + away * 0.6f} {-146 - high}C{start - away + 24} {-146 - high * 0.62f} {start + away + 26} {-146 - high * 0.3f} {start + 16} -146Z",
                    back.Down(-146 - high, -146, (0, ((Hue)"#a0f0c0").At(0)), (0.5f, ((Hue)"#a8f8b0").At(0.3f)), (1, ((Hue)"#d0ffa8").At(0.6f))), 1, 5);
            Flames(back, -70, 70, 1);
            foreach (var x in (float[])[-62, 62]) back.Path($"M{x - 9} -52h18L{x + 5} 4h-10Z", back.Across(x - 9, x + 9, (0, iron[1]), (0.4f, iron[3]), (1, iron[4])));
            Pot(back);
            back.Ellipse(0, -147, 82, 13, "#08382f");
            back.Ellipse(0, -145, 79, 11.5f, back.Radial(-10, -146, 80, (0, bright), (0.45f, "#9cf06c"), (1, "#2fb068")));
            for (var i = 0; i < 16; i++) Bubble(back, back.Chance.Between(-66, 66), -147 + back.Chance.Between(-6, 3), back.Chance.Between(2.5f, 8));
        }, scale: k);
        front.From(foot.X, foot.Y, () =>
        {
            front.Inside("M-140 -147H-80A80 12.5 0 0 0 80 -147H140V30H-140Z", () => Pot(front));
            // what boils over
            front.Path("M-79 -144Q-60 -137 -42 -135Q-36 -118 -30 -104Q-24 -98 -21 -106L-19 -131Q0 -130 22 -132L25 -92Q29 -84 33 -92L37 -134Q46 -136 52 -137L55 -122Q59 -116 62 -123L64 -139Q76 -142 80 -146Q40 -128 0 -131Q-44 -130 -79 -144Z",
                front.Down(-146, -86, (0, "#d8ff8c"), (0.5f, brew), (1, "#1f9a68")));
            foreach (var (x, y, r) in ((float, float, float)[])[(-64, -141, 7), (-50, -138, 10), (-34, -136, 7), (-12, -134, 8), (6, -134, 6), (42, -137, 9), (56, -140, 7), (70, -143, 6)]) Bubble(front, x, y, r);
            Flames(front, -46, 58, 0.62f);
        }, scale: k);
        var (x, rim) = (View.Width - foot.X, foot.Y - 146 * k);
        return new()
        {
            Back = back.Finish(), Front = front.Finish(), Distance = fire.Z - 60, Shows = ["Cauldron", "Pot", "Log", "Fire", "Moon", "Star"],
            Spots = { ["in"] = new(Resting.Stand, rim + 17 * k, true), [""] = new(Resting.Wall), ["above"] = new(Resting.Hang) },
            Glows =
            {
                new(x, foot.Y - 10 * k, 330, "#58ff80", 0.85f, Soft: true), new(x, foot.Y, 330, "#38e070", 0.42f, Flat: 0.4f), new(x, foot.Y - 24 * k, 150, "#e8ffa8", 0.7f, Flat: 0.5f),
                new(x, rim - 50, 420, "#60ff90", 0.8f, Soft: true), new(x, rim - 20, 250, "#58f080", 0.4f), new(x, rim, 150, "#f0ffc0", 0.7f, Flat: 0.4f),
            },
        };

        void Pot(Sketch s)
        {
            s.Path(Body, s.Linear(new(-100, -150), new(90, -30), (0, "#a8a0dc"), (0.28f, "#5e5894"), (0.6f, "#3a3468"), (1, "#1e1844")));
            s.Inside(Body, () =>
            {
                s.Ellipse(0, -14, 120, 62, s.Radial(0, -14, 120, (0, ((Hue)"#b8ff80").At(0.95f)), (0.5f, ((Hue)"#38c070").At(0.6f)), (1, ((Hue)"#1c8068").At(0))));
                s.Stroke("M-114 -74Q0 -34 114 -74", brass[3], 9);
                s.Stroke("M-114 -75Q0 -35 114 -75", s.Across(-110, 110, (0, brass[0]), (0.5f, brass[2]), (1, brass[3])), 6);
                for (var i = -4; i <= 4; i++) s.Knob(i * 24, -54 - i * i * 1.25f, 4.2f, 4.2f, brass[0], brass[4], 1);
                s.Stroke("M-96 -122Q-116 -92 -98 -60", "#e8e0ff", 5, 0.5f);
            });
            s.From(0, -86, () => s.Path("M6 -17A18 18 0 1 0 6 17A14 14 0 1 1 6 -17Z", s.Across(-14, 10, (0, brass[0]), (1, brass[2]))), -12);
            foreach (var side in (float[])[-1, 1])
                for (var i = 0; i < 2; i++) s.From(side * (46 + i * 26), -88 - i * 8, () => s.Path("M0 -9Q0 0 9 0Q0 0 0 9Q0 0 -9 0Q0 0 0 -9Z", brass[1]), scale: 1 - i * 0.25f);
            foreach (var side in (float[])[-1, 1])
            {
                s.Knob(side * 106, -112, 7, 7, brass[0], brass[3]);
                s.Ring(side * 110, -96, 15, brass[3], 6);
                s.Ring(side * 110, -96.5f, 15, brass[1], 3.4f);
            }
            s.Stroke("M-84 -146A84 14 0 0 0 84 -146", iron[4], 13);
            s.Stroke("M-84 -147A84 14 0 0 0 84 -147", s.Across(-84, 84, (0, "#d8d0ff"), (0.35f, "#8078b8"), (1, "#3c3670")), 9);
            s.Stroke("M-84 -147A84 14 0 0 1 84 -147", "#6058a0", 7);
        }
        void Log(Sketch s, float x, float y, float turn) => s.From(x, y, () =>
        {
            s.Path(Sketch.Rect(-42, -9, 84, 17, 8), s.Down(-9, 8, (0, Stuff.Oak[1]), (0.5f, Stuff.Walnut[2]), (1, Stuff.Walnut[4])));
            s.Ellipse(-36, -0.5f, 6.5f, 8, Stuff.Honey[0]);
            s.Ring(-36, -0.5f, 3.2f, Stuff.Honey[2], 1.2f);
        }, turn);
        void Flames(Sketch s, float from, float to, float size)
        {
            for (var (x, i) = (from, 0); x <= to; x += 23 * size + 4, i++)
            {
                var high = (i * 5 % 7 * 6 + 34) * size;
                s.From(x, -4, () =>
                {
                    s.Path($"M-13 0C-18 {-high * 0.4f} -4 {-high * 0.55f} -3 {-high}C6 {-high * 0.7f} 19 {-high * 0.45f} 12 0Q0 7 -13 0Z", s.Down(-high, 4, (0, "#3ccf78"), (0.6f, "#9cf870"), (1, "#f0ffb0")), 0.92f);
                    s.Path($"M-6 0C-9 {-high * 0.3f} -1 {-high * 0.35f} 0 {-high * 0.62f}C5 {-high * 0.4f} 9 {-high * 0.25f} 6 0Z", "#fbffdc", 0.9f);
                });
            }
        }
    }

    static void Bubble(Sketch s, float x, float y, float r)
    {
        s.Ellipse(x, y, r, r, s.Radial(x - r * 0.3f, y - r * 0.3f, r * 1.2f, (0, ((Hue)"#f4ffd0").At(0.85f)), (0.6f, ((Hue)"#88ec78").At(0.75f)), (1, ((Hue)"#208860").At(0.9f))));
        s.Ellipse(x - r * 0.35f, y - r * 0.4f, r * 0.25f, r * 0.18f, "#ffffff", 0.95f);
    }

    /// <summary>Rings and signs that somebody drew on the floor with chalk. at: x and z; radius.</summary>
    public static Piece ChalkCircle(Joiner j)
    {
        var ((x, z), radius, s, chalk) = (j.Entry.Range("at"), j.Entry.Number("radius"), j.Paper(), (Hue)"#d8ffc8");
        foreach (var (size, width) in ((float, float)[])[(1, 3.5f), (0.93f, 1.6f), (0.7f, 2.4f)]) s.Stroke(Ring(size), chalk, width, 0.75f);
        for (var i = 0; i < 7; i++) s.Stroke(On(i / 7f, 0.93f), On((i + 3) / 7f, 0.93f), chalk, 1.9f, 0.6f);
        for (var i = 0; i < 14; i++)
        {
            var p = On((i + 0.5f) / 14f, 0.82f);
            if (i % 2 == 0) s.Ellipse(p.X, p.Y, 7, 3, chalk, 0.75f);
            else s.Stroke($"M{p.X - 7} {p.Y}h14M{p.X} {p.Y - 4}v8", chalk, 1.8f, 0.75f);
        }
        return new() { Back = s.Finish(), IsGround = true, Spots = { [""] = new(Resting.Lie) } };

        Vector2 On(float turn, float size) => s.At(-x + float.CosPi(turn * 2) * radius * size, 0, z + float.SinPi(turn * 2) * radius * size);
        string Ring(float size) => Sketch.Polygon(0, [.. Drapery.Steps(60).Select(t => On(t, size))]);
    }

    /// <summary>A copper still with its worm and a glass that catches the drops. size: its height.</summary>
    public static Piece Still(Joiner j)
    {
        var (s, copper, brass) = (j.Paper(), Stuff.Copper, Stuff.Brass);
        s.From(View.Width - j.At.X, j.At.Y, () =>
        {
            s.Ellipse(-22, 0, 84, 9, s.Shade, 0.6f, 4);
            // the little stove
            s.Path("M18 -30H72L78 0H12Z", s.Across(12, 78, (0, Stuff.Iron[1]), (0.4f, Stuff.Iron[2]), (1, Stuff.Iron[4])));
            s.Path("M36 -2v-12a9 9 0 0 1 18 0v12Z", s.Down(-22, 0, (0, "#3cc070"), (1, "#f0ffa0")));
            var shine = s.Across(8, 84, (0, copper[2]), (0.18f, copper[0]), (0.4f, copper[1]), (0.8f, copper[3]), (1, copper[4]));
            s.Path("M14 -32C0 -50 6 -88 34 -94L38 -112H52L56 -94C84 -88 90 -50 76 -32Q45 -26 14 -32Z", shine);
            s.Path("M30 -108Q26 -142 46 -146Q66 -142 60 -108Q45 -102 30 -108Z", s.Across(28, 64, (0, copper[1]), (0.25f, copper[0]), (0.6f, copper[2]), (1, copper[4])));
            foreach (var y in (float[])[-34, -94]) s.Stroke($"M{(y < -60 ? 31 : 13)} {y}Q45 {y + 6} {(y < -60 ? 59 : 77)} {y}", brass[1], 4.5f);
            // its neck, and the worm
            const string Neck = "M40 -140C10 -168 -20 -150 -34 -112";
            s.Stroke(Neck, copper[4], 15);
            s.Stroke(Neck, copper[2], 11.5f);
            s.From(-1.5f, -2, () => s.Stroke(Neck, copper[0], 3.5f, 0.85f));
            for (var i = 0; i < 5; i++)
            {
                var y = -106 + i * 11;
                s.Stroke($"M-50 {y}Q-34 {y + 9} -18 {y}", copper[4], 9);
                s.Stroke($"M-50 {y - 1}Q-34 {y + 8} -18 {y - 1}", s.Across(-50, -18, (0, copper[0]), (0.5f, copper[1]), (1, copper[3])), 6);
            }
            s.Stroke("M-34 -54V-40", copper[2], 6);
            // what it drips into
            s.Path("M-54 -36H-14L-17 -3Q-18 0 -22 0H-46Q-50 0 -51 -3Z", s.Across(-54, -14, (0, "#e8ffe0"), (0.3f, "#a8e8d0"), (1, "#5088a0")), 0.75f);
            s.Path("M-52.5 -20H-15.5L-17 -4Q-18 -1 -22 -1H-46Q-50 -1 -51 -4Z", s.Down(-20, 0, (0, "#d0ff80"), (1, "#30b070")));
            s.Stroke("M-47 -28L-45 -8", "#ffffff", 2, 0.8f);
        }, scale: j.Entry.Number("size") / 150);
        return new() { Back = s.Finish(), Shows = ["Still"], Spots = { [""] = new(Resting.Wall), ["below"] = new(Resting.Hang) } };
    }

    /// <summary>Bars of gold in a stack. count: in the lowest row; size: how long one is.</summary>
    public static Piece GoldBars(Joiner j)
    {
        var (count, size, s, gold) = ((int)j.Entry.Number("count"), j.Entry.Number("size"), j.Paper(), Stuff.Brass);
        var (x, y) = (View.Width - j.At.X, j.At.Y);
        s.Ellipse(x, y, count * size * 0.56f, size * 0.16f, s.Shade, 0.6f, 3);
        for (var row = 0; row < count; row++)
            for (var i = 0; i < count - row; i++)
                s.From(x + (i - (count - row - 1) / 2f) * size * 1.04f + s.Chance.Between(-2, 2), y - row * size * 0.33f, () =>
                {
                    s.Path("M-44 -26H44L50 0H-50Z", s.Linear(new(-40, -26), new(40, 0), (0, gold[0]), (0.45f, gold[1]), (1, gold[2])));
                    s.Path("M-44 -26L-36 -36H36L44 -26Z", s.Across(-44, 44, (0, "#fffbe0"), (1, gold[1])));
                    s.Path("M-26 -19H26L29 -7H-29Z", gold[2], 0.55f);
                    s.Stroke("M-50 0H50", gold[4], 2, 0.7f);
                }, scale: size / 100);
        return new() { Back = s.Finish(), Shows = ["Gold"], Spots = { ["top"] = new(Resting.Stand, y - count * size * 0.33f) } };
    }
}
