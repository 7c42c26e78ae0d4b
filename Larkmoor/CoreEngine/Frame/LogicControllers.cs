namespace Larkmoor.Frame;

/// <summary>
/// Base of the game's controllers. Each keeps its single instance in a static slot that <c>Instance</c> fills on first use and that
/// <see cref="InternalDispose"/> empties.
/// </summary>
public abstract class BaseLogicController : IDisposable
{
    protected BaseLogicController() => LogicControllersList.Add(this);

    public virtual void Dispose()
    {
        LogicControllersList.Remove(this);
        InternalDispose();
        GC.SuppressFinalize(this);
    }

    protected abstract void InternalDispose();
}

/// <summary>All living controllers; they end together when the game loads anew.</summary>
public static class LogicControllersList
{
    private static readonly List<IDisposable> instances = [];

    public static void Add(IDisposable instance)
    {
        if (!instances.Contains(instance)) instances.Add(instance);
    }

    public static void Remove(IDisposable instance) => instances.Remove(instance);

    public static void DisposeAll()
    {
        while (instances.Count > 0) instances[0].Dispose();
        InstancesManager.UnloadResources();
    }
}
