/*
 * Sends a boomerang around the room to mark up to three sought things. StartHint picks the targets
 * and makes the boomerang; MoveToObject then flies to the first target left, Mark puts an effect
 * on it and calls MoveToObject again, until the list is empty and Leave flies out and calls
 * finish. If the player finds the current target first, Lose breaks off the tour. FinishHint
 * removes the boomerang and the markers and gives zooming back to the player.
 */
using Larkmoor.HiddenObject;

namespace Larkmoor.HiddenObjectUI;

/// <summary>The boomerang: flies by itself to up to three things, one after another, and leaves a mark on each.</summary>
public sealed class HOBoomerangHint(HOHintManager manager) : HOHint(manager)
{
    public const string Path = "Boomerang";
    private const int maxItemsCount = 3, BorderTries = 11;
    private const float moveTime = 2, ViewSeconds = 0.5f, ScrollSeconds = 1.5f, LeaveSeconds = 1, SpinSeconds = 0.6f, Below = -100;

    private readonly List<HOVisualObject> destinationObjects = [], hovs = [];
    private readonly List<SceneObject> markers = [];
    private SceneObject? boomerang;
    private Action? finish;
    private HOVisualObject? sought;
    private SoundObject.SoundObjectReference loop = SoundObject.SoundObjectReference.Empty;
    /// <summary>
    /// Ids of the running flight and of the running view move, kept so that either can be
    /// cancelled.
    /// </summary>
    private int flight = -1, scroll = -1;

    private static Camera GUICamera => InstancesManager.SceneLayersManager.GUICamera!;

    public override void StartHint(Action finished)
    {
        finish = finished;
        var game = (HOGame)hintManager!.Game;
        // Asks for one to three things: 5 active ones give 3, and 0 still asks for 1, which may
        // bring an empty list.
        destinationObjects.AddRange(game.GetHOActiveObjectsToTargetAmount(Math.Clamp(HOController.Instance.HowMuchObjectsAreActive, 1, maxItemsCount)));
        if (destinationObjects.Count == 0 || LoadableResources.LoadEffect(LoadableResources.HintBoomerang) is not { } template || InstancesManager.WindowsManager.UIRoot is not { } root)
        {
            finished();
            return;
        }
        if (CameraZoomer.Instance is { } view)
        {
            view.ZoomOut(ViewSeconds);
            // The player can't zoom during the tour; FinishHint registers the view again.
            InstancesManager.InputManager.ZoomObjectRemove(view);
        }
        boomerang = SceneObject.Copy(template, root.SceneObject);
        boomerang.Name = Path;
        boomerang.SetSceneLayerRecursively();
        UIPanel.PushBack(boomerang);
        // It starts at its button, at its own depth, or else at the middle of the screen's width
        // and half the dock's height.
        boomerang.Transform.Position = game.MainPanelViewController?.View?.GetHitElement(Path)?.Transform.Position.Z(boomerang.Transform.Position.Z)
            ?? OnScreen(new Vector2(Screen.Width / 2f, HOGame.DockHeight / 2));
        // Only the first child spins, so the turning doesn't mix with the moves of the whole.
        Tweens.Rotate(boomerang.Transform[0].SceneObject, Vector3.UnitZ, -360, SpinSeconds).Repeat(Tween.Endless);
        InstancesManager.AudioManager?.PlaySoundInGroup("Effects", "boomerang_start");
        loop = InstancesManager.AudioManager?.PlaySoundInGroup("Effects", "boomerang_loop") ?? loop;
        Tweens.AfterSeconds(boomerang, ViewSeconds, () => MoveToObject(scrolled: false));
    }

    public override void FinishHint()
    {
        // Cleared first, so that a late end of the leaving flight calls nothing.
        finish = null;
        loop.Reference?.Stop();
        Seek(null);
        Tweens.Cancel(scroll);
        destinationObjects.Clear();
        foreach (var marker in markers)
            if (marker.Exists) Fade(marker);
        markers.Clear();
        // Things being picked up are left alone, since moving them would disturb their flight.
        foreach (var thing in hovs)
            if (thing is { Exists: true, ObjectInPickUpProcess: false }) thing.MoveToOrgZPosition();
        hovs.Clear();
        // No boomerang means that StartHint gave up early or that this has run before, so zooming
        // was not taken away.
        if (!boomerang.Exists) return;
        boomerang.DestroyNow();
        if (CameraZoomer.Instance is { } view) InstancesManager.InputManager.ZoomObjectRegistration(view);
    }

    public override void Dispose() => FinishHint();

    /// <summary>Flies to the next thing. If that is out of view, it flies off to an edge while the view goes there.</summary>
    private void MoveToObject(bool scrolled)
    {
        // The player may have found later targets since the start.
        destinationObjects.RemoveAll(static thing => !thing.Exists || thing.ObjectInPickUpProcess);
        if (destinationObjects is not [var target, ..] || target.MyHOObject?.SuitableCamera is not { } camera)
        {
            Leave();
            return;
        }
        Seek(target);
        InstancesManager.AudioManager?.PlaySoundInGroup("Effects", "boomerang_rico");
        // After one view move the thing counts as reachable even if it is still out of view;
        // otherwise the view could be moved for it again and again.
        if (scrolled || HOVisualObject.IsObjectEnteredInVisibleArea(target) || CameraZoomer.Instance is not { } view)
        {
            // The thing's place goes through its own camera to a pixel, which OnScreen turns into
            // a place for the interface camera.
            Fly(camera.WorldToScreen(target.Transform.Position).ToVector2(), Easing.InOutQuad, () => Mark(target));
            return;
        }
        Tweens.Cancel(scroll);
        scroll = Tweens.Value(view.SceneObject, view.Transform.Position, target.Transform.Position.Z(view.Transform.Position.Z), ScrollSeconds, view.ClampCameraPosition).Id;
        Fly(GetBorderPoint(), Easing.Linear, () => MoveToObject(scrolled: true));
    }

    private void Fly(Vector2 pixel, Easing easing, Action arrive)
    {
        // Time grows with distance, so the average speed stays the same: at scale 1, half the
        // screen's diagonal takes one second. Very short ways still take 0.1.
        var seconds = moveTime * Platformer.CurRetinaScale * Vector2.Distance(pixel, Pixel) / Diagonal;
        flight = Tweens.Move(boomerang!, OnScreen(pixel), Math.Max(seconds, 0.1f)).Ease(easing).OnDone(arrive).Id;
    }

    private Vector2 Pixel => GUICamera.WorldToScreen(boomerang!.Transform.Position).ToVector2();
    private static float Diagonal => new Vector2(Screen.Width, Screen.Height).Length();
    private Vector3 OnScreen(Vector2 pixel) => GUICamera.ScreenToWorld(pixel.ToVector3()).Z(boomerang!.Transform.Position.Z);

    private Vector2 GetBorderPoint()
    {
        var area = CameraZoomer.Instance!.SensitiveAreaRect;
        var point = area.Center;
        for (var i = 0; i < BorderTries; i++)
        {
            var along = new Vector2(Randomizer.GetRandValue(area.X, area.MaxX), Randomizer.GetRandValue(area.Y, area.MaxY));
            // Pushes a random point onto one of the four edges by replacing either X or Y.
            point = Randomizer.GetRandOneMinusOne() == 1 ? along with { X = Randomizer.GetRandOneMinusOne() == 1 ? area.X : area.MaxX } : along with { Y = Randomizer.GetRandOneMinusOne() == 1 ? area.Y : area.MaxY };
            // Wants an edge point at least half a diagonal away, so that the flight is long enough
            // to see; after 11 tries the last point is taken.
            if (Vector2.Distance(point, Pixel) >= Diagonal / 2) break;
        }
        return point;
    }

    private void Mark(HOVisualObject target)
    {
        // Must come before the next flight, or finding this marked thing later would end the tour.
        Seek(null);
        // MoveToObject takes the first of the list, so a target left in it would be visited again.
        destinationObjects.Remove(target);
        if (target is { Exists: true, ObjectInPickUpProcess: false })
        {
            hovs.Add(target);
            target.MoveToTopZPosition();
            if (target.MakeEffect(LoadableResources.HintBoomerangMarker) is { } marker)
            {
                marker.Transform.Position = target.Transform.Position + Vector3.UnitZ;
                markers.Add(marker);
                // The marker goes as soon as its thing is found; Fade copes with one that is
                // already gone.
                target.VisualObjectStartAction += found => Fade(marker);
            }
        }
        MoveToObject(scrolled: false);
    }

    /// <summary>Notes the thing that it flies to, to leave when the player finds that first.</summary>
    private void Seek(HOVisualObject? target)
    {
        // The old target is let go before the new one is noted, so at most one thing can trigger
        // Lose.
        if (sought is not null) sought.VisualObjectStartAction -= Lose;
        if (target is not null) target.VisualObjectStartAction += Lose;
        sought = target;
    }

    private void Lose(HOVisualObject found)
    {
        // Without this the arrival would still mark the thing or go on to the next.
        Tweens.Cancel(flight);
        Leave();
    }

    private void Leave()
    {
        loop.Reference?.Stop();
        Seek(null);
        Tweens.Cancel(scroll);
        // The goal lies 100 pixels below the screen, so finish comes only once the boomerang is
        // out of sight.
        flight = Tweens.Move(boomerang!, OnScreen(Pixel with { Y = Below }), LeaveSeconds).Ease(Easing.InCubic).OnDone(() => finish?.Invoke()).Id;
    }

    private static void Fade(SceneObject marker)
    {
        if (!marker.Exists) return;
        // Stopped particles get a second to die away before the object goes.
        marker.Get<ParticleSystem>()?.Stop();
        marker.DestroyLater(1);
    }
}
