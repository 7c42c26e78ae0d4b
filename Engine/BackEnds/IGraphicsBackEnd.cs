using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

public enum PixelFormat { Rgba32, Rgb24, Alpha8 }

[Flags]
public enum TextureUse
{
    Plain = 0,

    /// <summary>Shown smaller than it is: smaller versions are kept beside it, each uploaded as a level. For four bytes a pixel only.</summary>
    Mipmaps = 1,

    /// <summary>Goes on beyond its edges; otherwise the outermost pixels do.</summary>
    Repeat = 2,
}

public enum BlendMode { Premultiplied, Additive, Multiply, Screen, Replace }

/// <summary>Position in the world, straight colour, and two sets of texture coordinates with v counted from the bottom.</summary>
[StructLayout(LayoutKind.Sequential)]
public record struct Vertex(Vector3 Position, uint Color, Vector2 Uv, Vector2 Uv2);

/// <summary>What the graphics side must know to draw a batch. Textures hold premultiplied colours; the shader multiplies in the vertex colour.</summary>
public record struct MaterialState
{
    public int Shader, Texture;
    public BlendMode Blend;

    /// <summary>Values of the shader's own properties; what is missing has the shader's default.</summary>
    public MaterialProperties? Properties;

    /// <summary>A texture whose alpha, stretched over an area of the target, fades the picture; 0 for none.</summary>
    public int Mask;
    public RectInt MaskArea;
}

/// <summary>
/// Draws and keeps textures. Called on the main thread only. Areas of textures count from the upper left corner, areas of targets and of the
/// screen from the lower left; rows of pixels come top row first in either direction. 0 is no texture (white), the screen, no shader.
/// </summary>
public interface IGraphicsBackEnd
{
    int CreateTexture(int w, int h, PixelFormat f, TextureUse use);
    void Upload(int texture, int level, RectInt area, ReadOnlySpan<byte> pixels);
    void DeleteTexture(int texture);
    int CreateTarget(int w, int h);
    void DeleteTarget(int target);

    /// <summary>The texture that shows a target's picture.</summary>
    int TextureOf(int target);

    /// <summary>Copies a part of a target, or of the screen, into the lower left corner of another.</summary>
    void CopyTarget(int from, RectInt area, int to);
    void ReadBack(int target, RectInt area, Span<byte> rgba);

    /// <summary>Prepares one pass of a shader; 0 when its text has errors, which are logged.</summary>
    int CreateShader(ShaderPass pass);
    void Begin(int target, RectInt viewport, Color? clear, in Matrix4x4 view);
    void Scissor(RectInt? area);
    void Draw(ReadOnlySpan<Vertex> vertices, ReadOnlySpan<ushort> indices, in MaterialState material);
    void Present();
}
