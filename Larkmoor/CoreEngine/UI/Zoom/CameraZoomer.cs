namespace Larkmoor.UI;

/// <summary>
/// Lets the player pan and zoom the view of the camera that it sits on. 100 percent show what the scene shows at first, more show less of it.
/// Positions on the screen are pixels. Only one zoomer works at a time.
/// </summary>
public abstract partial class CameraZoomer : CameraSizeSaver
{
    /// <param name="current">Half the height that is seen now.</param>
    /// <param name="min">At 100 percent.</param>
    /// <param name="max">At the other end of the range.</param>
    public delegate void OnZoomDelegate(float current, float min, float max);

    /// <summary>How long the mouse is held before it drags.</summary>
    public const float MouseHoldSeconds = 0.125f;

    private static readonly List<SceneObject> ZoomHolders = [];
    private static CameraZoomer? instance;

    /// <summary>The scene's zoomer is ready; true when it shows the place where the player left it.</summary>
    public static event Action<bool>? OnZoomInitializationComplete;

    public event Action? OnZoomOutFinished;
    public event Action<Vector2>? OnStartMove, OnStopMove;

    /// <summary>The camera has moved to this place in the world.</summary>
    public event Action<Vector2>? OnMove;
    public event OnZoomDelegate? OnZoom, OnStopZoom;

    /// <summary>The key under which the view is saved.</summary>
    public string ID = "";
    public bool saveState;
    public bool disableZoom, disableMove;

    /// <summary>Only set the camera up.</summary>
    public bool destroyAfterInitialization;

    /// <summary>The ends of the range, in percent. The first is the zoom of the moment once the zoomer runs.</summary>
    public float currentZoom = 100, targetZoom = 100;

    private protected Vector2? lastMovePosition;
    private protected Vector2 lastTouchMetrics;
    private protected bool isMoveStarted;

    public static CameraZoomer? Instance => instance.Exists ? instance : null;

    /// <summary>How far a finger moves before it drags or pinches.</summary>
    public static float ZoomDistanceTreshold => 10 * Platformer.CurRetinaScale;
    public static bool CanMakeZoomOut() => Instance?.IsZoom is true;

    public bool IsZoom => currentZoom != 100;
    public bool IsZooming { get; protected set; }

    /// <summary>The camera goes to a place by itself.</summary>
    public bool IsZoomingInPoint { get; protected set; }
    public bool IsZoomingOut { get; private set; }
    public bool IsMoving { get; protected set; }
    public bool Initialized { get; private set; }

    /// <summary>Whether it answers at all.</summary>
    public bool IsEnabled { get; set; } = true;
    public bool CanMove { get; set; } = true;
    public float MinZoom { get; private set; }
    public float MaxZoom { get; private set; }

    /// <summary>A new value is in force when the setter returns.</summary>
    public float CurrentZoom
    {
        get => currentZoom;
        set
        {
            if (value == currentZoom) return;
            Zoom(value, default);
            ResetZoom();
        }
    }

    /// <summary>Switches the scene's zoomer off until everybody who did that has called <see cref="RunZoom"/> or is gone.</summary>
    public static void StopZoom(SceneObject holder)
    {
        if (Instance is not { } zoomer || ZoomHolders.Contains(holder)) return;
        ZoomHolders.Add(holder);
        zoomer.IsEnabled = false;
    }

    public static void RunZoom(SceneObject holder) => ReleaseHolders(holder);

    public virtual void Zoom(float zoomValue, Vector2 focusPoint)
    {
        if (!IsEnabled) return;
        ZoomImpl(zoomValue / 100, focusPoint);
        ApplyZoom();
        CopyCameraParameters();
    }

    /// <summary>Two fingers pinch.</summary>
    public virtual void Zoom(Vector2 pos1, Vector2 pos2)
    {
        if (!IsEnabled) return;
        ZoomImpl(pos1, pos2);
        ApplyZoom();
        CopyCameraParameters();
    }

    /// <param name="movePoint">The place in the world that comes to the middle of the view.</param>
    public virtual void ZoomInPoint(float zoomValue, Vector2 movePoint)
    {
        if (!IsEnabled) return;
        ZoomInPointImpl(zoomValue / 100, movePoint);
        ApplyZoom();
        CopyCameraParameters();
    }

    /// <summary>A finger or the mouse drags.</summary>
    /// <param name="UseSensitiveAreaRect">Only where the camera draws, unless the scene has the whole screen.</param>
    public virtual void Move(Vector2 position, bool UseSensitiveAreaRect)
    {
        if (!IsEnabled || !CanMove) return;
        MoveImpl(position, UseSensitiveAreaRect && !curIsFullScreen, ignoreTreshold: false);
        ApplyMove();
    }

    public virtual void MoveRelative(Vector2 direction)
    {
        if (!IsEnabled || !CanMove) return;
        MoveRelativeImpl(direction);
        ApplyMove();
    }

    /// <summary>The fingers that pinched have gone.</summary>
    public virtual void ResetZoom()
    {
        if (!IsZooming && !IsZoomingInPoint) return;
        IsZooming = IsZoomingInPoint = false;
        if (!IsZoom) MakePixelPerfect();
    }

    /// <summary>The finger that dragged has gone.</summary>
    public virtual void ResetMove(Vector2 pos)
    {
        lastMovePosition = null;
        lastTouchMetrics = default;
        if (!isMoveStarted && !IsMoving) return;
        RaiseStopMoveEvent(pos);
        isMoveStarted = IsMoving = false;
        if (!IsZoom) MakePixelPerfect();
    }

    public void ClampCameraPosition() => ClampCameraPosition(Transform.Position);

    public virtual void DisableWork() => IsEnabled = false;
    public virtual void EnableWork() => IsEnabled = true;

    /// <summary>After some seconds, unless <see cref="EnableWork(float)"/> is called before.</summary>
    public virtual void DisableWork(float time)
    {
        CancelCall(EnableWork);
        CallLater(DisableWork, time);
    }

    public virtual void EnableWork(float time)
    {
        CancelCall(DisableWork);
        CallLater(EnableWork, time);
    }

    // What a zoomer does in its own way.
    protected virtual void ZoomImpl(float factor, Vector2 focusPoint) { }
    protected virtual void ZoomImpl(Vector2 pos1, Vector2 pos2) { }
    protected virtual void ZoomInPointImpl(float factor, Vector2 movePoint) { }
    protected virtual void ApplyZoom() { }

    /// <summary>True when the drag begins with this call.</summary>
    protected virtual bool MoveImpl(Vector2 position, bool UseSensitiveAreaRect, bool ignoreTreshold) => false;
    protected virtual void MoveRelativeImpl(Vector2 direction) { }
    protected virtual void ApplyMove() { }

    /// <summary>Drags the view for a tool: at once, and whether or not the player may.</summary>
    public virtual void MoveFromHint(Vector2 position) { }

    /// <summary>Puts the camera there, or as near as the scene's edges allow.</summary>
    public virtual void ClampCameraPosition(Vector3 newPosition) { }
    public virtual void MoveToPoint(Vector2 point) { }
    public virtual void MoveToPoint(Vector2 point, float time) { }

    /// <summary>Goes after an object, again and again, each time for so many seconds.</summary>
    public virtual void FollowTransform(Transform? trans, float time) { }
    public virtual void CancelFollowOrMove() { }

    /// <summary>Works out anew where the camera may be.</summary>
    public virtual void UpdateMoveArea() { }

    protected override void WhenCreated()
    {
        base.WhenCreated();
        WindowsManager.OnDeviceOrientationChanged += ReInit;
    }

    protected override void WhenEnabled()
    {
        if (instance.Exists) return;
        instance = this;
        (posOrg, startZoom) = (Transform.Position, currentZoom);
        ZoomHolders.Clear();
        Init();
    }

    protected override void WhenStarted()
    {
        if (instance == this) Guard.Each(OnZoomInitializationComplete, PostInit(restoreState: true, afterReinit: false));
    }

    protected override void EachFrameLate()
    {
        if (instance != this) return;
        if (IsZoomingOut && !IsRunning(Motion.ZoomOut)) ZoomOutFinished();  // somebody has cancelled it
        KeepBoost();
        ReleaseHolders(null);
    }

    protected override void WhenDisabled()
    {
        isMoveStarted = IsMoving = IsZooming = false;  // or no object would answer any more
        lastMovePosition = null;
        Boost(false);
    }

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        Save();
        WindowsManager.OnDeviceOrientationChanged -= ReInit;
        OnZoomOutFinished = null;
        OnStartMove = OnStopMove = OnMove = null;
        OnZoom = OnStopZoom = null;
        if (instance != this) return;
        instance = null;
        OnZoomInitializationComplete = null;
    }

    private protected void MakePixelPerfect() => Transform.LocalPosition = Transform.LocalPosition.Round(z: true);

    protected void RaiseStartMoveEvent(Vector2 pos)
    {
        if (!IsZoomingInPoint) Guard.Each(OnStartMove, pos);
    }

    protected void RaiseStopMoveEvent(Vector2 pos)
    {
        if (!IsZoomingInPoint) Guard.Each(OnStopMove, pos);
    }

    protected void RaiseMoveEvent(Vector2 pos) => Guard.Each(OnMove, pos);
    protected void RaiseZoomEvent(float current, float min, float max) => Raise(OnZoom, current, min, max);
    protected void RaiseStopZoomEvent(float current, float min, float max) => Raise(OnStopZoom, current, min, max);

    private void Raise(OnZoomDelegate? handlers, float current, float min, float max)
    {
        if (IsZoomingInPoint) return;
        foreach (var handler in Delegate.EnumerateInvocationList(handlers))
        {
            try { handler(current, min, max); }
            catch (Exception e) { Log.Exception(e); }
        }
    }

    private static void ReleaseHolders(SceneObject? holder)
    {
        if (ZoomHolders.Count == 0 || Instance is not { } zoomer) return;
        for (var i = ZoomHolders.Count - 1; i >= 0; i--)
            if (!ZoomHolders[i].Exists || ZoomHolders[i] == holder) ZoomHolders.RemoveAt(i);
        if (ZoomHolders.Count == 0) zoomer.EnableWork();
    }
}
