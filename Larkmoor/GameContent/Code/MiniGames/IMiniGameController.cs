namespace Larkmoor;

/// <summary>Runs one kind of mini-game.</summary>
public interface IMiniGameController
{
    MiniGameType MiniGameType { get; }

    /// <summary>What is played this time.</summary>
    MiniGameInfo? BaseInfo { get; set; }

    /// <summary>On the root of the game's scene; none outside of it.</summary>
    MonoBehaviourEx? BaseActivator { get; }

    void MountLocation(LocationModel location);

    /// <summary>True when it goes to the game's scene.</summary>
    bool LaunchScene();
}

/// <summary>Makes the controllers of mini-games.</summary>
/// <remarks>Stand-in: there are none to make.</remarks>
public static class MiniGameControllerFactory
{
    /// <summary>That of the game being played.</summary>
    public static IMiniGameController? Current { get; private set; }

    public static IMiniGameController? Create(MiniGameType type) => Current = null;
    public static void DisposeCurrent() => Current = null;
}
