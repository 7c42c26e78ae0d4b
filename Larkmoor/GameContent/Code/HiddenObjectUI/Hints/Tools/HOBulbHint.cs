/*
 * Lights up one sought thing, or a pair, with sparks that fly from the bulb's button. StartHint
 * lets Choose pick the things, makes the sparks and starts Fly, if needed after moving the view.
 * Each spark's arrival calls Shine, which lights its thing through LightUp; the first one also
 * calls finish. selectObjects holds what is still to be lit, and Forget takes out what the player
 * finds meanwhile. The bursts outlast the hint and end by their own timers, counted in
 * boomEffectCounter.
 */
using Larkmoor.HiddenObject;

namespace Larkmoor.HiddenObjectUI;

/// <summary>The light bulb: a spark flies from its button to a thing that is sought, the view follows, and the thing shines.</summary>
public sealed class HOBulbHint(HOHintManager manager) : HOHint(manager)
{
    public const string Path = "Items.HOTools.LightBulb";
    private const float MoveSeconds = 0.5f, ScrollSeconds = 2, FlySeconds = 0.5f, StartSeconds = 0.5f, ShineSeconds = 3;

    /// <summary>The spark appears; then it flies off.</summary>
    public event Action<HOVisualObject>? StartShoot, FinishShoot;

    private readonly List<SceneObject> psList = [];
    private readonly List<HOVisualObject> selectObjects = [];

    /// <summary>How many bursts play on each thing.</summary>
    private readonly Dictionary<HOVisualObject, int> boomEffectCounter = [];
    private Action? finish;
    private SceneObject? holder;

    /// <summary>What is shown, or the first of two.</summary>
    public HOVisualObject? SelectObject
    {
        get => selectObjects.FirstOrDefault();
        set
        {
            // Removing first lets a thing already in the list move to the front instead of
            // standing there twice.
            selectObjects.Remove(value!);
            selectObjects.Insert(0, value!);
        }
    }

    /// <summary>
    /// True when the next use would pick just things whose bursts still play. A pair with one of
    /// the two shining gives false.
    /// </summary>
    public override bool StillShows => Choose((HOGame)hintManager!.Game) is [_, ..] next && next.TrueForAll(boomEffectCounter.ContainsKey);

    private static SceneObject? FlyingLayer => HOController.Instance.HOActivator?.HOGame?.HOPanelViewController?.View?.FlyingPanel?.View?.SceneObject;

    public override void StartHint(Action finished)
    {
        var game = (HOGame)hintManager!.Game;
        // Must come before the list is emptied, since it takes Forget off the things that are in
        // it.
        ClearSparks();
        selectObjects.Clear();
        selectObjects.AddRange(Choose(game));
        if (selectObjects.Count == 0)
        {
            finished();
            return;
        }
        finish = finished;
        // Comes before the sparks are made, so a handler that sets SelectObject still decides
        // where they go.
        Guard.Each(StartShoot, selectObjects[^1]);
        MakeSparks(game);
        if (CameraZoomer.Instance is not { } view)
        {
            Fly();
            return;
        }
        view.ResetMove(default);
        var visible = selectObjects.TrueForAll(HOVisualObject.IsObjectEnteredInVisibleArea);
        // A pair that isn't wholly in view gets the zoomed-out room, and the sparks start at once.
        // In the other cases zooming stops, and holder notes this for FinishHint.
        if (!visible && selectObjects.Count > 1) view.ZoomOutInPoint(view.SensitiveAreaRect.Center, MoveSeconds, ScrollSeconds);
        else CameraZoomer.StopZoom(holder = game.MainPanelViewController!.View!.SceneObject);
        if (visible || selectObjects.Count > 1) Fly();
        else
        {
            // A move still running would pull the view elsewhere at the same time.
            Tweens.Cancel(view.SceneObject);
            // The goal keeps the view's own depth and takes just X and Y from the thing.
            var (from, to) = (view.Transform.Position, selectObjects[0].Transform.Position.Z(view.Transform.Position.Z));
            Tweens.Value(view.SceneObject, from, to, MoveSeconds, view.ClampCameraPosition).OnDone(Fly);
        }
        InstancesManager.AudioManager?.PlaySoundInGroup("Effects", "lamp_fly");
    }

    public override void FinishHint()
    {
        // Null marks the hint as ended: a late Fly returns, and a late Shine has nothing to call.
        finish = null;
        if (holder.Exists) CameraZoomer.RunZoom(holder);
        holder = null;
    }

    public override void Dispose()
    {
        FinishHint();
        ClearSparks();
        StartShoot = FinishShoot = null;
    }

    /// <summary>What is shown next. Of a pair that is the twin of the thing that waits for it, or else both.</summary>
    private static List<HOVisualObject> Choose(HOGame game)
    {
        if (game.HOActiveObjects is not [var first, ..] findable) return [];
        if (HOGamePairAddition.Of(game) is not { } pairs) return [first];
        var waiting = pairs.ItemSelected?.ThisVO;
        var reference = waiting ?? first;
        // Twins are two pictures that belong to the same scene object.
        var twin = findable.Find(v => v != reference && v.MyHOObject?.SceneObject == reference.MyHOObject?.SceneObject);
        // Take A1, B1, A2 as findable. With nothing waiting, A1 and A2 are shown; with A1 waiting,
        // A2 alone; with B1 waiting and no twin to be found, A1.
        return (waiting, twin) switch
        {
            (null, null) => [first],
            (null, _) => [first, twin],
            (_, null) => [first],
            _ => [twin],
        };
    }

    private void MakeSparks(HOGame game)
    {
        // Without the layer or the button there are no sparks, and Fly lights the things directly.
        if (FlyingLayer is not { } layer || game.MainPanelViewController?.View?.GetHitElement(Path)?.Sprite is not { } bulb) return;
        Make(LoadableResources.HintBulbStartParticles)?.DestroyLater(StartSeconds);
        foreach (var target in selectObjects)
        {
            if (Make(LoadableResources.HintBulbParticles) is { } spark) psList.Add(spark);
            target.VisualObjectStartAction += Forget;
        }

        SceneObject? Make(string path)
        {
            if (LoadableResources.LoadEffect(path) is not { } template) return null;
            var effect = SceneObject.Copy(template, layer);
            effect.Name = template.Name;
            effect.SetSceneLayerRecursively();
            effect.Transform.Position = bulb.Transform.Position;
            return effect;
        }
    }

    /// <summary>Takes the light off a thing that the player has found meanwhile.</summary>
    private void Forget(HOVisualObject taken)
    {
        taken.VisualObjectStartAction -= Forget;
        selectObjects.Remove(taken);
    }

    private void Fly()
    {
        // Fly may be called by the end of the view's move, after the hint has ended.
        if (finish is null) return;
        // The player found everything while the view moved, so there is nothing left to light.
        if (selectObjects.Count == 0)
        {
            finish();
            return;
        }
        // A copy, because Forget may shorten the list while the sparks are flying.
        var targets = selectObjects.ToArray();
        for (var i = 0; i < targets.Length; i++)
        {
            // The callbacks need their own number; the loop's i would have moved on by the time
            // they run.
            var (target, number) = (targets[i], i);
            if (i < psList.Count && InstancesManager.SceneLayersManager.GUICamera is { } camera)
            {
                // The thing is seen by the room's camera and the spark by the interface camera, so
                // the place is converted; the spark keeps its depth.
                var goal = target.Transform.Position.CamToCam_ConvertPosition(target.MyHOObject?.SuitableCamera, camera, psList[i].Transform.Position.Z);
                Tweens.Move(psList[i], goal, FlySeconds).OnDone(() => Shine(target, number));
            }
            else Shine(target, number);
        }
        Guard.Each(FinishShoot, targets[0]);
    }

    private void Shine(HOVisualObject target, int number)
    {
        // The spark has arrived, so a find from now on no longer concerns the list.
        target.VisualObjectStartAction -= Forget;
        if (number < psList.Count && psList[number].Exists)
        {
            psList[number].Get<ParticleSystem>()?.Stop();
            psList[number].DestroyLater(1);
        }
        // A thing found during the flight is not lit, but the hint still has to end below.
        if (target is { Exists: true, ObjectInPickUpProcess: false }) LightUp(target);
        // With a pair this runs twice; the first alone plays the sound and finishes.
        if (number > 0) return;
        InstancesManager.AudioManager?.PlaySoundInGroup("Effects", "lamp_end");
        finish?.Invoke();
    }

    private void LightUp(HOVisualObject target)
    {
        target.MoveToTopZPosition();
        if (target.MakeEffect(LoadableResources.HintBulbParticlesBoom) is not { } burst) return;
        burst.Transform.Position = target.Transform.Position + Vector3.UnitZ;
        // Used twice within three seconds, a thing has count 2. The end of the first burst lowers
        // it to 1 and leaves the thing in front; the second removes the entry and sends it back.
        boomEffectCounter[target] = boomEffectCounter.GetValueOrDefault(target) + 1;
        Tweens.AfterSeconds(burst, ShineSeconds, () =>
        {
            burst.DestroyLater();
            if (--boomEffectCounter[target] > 0) return;
            boomEffectCounter.Remove(target);
            if (target is { Exists: true, ObjectInPickUpProcess: false }) target.MoveToOrgZPosition();
        });
    }

    private void ClearSparks()
    {
        foreach (var spark in psList)
            if (spark.Exists) spark.DestroyNow();
        psList.Clear();
        foreach (var target in selectObjects) target.VisualObjectStartAction -= Forget;
    }
}
