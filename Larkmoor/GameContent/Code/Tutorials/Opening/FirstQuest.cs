using Larkmoor.Economy;
using Larkmoor.HiddenObject;
using Larkmoor.Map;
using Larkmoor.Models;
using Larkmoor.Options;
using Larkmoor.Quests;

namespace Larkmoor.Tutorials;

/// <summary>A name is proposed, and one click takes it.</summary>
public sealed class TargetTutorial1 : GuidedStep
{
    private static EnterYourNameViewController? Naming => Screens.Window<EnterYourNameViewController>();

    protected override bool HasItsTurn => true;
    protected override bool IsDone => PlayerController.Instance.IsDisplayNameWasChosen();
    protected override SceneObject? Target => Naming?.OKButton is { Enabled: true } ok ? ok.SceneObject : null;
    internal override IEnumerable<SceneObject?> Subject => [Naming?.Input?.SceneObject];

    /// <summary>Does nothing: the lesson shows itself once the window for the name is open.</summary>
    public override void Launch(TutorialStageModel stage) { }

    protected override void Help()
    {
        if (Naming?.OKButton?.GetBelow<GUILocalization>() is not { ID: not "ID_Text_Tutorial.Certain" } label) return;
        label.ID = "ID_Text_Tutorial.Certain";
        label.OnLocalize();
    }
}

/// <summary>The mayor opens his own quest.</summary>
public sealed class TargetTutorial2_0 : QuestWindowStep;

/// <summary>Find leads straight into the first search, which costs its energy once, however often it is begun.</summary>
public class TargetTutorial2 : QuestStep
{
    private Button? taken;

    [TypeTag("TutorialStartEnergy")]
    public sealed class StartEnergy
    {
        public const string DataTypeName = "Tutorial4_StartEnergy";

        /// <summary>-1 until it is known.</summary>
        public int energy = -1;
    }

    protected override bool IsHere => Screens.WindowOf(QuestName) is not null;
    protected override bool IsDone => IsPast || Screens.Round is not null;

    protected override void Help()
    {
        if (Screens.WindowOf(QuestName) is not { } window || Screens.FindButton(window) is not { } find || find == taken) return;
        taken = find;
        find.Clicks.Clear();
        find.Clicks.Add(OnClick);
    }

    public void OnClick()
    {
        if (LevelsManager.IsLevelLoading || CurrentGameState.Instance.GetModel<LocationModel>(TargetTutorial5.Location) is not { } location) return;
        Screens.CloseAll();
        var player = PlayerController.Instance.PlayerInfo;
        var start = CurrentGameState.Instance.GenericDataStorage.GetSafeData(StartEnergy.DataTypeName, static () => new StartEnergy());
        if (start.energy < 0) start.energy = player.Energy;
        TargetTutorial5.PrepareTutorialLocation();
        if (!UniversalController.Instance.LaunchScene(true)) return;
        player.Energy = Math.Max(start.energy - UniversalController.GetLocationEnergyCost(location), 0);
        GoOn();
    }
}
