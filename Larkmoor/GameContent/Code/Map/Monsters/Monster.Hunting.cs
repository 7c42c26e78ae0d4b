/*
 * Gives a monster a friend to chase and steers it along the way points. FindVictim picks the
 * nearest free friend and marks it through its Chaser, Hunt sets the speed and the fighting sign
 * as the distance changes, and FindNextPoint leads towards the victim if there is one. The victim,
 * its Chaser and the two flags belong together, so a chase is broken off through StopChase.
 */
using Larkmoor.Models;

namespace Larkmoor.Map;

/// <content>Whom it is after, and its way there.</content>
public sealed partial class Monster
{
    public float speedMultiplier = 2, victimMaxRadius = 200, victimMinRadius = 50;

    private FriendCitizen? friendCitizenVictim;
    private bool chasing, inFightingWithVictim;
    private float defaultSpeed = 20;

    public bool InFightingWithVictim
    {
        get => inFightingWithVictim;
        set
        {
            inFightingWithVictim = value;
            MonsterInfo?.ShowAttack(value);
        }
    }

    private float DistanceTo(FriendCitizen friend) => Vector3.Distance(Transform.Position, friend.Transform.Position);

    /// <summary>The nearest friend in reach whom nobody else is after.</summary>
    private void FindVictim()
    {
        // A victim that still exists is kept, even if another friend comes nearer. Remove sets
        // ShouldBeRemoved before it frees the victim, so a removed monster picks no new one.
        if (GlobalModifiers.NoMonsterChasing || friendCitizenVictim.Exists || targetPoint is null || Data!.MonsterState == State.ShouldBeRemoved) return;
        friendCitizenVictim = null;
        foreach (var friend in MapController.Instance.FriendCitizens)
        {
            if (friend.Chaser.Exists || friend.TargetPoint is not { } there || wayGraph!.ShortestPath(targetPoint, there).Count == 0) continue;
            if (friendCitizenVictim is null || DistanceTo(friend) < DistanceTo(friendCitizenVictim)) friendCitizenVictim = friend;
        }
        if (friendCitizenVictim is not { } victim)
        {
            LetGo();
            return;
        }
        (victim.Chaser, chasing) = (this, true);
        var near = DistanceTo(victim) <= victimMaxRadius;
        if (near) InFightingWithVictim = true;
        speed = near ? defaultSpeed : defaultSpeed * speedMultiplier;
    }

    private void LetGo()
    {
        chasing = false;
        if (inFightingWithVictim) InFightingWithVictim = false;
        speed = defaultSpeed;
    }

    private void FreeVictim()
    {
        // Comes before StopChase, which clears the victim; a second call finds none and sends
        // nothing.
        if (friendCitizenVictim.Exists) Analytics.SendEvent("UnderAttack", ("Action", "Freed"), ("MonsterName", model!.Name));
        StopChase();
    }

    public void StopChase()
    {
        if (friendCitizenVictim.Exists) friendCitizenVictim.Chaser = null;
        friendCitizenVictim = null;
        LetGo();
    }

    /// <summary>Each frame: runs while the victim is far, and turns back when it has slipped past.</summary>
    private void Hunt()
    {
        if (!chasing) return;
        if (!friendCitizenVictim.Exists) FindVictim();
        if (!chasing || friendCitizenVictim is not { } victim) return;
        var near = DistanceTo(victim) <= victimMaxRadius;
        // Distance alone does not end a fight once begun. If the victim gets out of reach, the
        // monster swaps its two points when the path from the one behind has fewer steps, say 2
        // against 4.
        if (near && !inFightingWithVictim) InFightingWithVictim = true;
        else if (!near && inFightingWithVictim && targetPoint is not null && prevPoint is not null && victim.TargetPoint is { } there
            && wayGraph!.ShortestPath(prevPoint, there).Count < wayGraph.ShortestPath(targetPoint, there).Count)
            (TargetPoint, prevPoint) = (prevPoint, targetPoint);
        speed = near ? defaultSpeed : defaultSpeed * speedMultiplier;
    }

    /// <summary>Chooses where to go on. Monsters turn back only at a dead end.</summary>
    protected override void FindNextPoint()
    {
        var here = targetPoint!;
        var ways = new List<WayPointData>();
        foreach (var index in here.next)
            if (wayGraph!.WayPoints[index].type == WayPointData.PointType.WayPoint) ways.Add(wayGraph.WayPoints[index]);
        // Of three neighbours the one it came from drops out; at a dead end the single one stays,
        // and the monster goes back.
        if (ways.Count > 1) ways.Remove(prevPoint!);
        prevPoint = here;
        if (!friendCitizenVictim.Exists) FindVictim();
        targetPoint = NextTowardsVictim(here, ways) ?? Randomizer.GetRandomElement(ways) ?? here;
    }

    private WayPointData? NextTowardsVictim(WayPointData here, List<WayPointData> ways)
    {
        if (friendCitizenVictim is not { Exists: true, TargetPoint: { } there } victim) return null;
        // Too close to the victim, it takes the victim's target out of the caller's list, if
        // another way is left, and lets chance choose among the rest.
        if (inFightingWithVictim && DistanceTo(victim) < victimMinRadius)
        {
            if (here != there && ways.Count > 1) ways.Remove(there);
            return null;
        }
        var path = wayGraph!.ShortestPath(here, there);
        // Without a path chance decides. The point is not checked against ways, so a chase may
        // lead straight back.
        return path.Count == 0 ? null : path[0] == here ? victim.PrevPoint : path[0];
    }
}
