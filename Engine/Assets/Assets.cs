namespace Engine;

/// <summary>Finds and loads what the content builder made.</summary>
public static class Assets
{
    public static T? Load<T>(string path) where T : EngineObject => null;
    public static AssetLoad<T> LoadAsync<T>(string path) where T : EngineObject => throw new NotImplementedException();
    public static bool Has(string path) => false;
}

public sealed class AssetLoad<T> : Operation where T : EngineObject
{
    public bool Valid => Result.Exists;
    public T? Result { get; internal set; }
}

/// <summary>An authored record: settings, lists, tables.</summary>
public class DataAsset : EngineObject;

/// <summary>Pixels that can be shown. Colours are premultiplied with alpha.</summary>
public sealed class Texture : EngineObject
{
    private readonly RenderTarget? target;
    private readonly int width, height;
    private int id;

    public Texture(int width, int height, PixelFormat format)
    {
        (this.width, this.height) = (width, height);
        Format = format;
    }

    /// <summary>Shows what is drawn into a target.</summary>
    internal Texture(RenderTarget target) : this(0, 0, PixelFormat.Rgba32) => this.target = target;

    public int Width => target?.Width ?? width;
    public int Height => target?.Height ?? height;
    public PixelFormat Format { get; }

    /// <summary>The texture's number at the graphics back end; uploads what is new.</summary>
    internal int GraphicsId
    {
        get
        {
            if (target is not null) return BackEnd.Graphics.TextureOf(target.GraphicsId);
            return id != 0 ? id : id = BackEnd.Graphics.CreateTexture(width, height, Format, TextureUse.Plain);
        }
    }

    /// <summary>Replaces a part, counted from the upper left corner; rows come top row first.</summary>
    internal void Upload(RectInt area, ReadOnlySpan<byte> pixels) => BackEnd.Graphics.Upload(GraphicsId, area, pixels);

    private protected override void Released()
    {
        if (id != 0) BackEnd.Graphics.DeleteTexture(id);
        id = 0;
    }
}
