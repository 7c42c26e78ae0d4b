/*
 * The common part of tools whose lens finds objects by distance. HOSeekingHint makes the lens,
 * plays its sounds and keeps the round's tap failure counter off until FinishHint. In each frame
 * GUISeekingDetector looks for the nearest sought object, passes it to Feel, and calls Take after
 * a second of holding. A subclass must call Resume when its Take is done, or the search stays
 * halted. After timerDelay seconds the lens fades and OnFinishEvent calls the finish callback.
 */
using Larkmoor.HiddenObject;

namespace Larkmoor.HiddenObjectUI;

/// <summary>A tool whose lens feels for what is sought, and takes what it is held over for a second.</summary>
public abstract class HOSeekingHint<T>(HOHintManager manager) : HOManuallyHint(manager) where T : GUISeekingDetector
{
    private HOGame? hoGame;
    private SoundObject.SoundObjectReference loop = SoundObject.SoundObjectReference.Empty;

    protected abstract (string Template, string StartSound, string LoopSound) Look { get; }

    public override void StartHint(Action finish)
    {
        hoGame = (HOGame)hintManager!.Game;
        if (MakeLens<T>(Look.Template) is not { } lens)
        {
            finish();
            return;
        }
        lens.OnFinishEvent += finish;
        InstancesManager.AudioManager?.PlaySoundInGroup("Effects", Look.StartSound);
        loop = InstancesManager.AudioManager?.PlaySoundInGroup("Effects", Look.LoopSound) ?? loop;
        hoGame.DeactivateTapFailureCounter();
    }

    public override void FinishHint()
    {
        // Null if the tool was not started or has already finished, so the counter is switched on
        // once per use.
        hoGame?.ActivateTapFailureCounter(false);
        hoGame = null;
        base.FinishHint();
    }

    public override void Dispose()
    {
        loop.Reference?.Stop();
        base.Dispose();
    }
}

public abstract class GUISeekingDetector : GUIDetector
{
    private const float HoldSeconds = 1, FadeSeconds = 0.33f;

    /// <summary>Raised when the lens's time is over.</summary>
    public event Action? OnFinishEvent;

    /// <summary>How long it works, in seconds of the round.</summary>
    public float timerDelay = 20;

    private HOGame? round;
    private List<HOVisualObject>? detectedObjects;
    private float held;
    private bool taking;

    /// <summary>
    /// The middle of the lens may reach the very edge of its area, so that objects lying there can
    /// be held over too.
    /// </summary>
    protected override Vector2 Margin => default;

    public override void OnEnableManual()
    {
        base.OnEnableManual();
        round = HOController.Instance.HOActivator?.HOGame;
        if (round is not null) round.OnObjectEndAction += LookAgain;
        Tweens.AfterSeconds(SceneObject, timerDelay, End);
    }

    protected override void EachFrame()
    {
        // Null means out of date: LookAgain clears the list when an object is done, and the next
        // frame fetches it and tells Detect. Without a round the list is empty.
        if (detectedObjects is null) Detect(detectedObjects = round?.HOActiveObjects ?? []);
        if (taking || SuitableCamera is not { } camera) return;
        var (place, nearest, distance) = (PlaceInRoom, (HOVisualObject?)null, float.MaxValue);
        foreach (var thing in detectedObjects)
        {
            // Where the room is seen in halves, only objects of the half below the lens count.
            // Those without a collider cannot be felt.
            if (!thing.Exists || thing.ObjectInPickUpProcess || thing.MyHOObject?.SuitableCamera != camera || thing.Get<Collider>() is not { } body) continue;
            // The place is moved to the depth of the collider's centre, so only the flat distance
            // counts; it is 0 while the middle lies within the bounds.
            var away = Vector2.Distance(body.Bounds.ClosestPoint(place.Z(body.Bounds.Center.Z)).ToVector2(), place.ToVector2());
            if (away < distance) (nearest, distance) = (thing, away);
        }
        // From reference pixels to screen pixels to world units. On a screen 1536 high, 100
        // becomes 200 pixels; at 100 pixels per world unit the radius is 2, and an object 0.5 away
        // gives a strength of 0.75.
        var radius = RadiusInPixels * PixelsPerUnit / PixelsPerWorld(camera);
        Feel(nearest, place, Math.Clamp(1 - distance / radius, 0, 1));
        // Grows only while the middle is over an object; a single frame beside it starts the
        // second anew. With no candidate the distance is float.MaxValue, so nearest is not null
        // when Take is reached.
        held = distance <= 0 ? held + Clock.Delta : 0;
        if (held < HoldSeconds) return;
        (held, taking) = (0, true);
        // Switching the mover off also ends a drag in progress, and leaves the lens to the tweens
        // of Take.
        GUIDetectorMover?.Enabled = false;
        Take(nearest!, camera);
    }

    protected override void WhenDestroyed()
    {
        if (round is not null) round.OnObjectEndAction -= LookAgain;
        base.WhenDestroyed();
    }

    protected static float PixelsPerWorld(Camera camera) => (camera.WorldToScreen(Vector3.UnitX) - camera.WorldToScreen(Vector3.Zero)).Length();

    /// <summary>Tells the lens which things are sought now.</summary>
    protected virtual void Detect(List<HOVisualObject> sought) { }

    /// <param name="strength">1 over a thing, 0 far from all.</param>
    protected virtual void Feel(HOVisualObject? nearest, Vector3 place, float strength) { }

    /// <summary>It was held over a thing, and the player does not move it until <see cref="Resume"/>.</summary>
    protected abstract void Take(HOVisualObject thing, Camera camera);

    protected void Resume()
    {
        taking = false;
        GUIDetectorMover?.Enabled = true;
    }

    private void LookAgain(HOObject found) => detectedObjects = null;

    private void End()
    {
        // Keeps EachFrame from starting another Take during the fade; the event follows 0.33
        // seconds later.
        taking = true;
        if (Widget is not null) Tweens.Alpha(Widget, 0, FadeSeconds);
        Tweens.AfterSeconds(SceneObject, FadeSeconds, () => Guard.Each(OnFinishEvent));
    }
}
