/*
 * Paints groups of fair goods, with number and size taken from the entry. Each method draws one
 * item around its own foot at (0, 0), y negative upwards, and lets From move, turn and scale it
 * into place, with a little chance so that no row looks stiff. Within an item, sticks and cones
 * come first, so that what sits on them hides their ends. Every group is one picture with a single
 * spot.
 */
using System.Numerics;

namespace ContentBuilder;

/// <summary>What one buys or wins at a fair, many of a kind. All is put down like things.</summary>
public static class FairGoods
{
    static readonly Stuff[] colours = [Stuff.Velvet, Stuff.Emerald, Stuff.Brass, Stuff.Blue, Stuff.Rose, Stuff.Red];

    /// <summary>Windmills of paper on sticks. count; size: how high the middle one stands.</summary>
    public static Piece Windmills(Joiner j)
    {
        var (count, size, s) = ((int)j.Entry.Number("count"), j.Entry.Number("size"), j.Paper());
        for (var i = 0; i < count; i++)
        {
            // Runs from -1 to 1 across the fan, but not in order, so that neighbours overlap
            // irregularly: 5 windmills get -0.8, 0.4, -0.4, 0.8 and 0. A single one stands
            // upright.
            var u = count == 1 ? 0 : (i * 3 % count + 0.5f) / count * 2 - 1;
            // The colours are two places apart in the list, so they differ. Outer sticks are
            // shorter: at u = 0.8 the factor is 0.872.
            var (paper, other, h) = (colours[i % 6], colours[(i + 2) % 6], size * s.Chance.Between(0.7f, 1) * (1 - 0.2f * u * u));
            s.From(View.Width - j.At.X, j.At.Y, () =>
            {
                s.Stroke($"M0 0V{-h}", Stuff.Honey[3], 5);
                s.Stroke($"M-0.8 0V{-h}", Stuff.Honey[0], 2);
                // The origin is now the tip of the stick. The scale uses size and not h, so short
                // sticks carry wheels as large as the others.
                s.From(0, -h, () =>
                {
                    s.Ellipse(4, 6, 27, 27, s.Shade, 0.3f, 4);
                    for (var wing = 0; wing < 4; wing++)
                        s.From(0, 0, () =>
                        {
                            s.Path("M0 0L-3 -30Q16 -34 28 -14Q14 -14 0 0Z", s.Linear(new(-3, -30), new(26, -6), (0, paper[0]), (0.5f, paper[1]), (1,
                                paper[3])));
                            s.Path("M0 0L-3 -30Q-1 -14 12 -9Z", other[1]);
                        }, wing * 90);
                    s.Knob(0, 0, 5, 5, Stuff.Brass[0], Stuff.Brass[3]);
                }, s.Chance.Between(0, 90), size / 170);
            }, u * 30);
        }
        return new() { Back = s.Finish(), Shows = ["Windmill"], Spots = { [""] = new(Resting.Wall) } };
    }

    /// <summary>Apples in red sugar on sticks, upside down in a tray. count; size: the width of one.</summary>
    public static Piece SugarApples(Joiner j)
    {
        var (count, size, s) = ((int)j.Entry.Number("count"), j.Entry.Number("size"), j.Paper());
        s.Path(Sketch.Rect(View.Width - j.At.X - count * size * 0.55f, j.At.Y - 8, count * size * 1.1f, 12, 5), s.Down(j.At.Y - 8, j.At.Y + 4, (0,
            Stuff.Cream[0]), (1, Stuff.Cream[3])));
        // Centred on the middle of the row: 3 apples of 62 lie at about -63, 0 and 63. Their feet
        // are 2 below the upper edge of the tray, so they seem to stand in it.
        for (var i = 0; i < count; i++)
            s.From(View.Width - j.At.X + (i - (count - 1) / 2f) * size * 1.02f, j.At.Y - 6, () =>
            {
                // The stick starts inside the apple, which is painted over its lower end.
                s.Stroke("M0 -30L3 -84", Stuff.Honey[3], 5);
                s.Stroke("M-1 -30L2 -84", Stuff.Honey[0], 2.4f);
                s.Path("M0 -46C-34 -60 -40 -2 -14 0H14C40 -2 34 -60 0 -46Z", s.Radial(-11, -34, 52, (0, "#ff9c90"), (0.3f, "#f03c4c"), (0.75f,
                    "#a81c44"), (1, "#601438")));
                s.From(-13, -34, () => s.Ellipse(0, 0, 4, 9, "#ffffff", 0.85f), 24);
                s.Path("M-24 -4Q0 8 24 -4Q20 2 0 2Q-20 2 -24 -4Z", "#d02848");
            }, s.Chance.Between(-5, 5), size / 62);
        return new() { Back = s.Finish(), Shows = ["Apple"], Spots = { [""] = new(Resting.Wall) } };
    }

    /// <summary>Clouds of sugar on paper cones. count; size: the height of one.</summary>
    public static Piece SugarClouds(Joiner j)
    {
        var (count, size, s) = ((int)j.Entry.Number("count"), j.Entry.Number("size"), j.Paper());
        for (var i = 0; i < count; i++)
        {
            var sugar = i % 3 == 1 ? Stuff.Emerald : Stuff.Rose;
            // The drawing is about 100 high and 62 wide, so size / 100 makes size the height. At
            // half a size apart the clouds overlap, and every second one stands slightly higher.
            s.From(View.Width - j.At.X + (i - (count - 1) / 2f) * size * 0.5f, j.At.Y - i % 2 * size * 0.05f, () =>
            {
                s.Path("M-9 -46L0 0L9 -46Z", s.Across(-9, 9, (0, "#ffffff"), (0.5f, "#fff0d8"), (1, "#c89ca8")));
                s.Ellipse(4, -64, 27, 30, s.Shade, 0.3f, 4);
                foreach (var (cx, cy, r) in ((float, float, float)[])[(-13, -52, 14), (13, -52, 14), (0, -56, 19), (-16, -68, 15), (16, -69, 15), (0, -80, 19)])
                    s.Ellipse(cx, cy, r, r, s.Radial(cx - r * 0.4f, cy - r * 0.5f, r * 1.7f, (0, sugar[0].Mix("#ffffff", 0.5f)), (0.5f, sugar[0]),
                        (1, sugar[1])));
                for (var k = 0; k < 4; k++) s.Stroke($"M{-18 + k * 4} {-62 - k * 6}q14 -9 27 1", "#ffffff", 2, 0.35f);
            }, s.Chance.Between(-9, 9), size / 100);
        }
        return new() { Back = s.Finish(), Shows = ["Sugar"], Spots = { [""] = new(Resting.Wall) } };
    }
}
