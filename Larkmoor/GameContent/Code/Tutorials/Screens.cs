using Larkmoor.Economy;
using Larkmoor.HiddenObject;
using Larkmoor.HiddenObjectUI;
using Larkmoor.Map;
using Larkmoor.MiniGames;
using Larkmoor.MiniGames.MemoryCards;
using Larkmoor.Quests;
using Larkmoor.StartUp;
using QuestData = Larkmoor.Quests.QuestModel.QuestData;

namespace Larkmoor.Tutorials;

/// <summary>What lessons see of the game.</summary>
internal static class Screens
{
    /// <summary>How far a player has come on the way from the town to what a quest asks for.</summary>
    internal enum Journey { Town, Window, Shown, Menu, Preview, Game }

    internal const string Tonic = "Items.Weapon.Poison", FairyPath = "NPC.Enemies.Fairy.Fairy_Moss";

    internal static bool IsLoading => LevelsManager.IsLevelLoading || LarkmoorGameSettings.Loading;
    internal static bool InTown => InterfaceActivator.instance.Exists && !InterfaceActivator.WindowSequenceStarted;

    /// <summary>The town waits for the player: nothing is open, flies, or is being pointed out.</summary>
    internal static bool IsCalm => InTown && !IsLoading && Front is null && !DropController.Instance.HasActiveDrops && !IsLeading && InputHelper.State == InputHelper.StateOfInput.ON;

    /// <summary>Whether another lesson has the player's attention.</summary>
    internal static bool IsTaken => TutorialMessage.CurrentWindow is { Exists: true, IsVisible: true } || TutorialArrow.Windows.Count > 0;

    internal static HOGame? Round => UniversalController.Instance.Game as HOGame;
    internal static MemoryCardsGame? Battle => UniversalController.Instance.Game as MemoryCardsGame;
    internal static Monster? Fairy => MapController.IsExists ? MapController.Instance.Monsters.Find(static monster => monster.Data?.NPCPath == FairyPath) : null;
    internal static bool HasBeatenFairy => NPCGenerator.Instance.npcData.GetMonsterKillCount(FairyPath).Total > 0;
    internal static bool HasTonic => PlayerController.Instance.CountOf(Tonic) > 0;

    internal static ViewController? Front => InstancesManager.WindowsManager.Front;

    /// <summary>Frees the scene. A message left open would go along into the next one.</summary>
    internal static void CloseAll()
    {
        foreach (var window in InstancesManager.WindowsManager.VisibleViews.Where(static window => window is { InputBlockNeeded: true, IsVisible: true }).ToList()) window.Close();
    }

    /// <summary>The town itself shows the way.</summary>
    private static bool IsLeading => MapSector.IsHinting || MapSector.OpenMenu is not null || Monster.IsBeingShown || MapController.Instance.Monsters.Exists(static monster => monster.Arrow?.IsShowArrow is true);

    internal static QuestData? Quest(string name) => GameController.Instance.GetQuest(name);
    internal static bool IsDismissed(string quest) => Quest(quest)?.State == QuestModel.QuestState.Dismissed;

    /// <summary>The quest's wish has been fulfilled.</summary>
    internal static bool IsPast(string quest) => Quest(quest) is { State: QuestModel.QuestState.Completed or QuestModel.QuestState.Dismissed };

    /// <summary>Whether a quest is to be done, or its reward is to be taken.</summary>
    internal static bool IsWanted(string quest) => Quest(quest) is { } data && (data.IsInProgress || data.State == QuestModel.QuestState.Completed);

    internal static T? Window<T>() where T : ViewController => Front as T;
    internal static QuestViewController? WindowOf(string quest) => Front is QuestViewController { data: { } shown } window && shown.Name == quest ? window : null;

    internal static Journey JourneyTo(string quest) => !IsWanted(quest) ? Journey.Town
        : UniversalController.Instance.Game is not null ? Journey.Game
        : !InTown ? Journey.Town
        : Front is HOPreviewWindowController or NPCWindowView ? Journey.Preview
        : MapSector.OpenMenu is not null ? Journey.Menu
        : IsLeading ? Journey.Shown
        : WindowOf(quest) is not null ? Journey.Window : Journey.Town;

    /// <summary>The thing itself when it can be clicked: a window over it, or one that is opening, comes first.</summary>
    internal static SceneObject? Free(SceneObject? thing)
    {
        if (!thing.Exists || !thing.ActiveInScene || InputHelper.State != InputHelper.StateOfInput.ON) return null;
        return Front is not { } front || front.State == ViewController.WindowState.Visible && thing.GetUpwards<ViewController>() == front ? thing : null;
    }

    /// <summary>What can be touched of the running game.</summary>
    internal static IEnumerable<SceneObject> Board
    {
        get
        {
            const float Ground = 2000;
            var parts = new List<Collider>();
            MiniGameControllerFactory.Current?.BaseActivator?.SceneObject.AllBelow(parts);
            return parts.Where(static part => part.Bounds.Size.X < Ground).Select(static part => part.SceneObject);
        }
    }

    internal static IEnumerable<SceneObject> HealthBars => InstancesManager.WindowsManager.VisibleViews.OfType<MemoryCardsView>().SelectMany(static view => new[] { view.playerHealth!.SceneObject, view.monsterHealth!.SceneObject });

    /// <summary>The coins, over whatever sells something.</summary>
    internal static SceneObject? Purse => InstancesManager.WindowsManager.VisibleViews.OfType<ResourcesPadViewController>().MaxBy(static pad => pad.Depth)?.row?.SceneObject;

    /// <summary>Parts of the screen, from its lower left corner.</summary>
    internal static Vector2 PlaceOf(SceneObject thing) => thing.GetUpwards<SceneLayer>()?.mainCamera?.WorldToViewport(thing.Transform.Position).ToVector2() ?? new Vector2(0.5f);

    internal static bool IsSeen(SceneObject thing) => PlaceOf(thing) is { X: > 0.05f and < 0.95f, Y: > 0.1f and < 0.9f };

    /// <summary>What brings a quest on: its portrait, its window's buttons, the place, Play, the album's Hand in. While the town itself leads there, nothing.</summary>
    internal static SceneObject? NextClick(string quest)
    {
        if (!InTown || !IsWanted(quest)) return null;
        switch (Front)
        {
            case QuestViewController { doneButton: { SceneObject.ActiveInScene: true } done }: return done.SceneObject;  // whosever quest that was
            case QuestViewController window when window.data?.Name == quest: return FirstWish(window) is { } wish ? FindOf(wish)?.SceneObject ?? BuyOf(wish) : null;
            case HOPreviewWindowController preview: return preview.enterButton?.SceneObject;
            case CollectionsView albums: return ReadyAlbum(albums);
            case NPCWindowView monster: return Missing(monster) ?? monster.attackManualButton?.SceneObject;
            case ItemInfoWindowViewController { Item.ItemName: Tonic } card: return card.BuyButton?.SceneObject;
            case not null: return null;
        }
        if (MapSector.OpenMenu is { HintedLocation: >= 0 and var hinted } menu) return menu.Buttons[hinted].Button?.SceneObject;
        return IsLeading ? null : MainInterfaceViewController.Instance?.questsList?.GetQuestItem(quest)?.SceneObject;
    }

    /// <summary>The button of a quest's window that leads to what it asks for.</summary>
    internal static Button? FindButton(QuestViewController window) => FirstWish(window) is { } wish ? FindOf(wish) : null;

    /// <summary>The first line of a quest's window that is still to be done and leads somewhere, for the tonic if only to where it is sold.</summary>
    private static ConditionGUI? FirstWish(QuestViewController window)
    {
        var lines = new List<ConditionGUI>();
        window.AllBelow(lines);
        return lines.Find(static line => FindOf(line) is not null || BuyOf(line) is not null);
    }

    private static Button? FindOf(ConditionGUI wish) => wish.find is { SceneObject.ActiveInScene: true } find ? find : null;

    /// <summary>Only the tonic is for buying: all else that the first quests ask for is found, and costs nothing there.</summary>
    private static SceneObject? BuyOf(ConditionGUI wish) => wish is FindItemConditionGUI { buy: { SceneObject.ActiveInScene: true } buy, Sought.ItemName: Tonic } ? buy.SceneObject : null;

    /// <summary>What the monster wants to see, and the player does not have.</summary>
    private static SceneObject? Missing(NPCWindowView monster)
    {
        var needed = new List<NPCNeededItemPanel>();
        monster.AllBelow(needed);
        return needed.Find(static panel => !panel.IsEnough)?.ItemSpriteDisable?.SceneObject;
    }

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

    /// <summary>The panel around the running game.</summary>
    internal static HOMainPanelViewController? Panel => (HOMainPanelViewController?)InstancesManager.WindowsManager.VisibleViews.FirstOrDefault(static view => view is HOMainPanelViewController);

    /// <summary>A tool's button in the round.</summary>
    internal static HOHintVisualElement? Tool(string path)
    {
        if (Round is null || Panel is not { } panel) return null;
        foreach (var element in panel.HintElements)
            if (element.SceneObject.Name == path && !element.IsDisabled) return element;
        return null;
    }
}
