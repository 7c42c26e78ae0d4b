namespace Larkmoor.HiddenObjectUI;

/// <summary>A tool that works in one running game. The game's <see cref="HOHintManager"/> starts and ends it.</summary>
public abstract class HOHint(HOHintManager? manager) : IDisposable
{
    protected readonly SceneLayer? guiLayer = InstancesManager.SceneLayersManager.InterfaceLayer;
    protected readonly SceneLayer? sceneLayer = InstancesManager.SceneLayersManager.SceneLayer;

    /// <summary>None for a tool that a mode brings along.</summary>
    protected HOHintManager? hintManager => manager;

    /// <summary>Whether the player still sees all that another use would show.</summary>
    public virtual bool StillShows => false;

    /// <summary>Calls <paramref name="finish"/> once, when its effect is over.</summary>
    public abstract void StartHint(Action finish);

    /// <summary>The effect is over, or is cut short.</summary>
    public abstract void FinishHint();
    public abstract void Dispose();
}
