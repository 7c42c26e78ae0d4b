namespace Larkmoor.HiddenObject;

/// <summary>One set of things that a room can hide. It stays out of sight until it is chosen.</summary>
public sealed class HOGroup : MonoBehaviourEx
{
    public List<HOObject> HOObjects = [];
    public HOSilhuettesPreloader? silhuettesPreloader;

    /// <summary>The set that is played.</summary>
    public static HOGroup? CurrentActive { get; private set; }
    public bool IsActive { get; private set; }

    protected override void WhenCreated()
    {
        base.WhenCreated();
        foreach (var item in HOObjects) item.Group = this;
        SceneObject.Active = false;
    }

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        if (CurrentActive == this) CurrentActive = null;
    }

    /// <summary>Makes this the set that is played; its things are there when the call returns.</summary>
    public void Activate()
    {
        IsActive = true;
        SceneObject.Active = true;
        CurrentActive = this;
    }

    public void Destroy()
    {
        if (silhuettesPreloader.Exists) silhuettesPreloader.SceneObject.DestroyNow();
        SceneObject.DestroyNow();
    }
}

/// <summary>Keeps the silhouettes of a set's things at hand.</summary>
public sealed class HOSilhuettesPreloader : MonoBehaviourEx
{
    public static HOSilhuettesPreloader? Instance { get; private set; }

    public SpriteCollection? SpriteCollection { get; private set; }

    protected override void WhenCreated()
    {
        base.WhenCreated();
        SpriteCollection = Sprite?.Collection?.Real();
        Instance = this;
    }

    protected override void WhenDestroyed()
    {
        if (Instance == this) Instance = null;
        base.WhenDestroyed();
    }
}
