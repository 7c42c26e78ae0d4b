/*
 * Builds a column for each way to recharge a piece of clothing and sells its hours at the price in
 * the settings. Init copies the template and gives each copy its index, by which the column reads
 * its settings. A click on its BuyButton starts the purchase; on success the column hands the time
 * to the window's Bought, which raises OnBought and closes.
 */
using Larkmoor.Models;

namespace Larkmoor.Economy;

public sealed class RechargeWindowStarter(string itemName) : WindowStarter<RechargeWindowViewController>("AvatarShop", "RechargeWindow")
{
    protected override void SetUp(RechargeWindowViewController view) => view.ItemName = itemName;
}

/// <summary>Sells more time for a piece of clothing: three ways, side by side.</summary>
public sealed class RechargeWindowViewController : SellingViewController
{
    public Table? table;
    public RechargeColumn? columnTemplate;

    [NotAuthored] public string ItemName = "";

    /// <summary>The milliseconds that were bought.</summary>
    public event Action<long>? OnBought;

    public override void Init()
    {
        base.Init();
        // The index is shared: SpriteNames, Prices, PriceTypes and Durations need an entry for
        // each title counted here, or filling or selling a column fails.
        for (var i = 0; i < RechargeSettingsModel.LocalizationStrings.Count; i++)
        {
            var column = SceneObject.Copy(columnTemplate!.SceneObject, table!.SceneObject);
            column.Active = true;
            column.Get<RechargeColumn>()!.Init(ItemName, i);
        }
        columnTemplate!.SceneObject.Active = false;
        table!.Reposition();
    }

    public void Bought(long duration)
    {
        OnBought?.Invoke(duration);
        Close();
    }
}

public sealed class RechargeColumn : MonoBehaviourEx
{
    /// <summary>
    /// Milliseconds in an hour, as a long so that the product with a duration doesn't overflow an
    /// int, which it would from 597 hours on (2,149,200,000).
    /// </summary>
    private const long Hour = 3_600_000;

    public UILabel? title;
    public BuyButton? buyButton;
    public UISprite? sprite;

    private RechargeSettingsModel settings = null!;
    private ShopModel.ShopItem buyItem = null!;
    private string itemName = "";
    private int num;

    /// <param name="num">The place of the way to charge, from 0.</param>
    public void Init(string itemName, int num)
    {
        (this.itemName, this.num) = (itemName, num);
        settings = CurrentGameState.Instance.GetModel<RechargeSettingsModel>(RechargeSettingsModel.Path)!;
        title!.Text = LocalizationManager.GetLocalizedString(RechargeSettingsModel.LocalizationStrings[num]);
        (sprite!.Atlas, sprite.SpriteName) = (settings.Atlas(num), settings.SpriteNames[num]);
        buyItem = new ShopModel.ShopItem($"RechargeItem{num}", 1, settings.Prices[num], settings.PriceTypes[num]);
        buyButton!.Init(buyItem);
        buyButton.OnBuyClicked += OnBuyClick;
    }

    private void OnBuyClick(SceneObject pressed)
    {
        // A column must sit in a RechargeWindowViewController; the cast throws in any other kind
        // of window.
        var window = (RechargeWindowViewController)ViewController!;
        PlayerController.Instance.BuyItem(buyItem, success =>
        {
            // A failed purchase leaves the window open, with no time given and no event sent.
            if (!success) return;
            window.Bought(settings.Durations[num] * Hour);
            Analytics.SendEvent("ItemRecharge",
            [
                ("ItemName", itemName), ("Duration(h)", settings.Durations[num]), ("ItemCost", buyItem.GetRealPrice()),
                ("TypeItemCost", buyItem.GetRealPriceResource().ToString()), .. PlayerController.Instance.Balances,
            ]);
        }, window, 1);
    }
}
