/*
 * Draws a fireplace in its own units, with the origin at the middle of its foot and heights
 * negative, then scales it to its depth in the room. Draw builds it from the back to the front:
 * chimney, stone, mouth, slabs, flames, logs and grate. The flames are painted a second time on a
 * sheet of their own, which becomes the shining layer.
 */
using System.Numerics;

namespace ContentBuilder;

/// <summary>A chimney breast of brick with a mantel of stone, and a fire that lights the floor before it.</summary>
public static class Fireplace
{
    /// <summary>
    /// Height of the mantel above the floor, before scaling. Stone front, slab, clip of the fire
    /// and the spot "top" depend on it.
    /// </summary>
    const float Mantel = 138;

    public static Piece Draw(Joiner j)
    {
        var ((x0, x1), z, top, s, fire) = (j.Width, j.Entry.Number("z"), j.Entry.Number("top"), j.Paper(), j.Paper());
        var (foot, k, half, stone) = (s.At((x0 + x1) / 2, 0, z), s.Scale(z), (x1 - x0) / 2, Stuff.Cream);
        var mouth = $"M{32 - half} 0V-76Q{32 - half} -106 0 -108Q{half - 32} -106 {half - 32} -76V0Z";
        s.From(foot.X, foot.Y, () =>
        {
            s.Shadow(Sketch.Rect(-half - 6, -top, half * 2 + 12, top), 0.7f, 5);
            s.Path(Sketch.Rect(-half, -top, half * 2, top), Stuff.Copper[4]);
            s.Boards(new(-half, -top), half * 2, top, (int)(top / 13), Stuff.Copper, radius: 1.5f, grain: 0, joints: 3.4f, light: 2, dark: 3);
            s.Path(Sketch.Rect(4 - half, -Mantel, half * 2 - 8, Mantel, 2), s.Down(-Mantel, 0, (0, stone[4]), (0.2f, stone[2]), (1, stone[3])));
            foreach (var x in (float[])[6 - half, half - 26])
            {
                s.Path(Sketch.Rect(x, -Mantel, 20, Mantel, 2), s.Across(x, x + 20, (0, stone[1]), (0.5f, stone[2]), (1, stone[4])));
                foreach (var y in (float[])[-Mantel + 8, -14]) s.Path(Sketch.Rect(x - 2, y, 24, 14, 3), s.Down(y, y + 14, (0, stone[1]), (1, stone[3])));
            }
            // The outline goes before the filling, which covers its inner half and leaves a rim 3
            // wide.
            s.Stroke(mouth, stone[1], 6);
            s.Path(mouth, s.Radial(0, -20, 90, (0, "#e8702c"), (0.5f, "#7a2a34"), (1, "#2a1230")));
            s.ShadeBelow(4 - half, 8 - Mantel, half * 2 - 8, 10, 0.5f);
            s.Path(Sketch.Rect(-half - 8, -Mantel, half * 2 + 16, 10, 3), s.Down(-Mantel, 10 - Mantel, (0, stone[0]), (0.4f, stone[1]), (1, stone[3])));
            s.Path(Sketch.Polygon(3, new(-half, -2), new(half, -2), new(half + 8, 13), new(-half - 8, 13)), s.Down(-2, 13, (0, stone[1]), (0.7f, stone[2]), (1, stone[4])));
            Flames(s);
            foreach (var tilt in (float[])[-1, 1]) s.Stroke(new(tilt * 30, -6), new(tilt * -20, -15), Stuff.Walnut[tilt < 0 ? 4 : 3], 10);
            for (var x = -40f; x <= 40; x += 10) s.Stroke(new(x, 0), new(x, -18), Stuff.Iron[4], 2);
            s.Stroke(new(-43, -12), new(43, -12), Stuff.Iron[4], 2);
        }, scale: k);
        // The clip ends 18 above the floor, just where the bars of the grate end. Without it the
        // shining flames would lie over the dark iron.
        fire.From(foot.X, foot.Y, () => fire.Inside(Sketch.Rect(-half, -Mantel, half * 2, Mantel - 20), () => Flames(fire)), scale: k);
        var middle = View.Width - foot.X;
        return new()
        {
            Back = s.Finish(), Shining = fire.Finish(), Shows = ["Fire", "Log"],
            Spots = { ["top"] = new(Resting.Stand, foot.Y - Mantel * k + 1), [""] = new(Resting.Wall) },
            Glows = { new(middle, foot.Y - 40 * k, 420, "#ffa030", 1, Soft: true), new(middle, foot.Y - 40 * k, 210, "#ff8a30", 0.5f),
                new(middle, foot.Y + 40 * k, 330, "#ff8a30", 0.4f, Flat: 0.35f) },
        };

        static void Flames(Sketch s)
        {
            // Three flames share one foot and shrink towards it, so the pale core sits low inside
            // the orange. The tallest ends 88 above the floor, below the mouth's arch at 108.
            foreach (var (size, colour) in ((float, Hue)[])[(1, "#ff6a2c"), (0.74f, "#ffb238"), (0.44f, "#fff2b0")])
                s.From(0, -8, () => s.Path("M-30 0Q-44 -22 -29 -46Q-27 -32 -18 -30Q-22 -58 2 -80Q-2 -56 13 -40Q21 -46 21 -58Q46 -26 30 0Z", colour, 1, 0.8f), scale: size);
        }
    }
}
