/*
 * Builds a fir from storeys, one call of Branches for each, and a star for its top. A storey is
 * painted from the dark body outwards: twigs row by row, then candles with baubles between them.
 * The local methods of Branches share its sheets and its list of glows, so a candle adds its
 * painted flame, its light and its glow in one go. Input x is mirrored for painting and turned
 * back for the glows.
 */
using System.Numerics;

namespace ContentBuilder;

/// <summary>A fir with candles, storey by storey from the lowest on: things hang between them.</summary>
public static class Fir
{
    static readonly Stuff needles = new("#a8e0c0", "#4fa88c", "#267a74", "#17525e", "#12304c");

    /// <summary>A storey of branches with candles and baubles; the next one above half hides what hangs in it.</summary>
    public static Piece Branches(Joiner j)
    {
        var ((mx, top), (w, h), s, light) = (j.Entry.Range("at"), j.Entry.Range("size"), j.Paper(), j.Paper());
        var (x, chance, glows) = (View.Width - mx, s.Chance, new List<Glow>());
        // The skirt is the dark inside of the storey, seen through the gaps between twigs. It must
        // come first, as the twigs cover nearly its whole surface.
        var skirt = $"M{x} {top}Q{x - w * 0.2f} {top + h * 0.6f} {x - w * 0.47f} {top + h * 0.86f}Q{x} {top + h * 1.06f} {x + w * 0.47f} {top + h * 0.86f}Q{x + w * 0.2f} {top + h * 0.6f} {x} {top}Z";
        s.Shadow(skirt, 0.6f, 12, new(6, 18));
        s.Path(skirt, s.Across(x - w / 2, x + w / 2, (0, needles[3]), (1, needles[4])));
        // Twigs stand about 44 apart, with at least five steps across: a width of 440 gives ten,
        // and 150 gives five instead of three.
        var lobes = Math.Max(5, (int)(w / 44));
        // Rows go downwards and outwards, from 0.36 of the half width to just over the whole. A
        // later row lies over the tips of the one before.
        for (var row = 0; row < 4; row++)
        {
            var (down, reach) = ((row + 1) / 4f, 0.36f + row * 0.215f);
            for (var i = 0; i <= lobes; i++)
            {
                // Odd rows shift by half a step to fill the gaps above them. Their last twig would
                // then stick out, at u = 1.1 with ten steps, and is skipped.
                var u = (i + row % 2 * 0.5f) / lobes * 2 - 1;
                if (u > 1) continue;
                var away = u * w * 0.5f * reach;
                // Twigs lean outwards by up to 52 degrees, and those in the middle start lower,
                // which bends the row. Those on the left are lit more. The lowest row carries snow
                // throughout, the others by a chance of 0.4.
                Twig(new(x + away, top + h * (down * 0.86f - 0.12f + 0.1f * (1 - u * u))), u * -52, h * chance.Between(0.3f, 0.4f) + 12, -u * 0.5f +
                    chance.Between(-0.2f, 0.3f), row == 3 || chance.Next() < 0.4f);
            }
        }
        var (count, baubles) = (Math.Max(2, (int)(w / 62)), (Stuff[])[Stuff.Red, Stuff.Brass, Stuff.Blue, Stuff.Velvet, Stuff.Copper]);
        for (var i = 0; i < count; i++)
        {
            // Candles keep to equal shares with a little jitter. A bauble follows half a step
            // after its candle, so there is one bauble fewer than candles.
            var u = (i + 0.5f) / count * 2 - 1 + chance.Between(-0.06f, 0.06f);
            Candle(x + u * w * 0.43f, top + h * (0.76f + 0.14f * (1 - u * u)));
            var v = u + 1f / count;
            // The storey's height shifts the order of colours, so that storeys need not start
            // alike: a top of 120 gives 3, and the first bauble is velvet. The top must stay above
            // -37, since a negative remainder is no index.
            if (i + 1 < count) Bauble(x + v * w * 0.4f, top + h * (0.9f + 0.1f * (1 - v * v)), chance.Between(11, 16), baubles[(i + (int)(top / 37)) % 5]);
        }
        return new() { Back = s.Finish(), Shining = light.Finish(), Glows = glows, Shows = ["Bauble", "Tree", "Candle"],
            Spots = { [""] = new(Resting.Wall), ["below"] = new(Resting.Hang), ["top"] = new(Resting.Stand) } };

        void Twig(Vector2 at, float turn, float length, float lit, bool snowy) => s.From(at.X, at.Y, () =>
        {
            // The tone is a fractional index into the needles' five shades, and less light means a
            // higher one. At 1.1 the bright end lies a tenth of the way from shade 1 to 2, and the
            // dark end is shade 3. The limit of 2.9 keeps the next shade within range.
            var (tone, k) = (Math.Clamp(1.9f - lit, 0.6f, 2.9f), length);
            var (bright, dark) = (needles[(int)tone].Mix(needles[(int)tone + 1], tone % 1), needles[Math.Min(4, (int)tone + 2)]);
            var fan = $"M0 0Q{-k * 0.42f} {k * 0.25f} {-k * 0.3f} {k * 0.72f}L{-k * 0.2f} {k * 0.62f}L{-k * 0.13f} {k * 0.92f}L{-k * 0.04f} {k * 0.76f}L{k * 0.04f} {k}L{k * 0.12f} {k * 0.76f}L{k * 0.2f} {k * 0.88f}L{k * 0.24f} {k * 0.6f}L{k * 0.32f} {k * 0.68f}Q{k * 0.4f} {k * 0.25f} 0 0Z";
            s.Shadow(fan, 0.4f, 3, new(3, 5));
            s.Path(fan, s.Linear(new(-k * 0.3f, 0), new(k * 0.3f, k), (0, bright), (1, dark)));
            for (var i = -3; i <= 3; i++) s.Stroke($"M0 {k * 0.12f}Q{i * k * 0.06f} {k * 0.4f} {i * k * 0.09f} {k * (0.84f - MathF.Abs(i) * 0.06f)}",
                i < 1 ? needles[0] : needles[3], 1.4f, 0.35f);
            if (!snowy) return;
            s.Path($"M{-k * 0.24f} {k * 0.34f}Q{-k * 0.2f} {k * 0.02f} {k * 0.02f} 0Q{k * 0.26f} {k * 0.04f} {k * 0.25f} {k * 0.32f}Q{k * 0.15f} {k * 0.24f} {k * 0.08f} {k * 0.42f}Q0 {k * 0.26f} {-k * 0.1f} {k * 0.46f}Q{-k * 0.14f} {k * 0.26f} {-k * 0.24f} {k * 0.34f}Z",
                s.Down(0, k * 0.45f, (0, Snow.White[0]), (0.6f, Snow.White[1]), (1, Snow.White[2])), 0.95f);
        }, turn);
        void Candle(float cx, float cy)
        {
            s.Path(Sketch.Rect(cx - 3.5f, cy - 17, 7, 17, 2), s.Across(cx - 4, cx + 4, (0, "#fffbe8"), (0.5f, "#ffe2a8"), (1, "#d89a68")));
            s.Ellipse(cx, cy, 7, 2.6f, Stuff.Brass[2]);
            // The flame is painted on Back and again on Shining, in the same place. Base and wick
            // end are measured up from cy, the foot of the candle.
            foreach (var on in (Sketch[])[s, light])
                on.Path($"M{cx} {cy - 32}Q{cx + 6} {cy - 22} {cx} {cy - 17}Q{cx - 6} {cy - 22} {cx} {cy - 32}Z", on.Radial(cx, cy - 20, 11, (0,
                    "#ffffff"), (0.5f, "#fff0a0"), (1, "#ffb040")));
            glows.Add(new(View.Width - cx, cy - 22, 64, "#ffb648", 0.5f));
            glows.Add(new(View.Width - cx, cy - 18, 80, "#ffc868", 0.55f, Soft: true));
        }
        void Bauble(float cx, float cy, float r, Stuff glass)
        {
            s.Stroke(new(cx, cy - r - 12), new(cx, cy - r), Stuff.Brass[2], 1.6f);
            s.Shadow($"M{cx - r} {cy}a{r} {r} 0 1 1 {2 * r} 0a{r} {r} 0 1 1 {-2 * r} 0", 0.45f, 3, new(3, 5));
            s.Knob(cx, cy, r, r, glass[0], glass[3], r * 0.35f);
            s.Ellipse(cx - r * 0.35f, cy - r * 0.42f, r * 0.2f, r * 0.13f, "#ffffff", 0.9f);
            // The cap comes last, to cover the joint of thread and glass.
            s.Path(Sketch.Rect(cx - 3.4f, cy - r - 4, 6.8f, 5, 1.5f), Stuff.Brass[1]);
        }
    }

    /// <summary>The star on its top, with rays. at: its middle; radius.</summary>
    public static Piece Star(Joiner j)
    {
        var ((x, y), r, s) = (j.Entry.Range("at"), j.Entry.Number("radius"), j.Paper());
        // Ten points at steps of 36 degrees start straight up and alternate between the full and
        // half the radius, which gives five tips.
        var points = Enumerable.Range(0, 10).Select(i => new Vector2(View.Width - x + MathF.Sin(i * MathF.PI / 5) * r * (i % 2 == 0 ? 1 : 0.5f),
            y - MathF.Cos(i * MathF.PI / 5) * r * (i % 2 == 0 ? 1 : 0.5f))).ToArray();
        var middle = new Vector2(View.Width - x, y);
        s.Path(Sketch.Polygon(5, points), Stuff.Brass[1]);
        // Each facet joins the middle to two neighbouring points, and the remainder closes the
        // circle from point 9 to 0. Light and dark by turns make the star look folded. The rounded
        // shape below softens its outline.
        for (var i = 0; i < 10; i++) s.Path(Sketch.Polygon(0, middle, points[i], points[(i + 1) % 10]), i % 2 == 0 ? Stuff.Brass[2] : Stuff.Brass[0]);
        var light = j.Paper();
        light.Path(Sketch.Polygon(5, points), "#ffd070");
        return new() { Back = s.Finish(), Shining = light.Finish(), Shows = ["Star"],
            Glows = { new(x, y, r * 6, "#ffc050", 0.55f), new(x, y, r * 2, "#fff0b0", 0.6f) } };
    }
}
