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
    internal int GraphicsId => target is null ? 0 : BackEnd.Graphics.TextureOf(target.GraphicsId);
}
