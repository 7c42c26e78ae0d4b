/*
 * Shows one needed item in one of two looks and leads the player to more of it. Init() fills the
 * pictures, notes where the arrow rests and listens to PlayerController.OnHeldChanged; a change of
 * this item then runs UpdateGUI(), which counts again and switches the look.
 * AnimateRequirementItem() starts the pulse and the arrow, and the next UpdateGUI() stops the
 * arrow. OnFindButtonPressed() tries the ways to the item in turn and reports the outcome through
 * TellFind().
 */
using Larkmoor.BackEnd;
using Larkmoor.Map;
using Larkmoor.Models;
using Larkmoor.Quests;

namespace Larkmoor.Economy;

/// <summary>Pale while there is too little of the item; then a tap opens its card, and a button leads to where it is found.</summary>
public sealed class NPCNeededItemPanel : ANeededItemPanel
{
    private const float PulseSize = 1.5f, PulseSeconds = 0.17f, ArrowWay = 50, ArrowSeconds = 1, FadeSeconds = 0.25f, ReturnSeconds = 0.2f;
    private const int Pulses = 6;

    // The two looks: enough, and not enough.
    public UISprite? ItemSprite, ItemSpriteDisable, EnableSubstrate, DisableSubstrate;
    public UILabel? FullCount, NotFullCount;

    /// <summary>Under a picture of which the player has at least one.</summary>
    public SceneObject? Shadow;
    public UIWidget? Arrow;

    [NotAuthored] public Vector3 LocalArrowPosition, DestinationLocalArrowPosition;
    [NotAuthored] public bool IsLaunchArrow;

    public UILabel? CountLabel => HaveCount < NeedCount ? NotFullCount : FullCount;
    /// <summary>
    /// Below zero when there is more than enough: 7 held of 5 needed gives -2.
    /// </summary>
    public int NeedToBuyCount => NeedCount - HaveCount;

    public override void Init(DataNode? containerModel, ItemModel? item, int needCount, MapController.SearchMethod itemsSearchMethod, ViewController? sourceController,
        bool ignoreDisableState)
    {
        (ContainerModel, Item, Name, NeedCount, SourceController) = (containerModel, item, item?.Name ?? "", needCount, sourceController);
        if (item is null)
        {
            Log.Error($"{containerModel?.GetFullPath() ?? "Somebody"} needs an item that there is not.");
            // The panel is hidden but stays in the list as not enough, so the base
            // IsAllItemsAcquired() remains false and the items cannot pass for complete.
            SceneObject.Active = IsEnough = false;
            return;
        }
        if (ItemSprite is not null) (ItemSprite.Atlas, ItemSprite.SpriteName) = (item.Atlas, item.SpriteName);
        if (ItemSpriteDisable is not null)
        {
            (ItemSpriteDisable.Atlas, ItemSpriteDisable.SpriteName) = (item.Atlas, ignoreDisableState ? item.SpriteName : $"{item.SpriteName}Disabled");
            ItemSpriteDisable.SceneObject.Need<InventoryWindowLauncher>().Init(item, sourceController, containerModel, needCount, false);
        }
        CanBuy = item.CanBeBought();
        // Measured once, while the destination is still unset. A later Init() might find the arrow
        // on its way and take that spot for its rest.
        if (Arrow is not null && DestinationLocalArrowPosition == default)
        {
            LocalArrowPosition = Arrow.Transform.LocalPosition;
            DestinationLocalArrowPosition = LocalArrowPosition - new Vector3(ArrowWay, 0, 0);
        }
        UpdateGUI();
        // Removing first keeps it at one subscription however often Init() runs.
        PlayerController.Instance.OnHeldChanged -= OnHeldChanged;
        PlayerController.Instance.OnHeldChanged += OnHeldChanged;
    }

    private void OnHeldChanged(string path)
    {
        if (path == Item!.GetFullPath()) UpdateGUI();
    }

    public override void UpdateGUI()
    {
        if (Item is null) return;
        HaveCount = PlayerController.Instance.CountOf(Item.GetFullPath());
        // 2 of 3 is pale, 3 of 3 is not. CountLabel compares the same two numbers, so the text
        // below goes to the label that has just been switched on.
        IsEnough = HaveCount >= NeedCount;
        foreach (var part in new UIWidget?[] { FullCount, EnableSubstrate, ItemSprite }) part?.SceneObject.Active = IsEnough;
        foreach (var part in new UIWidget?[] { NotFullCount, DisableSubstrate, ItemSpriteDisable }) part?.SceneObject.Active = !IsEnough;
        Shadow?.Active = HaveCount > 0;
        CountLabel?.Text = $"{HaveCount.ToText()} / {NeedCount.ToText()}";
        // Any recount ends the hint, even if there is still too little.
        StopArrow();
    }

    public override void UseItem()
    {
        if (Item is null || NeedCount <= 0) return;  // the inventory would take 0 for all
        var path = Item.GetFullPath();
        // Resources are balances and not inventory entries, so they are taken another way.
        if (PlayerController.IsItemResource(path)) PlayerController.Instance.RemoveResourceByItem(path, NeedCount);
        else PlayerController.Instance.Inventory.RemoveInventoryItem(path, NeedCount, ResourceAnalytics.ItemSpentType.Unlock);
    }

    /// <summary>
    /// Nothing is sold here; buying goes through the card that InventoryWindowLauncher opens.
    /// </summary>
    public override void BuyItem(bool all) { }

    /// <summary>Leads to where the item is found. What only the shop has is sold on its card, over this window.</summary>
    public void OnFindButtonPressed()
    {
        var sells = Item is { Visible: true } && CanBuy;
        var path = Item!.GetFullPath();
        // Behind a locked door it is of no use to somebody who can buy it: that door may wait for this one.
        var isShutAway = sells && MapController.FindLocationContainingItem(path) is { } place && place.LocationData.GetItemsNeeded().Count > 0;
        // The first search that succeeds ends the chain, so the order is the order of preference.
        // For an item on sale behind a locked door the location is skipped, the NPCs are tried,
        // the last search is skipped too, and the card opens below.
        LeadsToItem = !isShutAway && MapController.Instance.ShowLocationWithItem(path, true) || MapController.Instance.ShowNPCWithItem(path) ||
            !sells && FindItemConditionGUI.FindItem(new(Item, 1), null, searchInCollections: true);
        if (!LeadsToItem && sells) ItemSpriteDisable!.SceneObject.Need<InventoryWindowLauncher>().Show();
        else if (!LeadsToItem) MessageBox.ShowMessageBox(ViewController, "ID_Text_MessageCantFindItem");
        // Comes last, because listeners read LeadsToItem.
        TellFind();
    }

    public override void AnimateRequirementItem()
    {
        if (NotFullCount is not null)
        {
            var label = NotFullCount.SceneObject;
            // Stops a pulse still running and restores the size, or a quick second click would
            // start from a label already enlarged.
            Tweens.Cancel(label);
            label.Transform.LocalScale = Vector3.One;
            Tweens.Scale(label, new Vector3(PulseSize, PulseSize, 1), PulseSeconds).PingPong(Pulses).Unscaled();
        }
        LaunchArrow();
    }

    private void LaunchArrow()
    {
        if (Arrow is null) return;
        var arrow = Arrow.SceneObject;
        Tweens.Cancel(arrow);
        arrow.Active = IsLaunchArrow = true;
        arrow.Transform.LocalPosition = LocalArrowPosition;
        Tweens.Alpha(Arrow, 1, FadeSeconds).Unscaled();
        // Runs to and fro without end until StopArrow() or another launch cancels it.
        Tweens.MoveLocal(arrow, DestinationLocalArrowPosition, ArrowSeconds).PingPong(Tween.Endless).Unscaled();
    }

    private void StopArrow()
    {
        // UpdateGUI() comes here on each recount; the flag keeps an arrow at rest from being faded
        // and moved again.
        if (IsLaunchArrow && Arrow is not null)
        {
            // The endless movement has to go first, or it would pull against the way back.
            Tweens.Cancel(Arrow.SceneObject);
            Tweens.Alpha(Arrow, 0, FadeSeconds).Unscaled();
            Tweens.MoveLocal(Arrow.SceneObject, LocalArrowPosition, ReturnSeconds).Unscaled();
        }
        IsLaunchArrow = false;
    }

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        // Asked first, so that closing a window after the controller is gone does not build a new
        // one.
        if (PlayerController.IsExists) PlayerController.Instance.OnHeldChanged -= OnHeldChanged;
    }
}
