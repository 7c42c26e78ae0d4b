/*
 * Turns pointer input on one picture into drags and choices, and plays its bounce and its flight
 * off the board. Init has to run first, since it fetches the collider, body and polygons that the
 * rest relies on. A press opens a gesture, enough movement makes it a drag in which the physics
 * body follows the pointer, and the release reports to the game. The body is kinematic except
 * during a drag, and the polygons are measured again when a drag begins and when it ends, so that
 * overlaps are judged at the right place.
 */
namespace Larkmoor.MiniGames.Pairs;

/// <summary>A picture of the heap. It can be dragged aside, and chosen.</summary>
public sealed class Item : MonoBehaviourEx
{
    /// <summary>
    /// BounceSeconds is the time for one way, so a whole bounce takes half a second.
    /// </summary>
    private const float forceAmount = 3000, dragThreshold = 20, BounceHeight = 20, BounceSeconds = 0.25f, MeetSeconds = 0.33f, FlyHeight = 1000, FlySeconds = 2, ChosenTurnSeconds = 9;
    private static readonly Vector2 shadowAtRest = new(-2, -5), shadowLifted = new(-6, -12);

    /// <summary>Dark below the picture, white around a chosen one, and the light behind that.</summary>
    public SceneSprite? shadow, rim, chosen;

    private PairsGame game = null!;
    private MeshCollider itemCollider = null!;
    private Body itemRigidbody = null!;
    private Vector3 startPosition, startInputPosition;
    /// <summary>
    /// isPressed lasts from an accepted press to the release or match, isDragThresholdOver while
    /// the body is being pulled. isSelectionAnimation can outlast isSelected, since a bounce under
    /// way is finished first.
    /// </summary>
    private bool isSelected, isSelectionAnimation, isDragThresholdOver, isPressed;
    private float restY;
    private Camera? viewCamera;

    [NotAuthored] public Item? PairItem { get; set; }
    public MeshColliderToPolygonsAdapter Polygons { get; private set; } = null!;
    public string Picture => Sprite!.SpriteName;

    private Vector3 PointerPosition => viewCamera!.ScreenToWorld(InstancesManager.InputManager.GetMousePosition(SceneObject).ToVector3());

    public void Init(PairsGame owner, string picture, float scale)
    {
        game = owner;
        (itemCollider, itemRigidbody, Polygons) = (this.Get<MeshCollider>()!, this.Get<Body>()!, this.Get<MeshColliderToPolygonsAdapter>()!);
        Sprite!.SpriteName = shadow!.SpriteName = rim!.SpriteName = picture;
        // Without an outline the collider keeps the mesh it has. The polygons are made from this
        // mesh, so they must be created after Init.
        if (Sprite.Definition?.Outline is { } outline) itemCollider.Mesh = outline;
        Transform.LocalScale = new Vector3(scale, scale, 1);
        itemRigidbody.Kinematic = true;
    }

    protected override void WhenStarted()
    {
        viewCamera = SceneLayer?.mainCamera ?? Camera.Main;
        InputSinkSafe.OnDown += _ => Press();
        InputSinkSafe.OnDrag += _ => Drag();
        InputSinkSafe.OnUpOutside += _ => Release();
        PlaceShadow(shadowAtRest);
    }

    /// <summary>Places the shadow, which falls to the same side however the picture is turned.</summary>
    private void PlaceShadow(Vector2 offset)
    {
        // The offset is meant in world directions, so it is turned into the picture's own.
        // Dividing by the scale cancels the picture's size; X serves for both axes because Init
        // sets X and Y alike.
        var local = Transform.DirectionToLocal(new Vector3(offset, 0)) / Transform.LocalScale.X;
        shadow!.Transform.LocalPosition = local with { Z = shadow.Transform.LocalPosition.Z };
    }

    private void Press()
    {
        // A refused press leaves isPressed false, so the drag and release that follow it do
        // nothing either.
        if (!game.TakesTaps) return;
        isPressed = true;
        (startPosition, startInputPosition) = (Transform.Position, PointerPosition);
    }

    private void Drag()
    {
        // Runs through once per gesture, when the pointer has gone far enough; after that
        // EachFixedStep does the moving. At a retina scale of 2 the threshold is 40.
        if (!isPressed || isDragThresholdOver || Vector2.Distance(PointerPosition.ToVector2(), startInputPosition.ToVector2()) < dragThreshold * Platformer.CurRetinaScale) return;
        isDragThresholdOver = true;
        // The bounce has to end first, or its tween and the body would both move the picture.
        StopSelectAnimation();
        game.StartDrag(this);
        startPosition = startPosition with { Z = Transform.Position.Z };
        // Must come before RoomFor, which is handed these polygons.
        Polygons.UpdatePolygonsPosition();
        var ((min, max), rug, z) = (game.Activator.RoomFor(Polygons), Transform.Parent!, Transform.LocalPosition.Z);
        // The room is given in the space of the parent, the body's limits in that of the world.
        itemRigidbody.Limits = Bounds.FromCorners(rug.PointToWorld(new Vector3(min, z)), rug.PointToWorld(new Vector3(max, z)));
        itemRigidbody.Kinematic = false;
        PlaceShadow(shadowLifted);
        InstancesManager.BatteryManager.AcquireResources();
    }

    /// <summary>Pulls a dragged picture towards the pointer, and never beyond it.</summary>
    protected override void EachFixedStep()
    {
        if (!isDragThresholdOver) return;
        var wanted = PointerPosition + startPosition - startInputPosition - Transform.Position;
        // 1 / step covers the whole distance in one step, so a larger factor would overshoot. With
        // a step of 0.02 the factors are 60 and 50, and 50 wins; with 0.01 they are 30 and 100,
        // and the picture covers 30% of the distance per step.
        itemRigidbody.Velocity = wanted with { Z = 0 } * MathF.Min(forceAmount * Clock.FixedStep, 1 / Clock.FixedStep);
    }

    private void Release()
    {
        if (!isPressed) return;
        isPressed = false;
        // The drag ends before the game hears of the choice, so the game finds the polygons at
        // their final place. A dragged picture is reported just like a tapped one.
        if (isDragThresholdOver) EndDrag();
        game.OnItemSelected(this);
    }

    /// <summary>
    /// Undoes what Drag set up, including the battery resources acquired there, so it must run
    /// exactly once for each drag.
    /// </summary>
    private void EndDrag()
    {
        isDragThresholdOver = false;
        (itemRigidbody.Kinematic, itemRigidbody.Velocity) = (true, Vector3.Zero);
        PlaceShadow(shadowAtRest);
        Polygons.UpdatePolygonsPosition();
        InstancesManager.BatteryManager.ReleaseResources();
    }

    public void SetLocalPositionZ(float z)
    {
        Transform.LocalPosition = Transform.LocalPosition with { Z = z };
        // Keeps the depth of the polygons in step without measuring them again, which would also
        // forget the shared areas.
        Polygons.Z = z;
    }

    public void SetSelection(bool selected)
    {
        isSelected = selected;
        rim!.SceneObject.Active = chosen!.SceneObject.Active = selected;
        // A bounce still running sees isSelected when it lands and goes on or stops by itself.
        // Starting another here would take restY from the middle of a jump, and the picture would
        // creep away from its place.
        if (!selected || isSelectionAnimation) return;
        Tweens.Rotate(chosen.SceneObject, Vector3.UnitZ, 360, ChosenTurnSeconds).Repeat(Tween.Endless);
        restY = Transform.LocalPosition.Y;
        Bounce();
    }

    private void Bounce()
    {
        isSelectionAnimation = true;
        Tweens.MoveLocal(SceneObject, Axis.Y, restY + BounceHeight, BounceSeconds).Ease(Easing.OutQuad).OnDone(() =>
            Tweens.MoveLocal(SceneObject, Axis.Y, restY, BounceSeconds).Ease(Easing.InQuad).OnDone(() =>
            {
                isSelectionAnimation = false;
                if (isSelected) Bounce();
                else Tweens.Cancel(chosen!.SceneObject);
            }));
    }

    public void StopSelectAnimation()
    {
        if (isSelectionAnimation)
        {
            Tweens.Cancel(SceneObject);
            // A cancelled bounce leaves the picture in mid-air. restY holds a valid height just
            // while a bounce is running, hence the condition.
            Transform.LocalPosition = Transform.LocalPosition with { Y = restY };
        }
        isSelectionAnimation = false;
        SetSelection(false);
    }

    /// <summary>Flies to where it meets its partner, and off with that.</summary>
    public void Match(Vector3 position)
    {
        // The release that may still come must not count as another choice.
        isPressed = false;
        if (isDragThresholdOver) EndDrag();
        StopSelectAnimation();
        itemCollider.Enabled = false;
        InstancesManager.BatteryManager.AcquireResources(MeetSeconds + FlySeconds);
        Tweens.Move(SceneObject, position with { Z = Transform.Parent!.Position.Z + 1 }, MeetSeconds).Ease(Easing.OutQuad);
        // Turns the picture upright by the shorter way: at 350 degrees TurnOf gives -10, so it
        // turns by 10. This takes as long as the move above, so the flight upwards starts from the
        // meeting place.
        Tweens.Rotate(SceneObject, Vector3.UnitZ, -TurnOf(Transform), MeetSeconds).Ease(Easing.OutQuad).OnDone(() =>
            Tweens.MoveLocal(SceneObject, Axis.Y, Transform.LocalPosition.Y + FlyHeight, FlySeconds).Ease(Easing.OutQuart).OnDone(() => SceneObject.DestroyLater()));
    }

    /// <summary>How far the picture is turned, in degrees, by the shorter way round.</summary>
    private static float TurnOf(Transform transform) => MathF.IEEERemainder(transform.LocalAngles.Z, 360);

    public void Mismatch() { }
}
