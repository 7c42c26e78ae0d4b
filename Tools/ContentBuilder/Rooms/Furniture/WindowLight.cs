using System.Numerics;
using SkiaSharp;

namespace ContentBuilder;

/// <summary>The sun that comes through a window. It is put down first on what it falls on, so that things lie in it.</summary>
public static class WindowLight
{
    /// <summary>corners: x and y of the lit field, in units of the room, clockwise from its upper left. panes: how many across and down.</summary>
    public static Piece Draw(Joiner j)
    {
        var (c, (across, down), colour, s) = (j.Entry.Numbers("corners", 8).Chunk(2).Select(static p => new Vector2(View.Width - p[0], p[^1])).ToArray(), j.Entry.Range("panes"), (Hue)j.Entry.Text("colour", "fff0b4"), j.Paper());
        for (var i = 0; i < across * down; i++)
        {
            var (u, v) = (i % across / across, MathF.Floor(i / across) / down);
            s.Path(Sketch.Polygon(3, On(u + 0.02f, v + 0.02f), On(u + 1 / across - 0.02f, v + 0.02f), On(u + 1 / across - 0.02f, v + 1 / down - 0.02f), On(u + 0.02f, v + 1 / down - 0.02f)), colour, 1, 2.2f);
        }
        return new() { Back = s.Finish(), Light = [(SKBlendMode.SoftLight, 1), (SKBlendMode.Screen, 0.16f)] };

        Vector2 On(float u, float v) => Vector2.Lerp(Vector2.Lerp(c[0], c[1], u), Vector2.Lerp(c[3], c[2], u), v);
    }
}
