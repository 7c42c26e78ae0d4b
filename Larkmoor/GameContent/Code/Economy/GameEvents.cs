namespace Larkmoor.Economy;

/// <summary>Hears what happens in the game.</summary>
public interface IObserver
{
    /// <summary>True when the event made a difference; for a quest, that it is completed.</summary>
    bool OnNotify(object? source, GameController.EventType type);
}

public sealed partial class GameController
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

    public enum GameStageType
    {
        Unknown = 0, StartUp = 1, Map = 2, HO = 3, Tutorial = 4, MiniGame = 5, AvatarCustomizator = 6, PlayerHouse = 7, Owl = 8, RoadCampaign = 9, Battle = 10,
    }
}
