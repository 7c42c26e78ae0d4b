using Engine;
using Larkmoor.MiniGames.MemoryCards;

namespace Tour;

/// <content>Those who want something, and the way to it.</content>
internal sealed partial class Visit
{
    /// <summary>Asks whoever stands first, follows the first line that leads anywhere, and does what is to be done there.</summary>
    internal void GoOn()
    {
        player.Press<MainInterfaceViewController>(nameof(MainInterfaceViewController.OnPlayButtonClick));
        var quest = player.Await<QuestViewController>();
        See($"{quest.data!.Name}");
        var line = Sight.AllIn<ConditionGUI>(quest).Find(static line => IsSeen(line.find) || line is FindItemConditionGUI { buy: var offer } && IsSeen(offer)) ?? throw new Stuck($"Nothing leads on from {quest.data.Name}.");
        if (line is FindItemConditionGUI { buy: var price } && !IsSeen(line.find))
        {
            player.Click("its price", () => price!.SceneObject, () => !line.Exists || !IsSeen(price));
            Dismiss(quest, "what was bought");
        }
        else
        {
            player.Press("the way there", () => line.find);
            Follow();
        }
        Arrive();

        static bool IsSeen(SceneComponent? part) => part is { SceneObject.ActiveInScene: true };
    }

    /// <summary>Does what is to be done where the game leads, and comes back.</summary>
    internal void Follow()
    {
        player.Until("the place that is meant", static () => Sight.Calm && (Sight.Front is NPCWindowView or CollectionsView or ShopWindowViewController || Meant is not null));
        Follow(Sight.Front);
        Arrive();
    }

    /// <summary>The last quest of a chain is done anew, and closed. The chain's present is handed over only once.</summary>
    internal void CloseAChapter()
    {
        var game = GameController.Instance;
        // Saves hold the ends of the story: what has a finished quest behind it is finished.
        var last = game.StorylineData.Storyline
            .Where(static quest => quest is { State: QuestModel.QuestState.Dismissed, Childs.Count: 0, QuestsChain.ItemReward.Model: not null })
            .MinBy(quest => ledger.Has(quest.QuestsChain!.ItemReward.ItemName))!.Name;  // a chapter gives its present only once
        ledger.Enter("a wish", (Ledger.Wishes, 1));
        game.ResetQuestState(last, includeChildrens: false);
        foreach (var condition in game.GetQuest(last)!.SourceModel!.CompleteConditions.OfType<BasicQuestCondition>()) condition.Completed = true;
        InstancesManager.PlayersManager.Save();
        ledger.Seal();
        game.Notify(null, GameController.EventType.None);
        player.Await<QuestViewController>();
        Arrive();
    }

    /// <summary>Enters a quest's reward in the ledger, in the same frame in which the game pays it.</summary>
    private void EnterQuest(bool completed, QuestModel.QuestData quest, QuestModel? model)
    {
        if (!completed || model is not { Visible: true }) return;
        ledger.Enter($"{quest.Name} pays", [(Ledger.Wishes, -1), .. model.AllRewards.Select(static item => (item.ItemName, item.Count))]);
        Reached?.Invoke(Moment.Quest);
        // Long plans close more chapters than there are, and none gives its present twice.
        if (quest.QuestsChain is { ItemReward.ItemName: var present } && ledger.Has(present)) Reached?.Invoke(Moment.Chapter);
    }

    private void Follow(ViewController? window)
    {
        switch (window)
        {
            case NPCWindowView monster:
                See("a monster");
                player.Press(monster, nameof(NPCWindowView.OnAttackManualButtonClick));
                player.Until("the duel", static () => !LevelsManager.IsLevelLoading && UniversalController.Instance.Game is MemoryCardsGame);
                while (TurnCards()) { }
                player.Await<BoughtWindowViewController>();  // its loot comes once it has gone
                break;
            case CollectionsView albums:
                See("an album that is full");
                player.Click("to hand it in", () => albums.GetRowByCollectionModelObject(GameController.Instance.Collections.First(static album => album.IsReady()))?.CollectButton?.SceneObject, static () => !GameController.Instance.Collections.Exists(static album => album.IsReady()));
                Dismiss(albums, "an album was handed in");
                break;
            case ShopWindowViewController shop:
                player.Click("to use it", () => Sight.AllIn<ShopItem>(shop).Find(static cell => cell.useButton is { SceneObject.ActiveInScene: true })?.useButton!.SceneObject, () => !shop.Exists || !shop.IsVisible);
                break;
            default:
                Enter(Meant!);
                WinAny();
                break;
        }
    }

    /// <summary>The place that the game points at: its preview, or its button in an open ring.</summary>
    private static LocationModel? Meant => Sight.Window<HOPreviewWindowController>()?.LocationModel
        ?? (MapSector.OpenMenu is { Menu1.IsOpen: true, HintedLocation: >= 0 and var meant, Sector: { } ring } ? ring.LocationModels[meant].Model : null);
}
