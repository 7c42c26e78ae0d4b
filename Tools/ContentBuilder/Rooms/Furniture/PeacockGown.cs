/*
 * Draws a gown on its dummy as two layers that things can be put between: a wheel of feathers at
 * the back, and skirt, bust and bodice in front. Draw hangs both on the projected neck point and
 * works in units that count downwards from it. Over and Puff map the overskirt and its swag, while
 * Plume and the skirt share Eye. Later strokes cover earlier ones, so the order of steps shapes
 * the picture.
 */
using System.Numerics;

namespace ContentBuilder;

/// <summary>The leading lady's gown on its dummy: a hooped skirt over tiers of lace, and a peacock's wheel for a collar.</summary>
public static class PeacockGown
{
    const float Waist = 42, Hem = 142, Wide = 74;

    /// <summary>at: x and z. floor: the height of what it stands on. size: how much larger than life it is.</summary>
    public static Piece Draw(Joiner j)
    {
        var ((x, z), size, silk, wheel, s) = (j.Entry.Range("at"), j.Entry.Number("size"), Stuff.Emerald, j.Paper(), j.Paper());
        // The neck lies Hem * size above the floor, so that y = Hem in the drawing lands on the
        // floor once k has scaled it. x is negated, as Joiner.Width does too.
        var (neck, k, brass) = (s.At(-x, j.Entry.Number("floor") + Hem * size, z), s.Scale(z) * size, Stuff.Brass);
        wheel.From(neck.X, neck.Y + 14 * k, () =>
        {
            // The longest ring comes first, so shorter plumes lie over it. Within a ring those
            // turned farthest from upright come first, which leaves the middle one uppermost.
            foreach (var (count, length, spread) in ((int, float, float)[])[(11, 0.92f, 180), (10, 0.66f, 164), (7, 0.42f, 150)])
                foreach (var turn in Drapery.Steps(count - 1).Select(t => (t - 0.5f) * spread).OrderByDescending(MathF.Abs))
                    wheel.From(0, 0, () => Plume(wheel), turn, length);
        }, scale: k);
        s.From(neck.X, neck.Y, () =>
        {
            s.Ellipse(4, Hem + 4, Wide + 6, 17, s.Shade, 0.7f, 4);
            for (var tier = 5; tier >= 0; tier--)
                s.Stroke(s.Skirt(Waist + tier * 15, 10 + tier * 8, Waist + 22 + tier * 16, 22 + tier * 8.5f, 8 + tier * 2, Stuff.Cream, 0.55f), brass[1], 1);
            foreach (var side in (float[])[-1, 1])
            {
                var edge = Drapery.Steps(24).Select(v => Over(0, v)).Concat(Drapery.Steps(40).Select(u => Over(u, 1))).ToArray();
                s.Shadow(Sketch.Polygon(0, [.. edge, Over(1, 0.5f), Over(1, 0)]), 0.6f, 3, new(-side * 2, 2));
                // Flipping u on the left half makes it grow to the right on both sides. The shade
                // runs from -Wide to Wide, across the whole skirt and not each half.
                s.Path(s.Folds((u, v) => Over(side < 0 ? 1 - u : u, v), 4, silk, 0.8f), s.Across(-Wide, Wide, (0.3f, s.Shade.At(0)), (1, s.Shade.At(0.35f))));
                s.Stroke(Sketch.Line(edge), brass[3], 4.6f);
                s.Stroke(Sketch.Line(edge), brass[1], 3.2f);
                s.Stroke(Sketch.Line(edge), brass[0], 1.7f, 1, [0.01f, 3.4f]);
                foreach (var u in (float[])[0.2f, 0.48f, 0.76f]) s.From(Over(u, 0.86f).X, Over(u, 0.86f).Y, () => Eye(s), -side * u * 12, 0.72f);
                for (var i = 0; i < 26; i++)
                {
                    var sequin = Over(s.Chance.Between(0.08f, 0.95f), s.Chance.Between(0.3f, 0.78f));
                    s.Ellipse(sequin.X, sequin.Y, 0.7f, 0.7f, brass[0], s.Chance.Between(0.4f, 1));
                }
                // the swag over the hip
                var hem = Sketch.Line(Drapery.Steps(24).Select(v => Puff(1, v)));
                s.Shadow(hem + "Z", 0.6f, 2.5f, new(0, 3));
                s.Folds(Puff, 3, Stuff.Blue, 0.8f);
                s.Stroke(hem, brass[1], 1.8f);

                // u runs from the front opening (0) to the side (1), v from waist to hem. At v = 0
                // the panel spans x 0 to 11 at y 42; at v = 1 it spans 30 to 74, and its lower
                // edge rises from y 153 at the opening to about 143.6 at the side.
                Vector2 Over(float u, float v)
                {
                    var (inner, outer) = (30 * MathF.Pow(v, 0.9f), 11 + (Wide - 11) * MathF.Pow(float.SinPi(v / 2), 0.62f));
                    return new(side * (inner + (outer - inner) * u), Waist + (Hem - Waist + 11 * MathF.Sqrt(1 - u * u * 0.98f) + float.SinPi(u * 8)) * v);
                }
                // Here u runs down and v across, so they change places in the call. The lower edge
                // reaches 0.08 of the skirt's length at the front, 0.38 halfway and 0.28 at the
                // side.
                Vector2 Puff(float u, float v) => Over(v, u * (0.08f + 0.2f * v + 0.2f * float.SinPi(v))) + new Vector2(0, 6 * (1 - v));
            }
            s.Bust();
            s.Bodice(silk, Stuff.Blue);
            s.Stroke("M-6 -1Q0 13 6 -1", "#ffffff", 2.2f, 1, [0.01f, 2.5f]);
        }, scale: k);
        return new()
        {
            Back = wheel.Finish(), Front = s.Finish(), Distance = z, Shows = ["Dress", "Feather", "Peacock"],
            Spots = { ["wheel"] = new(Resting.Wall, null, true), [""] = new(Resting.Wall), ["top"] = new(Resting.Stand, neck.Y - 11 * k) },
        };

        void Plume(Sketch on)
        {
            const string Vane = "M0 0Q-15 -52 -14 -72Q-12 -90 0 -96Q12 -90 14 -72Q15 -52 0 0Z";
            on.Shadow(Vane, 0.45f, 2);
            on.Path(Vane, on.Down(-96, 0, (0, "#3cb87c"), (0.22f, silk[2]), (0.55f, silk[3]), (1, silk[4])));
            on.Inside(Vane, () =>
            {
                // A remainder keeps its sign in C#, so y % 8 alternates between -6 and -2 here:
                // -86 takes silk[4], -82 takes silk[0].
                for (var y = -86; y < -20; y += 4) on.Stroke($"M-16 {y - 14}L0 {y}L16 {y - 14}", silk[y % 8 == -2 ? 0 : 4], 0.6f, 0.35f);
            });
            on.Stroke(Vane, brass[1], 0.7f, 0.9f);
            on.Stroke(new(0, 0), new(0, -66), brass[0], 0.8f, 0.8f);
            on.From(0, -75, () => Eye(on));
        }
    }

    static void Eye(Sketch s)
    {
        s.Path("M0 -13Q10 -5 9 3A9 9 0 0 1 -9 3Q-10 -5 0 -13Z", s.Down(-13, 12, (0, Stuff.Brass[0]), (1, Stuff.Brass[2])));
        s.Ellipse(0, 2.5f, 6.2f, 6.8f, "#38b8e8");
        s.Ellipse(0, 3.5f, 3.6f, 4, "#28287c");
        s.Ellipse(-1.3f, 1.8f, 1, 1, "#ffffff", 0.8f);
    }
}
