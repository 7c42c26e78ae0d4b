/*
 * Runs a chain of offers in which one is current at a time. Init picks up the offer named in the
 * data, Start gets its timers going, and LinkTimers listens to the one that matters now. When an
 * offer's life ends or a pack is taken, the offer is closed and Follow either waits for its delay
 * or moves on to NextOffer, which leads back to Start. The field currentOffer and the name in the
 * data have to change together, since the name is what Init reads.
 */
using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.Models;
using SmartOffer = Larkmoor.Models.SmartOffersModel.SmartOffer;

namespace Larkmoor.Events;

/// <summary>Keeps one offer on show, and has the next follow it.</summary>
public sealed class SmartOffersController : BaseLogicController
{
    private static SmartOffersController? instance;

    private readonly SmartOffersModel? smartOffersContainer = CurrentGameState.Instance.GetModel<SmartOffersModel>(SmartOffersModel.Path);
    private SmartOffer? currentOffer;
    /// <summary>
    /// The only timer with this controller's handlers on it; null when it listens to none.
    /// </summary>
    private Timer? heard;
    private bool wasStarted, churnRequested;

    public static SmartOffersController Instance => instance ??= new SmartOffersController();
    public static bool IsExist => instance is not null;

    public event Action<SmartOffer>? OnOfferStarted, OnOfferEnded;

    public SmartOffersModel? SmartOffersContainer => smartOffersContainer;
    public SmartOffersData? SmartOffersData => smartOffersContainer?.Data;
    public SmartOffer? CurrentOffer => currentOffer;

    /// <summary>
    /// The null check has to stay first, as the later conditions read the model and its data.
    /// </summary>
    private bool IsAvailable => smartOffersContainer is not null && PlayerController.Instance.PlayerInfo.Level >= smartOffersContainer.StartLevel && TimeService.CurSystemTimeUTC >= SmartOffersData!.QuietUntil;

    /// <summary>Once in each run of the game, from the first look at the town on that comes late enough in the player's life.</summary>
    public void Init()
    {
        if (wasStarted || !IsAvailable) return;
        // Set only once the offers are available, so a call that comes too early can be repeated
        // later.
        wasStarted = true;
        currentOffer = smartOffersContainer!.GetOffer(SmartOffersData!.CurrentOffer);
        Start();
    }

    /// <summary>True when a parting present is shown, or about to be: nothing else is offered then.</summary>
    public bool CheckForChurn()
    {
        if (churnRequested) return true;
        if (!IsAvailable || !FirebaseChecker.ChurnCandidate || SmartOffersData!.ChurnOfferWasShown) return false;
        if (CurrentGameState.Instance.GetModel<ItemPackModel>(smartOffersContainer!.ChurnOfferItemPack) is { } pack)
        {
            // Set before the event, because closing the window clears it again through
            // OnChurnOfferClosed.
            churnRequested = true;
            WindowToShow?.Invoke(pack);
        }
        return true;
    }

    /// <summary>Opens the window of the parting present; the town's interface does.</summary>
    internal event Action<ItemPackModel>? WindowToShow;

    /// <summary>The parting present has been given, once.</summary>
    internal void OnChurnOfferClosed() => churnRequested = false;

    /// <summary>For developers: ends what runs.</summary>
    public void SkipDelay() => (currentOffer?.LifeTimer ?? currentOffer?.DelayTimer)?.Stop(true);

    /// <summary>The player takes a pack of the current offer.</summary>
    public void Take(SmartOffer offer, string packPath)
    {
        if (offer != currentOffer) return;
        // Stops listening first, so the timer of a taken offer cannot close it a second time
        // through OnLifeEnd.
        Forget();
        Guard.Each(OnOfferEnded, offer);
        Follow(offer.CloseOffer(true, packPath));
    }

    protected override void InternalDispose()
    {
        Forget();
        OnOfferStarted = OnOfferEnded = null;
        WindowToShow = null;
        instance = null;
    }

    private void Start()
    {
        var data = SmartOffersData!;
        if (currentOffer is null)
        {
            Log.Info("No current offer");
            Analytics.SendEvent("SmartOffers:NoCurrent");
            Choose(smartOffersContainer!.SmartOffers.FirstOrDefault());
            if (currentOffer is null) return;
        }
        if (!currentOffer.InitTimers())
        {
            Log.Info("Timer was not started");
            Analytics.SendEvent("SmartOffers:NoTimers", ("CurrentOffer", data.CurrentOffer), ("NextOffer", data.NextOffer));
            if (data.NextOffer.Length == 0) currentOffer.InitTimers();
            else
            {
                // A long absence may have passed several: each is closed at once, until one is still due.
                Choose(null);
                // NextOffer is emptied before each InitTimers, and only a name written anew keeps
                // the loop going. If B is next and its InitTimers writes C, C is tried; if it
                // writes nothing, B stays current.
                while (data.NextOffer.Length > 0)
                {
                    var next = smartOffersContainer!.GetOffer(data.NextOffer);
                    data.NextOffer = "";
                    if (next is null) break;
                    Choose(next);
                    next.InitTimers();
                    Log.Info($"Choosed offer: {next.Name}");
                }
            }
        }
        LinkTimers();
    }

    private void Choose(SmartOffer? offer)
    {
        currentOffer = offer;
        SmartOffersData!.CurrentOffer = offer?.Name ?? "";
    }

    private void LinkTimers()
    {
        Forget();
        // A running life goes before a delay, and only a life announces the offer as started.
        if (currentOffer?.LifeTimer is { } life)
        {
            heard = life;
            life.OnTimerFinished += OnLifeEnd;
            Guard.Each(OnOfferStarted, currentOffer);
        }
        else if (currentOffer?.DelayTimer is { } delay)
        {
            heard = delay;
            delay.OnTimerFinished += OnDelayEnd;
        }
    }

    private void Forget()
    {
        if (heard is null) return;
        // Both handlers are removed without asking which was attached; removing an absent one does
        // nothing.
        heard.OnTimerFinished -= OnLifeEnd;
        heard.OnTimerFinished -= OnDelayEnd;
        heard = null;
    }

    private void OnLifeEnd(Timer timer)
    {
        if (currentOffer is not { } offer) return;
        Log.Info($"Offer finished: {offer.Name}");
        Forget();
        Guard.Each(OnOfferEnded, offer);
        Follow(offer.CloseOffer(false, ""));
    }

    private void Follow(bool waits)
    {
        // While it waits, the closed offer remains CurrentOffer, so callers also have to look at
        // IsVisible.
        if (waits) LinkTimers();
        else
        {
            Choose(null);
            if (SmartOffersData!.NextOffer.Length > 0) ShowNext();
        }
    }

    private void OnDelayEnd(Timer timer) => ShowNext();

    private void ShowNext()
    {
        var data = SmartOffersData!;
        (data.CurrentOffer, data.NextOffer) = (data.NextOffer, "");
        // When no offer is found for the name, Start falls back on the first in the list.
        currentOffer = smartOffersContainer!.GetOffer(data.CurrentOffer);
        Start();
    }
}
