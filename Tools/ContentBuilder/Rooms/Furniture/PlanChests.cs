/*
 * Draws a map cabinet with a stack of equal drawers, some of them pulled out. Draw paints the
 * body, the closed faces and the inlaid top on one sketch, then lets Pull add each open drawer:
 * its hollow and papers go on that same sketch, its front on a second one. The two become the Back
 * and Front of the Piece, so that things put into a drawer show behind its front. Face serves
 * closed and open drawers alike.
 */
using System.Numerics;

namespace ContentBuilder;

/// <summary>Low cabinets for maps, with wide and shallow drawers.</summary>
public static class PlanChests
{
    /// <summary>drawers: how many. open: which of them stand open, the uppermost being 0, and how far; what lies in them lies behind their fronts.</summary>
    public static Piece Draw(Joiner j)
    {
        var ((x0, x1), (z0, z1), top, drawers, wood, cloth) = (j.Width, j.Depth, j.Entry.Number("top"), (int)j.Entry.Number("drawers"), j.Wood(Stuff.Honey), j.Wood("inlay", Stuff.Teal));
        // The stack begins 8 below the top and ends 6 above the floor: with top 74 and 6 drawers,
        // high is 10 and the upper edges lie at 66, 56 and so on down to 16. The numbers of open
        // are read in pairs, so 0 30 2 12 pulls drawer 0 out by 30 and drawer 2 by 12.
        var (s, high, open) = (j.Paper(), (top - 14) / drawers, j.Entry.Has("open") ? j.Entry.Numbers("open").Chunk(2).ToArray() : []);
        s.Box(x0, x1, 0, top - 5, z0, z1, wood, shadow: 26, top: false);
        for (var i = 0; i < drawers; i++) Face(s, top - 8 - i * high, z0);
        s.Box(x0 - 5, x1 + 5, top - 6, top, z0 - 5, z1 + 3, wood);
        s.Path(Field(7), s.Down(s.At(0, top, z1).Y, s.At(0, top, z0).Y, (0, cloth[2]), (1, cloth[1])));
        s.Stroke(Field(10), Stuff.Brass[1], 1.6f, 0.8f);
        var front = j.Paper();
        // The lowest first: upper ones lie above it.
        foreach (var drawer in open.OrderByDescending(d => d[0])) Pull(top - 8 - drawer[0] * high, drawer[^1]);
        // The drawer pulled out farthest sets the distance: with z0 at 200 and a pull of 30 it is
        // 170. Without open drawers the second sketch is left out and Front stays null.
        return new()
        {
            Back = s.Finish(), Front = open.Length > 0 ? front.Finish() : null, Distance = z0 - (open.Length > 0 ? open.Max(d => d[^1]) : 0), Shows = ["Cabinet", "Drawer"],
            Spots = { ["top"] = new(Resting.Stand), ["lie"] = new(Resting.Lie), ["front"] = new(Resting.Wall), ["drawer"] = new(Resting.Stand, null, true) },
        };

        // The front edge is inset 3 less than the other sides. Inset 7 gives the cloth, and 10 the
        // brass line within it.
        string Field(float inset) => Sketch.Polygon(4, s.At(x0 + inset, top, z1 - inset), s.At(x1 - inset, top, z1 - inset), s.At(x1 - inset, top, z0 + inset - 3), s.At(x0 + inset, top, z0 + inset - 3));

        // Both corners are projected at the same z, so the face is an upright rectangle on paper.
        // Handles and label grow with the scale at that z, while their places are parts of the
        // face's width.
        void Face(Sketch on, float upper, float z)
        {
            var (a, c, k, brass) = (on.At(x0 + 5, upper, z), on.At(x1 - 5, upper - high + 2, z), on.Scale(z), Stuff.Brass);
            on.Path(Sketch.Rect(a.X - 2, a.Y - 1, c.X - a.X + 4, c.Y - a.Y + 3, 4), wood[4]);
            on.Path(Sketch.Rect(a.X, a.Y, c.X - a.X, c.Y - a.Y, 4), on.Down(a.Y, c.Y, (0, wood[1].Mix(wood[0], 0.25f)), (0.35f, wood[1].Mix(wood[2], on.Chance.Between(0.1f, 0.5f))), (1, wood[2].Mix(wood[3], 0.5f))));
            on.Stroke(new(a.X + 5, a.Y + 2), new(c.X - 5, a.Y + 2), wood[0], 2, 0.7f);
            // Starting at least 120 before the right edge leaves room for a length of up to 110.
            // This counts on a face more than 130 wide.
            for (var i = 0; i < 6; i++) on.Grain(on.Chance.Between(a.X + 10, c.X - 120), on.Chance.Between(a.Y + 5, c.Y - 4), on.Chance.Between(40, 110), wood, opacity: 0.3f);
            foreach (var t in (float[])[0.24f, 0.76f])
            {
                var (x, y) = (a.X + (c.X - a.X) * t, (a.Y + c.Y) / 2);
                on.Shadow($"M{x - 11 * k} {y - 3 * k}h{22 * k}v{3 * k}q{-11 * k} {7 * k} {-22 * k} 0z", 0.5f, 2, new(2, 4));
                on.Path($"M{x - 11 * k} {y - 4 * k}h{22 * k}v{3 * k}q{-11 * k} {8 * k} {-22 * k} 0z", on.Down(y - 4 * k, y + 4 * k, (0, brass[0]), (0.4f, brass[1]), (1, brass[3])));
            }
            var label = new Vector2((a.X + c.X) / 2, (a.Y + c.Y) / 2);
            on.Path(Sketch.Rect(label.X - 13 * k, label.Y - 4.5f * k, 26 * k, 9 * k, 2), brass[2]);
            on.Path(Sketch.Rect(label.X - 11 * k, label.Y - 3 * k, 22 * k, 6 * k, 1), Stuff.Cream[0]);
            on.Stroke(new(label.X - 7 * k, label.Y), new(label.X + 6 * k, label.Y), Stuff.Cream[4], 1.2f * k, 0.6f);
        }
        // upper is the height of the drawer's upper edge, length how far it comes towards the
        // viewer, where z is smaller. This must run before either sketch is finished, as it draws
        // on both.
        void Pull(float upper, float length)
        {
            var (near, rim) = (z0 - length, upper - 1);
            var hollow = Sketch.Polygon(3, s.At(x0 + 7, rim, z0), s.At(x1 - 7, rim, z0), s.At(x1 - 7, rim, near), s.At(x0 + 7, rim, near));
            s.Shadow(Sketch.Polygon(3, s.At(x0 + 5, upper - high - 12, z0), s.At(x1 + 2, upper - high - 12, z0), s.At(x1 + 2, upper - high - 12, near - 6), s.At(x0 + 5, upper - high - 12, near - 6)), 0.55f, 8, new(6, 6));
            s.Path(hollow, wood[3]);
            // The sheets are plain rectangles, but the hollow follows the perspective, so whatever
            // sticks out past its edges is cut off.
            s.Inside(hollow, () =>
            {
                s.Path(Sketch.Polygon(2, s.At(x0 + 10, rim, z0), s.At(x1 - 10, rim, z0), s.At(x1 - 10, rim, near + 3), s.At(x0 + 10, rim, near + 3)), s.Shade, 0.75f);
                for (var sheet = 0; sheet < 7; sheet++)
                {
                    var (a, c, turn) = (s.At(x0 + 14 + s.Chance.Between(0, 22), rim - 4, z0 + 6), s.At(x1 - 14 - s.Chance.Between(0, 22), rim - 4, near + 5 + s.Chance.Between(0, 6)), s.Chance.Between(-2, 2));
                    var face = Sketch.Rect(a.X, a.Y, c.X - a.X, c.Y - a.Y, 2);
                    // turn goes in as y, so it moves the sheet up or down by at most 2 and does
                    // not rotate it.
                    s.From(0, turn, () =>
                    {
                        s.Shadow(face, 0.4f, 2, new(1, 2));
                        s.Path(face, Stuff.Cream[sheet % 3 == 1 ? 2 : 1].Mix(Stuff.Teal[0], sheet % 4 == 2 ? 0.6f : 0));
                    });
                }
                // Laid over the sheets, so that they darken where they run in under the cabinet.
                s.ShadeBelow(s.At(x0, rim, z0).X, s.At(0, rim, z0).Y, (x1 - x0) * s.Scale(near), 20, 0.7f);
            });
            foreach (var x in (float[])[x0 + 6, x1 - 6]) s.Stroke(s.At(x, rim, z0), s.At(x, rim, near), wood[1], 5);
            front.Box(x0 + 3, x1 - 3, upper - high + 1, upper + 1, near - 4, near, wood);
            Face(front, upper, near - 4);
        }
    }
}
