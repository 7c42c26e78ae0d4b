using System.Diagnostics;
using SkiaSharp;

namespace Engine;

/// <summary>
/// Pixels that can be shown, premultiplied with their alpha. Textures out of bundles keep no copy of them here: they come back from the bundle
/// when somebody asks.
/// </summary>
public sealed class Texture : EngineObject
{
    private const int LargestFile = 16 << 20, LargestSide = 2048;

    private readonly RenderTarget? target;
    private readonly Func<byte[]>? source;
    private TextureUse use;
    private int width, height, id;
    private byte[]? pixels;

    /// <summary>Where uploading goes on; null when the graphics side has everything.</summary>
    private (int Level, int Row)? next;

    /// <summary>The pixels of all levels, until they are uploaded.</summary>
    private Task<byte[][]>? fetching;
    private bool unloaded;

    public Texture(int width, int height, PixelFormat format) : this(width, height, format, TextureUse.Plain, null) { }

    /// <summary>Shows what is drawn into a target.</summary>
    internal Texture(RenderTarget target) : this(0, 0, PixelFormat.Rgba32) => this.target = target;

    private Texture(int width, int height, PixelFormat format, TextureUse use, Func<byte[]>? source) =>
        (this.width, this.height, Format, this.use, this.source) = (width, height, format, use, source);

    internal static Texture FromBundle((int Width, int Height) size, AssetFile file)
    {
        var half = Assets.HalfSizeTextures;
        var made = new Texture(half ? size.Width / 2 : size.Width, half ? size.Height / 2 : size.Height, PixelFormat.Rgba32, TextureUse.Mipmaps,
            () => PackedPixels.Unpack(file.Read(), half)) { next = (0, 0) };
        made.Fetch();
        return made;
    }

    internal static Texture FromPicture(byte[] file)
    {
        var made = new Texture(0, 0, PixelFormat.Rgba32, TextureUse.Mipmaps, null);
        return made.LoadPicture(file) ? made : throw new InvalidDataException("it is no picture");
    }

    // A texture that nobody refers to any more gives its memory back, too.
    ~Texture()
    {
        if (id != 0) MainThread.Post(DeleteStored);
    }

    public int Width => target?.Width ?? width;
    public int Height => target?.Height ?? height;
    public PixelFormat Format { get; private set; }

    /// <summary>Goes on beyond its edges from the beginning, instead of with its last pixels.</summary>
    public bool Repeats
    {
        get => use.HasFlag(TextureUse.Repeat);
        set
        {
            if (value == Repeats) return;
            use ^= TextureUse.Repeat;
            if (id == 0) return;
            DeleteStored();
            (next, fetching) = ((0, 0), null);
            Fetch();
        }
    }

    /// <summary>The memory it takes on the graphics side; 0 while it is given back.</summary>
    public long Bytes => unloaded ? 0 : (long)Width * Height * BytesPerPixel * (use.HasFlag(TextureUse.Mipmaps) ? 4 : 3) / 3;

    /// <summary>The pixels, top row first; after a change call <see cref="Apply"/>.</summary>
    public Span<byte> Raw => pixels ??= source?.Invoke() ?? new byte[width * height * BytesPerPixel];

    /// <summary>Whether nothing of it is on its way: it can be shown without a wait, or was given back meanwhile.</summary>
    internal bool IsReady => Gone || unloaded || next is null || BackEnd.Graphics is HeadlessGraphics;

    /// <summary>The texture's number at the graphics back end; uploads what is new.</summary>
    internal int GraphicsId
    {
        get
        {
            if (target is not null) return BackEnd.Graphics.TextureOf(target.GraphicsId);
            if (id == 0) id = BackEnd.Graphics.CreateTexture(width, height, Format, use);
            unloaded = false;
            while (!IsReady) UploadRows();
            return id;
        }
    }

    private int BytesPerPixel => Format switch { PixelFormat.Rgba32 => 4, PixelFormat.Rgb24 => 3, _ => 1 };

    /// <summary>A pixel's colour, counted from the lower left corner.</summary>
    public Color GetPixel(int x, int y)
    {
        var at = Raw.Slice(PlaceOf(x, y), BytesPerPixel);
        return Format switch
        {
            PixelFormat.Alpha8 => Color.White.WithAlpha(at[0] / 255f),
            PixelFormat.Rgb24 => new Color(at[0] / 255f, at[1] / 255f, at[2] / 255f),
            _ => at[3] == 0 ? Color.Clear : new Color(at[0] / (float)at[3], at[1] / (float)at[3], at[2] / (float)at[3], at[3] / 255f),
        };
    }

    public void SetPixel(int x, int y, Color c)
    {
        var at = Raw.Slice(PlaceOf(x, y), BytesPerPixel);
        if (Format == PixelFormat.Alpha8) at[0] = ToByte(c.A);
        else
        {
            var alpha = Format == PixelFormat.Rgba32 ? c.A : 1;
            (at[0], at[1], at[2]) = (ToByte(c.R * alpha), ToByte(c.G * alpha), ToByte(c.B * alpha));
            if (Format == PixelFormat.Rgba32) at[3] = ToByte(c.A);
        }

        static byte ToByte(float value) => (byte)MathF.Round(Math.Clamp(value, 0, 1) * 255);
    }

    /// <summary>Shows the changed pixels.</summary>
    public void Apply()
    {
        if (pixels is not null) (next, fetching) = ((0, 0), null);
    }

    /// <summary>Takes a PNG, JPEG or WebP file and its size; false, and nothing has changed, when it is none or too large.</summary>
    /// <param name="largestSide">Pixels; nothing larger is decoded.</param>
    public bool LoadPicture(ReadOnlySpan<byte> file, int largestSide = LargestSide)
    {
        if (file.Length is 0 or > LargestFile) return false;
        try
        {
            using var data = SKData.CreateCopy(file);
            using var codec = SKCodec.Create(data);
            if (codec is null || Math.Max(codec.Info.Width, codec.Info.Height) > Math.Min(largestSide, LargestSide)) return false;
            var info = new SKImageInfo(codec.Info.Width, codec.Info.Height, SKColorType.Rgba8888, SKAlphaType.Premul);
            using var bitmap = new SKBitmap(info);
            if (codec.GetPixels(info, bitmap.GetPixels()) != SKCodecResult.Success) return false;
            DeleteStored();
            (width, height) = (info.Width, info.Height);
            pixels = new byte[width * height * BytesPerPixel];
            Take(bitmap.GetPixelSpan(), width, height, 0, 0);
            Apply();
            return true;
        }
        catch (Exception e) when (e is ArgumentException or InvalidOperationException) { return false; }
    }

    public byte[] ToPng() => Encode(SKEncodedImageFormat.Png, 100);
    public byte[] ToJpeg(int quality = 90) => Encode(SKEncodedImageFormat.Jpeg, quality);

    /// <summary>Copies a part of a target, counted from its lower left corner, into the lower left corner of this texture.</summary>
    public void ReadFrom(RenderTarget target, Rect area) => ReadBack(target.GraphicsId, area);

    /// <summary>Like <see cref="ReadFrom"/> with the picture on the screen; allowed once the cameras have drawn.</summary>
    public void ReadScreen(Rect area) => ReadBack(0, area);

    /// <summary>Replaces a part, counted from the upper left corner; rows come top row first.</summary>
    internal void Upload(RectInt area, ReadOnlySpan<byte> part) => BackEnd.Graphics.Upload(GraphicsId, 0, area, part);

    /// <summary>Begins to read the pixels in the background, unless they are there.</summary>
    internal void Fetch()
    {
        unloaded = false;
        if (source is null || fetching is not null || IsReady) return;
        fetching = Task.Run(Levels);
        TextureArrivals.Add(this);
    }

    /// <summary>Gives the memory back if the pixels can be read again.</summary>
    internal void Unload()
    {
        if (source is null) return;
        DeleteStored();
        (pixels, fetching, next, unloaded) = (null, null, (0, 0), true);
    }

    /// <summary>Uploads the next portion if it has been read; false when there is nothing to do at present.</summary>
    internal bool UploadPortion()
    {
        if (IsReady || fetching is { IsCompleted: false }) return false;
        if (id == 0) id = BackEnd.Graphics.CreateTexture(width, height, Format, use);  // a portion by itself: the memory is cleared for it
        else UploadRows();
        return true;
    }

    private byte[][] Levels()
    {
        var whole = pixels ?? source!();
        return use.HasFlag(TextureUse.Mipmaps) ? Mipmaps.Of(whole, width, height) : [whole];
    }

    private void UploadRows()
    {
        var (level, first) = next!.Value;
        var (w, h) = (Mipmaps.Side(width, level), Mipmaps.Side(height, level));
        var rows = Math.Min(h - first, PackedPixels.StripRows);
        try
        {
            var levels = (fetching ??= Task.FromResult(Levels())).GetAwaiter().GetResult();
            BackEnd.Graphics.Upload(id, level, new RectInt(0, first, w, rows), levels[level].AsSpan(first * w * BytesPerPixel, rows * w * BytesPerPixel));
            next = first + rows < h ? (level, first + rows) : level + 1 < levels.Length ? (level + 1, 0) : null;
        }
        catch (Exception e) when (e is InvalidDataException or IOException)
        {
            Log.Error($"A texture stays empty: {e.Message}.");
            next = null;
        }
        if (next is null) fetching = null;
    }

    private int PlaceOf(int x, int y) => ((height - 1 - Math.Clamp(y, 0, height - 1)) * width + Math.Clamp(x, 0, width - 1)) * BytesPerPixel;

    private void ReadBack(int from, Rect area)
    {
        var (w, h) = (Math.Min((int)area.Width, width), Math.Min((int)area.Height, height));
        if (w <= 0 || h <= 0) return;
        var read = new byte[w * h * 4];
        BackEnd.Graphics.ReadBack(from, new RectInt((int)area.X, (int)area.Y, w, h), read);
        Take(read, w, h, 0, height - h);
    }

    private void Take(ReadOnlySpan<byte> rgba, int w, int h, int left, int top)
    {
        for (var y = 0; y < h; y++)
        {
            var from = rgba.Slice(y * w * 4, w * 4);
            var to = Raw.Slice(((top + y) * width + left) * BytesPerPixel, w * BytesPerPixel);
            if (Format == PixelFormat.Rgba32) from.CopyTo(to);
            else if (Format == PixelFormat.Alpha8) for (var x = 0; x < w; x++) to[x] = from[x * 4 + 3];
            else for (var x = 0; x < w; x++) from.Slice(x * 4, 3).CopyTo(to[(x * 3)..]);
        }
    }

    private byte[] Encode(SKEncodedImageFormat format, int quality)
    {
        using var bitmap = new SKBitmap(new SKImageInfo(width, height, SKColorType.Rgba8888, Format == PixelFormat.Rgb24 ? SKAlphaType.Opaque : SKAlphaType.Premul));
        var to = bitmap.GetPixelSpan();
        var from = Raw;
        for (int i = 0, count = width * height; i < count; i++)
        {
            if (Format == PixelFormat.Rgba32) from.Slice(i * 4, 4).CopyTo(to[(i * 4)..]);
            else if (Format == PixelFormat.Alpha8) to.Slice(i * 4, 4).Fill(from[i]);
            else (to[i * 4], to[i * 4 + 1], to[i * 4 + 2], to[i * 4 + 3]) = (from[i * 3], from[i * 3 + 1], from[i * 3 + 2], 255);
        }
        using var file = bitmap.Encode(format, quality);
        return file.ToArray();
    }

    private void DeleteStored()
    {
        if (id != 0) BackEnd.Graphics.DeleteTexture(id);
        id = 0;
    }

    private protected override void Released()
    {
        DeleteStored();
        (pixels, fetching) = (null, null);
        GC.SuppressFinalize(this);
    }
}

/// <summary>Textures that are being read. They are handed to the graphics side in portions, so that no frame stalls.</summary>
internal static class TextureArrivals
{
    private static readonly TimeSpan budget = TimeSpan.FromMilliseconds(2);
    private static readonly List<Texture> arriving = [];

    internal static int Count => arriving.Count;
    internal static IEnumerable<Texture> Since(int count) => arriving.Skip(count);
    internal static void Add(Texture texture) => arriving.Add(texture);

    internal static void Upload()
    {
        if (arriving.Count == 0) return;
        var start = Stopwatch.GetTimestamp();
        foreach (var texture in arriving)
            while (texture.UploadPortion())
                if (Stopwatch.GetElapsedTime(start) > budget) return;
        arriving.RemoveAll(static t => t.IsReady);
    }
}
