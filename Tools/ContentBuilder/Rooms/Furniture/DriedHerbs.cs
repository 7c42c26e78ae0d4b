using System.Numerics;

namespace ContentBuilder;

/// <summary>Herbs and garlic that dry in bundles, in units of the room.</summary>
public static class DriedHerbs
{
    /// <summary>
    /// Bundles that dry on a line, in units of the room. from: x and y of both ends, and how far it sags; gaps: from where to where it is free.
    /// </summary>
    public static Piece Line(Joiner j)
    {
        var (ends, size, gaps, s) = (j.Entry.Numbers("from", 5), j.Entry.Number("size", 1), j.Entry.Has("gaps") ? j.Entry.Numbers("gaps").Chunk(2).ToArray() : [], j.Paper());
        s.Stroke(Sketch.Line(Drapery.Steps(30).Select(t => Sketch.Sagging(ends, t))), Stuff.Walnut[4], 5);
        s.Stroke(Sketch.Line(Drapery.Steps(30).Select(t => Sketch.Sagging(ends, t))), Stuff.Honey[2], 2.6f);
        var count = (int)(Math.Abs(ends[2] - ends[0]) / 42 / size);
        for (var i = 0; i < count; i++)
        {
            var p = Sketch.Sagging(ends, (i + 0.5f) / count);
            if (gaps.Any(gap => View.Width - p.X > gap[0] && View.Width - p.X < gap[1])) continue;
            s.From(p.X, p.Y + 3, () => Bundle(s, (int)(s.Chance.Next() * 5)), s.Chance.Between(-4, 4), size * s.Chance.Between(0.85f, 1.15f));
        }
        return new() { Back = s.Finish(), Shows = ["Herb", "Garlic", "Onion", "Grain", "Twig", "Hyacinth"], Spots = { [""] = new(Resting.Hang) } };
    }

    /// <summary>One more bundle, to hang before something. kind: 0 to 3 for herbs, 4 for garlic.</summary>
    public static Piece One(Joiner j)
    {
        var s = j.Paper();
        s.From(View.Width - j.At.X, j.At.Y, () => Bundle(s, (int)j.Entry.Number("kind")), -j.Entry.Number("turn", 0), j.Entry.Number("size", 1));
        return new() { Back = s.Finish() };
    }

    static void Bundle(Sketch s, int kind)
    {
        s.Ellipse(10, 54, 20, 36, s.Shade, 0.35f, 7);
        if (kind == 4)
        {
            // a plait of garlic
            s.Stroke("M0 -4V82", "#c8a878", 5);
            for (var i = 0; i < 8; i++)
                s.From((i % 2 * 2 - 1) * 10, 16 + i * 9.5f, () =>
                    s.Path("M0 -13Q2 -7 8 -3Q14 4 7 10Q0 13 -7 10Q-14 4 -8 -3Q-2 -7 0 -13Z", s.Radial(-4, -2, 16, (0, "#fffaf0"), (0.6f, "#ead4e0"), (1, "#9078a8"))), i % 2 * -50 + 25);
            return;
        }
        (Hue leaf, Hue light, Hue tip) = kind switch { 0 => ("#3c7060", "#98d880", "#b890f0"), 1 => ("#40704c", "#a8e070", "#d0f088"), 2 => ("#705c40", "#e0b060", "#ffd880"), _ => (((Hue)"#4c4c80"), ((Hue)"#90a8d0"), ((Hue)"#f07898")) };
        for (var i = 0; i < 11; i++)
            s.From(0, 14, () =>
            {
                var length = s.Chance.Between(48, 78);
                s.Stroke(new(0, -12), new(0, length), leaf, 1.7f);
                for (var at = 20f; at < length + 4; at += 6.5f)
                    s.Ellipse(s.Chance.Between(-4, 4), at, 3.2f, 5.6f, leaf.Mix(at > length - 20 ? tip : light, s.Chance.Between(0.3f, 1)));
            }, (i * 7 % 11 - 5) * 4.4f);
        s.Stroke("M-5 10h10M-5 14h10M-5 18h10", Stuff.Cream[1], 3);
    }
}
