using System.Numerics;
using SkiaSharp;

namespace ContentBuilder;

/// <summary>A room behind a bookcase: its papered wall, and the door through which the first light for a long time falls in.</summary>
public static class Den
{
    const float Left = -View.Margin - 20, Right = View.Width + View.Margin + 20;

    /// <summary>Faded paper with stars, above a panelled foot.</summary>
    public static Piece Wall(Joiner j)
    {
        var (z, paint, wood, s) = (j.Entry.Number("z"), j.Wood("paint", Stuff.Blue), j.Wood(Stuff.Plum), j.Paper());
        var (foot, rail, k) = (s.At(0, 0, z).Y, s.At(0, 46, z).Y, s.Scale(z));
        s.Path(Sketch.Rect(Left, -10, Right - Left, foot + 12), s.Down(0, rail, (0, paint[4].Mix("#2a2060", 0.5f)), (0.6f, paint[3]), (1, paint[3].Mix(paint[2], 0.4f))));
        for (var x = Left; x < Right; x += 44 * k)
        {
            s.Path(Sketch.Rect(x, -10, 20 * k, rail + 10), paint[2], 0.16f);
            for (var (y, row) = (40f, 0); y < rail - 10; y += 40 * k, row++) Star(x + (row % 2 * 22 + 10) * k, y, 6.5f * k);
        }
        for (var i = 0; i < 40; i++) s.Ellipse(s.Chance.Between(Left, Right), s.Chance.Between(0, rail), s.Chance.Between(30, 110), s.Chance.Between(16, 50), i % 2 == 0 ? s.Shade : paint[1], 0.1f, 14);
        s.Path(Sketch.Rect(Left, rail, Right - Left, foot - rail), wood[3]);
        for (var x = Left; x < Right; x += 38 * k)
        {
            s.Path(Sketch.Rect(x + 3, rail + 8, 38 * k - 6, foot - rail - 24, 3), wood[4]);
            s.Path(Sketch.Rect(x + 7, rail + 13, 38 * k - 13, foot - rail - 32, 3), s.Down(rail, foot, (0, wood[3]), (1, wood[2])));
        }
        s.ShadeBelow(Left, rail + 6, Right - Left, 12, 0.5f);
        s.Path(Sketch.Rect(Left, foot - 15, Right - Left, 16), s.Down(foot - 15, foot, (0, wood[0]), (0.3f, wood[1]), (1, wood[3])));
        return new() { Back = s.Finish(), Spots = { [""] = new(Resting.Wall), ["below"] = new(Resting.Hang) } };

        void Star(float x, float y, float r) =>
            s.Path(Sketch.Polygon(0, [.. Enumerable.Range(0, 10).Select(i => new Vector2(x + float.SinPi(i / 5f) * r * (i % 2 == 0 ? 1 : 0.45f), y - float.CosPi(i / 5f) * r * (i % 2 == 0 ? 1 : 0.45f)))]), paint[0], 0.3f);
    }

    /// <summary>The moulding above its panels, on which small things stand.</summary>
    public static Piece Moulding(Joiner j)
    {
        var (wood, s) = (j.Wood(Stuff.Plum), j.Paper());
        var y = s.At(0, 46, j.Entry.Number("z")).Y - 5;
        s.Path(Sketch.Rect(Left, y, Right - Left, 12), s.Down(y, y + 12, (0, wood[0]), (0.3f, wood[1]), (1, wood[3])));
        return new() { Back = s.Finish(), Spots = { ["top"] = new(Resting.Stand, y + 2) } };
    }

    /// <summary>A door that stands ajar. x, z: its opening; top: how high it is; open: how much of it lets light in.</summary>
    public static Piece Door(Joiner j)
    {
        var ((x0, x1), z, top, open, wood, s) = (j.Width, j.Entry.Number("z"), j.Entry.Number("top"), j.Entry.Number("open"), j.Wood(Stuff.Walnut), j.Paper());
        // x runs from right to left here: the leaf is on the right of the room.
        var (a, c) = (s.At(x0, top, z), s.At(x1, 0, z));
        var (w, h) = (c.X - a.X, c.Y - a.Y);
        var leaf = a.X + w * (1 - open);
        s.Shadow(Sketch.Rect(a.X - 20, a.Y - 18, w + 44, h + 18, 4), 0.55f, 9);
        s.Path(Sketch.Rect(a.X - 17, a.Y - 20, w + 34, h + 20, 4), s.Across(a.X - 17, c.X + 17, (0, wood[2]), (0.5f, wood[1]), (1, wood[3])));
        s.Path(Sketch.Rect(a.X, a.Y, w, h), s.Linear(new(c.X, a.Y), new(leaf, c.Y), (0, "#ffdc90"), (0.5f, "#fff4cc"), (1, "#ffc470")));
        // shelves on the other side, almost drowned in light
        for (var (y, row) = (a.Y + h * 0.12f, 0); y < c.Y - 12; y += h * 0.19f, row++)
        {
            for (var x = leaf + 4; x < c.X - 8; x += 8)
                if (s.Chance.Next() < 0.8f) s.Path(Sketch.Rect(x, y - s.Chance.Between(18, 28), 6.5f, 30), Books.Binding(s.Chance)[1].Mix("#ffe0a0", 0.62f));
            s.Path(Sketch.Rect(leaf, y, c.X - leaf, 5), "#e8a860", 0.7f);
        }
        // the leaf, seen at a slant
        var back = Sketch.Polygon(2, new(a.X, a.Y), new(leaf, a.Y + h * 0.035f), new(leaf, c.Y - h * 0.03f), new(a.X, c.Y));
        s.Path(back, wood[4]);
        s.Inside(back, () =>
        {
            s.Boards(a, leaf - a.X, h, 4, wood, lying: false, light: 2, dark: 3);
            foreach (var y in (float[])[a.Y + h * 0.2f, a.Y + h * 0.76f]) s.Path(Sketch.Rect(a.X, y, w, 15, 2), s.Down(y, y + 15, (0, wood[1]), (1, wood[3])));
            s.Path(back, s.Across(a.X, leaf, (0, s.Shade.At(0.15f)), (1, s.Shade.At(0.5f))));
        });
        s.Stroke(new(leaf, a.Y + h * 0.035f), new(leaf, c.Y - h * 0.03f), "#fff0b8", 4);
        s.Knob(leaf - 13, a.Y + h * 0.52f, 7, 7, Stuff.Brass[0], Stuff.Brass[3]);
        // somebody was measured at its frame every month
        for (var i = 0; i < 6; i++) s.Stroke(new(c.X + 3, c.Y - h * (0.42f + i * 0.035f)), new(c.X + 13, c.Y - h * (0.42f + i * 0.035f)), "#ffe8c0", 2, 0.8f);
        var (lit, sill) = (View.Width - (leaf + c.X) / 2, c.Y);
        return new()
        {
            Back = s.Finish(), Shows = ["Door", "Book"], Spots = { [""] = new(Resting.Wall), ["foot"] = new(Resting.Stand, c.Y - 2) },
            Glows = { new(lit, a.Y + h * 0.45f, 420, "#ffb858", 0.95f, Soft: true), new(lit, a.Y + h * 0.5f, 230, "#ffb050", 0.5f), new(lit, sill, 260, "#ffc468", 0.5f, Flat: 0.4f) },
        };
    }

    /// <summary>A round window over the town, with a lamp that nobody has put out. at: its middle; radius.</summary>
    public static Piece LampWindow(Joiner j)
    {
        var ((x, y), r, wood, s) = (j.Entry.Range("at"), j.Entry.Number("radius"), j.Wood(Stuff.Honey), j.Paper());
        s.From(View.Width - x, y, () =>
        {
            s.Ellipse(5, 8, 68, 68, s.Shade, 0.5f, 8);
            s.Ellipse(0, 0, 64, 64, s.Linear(new(-50, -50), new(50, 50), (0, wood[0]), (0.4f, wood[2]), (1, wood[4])));
            s.Ellipse(0, 0, 52, 52, s.Down(-52, 52, (0, "#241c64"), (0.6f, "#5c489c"), (1, "#e08c78")));
            for (var i = 0; i < 12; i++) s.Ellipse(s.Chance.Between(-36, 36), s.Chance.Between(-42, 0), 1.3f, 1.3f, "#fff4d0");
            s.Stroke("M-52 0H52M0 -52V52", wood[3], 5);
            s.Stroke("M-52 -1H52M-1 -52V52", wood[1], 2.4f);
            s.Path("M-50 34H50L58 46H-58Z", wood[1]);
            s.Path(Sketch.Rect(-58, 45, 116, 9, 3), wood[3]);
            s.Path("M-13 38H13L10 27H-10Z", Stuff.Brass[2]);
            s.Path("M-10 27C-16 12 -8 2 -6 -8H6C8 2 16 12 10 27Z", s.Radial(0, 14, 22, (0, "#ffffe0"), (0.5f, "#ffd070"), (1, "#f08c40")), 0.95f);
            s.Path("M-8 -8H8L5 -14H-5Z", Stuff.Brass[2]);
        }, scale: r / 64);
        return new()
        {
            Back = s.Finish(), Shows = ["Window", "Lamp"], Spots = { [""] = new(Resting.Wall) },
            Glows = { new(x, y + 12 * r / 64, r * 2.6f, "#ffa850", 0.55f), new(x, y + 12 * r / 64, r * 0.7f, "#fff0b0", 0.6f) },
        };
    }

    /// <summary>The dark that lies on a floor where no light falls. z: from where it reaches.</summary>
    public static Piece Gloom(Joiner j)
    {
        var (s, edge) = (j.Paper(), j.View.At(0, 0, j.Entry.Number("z")).Y);
        s.Path(Sketch.Rect(Left, edge, Right - Left, View.Height - edge), s.Down(edge, View.Height, (0, s.Shade.At(0.62f)), (0.5f, ((Hue)"#2a1c64").At(0.5f)), (1, s.Shade.At(0.6f))));
        return new() { Back = s.Finish(), IsGround = true };
    }

    /// <summary>Light that falls over the floor and widens. far, near: x from and to, and the distance.</summary>
    public static Piece Wedge(Joiner j)
    {
        var (far, near, s) = (j.Entry.Numbers("far", 3), j.Entry.Numbers("near", 3), j.Paper());
        for (var i = 0; i < 4; i++)
        {
            // its edges are softer than its middle
            var more = 1 - i * 0.09f;
            s.Path(Sketch.Polygon(0, On(far, -more), On(far, more), On(near, more), On(near, -more)),
                s.Down(s.At(0, 0, far[2]).Y, s.At(0, 0, near[2]).Y, (0, "#ffe09c"), (0.6f, "#ffc46c"), (1, "#d89058")), 0.5f, 5);
        }
        return new() { Back = s.Finish(), IsGround = true, Light = [(SKBlendMode.Screen, 0.85f), (SKBlendMode.SoftLight, 0.9f)] };

        Vector2 On(float[] edge, float way) => s.At(-((edge[0] + edge[1]) / 2 + (edge[1] - edge[0]) / 2 * way), 0, edge[2]);
    }
}
