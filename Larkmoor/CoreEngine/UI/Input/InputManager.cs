namespace Larkmoor.UI;

/// <summary>
/// Leads fingers to the objects of the scene and to the cameras that they pan and zoom, tells of every touch, and of the back key. What lies on the
/// interface is left to the interface.
/// </summary>
public sealed partial class InputManager : SceneComponent, ICoreManager
{
    /// <summary>How wide a finger is.</summary>
    public enum RaycastModeType { SphereCast = 0, RayCast = 1 }

    /// <summary>What is special about one finger.</summary>
    public sealed class TouchSettings
    {
        /// <summary>Added to where the finger is, to get where it points, in pixels.</summary>
        public Vector2 offset;

        /// <summary>The component that an object must have to be touched by this finger; none for any.</summary>
        public Type? filter;
    }

    /// <param name="startedObject">The object that was pressed; none when another finger holds it already.</param>
    public delegate void OnTouchStartedDelegate(int fingerID, Vector2 position, SceneObject? startedObject);

    /// <param name="outOfScreen">The finger left over the edge.</param>
    public delegate void OnTouchEndedDelegate(int fingerID, bool outOfScreen, Vector2 position, SceneObject? lastObject);

    private const float BoostDelay = 0.125f, ScreenEdge = 2;

    public static event Action? OnBackButtonPressed;
    public static event OnTouchStartedDelegate? OnTouchStarted;
    public static event OnTouchEndedDelegate? OnTouchEnded;

    /// <summary>The place in the list of touches of the one being handled, or -1.</summary>
    private static int CurrentProcessingTouch = -1;

    /// <summary>By finger; an entry goes when its finger does.</summary>
    public readonly Dictionary<int, TouchSettings> touchesSettings = [];

    private readonly List<CameraZoomer> zoomObjects = [];
    private readonly Dictionary<int, SceneObject> pressedObject = new(10), overedObject = new(10);
    private readonly Dictionary<int, Camera> currentTouchHitCamera = new(10);
    private Vector3? lastPosition;
    private bool blockInputManager, boosted;
    private int boostCallID = -1;

    /// <summary>Keeps drags and pinches from the cameras.</summary>
    public bool BlockMovingZoomEvents { get; set; }

    /// <summary>Objects are touched also while a camera moves.</summary>
    public bool BlockFullProcessing { get; set; }

    /// <summary>Switches everything off, the back key included. What is pressed is forgotten.</summary>
    public bool BlockInputManager
    {
        get => blockInputManager;
        set
        {
            if (value && !blockInputManager) ResetPressedAndOveredObjects();
            blockInputManager = value;
        }
    }

    /// <summary>The pointer, in pixels of the screen.</summary>
    public Vector3 Position
    {
        get
        {
            var touches = RawInput.Touches;
            if (touches.Count > 0) lastPosition = touches[Math.Clamp(CurrentProcessingTouch, 0, touches.Count - 1)].Position.ToVector3();
            else if (Platformer.HasMouse) lastPosition = RawInput.MousePosition.ToVector3();
            return lastPosition ??= new Vector3(Screen.Width / 2, Screen.Height / 2, 0);
        }
    }

    public bool IsZoomActive => IsZooming() || IsMovingDuringZoom();

    public bool Init()
    {
        RawInput.TouchesActAsMouse = false;
        return true;
    }

    public bool IsZooming()
    {
        foreach (var zoomer in zoomObjects)
            if (zoomer.IsZooming) return true;
        return false;
    }

    public bool IsMovingDuringZoom()
    {
        foreach (var zoomer in zoomObjects)
            if (zoomer.IsMoving) return true;
        return false;
    }

    public void ZoomObjectRegistration(CameraZoomer zoomer)
    {
        if (!zoomObjects.Contains(zoomer)) zoomObjects.Add(zoomer);
    }

    public bool ZoomObjectIsContains(CameraZoomer zoomer) => zoomObjects.Contains(zoomer);
    public void ZoomObjectRemove(CameraZoomer zoomer) => zoomObjects.Remove(zoomer);

    public void ResetMoveOfZoom(Vector2 position)
    {
        foreach (var zoomer in zoomObjects) zoomer.ResetMove(position);
    }

    public void ResetZoom()
    {
        foreach (var zoomer in zoomObjects) zoomer.ResetZoom();
    }

    /// <summary>Forgets what all fingers hold, without telling the objects.</summary>
    public void ResetPressedAndOveredObjects()
    {
        pressedObject.Clear();
        overedObject.Clear();
    }

    /// <param name="activeTouchCount">Fingers on the screen, the left mouse button being one more.</param>
    public bool IsTouchActive(out int activeTouchCount)
    {
        activeTouchCount = RawInput.Held(MouseButton.Left) ? 1 : 0;
        for (var i = 0; i < RawInput.Touches.Count; i++)
            if (!HasEnded(RawInput.Touches[i])) activeTouchCount++;
        return activeTouchCount > 0;
    }

    public bool IsTouchActive() => IsTouchActive(out _);
    public int GetTouchCount() => IsTouchActive(out var count) ? count : 0;

    /// <summary>A single touch began in this frame.</summary>
    public bool IsTouchDown() => RawInput.Touches is [{ Phase: TouchPhase.Began }] || RawInput.WentDown(MouseButton.Left);
    public bool IsTouchUp() => RawInput.Touches is [var only] && HasEnded(only) || RawInput.WentUp(MouseButton.Left);

    /// <summary>Where the finger is that hovers an object, or else one that pressed it, or else the mouse.</summary>
    public Vector2 GetMousePosition(SceneObject obj) => GetFingerPosition(GetObjectFingerID(obj));

    public int GetObjectFingerID(SceneObject obj)
    {
        foreach (var held in (ReadOnlySpan<Dictionary<int, SceneObject>>)[overedObject, pressedObject])
            foreach (var touch in RawInput.Touches)
                if (held.GetValueOrDefault(touch.Finger) == obj) return touch.Finger;
        return -1;
    }

    public Vector2 GetFingerPosition(int fingerID)
    {
        foreach (var touch in RawInput.Touches)
            if (touch.Finger == fingerID) return touch.Position;
        return RawInput.MousePosition;
    }

    public Vector2 GetModifiedFingerPosition(int fingerID) => GetFingerPosition(fingerID) + (touchesSettings.GetValueOrDefault(fingerID)?.offset ?? default);

    public void CheckBackButton()
    {
        if (RawInput.WentDown(KeyCode.Escape)) Guard.Each(OnBackButtonPressed);
    }

    protected override void EachFrameLate()
    {
        zoomObjects.RemoveAll(static z => !z.Exists);
        if (blockInputManager) return;
        CheckBackButton();
        currentTouchHitCamera.Clear();
        Boost();
        ProcessTouches();
        if (Platformer.HasMouse) EmulateTouches();
        UnBoost();
    }

    protected override void WhenDestroyed() => EndBoost();

    /// <summary>Raises the frame rate once a touch lasts.</summary>
    private void Boost()
    {
        if (boosted || boostCallID >= 0 || RawInput.Touches.Count == 0 && !RawInput.WentDown(MouseButton.Left)) return;
        boostCallID = Tweens.AfterSeconds(SceneObject, BoostDelay, BoostImpl).Id;
    }

    private void BoostImpl()
    {
        InstancesManager.BatteryManager.AcquireResources();
        boosted = true;
        boostCallID = -1;
    }

    private void UnBoost()
    {
        if (RawInput.Touches.Count == 0 && !RawInput.Held(MouseButton.Left)) EndBoost();
    }

    private void EndBoost()
    {
        if (boostCallID >= 0) Tweens.Cancel(boostCallID);
        boostCallID = -1;
        if (boosted) InstancesManager.BatteryManager.ReleaseResources();
        boosted = false;
    }

    private static bool HasEnded(Touch touch) => touch.Phase is TouchPhase.Ended or TouchPhase.Cancelled;
    private Vector2 PositionOf(Touch touch) => touchesSettings.Count == 0 ? touch.Position : GetModifiedFingerPosition(touch.Finger);
    private static bool IsOutOfScreen(Vector2 p) => p.X < ScreenEdge || p.Y < ScreenEdge || p.X > Screen.Width - ScreenEdge || p.Y > Screen.Height - ScreenEdge;

    private static void RaiseStarted(int finger, Vector2 position, SceneObject? started)
    {
        foreach (var handler in Delegate.EnumerateInvocationList(OnTouchStarted)) Guard.Run(() => handler(finger, position, started));
    }

    private static void RaiseEnded(int finger, Vector2 position, SceneObject? last)
    {
        foreach (var handler in Delegate.EnumerateInvocationList(OnTouchEnded)) Guard.Run(() => handler(finger, IsOutOfScreen(position), position, last));
    }
}
