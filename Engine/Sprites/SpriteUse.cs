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
        var before = reported;
        reported = collection;
        // Without bookkeeping by the game a dynamic collection unloads with its last user.
        if (SpriteCollection.Usage is { } usage)
        {
            if (before is not null) usage.Stopped(before, user);
            if (collection is not null) usage.Started(collection, user);
        }
        else
        {
            collection?.AddReference();
            before?.ReleaseReference(unloadNow: true);
        }
    }
}
