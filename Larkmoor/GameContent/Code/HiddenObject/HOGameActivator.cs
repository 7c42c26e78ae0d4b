namespace Larkmoor;

/// <summary>On the root of every room: starts a round in it.</summary>
public sealed class HOGameActivator : MonoBehaviourEx
{
    public SceneObject? background;

    /// <summary>Sets of things, of which one is played. A room without them has only <see cref="HOObjects"/>.</summary>
    public List<HOGroup> HOGroups = [];
    public List<HOObject> HOObjects = [];

    public HOGame? HOGame { get; set; }
}

/// <summary>One set of things that a room can hide.</summary>
public sealed class HOGroup : MonoBehaviourEx
{
    public List<HOObject> HOObjects = [];
    public HOSilhuettesPreloader? silhuettesPreloader;
}

/// <summary>Keeps the silhouettes of a set's things at hand.</summary>
public sealed class HOSilhuettesPreloader : MonoBehaviourEx
{
}
