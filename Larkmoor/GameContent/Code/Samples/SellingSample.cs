/*
 * Fills a grid with seven offers and lets the player buy from them. Init copies a template for
 * each item, and the SellingOffer on the copy does the rest. Purchases go to the player
 * controller, whose event makes every offer read its stock and limit again. While a limit runs,
 * the offer shows the time left in place of its button. A separate handler opens a window to
 * recharge something worn.
 */
using Larkmoor.Economy;
using Larkmoor.Models;

namespace Larkmoor.Samples;

/// <summary>Sells one thing for each kind of price.</summary>
public sealed class SellingSample : LMViewController
{
    public Grid? grid;
    public SceneObject? template;

    public override void Init()
    {
        base.Init();
        foreach (var name in (ReadOnlySpan<string>)["Drinks.Coffee", "Drinks.Lemonade", "Drinks.Milk", "Chargers.Label", "ScratchCards.PennyCard"]) Add(Goods(name));
        Add(new ShopModel.ShopItem(Goods("HOTools.Magnet"), 3, ItemModel.PriceType.Coupons));
        Add(new ShopModel.ShopItem(Goods("Chargers.Pins"), 0, ItemModel.PriceType.Free));
        template!.Active = false;
        // The grid is laid out once, after all offers have been added and the template is switched
        // off.
        grid!.Reposition();
    }

    /// <summary>
    /// Names are given without their first part: "Drinks.Milk" is looked up as "Items.Drinks.Milk".
    /// </summary>
    private static InventoryModel.Item Goods(string name) => new(CurrentGameState.Instance.GetModel<ItemModel>($"Items.{name}")!, 1);

    private void Add(InventoryModel.Item item)
    {
        var offer = SceneObject.Copy(template!, grid!.SceneObject);
        offer.Active = true;
        offer.Get<SellingOffer>()!.Init(item);
    }

    /// <summary>For something that the player wears and that can be charged.</summary>
    public void OnRechargeClick()
    {
        var player = PlayerController.Instance.PlayerInfo;
        foreach (var path in player.GetDressedList(player.Avatar))
        {
            // Only the first worn piece with an effect gets a window. Paths that lead to no
            // clothing model are passed over, and the message appears if nothing is left.
            if (CurrentGameState.Instance.GetModel<ClothingItemModel>(path) is not { HasEffect: true } worn) continue;
            var window = InstancesManager.WindowsManager.CreateWindow<RechargeWindowViewController>(new RechargeWindowStarter(path))!.View!;
            // The handler is attached before the window is shown, so that no purchase in it is
            // missed.
            window.OnBought += duration => ClothRechargeController.Recharge(worn, duration, true);
            window.Show();
            return;
        }
        MessageBox.ShowMessageBox(this, "ID_Text_Sample_Undressed");
    }
}

/// <summary>An offer that closes for a day when enough was bought.</summary>
public sealed class SellingOffer : MonoBehaviourEx
{
    public UISprite? picture;
    public UILabel? held, closed;
    public BuyButton? buy;

    private InventoryModel.Item item = null!;
    /// <summary>
    /// Null means that the offer is open; otherwise it is closed until this timer is destroyed.
    /// </summary>
    private Timer? limit;

    public void Init(InventoryModel.Item sold)
    {
        // The item is kept before Show reads it, and it must have its model.
        item = sold;
        (picture!.Atlas, picture.SpriteName) = (item.Model!.Atlas, item.Model.SpriteName);
        buy!.OnBuyClicked += _ => PlayerController.Instance.BuyItem(item, null, ViewController, 1);
        PlayerController.Instance.OnItemWasBought += OnItemWasBought;
        Show();
    }

    protected override void WhenDestroyed()
    {
        // The controller may be gone before the offer, so it is asked for only while it exists.
        if (PlayerController.IsExists) PlayerController.Instance.OnItemWasBought -= OnItemWasBought;
        base.WhenDestroyed();
    }

    /// <summary>What it was paid with may be sold here, too.</summary>
    private void OnItemWasBought(ItemModel bought, int count) => Show();

    private void Show()
    {
        // An item that the inventory does not hold counts as 0.
        held!.Text = (PlayerController.Instance.Inventory.GetInventoryItem(item.ItemName)?.Count ?? 0).ToString(System.Globalization.CultureInfo.InvariantCulture);
        buy!.Init(item);
        limit = item.Model!.GetLinkedTimer(item.Model.BuyLimitTimerName);
        // The button and the closed label take turns: exactly one of them is active after each
        // call.
        buy.SceneObject.Active = limit is null;
        closed!.SceneObject.Active = limit is not null;
    }

    protected override void EachFrame()
    {
        if (limit is null) return;
        // When the timer has ended, Show asks for it again, and the button returns if no limit is
        // found.
        if (limit.IsDestroyed) Show();
        else closed!.Text = limit.GetRemainingTimeString(true, true);
    }
}
