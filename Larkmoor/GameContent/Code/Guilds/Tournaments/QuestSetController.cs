using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.Models;

namespace Larkmoor.Guilds;

/// <summary>
/// The tournaments of the guilds: the player's tasks in the one that runs, their cups and what these have brought. This part leads the tasks; the calendar and
/// the calls to the host stand in the others.
/// </summary>
public sealed partial class QuestSetController : BaseLogicController
{
    private const string pointsItemBridge = "Items.Resources.TournamentPoints";

    private static QuestSetController? instance;

    private readonly QuestSetData questSetData = State.GenericDataStorage.GetSafeData(QuestSetData.DataTypeName, static () => new QuestSetData());
    private readonly List<QuestSet> questSets = State.GetAllModelsInGroup<QuestSet>(QuestSetRootNode.Path);
    private readonly List<QuestSetItem> allQuestModels = State.GetAllModelsInGroup<QuestSetItem>("QuestsForEvents");
    private readonly List<QuestUniqueTask> allQuests = [];
    private QuestSetHistoryData questHistory = new();
    private int personalCups = -1, curMaxTaskInstanceID;
    private bool changed, needToShowTournamentStart, disposed;

    public static QuestSetController Instance => instance ??= new QuestSetController();
    public static bool IsExists => instance is not null;

    /// <summary>Whether the calendar is known.</summary>
    public event Action<bool>? OnQuestSetChanged;
    public event Action<bool>? OnQuestSetProgressChanged;
    public event Action<int>? OnPersonalRatingChanged;

    public QuestSetController()
    {
        foreach (var task in allQuestModels) task.Init();
        questSetData.InitModels();
        CurrentQuestSet = State.GetModel<QuestSet>(questSetData.CurrentQuestSet);
        if (CurrentQuestSet is null) questSetData.CurrentQuestSet = "";
        questHistory = questSetData.History ?? questHistory;
    }

    /// <summary>A task got on since the player last looked.</summary>
    public bool Changed
    {
        get => changed;
        set
        {
            if (value && !changed)
            {
                changed = true;
                Guard.Each(OnQuestSetProgressChanged, true);
            }
            changed = value;
        }
    }

    public List<QuestUniqueTask> Quests => questSetData.QuestTasksList;
    public QuestSetData QuestData => questSetData;
    public QuestSet? CurrentQuestSet { get; private set; }
    public List<int> StandardRewardReceived => questHistory.StandardRewardReceived;
    public List<int> VipRewardReceived => questHistory.VipRewardReceived;
    public int LapNum { get => questHistory.LapNum; set => questHistory.LapNum = value; }

    /// <summary>-1 until the host has told.</summary>
    public int PersonalCups
    {
        get => personalCups;
        private set
        {
            if (personalCups == value) return;
            personalCups = questSetData.Cups = value;
            if (value == 0) LapNum = 0;
            Guard.Each(OnPersonalRatingChanged, value);
            Analytics.SetUserProperty("PersonalGuildRating", $"{value}");
        }
    }

    private static CurrentGameState State => CurrentGameState.Instance;
    private bool TakesPart => CurrentQuestSet is not null && GuildsController.Instance.CurrentGuildName.Length > 0;

    /// <summary>Once, when the town's quests begin.</summary>
    public void Init()
    {
        if (questSets.Count == 0) return;
        QuestSetProgressNotifier.Create(this);
        CheckQuestSet();
        GameController.Instance.OnNotify += OnNotify;
        InstancesManager.OnPause += OnPause;
        PlayerController.Instance.Inventory.OnInventoryItemAdded += OnInventoryItemAdded;
    }

    /// <summary>Takes what a finished task brings, and puts the next in its place.</summary>
    /// <param name="onComplete">Hears whether the host has booked the cups; if not, they wait.</param>
    public QuestUniqueTask? DoneQuest(QuestUniqueTask questSetItem, Action<bool>? onComplete)
    {
        var cups = (int)MathF.Round(GlobalModifiers.TournamentPoints * questSetItem.Task.Points);
        questSetItem.Task.Complete();
        questHistory.CompletedTasks.Add(questSetItem.InstanceID);
        GameController.Instance.Notify(questSetItem, GameController.EventType.TournamentTaskCompleted);
        var next = UpdateQuest(questSetItem);
        UnsentHistory = SerializeHistory();
        AddCups(cups, questSetItem.Task.Name, onComplete);
        return next;
    }

    /// <summary>Puts the next task of the tournament in the place of one; none when there is no other, which leaves the list shorter.</summary>
    public QuestUniqueTask? UpdateQuest(QuestUniqueTask dailyQuest)
    {
        var place = Quests.FindIndex(task => task.ID == dailyQuest.ID);
        if (place >= 0)
        {
            Quests[place].Task.Stop();
            Quests.RemoveAt(place);
        }
        else place = Quests.Count;
        var candidates = allQuests.FindAll(static task => task.Task.Available);
        var last = candidates.FindIndex(task => task.ID == questSetData.CurMaxTaskID);
        if (last < 0) questSetData.CurMaxTaskID = 0;
        else candidates = [.. candidates.Skip(last), .. candidates.Take(last)];
        if (candidates.Find(task => task.ID != dailyQuest.ID && task.TaskPath != dailyQuest.TaskPath && !IsListed(task.TaskPath)) is not { } found) return null;
        found.Task.Init();
        found.Task.Start();
        Quests.Insert(place, Draw(found));
        questSetData.CurMaxTaskID = found.ID;
        InstancesManager.SaveSoon();
        return Quests[place];
    }

    /// <summary>Tells of a tournament that has begun, or else of one that has ended.</summary>
    /// <returns>The window that was opened.</returns>
    public ViewController? ShowTournamentWindows()
    {
        IWindowStarter? due = needToShowTournamentStart ? new TournamentStartWindowStarter()
            : questSetData.GuildRewards is { } rewards && TookPart && !TournamentEndViewController.IsActive ? new TournamentEndWindowStarter(rewards, !questSetData.TournamentEndMessagePosted) : null;
        needToShowTournamentStart = false;
        var window = due is null ? null : InstancesManager.WindowsManager.CreateWindow(due)?.View;
        window?.Show();
        return window;
    }

    /// <summary>With the account that is logged in; an older save does not know it.</summary>
    private bool TookPart => questSetData.Accounts.Count == 0 || questSetData.Accounts.Contains(Server.playFabID);

    private bool IsListed(string path) => Quests.Exists(task => task.TaskPath == path);
    private QuestUniqueTask Draw(QuestUniqueTask task) => new(task.ID, task.Task) { InstanceID = curMaxTaskInstanceID++ };

    /// <summary>Whether such an event would get an open task on.</summary>
    public bool WaitsFor(object? o, GameController.EventType eventType) => TakesPart && Quests.Exists(quest => quest.Task.MiniQuest!.WaitsFor(o, eventType));

    private void OnNotify(object? o, GameController.EventType eventType)
    {
        if (!TakesPart) return;
        foreach (var quest in Quests.ToArray())
            if (!quest.Task.IsDone() && quest.Task.OnNotify(o, eventType)) Changed = true;
    }

    /// <summary>Turns points that were won anywhere in the game into cups.</summary>
    private void OnInventoryItemAdded(InventoryModel.Item item, int count, bool fromShop)
    {
        if (item.ItemName != pointsItemBridge || !IsTournamentActive) return;
        PlayerController.Instance.Inventory.RemoveInventoryItem(pointsItemBridge, -1, ResourceAnalytics.ItemSpentType.Other);
        AddCups(count, "ItemAdded", null);
    }

    private void OnPause(bool pause)
    {
        if (!pause) CheckQuestSet();
    }

    protected override void InternalDispose()
    {
        disposed = true;
        InstancesManager.OnPause -= OnPause;
        QuestSetProgressNotifier.Dispose();
        timeServiceWaiter?.Stop();
        NextTournamentTimer?.Stop(false);
        CurrentTournamentTimer?.Stop(false);
        OnQuestSetChanged = OnQuestSetProgressChanged = null;
        OnPersonalRatingChanged = null;
        instance = null;
    }
}

/// <summary>Tells the town of tasks that got on, once it is to be seen.</summary>
public sealed class QuestSetProgressNotifier
{
    public static QuestSetProgressNotifier? Instance { get; private set; }

    public static event Action? OnQuestSetProgressChanged;

    public static void Create(QuestSetController questSetController)
    {
        Instance = new();
        questSetController.OnQuestSetProgressChanged += Instance.Tell;
    }

    public static void Dispose()
    {
        if (Instance is { } told) LevelsManager.OnLevelLoadedAndFadeWasHidden -= told.OnLevelShown;
        Instance = null;
    }

    private void Tell(bool changed)
    {
        LevelsManager.OnLevelLoadedAndFadeWasHidden -= OnLevelShown;
        if (!changed) return;
        if (GameController.GameStage == GameController.GameStageType.Map) Guard.Each(OnQuestSetProgressChanged);
        else LevelsManager.OnLevelLoadedAndFadeWasHidden += OnLevelShown;
    }

    private void OnLevelShown() => Tell(true);
}
