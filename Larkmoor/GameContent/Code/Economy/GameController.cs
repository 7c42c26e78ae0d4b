using Larkmoor.BackEnd;
using Larkmoor.DailyQuests;
using Larkmoor.Guilds;
using Larkmoor.Map;
using Larkmoor.Models;
using Larkmoor.Quests;

namespace Larkmoor.Economy;

/// <summary>Changes the game's stages, keeps the story's progress and carries the events that may count for somebody.</summary>
public sealed partial class GameController : BaseLogicController
{
    private static GameController? instance;
    private readonly List<IObserver> customObservers = [new LocationsLocker(), new AmuletQuestion()];

    // The quests that hear of an event; announcements nest, so each has its own stretch at the end.
    private readonly List<QuestModel.QuestData?> asked = [];
    private IdleStateMonitor? idleMonitor;
    private Routine? session;
    private bool initialized, questsInitialized;

    /// <summary>A simulated game announces events from the beginning and shows nothing.</summary>
    public static bool IsSimulation { get; set; }

    /// <summary>Where the player is. The start of each scene writes it.</summary>
    public static GameStageType GameStage { get; set; } = GameStageType.StartUp;

    /// <summary>Creating it brings the whole game up when nothing else has.</summary>
    public static GameController Instance
    {
        get
        {
            if (instance is null && !IsSimulation && !InstancesManager.Initialized) InstancesManager.CreateInstanceManager();
            return instance ?? new GameController();
        }
    }

    public static bool IsExist => instance is not null;

    public event Action<object?, EventType>? OnNotify;
    public event Action<QuestModel.QuestData>? OnNewQuestInProgress, OnQuestCompleted, OnQuestDismissed;
    public event Action<QuestModel.QuestData, QuestModel>? OnQuestDismissedUncompleted;

    public ShopModel? Shop { get; } = State.GetModel<ShopModel>(ShopModel.Path);
    public List<CollectionModel> Collections { get; } = State.GetAllModelsInGroup<CollectionModel>("Collections");
    public GameSettingsModel? GameSettings { get; } = State.GetModel<GameSettingsModel>(GameSettingsModel.Path);
    public DailyBonusModel? DailyBonuses { get; }
    public AdsSettingsModel? AdsSettings { get; }
    public GamePlayingStatsData GameStats { get; } = new();
    public QuestsStorage QuestsStorage { get; } = new();
    public List<QuestsChainModel> QuestsChains { get; } = State.GetAllModelsInGroup<QuestsChainModel>(QuestsChainModel.Group);
    public StorylineData StorylineData { get; } = State.GenericDataStorage.GetSafeData(StorylineData.DataTypeName, static () => new StorylineData());
    public List<QuestModel.QuestData> QuestsInProgress => StorylineData.QuestsInProgress;

    /// <summary>Quests that are done and wait for the player to close them.</summary>
    public List<QuestModel.QuestData> QuestsCompleted => StorylineData.QuestsCompleted;

    /// <summary>Hashes of the paths of items that quests have made findable.</summary>
    public List<int> QuestItemsHistory { get; } = State.GenericDataStorage.GetSafeData("QuestItemsHistory", static () => new List<int>());

    /// <summary>Paths of the monsters that quests have brought to the town.</summary>
    public List<string> QuestMonstersHistory { get; } = State.GenericDataStorage.GetSafeData("QuestMonstersHistory", static () => new List<string>());

    private static CurrentGameState State => CurrentGameState.Instance;

    private GameController()
    {
        instance = this;
        if (IsSimulation) return;
        DailyBonuses = State.GetModel<DailyBonusModel>(DailyBonusModel.Path);
        AdsSettings = State.GetModel<AdsSettingsModel>(AdsSettingsModel.Path);
        _ = DailyQuestController.Instance;
        _ = QuestSetController.Instance;
        GameStats = State.GenericDataStorage.GetSafeData(GamePlayingStatsData.DataTypeName, static () => new GamePlayingStatsData());
        GameStats.Init(this);
        QuestsStorage.Load();
    }

    /// <summary>Once, when the player comes to the town. Timers that ran out meanwhile end before anybody looks for them.</summary>
    public void Init()
    {
        if (initialized) return;
        TimersController.Create();
        idleMonitor = new IdleStateMonitor(AmuletQuestion.MonitorID, GameSettings?.IdleTimeOut ?? 30);
        PlayFabSessionMonitor.Instance.Start();
        QuestModel.QuestData.OnQuestFirstTimeRegistered += QuestRegistered;
        QuestModel.QuestData.OnQuestActivated += QuestActivated;
        QuestModel.QuestData.OnQuestDismissed += QuestDismissed;
        InstancesManager.OnPause += OnPause;
        InstancesManager.OnStartQuit += GameStats.OnSessionEnd;  // a window closes without a pause
        initialized = true;
    }

    /// <summary>
    /// Tells everybody that something happened which may count for them: quests first, then listeners. Quests that it completes stay in progress
    /// until all have heard. Whoever fails keeps nobody else from hearing.
    /// </summary>
    public void Notify(object? source, EventType type)
    {
        if (!questsInitialized && !IsSimulation) return;
        var first = asked.Count;
        asked.AddRange(QuestsInProgress);
        var end = asked.Count;
        for (var i = first; i < end; i++)
        {
            if (!Completes(asked[i]!, source, type))
            {
                asked[i] = null;
                continue;
            }
            Log.Info($"Quest completed:{asked[i]!.Name}");
            Guard.Each(OnQuestCompleted, asked[i]!);
            Report(asked[i]!);
        }
        Guard.Each(OnNotify, source, type);
        foreach (var observer in customObservers) Hear(observer, source, type);
        for (var i = first; i < end; i++)
            if (asked[i] is { } completed) Finish(completed);
        asked.RemoveRange(first, end - first);
    }

    private static bool Completes(QuestModel.QuestData quest, object? source, EventType type) => quest.IsInProgress && Hear(quest, source, type);

    private static bool Hear(IObserver observer, object? source, EventType type)
    {
        try { return observer.OnNotify(source, type); }
        catch (Exception e)
        {
            Log.Exception(e);
            return false;
        }
    }

    private void Finish(QuestModel.QuestData quest)
    {
        QuestsInProgress.Remove(quest);
        if (!quest.IsVisible) DissmissQuest(quest);
        else if (!QuestsCompleted.Contains(quest)) QuestsCompleted.Add(quest);
    }

    /// <summary>Begins the change to a stage's scene; false when that cannot be.</summary>
    /// <param name="way">Leads to the mini-game.</param>
    public static bool GoToStage(GameStageType stage, string way) => InstancesManager.LevelsManager is { } levels && stage switch
    {
        GameStageType.Map => levels.GoTo("Map"),
        GameStageType.HO => levels.GoTo("HOBaseScene"),
        GameStageType.Tutorial => levels.GoByWay("Map_To_Tutorial"),
        GameStageType.MiniGame => levels.GoByWay(way),
        GameStageType.AvatarCustomizator => levels.GoTo("CharCustomization"),
        GameStageType.PlayerHouse => levels.GoTo("PlayerRoomBaseScene"),
        GameStageType.Owl => levels.GoTo("OwlScene"),
        GameStageType.RoadCampaign => levels.GoTo("RoadCampaignScene"),
        _ => false,
    };

    private void OnPause(bool pause)
    {
        session?.Stop();
        if (pause) GameStats.OnSessionEnd();
        else session = InstancesManager.ExecuteCoroutine(TimeService.WhenSet(() => GameStats.Init(this)));
    }

    protected override void InternalDispose()
    {
        TimersController.Dispose();
        session?.Stop();
        idleMonitor?.Dispose();
        foreach (var observer in customObservers) (observer as IDisposable)?.Dispose();
        OnNotify = null;
        OnNewQuestInProgress = OnQuestCompleted = OnQuestDismissed = null;
        OnQuestDismissedUncompleted = null;
        QuestModel.QuestData.OnQuestFirstTimeRegistered -= QuestRegistered;
        QuestModel.QuestData.OnQuestActivated -= QuestActivated;
        QuestModel.QuestData.OnQuestDismissed -= QuestDismissed;
        InstancesManager.OnPause -= OnPause;
        InstancesManager.OnStartQuit -= GameStats.OnSessionEnd;
        instance = null;
    }
}
