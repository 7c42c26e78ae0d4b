/*
 * Fills a grid with cells that sell one tool: a pack for each hint offer in the settings, and the
 * single tool in the template's own cell. The starter passes the tool's path to the view, whose
 * Init builds the cells through Sell. A click on a cell's BuyButton leads to
 * PlayerController.BuyItem, and a successful purchase closes the window.
 */
using Larkmoor.Models;

namespace Larkmoor.Economy;

/// <param name="hintItemPath">The tool that is sold.</param>
public sealed class BuyHintsWindowStarter(string hintItemPath) : WindowStarter<BuyHintsWindowViewController>("BuyHintsWindow", "BuyHintsWindow")
{
    protected override void SetUp(BuyHintsWindowViewController view) => view.HintItemPath = hintItemPath;
}

/// <summary>Sells a tool one by one and in packs.</summary>
public sealed class BuyHintsWindowViewController : SellingViewController
{
    private const string stickerName = "StickerLabel";

    public UILabel? titleLabel, descriptionLabel;
    public Grid? grid;

    /// <summary>Sells a single one; packs are copies.</summary>
    public ItemsListTemplate? itemTemplate;

    [NotAuthored] public string HintItemPath = "";

    public override void Init()
    {
        base.Init();
        if (CurrentGameState.Instance.GetModel<ItemModel>(HintItemPath) is not { } model) return;
        titleLabel!.Text = LocalizationManager.GetLocalizedString(model.GetDefaultLocalizationID(), true);
        descriptionLabel!.Text = LocalizationManager.GetLocalizedString(model.DescriptionID, true);
        foreach (var offer in CurrentGameState.Instance.GetModel<HintBankSettingsModel>(HintBankSettingsModel.Path)?.GetHintOffers(HintItemPath) ?? [])
        {
            var pack = new ShopModel.ShopItem(new InventoryModel.Item(model, offer.Count), offer.Price, offer.PriceType);
            Sell(SceneObject.Copy(itemTemplate!.SceneObject, itemTemplate.Transform.Parent!.SceneObject), model, pack, offer.Discount);
        }
        // The template itself becomes the cell of the single tool, after the packs are copied from
        // it, so no copy starts with its content or its click handler. The empty discount hides
        // its sticker.
        Sell(itemTemplate!.SceneObject, model, new InventoryModel.Item(model, 1), "");
        grid!.Reposition();
    }

    private void Sell(SceneObject cell, ItemModel model, InventoryModel.Item sold, string discount)
    {
        cell.Get<ItemsListTemplate>()!.Init(null, model, sold.Count, false, this, null, true, true, false);
        ShowPile(cell.Child("Pile")!.Transform, model, sold.Count);
        var button = cell.GetBelow<BuyButton>()!;
        // The static type picks the overload: a pack keeps its named price, while a plain item is
        // priced anew when the player's coefficients change. The handler below reads Offer at the
        // click, so the latest price is paid.
        if (sold is ShopModel.ShopItem pack) button.Init(pack);
        else button.Init(sold);
        button.OnBuyClicked += _ => PlayerController.Instance.BuyItem(button.Offer, success =>
        {
            if (success) Close();
        }, this, sold.Count);
        var sticker = cell.Child($"Sticker/{stickerName}")!.Get<UILabel>()!;
        sticker.Text = discount;
        sticker.Transform.Parent!.SceneObject.Active = discount.Length > 0;
    }

    /// <summary>Shows a pack as a pile of pictures: two more each time that the count triples.</summary>
    private static void ShowPile(Transform pile, ItemModel model, int count)
    {
        for (var i = 0; i < pile.ChildCount; i++)
        {
            var picture = pile[i].SceneObject.UISprite()!;
            (picture.Atlas, picture.SpriteName) = (model.Atlas, model.SpriteName);
            // Pictures come in pairs, as i / 2 is whole: a count of 1 gives log 0 and no picture,
            // 3 gives two, 5 (1.46, rounded to 1) still two, 9 gives four.
            picture.SceneObject.Active = i / 2 < MathF.Round(MathF.Log(count, 3));
        }
    }
}
