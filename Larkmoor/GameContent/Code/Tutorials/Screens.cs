using Larkmoor.Economy;
using Larkmoor.HiddenObject;
using Larkmoor.HiddenObjectUI;
using Larkmoor.Map;
using Larkmoor.Quests;
using QuestData = Larkmoor.Quests.QuestModel.QuestData;

namespace Larkmoor.Tutorials;

/// <summary>What lessons see of the game.</summary>
internal static class Screens
{
    internal static bool InTown => InterfaceActivator.instance.Exists && !InterfaceActivator.WindowSequenceStarted;
    internal static HOGame? Round => UniversalController.Instance.Game as HOGame;

    /// <summary>The foremost window that covers the scene.</summary>
    internal static ViewController? Front => InstancesManager.WindowsManager.VisibleViews.FirstOrDefault(static window => window is { InputBlockNeeded: true, IsVisible: true });

    internal static QuestData? Quest(string name) => GameController.Instance.GetQuest(name);
    internal static bool IsDismissed(string quest) => Quest(quest)?.State == QuestModel.QuestState.Dismissed;

    /// <summary>It is to be done, or its reward is to be taken.</summary>
    internal static bool IsWanted(string quest) => Quest(quest) is { } data && (data.IsInProgress || data.State == QuestModel.QuestState.Completed);

    internal static T? Window<T>() where T : ViewController => Front as T;

    /// <summary>A window over the thing, or one that is opening, comes first.</summary>
    internal static bool IsFree(SceneObject thing)
    {
        if (!thing.Exists || !thing.ActiveInScene || InputHelper.State != InputHelper.StateOfInput.ON) return false;
        return Front is not { } front || front.State == ViewController.WindowState.Visible && thing.GetUpwards<ViewController>() == front;
    }

    internal static bool IsLow(SceneObject thing) =>
        thing.GetUpwards<SceneLayer>()?.mainCamera is { } camera && camera.WorldToScreen(thing.Transform.Position).Y < Screen.Height / 2f;

    /// <summary>What brings a quest on: its portrait, its window's button, the place's Play, the album's Hand in. Where the town itself shows the way, nothing.</summary>
    /// <param name="buys">What is asked for has to be bought.</param>
    internal static SceneObject? NextClick(string quest, bool buys = false)
    {
        if (!InTown || !IsWanted(quest)) return null;
        switch (Front)
        {
            case QuestViewController { doneButton: { SceneObject.ActiveInScene: true } done }: return done.SceneObject;  // whosever quest that was
            case QuestViewController window when window.data?.Name == quest:
                var lines = new List<ConditionGUI>();
                window.AllBelow(lines);
                // What can be found is not to be bought: no lesson costs crystals.
                var next = lines.Find(static line => line.completedMark is not { SceneObject.ActiveInScene: true } && (CanFind(line) || CanBuy(line)));
                return next is null ? null : buys && CanBuy(next) || !CanFind(next) ? ((FindItemConditionGUI)next).buy!.SceneObject : next.find!.SceneObject;
            case HOPreviewWindowController preview: return preview.enterButton?.SceneObject;
            case CollectionsView albums: return ReadyAlbum(albums);
            case NPCWindowView monster: return monster.attackManualButton?.SceneObject;
            case not null: return null;
        }
        if (MapSector.IsHinting || MapSector.OpenMenu is not null || MapController.Instance.Monsters.Exists(static monster => monster.Arrow?.IsShowArrow is true)) return null;
        return MainInterfaceViewController.Instance?.questsList?.GetQuestItem(quest)?.SceneObject;
    }

    private static bool CanFind(ConditionGUI line) => line.find is { SceneObject.ActiveInScene: true };
    private static bool CanBuy(ConditionGUI line) => line is FindItemConditionGUI { buy.SceneObject.ActiveInScene: true };

    private static SceneObject? ReadyAlbum(CollectionsView albums)
    {
        var rows = new List<CollectionRow>();
        albums.AllBelow(rows);
        return rows.Find(static row => row.CollectButton is { Greyed: false })?.CollectButton!.SceneObject;
    }

    internal static SceneObject? ButtonFor(ViewController window, string action)
    {
        var buttons = new List<Button>();
        window.AllBelow(buttons);
        return buttons.Find(button => button.Clicks.Any(click => click.Method.Name == action))?.SceneObject;
    }

    /// <summary>A tool's button in the round, as long as the player holds one.</summary>
    internal static SceneObject? Tool(string path)
    {
        if (Round is null || PlayerController.Instance.CountOf(path) == 0) return null;
        var panel = InstancesManager.WindowsManager.VisibleViews.OfType<HOMainPanelViewController>().FirstOrDefault();
        return panel?.HintElements.Find(element => element.SceneObject.Name == path && !element.IsDisabled)?.SceneObject;
    }
}
