using System.Numerics;

namespace Engine;

/// <summary>Draws more than one thing by itself, such as all interface panels. Renderers are drawn without it.</summary>
public interface IDrawSource
{
    /// <summary>Adds what the list's camera is to show of it now, from back to front.</summary>
    void Draw(DrawList list);

    /// <summary>Is there a picture in it that replaces a camera's whole view?</summary>
    bool Covers(Camera camera, in Matrix4x4 view) => false;
}

/// <summary>
/// What one camera draws. Everything is sorted by render queue; in one queue renderers come first, farther ones before nearer ones and equal ones
/// in scene order, then what draw sources added, in the order of their calls. What looks alike becomes one draw call wherever the picture allows it,
/// so there is nothing to gain from joining or reordering before.
/// </summary>
public sealed class DrawList
{
    // A sort key: render queue, renderer or source, distance, order of adding.
    private const int QueueLimit = (1 << 14) - 1, IndexBits = 17;

    private static readonly List<IDrawSource> sources = [];
    private static readonly List<Renderer> renderers = [];
    private static readonly Comparison<Renderer> inSceneOrder =
        (a, b) => a.SceneObject == b.SceneObject ? a.InstanceId.CompareTo(b.InstanceId) : a.SceneObject.Order.CompareTo(b.SceneObject.Order);
    private static readonly Stack<DrawList> free = [];
    private static int sortedVersion = -1;

    private record struct Item(
        SceneObject Shown, string? Name, Geometry Geometry, int FirstIndex, int IndexCount, Material Material, Transform? Space, float Alpha, int Clip);

    private readonly List<RectInt> clipAreas = [];
    private readonly List<(Texture? Texture, RectInt Area)> masks = [];  // one for each clip area
    private readonly Batcher batcher = new();
    private Item[] items = new Item[64];
    private ulong[] keys = new ulong[64];
    private int count, clip = -1;
    private Vector3 forward;

    public Camera Camera { get; private set; } = null!;

    public static void AddSource(IDrawSource source) => sources.Add(source);
    public static void RemoveSource(IDrawSource source) => sources.Remove(source);

    /// <summary>Does the camera draw this object's layer?</summary>
    public bool Shows(SceneObject item) => Camera.Shows(item);

    /// <summary>Adds triangles; the geometry must stay as it is until the camera has drawn.</summary>
    /// <param name="shown">Whom the triangles belong to; <paramref name="name"/> is its sprite or text. Both are for <see cref="Host.Drawn"/>.</param>
    /// <param name="space">Whose local coordinates the geometry has; null for the world's.</param>
    /// <param name="alpha">Fades the vertices' own colours.</param>
    public void Add(int queue, SceneObject shown, string? name, Geometry geometry, Material material, Transform? space, float alpha = 1) =>
        Add(queue, 1, 0, new Item(shown, name, geometry, 0, geometry.IndexCount, material, space, alpha, clip));

    /// <summary>Shows what is added from now on only inside an area of an object's plane, until <see cref="EndClip"/> or the next area.</summary>
    /// <param name="mask">Its alpha, stretched over <paramref name="maskArea"/>, fades what is drawn.</param>
    public void BeginClip(Transform space, Rect area, Texture? mask = null, Rect maskArea = default)
    {
        clipAreas.Add(ToPixels(space, area));
        masks.Add((mask, mask is null ? default : ToPixels(space, maskArea)));
        clip = masks.Count - 1;
    }

    public void EndClip() => clip = -1;

    internal static void Enter(Renderer renderer)
    {
        if (!renderer.Listed) renderers.Add(renderer);
        renderer.Listed = true;
        sortedVersion = -1;
    }

    /// <summary>Has renderers that left taken out of the list at the next drawing: many at once cost no more than one.</summary>
    internal static void Leave() => sortedVersion = -1;

    internal static DrawList Take(Camera camera)
    {
        var list = free.TryPop(out var known) ? known : new DrawList();
        list.Camera = camera;
        list.forward = Vector3.Transform(Vector3.UnitZ, camera.Transform.Rotation);
        return list;
    }

    internal void GiveBack()
    {
        Array.Clear(items, 0, count);
        clipAreas.Clear();
        masks.Clear();
        count = 0;
        free.Push(this);
    }

    /// <summary>Takes in everything that the camera sees.</summary>
    internal void Collect(in ViewVolume view)
    {
        SortRenderers();
        for (var i = 0; i < renderers.Count; i++)
        {
            var renderer = renderers[i];
            if (!renderer.ActiveAndEnabled || !renderer.Started || !Shows(renderer.SceneObject) || !view.Sees(renderer.Bounds)) continue;
            renderer.SeenInFrame = Clock.Frame;
            renderer.Draw(this);
        }
        for (var i = 0; i < sources.Count; i++)
        {
            clip = -1;
            sources[i].Draw(this);
        }
        clip = -1;
    }

    /// <summary>Tells objects whose renderer came into a first camera's view or left the last one's.</summary>
    internal static void ReportSeen()
    {
        for (var i = 0; i < renderers.Count; i++)
        {
            var renderer = renderers[i];
            var seen = renderer.SeenInFrame == Clock.Frame;
            if (seen == renderer.Seen || renderer.Gone) continue;
            renderer.Seen = seen;
            var components = renderer.SceneObject.Components;
            for (var c = 0; c < components.Count; c++)
                if (components[c].Hooks.Has(Hook.Seen)) components[c].CallSeenByCameras(seen);
        }
    }

    internal void Add(Renderer renderer, Geometry geometry, Material[] materials, Transform? space, string? name)
    {
        var distance = Vector3.Dot(renderer.Transform.Position, forward) + 0f;  // never -0, which sorts apart from 0
        var bits = BitConverter.SingleToUInt32Bits(distance);
        var rising = (bits & 1u << 31) != 0 ? ~bits : bits | 1u << 31;
        var parts = geometry.Parts.Count;
        for (var i = parts == 0 || geometry.Parts[0].FirstIndex > 0 ? -1 : 0; i < parts; i++)
        {
            var (first, number) = i < 0 ? (0, 0) : geometry.Parts[i];
            var length = (i + 1 < parts ? geometry.Parts[i + 1].FirstIndex : geometry.IndexCount) - first;
            if (length == 0 || number >= materials.Length || !materials[number].Exists) continue;
            var material = materials[number];
            Add(material.RenderQueue, 0, ~rising, new Item(renderer.SceneObject, name, geometry, first, length, material, space, 1, -1));
        }
    }

    private void Add(int queue, ulong fromSource, uint nearness, in Item item)
    {
        if (item.IndexCount == 0 || item.Alpha <= 0) return;
        if (count == items.Length)
        {
            Array.Resize(ref items, count * 2);
            Array.Resize(ref keys, count * 2);
        }
        keys[count] = (ulong)Math.Clamp(queue, 0, QueueLimit) << (1 + 32 + IndexBits) | fromSource << (32 + IndexBits) | (ulong)nearness << IndexBits | (uint)count;
        items[count++] = item;
    }

    private static void SortRenderers()
    {
        if (sortedVersion == SceneOrder.Version) return;
        renderers.RemoveAll(static r => !(r.Listed = r.ActiveAndEnabled));
        renderers.Sort(inSceneOrder);
        sortedVersion = SceneOrder.Version;
    }

    /// <summary>Where drawing begins: what lies under a picture that replaces the whole view need not be drawn.</summary>
    private int FirstSeen(in Matrix4x4 view)
    {
        for (var i = count - 1; i > 0; i--)
        {
            ref readonly var item = ref items[keys[i] & (1 << IndexBits) - 1];
            if (item.Clip < 0 && Covers(item.Geometry, item.Material, item.Space, view)) return i;
        }
        return 0;
    }

    /// <summary>Does a sprite replace all that a view shows?</summary>
    internal static bool Covers(Geometry geometry, Material material, Transform? space, in Matrix4x4 view)
    {
        if (geometry.VertexCount != 4 || material.Shader.BlendOf(0) != BlendMode.Replace) return false;
        var toView = space is null ? view : space.ToWorld * view;
        var (a, b) = (Vector4.Transform(geometry.Vertices[0].Position, toView), Vector4.Transform(geometry.Vertices[2].Position, toView));
        return MathF.Min(a.X, b.X) <= -a.W && MathF.Min(a.Y, b.Y) <= -a.W && MathF.Max(a.X, b.X) >= a.W && MathF.Max(a.Y, b.Y) >= a.W;
    }

    /// <summary>Does anything replace a camera's whole view, so that what was drawn before is lost?</summary>
    internal static bool Covers(Camera camera, in Matrix4x4 view)
    {
        foreach (var source in sources)
            if (source.Covers(camera, view)) return true;
        return false;
    }

    /// <summary>Draws everything in as few calls as possible.</summary>
    internal void Draw(in Matrix4x4 view, RectInt viewport)
    {
        Array.Sort(keys, 0, count);
        batcher.Flat = Camera.Orthographic && MathF.Abs(forward.Z) > 0.99999f;
        Material? material = null;
        var (look, lookClip) = (-1, -1);
        for (var i = FirstSeen(view); i < count; i++)
        {
            ref readonly var item = ref items[keys[i] & (1 << IndexBits) - 1];
            if (item.Material != material || item.Clip != lookClip)
            {
                (material, lookClip) = (item.Material, item.Clip);
                look = LookOf(material, lookClip);
            }
            var tint = item.Alpha == 1 ? material.Color : material.Color.WithAlpha(material.Color.A * item.Alpha);
            var vertices = batcher.Add(look, item.Geometry, item.FirstIndex, item.IndexCount, item.Space, tint, material.MainTextureOffset);
            if (Drawing.Recording) Record(item, vertices, view, viewport);
        }
        batcher.Draw(clipAreas);
        batcher.Clear();
    }

    private int LookOf(Material material, int clip)
    {
        var state = material.State();
        if (clip >= 0 && masks[clip] is { Texture: { } mask } masked) (state.Mask, state.MaskArea) = (mask.GraphicsId, masked.Area);
        return batcher.NumberOf(new Batcher.Look(state, clip));
    }

    private void Record(in Item item, ReadOnlySpan<Vertex> vertices, in Matrix4x4 view, RectInt viewport)
    {
        var (min, max) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        foreach (ref readonly var v in vertices)
        {
            var p = ViewVolume.ToPixel(v.Position, view, viewport);
            (min, max) = (Vector2.Min(min, p), Vector2.Max(max, p));
        }
        var area = Rect.FromCorners(min, max);
        if (item.Clip >= 0) area = area.Intersect(clipAreas[item.Clip].ToRect());
        if (area is { Width: > 0, Height: > 0 }) Drawing.Record(Camera, item.Shown, item.Name, area);
    }

    private RectInt ToPixels(Transform space, Rect area)
    {
        var a = Camera.WorldToScreen(space.PointToWorld(new Vector3(area.Min, 0)));
        var b = Camera.WorldToScreen(space.PointToWorld(new Vector3(area.Max, 0)));
        return RectInt.Around(new Vector2(a.X, a.Y), new Vector2(b.X, b.Y));
    }
}
