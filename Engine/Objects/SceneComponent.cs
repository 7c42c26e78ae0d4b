namespace Engine;

/// <summary>
/// Behaviour on a scene object. The hooks are named so that game classes stay free to call their own events and methods OnStart,
/// OnUpdate and the like.
/// </summary>
public abstract class SceneComponent : EngineObject
{
    private bool enabled = true;

    public SceneObject SceneObject { get; private set; } = null!;
    public Transform Transform => SceneObject.Transform;

    internal HookSet Hooks { get; private set; } = null!;
    internal bool Created, Running, Started;

    /// <summary>Its last hooks are being run, or have been: nothing brings it back.</summary>
    internal bool Ending;
    internal int RoutineCount;

    public bool Enabled
    {
        get => enabled;
        set
        {
            if (enabled == value) return;
            enabled = value;
            if (Gone) return;
            if (SceneObject.ActiveInScene)
            {
                if (value) Life.Enable(this);
                else Life.Disable(this);
            }
            if (Created) EnabledChanged();
        }
    }

    internal bool ActiveAndEnabled => Running && !Gone;

    protected virtual void WhenCreated() { }
    protected virtual void WhenEnabled() { }
    protected virtual void WhenStarted() { }
    protected virtual void WhenDisabled() { }
    protected virtual void WhenDestroyed() { }
    protected virtual void EachFixedStep() { }
    protected virtual void EachFrame() { }
    protected virtual void EachFrameLate() { }

    /// <summary>On a camera's object: runs after that camera has drawn.</summary>
    protected virtual void AfterRender(Camera camera) { }

    /// <summary>On a camera's object: a full-screen pass over what it drew.</summary>
    protected virtual void ProcessPicture(RenderTarget from, RenderTarget to) { }

    /// <summary>The object's renderer entered a first camera's view or left the last one's.</summary>
    protected virtual void SeenByCameras(bool visible) { }

    /// <summary>On a copy, once its authored members are there: the engine's own components take over what else they hold.</summary>
    private protected virtual void TakeStateOf(SceneComponent original) { }
    internal void TakeState(SceneComponent original) => TakeStateOf(original);

    /// <summary>The flag changed, also while the object is inactive: controls show at once that they are off.</summary>
    private protected virtual void EnabledChanged() { }

    /// <summary>The engine's own animators advance here, after the routines and before the tweens.</summary>
    private protected virtual void EachAnimationStep() { }

    /// <summary>Running or not has changed, before the hook that says so: here the engine's own components enter its lists.</summary>
    private protected virtual void Switched(bool on) { }

    internal void Switch(bool on)
    {
        Running = on;
        Switched(on);
    }

    /// <summary>Starts a routine; its first stretch runs inside this call.</summary>
    public Routine StartRoutine(IEnumerator<Wait> steps) => Routines.Start(this, steps);
    public void StopRoutines() => Routines.StopAll(this);

    /// <summary>Calls a method after a time on the game's clock, untouched by anything that happens to tweens. Keyed by the method.</summary>
    public void CallLater(Action method, float seconds) => Routines.CallLater(this, method, seconds);

    /// <summary>The same again and again, which leaves no garbage.</summary>
    public void CallEvery(Action method, float seconds) => Routines.CallLater(this, method, seconds, again: true);
    public bool IsCallPending(Action method) => Routines.IsCallPending(this, method);
    public void CancelCall(Action method) => Routines.CancelCall(this, method);

    internal static SceneComponent Create(Type type, SceneObject owner)
    {
        if (!typeof(SceneComponent).IsAssignableFrom(type) || type.IsAbstract) throw new ArgumentException($"{type.Name} is no component.");
        var component = (SceneComponent)Activator.CreateInstance(type, nonPublic: true)!;
        component.SceneObject = owner;
        component.Hooks = HookSet.Of(type);
        return component;
    }

    internal void Call(Hook hook)
    {
        try
        {
            switch (hook)
            {
                case Hook.Created: WhenCreated(); break;
                case Hook.Enabled: WhenEnabled(); break;
                case Hook.Started: WhenStarted(); break;
                case Hook.Disabled: WhenDisabled(); break;
                case Hook.Destroyed: WhenDestroyed(); break;
                case Hook.FixedStep: EachFixedStep(); break;
                case Hook.Frame: EachFrame(); break;
                case Hook.FrameLate: EachFrameLate(); break;
                case Hook.Animation: EachAnimationStep(); break;
            }
        }
        catch (Exception e)
        {
            Log.Exception(e);
        }
    }

    internal void CallAfterRender(Camera camera)
    {
        try { AfterRender(camera); }
        catch (Exception e) { Log.Exception(e); }
    }

    internal void CallProcessPicture(RenderTarget from, RenderTarget to)
    {
        try { ProcessPicture(from, to); }
        catch (Exception e) { Log.Exception(e); }
    }

    internal void CallSeenByCameras(bool visible)
    {
        try { SeenByCameras(visible); }
        catch (Exception e) { Log.Exception(e); }
    }

    private protected override void End()
    {
        Life.Finish([this]);
        SceneObject.Forget(this);
        Vanish();
    }

    internal void Vanish()
    {
        if (Gone) return;
        Gone = true;
        if (Running) Switch(false);
        Released();
    }
}
