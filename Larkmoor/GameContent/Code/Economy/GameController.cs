namespace Larkmoor;

/// <summary>Changes the game's stages and carries its events.</summary>
public sealed class GameController : BaseLogicController
{
    /// <summary>What quests, tasks, achievements and tutorials may count. The comment says what comes with the event.</summary>
    public enum EventType
    {
        None = 0,
        HOCompleted = 1,               // the LocationModel
        ItemWasFound = 2,              // a new reference: the item and how many were added
        MonsterKilled = 3,             // the NPCModel
        PlayerKilled = 4,              // the NPCModel
        CollectionCompleted = 5,       // the CollectionModel
        LocationUnlocked = 6,          // the LocationModel
        ItemWasUsed = 7,               // the AmuletItemModel or EnergyItemModel
        AppTimesChanged = 8,
        PlayerParameterChanged = 9,    // a PlayerParameterDiff
        QuestCompleted = 10,           // the QuestModel
        GameIsIdle = 12,               // the monitor's id
        MiracleOfTheWorldBuild = 13,   // the MiracleOfTheWorldModel
        MiracleOfTheWorldUpgraded = 14,
        PlayerRoomSlotWasOpened = 15,  // the PlayerRoomSlotModel
        WebLinkOpened = 16,            // the link
        ItemWasCrafted = 17,           // the CraftModel
        Dress = 18,                    // the slot, an ItemModel.ItemType
        GiftSent = 19,                 // the ItemModel
        GiftRequested = 20,            // the ItemModel
        FriendAdded = 21,              // how many, in an InGameDynDataWrapper
        QuestChainCompleted = 22,      // the QuestsChainModel
        SendChatMessage = 23,
        TournamentPointsChanged = 26,  // the new points
        InviteFriendByCode = 27,
        MonsterSummoned = 28,          // the NPCModel
        ScratchCardUse = 29,           // the card's window
        RechargeCloth = 30,            // the ClothingItemModel
        BattleWon = 31,                // the player's health in the battle
        DailyTaskCompleted = 32,       // the task
        TournamentTaskCompleted = 33,  // the task
        HintWasUsed = 34,              // the HOHint
        HOFailed = 35,                 // the LocationModel
    }

    private static GameController? instance;
    private bool initialized;

    /// <summary>Creating it brings the whole game up when nothing else has.</summary>
    public static GameController Instance
    {
        get
        {
            if (instance is not null) return instance;
            instance = new GameController();
            if (!InstancesManager.Initialized) InstancesManager.CreateInstanceManager();
            return instance ??= new GameController();  // the game's start disposes all controllers
        }
    }

    public static bool IsExist => instance is not null;

    public event Action<object?, EventType>? OnNotify;

    /// <summary>Paths of the monsters that quests have brought to the town.</summary>
    public List<string> QuestMonstersHistory => CurrentGameState.Instance.GenericDataStorage.GetSafeData("QuestMonstersHistory", static () => new List<string>());

    /// <summary>Once, when the clock is valid: before that, every saved countdown would run out.</summary>
    public void Init()
    {
        if (initialized) return;
        initialized = true;
        TimersController.Create();
    }

    public void InitStoryline() { }

    /// <summary>Tells everybody that something happened which may count for them.</summary>
    public void Notify(object? source, EventType type) => OnNotify?.Invoke(source, type);

    protected override void InternalDispose()
    {
        TimersController.Dispose();
        OnNotify = null;
        instance = null;
    }
}
