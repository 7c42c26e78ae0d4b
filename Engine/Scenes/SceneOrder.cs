namespace Engine;

/// <summary>Numbers all objects of the scenes: roots in order of creation, then depth first. Counted again only after a change.</summary>
internal static class SceneOrder
{
    private static bool stale = true;

    /// <summary>Rises with every change, so that sorted lists know when to sort again.</summary>
    internal static int Version { get; private set; }

    internal static void Changed()
    {
        stale = true;
        Version++;
    }

    internal static int Of(SceneObject item)
    {
        if (stale)
        {
            stale = false;
            var next = 0;
            foreach (var scene in Scenes.All)
                for (var i = 0; i < scene.Roots.Count; i++) Number(scene.Roots[i], ref next);
        }
        return item.OrderValue;
    }

    private static void Number(SceneObject item, ref int next)
    {
        item.OrderValue = next++;
        for (var i = 0; i < item.Transform.ChildCount; i++) Number(item.Transform[i].SceneObject, ref next);
    }
}
