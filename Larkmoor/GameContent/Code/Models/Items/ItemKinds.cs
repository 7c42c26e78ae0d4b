using System.ComponentModel.DataAnnotations;
using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.MiniGames.ScratchCard;
using Newtonsoft.Json;

namespace Larkmoor.Models;

/// <summary>A drink or meal that gives energy.</summary>
[TypeTag("Drink")]
public sealed class EnergyItemModel : ItemModel
{
    [JsonProperty, Range(1, int.MaxValue)] public int Energy;

    public EnergyItemModel() : this("") { }
    public EnergyItemModel(string nodeName) : base(nodeName) => (Type, Usable) = (ItemType.Energetic, true);

    /// <summary>Drinks it. With a full bar that works only when a quest or task waits for it.</summary>
    public override bool Use()
    {
        if (!IsHeld) return false;
        if (!PlayerController.Instance.PlayerInfo.IsMaxEnergy || GameController.Instance.WaitsForUseOf(this)) return PlayerController.Instance.UseEnergyItem(this);
        MessageBox.ShowMessageBox(null, "ID_Text_MaxEnergyAmuletIsNotAvailable");
        return false;
    }
}

/// <summary>Several items in one.</summary>
[TypeTag("Pack")]
public sealed class ItemPackModel : ItemModel
{
    [JsonProperty] public List<InventoryModel.Item> ItemsList = [];

    /// <summary>Lists show the contents in place of the pack.</summary>
    [JsonProperty] public bool ShouldBeDecomposed;

    /// <summary>The page of the shop that lists it.</summary>
    [JsonProperty] public ItemType SubType = ItemType.Other;

    private SimpleModelLink<InventoryModel> inventory = SimpleModelLinkCache.Create<InventoryModel>(InventoryModel.Path);

    public ItemPackModel() : this("") { }
    public ItemPackModel(string nodeName) : base(nodeName) => (Type, Usable) = (ItemType.ItemPack, true);

    public override IReadOnlyList<IModelLink> GetLinks() => [.. ItemsList, inventory];

    /// <summary>Gives the contents.</summary>
    public override bool Use()
    {
        if (!IsHeld) return false;
        foreach (var item in ItemsList)
            DropController.Instance.AddAndShowDrop(item.ItemName, item.Count, ResourceAnalytics.ItemType.UseItem, "Pack", false);
        PlayerController.Instance.Inventory.RemoveInventoryItem(this, 1, ResourceAnalytics.ItemSpentType.Use);
        return true;
    }

    protected override void InitClone(DataNode clone)
    {
        base.InitClone(clone);
        ((ItemPackModel)clone).inventory = inventory;
    }
}

/// <summary>A card that hides prizes; "None" stands for a blank.</summary>
[TypeTag("ScratchCard")]
public sealed class ScratchCardItemModel : ItemModel
{
    public enum SkinType
    {
        Crystals = 0, Coins = 1, Energy = 2, Items = 3, Emerald = 4, Ruby = 5, Silver = 6,
        Chest1 = 7, Chest2 = 8, Chest3 = 9, Chest4 = 10, Crown = 11, Present = 12, Snowflake = 13, Star = 14,
    }

    [JsonProperty] public SkinType Skin = SkinType.Coins;
    [JsonProperty] public List<InventoryModel.Item> Items = [];

    /// <summary>Whether the card opens as soon as the player gets it.</summary>
    [JsonProperty] public bool InstantlyLaunch;
    [JsonProperty] public bool ShufflePool;

    // Three of each lie under the foil.
    private const int FewestPrizes = 3;

    private GenericData<int>? playCount;
    private GenericData<List<int>>? order;

    public ScratchCardItemModel() : this("") { }
    public ScratchCardItemModel(string nodeName) : base(nodeName) => (Type, Usable) = (ItemType.ScratchCard, true);

    public override IReadOnlyList<IModelLink> GetLinks() => Items;

    public override IEnumerable<(string, string)> FindMistakes() =>
        UniqItems.Count < FewestPrizes ? [.. base.FindMistakes(), (nameof(Items), $"a card needs {FewestPrizes} different prizes")] : base.FindMistakes();

    /// <summary>The different prizes.</summary>
    public List<InventoryModel.Item> UniqItems =>
        [.. Items.Where(static item => item.ItemName != InventoryModel.Item.None).DistinctBy(static item => (item.ItemName, item.Count))];

    /// <summary>How often it was played.</summary>
    public int PlayCountData { get => PlayCount.Data; set => PlayCount.Data = value; }

    /// <summary>The order in which the prizes come.</summary>
    public List<int> ShuffleItemsData { get => Order.Data; set => Order.Data = value; }

    private GenericData<int> PlayCount => playCount ??= GetSafeDynamicModelData($"{GetFullPath()}PlayCountData", static () => new GenericData<int>())!;
    private GenericData<List<int>> Order => order ??= GetSafeDynamicModelData($"{GetFullPath()}ShuffleItemsData", static () => new GenericData<List<int>>([]))!;

    /// <summary>Plays the card; true even when there is none to play.</summary>
    public override bool Use()
    {
        if (InstantlyLaunch && BoughtWindowViewController.Instance is { } received)
        {
            received.OnWindowClosed += UseAfter;
            return true;
        }
        if (!IsHeld) return true;
        if (UniqItems.Count < FewestPrizes)
        {
            Log.Error($"{GetFullPath()} cannot be played: it needs {FewestPrizes} different prizes.");
            return true;
        }
        PlayerController.Instance.Inventory.RemoveInventoryItem(this, 1, ResourceAnalytics.ItemSpentType.Use);
        LoadAndShowView();
        return true;
    }

    /// <summary>Opens the card's window. If it does not come, the card goes back into the bag.</summary>
    public void LoadAndShowView() => InstancesManager.WindowsManager.LoadAndShowView(new ScratchCardStarter(this), window =>
    {
        if (window?.View is null) PlayerController.Instance.Inventory.AddInventoryItem(this, 1, false);
    });

    private void UseAfter(ViewController received)
    {
        received.OnWindowClosed -= UseAfter;
        Use();
    }
}

/// <summary>A picture to send in a chat.</summary>
[TypeTag("Sticker")]
public sealed class ChatStickerModel(string nodeName) : ItemModel(nodeName)
{
    /// <summary>The group of all stickers.</summary>
    public const string Path = "Items.ChatStickers";

    /// <summary>Whether the sticker moves.</summary>
    [JsonProperty] public bool WithSkeleton;

    public string SkeletonName => LoadableResources.ChatStickerSkeletons + Name;
}
