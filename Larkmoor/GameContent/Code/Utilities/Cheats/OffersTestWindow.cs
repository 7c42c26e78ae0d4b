/*
 * Fills a grid with a copy of offerTemplate for each offer in the container, then lays out the
 * grid and resets the scroll. A row keeps the offer given to its Init, and a click passes it to
 * SmartOfferPadItem.LoadAndShowView.
 */
using Larkmoor.Events;
using SmartOffer = Larkmoor.Models.SmartOffersModel.SmartOffer;

namespace Larkmoor.Utilities;

public sealed class OffersTestWindowStarter() : WindowStarter<OffersTestViewController>("Cheats", "OffersTest");

/// <summary>Lists all offers and opens any, whether it runs or not.</summary>
public sealed class OffersTestViewController : LMViewController
{
    public ScrollView? scrollView;
    public Grid? grid;
    public OffersTestItem? offerTemplate;

    public override void Init()
    {
        base.Init();
        // Without a container the loop runs over an empty list, and the window opens with no rows.
        foreach (var offer in SmartOffersController.Instance.SmartOffersContainer?.SmartOffers ?? [])
        {
            var item = SceneObject.Copy(offerTemplate!.SceneObject, grid!.SceneObject);
            item.Active = true;
            item.Get<OffersTestItem>()!.Init(offer);
        }
        grid!.Reposition();
        scrollView!.ResetPosition();
    }
}

public sealed class OffersTestItem : MonoBehaviourEx
{
    public UILabel? text;

    private SmartOffer? offer;

    public void Init(SmartOffer shown) => text!.Text = (offer = shown).Name;
    public void OnOfferClick() => SmartOfferPadItem.LoadAndShowView(offer!);
}
