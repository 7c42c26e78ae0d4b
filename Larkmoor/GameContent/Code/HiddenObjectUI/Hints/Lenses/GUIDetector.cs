using Larkmoor.HiddenObject;

namespace Larkmoor.HiddenObjectUI;

/// <summary>A lens over the room, which the player moves. While there is one, the view is panned by pushing the lens against an edge.</summary>
public class GUIDetector : MonoBehaviourEx
{
    /// <summary>Units that are kept free at the top and at the bottom, where the interface lies.</summary>
    public static readonly Vector2 GUIBarrier = new(0, 110);

    /// <summary>How near a thing must be for a seeking lens to feel it, in pixels of the reference screen.</summary>
    public float RadiusInPixels = 100;

    /// <summary>What is seen of it.</summary>
    public UIWidget? Widget;

    [NotAuthored] public DetectorMover? GUIDetectorMover;

    protected static CameraZoomer? CameraZoom => CameraZoomer.Instance;
    public static Camera? GUICamera => InstancesManager.SceneLayersManager.GUICamera;

    public virtual Vector2 Size => Widget?.LocalSize ?? default;

    /// <summary>Where its middle is, in pixels of the screen.</summary>
    public Vector2 ScreenPosition => GUICamera?.WorldToScreen(Transform.Position).ToVector2() ?? default;

    /// <summary>The camera that shows the room below it: where that is seen in halves, the one of its half.</summary>
    public Camera? SuitableCamera => CameraAt(ScreenPosition);

    /// <summary>The place in the room that lies below its middle.</summary>
    public Vector3 PlaceInRoom => SuitableCamera is { } camera ? camera.ScreenToWorld(ScreenPosition.ToVector3()) : default;

    /// <summary>Screen pixels for a unit of the interface.</summary>
    protected static float PixelsPerUnit => Screen.Height / 768f;

    /// <summary>The tool calls it once the lens has its place.</summary>
    public virtual void OnEnableManual() => CameraZoom?.CanMove = false;

    /// <summary>How far its middle stays away from the edges.</summary>
    protected virtual Vector2 Margin => Size / 2;

    /// <summary>Where its middle may be, in pixels, while the pointer is at a place.</summary>
    public Rect GetMoveArea(Vector2 pointer)
    {
        var (area, half) = (CameraAt(pointer)?.PixelRect ?? new Rect(0, 0, Screen.Width, Screen.Height), Margin * PixelsPerUnit);
        var (low, high) = (GUIBarrier.Y * PixelsPerUnit, GUIBarrier.X * PixelsPerUnit);
        return Rect.FromCorners(area.Min + half + new Vector2(0, low), area.Max - half - new Vector2(0, high));
    }

    /// <summary>Which edges of its area it touches: it pushes the view over them.</summary>
    public Vector2 FormingShifting(Rect area)
    {
        var at = ScreenPosition;
        return new Vector2(Side(at.X, area.X, area.MaxX), Side(at.Y, area.Y, area.MaxY)) * Platformer.CurRetinaScale;

        static int Side(float value, float low, float high) => (value >= high - 1 ? 1 : 0) - (value <= low + 1 ? 1 : 0);
    }

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        if (GUIFlashLightDetector.Instance is null) CameraZoom?.CanMove = true;  // by night it stays as it is
    }

    private static Camera? CameraAt(Vector2 pixel)
    {
        if (CameraZoom is not { } zoomer) return InstancesManager.SceneLayersManager.SceneCamera;
        foreach (var half in zoomer.copyToCameras)
            if (half.PixelRect.Contains(pixel)) return half;
        return zoomer.copyToCameras.Count > 0 ? zoomer.copyToCameras[^1] : zoomer.Get<Camera>();
    }
}

/// <summary>
/// Carries a lens. With a mouse it follows the pointer, and a held button pushes the view; a finger takes it along and holds it below the lens.
/// </summary>
public sealed class DetectorMover : MonoBehaviourEx
{
    private const float PushSpeed = 750, SurelyHeld = 0.15f;

    public GUIDetector? Detector;

    /// <summary>How near the lens a finger has to begin to move it; from farther away, the lens comes to the finger. With 0 nobody can move it.</summary>
    public float TouchRadiusInPix = 60;

    private Vector2 firstPosition, firstDragPosition, firstMovePosition;
    private float held;
    private bool pushes;

    public bool IsDrag { get; private set; }

    public void MoveTo(Vector2 pixel)
    {
        if (GUIDetector.GUICamera is not { } camera) return;
        Transform.Position = camera.ScreenToWorld(pixel.ToVector3()).Z(Transform.Position.Z);
        Clamp(pixel);
    }

    protected override void EachFrame()
    {
        if (TouchRadiusInPix <= 0 || Detector is null) return;
        var (input, pointer) = (InstancesManager.InputManager, InputHelper.Position.ToVector2());
        if (input.IsTouchUp()) FinishDrag();
        if (input.IsTouchDown() && !input.IsOverUI && !input.BlockInputManager)
        {
            (IsDrag, held, firstPosition, firstDragPosition) = (true, 0, pointer, pointer);
            MoveTo(pointer);
        }
        else if (RawInput.Touches.Count == 0 && Platformer.HasMouse) MoveTo(pointer);
        else if (IsDrag) Follow(pointer);
        if (IsDrag && (held += Clock.RealDelta) > SurelyHeld) Push(pointer);
    }

    protected override void WhenDisabled() => FinishDrag();

    private void Follow(Vector2 finger)
    {
        if (Vector2.Distance(finger, firstDragPosition) < CameraZoomer.ZoomDistanceTreshold) return;
        var camera = GUIDetector.GUICamera!;
        if (Vector2.Distance(finger, camera.WorldToScreen(Transform.Position).ToVector2()) <= TouchRadiusInPix * Platformer.CurRetinaScale)
        {
            Transform.Position += camera.ScreenToWorld(finger.ToVector3()) - camera.ScreenToWorld(firstPosition.ToVector3());
            Clamp(finger);
        }
        else MoveTo(finger);
        firstPosition = finger;
    }

    /// <summary>Keeps the lens in its area, wherever the finger is.</summary>
    private void Clamp(Vector2 pointer)
    {
        if (Detector is null) return;
        var (area, at, camera) = (Detector.GetMoveArea(pointer), Detector.ScreenPosition, GUIDetector.GUICamera!);
        var inside = Vector2.Clamp(at, area.Min, Vector2.Max(area.Min, area.Max));
        if (inside != at) Transform.Position += camera.ScreenToWorld(inside.ToVector3()) - camera.ScreenToWorld(at.ToVector3());
    }

    private void Push(Vector2 pointer)
    {
        if (CameraZoomer.Instance is not { } view) return;
        var way = Detector!.FormingShifting(Detector.GetMoveArea(pointer));
        if (way == Vector2.Zero) return;
        pushes = true;
        firstMovePosition -= way * PushSpeed * Clock.RealDelta;
        view.MoveFromHint(firstMovePosition);
    }

    private void FinishDrag()
    {
        IsDrag = false;
        if (!pushes) return;
        pushes = false;
        CameraZoomer.Instance?.ResetMove(firstMovePosition);
        firstMovePosition = default;
    }
}
