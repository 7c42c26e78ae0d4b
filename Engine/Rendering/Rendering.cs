using System.Numerics;

namespace Engine;

public static class Rendering
{
    private static readonly Geometry quad = WholePicture();
    private static Material? plain;

    /// <summary>Fills a target with a texture, through one pass of a material where one is given.</summary>
    public static void Copy(Texture from, RenderTarget to, Material? through = null, int pass = 0)
    {
        var area = new RectInt(0, 0, to.Width, to.Height);
        if (from != to.AsTexture)
        {
            Copy(from, to.GraphicsId, area, through, pass);
            return;
        }
        // A target cannot be read while it is drawn into.
        using var between = new TemporaryTarget(to.Width, to.Height);
        BackEnd.Graphics.CopyTarget(to.GraphicsId, area, between.Target.GraphicsId);
        Copy(between.Target.AsTexture, to.GraphicsId, area, through, pass);
    }

    /// <summary>Draws into a target what the cameras of the screen show at this moment; nothing is laid out for it.</summary>
    /// <param name="upTo">Leaves out what cameras of a greater depth lay over all that.</param>
    public static void Snapshot(RenderTarget to, float upTo = float.MaxValue)
    {
        using var cameras = Pooled<Camera>.Take();
        cameras.List.AddRange(Camera.All);
        foreach (var camera in cameras.List)
        {
            if (camera.Target.Exists || camera.Depth > upTo) continue;
            camera.Target = to;
            camera.Render();
            camera.Target = null;
        }
    }

    internal static void Copy(Texture from, int target, RectInt area, Material? through, int pass)
    {
        var state = (through ?? (plain ??= new Material(Shader.Find("Copy")!))).State(pass) with { Texture = from.GraphicsId };
        BackEnd.Graphics.Begin(target, area, null, Matrix4x4.Identity);
        BackEnd.Graphics.Draw(quad.Vertices, quad.Indices, state);
    }

    private static Geometry WholePicture()
    {
        var g = new Geometry();
        g.AddQuad(new Vector2(-1), new Vector2(1), Rect.Unit, uint.MaxValue);
        return g;
    }
}

/// <summary>A target for use inside one call, kept for the next frames.</summary>
internal readonly struct TemporaryTarget : IDisposable
{
    private const int FramesKept = 30;
    private static readonly List<(RenderTarget Target, int LastFrame)> free = [];

    internal RenderTarget Target { get; }

    internal TemporaryTarget(int width, int height)
    {
        for (var i = free.Count - 1; i >= 0; i--)
        {
            var (target, _) = free[i];
            if (target.Width != width || target.Height != height) continue;
            free.RemoveAt(i);
            Target = target;
            return;
        }
        Target = new RenderTarget(width, height);
    }

    public void Dispose()
    {
        free.Add((Target, Clock.Frame));
        while (free[0].LastFrame < Clock.Frame - FramesKept)
        {
            free[0].Target.DestroyNow();
            free.RemoveAt(0);
        }
    }
}
