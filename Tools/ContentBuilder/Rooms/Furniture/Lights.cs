/*
 * Draws a table lamp, hanging globes and strings of small lamps, and lists the glows that go with
 * them. Each method reads its entry through the Joiner, paints on sheets from Paper and returns a
 * Piece built from the finished sheets. The paper's x runs against the room's: shapes are drawn at
 * View.Width - x, while glows keep the room's x, so a lamp that moves has to move in both. Nothing
 * is kept between calls.
 */
using System.Numerics;

namespace ContentBuilder;

/// <summary>Lamps, placed in units of the room. Their light falls on everything around them.</summary>
public static class Lights
{
    /// <summary>
    /// The lamp is painted from its foot upwards around an origin at the foot, so size scales the
    /// whole drawing at once.
    /// </summary>
    public static Piece TableLamp(Joiner j)
    {
        var (x, y, size, s, brass) = (j.At.X, j.At.Y, j.Entry.Number("size", 1), j.Paper(), Stuff.Brass);
        s.From(View.Width - x, y, () =>
        {
            s.Ellipse(4, 0, 40, 9, s.Shade, 0.6f, 4);
            s.Path("M-30 0Q-30 -12 0 -13Q30 -12 30 0Q0 8 -30 0Z", s.Linear(new(-30, -10), new(30, 4), (0, brass[0]), (0.4f, brass[1]), (1, brass[3])));
            s.Stroke("M0 -10V-96", brass[3], 8);
            s.Stroke("M-1.5 -10V-96", brass[1], 4);
            s.Knob(0, -40, 8, 6, brass[0], brass[3], 1.5f);
            s.Ellipse(0, -88, 34, 9, "#fffbe0");
            s.Path("M-56 -88Q-50 -142 0 -146Q50 -142 56 -88Q0 -74 -56 -88Z",
                s.Linear(new(-50, -140), new(50, -84), (0, "#c8f0c0"), (0.35f, "#5fae8a"), (0.75f, "#2f7a70"), (1, "#24515c")));
            s.Path("M-54 -90Q0 -76 54 -90Q56 -84 50 -83Q0 -69 -50 -83Q-56 -84 -54 -90Z", "#fff3b8");
            s.Stroke("M-40 -104Q-34 -132 -8 -138", "#ffffff", 5, 0.6f);
            s.Knob(0, -148, 7, 5, brass[0], brass[3], 1.5f);
        }, scale: size);
        // The glows lie outside the scaled drawing, so their heights are multiplied by size here:
        // at size 2 the small one sits 160 above the foot. Their radii stay as written.
        return new()
        {
            Back = s.Finish(), Shows = ["Lamp"],
            Glows = { new(x, y - 32 * size, 330, "#ffb040", 0.9f, Soft: true), new(x + 6, y - 2 * size, 190, "#ffa040", 0.42f, Flat: 0.55f),
                new(x, y - 80 * size, 60, "#fff0b0", 0.6f, Flat: 0.35f) },
        };
    }

    /// <summary>Balls of milk glass on chains. Each hangs at x and y, has a radius, and its chain begins at a y.</summary>
    public static Piece Globes(Joiner j)
    {
        var (s, light, glows, brass) = (j.Paper(), j.Paper(), new List<Glow>(), Stuff.Brass);
        foreach (var lamp in j.Entry.List("lamps"))
        {
            var n = lamp.Numbers("at", 4);
            var (x, y, r) = (View.Width - n[0], n[1], n[2]);
            s.Stroke(new(x, n[3]), new(x, y), brass[3], 2.5f);
            s.Stroke($"M{x} {n[3]}V{y}", brass[2], 4.5f, 1, [4, 8]);
            s.Path($"M{x - r * 0.6f} {y - r * 0.78f}q{r * 0.6f} {-r * 1.1f} {r * 1.2f} 0z", s.Across(x - r * 0.6f, x + r * 0.6f, (0, brass[0]), (1, brass[3])));
            s.Knob(x, y + r * 1.05f, r * 0.18f, r * 0.22f, brass[0], brass[3]);
            // The same ball goes on both sheets, over the end of the chain, so that the Shining
            // sheet holds the glass without the chain and brass.
            foreach (var on in (Sketch[])[s, light]) on.Ellipse(x, y, r, r, on.Radial(x, y, r, (0, "#fffbe6"), (0.6f, "#ffe49a"), (1, "#f5a548")));
            glows.Add(new(n[0], y + r, r * 11, "#ffb040", 0.85f, Soft: true));
            glows.Add(new(n[0], y, r * 4.5f, "#ffa848", 0.5f));
            lamp.End();
        }
        return new() { Back = s.Finish(), Shining = light.Finish(), Glows = glows, Shows = ["Lamp", "Lantern", "Bulb"] };
    }

    /// <summary>Strings of small lamps: from x, y to x, y, and how far they sag.</summary>
    public static Piece FairyLights(Joiner j)
    {
        var (s, glows) = (j.Paper(), new List<Glow>());
        Hue[] colours = ["#ffd56a", "#ff9d5c", "#ffe9a8", "#ff8f7a", "#bfe8a8"];
        foreach (var wire in j.Entry.List("strings"))
        {
            var n = wire.Numbers("from", 5);
            s.Stroke(Sketch.Line(Enumerable.Range(0, 25).Select(i => On(i / 24f))), "#2a1a34", 2.4f, 0.9f);
            // Counted along the straight line between the ends, not along the sag: 380 apart gives
            // 10 lamps, at t = 0.05, 0.15 and so on to 0.95. Ends closer than 19 get none.
            var lamps = MathF.Round(Vector2.Distance(On(0), On(1)) / 38);
            for (var i = 0; i < lamps; i++)
            {
                // Two glows are added per lamp, so half their count is the number of lamps so far,
                // and the colours run on from one string to the next. With 14 glows the next lamp
                // takes colour 7 % 5 = 2.
                var ((x, y), colour) = (Split(On((i + 0.5f) / lamps)), colours[glows.Count / 2 % 5]);
                s.Path(Sketch.Rect(x - 2.4f, y, 4.8f, 5, 1), "#3d2a4a");
                s.Path($"M{x} {y + 17}q-6.5 -5 -4 -13h8q2.5 8 -4 13z", colour);
                s.Ellipse(x - 1.2f, y + 8, 1.4f, 2.4f, "#fffbe6");
                glows.Add(new(View.Width - x, y + 10, 34, colour, 0.55f));
                glows.Add(new(View.Width - x, y + 10, 12, "#fff6d0", 0.5f));
            }
            wire.End();

            Vector2 On(float t) => Sketch.Sagging(n, t);
            static (float, float) Split(Vector2 p) => (p.X, p.Y);
        }
        return new() { Back = s.Finish(), Glows = glows };
    }
}
