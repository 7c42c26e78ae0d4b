using Larkmoor.Models;
using ItemType = Larkmoor.Models.ItemModel.ItemType;

namespace Larkmoor.Economy;

/// <summary>Opens the shop on the tab of a kind, and there on the page of an item, or on the first page with something that the player holds.</summary>
public class ShopWindowStarter(ItemType openPadOnStart = ItemType.Other, bool scrollPageToExistingItems = false) : InventoryWindowStarter(openPadOnStart, "Shop", "ShopWindow")
{
    private readonly string? itemModelName;

    public ShopWindowStarter(ItemType openPadOnStart, string itemModelName) : this(openPadOnStart) => this.itemModelName = itemModelName;

    protected override void SetUp(InventoryWindowViewController view)
    {
        base.SetUp(view);
        (view.scrollPageToExistingItems, view.scrollPageToItemModel) = (scrollPageToExistingItems, itemModelName);
    }
}

/// <summary>What is for sale, and what of it the player has and can use.</summary>
public class ShopWindowViewController : InventoryWindowViewController, IItemInfoBuy, IItemInfoUse
{
    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        shopItemsPool.Clear();
    }

    /// <summary>The open tab's goods: packs first, the newest before the others. What needs a higher level is listed only if the player holds it.</summary>
    protected override List<InventoryModel.Item> GetSelectedItems()
    {
        var goods = new List<InventoryModel.Item>();
        if (SelectedTab is not { } tab) return goods;
        foreach (var entry in shopItemsPool)
        {
            var model = entry.Model!;
            var reached = PlayerController.Instance.PlayerInfo.Level >= model.NeededLevel;
            if (model is ItemPackModel pack)
            {
                if (reached && pack.SubType == tab.Type) goods.Insert(0, entry);
            }
            else if (model.Type == tab.Type && (reached || inventory.GetInventoryItem(entry.ItemName) is not null)) goods.Add(entry);
        }
        return goods;
    }

    /// <summary>A wish stays when its item has left the shop, and what is for a higher level can be won before.</summary>
    public bool Sells(ItemModel item) => item.Visible && PlayerController.Instance.PlayerInfo.Level >= item.NeededLevel;

    /// <summary>Brings the item's cell up to date after its card has sold it.</summary>
    public virtual void BuyItem(ItemModel item) => (CellOf(item.GetFullPath()) as ShopItem)?.OnBought();

    /// <summary>Uses the item and closes the windows, since its effect is seen in the town.</summary>
    public virtual void UseItem(ItemModel item)
    {
        if (item.Use()) CloseAllChain();
    }

    /// <summary>Opens the player's own things in this window's place.</summary>
    public void OnMyThingsClick()
    {
        Close();
        InstancesManager.WindowsManager.CreateWindow(new InventoryWindowStarter(SelectedTab?.Type ?? ItemType.Other))?.View?.Show();
    }
}

public class ShopPage : InventoryPage;
