/*
 * Gives walkers a drawn figure in place of the flip book that NPC uses. Init takes the model's
 * name and places the citizen, and SetupVisual later switches on the look of that name. NPC does
 * the walking and calls UpdateAnimationDirect when the target changes, which hands the new bearing
 * to TurningFigure. That figure carries out the turn and the bobbing in its own frame step.
 */
using Larkmoor.Models;

namespace Larkmoor.Map;

/// <summary>One of the people in the streets.</summary>
public class Citizen : NPC
{
    private const float TurnSeconds = 0.5f;

    /// <summary>One for each look, named after it.</summary>
    public List<TurningFigure> models = [];

    private string modelNameSrc = "";
    private TurningFigure? currentModel;

    public override string modelName => modelNameSrc;

    public override void Init(NPCModel npcModel, NPCData.NPCState? state)
    {
        model = npcModel;
        modelNameSrc = npcName = npcModel.Name;
        MakeFirstStep();
    }

    /// <summary>
    /// Draws from the whole graph, where NPC would take one of the RespawnPoints.
    /// </summary>
    protected override WayPointData GetWaySpawnPoint() => Randomizer.GetRandomElement(wayGraph!.WayPoints)!;

    protected override bool SetupVisual(string visualName)
    {
        currentModel = null;
        foreach (var look in models)
        {
            look.SceneObject.Active = look.SceneObject.Name == visualName;
            if (look.SceneObject.Active) currentModel = look;
        }
        // On false, NPC.WhenStarted attaches no update handlers: a citizen without a matching look
        // has all looks switched off and doesn't walk.
        return currentModel is not null;
    }

    public override void Pause()
    {
        base.Pause();
        // The figure moves in its own EachFrame, which the paused flag of NPC doesn't reach.
        currentModel?.Enabled = false;
    }

    public override void UnPause()
    {
        currentModel?.Enabled = true;
        base.UnPause();
    }

    /// <summary>
    /// MakeFirstStep calls this; left empty, it starts no fade.
    /// </summary>
    public override void ShowVisual() { }
    public override void HideVisual() { }

    public override void UpdateAnimationDirect()
    {
        if (currentModel is null || targetPoint is null) return;
        var way = targetPoint.position - Transform.Position;
        // X comes first so that the angle counts from straight up: a way to the right gives 90,
        // one to the left -90.
        currentModel.TurnTo(float.RadiansToDegrees(MathF.Atan2(way.X, way.Y)), TurnSeconds);
    }
}

/// <summary>A figure drawn from one side: it faces left or right, whichever is nearer to where it turns, and bobs as it walks.</summary>
public sealed class TurningFigure : SceneComponent
{
    private const float StepsPerSecond = 3.2f, StepHeight = 2.2f, Sway = 2;

    private SceneSprite? picture;
    /// <summary>
    /// The yaw isn't wrapped to one turn: from 170 to -170 the way is 20, not -340, and it ends at
    /// 190. The sine in Face gives the same side either way.
    /// </summary>
    private float yaw, phase;

    // The turn under way: from where, how far, for how long, and since when.
    private float turnFrom, turnBy, turnSeconds, turned;

    protected override void WhenCreated()
    {
        picture = this.GetBelow<SceneSprite>();
        phase = Chance.Range(0f, MathF.Tau);
    }

    /// <summary>Degrees from straight up, clockwise.</summary>
    public void TurnTo(float degrees, float seconds)
    {
        (turnFrom, turnBy) = (yaw, MathF.IEEERemainder(degrees - yaw, 360));
        (turnSeconds, turned) = (seconds, 0);
    }

    private void Face(float degrees)
    {
        yaw = degrees;
        var side = MathF.Sin(float.DegreesToRadians(degrees));
        // Within about 6 degrees of straight up or down the picture keeps its side, so it doesn't
        // flicker there.
        if (picture is not null && MathF.Abs(side) > 0.1f) picture.FlipX = side < 0;
    }

    protected override void EachFrame()
    {
        if (picture is null) return;
        // Also keeps the division below from meeting a turn of zero seconds.
        if (turned < turnSeconds)
        {
            turned = MathF.Min(turned + Clock.Delta, turnSeconds);
            Face(turnFrom + turnBy * turned / turnSeconds);
        }
        // Half a wave is one step. The height uses the sine without its sign and so rises once a
        // step, while the tilt needs two steps to swing over and back, and is greatest when the
        // figure is down.
        phase += Clock.Delta * StepsPerSecond * MathF.PI;
        var (sin, cos) = MathF.SinCos(phase);
        picture.Transform.LocalPosition = picture.Transform.LocalPosition with { Y = MathF.Abs(sin) * StepHeight };
        picture.Transform.Angles = new Vector3(0, 0, cos * Sway);
    }
}
