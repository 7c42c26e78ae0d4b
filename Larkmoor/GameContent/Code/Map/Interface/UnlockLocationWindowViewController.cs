using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.HiddenObjectUI;
using Larkmoor.Models;

namespace Larkmoor.Map;

/// <summary>Covers the preview of a place that still asks for items.</summary>
public sealed class UnlockLocationWindowViewController : MonoBehaviourEx
{
    public ItemsList? items;
    public Button? buyButton;

    [NotAuthored] public LocationModel? Model;
    [NotAuthored] public LocationData? Data;

    private HOPreviewWindowController? hostView;

    private List<InventoryModel.Item> Needed => Data!.GetItemsNeeded();

    public void Init(HOPreviewWindowController parent)
    {
        hostView = parent;
        ShowNeeded();
    }

    private void ShowNeeded()
    {
        items!.Init(Model, hostView!, Needed, hostView!.State == ViewController.WindowState.None, false, true);
        buyButton!.Enabled = IsAllItemsFound();
    }

    public bool IsAllItemsFound() => Needed.TrueForAll(PlayerController.Instance.Inventory.IsEnough);

    public void BuyItem(ItemModel item)
    {
        if (SceneObject.ActiveInScene && Data is not null) ShowNeeded();
    }

    /// <summary>Hands the items in.</summary>
    public void OnBuyAllClick()
    {
        if (!IsAllItemsFound()) return;
        var paid = Needed;
        Data!.ClearItemsNeeded();
        foreach (var item in paid) PlayerController.Instance.Inventory.RemoveInventoryItem(item.ItemName, item.Count, ResourceAnalytics.ItemSpentType.Unlock);
        buyButton!.Enabled = false;
        GameController.Instance.Notify(Model, GameController.EventType.LocationUnlocked);
        InstancesManager.SaveSoon();
        hostView!.Unlock();
    }
}
