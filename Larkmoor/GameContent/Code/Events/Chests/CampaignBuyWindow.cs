/*
 * Offers the campaign's item in packs of fixed size. The starter hands the view the chest window
 * it was opened from, and Init reads the campaign type there, finds the controller and makes one
 * CampaignBuyLine per pack. A click on a line comes back to Buy, which pays through
 * PlayerController; the find button leads through the chest window to the map instead.
 */
using Larkmoor.Economy;
using Larkmoor.Map;
using Larkmoor.Models;

namespace Larkmoor.Events;

public sealed class CampaignBuyWindowStarter(CampaignViewController campaignViewController) : WindowStarter<CampaignBuyViewController>("Campaigns", "CampaignBuyWindow")
{
    protected override void SetUp(CampaignBuyViewController view) => view.CampaignViewController = campaignViewController;
}

/// <summary>Sells what is missing for a chest, in packs.</summary>
public sealed class CampaignBuyViewController : LMViewController
{
    public CampaignBuyLine? templateBuyLine;
    public Grid? table;
    public SceneObject? findButtonActive, findButtonPassive;
    public List<SceneObject> squirrelGOs = [], snowballGOs = [];

    [NotAuthored] public CampaignViewController? CampaignViewController;

    private ViewController? resourcesPad;
    private CampaignController? season;

    public override void Init()
    {
        base.Init();
        var type = CampaignViewController!.CampaignType;
        season = CampaignController.GetInstance(type);
        var model = season.campaignModel!;
        // Counts and PriceContainers are matched by index: pack 2 holds Counts[2] items at the
        // price PriceContainers[2]. A count without a price container at its index would throw
        // here.
        for (var i = 0; i < model.Counts.Count; i++)
        {
            var line = SceneObject.Copy(templateBuyLine!.SceneObject, table!.SceneObject).Get<CampaignBuyLine>()!;
            line.SceneObject.Active = true;
            line.Init(this, new ShopModel.ShopItem(new InventoryModel.Item(model.Item) { Count = model.Counts[i] }, model.PriceContainers[i]));
        }
        templateBuyLine!.SceneObject.Active = false;
        table!.Reposition();
        foreach (var part in squirrelGOs) part.Active = type == CampaignType.Squirrel;
        foreach (var part in snowballGOs) part.Active = type == CampaignType.Snowball;
        ShowFind();
        // The controller clears IsActive before it raises this event, so ShowFind already reads
        // the new state. The controller outlives the window, which is why WhenDestroyed must
        // unsubscribe.
        season.OnCampaignEnded += ShowFind;
        resourcesPad = InstancesManager.WindowsManager.CreateWindow(this, new ResourcesPadWindowStarter(true))?.View;
        OnShowWindow += _ => resourcesPad?.Show();
        OnWindowClosed += _ => resourcesPad?.Close();
    }

    /// <summary>After the season nothing more is found, but what is left can still be spent.</summary>
    private void ShowFind() => (findButtonActive!.Active, findButtonPassive!.Active) = (season!.CampaignActive, !season.CampaignActive);

    protected override void WhenDestroyed()
    {
        // The season is null if Init never got as far as finding it.
        if (season is not null) season.OnCampaignEnded -= ShowFind;
        base.WhenDestroyed();
    }

    /// <summary>
    /// A purchase that fails leaves the window open for another try; only a successful one saves
    /// and closes.
    /// </summary>
    public void Buy(ShopModel.ShopItem pack) => PlayerController.Instance.BuyItem(pack, bought =>
    {
        if (!bought) return;
        InstancesManager.SaveSoon();
        Close();
    }, this, pack.Count);

    public void OnFindClick()
    {
        Close();
        CampaignViewController!.OnFindClick();
    }
}

public sealed class CampaignBuyLine : MonoBehaviourEx
{
    public UILabel? priceLabel;
    public UISprite? picture;
    public BuyButton? buyButton;

    public void Init(CampaignBuyViewController window, ShopModel.ShopItem pack)
    {
        priceLabel!.Text = $"{pack.Count}";
        // A pack without a model keeps the template's picture.
        if (pack.Model is { } item) (picture!.Atlas, picture.SpriteName) = (item.Atlas, item.SpriteName);
        buyButton!.Init(pack);
        buyButton.OnBuyClicked += _ => window.Buy(pack);
    }
}
