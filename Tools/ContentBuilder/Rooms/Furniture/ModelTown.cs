/*
 * Paints a small town on a board as one Piece with two sheets. Draw puts what lies behind the road
 * on the back sheet and what lies nearer on the front one, so that something on the street spot
 * can stand between them. The helpers take places in room units and go through At, which lifts
 * them onto the board and turns x round for the sketch. Dome, Tower and Castle start from House
 * and add to it. Trees is a separate Piece that uses the same paper tree without the board.
 */
using System.Numerics;

namespace ContentBuilder;

/// <summary>A model of the town out of boxes, paper and glue, on a board that lies on two piles of books. Its right side is in the light.</summary>
public static class ModelTown
{
    /// <summary>
    /// The board's surface height and its near, far, left and right edges, in room units. The
    /// houses rest on Top through At, so they move with the board.
    /// </summary>
    const float Top = 26, Near = 415, Far = 625, West = -270, East = 120;

    public static Piece Draw(Joiner j)
    {
        var (back, front) = (j.Paper(), j.Paper());
        var (cream, red, plum, teal, blue, honey) = (Stuff.Cream, Stuff.Red, Stuff.Plum, Stuff.Teal, Stuff.Blue, Stuff.Honey);
        // The board must come first, as everything else is painted over it. The calls after it go
        // roughly from far to near, and a later building covers an earlier one; moving one in
        // depth may mean moving its line.
        Board(back);
        Castle(back, -222, 590);
        House(back, -150, 600, 46, 34, 26, 20, cream, blue, true);
        Dome(back, -96, 598, 50, 40, 34, plum, teal);
        Dome(back, 62, 596, 54, 42, 36, red, red);
        House(back, 96, 585, 34, 34, 22, 16, honey, plum, false);
        Tower(back, -18, 572);
        House(back, -188, 545, 36, 30, 22, 15, cream, red, false);
        House(back, -134, 540, 42, 30, 24, 17, cream, honey, true);
        House(back, -70, 530, 38, 28, 20, 15, honey, red, false);
        House(back, 44, 535, 44, 30, 22, 17, cream, honey, true);
        foreach (var (x, z) in ((float, float)[])[(-250, 560), (-252, 520), (-112, 560), (-46, 560), (22, 560), (110, 555), (-160, 570), (88, 540)]) Tree(back, x, z);
        // All of these stand nearer than the road at about 492, and so go on the front sheet.
        House(front, -236, 455, 40, 28, 20, 15, cream, red, true);
        House(front, -182, 446, 32, 26, 17, 14, cream, blue, false);
        House(front, -128, 450, 40, 28, 18, 15, honey, plum, true);
        House(front, -66, 444, 32, 26, 19, 14, cream, teal, false);
        House(front, -22, 448, 38, 26, 16, 13, cream, red, true);
        Lighthouse(front, 92, 450);
        foreach (var (x, z) in ((float, float)[])[(-208, 436), (-156, 432), (-98, 434), (-44, 430), (6, 436), (-258, 432)]) Tree(front, x, z);
        foreach (var (x, z, turn) in ((float, float, float)[])[(40, 470, 8), (62, 440, -10), (104, 490, 4)]) Boat(front, x, z, turn);
        return new()
        {
            Back = back.Finish(), Front = front.Finish(), Distance = Near, Shows = ["House", "Tower", "Clock", "Tree", "Boat", "Castle", "Lighthouse"],
            Spots =
            {
                ["street"] = new(Resting.Stand, j.View.At(0, Top, 492).Y, true), ["square"] = new(Resting.Stand, j.View.At(0, Top, 424).Y), ["roofs"] = new(Resting.Stand, null, true),
                [""] = new(Resting.Wall), ["under"] = new(Resting.Stand, j.View.At(0, 0, Near + 8).Y),
            },
        };

        void Board(Sketch s)
        {
            // Like At, but y counts from the floor, as the shadow and the books lie below the
            // board.
            Vector2 P(float x, float y, float z) => s.At(-x, y, z);
            s.Shadow(Sketch.Polygon(9, P(West - 46, 0, Far), P(East, 0, Far), P(East - 6, 0, Near - 16), P(West - 66, 0, Near - 34)), 0.75f, 9);
            // Two piles of four books. They are 5 apart and 4.6 thick, so a pile ends at 19.6,
            // just under the board's underside at 20.
            foreach (var x in (float[])[West + 42, East - 50])
                for (var i = 0; i < 4; i++)
                {
                    var (cloth, shift, wide) = (Books.Binding(s.Chance), s.Chance.Between(-5, 5), s.Chance.Between(30, 36));
                    // Negating x would swap the ends, so the half width is taken off first and
                    // added second to keep the smaller one in front.
                    s.Box(-x - shift - wide, -x - shift + wide, i * 5, i * 5 + 4.6f, Near + 10, Far - 40, cloth, radius: 2, top: false);
                }
            s.Box(-East, -West, Top - 6, Top, Near, Far, Stuff.Honey, boards: 1);
            // A strip of 3 stays free at the sides, so the wood shows as a rim. The light runs
            // from East to West, which is left to right on the turned sketch.
            s.Path(Sketch.Polygon(2, P(West + 3, Top, Far - 2), P(East - 3, Top, Far - 2), P(East - 3, Top, Near + 4), P(West + 3, Top, Near + 4)),
                s.Across(P(East, Top, Near).X, P(West, Top, Near).X, (0, "#c8e078"), (0.45f, "#7cb45c"), (1, "#3c7058")));
            // a sea and a river of paper, and a road
            s.Path(Sketch.Polygon(0, P(24, Top, 520), P(60, Top, 500), P(East - 3, Top, 512), P(East - 3, Top, Near + 4), P(18, Top, Near + 4), P(30, Top, 460)), s.Across(P(East, Top, Near).X, P(18, Top, Near).X, (0, "#8cd4f4"), (1, "#3c7cc0")));
            for (var i = 0; i < 12; i++)
            {
                var p = P(s.Chance.Between(40, 108), Top, s.Chance.Between(428, 495));
                // The second half of each wave mirrors the first, so it swings up and then down.
                s.Stroke($"M{p.X} {p.Y}q5 -4 10 0t10 0", "#ffffff", 1.8f, 0.7f);
            }
            // The road runs from x -264 to the water at 20 and swings one and a half times, by 9
            // either way, so z stays within 483 to 501. The dashed line in its middle repeats the
            // formula and must change with it.
            s.Stroke(Sketch.Line(Drapery.Steps(30).Select(t => P(West + 6 + (20 - West) * t, Top, 492 + float.SinPi(t * 3) * 9))), "#f4dcb0", 15, 0.95f);
            s.Stroke(Sketch.Line(Drapery.Steps(30).Select(t => P(West + 6 + (20 - West) * t, Top, 492 + float.SinPi(t * 3) * 9))), "#c89878", 1.6f, 0.8f, [8, 7]);
        }
    }

    // Places in the room; sketches count x the other way.
    static Vector2 At(Sketch s, float x, float height, float z) => s.At(-x, Top + height, z);

    /// <summary>
    /// x and z are the middle of the house, w and d its full width and depth, h the height of its
    /// walls and roof what the ridge adds. along lays the ridge parallel to the front; otherwise a
    /// gable faces the viewer. Shadow, side, front and roof are painted in that order, each over
    /// the last.
    /// </summary>
    static void House(Sketch s, float x, float z, float w, float d, float h, float roof, Stuff wall, Stuff tiles, bool along)
    {
        var (x0, x1, z0, z1) = (x - w / 2, x + w / 2, z - d / 2, z + d / 2);
        Cast(s, x0, x1, z0, z1, h + roof);
        // Only a house wholly on one side of x 0 shows a side wall: the right one, which is lit,
        // if it stands left, and the dark left one if it stands right.
        if (x1 < 0) s.Path(Sketch.Polygon(1, At(s, x1, h, z0), At(s, x1, h, z1), At(s, x1, 0, z1), At(s, x1, 0, z0)), wall[0]);
        if (x0 > 0) s.Path(Sketch.Polygon(1, At(s, x0, h, z0), At(s, x0, h, z1), At(s, x0, 0, z1), At(s, x0, 0, z0)), wall[4]);
        // The turned sketch puts the right end x1 at the left of the page, so a is the upper left
        // corner and c the lower right one.
        var (a, c) = (At(s, x1, h, z0), At(s, x0, 0, z0));
        s.Path(Sketch.Rect(a.X, a.Y, c.X - a.X, c.Y - a.Y, 1), s.Across(a.X, c.X, (0, wall[0]), (0.5f, wall[1]), (1, wall[3])));
        // One opening for every full 11 of width, and the one at count / 2 is the door. A width of
        // 40 gives window, door, window; 18 gives just a door.
        var count = (int)(w / 11);
        for (var i = 0; i < count; i++)
        {
            var p = At(s, x0 + w * (i + 0.5f) / count, h * 0.5f, z0);
            if (i == count / 2) s.Path(Sketch.Rect(p.X - 5, p.Y - 3, 10, c.Y - p.Y + 3, 2), tiles[2]);
            else
            {
                s.Path(Sketch.Rect(p.X - 4.5f, p.Y - 6, 9, 11, 1), "#ffe890");
                s.Stroke($"M{p.X} {p.Y - 6}v11M{p.X - 4.5f} {p.Y - 0.5f}h9M{p.X - 4.5f} {p.Y - 6}h9v11h-9Z", "#5c3c5c", 1.2f, 0.8f);
            }
        }
        if (along)
        {
            // The corners go round from the right eave to the left one and back along the ridge.
            // The rows of tiles below rely on this order, as they blend corner 0 with 3 and 1 with
            // 2. The eaves overhang by 2.
            Vector2[] slope = [At(s, x1 + 2, h - 1, z0 - 2), At(s, x0 - 2, h - 1, z0 - 2), At(s, x0, h + roof, z), At(s, x1, h + roof, z)];
            if (x1 < 0) s.Path(Sketch.Polygon(0, At(s, x1, h, z0), At(s, x1, h + roof, z), At(s, x1, h, z1)), wall[0]);
            s.Path(Sketch.Polygon(1, slope), s.Across(slope[0].X, slope[1].X, (0, tiles[0]), (0.35f, tiles[1]), (1, tiles[3])));
            for (var row = 1; row < 4; row++)
                s.Stroke(Vector2.Lerp(slope[0], slope[3], row / 4f), Vector2.Lerp(slope[1], slope[2], row / 4f), tiles[4], 1.4f, 0.45f);
            s.Stroke(slope[3], slope[2], tiles[0], 2);
        }
        else
        {
            // Both slopes come before the gable, which covers their front edges; the bargeboards
            // are then stroked over the joint.
            Vector2 ridge = At(s, x, h + roof, z0 - 2), end = At(s, x, h + roof, z1);
            s.Path(Sketch.Polygon(1, ridge, end, At(s, x0 - 2, h - 2, z1), At(s, x0 - 2, h - 2, z0 - 2)), tiles[3]);
            s.Path(Sketch.Polygon(1, ridge, end, At(s, x1 + 2, h - 2, z1), At(s, x1 + 2, h - 2, z0 - 2)), tiles[0].Mix(tiles[1], 0.5f));
            s.Path(Sketch.Polygon(0, At(s, x1, h, z0), ridge, At(s, x0, h, z0)), s.Across(a.X, c.X, (0, wall[0]), (1, wall[2])));
            foreach (var side in (float[])[x0 - 2, x1 + 2]) s.Stroke(ridge, At(s, side, h - 2, z0 - 2), tiles[side < x ? 2 : 1], 4);
        }
    }

    /// <summary>The shadow that something casts away from the door.</summary>
    static void Cast(Sketch s, float x0, float x1, float z0, float z1, float height) =>
        s.Shadow(Sketch.Polygon(2, At(s, x1, 0, z0), At(s, x1, 0, z1), At(s, x0 - height * 0.9f, 0, z1 - height * 0.3f), At(s, x0 - height * 0.9f, 0, z0 - height * 0.2f)), 0.42f, 3);

    /// <summary>
    /// A house with a low roof of 8, and a drum and dome on top. The drum starts at h + 6, below
    /// the ridge, so that no gap shows.
    /// </summary>
    static void Dome(Sketch s, float x, float z, float w, float d, float h, Stuff tiles, Stuff dome)
    {
        House(s, x, z, w, d, h, 8, Stuff.Cream, tiles, true);
        var (p, k) = (At(s, x, h + 6, z), s.Scale(z));
        // Inside From the numbers are plain sketch units with the drum's foot at 0, so k has to
        // supply the perspective that At would give. The dome's curve peaks near -24, where the
        // knob sits.
        s.From(p.X, p.Y, () =>
        {
            s.Path(Sketch.Rect(-15, -8, 30, 10, 2), s.Across(-15, 15, (0, Stuff.Cream[0]), (1, Stuff.Cream[3])));
            s.Path("M-16 -7C-16 -30 16 -30 16 -7Z", s.Radial(-7, -18, 26, (0, dome[0]), (0.5f, dome[1]), (1, dome[3])));
            s.Knob(0, -26, 3, 3, Stuff.Brass[0], Stuff.Brass[3], 0.6f);
        }, scale: k);
    }

    /// <summary>
    /// The tower's body is a House with a roof of only 1, which the spire then hides.
    /// </summary>
    static void Tower(Sketch s, float x, float z)
    {
        const float High = 66;
        House(s, x, z, 34, 32, High, 1, Stuff.Cream, Stuff.Teal, true);
        // The spire's two front corners, its tip 40 above the walls and the rear right corner.
        // Only the right and front faces are painted.
        var (a, b, c, d) = (At(s, x + 20, High, z - 18), At(s, x - 20, High, z - 18), At(s, x, High + 40, z), At(s, x + 20, High, z + 18));
        s.Path(Sketch.Polygon(1, a, d, c), Stuff.Teal[0]);
        s.Path(Sketch.Polygon(1, a, b, c), s.Across(a.X, b.X, (0, Stuff.Teal[0]), (0.4f, Stuff.Teal[1]), (1, Stuff.Teal[3])));
        // The house is 32 deep, so z - 16 is its front wall, and the clock lies flat on it.
        var (face, k) = (At(s, x, High - 15, z - 16), s.Scale(z));
        s.From(face.X, face.Y, () =>
        {
            s.Ellipse(0, 0, 12, 12, Stuff.Brass[2]);
            s.Ellipse(0, 0, 10, 10, "#fff8e0");
            for (var i = 0; i < 12; i++) s.Ellipse(float.SinPi(i / 6f) * 8, float.CosPi(i / 6f) * 8, 0.9f, 0.9f, "#40285c");
            s.Stroke("M0 0V-7M0 0L-5 3", "#40285c", 1.7f);  // four o'clock, seen in a mirrored sketch
        }, scale: k);
        s.Knob(c.X, c.Y, 4, 4, Stuff.Brass[0], Stuff.Brass[3], 0.6f);
    }

    static void Castle(Sketch s, float x, float z)
    {
        // Offset, width and height of the hall, the two side towers and the tall tower. The order
        // matters, as each is painted over those before it.
        foreach (var (away, w, h) in ((float, float, float)[])[(0, 46, 30), (-24, 18, 44), (24, 18, 44), (2, 20, 58)])
        {
            // The width of 18 marks the side towers, which are set 8 nearer to stand out from the
            // hall.
            House(s, x + away, z - (w < 19 ? 8 : 0), w, 22, h, 1, Stuff.Lavender, Stuff.Lavender, true);
            var k = s.Scale(z);
            for (var i = 0; i < 4; i++)
            {
                var p = At(s, x + away - w / 2 + w * (i + 0.5f) / 4, h, z - 12);
                // At places a battlement but does not size it, so its measures are multiplied by
                // k. The two on the left are darker, away from the light.
                s.Path(Sketch.Rect(p.X - w * 0.09f * k, p.Y - 5 * k, w * 0.16f * k, 6 * k, 1), Stuff.Lavender[i < 2 ? 2 : 1]);
            }
        }
        var top = At(s, x + 2, 58, z);
        s.Stroke(top, top - new Vector2(0, 34), Stuff.Oak[3], 2.4f);
        // The flag points left on the sketch, which is right in the room.
        s.Path($"M{top.X} {top.Y - 34}l-24 7l24 8Z", Stuff.Red[1]);
    }

    static void Lighthouse(Sketch s, float x, float z)
    {
        var (p, k) = (At(s, x, 0, z), s.Scale(z));
        // The origin is the lighthouse's foot and up is negative, so its parts stack from 0 to
        // about -68.
        s.From(p.X, p.Y, () =>
        {
            s.Ellipse(0, 0, 22, 6, Stuff.Oak[2]);
            const string Shaft = "M-9 0L-6.5 -50H6.5L9 0Q0 4 -9 0Z";
            s.Path(Shaft, s.Across(-9, 9, (0, "#ffffff"), (0.5f, "#f4e4dc"), (1, "#a890b0")));
            // The bands are 20 wide, more than the tapering shaft, and clipping to the same path
            // gives them its slope.
            s.Inside(Shaft, () =>
            {
                foreach (var y in (float[])[-14, -34]) s.Path(Sketch.Rect(-10, y, 20, 10), s.Across(-9, 9, (0, Stuff.Red[0]), (1, Stuff.Red[3])));
            });
            s.Path(Sketch.Rect(-9, -54, 18, 4, 1), Stuff.Red[2]);
            s.Path(Sketch.Rect(-5, -63, 10, 9, 2), "#fff0a0");
            s.Path("M-8 -62Q0 -74 8 -62Z", Stuff.Red[1]);
        }, scale: k);
    }

    /// <summary>More trees of paper, around a middle. count; height: of one.</summary>
    public static Piece Trees(Joiner j)
    {
        var (count, height, s) = ((int)j.Entry.Number("count"), j.Entry.Number("height"), j.Paper());
        // The offset keeps the row centred: three trees of height 40 stand at -22, 0 and 22. Every
        // second one is 4 lower. 34 lies between the drawn heights of the two kinds, 29 and 38, so
        // height is met only roughly.
        for (var i = 0; i < count; i++) Tree(s, new Vector2(View.Width - j.At.X + (i - (count - 1) / 2f) * height * 0.55f, j.At.Y + i % 2 * 4), height / 34);
        return new() { Back = s.Finish() };
    }

    static void Tree(Sketch s, float x, float z) => Tree(s, At(s, x, 0, z), s.Scale(z));
    static void Tree(Sketch s, Vector2 p, float k)
    {
        // The kind is drawn before the size, so each tree takes two values from the sketch's
        // chance, and adding one alters the trees after it.
        var round = s.Chance.Next() < 0.45f;
        s.From(p.X, p.Y, () =>
        {
            s.Ellipse(5, 0, 12, 3.4f, s.Shade, 0.5f, 2);
            s.Stroke("M0 0V-12", Stuff.Oak[2], 3);
            if (round) s.Ellipse(0, -18, 10, 11, s.Radial(-4, -22, 16, (0, "#e0f890"), (0.5f, "#78bc5c"), (1, "#2c6850")));
            else
                foreach (var y in (float[])[-8, -16, -24]) s.Path($"M{-13 - y * 0.22f} {y}Q0 {y + 4} {13 + y * 0.22f} {y}L0 {y - 14}Z", s.Across(-11, 11, (0, "#c0e878"), (0.45f, "#5ca85c"), (1, "#245848")));
        }, scale: k * s.Chance.Between(0.85f, 1.15f));
    }

    /// <summary>A folded paper boat.</summary>
    static void Boat(Sketch s, float x, float z, float turn)
    {
        var (p, k) = (At(s, x, 0, z), s.Scale(z));
        // The boat's drawing is shared with Playthings; 0.42 brings it down to the size of the
        // model before the perspective is applied.
        s.From(p.X, p.Y, () => Playthings.PaperBoat(s), turn, k * 0.42f);
    }
}
