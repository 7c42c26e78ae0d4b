/*
 * Paints an iron stair on two sheets, so that whoever is on it can stand between its far and its
 * near side. Draw puts the ground shadow, the far railing, the far side plate and the steps on the
 * back sheet, then the near plate and railing on the front one. Stringer and Railing serve both
 * sides: dim picks duller paint and leaves out stars, rings and the post at the foot. They share
 * steps and the ends of the flight, which Draw reads first.
 */
using System.Numerics;

namespace ContentBuilder;

/// <summary>
/// An iron flight that climbs from the right to the left, with nothing between its steps. from, to: x and height of its ends. z: from its near to its far
/// side. Its railing lies before the things on it.
/// </summary>
public static class OpenStair
{
    const float Rise = 21, Rail = 74;

    public static Piece Draw(Joiner j)
    {
        var ((x0, y0), (x1, y1), (near, far), paint, tread, brass, s, front) = (j.Entry.Range("from"), j.Entry.Range("to"), j.Depth, j.Wood(StarHall.Midnight), j.Wood("tread", Stuff.Walnut), Stuff.Brass, j.Paper(), j.Paper());
        // The cast drops the remainder, and the steps then share the whole climb: a height of 200
        // gives 9 steps of 22.2 rather than of 21.
        var (steps, k) = ((int)((y1 - y0) / Rise), s.Scale(near));
        s.Shadow(Sketch.Polygon(12, s.At(-x0, 0, far), s.At(-x1, 0, far), s.At(-x1, 0, near - 10), s.At(-x0 + 30, 0, near - 10)), 0.6f, 12);
        Railing(s, far, dim: true);
        Stringer(s, far, dim: true);
        for (var i = 0; i < steps; i++)
        {
            // A step lies at the middle of its share of the flight but at the height of that
            // share's upper end, so the last one is level with y1.
            var (t, height) = ((i + 0.5f) / steps, y0 + (i + 1) * (y1 - y0) / steps);
            var (right, left) = (X(t) + 15, X(t) - 17);
            // x is negated on its way into At, so the greater one, right, becomes the left end on
            // paper. Rect below relies on that, as it takes b.X - a.X for its width.
            var (a, b) = (s.At(-right, height, near), s.At(-left, height, near));
            var (A, B) = (s.At(-right, height, far), s.At(-left, height, far));
            var thick = 5 * k;
            // Seen from below, the underside is painted instead, from the lower rim of the front
            // edge, hence the added thick.
            if (s.SeesTop(height)) s.Path(Sketch.Polygon(2, A, B, b, a), s.Down(A.Y, a.Y, (0, tread[2]), (1, tread[1])));
            else s.Path(Sketch.Polygon(2, A, B, b + Vector2.UnitY * thick, a + Vector2.UnitY * thick), s.Down(a.Y, A.Y, (0, tread[4]), (1, tread[3])));
            s.Path(Sketch.Rect(a.X, a.Y, b.X - a.X, thick, 2), s.Down(a.Y, a.Y + thick, (0, tread[0]), (0.3f, tread[1]), (1, tread[3])));
            s.Stroke(a + new Vector2(2, 1), b + new Vector2(-2, 1), brass[1], 2, 0.9f);
        }
        Stringer(front, near, dim: false);
        Railing(front, near, dim: false);
        var spots = new Dictionary<string, Spot> { ["step"] = new(Resting.Stand, null, true), ["rail"] = new(Resting.Stand), [""] = new(Resting.Wall), ["below"] = new(Resting.Hang) };
        return new() { Back = s.Finish(), Front = front.Finish(), Distance = near, Spots = spots, Shows = ["Stair"] };

        float X(float t) => x0 + (x1 - x0) * t;
        Vector2 On(float t, float above, float z) => s.At(-X(t), y0 + (y1 - y0) * t + above, z);

        // A plate with stars cut out of it.
        void Stringer(Sketch on, float z, bool dim)
        {
            var plate = Sketch.Polygon(6, On(-0.03f, 16, z), On(1.02f, 16, z), On(1.02f, -24, z), On(0.01f, -24, z));
            on.Shadow(plate, 0.5f, 6, new(6, 10));
            on.Path(plate, on.Linear(On(0.5f, 16, z), On(0.52f, -24, z), (0, paint[dim ? 3 : 1]), (0.5f, paint[dim ? 3 : 2]), (1, paint[dim ? 4 : 3])));
            on.Stroke(On(-0.02f, 15, z), On(1.02f, 15, z), dim ? paint[2] : brass[1], 2.6f, 0.9f);
            on.Stroke(On(0.02f, -23, z), On(1.02f, -23, z), paint[4], 2.4f, 0.8f);
            if (dim) return;
            for (var i = 0; i < steps; i++)
            {
                var p = On((i + 0.5f) / steps, -4, z);
                on.Star(p.X + 1.5f, p.Y + 2, 6.5f * k, paint[0], 0.6f);
                on.Star(p.X, p.Y, 6.5f * k, paint[4]);
            }
        }
        void Railing(Sketch on, float z, bool dim)
        {
            var size = on.Scale(z);
            // There is one post more than steps, so that both ends have one: 9 steps give 10
            // posts, and on the near side those numbered 0, 2, 4, 6 and 8 carry a ring.
            for (var i = 0; i <= steps; i++)
            {
                var t = i / (float)steps;
                var (low, high) = (On(t, 8, z), On(t, Rail, z));
                on.Stroke(low, high, dim ? paint[4] : brass[4], 4.6f * size * 0.6f);
                on.Stroke(low - Vector2.UnitX, high - Vector2.UnitX, dim ? paint[2] : brass[1], 2.2f * size * 0.6f);
                if (!dim && i % 2 == 0) on.Ring(low.X, high.Y + 17 * size, 6 * size, brass[2], 2.6f);
            }
            on.Stroke(On(0, Rail, z), On(1.02f, Rail, z), dim ? paint[4] : brass[4], 9 * size * 0.6f);
            on.Stroke(On(0, Rail + 1, z), On(1.02f, Rail + 1, z), dim ? paint[2] : brass[1], 4.6f * size * 0.6f);
            if (dim) return;
            var (foot, head) = (On(0, -10, z), On(0, Rail + 6, z));
            on.Path(Sketch.Rect(foot.X - 6 * k, head.Y, 12 * k, foot.Y - head.Y, 4), on.Across(foot.X - 6 * k, foot.X + 6 * k, (0, paint[0]), (0.4f, paint[2]), (1, paint[4])));
            on.Knob(head.X, head.Y - 6 * k, 9 * k, 9 * k, brass[0], brass[3], 3);
        }
    }
}
