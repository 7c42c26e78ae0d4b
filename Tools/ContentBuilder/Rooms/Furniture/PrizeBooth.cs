/*
 * Draws a booth in four kinds of Piece: the canopy with its lamps, a post, shelves along a side
 * wall, and the counter. The methods don't call one another, but Canopy and SideShelves both build
 * on Rail, so changing it moves the cloth and the top of the wall together. Points are given in
 * the room and brought onto the paper by At, with Scale for sizes that shrink with distance.
 * SideShelves and Counter draw two sheets through local functions named Back and Front, so that
 * goods can stand between them.
 */
using System.Numerics;

namespace ContentBuilder;

/// <summary>A booth with prizes from inside: one looks out between its posts. All measures are centimetres, x from the middle.</summary>
public static class PrizeBooth
{
    /// <summary>
    /// The height of the canopy's rail, and also where the boards and the front upright of the side
    /// shelves end at the top.
    /// </summary>
    const float Rail = 248;
    static readonly Hue magenta = "#ff5cb0", turquoise = "#50e4dc";

    /// <summary>The cloth above one's head, and the rail from which prizes hang. x: its ends; z: where the rail is, and how far the cloth comes towards the viewer.</summary>
    public static Piece Canopy(Joiner j)
    {
        // The first number of Depth is the rail here and the second the edge of the cloth towards
        // the viewer, whereas SideShelves and Counter take the first as their near end.
        var ((from, to), (far, near), s, light, glows) = (j.Width, j.Depth, j.Paper(), j.Paper(), new List<Glow>());
        var cloths = (Stuff[])[j.Wood("cloth", Stuff.Velvet), Stuff.Cream];
        const int Stripe = 26;
        // Stripes have a fixed width, so the last may run past the end: from -100 to 100 there are
        // eight, and the last goes from 82 to 108.
        for (var (x, i) = (from, 0); x < to; x += Stripe, i++)
        {
            var cloth = cloths[i % 2];
            // The cloth climbs 46 from the rail towards the viewer. The extra 0.2 lets neighbours
            // overlap, so no seam shows between them.
            var (a, b, c, d) = (s.At(x, Rail, far), s.At(x + Stripe + 0.2f, Rail, far), s.At(x + Stripe + 0.2f, Rail + 46, near), s.At(x, Rail + 46, near));
            s.Path(Sketch.Polygon(0, a, b, c, d), s.Down(d.Y, a.Y, (0, cloth[4]), (0.6f, cloth[3]), (1, cloth[2])));
            // the scallops outside, with the light behind them
            var (p, q, low) = (s.At(x, Rail - 3, far + 6), s.At(x + Stripe, Rail - 3, far + 6), s.At(x, Rail - 13, far + 6).Y);
            // Straight sides 10 deep, then a curve whose control point is 0.9 of that lower; it
            // sinks half as far, so a scallop hangs about 4.5 further in its middle.
            s.Path($"M{p.X} {p.Y}H{q.X + 0.5f}V{low}Q{(p.X + q.X) / 2} {low + (low - p.Y) * 0.9f} {p.X} {low}Z", s.Down(p.Y, low + 20, (0, cloth[3]),
                (1, cloth[1])));
        }
        // Two opposite corners of the rail, 8 high. It is drawn after the cloth and covers the
        // line where roof and scallops meet, as the scallops start 3 below its top.
        var (left, right, size) = (s.At(from, Rail, far), s.At(to, Rail - 8, far), s.Scale(far));
        s.ShadeBelow(left.X, right.Y, right.X - left.X, 20, 0.5f);
        s.Path(Sketch.Rect(left.X, left.Y, right.X - left.X, right.Y - left.Y, 3), s.Down(left.Y, right.Y, (0, Stuff.Plum[1]), (0.3f, Stuff.Plum[2]),
            (1, Stuff.Plum[4])));
        s.Stroke(new(left.X, left.Y + 2), new(right.X, left.Y + 2), Stuff.Plum[0], 2, 0.7f);
        // Lamps start 6 from the end and follow every 11, with the two colours taking turns.
        for (var (x, i) = (from + 6, 0); x < to; x += 11, i++)
        {
            var (p, r, colour) = (s.At(x, Rail - 4, far - 2), 1.9f * size, i % 2 == 0 ? magenta : turquoise);
            s.Ellipse(p.X, p.Y, r * 1.4f, r * 1.4f, Stuff.Brass[3]);
            // The lamp is drawn alike on both sheets, so that its shining copy lies exactly over
            // the plain one; the brass ring is only on the plain sheet. The gradient is made with
            // on, the sheet that uses it.
            foreach (var on in (Sketch[])[s, light]) on.Ellipse(p.X, p.Y, r, r, on.Radial(p.X, p.Y, r, (0, "#ffffff"), (0.5f, colour.Mix("#ffffff",
                0.5f)), (1, colour)));
            // A glow is handed on outside the sheets, with its x counted from the other side,
            // hence the subtraction. It reaches seven times the lamp's radius.
            glows.Add(new(View.Width - p.X, p.Y, r * 7, colour, 0.5f));
        }
        return new() { Back = s.Finish(), Shining = light.Finish(), Glows = glows, Spots = { ["below"] = new(Resting.Hang), [""] = new(Resting.Wall) } };
    }

    /// <summary>A post with a ribbon painted around it. x and z: where it stands; top and low: its ends.</summary>
    public static Piece Post(Joiner j)
    {
        // The entry counts x the other way, so its sign is turned. "heights" gives the lower end
        // first.
        var (x, z, (low, top), s) = (-j.Entry.Number("x"), j.Entry.Number("z"), j.Entry.Range("heights"), j.Paper());
        // w is half the post's width on the paper, and the ribbon is measured in it, so the
        // pattern keeps its proportions at any distance.
        var (a, b, w) = (s.At(x, top, z), s.At(x, low, z), 5.5f * s.Scale(z));
        var pole = Sketch.Rect(a.X - w, a.Y, 2 * w, b.Y - a.Y, 4);
        s.Shadow(pole, 0.5f, 7, new(8, 0));
        s.Path(pole, s.Across(a.X - w, a.X + w, (0, Stuff.Cream[0]), (0.35f, Stuff.Cream[1]), (1, Stuff.Cream[4])));
        s.Inside(pole, () =>
        {
            // Bands are 2 w high and follow every 5 w, leaving 3 w of cream between them; each
            // falls 2.6 w from right to left. The loop starts 4 w above the top so that the first
            // band is already under way there. w is also the step, so it must be above zero.
            for (var y = a.Y - 4 * w; y < b.Y + 2 * w; y += 5 * w)
                s.Path($"M{a.X - w} {y + 2.6f * w}Q{a.X} {y + 2 * w} {a.X + w} {y}V{y + 2 * w}Q{a.X} {y + 4 * w} {a.X - w} {y + 4.6f * w}Z",
                    s.Across(a.X - w, a.X + w, (0, Stuff.Emerald[0]), (0.35f, Stuff.Emerald[1]), (1, Stuff.Emerald[3])));
            // The shade comes last, over pole and ribbon alike, so that the ribbon seems to bend
            // around the post.
            s.Path(pole, s.Across(a.X - w, a.X + w, (0, s.Shade.At(0)), (0.5f, s.Shade.At(0)), (1, s.Shade.At(0.5f))));
        });
        return new() { Back = s.Finish(), Spots = { [""] = new(Resting.Wall), ["below"] = new(Resting.Hang) } };
    }

    /// <summary>Shelves along a side wall, which lead away from the viewer. x: the wall, z: its ends, boards: their heights, deep: how far they reach into the booth.</summary>
    public static Piece SideShelves(Joiner j)
    {
        var (wall, (near, far), boards, deep, wood) = (-j.Entry.Number("x"), j.Depth, j.Entry.Numbers("boards"), j.Entry.Number("deep"), j.Wood(Stuff.Teal));
        // Moves from the wall towards the middle whichever side it is on: a wall at -150 with deep
        // 30 gives -120, one at 150 gives 120. At 0 the sign is 0 and the shelves have no depth.
        var inner = wall - MathF.Sign(wall) * deep;
        // Spots are named "0", "1" and so on by the order of boards in the entry, not by height,
        // so reordering that list moves what stands there.
        var spots = boards.Select((_, i) => i.ToString()).ToDictionary(static name => name, static _ => new Spot(Resting.Stand, null, true));
        spots["wall"] = new(Resting.Wall, null, true);
        spots["front"] = new(Resting.Wall);
        spots["below"] = new(Resting.Hang);
        // Back holds the wall and the surfaces of the boards, Front their edges and the upright,
        // so things on a shelf are hidden only by what is nearer than they are.
        return new() { Back = Back().Finish(), Front = Front().Finish(), Spots = spots, Shows = ["Shelf"] };

        Sketch Back()
        {
            var s = j.Paper();
            // u goes down from the rail to 4 below the floor, so the planks leave no gap at the
            // bottom; v goes from the near end to the far one.
            s.Planks((u, v) => s.At(wall, Rail - (Rail + 4) * u, near + (far - near) * v), 14, wood, light: 2, dark: 3, radius: 2, spread: 0.12f);
            s.Path(Sketch.Polygon(0, s.At(wall, Rail, near), s.At(wall, Rail, far), s.At(wall, 0, far), s.At(wall, 0, near)),
                s.Down(s.At(wall, Rail, far).Y, s.At(wall, 40, far).Y, (0, ((Hue)"#ff70b8").At(0.35f)), (0.3f, s.Shade.At(0.1f)), (1, s.Shade.At(0.6f))));
            // From the lowest up, so that the shadow and surface of a higher board lie over those
            // beneath it.
            foreach (var height in boards.Order())
            {
                var below = Sketch.Polygon(0, s.At(wall, height, near), s.At(wall, height, far), s.At(wall, height - 16, far), s.At(wall, height - 20, near));
                s.Shadow(below, 0.5f, 6);
                // Depending on the eye's height one sees a board's top or its underside: the top
                // is light and gets planks, the underside stays plain and dark.
                s.Path(Sketch.Polygon(2, s.At(wall, height, near), s.At(wall, height, far), s.At(inner, height, far), s.At(inner, height, near)),
                    s.SeesTop(height) ? wood[1] : wood[4]);
                if (s.SeesTop(height)) s.Planks((u, v) => s.At(wall + (inner - wall) * u, height, near + (far - near) * v), 2, wood, radius: 1, spread: 0.1f);
            }
            return s;
        }

        Sketch Front()
        {
            var s = j.Paper();
            foreach (var height in boards)
            {
                // The edge reaches 3 above and 3 below the board's height, so it hides the feet of
                // what stands behind it.
                var lip = Sketch.Polygon(2, s.At(inner, height + 3, near), s.At(inner, height + 3, far), s.At(inner, height - 3, far), s.At(inner,
                    height - 3, near));
                s.Path(lip, s.Across(s.At(inner, 0, far).X, s.At(inner, 0, near).X, (0, wood[0]), (0.4f, wood[1]), (1, wood[3])));
                s.Stroke(s.At(inner, height + 3, near), s.At(inner, height + 3, far), wood[0], 2, 0.7f);
            }
            // The upright at the far inner corner, from 40 above the floor to the rail. It comes
            // last and covers the far ends of the edges.
            var (top, foot, w) = (s.At(inner, Rail, far), s.At(inner, 40, far), 3 * s.Scale(far));
            s.Path(Sketch.Rect(top.X - w, top.Y, 2 * w, foot.Y - top.Y, 3), s.Across(top.X - w, top.X + w, (0, wood[0]), (0.4f, wood[1]), (1, wood[4])));
            return s;
        }
    }

    /// <summary>The counter, from the side of those who sell: its top, and open boxes below. z: its near and far edge; boxes: how wide one is.</summary>
    public static Piece Counter(Joiner j)
    {
        // Side is half the counter's length, so it spans 1040 in all, whatever width the entry
        // has.
        const float High = 92, Side = 520;
        var ((near, far), wood, wide) = (j.Depth, j.Wood(Stuff.Plum), j.Entry.Number("boxes"));
        // Both heights on the paper are worked out once, for the spots and for the shading in
        // Front, which therefore agree.
        var (edge, back) = (j.View.At(0, High, near).Y, j.View.At(0, High, far).Y);
        // "far" and "near" divide the visible top: if its edges were at 600 and 700, things would
        // stand at 628 and 678. "in" is 22 below the top, level with the floor of the boxes, and
        // the panel on the front sheet starts at 20 and so covers the feet.
        return new()
        {
            Back = Back().Finish(), Front = Front().Finish(), Distance = far, Shows = ["Counter"],
            Spots =
            {
                ["far"] = new(Resting.Stand, back + (edge - back) * 0.28f), ["near"] = new(Resting.Stand, back + (edge - back) * 0.78f),
                    ["on"] = new(Resting.Lie),
                ["in"] = new(Resting.Stand, j.View.At(0, High - 22, near).Y, true), ["front"] = new(Resting.Wall),
            },
        };

        Sketch Back()
        {
            var s = j.Paper();
            var (a, c) = (s.At(-Side, High, near), s.At(Side, 0, near));
            s.Path(Sketch.Rect(a.X, a.Y, c.X - a.X, c.Y - a.Y), "#241040");
            // Boxes start at the left end and take a fixed width, so the last may run past Side:
            // with 100 there are eleven, and the last ends at 580. The width must be above zero,
            // or x would not move on.
            for (var x = -Side; x < Side; x += wide)
            {
                var (p, q) = (s.At(x, High, near), s.At(x + wide, High - 22, near));
                s.Path(Sketch.Rect(p.X, p.Y, q.X - p.X, q.Y - p.Y), s.Radial((p.X + q.X) / 2, q.Y, q.X - p.X, (0, wood[2].Mix("#ff90b0", 0.2f)),
                    (0.6f, wood[3]), (1, wood[4])));
                s.ShadeBelow(p.X, p.Y, q.X - p.X, 50, 0.7f);
                // The floor of the box, narrowing to the back by 16 on either side, which gives it
                // depth.
                s.Path(Sketch.Polygon(0, new(p.X, q.Y), new(q.X, q.Y), new(q.X - 16, q.Y - 24), new(p.X + 16, q.Y - 24)), wood[1], 0.6f);
            }
            return s;
        }

        Sketch Front()
        {
            var s = j.Paper();
            // Here Side itself is included, so the last box also gets a wall when the width
            // divides the length: 104 gives ten boxes and eleven walls.
            for (var x = -Side; x <= Side; x += wide)
            {
                var (p, q) = (s.At(x - 2, High, near), s.At(x + 2, 0, near));
                s.Path(Sketch.Rect(p.X, p.Y, q.X - p.X, q.Y - p.Y), s.Across(p.X, q.X, (0, wood[1]), (1, wood[3])));
            }
            var (a, b, low) = (s.At(-Side, High - 20, near), s.At(Side, High - 32, near), s.At(0, 0, near).Y);
            // The panel covers the walls from 20 below the top to the floor, which leaves only the
            // strip above it open.
            s.Path(Sketch.Rect(a.X, a.Y, b.X - a.X, low - a.Y), s.Down(a.Y, low, (0, wood[1]), (0.12f, wood[2]), (1, wood[4])));
            s.Stroke(new(a.X, a.Y + 2), new(b.X, a.Y + 2), wood[0], 3, 0.7f);
            // the top lies over all that is in the boxes
            s.Path(Sketch.Polygon(0, s.At(-Side, High, far), s.At(Side, High, far), s.At(Side, High, near), s.At(-Side, High, near)), Stuff.Honey[3]);
            s.Planks((u, v) => s.At(-Side + 2 * Side * v, High, far + (near - far) * u), 4, Stuff.Honey, joints: 1.6f, grain: 4, spread: 0.12f);
            // A tint over the finished planks, pink at the far edge and dark at the near one,
            // clear between them.
            s.Path(Sketch.Polygon(0, s.At(-Side, High, far), s.At(Side, High, far), s.At(Side, High, near), s.At(-Side, High, near)),
                s.Down(back, edge, (0, ((Hue)"#ff90c8").At(0.25f)), (0.5f, s.Shade.At(0)), (1, s.Shade.At(0.25f))));
            // The front edge begins 4 above the line of the top and hides where planks and panel
            // meet. Its shadow is drawn first and falls 10 lower, onto the boxes.
            var lip = Sketch.Rect(a.X, edge - 4, b.X - a.X, 20, 4);
            s.Shadow(lip, 0.6f, 6, new(0, 10));
            s.Path(lip, s.Down(edge - 4, edge + 16, (0, Stuff.Honey[0]), (0.35f, Stuff.Honey[1]), (1, Stuff.Honey[3])));
            return s;
        }
    }
}
