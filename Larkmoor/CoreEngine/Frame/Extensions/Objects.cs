namespace Larkmoor.Frame;

/// <content>Scene objects, and what the device does for them.</content>
public static partial class Extensions
{
    /// <summary>Switches off all colliders of the active tree.</summary>
    public static void DisableColliders(this SceneObject? obj) => ColliderWorker.UnActivateRecursivilityColliders(obj);
    public static void EnableColliders(this SceneObject? obj) => ColliderWorker.ActivateRecursivilityColliders(obj);

    /// <summary>Sets the flag on the object and everything below it.</summary>
    public static void SetActiveRec(this SceneObject obj, bool active)
    {
        obj.Active = active;
        for (var i = 0; i < obj.Transform.ChildCount; i++) obj.Transform[i].SceneObject.SetActiveRec(active);
    }

    /// <summary>Puts an object at its parent's place, unturned and in natural size.</summary>
    public static void Reset(this Transform transform)
    {
        (transform.LocalPosition, transform.LocalRotation, transform.LocalScale) = (Vector3.Zero, Quaternion.Identity, Vector3.One);
    }

    public static void Reset(this Transform transform, Transform parent)
    {
        transform.SetParent(parent, keepWorld: true);
        transform.Reset();
    }

    /// <summary>The screen's layer whose object is the root of this one.</summary>
    public static SceneLayer? SceneLayer(this SceneObject obj)
    {
        var root = obj.Transform;
        while (root.Parent is { } parent) root = parent;
        return root.SceneObject.Get<SceneLayer>();
    }

    /// <summary>Has the cameras of the scene layer that the object lies in show all of it.</summary>
    public static void SetSceneLayerRecursively(this SceneObject obj)
    {
        if (obj.SceneLayer() is { } layer) LayerHelper.SetLayerRecursive(obj, layer.SceneObject.Layer);
    }

    /// <summary>The box around everything that is drawn of the active tree.</summary>
    /// <param name="local">Seen from the object's place in the world.</param>
    /// <param name="ignoreNamePattern">Objects with this in their names do not count.</param>
    public static Bounds GetBounds(this SceneObject obj, bool local = false, string ignoreNamePattern = "")
    {
        using var renderers = Pooled<Renderer>.Take();
        obj.AllBelow(renderers.List);
        Bounds? all = null;
        foreach (var renderer in renderers.List)
        {
            if (ignoreNamePattern.Length > 0 && renderer.SceneObject.Name.Contains(ignoreNamePattern)) continue;
            all = all?.Encapsulate(renderer.Bounds) ?? renderer.Bounds;
        }
        if (all is not { } bounds) return default;
        return local ? bounds with { Center = bounds.Center - obj.Transform.Position } : bounds;
    }
}
