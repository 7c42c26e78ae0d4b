/*
 * Walks a monster through the streets and keeps its saved state up to date. Init has to hand over
 * that state first, because naming, placing and moving read Data unchecked. The monster is in
 * MapController's list from its creation until Remove or its destruction, and NPC drives its
 * steps.
 */
using Larkmoor.Models;

namespace Larkmoor.Map;

/// <summary>A monster that walks the town. Its place is saved with it.</summary>
public sealed class Monster : NPC
{
    public enum State
    {
        Idle = 0,

        /// <summary>Beaten; the reward waits.</summary>
        UnderAttack = 1,
        Dead = 2, ShouldBeRemoved = 3, WaitingForSummon = 4,
    }

    private const float ZoomSeconds = 0.5f, FlightSeconds = 2, ArrowSeconds = 3;

    public MapArrow? arrow;

    public NPCData.NPCState? Data { get; private set; }

    protected override void WhenCreated()
    {
        base.WhenCreated();
        MapController.Instance.Monsters.Add(this);
    }

    protected override void WhenDestroyed()
    {
        if (MapController.IsExists) MapController.Instance.Monsters.Remove(this);
        base.WhenDestroyed();
    }

    public override void Init(NPCModel npcModel, NPCData.NPCState? state)
    {
        (model, Data) = (npcModel, state!);
        // The name comes from the state, not the model, since a monster can be renamed.
        npcName = Data.NPCName;
        SceneObject.Name = $"{Data.NPCName}_{Data.ID}";
        MakeFirstStep();
    }

    /// <summary>Who was here before comes back to where it stood.</summary>
    public override void MakeFirstStep()
    {
        if (Data!.IsRespawned) MakeFirstStep(Data.Position);
        else
        {
            // Marks the first arrival, which takes a random spawn point; from then on the saved
            // place is used, moved to the nearest way point.
            Data.IsRespawned = true;
            base.MakeFirstStep();
        }
    }

    protected override void MoveToTargetPoint()
    {
        base.MoveToTargetPoint();
        // Has to follow the base call, which moves the Transform.
        Data!.Position = Transform.Position;
    }

    /// <summary>Monsters keep to the streets.</summary>
    protected override void FindNextPoint()
    {
        // The entries of next are indices into WayPoints, so the type is looked up there. The
        // point it came from may be chosen again.
        var ordinary = Array.FindAll(targetPoint!.next, i => wayGraph!.WayPoints[i].type == WayPointData.PointType.WayPoint);
        prevPoint = targetPoint;
        targetPoint = wayGraph!.WayPoints[Randomizer.GetRandomElement(ordinary)];
    }

    /// <summary>
    /// The ID tells monsters of the same name apart.
    /// </summary>
    public string GetLifeTimerName() => $"{Data!.NPCName}_{Data.ID}_LifeTimer";

    /// <summary>Brings the camera here.</summary>
    public void ScrollCameraToShow()
    {
        if (ViewCamera is not { } camera || CameraZoomer.Instance is not { } zoomer) return;
        zoomer.ZoomOutInPoint(camera.WorldToScreen(Transform.Position).ToVector2(), ZoomSeconds, FlightSeconds);
        arrow?.Show(true);
        // A repeated call starts the countdown anew. The arrow hides after 0.5 + 2 + 3 = 5.5
        // seconds, 3 of them after the camera's flight.
        CancelCall(HideArrow);
        CallLater(HideArrow, ZoomSeconds + FlightSeconds + ArrowSeconds);
    }

    public void HideArrow() => arrow?.Hide(false);

    /// <summary>Its time is over.</summary>
    public void Remove()
    {
        MapController.Instance.Monsters.Remove(this);
        // NPCData.CleanUp drops states with this mark from the saved list.
        Data!.MonsterState = State.ShouldBeRemoved;
        SceneObject.DestroyLater();
    }
}
