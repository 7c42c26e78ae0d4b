using Newtonsoft.Json;

namespace Larkmoor.Models;

/// <summary>A wonder of the town: built from items, it makes something again and again, and more with each upgrade.</summary>
[Shown]
[TypeTag("Wonder")]
public sealed class MiracleOfTheWorldModel : DataNode
{
    public const string MiraclesGroupName = "Miracles";

    /// <summary>How many different items a wonder can need: as many as its windows have rows.</summary>
    public const int MostItems = 5;

    [JsonProperty] public string SpriteCollectionName = "", SpriteName = "";

    /// <summary>For building it.</summary>
    [JsonProperty] public List<InventoryModel.Item> ItemsNeeded = [];
    [JsonProperty] public List<UpgradeInfo> UpgradeLevels = [];

    public override NodeStorageType StorageType => NodeStorageType.AlwaysStatic;

    public override IReadOnlyList<IModelLink> GetLinks() =>
        [.. ItemsNeeded, .. UpgradeLevels.SelectMany(static l => (IEnumerable<IModelLink>)[l.ProductionResult, .. l.ItemsNeeded])];

    public string NameID => GetDefaultLocalizationID();
    public string BuildDescriptionID => NameID + ".BuildDescription";
    public SpriteCollection? SpriteCollection => DynamicResourcesManager.Instance.LoadCollectionByName(SpriteCollectionName);

    /// <summary>None while it is not built.</summary>
    public MiracleOfTheWorldData? Data => GetDynamicModelData<MiracleOfTheWorldData>(MiracleOfTheWorldData.DataTypeName);
    public bool WasBuild => Data is not null;
    public string ProductionTimerName => Name + "_Production";

    /// <summary>What leads to its next stage; nothing when it has reached the last.</summary>
    public List<InventoryModel.Item> NextItems => Data is not { } built ? ItemsNeeded : built.CurrentLevel + 1 < UpgradeLevels.Count ? UpgradeLevels[built.CurrentLevel + 1].ItemsNeeded : [];

    public override IEnumerable<(string Member, string Text)> FindMistakes()
    {
        if (UpgradeLevels.Count == 0) yield return (nameof(UpgradeLevels), "a built wonder has a stage at least");
        if (ItemsNeeded.Count > MostItems) yield return (nameof(ItemsNeeded), TooMany);
        foreach (var (i, level) in UpgradeLevels.Index())
            if (level.ItemsNeeded.Count > MostItems) yield return ($"{nameof(UpgradeLevels)}[{i}].{nameof(ItemsNeeded)}", TooMany);
    }

    private static string TooMany => $"the window has room for {MostItems} things";

    /// <summary>How it works at a level; the first is reached by building.</summary>
    public sealed class UpgradeInfo
    {
        public int Stage = 1;
        public int SpeedUpPrice = 1;
        public ItemModel.PriceType SpeedUpPriceType = ItemModel.PriceType.Crystals;

        /// <summary>Seconds.</summary>
        public float ProductionTime = 60;
        public InventoryModel.Item ProductionResult = new();
        [TextId] public string DescriptionID = "";
        public List<InventoryModel.Item> ItemsNeeded = [];
    }
}

/// <summary>A wonder that the player has built.</summary>
[TypeTag("WonderData")]
public sealed class MiracleOfTheWorldData
{
    public const string DataTypeName = "MiracleOfTheWorldData";

    /// <summary>The place in <see cref="MiracleOfTheWorldModel.UpgradeLevels"/>.</summary>
    public int CurrentLevel;
    public bool RewardReady, ProductionTimerStarted;
}
