/*
 * Turns a frame's touches into calls on the InputSink of scene objects, moves and zooms of the
 * cameras, and the started and ended events. ProcessTouches picks one path: forget everything,
 * drive the cameras alone, handle touches over the interface, or run Process for each touch and
 * then ProcessZoom. pressedObject and overedObject carry each finger's object between frames, and
 * neither holds one object for two fingers. currentTouchHitCamera lasts one frame: EachFrameLate
 * empties it, Process fills it, and ProcessZoom reads it through IsOnStillCamera.
 */
namespace Larkmoor.UI;

/// <content>What the fingers do in a frame.</content>
public sealed partial class InputManager
{
    private void ProcessTouches()
    {
        if (RawInput.Touches.Count == 0)
        {
            ResetPressedAndOveredObjects();
            return;
        }
        if (!BlockFullProcessing && IsZoomActive)
        {
            IsolatedZoomProcess();
            return;
        }
        if (IsOverUI)
        {
            OverUIProcess();
            return;
        }
        for (CurrentProcessingTouch = 0; CurrentProcessingTouch < RawInput.Touches.Count; CurrentProcessingTouch++) Process(RawInput.Touches[CurrentProcessingTouch]);
        CurrentProcessingTouch = -1;
        var wasStill = !IsZoomActive;
        ProcessZoom();
        // A camera that starts to move in this frame takes the fingers from the objects, so they
        // get Up once. If it was moving already, which BlockFullProcessing lets through to here,
        // nothing is released again.
        if (wasStill && IsZoomActive) ReleaseAll();
    }

    /// <summary>
    /// A tap that stays on a reachable object gives Enter and Down in the frame it begins, then
    /// UpAsButton, Exit and Up, in that order, in the frame it ends.
    /// </summary>
    private void Process(Touch touch)
    {
        var finger = touch.Finger;
        ForgetGone(overedObject, finger);
        ForgetGone(pressedObject, finger);
        var position = PositionOf(touch);
        var ended = HasEnded(touch);
        SceneObject? started = null;
        var target = FindTarget(position, touchesSettings.GetValueOrDefault(finger)?.filter, disabledToo: false, out var through);
        if (target is not null)
        {
            if (!ended) MoveOnto(finger, target);
            if (touch.Phase == TouchPhase.Began && PressDown(finger, target)) started = target;
            // MoveOnto gives a second finger on the same object no entry, so the object hears Over
            // from one finger.
            if (touch.Phase == TouchPhase.Moved && overedObject.GetValueOrDefault(finger) == target) CallSinkMethod(target, InputSink.InputMethod.OnMouseOverFromIM);
            if (touch.Phase == TouchPhase.Ended && pressedObject.GetValueOrDefault(finger) == target) CallSinkMethod(target, InputSink.InputMethod.OnMouseUpAsButtonFromIM);
            currentTouchHitCamera.TryAdd(finger, through!);
        }

        SceneObject? last = null;
        // The hover ends when the finger moves onto nothing, when the touch ends, or when the
        // object goes out of reach. A resting finger keeps it even if the object has slid away
        // from under it.
        if (overedObject.GetValueOrDefault(finger) is { } overed && (touch.Phase == TouchPhase.Moved && target is null || ended || IsOutOfReach(overed)))
        {
            overedObject.Remove(finger);
            CallSinkMethod(last = overed, InputSink.InputMethod.OnMouseExitFromIM);
        }
        if (pressedObject.GetValueOrDefault(finger) is { } pressed)
        {
            // The entry goes before the call, so a handler no longer finds the object pressed by
            // this finger. An object out of reach loses its press without an Up call.
            if (ended || IsOutOfReach(pressed)) pressedObject.Remove(finger);
            if (!IsOutOfReach(pressed)) CallSinkMethod(pressed, touch.Phase switch
            {
                TouchPhase.Stationary => InputSink.InputMethod.OnMouseHoldFromIM,
                TouchPhase.Moved => InputSink.InputMethod.OnMouseDragFromIM,
                TouchPhase.Ended or TouchPhase.Cancelled => InputSink.InputMethod.OnMouseUpFromIM,
                _ => null,
            });
        }
        if (ended) touchesSettings.Remove(finger);
        if (touch.Phase == TouchPhase.Began) RaiseStarted(finger, position, started);
        if (ended) RaiseEnded(finger, position, last);
    }

    private void MoveOnto(int finger, SceneObject target)
    {
        if (overedObject.GetValueOrDefault(finger) is { } before && before != target)
        {
            overedObject.Remove(finger);
            CallSinkMethod(before, InputSink.InputMethod.OnMouseExitFromIM);
        }
        // Also true when this finger is on the target already, so Enter is not repeated each
        // frame. With finger 0 on A, finger 1 coming from B sends Exit to B but no Enter to A.
        if (overedObject.ContainsValue(target)) return;
        overedObject[finger] = target;
        CallSinkMethod(target, InputSink.InputMethod.OnMouseEnterFromIM);
    }

    /// <summary>Presses an object of the scene; false when another finger holds it already.</summary>
    private bool PressDown(int finger, SceneObject target)
    {
        if (pressedObject.GetValueOrDefault(finger) is { } before && before != target)
        {
            pressedObject.Remove(finger);
            CallSinkMethod(before, InputSink.InputMethod.OnMouseUpFromIM);
        }
        if (pressedObject.ContainsValue(target)) return false;
        pressedObject[finger] = target;
        CallSinkMethod(target, InputSink.InputMethod.OnMouseDownFromIM);
        return true;
    }

    /// <summary>Handles the touches while a finger is on the interface: presses in the scene can end, but none begins.</summary>
    private void OverUIProcess()
    {
        for (CurrentProcessingTouch = 0; CurrentProcessingTouch < RawInput.Touches.Count; CurrentProcessingTouch++)
        {
            var touch = RawInput.Touches[CurrentProcessingTouch];
            var (finger, position, ended) = (touch.Finger, PositionOf(touch), HasEnded(touch));
            if (pressedObject.GetValueOrDefault(finger) is { } pressed)
            {
                // ForgetGone does not run on this path, so Exists is tested here, before
                // IsOutOfReach reads the object.
                var lost = !pressed.Exists || IsOutOfReach(pressed);
                if (lost || ended) pressedObject.Remove(finger);
                if (!lost && ended) CallSinkMethod(pressed, InputSink.InputMethod.OnMouseUpFromIM);
            }
            if (touch.Phase == TouchPhase.Began) RaiseStarted(finger, position, null);
            if (ended) RaiseEnded(finger, position, null);
        }
        CurrentProcessingTouch = -1;
    }

    /// <summary>Handles the touches while a camera is dragged or zoomed: no object of the scene gets them.</summary>
    private void IsolatedZoomProcess()
    {
        var overUI = IsOverUI;
        for (CurrentProcessingTouch = 0; CurrentProcessingTouch < RawInput.Touches.Count; CurrentProcessingTouch++)
        {
            var touch = RawInput.Touches[CurrentProcessingTouch];
            // Over the interface each touch is reported as ended, even one still down; elsewhere
            // just those that did end.
            if (!overUI && !HasEnded(touch)) continue;
            var position = PositionOf(touch);
            touchesSettings.Remove(touch.Finger);
            RaiseEnded(touch.Finger, position, null);
        }
        CurrentProcessingTouch = -1;
        if (!overUI)
        {
            // Process has not run in this frame, so currentTouchHitCamera is empty and
            // IsOnStillCamera is false: a running drag goes on even across an object seen by a
            // still camera.
            ProcessZoom();
            return;
        }
        if (RawInput.Touches is [var only]) ResetMoveOfZoom(only.Position);
        ResetZoom();
        ReleaseAll();
    }

    /// <summary>
    /// Uses raw touch positions, without the offsets in touchesSettings. One finger moves, two
    /// zoom, and three or more call nothing on the zoomers.
    /// </summary>
    private void ProcessZoom()
    {
        if (zoomObjects.Count == 0) return;
        if (RawInput.Touches is [var finger])
        {
            if (IsOnStillCamera(finger))
            {
                ResetMoveOfZoom(finger.Position);
                return;
            }
            if (HasEnded(finger)) ResetMoveOfZoom(finger.Position);
            else if (finger.Phase != TouchPhase.Began && !BlockMovingZoomEvents)
                foreach (var zoomer in zoomObjects) zoomer.Move(finger.Position, true);
            foreach (var zoomer in zoomObjects)
                if (zoomer.IsZooming) zoomer.ResetZoom();  // a pinch has lost a finger
        }
        else if (RawInput.Touches is [var a, var b])
        {
            if (IsOnStillCamera(a) || IsOnStillCamera(b))
            {
                ResetMoveOfZoom(a.Position);
                ResetZoom();
                return;
            }
            foreach (var zoomer in zoomObjects)
            {
                if (a.Phase == TouchPhase.Began) zoomer.ResetMove(b.Position);
                if (b.Phase == TouchPhase.Began) zoomer.ResetMove(a.Position);
                if (!zoomer.IsEnabled) continue;
                // Two fingers that both began in this frame do not zoom yet, since Began does not
                // count as down. If one has ended while the other rests, Zoom runs a last time
                // before ResetZoom.
                if (!BlockMovingZoomEvents && (IsDown(a) || IsDown(b))) zoomer.Zoom(a.Position, b.Position);
                if (HasEnded(a) || HasEnded(b)) zoomer.ResetZoom();
            }
        }

        static bool IsDown(Touch touch) => touch.Phase is TouchPhase.Moved or TouchPhase.Stationary;
    }

    /// <summary>Whether the finger holds something that is seen by a camera which cannot be dragged or zoomed.</summary>
    private bool IsOnStillCamera(Touch touch) =>
        currentTouchHitCamera.TryGetValue(touch.Finger, out var camera) && camera.Exists && camera.GetUpwards<CameraZoomer>() is null;

    /// <summary>Reports the left mouse button as a touch to those who listen to touches. Objects hear of it from the engine.</summary>
    private void EmulateTouches()
    {
        // ProcessTouches has already reported real touches; the mouse acts as finger 0 when there
        // are none.
        if (RawInput.Touches.Count > 0) return;
        var position = Position.ToVector2();
        if (RawInput.WentDown(MouseButton.Left)) RaiseStarted(0, position, FindTarget(position, null, disabledToo: false, out _));
        if (!RawInput.WentUp(MouseButton.Left)) return;
        RaiseEnded(0, position, null);
        ResetPressedAndOveredObjects();
    }

    private void ReleaseAll()
    {
        // Copied because a handler may change pressedObject while the loop runs. Clearing it first
        // lets handlers see nothing pressed; hovers are dropped without an Exit call.
        using var pressed = Pooled<SceneObject>.Take();
        pressed.List.AddRange(pressedObject.Values);
        ResetPressedAndOveredObjects();
        foreach (var item in pressed.List) CallSinkMethod(item, InputSink.InputMethod.OnMouseUpFromIM);
    }

    private static void ForgetGone(Dictionary<int, SceneObject> held, int finger)
    {
        if (held.TryGetValue(finger, out var item) && !item.Exists) held.Remove(finger);
    }

    /// <summary>
    /// An object without a collider counts as in reach, since the pattern matches just a disabled
    /// one.
    /// </summary>
    private static bool IsOutOfReach(SceneObject item) => !item.ActiveInScene || item.Get<Collider>() is { Enabled: false };

    private static void CallSinkMethod(SceneObject obj, InputSink.InputMethod? method)
    {
        // Exists is tested again because an earlier handler, such as Exit before Up, may have
        // destroyed the object. Process passes null for Began, as PressDown has sent Down already.
        if (obj.Exists && method is { } known) obj.InputSink()?.CallMethod(known);
    }
}
