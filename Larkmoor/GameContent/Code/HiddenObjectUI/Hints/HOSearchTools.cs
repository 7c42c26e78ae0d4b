/*
 * Three tools of a search round that point out or collect sought objects and end by themselves.
 * StartHint gets a finish callback, the manager's FinishHint, and has it called when the tweens or
 * delays are over, or at once if there is nothing to show or draw. The manager then calls the
 * tool's own FinishHint, which cancels what still runs and resets its state. That may also happen
 * early or through Dispose, so it has to work at any moment, even when nothing was started.
 */
using Larkmoor.HiddenObject;

namespace Larkmoor.HiddenObjectUI;

/// <summary>The light bulb: shows one of the things that are sought.</summary>
public sealed class HOBulbHint(HOHintManager manager) : HOHint(manager)
{
    public const string Path = "Items.HOTools.LightBulb";
    private const float Growth = 1.4f, Beat = 0.3f;
    private const int Beats = 4;

    private HOVisualObject? shown;
    private Vector3 scale;
    private int pulse = -1;

    public override void StartHint(Action finish)
    {
        if (((HOGame)hintManager!.Game).HOActiveObjects.FirstOrDefault() is not { } sought)
        {
            finish();
            return;
        }
        (shown, scale) = (sought, sought.Transform.LocalScale);
        sought.PointOut(LoadableResources.HintBulbParticlesBoom);
        InstancesManager.AudioManager?.PlaySoundInGroup("Effects", "lamp_end");
        // The target is a multiple of the scale stored before the tween, which FinishHint needs to
        // undo a pulse that was cut off halfway.
        pulse = Tweens.Scale(sought.SceneObject, scale * Growth, Beat).Ease(Easing.InOutSine).PingPong(Beats).OnDone(finish).Id;
    }

    public override void FinishHint()
    {
        Tweens.Cancel(pulse);
        // An object that is gone cannot be reset, and one being picked up is left to that
        // movement.
        if (shown is { Exists: true, ObjectInPickUpProcess: false })
        {
            shown.Transform.LocalScale = scale;
            shown.MoveToOrgZPosition();
        }
        (shown, pulse) = (null, -1);
    }

    public override void Dispose() => FinishHint();
}

/// <summary>The magnet: finds up to four things, one after another.</summary>
public sealed class HOMagnetHint(HOHintManager manager) : HOHint(manager)
{
    public const string Path = "Items.HOTools.Magnet";
    private const int maxHOCountForMagnet = 4;
    private const float Interval = 0.4f;

    private readonly List<HOVisualObject> drawn = [];
    private Action? finish;
    private int next = -1;

    public override void StartHint(Action finished)
    {
        finish = finished;
        drawn.AddRange(((HOGame)hintManager!.Game).GetHOActiveObjectsToTargetAmount(maxHOCountForMagnet));
        InstancesManager.AudioManager?.PlaySoundInGroup("Effects", "magnet");
        DrawNext();
    }

    private void DrawNext()
    {
        // Checked one interval after the last object: four are drawn at 0, 0.4, 0.8 and 1.2
        // seconds, and finish runs at 1.6.
        if (drawn.Count == 0)
        {
            finish?.Invoke();
            return;
        }
        // Tested only when its turn comes, since the player may have picked the object up
        // meanwhile. A skipped one still uses up its interval.
        if (drawn[0] is { Exists: true, ObjectInPickUpProcess: false } sought) sought.MyHOObject?.ForcedStart();
        drawn.RemoveAt(0);
        next = Tweens.AfterSeconds(null, Interval, DrawNext).Id;
    }

    public override void FinishHint()
    {
        // Stops the pending DrawNext, which would otherwise run once more after the tool has
        // ended.
        Tweens.Cancel(next);
        drawn.Clear();
        (finish, next) = (null, -1);
    }

    public override void Dispose() => FinishHint();
}

/// <summary>The hammer: shakes the room until everything that is sought has hopped.</summary>
public sealed class HOHammerHint(HOHintManager manager) : HOHint(manager)
{
    public const string Path = "Items.HOTools.Hammer";
    private const float Height = 26, Seconds = 0.28f;
    private const int Hops = 3;

    private readonly List<(HOVisualObject Thing, Vector3 Place, int Hop)> hopping = [];
    private int end = -1;

    public override void StartHint(Action finish)
    {
        foreach (var sought in ((HOGame)hintManager!.Game).HOActiveObjects)
        {
            sought.PointOut(LoadableResources.HintHammerBlow);
            var place = sought.Transform.LocalPosition;
            hopping.Add((sought, place, Tweens.MoveLocal(sought.SceneObject, Axis.Y, place.Y + Height, Seconds).Ease(Easing.OutQuad).PingPong(Hops).Id));
        }
        InstancesManager.AudioManager?.PlaySoundInGroup("Effects", "sledgehammer");
        // Time for three hops, up and down at 0.28 seconds each way: 0.28 * 2 * 3 = 1.68 seconds.
        // It runs its course even if nothing was sought.
        end = Tweens.AfterSeconds(null, Seconds * 2 * Hops, finish).Id;
    }

    public override void FinishHint()
    {
        Tweens.Cancel(end);
        foreach (var (thing, place, hop) in hopping)
        {
            // Cancelled before the check below, so an object being picked up also loses its hop
            // and is not moved by two things at once.
            Tweens.Cancel(hop);
            if (thing is not { Exists: true, ObjectInPickUpProcess: false }) continue;
            thing.Transform.LocalPosition = place;
            thing.MoveToOrgZPosition();
        }
        hopping.Clear();
    }

    public override void Dispose() => FinishHint();
}
