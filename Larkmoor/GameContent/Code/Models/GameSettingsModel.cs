using Newtonsoft.Json;

namespace Larkmoor.Models;

/// <summary>Settings of the whole game.</summary>
[TypeTag("GameSettings")]
public sealed class GameSettingsModel() : DataNode("GamesSettingsModel")
{
    public const string Path = "Settings.GameSettingsModel";

    /// <summary>Seconds without a touch after which the player counts as idle.</summary>
    [JsonProperty] public int IdleTimeOut = 30;

    // From which player level on there is what.
    [JsonProperty("craftPlayerLevel")] public int CraftPlayerLevel { get; private set; } = 5;
    [JsonProperty] public int FacebookButtonMinLevel = 2;
    [JsonProperty] public int LeaderboardButtonMinLevel = 3;
    [JsonProperty] public int DailyQuestsButtonMinLevel = 3;
    [JsonProperty] public int GuildsButtonMinLevel = 5;
    [JsonProperty] public int MiraclesMinLevel = 11;

    [JsonProperty, PathTo(typeof(LocationModel))] public string TutorialLocation = "";

    /// <summary>Gifts that a player may ask for in a day.</summary>
    [JsonProperty] public int DailyRequestsLimit = 3;

    /// <summary>Hours that a request for a gift lasts.</summary>
    [JsonProperty] public int GiftsRequestLifetime = 24;

    /// <summary>Given after the game was updated.</summary>
    [JsonProperty] public List<InventoryModel.Item> UpdateReward = [];
    [JsonProperty] public int MaxFriendsCount = 300;
    [JsonProperty] public int PlayerNameChangeCrystalsPrice = 25;

    // In the gifting resource: what asking costs, and what giving brings.
    [JsonProperty] public int AskPrice = 1;
    [JsonProperty] public int SendReward = 1;
    [JsonProperty, PathTo(typeof(ItemModel))] public string GiftingResource = "";

    /// <summary>Days that a guild's message is kept.</summary>
    [JsonProperty] public int MessagesLifetime = 60;
    [JsonProperty] public int GuildRenamePrice = 25;

    public override NodeStorageType StorageType => NodeStorageType.AlwaysStatic;
    public override IReadOnlyList<IModelLink> GetLinks() => UpdateReward;
}
