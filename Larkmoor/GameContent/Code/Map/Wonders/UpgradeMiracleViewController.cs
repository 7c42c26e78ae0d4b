/*
 * Lists what the next stage of a wonder needs and offers the upgrade once all of it is held. Init
 * fills the rows and then listens to the inventory, so each item added or removed runs ShowNeeded
 * again, which decides between the upgrade button and the ways to close. The upgrade itself is
 * left to the listeners of OnUpgrade, and listening to the inventory must stop before they run.
 */
using Larkmoor.Economy;
using Larkmoor.Models;

namespace Larkmoor.Map;

/// <summary>What a wonder's next stage needs. With everything in hand the only way out is to build it.</summary>
public sealed class UpgradeMiracleViewController : LMViewController, IItemInfoBuy, IItemInfoFind, IItemInfoToCollection
{
    /// <summary>With more to get there is no room for the picture, and where the needs begin below it.</summary>
    private const int FewNeeds = 2, BelowPicture = -62;

    public event Action? OnUpgrade;

    public UILabel? message;

    /// <summary>The building on its halo.</summary>
    public SceneObject? picture;
    public UISprite? icon;
    public List<MiracleRequiredItem> neededItems = [];
    public SceneObject? upgradeButton, closeButton, itemsGrid;

    [NotAuthored] public MiracleOfTheWorldModel? model;

    /// <summary>What has just arrived.</summary>
    [NotAuthored] public ItemModel? UpgradeItem;

    private bool allCompleted;

    private static InventoryModel Bag => PlayerController.Instance.Inventory;

    public override void Init()
    {
        base.Init();
        // There has to be a next stage: at level 1 of 3 stages this reads index 2, but at level 2
        // the index would be past the end.
        var next = model!.UpgradeLevels[model.Data!.CurrentLevel + 1];
        message?.Text = LocalizationManager.GetLocalizedString(next.DescriptionID);
        var rows = ShowNeeded(UpgradeItem);
        picture!.Active = rows.Count <= FewNeeds;
        if (picture.Active)
        {
            MiraclePicture.Show(icon!, model);
            // Moves the grid's parent, while ShowNeeded moves the grid within it, so the two
            // shifts add up.
            var needs = itemsGrid!.Transform.Parent!;
            needs.LocalPosition = needs.LocalPosition with { Y = BelowPicture };
        }
        Bag.OnInventoryItemAdded += OnItemAdded;
        Bag.OnInventoryItemRemoved += OnItemRemoved;
    }

    private void OnItemAdded(InventoryModel.Item item, int added, bool fromShop) => ShowNeeded(item.Model);
    private void OnItemRemoved(InventoryModel.Item item, int removed) => ShowNeeded(null);

    private List<MiracleRequiredItem> ShowNeeded(ItemModel? arrived)
    {
        var rows = MiracleRequiredItem.Fill(neededItems, this, model!.UpgradeLevels[model.Data!.CurrentLevel + 1].ItemsNeeded, arrived);
        // TrueForAll holds for an empty list, so a stage that needs nothing can be built at once.
        allCompleted = rows.TrueForAll(static row => row.IsCompleted);
        upgradeButton!.Active = allCompleted;
        closeButton!.Active = CloseByTapOnBackground = !allCompleted;
        if (allCompleted || !rows.Exists(static row => row.CanBeFound)) itemsGrid!.Transform.LocalPosition = itemsGrid.Transform.LocalPosition with { Y = 0 };
        return rows;
    }

    public override void OnBackButton()
    {
        // The back button is held to the same rule as the close button and the background tap.
        if (!allCompleted) base.OnBackButton();
    }

    /// <summary>
    /// The order matters. The listener raises the level before it takes the materials, so a removal
    /// still heard here would look one stage too far: going from level 1 to 2 of 3 stages,
    /// ShowNeeded would read index 3. Emptying OnUpgrade before calling the handlers means that a
    /// second click reaches none of them.
    /// </summary>
    public void OnUpgradeClicked()
    {
        StopFollowing();  // the materials are about to be taken
        Close();
        var heard = OnUpgrade;
        OnUpgrade = null;
        Guard.Each(heard);
    }

    public void FindItem(ItemModel item) => CloseAllChain();

    public void BuyItem(ItemModel item) { }

    public void FindItemInCollection(ItemModel item) { }

    private void StopFollowing()
    {
        // Bag goes through the player controller, which can be gone already when this window is
        // destroyed.
        if (!PlayerController.IsExists) return;
        Bag.OnInventoryItemAdded -= OnItemAdded;
        Bag.OnInventoryItemRemoved -= OnItemRemoved;
    }

    protected override void WhenDestroyed()
    {
        // After an upgrade this runs a second time, which does no harm, as removing an absent
        // handler does nothing.
        StopFollowing();
        base.WhenDestroyed();
    }
}
