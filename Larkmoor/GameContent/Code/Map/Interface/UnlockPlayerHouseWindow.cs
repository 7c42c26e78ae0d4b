/*
 * Shows what a room of the player's house asks for, with a resources pad beside it. The starter
 * hands over the room, from which Init builds the title and the item panels. The pad is a window
 * of its own: created in Init, shown in Show and closed in OnHidden. A successful hand-in closes
 * the window.
 */
using Larkmoor.Economy;
using Larkmoor.Models;
using Larkmoor.UI;

namespace Larkmoor.Map;

public sealed class UnlockPlayerHouseWindowStarter(LocationModel room) : WindowStarter<UnlockPlayerHouseWindowViewController>("Map", "UnlockPlayerHouseWindow")
{
    protected override void SetUp(UnlockPlayerHouseWindowViewController window) => (window.Model, window.Data) = (room, room.LocationData);
}

/// <summary>What a room of the player's house asks for. It closes with the door's opening.</summary>
public sealed class UnlockPlayerHouseWindowViewController : LMViewController, IItemInfoBuy, IItemInfoFind
{
    public ControlPrefabLinker? requirementsLink;

    /// <summary>The room's name.</summary>
    public UILabel? title;
    public Button? handIn;

    [NotAuthored] public LocationModel? Model;
    [NotAuthored] public LocationData? Data;

    public RequirementNPCWindowItemsPanel? requirementsPanel { get; private set; }
    public ResourcesPadViewController? ResourcesPad { get; private set; }

    public override void Init()
    {
        base.Init();
        // Without a room there is no title, no item panel and no pad.
        if (Model is null) return;
        title?.Text = LocalizationManager.GetLocalizedStringUseID(Model.GetFullPath());
        requirementsPanel = Unlocking.Ask(requirementsLink!, Model, this);
        requirementsPanel.HandOver = handIn;
        // The pad may fail to come, so its later uses allow for null.
        ResourcesPad = InstancesManager.WindowsManager.CreateWindow<ResourcesPadViewController>(this, new ResourcesPadWindowStarter(true))?.View;
    }

    public override void Show()
    {
        base.Show();
        if (realShow) ResourcesPad?.Show();
    }

    public override void OnHidden()
    {
        base.OnHidden();
        // Covers a pad that was never made as well as one that is already destroyed.
        if (ResourcesPad.Exists) ResourcesPad.Close();
    }

    public bool IsAllItemsFound() => requirementsPanel!.ItemPanels.TrueForAll(static panel => panel.IsEnough);

    public void OnBuyAllClick()
    {
        // While something is missing the window stays open, so the player sees which item is
        // animated.
        if (Unlocking.TryHandIn(requirementsPanel!, Model!)) Close();
    }

    /// <summary>
    /// Refreshes all the panels, because the item bought is not looked up.
    /// </summary>
    public void BuyItem(ItemModel item) => requirementsPanel?.UpdatePanels();
    public void FindItem(ItemModel item) { }
}
