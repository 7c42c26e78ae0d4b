/*
 * Builds the two parts of an archive in room coordinates, which s.At projects onto the sheet; a
 * larger z is farther away. Tower fits a grid of pigeonholes into a box, paints the holes and
 * their letters on one sheet, and the rails, posts, doors and haze on a second one that is
 * returned as Front. Hall paints a whole background from the far wall forwards: ceiling and floor,
 * then the skylight, then the beams across it. The local functions read the measures their method
 * has worked out, so those must be final before the first call.
 */
using System.Numerics;

namespace ContentBuilder;

/// <summary>An archive of letters as high as a street: its walls of pigeonholes, and the glass roof above them.</summary>
public static class LetterWalls
{
    /// <summary>Of letters that stand on edge, where no light falls.</summary>
    static readonly Hue[] edges = ["#dfbd93", "#dfbd93", "#b18a78", "#cf9a94", "#9fb0b4", "#d8a860"];

    /// <summary>
    /// A tower of pigeonholes, stuffed with letters. cell: how wide and high one is. low: the height of the lowest. free: x and y of points whose
    /// pigeonholes stay free for things. haze: how much dusty light lies before it. Its rows are places, counted from below.
    /// </summary>
    public static Piece Tower(Joiner j)
    {
        // low falls back to 12, which leaves no room for doors below the holes.
        var ((x0, x1), (z0, z1), top, (wide, high), low, wood) = (j.Width, j.Depth, j.Entry.Number("top"), j.Entry.Range("cell"), j.Entry.Number("low", 12), j.Wood(Stuff.Honey));
        var (haze, s, front) = (j.Entry.Number("haze", 0), j.Paper(), j.Paper());
        // The points are places in the picture, mirrored in x, and not room coordinates; Hole
        // compares them with its projected corners.
        var free = j.Entry.Has("free") ? j.Entry.Numbers("free").Chunk(2).Select(p => new Vector2(View.Width - p[0], p[^1])).ToArray() : [];
        // The cell is only a wish: columns are rounded and rows cut off, then the next line
        // stretches wide to fill the width and lowers top to the last full row. A width of 200 and
        // a height from 12 to 480 with cells of 60 by 50 give 3 columns of 66.7 and 9 rows, so top
        // becomes 462. The tower must be wider than half a cell, or there would be no column to
        // divide by.
        var (columns, rows) = ((int)MathF.Round((x1 - x0) / wide), (int)((top - low) / high));
        (wide, top) = ((x1 - x0) / columns, low + rows * high);
        // k is the scale at the front face, for sizes that are drawn straight onto the sheet.
        var (k, crown) = (s.Scale(z0), top + 16);
        var spots = new Dictionary<string, Spot> { ["top"] = new(Resting.Stand, s.At(0, crown, z0).Y + 3), [""] = new(Resting.Wall), ["below"] = new(Resting.Hang) };
        s.Box(x0, x1, 0, crown, z0, z1, wood, shadow: 14, top: false);
        Side();
        for (var row = 0; row < rows; row++)
        {
            // The row's number is the name of its place, "0" being the lowest. It lies 2.5 * k
            // above the edge of the cell, the same floor on which Fill sets its letters.
            spots[$"{row}"] = new(Resting.Stand, s.At(0, low + row * high, z0).Y - 2.5f * k, true);
            for (var column = 0; column < columns; column++) Hole(x0 + column * wide, low + row * high);
        }
        // One rail more than there are rows, since the topmost row needs one above it as well.
        for (var row = 0; row <= rows; row++) Rail(low + row * high, 3.2f);
        for (var column = 0; column <= columns; column++)
        {
            // The posts run down to the ground, past the lowest row, and so divide the doors too.
            var (up, down) = (s.At(x0 + column * wide, top, z0), s.At(x0 + column * wide, 0, z0));
            // The remainder is 0 for the first and the last post only, so the two outer ones are
            // thicker.
            var thick = (column % columns == 0 ? 6 : 3.2f) * k;
            front.Path(Sketch.Rect(up.X - thick / 2, up.Y, thick, down.Y - up.Y, 2), front.Across(up.X - thick / 2, up.X + thick / 2, (0, wood[0]), (0.35f, wood[1]), (1, wood[3])));
        }
        Rail(crown, 8, 5);
        Rail(top + 6, 5);
        // A door reaches from 10 up to low - 6, so it needs a low well above 16 to have any
        // height.
        if (low > 20) for (var column = 0; column < columns; column++) Door(x0 + column * wide);
        Rail(6, 7, 2);
        // The veil comes last on the front sheet, and so lies over the rails, posts and doors as
        // well as the holes behind them.
        var veil = Sketch.Rect(s.At(x0, 0, z0).X, s.At(0, crown, z0).Y, (x1 - x0) * k, crown * k);
        front.Path(veil, front.Down(s.At(0, crown, z0).Y, s.At(0, 0, z0).Y, (0, ((Hue)"#ffd070").At(haze)), (1, ((Hue)"#c07848").At(haze * 0.8f))));
        return new() { Back = s.Finish(), Front = front.Finish(), Distance = z0, Spots = spots, Shows = ["Cabinet", "Envelope"] };

        void Rail(float height, float thick, float over = 0)
        {
            var (a, b) = (s.At(x0 - over, height, z0), s.At(x1 + over, height, z0));
            front.ShadeBelow(a.X, a.Y + thick * k - 1, b.X - a.X, 5 * k, 0.45f);
            front.Path(Sketch.Rect(a.X, a.Y, b.X - a.X, thick * k, 2), front.Down(a.Y, a.Y + thick * k, (0, wood[0]), (0.3f, wood[1]), (1, wood[3])));
        }
        void Door(float x)
        {
            var (a, c) = (s.At(x + 5, low - 6, z0), s.At(x + wide - 5, 10, z0));
            front.Path(Sketch.Rect(a.X, a.Y, c.X - a.X, c.Y - a.Y, 4), wood[4]);
            front.Path(Sketch.Rect(a.X + 2, a.Y + 2, c.X - a.X - 4, c.Y - a.Y - 4, 3), front.Linear(a, c, (0, wood[1]), (1, wood[3])));
            front.Knob((a.X + c.X) / 2, (a.Y + c.Y) / 2, 3.4f * k, 3.4f * k, Stuff.Brass[0], Stuff.Brass[3], k);
        }
        // Its side, too, has boards.
        void Side()
        {
            // A tower that stands across the middle of the view, x = 0, shows neither of its
            // sides.
            if (x0 <= 0 && x1 >= 0) return;
            // The visible side is the one nearer to the middle: from 150 to 400 it is the one at
            // 150, from -400 to -150 the one at -150.
            var x = x0 > 0 ? x0 : x1;
            for (var height = low; height < top; height += high)
                s.Path(Sketch.Polygon(0, s.At(x, height + high - 5, z0), s.At(x, height + high - 5, z1), s.At(x, height + 2, z1), s.At(x, height + 2, z0)), wood[4], 0.75f);
            for (var height = low; height < top; height += high)
                for (var z = z0 + 4; z < z1 - 8; z += 9)
                    s.Path(Sketch.Polygon(0, s.At(x, height + high * s.Chance.Between(0.5f, 0.82f), z), s.At(x, height + high * 0.7f, z + 7), s.At(x, height + 2, z + 7), s.At(x, height + 2, z)),
                        Stuff.Cream[s.Chance.Next() < 0.6f ? 2 : 3]);
        }
        void Hole(float x, float foot)
        {
            // Small a and c are the upper left and lower right corner at the front, capital A and
            // C the same corners at the back. What lies between the two pairs shows as the inside
            // of the hole.
            var (a, c) = (s.At(x, foot + high, z0), s.At(x + wide, foot, z0));
            var (A, C) = (s.At(x, foot + high, z1), s.At(x + wide, foot, z1));
            var hole = Sketch.Rect(a.X, a.Y, c.X - a.X, c.Y - a.Y);
            // Everything is clipped to the hole, so letters that lean or stick out can't spill
            // into the next one.
            s.Inside(hole, () =>
            {
                s.Path(hole, s.Across(a.X, c.X, (0, wood[4]), (0.5f, wood[3]), (1, wood[4])));
                s.Path(Sketch.Polygon(0, new(A.X, C.Y), C, c, new(a.X, c.Y)), s.Down(C.Y, c.Y, (0, wood[4]), (1, wood[2])));
                s.Path(Sketch.Rect(A.X, A.Y, C.X - A.X, C.Y - A.Y), s.Down(A.Y, C.Y, (0, wood[4].Mix(s.Shade, 0.5f)), (1, wood[3])));
                // One point within the cell is enough to keep it empty; a point exactly on its
                // border doesn't count.
                if (!free.Any(p => p.X > a.X && p.X < c.X && p.Y > a.Y && p.Y < c.Y)) Fill(a, c);
                s.ShadeBelow(a.X, a.Y, c.X - a.X, (c.Y - a.Y) * 0.6f, 0.7f);
            });
        }
        void Fill(Vector2 a, Vector2 c)
        {
            var (chance, w, h, floor) = (s.Chance, c.X - a.X, c.Y - a.Y, c.Y - 2.5f * k);
            // Of five equal chances two go to letters on edge, two to bundles and one to
            // envelopes.
            switch ((int)(chance.Next() * 5))
            {
                case 0: case 1:  // on edge
                    // Steps of 0.07 to 0.12 of the width give 7 to 12 letters. They may overlap,
                    // as one is up to 0.09 thick.
                    for (var x = a.X + w * 0.06f; x < c.X - w * 0.12f; x += w * chance.Between(0.07f, 0.12f))
                    {
                        var (tall, thick) = (h * chance.Between(0.5f, 0.84f), w * chance.Between(0.05f, 0.09f));
                        s.From(x, floor, () => s.Path(Sketch.Rect(0, -tall, thick, tall, 1), s.Across(0, thick, (0, Stuff.Cream[0]), (1, edges[(int)(chance.Next() * edges.Length)]))), chance.Between(-4, 9));
                    }
                    break;
                case 2: case 3:  // in bundles, tied up
                    var ribbon = (chance.Next() < 0.5f ? Stuff.Red : Stuff.Teal)[1];
                    var (from, width) = (a.X + w * chance.Between(0.08f, 0.2f), w * chance.Between(0.62f, 0.74f));
                    // y climbs from the floor and is carried on from one bundle to the next. Five
                    // sheets take 0.31 of the height, so two bundles fill about 0.62 of it.
                    for (var (y, bundles) = (floor, 0); bundles < 2 && y > a.Y + h * 0.4f; bundles++)
                    {
                        var bottom = y;
                        for (var sheet = 0; sheet < 5; sheet++, y -= h * 0.062f)
                            s.Path(Sketch.Rect(from + chance.Between(-2, 2), y - h * 0.062f, width, h * 0.058f, 1), Stuff.Cream[sheet % 3 == 1 ? 2 : 1]);
                        // The ribbon is drawn after its five sheets, from where the bundle began
                        // to where y has come, so that it lies across them all.
                        s.Stroke(new(from + width * 0.45f, bottom), new(from + width * 0.45f, y), ribbon, w * 0.05f);
                    }
                    break;
                default:  // pushed in
                    for (var i = 0; i < 3; i++) s.From(a.X + w * (0.34f + 0.16f * i), floor - h * 0.27f, () => s.Envelope(w * 0.62f, 0.2f), chance.Between(-24, 24));
                    break;
            }
        }
    }

    /// <summary>
    /// The hall: a floor of boards, a far wall, a ceiling at the height top, and in it a skylight. glass: its left and right edge. far: where the hall
    /// ends, and where the skylight does.
    /// </summary>
    public static Piece Hall(Joiner j)
    {
        // glass is read as right, then left, because negating mirrors it: an entry from -300 to
        // 500 becomes a skylight from -500 to 300.
        var (top, (end, edge), (right, left), wood, s) = (j.Entry.Number("top"), j.Entry.Range("far"), j.Entry.Range("glass"), j.Wood(Stuff.Oak), j.Paper());
        (left, right) = (-left, -right);
        var whole = Sketch.Rect(-View.Margin - 10, -10, Stage.Whole.Width + 20, View.Height + 20);
        var (wall, ground) = (s.At(0, top, end), s.At(0, 0, end));
        // The wall's colours cover the whole sheet, though they run only between the lines where
        // it meets ceiling and floor; the two surfaces then hide the rest.
        s.Path(whole, s.Down(wall.Y, ground.Y, (0, "#e8a860"), (0.6f, "#c47c50"), (1, "#8a5048")));
        Surface((u, v) => s.At(-1400 + 2800 * u, top, end + (330 - end) * v), 46, Stuff.Walnut);
        // u runs across and v from the far end to a depth of 330. The power makes equal steps of v
        // short in the distance and long near the viewer: half of v covers only about 0.35 of the
        // depth.
        Surface((u, v) => s.At(-1100 + 2200 * u, 0, end + (330 - end) * MathF.Pow(v, 1.5f)), 44, wood);
        s.ShadeBelow(-View.Margin, ground.Y - 3, Stage.Whole.Width, 30, 0.5f);
        Glass();
        // Beams start at the same depth as the bars of the skylight and are twice as far apart, so
        // each lies on every second bar. Going from far to near lets the nearer ones cover the
        // others.
        for (var z = edge; z > 500; z -= 130) Beam(z);
        return new() { Back = s.Finish(), IsGround = true, Shows = ["Window"], Spots = { [""] = new(Resting.Floor), ["lie"] = new(Resting.Lie), ["below"] = new(Resting.Hang), ["wall"] = new(Resting.Wall) } };

        void Surface(Func<float, float, Vector2> at, int count, Stuff stuff)
        {
            // The dark ground goes beneath the planks, to show wherever they leave a gap.
            s.Path(Sketch.Polygon(0, at(0, 0), at(1, 0), at(1, 1), at(0, 1)), stuff[4]);
            s.Planks(at, count, stuff, grain: 3, joints: 1.2f, spread: 0.16f);
        }
        void Glass()
        {
            s.Path(Pane(left, right, edge, 300), s.Down(s.At(0, top, 300).Y, s.At(0, top, edge).Y, (0, "#d8eef0"), (0.75f, "#fff4c8"), (1, "#ffdf94")));
            // The clouds must come after the pane and before the bars, which cross them.
            for (var i = 0; i < 7; i++) s.Ellipse(s.At(0, top, edge).X + s.Chance.Between(-110, 110), s.Chance.Between(10, 130), s.Chance.Between(30, 70), 11, "#ffffff", 0.7f, 6);
            for (var i = 0; i <= 4; i++) s.Stroke(s.At(left + (right - left) * i / 4, top, edge), s.At(left + (right - left) * i / 4, top, 300), wood[4], i % 4 == 0 ? 9 : 4);
            // The bars grow thicker as they come nearer: 2 at a depth of 1300, 4 at 650.
            for (var z = edge; z > 400; z -= 65) s.Stroke(s.At(left, top, z), s.At(right, top, z), wood[4], 2600 / z);
        }
        string Pane(float x0, float x1, float z1, float z0) => Sketch.Polygon(0, s.At(x0, top, z1), s.At(x1, top, z1), s.At(x1, top, z0), s.At(x0, top, z0));
        void Beam(float z)
        {
            var (a, b) = (s.At(-900, top, z), s.At(900, top - 18, z));
            s.ShadeBelow(a.X, b.Y, b.X - a.X, 9, 0.4f);
            s.Path(Sketch.Rect(a.X, a.Y, b.X - a.X, b.Y - a.Y, 2), s.Down(a.Y, b.Y, (0, wood[2]), (0.6f, wood[3]), (1, wood[1])));
        }
    }
}
