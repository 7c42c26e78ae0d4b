namespace Engine;

/// <summary>A picture that cameras and copies draw into. Its texture can be shown like any other.</summary>
public sealed class RenderTarget : EngineObject
{
    private int id;

    public RenderTarget(int w, int h)
    {
        AsTexture = new Texture(this);
        Resize(w, h);
    }

    public int Width { get; private set; }
    public int Height { get; private set; }
    public Texture AsTexture { get; }

    /// <summary>The number at the graphics back end; made on first use, and again after a release.</summary>
    internal int GraphicsId => id != 0 ? id : id = BackEnd.Graphics.CreateTarget(Width, Height);

    /// <summary>Changes the size; the picture is lost unless the size is the same.</summary>
    public void Resize(int w, int h)
    {
        (w, h) = (Math.Max(w, 1), Math.Max(h, 1));
        if (w == Width && h == Height) return;
        Release();
        (Width, Height) = (w, h);
    }

    /// <summary>Says that the present picture is not needed any more.</summary>
    public void Discard() { }

    /// <summary>Gives back the memory; the target can be used again, empty.</summary>
    public void Release()
    {
        if (id != 0) BackEnd.Graphics.DeleteTarget(id);
        id = 0;
    }

    private protected override void Released() => Release();
}
