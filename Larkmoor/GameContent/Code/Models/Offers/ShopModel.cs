/*
 * Holds the design of prices in the shop and for charging clothes. A ShopItem carries its own
 * price and returns it through the GetReal overrides, so code that knows it only as an
 * InventoryModel.Item still gets the shop's price. ShopModel itself keeps no list of goods.
 * RechargeSettingsModel describes the ways to charge in parallel lists: an index chosen once has
 * to be used for each of them, and FindMistakes looks at their lengths.
 */
using System.ComponentModel.DataAnnotations;
using Newtonsoft.Json;

namespace Larkmoor.Models;

/// <summary>The shop. What it sells are the items that can be bought.</summary>
[TypeTag("Shop")]
public sealed class ShopModel() : DataNode("Shop")
{
    public const string Path = "Shop.Shop";

    public override NodeStorageType StorageType => NodeStorageType.AlwaysStatic;

    /// <summary>An item with a price of its own.</summary>
    [JsonObject(MemberSerialization.OptIn)]
    [WrittenAs(@"(?<ItemName>[\w.]+)(?: x(?<Count>\d+))?(?: for (?<PriceOverride>\d+) (?<PriceResourceOverride>\w+))?", "Items.Weapon.Poison x3 for 20 Crystals")]
    public sealed class ShopItem : InventoryModel.Item
    {
        [JsonProperty, Range(0, int.MaxValue)] public int PriceOverride;
        [JsonProperty] public ItemModel.PriceType PriceResourceOverride;
        [JsonProperty, PathTo(typeof(ItemModel))] public string? ItemToChangeOverride;

        /// <summary>By how much the price differs from the usual one. It is only shown.</summary>
        [JsonIgnore] public float PriceCoeff = 1;

        public ShopItem() { }
        public ShopItem(string name, int count, int price, ItemModel.PriceType resourceType) : base(name, count) => (PriceOverride, PriceResourceOverride) = (price, resourceType);

        public ShopItem(InventoryModel.Item src, int price, ItemModel.PriceType resourceType) : base(src)
        {
            (PriceOverride, PriceResourceOverride) = (price, resourceType);
            // Null when the source has no model. Clone writes over this value afterwards.
            ItemToChangeOverride = src.Model?.ItemToChange;
        }

        public ShopItem(InventoryModel.Item src, PriceContainer price) : base(src) =>
            (PriceOverride, PriceResourceOverride, ItemToChangeOverride) = (price.Price, price.PriceResource, price.ItemToChange);

        /// <summary>
        /// There is no fallback to the item's usual price: a PriceOverride of 0 is returned as 0.
        /// </summary>
        public override int GetRealPrice() => PriceOverride;
        public override ItemModel.PriceType GetRealPriceResource() => PriceResourceOverride;
        public override string? GetRealItemToChange() => ItemToChangeOverride;
        /// <summary>
        /// The constructor takes ItemToChangeOverride from the item's model and leaves PriceCoeff
        /// at 1. The initializer runs after it and so puts back what this item really holds; a new
        /// field of ShopItem has to be copied here, too.
        /// </summary>
        public override object Clone() => new ShopItem(this, PriceOverride, PriceResourceOverride) { ItemToChangeOverride = ItemToChangeOverride, PriceCoeff = PriceCoeff };

        /// <summary>"80", or "80 (-20%)" with the difference from the usual price.</summary>
        public string GetRealPriceString(bool withCoeffInfo)
        {
            // Ads and Free are handled first, so neither an amount nor a difference is shown for
            // them.
            if (PriceResourceOverride == ItemModel.PriceType.Ads) return LocalizationManager.GetLocalizedString("ID_Text_Ads", true);
            if (PriceResourceOverride == ItemModel.PriceType.Free) return LocalizationManager.GetLocalizedString("ID_Text_Free", true);
            var price = PriceOverride.ToText();
            // Rounding comes before the cast, which only cuts off: a PriceCoeff of 0.8 gives about
            // -19.999998 as a float, and the cast alone would make that -19 instead of -20.
            return withCoeffInfo && PriceCoeff != 1 ? $"{price} ({((int)MathF.Round((PriceCoeff - 1) * 100)).ToPercent()})" : price;
        }
    }
}

/// <summary>The three ways to charge a piece of clothing; the same place in each list belongs to the same way.</summary>
[TypeTag("ClothesCharging")]
public sealed class RechargeSettingsModel() : DataNode("RechargeSettingsModel")
{
    public const string Path = "Settings.RechargeSettingsModel";
    /// <summary>
    /// Its length sets the number of ways; FindMistakes measures Prices by it.
    /// </summary>
    public static readonly IReadOnlyList<string> LocalizationStrings = ["ID_Text_RechargeSettings_1", "ID_Text_RechargeSettings_2", "ID_Text_RechargeSettings_3"];

    [JsonProperty, Range(0, int.MaxValue)] public List<int> Prices = [0, 0, 0];
    [JsonProperty] public List<ItemModel.PriceType> PriceTypes = [ItemModel.PriceType.Coins, ItemModel.PriceType.Coins, ItemModel.PriceType.Coins];

    /// <summary>Hours for which new clothes are charged.</summary>
    [JsonProperty, Range(0, int.MaxValue)] public int DefaultDurationHours;

    /// <summary>Hours for which each of the three ways charges a piece.</summary>
    [JsonProperty, Range(1, int.MaxValue)] public List<int> Durations = [];
    [JsonProperty] public List<string> SpriteCollectionNames = ["", "", ""], SpriteNames = ["", "", ""];

    public override NodeStorageType StorageType => NodeStorageType.AlwaysStatic;

    /// <summary>
    /// Counts from 0; a num outside SpriteCollectionNames throws.
    /// </summary>
    public SpriteCollection? SpriteCollections(int num) => DynamicResourcesManager.Instance.LoadCollectionByName(SpriteCollectionNames[num]);
    public SpriteCollection? Atlas(int num) => SpriteCollections(num);

    public override IEnumerable<(string, string)> FindMistakes()
    {
        if (Prices.Count != LocalizationStrings.Count) yield return (nameof(Prices), $"there are {LocalizationStrings.Count} ways to charge clothes, not {Prices.Count}");
        // LocalizationStrings is compared with Prices alone, and the other lists are tied to it by
        // this comparison. Durations starts empty while the others start with three entries, so
        // the design has to fill it.
        foreach (var mistake in DesignRules.EquallyLong((nameof(Prices), Prices.Count), (nameof(PriceTypes), PriceTypes.Count), (nameof(Durations), Durations.Count),
            (nameof(SpriteCollectionNames), SpriteCollectionNames.Count), (nameof(SpriteNames), SpriteNames.Count))) yield return mistake;
    }
}
