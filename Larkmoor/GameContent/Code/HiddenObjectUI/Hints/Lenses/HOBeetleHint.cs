/*
 * Gives the beetle its template, sounds and movements. While searching, Feel turns it to the
 * nearest object and stores the strength from which EachFrame sets wings and light. Take replaces
 * this by a timed flight: the beetle rises, its carrier moves to the object and circles, the
 * pick-up starts, and Return brings it down and calls Resume. The carrier is the object of
 * GUIDetectorMover; the beetle itself moves in local coordinates.
 */
using Larkmoor.HiddenObject;

namespace Larkmoor.HiddenObjectUI;

/// <summary>The beetle: turns to the nearest thing and beats its wings the more the nearer it is. Over it, it flies up, circles and brings it.</summary>
public sealed class HOBeetleHint(HOHintManager manager) : HOSeekingHint<GUIBeetleDetector>(manager)
{
    public const string Path = "Beetle";  // its item's path is the flare's

    protected override (string Template, string StartSound, string LoopSound) Look => (LoadableResources.HintBeetle, "bug_take", "bug_loop");
}

public sealed class GUIBeetleDetector : GUISeekingDetector
{
    private const float TurnSpeed = 600, RiseSeconds = 0.15f, MoveSeconds = 0.25f, CircleSeconds = 6, PickUpSeconds = 1.5f, ReturnSeconds = 1;
    private const float WingSpread = 34, SlowBeat = 1.5f, FastBeat = 9, FlyBeat = 14, LightBeat = 0.8f;

    public UIWidget? leftWing, rightWing, light;

    private float beat, shine, strength;
    private bool flies;
    private Vector3 rest;

    public override void OnEnableManual()
    {
        base.OnEnableManual();
        rest = Transform.LocalPosition;
    }

    protected override void EachFrame()
    {
        // Runs first, so that the strength used below is of this frame. During a flight Feel is
        // not called and the last strength stays.
        base.EachFrame();
        // The phase is summed up frame by frame, so a change of speed makes no jump. A strength of
        // 0.5 gives 5.25 beats a second.
        beat += Clock.Delta * (flies ? FlyBeat : float.Lerp(SlowBeat, FastBeat, strength));
        shine += Clock.Delta * LightBeat * (1 + 4 * strength);
        // The sine part runs from 0 to 1, so at a strength of 0.5 the wings open between 0 and 17
        // degrees, and at 0 they rest.
        var spread = WingSpread * (flies ? 1 : strength) * (0.5f + 0.5f * MathF.Sin(beat * MathF.Tau));
        leftWing?.Transform.LocalAngles = new Vector3(0, 0, spread);
        rightWing?.Transform.LocalAngles = new Vector3(0, 0, -spread);
        light?.Alpha = 0.55f + 0.45f * MathF.Sin(shine * MathF.Tau);
    }

    protected override void Feel(HOVisualObject? nearest, Vector3 place, float near)
    {
        strength = near;
        // 0 is out of reach and 1 is right over the object, where the direction says nothing
        // useful.
        if (nearest is null || near is 0 or 1) return;
        var way = (nearest.Transform.Position - place).ToVector2();
        // Angle 0 points up and grows counterclockwise, so an object straight to the right lies at
        // -90.
        var turn = float.RadiansToDegrees(MathF.Atan2(-way.X, way.Y)) - Transform.LocalAngles.Z;
        // Takes the shorter way round: a turn of 270 becomes -90.
        turn -= 360 * MathF.Round(turn / 360);
        var most = TurnSpeed * Clock.Delta;
        Transform.LocalAngles += new Vector3(0, 0, Math.Clamp(turn, -most, most));
    }

    protected override void Take(HOVisualObject thing, Camera camera)
    {
        var carrier = GUIDetectorMover!;
        flies = true;
        // Half the beetle plus half the object's diagonal, the latter turned from world units into
        // interface units, so that it circles outside the object.
        var height = Size.Y / 2 + (thing.Get<Renderer>()?.Bounds.Size.Length() ?? 0) / 2 * PixelsPerWorld(camera) / PixelsPerUnit;
        Tweens.MoveLocal(SceneObject, new Vector3(0, height, 0), RiseSeconds);
        Tweens.Value(SceneObject, Transform.LocalAngles.Z, 90, MoveSeconds, Turn);
        Tweens.Move(carrier.SceneObject, thing.Transform.Position.CamToCam_ConvertPosition(camera, GUICamera, carrier.Transform.Position.Z), MoveSeconds);
        // Four turns would take 6 seconds, but Return cancels them 2.75 seconds after the start.
        // The pick-up comes at 1.75.
        var circles = Tweens.Value(carrier.SceneObject, 0, 4 * 360f, CircleSeconds, angle => carrier.Transform.LocalAngles = new Vector3(0, 0, angle)).Ease(Easing.InOutSine).DelaySeconds(MoveSeconds).Id;
        InstancesManager.AudioManager?.PlaySoundInGroup("Effects", "bug_circle");
        Tweens.AfterSeconds(SceneObject, MoveSeconds + PickUpSeconds, () => thing.MyHOObject?.ForcedStart());
        Tweens.AfterSeconds(SceneObject, MoveSeconds + PickUpSeconds + ReturnSeconds, () => Return(circles));
    }

    private void Return(int circles)
    {
        // Must stop first, since the tween below sets the same angle of the carrier.
        Tweens.Cancel(circles);
        var carrier = GUIDetectorMover!.Transform;
        Tweens.MoveLocal(SceneObject, rest, RiseSeconds);
        Tweens.Value(SceneObject, carrier.LocalAngles.Z, 0, MoveSeconds, angle => carrier.LocalAngles = new Vector3(0, 0, angle));
        // The longest of the landing moves, together with the carrier's turn, so the player gets
        // the lens back only after it has come to rest.
        Tweens.Value(SceneObject, Transform.LocalAngles.Z, 0, MoveSeconds, Turn).OnDone(() =>
        {
            flies = false;
            Resume();
        });
    }

    private void Turn(float angle) => Transform.LocalAngles = new Vector3(0, 0, angle);
}
