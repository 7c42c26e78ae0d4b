using System.Numerics;

namespace Engine;

/// <summary>Measures trees of widgets.</summary>
public static class WidgetMath
{
    /// <summary>The box around all widgets of a tree, in the space of an object.</summary>
    public static Bounds Relative(Transform space, SceneObject tree, bool inactive = false) => default;

    /// <summary>The box around all widgets of a tree, in the world.</summary>
    public static Bounds Absolute(SceneObject tree) => default;

    /// <summary>How far a rectangle must move to lie inside an area, or to cover it where it is larger.</summary>
    public static Vector2 ConstrainRect(Vector2 min, Vector2 max, Vector2 areaMin, Vector2 areaMax) => default;
}
