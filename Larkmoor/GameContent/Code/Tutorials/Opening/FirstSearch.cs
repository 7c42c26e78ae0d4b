using Larkmoor.Economy;
using Larkmoor.HiddenObject;
using Larkmoor.HiddenObjectUI;
using Larkmoor.Models;

namespace Larkmoor.Tutorials;

/// <summary>Keeps the first search simple: no clock, no score, no way out, and one tool.</summary>
public sealed class TargetTutorialHO : MonoBehaviourEx
{
    protected override void WhenStarted() => StartRoutine(Simplify());

    private static IEnumerator<Wait> Simplify()
    {
        while (Screens.Panel is not { HintElements.Count: > 0 }) yield return Wait.NextFrame;
        var panel = Screens.Panel!;
        panel.NoCloseForTutorial = true;
        panel.watch?.SceneObject.Active = false;
        panel.ScorePad?.SceneObject.Active = false;
        panel.KeepTools([HOBulbHint.Path]);
    }
}

/// <summary>A step in a room. Whoever has left it is led back there.</summary>
public abstract class SearchStep : QuestStep
{
    protected static HOGame? Round => Screens.Round;

    /// <summary>Found and gone.</summary>
    protected static int Found => Round is { InAnimation: false } round ? round.CollectedHOCount : 0;
    protected static SceneObject? First => Round?.HOActiveObjects.FirstOrDefault()?.SceneObject;
    protected static bool InRoom => Round is not null && Screens.Front is null;
    protected override SceneObject? Way => Round is null ? base.Way : null;
}

/// <summary>Points at the first thing of the list, in the room.</summary>
public sealed class TargetTutorial5 : SearchStep
{
    internal static string Location => CurrentGameState.Instance.GetModel<GameSettingsModel>(GameSettingsModel.Path)!.TutorialLocation;

    protected override SceneObject? Target => Round is { InAnimation: false } ? First : null;
    internal override IEnumerable<SceneObject?> Subject => [Screens.Panel?.page?.SceneObject];
    protected override bool IsDone => Found >= 1 || IsPast && Round is null;

    /// <summary>Prepares the first search: a plain one that brings what the mayor misses.</summary>
    public static void PrepareTutorialLocation()
    {
        const string wanted = "Items.Collection.TravelKit.PineCharm";
        var (session, location) = (UniversalController.Instance, CurrentGameState.Instance.GetModel<LocationModel>(Location)!);
        var items = location.LocationData.ContainingItems;
        if (items.Find(static item => item.ItemName == wanted) is not { } charm) items.Add(charm = new InventoryModel.Item(CurrentGameState.Instance.GetModel<ItemModel>(wanted)!, 1, 1));
        charm.Prioritized = true;
        session.MountLocationAndSectorModelByLocationModel(location);
        location.LocationData.SetupSlots([charm]);  // what else could be found there has its own quests
        session.HOSceneAndGUIModifier = HOConstructor.CreateClassicGame().SetTextMode().SceneAndGUIModifiers;
    }
}

/// <summary>The second one the Light Bulb finds, and the pointer goes on to what it lights up.</summary>
public sealed class TargetTutorial6 : SearchStep
{
    private const float Hole = 2.5f, Bounce = 50;

    private HOBulbHint? bulb;
    private SceneObject? lit;

    protected override SceneObject? Target => lit is null && InRoom ? Screens.Tool(HOBulbHint.Path)?.SceneObject : null;
    protected override SceneObject? Way => lit.Exists ? lit : base.Way;
    protected override bool IsDone => Found >= 2 || IsPast && Round is null;

    protected override void Help()
    {
        if (Round?.HintManager?.Hints.GetValueOrDefault(HOBulbHint.Path) is not HOBulbHint found || found == bulb) return;
        (bulb, lit) = (found, null);
        bulb.FinishShoot += thing => lit = thing.SceneObject;
    }

    protected override void Point(SceneObject thing, TutorialStageModel stage, TutorialArrow.TypeOfDirection direction)
    {
        if (thing == lit) tutorialArrowWindow = TutorialArrow.ShowObject(thing, direction, false, true, Hole, 1, Bounce);
        else base.Point(thing, stage, direction);
    }
}

/// <summary>The last one is left to the player, who is helped only after a while. From now on energy comes back.</summary>
public sealed class TargetTutorial7 : SearchStep
{
    private const float Reading = 8;

    public float waitForSecondsBeforeShowArrow = 40;

    private float since = float.PositiveInfinity;
    private bool wasRead;

    protected override bool Moment => InRoom && !wasRead;
    protected override SceneObject? Way => Round is null ? base.Way : InRoom && Clock.RealTime > since + waitForSecondsBeforeShowArrow ? First : null;
    protected override bool IsDone => Screens.Front is HOCompleteWindowViewController || IsPast && Round is null;

    public override void Launch(TutorialStageModel stage)
    {
        base.Launch(stage);
        (since, wasRead) = (Clock.RealTime, false);
    }

    protected override void Help() => wasRead |= Speaks && IsShown && (ShownFor > Reading || WasTouched);

    public override void Finish(TutorialStageModel stage)
    {
        base.Finish(stage);
        PlayerController.Instance.StartEnergyTimer(0);
    }
}

/// <summary>Explains the result of the mayor's own search, which is the same for everybody. Whoever searches elsewhere first hears nothing of it there.</summary>
public sealed class TargetTutorial8 : QuestStep
{
    public const int ObjectsCount = 3, Expirience = 15;

    private static HOCompleteWindowViewController? Result => Screens.Window<HOCompleteWindowViewController>();

    protected override SceneObject? Target => TutorialController.IsTutorialLevel ? Result?.completeButtonLabel?.GetUpwards<Button>()?.SceneObject : null;
    protected override bool IsDone => Screens.InTown || Result is null && IsPast;
}

/// <summary>Waits until the player has taken the mayor's reward.</summary>
public sealed class TargetTutorial9 : QuestStep
{
    protected override bool IsHere => IsPast && Screens.WindowOf(QuestName) is not null;
    protected override SceneObject? Way => LateWay;
    protected override bool IsDone => Screens.IsDismissed(QuestName);
}
