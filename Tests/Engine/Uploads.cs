/*
 * Takes the place of a graphics device in tests: it is itself the list of uploaded areas, in the
 * order of the calls, while drawing does nothing.
 */
namespace Engine.Tests;

/// <summary>A graphics side that notes what is uploaded.</summary>
internal sealed class Uploads : List<RectInt>, IGraphicsBackEnd
{
    /// <summary>
    /// Shared by textures, targets and shaders, so no two of them get the same id; the first is 1.
    /// </summary>
    private int lastId;

    public void Upload(int texture, int level, RectInt area, ReadOnlySpan<byte> pixels)
    {
        // Four bytes a pixel without padding: 2 x 3 pixels must bring 24.
        Assert.Equal(area.Width * area.Height * 4, pixels.Length);
        Add(area);
    }

    public int CreateTexture(int w, int h, PixelFormat f, TextureUse use) => ++lastId;
    public void DeleteTexture(int texture) { }
    public int CreateTarget(int w, int h) => ++lastId;
    public void DeleteTarget(int target) { }
    public int TextureOf(int target) => target;
    public void CopyTarget(int from, RectInt area, int to) { }
    public void ReadBack(int target, RectInt area, Span<byte> rgba) { }
    public int CreateShader(ShaderPass pass) => ++lastId;
    public void Begin(int target, RectInt viewport, Color? clear, in Matrix4x4 view) { }
    public void Scissor(RectInt? area) { }
    public void Draw(ReadOnlySpan<Vertex> vertices, ReadOnlySpan<ushort> indices, in MaterialState material) { }
    public void Present() { }
}
