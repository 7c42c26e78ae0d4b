/*
 * Shows one piece on the figure without giving it to the player, by way of Player.TempDressedItem.
 * The window calls Init once it opens, Show to start a try-on and Hide to end it. Back and a
 * successful purchase both go through the window's BackToItemsList, which calls Hide and brings
 * the pages back.
 */
using Larkmoor.Economy;
using Larkmoor.Models;

namespace Larkmoor.Avatars;

/// <summary>What the figure tries on. It takes the place of the pages; whatever ends it takes the piece off again, unless it was bought.</summary>
public sealed class AvatarShopTryOnItem : MonoBehaviourEx
{
    public ItemsListTemplate? itemCell;
    public BuyButton? buyButton;
    public UILabel? itemName, description;
    public ClothesEffects? effects;

    /// <summary>In the button's place while the player's level is too low.</summary>
    public UILabel? unlockLabel;

    private InventoryModel.Item orgItem = new();
    private AvatarShopWindowController host = null!;

    private static PlayerInfoModel Player => PlayerController.Instance.PlayerInfo;

    public void Init(AvatarShopWindowController window)
    {
        host = window;
        // Removed first so that a repeated Init does not leave two handlers and buy twice on one
        // click.
        buyButton!.OnBuyClicked -= OnBuyClicked;
        buyButton.OnBuyClicked += OnBuyClicked;
        Hide();
    }

    public void Show(InventoryModel.Item item)
    {
        // The item needs a model, and it must be a ClothingItemModel, or the cast at the end
        // throws.
        var model = item.Model!;
        (orgItem, SceneObject.Active) = (item, true);
        Player.TempDressedItem = model;
        itemCell!.Init(null, model, 1, false, host, null, true, false, false);
        itemName!.Text = LocalizationManager.GetLocalizedString(model.GetDefaultLocalizationID(), true);
        description!.Text = LocalizationManager.GetLocalizedString(model.DescriptionID, true);
        // The needed level itself is enough: with 5 needed, level 5 shows the button and level 4
        // the label.
        var reached = Player.Level >= model.NeededLevel;
        (buyButton!.SceneObject.Active, unlockLabel!.SceneObject.Active) = (reached, !reached);
        buyButton.Init(item);
        unlockLabel.Text = LocalizationManager.Fill("ID_Text_AvatarWindow_UnlockLevel", model.NeededLevel);
        effects!.Show((ClothingItemModel)model, true);
    }

    public void Hide()
    {
        if (Player.TempDressedItem is not null) Player.TempDressedItem = null;
        SceneObject.Active = false;
    }

    private void OnBuyClicked(SceneObject button) => PlayerController.Instance.BuyItem(buyButton!.Offer, success =>
    {
        if (!success || !host.Exists) return;
        // The temporary piece is cleared before BuyItem puts the bought one on for good.
        host.BackToItemsList();
        host.BuyItem(orgItem.Model!);
    }, host, 1);

    public void OnBackClicked() => host.BackToItemsList();
}
