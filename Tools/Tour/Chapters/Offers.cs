/*
 * Takes one offer, lets time pass until the next one appears, then makes a promotion code and
 * redeems it as a player would. The two halves share only the prepared player. In the second, the
 * code has to be on the host before its window is opened, so Play waits for the answer to Send.
 */
using Engine;
using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.Events;
using Larkmoor.Options;
using Larkmoor.Prepared;

namespace Tour.Chapters;

/// <summary>Somebody offers a bundle, the next comes a day later, and a code is redeemed.</summary>
internal sealed class Offers : Chapter
{
    internal override PreparedPlayer Who => new() { Level = 9, Crystals = 40, HasOffers = true };

    protected override void Play()
    {
        var offer = See<SmartOfferViewController>("an offer");
        Player.Click("to take it", () => offer.views[0].buyButton!.SceneObject, static () => Sight.Front is BoughtWindowViewController);
        See<BoughtWindowViewController>("what was in it");
        Close<BoughtWindowViewController>();
        // Less than a full day is put forward; the next line waits for the new offer's window.
        PutForward(TimeSpan.FromHours(21));
        See<SmartOfferViewController>("the next one, in two sizes");
        Close<SmartOfferViewController>();
        See("its pad in the town");

        // Set by the callback of Send and polled by the wait below it.
        var made = false;
        // The player's own id joins the moderators before the code is sent.
        Services.Moderators.Add(PlayfabController.Instance.playFabID);
        AzureManager.Dispose();
        // The code holds 50 coins and runs out three days from the system time. Its name has to
        // match the text typed into the window below.
        new PromoCodeProcessor().Send("TOUR", new() { ExpDate = TimeService.CurSystemTimeDT.AddDays(3), Items = [new() { ItemPath = "Items.Resources.Coins", Count = 50 }] }, sent => made = sent);
        Until("the code on the host", () => made);
        InstancesManager.WindowsManager.CreateWindow(new PromocodeWindowStarter())!.View!.Show();
        var codes = See<PromocodeWindow>("a code's window");
        codes.input!.Text = "TOUR";
        Press<PromocodeWindow>(nameof(PromocodeWindow.OnEnterClick));
        See<BoughtWindowViewController>("what the code gives");
        Close<BoughtWindowViewController>();
    }
}
