using Larkmoor.HiddenObject;

namespace Larkmoor.MiniGames;

/// <summary>Lets the player drag a thing of the scene. While it is held it lies in front; a press that hardly moves is a click.</summary>
public sealed class DragAndDropController : MonoBehaviourEx
{
    private const float ThresholdPixels = 10;

    public event Action? OnStart, OnDrag, OnFinish, OnDown, OnClick;

    /// <summary>Added to its depth while it is dragged.</summary>
    public float zOffset = -10;

    /// <summary>Which axes follow the pointer.</summary>
    public bool moveX = true, moveY = true;

    /// <summary>Keeps it within <see cref="bounds"/>.</summary>
    public bool restrictMovePosition;
    public Bounds bounds;

    private Vector3 startPosition, startInputPosition, deltaPosition;
    private bool wasDownCall, isDragThresholdOver, boosted;
    private Camera? viewCamera;
    private float dragThreshold = ThresholdPixels;

    public new bool Enabled
    {
        get => base.Enabled;
        set
        {
            base.Enabled = value;
            if (!value) Forget();
        }
    }

    /// <summary>Whether a drag may begin: not once the time is up.</summary>
    private static bool MayBegin => UniversalController.Instance.Game is not MiniGame { TakesTaps: false };

    private Vector3 PointerPosition => viewCamera!.ScreenToWorld(InstancesManager.InputManager.GetMousePosition(SceneObject).ToVector3());

    protected override void WhenStarted()
    {
        dragThreshold = Platformer.CurRetinaScale * ThresholdPixels;
        viewCamera = SceneLayer?.mainCamera ?? Camera.Main;
        var sink = InputSinkSafe;
        sink.OnDown += Press;
        sink.OnDrag += Drag;
        sink.OnUpOutside += Release;
    }

    public void ResetPosition() => Transform.Position = startPosition;

    private void Press(SceneObject sender)
    {
        if (!Enabled || viewCamera is null || !MayBegin) return;
        Guard.Each(OnDown);
        startPosition = Transform.Position;
        startInputPosition = PointerPosition;
        deltaPosition = (startInputPosition - startPosition) with { Z = 0 };
        wasDownCall = true;
        InputSinkSafe.Hold();  // a drag may begin with a press that a window took
    }

    private void Drag(SceneObject sender)
    {
        if (!Enabled || viewCamera is null) return;
        if (!wasDownCall) Press(sender);
        if (!wasDownCall) return;
        if (!isDragThresholdOver)
        {
            if (Vector2.Distance(PointerPosition.ToVector2(), startInputPosition.ToVector2()) < dragThreshold) return;
            isDragThresholdOver = true;
            Boost(true);
            Guard.Each(OnStart);
            if (!isDragThresholdOver) return;
        }
        Transform.Position = DragPosition(zOffset);
        Guard.Each(OnDrag);
    }

    private Vector3 DragPosition(float depth)
    {
        var (wanted, current) = (PointerPosition - deltaPosition, Transform.Position);
        var (min, max) = restrictMovePosition ? (bounds.Min, bounds.Max) : (new Vector3(float.MinValue), new Vector3(float.MaxValue));
        return new Vector3(moveX ? Math.Clamp(wanted.X, min.X, max.X) : current.X, moveY ? Math.Clamp(wanted.Y, min.Y, max.Y) : current.Y, startPosition.Z + depth);
    }

    private void Release(SceneObject sender)
    {
        if (!Enabled || !wasDownCall) return;
        var dragged = isDragThresholdOver;
        if (dragged) Transform.Position = DragPosition(0);
        Forget();
        Guard.Each(dragged ? OnFinish : OnClick);
    }

    private void Forget()
    {
        wasDownCall = isDragThresholdOver = false;
        Boost(false);
    }

    /// <summary>Raises the frame rate while something is dragged.</summary>
    private void Boost(bool on)
    {
        if (on == boosted) return;
        boosted = on;
        if (on) InstancesManager.BatteryManager.AcquireResources();
        else InstancesManager.BatteryManager.ReleaseResources();
    }

    protected override void WhenDestroyed()
    {
        Boost(false);
        OnStart = OnDrag = OnFinish = OnDown = OnClick = null;
        base.WhenDestroyed();
    }
}
