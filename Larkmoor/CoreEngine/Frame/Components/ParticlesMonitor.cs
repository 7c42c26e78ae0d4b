/*
 * Polls the particle systems found below its object when it was created, and once none is alive
 * switches itself off, cleans up and raises OnStopped.
 */
namespace Larkmoor.Frame;

/// <summary>Waits for the particles below its object to die, and then destroys the object or stops them.</summary>
public sealed class ParticlesMonitor : MonoBehaviourEx
{
    public bool enabledOnStart;
    public bool destroyOnClear = true;

    private readonly List<ParticleSystem> systems = [];

    public event Action<ParticlesMonitor>? OnStopped;

    public void StartMonitor() => Enabled = true;
    public void StopMonitoring() => Enabled = false;

    protected override void WhenCreated()
    {
        base.WhenCreated();
        Enabled = enabledOnStart;
        this.AllBelow(systems, inactive: true);
    }

    protected override void EachFrame()
    {
        foreach (var system in systems)
            if (system.Exists && system.Alive) return;
        Enabled = false;
        // With no systems found, the object is kept even if destroyOnClear is set.
        if (destroyOnClear && systems.Count > 0) SceneObject.DestroyLater();
        else foreach (var system in systems) system.Stop();
        // Raised after Enabled is cleared, so a handler can call StartMonitor again.
        OnStopped?.Invoke(this);
    }
}
