/*
 * Draws a winding slide on one sheet, from what lies behind to what lies in front: the trestles,
 * then the channel strip by strip from its upper end to the mouth, then the lip and the letters
 * that fall from it. On turns the few given points into a smooth line of place and width, and two
 * neighbouring results of it bound one strip, with a Wall at either side. The local functions
 * share the sheet s, so the order of calls decides what covers what.
 */
using System.Numerics;

namespace ContentBuilder;

/// <summary>A slide for letters, of wood and copper, that winds towards the viewer and never stops pouring.</summary>
public static class LetterChute
{
    /// <summary>along: x, y and width at several points, from its upper end to its mouth. pours: where the letters fall to. legs: where its trestle stands.</summary>
    public static Piece Draw(Joiner j)
    {
        // X, Y and Z of a point hold x, y and width here, not a depth. Every x is taken from
        // View.Width, for legs and pours too, so the piece is mirrored against its entry. At least
        // one point is needed, as the last one is the mouth.
        var (points, (toX, toY), legs, s) = (j.Entry.Numbers("along").Chunk(3).Select(p => new Vector3(View.Width - p[0], p[1], p[^1])).ToArray(), j.Entry.Range("pours"), j.Entry.Numbers("legs"), j.Paper());
        // Each stretch between two points is cut into 26 strips, so three points give 52.
        var (copper, wood, steps, mouth) = (Stuff.Copper, Stuff.Red, (points.Length - 1) * 26, points[^1]);
        foreach (var leg in legs.Chunk(3)) Trestle(View.Width - leg[0], leg[1], leg[2]);
        for (var i = 0; i < steps; i++)
        {
            var (a, b) = (On(i), On(i + 1));
            // turn is the way sideways for each unit down: 3 to the right and 4 down give 0.75. A
            // flat or rising strip counts as 2 down, which avoids a division by zero and keeps the
            // sign that of the bend.
            var (wall, turn) = (a.Z * 0.3f, Math.Clamp((b.X - a.X) / Math.Max(2, b.Y - a.Y), -1.5f, 1.5f));
            // Hollow: dark at one side and bright at the other, according to where it bends.
            s.Path(Sketch.Polygon(0, Left(a), Right(a), Right(b) + Vector2.UnitY * 1.5f, Left(b) + Vector2.UnitY * 1.5f),
                s.Across(a.X - a.Z / 2, a.X + a.Z / 2, (0, copper[2]), (0.3f, copper[0].Mix(copper[1], 0.3f + turn * 0.2f)), (0.65f, copper[1]), (1, copper[3])));
            if (i % 13 == 0) s.Stroke(Left(a), Right(a), copper[3], a.Z * 0.018f, 0.7f);
            Wall(Left(a), Left(b), wall, -1, turn);
            Wall(Right(a), Right(b), wall, 1, turn);
            // Letters lie on strips 1, 4, 7 and so on, but not on the last four, where the lip and
            // the falling letters follow.
            if (i % 3 == 1 && i < steps - 4)
                for (var n = 0; n < 2; n++)
                    s.Fallen(a.X + s.Chance.Between(-0.3f, 0.3f) * a.Z, a.Y - a.Z * 0.05f, a.Z * s.Chance.Between(0.24f, 0.32f), s.Chance.Between(-50, 50), 0.8f);
        }
        // its mouth, and what falls out of it
        var lip = $"M{mouth.X - mouth.Z / 2} {mouth.Y}Q{mouth.X} {mouth.Y + mouth.Z * 0.2f} {mouth.X + mouth.Z / 2} {mouth.Y}";
        s.Shadow(lip + $"V{mouth.Y + 26}H{mouth.X - mouth.Z / 2}Z", 0.5f, 7, new(4, 8));
        s.Stroke(lip, copper[3], 13);
        s.Stroke(lip, s.Across(mouth.X - mouth.Z / 2, mouth.X + mouth.Z / 2, (0, copper[0]), (0.5f, copper[1]), (1, copper[2])), 8);
        var to = new Vector2(View.Width - toX, toY);
        for (var i = 0; i < 64; i++)
        {
            // The power spaces the letters wider near the mouth: t runs from about 0.02 to 0.99.
            var t = MathF.Pow((i + 0.5f) / 64, 0.8f);
            var x = mouth.X + (to.X - mouth.X) * t + s.Chance.Between(-0.36f, 0.36f) * mouth.Z * (1 + t * 0.25f);
            // The height goes with the square of t and x with t itself, which bends the stream
            // like a real fall. It begins 14 above the mouth and reaches to.Y at t = 1.
            s.Fallen(x, mouth.Y - 14 + (to.Y - mouth.Y + 14) * t * t, mouth.Z * s.Chance.Between(0.2f, 0.27f), s.Chance.Between(-80, 80), s.Chance.Between(0.6f, 1));
        }
        return new() { Back = s.Finish(), IsGround = true, Shows = ["Slide"], Spots = { [""] = new(Resting.Wall), ["in"] = new(Resting.Stand), ["below"] = new(Resting.Hang) } };

        Vector2 Left(Vector3 p) => new(p.X - p.Z / 2, p.Y);
        Vector2 Right(Vector3 p) => new(p.X + p.Z / 2, p.Y);
        // A smooth line through all points.
        Vector3 On(int step)
        {
            var at = step / 26f;
            // The last step lands exactly on the last point. With three points, step 52 gives at =
            // 2, so i is held at 1 and t becomes 1, which yields q.
            var i = Math.Min((int)at, points.Length - 2);
            var (p, q, t) = (points[i], points[i + 1], at - i);
            // The curve needs a neighbour on both sides; at either end the end point stands in for
            // the one that is missing.
            var (before, after) = (i == 0 ? p : points[i - 1], i + 2 < points.Length ? points[i + 2] : q);
            return 0.5f * (2 * p + (q - before) * t + (2 * before - 5 * p + 4 * q - after) * t * t + (3 * p - before - 3 * q + after) * t * t * t);
        }
        void Wall(Vector2 a, Vector2 b, float high, int side, float turn)
        {
            var up = new Vector2(side * high * 0.24f, -high);
            // On a straight strip turn is 0 and both walls count as inside; only the wall towards
            // which the slide bends, by 0.25 or more, gets the darker foot.
            var inside = side * turn < 0.25f;
            s.Path(Sketch.Polygon(0, a + up, b + up + Vector2.UnitY, b + Vector2.UnitY * 2, a), s.Down(a.Y - high, a.Y, (0, wood[side < 0 ? 1 : 2]), (1, wood[inside ? 3 : 4])));
            s.Stroke(a + up, b + up, Stuff.Brass[3], high * 0.24f);
            s.Stroke(a + up - Vector2.One, b + up - Vector2.One, Stuff.Brass[side < 0 ? 0 : 1], high * 0.13f);
        }
        void Trestle(float x, float top, float foot)
        {
            var oak = Stuff.Walnut;
            foreach (var lean in (float[])[-1, 1])
            {
                Vector2 a = new(x + lean * 26, top), b = new(x + lean * 48, foot);
                s.Stroke(a, b, oak[4], 17);
                s.Stroke(a - Vector2.UnitX * 2, b - Vector2.UnitX * 2, oak[2], 11);
                s.Stroke(a - Vector2.UnitX * 5, b - Vector2.UnitX * 5, oak[0], 2, 0.7f);
            }
            for (var y = top + 40; y < foot - 30; y += 78)
            {
                s.Stroke(new(x - 38, y), new(x + 38, y + 50), oak[4], 10);
                s.Stroke(new(x - 38, y - 2), new(x + 38, y + 48), oak[2], 6);
            }
        }
    }
}
