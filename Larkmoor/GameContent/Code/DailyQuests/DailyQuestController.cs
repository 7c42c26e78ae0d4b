using Larkmoor.Economy;

namespace Larkmoor.DailyQuests;

/// <summary>The tasks of the day: the shell, and a few small ones drawn from all there are. Each morning brings new ones.</summary>
public sealed class DailyQuestController : BaseLogicController
{
    private const long Day = 86_400_000;
    private const string Pearl = "Items.Others.Pearl";

    private static DailyQuestController? instance;

    /// <summary>A task was completed, and nobody has looked since.</summary>
    public bool UncheckedNewDayQuestNewDailyQuestComplete;

    private readonly List<BaseDailyQuest> questModels = CurrentGameState.Instance.GetAllModelsInGroup<BaseDailyQuest>(BaseDailyQuest.DataPath);

    /// <summary>The tasks that can be drawn, each as often as its design says. A drawn one goes to the end.</summary>
    private readonly List<BaseDailyQuest> exchangeQueue = [];
    private readonly DailyQuestsData dailyQuestsData = CurrentGameState.Instance.GenericDataStorage.GetSafeData(DailyQuestsData.DataTypeName, static () => new DailyQuestsData());
    private bool dailyQuestsListChanged, newDailyQuestNewDailyQuestComplete;

    public static DailyQuestController Instance => instance ??= new DailyQuestController();
    public static bool IsExist => instance is not null;

    /// <summary>The day has begun.</summary>
    public event Action? OnDailyQuestsListUpdate;
    public event Action? OnDailyQuestComplete;

    [TypeTag(nameof(DailyQuestsData))]
    public sealed class DailyQuestsData
    {
        public const string DataTypeName = "DailyQuestsList";

        public List<string> QuestList = [];

        /// <summary>The morning on which the tasks were drawn, in milliseconds of the player's clock.</summary>
        public long PreviousUpdateTime;
    }

    public DailyQuestController()
    {
        questModels.RemoveAll(static quest => !quest.Enabled);
        foreach (var quest in questModels) quest.Init();
    }

    public List<BaseDailyQuest> Quests { get; } = [];
    public DailyQuestSettings Settings { get; } = CurrentGameState.Instance.GetModel<DailyQuestSettings>(DailyQuestSettings.DataPath) ?? new DailyQuestSettings();

    /// <summary>The countdown to the next morning.</summary>
    public Timer? ResetTimer { get; set; }

    /// <summary>The last morning, by the player's clock; on the minute it is today's.</summary>
    public long PrevResetTime
    {
        get
        {
            var now = TimeService.CurSystemTimeDT;
            var morning = now.Date.AddHours(Settings.DailyStartHour);
            return (morning > now ? morning.AddDays(-1) : morning).Ticks / TimeSpan.TicksPerMillisecond;
        }
    }

    /// <summary>The player has not looked at today's tasks yet.</summary>
    public bool DailyQuestListChanged
    {
        get => dailyQuestsListChanged;
        set
        {
            if (value && !dailyQuestsListChanged) Guard.Each(OnDailyQuestsListUpdate);
            dailyQuestsListChanged = value;
        }
    }

    /// <summary>The event that is being told has completed a task.</summary>
    public bool NewDailyQuestComplete
    {
        get => newDailyQuestNewDailyQuestComplete;
        set
        {
            if (value && !newDailyQuestNewDailyQuestComplete)
            {
                UncheckedNewDayQuestNewDailyQuestComplete = true;
                Guard.Each(OnDailyQuestComplete);
            }
            newDailyQuestNewDailyQuestComplete = value;
        }
    }

    private bool IsNewDay => Moments.Passed(ref dailyQuestsData.PreviousUpdateTime) < PrevResetTime;
    private static bool IsOldEnough => PlayerController.Instance.PlayerInfo.Level >= (GameController.Instance.GameSettings?.DailyQuestsButtonMinLevel ?? 0);

    /// <summary>Whether such an event would get an open task on.</summary>
    public bool WaitsFor(object? o, GameController.EventType eventType) => Quests.Exists(quest => quest.MiniQuest!.WaitsFor(o, eventType));

    public static bool IsDailyQuestsItem(string itemName) => itemName == Pearl;

    /// <summary>Takes up the tasks of an earlier run. Those of another day are gone.</summary>
    public void Init()
    {
        if (questModels.Count == 0) return;
        Quests.Clear();
        FixInvalidQuests();
        if (IsNewDay)
        {
            foreach (var path in dailyQuestsData.QuestList) (Find(path) as RepeatedDailyQuest)?.Reset();
            dailyQuestsData.QuestList.RemoveAll(path => Find(path) is not RepeatedDailyQuest);
        }
        else
        {
            foreach (var quest in dailyQuestsData.QuestList.Select(Find).OfType<BaseDailyQuest>())
            {
                quest.Continue();
                Quests.Add(quest);
            }
            UpdateRepeatedQuest();
        }
        CreateExchangeQueue();
        if (IsOldEnough) UpdateDailyQuests();
        else PlayerController.Instance.PlayerInfo.OnLevelChanged += PlayerInfo_OnLevelChanged;
        FixMissingQuests();
        GameController.Instance.OnNotify += OnNotify;
    }

    /// <summary>Begins the day when it is due, and waits for the next.</summary>
    public void UpdateDailyQuests()
    {
        if (questModels.Count == 0) return;
        if (ResetTimer is null)
        {
            ResetTimer = new Timer("TotalResetTimer", PrevResetTime + Day - TimeService.CurSystemTime) { DontSave = true };
            ResetTimer.OnTimerFinished += OnResetTimerFinished;
            ResetTimer.Start();
        }
        if (!IsNewDay) return;
        newDailyQuestNewDailyQuestComplete = UncheckedNewDayQuestNewDailyQuestComplete = false;  // what was done yesterday has gone
        dailyQuestsData.PreviousUpdateTime = PrevResetTime;
        foreach (var quest in Quests)
        {
            quest.Stop();
            (quest as RepeatedDailyQuest)?.Reset();
        }
        Quests.Clear();
        dailyQuestsData.QuestList.Clear();
        UpdateRepeatedQuest();
        FixMissingQuests();
        DailyQuestListChanged = true;
    }

    /// <summary>Puts another task in the place of one, or adds one; none when there is no other, and then all stays as it is.</summary>
    public BaseDailyQuest? UpdateQuest(BaseDailyQuest? dailyQuest)
    {
        if (dailyQuest is not null && !Quests.Contains(dailyQuest) || GetNewQuest() is not { } next) return null;
        if (dailyQuest is null) Add(next);
        else Replace(dailyQuest, next);
        next.Start();
        return next;
    }

    /// <summary>Ends a task whose reward was given. The shell begins again; any other task stays until it is replaced.</summary>
    public BaseDailyQuest DoneQuest(BaseDailyQuest dailyQuest)
    {
        List<(string, object)> about = [("Complete", 1), ("name", dailyQuest.Name)];
        if (Shell is RepeatedDailyQuest shell) about.Add(("Level", shell.Level));
        Analytics.SendEvent("DailyQuests", [.. about]);
        dailyQuest.Stop();
        GameController.Instance.Notify(dailyQuest, GameController.EventType.DailyTaskCompleted);
        if (dailyQuest.ResetInterval != ResetIntervalType.Repeated) return dailyQuest;
        Remove(dailyQuest);
        return UpdateRepeatedQuest()!;
    }

    /// <summary>The next one that is not there yet and that the player can do.</summary>
    public BaseDailyQuest? GetNewQuest()
    {
        if (exchangeQueue.Find(quest => !Quests.Contains(quest) && quest.Available) is not { } found) return null;
        exchangeQueue.Remove(found);
        exchangeQueue.Add(found);
        return found;
    }

    public BaseDailyQuest? UpdateRepeatedQuest()
    {
        if (Shell is { } shell)
        {
            shell.Continue();
            return shell;
        }
        if (questModels.Find(static quest => quest.ResetInterval == ResetIntervalType.Repeated) is not { } first) return null;
        first.Start();
        Add(first);
        return first;
    }

    public void CreateExchangeQueue()
    {
        exchangeQueue.Clear();
        foreach (var quest in questModels) exchangeQueue.AddRange(Enumerable.Repeat(quest, quest.PoolCount));
        Randomizer.RandomizeList(exchangeQueue);
        foreach (var quest in Quests) exchangeQueue.Remove(quest);
    }

    /// <summary>Drops what is no task any more, a second shell, what was paid, and what is too much.</summary>
    public void FixInvalidQuests()
    {
        var (hasShell, daily) = (false, 0);
        dailyQuestsData.QuestList = dailyQuestsData.QuestList.FindAll(path =>
        {
            if (Find(path) is not { } quest) return false;
            if (quest.ResetInterval == ResetIntervalType.Repeated) return !hasShell && (hasShell = true);
            return daily++ < Settings.DailyQuestNum && !(quest.IsDone() && quest.IsRewardReceived());
        });
    }

    public void FixMissingQuests()
    {
        for (var count = dailyQuestsData.QuestList.Count; count <= Settings.DailyQuestNum; count++) UpdateQuest(null);
    }

    private BaseDailyQuest? Shell => Quests.Find(static quest => quest.ResetInterval == ResetIntervalType.Repeated);
    private BaseDailyQuest? Find(string path) => questModels.Find(quest => quest.GetFullPath() == path);

    private void Add(BaseDailyQuest quest)
    {
        if (!Quests.Contains(quest)) Quests.Add(quest);
        var path = quest.GetFullPath();
        if (!dailyQuestsData.QuestList.Contains(path)) dailyQuestsData.QuestList.Add(path);
    }

    /// <summary>Puts a task in the place of another, since players know tasks by their places on the page.</summary>
    private void Replace(BaseDailyQuest quest, BaseDailyQuest next)
    {
        quest.Stop();
        Quests[Quests.IndexOf(quest)] = next;
        dailyQuestsData.QuestList[dailyQuestsData.QuestList.IndexOf(quest.GetFullPath())] = next.GetFullPath();
    }

    private void Remove(BaseDailyQuest quest)
    {
        quest.Stop();
        Quests.Remove(quest);
        dailyQuestsData.QuestList.Remove(quest.GetFullPath());
    }

    private void OnNotify(object? o, GameController.EventType eventType)
    {
        newDailyQuestNewDailyQuestComplete = false;
        foreach (var quest in Quests.ToArray())
            if (!quest.IsDone() && quest.OnNotify(o, eventType)) NewDailyQuestComplete = true;
    }

    private void OnResetTimerFinished(Timer obj)
    {
        ResetTimer = null;
        UpdateDailyQuests();
    }

    private void PlayerInfo_OnLevelChanged()
    {
        if (!IsOldEnough) return;
        PlayerController.Instance.PlayerInfo.OnLevelChanged -= PlayerInfo_OnLevelChanged;
        UpdateDailyQuests();
    }

    protected override void InternalDispose()
    {
        OnDailyQuestsListUpdate = OnDailyQuestComplete = null;
        ResetTimer?.Stop(false);
        foreach (var quest in Quests) quest.Stop();
        instance = null;
    }
}
