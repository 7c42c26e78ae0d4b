/*
 * Turns the engine's textures, render targets, shaders and triangle batches into OpenGL calls on
 * the window's context. Begin opens a pass by choosing target, viewport, clip and view; each Draw
 * after it appends to the current vertex buffer and issues one draw call; Present shows the frame,
 * takes the next buffer and clears the window. Texture and target handles are OpenGL's own names,
 * shader handles are list positions counted from 1. A 0 means the window, the white pixel or no
 * shader. Rectangles arrive relative to the target's picture and are shifted by origin into
 * framebuffer pixels.
 */
using System.Numerics;
using Silk.NET.OpenGL;
using Layout = Silk.NET.OpenGL.PixelFormat;

namespace Engine;

/// <summary>Draws through OpenGL. Every batch is appended to one of a few vertex buffers that take turns, so that none is written while it is read.</summary>
internal sealed unsafe class DesktopGraphics : IGraphicsBackEnd
{
    /// <summary>
    /// Room for 131072 vertices and 196608 indices, which is 65536 triangles, in each buffer. A
    /// single batch has to fit into an empty one, since Draw does not split it.
    /// </summary>
    private const int BufferCount = 4, BufferVertices = 1 << 17, BufferIndices = 3 << 16;

    private readonly record struct StoredTexture(int Width, int Height, PixelFormat Format);
    private readonly record struct Target(uint Texture, int Width, int Height);
    private readonly record struct VertexBuffer(uint Array, uint Vertices, uint Indices);

    private readonly DesktopWindow window;
    private readonly GL gl;
    private readonly Dictionary<int, StoredTexture> textures = [];
    /// <summary>
    /// Keyed by framebuffer name. The window is target 0 and is not in here, so WholeOf treats it
    /// apart.
    /// </summary>
    private readonly Dictionary<int, Target> targets = [];
    private readonly List<DesktopShader> shaders = [];
    private readonly VertexBuffer[] buffers = new VertexBuffer[BufferCount];
    private readonly uint white;
    /// <summary>
    /// Which buffer is being filled, and how much of it is taken; the next batch goes in at these
    /// counts.
    /// </summary>
    private int buffer, vertexCount, indexCount;
    /// <summary>
    /// Shared by Upload and ReadBack. It grows but does not shrink, so bytes past the current area
    /// are left over from earlier calls.
    /// </summary>
    private byte[] staging = [];

    // What Begin has set up.
    private RectInt drawable;
    /// <summary>
    /// The corner of the current target's picture in framebuffer pixels: zero for a texture target,
    /// the corner of Screen.Picture for the window.
    /// </summary>
    private Vector2 origin;
    private Matrix4x4 view;
    /// <summary>
    /// Raised by each Begin. A program whose own number differs still holds an older view; as those
    /// start at 0, the first Begin makes them all out of date.
    /// </summary>
    private int viewNumber;
    private uint activeProgram;
    /// <summary>
    /// Null until the first Draw, so that the first batch sets the blending whatever its mode.
    /// </summary>
    private BlendMode? activeBlend;

    internal DesktopGraphics(DesktopWindow window)
    {
        (this.window, gl) = (window, window.Gl);
        // Rows are packed without gaps. An Rgb24 row of 3 pixels has 9 bytes, where OpenGL's usual
        // alignment of 4 would step 12 and slant the picture.
        gl.PixelStore(PixelStoreParameter.UnpackAlignment, 1);
        gl.Enable(EnableCap.Blend);
        for (var i = 0; i < BufferCount; i++) buffers[i] = CreateBuffer();
        // CreateBuffer leaves the last one made bound, while filling starts with the first.
        UseBuffer();
        white = (uint)CreateTexture(1, 1, PixelFormat.Rgba32, TextureUse.Plain);
        Upload((int)white, 0, new RectInt(0, 0, 1, 1), [255, 255, 255, 255]);
        // Also switches the scissor test on, which Begin and Scissor rely on.
        ClearWindow();
    }

    public int CreateTexture(int w, int h, PixelFormat f, TextureUse use)
    {
        var id = gl.GenTexture();
        gl.BindTexture(TextureTarget.Texture2D, id);
        // The filter before the size, or a driver makes room for one level and later moves it to the others.
        var mipmaps = use.HasFlag(TextureUse.Mipmaps);
        var beyond = use.HasFlag(TextureUse.Repeat) ? TextureWrapMode.Repeat : TextureWrapMode.ClampToEdge;
        Set(TextureParameterName.TextureMinFilter, (int)(mipmaps ? TextureMinFilter.LinearMipmapLinear : TextureMinFilter.Linear));
        Set(TextureParameterName.TextureMagFilter, (int)TextureMagFilter.Linear);
        Set(TextureParameterName.TextureWrapS, (int)beyond);
        Set(TextureParameterName.TextureWrapT, (int)beyond);
        if (f == PixelFormat.Alpha8)
        {
            // Alpha alone is white of that alpha, and colours are premultiplied.
            foreach (var part in (ReadOnlySpan<TextureParameterName>)[TextureParameterName.TextureSwizzleR, TextureParameterName.TextureSwizzleG, TextureParameterName.TextureSwizzleB, TextureParameterName.TextureSwizzleA])
                Set(part, (int)GLEnum.Red);
        }
        var (stored, layout) = f switch
        {
            PixelFormat.Rgba32 => (InternalFormat.Rgba8, Layout.Rgba),
            PixelFormat.Rgb24 => (InternalFormat.Rgb8, Layout.Rgb),
            _ => (InternalFormat.R8, Layout.Red),
        };
        // A mipmap filter needs the whole chain of levels to exist, or the texture is incomplete
        // and samples as black. Only room is made here; the pixels are undefined until Upload.
        for (var level = 0; level < (mipmaps ? Mipmaps.Levels(w, h) : 1); level++)
            gl.TexImage2D(TextureTarget.Texture2D, level, stored, (uint)Mipmaps.Side(w, level), (uint)Mipmaps.Side(h, level), 0, layout, PixelType.UnsignedByte, null);
        textures[(int)id] = new StoredTexture(w, h, f);
        return (int)id;

        void Set(TextureParameterName name, int value) => gl.TexParameter(TextureTarget.Texture2D, name, value);
    }

    public void Upload(int texture, int level, RectInt area, ReadOnlySpan<byte> pixels)
    {
        // An unknown texture throws here. The stored format decides the bytes per pixel, so the
        // pixels must come in the format that the texture was made with.
        var stored = textures[texture];
        var (bytes, layout) = stored.Format switch { PixelFormat.Rgba32 => (4, Layout.Rgba), PixelFormat.Rgb24 => (3, Layout.Rgb), _ => (1, Layout.Red) };
        var row = area.Width * bytes;
        if (staging.Length < row * area.Height) staging = new byte[row * area.Height];
        // The graphics side counts rows from the bottom.
        for (var y = 0; y < area.Height; y++) pixels.Slice(y * row, row).CopyTo(staging.AsSpan((area.Height - 1 - y) * row));
        gl.BindTexture(TextureTarget.Texture2D, (uint)texture);
        // The area counts from the top of the level, OpenGL from the bottom. In a level 64 high,
        // an area with Y 10 and height 4 ends at 14 and so starts at row 50; its first row was
        // staged last and lands in row 53.
        fixed (byte* data = staging)
            gl.TexSubImage2D(TextureTarget.Texture2D, level, area.X, Mipmaps.Side(stored.Height, level) - area.MaxY, (uint)area.Width, (uint)area.Height, layout, PixelType.UnsignedByte, data);
    }

    /// <summary>
    /// Unknown names, 0 and those already deleted are ignored, so deleting twice does no harm.
    /// </summary>
    public void DeleteTexture(int texture)
    {
        if (textures.Remove(texture)) gl.DeleteTexture((uint)texture);
    }

    public int CreateTarget(int w, int h)
    {
        var texture = (uint)CreateTexture(w, h, PixelFormat.Rgba32, TextureUse.Plain);
        var id = gl.GenFramebuffer();
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, id);
        gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0, TextureTarget.Texture2D, texture, 0);
        // Has to be stored before Begin, which looks up the target's size.
        targets[(int)id] = new Target(texture, w, h);
        // The colour is typed because a bare default would be null, which means no clearing. The
        // new target stays bound with an identity view, so a pass that was under way needs its own
        // Begin again.
        Begin((int)id, new RectInt(0, 0, w, h), default(Color), Matrix4x4.Identity);  // memory comes with whatever was in it
        return (int)id;
    }

    /// <summary>
    /// Takes the target's texture with it, so a handle from TextureOf ends here too.
    /// </summary>
    public void DeleteTarget(int target)
    {
        if (!targets.Remove(target, out var stored)) return;
        gl.DeleteFramebuffer((uint)target);
        DeleteTexture((int)stored.Texture);
    }

    public int TextureOf(int target) => (int)targets[target].Texture;

    /// <summary>
    /// Copies without scaling into the lower left corner of the other target. It leaves both
    /// framebuffer bindings changed, so Begin must come before further drawing.
    /// </summary>
    public void CopyTarget(int from, RectInt area, int to)
    {
        var (x, y) = from == 0 ? (area.X + Screen.Picture.X, area.Y + Screen.Picture.Y) : (area.X, area.Y);
        // The scissor test also cuts what a blit writes, and the rectangle left from the last pass
        // has nothing to do with this copy.
        gl.Disable(EnableCap.ScissorTest);
        gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, (uint)from);
        gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, (uint)to);
        gl.BlitFramebuffer(x, y, x + area.Width, y + area.Height, 0, 0, area.Width, area.Height, ClearBufferMask.ColorBufferBit, BlitFramebufferFilter.Nearest);
        gl.Enable(EnableCap.ScissorTest);
    }

    /// <summary>
    /// Fills rgba with area.Width times area.Height pixels, top row first. Whatever of the area
    /// lies outside the target stays zero.
    /// </summary>
    public void ReadBack(int target, RectInt area, Span<byte> rgba)
    {
        rgba.Clear();
        var whole = WholeOf(target);
        // The area is relative to the picture, so the picture's own offset is left out here and
        // added again for ReadPixels.
        var inside = Overlap(whole with { X = 0, Y = 0 }, area);
        if (inside.Width == 0 || inside.Height == 0) return;
        var row = inside.Width * 4;
        if (staging.Length < row * inside.Height) staging = new byte[row * inside.Height];
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, (uint)target);
        fixed (byte* data = staging)
            gl.ReadPixels(whole.X + inside.X, whole.Y + inside.Y, (uint)inside.Width, (uint)inside.Height, Layout.Rgba, PixelType.UnsignedByte, data);
        for (var y = 0; y < inside.Height; y++)
        {
            var line = staging.AsSpan(y * row, row);
            if (target == 0) for (var alpha = 3; alpha < row; alpha += 4) line[alpha] = 255;  // nothing lies behind the screen
            // Rows arrive bottom first and are turned over. With an area of X -1, Y 0, width 5 and
            // height 4, the first row read goes to pixel (4 - 1) * 5 + 1 = 16, the second place in
            // the last line.
            line.CopyTo(rgba[(((area.MaxY - 1 - inside.Y - y) * area.Width + inside.X - area.X) * 4)..]);
        }
    }

    /// <summary>
    /// The handle is the position plus one, which keeps 0 free for no shader. Compiling waits until
    /// a Draw asks for the program.
    /// </summary>
    public int CreateShader(ShaderPass pass)
    {
        shaders.Add(new DesktopShader(gl, pass));
        return shaders.Count;
    }

    public void Begin(int target, RectInt viewport, Color? clear, in Matrix4x4 view)
    {
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, (uint)target);
        var whole = WholeOf(target);
        origin = new Vector2(whole.X, whole.Y);
        gl.Viewport(whole.X + viewport.X, whole.Y + viewport.Y, (uint)viewport.Width, (uint)viewport.Height);
        // Moved uses origin, so origin has to be set first.
        drawable = Overlap(whole, Moved(viewport));
        // Must come before the clearing, which obeys the scissor rectangle: only the viewport's
        // part of the target is cleared, not the bars or what an older clip left.
        Scissor(null);
        // Premultiplies the colour: (1, 0.5, 0) with alpha 0.5 clears to (0.5, 0.25, 0, 0.5).
        if (clear is { } c) Clear(new Vector4(c.R, c.G, c.B, 1) * c.A);
        this.view = view;
        viewNumber++;
    }

    /// <summary>
    /// Null opens the clip to the whole drawable part again. An area can narrow that part but not
    /// reach beyond it, and one wholly outside gives an empty rectangle that lets nothing through.
    /// </summary>
    public void Scissor(RectInt? area)
    {
        var inside = area is { } a ? Overlap(drawable, Moved(a)) : drawable;
        gl.Scissor(inside.X, inside.Y, (uint)inside.Width, (uint)inside.Height);
    }

    public void Draw(ReadOnlySpan<Vertex> vertices, ReadOnlySpan<ushort> indices, in MaterialState material)
    {
        var program = material.Shader == 0 ? null : shaders[material.Shader - 1].Program(material.Mask != 0);
        // No shader, or one that failed to compile: the batch is dropped before anything is
        // written or bound.
        if (program is null) return;
        if (activeBlend != material.Blend) SetBlend(material.Blend);
        if (vertexCount + vertices.Length > BufferVertices || indexCount + indices.Length > BufferIndices) NextBuffer();
        fixed (Vertex* data = vertices) gl.BufferSubData(BufferTargetARB.ArrayBuffer, vertexCount * sizeof(Vertex), (nuint)(vertices.Length * sizeof(Vertex)), data);
        fixed (ushort* data = indices) gl.BufferSubData(BufferTargetARB.ElementArrayBuffer, indexCount * sizeof(ushort), (nuint)(indices.Length * sizeof(ushort)), data);

        if (activeProgram != program.Id) gl.UseProgram(activeProgram = program.Id);
        // Uniforms belong to a program and go to the one in use, hence after UseProgram. Each
        // program gets view and time once per Begin, at its first batch, and keeps them for the
        // rest of the pass.
        if (program.ViewNumber != viewNumber)
        {
            program.ViewNumber = viewNumber;
            gl.UniformMatrix4(program.View, 1, false, in view.M11);
            if (program.Time >= 0) gl.Uniform1(program.Time, Clock.Time);
        }
        // The sampler _MainTex is not set by this class and keeps its initial 0, so the main
        // texture has to be in slot 0.
        Bind(0, material.Texture);
        if (program.MainTextureSize >= 0)
        {
            var size = textures.TryGetValue(material.Texture, out var stored) ? new Vector2(stored.Width, stored.Height) : Vector2.One;
            gl.Uniform2(program.MainTextureSize, size.X, size.Y);
        }
        // Texture properties take the slots from 1 on and a mask the one after them: with two such
        // textures the mask is in slot 3.
        var slot = 1;
        foreach (var (location, property) in program.Properties)
        {
            if (property.Kind == ShaderValue.Texture)
            {
                // A texture that is unset or gone becomes 0, which Bind turns into white.
                Bind(slot, material.Properties?.Texture(property.Id) is { Gone: false } texture ? texture.GraphicsId : 0);
                gl.Uniform1(location, slot++);
                continue;
            }
            var value = material.Properties?.Vector(property.Id) ?? property.Default;
            if (property.Kind == ShaderValue.Number) gl.Uniform1(location, value.X);
            else gl.Uniform4(location, value.X, value.Y, value.Z, value.W);
        }
        if (material.Mask != 0)
        {
            // The shader compares this with gl_FragCoord, which counts from the framebuffer's
            // corner and not the picture's.
            var area = Moved(material.MaskArea);
            gl.Uniform4(program.MaskArea, (float)area.X, area.Y, area.Width, area.Height);
            Bind(slot, material.Mask);
            gl.Uniform1(program.Mask, slot);
        }
        // Indices count from the batch's own first vertex, and the base vertex shifts them: with
        // 100 vertices already stored, index 2 reads vertex 102. The counts may therefore grow
        // only after this call.
        gl.DrawElementsBaseVertex(PrimitiveType.Triangles, (uint)indices.Length, DrawElementsType.UnsignedShort, (void*)(indexCount * sizeof(ushort)), vertexCount);
        vertexCount += vertices.Length;
        indexCount += indices.Length;
    }

    public void Present()
    {
        window.Present();
        NextBuffer();
        ClearWindow();
    }

    /// <summary>Clears the whole window, which also gives the bars beside the picture their colour.</summary>
    private void ClearWindow()
    {
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, 0);
        gl.Disable(EnableCap.ScissorTest);
        var frame = Screen.FrameColor;
        Clear(new Vector4(frame.R, frame.G, frame.B, 1));
        gl.Enable(EnableCap.ScissorTest);
    }

    private void Clear(Vector4 color)
    {
        gl.ClearColor(color.X, color.Y, color.Z, color.W);
        gl.Clear(ClearBufferMask.ColorBufferBit);
    }

    private VertexBuffer CreateBuffer()
    {
        var made = new VertexBuffer(gl.GenVertexArray(), gl.GenBuffer(), gl.GenBuffer());
        // The vertex array remembers the index buffer and the attributes set below, so it must be
        // bound first. It does not remember the ArrayBuffer binding.
        gl.BindVertexArray(made.Array);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, made.Vertices);
        gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, made.Indices);
        gl.BufferData(BufferTargetARB.ArrayBuffer, (nuint)(BufferVertices * sizeof(Vertex)), null, BufferUsageARB.StreamDraw);
        gl.BufferData(BufferTargetARB.ElementArrayBuffer, BufferIndices * sizeof(ushort), null, BufferUsageARB.StreamDraw);
        // Offsets are bytes within Vertex: three floats of position, four colour bytes scaled to
        // 0..1, then two pairs of floats. They must match the struct's layout and the locations in
        // DesktopShader's vertex text.
        Tell(0, 3, VertexAttribPointerType.Float, 0);
        Tell(1, 4, VertexAttribPointerType.UnsignedByte, 12);
        Tell(2, 2, VertexAttribPointerType.Float, 16);
        Tell(3, 2, VertexAttribPointerType.Float, 24);
        return made;

        void Tell(uint attribute, int parts, VertexAttribPointerType type, int from)
        {
            gl.EnableVertexAttribArray(attribute);
            gl.VertexAttribPointer(attribute, parts, type, type == VertexAttribPointerType.UnsignedByte, (uint)sizeof(Vertex), (void*)from);
        }
    }

    /// <summary>
    /// Called after each frame, and within one when a batch no longer fits. A buffer is written
    /// from its start again only after the others have had their turn.
    /// </summary>
    private void NextBuffer()
    {
        buffer = (buffer + 1) % BufferCount;
        vertexCount = indexCount = 0;
        UseBuffer();
    }

    private void UseBuffer()
    {
        gl.BindVertexArray(buffers[buffer].Array);
        // BufferSubData writes to this binding, which does not come with the vertex array; the
        // index buffer does.
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, buffers[buffer].Vertices);
    }

    private void Bind(int slot, int texture)
    {
        gl.ActiveTexture(TextureUnit.Texture0 + slot);
        gl.BindTexture(TextureTarget.Texture2D, texture == 0 ? white : (uint)texture);
    }

    /// <summary>
    /// Additive, Multiply and Screen leave the target's alpha as it was. For Multiply, a source of
    /// 0.25 with alpha 0.5 over 0.8 gives 0.25 * 0.8 + 0.8 * 0.5 = 0.6.
    /// </summary>
    private void SetBlend(BlendMode blend)
    {
        activeBlend = blend;
        // Source and destination factors of the colour, then of alpha. All colours are premultiplied.
        var (from, to, fromAlpha, toAlpha) = blend switch
        {
            BlendMode.Additive => (BlendingFactor.One, BlendingFactor.One, BlendingFactor.Zero, BlendingFactor.One),
            BlendMode.Multiply => (BlendingFactor.DstColor, BlendingFactor.OneMinusSrcAlpha, BlendingFactor.Zero, BlendingFactor.One),
            BlendMode.Screen => (BlendingFactor.One, BlendingFactor.OneMinusSrcColor, BlendingFactor.Zero, BlendingFactor.One),
            BlendMode.Replace => (BlendingFactor.One, BlendingFactor.Zero, BlendingFactor.One, BlendingFactor.Zero),
            _ => (BlendingFactor.One, BlendingFactor.OneMinusSrcAlpha, BlendingFactor.One, BlendingFactor.OneMinusSrcAlpha),
        };
        gl.BlendFuncSeparate(from, to, fromAlpha, toAlpha);
    }

    /// <summary>Where a target's picture lies in its pixels.</summary>
    private RectInt WholeOf(int target) => target == 0 ? Screen.Picture : new RectInt(0, 0, targets[target].Width, targets[target].Height);

    private RectInt Moved(RectInt area) => area with { X = area.X + (int)origin.X, Y = area.Y + (int)origin.Y };

    /// <summary>
    /// Rectangles that do not meet give size 0 and not a negative one, which OpenGL would refuse:
    /// 0..10 and 20..30 give X 20 and width max(0, 10 - 20) = 0.
    /// </summary>
    private static RectInt Overlap(RectInt a, RectInt b)
    {
        var (x, y) = (Math.Max(a.X, b.X), Math.Max(a.Y, b.Y));
        return new RectInt(x, y, Math.Max(0, Math.Min(a.MaxX, b.MaxX) - x), Math.Max(0, Math.Min(a.MaxY, b.MaxY) - y));
    }
}
