namespace Larkmoor.UI;

/// <summary>
/// Tells what the player does to its object. Fingers come through the input manager; the mouse comes from the engine and counts only where neither
/// the interface nor a moving camera nor a lock stands in its way.
/// </summary>
public sealed class InputSink : SceneComponent, IColliderPointer
{
    /// <summary>What the input manager sends.</summary>
    public enum InputMethod
    {
        OnMouseEnterFromIM = 0, OnMouseExitFromIM = 1, OnMouseDownFromIM = 2, OnMouseUpAsButtonFromIM = 3,
        OnMouseUpFromIM = 4, OnMouseOverFromIM = 5, OnMouseDragFromIM = 6, OnMouseHoldFromIM = 7,
    }

    private const float doubleClickTimeout = 0.2f, multipleClickTimeout = 0.5f;

    public event Action<SceneObject>? OnEnter, OnExit;

    /// <summary>The object was pressed; a release over it is <see cref="OnUp"/>, and every release <see cref="OnUpOutside"/>.</summary>
    public event Action<SceneObject>? OnDown, OnUp, OnUpOutside;

    /// <summary>The right mouse button over the object. Whoever listens gets these in place of <see cref="OnOver"/>.</summary>
    public event Action<SceneObject>? OnRDown, OnRUp;

    /// <summary>Each frame while pressed: moving, or at rest.</summary>
    public event Action<SceneObject>? OnDrag, OnHold;

    /// <summary>A moving finger, or the mouse, is over the object.</summary>
    public event Action<SceneObject>? OnOver;

    /// <summary>The second press within 0.2 seconds.</summary>
    public event Action<SceneObject>? OnDouble;

    /// <summary>The third and later presses that follow quickly on each other, with their number.</summary>
    public event Action<SceneObject, int>? OnMultiple;

    /// <summary>The objects that are pressed and have not heard of a release.</summary>
    private static readonly List<InputSink> held = [];

    private bool doubleClick, pressedByMouse, wasLetGo;
    private float prevDownTime;
    private int downCount = 1;
    private Vector2 prevPos;

    /// <summary>Has the object hear of the release, also when it did not hear of the press, since a window took that.</summary>
    public void Hold()
    {
        if (!held.Contains(this)) held.Add(this);
    }

    /// <summary>
    /// Ends all presses in the scene as if the hand had let go, which has to press anew: what it holds must not hang in the air when a game is paused.
    /// </summary>
    public static void LetGo()
    {
        InstancesManager.InputManager.ResetPressedAndOveredObjects();
        while (held.Count > 0)
        {
            var sink = held[^1];
            (sink.pressedByMouse, sink.wasLetGo) = (false, true);
            sink.OnMouseUpFromIM();
        }
    }

    /// <summary>Does the same when nothing is pressed any more but objects still wait: the release came over a window, or outside the game.</summary>
    public static void LetGoUnheard()
    {
        if (held.Count > 0 && !RawInput.WentUp(MouseButton.Left) && !InstancesManager.InputManager.IsTouchActive()) LetGo();
    }

    public void CallMethod(InputMethod method)
    {
        switch (method)
        {
            case InputMethod.OnMouseEnterFromIM: OnMouseEnterFromIM(); break;
            case InputMethod.OnMouseExitFromIM: OnMouseExitFromIM(); break;
            case InputMethod.OnMouseDownFromIM: OnMouseDownFromIM(); break;
            case InputMethod.OnMouseUpAsButtonFromIM: OnMouseUpAsButtonFromIM(); break;
            case InputMethod.OnMouseUpFromIM: OnMouseUpFromIM(); break;
            case InputMethod.OnMouseOverFromIM: OnMouseOverFromIM(); break;
            case InputMethod.OnMouseDragFromIM: OnMouseDragFromIM(); break;
            case InputMethod.OnMouseHoldFromIM: OnMouseHoldFromIM(); break;
        }
    }

    public void OnMouseEnterFromIM() => Guard.Each(OnEnter, SceneObject);
    public void OnMouseExitFromIM() => Guard.Each(OnExit, SceneObject);
    public void OnMouseUpAsButtonFromIM() => Guard.Each(OnUp, SceneObject);
    public void OnMouseOverFromIM() => Guard.Each(OnOver, SceneObject);
    public void OnMouseDragFromIM() => Guard.Each(OnDrag, SceneObject);
    public void OnMouseHoldFromIM() => Guard.Each(OnHold, SceneObject);

    public void OnMouseDownFromIM()
    {
        prevPos = RawInput.MousePosition;
        Hold();
        Guard.Each(OnDown, SceneObject);
        CountPress();
    }

    public void OnMouseUpFromIM()
    {
        held.Remove(this);
        Guard.Each(OnUpOutside, SceneObject);
    }

    public void OnMouseHold()
    {
        if (MouseCondition()) OnMouseHoldFromIM();
    }

    /// <summary>Whether the mouse reaches the object.</summary>
    public bool MouseCondition() => Platformer.HasMouse && !InstancesManager.InputManager.BlockInputManager && !IsMouseTaken;

    /// <summary>Whether hovering and dragging are kept from the object. A lock does not do that.</summary>
    public bool HalfInverseMouseCondition() => Platformer.HasMouse && !InstancesManager.InputManager.BlockInputManager && IsMouseTaken;

    private static bool IsMouseTaken => InstancesManager.InputManager.IsZoomActive || InstancesManager.InputManager.IsOverUI;

    void IColliderPointer.PointerEnter()
    {
        if (MouseCondition()) OnMouseEnterFromIM();
    }

    void IColliderPointer.PointerExit()
    {
        if (MouseCondition()) OnMouseExitFromIM();
    }

    void IColliderPointer.PointerDown()
    {
        wasLetGo = false;
        pressedByMouse = MouseCondition();
        if (pressedByMouse) OnMouseDownFromIM();
    }

    // A press that a window took is not ours to end, even when that window has gone meanwhile.
    void IColliderPointer.PointerClick()
    {
        if (pressedByMouse && MouseCondition()) OnMouseUpAsButtonFromIM();
    }

    void IColliderPointer.PointerUp()
    {
        if (!pressedByMouse) return;
        pressedByMouse = false;
        if (MouseCondition()) OnMouseUpFromIM();
        else
        {
            Tweens.AfterFrames(SceneObject, 1, () =>
            {
                if (held.Contains(this) && MouseCondition()) OnMouseUpFromIM();
            });
        }
    }

    void IColliderPointer.PointerOver()
    {
        if (HalfInverseMouseCondition()) return;
        if (OnRDown is not null && RawInput.WentDown(MouseButton.Right)) Guard.Each(OnRDown, SceneObject);
        else if (OnRUp is not null && RawInput.WentUp(MouseButton.Right)) Guard.Each(OnRUp, SceneObject);
        else OnMouseOverFromIM();
    }

    void IColliderPointer.PointerDrag()
    {
        if (wasLetGo || HalfInverseMouseCondition()) return;
        if (Vector2.Distance(RawInput.MousePosition, prevPos) < 1) OnMouseHoldFromIM();
        else OnMouseDragFromIM();
    }

    protected override void WhenDestroyed()
    {
        held.Remove(this);
        OnEnter = OnExit = OnDown = OnUp = OnUpOutside = OnRDown = OnRUp = OnDrag = OnHold = OnOver = OnDouble = null;
    }

    /// <summary>Counts presses that follow quickly on each other, if anybody listens for that.</summary>
    private void CountPress()
    {
        if (OnDouble is null && OnMultiple is null) return;
        var since = Clock.Time - prevDownTime;
        doubleClick = since < doubleClickTimeout && !doubleClick;
        downCount = since < multipleClickTimeout ? downCount + 1 : 1;
        prevDownTime = Clock.Time;
        if (doubleClick) Guard.Each(OnDouble, SceneObject);
        if (downCount > 2) Guard.Each(OnMultiple, SceneObject, downCount);
    }
}
