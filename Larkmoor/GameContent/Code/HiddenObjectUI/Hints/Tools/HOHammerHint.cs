/*
 * Makes the sought things jump while the room shakes. StartHint notes a Jump for each thing,
 * Approach brings a crowded spot into view if needed, and Blow starts the shaking and the jumps.
 * Each thing that lands or is found leaves jumps through Land, and the last one calls finish. The
 * shaking runs apart from that and can outlast the hint, so StartHint and Dispose both call
 * EndSwing.
 */
using Larkmoor.HiddenObject;

namespace Larkmoor.HiddenObjectUI;

/// <summary>The hammer: a blow shakes the room, and everything that is sought jumps and bounces.</summary>
public sealed class HOHammerHint(HOHintManager manager) : HOHint(manager)
{
    public const string Path = "Items.HOTools.Hammer";
    private const float ViewSeconds = 0.5f, SinkSeconds = 0.5f, SwingSeconds = 1, SwingPeriod = 0.3f, Depth = 5;

    /// <summary>A thing in the air, with the shadows that it leaves below.</summary>
    private sealed class Jump(HOVisualObject thing)
    {
        private readonly List<(Transform Shadow, Vector3 Place)> shadows = [];

        internal HOVisualObject Thing => thing;
        /// <summary>
        /// The resting place, read when the jump is noted and so before the thing is raised or
        /// brought to the front.
        /// </summary>
        internal Vector3 Place { get; } = thing.Transform.Position;
        internal int Tween { get; set; } = -1;

        /// <summary>Found in the air, it flies on from there.</summary>
        internal bool Taken { get; set; }

        internal void Begin()
        {
            for (var i = 0; i < thing.Transform.ChildCount; i++) shadows.Add((thing.Transform[i], thing.Transform[i].LocalPosition));
        }

        internal void Rise(float height)
        {
            // Only Y is set, so the depth from MoveToTopZPosition stays. The shadows go down by
            // the same height: at 40 up they lie 40 lower within the thing, and so seem to stay on
            // the ground.
            thing.Transform.Position = thing.Transform.Position with { Y = Place.Y + height };
            foreach (var (shadow, place) in shadows) shadow.LocalPosition = place with { Y = place.Y - height };
        }
    }

    /// <summary>
    /// Things that have not landed yet.
    /// </summary>
    private readonly List<Jump> jumps = [];
    /// <summary>
    /// Heights and camera sizes from before the shaking; Sink works from these, so errors can't add
    /// up.
    /// </summary>
    private readonly List<(Transform Part, float Y)> background = [];
    private readonly List<(Camera Camera, float Size)> cameras = [];
    private Action? finish;
    private int swing = -1;

    public override void StartHint(Action finished)
    {
        finish = finished;
        // A former blow may still be swinging, and its shifted heights and sizes must not be noted
        // as the resting ones.
        EndSwing();
        foreach (var thing in ((HOGame)hintManager!.Game).HOActiveObjects)
        {
            jumps.Add(new Jump(thing));
            thing.VisualObjectStartAction += Land;
        }
        if (jumps.Count == 0)
        {
            finished();
            return;
        }
        if (CameraZoomer.Instance is not { } view)
        {
            Blow();
            return;
        }
        // The player can't zoom until FinishHint registers the view again.
        InstancesManager.InputManager.ZoomObjectRemove(view);
        if (view.IsZoom)
        {
            // Approach measures what the view shows, so it waits until the zooming out is over.
            view.OnZoomOutFinished += Approach;
            view.ZoomOut(ViewSeconds);
        }
        else Approach();
    }

    public override void FinishHint()
    {
        // Cleared before the remaining things land, or the last landing would call finish again.
        finish = null;
        if (CameraZoomer.Instance is { } view)
        {
            view.OnZoomOutFinished -= Approach;
            InstancesManager.InputManager.ZoomObjectRegistration(view);
        }
        while (jumps.Count > 0) Land(jumps[0]);
    }

    public override void Dispose()
    {
        FinishHint();
        EndSwing();
    }

    private void Approach()
    {
        if (finish is null || CameraZoomer.Instance is not { } view) return;
        view.OnZoomOutFinished -= Approach;
        // Everything may have been found while the view zoomed out; Land has then already finished
        // the hint.
        if (jumps.Count == 0) return;
        var focus = CalculateMassCentre(view);
        if (!focus.Exists || HOVisualObject.IsObjectEnteredInVisibleArea(focus))
        {
            Blow();
            return;
        }
        Tweens.Cancel(view.SceneObject);
        Tweens.Value(view.SceneObject, view.Transform.Position, focus.Transform.Position.Z(view.Transform.Position.Z), ViewSeconds, view.ClampCameraPosition).OnDone(Blow);
    }

    /// <summary>The thing with the most others close by, where the view is to go.</summary>
    private HOVisualObject CalculateMassCentre(CameraZoomer view)
    {
        var camera = view.copyToCameras.FirstOrDefault() ?? view.Get<Camera>()!;
        // With a size of 3 and an aspect of 4/3 the half sides are 4 and 3, so the reach is 5.
        var reach = new Vector2(camera.OrthographicSize * camera.Aspect, camera.OrthographicSize).Length();  // half the diagonal of what it shows
        // Each thing counts itself too, which adds one to all and doesn't change the choice.
        return jumps.MaxBy(a => jumps.Count(b => Vector2.Distance(a.Place.ToVector2(), b.Place.ToVector2()) < reach))!.Thing;
    }

    private void Blow()
    {
        if (finish is null) return;
        // Reads jumps to keep these things out of the background, so it comes before the loop,
        // which may remove some.
        Shake();
        // A copy, since Land removes from the list during the loop.
        foreach (var jump in jumps.ToArray())
        {
            if (!jump.Thing.Exists)
            {
                Land(jump);
                continue;
            }
            jump.Begin();
            jump.Thing.MoveToTopZPosition();
            var height = Randomizer.GetRandValue(30f, 50f);
            // Up in at most 0.2 seconds, down with bounces in at most 1. The fall's id replaces
            // the rise's, so that Land cancels the one that is running.
            jump.Tween = Tweens.Value(jump.Thing.SceneObject, 0, height, Randomizer.GetRandValue(0.15f, 0.2f), jump.Rise).Ease(Easing.OutQuad).OnDone(() =>
                jump.Tween = Tweens.Value(jump.Thing.SceneObject, height, 0, Randomizer.GetRandValue(0.5f, 1f), jump.Rise).Ease(Easing.OutBounce).OnDone(() => Land(jump)).Id).Id;
        }
        InstancesManager.AudioManager?.PlaySoundInGroup("Effects", "sledgehammer");
    }

    private void Land(HOVisualObject taken)
    {
        if (jumps.Find(j => j.Thing == taken) is not { } jump) return;
        // Set first, so that the landing leaves the thing where it is instead of putting it back
        // on the ground.
        jump.Taken = true;
        Land(jump);
    }

    /// <summary>Ends a thing's jump, since it is down again or was found in the air.</summary>
    private void Land(Jump jump)
    {
        // Otherwise the tween would go on setting the height of a found thing.
        Tweens.Cancel(jump.Tween);
        jumps.Remove(jump);
        if (jump.Thing.Exists)
        {
            jump.Thing.VisualObjectStartAction -= Land;
            if (!jump.Taken)
            {
                jump.Rise(0);
                jump.Thing.MoveToOrgZPosition();
            }
        }
        if (jumps.Count == 0) finish?.Invoke();
    }

    /// <summary>Shakes the room: it sinks and swings back. The view comes as much closer meanwhile, so that no edge shows.</summary>
    private void Shake()
    {
        if (sceneLayer is not null) CollectBackground(sceneLayer.Transform);
        if (CameraZoomer.Instance is { } view)
            foreach (var camera in view.copyToCameras.Count > 0 ? view.copyToCameras : [view.Get<Camera>()!]) cameras.Add((camera, camera.OrthographicSize));
        // Sinks for half a second, then swings for one. swing holds the id of the current stage,
        // so EndSwing can stop either; together they usually last longer than the jumps.
        swing = Tweens.Value(null, 0f, Depth, SinkSeconds, depth => Sink(depth, depth)).Ease(Easing.OutQuad).OnDone(() => swing = Tweens.Value(null, 0f, 1f, SwingSeconds, SwingBack).OnDone(EndSwing).Id).Id;
    }

    /// <summary>Places the room while it swings back, to and fro and less and less.</summary>
    private void SwingBack(float time)
    {
        // At time 0 the reach is 5, which joins the end of the sinking. At 0.15 it is about 1.77
        // and the cosine is -1, so the room stands 1.77 too high. At 1 it is about 0.005, and
        // EndSwing removes the rest.
        var reach = Depth * MathF.Pow(2, -10 * time);
        // The view comes closer by the full reach, without the cosine, so by at least as much as
        // the room is shifted.
        Sink(reach * MathF.Cos(time / SwingPeriod * MathF.Tau), reach);
    }

    private void Sink(float depth, float closer)
    {
        foreach (var (part, y) in background)
            if (part.SceneObject.Exists) part.Position = part.Position with { Y = y - depth };
        foreach (var (camera, size) in cameras)
            if (camera.Exists) camera.OrthographicSize = size - closer;
    }

    /// <summary>Ends the shaking and puts everything back at its place.</summary>
    private void EndSwing()
    {
        Tweens.Cancel(swing);
        // Must come before the lists are cleared, as they hold the places to return to. With empty
        // lists it does nothing, so EndSwing may be called at any time.
        Sink(0, 0);
        background.Clear();
        cameras.Clear();
        swing = -1;
    }

    /// <summary>All pictures but those that jump; what lies below a picture moves with it.</summary>
    private void CollectBackground(Transform above)
    {
        for (var i = 0; i < above.ChildCount; i++)
        {
            var part = above[i];
            // The search goes down only where there is no picture, or where a camera sits;
            // entering a picture's children would shift them twice.
            if (part.SceneObject.Sprite() is null || part.SceneObject.Get<Camera>() is not null) CollectBackground(part);
            else if (!jumps.Exists(j => j.Thing.Transform == part)) background.Add((part, part.Position.Y));
        }
    }
}
