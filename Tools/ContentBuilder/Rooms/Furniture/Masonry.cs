/*
 * Builds the shell of a stone room as Pieces: a plastered and tiled wall, a chequered floor, a
 * joisted ceiling and an arched window. Each method reads its entry, paints one sheet from back to
 * front and returns it with the spots where things may hang or stand; the window adds a second
 * sheet for its shine. Plaster and DawnWindow share Brick, and nothing else is kept between calls.
 * Wall, floor and ceiling span Left to Right, and meet without gaps only if their entries agree on
 * the depth of the wall.
 */
using System.Numerics;

namespace ContentBuilder;

/// <summary>What encloses a room that is built of stone. Walls, floor and ceiling go on as far as the widest window shows.</summary>
public static class Masonry
{
    /// <summary>
    /// Page edges, not room ones: 20 past the margin on both sides, so that no end of a wall or
    /// floor comes into view.
    /// </summary>
    const float Left = -View.Margin - 20, Right = View.Width + View.Margin + 20;

    /// <summary>
    /// A plastered wall, glazed up to the height that tiles says. warm: where a fire colours it. bare: x, y and width of places where its bricks show.
    /// </summary>
    public static Piece Plaster(Joiner j)
    {
        var (z, paint, glaze, s) = (j.Entry.Number("z"), j.Wood("paint", Stuff.Cream), j.Wood("glaze", Stuff.Blue), j.Paper());
        // foot is where the wall meets the floor and rail the upper edge of the tiles, both as
        // page heights at depth z. side is a tile of 26 room units at that depth.
        var (foot, rail, side, chance) = (s.At(0, 0, z).Y, s.At(0, j.Entry.Number("tiles"), z).Y, 26 * s.Scale(z), s.Chance);
        s.Path(Sketch.Rect(Left, -10, Right - Left, foot + 12), s.Down(60, rail, (0, paint[4]), (0.4f, paint[3]), (1, paint[2])));
        var ((fireX, fireY), glow) = (j.Entry.Range("warm"), (Hue)"#ffb878");
        // The last stop has no opacity, so the firelight fades out and its rectangle leaves no
        // edge.
        s.Path(Sketch.Rect(Left, 0, Right - Left, foot), s.Radial(View.Width - fireX, fireY, 560, (0.2f, glow), (0.55f, ((Hue)"#e08c90").At(0.5f)), (1, paint[2].At(0))));
        // The index alternates between 1 and 4, as i % 2 * 3 is 0 or 3, which gives light and dark
        // blotches in turn.
        for (var i = 0; i < 240; i++)
            s.Ellipse(chance.Between(Left, Right), chance.Between(0, rail), chance.Between(20, 70), chance.Between(8, 22), paint[1 + i % 2 * 3], 0.09f, 7);
        foreach (var patch in j.Entry.List("bare"))
        {
            var n = patch.Numbers("at", 3);
            patch.End();
            // Rows lose 17 at both ends for each step from the middle. That is half the spacing of
            // 34, so the joints are staggered and the patch is rounded. A width of 170 gives rows
            // of 3, 4, 5, 4 and 3 places, of which about 15 in 100 stay empty.
            for (var row = -2; row <= 2; row++)
                for (var x = -n[2] / 2 + Math.Abs(row) * 17; x < n[2] / 2 - Math.Abs(row) * 17 - 16; x += 34)
                    if (chance.Next() < 0.85f) Brick(s, View.Width - n[0] + x, n[1] + row * 16, 31, 13, Stuff.Brick, 0.62f);
        }
        s.Path(Sketch.Rect(Left, rail, Right - Left, foot - rail), Stuff.Cream[3]);
        // Rows are counted from the rail, so whole tiles meet it; the last row may run past foot.
        // The inset of 0.7 lets the fill painted before show as joints.
        for (var (y, row) = (rail, 0); y < foot; y += side, row++)
            for (var (x, column) = (Left, 0); x < Right; x += side, column++)
            {
                var white = Stuff.Cream[0].Mix(glaze[0], chance.Between(0.05f, 0.35f));
                s.Path(Sketch.Rect(x + 0.7f, y + 0.7f, side - 1.4f, side - 1.4f, 3), s.Down(y, y + side, (0, white), (1, white.Mix(glaze[1], 0.25f))));
                // Tiles with a flower and tiles with a ring alternate like a chessboard. The petal
                // is drawn for a tile of 30 and scaled to side.
                if ((row + column) % 2 == 0)
                    for (var petal = 0; petal < 4; petal++)
                        s.From(x + side / 2, y + side / 2, () => s.Path("M0 -1.5Q6 -6 0 -12Q-6 -6 0 -1.5Z", glaze[2], 0.85f), petal * 90, side / 30);
                else s.Ring(x + side / 2, y + side / 2, side * 0.1f, glaze[1], 1.6f, 0.8f);
            }
        s.ShadeBelow(Left, rail + 2, Right - Left, 12, 0.4f);
        // Covers the seam between plaster and tiles, from 9 above the rail to 3 below it.
        s.Path(Sketch.Rect(Left, rail - 9, Right - Left, 12), s.Down(rail - 9, rail + 3, (0, glaze[0]), (0.3f, glaze[2]), (1, glaze[3])));
        s.Path(Sketch.Rect(Left, rail, Right - Left, foot - rail + 2), s.Down(rail, foot, (0, s.Shade.At(0)), (1, s.Shade.At(0.45f))));
        return new() { Back = s.Finish(), Spots = { [""] = new(Resting.Wall), ["below"] = new(Resting.Hang) } };
    }

    /// <summary>
    /// Paints one brick with its upper left corner at x, y in whatever frame is set, so DawnWindow
    /// can turn it inside From. Each call draws once from the sketch's chance for its tone, so
    /// adding a brick changes the ones after it.
    /// </summary>
    static void Brick(Sketch s, float x, float y, float width, float height, Stuff clay, float opacity)
    {
        var tone = clay[1].Mix(clay[3], s.Chance.Between(0, 0.7f));
        s.Path(Sketch.Rect(x, y, width, height, 3), s.Down(y, y + height, (0, tone.Mix(clay[0], 0.35f)), (0.3f, tone), (1, tone.Mix(clay[4], 0.3f))), opacity);
    }

    /// <summary>A floor of light and dark tiles, laid across the corner. side: of a tile.</summary>
    public static Piece Chequers(Joiner j)
    {
        // A tile stands on its corner, and half is half its diagonal: a side of 40 gives about
        // 28.3. Rows are half apart and tiles in a row twice that.
        var ((near, far), half, s) = (j.Depth, j.Entry.Number("side") * 0.707f, j.Paper());
        Stuff[] clays = [j.Wood("light", Stuff.Cream), j.Wood("dark", Stuff.Brick)];
        var (edge, chance) = (s.At(0, 0, far).Y, s.Chance);
        var floor = Sketch.Rect(Left, edge, Right - Left, View.Height);
        s.Path(floor, clays[1][4].Mix(clays[0][3], 0.5f));
        // The clipping is needed because the first row is centred on the far edge and its rear
        // half would otherwise climb up the wall.
        s.Inside(floor, () =>
        {
            for (var (z, row) = (far, 0); z > near; z -= half, row++)
            {
                // Far rows have a smaller scale and need more tiles. For a width of 2000, a scale
                // of 1 and a half of 28 this gives 23, which reaches 1288 to each side of x 0.
                var count = (int)((Right - Left) * 0.3f / s.Scale(z) / half) + 2;
                for (var i = -count; i <= count; i++)
                {
                    // Odd rows move by half and take the other clay, so they fit into the gaps of
                    // the even ones. The 0.9 taken from r leaves the joint.
                    var (x, clay, r) = ((2 * i + row % 2) * half, clays[row % 2], half - 0.9f);
                    var (back, front) = (s.At(x, 0, z + r), s.At(x, 0, z - r));
                    var tone = clay[1].Mix(clay[2], chance.Between(0.1f, 0.9f)).Mix(clays[1 - row % 2][2], 0.28f);
                    s.Path(Sketch.Polygon(4, back, s.At(x + r, 0, z), front, s.At(x - r, 0, z)),
                        s.Down(back.Y, front.Y, (0, tone.Mix(clay[0], 0.25f)), (1, tone.Mix(clay[3], 0.22f))));
                    s.Stroke(Sketch.Line(s.At(x - r + 2, 0, z), s.At(x, 0, z + r - 2)), clay[0], 1.2f, 0.45f);
                }
            }
        });
        s.Path(floor, s.Down(edge, View.Height, (0, s.Shade.At(0.65f)), (0.16f, s.Shade.At(0.08f)), (0.5f, s.Shade.At(0.1f)), (1, s.Shade.At(0.45f))));
        return new() { Back = s.Finish(), IsGround = true, Spots = { [""] = new(Resting.Floor), ["lie"] = new(Resting.Lie) } };
    }

    /// <summary>A ceiling at the height top, whose joists come towards the viewer from a beam on the wall.</summary>
    public static Piece Joists(Joiner j)
    {
        const float Apart = 105, Half = 11, Thick = 24;
        var ((near, far), top, wood, s) = (j.Depth, j.Entry.Number("top"), j.Wood(Stuff.Oak), j.Paper());
        // edge is the ceiling's line on the wall and low the underside of the beam, 48 lower in
        // the room and so further down the page.
        var (edge, low) = (s.At(0, top, far).Y, s.At(0, top - 2 * Thick, far).Y);
        s.Path(Sketch.Rect(Left, -10, Right - Left, low + 10), wood[4]);
        // v runs over the page's width instead of room x, so the planks fill Left to Right at
        // every depth.
        s.Planks((u, v) => new(Left + (Right - Left) * v, s.At(0, top, far + (near - far) * u).Y), 9, wood, light: 2, dark: 3, joints: 4, spread: 0.08f);
        s.ShadeBelow(Left, low - 2, Right - Left, 44, 0.6f);
        // The beam fills the lower half of the strip between edge and low. It thus begins 24 below
        // the ceiling, just where the joists' undersides meet the wall.
        s.Boards(new(Left, (edge + low) / 2), Right - Left, (low - edge) / 2, 1, wood, grain: 6, joints: 3);
        // Starting at a half step gives 22 joists, placed evenly about the middle. None is at x 0,
        // where Sign would be 0 and inner would fall on the joist's middle.
        for (var x = -10.5f * Apart; x < 11 * Apart; x += Apart)
        {
            // Only the side towards the middle of the view can be seen: a joist at 52.5 shows the
            // one at 41.5. y is a room height here.
            var (inner, y) = (x - MathF.Sign(x) * Half, top - Thick);
            s.Shadow(Sketch.Polygon(0, s.At(x - 2 * Half, top, far), s.At(x + 2 * Half, top, far), s.At(x + 2 * Half, top, near), s.At(x - 2 * Half, top, near)), 0.6f, 7);
            s.Path(Sketch.Polygon(0, s.At(inner, top, far), s.At(inner, y, far), s.At(inner, y, near), s.At(inner, top, near)), s.Down(0, low, (0, wood[4]), (1, wood[3])));
            s.Path(Sketch.Polygon(0, s.At(x - Half, y, far), s.At(x + Half, y, far), s.At(x + Half, y, near), s.At(x - Half, y, near)), s.Down(0, low, (0, wood[3]), (1, wood[1])));
            s.Stroke(s.At(inner, y, far), s.At(inner, y, near), wood[0], 1.6f, 0.55f);
        }
        return new() { Back = s.Finish(), Spots = { [""] = new(Resting.Wall), ["below"] = new(Resting.Hang) } };
    }

    /// <summary>A round-headed window, in units of the room, with the town's roofs against the dawn. sun: where it rises, if it does so here.</summary>
    public static Piece DawnWindow(Joiner j)
    {
        var ((left, right), (top, sill), wood, s) = (j.Entry.Range("x"), j.Entry.Range("y"), j.Wood(Stuff.Cream), j.Paper());
        // x and y go onto the page without At, so no perspective applies. r is half the width, and
        // the arch springs r below the top.
        var (x0, x1, r, chance) = (View.Width - right, View.Width - left, (right - left) / 2, s.Chance);
        var (middle, spring, height) = (x0 + r, top + r, sill - top);
        s.Shadow(Arch(26), 0.45f, 8, new(3, 5));
        s.Path(Arch(24), Stuff.Cream[3]);
        // The last bit makes the number odd, so one brick stands at the crown, and at least 1. r =
        // 70 gives 6, which becomes 7.
        var stones = (int)(r / 11) | 1;
        // Each brick is placed upright over the arch's centre and turned there; five stand at -72,
        // -36, 0, 36 and 72 degrees. 3.2 is slightly more than pi, so they close up along the
        // inner edge.
        for (var i = 0; i < stones; i++)
            s.From(middle, spring, () => Brick(s, -r * 1.6f / stones, -r - 25, r * 3.2f / stones, 25, Stuff.Brick, 1), (i + 0.5f) * 180 / stones - 90);
        for (var (y, row) = (spring + 1, 0); y < sill - 8; y += 22, row++)
        {
            // Widths of 25 and 37 alternate, so the bricks are toothed into the wall.
            var width = 25 + row % 2 * 12;
            Brick(s, x0 - width, y, width, 20, Stuff.Brick, 1);
            Brick(s, x1, y, width, 20, Stuff.Brick, 1);
        }
        s.Inside(Arch(0), () =>
        {
            s.Path(Arch(2), s.Down(top, sill - 40, (0, "#5c6cc8"), (0.28f, "#a490dc"), (0.52f, "#f8a4b8"), (0.74f, "#ffc890"), (1, "#fff0b0")));
            for (var i = 0; i < 9; i++)
                s.Ellipse(chance.Between(x0, x1), top + height * (0.18f + i * 0.045f), chance.Between(30, 70), chance.Between(3, 7), "#ffe0d0", 0.55f, 2.5f);
            // Has is asked first, so the sun is read only where the entry names one. It is painted
            // before the roofs, which can hide its lower part.
            if (j.Entry.Has("sun") && j.Entry.Range("sun") is var (x, y))
            {
                s.Ellipse(View.Width - x, y, 120, 120, s.Radial(View.Width - x, y, 120, (0, "#fff8d0"), (1, ((Hue)"#ffd080").At(0))));
                s.Ellipse(View.Width - x, y, 30, 30, "#fffef0", 1, 1.5f);
            }
            // The far row comes first, smaller, paler and higher, so the near one overlaps it.
            Roofs(sill - height * 0.2f, 0.7f, "#e8a0a8", "#f4b8a8");
            Roofs(sill - height * 0.09f, 1, "#8c68a8", "#b47ca4");
            // Half of this 26 wide stroke is clipped away, which leaves a shadow of 13 around the
            // opening.
            s.Stroke(Arch(0), s.Shade, 26, 0.22f);
        });
        // Frame, two crossbars, two uprights and, in the arch, a small half circle with spokes at
        // 45, 90 and 135 degrees. It is one path, because it is stroked twice: broad and dark,
        // then narrow and light, moved by 1 to look raised.
        var bars = $"{Arch(-4)}M{x0} {spring}H{x1}M{x0} {(spring + sill) / 2}H{x1}M{middle - r / 3} {spring}V{sill}M{middle + r / 3} {spring}V{sill}"
            + $"M{middle - r / 3} {spring}a{r / 3} {r / 3} 0 0 1 {2 * r / 3} 0"
            + string.Concat(((float[])[0.785f, 1.571f, 2.356f]).Select(a => Sketch.Line(Spoke(a, r / 3), Spoke(a, r))));
        s.Inside(Arch(1), () =>
        {
            s.Stroke(bars, wood[3], 7);
            s.From(-1, -1, () => s.Stroke(bars, wood[1], 3.6f));
        });
        s.ShadeBelow(x0 - 36, sill + 16, 2 * r + 72, 22, 0.55f);
        s.Path(Sketch.Polygon(2, new(x0 - 20, sill - 10), new(x1 + 20, sill - 10), new(x1 + 42, sill + 6), new(x0 - 42, sill + 6)), wood[0]);
        s.Path(Sketch.Rect(x0 - 42, sill + 5, 2 * r + 84, 14, 4), s.Down(sill + 5, sill + 19, (0, wood[1]), (1, wood[3])));
        var light = j.Paper();
        light.Path(Arch(-6), light.Down(top, sill, (0, "#40488c"), (0.6f, "#a06058"), (1, "#403050")), 0.5f, 3);
        return new()
        {
            Back = s.Finish(), Shining = light.Finish(), Shows = ["Window", "Sun"],
            Spots = { [""] = new(Resting.Wall), ["sill"] = new(Resting.Stand, sill + 1), ["below"] = new(Resting.Hang) },
        };

        // The opening's outline, grown by more at the sides and top, or shrunk if more is
        // negative; its foot stays on the sill. With r = 60 and more = 24 the radius is 84.
        string Arch(float more) => $"M{x0 - more} {sill}V{spring}a{r + more} {r + more} 0 0 1 {2 * (r + more)} 0V{sill}Z";
        Vector2 Spoke(float angle, float length) => new(middle + MathF.Cos(angle) * length, spring - MathF.Sin(angle) * length);
        void Roofs(float eaves, float size, Hue dark, Hue lit)
        {
            // Houses stand wall to wall, from up to 20 left of the window until x1 is passed. The
            // clipping trims both ends; size must be above 0 for the loop to end.
            for (var x = x0 - chance.Between(0, 20); x < x1;)
            {
                var (w, y, gable) = (chance.Between(38, 58) * size, eaves - chance.Between(0, 22) * size, chance.Between(20, 34) * size);
                // The chimney goes behind the house painted next, which leaves about its upper
                // third in view.
                s.Path(Sketch.Rect(x + w * 0.68f, y - gable, 7 * size, gable), dark);
                s.Path($"M{x} {sill}V{y}h-3L{x + w / 2} {y - gable}L{x + w + 3} {y}h-3V{sill}Z", s.Down(y - gable, sill, (0, dark), (1, lit)));
                s.Stroke(new(x - 3, y), new(x + w / 2, y - gable), "#ffe0b0", 1.6f, 0.8f);
                s.Path(Sketch.Rect(x + w * 0.4f, y - 2, 8 * size, 11 * size, 2), "#ffe9a0", chance.Next() < 0.6f ? 0.95f : 0.15f);
                x += w;
            }
        }
    }
}
