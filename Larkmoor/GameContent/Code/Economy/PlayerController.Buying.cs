/*
 * Prices items, takes payment and delivers what was bought. BuyItem leads through it:
 * GetShopModelItem fixes the price in an offer, ChargeForItem takes it, CountPurchase raises the
 * counters, AddBoughtItemToInventory delivers and SendItemAnalytic reports. Offers paid with a
 * video branch off to BuyForVideo, which delivers when the video ends and leaves the purchase
 * counters alone. The counters live on the item's model, so they shape the next offer and not the
 * one being sold.
 */
using Larkmoor.BackEnd;
using Larkmoor.Models;
using PriceType = Larkmoor.Models.ItemModel.PriceType;

namespace Larkmoor.Economy;

/// <content>Prices, and everything that is sold.</content>
public sealed partial class PlayerController
{
    /// <summary>
    /// A full day from the purchase that used up the limit, not until midnight.
    /// </summary>
    private const float BuyLimitSeconds = 24 * 60 * 60;

    /// <summary>Something bought has arrived: the item and how many.</summary>
    public event Action<ItemModel, int>? OnItemWasBought;

    /// <summary>What something costs now: each purchase makes it dearer, amulets cheaper.</summary>
    public ShopModel.ShopItem GetShopModelItem(InventoryModel.Item item)
    {
        // An offer already carries its final price; working it out again would apply inflation and
        // discount twice.
        if (item is ShopModel.ShopItem offer) return offer;
        var (price, type) = (item.GetRealPrice(), item.GetRealPriceResource());
        if (type is PriceType.Free or PriceType.Ads || price == 0) return new(item, 0, type);
        if (item.Model is { } model)
        {
            // Inflation follows either what the player holds now, so using items up makes them
            // cheaper again, or the purchases counted in CountPurchase.
            var count = model.UseInventoryForInflation ? Inventory.GetInventoryItem(item.ItemName)?.Count ?? 0 : model.BoughtCount;
            // Grows by a share of the base price, not compounded: price 100 with coefficient 0.1
            // costs 130 at count 3, and with a limit of 5 never more than 150. The lower bound of
            // 0 keeps a negative coefficient from lowering the price.
            price += (int)MathF.Round(Math.Max(model.InflationCoefficient * price * Math.Min(count, model.MaxBoughtCountLimit), 0));
        }
        var factor = item.Model is null ? 1 : GlobalModifiers.ShopItemsPrices.GetValueOrDefault(item.Model.Type, 1);
        // A discount can't make a priced item free: 1 at factor 0.4 still costs 1. Otherwise 130
        // at factor 0.8 becomes 104, and the factor is kept with the offer.
        return factor * price < 1 ? new(item, 1, type) : new(item, (int)MathF.Round(factor * price), type) { PriceCoeff = factor };
    }

    public static bool IsItemCanBeBought(InventoryModel.Item item) => item.CanBeBought();

    public bool IsEnoughMoney(InventoryModel.Item item)
    {
        if (!IsItemCanBeBought(item)) return false;
        var (price, type) = (item.GetRealPrice(), item.GetRealPriceResource());
        if (type != PriceType.Item) return type is PriceType.Free or PriceType.Ads || GetResourceValueByItem(GetResourceItemName(type)) >= price;
        return item.GetRealItemToChange() is not (null or XPResource) and var path && CountOf(path) >= price;  // experience is no currency
    }

    /// <summary>Takes the price; false, and nothing is taken, when that cannot be.</summary>
    public bool ChargeForItem(InventoryModel.Item item)
    {
        if (!IsEnoughMoney(item)) return false;
        var (price, type) = (item.GetRealPrice(), item.GetRealPriceResource());
        // IsEnoughMoney accepts both types, but only a free item is settled here. A video is no
        // payment that can be taken on the spot, so BuyItem branches off before it charges.
        if (type is PriceType.Free or PriceType.Ads) return type == PriceType.Free;
        var path = type == PriceType.Item ? item.GetRealItemToChange()! : GetResourceItemName(type);
        // An item asked for in exchange may itself be a resource, which is taken from the player's
        // balance and not from the inventory.
        if (IsItemResource(path)) return RemoveResourceByItem(path, price);
        Inventory.RemoveInventoryItem(path, price, ResourceAnalytics.ItemSpentType.Change);
        return true;
    }

    /// <summary>
    /// Sells one offer. The seller sees to the daily limit, and that a video is ready: without one, the item is given away.
    /// </summary>
    /// <param name="onComplete">Hears whether the item was delivered, after a video perhaps much later.</param>
    /// <param name="source">The window that sells it.</param>
    /// <param name="count">How many the one price buys.</param>
    public void BuyItem(InventoryModel.Item item, Action<bool>? onComplete, ViewController? source, int count)
    {
        // Priced once, before anything is counted: charge, log and analytics all use this offer,
        // though CountPurchase then changes what the next one costs.
        var offer = GetShopModelItem(item);
        if (offer.GetRealPriceResource() == PriceType.Ads)
        {
            BuyForVideo(offer, onComplete, count);
            return;
        }
        var (coins, crystals, coupons) = (PlayerInfo.Coins, PlayerInfo.Crystals, PlayerInfo.Coupons);
        if (!ChargeForItem(offer))
        {
            onComplete?.Invoke(false);
            return;
        }
        if (offer.Model is { } model) CountPurchase(model);
        Log.Info($"Item bought:{offer.ItemName}, Coins before:{coins}, Crystals before:{crystals}, Coupons before: {coupons}, " +
            $"Coins:{PlayerInfo.Coins}, Crystals:{PlayerInfo.Crystals}, Coupons: {PlayerInfo.Coupons}");
        AddBoughtItemToInventory(offer.Model, count, true);
        SendItemAnalytic(offer, count, ResourceAnalytics.ItemType.Buy);
        onComplete?.Invoke(true);
    }

    private void BuyForVideo(ShopModel.ShopItem offer, Action<bool>? onComplete, int count)
    {
        if (!AdsManager.IsVideoAdsAvailable)
        {
            Ended(true);
            return;
        }
        // Subscribed before the video starts, so that its end can't be missed.
        AdsManager.OnInterstitialAdEnded += Ended;
        AdsManager.ShowAvailableVideoAd(true, "Item");
        Analytics.SendEvent("Advertisment", ("AdType", "Rewarded"), ("Location", "Item"), ("Level", PlayerInfo.Level));

        void Ended(bool watched)
        {
            // The event outlives this purchase; still subscribed, the handler would deliver the
            // item again after the next video. Without a video it was never added, and removing it
            // does nothing.
            AdsManager.OnInterstitialAdEnded -= Ended;
            if (watched) AddBoughtItemToInventory(offer.Model, count, true);
            Analytics.SendEvent("Advertisment", ("AdType", "Rewarded"), ("Location", "Item"), ("Level", PlayerInfo.Level), ("Result", watched.ToString()));
            onComplete?.Invoke(watched);
        }
    }

    /// <summary>Counts a purchase: the next price and the daily limit depend on it.</summary>
    private static void CountPurchase(ItemModel model)
    {
        model.BoughtCount++;
        // With a limit of 5 the sixth purchase sets the count back to 0, and the price that
        // follows it starts from the base again.
        if (model.ResetInflationCost && model.BoughtCount > model.MaxBoughtCountLimit) model.BoughtCount = 0;
        // The counter moves only for items that have a daily limit. With a limit of 3, two
        // purchases end here; the third resets the counter and starts the timer, unless one is
        // already linked.
        if (model.LimitedBuyCount <= 0 || ++model.LimitedBoughtCount < model.LimitedBuyCount) return;
        model.LimitedBoughtCount = 0;
        if (model.GetLinkedTimer(model.BuyLimitTimerName) is null) model.AddLinkedTimer(new Timer(model.BuyLimitTimerName, BuyLimitSeconds).Start());
    }

    public static string GetResourceItemName(PriceType type) => type switch
    {
        PriceType.Coins => CoinsResource,
        PriceType.Crystals => CrystalsResource,
        PriceType.Coupons => CouponsResource,
        _ => "",
    };

    /// <summary>
    /// The reverse of GetResourceItemName. None also stands for resources that are no currency,
    /// which keeps them out of the currency analytics in AddBoughtItemToInventory.
    /// </summary>
    public static PriceType GetResourceByItem(string path) => path switch
    {
        CoinsResource => PriceType.Coins,
        CrystalsResource => PriceType.Crystals,
        CouponsResource => PriceType.Coupons,
        _ => PriceType.None,
    };

    public void AddBoughtItemToInventory(string itemPath, int count, bool fireCallback) =>
        AddBoughtItemToInventory(CurrentGameState.Instance.GetModel<ItemModel>(itemPath), count, fireCallback);

    public void AddBoughtItemToInventory(ItemModel? itemModel, int count, bool fireCallback)
    {
        InstancesManager.SaveSoon();  // also what is no item has been paid for
        if (itemModel is null) return;
        if (itemModel.Type == ItemModel.ItemType.Resources)
        {
            var path = itemModel.GetFullPath();
            AddResource(path, count);
            if (GetResourceByItem(path) is not PriceType.None and var currency) Analytics.CurrencyAccrual(currency.ToString(), count, ResourceAnalytics.ItemType.Unknown, bought: true);
        }
        else Inventory.AddInventoryItem(itemModel, count, true);
        // Comes after the item is added, so listeners find it in the new totals.
        if (fireCallback) OnItemWasBought?.Invoke(itemModel, count);
    }

    /// <summary>Tells of an item that the player has received.</summary>
    public void SendItemAnalytic(InventoryModel.Item item, int count, ResourceAnalytics.ItemType origin)
    {
        if (GameController.IsSimulation) return;
        var (name, price, currency) = (DataNode.GetDataNodeNameFromPath(item.ItemName), item.GetRealPrice(), item.GetRealPriceResource().ToString());
        List<(string, object)> report = [.. Balances, ("ItemName", name), ("ItemCost", price), ("TypeItemCost", currency), ("Name", name), ("Count", count)];
        // Read after delivery when BuyItem calls, so the total includes what was just bought. An
        // item that is neither a resource nor held goes without a total.
        if (IsItemResource(item.ItemName)) report.Add(("TotalCount", GetResourceValueByItem(item.ItemName)));
        else if (Inventory.GetInventoryItem(item.ItemName) is { } held) report.Add(("TotalCount", held.Count));
        report.Add(("ActionDetail", origin.ToString()));
        report.Add(("Action", ResourceAnalytics.ActionOf(origin)));
        Analytics.SendEvent("ItemIncome", report);
        Analytics.SendEvent("ItemBought", report);
        // Income from other origins, and purchases that cost nothing, are no payment and end here.
        if (origin != ResourceAnalytics.ItemType.Buy || price < 1) return;
        Analytics.SendEvent("VirtualPayment", ("Id", name), ("Type", item.Model?.Type.ToString() ?? "Runtime"), ("Count", count), ("Price", price), ("Currency", currency));
        if (FirebaseChecker.Ready)
            Analytics.SendEvent("spend_virtual_currency", ("item_name", name), ("value", price), ("virtual_currency_name", currency));
    }
}
