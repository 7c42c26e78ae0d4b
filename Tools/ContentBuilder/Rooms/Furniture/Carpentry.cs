/*
 * Draws wooden surfaces and boxes onto a Sketch. Planks does the main work: it splits a unit
 * square into boards and sends their corners through the caller's surface function, so the same
 * code covers a flat front or a top in perspective. Boards hands it an upright rectangle; Box uses
 * it for its top and Boards for its front. Random values come from the sketch's Chance in drawing
 * order, so an added draw changes what follows.
 */
using System.Numerics;

namespace ContentBuilder;

/// <summary>What all wooden things are made of: planks and boxes.</summary>
public static class Carpentry
{
    /// <summary>Planks over a surface, which gives its points for (across, along), each from 0 to 1.</summary>
    /// <param name="light">With dark: which tones of the wood they use.</param>
    /// <param name="spread">How far single planks differ.</param>
    public static void Planks(this Sketch s, Func<float, float, Vector2> surface, int count, Stuff wood,
        float radius = 2.5f, float gap = 1.4f, int grain = 3, float joints = 0, float spread = 0.16f, int light = 1, int dark = 2)
    {
        var chance = s.Chance;
        // The outer edges stay at exactly 0 and 1, inner ones shift by up to 0.14 of a board. With
        // 4 boards the first inner edge lands between 0.215 and 0.285, and no two edges can swap
        // places.
        var edges = Enumerable.Range(0, count + 1).Select(i => i == 0 ? 0 : i == count ? 1 : (i + chance.Between(-0.14f, 0.14f)) / count).ToArray();
        for (var i = 0; i < count; i++)
        {
            var (a, b) = (edges[i], edges[i + 1]);
            var ends = new List<float> { 0 };
            // Higher joints mean shorter pieces: 1 steps by 0.42 to 0.84 of the length, 2 by 0.21
            // to 0.42. Stopping at 0.96 keeps the last piece from becoming a sliver.
            if (joints > 0)
                for (var v = chance.Between(0.05f, 0.5f); v < 0.96f; v += chance.Between(0.3f, 0.6f) / joints * 1.4f) ends.Add(v);
            ends.Add(1);
            for (var j = 0; j < ends.Count - 1; j++) Plank(a, b, ends[j], ends[j + 1], i);
        }

        void Plank(float a, float b, float c, float d, int i)
        {
            Vector2[] corners = [surface(a, c), surface(b, c), surface(b, d), surface(a, d)];
            var middle = (corners[0] + corners[2]) / 2;
            // Each corner moves towards the middle by gap * 0.7, which opens the seam between
            // neighbours. Math.Max prevents a division by zero when a corner lies on the middle.
            var shrunk = Array.ConvertAll(corners, p => p - (p - middle) / Math.Max(1, Vector2.Distance(p, middle)) * gap * 0.7f);
            var t = chance.Between(-spread, spread);
            // Positive t leans to the next lighter tone, negative t to the next darker one, 2.2
            // times as strongly. So light must be at least 1, and dark + 1 must still be a tone.
            var from = t > 0 ? wood[light].Mix(wood[light - 1], t) : wood[light].Mix(wood[dark], -t * 2.2f);
            var to = t > 0 ? wood[dark].Mix(wood[light], t) : wood[dark].Mix(wood[dark + 1], -t * 2.2f);
            s.Path(Sketch.Polygon(radius, shrunk), s.Linear(surface(a, (c + d) / 2), surface(b, (c + d) / 2), (0, from), (0.55f, from.Mix(to, 0.55f)),
                (1, to)));
            for (var g = 0; g < grain; g++)
            {
                var u = a + (b - a) * chance.Between(0.14f, 0.86f);
                var start = c + (d - c) * chance.Between(0, 0.5f);
                var end = Math.Min(d - (d - c) * 0.02f, start + (d - c) * chance.Between(0.2f, 0.5f));
                // The sine sways the line by 3.5% of the board's width, less than the 14% margin
                // kept above, so grain stays on its board.
                var stroke = Enumerable.Range(0, 9).Select(k =>
                    surface(u + MathF.Sin(k * 0.55f + g * 2 + i) * (b - a) * 0.035f, start + (end - start) * k / 8));
                s.Stroke(Sketch.Line(stroke), g % 3 != 0 ? wood[dark + 1] : wood[light - 1], chance.Between(0.8f, 1.8f), chance.Between(0.1f, 0.26f));
            }
            s.Stroke(shrunk[0], shrunk[3], wood[light - 1], 1, 0.35f);
        }
    }

    /// <summary>Planks over an upright rectangle on the paper; those that lie run from left to right.</summary>
    public static void Boards(this Sketch s, Vector2 corner, float width, float height, int count, Stuff wood, bool lying = true,
        float radius = 2.5f, int grain = 3, float joints = 0, float spread = 0.16f, int light = 1, int dark = 2) =>
        s.Planks((u, v) => corner + new Vector2(width * (lying ? v : u), height * (lying ? u : v)), count, wood,
            radius: radius, grain: grain, joints: joints, spread: spread, light: light, dark: dark);

    /// <summary>A chunky rounded box that faces the viewer; its side and top faces follow from the camera.</summary>
    /// <param name="shadow">How far its shadow on the floor reaches.</param>
    public static void Box(this Sketch s, float x0, float x1, float y0, float y1, float z0, float z1, Stuff wood,
        float radius = 5, int boards = 0, int topBoards = 0, bool sides = true, bool top = true, float shadow = 0, int darker = 0)
    {
        // Small letters are the front face at z0, capitals the back at z1, each from top left
        // clockwise.
        var (a, b, c, d) = (s.At(x0, y1, z0), s.At(x1, y1, z0), s.At(x1, y0, z0), s.At(x0, y0, z0));
        var (A, B, C, D) = (s.At(x0, y1, z1), s.At(x1, y1, z1), s.At(x1, y0, z1), s.At(x0, y0, z1));
        if (shadow > 0)
        {
            // The shadow falls to the right and towards the viewer: 20 reaches 20 past x1 and 11
            // before z0.
            s.Shadow(Sketch.Polygon(8, s.At(x0 - 4, y0, z1), s.At(x1 + shadow * 0.5f, y0, z1), s.At(x1 + shadow, y0, z0 - shadow * 0.55f),
                s.At(x0 - 2, y0, z0 - shadow * 0.4f)), 0.55f, 9);
            s.Shadow(Sketch.Polygon(6, s.At(x0 - 2, y0, z1), s.At(x1 + 3, y0, z1), s.At(x1 + 3, y0, z0 - 5), s.At(x0 - 2, y0, z0 - 5)), 0.6f, 3);
        }
        // A side shows only if the whole box lies on one side of x = 0. The front is painted after
        // sides and top and covers their shared edges.
        if (sides && x0 > 0) s.Path(Sketch.Polygon(radius * 0.6f, A, a, d, D), s.Across(A.X, a.X, (0, wood[3]), (1, wood[2])));
        if (sides && x1 < 0) s.Path(Sketch.Polygon(radius * 0.6f, b, B, C, c), s.Across(b.X, B.X, (0, wood[3]), (1, wood[4])));
        if (top && s.SeesTop(y1))
        {
            s.Path(Sketch.Polygon(radius, A, B, b, a), topBoards > 0 ? wood[3] : s.Down(A.Y, a.Y, (0, wood[2]), (1, wood[1])));
            if (topBoards > 0) s.Planks((u, v) => s.At(x0 + (x1 - x0) * v, y1, z1 + (z0 - z1) * u), topBoards, wood, radius: 3, spread: 0.1f);
        }
        s.Path(Sketch.Polygon(radius, a, b, c, d), s.Linear(a, new(a.X + (b.X - a.X) * 0.25f, d.Y), (0, wood[1].Mix(wood[2], 0.25f)), (0.5f, wood[2]),
            (1, wood[3])));
        // The whole front lies at z0, so it is a plain rectangle on the paper and Boards can fill
        // it.
        if (boards > 0) s.Boards(a, b.X - a.X, d.Y - a.Y, boards, wood, light: 1 + darker, dark: 2 + darker, radius: radius, spread: 0.12f);
        s.Stroke(new(a.X + radius * 0.6f, a.Y + 1.1f), new(b.X - radius * 0.6f, b.Y + 1.1f), wood[0], 2, 0.65f);
        s.Stroke(new(d.X + radius * 0.6f, d.Y - 1), new(c.X - radius * 0.6f, c.Y - 1), wood[4], 2, 0.5f);
    }

    /// <summary>The grain of a board, drawn as one stroke.</summary>
    public static void Grain(this Sketch s, float x, float y, float length, Stuff wood, float width = 1.2f, float opacity = 0.4f) =>
        s.Stroke(new(x, y), new(x + length, y), wood[3], width, opacity);

    /// <summary>Shade that falls from an edge downwards.</summary>
    public static void ShadeBelow(this Sketch s, float x, float y, float width, float height, float strength) =>
        s.Path(Sketch.Rect(x, y, width, height), s.Down(y, y + height, (0, s.Shade.At(strength)), (1, s.Shade.At(0))));
}
