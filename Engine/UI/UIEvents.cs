/*
 * Turns raw pointer and key input into calls on the components of scene objects, such as OnPress,
 * OnDrag, OnClick and OnTyped. Step drives one round: it follows the touches if there are some,
 * else the mouse, and then hands the keys to the selected object. What a pointer meets is left in
 * over and overCamera, which Follow and its helpers read, so both must be set before Follow runs.
 * A PointerTouch carries a press from step to step: Press, Drag, then Release, or Abandon under
 * IgnoreAll.
 */
using System.Numerics;

namespace Engine;

/// <summary>Leads mouse, fingers and keys to the objects of the interface.</summary>
public static class UIEvents
{
    /// <summary>A pointer that moved less than this, in units, clicks; beyond it drags.</summary>
    private const float DragDistance = 10;
    private const float DoubleClickTime = 0.35f;

    /// <summary>
    /// The order matters: FollowMouse casts the index to MouseButton.
    /// </summary>
    private static readonly PointerTouch[] mouse = [new(PointerTouch.LeftButton), new(PointerTouch.RightButton), new(PointerTouch.MiddleButton)];
    private static readonly PointerTouch keyboard = new(PointerTouch.None);
    /// <summary>
    /// The index is the finger's number. Entries stay after the finger lifts, so that the next tap
    /// can still be compared with the last click.
    /// </summary>
    private static readonly List<PointerTouch> fingers = [];
    private static readonly List<Hit> hits = [];
    private static SceneObject? hovered, selected;
    private static SceneObject? over;
    private static Camera? overCamera;

    /// <summary>Stops every event, also the release of a press in progress.</summary>
    public static bool IgnoreAll { get; set; }

    /// <summary>Anything of the interface was pressed or released.</summary>
    public static event Action<SceneObject, bool>? AnyPress;

    /// <summary>The pointer whose event is being handled.</summary>
    public static PointerTouch? Current { get; private set; }

    /// <summary>The camera through which that pointer met its object.</summary>
    public static Camera? CurrentCamera { get; private set; }

    /// <summary>What the mouse is over.</summary>
    public static SceneObject? Hovered => hovered.Exists ? hovered : null;

    /// <summary>What keys go to.</summary>
    public static SceneObject? Selected
    {
        get => selected.Exists ? selected : null;
        set
        {
            if (selected == value) return;
            var before = selected;
            selected = value;
            Send<ISelected, bool>(before, false, static (c, on) => c.OnSelect(on));
            // OnSelect(false) may itself have selected something else. The nested call has then
            // told that object, and this one must not hear that it is selected.
            if (selected == value) Send<ISelected, bool>(value, true, static (c, on) => c.OnSelect(on));
        }
    }

    /// <summary>Interface units per screen pixel.</summary>
    internal static float UnitsPerPixel => 768f / Math.Max(Screen.Height, 1);

    /// <summary>The object of the interface that a pointer at this place of the screen meets: the one drawn last.</summary>
    public static SceneObject? ObjectAt(Vector2 screen) => ObjectAt(screen, out _);

    internal static SceneObject? ObjectAt(Vector2 screen, out Camera? through)
    {
        // From the last camera down: the first with a usable hit decides, and one that meets
        // nothing lets the pointer through to the next.
        for (var i = Camera.All.Count - 1; i >= 0; i--)
        {
            var camera = Camera.All[i];
            if (camera.Target is not null || !camera.PixelRect.Contains(screen)) continue;
            Picking.RayAll(camera.ScreenRay(screen), float.MaxValue, camera.CullingMask & Picking.DefaultLayers, hits);
            Collider? best = null;
            var bestPlace = default(DrawPlace);
            foreach (var hit in hits)
            {
                if (!DrawPlace.Find(hit, out var place) || best is not null && place.CompareTo(bestPlace) <= 0) continue;
                (best, bestPlace) = (hit.Collider, place);
            }
            if (best is null) continue;
            through = camera;
            return best.SceneObject;
        }
        through = null;
        return null;
    }

    /// <summary>The camera that draws an object's layer on the screen, the front one of several.</summary>
    internal static Camera? CameraOf(SceneObject item)
    {
        for (var i = Camera.All.Count - 1; i >= 0; i--)
            if (Camera.All[i] is { Target: null } camera && camera.Shows(item)) return camera;
        return null;
    }

    /// <summary>
    /// Pointers come before keys, so a press that moves the selection already decides who gets this
    /// round's typing.
    /// </summary>
    internal static void Step()
    {
        if (RawInput.Touches.Count > 0) FollowFingers();
        else FollowMouse();
        Current = null;
        CurrentCamera = null;
        FollowKeys();
    }

    private static void FollowMouse()
    {
        if (!RawInput.HasMouse)
        {
            Hover(null);
            return;
        }
        var position = RawInput.MousePosition;
        over = ObjectAt(position, out overCamera);
        SceneObject? held = null;
        foreach (var pointer in mouse) held ??= pointer.Down ? pointer.PressedObject : null;
        (Current, CurrentCamera) = (mouse[0], overCamera);
        // While an object is held, nothing else lights up: dragging from A over B hovers neither,
        // and coming back to A hovers A again.
        Hover(held is null || held == over ? over : null);
        for (var i = 0; i < mouse.Length; i++) Follow(mouse[i], position, RawInput.Held((MouseButton)i), RawInput.LetGo);
        if (RawInput.Wheel != 0 && !IgnoreAll) ScrollView.Wheel(position, over, RawInput.Wheel);
    }

    private static void FollowFingers()
    {
        Hover(null);
        foreach (var touch in RawInput.Touches)
        {
            while (fingers.Count <= touch.Finger) fingers.Add(new PointerTouch(fingers.Count));
            var pointer = fingers[touch.Finger];
            var held = touch.Phase is not (TouchPhase.Ended or TouchPhase.Cancelled);
            over = held && pointer.Down ? null : ObjectAt(touch.Position, out overCamera);  // asked for only where it decides
            Follow(pointer, touch.Position, held, touch.Phase is TouchPhase.Cancelled);
        }
    }

    /// <summary>
    /// Advances one pointer by a step. Down still holds the last step's state and held is the new
    /// one; the two together give press, drag or release, so Down is updated last.
    /// </summary>
    private static void Follow(PointerTouch pointer, Vector2 position, bool held, bool cancelled)
    {
        var began = held && !pointer.Down;
        // A finger may land far from its last touch, and that distance is no movement. Finger ids
        // start at 0.
        pointer.Delta = began && pointer.Id >= 0 ? Vector2.Zero : position - pointer.Position;
        pointer.Position = position;
        Current = pointer;
        CurrentCamera = pointer.Down ? pointer.Camera : overCamera;
        // Comes before Press and Drag, so that a held object gets OnPressLost and no further drag
        // or release.
        if (IgnoreAll) Abandon(pointer);
        if (began) Press(pointer);
        else if (pointer.Down)
        {
            // Runs in the step of the release, too: a last jump beyond the drag distance still
            // turns the click into a drag.
            Drag(pointer);
            if (!held) Release(pointer, cancelled);
        }
        pointer.Down = held;
    }

    private static void Press(PointerTouch pointer)
    {
        pointer.TotalDelta = Vector2.Zero;
        pointer.Dragging = false;
        // Example: a click on A brings B to the same spot. A press on B 0.2 later sends OnPress
        // but will not click.
        pointer.MayClick = !IsSecondHalf(pointer);
        pointer.Camera = overCamera;
        // A press that begins under IgnoreAll gets no object and stays mute until its release,
        // even if IgnoreAll ends before that.
        pointer.PressedObject = IgnoreAll ? null : over;
        if (IgnoreAll) return;
        if (pointer.IsMain) Selected = over;
        if (over is null) return;
        var target = over;
        Raise(target, true);
        Send<IPressed, bool>(target, true, static (c, on) => c.OnPress(on));
    }

    /// <summary>
    /// Whether a double click goes on that began on something else: a click may bring another button to the same place, and nobody has decided to press that.
    /// </summary>
    private static bool IsSecondHalf(PointerTouch pointer) => pointer.LastTarget is { } first && first != over && Clock.RealTime - pointer.LastClickTime < DoubleClickTime
        && (pointer.Position - pointer.LastClickPlace).Length() * UnitsPerPixel < DragDistance;

    /// <summary>
    /// Turns the press into a drag once the pointer is far enough from where it began. On a screen
    /// 1536 pixels high a pixel is 0.5 units, so 20 pixels start a drag.
    /// </summary>
    private static void Drag(PointerTouch pointer)
    {
        pointer.TotalDelta += pointer.Delta;
        var target = pointer.PressedObject;
        if (target is null || pointer.Delta == Vector2.Zero) return;
        if (!pointer.Dragging && pointer.TotalDelta.Length() * UnitsPerPixel >= DragDistance)
        {
            pointer.MayClick = false;
            pointer.Dragging = true;
            Send<IDragEnds, bool>(target, true, static (c, _) => c.OnDragStart());
        }
        if (pointer.Dragging) Send<IDragged, Vector2>(target, pointer.Delta, static (c, delta) => c.OnDrag(delta));
    }

    private static void Release(PointerTouch pointer, bool cancelled)
    {
        var target = pointer.PressedObject;
        if (target is null) return;
        if (pointer.Dragging) Send<IDragEnds, bool>(target, false, static (c, _) => c.OnDragEnd());
        Raise(target, false);
        Send<IPressed, bool>(target, false, static (c, on) => c.OnPress(on));
        // Until here Current still names the pressed object and its drag; click handlers find both
        // cleared.
        pointer.PressedObject = null;
        pointer.Dragging = false;
        if (cancelled || !pointer.MayClick || over != target) return;
        Send<IClicked, bool>(target, true, static (c, _) => c.OnClick());
        // A double click forgets LastClicked: clicks at 0, 0.2 and 0.4 give one double click, at
        // 0.2. LastTarget is kept for IsSecondHalf.
        var twice = pointer.LastClicked == target && Clock.RealTime - pointer.LastClickTime < DoubleClickTime;
        (pointer.LastClicked, pointer.LastTarget) = (twice ? null : target, target);
        (pointer.LastClickTime, pointer.LastClickPlace) = (Clock.RealTime, pointer.Position);
        if (twice) Send<IDoubleClicked, bool>(target, true, static (c, _) => c.OnDoubleClick());
    }

    /// <summary>
    /// Drops a press without release, drag end or click; the object's components get OnPressLost
    /// instead, disabled ones too. PressedObject is emptied first, so a press is lost just once.
    /// </summary>
    private static void Abandon(PointerTouch pointer)
    {
        if (pointer.PressedObject is not { } target) return;
        pointer.PressedObject = null;
        pointer.Dragging = false;
        for (var i = 0; i < target.Components.Count; i++)
            if (target.Components[i] is IPressLost holder) holder.OnPressLost();
    }

    /// <summary>
    /// Under IgnoreAll the hovered object stays as it was, and the first call afterwards catches
    /// up.
    /// </summary>
    private static void Hover(SceneObject? next)
    {
        if (IgnoreAll || hovered == next) return;
        var before = hovered;
        hovered = next;
        Send<IHovered, bool>(before, false, static (c, on) => c.OnHover(on));
        Send<IHovered, bool>(next, true, static (c, on) => c.OnHover(on));
    }

    private static void FollowKeys()
    {
        var field = Selected is { ActiveInScene: true } ? Selected.Get<ITyped>() : null;
        // Set before the return below, so that the window loses its text field when the selection
        // is gone or inactive.
        BackEnd.Window.TextField = field?.Field;
        if (Selected is not { ActiveInScene: true }) return;
        Current = keyboard;
        if (RawInput.Typed.Length > 0) Send<ITyped, string>(Selected, RawInput.Typed, static (c, text) => c.OnTyped(text));
        // Selected is read anew for each key: if one key moves the selection, the next goes to the
        // new object.
        foreach (var key in RawInput.Pressed) Send<IKeyed, KeyCode>(Selected, key, static (c, k) => c.OnKey(k));
        Current = null;
    }

    private static void Raise(SceneObject target, bool pressed)
    {
        if (IgnoreAll) return;
        // EnumerateInvocationList accepts null, and a try around each listener lets the others run
        // when one throws.
        foreach (var listener in Delegate.EnumerateInvocationList(AnyPress))
        {
            try { listener(target, pressed); }
            catch (Exception e) { Log.Exception(e); }
        }
    }

    private static void Send<T, TArgument>(SceneObject? target, TArgument argument, Action<T, TArgument> call) where T : class
    {
        if (!target.Exists) return;
        // IgnoreAll and the count are read again before each component, as a handler may silence
        // the rest or remove components.
        for (var i = 0; i < target.Components.Count && !IgnoreAll; i++)
        {
            if (!target.Components[i].ActiveAndEnabled || target.Components[i] is not T receiver) continue;
            try { call(receiver, argument); }
            catch (Exception e) { Log.Exception(e); }
        }
    }
}
