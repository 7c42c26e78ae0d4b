using System.Numerics;

namespace Engine;

/// <summary>One thing that a camera drew, as tests see it.</summary>
/// <param name="Name">The sprite's name or the text.</param>
/// <param name="Area">Where it is on the picture, in pixels from the lower left; without what a clip area cuts off.</param>
/// <param name="Order">Rises over the whole frame: later things lie on top.</param>
public readonly record struct DrawnItem(Camera Camera, SceneObject Object, string? Name, Rect Area, int Order);

/// <summary>What was drawn in the latest frame. Without a window that is worked out only when somebody looks, as hardly any frame is looked at.</summary>
internal static class Drawing
{
    private static readonly List<DrawnItem> items = [];
    private static readonly List<(DrawList List, Matrix4x4 View, RectInt Viewport)> waiting = [];
    private static int calls;

    internal static bool Recording => BackEnd.Graphics is HeadlessGraphics;

    internal static IReadOnlyList<DrawnItem> Items
    {
        get
        {
            DrawWaiting();
            return items;
        }
    }

    internal static int Calls
    {
        get
        {
            DrawWaiting();
            return calls;
        }
    }

    internal static void BeginFrame()
    {
        foreach (var (list, _, _) in waiting) list.GiveBack();
        waiting.Clear();
        items.Clear();
        calls = 0;
    }

    /// <summary>Draws what a camera has collected.</summary>
    internal static void Draw(DrawList list, in Matrix4x4 view, RectInt viewport)
    {
        if (Recording)
        {
            waiting.Add((list, view, viewport));
            return;
        }
        list.Draw(view, viewport);
        list.GiveBack();
    }

    internal static void CountCall() => calls++;

    internal static void Record(Camera camera, SceneObject shown, string? name, Rect area) => items.Add(new DrawnItem(camera, shown, name, area, items.Count));

    private static void DrawWaiting()
    {
        foreach (var (list, view, viewport) in waiting)
        {
            list.Draw(view, viewport);
            list.GiveBack();
        }
        waiting.Clear();
    }
}
