using System.Numerics;

namespace Engine;

/// <summary>Measures trees of widgets.</summary>
public static class WidgetMath
{
    /// <summary>The box around all widgets of a tree, in the space of an object. Panels in it that clip count as their clip area.</summary>
    public static Bounds Relative(Transform space, SceneObject tree, bool inactive = false)
    {
        Bounds? box = null;
        Include(tree, tree, space.FromWorld, inactive, ref box);
        return box ?? default;
    }

    /// <summary>The box around all widgets of a tree, in the world.</summary>
    public static Bounds Absolute(SceneObject tree)
    {
        Bounds? box = null;
        Include(tree, tree, Matrix4x4.Identity, false, ref box);
        return box ?? default;
    }

    /// <summary>How far a rectangle must move to lie inside an area, or to cover the area where it is larger.</summary>
    public static Vector2 ConstrainRect(Vector2 min, Vector2 max, Vector2 areaMin, Vector2 areaMax)
    {
        return new Vector2(Constrain(min.X, max.X, areaMin.X, areaMax.X), Constrain(min.Y, max.Y, areaMin.Y, areaMax.Y));

        static float Constrain(float min, float max, float areaMin, float areaMax)
        {
            var (atMin, atMax) = (areaMin - min, areaMax - max);  // moves that bring the edges together
            return Math.Clamp(0, Math.Min(atMin, atMax), Math.Max(atMin, atMax));
        }
    }

    /// <summary>The upright rectangle around a transformed one.</summary>
    internal static Rect Transformed(this Rect r, in Matrix4x4 m)
    {
        var center = Vector2.Transform(r.Center, m);
        var e = r.Size / 2;
        var reach = new Vector2(MathF.Abs(m.M11) * e.X + MathF.Abs(m.M21) * e.Y, MathF.Abs(m.M12) * e.X + MathF.Abs(m.M22) * e.Y);
        return Rect.FromCorners(center - reach, center + reach);
    }

    private static void Include(SceneObject item, SceneObject tree, in Matrix4x4 toSpace, bool inactive, ref Bounds? box)
    {
        if (!inactive && !(item.Dormant ? item.Active : item.ActiveInScene)) return;
        if (item != tree && item.Get<UIPanel>() is { Clipping: not ClipMode.None } panel)
        {
            Add(panel.ClipArea, item, toSpace, ref box);
            return;
        }
        if (item.Get<UIWidget>() is { Enabled: true } widget) Add(widget.LocalRect, item, toSpace, ref box);
        for (var i = 0; i < item.Transform.ChildCount; i++) Include(item.Transform[i].SceneObject, tree, toSpace, inactive, ref box);

        static void Add(Rect rect, SceneObject item, in Matrix4x4 toSpace, ref Bounds? box)
        {
            var part = new Bounds(new Vector3(rect.Center, 0), new Vector3(rect.Size, 0)).Transform(item.Transform.ToWorld * toSpace);
            box = box?.Encapsulate(part) ?? part;
        }
    }
}
