using Larkmoor.BackEnd;
using Larkmoor.DailyQuests;
using Larkmoor.Guilds;
using Larkmoor.Map;
using Larkmoor.Models;
using Larkmoor.Quests;
using QuestState = Larkmoor.Quests.QuestModel.QuestState;

namespace Larkmoor.Economy;

/// <content>Follows the quests from their first day to the last.</content>
public sealed partial class GameController
{
    /// <summary>Builds the story as the player left it, and hides in each place what can be found there.</summary>
    public void InitStoryline()
    {
        if (InstancesManager.Settings.firstStartAfterUpdate || QuestsStorage.QuestsTable.Count != StorylineData.PrevQuestsCount) StorylineData.LocationsPrepared = false;
        var story = LoadPrebuildData<PrebuiltProgress>(LoadableResources.CGS_PrebuiltProgress) ?? new PrebuiltProgress();
        StorylineData.InitProgress(story);
        InitHistories(story);
        StorylineData.PrevQuestsCount = QuestsStorage.QuestsTable.Count;
        if (!StorylineData.LocationsPrepared && LoadPrebuildData<PrebuiltLocations>(LoadableResources.CGS_PrebuiltLocations) is { } stock) Prepare(stock);
        foreach (var location in MapController.Instance.Locations)
            foreach (var item in location.LocationData.ContainingItems) item.Model?.ContainsInHistory = QuestItemsHistory.Contains(item.Model.PathHash);
        QuestsStorage.ClearAllReferences();
    }

    /// <summary>What the quests so far have brought, as the prebuilt story tells: no quest is unpacked for it.</summary>
    private void InitHistories(PrebuiltProgress story)
    {
        QuestItemsHistory.Clear();
        QuestMonstersHistory.Clear();
        var (items, monsters) = (new HashSet<int>(), new HashSet<string>());
        foreach (var entry in story.Quests)
        {
            if (GetQuest(entry.Name) is not { } quest || quest.State == QuestState.Unknown) continue;
            foreach (var item in entry.Items)
                if (items.Add(item)) QuestItemsHistory.Add(item);
            foreach (var monster in entry.Monsters)
                if (monsters.Add(monster)) QuestMonstersHistory.Add(monster);
        }
    }

    private static void Prepare(PrebuiltLocations stock)
    {
        foreach (var location in MapController.Instance.Locations)
        {
            var found = location.LocationData.ContainingItems;
            location.LocationData.ClearRewardSlots();
            found.Clear();
            if (!stock.Locations.TryGetValue(location.Name, out var items)) continue;
            foreach (var item in items) item.Model = State.GetModel<ItemModel>(item.ItemName);
            found.AddRange(items.FindAll(static item => item.Model is not null));
        }
    }

    /// <summary>Lets the story go on and its quests hear events. The town calls it; only the first call does anything.</summary>
    public void InitQuests()
    {
        if (questsInitialized) return;
        QuestsTimeEndController.Instance.Init();
        if (!StorylineData.LocationsPrepared)
        {
            foreach (var quest in QuestsInProgress)
                foreach (var task in quest.SourceModel?.StartTasks.OfType<AddItemTask>() ?? [])
                    if (State.GetModel<LocationModel>(task.Destination) is { } location) task.AddItem(location, addPreviewOnly: false);
            StorylineData.LocationsPrepared = true;
        }
        StorylineData.Start();  // takes out of the rooms again what has been found
        DailyQuestController.Instance.Init();
        QuestSetController.Instance.Init();
        questsInitialized = true;
    }

    /// <summary>What the player has done of a quest; none when the story has no such quest.</summary>
    public QuestModel.QuestData? GetQuest(string name) => StorylineData.GetQuestData(name);
    public QuestsChainModel? GetChain(string name) => State.GetModel<QuestsChainModel>($"{QuestsChainModel.Group}.{name}");

    /// <summary>The chapters of the diary, those that are closed first.</summary>
    public List<QuestsChainModel> GetQuestChainsInOrder()
    {
        List<QuestsChainModel> chains = [.. StorylineData.Storyline.Select(static quest => quest.QuestsChain).OfType<QuestsChainModel>().Where(static chain => chain.IsInDiary).Distinct()];
        foreach (var chain in QuestsChains)
            chain.SortedQuestsNames.AddRange(StorylineData.Storyline.Where(quest => chain.Contains(quest.Name)).Select(static quest => quest.Name));
        return [.. chains.OrderByDescending(static chain => chain.IsCompleted())];
    }

    /// <summary>Closes a quest that is completed.</summary>
    public void DissmissQuest(QuestModel.QuestData quest)
    {
        if (quest.State == QuestState.Completed) quest.Dismiss();
    }

    /// <summary>Begins a quest anew; false when there is none of the name.</summary>
    public bool ResetQuestState(string name, bool includeChildrens)
    {
        if (GetQuest(name) is not { } quest) return false;
        quest.ResetState(includeChildrens);
        return true;
    }

    /// <summary>The first quest that pays an item, by itself or with its chapter.</summary>
    public QuestModel.QuestData? FindQuestWithItem(InventoryModel.Item item, bool ignoreCount)
    {
        return QuestsInProgress.Find(quest => quest.QuestsChain is { } chain && IsIt(chain.ItemReward) || quest.SourceModel?.ItemsReward.Exists(IsIt) is true);

        bool IsIt(InventoryModel.Item reward) => reward.ItemName == item.ItemName && (ignoreCount || reward.Count == item.Count);
    }

    /// <summary>The first quest whose thing still lies hidden in a place after a search that brought these.</summary>
    public QuestModel.QuestData? FindQuestSeekingIn(LocationModel place, List<InventoryModel.Item> found)
    {
        return QuestsInProgress.Find(quest => quest.IsVisible && quest.SourceModel!.CompleteConditions.Exists(IsHidden));

        bool IsHidden(IQuestCondition condition) => condition is FindItemCondition { Completed: false, ItemToFind.ItemName: var sought } &&
            place.LocationData.ContainsItem(sought) is { Prioritized: true } && !found.Exists(item => item.ItemName == sought);
    }

    /// <summary>Whether a quest wants friends to be asked for the item.</summary>
    public bool WaitsForAskOf(ItemModel item) => WaitsFor(item, EventType.GiftRequested);

    private bool WaitsFor(ItemModel item, EventType deed) =>
        QuestsInProgress.Exists(quest => quest.SourceModel?.CompleteConditions.Exists(condition => condition is AskItemCondition wish && wish.WaitsFor(item, deed)) is true);

    /// <summary>Whether a quest, a task of the day or one of the tournament asks for the item to be used.</summary>
    public bool WaitsForUseOf(ItemModel item) => WaitsFor(item, EventType.ItemWasUsed) ||
        DailyQuestController.IsExist && DailyQuestController.Instance.WaitsFor(item, EventType.ItemWasUsed) || QuestSetController.IsExists && QuestSetController.Instance.WaitsFor(item, EventType.ItemWasUsed);

    private void QuestActivated(QuestModel.QuestData quest, bool met)
    {
        if (QuestsInProgress.Contains(quest)) return;
        QuestsInProgress.Add(quest);
        Remember(quest);
        Report(quest);
        Guard.Each(OnNewQuestInProgress, quest);
        if (quest.IsVisible && met) InstancesManager.ExecuteMethodDelayed(1, () => Notify(null, EventType.None));
    }

    /// <summary>Notes what a quest is about, so that searches and monsters bring it from now on.</summary>
    private void Remember(QuestModel.QuestData quest)
    {
        if (quest.SourceModel is not { } model) return;
        foreach (var condition in model.CompleteConditions)
        {
            if (condition is FindItemCondition find) AddItemToHistory(find.ItemToFind);
            if (condition is not KillMonsterCondition kill) continue;
            if (kill.Monster is { } monster) monster.ItemsNeeded.ForEach(AddItemToHistory);
            else Log.Warn($"NPC from condition does not exists:{quest.Name}, {kill.NPCPath}");
            Meet(kill.NPCPath);
        }
        foreach (var task in model.StartTasks)
        {
            if (task is AddItemTask add) AddItemToHistory(add.InvItem);
            if (task is AddMonsterTask bring) Meet(bring.NPCPath);
        }

        void Meet(string monster)
        {
            if (!QuestMonstersHistory.Contains(monster)) QuestMonstersHistory.Add(monster);
        }
    }

    private void AddItemToHistory(InventoryModel.Item item)
    {
        if (item.Model is { } model) AddItemToHistory(model);
        else if (StableHash.Of(item.ItemName) is var hash && !QuestItemsHistory.Contains(hash)) QuestItemsHistory.Add(hash);
    }

    public void AddItemToHistory(ItemModel item)
    {
        if (item.ContainsInHistory) return;
        QuestItemsHistory.Add(item.PathHash);
        item.ContainsInHistory = true;
    }

    /// <summary>Whether quests have asked for an item, so that searches may bring it. Without a story nobody ever would: then all may come.</summary>
    public bool ContainsItemsHistory(InventoryModel.Item item)
    {
        if (QuestsStorage.QuestsTable.Count == 0) return true;
        if (item.Model is not { } model) return QuestItemsHistory.Contains(StableHash.Of(item.ItemName));
        if (!model.HistoryProcessed) model.ContainsInHistory = QuestItemsHistory.Contains(model.PathHash);
        return model.ContainsInHistory;
    }

    public void RemoveQuestItemFromHistory(InventoryModel.Item item)
    {
        item.Model?.ContainsInHistory = false;
        QuestItemsHistory.Remove(StableHash.Of(item.ItemName));
    }

    private void QuestDismissed(bool completed, QuestModel.QuestData quest, QuestModel? model)
    {
        QuestsInProgress.Remove(quest);
        QuestsCompleted.Remove(quest);
        quest.ForgetModel();
        if (model is null)
        {
            StorylineData.OnQuestResetted(quest);
            Guard.Each(OnQuestDismissed, quest);
            return;
        }
        StorylineData.OnQuestDissmissed(quest);
        if (completed)
        {
            GiveRewards(quest, model);
            Report(quest, model);
        }
        InstancesManager.SaveSoon();
        Guard.Each(OnQuestDismissed, quest);
        if (!completed) Guard.Each(OnQuestDismissedUncompleted, quest, model);
        Notify(model, EventType.QuestCompleted);
        if (quest.QuestsChain is not { } chain || chain.GetProgress(out var dismissed) != 1 || dismissed != chain.QuestsCount) return;
        GiveRewardFromQuestChain(quest);  // unless its last window has
        Notify(chain, EventType.QuestChainCompleted);
    }

    private static ResourceAnalytics.ItemType OriginOf(QuestModel? quest) =>
        quest?.CompleteConditions.Exists(static condition => condition is BuyItemCondition) is true ? ResourceAnalytics.ItemType.SpecialOfferQuest : ResourceAnalytics.ItemType.Quest;

    /// <summary>Gives exactly the rewards that the window of the quest has shown.</summary>
    private static void GiveRewards(QuestModel.QuestData quest, QuestModel model) => MakeDropFromItems(quest.RewardsOf(model), onlyAdd: false, OriginOf(model), quest.Name);

    private static Vector3 MiddleOfView => CameraZoomer.Instance is { } zoomer ? zoomer.Transform.Position : Vector3.Zero;

    /// <summary>Hands out things; packs are opened.</summary>
    /// <param name="onlyAdd">They wait in the returned records until somebody applies them. Otherwise they burst out at once.</param>
    public static List<DropData> MakeDropFromItems(List<InventoryModel.Item> items, bool onlyAdd, ResourceAnalytics.ItemType origin, string originID)
    {
        var (drops, position) = (new List<DropData>(), MiddleOfView);
        foreach (var item in items)
        {
            if (item.Model is null) continue;
            foreach (var (path, count) in item.Model is ItemPackModel pack ? pack.ItemsList.Select(static i => (i.ItemName, i.Count)) : [(item.ItemName, item.Count)])
            {
                if (IsSimulation) PlayerController.Instance.AddBoughtItemToInventory(path, count, false);
                else if (!onlyAdd) DropController.Instance.AddAndShowDrop(path, count, position, origin, originID, false);
                else if (DropController.Instance.AddDrop(path, count, position) is { } drop && !drops.Contains(drop))
                {
                    (drop.ResourceOrigin, drop.ResourceOriginID) = (origin, originID);
                    drops.Add(drop);
                }
            }
        }
        return drops;
    }

    /// <summary>Hands out things before anything shows them: the player may leave at any moment.</summary>
    public static void GiveAtOnce(List<InventoryModel.Item> items, ResourceAnalytics.ItemType origin)
    {
        DropController.Instance.ApplyDrop(MakeDropFromItems(items, onlyAdd: true, origin, ""));
        InstancesManager.SaveSoon();
    }

    /// <summary>Pays for a whole chapter, once. Gives the window that shows it.</summary>
    public static ViewController? GiveRewardFromQuestChain(QuestModel.QuestData quest)
    {
        if (quest.QuestsChain is not { } chain || !Instance.StorylineData.TakePrize(chain)) return null;
        quest.QuestChainRewardReceived = true;
        if (chain.ItemReward.Model is null) return null;
        if (IsSimulation)
        {
            MakeDropFromItems([chain.ItemReward], onlyAdd: false, OriginOf(null), quest.Name);
            return null;
        }
        var window = InstancesManager.WindowsManager.CreateWindow(new BoughtWindowStarter([chain.ItemReward], OriginOf(quest.SourceModel), noDrop: false, onlyShow: false) { LastOfChapter = quest })?.View;
        window?.Show();
        return window;
    }

    private static void QuestRegistered(QuestModel.QuestData quest) => AnalyticsTimes.CurrentQuestStarts.TryAdd(quest.Name, TimeService.CurSystemTime);

    internal static AdditionalAnalyticsData AnalyticsTimes =>
        State.GenericDataStorage.GetSafeData(AdditionalAnalyticsData.DataTypeName, static () => new AdditionalAnalyticsData());

    /// <summary>Tells how far a quest has come.</summary>
    private static void Report(QuestModel.QuestData quest, QuestModel? model = null)
    {
        if (IsSimulation) return;
        model ??= quest.SourceModel;
        var state = quest.State switch
        {
            QuestState.New => "Started",
            QuestState.Completed => "Completed",
            QuestState.Dismissed => "Dismissed",
            _ => "Unknown",
        };
        List<(string, object)> report = [("QuestName", quest.Name)];
        if (model?.CompleteConditions is { Count: > 0 } conditions) report.Add(("Conditions", string.Concat(conditions.Select(static c => $"{c.GetType().Name}, "))));
        if (model?.ItemsReward is { Count: > 0 } rewards) report.Add(("Rewarded Items", string.Concat(rewards.Select(static item => $"{item} "))));
        report.AddRange(PlayerController.Instance.Balances);
        report.Add(("State", state));
        if (quest.State == QuestState.Completed && AnalyticsTimes.CurrentQuestStarts.Remove(quest.Name, out var start))
            report.Add(("LeadTime", Moments.Since(ref start) / 3_600_000.0));
        report.Add(("Network", Device.Reachability.ToString()));
        Analytics.SendEvent("Quests", report);
        Analytics.SendEvent($"Quest{state}", report);
    }

    /// <summary>Reads what was made with the story; none without it.</summary>
    public static T? LoadPrebuildData<T>(string path) where T : class
    {
        var load = Assets.FromAddress<TextAsset>(path);
        try { return load.WaitUntilDone() is { } text ? Serialization.DeSerializeFromData<T>(text.Text) : null; }
        finally { load.Release(); }
    }
}
