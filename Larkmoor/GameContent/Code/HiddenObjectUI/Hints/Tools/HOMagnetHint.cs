/*
 * Runs a hint that takes up to four sought things out of a room with a magnet and then reports
 * back. StartHint picks the things, zooms the view out and schedules one Pull for each; Pull sends
 * a copy of the thing's picture to a pole and ends in Arrive. MagnetObjects holds what has not
 * arrived yet, and when Arrive empties it the magnet shrinks and the caller's callback is invoked.
 * That callback clears nothing up here: FinishHint, also reached through Dispose, removes the
 * magnet and gives the view back.
 */
using Larkmoor.HiddenObject;

namespace Larkmoor.HiddenObjectUI;

/// <summary>The magnet: hangs over the room and plucks up to four things out of it, one after another.</summary>
public sealed class HOMagnetHint(HOHintManager manager) : HOHint(manager)
{
    public const string Path = "Items.HOTools.Magnet";
    private const int maxHOCountForMagnet = 4, Scatter = 10;
    /// <summary>
    /// The times fit together: the magnet is full size after 0.5 s, before the first pull at 1 s,
    /// and hiding ends 1.5 + 0.7 = 2.2 s after the last arrival, just before the callback at 2.3 s.
    /// </summary>
    private const float FirstSeconds = 1, NextSeconds = 0.75f, PullSeconds = 2, CatchSeconds = 1, HideSeconds = 1.5f, EndSeconds = 2.3f, ViewSeconds = 0.5f;

    /// <summary>What is still to arrive, and the copies that hang on the poles.</summary>
    private readonly List<HOVisualObject> MagnetObjects = [];
    private readonly List<SceneObject> effects = [];
    private SceneObject? magnet;
    private GUIMagnetDetector? magnetDetector;
    private Action? finish;
    private bool pairsMode;
    /// <summary>
    /// Null while the view is untouched; FinishHint then leaves the view alone.
    /// </summary>
    private bool? prevZoomScrollMode;

    private HOGame Round => (HOGame)hintManager!.Game;

    public override void StartHint(Action finished)
    {
        finish = finished;
        var targets = Round.GetHOActiveObjectsToTargetAmount(Math.Min(HOController.Instance.HowMuchObjectsAreActive, maxHOCountForMagnet));
        var pairs = HOGamePairAddition.Of(Round);
        pairsMode = pairs is not null;
        pairs?.DeSelect();
        // Pairs need an even number: of three things the last is dropped, and of one nothing is
        // left, which ends the hint below.
        if (pairsMode && targets.Count % 2 == 1) targets.RemoveAt(targets.Count - 1);
        if (targets.Count == 0)
        {
            finished();
            return;
        }
        if (CameraZoomer.Instance is { } view)
        {
            prevZoomScrollMode = view.CanMove;
            view.ZoomOut(ViewSeconds);
            InstancesManager.InputManager.ZoomObjectRemove(view);
        }
        MakeMagnet();
        MagnetObjects.AddRange(targets);
        for (var i = 0; i < targets.Count; i++)
        {
            var target = targets[i];
            target.MyHOObject?.DisconnectInputSink();
            target.Get<HOVisualObjectPair>()?.StopSelectAnimation();
            target.MoveToTopZPosition();
            Round.ToShowInGUI(target.MyHOObject!);
            // While this is set, the list's SetAlpha leaves the thing's name alone.
            target.ObjectInPickUpProcess = true;
            // Four things are pulled at 1, 1.75, 2.5 and 3.25 s.
            Tweens.AfterSeconds(magnet, FirstSeconds + NextSeconds * i, () => Pull(target));
        }
        InstancesManager.AudioManager?.PlaySoundInGroup("Effects", "magnet");
    }

    public override void FinishHint()
    {
        // Cleared first, so that a timer still pending from Arrive finds nothing to invoke.
        finish = null;
        if (CameraZoomer.Instance is { } view && prevZoomScrollMode is { } before)
        {
            view.CanMove = before;
            InstancesManager.InputManager.ZoomObjectRegistration(view);
        }
        prevZoomScrollMode = null;
        foreach (var copy in effects)
            if (copy.Exists) copy.DestroyNow();
        effects.Clear();
        MagnetObjects.Clear();
        if (magnet.Exists) magnet.DestroyNow();
        (magnet, magnetDetector) = (null, null);
    }

    public override void Dispose() => FinishHint();

    private void MakeMagnet()
    {
        if (LoadableResources.LoadEffect(LoadableResources.HintMagnet) is not { } template || InstancesManager.WindowsManager.UIRoot is not { } root) return;
        magnet = SceneObject.Copy(template, root.SceneObject);
        magnet.Name = Path;
        magnet.SetSceneLayerRecursively();
        magnetDetector = magnet.GetBelow<GUIMagnetDetector>();
        magnetDetector?.OnEnableManual();
    }

    /// <summary>The thing's picture is drawn to a pole, swings there and hangs on.</summary>
    private void Pull(HOVisualObject target)
    {
        if (!target.Exists)
        {
            Arrive(target);
            return;
        }
        target.MyHOObject?.BeTaken();
        target.FadeShadow();
        // Without a picture to fly, the thing still counts as arrived; otherwise MagnetObjects
        // would not empty and the hint would not end.
        if (magnet?.GetBelow<UIPanel>() is not { } panel || magnetDetector?.GetPosition() is not { } pole || target.PlacementUISprite(panel) is not { } copy)
        {
            Arrive(target);
            return;
        }
        if (LoadableResources.LoadEffect(LoadableResources.HintMagnetTrail) is { } trail) SceneObject.Copy(trail, copy.SceneObject).SetSceneLayerRecursively();
        var pull = Tweens.Move(copy.SceneObject, pole.Position.Z(copy.Transform.Position.Z), PullSeconds).Ease(Easing.InElastic).Id;
        Tweens.AfterSeconds(copy.SceneObject, CatchSeconds, () =>
        {
            // The 2 s move is cut off after 1 s, before the copy changes its parent, or it would
            // go on pulling against the local swing below.
            Tweens.Cancel(pull);
            copy.Transform.SetParent(pole, keepWorld: true);
            copy.ParentHasChanged();
            copy.Depth = 2;
            var place = new Vector3(Randomizer.GetRandValue(-Scatter, Scatter), Randomizer.GetRandValue(-Scatter, Scatter), 0);
            var hang = Tweens.MoveLocal(copy.SceneObject, place, CatchSeconds).Ease(Easing.OutElastic);
            // Of a pair the list waits for the first only.
            if (pairsMode && Round.HOPanelViewController?.View?.PanelLayer.GetIndex(target.MyHOObject!) % 2 == 1) Arrive(target);
            else
            {
                // Also reached when the thing has no slot, as -1 % 2 is -1 and not 1.
                effects.Add(copy.SceneObject);
                hang.OnDone(() => Arrive(target));
            }
        });
    }

    private void Arrive(HOVisualObject target)
    {
        // A thing counts once, and after FinishHint has emptied the list a late call stops here.
        if (!MagnetObjects.Remove(target)) return;
        if (target.Exists) target.EndAction();
        if (MagnetObjects.Count > 0) return;
        Tweens.AfterSeconds(magnet, HideSeconds, () => magnetDetector?.Hide());
        Tweens.AfterSeconds(magnet, EndSeconds, () => finish?.Invoke());
    }
}

/// <summary>The magnet itself: what it pulls hangs on its poles.</summary>
public sealed class GUIMagnetDetector : GUIDetector
{
    private const float ShowSeconds = 0.5f, HideSeconds = 0.7f;

    public List<SceneObject> magnetPoints = [];

    /// <summary>
    /// A pole is not used up, so several copies may hang on the same one.
    /// </summary>
    public Transform? GetPosition() => Randomizer.GetRandomElement(magnetPoints)?.Transform;

    public override void OnEnableManual()
    {
        base.OnEnableManual();
        Transform.LocalScale = new Vector3(0.01f);
        Tweens.Scale(SceneObject, Vector3.One, ShowSeconds).Ease(Easing.OutBack);
    }

    public void Hide() => Tweens.Scale(SceneObject, new Vector3(0.01f), HideSeconds).Ease(Easing.InBack);
}
