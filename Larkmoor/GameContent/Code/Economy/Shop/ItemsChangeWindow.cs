/*
 * Asks the player to confirm an exchange, showing the item to give and, if there is one, the item
 * to get. The starter sets ChangeTarget, from which Init builds the panels. OnChangeButtonClick
 * raises OnChanged and closes the window if the player has enough. No items are taken here:
 * BuyButton listens and passes the consent to its owner as OnBuyClicked.
 */
using Larkmoor.Map;
using Larkmoor.Models;

namespace Larkmoor.Economy;

public sealed class ItemsChangeWindowStarter(InventoryModel.Item target) : WindowStarter<ItemsChangeViewController>("Shop", "ItemsChangeWindow")
{
    protected override void SetUp(ItemsChangeViewController view) => view.ChangeTarget = target;
}

/// <summary>Asks before one item is given for another, and helps to get what is missing.</summary>
public sealed class ItemsChangeViewController : LMViewController, IItemInfoFind, IItemInfoBuy
{
    public ControlPrefabLinker? requirementsLinker;
    public ItemsListTemplate? Received;

    /// <summary>What is received, and the arrow to it. Services, as another task, bring nothing to show.</summary>
    public SceneObject? gain;
    public Button? change;

    [NotAuthored] public InventoryModel.Item ChangeTarget = new();

    private ARequirementItemsPanel? requirementItems;

    /// <summary>The player agrees and has enough. Who hears it takes the items.</summary>
    public event Action? OnChanged;

    public override void Init()
    {
        base.Init();
        requirementsLinker!.Link();
        requirementItems = requirementsLinker.LoadedControl!.Get<ARequirementItemsPanel>()!;
        requirementItems.Transform.LocalPosition = Vector3.Zero;
        // The panel gets a single requirement: the item to give, with the price as its count. None
        // stands in when the target names no such item.
        requirementItems.Init(new RequirementItemsPanelProxy
        {
            Items = [new(ChangeTarget.GetRealItemToChange() ?? InventoryModel.Item.None, ChangeTarget.GetRealPrice())],
            ItemsSearchMethod = MapController.SearchMethod.Locations,
            SourceController = this,
            IgnoreDisabledState = true,
            TargetModel = ChangeTarget.Model,
        });
        requirementItems.OnFindWasClicked += panel =>
        {
            if (panel.LeadsToItem) CloseAllChain();
        };
        // Without a model there is nothing to show as received, so the requirement moves to local
        // X 0 and keeps its height.
        gain!.Active = ChangeTarget.Model is not null;
        if (gain.Active) Received!.Init(null, ChangeTarget.Model, ChangeTarget.Count, false, this, null, true, false, false);
        else requirementsLinker.Transform.LocalPosition = requirementsLinker.Transform.LocalPosition with { X = 0 };
        requirementItems.HandOver = change;
    }

    public void FindItem(ItemModel item) => Close();
    public void BuyItem(ItemModel item) => requirementItems!.UpdatePanels();

    public void OnChangeButtonClick()
    {
        if (PlayerController.Instance.IsEnoughMoney(ChangeTarget))
        {
            // Listeners are told before Close, because WhenDestroyed drops them all.
            OnChanged?.Invoke();
            Close();
        }
        else requirementItems!.ItemPanels[0].AnimateRequirementItem();
    }

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        OnChanged = null;
    }
}
