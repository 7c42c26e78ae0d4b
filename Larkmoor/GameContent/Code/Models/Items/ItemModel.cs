using System.ComponentModel.DataAnnotations;
using Larkmoor.Economy;
using Newtonsoft.Json;

namespace Larkmoor.Models;

/// <summary>The design of an item. What the player has of it or changed about it is attached.</summary>
[Shown]
[TypeTag("Item")]
public class ItemModel : DataNode
{
    public enum ItemType
    {
        HOTool = 0, Weapon = 1, LocationKey = 2, Collection = 3, Amulets = 4, Other = 5, Energetic = 6, Resources = 7,
        AvatarHair = 8, AvatarHat = 9, AvatarTop = 10, AvatarBottom = 11, AvatarBoots = 12, AvatarAccessory = 13, AvatarGender = 14,
        Potion = 15, ItemPack = 16, MiraclesRequirement = 17, CollectionsCharger = 18, PlayerRoom = 19, ScratchCard = 20, ChatSticker = 21,
    }

    /// <summary>What a price is paid in: <see cref="Ads"/> is watching a video, <see cref="Item"/> another item.</summary>
    public enum PriceType { None = 0, Coins = 1, Crystals = 2, Free = 4, Coupons = 5, Ads = 6, Item = 7 }

    private const string VisibilityOverride = "VisibilityOverride", GlobalHORewardProbOverride = "GlobalHORewardProbOverride";

    [JsonProperty] private bool visible = true;
    [JsonProperty] public string SpriteCollectionName = "", SpriteName = "";
    [JsonProperty] public ItemType Type = ItemType.Other;
    [JsonProperty, Range(0, int.MaxValue)] public int Price;
    [JsonProperty] public PriceType PriceResource = PriceType.Coins;

    /// <summary>The share of the price that each purchase adds to it.</summary>
    [JsonProperty, Range(0, 100)] public float InflationCoefficient;

    /// <summary>How many purchases raise the price.</summary>
    [JsonProperty] public int MaxBoughtCountLimit = 10;
    [JsonProperty, PathTo(typeof(ItemModel))] public string ItemToChange = "";
    [JsonProperty, TextId] public string DescriptionID = "";
    [JsonProperty] public bool Usable;

    /// <summary>The reward of a collection, not one of its pieces.</summary>
    [JsonProperty] public bool CollectionReward;

    /// <summary>The player level from which on the item is offered.</summary>
    [JsonProperty] public int NeededLevel;

    /// <summary>Friends may be asked for it.</summary>
    [JsonProperty] public bool AskItem = true;
    [JsonProperty, Range(0, 1)] private float globalHORewardProbability = 0.2f;

    /// <summary>-1: any number. Rounds do not offer what is held in full.</summary>
    [JsonProperty, Range(-1, int.MaxValue)] public int MaxCountInInventory = 1;

    /// <summary>How many can be bought within 24 hours; 0: any number.</summary>
    [JsonProperty, Range(0, int.MaxValue)] public int LimitedBuyCount;

    /// <summary>The price falls back once it has risen <see cref="MaxBoughtCountLimit"/> times.</summary>
    [JsonProperty] public bool ResetInflationCost;

    /// <summary>The price rises with what is held, not with what was bought.</summary>
    [JsonProperty] public bool UseInventoryForInflation;

    private bool historyProcessed, containsInHistory;

    public ItemModel() { }
    public ItemModel(string nodeName) : base(nodeName) { }

    public override NodeStorageType StorageType => NodeStorageType.AlwaysStatic;
    public string BuyLimitTimerName => $"{GetFullPath()}_BuyLimit";
    public int PathHash { get; private set; }

    public SpriteCollection? SpriteCollection => DynamicResourcesManager.Instance.LoadCollectionByName(SpriteCollectionName);
    public SpriteCollection? Atlas => SpriteCollection;

    /// <summary>An item came into the shop, or left it.</summary>
    public static event Action<ItemModel>? OnVisibilityChanged;

    public bool Visible
    {
        get => GetDynamicModelData<GenericData<bool>>(VisibilityOverride)?.Data ?? visible;
        set
        {
            var before = Visible;
            GetSafeDynamicModelData(VisibilityOverride, () => new GenericData<bool>(visible))!.Data = value;
            if (before != value) Guard.Each(OnVisibilityChanged, this);
        }
    }

    /// <summary>The chance that a search in the whole town offers it as a reward.</summary>
    public float GlobalHORewardProbability
    {
        get => GetDynamicModelData<GenericData<float>>(GlobalHORewardProbOverride)?.Data ?? globalHORewardProbability;
        set => GetSafeDynamicModelData(GlobalHORewardProbOverride, () => new GenericData<float>(globalHORewardProbability))!.Data = value;
    }

    public void ClearVisibilityOverride()
    {
        var before = Visible;
        RemoveDynamicModelData(VisibilityOverride);
        if (before != visible) Guard.Each(OnVisibilityChanged, this);
    }

    public void ClearGlobalHORewardProbOverride() => RemoveDynamicModelData(GlobalHORewardProbOverride);

    public int BoughtCount
    {
        get => GetDynamicModelData<ItemModelData>(ItemModelData.DataTypeName)?.BoughtCount ?? 0;
        set => Counters.BoughtCount = value;
    }

    public int LimitedBoughtCount
    {
        get => GetDynamicModelData<ItemModelData>(ItemModelData.DataTypeName)?.LimitedBoughtCount ?? 0;
        set => Counters.LimitedBoughtCount = value;
    }

    private ItemModelData Counters => GetSafeDynamicModelData(ItemModelData.DataTypeName, static () => new ItemModelData())!;

    /// <summary>Whether a quest has asked for it, once that was looked up: see <see cref="HistoryProcessed"/>.</summary>
    public bool ContainsInHistory
    {
        get => containsInHistory;
        set => (containsInHistory, historyProcessed) = (value, true);
    }

    public bool HistoryProcessed => historyProcessed;

    public static bool HasPrice(int price, PriceType resource) => resource is PriceType.Free or PriceType.Ads || price >= 1 && resource != PriceType.None;
    public bool CanBeBought() => HasPrice(Price, PriceResource);
    public virtual bool CanBeUsed() => Usable;

    /// <summary>True when it had its effect; then one is gone from the inventory.</summary>
    public virtual bool Use() => false;

    protected bool IsHeld => PlayerController.Instance.Inventory.GetInventoryItem(GetFullPath()) is { Count: > 0 };

    protected override void InitClone(DataNode clone)
    {
        base.InitClone(clone);
        ((ItemModel)clone).historyProcessed = historyProcessed;
        ((ItemModel)clone).containsInHistory = containsInHistory;
    }

    public override void OnClonedModelCreated()
    {
        base.OnClonedModelCreated();
        PathHash = StableHash.Of(GetFullPath());
    }

    protected override void Deserialized()
    {
        if (SpriteCollectionName == "") SpriteCollectionName = Type == ItemType.Collection ? $"GUI_{Parent?.Name}Collection" : "GUI_Items";
        if (SpriteName == "") SpriteName = Name;
        if (DescriptionID == "") DescriptionID = $"{GetDefaultLocalizationID()}.Description";
        base.Deserialized();
    }
}

/// <summary>How often the player bought an item: for its price, and within its limit.</summary>
[TypeTag("ItemCounters")]
public sealed class ItemModelData
{
    public const string DataTypeName = "ItemModelData";

    public int BoughtCount, LimitedBoughtCount;
}
