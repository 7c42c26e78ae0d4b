using System.Numerics;
using SkiaSharp;

namespace ContentBuilder;

/// <summary>
/// A room's camera: one vanishing point. The world is in centimetres, y up and z away from the viewer; what comes out is in units of the room,
/// y down.
/// </summary>
/// <param name="Eye">How high the viewer's eye is.</param>
public sealed record View(float X, float Horizon, float Eye)
{
    public const int Width = 1365, Height = 1024;
    /// <summary>How far a room goes on to each side, with nothing to find there: as far as a screen of 3440 x 1440 shows it.</summary>
    public const int Margin = 544;
    const float Focus = 900;

    /// <summary>How large a centimetre is at a distance.</summary>
    public float Scale(float z) => Focus / z;
    public Vector2 At(float x, float y, float z) => new(X + x * Scale(z), Horizon + (Eye - y) * Scale(z));
    /// <summary>The distance of a point on the floor.</summary>
    public float DepthOf(float y) => Eye * Focus / Math.Max(1, y - Horizon);
}

/// <summary>A colour, or a gradient of several.</summary>
public readonly record struct Ink(Hue Colour, SKShader? Gradient = null)
{
    public static implicit operator Ink(string hex) => new(hex);
    public static implicit operator Ink(Hue colour) => new(colour);
    public static implicit operator Ink(SKShader gradient) => new("#ffffff", gradient);
}

/// <summary>
/// A drawing of furniture. It is drawn for light from the upper left and mirrored as a whole, so that the light comes from the upper right as in
/// the pictures: here x counts from the right edge, and in the world from right to left. Shapes are SVG path data.
/// </summary>
public sealed class Sketch
{
    /// <summary>Shadows lean to plum, never to black.</summary>
    public Hue Shade { get; }
    public Chance Chance { get; }

    readonly View view;
    readonly SKPictureRecorder recorder = new();
    readonly SKCanvas canvas;

    public Sketch(View view, Hue shade, uint seed)
    {
        (this.view, Shade, Chance) = (view, shade, new(seed));
        canvas = recorder.BeginRecording(new SKRect(-View.Margin - 400, -400, View.Width + View.Margin + 400, View.Height + 400));
        canvas.Concat(new SKMatrix(-1, 0, View.Width, 0, 1, 0, 0, 0, 1));
    }

    public SKPicture Finish() => recorder.EndRecording();

    public float Scale(float z) => view.Scale(z);
    public Vector2 At(float x, float y, float z) => view.At(x, y, z) with { X = View.Width - view.X + x * Scale(z) };
    /// <summary>Whether a height lies below the eye, so that things are seen from above.</summary>
    public bool SeesTop(float y) => y < view.Eye;

    // ---- shapes ----
    public static string Line(params IEnumerable<Vector2> points) => "M" + string.Join('L', points.Select(p => $"{p.X} {p.Y}"));

    public static string Polygon(float radius, params ReadOnlySpan<Vector2> points)
    {
        if (radius == 0) return Line(points.ToArray()) + "Z";
        var text = new System.Text.StringBuilder();
        for (var i = 0; i < points.Length; i++)
        {
            var (p, before, after) = (points[i], points[(i + points.Length - 1) % points.Length], points[(i + 1) % points.Length]);
            var r = Math.Min(radius, Math.Min(Vector2.Distance(before, p), Vector2.Distance(after, p)) / 2.05f);
            var (from, to) = (Towards(p, before, r), Towards(p, after, r));
            text.Append($"{(i == 0 ? 'M' : 'L')}{from.X} {from.Y}Q{p.X} {p.Y} {to.X} {to.Y}");
        }
        return text.Append('Z').ToString();

        static Vector2 Towards(Vector2 p, Vector2 q, float length) => p + (q - p) * length / Math.Max(0.001f, Vector2.Distance(p, q));
    }

    /// <summary>A point on a string, from 0 to 1. Its ends are x and y twice, in units of the room, and then how far it sags.</summary>
    public static Vector2 Sagging(float[] ends, float t) =>
        new(View.Width - ends[0] - (ends[2] - ends[0]) * t, ends[1] + (ends[3] - ends[1]) * t + ends[4] * 4 * t * (1 - t));

    public static string Rect(float x, float y, float width, float height, float radius = 0) =>
        Polygon(radius, new(x, y), new(x + width, y), new(x + width, y + height), new(x, y + height));

    // ---- gradients; stops are places from 0 to 1 and colours ----
    public Ink Linear(Vector2 from, Vector2 to, params (float At, Hue Colour)[] stops) =>
        SKShader.CreateLinearGradient(new(from.X, from.Y), new(to.X, to.Y), Colours(stops), Places(stops), SKShaderTileMode.Clamp);
    public Ink Radial(float x, float y, float radius, params (float At, Hue Colour)[] stops) =>
        SKShader.CreateRadialGradient(new(x, y), radius, Colours(stops), Places(stops), SKShaderTileMode.Clamp);
    public Ink Down(float from, float to, params (float At, Hue Colour)[] stops) => Linear(new(0, from), new(0, to), stops);
    public Ink Across(float from, float to, params (float At, Hue Colour)[] stops) => Linear(new(from, 0), new(to, 0), stops);

    static SKColor[] Colours((float, Hue Colour)[] stops) => Array.ConvertAll(stops, s => s.Colour.Colour);
    static float[] Places((float At, Hue)[] stops) => Array.ConvertAll(stops, s => s.At);

    // ---- drawing ----
    public void Path(string shape, Ink fill, float opacity = 1, float blur = 0, Vector2 move = default, bool holes = false)
    {
        using var path = SKPath.ParseSvgPathData(shape);
        if (holes) path.FillType = SKPathFillType.EvenOdd;
        canvas.Save();
        canvas.Translate(move.X, move.Y);
        using (var paint = Paint(fill, opacity, blur)) canvas.DrawPath(path, paint);
        canvas.Restore();
    }

    public void Shadow(string shape, float opacity, float blur, Vector2 move = default) => Path(shape, Shade, opacity, blur, move);

    public void Stroke(string shape, Ink ink, float width, float opacity = 1, float[]? dashes = null)
    {
        using var path = SKPath.ParseSvgPathData(shape);
        using var paint = Pen(ink, width, opacity);
        using var effect = dashes is null ? null : SKPathEffect.CreateDash(dashes, 0);
        paint.PathEffect = effect;
        canvas.DrawPath(path, paint);
    }
    public void Stroke(Vector2 from, Vector2 to, Ink ink, float width, float opacity = 1)
    {
        using var paint = Pen(ink, width, opacity);
        canvas.DrawLine(from.X, from.Y, to.X, to.Y, paint);
    }

    public void Ellipse(float x, float y, float rx, float ry, Ink fill, float opacity = 1, float blur = 0)
    {
        using var paint = Paint(fill, opacity, blur);
        canvas.DrawOval(x, y, rx, ry, paint);
    }
    public void Ring(float x, float y, float radius, Ink ink, float width, float opacity = 1)
    {
        using var paint = Pen(ink, width, opacity);
        canvas.DrawCircle(x, y, radius, paint);
    }

    /// <summary>A ball of metal that catches the light.</summary>
    public void Knob(float x, float y, float rx, float ry, Hue light, Hue dark, float glint = 1) =>
        Ellipse(x, y, rx, ry, Radial(x - glint, y - glint * 1.5f, rx * 1.25f, (0, light), (1, dark)));

    public void Inside(string shape, Action draw)
    {
        using var path = SKPath.ParseSvgPathData(shape);
        canvas.Save();
        canvas.ClipPath(path, antialias: true);
        draw();
        canvas.Restore();
    }

    /// <summary>Moves the origin of what is drawn, then turns and scales it.</summary>
    public void From(float x, float y, Action draw, float turn = 0, float scale = 1, float across = 1)
    {
        canvas.Save();
        canvas.Translate(x, y);
        canvas.RotateDegrees(turn);
        canvas.Scale(scale * across, scale);
        draw();
        canvas.Restore();
    }

    static SKPaint Paint(Ink ink, float opacity, float blur) => new()
    {
        Color = ink.Colour.Colour.WithAlpha((byte)(ink.Colour.Colour.Alpha * Math.Clamp(opacity, 0, 1))),
        Shader = ink.Gradient,
        IsAntialias = true,
        MaskFilter = blur > 0 ? SKMaskFilter.CreateBlur(SKBlurStyle.Normal, blur) : null,
    };
    static SKPaint Pen(Ink ink, float width, float opacity)
    {
        var paint = Paint(ink, opacity, 0);
        (paint.IsStroke, paint.StrokeWidth, paint.StrokeCap, paint.StrokeJoin) = (true, width, SKStrokeCap.Round, SKStrokeJoin.Round);
        return paint;
    }
}
