using Larkmoor.BackEnd;
using Larkmoor.Models;
using static Larkmoor.Models.ItemModel;

namespace Larkmoor.Economy;

/// <summary>
/// Shows a price and asks to be paid. Whoever owns it sells <see cref="Offer"/> when <see cref="OnBuyClicked"/> comes, mostly with <see cref="PlayerController.BuyItem"/>.
/// </summary>
public sealed class BuyButton : MonoBehaviourEx, IPressed, IClicked
{
    private const int Border = 68;

    public UILabel? price;
    public UISprite? gemIcon, coinIcon, couponIcon;

    private ShopModel.ShopItem? item;

    /// <summary>What the price of today is asked for; none where the offer names its own.</summary>
    private InventoryModel.Item? source;
    private Button? button;
    private ItemsChangeViewController? itemsChangeView;
    private (SpriteCollection? Atlas, string Sprite, int Width, int Height, Vector3 Price, int PriceWidth)? authored;

    /// <summary>The player can pay. Comes with the button's object.</summary>
    public event Action<SceneObject>? OnBuyClicked;

    /// <summary>The player cannot pay. Where nobody listens, the button only shakes its head.</summary>
    public event Action? OnRefused;

    /// <summary>Opens the item's card. A button among others has it: crystals, and more than half of the purse, are not spent by one click there, but on the card.</summary>
    [NotAuthored] public Action? OpenCard;

    /// <summary>What is sold, for exactly the price that is shown.</summary>
    public ShopModel.ShopItem Offer => item!;

    /// <summary>Sells an item at its price of today, which follows the player's amulets.</summary>
    public void Init(InventoryModel.Item source)
    {
        Init(PlayerController.Instance.GetShopModelItem(source));
        (this.source, button) = (source, this.Get<Button>());
    }

    /// <summary>Sells an offer at the price that it names.</summary>
    public void Init(ShopModel.ShopItem shopItem)
    {
        (item, source) = (shopItem, null);
        RestoreLook();
        if (price is not null) price.Text = shopItem.GetRealPriceString(false);
        var type = shopItem.GetRealPriceResource();
        gemIcon!.SceneObject.Active = type is PriceType.Crystals or PriceType.Item;
        coinIcon!.SceneObject.Active = type == PriceType.Coins;
        if (couponIcon is not null) couponIcon.SceneObject.Active = type == PriceType.Coupons;
        if (this.Get<Button>() is { } face) (type == PriceType.Crystals ? ButtonRank.Crystal : ButtonRank.Leaf).Show(face);
        if (type == PriceType.Item) ShowExchangeItem(shopItem.GetRealItemToChange());
        if (type is PriceType.Free or PriceType.Ads) CentrePrice();
    }

    protected override void WhenEnabled()
    {
        base.WhenEnabled();
        if (!PlayerController.IsExists) return;
        PlayerController.Instance.Modifiers.OnCoefficientsChanged += PriceAnew;
        PriceAnew();
    }

    protected override void WhenDisabled()
    {
        if (PlayerController.IsExists) PlayerController.Instance.Modifiers.OnCoefficientsChanged -= PriceAnew;
        base.WhenDisabled();
    }

    private void PriceAnew()
    {
        if (source is not null) Init(source);
    }

    /// <summary>Grey while the player cannot pay: money comes and goes in many ways while a price is shown. An exchange has a window for that.</summary>
    protected override void EachFrameLate()
    {
        if (item is not null && PlayerController.IsExists)
            this.Get<Button>()?.Greyed = item.GetRealPriceResource() != PriceType.Item && !PlayerController.Instance.IsEnoughMoney(item);
    }

    /// <summary>Gives the button back the look of its template, which an earlier offer may have changed.</summary>
    private void RestoreLook()
    {
        authored ??= (gemIcon!.Atlas, gemIcon.SpriteName, gemIcon.Width, gemIcon.Height, price?.Transform.LocalPosition ?? default, price?.Width ?? 0);
        var look = authored.Value;
        (gemIcon!.Atlas, gemIcon.SpriteName, gemIcon.Width, gemIcon.Height) = (look.Atlas, look.Sprite, look.Width, look.Height);
        if (price is not null) (price.Transform.LocalPosition, price.Width) = (look.Price, look.PriceWidth);
    }

    private void ShowExchangeItem(string? path)
    {
        if (path is null || CurrentGameState.Instance.GetModel<ItemModel>(path) is not { } model) return;
        var height = gemIcon!.Height;
        (gemIcon.Atlas, gemIcon.SpriteName) = (model.Atlas, model.SpriteName);
        gemIcon.MakePixelPerfect();
        gemIcon.Width = (int)((float)gemIcon.Width / Math.Max(gemIcon.Height, 1) * height);
        gemIcon.Height = height;
    }

    private void CentrePrice()
    {
        if (price is null) return;
        price.Transform.LocalPosition = Vector3.Zero;
        if (UISprite is { } face) price.Width = face.Width - Border;
    }

    void IPressed.OnPress(bool pressed)
    {
        if (pressed) InstancesManager.AudioManager?.PlaySoundInGroup("Effects", "BuyButton");
    }

    void IClicked.OnClick()
    {
        if (item is null || button is { Enabled: false }) return;
        switch (item.GetRealPriceResource())
        {
            case PriceType.Ads when !Extensions.CheckInternet():
                NoInternetMessageBox.ShowMessageBox(ViewController);
                return;
            case PriceType.Ads when !AdsManager.IsVideoAdsAvailable:
                MessageBox.ShowMessageBox(ViewController, "ID_Text_AdsNotAvailable");
                return;
            case PriceType.Item:
                AskForExchange(item);
                return;
        }
        if (PlayerController.Instance.IsEnoughMoney(item))
        {
            if (OpenCard is not null && IsDear(item)) OpenCard();
            else OnBuyClicked?.Invoke(SceneObject);
        }
        else if (OnRefused is not null) OnRefused();
        else Flourish.Refuse(SceneObject);
    }

    private static bool IsDear(ShopModel.ShopItem offer)
    {
        var type = offer.GetRealPriceResource();
        return type == PriceType.Crystals || type is PriceType.Coins or PriceType.Coupons
            && 2 * offer.GetRealPrice() > PlayerController.Instance.GetResourceValueByItem(PlayerController.GetResourceItemName(type));
    }

    private void AskForExchange(ShopModel.ShopItem offer)
    {
        if (itemsChangeView.Exists)
        {
            Log.Error("BuyButton: itemsChangeView != null");
            return;
        }
        itemsChangeView = InstancesManager.WindowsManager.CreateWindow<ItemsChangeViewController>(ViewController, new ItemsChangeWindowStarter(offer))?.View;
        if (itemsChangeView is null) return;
        itemsChangeView.OnChanged += OnChanged;
        itemsChangeView.Show();
    }

    private void OnChanged()
    {
        itemsChangeView!.OnChanged -= OnChanged;
        OnBuyClicked?.Invoke(SceneObject);
    }

    protected override void WhenDestroyed()
    {
        if (itemsChangeView.Exists) itemsChangeView.OnChanged -= OnChanged;
        base.WhenDestroyed();
    }
}
