using Larkmoor.Economy;
using Larkmoor.Map;
using Larkmoor.Models;
using SmartOffer = Larkmoor.Models.SmartOffersModel.SmartOffer;

namespace Larkmoor.Events;

/// <summary>The running offer among the town's timers.</summary>
public sealed class SmartOfferPadItem : EventPadItem
{
    private SmartOffer? offer;

    public void Init(SmartOffer running)
    {
        offer = running;
        (icon!.Atlas, icon.SpriteName) = (running.Atlas, running.SpriteName);
        Follow("Offer", running.LifeTimer);
    }

    protected override void Open() => LoadAndShowView(offer!);

    /// <summary>Opens an offer's window; none while a message waits for an answer.</summary>
    public static ViewController? LoadAndShowView(SmartOffer offer)
    {
        if (InstancesManager.WindowsManager.VisibleViews.OfType<MessageBoxViewController>().Any()) return null;
        var window = InstancesManager.WindowsManager.CreateWindow(new SmartOfferWindowStarter(offer))?.View;
        window?.Show();
        offer.QuestsCompletes = 0;
        return window;
    }
}

/// <summary>Shows the pad while an offer runs, and opens the offer by itself: once after the start, and now and then after some quests.</summary>
public sealed class OffersList : EventQuestsList
{
    private const float QuietSeconds = 2;

    private float quiet;

    private static SmartOffersController Offers => SmartOffersController.Instance;

    public void Init()
    {
        Offers.OnOfferStarted += OnOfferStarted;
        Offers.OnOfferEnded += OnOfferEnded;
        Offers.WindowToShow += ShowPresent;
        GameController.Instance.OnQuestDismissed += Count;
    }

    public void Show()
    {
        if (Offers.CurrentOffer is { IsVisible: true } offer) Add<SmartOfferPadItem>(pad => pad.Init(offer), true);
    }

    private void OnOfferStarted(SmartOffer offer) => Add<SmartOfferPadItem>(pad => pad.Init(offer), false);
    private void OnOfferEnded(SmartOffer offer) => Remove();
    private static void ShowPresent(ItemPackModel pack) => InstancesManager.WindowsManager.CreateWindow(new ChurnOfferWindowStarter(pack))?.View?.Show();

    private static void Count(Quests.QuestModel.QuestData quest)
    {
        if (quest.SourceModel is { Visible: true } && Offers.CurrentOffer is { IsVisible: true } offer) offer.QuestsCompletes++;
    }

    /// <summary>Opens the offer when it is due and the town has been quiet for a while: no window, no lesson, no greeting.</summary>
    protected override void EachFrame()
    {
        if (Offers.CurrentOffer is not { IsVisible: true } offer || offer.WasShownAtStart && offer.QuestsCompletes < Offers.SmartOffersContainer!.QuestsCompleteCount) return;
        var isBusy = InterfaceActivator.WindowSequenceStarted || Tutorials.TutorialController.IsTutorialLevel || Tutorials.Screens.IsTaken || InstancesManager.WindowsManager.VisibleViews.Any(static view => view.InputBlockNeeded);
        quiet = isBusy ? 0 : quiet + Clock.Delta;
        if (quiet < QuietSeconds) return;
        quiet = 0;
        offer.WasShownAtStart = true;
        offer.QuestsCompletes = 0;
        if (!Offers.CheckForChurn()) SmartOfferPadItem.LoadAndShowView(offer);
    }

    protected override void WhenDestroyed()
    {
        if (SmartOffersController.IsExist)
        {
            Offers.OnOfferStarted -= OnOfferStarted;
            Offers.OnOfferEnded -= OnOfferEnded;
            Offers.WindowToShow -= ShowPresent;
        }
        if (GameController.IsExist) GameController.Instance.OnQuestDismissed -= Count;
        base.WhenDestroyed();
    }
}
