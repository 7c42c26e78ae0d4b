/*
 * Paints the goods of a dressing room, each method on a sheet of its own that Finish closes once
 * all is drawn. The paper runs mirrored to the room, so every x from the entry is turned with
 * View.Width - x, and the lights are turned back the same way. Smaller things are drawn around
 * their foot at (0, 0), with y negative upwards, and then moved and scaled. Parts are painted from
 * back to front, and some rely on being half hidden by the next one.
 */
using System.Numerics;

namespace ContentBuilder;

/// <summary>What actors and their dressmaker have around them, in units of the room.</summary>
public static class DressingRoom
{
    /// <summary>
    /// The order counts: Hatboxes takes only the first six, which leaves out the cream of its own
    /// stripes, while Bolts goes through all of them.
    /// </summary>
    static readonly Stuff[] cloths = [Stuff.Velvet, Stuff.Emerald, Stuff.Brass, Stuff.Blue, Stuff.Rose, Stuff.Plum, Stuff.Cream, Stuff.Red];

    /// <summary>An arched mirror with lamps all around its frame.</summary>
    public static Piece Mirror(Joiner j)
    {
        const float Frame = 17;
        var ((left, right), (top, bottom), s, light, brass) = (j.Entry.Range("x"), j.Entry.Range("y"), j.Paper(), j.Paper(), Stuff.Brass);
        // r is the radius of the middle of the frame, where the bulbs sit; the frame reaches Frame
        // to either side of it. From 100 to 300 with top at 50, r is 83 and spring 150, so the
        // outer arch has radius 100 and just touches top.
        var (x, r) = (View.Width - (left + right) / 2, (right - left) / 2 - Frame);
        var spring = top + Frame + r;
        s.Shadow(Arch(r + Frame), 0.6f, 8, new(5, 6));
        s.Path(Arch(r + Frame), s.Linear(new(x - r, top), new(x + r, bottom), (0, brass[1]), (0.5f, brass[2]), (1, brass[3])));
        s.Stroke(Arch(r + Frame - 2), brass[0], 2.5f, 0.8f);
        s.Inside(Arch(r - Frame), () =>
        {
            s.Path(Arch(r), s.Linear(new(x - r, top), new(x + r, bottom), (0, "#b8c4ec"), (0.5f, "#8878bc"), (1, "#b884ac")));
            // the room in it, as far as one can tell through old glass
            s.Path($"M{x + r} {top}H{x + r * 0.1f}Q{x + r * 0.3f} {spring + r * 0.4f} {x + r * 0.7f} {spring + r * 0.7f}L{x + r * 0.5f} {bottom}H{x + r}Z", Stuff.Velvet[2], 0.4f, 4);
            s.Path(Sketch.Rect(x - r, bottom - 56, r * 2, 60), Stuff.Plum[3], 0.35f, 4);
            foreach (var (from, width) in ((float, float)[])[(0.1f, 44), (0.62f, 14)])
                s.Stroke(new(x + r * from, top), new(x + r * (from - 1.5f), bottom), "#ffffff", width, 0.2f);
            s.Stroke(Arch(r - Frame), s.Shade, 10, 0.3f);
        });
        s.Stroke(Arch(r - Frame), brass[3], 3);
        // Bulbs on each straight side, as far apart as those on the arch. With r = 83 that is
        // about 37, so 250 of height gives 6.
        var down = (int)((bottom - spring) / (r * MathF.PI / 7));
        // Seven steps give 8 bulbs on the arch, the first and last at the height of spring. The
        // sides therefore start at i = 2, where i / 2 is 1, one step lower; even i goes to the
        // left on the paper, odd i to the right.
        var bulbs = Drapery.Steps(7).Select(t => new Vector2(x + r * float.CosPi(t), spring - r * float.SinPi(t)))
            .Concat(Enumerable.Range(2, down * 2).Select(i => new Vector2(x + (i % 2 * 2 - 1) * r, spring + i / 2 * r * MathF.PI / 7))).ToList();
        foreach (var bulb in bulbs)
        {
            s.Ellipse(bulb.X, bulb.Y, 15, 15, brass[3]);
            // Drawn on both sheets, as the shining one holds nothing but the bulbs. Each sheet
            // supplies the gradient for its own ellipse.
            foreach (var on in (Sketch[])[s, light]) on.Ellipse(bulb.X, bulb.Y, 12, 12, on.Radial(bulb.X, bulb.Y, 12, (0.5f, "#fffdf0"), (1, "#ffd880")));
        }
        return new()
        {
            Back = s.Finish(), Shining = light.Finish(), Shows = ["Mirror", "Bulb"], Spots = { [""] = new(Resting.Wall), ["top"] = new(Resting.Stand, top + 2) },
            Glows = [new(View.Width - x, spring + r / 2, r * 3.4f, "#ffc060", 0.8f, Soft: true), .. bulbs.Select(b => new Glow(View.Width - b.X, b.Y, 52, "#ffc870", 0.5f))],
        };

        // All radii share the same spring and bottom, so the arches are concentric and the frame
        // has no bar below the glass.
        string Arch(float radius) => $"M{x - radius} {bottom}V{spring}A{radius} {radius} 0 0 1 {x + radius} {spring}V{bottom}Z";
    }

    /// <summary>Striped round boxes on one another, each smaller than the one below.</summary>
    public static Piece Hatboxes(Joiner j)
    {
        var (x, y, half, count, s) = (View.Width - j.At.X, j.At.Y, j.Entry.Number("width") / 2, j.Entry.Number("count"), j.Paper());
        var first = (int)s.Chance.Between(0, cloths.Length);
        s.Ellipse(x + 4, y - 2, half * 1.15f, half * 0.2f, s.Shade, 0.6f, 4);
        for (var i = 0; i < count; i++, half *= 0.84f)
        {
            // bulge is how far the round edges seem to open, more the deeper y lies below the
            // horizon: 400 below it gives 0.25, so 15 for a half width of 60. It is worked out
            // anew for each box, as y rises with the pile.
            var (cloth, height, bulge) = (cloths[(first + i) % 6], half * 0.95f, half * Math.Clamp((y - j.View.Horizon) / 1600, 0.04f, 0.3f));
            var body = Drum(half * 0.95f, y - height, y - bulge);
            s.Path(body, cloth[1]);
            s.Inside(body, () =>
            {
                // Stripes evenly spaced around a cylinder: the cosine crowds them towards the
                // sides and the sine narrows them there. The extra 9 runs past the curved bottom,
                // where the outline cuts it off.
                for (var t = 0.08f; t < 1; t += 0.14f) s.Path(Sketch.Rect(x - half * float.CosPi(t), y - height, half * 0.2f * float.SinPi(t), height + 9), Stuff.Cream[0], 0.85f);
                s.Path(body, s.Across(x - half, x + half, (0, s.Shade.At(0.2f)), (0.3f, s.Shade.At(0)), (1, s.Shade.At(0.55f))));
                // Reaches a little lower than the lid that is painted next, so a dark rim stays
                // visible under it.
                s.Shadow(Drum(half, y - height, y - height * 0.72f), 0.6f, 2.5f);
            });
            y -= height + bulge * 0.5f;
            s.Path(Drum(half, y, y + height * 0.24f), s.Across(x - half, x + half, (0, cloth[2]), (0.3f, cloth[1]), (1, cloth[3])));
            s.Ellipse(x, y, half, bulge, s.Across(x - half, x + half, (0, cloth[0]), (1, cloth[2])));
            // The next box stands with its front edge on this lid, 0.7 of the way from the middle
            // to the rim. With half 60 and bulge 15, y has risen by 57 + 7.5 - 10.5 = 54.
            y += bulge * 0.7f;

            string Drum(float r, float from, float to) => $"M{x - r} {from}V{to}A{r} {bulge} 0 0 0 {x + r} {to}V{from}Z";
        }
        return new() { Back = s.Finish(), Shows = ["Box"], Spots = { ["top"] = new(Resting.Stand, y - 1) } };
    }

    /// <summary>Curls on a wooden head.</summary>
    public static Piece Wig(Joiner j)
    {
        var (size, hair, wood, s) = (j.Entry.Number("size"), j.Wood("hair", Stuff.Cream), Stuff.Honey, j.Paper());
        s.From(View.Width - j.At.X, j.At.Y, () =>
        {
            s.Ellipse(3, -1, 22, 4, s.Shade, 0.6f, 2.5f);
            s.Cloth("M-17 0Q-16 -7 -5 -9L-4 -30H4L5 -9Q16 -7 17 0Q0 4 -17 0Z", 17, Stuff.Walnut);
            // The hair goes behind the head and the curls over both. It reaches up to -92, so a
            // thing on the top spot, at -86, sinks in slightly.
            s.Knob(0, -68, 23, 24, hair[0], hair[3], 6);
            s.Knob(0, -45, 16, 21, wood[0], wood[2], 4);
            foreach (var (cx, cy, r) in ((float, float, float)[])[(20, -30, 7.5f), (21, -42, 8), (20, -54, 8.5f), (9, -65, 10)])
                foreach (var side in (float[])[1, -1])
                {
                    s.Knob(cx * side, cy, r, r * 0.9f, hair[0], hair[3], 2);
                    s.Stroke($"M{cx * side - r * 0.5f} {cy}a{r * 0.5f} {r * 0.45f} 0 1 1 {r * 0.5f} {r * 0.4f}", hair[3], 1, 0.7f);
                }
        }, scale: size);
        return new() { Back = s.Finish(), Shows = ["Wig"], Spots = { ["top"] = new(Resting.Stand, j.At.Y - 86 * size) } };
    }

    /// <summary>A machine in green enamel with gold lines, turned by hand.</summary>
    public static Piece SewingMachine(Joiner j)
    {
        var (s, iron, brass) = (j.Paper(), Stuff.Iron, Stuff.Brass);
        s.From(View.Width - j.At.X, j.At.Y, () =>
        {
            s.Ellipse(4, -1, 62, 6, s.Shade, 0.6f, 3);
            s.Path(Sketch.Rect(-58, -10, 116, 11, 4), s.Down(-10, 1, (0, Stuff.Oak[0]), (1, Stuff.Oak[3])));
            // Drawn before the enamel body, which hides the ends where both iron parts enter it.
            s.Stroke("M38 -36V-13h-7M-24 -68V-86", iron[0], 2.4f);
            s.Path(Sketch.Rect(-30, -84, 12, 14, 2), s.Across(-30, -18, (0, Stuff.Velvet[0]), (1, Stuff.Velvet[2])));
            s.Path("M-44 -10Q-38 -16 -40 -54Q-40 -70 -22 -70Q6 -64 30 -71Q48 -73 48 -58V-34Q38 -26 29 -34V-48Q6 -44 -12 -48Q-20 -22 -10 -10Z",
                s.Down(-72, -10, (0, Stuff.Emerald[0]), (0.18f, Stuff.Emerald[1]), (1, Stuff.Emerald[3])));
            s.Stroke("M-22 -59q10 -5 20 1t22 -1t18 -1M-29 -44q-4 12 0 26", brass[1], 1.8f);
            s.Stroke("M-24 -80L38 -72", Stuff.Velvet[0], 1);
            s.Knob(-49, -52, 6, 21, brass[0], brass[3], 2);
        }, scale: j.Entry.Number("size"));
        return new() { Back = s.Finish(), Shows = ["Machine"] };
    }

    /// <summary>Rolls of cloth in a heap, seen from their ends. count: how many lie in the lowest row.</summary>
    public static Piece Bolts(Joiner j)
    {
        var (count, r, s) = ((int)j.Entry.Number("count"), j.Entry.Number("radius"), j.Paper());
        var next = (int)s.Chance.Between(0, cloths.Length);
        for (var i = 0; i < count * 2 - 1; i++)
        {
            var (cloth, upper) = (cloths[next++ % cloths.Length], i / count);
            // The upper row has one roll less and is shifted by r: with 3 below, they lie at -2, 0
            // and 2 times r, and those above at -1 and 1. Touching circles would need about 1.73 r
            // between the rows, so 1.72 leaves no gap.
            var (x, y) = (View.Width - j.At.X + (i % count * 2 + upper - count + 1) * r, j.At.Y - r - upper * r * 1.72f);
            s.Ellipse(x + 3, y + 2, r, r, s.Shade, 0.6f, 3);
            s.Roll(new(x, y), r, cloth);
        }
        return new() { Back = s.Finish(), Shows = ["Yarn"] };  // from its end, a roll of cloth looks like a ball of wool
    }
}
