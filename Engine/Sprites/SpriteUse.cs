namespace Engine;

/// <summary>Is told which collections are on show, so that atlases can go when nothing needs them.</summary>
public interface ISpriteUsage
{
    void Started(SpriteCollection collection, SceneComponent user);
    void Stopped(SpriteCollection collection, SceneComponent user);
}

/// <summary>Reports one user's collection exactly once when it starts to show it and once when it stops.</summary>
internal struct SpriteUse
{
    private SpriteCollection? reported;

    internal void Change(SpriteCollection? collection, SceneComponent user)
    {
        if (collection == reported) return;
        if (reported is { } before) SpriteCollection.Usage?.Stopped(before, user);
        reported = collection;
        if (collection is not null) SpriteCollection.Usage?.Started(collection, user);
    }
}
