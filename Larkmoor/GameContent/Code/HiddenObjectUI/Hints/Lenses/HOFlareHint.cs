/*
 * Widens the lamp's light for ten seconds and undoes that afterwards. StartHint needs the lamp of
 * HOFlashLightHint with its hole in the scene; without them it finishes at once. Two tweens then
 * run side by side: light scales the hole, while count drives the timer and calls finish at its
 * end. FinishHint stops both and puts back the hole, the lens mover and the view's setting, and
 * Dispose does the same.
 */
using Larkmoor.HiddenObject;

namespace Larkmoor.HiddenObjectUI;

/// <summary>The flare: for a while the lamp lights almost all of the room. The view can be dragged then, and misses count.</summary>
public sealed class HOFlareHint(HOHintManager manager) : HOHint(manager)
{
    public const string Path = "Items.HOTools.Beetle";
    private const float Wide = 15, GrowSeconds = 2, HoldSeconds = 6, AllSeconds = 2 * GrowSeconds + HoldSeconds;

    private HOHintVisualElementTimer? visualElementTimer;
    private TweenSequence? light;
    private int count = -1;
    private bool? prevZoomScrollMode;

    private static HOGame? Round => HOController.Instance.HOActivator?.HOGame;

    public override void StartHint(Action finish)
    {
        var lamp = HOFlashLightHint.Instance;
        if (lamp is not { SceneDetector: { Exists: true } hole })
        {
            finish();
            return;
        }
        visualElementTimer = hintManager!.Game.MainPanelViewController?.View?.GetHitElement(Path)?.Get<HOHintVisualElementTimer>();
        visualElementTimer?.TurnOnOff(true);
        // The right side is read first, so the old CanMove is kept before true replaces it.
        if (CameraZoomer.Instance is { } view) (prevZoomScrollMode, view.CanMove) = (view.CanMove, true);
        Hold(true);
        // Light and count are of the same time, so a pause holds both.
        light = new TweenSequence().Append(() => Tweens.Scale(hole, new Vector3(Wide), GrowSeconds).Ease(Easing.InOutSine))
            .Pause(HoldSeconds).Append(() => Tweens.Scale(hole, Vector3.One, GrowSeconds).Ease(Easing.InOutSine));
        light.Start();
        // The value falls from 10 to 0; at 7 the timer gets 3 seconds gone and 7 left.
        count = Tweens.Value(hole, AllSeconds, 0f, AllSeconds, left => visualElementTimer?.TimerOnTick(AllSeconds - left, left)).OnDone(finish).Id;
        InstancesManager.AudioManager?.PlaySoundInGroup("Effects", "booster_flashlight");
        Round?.ActivateTapFailureCounter(true);
    }

    public override void FinishHint()
    {
        Tweens.Cancel(count);
        light?.Cancel();
        (count, light) = (-1, null);
        // When ended early, the hole may have any size between 1 and 15.
        if (HOFlashLightHint.Instance is { SceneDetector: { Exists: true } hole }) hole.Transform.LocalScale = Vector3.One;
        Hold(false);
        if (visualElementTimer.Exists) visualElementTimer.TurnOnOff(false);
        if (prevZoomScrollMode is { } before) CameraZoomer.Instance?.CanMove = before;
        if (prevZoomScrollMode is not null) Round?.DeactivateTapFailureCounter();
        prevZoomScrollMode = null;
    }

    public override void Dispose() => FinishHint();

    private static void Hold(bool still)
    {
        if (HOFlashLightHint.Instance is { GUIDetector.GUIDetectorMover: { Exists: true } mover }) mover.Enabled = !still;
    }
}
