using System.Numerics;

namespace Engine;

/// <summary>What a text looks like, kept on a shared page and painted anew only when the text or its scale on the screen changed.</summary>
internal sealed class TextPicture
{
    /// <summary>So many pixels are painted again in a frame for the scale's sake; the other texts stay a little blurred until their turn.</summary>
    private const int RefreshedPixels = 400_000;

    private const int LargestSide = 4096;
    private const float ReferenceHeight = 768, Step = 1.5f;

    private static byte[] buffer = [];
    private static (int Frame, int Pixels) refreshed;

    private TextSlot? slot;
    private TextRequest request;
    private float scale;
    private int width, height, margin, planes;

    public Material? Material => slot?.Page.Material;
    public Texture? Texture => slot?.Page.Texture;

    /// <summary>The pixels a unit that were last asked for.</summary>
    public float Scale { get; private set; }

    /// <summary>Paints the text if needed, at a number of pixels a unit. True when the geometry has to follow.</summary>
    public bool Paint(TextLayout layout, float pixelsPerUnit)
    {
        if (layout.PrintedSize == Vector2.Zero)
        {
            if (slot == null) return false;
            Free();
            return true;
        }
        if (slot != null && request == layout.Request && (Scale == pixelsPerUnit || !MayRefresh())) return false;

        (request, Scale, planes) = (layout.Request, pixelsPerUnit, layout.Planes);
        scale = Math.Min(Scale, (LargestSide - 64) / Math.Max(layout.PrintedSize.X, layout.PrintedSize.Y * planes));
        (width, height, margin) = layout.Raster(scale);
        if (slot?.Suits(width, height * planes) != true)
        {
            slot?.Free();
            slot = TextPage.Take(width, height * planes);
        }
        var length = width * height * planes * 4;
        if (buffer.Length < length) buffer = GC.AllocateUninitializedArray<byte>(length);
        SkiaTextRasteriser.Shared.Draw(layout, scale, buffer.AsSpan(0, length));
        slot.Page.Texture.Upload(new RectInt(slot.Area.X, slot.Area.Y, width, height * planes), buffer.AsSpan(0, length));
        return true;
    }

    /// <summary>Adds the text as seen from the upper left corner of its block.</summary>
    public void Fill(Geometry g, Vector2 corner, Color top, Color bottom)
    {
        if (slot == null) return;
        // The outermost pixels are clear, but filtering would reach for the neighbour's beyond them.
        var min = new Vector2(corner.X - (margin - 1) / scale, corner.Y - (height - margin - 1) / scale);
        var max = min + new Vector2(width - 2, height - 2) / scale;
        var page = new Vector2(slot.Page.Texture.Width, slot.Page.Texture.Height);
        for (var plane = 0; plane < planes; plane++)
        {
            var low = new Vector2(slot.Area.X + 1, page.Y - slot.Area.Y - (plane + 1) * height + 1) / page;
            var uv = new Rect(low.X, low.Y, (width - 2) / page.X, (height - 2) / page.Y);
            var tinted = plane == planes - 1;
            var first = g.VertexCount;
            g.AddQuad(min, max, uv, (tinted ? top : Color.White.WithAlpha(top.A)).ToRgba32());
            if (tinted && bottom != top) g.Vertices[first].Color = g.Vertices[first + 3].Color = bottom.ToRgba32();
        }
    }

    public void Free()
    {
        slot?.Free();
        slot = null;
    }

    /// <summary>
    /// Pixels to paint for each unit of an object. Its size on the screen counts in coarse steps from that of the interface, since objects swell
    /// and cameras zoom all the time.
    /// </summary>
    public static float ScaleFor(SceneObject item, Camera? camera)
    {
        var plain = Screen.Height / ReferenceHeight;
        if (camera == null) return plain;
        var place = item.Transform;
        var unit = camera.WorldToScreen(place.PointToWorld(Vector3.UnitY)) - camera.WorldToScreen(place.Position);
        var steps = MathF.Ceiling(MathF.Log(new Vector2(unit.X, unit.Y).Length() / plain, Step) - 0.25f);
        return plain * MathF.Pow(Step, Math.Clamp(steps, -6, 4));
    }

    /// <summary>The uppermost camera that shows an object.</summary>
    public static Camera? CameraOf(SceneObject item)
    {
        for (var i = Camera.All.Count - 1; i >= 0; i--)
            if (Camera.All[i].Shows(item)) return Camera.All[i];
        return null;
    }

    private bool MayRefresh()
    {
        if (refreshed.Frame != Clock.Frame) refreshed = (Clock.Frame, 0);
        if (refreshed.Pixels >= RefreshedPixels) return false;
        refreshed.Pixels += width * height * planes;
        return true;
    }
}
