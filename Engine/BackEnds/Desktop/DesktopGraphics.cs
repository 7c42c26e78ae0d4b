using System.Numerics;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Engine;

/// <summary>Draws through OpenGL. Every batch is appended to one of a few vertex buffers that take turns, so that none is written while it is read.</summary>
internal sealed unsafe partial class DesktopGraphics : IGraphicsBackEnd, IDisposable
{
    private const int BufferCount = 4, BufferVertices = 1 << 17, BufferIndices = 3 << 16;
    private const int UniformFloat = 0, UniformVector2 = 1, UniformVector4 = 3, UniformInt = 4;
    private const int ColorBufferBit = 0x4000, ReadFramebuffer = 0x8CA8, DrawFramebuffer = 0x8CA9;

    private readonly record struct StoredTexture(int Width, int Height, PixelFormat Format, TextureUse Use);
    private readonly record struct Target(uint Texture, int Width, int Height);
    private readonly record struct VertexBuffer(uint Array, uint Vertices, uint Indices);

    private readonly Dictionary<int, StoredTexture> textures = [];
    private readonly Dictionary<int, Target> targets = [];
    private readonly List<DesktopShader> shaders = [];
    private readonly VertexBuffer[] buffers = new VertexBuffer[BufferCount];
    private readonly uint white = Rlgl.GetTextureIdDefault();
    private int buffer, vertexCount, indexCount;
    private byte[] staging = [];

    // What Begin has set up.
    private RectInt drawable;
    private Vector2 origin;
    private Matrix4x4 view;
    private int viewNumber;
    private uint activeProgram;
    private BlendMode? activeBlend;

    internal DesktopGraphics()
    {
        for (var i = 0; i < BufferCount; i++)
        {
            var array = Rlgl.LoadVertexArray();
            Rlgl.EnableVertexArray(array);
            var vertices = Rlgl.LoadVertexBuffer(null, BufferVertices * sizeof(Vertex), true);
            var indices = Rlgl.LoadVertexBufferElement(null, BufferIndices * sizeof(ushort), true);
            for (uint attribute = 0; attribute < 4; attribute++) Rlgl.EnableVertexAttribute(attribute);
            buffers[i] = new VertexBuffer(array, vertices, indices);
        }
        Rlgl.DisableVertexArray();
        Rlgl.DisableBackfaceCulling();
        Rlgl.DisableDepthTest();
        Rlgl.EnableScissorTest();
        ClearWindow();
    }

    public int CreateTexture(int w, int h, PixelFormat f, TextureUse use)
    {
        var mipmaps = use.HasFlag(TextureUse.Mipmaps);
        var id = Rlgl.LoadTexture(null, mipmaps ? 1 : w, mipmaps ? 1 : h, StoredFormat(f), 1);
        SetSampling(id, use.HasFlag(TextureUse.Repeat) ? Rlgl.TEXTURE_WRAP_REPEAT : Rlgl.TEXTURE_WRAP_CLAMP);
        if (mipmaps)
        {
            // The filter before the size, or a driver makes room for one level and later moves it to the others.
            Rlgl.TextureParameters(id, Rlgl.TEXTURE_MIN_FILTER, Rlgl.TEXTURE_FILTER_MIP_LINEAR);
            Rlgl.EnableTexture(id);
            for (var level = 0; level < Mipmaps.Levels(w, h); level++) OpenGL.MakeLevel(level, Mipmaps.Side(w, level), Mipmaps.Side(h, level));
        }
        textures[(int)id] = new StoredTexture(w, h, f, use);
        return (int)id;
    }

    public void Upload(int texture, int level, RectInt area, ReadOnlySpan<byte> pixels)
    {
        var stored = textures[texture];
        // The graphics side counts rows from the bottom, and alpha alone is kept as white of that alpha.
        var alpha = stored.Format == PixelFormat.Alpha8;
        var row = area.Width * BytesOf(stored.Format);
        var storedRow = alpha ? row * 2 : row;
        if (staging.Length < storedRow * area.Height) staging = new byte[storedRow * area.Height];
        for (var y = 0; y < area.Height; y++)
        {
            var from = pixels.Slice(y * row, row);
            var to = staging.AsSpan((area.Height - 1 - y) * storedRow, storedRow);
            if (alpha) for (var x = 0; x < row; x++) to[x * 2] = to[x * 2 + 1] = from[x];
            else from.CopyTo(to);
        }
        area = area with { Y = Mipmaps.Side(stored.Height, level) - area.MaxY };
        Rlgl.EnableTexture((uint)texture);
        fixed (byte* data = staging)
        {
            if (level > 0) OpenGL.FillLevel(level, area, data);
            else Rlgl.UpdateTexture((uint)texture, area.X, area.Y, area.Width, area.Height, StoredFormat(stored.Format), data);
        }
    }

    public void DeleteTexture(int texture)
    {
        if (textures.Remove(texture)) Rlgl.UnloadTexture((uint)texture);
    }

    public int CreateTarget(int w, int h)
    {
        var texture = Rlgl.LoadTexture(null, w, h, Raylib_cs.PixelFormat.UncompressedR8G8B8A8, 1);
        SetSampling(texture, Rlgl.TEXTURE_WRAP_CLAMP);
        var id = Rlgl.LoadFramebuffer();
        Rlgl.FramebufferAttach(id, texture, FramebufferAttachType.ColorChannel0, FramebufferAttachTextureType.Texture2D, 0);
        targets[(int)id] = new Target(texture, w, h);
        Begin((int)id, new RectInt(0, 0, w, h), default(Color), Matrix4x4.Identity);  // memory comes with whatever was in it
        return (int)id;
    }

    public void DeleteTarget(int target)
    {
        if (!targets.Remove(target, out var stored)) return;
        Rlgl.UnloadFramebuffer((uint)target);
        Rlgl.UnloadTexture(stored.Texture);
    }

    public int TextureOf(int target) => (int)targets[target].Texture;

    public void CopyTarget(int from, RectInt area, int to)
    {
        var (x, y) = from == 0 ? (area.X + Screen.Picture.X, area.Y + Screen.Picture.Y) : (area.X, area.Y);
        Rlgl.DisableScissorTest();
        Rlgl.BindFramebuffer(ReadFramebuffer, (uint)from);
        Rlgl.BindFramebuffer(DrawFramebuffer, (uint)to);
        BlitFramebuffer(x, y, x + area.Width, y + area.Height, 0, 0, area.Width, area.Height, ColorBufferBit);
        Rlgl.EnableScissorTest();
    }

    public void ReadBack(int target, RectInt area, Span<byte> rgba)
    {
        int width, height, x = area.X, y = area.Y;
        byte* pixels;
        if (target == 0)
        {
            (x, y) = (x + Screen.Picture.X, y + Screen.Picture.Y);
            (width, height) = (Rlgl.GetFramebufferWidth(), Rlgl.GetFramebufferHeight());
            Rlgl.DisableFramebuffer();
            pixels = Rlgl.ReadScreenPixels(width, height);
        }
        else
        {
            (var texture, width, height) = targets[target];
            pixels = (byte*)Rlgl.ReadTexturePixels(texture, width, height, Raylib_cs.PixelFormat.UncompressedR8G8B8A8);
        }
        rgba.Clear();
        var (left, right) = (Math.Max(x, 0), Math.Min(x + area.Width, width));
        for (var row = 0; row < area.Height && left < right; row++)
        {
            var fromBottom = y + area.Height - 1 - row;
            if (fromBottom < 0 || fromBottom >= height) continue;
            var line = target == 0 ? height - 1 - fromBottom : fromBottom;  // the screen comes top row first
            new ReadOnlySpan<byte>(pixels + (line * width + left) * 4, (right - left) * 4).CopyTo(rgba[((row * area.Width + left - x) * 4)..]);
        }
        Raylib.MemFree(pixels);
    }

    public int CreateShader(ShaderPass pass)
    {
        shaders.Add(new DesktopShader(pass));
        return shaders.Count;
    }

    public void Begin(int target, RectInt viewport, Color? clear, in Matrix4x4 view)
    {
        RectInt whole;
        if (target == 0)
        {
            Rlgl.DisableFramebuffer();
            whole = Screen.Picture;
        }
        else
        {
            Rlgl.EnableFramebuffer((uint)target);
            whole = new RectInt(0, 0, targets[target].Width, targets[target].Height);
        }
        origin = new Vector2(whole.X, whole.Y);
        Rlgl.Viewport(whole.X + viewport.X, whole.Y + viewport.Y, viewport.Width, viewport.Height);
        drawable = Overlap(whole, Moved(viewport));
        Scissor(null);
        if (clear is { } c)
        {
            Rlgl.ClearColor(Byte(c.R * c.A), Byte(c.G * c.A), Byte(c.B * c.A), Byte(c.A));
            Rlgl.ClearScreenBuffers();
        }
        this.view = Matrix4x4.Transpose(view);
        viewNumber++;
    }

    public void Scissor(RectInt? area)
    {
        var inside = area is { } a ? Overlap(drawable, Moved(a)) : drawable;
        Rlgl.Scissor(inside.X, inside.Y, inside.Width, inside.Height);
    }

    public void Draw(ReadOnlySpan<Vertex> vertices, ReadOnlySpan<ushort> indices, in MaterialState material)
    {
        var program = material.Shader == 0 ? null : shaders[material.Shader - 1].Program(material.Mask != 0);
        if (program is null) return;
        if (activeBlend != material.Blend) SetBlend(material.Blend);
        if (vertexCount + vertices.Length > BufferVertices || indexCount + indices.Length > BufferIndices) NextBuffer();
        var (array, vertexBuffer, indexBuffer) = buffers[buffer];
        Rlgl.EnableVertexArray(array);
        fixed (Vertex* data = vertices) Rlgl.UpdateVertexBuffer(vertexBuffer, data, vertices.Length * sizeof(Vertex), vertexCount * sizeof(Vertex));
        fixed (ushort* data = indices) Rlgl.UpdateVertexBufferElements(indexBuffer, data, indices.Length * sizeof(ushort), indexCount * sizeof(ushort));
        var first = vertexCount * sizeof(Vertex);
        Rlgl.SetVertexAttribute(0, 3, Rlgl.FLOAT, false, sizeof(Vertex), first);
        Rlgl.SetVertexAttribute(1, 4, Rlgl.UNSIGNED_BYTE, true, sizeof(Vertex), first + 12);
        Rlgl.SetVertexAttribute(2, 2, Rlgl.FLOAT, false, sizeof(Vertex), first + 16);
        Rlgl.SetVertexAttribute(3, 2, Rlgl.FLOAT, false, sizeof(Vertex), first + 24);

        if (activeProgram != program.Id) Rlgl.EnableShader(activeProgram = program.Id);
        if (program.ViewNumber != viewNumber)
        {
            program.ViewNumber = viewNumber;
            Rlgl.SetUniformMatrix(program.View, view);
            SetNumber(program.Time, Clock.Time);
        }
        Bind(0, material.Texture);
        if (program.MainTextureSize >= 0)
        {
            var size = SizeOf(material.Texture);
            Rlgl.SetUniform(program.MainTextureSize, &size, UniformVector2, 1);
        }
        var slot = 1;
        foreach (var (location, property) in program.Properties)
        {
            if (property.Kind == ShaderValue.Texture)
            {
                Bind(slot, material.Properties?.Texture(property.Id) is { Gone: false } texture ? texture.GraphicsId : 0);
                SetSlot(location, slot++);
                continue;
            }
            var value = material.Properties?.Vector(property.Id) ?? property.Default;
            Rlgl.SetUniform(location, &value, property.Kind == ShaderValue.Number ? UniformFloat : UniformVector4, 1);
        }
        if (material.Mask != 0)
        {
            var area = Moved(material.MaskArea);
            var place = new Vector4(area.X, area.Y, area.Width, area.Height);
            Rlgl.SetUniform(program.MaskArea, &place, UniformVector4, 1);
            Bind(slot, material.Mask);
            SetSlot(program.Mask, slot);
        }
        Rlgl.DrawVertexArrayElements(indexCount, indices.Length, null);
        vertexCount += vertices.Length;
        indexCount += indices.Length;
    }

    public void Present()
    {
        Raylib.SwapScreenBuffer();
        NextBuffer();
        ClearWindow();
    }

    public void Dispose()
    {
        foreach (var (array, vertices, indices) in buffers)
        {
            Rlgl.UnloadVertexArray(array);
            Rlgl.UnloadVertexBuffer(vertices);
            Rlgl.UnloadVertexBuffer(indices);
        }
    }

    /// <summary>The bars beside the picture get their colour together with everything else.</summary>
    private static void ClearWindow()
    {
        Rlgl.DisableFramebuffer();
        Rlgl.DisableScissorTest();
        var frame = Screen.FrameColor;
        Rlgl.ClearColor(Byte(frame.R), Byte(frame.G), Byte(frame.B), 255);
        Rlgl.ClearScreenBuffers();
        Rlgl.EnableScissorTest();
    }

    private void NextBuffer()
    {
        buffer = (buffer + 1) % BufferCount;
        vertexCount = indexCount = 0;
    }

    private void Bind(int slot, int texture)
    {
        Rlgl.ActiveTextureSlot(slot);
        Rlgl.EnableTexture(texture == 0 ? white : (uint)texture);
    }

    private Vector2 SizeOf(int texture)
    {
        if (textures.TryGetValue(texture, out var stored)) return new Vector2(stored.Width, stored.Height);
        foreach (var target in targets.Values)
            if (target.Texture == texture) return new Vector2(target.Width, target.Height);
        return Vector2.One;
    }

    private void SetBlend(BlendMode blend)
    {
        activeBlend = blend;
        // Source and destination factors of the colour, then of alpha. All colours are premultiplied.
        var (from, to, fromAlpha, toAlpha) = blend switch
        {
            BlendMode.Additive => (Rlgl.ONE, Rlgl.ONE, Rlgl.ZERO, Rlgl.ONE),
            BlendMode.Multiply => (Rlgl.DST_COLOR, Rlgl.ONE_MINUS_SRC_ALPHA, Rlgl.ZERO, Rlgl.ONE),
            BlendMode.Screen => (Rlgl.ONE, Rlgl.ONE_MINUS_SRC_COLOR, Rlgl.ZERO, Rlgl.ONE),
            BlendMode.Replace => (Rlgl.ONE, Rlgl.ZERO, Rlgl.ONE, Rlgl.ZERO),
            _ => (Rlgl.ONE, Rlgl.ONE_MINUS_SRC_ALPHA, Rlgl.ONE, Rlgl.ONE_MINUS_SRC_ALPHA),
        };
        Rlgl.SetBlendFactorsSeparate(from, to, fromAlpha, toAlpha, Rlgl.FUNC_ADD, Rlgl.FUNC_ADD);
        Rlgl.SetBlendMode(Raylib_cs.BlendMode.CustomSeparate);
        activeProgram = 0;  // the library ends a batch of its own here, and with it the program in use
    }

    private RectInt Moved(RectInt area) => area with { X = area.X + (int)origin.X, Y = area.Y + (int)origin.Y };

    private static RectInt Overlap(RectInt a, RectInt b)
    {
        var (x, y) = (Math.Max(a.X, b.X), Math.Max(a.Y, b.Y));
        return new RectInt(x, y, Math.Max(0, Math.Min(a.MaxX, b.MaxX) - x), Math.Max(0, Math.Min(a.MaxY, b.MaxY) - y));
    }

    private static void SetSampling(uint texture, int beyond)
    {
        Rlgl.TextureParameters(texture, Rlgl.TEXTURE_MIN_FILTER, Rlgl.TEXTURE_FILTER_LINEAR);
        Rlgl.TextureParameters(texture, Rlgl.TEXTURE_MAG_FILTER, Rlgl.TEXTURE_FILTER_LINEAR);
        Rlgl.TextureParameters(texture, Rlgl.TEXTURE_WRAP_S, beyond);
        Rlgl.TextureParameters(texture, Rlgl.TEXTURE_WRAP_T, beyond);
    }

    private static void SetNumber(int location, float value)
    {
        if (location >= 0) Rlgl.SetUniform(location, &value, UniformFloat, 1);
    }

    private static void SetSlot(int location, int slot) => Rlgl.SetUniform(location, &slot, UniformInt, 1);

    private static byte Byte(float value) => (byte)MathF.Round(Math.Clamp(value, 0, 1) * 255);

    private static int BytesOf(PixelFormat f) => f switch { PixelFormat.Rgba32 => 4, PixelFormat.Rgb24 => 3, _ => 1 };

    private static Raylib_cs.PixelFormat StoredFormat(PixelFormat f) => f switch
    {
        PixelFormat.Rgba32 => Raylib_cs.PixelFormat.UncompressedR8G8B8A8,
        PixelFormat.Rgb24 => Raylib_cs.PixelFormat.UncompressedR8G8B8,
        _ => Raylib_cs.PixelFormat.UncompressedGrayAlpha,
    };

    // The package declares it without its parameters.
    [LibraryImport("raylib", EntryPoint = "rlBlitFramebuffer")]
    private static partial void BlitFramebuffer(int fromX, int fromY, int fromMaxX, int fromMaxY, int toX, int toY, int toMaxX, int toMaxY, int buffers);
}
