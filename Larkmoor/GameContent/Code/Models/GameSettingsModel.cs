using Newtonsoft.Json;

namespace Larkmoor;

/// <summary>Settings of the whole game.</summary>
public sealed class GameSettingsModel() : DataNode("GamesSettingsModel")
{
    public const string Path = "Settings.GameSettingsModel";

    /// <summary>Given after the game was updated.</summary>
    [JsonProperty] public List<InventoryModel.Item> UpdateReward = [];
    [JsonProperty] public int MaxFriendsCount = 300;

    public override NodeStorageType StorageType => NodeStorageType.AlwaysStatic;
    public override IReadOnlyList<IModelLink> GetLinks() => UpdateReward;
}
