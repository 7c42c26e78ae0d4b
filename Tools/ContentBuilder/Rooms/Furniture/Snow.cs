/*
 * Paints snow as pieces for a room, and as a layer that other sketches can put on their edges.
 * Ground, Drift and Balls each build a Piece from the joiner's entry; Flakes and Cap draw straight
 * onto a sketch they are given and return nothing. The shades of White run from light to dark, and
 * the gradients step through them by index. Irregular shapes come from the sketch's Chance, so
 * adding or reordering draws changes all that is drawn after them. Places are mostly units of the
 * picture, with x mirrored by taking it from View.Width.
 */
using System.Numerics;

namespace ContentBuilder;

/// <summary>Snow in the blue of the evening: on the ground, in drifts, on roofs, and in balls.</summary>
public static class Snow
{
    public static readonly Stuff White = new("#ffffff", "#e8efff", "#bccbf8", "#7f92dc", "#4a58a8");

    /// <summary>Trodden snow with the tracks of sledges. tracks: where they begin and end, as x in units of the room.</summary>
    public static Piece Ground(Joiner j)
    {
        var ((near, far), s) = (j.Depth, j.Paper());
        // Only the far edge is taken through the perspective. From there the snow fills the
        // picture down to its bottom, and some way past the margins at both sides.
        var (chance, edge, left, right) = (s.Chance, s.At(0, 0, far).Y, -View.Margin - 40f, View.Width + View.Margin + 40f);
        var height = View.Height - edge;
        s.Path(Sketch.Rect(left, edge - 6, right - left, height + 10), s.Down(edge, View.Height, (0, "#ccd4fc"), (0.3f, "#b0c0f8"), (1, "#7488dc")));
        // Mounds go from the far edge to the near, so nearer ones overlap those behind. They grow
        // from 50 wide at the edge to between about 145 and 280 at the bottom, and the power
        // crowds them in the distance.
        for (var i = 0; i < 130; i++)
        {
            var t = i / 130f;
            var (x, y, w) = (chance.Between(left, right), edge + height * MathF.Pow(t, 1.3f), 50 + 190 * t * chance.Between(0.5f, 1.2f));
            s.Ellipse(x + w * 0.2f, y + 5 + 14 * t, w, 4 + 15 * t, "#4c60be", 0.3f, 3 + 5 * t);
            s.Ellipse(x, y, w, 3 + 14 * t, s.Down(y - 3 - 14 * t, y + 3 + 14 * t, (0, White[0].At(0.85f)), (0.5f, White[1].At(0.35f)), (1,
                White[2].At(0))), 0.75f, 1 + 2 * t);
        }
        // The numbers are taken in pairs, one pair to a sledge, so their count has to be even; On
        // reads both ends.
        if (j.Entry.Has("tracks"))
            foreach (var track in j.Entry.Numbers("tracks").Chunk(2))
                foreach (var side in (float[])[-1, 1])
                    for (var i = 0; i < 40; i++)
                    {
                        // Each piece runs a tenth of a step into the next, which closes the joints
                        // while the width grows from 1.5 to about 8.3.
                        var (a, b) = (On(track, side, i / 40f), On(track, side, (i + 1.1f) / 40f));
                        var w = 1.5f + 7 * i / 40f;
                        s.Stroke(a, b, "#5064c0", w, 0.5f);
                        // A thin light line up and to the left of the dark one makes the rut look
                        // pressed in.
                        s.Stroke(a - new Vector2(w * 0.6f, w * 0.5f), b - new Vector2(w * 0.6f, w * 0.5f), White[0], w * 0.4f, 0.6f);
                    }
        Flakes(s, 700, () => new(chance.Between(left, right), edge + height * chance.Next()), y => 0.8f + 2.6f * (y - edge) / height);
        return new() { Back = s.Finish(), IsGround = true, Spots = { [""] = new(Resting.Floor), ["lie"] = new(Resting.Lie) } };

        Vector2 On(float[] ends, float side, float t)
        {
            // Squaring packs the pieces together in the distance. The two runners lie 10 apart at
            // the far edge (5 to each side) and 98 apart at the bottom (5 + 44).
            var v = t * t;
            return new(View.Width - (ends[0] + (ends[1] - ends[0]) * v + MathF.Sin(t * 5) * 40 * t) + side * (5 + 44 * v), edge + height * v);
        }
    }

    /// <summary>They are flakes of soap, which do not melt and have corners.</summary>
    public static void Flakes(Sketch s, int count, Func<Vector2> where, Func<float, float> size)
    {
        // The place is drawn first because the size depends on its y. Places count in whatever
        // frame is in force, so Drift can call this inside From with places around its own foot.
        for (var i = 0; i < count; i++)
        {
            var p = where();
            var r = size(p.Y) * s.Chance.Between(0.6f, 1.4f);
            s.From(p.X, p.Y, () => s.Path("M-1 -0.4L0.3 -0.8L1 0.3L-0.3 0.8Z", White[i % 4 == 0 ? 1 : 0], 0.9f), s.Chance.Between(0, 90), r);
        }
    }

    /// <summary>A drift that swallows the feet of what stands in it. size: half its width, and its height.</summary>
    public static Piece Drift(Joiner j)
    {
        var (w, h) = j.Entry.Range("size");
        var seed = j.Paper().Chance;
        // Drawn once, outside Heap, so that the back and the front outline have the same bumps and
        // fit each other.
        var bumps = Enumerable.Range(0, 5).Select(_ => seed.Between(0.75f, 1.1f)).ToArray();
        // What stands "in" the drift comes between the two heaps. With h = 100 its feet are at 30,
        // while the front heap reaches 55 * 0.92, about 51, left of the middle, and so hides the
        // lowest 20 or so.
        return new()
        {
            Back = Heap(1).Finish(), Front = Heap(0.55f).Finish(),
            Spots = { ["in"] = new(Resting.Stand, j.At.Y - h * 0.3f, true), ["on"] = new(Resting.Lie), ["stuck"] = new(Resting.Wall, null, true) },
        };

        Sketch Heap(float tall)
        {
            var s = j.Paper();
            // From here 0, 0 is the middle of the drift's foot, and negative y goes up.
            s.From(View.Width - j.At.X, j.At.Y, () =>
            {
                var top = h * tall;
                // Five curves from the left foot over the crest to the right one, then a shallow
                // one back below the ground line. Past the first curve the bumps move only control
                // points, so the joints stay where they are.
                var outline = $"M{-w} 0Q{-w * 0.86f} {-top * 0.32f} {-w * 0.66f} {-top * 0.42f * bumps[0]}Q{-w * 0.42f} {-top * 1.02f * bumps[1]} {-w * 0.14f} {-top * 0.92f}"
                    + $"Q{w * 0.1f} {-top * 1.16f * bumps[2]} {w * 0.34f} {-top * 0.72f}Q{w * 0.58f} {-top * 0.74f * bumps[3]} {w * 0.7f} {-top * 0.34f}Q{w * 0.9f} {-top * 0.26f} {w} 0Q0 {w * 0.09f} {-w} 0Z";
                // Only the full heap casts a shadow; from the front one it would fall on what
                // stands in the drift.
                if (tall == 1) s.Ellipse(w * 0.14f, 2, w * 1.06f, w * 0.12f, s.Shade, 0.4f, 8);
                s.Path(outline, s.Down(-top, w * 0.04f, (0, White[0]), (0.35f, White[1]), (0.75f, White[2]), (1, White[3].Mix(White[2], 0.5f))));
                s.Inside(outline, () =>
                {
                    s.Ellipse(w * 0.5f, 0, w * 0.6f, top * 0.5f, "#5468c8", 0.35f, 12);
                    s.Ellipse(-w * 0.3f, -top * 0.74f, w * 0.3f, top * 0.16f, White[0], 0.9f, 5);
                    s.Ellipse(w * 0.16f, -top * 0.7f, w * 0.2f, top * 0.14f, White[0], 0.7f, 5);
                    s.Stroke($"M{-w * 0.7f} {-top * 0.1f}Q{-w * 0.2f} {-top * 0.42f} {w * 0.3f} {-top * 0.12f}", "#6478d0", 5, 0.22f);
                });
                Flakes(s, (int)(w * 0.5f), () => new(s.Chance.Between(-w, w) * 0.94f, -top * 0.6f * s.Chance.Next()), _ => 2.2f);
            });
            return s;
        }
    }

    /// <summary>A thick layer on an edge, with bumps below. Points run along the edge.</summary>
    public static void Cap(this Sketch s, Vector2 from, Vector2 to, float thick, float hang = 0.6f)
    {
        // One bump for about every 1.5 thicknesses, but two at least: an edge of 120 with a
        // thickness of 10 gets 8. The thickness has to be above 0, and from should lie left of to,
        // as the ends are drawn in by that direction.
        var count = Math.Max(2, (int)(Vector2.Distance(from, to) / (thick * 1.5f)));
        var under = new System.Text.StringBuilder($"M{from.X} {from.Y}L{from.X + thick * 0.2f} {from.Y - thick * 0.7f}");
        under.Append($"Q{(from.X + to.X) / 2} {(from.Y + to.Y) / 2 - thick * 1.35f} {to.X - thick * 0.2f} {to.Y - thick * 0.7f}L{to.X} {to.Y}");
        // Runs back from to towards from, so that the lower side continues the upper one and the
        // outline closes where it began.
        for (var i = count; i > 0; i--)
        {
            var (a, b) = (Vector2.Lerp(from, to, (float)i / count), Vector2.Lerp(from, to, (i - 1f) / count));
            // A curve reaches half way to its control point: with a thickness of 10 and the usual
            // hang, bumps sag between 1.2 and 5.1.
            under.Append($"Q{(a.X + b.X) / 2} {(a.Y + b.Y) / 2 + thick * hang * s.Chance.Between(0.4f, 1.7f)} {b.X} {b.Y}");
        }
        var (top, low) = (Math.Min(from.Y, to.Y) - thick, Math.Max(from.Y, to.Y) + thick * 0.6f);
        s.Shadow(under + "Z", 0.45f, 4, new(3, thick * 0.4f));
        s.Path(under + "Z", s.Down(top, low, (0, White[0]), (0.5f, White[1]), (1, White[3].Mix(White[2], 0.6f))));
    }

    /// <summary>Snowballs in a heap. count: those of its lowest row; size: the width of one.</summary>
    public static Piece Balls(Joiner j)
    {
        var (count, size, s) = ((int)j.Entry.Number("count"), j.Entry.Number("size"), j.Paper());
        s.Ellipse(View.Width - j.At.X + size * 0.2f, j.At.Y, count * size * 0.55f, size * 0.24f, s.Shade, 0.5f, 4);
        // Without "rows" the heap ends in a single ball: a count of 3 gives 3, 2 and 1. More rows
        // than the count add nothing, as the inner loop is then empty.
        for (var row = 0; row < (int)j.Entry.Number("rows", count); row++)
            for (var i = 0; i < count - row; i++)
            {
                // Each row is centred, so three balls stand at -1, 0 and 1 and the two above at
                // -0.5 and 0.5, over the gaps. The steps are smaller than a ball, so neighbours
                // touch or overlap.
                var (x, y, r) = (View.Width - j.At.X + (i - (count - row - 1) / 2f) * size * 0.96f, j.At.Y - size * 0.46f - row * size * 0.76f,
                    size * s.Chance.Between(0.48f, 0.54f));
                s.Ellipse(x + 2, y + 3, r, r, s.Shade, 0.3f, 2);
                s.Ellipse(x, y, r, r, s.Radial(x - r * 0.35f, y - r * 0.45f, r * 1.55f, (0, White[0]), (0.45f, White[1]), (0.8f, White[2]), (1, White[3])));
                for (var k = 0; k < 5; k++)
                    s.Ellipse(x + s.Chance.Between(-0.6f, 0.6f) * r, y + s.Chance.Between(-0.6f, 0.6f) * r, r * 0.13f, r * 0.08f, White[3], 0.35f);
            }
        return new() { Back = s.Finish(), Shows = ["Snowball"], Spots = { ["on"] = new(Resting.Wall) } };
    }
}
