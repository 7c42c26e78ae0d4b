/*
 * Paints a round observatory hall and its floor by placing points of a circle and a dome in the
 * room and having the paper project them. Draw works from the far to the near: panels of the dome,
 * ribs and hoops, the night in the slit, the walls, then the gallery; lattices and balustrade go
 * to a front paper. Directions are angles with 0 straight ahead, and heights on the dome run from
 * 0 at its foot to 1 at the zenith. What would lie too near the viewer or behind him is left out
 * or held at a least depth. Star and Rolls are extensions of the sketch, and Star serves the star
 * charts too.
 */
using System.Numerics;

namespace ContentBuilder;

/// <summary>A round hall under a dome that stands open to the night, with a gallery around its foot.</summary>
public static class StarHall
{
    /// <summary>
    /// Five tones from pale to nearly black; the code below mixes towards 0 or 1 to lighten and
    /// towards 4 to darken.
    /// </summary>
    public static readonly Stuff Midnight = new("#a8b4f4", "#5c68c0", "#3c4290", "#292a68", "#171840");

    /// <summary>
    /// How far the gallery stands out from the wall, and how high its rail is above it.
    /// </summary>
    const float Balcony = 74, Rail = 58;
    const int Ribs = 20;

    /// <summary>
    /// at: x and z of its middle. rise: how high the dome is above its walls. slit: the direction in which it is open, in degrees from straight ahead, and
    /// how wide.
    /// </summary>
    public static Piece Draw(Joiner j)
    {
        var ((cx, cz), r, wall, rise, (slit, gap), s, front) = (j.Entry.Range("at"), j.Entry.Number("radius"), j.Entry.Number("top"), j.Entry.Number("rise"), j.Entry.Range("slit"), j.Paper(), j.Paper());
        // The entry gives degrees, while all angles below are in radians.
        var (brass, towards) = (Stuff.Brass, float.DegreesToRadians(slit));
        // One outline serves as the clip, as the filling of the night and as the path of the
        // rails, so they always fit together.
        var open = Slit(gap);

        // The shell, the farthest part first.
        s.Path(Sketch.Rect(-View.Margin - 400, -400, View.Width + 2 * View.Margin + 800, View.Height + 800), Midnight[4]);
        // Heights of the seams between panels, as shares of the way up. Five values make four
        // rows; what is above 0.9 is left to the ribs and the cap.
        float[] rings = [0, 0.2f, 0.42f, 0.66f, 0.9f];
        for (var i = 0; i < Ribs; i++)
            for (var ring = 0; ring + 1 < rings.Length; ring++)
            {
                var (a, b, low, high) = (Way(i), Way(i + 1), rings[ring], rings[ring + 1]);
                // Judged by the middle of the panel at its lower edge. With cz 600 and r 500 the
                // lowest panel behind the viewer has a depth of 100 and is dropped, while the one
                // from 0.66 up is at about 345 and stays.
                if (Depth((a + b) / 2, low) < 150) continue;
                // Bright where the moon comes in, and opposite, where it falls.
                var lit = Math.Clamp(0.5f + 0.5f * MathF.Cos((a + b) / 2 - towards), 0, 1) * (0.45f + 0.55f * high);
                // lit is greatest in the direction of the slit, falls to 0 on the opposite side
                // and grows with the height: at the slit in the top row it is 0.945. Every other
                // panel, as on a chessboard, is a little darker, so that neighbours stand apart.
                var tone = Midnight[3].Mix(Midnight[1], lit * 0.62f).Mix(Midnight[4], (i + ring) % 2 * 0.16f);
                s.Path(Patch(a, b, low, high), s.Down(On((a + b) / 2, high).Y, On((a + b) / 2, low).Y, (0, tone.Mix(Midnight[0], 0.08f)), (1, tone.Mix(Midnight[4], 0.35f))));
                s.Stroke(Patch(a + 0.035f, b - 0.035f, low + 0.025f, high - 0.025f), brass[1], 1.3f, 0.4f);
                Constellation(a, b, low, high);
            }
        // Ribs and hoops come after all panels, because they cover the seams. The ribs go up to
        // 0.93, past the last hoop, and end near the cap.
        for (var i = 0; i < Ribs; i++) Strip(Way(i) - 0.014f, Way(i) + 0.014f, 0, 0.93f, Way(i));
        // The lowest ring is left out, since the gallery is there.
        foreach (var ring in rings[1..]) Hoop(ring);
        // At the zenith the radius is 0, so the direction given to On makes no difference.
        s.Ellipse(On(0, 1).X, On(0, 1).Y + 1, 44, 15, brass[3]);
        s.Ellipse(On(0, 1).X, On(0, 1).Y, 36, 11, s.Across(On(0, 1).X - 36, On(0, 1).X + 36, (0, brass[0]), (0.5f, brass[2]), (1, brass[4])));

        // The night in the slit, and the rails on which its shutters run.
        s.Inside(open, Night);
        // Four strokes on one line, each narrower than the last, build up shadow, groove, brass
        // and gleam. They have to follow the night, whose clipped edge they cover.
        s.Stroke(open, s.Shade, 15, 0.55f);
        s.Stroke(open, Midnight[4], 11);
        s.Stroke(open, brass[2], 6);
        s.Stroke(open, brass[0], 1.6f, 0.9f);

        // Walls: rolled charts behind lattices, and a frieze of medallions.
        for (var i = -5; i < 5; i++) Bay(i * MathF.PI / 10, (i + 1) * MathF.PI / 10);
        // Comes after the walls, as its underside lies over their upper ends.
        Gallery();
        return new()
        {
            Back = s.Finish(), Front = front.Finish(), Shows = ["Moon", "Star"],
            Spots = { ["sky"] = new(Resting.Hang, null, true), ["in"] = new(Resting.Stand, null, true), ["charts"] = new(Resting.Wall, null, true), ["rail"] = new(Resting.Stand), [""] = new(Resting.Wall), ["below"] = new(Resting.Hang) },
        };

        // Ribs are 18 degrees apart and shifted by 9, so a panel and not a rib is straight ahead.
        float Way(int rib) => rib * MathF.Tau / Ribs + MathF.PI / Ribs;
        // The distance from the viewer of a point on the dome. The circle narrows with the cosine
        // of the height, from r at the foot to nothing at the zenith, where the depth is cz.
        float Depth(float way, float up) => cz + MathF.Cos(way) * r * float.CosPi(up / 2);
        // The sine is negated because x of the room runs against that of the picture. The depth is
        // kept at 60 or more, so points near or behind the viewer still get a place in front of
        // him.
        Vector2 On(float way, float up) => s.At(-cx - MathF.Sin(way) * r * float.CosPi(up / 2), wall + rise * float.SinPi(up / 2), Math.Max(60, Depth(way, up)));
        // The outline goes once around: along the top, down at b, back along the bottom, up at a.
        // Each side has seven points, because straight lines on the dome are curves in the
        // picture.
        string Patch(float a, float b, float low, float high) => Sketch.Polygon(0,
            [.. Steps(6).Select(t => On(a + (b - a) * t, high)), .. Steps(6).Select(t => On(b, high + (low - high) * t)), .. Steps(6).Select(t => On(b + (a - b) * t, low)), .. Steps(6).Select(t => On(a, low + (high - low) * t))]);

        // A rib is left out whole if its foot is too near, while panels are judged row by row. It
        // is painted in two lengths, each with its own gradient taken at its lower end, so the
        // shading follows the lean of the rib.
        void Strip(float a, float b, float low, float high, float way)
        {
            if (Depth(way, 0) < 150) return;
            foreach (var (from, to) in ((float, float)[])[(low, 0.4f), (0.4f, high)])
                if (Depth(way, from) > 120) s.Path(Patch(a, b, from, to), s.Across(On(a, from).X, On(b, from).X, (0, Midnight[1]), (0.4f, Midnight[2]), (1, Midnight[4])));
            s.Stroke(Sketch.Line(Steps(14).Select(t => On(b, low + (high - low) * t))), Midnight[0], 1.5f, 0.6f);
        }
        void Hoop(float up)
        {
            // The hoop spans 2.3 radians, about 132 degrees, to either side and leaves out the
            // part behind the viewer.
            var ways = Steps(72).Select(t => (t * 2 - 1) * 2.3f).ToArray();
            s.Stroke(Sketch.Line(ways.Select(w => On(w, up))), Midnight[4], 9);
            s.Stroke(Sketch.Line(ways.Select(w => On(w, up))), brass[3], 5.5f);
            s.Stroke(Sketch.Line(ways.Select(w => On(w, up) - Vector2.UnitY)), brass[1], 2, 0.9f);
        }
        // A few gilded stars on each panel, some of them joined.
        void Constellation(float a, float b, float low, float high)
        {
            // Each star has its own band of height, from 0.14 to 0.22 for the first up to 0.78 to
            // 0.86 for the last, so the line that joins them always climbs. ToArray keeps the
            // random places, which are read twice.
            var stars = Enumerable.Range(0, 5).Select(k => On(a + (b - a) * s.Chance.Between(0.16f, 0.84f), low + (high - low) * (0.14f + 0.16f * k + s.Chance.Between(0, 0.08f)))).ToArray();
            if (s.Chance.Next() < 0.72f) s.Stroke(Sketch.Line(stars), brass[1], 1.2f, 0.5f);
            foreach (var p in stars) s.Star(p.X, p.Y, s.Chance.Between(2.5f, 6), brass[0]);
        }

        string Slit(float wide)
        {
            // Two unit vectors on the floor plan, one towards the slit and one at right angles to
            // it. For a slit straight ahead they are (0, 1) and (1, 0).
            var (along, across) = (new Vector2(MathF.Sin(towards), MathF.Cos(towards)), new Vector2(MathF.Cos(towards), -MathF.Sin(towards)));
            // It ends in a half circle behind the zenith.
            return Sketch.Polygon(0, [.. Steps(30).Select(t => At(0.07f + t * 0.93f, -1)), .. Steps(16).Select(t => Round(float.SinPi(t), -float.CosPi(t))), .. Steps(30).Select(t => At(1 - t * 0.93f, 1))]);

            // The half circle lies flat at the height of the zenith. It begins at side -1 and ends
            // at side 1 with beyond at 0, exactly where the two long sides stop.
            Vector2 Round(float beyond, float side)
            {
                var p = (across * side - along * beyond) * wide / 2;
                return s.At(-cx - p.X, wall + rise, cz + p.Y);
            }
            // A point on one edge. The offset to the side is the same at every height, so the
            // edges run parallel, unlike the ribs, which meet at the zenith.
            Vector2 At(float up, float side)
            {
                var p = along * r * float.CosPi(up / 2) + across * side * wide / 2;
                return s.At(-cx - p.X, wall + rise * float.SinPi(up / 2), Math.Max(120, cz + p.Y));
            }
        }
        void Night()
        {
            // The moon is placed in coordinates of the picture, without perspective; sky, clouds
            // and stars are all set around it, so they move along with it.
            var (x, y) = (View.Width - j.Entry.Numbers("moon", 3)[0], j.Entry.Numbers("moon", 3)[1]);
            var size = j.Entry.Numbers("moon", 3)[2];
            s.Path(open, s.Radial(x, y, 380, (0, "#9cc0ff"), (0.3f, "#5a7ce0"), (0.65f, "#3a4cb8"), (1, "#27308c")));
            // Soft blots scattered along a slanting band from the upper right to the lower left.
            // Its middle, at t 0.5, passes 20 left of the moon and 15 below its centre; the moon
            // is painted later and covers it.
            for (var i = 0; i < 46; i++)
            {
                var t = s.Chance.Next();
                s.Ellipse(x + 190 - 420 * t + s.Chance.Between(-26, 26), y - 150 + 330 * t + s.Chance.Between(-30, 30), s.Chance.Between(12, 34), s.Chance.Between(8, 18), i % 3 > 0 ? "#a8b8ff" : "#e0b0f0", 0.13f, 5);
            }
            for (var i = 0; i < 110; i++) s.Star(x + s.Chance.Between(-300, 320), y + s.Chance.Between(-180, 300), i % 8 == 0 ? 7 : s.Chance.Between(1.4f, 3.2f), "#fff6d8");
            // The halo begins to fade at 0.85 of the moon's size, which is behind the disc, so no
            // edge shows around it.
            s.Ellipse(x, y, size * 1.7f, size * 1.7f, s.Radial(x, y, size * 1.7f, (0.5f, ((Hue)"#dcebff").At(0.7f)), (1, ((Hue)"#a0c4ff").At(0))));
            s.Ellipse(x, y, size, size, s.Radial(x - size * 0.3f, y - size * 0.3f, size * 1.4f, (0, "#fffbe8"), (0.6f, "#f2ecd8"), (1, "#b4c2f0")));
            // Offsets and sizes are shares of the moon's, and each spot stays within the disc; the
            // farthest reaches to about 0.73.
            foreach (var (dx, dy, part) in ((float, float, float)[])[(0.3f, -0.35f, 0.22f), (-0.4f, 0.25f, 0.26f), (0.15f, 0.5f, 0.14f), (-0.3f, -0.45f, 0.12f), (0.55f, 0.15f, 0.12f)])
                s.Ellipse(x + dx * size, y + dy * size, part * size, part * size * 0.92f, "#b8bce0", 0.6f, 1);
        }

        void Bay(float from, float to)
        {
            // The sine is not negated here: Run takes x as the room has it and does the turning
            // itself.
            Vector2 Corner(float way) => new(cx + MathF.Sin(way) * r, cz + MathF.Cos(way) * r);
            // A wall is the straight line between two points of the circle, not an arc: with r 500
            // it is about 156 long.
            var run = new Run(s, Corner(from), Corner(to));
            // Walls facing the slit are darkened by 0.12, those a quarter turn away by 0.42. More
            // than 0.6 is cut off at the end.
            var (length, dim) = (run.Length, 0.12f + 0.3f * (1 - MathF.Cos((from + to) / 2 - towards)));
            s.Path(run.Face(0, length, 0, wall), Midnight[3]);
            s.Path(run.Face(10, length - 10, 62, wall - 96, radius: 4), Midnight[4]);
            s.Inside(run.Face(10, length - 10, 62, wall - 96, radius: 4), () => s.Rolls(run, 10, length - 10, 62, wall - 96));
            // The same wall once more on the front paper, so the lattice lies over what is put
            // among the charts.
            var before = new Run(front, Corner(from), Corner(to));
            front.Inside(before.Face(10, length - 10, 62, wall - 96, radius: 4), () =>
            {
                // A lath moves sideways by wall - 158, just as much as it rises between 62 and
                // wall - 96, so it slants by 45 degrees. The loop starts before the wall to fill
                // its left end too, and the clip cuts off the rest.
                for (var way = -90f; way < length; way += 49)
                    foreach (var (low, high) in ((float, float)[])[(62, wall - 96), (wall - 96, 62)])
                    {
                        front.Stroke(before.At(way, low), before.At(way + wall - 158, high), Midnight[4], 3.6f);
                        front.Stroke(before.At(way, low) - Vector2.One, before.At(way + wall - 158, high) - Vector2.One, brass[3], 1.6f);
                    }
            });
            for (var k = 0; k < 2; k++) run.Panel(10 + k * (length - 20) / 2, (length - 20) / 2, 56, Midnight);
            var medal = run.At(length / 2, wall - 58);
            var size = 25 * (run.At(0, 0).Y - run.At(0, 1).Y);
            s.Ellipse(medal.X, medal.Y, size * 0.92f, size, s.Radial(medal.X - 5, medal.Y - 6, size * 1.3f, (0, brass[1]), (0.6f, brass[2]), (1, brass[3])));
            s.Ellipse(medal.X, medal.Y, size * 0.72f, size * 0.78f, Midnight[3]);
            s.Star(medal.X, medal.Y, size * 0.68f, brass[1]);
            // These two ledges overlap the lower and upper edge of the recess and so have to come
            // after it.
            run.Ledge(56, 63, Midnight);
            run.Ledge(wall - 97, wall - 90, Midnight);
            run.Ledge(0, 9, Midnight);
            s.Path(run.Face(0, 9, 0, wall), run.Round(0, 9, Midnight));
            s.Path(run.Face(length - 9, length, 0, wall), run.Round(length - 9, length, Midnight));
            foreach (var height in (float[])[12, wall - 92]) s.Path(run.Face(-2, 11, height, height + 9, radius: 2), run.Round(-2, 11, brass));
            // The last two layers darken all of the bay on this paper: evenly by its direction,
            // then deeper towards the top, as if under the gallery.
            s.Shadow(run.Face(0, length, 0, wall), Math.Clamp(dim, 0, 0.6f), 0);
            s.Path(run.Face(0, length, wall - 90, wall), s.Down(run.At(0, wall).Y, run.At(0, wall - 90).Y, (0, s.Shade.At(0.85f)), (1, s.Shade.At(0))));
        }

        // A balcony around the foot of the dome, seen from below.
        void Gallery()
        {
            // In radians, about 107 degrees to either side, so the ends of the gallery pass out of
            // view beside the viewer.
            const float Reach = 1.86f;
            // Like On, but measured inwards from the wall and without a least depth. At its ends
            // the gallery comes 0.285 times the radius nearer than the middle, so cz has to be
            // greater than that.
            Vector2 Round(float way, float inward, float height) => s.At(-cx - MathF.Sin(way) * (r - inward), height, cz + MathF.Cos(way) * (r - inward));
            // Goes along the inner line and back along the outer one. Equal heights give a flat
            // ring as for the underside, equal distances an upright face as for the rail.
            string Ring(float inner, float outer, float low, float high) => Sketch.Polygon(0,
                [.. Steps(60).Select(t => Round((t * 2 - 1) * Reach, inner, high)), .. Steps(60).Select(t => Round((1 - t * 2) * Reach, outer, low))]);

            s.Path(Ring(0, Balcony, wall - 12, wall - 12), s.Down(360, 470, (0, Midnight[3]), (1, Midnight[4])));
            for (var i = 0; i <= 50; i++)
            {
                var way = (i / 25f - 1) * Reach;
                s.Stroke(Round(way, 4, wall - 12), Round(way, Balcony, wall - 12), Midnight[2], 5 * 640 / cz, 0.8f);
            }
            for (var i = 0; i <= 64; i++)
            {
                var way = (i / 32f - 1) * Reach;
                var (low, high) = (Round(way, Balcony, wall), Round(way, Balcony, wall + Rail));
                // Low and high are Rail units apart, so this is the scale at that place;
                // thickness, beads and knobs follow it.
                var k = (low.Y - high.Y) / Rail;
                front.Stroke(low, high, Midnight[4], 5.4f * k);
                front.Stroke(low - Vector2.UnitX * k, high - Vector2.UnitX * k, i % 8 == 0 ? brass[1] : Midnight[1], 2.2f * k);
                front.Ring(low.X, (low.Y + high.Y) / 2, 5.4f * k, brass[2], 2 * k);
                if (i % 8 == 0) front.Knob(high.X, high.Y - 5 * k, 7 * k, 7 * k, brass[0], brass[3], 1.5f);
            }
            // Heights relative to the top of the wall. Later strips cover the upper part of
            // earlier ones, so of the first only -14 to -6 stays visible. The rail comes after the
            // balusters to cover their tops.
            foreach (var (low, high, colour) in ((float, float, Hue)[])[(-14, 4, Midnight[3]), (-6, 4, Midnight[2]), (2, 4, Midnight[0]), (Rail - 5, Rail, brass[3]), (Rail - 2.5f, Rail, brass[1])])
                front.Path(Ring(Balcony, Balcony, wall + low, wall + high), colour);
            // A row of small studs along the face of the balcony, 5 below its top; the pattern
            // only gives the point a name.
            for (var i = 0; i <= 120; i++)
                if (Round((i / 60f - 1) * Reach, Balcony, wall - 5) is var p) front.Ellipse(p.X, p.Y, 2.2f, 2.2f, brass[1], 0.9f);
        }
    }

    /// <summary>
    /// Even shares from 0 to 1 with both ends, so one value more than count: 4 gives 0, 0.25, 0.5,
    /// 0.75 and 1. The count must be at least 1.
    /// </summary>
    static IEnumerable<float> Steps(int count) => Enumerable.Range(0, count + 1).Select(i => i / (float)count);

    /// <summary>A star with four points.</summary>
    public static void Star(this Sketch s, float x, float y, float size, Hue colour, float opacity = 1) =>
        s.Path($"M{x} {y - size}Q{x} {y} {x + size} {y}Q{x} {y} {x} {y + size}Q{x} {y} {x - size} {y}Q{x} {y} {x} {y - size}Z", colour, opacity);

    /// <summary>Rolled charts, seen from their ends, that lie on one another between two ways and heights of a wall.</summary>
    public static void Rolls(this Sketch s, Run run, float start, float end, float low, float high)
    {
        const float Wide = 22;
        // Cream is listed twice, so that it comes up in two cases of five.
        Stuff[] papers = [Stuff.Cream, Stuff.Cream, Stuff.Honey, Stuff.Lavender, Stuff.Blue];
        // Rows are 0.86 of a width apart and every other one is shifted by half a width, so the
        // rolls nest in the hollows below. The last row may rise above high; the caller has to
        // clip.
        for (var row = 0; low + row * Wide * 0.86f < high; row++)
            for (var way = start + (row % 2 + 0.5f) * Wide / 2; way < end; way += Wide)
            {
                if (s.Chance.Next() < 0.07f) continue;
                var (p, paper) = (run.At(way, low + row * Wide * 0.86f + Wide / 2), papers[(int)(s.Chance.Next() * papers.Length)]);
                // Height and width are scaled apart: on a wall that runs away from the viewer the
                // circles become narrow ellipses.
                var (k, across) = (run.At(0, 0).Y - run.At(0, 1).Y, MathF.Abs(run.At(way + 1, 0).X - run.At(way, 0).X));
                var (rx, ry) = (Wide * 0.47f * across, Wide * 0.47f * k);
                s.Ellipse(p.X, p.Y, rx, ry, s.Radial(p.X - rx * 0.3f, p.Y - ry * 0.4f, ry * 1.6f, (0, paper[1]), (0.6f, paper[2]), (1, paper[3])));
                s.Ellipse(p.X, p.Y, rx * 0.62f, ry * 0.62f, paper[3], 0.9f);
                s.Ellipse(p.X + rx * 0.05f, p.Y + ry * 0.05f, rx * 0.42f, ry * 0.42f, Midnight[4]);
            }
    }

    /// <summary>A floor of marble rings around a star of brass. at: x and z of its middle.</summary>
    public static Piece Floor(Joiner j)
    {
        var ((cx, cz), s, brass) = (j.Entry.Range("at"), j.Paper(), Stuff.Brass);
        // The picture's y of the floor at a depth of 1130; the floor is painted from there
        // downwards.
        var top = s.At(0, 0, 1130).Y;
        s.Path(Sketch.Rect(-View.Margin - 40, top, View.Width + 2 * View.Margin + 80, View.Height), s.Down(top, View.Height, (0, Midnight[3]), (0.4f, "#3c3f8c"), (1, "#2c2864")));
        // Outer radius, number of tiles and their two colours. Tiles are 112 deep, so the rings
        // end at 358, 240 and 124, and the brass circles further down cover the joints. The
        // numbers are even, so light and dark alternate all the way round.
        foreach (var (radius, count, light, dark) in ((float, int, Hue, Hue)[])[(470, 40, "#5c68b8", "#343b86"), (352, 32, "#c4c0dc", "#4a55a8"), (236, 24, "#6a76c4", "#d0c8d8")])
            for (var i = 0; i < count; i++)
            {
                var (a, b) = (i * MathF.Tau / count, (i + 1) * MathF.Tau / count);
                // A tile goes as soon as one of its outer corners is nearer than 190.
                if (cz + MathF.Cos(a) * radius < 190 || cz + MathF.Cos(b) * radius < 190) continue;
                var tile = Sketch.Polygon(2, [.. Steps(4).Select(t => On(a + (b - a) * t, radius)), .. Steps(4).Select(t => On(b + (a - b) * t, radius - 112))]);
                var tone = (i % 2 > 0 ? light : dark).Mix(Midnight[4], s.Chance.Between(0.05f, 0.2f));
                s.Path(tile, s.Across(On(a, radius).X, On(a, radius).X + 240, (0, tone.Mix("#ffffff", 0.1f)), (1, tone.Mix(Midnight[3], 0.25f))));
                s.Stroke(tile, Midnight[4], 1.6f, 0.6f);
            }
        foreach (var radius in (float[])[470, 354, 238, 124])
        {
            var line = Sketch.Line(Steps(80).Select(t => t * MathF.Tau).Where(way => cz + MathF.Cos(way) * radius > 190).Select(way => On(way, radius)));
            // Closed only if the whole circle is farther than 190: with cz 600 that holds for a
            // radius of 354, but not for 470.
            if (radius < cz - 190) line += "Z";
            s.Stroke(line, brass[3], 6);
            s.Stroke(line, brass[1], 2.6f);
        }
        // Sixteen rays, long and short in turn. Each has two triangles from the centre to the tip,
        // one light and one dark, which makes it look raised. The longest, 228, stays inside the
        // circle of 238.
        for (var i = 0; i < 16; i++)
        {
            var (way, long_) = (i * MathF.Tau / 16, i % 2 == 0 ? 228f : 150);
            foreach (var side in (int[])[-1, 1])
                s.Path(Sketch.Polygon(0, On(way, long_), On(way + side * MathF.PI / 16, 66), On(0, 0)), side < 0 ? brass[1] : brass[3], 0.92f);
        }
        return new() { Back = s.Finish(), IsGround = true, Spots = { [""] = new(Resting.Floor), ["lie"] = new(Resting.Lie) } };

        // A point of the floor by direction and distance from the middle. It sets no least depth,
        // so tiles and circles are sorted out by the callers.
        Vector2 On(float way, float radius) => s.At(-cx - MathF.Sin(way) * radius, 0, cz + MathF.Cos(way) * radius);
    }
}
