/*
 * Paints two kinds of window and the light that one throws on a floor. Moonlit and Bay work alike:
 * the sky and town go on the Back sheet, clipped to the opening, and the bars on the Front sheet,
 * so that what is put in the "sky" spot can pass between them. Both use Cloud and Roofs for the
 * view, which rely on that clip to cut what runs past the edge. Panes stands apart and lays nine
 * patches on the ground in perspective.
 */
using System.Numerics;
using SkiaSharp;

namespace ContentBuilder;

/// <summary>Windows that look over the roofs of the town, in units of the room. What flies by lies behind their bars.</summary>
public static class TallWindows
{
    /// <summary>A round arch with a ring in its head, in which the full moon stands.</summary>
    public static Piece Moonlit(Joiner j)
    {
        // The entry counts x from the other side, so the centre is turned round with View.Width.
        // The half width r is the measure for nearly everything that follows.
        var ((left, right), (top, bottom), s, bars) = (j.Entry.Range("x"), j.Entry.Range("y"), j.Paper(), j.Paper());
        var (x, r) = (View.Width - (left + right) / 2, (right - left) / 2);
        // The round head starts at spring, one radius below top, so that its crown just touches
        // top. For x from 200 to 400 and top at 50, r is 100, spring 150, the ring 56 and the
        // moon's height 134.
        var (spring, ring, stone) = (top + r, r * 0.56f, Stuff.Cream);
        var (moon, transom) = (new Vector2(x, spring - r * 0.16f), spring + r * 0.62f);
        // From the widest shape to the narrowest, each covering the middle of the last, so that
        // only rims are left as the frame.
        s.Shadow(Arch(r + 30), 0.7f, 10);
        s.Path(Arch(r + 24), s.Down(top, bottom, (0, "#8f86c8"), (1, stone[3])));
        // A stroke 24 wide along r + 12 fills the stone frame exactly, from r to r + 24. Dashes of
        // 0.1 with gaps of 52 turn it into thin joints between stones.
        s.Stroke(Arch(r + 12), s.Shade, 24, 0.16f, [0.1f, 52]);
        s.Stroke(Arch(r + 23), stone[1], 2, 0.5f);
        s.Inside(Arch(r), () =>
        {
            s.Path(Arch(r), s.Down(top, bottom, (0, "#141450"), (0.45f, "#22307e"), (0.75f, "#41529f"), (1, "#b890c4")));
            // Every ninth star is a large one, and none is placed in the lowest 130 units, where
            // the roofs are.
            for (var i = 0; i < 110; i++) Star(s.Chance.Between(x - r, x + r), s.Chance.Between(top, bottom - 130), i % 9 == 0 ? 6 : s.Chance.Between(1.4f, 3));
            s.Ellipse(moon.X, moon.Y, r * 1.2f, r * 1.2f, s.Radial(moon.X, moon.Y, r * 1.2f, (0.3f, ((Hue)"#bfdcff").At(0.8f)), (0.55f, ((Hue)"#7fb0ff").At(0.3f)), (1, ((Hue)"#7fb0ff").At(0))));
            // Moon is drawn with a radius of 100; this scale brings it to 0.82 of the ring, so sky
            // shows between the two.
            s.From(moon.X, moon.Y, Moon, scale: ring * 0.82f / 100);
            s.Cloud(x - r * 0.62f, moon.Y + ring * 0.86f, 1.15f, "#e4eeff", "#6f92e0");
            s.Cloud(x + r * 0.72f, moon.Y + ring * 1.5f, 0.9f, "#e4eeff", "#6f92e0");
            // The far roofs come first, small and pale, then larger and darker ones lower down
            // that overlap them.
            s.Roofs(x - r, x + r, bottom - 52, 0.7f, "#4a4c9c", "#ffe6a8");
            s.Roofs(x - r, x + r, bottom - 8, 1.1f, "#23225c", "#ffc95c");
        });
        // The bars are drawn twice: broad and dark, then thin and light, moved two units up and
        // left as a gleam. Both rounds use the same shapes and so stay in line.
        foreach (var (colour, width, shift) in ((Hue, float, float)[])[("#20204f", 8, 0), ("#9db4f0", 1.6f, -2)])
            bars.From(shift, shift, () =>
            {
                bars.Stroke(Arch(r), colour, width);
                bars.Ring(moon.X, moon.Y, ring, colour, width);
                bars.Inside(Arch(r), () =>
                {
                    // Spokes for the upper half only, with the sine negated because y grows
                    // downwards. They run to 1.2r, past the arch, and the clip ends them at its
                    // edge.
                    foreach (var way in ((float[])[0, 45, 90, 135, 180]).Select(a => new Vector2(float.CosPi(a / 180), -float.SinPi(a / 180))))
                        bars.Stroke(moon + way * ring, moon + way * r * 1.2f, colour, width * 0.7f);
                    // Three pointed lights, each two thirds of r wide, fill the width from x - r
                    // to x + r. A path draws just its left upright and its head; the right side
                    // comes from the next light or from the arch.
                    for (var i = -1; i <= 1; i++)
                        bars.Stroke($"M{x + (i * 2 - 1) * r / 3} {bottom}V{transom + 20}q0 {-r * 0.3f} {r / 3} {-r * 0.34f}q{r / 3} {r * 0.04f} {r / 3} {r * 0.34f}", colour, width * 0.8f);
                    bars.Stroke(new(x - r, (transom + bottom) / 2), new(x + r, (transom + bottom) / 2), colour, width * 0.5f);
                });
            });
        return new() { Back = s.Finish(), Front = bars.Finish(), Shows = ["Moon", "Window"], Spots = { ["sky"] = new(Resting.Hang, null, true), [""] = new(Resting.Wall) } };

        // The sides move out with the radius while spring and bottom stay, so arches of different
        // radius share a centre and a foot.
        string Arch(float radius) => $"M{x - radius} {bottom}V{spring}A{radius} {radius} 0 0 1 {x + radius} {spring}V{bottom}Z";
        void Star(float sx, float sy, float size) => s.Path($"M{sx} {sy - size}Q{sx} {sy} {sx + size} {sy}Q{sx} {sy} {sx} {sy + size}Q{sx} {sy} {sx - size} {sy}Q{sx} {sy} {sx} {sy - size}Z", "#fff6d8");
        void Moon()
        {
            s.Ellipse(0, 0, 100, 100, s.Radial(-30, -30, 140, (0, "#fffbe4"), (0.6f, "#f3ecd0"), (1, "#b9c4ea")));
            // A crater is a dark ellipse with a smaller pale one moved down and right over it,
            // which leaves a shaded crescent at the upper left.
            foreach (var (cx, cy, size) in ((float, float, float)[])[(30, -38, 21), (52, 14, 13), (-38, 30, 24), (8, 58, 12), (-42, -36, 10), (4, 4, 8), (-8, -68, 7)])
            {
                s.Ellipse(cx, cy, size, size * 0.94f, "#b4b8dc", 0.55f, 1);
                s.Ellipse(cx + size * 0.14f, cy + size * 0.16f, size * 0.82f, size * 0.76f, "#e6e2d8", 0.8f, 1.5f);
            }
        }
    }

    /// <summary>
    /// Arched lights in the sides of a bay, with the evening behind them. along: x and z of its corners. height: of the sills and of the arches.
    /// sun: where in the room the sky is brightest.
    /// </summary>
    public static Piece Bay(Joiner j)
    {
        var (corners, (sill, head), (sunX, sunY), s, bars) = (j.Entry.Numbers("along"), j.Entry.Range("height"), j.Entry.Range("sun"), j.Paper(), j.Paper());
        // Kept as a list because it is gone through several times below. At least one run is
        // needed, since the first sets the heights.
        var (runs, frame) = (Run.Along(s, corners).ToList(), Stuff.Cream);
        // The left and right edges of the view. This takes it that a run goes leftwards in the
        // picture, its start being on the right.
        var (far, near) = (runs.Min(r => r.At(r.Length, 0).X), runs.Max(r => r.At(0, 0).X));
        var (top, bottom) = (runs[0].At(0, head).Y, runs[0].At(0, sill).Y);
        // The openings are joined into one clip and the evening is painted once, so sky and roofs
        // carry on from one light to the next.
        s.Inside(string.Concat(runs.Select(Light)), () =>
        {
            s.Path(Sketch.Rect(far, 0, near - far, View.Height), s.Down(top - 30, bottom, (0, "#8f7fd8"), (0.35f, "#f09cc0"), (0.7f, "#ffc9a0"), (1, "#ffe9b0")));
            s.Ellipse(View.Width - sunX, sunY, 260, 260, s.Radial(View.Width - sunX, sunY, 260, (0.1f, "#fffbe0"), (1, ((Hue)"#ffe0a0").At(0))));
            foreach (var (across, down, size) in ((float, float, float)[])[(0.12f, 0.22f, 0.8f), (0.86f, 0.34f, 0.9f), (0.55f, 0.12f, 0.6f)])
                s.Cloud(far + (near - far) * across, top + (bottom - top) * down, size, "#fff0e0", "#ffb0b8");
            s.Roofs(far, near, bottom - 30, 0.8f, "#eaa0a8", "#fff0c0");
            s.Roofs(far, near, bottom + 16, 1.15f, "#b06c9c", "#ffe08a");
        });
        foreach (var run in runs)
        {
            bars.Inside(Light(run), () =>
            {
                bars.Stroke(run.At(run.Length / 2, sill), run.At(run.Length / 2, head), frame[3], 4);
                // Crossbars every 68 from the sill, stopping short of the crown: with a sill at 90
                // and a head at 300 they lie at 158 and 226, as 294 is past the limit of 270.
                for (var height = sill + 68; height < head - 30; height += 68) bars.Stroke(run.At(0, height), run.At(run.Length, height), frame[3], 3);
            });
            // The frame is drawn after the clipped bars and outside their clip, so it keeps its
            // full width and covers their ends.
            bars.Stroke(Light(run), frame[3], 11);
            bars.Stroke(Light(run), frame[1], 5);
        }
        return new() { Back = s.Finish(), Front = bars.Finish(), Shows = ["Window"], Spots = { ["sky"] = new(Resting.Hang, null, true), [""] = new(Resting.Wall) } };

        string Light(Run run)
        {
            // Twelve units stay free at either end of a run, which leaves a pillar between
            // neighbouring lights.
            var (middle, r) = (run.Length / 2, run.Length / 2 - 12);
            // Along the sill, then over the arch: t = 0 is its right foot at head - 60, 0.5 the
            // crown at head, 1 the left foot. Each point goes through run.At, so the arch narrows
            // with its wall.
            return Sketch.Polygon(0, [run.At(middle - r, sill), run.At(middle + r, sill),
                .. Drapery.Steps(24).Select(t => run.At(middle + r * float.CosPi(t), head - 60 + 60 * float.SinPi(t)))]);
        }
    }

    static void Cloud(this Sketch s, float x, float y, float size, Hue lit, Hue under) => s.From(x, y, () =>
        s.Path("M-80 14a13 13 0 0 1 6 -25a22 22 0 0 1 36 -12a29 29 0 0 1 54 2a20 20 0 0 1 32 10a13 13 0 0 1 14 25z",
            s.Down(-40, 14, (0, lit), (1, under.At(0.75f)))), scale: size);

    /// <summary>Gables and spires against the sky, with a light here and there.</summary>
    static void Roofs(this Sketch s, float from, float to, float ground, float size, Hue wall, Hue lit)
    {
        // Starts a little before from, and the last house may run past to; callers clip both ends.
        for (var x = from - 10; x < to;)
        {
            var spire = s.Chance.Next() < 0.2f;
            var (w, h) = (spire ? 22 : s.Chance.Between(34, 54), spire ? 68 : s.Chance.Between(14, 42));
            s.From(x, ground, () =>
            {
                // The walls go down to 90 below the ground line, so no lower edge shows above the
                // next row. The roof juts out three units on either side.
                s.Path($"M0 90V{-h}h-3l{w / 2 + 3} {(spire ? -46 : -24)}L{w + 3} {-h}h-3V90Z", wall);
                if (!spire) s.Path(Sketch.Rect(w * 0.7f, -h - 22, 6, 20), wall);
                // Four places for a window, two by two: i % 2 picks the column and the
                // whole-number i / 2 the row. Each is lit half of the time.
                for (var i = 0; i < 4; i++)
                    if (s.Chance.Next() < 0.5f) s.Path(Sketch.Rect(w * (0.32f + i % 2 * 0.36f) - 2.5f, 3 - h + i / 2 * 15, 5, 8, 1.5f), lit);
            }, scale: size);
            // The width is scaled like the drawing, less one unit, so that houses overlap and no
            // sky shows between them.
            x += w * size - 1;
        }
    }

    /// <summary>Three rows of panes as light on the floor. x: at the far end; drift: how far the near end lies to the right.</summary>
    public static Piece Panes(Joiner j)
    {
        var ((x0, x1), (near, far), drift, colour, s) = (j.Width, j.Depth, j.Entry.Number("drift"), (Hue)j.Entry.Text("colour"), j.Paper());
        for (var i = 0; i < 9; i++)
        {
            // i % 3 is the column and i / 3, in whole numbers, the row, both turned into thirds:
            // pane 7 gets u = 1/3 and v = 2/3.
            var (u, v) = (i % 3 / 3f, i / 3 / 3f);
            // The insets leave dark bars between panes. The last row, nearest the viewer, has much
            // rounder corners, and the light weakens towards it: 1, 0.87, then 0.73.
            s.Path(Sketch.Polygon(i < 6 ? 3 : 26, On(u + 0.02f, v + 0.02f), On(u + 0.31f, v + 0.02f), On(u + 0.31f, v + 0.31f), On(u + 0.02f, v + 0.31f)), colour, 1 - v * 0.4f, 2.6f);
        }
        return new() { Back = s.Finish(), IsGround = true, Light = [(SKBlendMode.Screen, 0.34f), (SKBlendMode.SoftLight, 0.8f)] };

        // v runs from the far end at 0 to the near end at 1, and the sideways shift grows with it,
        // so the patch slants while its edges stay straight.
        Vector2 On(float u, float v) => s.At(x0 + (x1 - x0) * u - drift * v, 0, far + (near - far) * v);
    }
}
