/*
 * Paints the surfaces that close a room in: gabled attic, rafters and tie beam, floor, wall, and
 * what lies flat on a floor. A method reads its measures from the joiner's entry, turns points of
 * the room into points of the picture with At, paints them on a sketch, and hands back a Piece
 * holding the finished picture. Later strokes cover earlier ones, so a dark ground comes first and
 * edges and lights come last. Attic and Beams share the constants below, which is why the rafters
 * follow the roof. Rug and SunPatch negate the x they read, while Planks and Wall pass the
 * joiner's widths on unchanged.
 */
using System.Numerics;
using SkiaSharp;

namespace ContentBuilder;

/// <summary>What encloses a room: walls, floors, beams.</summary>
public static class Shells
{
    // Of an attic, in centimetres: half its width, its knee wall and ridge, its back wall and what is nearest.
    const float Half = 350, Knee = 250, Ridge = 575, Wall_ = 820, Near = 240;

    /// <summary>A gabled room of planks, bright around its window.</summary>
    public static Piece Attic(Joiner j)
    {
        var (s, (lightX, lightY)) = (j.Paper(), j.Entry.Range("window"));
        s.Path(Sketch.Rect(Stage.Whole.Left, Stage.Whole.Top, Stage.Whole.Width, Stage.Whole.Height), Stuff.Walnut[3]);  // the roof goes on beyond its nearest boards
        // One roof slope for each side: u climbs from the top of the knee wall (0) to the ridge
        // (1), v comes from the back wall (0) towards the viewer (1).
        foreach (var side in (int[])[-1, 1])
            Surface((u, v) => s.At(side * Half * (1 - u), Knee + (Ridge - Knee) * u, Depth(v)), 11, side < 0 ? Stuff.Walnut : Stuff.Shaded,
                Stuff.Walnut[4], 4, 0.14f);
        // Here u runs downwards, from the top of the knee wall at 0 to the floor at 1.
        foreach (var side in (int[])[-1, 1]) Surface((u, v) => s.At(side * Half, Knee * (1 - u), Depth(v)), 7, Stuff.Teal, Stuff.Teal[4], 3, 0.1f);
        // gable wall, bright round the window, dark in its corners
        var gable = Sketch.Polygon(0, s.At(-Half, 0, Wall_), s.At(-Half, Knee, Wall_), s.At(0, Ridge, Wall_), s.At(Half, Knee, Wall_),
            s.At(Half, 0, Wall_));
        s.Path(gable, Stuff.Teal[4]);
        s.Inside(gable, () =>
        {
            // These are opposite corners of the rectangle around the gable, as high as the ridge.
            // Boards fill all of it, and Inside cuts them and the glow to the gabled outline.
            var (a, b) = (s.At(-Half, Ridge, Wall_), s.At(Half, 0, Wall_));
            s.Boards(a, b.X - a.X, b.Y - a.Y, 17, Stuff.Teal, joints: 1, grain: 4, spread: 0.12f, radius: 2);
            s.Path(Sketch.Rect(0, 0, View.Width, 700), s.Radial(View.Width - lightX, lightY, 430, (0, ((Hue)"#ffdc8e").At(0.9f)),
                (0.5f, ((Hue)"#ffc270").At(0.5f)), (0.72f, ((Hue)"#c88a78").At(0.16f)), (1, s.Shade.At(0.5f))));
        });
        // Corner posts centred 10 inside the side walls. Each is 24 wide, so it spans 328 to 352
        // and runs 2 past the wall at 350, leaving no slit there; its back stays 2 before the
        // gable wall.
        foreach (var x in (float[])[-Half + 10, Half - 10]) s.Box(x - 12, x + 12, 0, Knee + 8, Wall_ - 14, Wall_ - 2, Stuff.Oak, radius: 3,
            sides: false);
        return new() { Back = s.Finish(), Spots = { [""] = new(Resting.Wall) } };

        // The power makes equal steps of v shorter near the back wall: v = 0.5 gives 820 - 580 *
        // 0.42, about 576, where an even division would give 530.
        static float Depth(float v) => Wall_ + (Near - Wall_) * MathF.Pow(v, 1.25f);
        void Surface(Func<float, float, Vector2> at, int count, Stuff wood, Hue under, int grain, float spread)
        {
            // The dark ground goes down before the planks, so it shows wherever they leave a gap.
            s.Path(Sketch.Polygon(0, at(0, 0), at(1, 0), at(1, 1), at(0, 1)), under);
            s.Planks(at, count, wood, light: 2, dark: 3, joints: 1, radius: 2, grain: grain, spread: spread);
        }
    }

    /// <summary>Two rafters below an attic's roof and, if a height is given, the beam that ties them.</summary>
    public static Piece Beams(Joiner j)
    {
        // Without a height the entry gets 0, which below means no tie beam.
        var (z, height, thick, s, oak) = (j.Entry.Number("z"), j.Entry.Number("height", 0), j.Entry.Number("thick"), j.Paper(), Stuff.Oak);
        foreach (var side in (int[])[-1, 1])
        {
            // The order of the corners matters to the strokes below: 0 and 1 are the upper edge
            // from wall to ridge, 3 and 2 the lower edge in the same direction.
            Vector2[] rafter = [s.At(side * Half, Knee - 4, z), s.At(0, Ridge, z), s.At(0, Ridge - thick * 1.5f, z),
                s.At(side * Half, Knee - 4 - thick * 1.5f, z)];
            s.Shadow(Sketch.Polygon(0, rafter), 0.5f, 5, new(3, 9));
            s.Path(Sketch.Polygon(3, rafter), s.Linear(rafter[0], rafter[1], (0, oak[3]), (0.5f, oak[2]), (1, oak[3])));
            s.Stroke(rafter[3], rafter[2], "#ffcf8a", 2.2f, 0.75f);
            s.Stroke(rafter[0], rafter[1], oak[4], 2, 0.6f);
            for (var i = 0; i < 5; i++)
            {
                // A streak covers 0.16 of the length, so starting at 0.8 at the latest it ends by
                // 0.96, short of the ridge.
                var (across, along) = (s.Chance.Between(0.15f, 0.85f), s.Chance.Between(0.1f, 0.8f));
                s.Stroke(On(along), On(along + 0.16f), oak[4], 1.4f, 0.35f);
                // Goes along the upper edge by t, then straight down by a share of the rafter's
                // height in the picture.
                Vector2 On(float t) => rafter[0] + (rafter[1] - rafter[0]) * t + new Vector2(0, (rafter[3].Y - rafter[0].Y) * across);
            }
        }
        var piece = new Piece { Back = s.Finish(), Spots = { [""] = new(Resting.Wall), ["below"] = new(Resting.Hang) } };
        if (height == 0) return piece;

        // A fresh sketch, since the tie beam becomes the Front of the piece while the rafters,
        // already finished, stay its Back.
        s = j.Paper();
        // Half the width between the roof slopes at this height, plus 6 so that the ends sink into
        // the roof. A height of 400 gives 350 * (1 - 150 / 325) + 6, about 194. The slope begins
        // at Knee, so lower heights would come out wider than the room.
        var half = Half * (1 - (height - Knee) / (Ridge - Knee)) + 6;
        var (a, b) = (s.At(-half, height + thick, z), s.At(half, height, z));
        s.Shadow(Sketch.Rect(a.X, a.Y + 8, b.X - a.X, b.Y - a.Y), 0.55f, 6);
        s.Path(Sketch.Rect(a.X, a.Y, b.X - a.X, b.Y - a.Y, 4), s.Down(a.Y, b.Y, (0, oak[2]), (0.6f, oak[3]), (1, oak[2])));
        s.Stroke(new(a.X + 4, b.Y - 1.2f), new(b.X - 4, b.Y - 1.2f), "#ffcf8a", 2.2f, 0.7f);
        // The start stays 120 from the right end and a streak is at most 110 long, so none runs
        // off the beam. One in three is light, the others dark.
        for (var i = 0; i < 14; i++)
            s.Stroke($"M{s.Chance.Between(a.X + 20, b.X - 120)} {s.Chance.Between(a.Y + 6, b.Y - 6)}q30 {s.Chance.Between(-2, 2)} {s.Chance.Between(50, 110)} 0", i % 3 > 0 ? oak[4] : oak[1], 1.3f, 0.3f);
        foreach (var x in (float[])[a.X + 26, b.X - 26])
            foreach (var y in (float[])[a.Y + 10, b.Y - 10]) s.Knob(x, y, 4, 4, Stuff.Iron[0], Stuff.Iron[4]);
        return new() { Back = piece.Back, Front = s.Finish(), Spots = piece.Spots };
    }

    /// <summary>A floor of planks between two distances.</summary>
    public static Piece Planks(Joiner j)
    {
        var ((x0, x1), (near, far), wood, s) = (j.Width, j.Depth, j.Wood(Stuff.Honey), j.Paper());
        s.Path(Sketch.Polygon(0, Surface(0, 0), Surface(1, 0), Surface(1, 1), Surface(0, 1)), Stuff.Walnut[4]);
        // One plank for every full 46 of width: 500 gives 10, each then a little wider than 46.
        s.Planks(Surface, (int)((x1 - x0) / 46), wood, grain: 5, joints: 1.3f, spread: 0.2f, gap: 1.5f);
        var (a, b) = (s.At(x0, 0, far), s.At(x1, 0, far));
        s.ShadeBelow(a.X - 10, a.Y - 4, b.X - a.X + 20, 26, 0.75f);
        return new() { Back = s.Finish(), IsGround = true, Spots = { [""] = new(Resting.Floor), ["lie"] = new(Resting.Lie) } };

        // v is 0 at the far edge and 1 at the near one; the power draws equal steps closer
        // together in the distance.
        Vector2 Surface(float u, float v) => s.At(x0 + (x1 - x0) * u, 0, far + (near - far) * MathF.Pow(v, 1.4f));
    }

    /// <summary>A round window's panes as light on the floor.</summary>
    public static Piece SunPatch(Joiner j)
    {
        var ((x, z), radius, s) = (j.Entry.Range("at"), j.Entry.Number("radius"), j.Paper());
        for (var i = 0; i < 12; i++)
        {
            // Twelve panes to a circle, 30 degrees each. The small angles taken off both ends
            // below, and the gaps between radii 0.6 and 0.65 and between 0.88 and 0.92, stay
            // unpainted as the shadow of the bars.
            var (from, to) = (i * MathF.PI / 6, (i + 1) * MathF.PI / 6);
            Pane(0.1f, 0.6f, from + 0.035f, to - 0.035f, 1);
            Pane(0.65f, 0.88f, from + 0.07f, to - 0.07f, 0.8f);
            Pane(0.92f, 1, from + 0.02f, to - 0.02f, 0.7f);
        }
        return new() { Back = s.Finish(), IsGround = true, Light = [(SKBlendMode.Screen, 0.2f), (SKBlendMode.SoftLight, 0.95f)] };

        // The inner arc is walked backwards, so that the outline goes round the pane instead of
        // crossing itself.
        void Pane(float inner, float outer, float from, float to, float opacity) =>
            s.Path(Sketch.Polygon(0, [.. Arc(outer, from, to), .. Arc(inner, from, to).Reverse()]), "#ffdf98", opacity, 2.6f);
        // Eleven points make ten pieces, with both ends of the arc included.
        IEnumerable<Vector2> Arc(float r, float from, float to) =>
            Enumerable.Range(0, 11).Select(i => from + (to - from) * i / 10).Select(a =>
                s.At(-x + MathF.Cos(a) * radius * r, 0, z + MathF.Sin(a) * radius * r));
    }

    /// <summary>A round rug of rings and dots.</summary>
    public static Piece Rug(Joiner j)
    {
        var ((x, z), (rx, rz), s) = (j.Entry.Range("at"), j.Entry.Range("size"), j.Paper());
        s.Shadow(Ring(1.05f), 0.5f, 5, new(3, 6));
        // The sine is -1 at 0.75 and 1 at 0.25, so these are the rim's points at z - rz and z +
        // rz. All the discs are shaded along this one line, so the light on them agrees.
        var (top, bottom) = (On(0.75f, 1), On(0.25f, 1));
        (Hue, Hue)[] cloths = [("#f0c98a", "#b98257"), ("#b8434f", "#7d2747"), ("#f3cf92", "#bb8658"), ("#3f6f7c", "#274a63")];
        // Discs from the largest to the smallest, each hiding all but the rim of the one before:
        // cloth 1 shows only from 0.83 to 0.97. A larger disc placed later would cover the
        // pattern.
        foreach (var (size, cloth) in ((float, int)[])[(1.02f, 0), (0.97f, 1), (0.83f, 2), (0.8f, 3), (0.56f, 2), (0.53f, 1), (0.22f, 2), (0.19f, 3)])
            s.Path(Ring(size), s.Linear(top - new Vector2(260, 60), bottom + new Vector2(220, 0), (0, cloths[cloth].Item1), (1, cloths[cloth].Item2)));
        // The dots sit about midway in their bands: 0.9 between 0.83 and 0.97, 0.68 between 0.56
        // and 0.8, 0.37 between 0.22 and 0.53. A change of the discs' sizes has to move them too.
        for (var i = 0; i < 28; i++) Dot(i / 28f, 0.9f, 6.5f, "#f6d59a", 0.85f);
        for (var i = 0; i < 16; i++)
        {
            Dot(i / 16f, 0.68f, 13, "#e8b56e", 0.9f);
            Dot(i / 16f, 0.68f, 7, "#b8434f", 1);
        }
        for (var i = 0; i < 10; i++) Dot(i / 10f, 0.37f, 11, "#efc17b", 0.8f);
        return new() { Back = s.Finish(), IsGround = true, Shows = ["Rug"] };

        Vector2 On(float turn, float size) => s.At(-x + MathF.Cos(turn * MathF.Tau) * rx * size, 0, z + MathF.Sin(turn * MathF.Tau) * rz * size);
        string Ring(float size) => Sketch.Polygon(0, [.. Enumerable.Range(0, 60).Select(i => On(i / 60f, size))]);
        void Dot(float turn, float size, float radius, Hue colour, float opacity)
        {
            // Only the place follows the perspective; the radius is in units of the picture and
            // halved in height to lie flat.
            var p = On(turn, size);
            s.Ellipse(p.X, p.Y, radius, radius * 0.5f, colour, opacity);
        }
    }

    /// <summary>An upright wall of planks or plaster with a skirting board.</summary>
    public static Piece Wall(Joiner j)
    {
        var ((x0, x1), z, height, wood, s) = (j.Width, j.Entry.Number("z"), j.Entry.Number("top"), j.Wood(Stuff.Teal), j.Paper());
        var (a, b) = (s.At(x0, height, z), s.At(x1, 0, z));
        s.Path(Sketch.Rect(a.X, a.Y, b.X - a.X, b.Y - a.Y), wood[4]);
        s.Boards(a, b.X - a.X, b.Y - a.Y, (int)((x1 - x0) / 40), wood, lying: false, grain: 4, spread: 0.1f, radius: 2);
        // The skirting is 22 high in the room, scaled to this distance. It is painted last and
        // covers the lower ends of the boards.
        var skirt = 22 * s.Scale(z);
        s.Path(Sketch.Rect(a.X, b.Y - skirt, b.X - a.X, skirt, 3), s.Down(b.Y - skirt, b.Y, (0, wood[0]), (0.2f, wood[1]), (1, wood[3])));
        return new() { Back = s.Finish(), Spots = { [""] = new(Resting.Wall) } };
    }
}
