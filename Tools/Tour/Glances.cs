/*
 * Wraps a graphics back end and holds back what is drawn to target 0, the screen, while other
 * targets are served at once. Begin, Scissor and Draw add notes as long as Noting holds. The first
 * ReadBack or CopyTarget from the screen calls Look, which replays the notes in order and lets the
 * rest of the frame through. Present ends the frame and returns to noting; a frame that nobody
 * read never reaches the card.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using Engine;

namespace Tour;

/// <summary>
/// Draws only what is looked at, since a processor that stands in for the graphics card spends nearly all of its time there. What goes onto the screen is
/// noted, drawn as soon as somebody reads the picture, and otherwise forgotten with its frame.
/// </summary>
internal sealed class Glances(IGraphicsBackEnd card) : IGraphicsBackEnd
{
    private enum Kind { Begin, Scissor, Draw }

    /// <summary>
    /// One shape for all three kinds, with only the fields of its kind filled. The ranges point
    /// into the shared vertex and index lists.
    /// </summary>
    private record struct Note(Kind Kind, RectInt? Area = null, Color? Clear = null, Matrix4x4 View = default, Range Vertices = default, Range Indices = default, MaterialState Material = default);

    private readonly List<Note> notes = [];
    private readonly List<Vertex> vertices = [];
    private readonly List<ushort> indices = [];

    /// <summary>Somebody has read the picture: the rest of the frame goes straight to the card.</summary>
    private bool looking;
    private int target;

    /// <summary>
    /// Follows the target of the latest Begin, so Scissor and Draw go the same way as the Begin
    /// before them.
    /// </summary>
    private bool Noting => target == 0 && !looking;

    public void Begin(int target, RectInt viewport, Color? clear, in Matrix4x4 view)
    {
        this.target = target;
        if (Noting) notes.Add(new Note(Kind.Begin, viewport, clear, view));
        else card.Begin(target, viewport, clear, view);
    }

    public void Scissor(RectInt? area)
    {
        if (Noting) notes.Add(new Note(Kind.Scissor, area));
        else card.Scissor(area);
    }

    public void Draw(ReadOnlySpan<Vertex> vertices, ReadOnlySpan<ushort> indices, in MaterialState material)
    {
        if (!Noting)
        {
            card.Draw(vertices, indices, material);
            return;
        }
        // The spans are valid only during the call, so their contents are copied. With 6 vertices
        // kept and 4 new ones the range is 6..10. Indices stay as they are, because the replay
        // hands over each draw's own slice of vertices.
        notes.Add(new Note(Kind.Draw, Vertices: Keep(this.vertices, vertices), Indices: Keep(this.indices, indices), Material: material));

        static Range Keep<T>(List<T> kept, ReadOnlySpan<T> some)
        {
            var first = kept.Count;
            kept.AddRange(some);
            return first..kept.Count;
        }
    }

    public void CopyTarget(int from, RectInt area, int to)
    {
        if (from == 0) Look();
        card.CopyTarget(from, area, to);
    }

    public void ReadBack(int target, RectInt area, Span<byte> rgba)
    {
        if (target == 0) Look();
        card.ReadBack(target, area, rgba);
    }

    public void Present()
    {
        if (looking) card.Present();
        Forget();
        (looking, target) = (false, 0);
    }

    private void Look()
    {
        if (looking) return;
        looking = true;
        // These spans look straight into the lists, which must not grow until the replay is over.
        var corners = CollectionsMarshal.AsSpan(vertices);
        var order = CollectionsMarshal.AsSpan(indices);
        foreach (var note in notes)
            switch (note.Kind)
            {
                case Kind.Begin: card.Begin(0, note.Area!.Value, note.Clear, note.View); break;
                case Kind.Scissor: card.Scissor(note.Area); break;
                default: card.Draw(corners[note.Vertices], order[note.Indices], note.Material); break;
            }
        Forget();
    }

    private void Forget()
    {
        notes.Clear();
        vertices.Clear();
        indices.Clear();
    }

    /// <summary>
    /// Calls that manage textures, targets and shaders are not put off, even while drawing is
    /// noted: callers need the returned numbers at once.
    /// </summary>
    public int CreateTexture(int w, int h, PixelFormat f, TextureUse use) => card.CreateTexture(w, h, f, use);
    public void Upload(int texture, int level, RectInt area, ReadOnlySpan<byte> pixels) => card.Upload(texture, level, area, pixels);
    public void DeleteTexture(int texture) => card.DeleteTexture(texture);
    public int CreateTarget(int w, int h) => card.CreateTarget(w, h);
    public void DeleteTarget(int target) => card.DeleteTarget(target);
    public int TextureOf(int target) => card.TextureOf(target);
    public int CreateShader(ShaderPass pass) => card.CreateShader(pass);
}
