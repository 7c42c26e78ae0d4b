namespace Engine;

/// <summary>One thing that a camera drew, as tests see it.</summary>
/// <param name="Name">The sprite's name or the text.</param>
/// <param name="Area">Where it is on the picture, in pixels from the lower left; without what a clip area cuts off.</param>
/// <param name="Order">Rises over the whole frame: later things lie on top.</param>
public readonly record struct DrawnItem(Camera Camera, SceneObject Object, string? Name, Rect Area, int Order);

/// <summary>What was drawn in the latest frame.</summary>
internal static class Drawing
{
    private static readonly List<DrawnItem> items = [];

    internal static bool Recording => BackEnd.Graphics is HeadlessGraphics;
    internal static IReadOnlyList<DrawnItem> Items => items;
    internal static int Calls { get; set; }

    internal static void BeginFrame()
    {
        items.Clear();
        Calls = 0;
    }

    internal static void Record(Camera camera, SceneObject shown, string? name, Rect area) => items.Add(new DrawnItem(camera, shown, name, area, items.Count));
}
