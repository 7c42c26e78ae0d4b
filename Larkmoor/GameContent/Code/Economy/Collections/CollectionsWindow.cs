using Larkmoor.BackEnd;
using Larkmoor.Map;
using Larkmoor.Models;

namespace Larkmoor.Economy;

/// <param name="item">The album that it belongs to is to be shown.</param>
/// <remarks>Stand-in: the window opens at its beginning.</remarks>
public sealed class CollectionsStarter(InventoryModel.Item? item = null, bool showHintArrow = false) : IWindowStarter
{
    public InventoryModel.Item? Item => item;
    public bool ShowHintArrow => showHintArrow;

    public string GetGroup() => "Collections";
    public string GetName() => "CollectionsWindow";
    public void SetupModels(ViewController view) { }
}

/// <summary>The collections, those that are nearest to complete first. What handing one in gives flies home when the window has closed.</summary>
public sealed class CollectionsView : SellingViewController, IItemInfoBuy, IItemInfoFind
{
    public RowList? list;

    private readonly List<DropGUIItem> drops = [];
    private readonly HashSet<CollectionModel> collected = [];
    private List<CollectionModel> collections = [];

    public override void Init()
    {
        base.Init();
        collections = [.. GameController.Instance.Collections.Where(CanBeCollected).OrderBy(static c => c.IsReady() ? 0 : 1)
            .ThenByDescending(static c => c.GetItemsNeeded().Count(PlayerController.Instance.Inventory.IsEnough))];
        list!.RowShown += (row, i) => row.Get<CollectionRow>()!.Init(collections[i], this, collected.Contains(collections[i]));
        UpdateRows();
        OnWindowClosed += _ => ShowDrops();
    }

    /// <summary>It is begun, or a place that has a room hides it. Nobody is lured into buying the others piece by piece.</summary>
    private static bool CanBeCollected(CollectionModel collection) => collection.RawItemsNeeded.Exists(static piece =>
        CollectionPad.IsHeld(piece) || MapController.FindLocationsContainingItem(piece.ItemName, true, true).Exists(static place => Assets.Has(place.AssetName)));

    private void UpdateRows() => list!.Count = collections.Count;

    public void BuyItem(ItemModel item) => UpdateRows();
    public void FindItem(ItemModel item) => Close();

    /// <summary>Takes the pieces and gives the rewards.</summary>
    public void Collect(CollectionModel collection)
    {
        var player = PlayerController.Instance;
        InstancesManager.AudioManager?.PlaySoundInGroup("Effects", "collect");
        foreach (var item in collection.GetItemsNeeded().Concat(collection.GetAdditionalItemsNeeded()))
            player.Inventory.RemoveInventoryItem(item.ItemName, item.Count, ResourceAnalytics.ItemSpentType.Collection);
        foreach (var reward in collection.ExtraRewards.Prepend(collection.ItemReward))
            if (DropController.Instance.AddAndShowDrop(reward.ItemName, reward.Count, ResourceAnalytics.ItemType.Collection, "Collection", showManually: true) is { } drop) drops.Add(drop);
        AchievementsController.Instance.GetAchieveData<AchieveCounterData>(nameof(AchievementTypes.CollectionCollected))?.AddValue(1).Update();
        collection.CollectCount++;
        GameController.Instance.Notify(collection, GameController.EventType.CollectionCompleted);
        player.PlayerInfo.CollectionsNum++;
        InstancesManager.SaveSoon();
        collected.Add(collection);
        UpdateRows();
    }

    public override void CloseSingle()
    {
        base.CloseSingle();
        PlayerController.Instance.collectionsWatcher.MarkAllCollectionsAsWatched();
    }

    private void ShowDrops()
    {
        foreach (var drop in drops)
            if (drop.Exists) drop.Show();
        drops.Clear();
    }
}
