/*
 * Tries the button that stands beside an offer: what it shows after Init, and when a click gets
 * through. The constructor sets up the economy and then puts a copy of the button under the root
 * of the windows. The tests bind offers to it, click and read the counter. The last test leaves
 * that button alone and buys time for clothes in the recharge window.
 */
using PriceType = Larkmoor.Models.ItemModel.PriceType;

namespace Larkmoor.Tests;

public sealed class BuyButtonTests : EconomyTest
{
    private readonly BuyButton button;
    /// <summary>
    /// How often the button let a click through. It takes no payment, so 0 means that the button
    /// itself refused.
    /// </summary>
    private int asked;

    public BuyButtonTests()
    {
        Begin(("Settings.RechargeSettingsModel", """{ "$type": "ClothesCharging", "Prices": [100, 250, 5], "PriceTypes": [1, 1, 2], "Durations": [24, 72, 168] }"""));
        button = SceneObject.Copy(Assets.Load<SceneObject>("GUI/Shop/Buy")!, InstancesManager.WindowsManager.UIRoot!.SceneObject).Get<BuyButton>()!;
        button.OnBuyClicked += _ => asked++;
    }

    /// <summary>
    /// The rope is what a price of type Item demands; with other types the button does not show it.
    /// </summary>
    private static ShopModel.ShopItem Offer(PriceType type, int price) => new(Item("Lamp"), price, type) { ItemToChangeOverride = "Items.Rope" };

    private void Click()
    {
        ((IClicked)button).OnClick();
        Host.Step(2);
    }

    /// <summary>
    /// Sprites of the visible icons, in the order coin, gem, coupon.
    /// </summary>
    private string Icons => string.Join(' ', new[] { button.coinIcon!, button.gemIcon!, button.couponIcon! }.Where(static i => i.SceneObject.Active).Select(static i => i.SpriteName));

    /// <summary>
    /// An exchange changes the icon and a free offer moves the price to the middle. Back at
    /// crystals, both must be as they were at first. The width is the same for "7" and "12", so it
    /// does not follow the text.
    /// </summary>
    [Fact]
    public void ABoundButtonForgetsTheOfferBefore()
    {
        button.Init(Offer(PriceType.Crystals, 7));
        var (icons, place, width) = (Icons, button.price!.Transform.LocalPosition, button.price.Width);
        button.Init(Offer(PriceType.Item, 2));
        Assert.Equal("Rope", Icons);
        button.Init(Offer(PriceType.Free, 0));
        Assert.Equal(("", Vector3.Zero), (Icons, button.price.Transform.LocalPosition));
        button.Init(Offer(PriceType.Crystals, 12));
        Assert.Equal((icons, place, width, "12"), (Icons, button.price.Transform.LocalPosition, button.price.Width, button.price.Text));
    }

    /// <summary>
    /// The player has 1000 coins, so 1000 is just served and 1001 is not. A price without a type is
    /// refused even at 1.
    /// </summary>
    [Theory]
    [InlineData(PriceType.Coins, 1000, 1)]
    [InlineData(PriceType.Coins, 1001, 0)]
    [InlineData(PriceType.Free, 0, 1)]
    [InlineData(PriceType.None, 1, 0)]
    public void OnlyWhoCanPayIsServed(PriceType type, int price, int served)
    {
        button.Init(Offer(type, price));
        Click();
        Assert.Equal(served, asked);
    }

    [Fact]
    public void AVideoHasToBeReady()
    {
        button.Init(Offer(PriceType.Ads, 0));
        AdsManager.NextVideo = null;
        Click();
        Assert.Equal((0, "ID_Text_AdsNotAvailable"), (asked, Message));
        // The offer is not bound again, so the button has to ask for a video at the click.
        AdsManager.NextVideo = true;
        Click();
        Assert.Equal(1, asked);
    }

    [Fact]
    public void AnExchangeIsConfirmed()
    {
        static ItemsChangeViewController? Open() => InstancesManager.WindowsManager.VisibleViews.OfType<ItemsChangeViewController>().SingleOrDefault();
        button.Init(Offer(PriceType.Item, 2));
        Inventory.AddInventoryItem("Items.Rope", 1, false);
        Click();
        Assert.Equal("1 / 2", Open()!.GetBelow<NPCNeededItemPanel>()!.CountLabel!.Text);
        Open()!.OnChangeButtonClick();
        // With one rope of two the confirmation does nothing and the window stays, which the next
        // lines need.
        Assert.Equal(0, asked);
        Inventory.AddInventoryItem("Items.Rope", 1, false);
        Open()!.OnChangeButtonClick();
        Assert.Equal(1, asked);
        Host.Step(90);
        Click();  // a new window, once the last is gone
        Assert.NotNull(Open());
    }

    [Fact]
    public void ClothesGetTheTimeThatWasBought()
    {
        var window = InstancesManager.WindowsManager.CreateWindow<RechargeWindowViewController>(new RechargeWindowStarter("Items.Vest"))!.View!;
        var bought = 0L;
        window.OnBought += duration => bought = duration;
        window.Show();
        Host.Step(60);
        var columns = new List<RechargeColumn>();
        window.AllBelow(columns);
        Assert.Equal(3, columns.Count);
        ((IClicked)columns[1].buyButton!).OnClick();
        // The second column takes the second entry of the lists: 72 hours are 3 days of 86,400,000
        // ms, and 1000 - 250 leaves 750 coins.
        Assert.Equal((3 * 86_400_000L, 750), (bought, Player.Coins));
        Assert.Equal(72, Assert.Single(Reports("ItemRecharge")).Parameters[1].Value);
    }
}
