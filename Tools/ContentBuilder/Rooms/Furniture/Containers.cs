/*
 * Draws a chest, a crate and a barrel that other things can be put into or onto. Back is painted
 * for what lies behind the contents and Front for what covers them; a closed barrel has no Front.
 * The methods take their measures from the Joiner, project corners with At, and give each sketch a
 * paper of its own on which later strokes cover earlier ones. Spots say where other things may
 * rest. Paper y grows downwards, so adding to a y moves a thing lower.
 */
using System.Numerics;

namespace ContentBuilder;

/// <summary>What things are packed into: their fronts hide the feet of what stands inside.</summary>
public static class Containers
{
    /// <summary>
    /// Shared by the chest's opening and by the crate's opening and backing, so a new value
    /// recolours both.
    /// </summary>
    static readonly Hue dark = "#2b1232";

    /// <summary>An open chest with a lined lid that leans back.</summary>
    public static Piece Chest(Joiner j)
    {
        // "top" is the height of the rim, not of the open lid, which rises 46 above it. z0 is the
        // near edge and z1 the far one, so z0 sets both the rim that hides the contents and the
        // distance of the piece.
        var ((x0, x1), (z0, z1), height, wood) = (j.Width, j.Depth, j.Entry.Number("top"), j.Wood(Stuff.Honey));
        return new()
        {
            Back = Back().Finish(), Front = Front().Finish(), Distance = z0, Shows = ["Chest"],
            Spots = { ["in"] = new(Resting.Stand, j.View.At(0, height, z0).Y + 26, true), ["lid"] = new(Resting.Wall, null, true),
                ["front"] = new(Resting.Wall) },
        };

        // The order is shadow, lid, lining, studs, straps, opening. Small letters are near corners
        // at rim height, capitals the far ones, and p and q the upper corners of the lid.
        Sketch Back()
        {
            var s = j.Paper();
            var (a, b, A, B) = (s.At(x0, height, z0), s.At(x1, height, z0), s.At(x0, height, z1), s.At(x1, height, z1));
            s.Shadow(Sketch.Polygon(12, s.At(x0 - 8, 0, z1), s.At(x1 + 26, 0, z1), s.At(x1 + 36, 0, z0 - 14), s.At(x0 - 4, 0, z0 - 16)), 0.65f, 9);
            // The lid leans because its upper edge lies 16 further back than the hinge line from A
            // to B, as well as 46 higher.
            var (p, q) = (s.At(x0 + 1, height + 46, z1 + 16), s.At(x1 - 1, height + 46, z1 + 16));
            s.Path($"M{A.X} {A.Y}L{p.X} {p.Y + 10}Q{p.X + 2} {p.Y - 6} {p.X + 20} {p.Y - 8}L{q.X - 20} {q.Y - 8}Q{q.X - 2} {q.Y - 6} {q.X} {q.Y + 10}L{B.X} {B.Y}Z",
                s.Down(p.Y - 8, A.Y, (0, wood[1]), (0.12f, wood[2]), (1, wood[4])));
            s.Path(Sketch.Polygon(9, Lid(0.04f, 0.05f), Lid(0.04f, 0.9f), Lid(0.96f, 0.9f), Lid(0.96f, 0.05f)),
                s.Down(p.Y, A.Y, (0, "#a9485c"), (1, "#4d1f45")));
            for (var i = 0; i < 27; i++)
            {
                // i / 3 is a whole-number division that gives nine columns, and i % 3 gives three
                // rows. For i = 14 that is column 4 and row 2, so the stud sits at 0.5 across and
                // 0.74 up.
                var dot = Lid(0.1f + i / 3 * 0.1f, 0.2f + i % 3 * 0.27f);
                s.Ellipse(dot.X, dot.Y, 4, 4, "#f0c27c", 0.55f);
            }
            // The straps come after the studs, so they lie over the stud columns at 0.2 and 0.8.
            // Going up to 1.04 carries them a little past the edge line from p to q.
            foreach (var t in (float[])[0.2f, 0.8f])
                s.Path(Sketch.Polygon(3, Lid(t - 0.022f, 0), Lid(t - 0.022f, 1.04f), Lid(t + 0.022f, 1.04f), Lid(t + 0.022f, 0)),
                    s.Down(p.Y, A.Y, (0, Stuff.Brass[1]), (1, Stuff.Brass[3])));
            s.Path(Sketch.Polygon(4, A, B, b, a), s.Down(A.Y, a.Y, (0, dark), (1, "#6b2b4b")));
            return s;

            // Maps a place on the lid to paper: t runs from left to right, v from the hinge at 0
            // to the edge at 1. The sideways lean is blended between both ends, so t = 0 follows A
            // to p and t = 1 follows B to q.
            Vector2 Lid(float t, float v) => new(A.X + (B.X - A.X) * t + (p.X - A.X + (q.X - B.X - p.X + A.X) * t) * v, A.Y + (p.Y - A.Y) * v);
        }

        Sketch Front()
        {
            var (s, brass) = (j.Paper(), Stuff.Brass);
            var (a, c) = (s.At(x0, height, z0), s.At(x1, 0, z0));
            var (w, h) = (c.X - a.X, c.Y - a.Y);
            // A chest wholly left of x = 0 shows its right side, one wholly right of it shows its
            // left, and one that spans 0 shows neither. The sides come before the front, which
            // then covers the joint.
            if (x1 < 0) Side(x1, -1);
            if (x0 > 0) Side(x0, 1);
            s.Path(Sketch.Rect(a.X, a.Y, w, h, 9), wood[4]);
            s.Boards(a, w, h, 3, wood, radius: 6, grain: 4, spread: 0.08f);
            // This shade lies over the boards but under the brass, so the bands and the lock keep
            // their full colour.
            s.Path(Sketch.Rect(a.X, a.Y, w, h, 9), s.Down(a.Y, c.Y, (0, s.Shade.At(0)), (0.6f, s.Shade.At(0.08f)), (1, s.Shade.At(0.6f))));
            foreach (var x in (float[])[a.X + w * 0.17f, a.X + w * 0.83f - 22]) Band(x, a.Y + 4, 22, h - 6,
                s.Across(x, x + 22, (0, brass[1]), (0.5f, brass[2]), (1, brass[3])));
            foreach (var y in (float[])[a.Y - 5, c.Y - 15]) Band(a.X - 3, y, w + 6, 14,
                s.Down(y, y + 14, (0, brass[0]), (0.4f, brass[1]), (1, brass[3])));
            // The x values are the middles of the 22 wide upright bands above, so both must change
            // together. The rivets run from 16 below the top to 16 above the bottom: with h = 122
            // they sit at 16, 46, 76 and 106.
            foreach (var x in (float[])[a.X + w * 0.17f + 11, a.X + w * 0.83f - 11])
                for (var i = 0; i < 4; i++) s.Knob(x, a.Y + 16 + i * (h - 32) / 3, 4, 4, "#fff6cc", "#8a4e30");
            // lock
            var lock_ = new Vector2(a.X + w / 2, a.Y);
            // The plate starts 5 above the rim and hangs 45 below it, centred on the front. The
            // keyhole is placed from the same point, so it moves along.
            s.Shadow(Sketch.Rect(lock_.X - 24, lock_.Y - 3, 48, 50, 9), 0.5f, 3, new(2, 5));
            s.Path(Sketch.Rect(lock_.X - 24, lock_.Y - 5, 48, 50, 9),
                s.Linear(lock_ - new Vector2(24, 0), lock_ + new Vector2(24, 50), (0, "#fff0b0"), (0.35f, "#f0b44c"), (1, "#9c5d2c")));
            s.Ellipse(lock_.X, lock_.Y + 17, 6, 6, "#3a1f38");
            s.Path($"M{lock_.X - 3} {lock_.Y + 18}h6l3 15h-12z", "#3a1f38");
            return s;

            // away is -1 for the right side and 1 for the left. It pushes the near end of the
            // upper brass strip 2 units outwards, and picks the tone at the far edge.
            void Side(float x, int away)
            {
                Vector2[] side = [s.At(x, height, z0), s.At(x, height, z1), s.At(x, 0, z1), s.At(x, 0, z0)];
                s.Path(Sketch.Polygon(4, side), s.Across(side[0].X, side[1].X, (0, wood[3]), (1, wood[away < 0 ? 4 : 2])));
                s.Stroke(side[0] - new Vector2(2 * away, 0), side[1], brass[2], 7);
                s.Stroke(side[3], side[2], brass[3], 7);
                // The near end uses the near height and the far end the shorter far height, so the
                // seams run together with the perspective.
                foreach (var t in (float[])[0.33f, 0.66f])
                    s.Stroke(side[0] + new Vector2(0, h * t), side[1] + new Vector2(0, (side[2].Y - side[1].Y) * t), wood[4], 2, 0.6f);
            }
            void Band(float x, float y, float width, float length, Ink fill)
            {
                s.Shadow(Sketch.Rect(x + 1, y + 3, width, length, 4), 0.5f, 2);
                s.Path(Sketch.Rect(x, y, width, length, 4), fill);
            }
        }
    }

    /// <summary>A slatted crate.</summary>
    public static Piece Crate(Joiner j)
    {
        // As in Chest, z0 is the near edge, and the rim at "top" and z0 decides how low the
        // contents stand.
        var ((x0, x1), (z0, z1), height, wood) = (j.Width, j.Depth, j.Entry.Number("top"), j.Wood(Stuff.Honey));
        return new()
        {
            Back = Back().Finish(), Front = Front().Finish(), Distance = z0, Shows = ["Crate"],
            Spots = { ["in"] = new(Resting.Stand, j.View.At(0, height, z0).Y + 26, true), ["front"] = new(Resting.Wall) },
        };

        Sketch Back()
        {
            var s = j.Paper();
            var (a, b, A, B) = (s.At(x0, height, z0), s.At(x1, height, z0), s.At(x0, height, z1), s.At(x1, height, z1));
            s.Shadow(Sketch.Polygon(12, s.At(x0 - 24, 0, z1), s.At(x1 + 10, 0, z1), s.At(x1 + 16, 0, z0 - 12), s.At(x0 - 14, 0, z0 - 16)), 0.65f, 9);
            // A side wall shows when the crate lies wholly on one side of x = 0. The ends of the
            // gradient swap between the two walls, because the far corner is on the left of the
            // near one here and on the right of it below.
            if (x0 > 0) s.Path(Sketch.Polygon(0, a, A, s.At(x0, 0, z1), s.At(x0, 0, z0)), s.Across(A.X, a.X, (0, wood[4]), (1, wood[3])));
            if (x1 < 0) s.Path(Sketch.Polygon(0, b, B, s.At(x1, 0, z1), s.At(x1, 0, z0)), s.Across(b.X, B.X, (0, wood[3]), (1, wood[4])));
            s.Path(Sketch.Polygon(0, A, B, b, a), dark);
            s.Path(Sketch.Rect(A.X, A.Y - 4, B.X - A.X, 9, 3), wood[2]);
            return s;
        }

        Sketch Front()
        {
            var s = j.Paper();
            var (a, c, chance) = (s.At(x0, height, z0), s.At(x1, 0, z0), s.Chance);
            var (w, h) = (c.X - a.X, c.Y - a.Y);
            // This backing shows through the gaps between the slats. It is set in by 3 at the
            // sides so that it does not peep out beyond them.
            s.Path(Sketch.Rect(a.X + 3, a.Y + 3, w - 6, h - 5, 3), dark);
            for (var i = 0; i < 3; i++)
            {
                // Slats repeat every h / 3 and are 6 thinner than that, which leaves a gap of 6.
                // With h = 120 they cover 2 to 36, 42 to 76 and 82 to 116.
                var (y, slat) = (a.Y + i * h / 3 + 2, h / 3 - 6);
                s.Path(Sketch.Rect(a.X, y, w, slat, 5), s.Linear(new(a.X, y), new(a.X + w * 0.2f, y + slat), (0, wood[1]), (0.6f, wood[2]),
                    (1, wood[3])));
                s.Stroke(new(a.X + 6, y + 1.4f), new(c.X - 6, y + 1.4f), wood[0], 2, 0.7f);
                // Grain starts at most 0.6 w in and is at most 0.35 w long, so it ends before the
                // slat does. The ranges run upwards while h is above 51 and w above about 86.
                for (var g = 0; g < 6; g++)
                    s.Stroke($"M{chance.Between(a.X + 20, a.X + w * 0.6f)} {chance.Between(y + 6, y + slat - 5)}q20 {chance.Between(-2, 2)} {chance.Between(30, w * 0.35f)} 0", wood[3], 1.4f, 0.4f);
            }
            foreach (var x in (float[])[a.X + 2, c.X - 26])
            {
                s.Shadow(Sketch.Rect(x, a.Y - 3, 24, h + 3, 5), 0.5f, 2, new(3, 2));
                s.Path(Sketch.Rect(x, a.Y - 4, 24, h + 4, 5), s.Across(x, x + 24, (0, wood[1]), (0.5f, wood[2]), (1, wood[3])));
                s.Stroke(new(x + 2, a.Y), new(x + 2, c.Y - 6), wood[0], 1.8f, 0.6f);
                // Nails sit in the middle of each third of h, at 20, 60 and 100 for h = 120, so
                // that one falls on each slat.
                for (var i = 0; i < 3; i++) s.Knob(x + 12, a.Y + (i + 0.5f) * h / 3, 3.4f, 3.4f, "#d9dcec", "#4a3a5c", 0.8f);
            }
            // Painted last, so unlike the chest's shade it dims the posts and nails as well as the
            // slats.
            s.Path(Sketch.Rect(a.X, a.Y, w, h, 5), s.Down(a.Y, c.Y, (0, s.Shade.At(0)), (0.6f, s.Shade.At(0.05f)), (1, s.Shade.At(0.5f))));
            return s;
        }
    }

    /// <summary>A barrel that stands at x and z; closed, it carries things, open, it holds them.</summary>
    public static Piece Barrel(Joiner j)
    {
        // The entry counts x the other way round from the paper, hence the minus sign.
        var (x, z, r, height, wood, open) = (-j.Entry.Number("x"), j.Entry.Number("z"), j.Entry.Number("radius"), j.Entry.Number("top"),
            j.Wood(Stuff.Walnut), j.Entry.Flag("open"));
        var top = j.View.At(0, height, z).Y;
        return new()
        {
            Back = Draw(cut: false).Finish(), Front = open ? Draw(cut: true).Finish() : null, Distance = z - r * 0.5f, Shows = ["Barrel"],
            Spots = { [open ? "in" : "top"] = new(Resting.Stand, top + (open ? 30 : 4), open), ["front"] = new(Resting.Wall) },
        };

        // cut: only what hides things that stand in it
        Sketch Draw(bool cut)
        {
            var s = j.Paper();
            var (foot, up, R) = (s.At(x, 0, z), s.At(x, height, z), r * s.Scale(z));
            var (cx, ty, h, ry) = (foot.X, up.Y, foot.Y - up.Y, R * 0.3f);
            // The first pass paints the whole barrel. The second runs the same Body inside a clip
            // that follows the near lip of the opening and reaches down past the floor, so it lies
            // exactly over the first and covers what stands inside. The radii of that arc are
            // those of the opening in Body and must stay equal to them.
            if (!cut)
            {
                s.Ellipse(cx + R * 0.25f, foot.Y + 3, R * 1.35f, ry * 1.5f, s.Shade, 0.65f, 7);
                Body();
            }
            else s.Inside($"M{cx - 2 * R} {ty}H{cx - R * 0.76f}A{R * 0.76f} {ry * 0.8f} 0 0 0 {cx + R * 0.76f} {ty}H{cx + 2 * R}V{View.Height + 400}H{cx - 2 * R}Z", Body);
            return s;

            void Body()
            {
                // A quadratic curve goes half the way to its control point: with ends at 0.86 R
                // and the control at 1.14 R, the belly is exactly R wide at half height.
                string Bulge(float side, float endX, float endY) => $"Q{side} {ty + h * 0.5f} {endX} {endY}";
                var outline = $"M{cx - R * 0.86f} {ty}{Bulge(cx - R * 1.14f, cx - R * 0.86f, foot.Y)}Q{cx} {foot.Y + ry * 1.9f} {cx + R * 0.86f} {foot.Y}{Bulge(cx + R * 1.14f, cx + R * 0.86f, ty)}Z";
                s.Path(outline, s.Across(cx - R, cx + R, (0, wood[3]), (0.2f, wood[1]), (0.45f, wood[2]), (0.8f, wood[3]), (1, wood[4])));
                s.Inside(outline, () =>
                {
                    for (var i = -5; i <= 5; i++)
                    {
                        // The sine crowds the staves towards the edges, as on a round body: they
                        // lie at 0, 0.25, 0.48, 0.68, 0.84 and 0.95 R.
                        var away = MathF.Sin(i / 4f) * R;
                        s.Stroke($"M{cx + away * 0.88f} {ty - 4}Q{cx + away * 1.14f} {ty + h * 0.5f} {cx + away * 0.88f} {foot.Y + ry * 1.2f}",
                            wood[4], 1.8f, 0.6f);
                    }
                    foreach (var v in (float[])[0.1f, 0.3f, 0.72f, 0.92f])
                    {
                        // half is the outline's own curve worked out at height v, so the hoops end
                        // at the edge: 0.98 R at v = 0.3 and R at v = 0.5. Change it together with
                        // the factors in outline.
                        var (y, half) = (ty + h * v, R * (0.86f + 0.56f * v * (1 - v)));
                        s.Stroke($"M{cx - half - 2} {y}Q{cx} {y + ry * 1.9f} {cx + half + 2} {y}", "#3a2c5c", h * 0.065f);
                        s.Stroke($"M{cx - half * 0.8f} {y + ry * 0.3f - h * 0.02f}Q{cx - half * 0.4f} {y + ry * 0.8f - h * 0.02f} {cx - half * 0.1f} {y + ry * 0.92f - h * 0.02f}", "#d9c0e0", 1.8f, 0.7f);
                    }
                });
                s.Ellipse(cx, ty, R * 0.88f, ry, s.Down(ty - ry, ty + ry, (0, wood[2]), (1, wood[0])));
                if (open) s.Ellipse(cx, ty + 1, R * 0.76f, ry * 0.8f, s.Down(ty - ry, ty + ry, (0, "#1f1446"), (1, "#5a3558")));
                else
                {
                    s.Ellipse(cx, ty + 0.5f, R * 0.78f, ry * 0.84f, s.Across(cx - R, cx + R, (0, wood[2]), (0.5f, wood[1]), (1, wood[2])));
                    // The root shortens the seams towards the sides, to 0.89 of the full length at
                    // 0.45, so that they keep to the round lid.
                    foreach (var q in (float[])[-0.45f, -0.15f, 0.15f, 0.45f])
                        s.Stroke(new(cx + q * R, ty - ry * 0.7f * MathF.Sqrt(1 - q * q)), new(cx + q * R, ty + ry * 0.74f * MathF.Sqrt(1 - q * q)),
                            wood[3], 1.5f, 0.6f);
                }
            }
        }
    }
}
