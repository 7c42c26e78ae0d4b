/*
 * Draws hay onto sheets of paper and returns each drawing as a piece with the spots where other
 * things can be put. A Joiner brings the entry with its measures and the place At, whose x is
 * mirrored by View.Width before drawing. The texture comes from Straw, which lays one curved
 * stroke in a tone of Gold; its callers choose where a straw lies, how it turns and how lit it is.
 * Heap and Nest fill two sheets, so that what is put in them can lie between Back and Front.
 */
using System.Numerics;

namespace ContentBuilder;

/// <summary>Hay and straw, in heaps, in nests and strewn about.</summary>
public static class Hay
{
    /// <summary>
    /// Runs from light to dark: Straw takes the first four by its light, the last serves for the
    /// darkest fills and under the twine.
    /// </summary>
    public static readonly Stuff Gold = new("#ffeca0", "#fcd468", "#e8ac4c", "#a86844", "#58304c");

    /// <summary>A heap where things are put; size: half its width, and its height. What lies in it shows only above its front.</summary>
    public static Piece Heap(Joiner j)
    {
        var ((w, h), back, front) = (j.Entry.Range("size"), j.Paper(), j.Paper());
        var (x, y) = (View.Width - j.At.X, j.At.Y);
        back.Ellipse(x + w * 0.08f, y, w * 1.06f, Math.Min(h, w) * 0.16f, back.Shade, 0.6f, 9);
        back.Mound(new(x, y), w, h, 1);
        // Wider, half as high and a little lower than the mound behind, so it covers that one's
        // foot and leaves its upper part to be seen.
        front.Mound(new(x, y + h * 0.05f), w * 1.04f, h * 0.5f, 0.7f);
        return new()
        {
            Back = back.Finish(), Front = front.Finish(), Distance = j.Entry.Has("z") ? j.Entry.Number("z") : null,
            Spots = { ["in"] = new(Resting.Stand, y - h * 0.4f, true), ["on"] = new(Resting.Lie), ["front"] = new(Resting.Wall) },
        };
    }

    /// <summary>A soft hill of single straws. point: its foot.</summary>
    public static void Mound(this Sketch s, Vector2 point, float w, float h, float peak)
    {
        var chance = s.Chance;
        // Fifteen points from t = -1 to 1 make the ridge. A smaller peak gives fuller flanks: at t
        // = 0.5 the height is about 0.80 of h for peak 1, and 0.85 for 0.7.
        var lumps = Enumerable.Range(0, 15).Select(i => i / 14f * 2 - 1).Select(t => new Vector2(point.X + t * w, point.Y - h * MathF.Pow(MathF.Max(0, 1 - MathF.Pow(MathF.Abs(t), 1.7f)), 0.62f * peak) * chance.Between(0.82f, 0.97f))).ToArray();
        var shape = Sketch.Polygon(w * 0.08f, [.. lumps, new(point.X + w * 0.7f, point.Y + h * 0.08f), new(point.X - w * 0.7f, point.Y + h * 0.08f)]);
        s.Shadow(shape, 0.35f, 6, new(6, 4));
        s.Path(shape, s.Linear(new(point.X - w * 0.6f, point.Y - h), new(point.X + w * 0.5f, point.Y + h * 0.1f), (0, Gold[1]), (0.4f, Gold[2]), (0.8f, Gold[3]), (1, Gold[4])));
        for (var i = 0; i < 90 + w * h / 30; i++)
        {
            var t = i * 0.618034f % 1 * 2 - 1;  // even, where chance would leave bald spots
            // Needs no Max as above, since t stays within -1 and 1 and the base of the power
            // cannot fall below zero.
            var top = h * MathF.Pow(1 - MathF.Pow(MathF.Abs(t), 1.7f), 0.62f * peak);
            // Reaches slightly past 0 and 1, so that some straws stick out at the foot and over
            // the ridge.
            var up = chance.Between(-0.04f, 1.03f);
            var p = point + new Vector2(t * w, -top * up);
            // Light falls from the upper left: height adds to it, and going right takes away.
            var lit = up * 0.7f - t * 0.45f + chance.Between(-0.35f, 0.35f);
            Straw(s, p, chance.Between(12, 34), chance.Between(-70, 70) + t * 50, lit);
        }
    }

    static void Straw(Sketch s, Vector2 at, float length, float turn, float lit)
    {
        // Half the straw, measured from its middle; at is therefore the centre and not an end.
        var way = new Vector2(MathF.Cos(turn * MathF.PI / 180), MathF.Sin(turn * MathF.PI / 180)) * length / 2;
        var bend = new Vector2(-way.Y, way.X) * s.Chance.Between(-0.4f, 0.4f);
        s.Stroke($"M{at.X - way.X} {at.Y - way.Y}Q{at.X + bend.X} {at.Y + bend.Y} {at.X + way.X} {at.Y + way.Y}", Gold[lit > 0.55f ? 0 : lit > 0.2f ? 1 : lit > -0.15f ? 2 : 3], s.Chance.Between(1.3f, 2.6f), 0.85f);
    }

    /// <summary>Single straws in front of something. size: half the width and the height of where they lie; count.</summary>
    public static Piece Strewn(Joiner j)
    {
        var (s, (w, h)) = (j.Paper(), j.Entry.Range("size"));
        for (var i = 0; i < j.Entry.Number("count"); i++)
        {
            // The root spreads the straws evenly over the ellipse: a quarter of them fall within
            // half the radius, which is a quarter of the area. Without it they would crowd in the
            // middle.
            var (a, r) = (s.Chance.Between(0, MathF.Tau), MathF.Sqrt(s.Chance.Next()));
            var p = new Vector2(View.Width - j.At.X + MathF.Cos(a) * r * w, j.At.Y + MathF.Sin(a) * r * h);
            s.Ellipse(p.X + 1, p.Y + 2, 9, 1.6f, s.Shade, 0.25f);
            Straw(s, p, s.Chance.Between(14, 36), s.Chance.Between(0, 180), s.Chance.Between(-0.2f, 0.9f));
        }
        return new() { Back = s.Finish() };
    }

    /// <summary>A bale, bound with twine. from: the height on which it lies; top: its own.</summary>
    public static Piece Bale(Joiner j)
    {
        var ((x0, x1), (z0, z1), low, high, s) = (j.Width, j.Depth, j.Entry.Number("from", 0), j.Entry.Number("top"), j.Paper());
        s.Box(x0, x1, low, high, z0, z1, Gold, radius: 9, shadow: low == 0 ? 40 : 0);
        var (a, b, c, d) = (s.At(x0, high, z0), s.At(x1, low, z0), s.At(x0, high, z1), s.At(x1, high, z1));
        // One straw for every 42 units of area from the back edge of the top to the foot, shared
        // in turn between front (even i) and top (odd i).
        for (var i = 0; i < (b.X - a.X) * (b.Y - c.Y) / 42; i++)
        {
            var (u, v) = (s.Chance.Next(), s.Chance.Next());
            var p = i % 2 == 0 ? new Vector2(a.X + (b.X - a.X) * u, a.Y + (b.Y - a.Y) * v) : Vector2.Lerp(Vector2.Lerp(c, d, u), Vector2.Lerp(a, new(b.X, a.Y), u), v);
            // The front darkens from left to right, while the top keeps to the light tones.
            Straw(s, p, s.Chance.Between(9, 24), s.Chance.Between(-16, 16), i % 2 == 0 ? 0.35f - u * 0.6f + s.Chance.Between(-0.3f, 0.3f) : s.Chance.Between(0.2f, 0.9f));
        }
        foreach (var t in (float[])[0.27f, 0.73f])
        {
            var (back, edge) = (Vector2.Lerp(c, d, t), new Vector2(a.X + (b.X - a.X) * t, a.Y));
            var twine = Sketch.Line(back, edge, new(edge.X, b.Y - 2));
            s.Stroke(twine, Gold[4], 5, 0.6f);
            s.Stroke(twine, "#e87c5c", 3);
        }
        return new() { Back = s.Finish(), Distance = z0, Spots = { ["top"] = new(Resting.Stand, j.Standing(high, z0, z1)), ["front"] = new(Resting.Wall) } };
    }

    /// <summary>A nest; what is in it looks over its rim. size: its width.</summary>
    public static Piece Nest(Joiner j)
    {
        var (r, back, front) = (j.Entry.Number("size") / 2, j.Paper(), j.Paper());
        var (x, y) = (View.Width - j.At.X, j.At.Y);
        back.Ellipse(x + 3, y, r * 1.08f, r * 0.2f, back.Shade, 0.6f, 4);
        back.Ellipse(x, y - r * 0.5f, r, r * 0.34f, Gold[3]);
        back.Ellipse(x, y - r * 0.48f, r * 0.8f, r * 0.24f, Gold[4]);
        Rim(back, -1);
        var bowl = $"M{x - r} {y - r * 0.5f}Q{x - r * 0.9f} {y + r * 0.06f} {x} {y + r * 0.06f}Q{x + r * 0.9f} {y + r * 0.06f} {x + r} {y - r * 0.5f}Q{x} {y - r * 0.02f} {x - r} {y - r * 0.5f}Z";
        front.Path(bowl, front.Across(x - r, x + r, (0, Gold[1]), (0.45f, Gold[2]), (1, Gold[3])));
        Rim(front, 1);
        // The bowl's upper edge is a curve whose lowest point is (0.5 + 2 * 0.02 + 0.5) / 4 = 0.26
        // of r above y, so what stands in the nest has its foot just there.
        return new() { Back = back.Finish(), Front = front.Finish(), Spots = { ["in"] = new(Resting.Stand, y - r * 0.26f, true) } };

        void Rim(Sketch s, int side)
        {
            for (var i = 0; i < r * 1.7f; i++)
            {
                var a = s.Chance.Between(0, MathF.PI);
                var k = s.Chance.Between(0.84f, 1.08f);
                // Side -1 gives the far half of the rim and 1 the near half, where straws also
                // spill down over the bowl.
                var p = new Vector2(x + MathF.Cos(a) * r * k, y - r * 0.5f + side * MathF.Sin(a) * r * 0.34f * k + (side > 0 ? s.Chance.Between(0, r * 0.32f * MathF.Sin(a)) : 0));
                Straw(s, p, r * s.Chance.Between(0.4f, 0.8f), -side * MathF.Cos(a) * 50 + s.Chance.Between(-22, 22), MathF.Cos(a) * -0.5f + s.Chance.Between(-0.1f, 0.7f));
            }
        }
    }
}
