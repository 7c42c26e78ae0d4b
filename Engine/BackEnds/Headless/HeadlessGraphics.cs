/*
 * Stands in for a graphics device by handing out numbers and ignoring uploads and drawing.
 */
using System.Numerics;

namespace Engine;

/// <summary>Draws nothing: what is shown can be read from <see cref="Host.Drawn"/>, and pictures read back are transparent.</summary>
internal sealed class HeadlessGraphics : IGraphicsBackEnd
{
    /// <summary>
    /// Shared by textures, targets and shaders, so no two get the same number. It is raised before
    /// use: the first is 1, as 0 means none.
    /// </summary>
    private int lastId;

    public int CreateTexture(int w, int h, PixelFormat f, TextureUse use) => ++lastId;
    public void Upload(int texture, int level, RectInt area, ReadOnlySpan<byte> pixels) { }
    public void DeleteTexture(int texture) { }
    public int CreateTarget(int w, int h) => ++lastId;
    public void DeleteTarget(int target) { }
    /// <summary>
    /// A target's number serves as its texture's too, which cannot clash with another texture
    /// because both come from one counter.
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
