/*
 * Fills the lines of a quest's window that are about items: asking for them, using them, finding
 * them or buying them. SetupGUI draws a line from its condition and from what the player holds;
 * the lines for finding and buying repeat it through Renew whenever the holding, the item's
 * visibility or a purchase changes something, so their setup must bear being run again on the same
 * object. The static FindItem holds the order in which sources of an item are tried, and
 * CanBeFound tells beforehand whether the button is worth showing.
 */
using Larkmoor.DailyQuests;
using Larkmoor.Economy;
using Larkmoor.Map;
using Larkmoor.Models;

namespace Larkmoor.Quests;

/// <summary>Something to ask a friend for.</summary>
public class AskItemConditionGUI : ConditionGUI
{
    protected ItemModel? Item => ((AskItemCondition)Condition).Item.Model;

    public override void SetupGUI(BasicQuestCondition condition, QuestModel.QuestData host, QuestViewController window)
    {
        base.SetupGUI(condition, host, window);
        count?.SceneObject.Active = false;
        // With no item the button is hidden, which is what lets Find take the item as present.
        if (Item is { } item) Show(item.Atlas, item.SpriteName);
        else find?.SceneObject.Active = false;
    }

    /// <summary>Opens the item's card: friends are asked there, and not all that they can give is in the shop.</summary>
    protected override void Find() => InstancesManager.WindowsManager.CreateWindow(new ItemInfoWindowStarter(Item!, null, Quest.SourceModel, 0))?.View?.Show();
}

/// <summary>Something to use.</summary>
public sealed class UseItemConditionGUI : AskItemConditionGUI, IItemInfoBuy, IItemInfoFind
{
    /// <summary>
    /// Demanded by the interfaces through which this line is handed to the item's card. The line
    /// shows no number held, so there is nothing to renew.
    /// </summary>
    public void BuyItem(ItemModel item) { }
    public void FindItem(ItemModel item) { }

    /// <summary>Leads to where the item is used, or opens its card when the player has none.</summary>
    protected override void Find()
    {
        // One piece is enough to go to the shop at the item's type; with none the card opens
        // instead.
        IWindowStarter way = PlayerController.Instance.CountOf(Item!.GetFullPath()) > 0
            ? new ShopWindowStarter(Item.Type, Item.GetFullPath()) : new ItemInfoWindowStarter(Item, this, Quest.SourceModel, 1);
        InstancesManager.WindowsManager.CreateWindow(way)?.View?.Show();
    }
}

/// <summary>Something to own: found, bought, or won elsewhere.</summary>
public class FindItemConditionGUI : ConditionGUI, IItemInfoBuy
{
    public BuyButton? buy;

    /// <summary>In place of the button while no more can be bought today.</summary>
    public BuyLimitPad? BuyTimer;

    private object? buyHandle;

    /// <summary>
    /// Read through the condition each time, so it must not be used before the first SetupGUI.
    /// </summary>
    internal InventoryModel.Item Sought => ((FindItemCondition)Condition).ItemToFind;

    /// <summary>Follows what the player holds and what is sold, from the moment that it can be seen.</summary>
    protected override void WhenEnabled()
    {
        base.WhenEnabled();
        PlayerController.Instance.OnHeldChanged += OnHeldChanged;
        ItemModel.OnVisibilityChanged += OnVisibilityChanged;
        // The object can be enabled before its first setup, when there is no condition yet. On
        // later occasions this catches up with changes missed while it was disabled.
        if (Condition is not null) Renew();
    }

    protected override void WhenDisabled()
    {
        // The player's controller may be gone before this line is, and asking for it then must be
        // avoided; the other event is static and needs no such check.
        if (PlayerController.IsExists) PlayerController.Instance.OnHeldChanged -= OnHeldChanged;
        ItemModel.OnVisibilityChanged -= OnVisibilityChanged;
        base.WhenDisabled();
    }

    private void OnHeldChanged(string path)
    {
        if (path == Sought.ItemName) Renew();
    }

    private void OnVisibilityChanged(ItemModel item)
    {
        if (item == Sought.Model) Renew();
    }

    /// <summary>
    /// Goes through the virtual SetupGUI, so a derived line renews its own parts too.
    /// </summary>
    private void Renew() => SetupGUI(Condition, Quest, Window);

    public override void SetupGUI(BasicQuestCondition condition, QuestModel.QuestData host, QuestViewController window)
    {
        base.SetupGUI(condition, host, window);
        ShowOffer();
    }

    private void ShowOffer()
    {
        // An item without a model cannot be drawn, bought or looked for. A count of 0 needed makes
        // ShowCount hide the label.
        if (Sought.Model is not { } item)
        {
            ShowCount(0, 0);
            buy?.SceneObject.Active = false;
            find?.SceneObject.Active = false;
            return;
        }
        Show(item.Atlas, item.SpriteName);
        // A finished quest shows the full number even if the items have since been spent.
        // Otherwise the holding is shown, cut off at the need: 7 held of 5 appear as 5 / 5.
        if (((FindItemCondition)Condition).HideCounter) count?.SceneObject.Active = false;
        else ShowCount(IsDone ? Sought.Count : PlayerController.Instance.CountOf(Sought.ItemName), Sought.Count);
        picture?.SceneObject.Need<InventoryWindowLauncher>().Init(item, Window, Quest.SourceModel, Sought.Count, false);
        find?.SceneObject.Active = !IsDone && CanBeFound();
        var sells = !IsDone && item is { Visible: true } && item.CanBeBought();
        // The pad is called even when nothing is sold, and then gets null. It also gets this
        // method, so that it can have the offer drawn again. A line without a pad never waits.
        var waits = BuyTimer?.Follow(sells ? item : null, ShowOffer) is true;
        if (buy is null) return;
        buy.SceneObject.Active = sells && !waits;
        buy.Init(Sought);
        // Removed before it is added, since this method runs many times on one button; otherwise a
        // single click would start several purchases.
        buy.OnBuyClicked -= BuyClick;
        buy.OnBuyClicked += BuyClick;
        buy.OpenCard = () => InstancesManager.WindowsManager.CreateWindow(Window, new ItemInfoWindowStarter(item, this, Quest.SourceModel, Sought.Count))?.View?.Show();
    }

    /// <summary>Brings the line up to date after the item was bought on its card, unless the quest is done with that.</summary>
    public void BuyItem(ItemModel item)
    {
        // The card may outlast this line, which must not be drawn once it is destroyed.
        if (this.Exists) Renew();
    }

    /// <summary>
    /// The quest that asks is left out: a quest that pays the item as its own reward is no way to
    /// it.
    /// </summary>
    protected virtual bool CanBeFound() => CanBeFound(Sought, ignoreCollections: false) || GameController.Instance.FindQuestWithItem(Sought, ignoreCount: true) is { } quest && quest != Quest;

    private void BuyClick(SceneObject button)
    {
        // Each click has a handle of its own, and the field keeps the latest for WhenDestroyed to
        // close. If the answer arrives after that, the handle is no longer active and the
        // destroyed line is left alone.
        var handle = buyHandle = GlobalHandles.CreateHandle();
        PlayerController.Instance.BuyItem(buy!.Offer, success =>
        {
            if (success && GlobalHandles.IsHandleActive(handle)) Renew();
            GlobalHandles.CloseHandle(handle);
        }, Window, 1);
    }

    protected override void Find() => FindItem(Sought, Window, searchInCollections: true);

    protected override void WhenDestroyed()
    {
        GlobalHandles.CloseHandle(buyHandle);
        base.WhenDestroyed();
    }

    /// <summary>Whether there is any way to the item.</summary>
    public static bool CanBeFound(InventoryModel.Item item, bool ignoreCollections) =>
        MapController.FindLocationContainingItem(item.ItemName) is not null || MapController.FindAnyNPCContainingItem(item.ItemName, out _) is not null ||
        !ignoreCollections && PlayerController.FindCollectionContainingItem(item.ItemName) is not null || CraftController.CanCraftItem(item.ItemName);

    /// <summary>Leads the player to a source of an item: a quest that pays it, a place, a monster, the albums, the workshop, the shop. What refuses is passed over.</summary>
    /// <param name="window">The one that asks; it is closing.</param>
    public static bool FindItem(InventoryModel.Item item, ViewController? window, bool searchInCollections)
    {
        var (game, map) = (GameController.Instance, MapController.Instance);
        var sells = item.Model is { Visible: true } && item.CanBeBought() && window is not ItemInfoWindowViewController;  // nobody is sent back to the card
        // When the asking window belongs to a quest, that quest is passed over, or the player
        // would be sent back to where he came from.
        if (game.FindQuestWithItem(item, ignoreCount: true) is { IsVisible: true } quest && quest != (window as QuestViewController)?.data)
        {
            // Windows follow one another: while the asking one is visible or still hiding, the
            // quest's window waits for it to close. Otherwise it is shown at once, and if that is
            // refused the search goes on.
            if (window is { IsVisible: true } or { State: ViewController.WindowState.Hiding })
            {
                window.Close();
                window.OnWindowClosed += _ => MainInterfaceViewController.ShowQuestWindow(quest.Name, false);
                return true;
            }
            if (MainInterfaceViewController.ShowQuestWindow(quest.Name, false)) return true;
        }
        // Places come before monsters; the second is tried only if the first refuses.
        if (map.ShowLocationWithItem(item.ItemName, true) || map.ShowNPCWithItem(item.ItemName)) return true;
        // Reached when no monster could be shown. An item that is for sale skips the message, so
        // that the search can go on to the shop.
        if (!sells && MapController.FindAnyNPCContainingItem(item.ItemName, out _) is { } absent)
        {
            NPCAbsenceMessageBox.ShowMessageBox(null, absent);
            return true;
        }
        if (searchInCollections && PlayerController.FindCollectionContainingItem(item.ItemName) is not null)
        {
            InstancesManager.WindowsManager.CreateWindow(new CollectionsStarter(item, item.Model is { Type: ItemModel.ItemType.Collection, CollectionReward: true }))?.View?.Show();
            return true;
        }
        if (CraftController.CanCraftItem(item.ItemName))
        {
            CraftController.ShowRecipe(item);
            return true;
        }
        // The diary goes before the shop. False is returned only when every source has been passed
        // over.
        if (DailyQuestController.IsDailyQuestsItem(item.ItemName)) DailyQuestsButton.OpenDiary();
        else if (sells) InstancesManager.WindowsManager.CreateWindow(new ItemInfoWindowStarter(item.Model!, MainInterfaceViewController.Instance, null, item.Count))?.View?.Show();
        else return false;
        return true;
    }
}

/// <summary>Something to buy while the offer lasts.</summary>
public sealed class BuyItemConditionGUI : FindItemConditionGUI
{
    public UILabel? timer;

    private Timer? life;

    public override void SetupGUI(BasicQuestCondition condition, QuestModel.QuestData host, QuestViewController window)
    {
        base.SetupGUI(condition, host, window);
        // Renew comes through here again and again, so the old timer is let go before the next is
        // taken; otherwise ShowTime would run several times at each tick.
        if (life is not null) life.OnTick -= ShowTime;
        life = IsDone ? null : host.LifeTimer;
        timer?.SceneObject.Active = life is not null;
        if (life is null) return;
        life.OnTick += ShowTime;
        // Written at once, so that the label does not show old text until the first tick.
        ShowTime(life);
    }

    private void ShowTime(Timer running) => timer?.Text = LocalizationManager.Fill("ID_Text_Quest_OfferTimer", LMHelper.GetRemainingTimeStringDays(running));
    /// <summary>
    /// Keeps the button for finding hidden, since the item is to be bought.
    /// </summary>
    protected override bool CanBeFound() => false;

    protected override void WhenDestroyed()
    {
        // The timer belongs to the quest and can go on ticking after this line is gone.
        if (life is not null) life.OnTick -= ShowTime;
        base.WhenDestroyed();
    }
}
