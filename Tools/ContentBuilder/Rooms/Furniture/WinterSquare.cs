/*
 * Builds the larger scenery of a winter square: a row of snowy house fronts, and a market hut that
 * things can be put into. Gables is flat and works straight in units of the sketch, painting one
 * house after another, so a later house covers an earlier one. Hut takes positions in space and
 * lets At turn them into points of the sketch. It splits its picture into a back and a front,
 * between which the goods lie, and both halves share the same heights, wood and corners. Lit
 * windows and the lamp are also returned as glows.
 */
using System.Numerics;

namespace ContentBuilder;

/// <summary>What stands around a square in winter.</summary>
public static class WinterSquare
{
    /// <summary>Fronts of houses with snow on their gables and candles in their windows, in units of the room. Each: its foot, width, height to the eaves.</summary>
    public static Piece Gables(Joiner j)
    {
        var (s, glows) = (j.Paper(), new List<Glow>());
        foreach (var house in j.Entry.List("houses"))
        {
            var (n, wall, timber) = (house.Numbers("at", 4), house.Has("wall") ? Stuff.All[house.Text("wall")] : Stuff.Lavender, Stuff.Walnut);
            var (x, foot, w, h) = (View.Width - n[0], n[1], n[2], n[3]);
            // y grows downwards, so heights are subtracted: with its foot at 500, a house 200 wide
            // and 150 high has its eaves at 350 and its tip at 226.
            var (eaves, tip) = (foot - h, foot - h - w * 0.62f);
            var front = $"M{x - w / 2} {foot}V{eaves}L{x} {tip}L{x + w / 2} {eaves}V{foot}Z";
            s.Path(front, s.Down(tip, foot, (0, wall[3].Mix("#2a3488", 0.4f)), (0.45f, wall[2].Mix("#4858b0", 0.25f)), (1, wall[1].Mix("#ffc070", 0.35f))));
            // The beams run past the slopes of the gable and rely on Inside to end them at the
            // outline of the front.
            s.Inside(front, () =>
            {
                s.Path(Sketch.Rect(x + w * 0.3f, tip, w * 0.2f, foot - tip), s.Across(x + w * 0.25f, x + w / 2, (0, s.Shade.At(0)), (1, s.Shade.At(0.5f))));
                foreach (var y in (float[])[eaves, eaves + h * 0.48f, foot - 4]) Beam(new(x - w / 2, y), new(x + w / 2, y));
                foreach (var u in (float[])[-0.49f, 0, 0.49f]) Beam(new(x + w * u, eaves), new(x + w * u, foot));
                Beam(new(x - w * 0.22f, eaves), new(x - w * 0.22f, tip));
                Beam(new(x + w * 0.22f, eaves), new(x + w * 0.22f, tip));
            });
            Window(x, eaves - w * 0.06f, w * 0.2f, w * 0.24f);
            // The panes fill 0.1 to 0.4 and 0.58 to 0.9 of the height below the eaves, so the beam
            // at 0.48 passes between the two floors. Other sizes must keep clear of it.
            foreach (var u in (float[])[-0.25f, 0.25f])
            {
                Window(x + w * u, eaves + h * 0.4f, w * 0.3f, h * 0.3f);
                Window(x + w * u, eaves + h * 0.9f, w * 0.3f, h * 0.32f);
            }
            var (under, over) = (w * 0.085f, w * 0.1f);
            // The roof comes after the front and the windows, so its snow lies over them. The left
            // slope is painted second and covers the right one at the tip.
            foreach (var side in (float[])[1, -1])
            {
                // a is the lower end, which stands out beyond the wall by over, and b is the tip
                // that both slopes share.
                var (a, b) = (new Vector2(x + side * (w / 2 + over), eaves + over * 1.1f), new Vector2(x, tip));
                var slope = Sketch.Polygon(6, a, b, b - new Vector2(0, under * 1.7f), a - new Vector2(side * under * -0.2f, under * 1.3f));
                s.Shadow(slope, 0.5f, 4, new(2, 9));
                // The left slope takes each tone one step earlier in Snow.White than the right
                // one, so the two sides differ in light.
                s.Path(slope, s.Linear(b - new Vector2(0, under * 2), a + new Vector2(0, under), (0, Snow.White[side < 0 ? 0 : 1]), (0.6f,
                    Snow.White[side < 0 ? 1 : 2]), (1, Snow.White[side < 0 ? 2 : 3])));
                for (var k = 0; k < 7; k++)
                {
                    // Icicles sit at 0.08 to 0.87 of the way up, which leaves the end of the roof
                    // and the tip free.
                    var p = Vector2.Lerp(a, b, (k + 0.6f) / 7.6f);
                    var length = under * s.Chance.Between(0.5f, 1.5f);
                    s.Path($"M{p.X - 3} {p.Y - 2}h6l-3 {length}z", s.Down(p.Y, p.Y + length, (0, "#f4f8ff"), (1, "#8ca4ec")), 0.9f);
                }
            }
            house.End();

            void Beam(Vector2 a, Vector2 b)
            {
                // A broad dark stroke with a thin lighter one, moved up and to the left, gives the
                // beam a lit edge. Both follow the width of the house: 8 and 2.4 for a width of
                // 200.
                s.Stroke(a, b, timber[4], w * 0.04f);
                s.Stroke(a - new Vector2(w * 0.012f, w * 0.012f), b - new Vector2(w * 0.012f, w * 0.012f), timber[2], w * 0.012f, 0.8f);
            }
            void Window(float cx, float sill, float width, float height)
            {
                var (l, t) = (cx - width / 2, sill - height);
                // The frame stands out by 5 at the sides and the top but only 3 below, where the
                // snow on the sill covers it.
                s.Path(Sketch.Rect(l - 5, t - 5, width + 10, height + 8, 3), timber[3]);
                s.Path(Sketch.Rect(l, t, width, height, 2), s.Radial(cx, sill - height * 0.2f, height, (0, "#fff6c4"), (0.5f, "#ffd070"), (1, "#f08c44")));
                s.Stroke(new(cx, t), new(cx, sill), timber[3], 4);
                s.Stroke(new(l, t + height * 0.42f), new(l + width, t + height * 0.42f), timber[3], 3);
                // The glow is centred on the pane, and its x is turned back, as glows count from
                // the other side than the sketch.
                glows.Add(new(View.Width - cx, sill - height / 2, height * 1.1f, "#ffb850", 0.2f));
                s.Cap(new(l - 8, sill + 6), new(l + width + 8, sill + 6), 7);
            }
        }
        return new() { Back = s.Finish(), Glows = glows, Shows = ["House", "Window"],
            Spots = { [""] = new(Resting.Wall), ["sill"] = new(Resting.Stand), ["below"] = new(Resting.Hang) } };
    }

    /// <summary>A hut that sells from under a roof of snow: two shelves, a counter, a lamp.</summary>
    public static Piece Hut(Joiner j)
    {
        // Heights above the ground, used by both halves and by the spots. Moving a shelf here
        // moves its board, its lip and the goods on it together.
        const float Counter = 84, Low = 133, High = 181, Eaves = 236, Ridge = 330;
        var ((x0, x1), (z0, z1), wood) = (j.Width, j.Depth, j.Wood(Stuff.Honey));
        // Heights on the picture of the front and back edge of the counter. The spots lie between
        // them: with far at 400 and near at 440, "back" is at about 422 and "counter" at about
        // 439.
        var (near, far) = (j.View.At(0, Counter, z0).Y, j.View.At(0, Counter, z1).Y);
        // The x is negated because a glow counts from the other side than the points of the
        // sketch. The scale at z0 makes the glow shrink with the distance of the hut.
        var (lamp, size) = (j.View.At(-(x0 + x1) / 2, 205, z0), j.View.Scale(z0));
        return new()
        {
            Back = Back().Finish(), Front = Front().Finish(), Distance = z0, Shows = ["Hut"],
            Spots =
            {
                ["high"] = new(Resting.Stand, j.View.At(0, High, z1).Y + 5, true), ["low"] = new(Resting.Stand, j.View.At(0, Low, z1).Y + 5, true),
                ["back"] = new(Resting.Stand, far + (near - far) * 0.56f, true), ["counter"] = new(Resting.Stand, far + (near - far) * 0.98f, true),
                ["hanging"] = new(Resting.Hang, null, true), ["front"] = new(Resting.Wall), ["roof"] = new(Resting.Stand), ["below"] = new(Resting.Hang),
            },
            Glows = { new(lamp.X, lamp.Y, 210 * size, "#ffb448", 1, Soft: true, Flat: 0.9f), new(lamp.X, lamp.Y + 30, 130 * size, "#ff9c38", 0.3f,
                Flat: 0.8f) },
        };

        // Paints what lies behind the goods, from the ground shadow through the back wall and its
        // warm light to the shelves and the counter.
        Sketch Back()
        {
            var s = j.Paper();
            s.Shadow(Sketch.Polygon(12, s.At(x0 - 20, 0, z1), s.At(x1 + 20, 0, z1), s.At(x1 + 34, 0, z0 - 36), s.At(x0 - 24, 0, z0 - 36)), 0.6f, 12);
            var (a, c) = (s.At(x0, Eaves + 30, z1), s.At(x1, Counter - 8, z1));
            var (w, h) = (c.X - a.X, c.Y - a.Y);
            s.Boards(a, w, h, 12, wood, lying: false, light: 2, dark: 3, grain: 2, radius: 1, spread: 0.1f);
            s.Path(Sketch.Rect(a.X, a.Y, w, h), s.Radial(a.X + w / 2, a.Y + h * 0.35f, w * 0.62f, (0, ((Hue)"#ffd890").At(0.62f)), (0.5f,
                ((Hue)"#ff9d5a").At(0.2f)), (1, s.Shade.At(0.55f))));
            // the walls at its sides, as far as they are to be seen
            foreach (var x in (float[])[x0, x1])
            {
                // The smaller-than sign binds first, so this reads (x == x0) == (x0 < 0) and picks
                // one wall. From -300 to -100 it is the one at x0; from 100 to 300 it is the one
                // at x1.
                if (x == x0 == x0 < 0) Wall(s, x, 3);
            }
            foreach (var board in (float[])[Low, High])
            {
                var (p, q) = (s.At(x0, board, z1), s.At(x1, board, z1));
                s.ShadeBelow(p.X, p.Y + 9, q.X - p.X, 24, 0.6f);
                s.Path(Sketch.Rect(p.X, p.Y, q.X - p.X, 12, 3), s.Down(p.Y, p.Y + 12, (0, wood[0]), (0.3f, wood[1]), (1, wood[3])));
            }
            s.Path(Sketch.Polygon(4, s.At(x0, Counter, z1), s.At(x1, Counter, z1), s.At(x1 + 4, Counter, z0), s.At(x0 - 4, Counter, z0)), wood[3]);
            // Here u runs from the back edge to the front and v from left to right, so the planks
            // follow the perspective of the counter.
            s.Planks((u, v) => s.At(x0 + (x1 - x0) * v, Counter, z1 + (z0 - z1) * u), 3, wood, radius: 2, grain: 4, spread: 0.1f);
            s.ShadeBelow(a.X, c.Y - 10, w, 18, 0.5f);
            return s;
        }

        // Paints one side wall from the ground to 20 above the eaves, where the roof later hides
        // its upper end. dark picks the tone of the wood, and the lighter tone is one step before
        // it.
        void Wall(Sketch s, float x, int dark)
        {
            s.Planks((u, v) => s.At(x, Eaves + 20 - (Eaves + 20) * v, z0 + (z1 - z0) * u), 4, wood, light: dark - 1, dark: dark, radius: 2, spread: 0.1f);
            s.Path(Sketch.Polygon(0, s.At(x, Eaves + 20, z0), s.At(x, Eaves + 20, z1), s.At(x, 0, z1), s.At(x, 0, z0)), s.Shade, 0.25f);
        }

        // Paints what stands before the goods. The posts go over the boards, the rim over the
        // posts, and the roof comes last to cover the tops of the posts.
        Sketch Front()
        {
            var s = j.Paper();
            // a lip on each shelf, so that nothing falls off
            foreach (var board in (float[])[Low, High])
            {
                // The lip reaches 9 above the line of the shelf, while goods stand 5 below that
                // line, so it hides their feet.
                var (p, q) = (s.At(x0, board, z1), s.At(x1, board, z1));
                s.Path(Sketch.Rect(p.X, p.Y - 9, q.X - p.X, 15, 3), s.Down(p.Y - 9, p.Y + 6, (0, wood[0]), (0.25f, wood[1]), (1, wood[2])));
                s.ShadeBelow(p.X, p.Y + 6, q.X - p.X, 6, 0.4f);
            }
            // outside walls, where the viewer sees them
            if (x1 < 0) Wall(s, x1, 3);
            // A side wall shows its outside only if the whole hut lies to one side of x = 0. A hut
            // across the middle gets neither this wall nor the one above.
            if (x0 > 0) Wall(s, x0, 2);
            var (a, c) = (s.At(x0 - 4, Counter, z0), s.At(x1 + 4, 0, z0));
            var (w, h) = (c.X - a.X, c.Y - a.Y);
            s.Boards(a, w, h, 5, wood, light: 1, dark: 2, radius: 4, spread: 0.12f);
            s.Path(Sketch.Rect(a.X, a.Y, w, h), s.Down(a.Y, c.Y, (0, s.Shade.At(0.3f)), (0.25f, s.Shade.At(0)), (1, s.Shade.At(0.55f))));
            foreach (var x in (float[])[x0 + 2, x1 - 2])
            {
                var (top, foot, half) = (s.At(x, Eaves + 10, z0), s.At(x, 0, z0), 6 * s.Scale(z0));
                s.Path(Sketch.Rect(top.X - half, top.Y, 2 * half, foot.Y - top.Y, 4), s.Across(top.X - half, top.X + half, (0, wood[0]), (0.35f,
                    wood[1]), (1, wood[3])));
            }
            var rim = Sketch.Rect(a.X - 6, a.Y - 5, w + 12, 15, 5);
            s.Shadow(rim, 0.5f, 4, new(0, 10));
            s.Path(rim, s.Down(a.Y - 5, a.Y + 10, (0, wood[0]), (0.4f, wood[1]), (1, wood[3])));
            Roof(s);
            return s;
        }

        void Roof(Sketch s)
        {
            // The corners go round from the back left: a and b at the ridge, c and d at the eaves,
            // which stand out 46 before the front of the hut.
            var (a, b, c, d) = (s.At(x0 - 16, Ridge, z1 - 10), s.At(x1 + 16, Ridge, z1 - 10), s.At(x1 + 22, Eaves + 12, z0 - 46), s.At(x0 - 22,
                Eaves + 12, z0 - 46));
            s.ShadeBelow(d.X + 24, d.Y + 8, c.X - d.X - 48, 52, 0.6f);
            s.Path(Sketch.Rect(d.X + 4, d.Y - 2, c.X - d.X - 8, 20, 4), s.Down(d.Y, d.Y + 18, (0, wood[1]), (1, wood[4])));
            // The icicles come before the snow, so the slab covers their upper ends. Steps of 14
            // to 26 keep them irregular.
            for (var x = d.X + 20; x < c.X - 20; x += s.Chance.Between(14, 26))
            {
                var (length, thick) = (s.Chance.Between(14, 50), s.Chance.Between(4, 7));
                s.Path($"M{x - thick} {d.Y + 10}h{2 * thick}Q{x + thick * 0.5f} {d.Y + 10 + length * 0.5f} {x} {d.Y + 12 + length}Q{x - thick * 0.7f} {d.Y + 10 + length * 0.5f} {x - thick} {d.Y + 10}Z",
                    s.Across(x - thick, x + thick, (0, "#ffffff"), (0.4f, "#c8dcff"), (1, "#7c98e8")), 0.92f);
                s.Stroke(new(x - thick * 0.4f, d.Y + 14), new(x - 1, d.Y + 6 + length * 0.7f), "#ffffff", 1.4f, 0.8f);
            }
            var slab = $"M{a.X + 20} {a.Y - 10}Q{(a.X + b.X) / 2} {a.Y - 34} {b.X - 20} {b.Y - 10}Q{b.X + 8} {b.Y} {c.X + 8} {c.Y - 14}Q{c.X + 12} {c.Y + 16} {c.X - 12} {c.Y + 14}";
            var count = (int)((c.X - d.X) / 54);
            // The lower edge is drawn from right to left, as the path has just come down on the
            // right at c.X - 12. Each bump ends where the next begins, and the last at d.X + 12,
            // where the left side takes over. A roof 540 wide gets 10 bumps of 51.6.
            for (var i = count; i > 0; i--)
            {
                var (p, q) = (d.X + 12 + (c.X - d.X - 24) * i / count, d.X + 12 + (c.X - d.X - 24) * (i - 1) / count);
                // A curve of this kind reaches half as far as its control point, so the bumps hang
                // 1 to 15 deep.
                slab += $"Q{(p + q) / 2} {c.Y + 14 + s.Chance.Between(2, 30)} {q} {c.Y + 14}";
            }
            slab += $"Q{d.X - 12} {d.Y + 16} {d.X - 8} {d.Y - 14}Q{a.X - 8} {a.Y} {a.X + 20} {a.Y - 10}Z";
            s.Path(slab, s.Down(a.Y - 20, d.Y + 26, (0, Snow.White[1]), (0.3f, Snow.White[0]), (0.66f, Snow.White[1]), (0.86f, Snow.White[2]), (1,
                Snow.White[3])));
            s.Inside(slab, () =>
            {
                for (var i = 0; i < 9; i++)
                {
                    // Each drift is a blue blot with a white one laid up and to the left of it, so
                    // the snow seems to swell. Inside keeps both within the slab.
                    var (x, y) = (s.Chance.Between(d.X, c.X), a.Y + (d.Y - a.Y) * s.Chance.Between(0.15f, 0.8f));
                    s.Ellipse(x + 14, y + 12, 90, 10, "#6c80d8", 0.26f, 7);
                    s.Ellipse(x, y, 80, 9, Snow.White[0], 0.8f, 5);
                }
                s.Path(slab, s.Across(d.X, c.X, (0, s.Shade.At(0)), (0.7f, s.Shade.At(0)), (1, s.Shade.At(0.25f))));
            });
            Snow.Flakes(s, 90, () => new(s.Chance.Between(a.X, b.X), a.Y + (d.Y - a.Y) * s.Chance.Next()), _ => 2);
        }
    }
}
