using Larkmoor.MiniGames;
using Direction = Larkmoor.Tutorials.TutorialArrow.TypeOfDirection;

namespace Larkmoor.Tutorials;

/// <summary>What a player sees just now, and where there is room beside it: in units of the interface, from the middle of the screen.</summary>
internal sealed class FreeSpace
{
    private const float Margin = 8, Largest = 130, StepX = 24, StepY = 12;

    /// <summary>What it costs to cover a unit of something, to stand a unit away from the middle of an edge, and to take the less beautiful size.</summary>
    private const float Subject = 1000, Control = 3, Word = 2, Picture = 1, Aside = 0.1f, OtherSize = 1000;

    private static readonly Direction[] directions = [Direction.ToBottom, Direction.ToTop, Direction.ToRight, Direction.ToLeft];

    private static readonly List<Collider> shapes = [];

    private readonly List<(Rect Area, float Weight)> parts = [];
    private readonly Vector2 half;

    /// <param name="thing">What a lesson points at.</param>
    /// <param name="subject">What else it speaks of. The rest of the screen may be hidden where there is no other way.</param>
    internal FreeSpace(SceneObject? thing, IEnumerable<SceneObject?> subject)
    {
        half = HalfScreen;
        foreach (var part in subject.Prepend(thing)) Take(part, Subject);
        var front = Screens.Front;
        foreach (var window in InstancesManager.WindowsManager.VisibleViews)
            if (window is { IsRemark: false, IsVisible: true } && (front is null || window.Depth >= front.Depth)) TakeParts(window);
    }

    private static float Unit => InstancesManager.WindowsManager.UIRoot!.PixelSizeAdjustment;
    internal static Vector2 HalfScreen => new Vector2(Screen.Width, Screen.Height) / 2 * Unit;

    internal static bool IsOnScreen(Rect area) => Vector2.Max(Vector2.Abs(area.Min), Vector2.Abs(area.Max)) is var far && far.X <= HalfScreen.X && far.Y <= HalfScreen.Y;

    /// <summary>Where a thing is shown, whichever camera does it.</summary>
    internal static Rect? AreaOf(SceneObject? thing)
    {
        if (!thing.Exists || thing.GetUpwards<SceneLayer>()?.mainCamera is not { } camera) return null;
        var bounds = thing.GetUpwards<UIPanel>() is not null ? WidgetMath.Absolute(thing) : ShapeOf(thing);
        var (a, b) = (camera.WorldToScreen(bounds.Min).ToVector2() * Unit - HalfScreen, camera.WorldToScreen(bounds.Max).ToVector2() * Unit - HalfScreen);
        return Rect.FromCorners(Vector2.Min(a, b), Vector2.Max(a, b));
    }

    /// <summary>The box around a thing and whatever can be clicked for it, such as the sign above a monster.</summary>
    private static Bounds ShapeOf(SceneObject thing)
    {
        shapes.Clear();
        thing.AllBelow(shapes);
        if (shapes.Count == 0) return thing.Get<Renderer>()?.Bounds ?? new Bounds(thing.Transform.Position, default);
        var all = shapes[0].Bounds;
        foreach (var shape in shapes) all = all.Encapsulate(shape.Bounds);
        return all;
    }

    private void TakeParts(ViewController window)
    {
        List<UIWidget> widgets = [];
        window.AllBelow(widgets);
        foreach (var widget in widgets)
        {
            if (widget.FinalAlpha == 0 || widget.GetUpwards<GamePage>() is not null) continue;  // a game's rule is what its lesson says
            if (widget.Get<Button>() is not null || widget.Get<TextInput>() is not null) Take(widget.SceneObject, Control);
            else if (widget is UILabel { Text.Length: > 0 }) Take(widget.SceneObject, Word);
            else if (widget is UISprite && widget.Width < Largest && widget.Height < Largest) Take(widget.SceneObject, Picture);
        }
    }

    private void Take(SceneObject? thing, float weight)
    {
        if (thing is { Exists: true, ActiveInScene: true } && AreaOf(thing) is { } area) Take(area, weight);
    }

    private void Take(Rect area, float weight)
    {
        if (area.Overlaps(Rect.FromCorners(-half, half))) parts.Add((area, weight));
    }

    /// <summary>The direction in which an arrow hides least. Its place is taken from now on.</summary>
    /// <param name="wish">Preferred where several are as good.</param>
    /// <param name="arrow">Its length with the way that it moves, and its height.</param>
    internal Direction Beside(SceneObject thing, Direction wish, Vector2 arrow)
    {
        if (wish == Direction.Invisible || AreaOf(thing) is not { } area) return wish;
        var best = directions.Prepend(wish).MinBy(direction => Cost(ArrowArea(area, direction, arrow)));
        Take(ArrowArea(area, best, arrow), Subject);
        return best;
    }

    internal static Rect ArrowArea(Rect thing, Direction direction, Vector2 arrow)
    {
        var upright = direction is Direction.ToBottom or Direction.ToTop;
        var size = upright ? new Vector2(arrow.Y, arrow.X) : arrow;
        var away = direction switch { Direction.ToLeft => Vector2.UnitX, Direction.ToRight => -Vector2.UnitX, Direction.ToBottom => Vector2.UnitY, _ => -Vector2.UnitY };
        return Around(thing.Center + away * (thing.Size + size) / 2, size);
    }

    /// <summary>The middle of the best place for something of one of these sizes, and which; the first is the most beautiful.</summary>
    internal (Vector2 Place, int Size) Find(ReadOnlySpan<Vector2> sizes)
    {
        var (best, chosen, least) = (default(Vector2), 0, float.PositiveInfinity);
        for (var i = 0; i < sizes.Length; i++)
        {
            var reach = Vector2.Max(half - sizes[i] / 2 - new Vector2(Margin), default);
            var (columns, rows) = ((int)MathF.Ceiling(reach.X / StepX), (int)MathF.Ceiling(2 * reach.Y / StepY));
            for (var row = 0; row <= rows; row++)
                for (var column = -columns; column <= columns; column++)
                {
                    var place = new Vector2(reach.X * column / Math.Max(columns, 1), reach.Y * (1 - 2f * row / Math.Max(rows, 1)));
                    var cost = Aside * (Math.Abs(place.X) + reach.Y - Math.Abs(place.Y)) + i * OtherSize;
                    if (cost < least) cost += Cost(Around(place, sizes[i]));
                    if (cost < least) (best, chosen, least) = (place, i, cost);
                }
        }
        return (best, chosen);
    }

    private float Cost(Rect place)
    {
        var shown = place.Intersect(Rect.FromCorners(-half, half));
        var cost = (place.Width * place.Height - shown.Width * shown.Height) * Subject;
        foreach (var (area, weight) in parts)
        {
            var (width, height) = (Math.Min(area.MaxX, place.MaxX) - Math.Max(area.X, place.X), Math.Min(area.MaxY, place.MaxY) - Math.Max(area.Y, place.Y));
            if (width > 0 && height > 0) cost += width * height * weight;
        }
        return cost;
    }

    private static Rect Around(Vector2 middle, Vector2 size) => new(middle.X - size.X / 2, middle.Y - size.Y / 2, size.X, size.Y);
}
