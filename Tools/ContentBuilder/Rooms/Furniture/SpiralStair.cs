/*
 * Paints a winding stair in two layers, so that figures can stand between its steps and its near
 * railing. Places on it are given as a way counted in steps, a reach from pole to rim, and a
 * height; World turns these into room coordinates and On into the picture. Facing splits the stair
 * into a half behind the pole and one before it. The order of painting does the hiding: far
 * railing, far steps, pole and near steps go on the back sketch, near railing and newel on the
 * front one.
 */
using System.Numerics;

namespace ContentBuilder;

/// <summary>A stair that winds around a pole, with a runner on its steps. Its near railing lies before the things that stand on it.</summary>
public static class SpiralStair
{
    /// <summary>
    /// Height of one step, its angle (sixteen to a full turn, 22.5 degrees each) and the height of
    /// the handrail above the steps.
    /// </summary>
    const float Rise = 17, Turn = MathF.Tau / 16, Rail = 62;

    /// <summary>at: x and z of the pole. start: where the lowest step lies, in degrees from the side of the viewer.</summary>
    public static Piece Draw(Joiner j)
    {
        var ((x, z), radius, start) = (j.Entry.Range("at"), j.Entry.Number("radius"), float.DegreesToRadians(j.Entry.Number("start")));
        // Only whole steps are built: a top of 200 gives 11, which end at 187.
        var (steps, paint, runner, wood, brass) = ((int)(j.Entry.Number("top") / Rise), j.Wood(Stuff.Teal), j.Wood("runner", Stuff.Red), Stuff.Honey, Stuff.Brass);
        var (s, front, eye) = (j.Paper(), j.Paper(), new Vector3(0, j.View.Eye, 0));
        var (foot, k) = (s.At(-x, 0, z), s.Scale(z));
        s.Ellipse(foot.X + 14, foot.Y + 6, radius * k * 1.15f, radius * k * 0.42f, s.Shade, 0.6f, 12);
        Railing(s, near: false);
        // Farthest step first, measured from the eye to a point on its tread, so that nearer steps
        // cover those behind. The list is kept because it is walked twice, before and after the
        // pole.
        var ordered = Enumerable.Range(0, steps).OrderByDescending(i => Vector3.Distance(World(i + 0.5f, 0.6f, (i + 1) * Rise), eye)).ToList();
        foreach (var i in ordered.Where(i => Facing(i + 0.5f) < 0)) Step(i);
        // The pole starts above the picture's upper edge, so it seems to go on through the
        // ceiling.
        s.Path(Sketch.Rect(foot.X - 8 * k, -10, 16 * k, foot.Y + 10, 4), s.Across(foot.X - 8 * k, foot.X + 8 * k, (0, brass[2]), (0.25f, brass[0]), (0.55f, brass[2]), (1, brass[4])));
        s.Knob(foot.X, foot.Y - 2, 17 * k, 7 * k, brass[0], brass[3], 4);
        foreach (var i in ordered.Where(i => Facing(i + 0.5f) >= 0)) Step(i);
        Railing(front, near: true);
        // The newel stands at the rim where the stair begins, and its head is 6 higher than the
        // start of the handrail.
        var (newel, head) = (On(0, 1, 0), On(0, 1, Rail + Rise + 6));
        front.Path(Sketch.Rect(head.X - 6 * k, head.Y, 12 * k, newel.Y - head.Y + 3, 4), front.Across(head.X - 6 * k, head.X + 6 * k, (0, paint[0]), (0.4f, paint[2]), (1, paint[4])));
        front.Knob(head.X, head.Y - 4, 9 * k, 9 * k, brass[0], brass[3], 3);
        return new()
        {
            Back = s.Finish(), Front = front.Finish(), Distance = z - radius * 0.5f, Shows = ["Stair"],
            Spots = { ["step"] = new(Resting.Stand, null, true), ["rail"] = new(Resting.Stand), [""] = new(Resting.Wall), ["below"] = new(Resting.Hang) },
        };

        // way: in steps from the lowest; reach: from the pole to the rim.
        Vector3 World(float way, float reach, float height) =>
            new(-x + MathF.Sin(start + way * Turn) * radius * reach, height, z - MathF.Cos(start + way * Turn) * radius * reach);
        // The pattern matches whatever World gives; it only names the point so that it is worked
        // out once.
        Vector2 On(float way, float reach, float height) => World(way, reach, height) is var p ? s.At(p.X, p.Y, p.Z) : default;
        // Above 0 where the outer side is turned to the viewer.
        float Facing(float way) => Vector3.Dot(Vector3.Normalize(World(way, 1, 0) - World(way, 0, 0)), Vector3.Normalize(-World(way, 1, 0)));

        void Step(int i)
        {
            // The half unit below makes each step overlap the top of the one before it, which
            // hides the seam.
            var (low, high) = (i * Rise - 0.5f, (i + 1) * Rise);
            if (!s.SeesTop(low)) s.Path(Tread(0.07f, 1, low), s.Linear(On(i, 0.6f, low), On(i + 1, 0.6f, low), (0, wood[3]), (1, wood[4])));
            // Right of the pole the way up leads away from the viewer, so the front of the step
            // shows, at its edge i. On the left it comes towards the viewer and the back shows, at
            // i + 1; there the riser gets no runner.
            var climbed = On(i, 1, 0).X > On(i, 0, 0).X;  // seen as by one who goes up
            var edge = climbed ? i : i + 1;
            s.Path(Riser(0.07f, 1), s.Down(On(edge, 0.5f, high).Y - 4, On(edge, 0.5f, low).Y + 4, (0, wood[4]), (1, wood[climbed ? 2 : 3])));
            if (climbed) s.Path(Riser(0.3f, 0.84f), s.Down(On(edge, 0.5f, high).Y - 4, On(edge, 0.5f, low).Y, (0, runner[4]), (1, runner[2])));
            // Treads are seen only on steps below the eye, as the undersides above are only on
            // those over it.
            if (s.SeesTop(high))
            {
                s.Path(Tread(0.07f, 1, high), s.Linear(On(i, 0.6f, high), On(i + 1, 0.6f, high), (0, wood[1]), (1, wood[2])));
                s.Path(Tread(0.3f, 0.84f, high), s.Linear(On(i, 0.6f, high), On(i + 1, 0.6f, high), (0, runner[1]), (1, runner[2])));
            }
            s.Stroke(On(edge, 0.08f, high), On(edge, 1, high), wood[climbed ? 0 : 1], 2.4f, 0.85f);

            // The extra point half way along the rim lets the outer edge follow the curve.
            string Tread(float inner, float outer, float height) => Sketch.Polygon(0, On(i, inner, height), On(i, outer, height),
                On(i + 0.5f, outer, height), On(i + 1, outer, height), On(i + 1, inner, height));
            string Riser(float inner, float outer) => Sketch.Polygon(0, On(edge, inner, high), On(edge, outer, high), On(edge, outer, low), On(edge, inner, low));
        }

        void Railing(Sketch on, bool near)
        {
            // An eighth is exact in a float, so the comparisons of remainders with 0 and 0.5 below
            // can be trusted to hit. Another fraction, such as 0.1, would miss some.
            const float Bit = 0.125f;
            // The near and the far call share out all the pieces between them, with none drawn
            // twice.
            var ways = Enumerable.Range(0, (int)(steps / Bit)).Select(i => i * Bit).Where(way => Facing(way) >= 0 == near).ToList();
            foreach (var way in ways.Where(way => way % 0.5f == 0))
            {
                var (low, high) = (Band(way, Rise), Band(way, Rise + Rail));
                on.Stroke(low, high, brass[near ? 3 : 4], 3.6f);
                on.Stroke(low - Vector2.UnitX * 0.7f, high - Vector2.UnitX * 0.7f, brass[near ? 1 : 2], 1.7f);
                if (way % 1 == 0) on.Knob(low.X, (low.Y + high.Y) / 2, 3.6f, 5.5f, brass[near ? 0 : 2], brass[3]);
            }
            foreach (var way in ways)
            {
                // Light comes from the left, where the sine is negative, and fades towards the
                // sides, where Facing nears 0. A piece that faces the viewer squarely with a sine
                // of 0 gets 0.5.
                var lit = Math.Clamp(0.5f - MathF.Sin(start + way * Turn) * 0.45f, 0, 1) * MathF.Sqrt(MathF.Abs(Facing(way)));
                // Each piece is 1.4 times as long as its step along the way, so the overlap covers
                // the joints.
                on.Path(Sketch.Polygon(0, Band(way, Rise + 4), Band(way + Bit * 1.4f, Rise + 4), Band(way + Bit * 1.4f, -14), Band(way, -14)),
                    near ? paint[3].Mix(paint[0], lit) : paint[4].Mix(paint[2], lit));
            }
            // The studs narrow as the band turns away, from 5.5 where it faces the viewer to 0.5
            // at the side.
            foreach (var way in ways.Where(way => near && way % 1 == 0.5f)) on.Knob(Band(way, 3).X, Band(way, 3).Y, 5 * Facing(way) + 0.5f, 5, brass[0], brass[3]);
            Line(Rise + 4, brass[near ? 1 : 3], 3);
            Line(-14, brass[near ? 2 : 3], 3.5f);
            // The handrail is three lines, each narrower and a little higher than the one before,
            // so it looks round; their order must stay.
            Line(Rise + Rail, brass[3], 9);
            Line(Rise + Rail + 0.8f, brass[near ? 1 : 2], 5.5f);
            if (near) Line(Rise + Rail + 1.8f, brass[0], 2);

            // Heights rise evenly with the way, not step by step, and stop at the floor: the lower
            // edge, at -14, lies on the ground until way 14 / 17, about 0.82.
            Vector2 Band(float way, float above) => On(way, 1, Math.Max(0, way * Rise + above));
            void Line(float above, Hue colour, float width)
            {
                foreach (var way in ways) on.Stroke(Band(way, above), Band(way + Bit, above), colour, width);
            }
        }
    }
}
