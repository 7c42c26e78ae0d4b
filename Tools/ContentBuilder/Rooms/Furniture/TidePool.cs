/*
 * Paints a pool on two sheets, so that things can lie or stand in it, and tufts of weed to go with
 * it. Draw puts the bank, the bed, its creatures and the far stones on Back, then the translucent
 * surface and the near stones on Front. Its local functions share the pool's centre, half sizes
 * and seed; On turns a direction into a point of the uneven edge, and Rim and Stones both follow
 * it, which keeps outline and stones together. Weed is a piece of its own.
 */
using System.Numerics;

namespace ContentBuilder;

/// <summary>Water that the sea has left between stones. What lies in it is seen through its surface, and its near rim hides more.</summary>
public static class TidePool
{
    static readonly Stuff rock = new("#f0e8e8", "#b0b0c8", "#787ea2", "#4a527c", "#283058");

    /// <summary>at: its middle. size: half its width and height.</summary>
    public static Piece Draw(Joiner j)
    {
        var ((left, y), (w, h), s, front) = (j.Entry.Range("at"), j.Entry.Range("size"), j.Paper(), j.Paper());
        // The seed comes from the place and not from chance, so On gives the same edge whenever it
        // is asked, while pools at different places differ in shape.
        var (x, chance, seed) = (View.Width - left, s.Chance, left * 0.013f);
        var pool = Rim(1, 0);

        // Its bed, and what grows there.
        s.Path(Rim(1.1f, 4), s.Shade, 0.4f, 8);
        // Slightly larger than the pool and a little lower; the water painted over it leaves a
        // strip of bank.
        s.Path(Rim(1.07f, 2), s.Down(y - h, y + h, (0, "#a8988c"), (1, "#6c5c7c")));
        s.Path(pool, s.Down(y - h, y + h, (0, "#1f6c88"), (0.2f, "#3c9ca4"), (0.5f, "#7cccbc"), (0.82f, "#bce4cc"), (1, "#8cc4b8")));
        // What follows is scattered over a rectangle around the pool and cut to its outline here.
        s.Inside(pool, () =>
        {
            for (var i = 0; i < w / 3; i++)
            {
                var (px, py, r) = (x + chance.Between(-w, w), y + chance.Between(-0.6f, 0.95f) * h, chance.Between(4, 13));
                s.Ellipse(px + 3, py + 3, r, r * 0.55f, "#1c5c7c", 0.4f, 2);
                s.Ellipse(px, py, r, r * 0.6f, s.Down(py - r, py + r, (0, (i % 4) switch { 0 => "#f0e4dc", 1 => "#a0b8c4", 2 => "#d8b8bc", _ => "#7ca4b0" }), (1, "#4c8494")));
            }
            // The bound is not a whole number, so the count is in effect rounded up: a half width
            // of 130 gives 3.1 and thus four starfish. Even a small pool gets one.
            for (var i = 0; i < w / 42; i++) Starfish(x + chance.Between(-0.85f, 0.85f) * w, y + chance.Between(-0.1f, 0.7f) * h, chance.Between(13, 20), i % 2 == 0 ? "#ff9c78" : "#f0a8c8");
            for (var i = 0; i < w / 60; i++) Urchin(x + chance.Between(-0.8f, 0.8f) * w, y + chance.Between(-0.3f, 0.6f) * h, chance.Between(13, 19));
            for (var i = 0; i < w / 18; i++) Blade(s, x + chance.Between(-0.98f, 0.98f) * w, y - h * chance.Between(0.1f, 0.5f), h * chance.Between(0.3f, 0.7f));
        });
        // Since y grows downwards, 186 to 354 is the far side, from left to right. On the back
        // sheet these stones stay behind whatever is in the water.
        Stones(s, 186, 354, 4, 0.9f);

        // The surface: the sky in its far part, nets of light, and stones and weed along its near rim.
        front.Inside(pool, () =>
        {
            // Thin colours only, so that the bed and what lies in the pool show through.
            front.Path(pool, front.Down(y - h, y + h, (0, ((Hue)"#e8fff4").At(0.42f)), (0.3f, ((Hue)"#7ce0d4").At(0.3f)), (1, ((Hue)"#2c9cac").At(0.34f))));
            for (var i = 0; i < w / 4; i++)
            {
                var (px, py, r) = (x + front.Chance.Between(-w, w), y + front.Chance.Between(-0.7f, 1) * h, front.Chance.Between(14, 34));
                front.Stroke($"M{px - r} {py}q{r * 0.5f} {-r * 0.34f} {r} {-r * 0.05f}t{r} {r * 0.12f}m{-r} {-r * 0.1f}q{r * 0.1f} {r * 0.3f} {-r * 0.3f} {r * 0.42f}", "#f0fff4", 1.8f, 0.34f);
            }
            // Glints of sky, kept to the far half and gathered left of the middle.
            for (var i = 0; i < w / 16; i++)
                front.Ellipse(x - w * 0.25f + front.Chance.Between(-0.5f, 0.5f) * w, y + front.Chance.Between(-0.9f, -0.2f) * h, front.Chance.Between(8, 30), front.Chance.Between(1, 2.4f), "#fffdf0", 0.8f);
        });
        front.Stroke(pool, "#f4fff8", 2.2f, 0.6f);
        // The near side, again from left to right and so with falling angles. On the front sheet
        // these stones hide the feet of what stands in the water.
        Stones(front, 176, 4, h * 0.2f, 1);
        // The distance is taken close to the near rim, at 0.9 of the half height, and not at the
        // pool's middle.
        return new()
        {
            Back = s.Finish(), Front = front.Finish(), Distance = j.View.DepthOf(y + h * 0.9f),
            Spots = { ["in"] = new(Resting.Wall, null, true), ["stand"] = new(Resting.Stand, null, true), ["rim"] = new(Resting.Stand), ["front"] = new(Resting.Wall) },
        };

        Vector2 On(float way, float size)
        {
            // Directions are in degrees: 0 is right, 90 the near side, 270 the far side.
            var a = float.DegreesToRadians(way);
            // Three waves make the edge uneven, between 0.67 and 1.21 of the plain ellipse. They
            // repeat 2, 3 and 7 times in a round; whole numbers are needed for the outline to meet
            // itself at 360.
            var uneven = 0.94f + 0.13f * MathF.Sin(a * 2 + seed) + 0.1f * MathF.Sin(a * 3 + seed * 3) + 0.04f * MathF.Sin(a * 7 + seed * 2);
            return new(x + MathF.Cos(a) * w * size * uneven, y + MathF.Sin(a) * h * size * uneven);
        }
        // Large ones and small ones, and here and there nothing but the bank.
        void Stones(Sketch on, float from, float to, float down, float tall)
        {
            // Set anew in the loop's body before the loop's own step reads it, so the way onwards
            // fits the stone just chosen.
            var step = 0f;
            for (var way = from; from < to ? way < to : way > to; way += from < to ? step : -step)
            {
                // The power favours small stones: a draw of 0.5 becomes about 0.29. The step then
                // lies between 8 and 28 degrees.
                var size = MathF.Pow(on.Chance.Next(), 1.8f);
                step = 8 + size * 20;
                // This comes after step is set, so a stone left out still leaves a gap of its own
                // size. About one in four is skipped.
                if (on.Chance.Next() < 0.26f) continue;
                var p = On(way, 1.03f + size * 0.06f);
                on.Stone(p.X, p.Y + down * (0.5f + size), w * (0.09f + size * 0.28f), h * (0.16f + size * 0.5f) * tall, on.Chance.Next() < 0.4f ? on.Chance.Between(0.3f, 0.7f) : 0, rock);
            }
        }
        // 72 points, 5 degrees apart, make one full round.
        string Rim(float size, float down) => Sketch.Polygon(0, [.. Enumerable.Range(0, 72).Select(i => On(i * 5, size) + Vector2.UnitY * down)]);
        void Starfish(float px, float py, float r, Hue colour) => s.From(px, py, () =>
        {
            // Ten corners, by turns 1.2 and 0.46 of r from the centre, give five arms, the first
            // pointing up. The factor 0.72 flattens them, as the bed is seen at a slant.
            var shape = Sketch.Polygon(r * 0.24f, [.. Enumerable.Range(0, 10).Select(k => new Vector2(MathF.Sin(k * MathF.Tau / 10), -MathF.Cos(k * MathF.Tau / 10) * 0.72f) * r * (k % 2 == 0 ? 1.2f : 0.46f))]);
            s.Shadow(shape, 0.35f, 2, new(3, 3));
            s.Path(shape, s.Down(-r, r, (0, colour), (1, colour.Mix("#a04880", 0.5f))));
            // One dot on each arm, at the same angles as the long corners; 0.36 is 0.5 with the
            // same flattening.
            for (var k = 0; k < 5; k++) s.Ellipse(MathF.Sin(k * MathF.Tau / 5) * r * 0.5f, -MathF.Cos(k * MathF.Tau / 5) * r * 0.36f, 1.8f, 1.5f, "#fff4e0", 0.9f);
        }, chance.Between(-30, 30));
        void Urchin(float px, float py, float r)
        {
            // The if below does not choose: "is var" matches whatever it is given and merely names
            // the direction. The spines start at the centre, and the body drawn afterwards covers
            // their inner ends.
            for (var k = 0; k < 26; k++)
                if (new Vector2(MathF.Cos(k * MathF.Tau / 26), MathF.Sin(k * MathF.Tau / 26) * 0.8f) is var way) s.Stroke(new Vector2(px, py), new Vector2(px, py) + way * r * chance.Between(1.3f, 1.7f), k % 2 == 0 ? "#5c3c7c" : "#8c5c9c", 2.2f);
            s.Knob(px, py, r * 0.9f, r * 0.74f, "#b484c4", "#3c2c64", 4);
        }
    }

    static void Blade(Sketch s, float x, float y, float h)
    {
        // h is the blade's own height here, and w half the width of its foot. The tip leans by up
        // to 0.3 of the height.
        var (lean, w) = (s.Chance.Between(-0.3f, 0.3f) * h, s.Chance.Between(3, 6.5f));
        s.Path($"M{x - w} {y}Q{x - w - lean * 0.5f} {y - h * 0.5f} {x + lean} {y - h}Q{x + w + lean * 0.3f} {y - h * 0.4f} {x + w} {y}Z", s.Down(y - h, y, (0, "#a8e08c"), (0.5f, "#3c9c7c"), (1, "#1c6474")));
    }

    /// <summary>A tuft of weed before which nothing is safe from being overlooked. size: its width and height.</summary>
    public static Piece Weed(Joiner j)
    {
        // Here size is the full width and height, while in Draw it is half of them.
        var (x, y, (w, h), red, s) = (View.Width - j.At.X, j.At.Y, j.Entry.Range("size"), j.Entry.Flag("red"), j.Paper());
        s.Ellipse(x + 4, y, w * 0.5f, 5, s.Shade, 0.4f, 4);
        for (var i = 0; i < w / 5; i++)
        {
            var (t, tall) = (s.Chance.Between(-0.5f, 0.5f), h * s.Chance.Between(0.55f, 1));
            // The same t places foot and tip, but the tip goes further out, so the tuft opens like
            // a fan: at a width of 100, t = 0.5 puts the foot 30 from the middle and the tip about
            // 55. bend pushes the lower and the upper half of a leaf opposite ways, into an S.
            var (foot, tip, thick, bend) = (x + t * w * 0.6f, x + t * w * 1.1f + s.Chance.Between(-8, 8), s.Chance.Between(4, 8), s.Chance.Between(-12, 12));
            var ink = red ? s.Down(y - tall, y, (0, "#ffb09c"), (0.45f, "#c85878"), (1, "#6c3068")) : s.Down(y - tall, y, (0, "#b8e48c"), (0.45f, i % 2 == 0 ? "#4ca880" : "#74a85c"), (1, "#1f5c6c"));
            s.Path($"M{foot - thick * 0.6f} {y}C{foot - thick + bend} {y - tall * 0.4f} {tip - thick - bend} {y - tall * 0.6f} {tip} {y - tall}C{tip + thick * 0.8f - bend} {y - tall * 0.55f} {foot + thick + bend} {y - tall * 0.4f} {foot + thick * 0.6f} {y}Z", ink);
        }
        return new() { Back = s.Finish(), Shows = ["Coral"] };
    }
}
