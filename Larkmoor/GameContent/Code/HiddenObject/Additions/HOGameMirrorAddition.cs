namespace Larkmoor.HiddenObject;

/// <summary>Shows the room in a mirror.</summary>
public abstract class HOGameBaseMirrorAddition : HOGameAddition
{
    public override void MakeAddition()
    {
        if (InstancesManager.SceneLayersManager.SceneLayer is { } layer)
        {
            using var all = Pooled<Transform>.Take();
            Collect(layer.Transform, all.List);
            // Whatever moves carries along what lies below it, so all places are read before.
            var places = all.List.ConvertAll(static t => t.Position);
            for (var i = 0; i < places.Count; i++) Apply(all.List[i], places[i]);
        }
        Register();
    }

    /// <param name="place">Where it was before anything was mirrored.</param>
    public abstract void Apply(Transform transform, Vector3 place);

    private static void Collect(Transform transform, List<Transform> into)
    {
        if (transform.SceneObject.Get<Camera>() is null) into.Add(transform);
        for (var i = 0; i < transform.ChildCount; i++) Collect(transform[i], into);
    }
}

/// <summary>Left and right change places.</summary>
public sealed class HOGameMirrorAddition : HOGameBaseMirrorAddition
{
    public override void Apply(Transform transform, Vector3 place)
    {
        transform.Position = place with { X = -place.X };
        if (transform.SceneObject.Sprite() is { } sprite) sprite.FlipX = !sprite.FlipX;
        else if (transform.SceneObject.Get<SkeletonFigure>() is not null) transform.LocalScale *= new Vector3(-1, 1, 1);
    }
}

/// <summary>Shows the room upside down.</summary>
public sealed class HOGameVertMirrorAddition : HOGameBaseMirrorAddition
{
    public override void Apply(Transform transform, Vector3 place)
    {
        transform.Position = place with { Y = -place.Y };
        if (transform.SceneObject.Sprite() is { } sprite) sprite.FlipY = !sprite.FlipY;
        else if (transform.SceneObject.Get<SkeletonFigure>() is not null) transform.LocalScale *= new Vector3(1, -1, 1);
    }
}
