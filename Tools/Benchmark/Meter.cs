/*
 * A graphics back end that draws nothing and keeps books instead. Creating a texture enters its
 * size under a new id and deleting removes it, so TextureBytes is what is held at the moment.
 * Uploads are counted apart from that, from one StartCounting to the next. Render targets are
 * entered as textures, and shaders take their ids from the same counter.
 */
using System.Numerics;
using Engine;

namespace Benchmark;

/// <summary>Stands in for the graphics card: draws nothing and counts what it is asked for.</summary>
internal sealed class Meter : IGraphicsBackEnd
{
    private readonly Dictionary<int, long> textures = [];
    private int lastId;

    internal int Uploads { get; private set; }
    internal long UploadedBytes { get; private set; }
    internal long TextureBytes => textures.Values.Sum();

    /// <summary>
    /// Leaves the table of textures alone, so TextureBytes stays right across countings.
    /// </summary>
    internal void StartCounting() => (Uploads, UploadedBytes) = (0, 0);

    public int CreateTexture(int w, int h, PixelFormat f, TextureUse use)
    {
        // The cast comes first so that the product is computed as a long. A 100 by 100 Rgba32
        // texture takes 40,000 bytes; with mipmaps, each level a quarter of the one before, it is
        // entered with a third more, 53,333.
        var bytes = (long)w * h * (f switch { PixelFormat.Rgba32 => 4, PixelFormat.Rgb24 => 3, _ => 1 });
        textures[++lastId] = use.HasFlag(TextureUse.Mipmaps) ? bytes * 4 / 3 : bytes;
        return lastId;
    }

    public void Upload(int texture, int level, RectInt area, ReadOnlySpan<byte> pixels)
    {
        Uploads++;
        UploadedBytes += pixels.Length;
    }

    public void DeleteTexture(int texture) => textures.Remove(texture);
    public int CreateTarget(int w, int h) => CreateTexture(w, h, PixelFormat.Rgba32, TextureUse.Plain);
    public void DeleteTarget(int target) => DeleteTexture(target);
    /// <summary>
    /// A target and its texture share one id, since CreateTarget makes nothing but a texture.
    /// </summary>
    public int TextureOf(int target) => target;
    public void CopyTarget(int from, RectInt area, int to) { }
    public void ReadBack(int target, RectInt area, Span<byte> rgba) => rgba.Clear();
    public int CreateShader(ShaderPass pass) => ++lastId;
    public void Begin(int target, RectInt viewport, Color? clear, in Matrix4x4 view) { }
    public void Scissor(RectInt? area) { }
    public void Draw(ReadOnlySpan<Vertex> vertices, ReadOnlySpan<ushort> indices, in MaterialState material) { }
    public void Present() { }
}
