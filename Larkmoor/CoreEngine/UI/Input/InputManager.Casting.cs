using System.Diagnostics.CodeAnalysis;

namespace Larkmoor.UI;

/// <content>Finds what lies under a finger.</content>
public sealed partial class InputManager
{
    private const float TouchRadius = 10;

    /// <summary>Where else a view in perspective is tried around a finger, in this order.</summary>
    private static readonly Vector2[] TouchDelta =
    [
        new(TouchRadius, 0), new(0, TouchRadius), new(-TouchRadius, 0), new(0, -TouchRadius),
        new(0.707f * TouchRadius, 0.707f * TouchRadius), new(-0.707f * TouchRadius, 0.707f * TouchRadius),
        new(-0.707f * TouchRadius, -0.707f * TouchRadius), new(0.707f * TouchRadius, -0.707f * TouchRadius),
    ];

    private Hit hit;

    public RaycastModeType RaycastMode { get; set; } = RaycastModeType.SphereCast;

    /// <summary>What the latest cast found.</summary>
    public SceneObject? HitObject { get; private set; }

    /// <summary>Whether a pointer is over the interface.</summary>
    public bool IsOverUI => !UIEvents.IgnoreAll && GetIsOverUI();

    public bool GetIsOverUI()
    {
        if (RawInput.Touches.Count == 0) return Platformer.HasMouse && GetIsOverUI(Position);
        for (var i = 0; i < RawInput.Touches.Count; i++)
            if (GetIsOverUI(PositionOf(RawInput.Touches[i]).ToVector3())) return true;
        return false;
    }

    public bool GetIsOverUI(Vector3 position)
    {
        var layers = InstancesManager.SceneLayersManager.Layers;
        for (var i = 0; i < layers.Count; i++)
        {
            if (!layers[i].Exists || !layers[i].IsUI) continue;
            for (var j = 0; j < layers[i].Cameras.Count; j++)
            {
                var camera = layers[i].Cameras[j];
                if (!camera.Exists || camera.CullingMask == 0 || !RaysCastObject(camera, position, out _)) continue;
                // What a list has scrolled out of sight covers nothing itself; but something else may lie there.
                if (hit.Collider.GetUpwards<UIPanel>() is not { } panel || panel.Shows(hit.Point) || UIEvents.ObjectAt(position.ToVector2()).Exists) return true;
            }
        }
        return false;
    }

    /// <summary>The object of the scene that a finger would touch there.</summary>
    public SceneObject? SimulateTouch(Vector2 position) => FindTarget(position, null, disabledToo: true, out _);

    /// <summary>What a camera shows under a finger.</summary>
    public bool RaysCastObject(Camera camera, Vector3 position, [NotNullWhen(true)] out SceneObject? obj)
    {
        obj = HitObject = (camera.Orthographic ? CastFlat(camera, position.ToVector2()) : CastInDepth(camera, position.ToVector2())) ? hit.SceneObject : null;
        return obj is not null;
    }

    /// <summary>Of all colliders along a ray, the object that lies nearest to a position on the screen.</summary>
    public SceneObject? ProcessRayAll(SceneObject? defaultObj, Camera camera, Ray ray, float distance, Vector2 position)
    {
        using var hits = Pooled<Hit>.Take();
        Picking.RayAll(ray, distance, Picking.DefaultLayers, hits.List);
        return HitObject = hits.List.Count == 0 ? defaultObj : findClosestObject(camera, hits.List, position);
    }

    /// <summary>The same for all colliders that a sphere meets on its way into the scene.</summary>
    public SceneObject? ProcessRayAllOrtho(SceneObject? defaultObj, Camera camera, Vector3 origin, float radius, float distance, Vector2 position)
    {
        using var hits = Pooled<Hit>.Take();
        Picking.SphereAll(new Ray(origin, Vector3.UnitZ), radius, distance, camera.CullingMask, hits.List);
        return HitObject = hits.List.Count == 0 ? defaultObj : findClosestObject(camera, hits.List, position);
    }

    public static SceneObject? findClosestObject(Camera camera, IEnumerable<Hit> hits, Vector2 position) =>
        hits.Select(h => h.SceneObject).MinBy(o => Vector2.Distance(camera.WorldToScreen(o.Transform.Position).ToVector2(), position));

    /// <summary>Moves a ball as wide as a finger into the view.</summary>
    private bool CastFlat(Camera camera, Vector2 position)
    {
        var area = camera.PixelRect;
        // A position that is not a number is outside, too.
        if (!((position.X - area.X) / area.Width is >= 0 and <= 1 && (position.Y - area.Y) / area.Height is >= 0 and <= 1)) return false;
        var depth = camera.Transform.Position.Z + camera.Far / 2;
        var radius = ViewHelper.returnUnitsFromPixelsInDepth(camera, TouchRadius * Platformer.CurRetinaScale, depth);
        var ray = camera.ScreenRay(position);
        ray = new Ray(ray.Origin - new Vector3(0, 0, radius), ray.Direction);  // so that it does not start inside of what lies nearest
        var length = radius + camera.Far - Math.Min(camera.Near, 0);
        return RaycastMode == RaycastModeType.SphereCast
            ? Picking.Sphere(ray, radius, length, camera.CullingMask, out hit)
            : Picking.Ray(ray, length, camera.CullingMask, out hit);
    }

    private bool CastInDepth(Camera camera, Vector2 position)
    {
        if (Picking.Ray(camera.ScreenRay(position), camera.Far, camera.CullingMask, out hit)) return true;
        if (RaycastMode == RaycastModeType.RayCast) return false;
        foreach (var delta in TouchDelta)
            if (Picking.Ray(camera.ScreenRay(position + delta), camera.Far, camera.CullingMask, out hit)) return true;
        return false;
    }

    /// <summary>Asks the cameras of the scene's layers, in the order in which those were registered.</summary>
    private SceneObject? FindTarget(Vector2 position, Type? filter, bool disabledToo, out Camera? through)
    {
        var layers = InstancesManager.SceneLayersManager.Layers;
        for (var i = 0; i < layers.Count; i++)
        {
            if (!layers[i].Exists || layers[i].IsUI) continue;
            for (var j = 0; j < layers[i].Cameras.Count; j++)
            {
                through = layers[i].Cameras[j];
                if (!through.Exists || through.CullingMask == 0 || !(disabledToo || through.Enabled)) continue;
                if (RaysCastObject(through, position.ToVector3(), out var found) && (filter is null || found.Components.Any(filter.IsInstanceOfType))) return found;
            }
        }
        through = null;
        return null;
    }
}
