using Larkmoor.Economy;
using Larkmoor.Map;
using Larkmoor.Models;
using Larkmoor.Quests;

namespace Larkmoor.Tutorials;

/// <summary>Five things make an album, and the clockmaker opens her quest about it.</summary>
public sealed class TargetTutorial18_0 : QuestWindowStep;

/// <summary>The button of the clockmaker's quest leads to the albums.</summary>
public sealed class TargetTutorial18 : QuestStep
{
    protected override bool IsHere => Screens.WindowOf(QuestName) is not null;
    protected override bool IsDone => IsPast || Screens.Front is CollectionsView;

    protected override void Help()
    {
        if (Screens.WindowOf(QuestName) is { } window) Rename(Screens.FindButton(window), "ID_Text_Tutorial.Collect");
    }
}

/// <summary>Opens the albums for players who closed the quest without going there.</summary>
public sealed class TargetTutorial19_0 : QuestStep
{
    [ListedName("things")] public string Item = "";

    protected override bool IsDone => IsPast || Screens.Front is CollectionsView;
    protected override SceneObject? Way => null;

    protected override void Help()
    {
        if (Screens.IsCalm && CurrentGameState.Instance.GetModel<ItemModel>(Item) is { } piece)
            InstancesManager.WindowsManager.CreateWindow(new CollectionsStarter(new InventoryModel.Item(piece, 1), false))?.View?.Show();
    }
}

/// <summary>Points at the button that hands the full album in.</summary>
public sealed class TargetTutorial19 : QuestStep
{
    private bool wasReady;

    protected override bool IsHere => Screens.Front is CollectionsView;

    /// <summary>Whether the album was handed in. The quest itself is over only when the albums are closed, since the reward flies then.</summary>
    protected override bool IsDone => IsPast || wasReady && IsHere && Screens.NextClick(QuestName) is null;

    protected override void Help()
    {
        if (!IsHere || Screens.NextClick(QuestName) is not { } handIn) return;
        wasReady = true;
        handIn.GetUpwards<CollectionRow>()?.HintArrow?.Hide(true);  // one pointer is enough
    }
}

/// <summary>Points at the albums' cross: their reward is paid when they close.</summary>
public sealed class TargetTutorial19_end : QuestStep
{
    protected override SceneObject? Target => Screens.Window<CollectionsView>() is { } albums ? Screens.ButtonFor(albums, nameof(ViewController.Close)) : null;
    protected override SceneObject? Way => null;
    protected override bool IsDone => Screens.Front is not CollectionsView;
}

/// <summary>Waits until the player has read the clockmaker's thanks and closed her quest.</summary>
public sealed class TargetTutorial20_0 : QuestStep
{
    protected override SceneObject? Way => LateWay;
    protected override bool IsDone => Screens.IsDismissed(QuestName);
}

public sealed class TargetTutorial20_1 : QuestWindowStep;

/// <summary>The captain's window offers what the fairy cannot stand, and then leads to her.</summary>
public sealed class TargetTutorial20 : FairyStep
{
    protected override bool IsHere => Screens.WindowOf(QuestName) is not null;
    protected override bool IsDone => IsPast || Screens.HasBeatenFairy || Screens.JourneyTo(QuestName) > Screens.Journey.Window;

    protected override void Help()
    {
        if (Screens.WindowOf(QuestName) is not { } window) return;
        PayForTonic();
        Rename(window.GetBelow<KillMonsterConditionGUI>()?.find, "ID_Text_Tutorial.ToTarget");
    }
}
