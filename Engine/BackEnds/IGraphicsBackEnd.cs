using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

public enum PixelFormat { Rgba32, Rgb24, Alpha8 }

public enum BlendMode { Premultiplied, Additive, Multiply, Screen, Replace }

/// <summary>Position in the world, straight colour, and two sets of texture coordinates with v counted from the bottom.</summary>
[StructLayout(LayoutKind.Sequential)]
public record struct Vertex(Vector3 Position, uint Color, Vector2 Uv, Vector2 Uv2);

/// <summary>What the graphics side must know to draw a batch. Textures hold premultiplied colours; the shader multiplies in the vertex colour.</summary>
public struct MaterialState
{
    public int Shader, Texture;
    public BlendMode Blend;

    /// <summary>Values of the shader's own properties; null for the plain shaders.</summary>
    public MaterialProperties? Properties;
}

/// <summary>Draws and keeps textures. Called on the main thread only.</summary>
public interface IGraphicsBackEnd
{
    int CreateTexture(int w, int h, PixelFormat f);
    void Upload(int texture, RectInt area, ReadOnlySpan<byte> pixels);
    void DeleteTexture(int texture);
    int CreateTarget(int w, int h);
    void DeleteTarget(int target);

    /// <summary>The texture that shows a target's picture.</summary>
    int TextureOf(int target);

    /// <summary>Reads pixels back; target 0 is the screen.</summary>
    void ReadBack(int target, RectInt area, Span<byte> rgba);
    int CreateShader(string vertex, string fragment);
    void Begin(int target, RectInt viewport, Color? clear, in Matrix4x4 view);
    void Scissor(RectInt? area);
    void Draw(ReadOnlySpan<Vertex> vertices, ReadOnlySpan<ushort> indices, in MaterialState material);
    void Present();
}
