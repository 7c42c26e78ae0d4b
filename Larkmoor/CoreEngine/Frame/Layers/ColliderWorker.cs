namespace Larkmoor.Frame;

/// <summary>Takes objects out of the pointer's reach and brings them back.</summary>
public static class ColliderWorker
{
    public static Collider? GetCollider(SceneObject? obj) => obj.Exists ? obj.Get<Collider>() : null;
    public static void ActivateCollider(SceneObject? obj) => GetCollider(obj)?.Enabled = true;
    public static void UnActivateCollider(SceneObject? obj) => GetCollider(obj)?.Enabled = false;

    /// <summary>Switches on all colliders of the active tree.</summary>
    public static void ActivateRecursivilityColliders(SceneObject? obj) => SwitchAll(obj, true);
    public static void UnActivateRecursivilityColliders(SceneObject? obj) => SwitchAll(obj, false);

    /// <summary>Switches off all colliders but one, and returns those that were on, for <see cref="EnableColliders"/>.</summary>
    public static List<Collider> DisableAllSceneColliders(Collider? except = null)
    {
        var colliders = new List<Collider>();
        Scenes.AllOf(colliders);
        return Disable(colliders, except);
    }

    public static List<Collider> DisableAllColliders(Collider? except = null) => DisableAllSceneColliders(except);

    /// <summary>The same for an object's active tree only.</summary>
    public static List<Collider> DisableAllObjectsColliders(SceneObject source, Collider? except = null)
    {
        var colliders = new List<Collider>();
        source.AllBelow(colliders);
        return Disable(colliders, except);
    }

    public static void EnableColliders(List<Collider>? colliders)
    {
        foreach (var collider in colliders ?? [])
            if (collider.Exists) collider.Enabled = true;
    }

    /// <summary>A box of the collider's size, around its offset from its object.</summary>
    public static Bounds GetBoundsFromCollider(FlatCollider collider) => new(collider.Offset.ToVector3(), collider.Bounds.Size);
    public static Bounds[]? GetBoundsFromColliders(FlatCollider[]? colliders) => colliders?.Select(GetBoundsFromCollider).ToArray();

    private static List<Collider> Disable(List<Collider> colliders, Collider? except)
    {
        colliders.RemoveAll(c => !c.Enabled || c == except);
        foreach (var collider in colliders) collider.Enabled = false;
        return colliders;
    }

    private static void SwitchAll(SceneObject? obj, bool on)
    {
        if (!obj.Exists) return;
        using var colliders = Pooled<Collider>.Take();
        obj.AllBelow(colliders.List);
        foreach (var collider in colliders.List) collider.Enabled = on;
    }
}
