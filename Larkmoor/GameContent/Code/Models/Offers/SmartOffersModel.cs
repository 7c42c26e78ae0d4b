using System.ComponentModel.DataAnnotations;
using Larkmoor.Economy;
using Newtonsoft.Json;

[assembly: TypeTag("OfferState", typeof(GenericData<Larkmoor.Models.SmartOffersModel.SmartOffer.OfferState>))]

namespace Larkmoor.Models;

/// <summary>A chain of packs that are each on offer for a while. What the player does with one decides which comes next.</summary>
[TypeTag("Offers")]
public sealed class SmartOffersModel() : DataNode("SmartOffersContainer")
{
    public const string Path = "Shop.SmartOffersContainer";

    /// <summary>The first is where the chain starts.</summary>
    [JsonProperty] public List<SmartOffer> SmartOffers = [];

    /// <summary>The player level from which there are offers.</summary>
    [JsonProperty] public int StartLevel = 4;

    /// <summary>After so many quests the player is reminded of a running offer.</summary>
    [JsonProperty] public int QuestsCompleteCount = 5;

    /// <summary>Offered once to players who may be about to leave.</summary>
    [JsonProperty, PathTo(typeof(ItemPackModel))] public string ChurnOfferItemPack = "";

    public override NodeStorageType StorageType => NodeStorageType.AlwaysStatic;
    public override IReadOnlyList<IModelLink> GetLinks() => [.. SmartOffers.SelectMany(static offer => offer.Packs).Select(static pack => pack.Pack)];

    public SmartOffersData Data => GetSafeDynamicModelData(SmartOffersData.DataTypeName, static () => new SmartOffersData())!;

    public SmartOffer? GetOffer(string name) => SmartOffers.Find(offer => offer.Name == name);
    public List<SmartOffer> GetOffersByItemPack(string itemPath) => SmartOffers.FindAll(offer => offer.GetSettings(itemPath) is not null);

    public override void OnClonedModelCreated()
    {
        foreach (var offer in SmartOffers) offer.Init(this);
        base.OnClonedModelCreated();
    }

    protected override void Deserialized()
    {
        foreach (var offer in SmartOffers) offer.Parent = this;
        base.Deserialized();
    }

    public override IEnumerable<(string, string)> FindMistakes()
    {
        for (var i = 0; i < SmartOffers.Count; i++)
        {
            var (offer, at) = (SmartOffers[i], $"{nameof(SmartOffers)}[{i}]");
            if (GetOffer(offer.Name) != offer) yield return ($"{at}.Name", $"another offer is called {offer.Name}, too");
            if (offer.Packs.Count == 0) yield return (at, $"{offer.Name} offers nothing");
            if (WrongWay(offer.NegativeWay, offer.NegativeWayDelay) is { } wrong) yield return ($"{at}.NegativeWay", wrong);
            for (var j = 0; j < offer.Packs.Count; j++)
                if (WrongWay(offer.Packs[j].PositiveWay, offer.Packs[j].PositiveWayDelay) is { } wrongPack) yield return ($"{at}.Packs[{j}].PositiveWay", wrongPack);
            if (offer.AutoPositiveWayName != "" && offer.GetSettings(offer.AutoPositiveWayName) is null)
                yield return ($"{at}.AutoPositiveWayName", $"{offer.Name} has no pack {offer.AutoPositiveWayName}");
        }

        string? WrongWay(string name, float delay) =>
            name == "" ? null
            : GetOffer(name) is null ? $"there is no offer {name}{Nearest.Hint(name, SmartOffers.Select(static o => o.Name))}"
            : delay > 0 ? null : $"{name} would never come: only an offer with a delay follows another";
    }

    /// <summary>One offer, and how far the player is with it. Times are hours.</summary>
    [Shown]
    public sealed class SmartOffer
    {
        public enum OfferState
        {
            Unknown = 0,

            /// <summary>On show, or no longer and not yet closed.</summary>
            Active = 1,
            WaitingForDelay = 2,
        }

        /// <summary>A pack, and the offer that follows when the player takes it.</summary>
        public sealed class PackSettings
        {
            public InventoryModel.Item Pack = new();
            public string PositiveWay = "";
            [Range(0, float.MaxValue)] public float PositiveWayDelay;

            /// <summary>Below 1 it is shown as a saving, else as a profit.</summary>
            public float SaleAmount;
        }

        public string Name = "NewOffer";
        public string SpriteCollectionName = "", SpriteName = "";

        /// <summary>Who makes the offer: their face stands beside it.</summary>
        public string Giver = "";
        public List<PackSettings> Packs = [];
        [Range(0.1, float.MaxValue)] public float LifeTime;

        /// <summary>The offer that follows when the player takes nothing.</summary>
        public string NegativeWay = "";
        [Range(0, float.MaxValue)] public float NegativeWayDelay;
        public string ViewName = "SmartOfferWindow";
        public bool ShowCustomMessage;

        /// <summary>How often it is shown at most; 0: any number of times.</summary>
        [Range(0, int.MaxValue)] public int MaxShowCount;

        /// <summary>Once it is used up, the chain goes on as if the pack named next had been taken.</summary>
        public bool AutoPositiveWay = true;
        [PathTo(typeof(ItemPackModel))] public string AutoPositiveWayName = "";

        private Timer? lifeTimer, delayTimer;

        [JsonIgnore] public SmartOffersModel Parent { get; set; } = null!;

        /// <summary>Whether the offer's window was opened since the game started.</summary>
        [JsonIgnore] public bool WasShownAtStart { get; set; }

        /// <summary>Quests completed since its window was open.</summary>
        [JsonIgnore] public int QuestsCompletes { get; set; }

        [JsonIgnore] public int Counter { get => ShowCount.Data; set => ShowCount.Data = value; }
        [JsonIgnore] public OfferState State { get => SavedState.Data; set => SavedState.Data = value; }
        private GenericData<int> ShowCount => Parent.GetSafeDynamicModelData($"{Path}{Name}Counter", static () => new GenericData<int>())!;
        private GenericData<OfferState> SavedState => Parent.GetSafeDynamicModelData($"{Name}_State", static () => new GenericData<OfferState>())!;

        [JsonIgnore] public string NameID => $"{Parent.GetDefaultLocalizationID()}.{Name}";
        [JsonIgnore] public SpriteCollection? SpriteCollection => DynamicResourcesManager.Instance.LoadCollectionByName(SpriteCollectionName);
        [JsonIgnore] public SpriteCollection? Atlas => SpriteCollection;
        [JsonIgnore] public string LifeTimeTimerName => $"SmartOffer_{Name}";
        [JsonIgnore] public string DelayTimerName => $"SmartOffer_{Name}_Delay";
        [JsonIgnore] public Timer? LifeTimer => lifeTimer;
        [JsonIgnore] public Timer? DelayTimer => delayTimer;
        [JsonIgnore] public bool IsVisible => lifeTimer is not null;

        private bool IsUsedUp => MaxShowCount != 0 && Counter >= MaxShowCount;

        public PackSettings? GetSettings(string packPath) => Packs.Find(pack => pack.Pack.ItemName == packPath);

        public void Init(SmartOffersModel parent)
        {
            Parent = parent;
            CleanTimersLinks();
        }

        /// <summary>Has the model forget timers that do not run any more.</summary>
        public void CleanTimersLinks()
        {
            Parent.GetLinkedTimer(LifeTimeTimerName);
            Parent.GetLinkedTimer(DelayTimerName);
        }

        /// <summary>Puts the offer on show, or takes up what an earlier run has left; false when it is over, and another start would begin it anew.</summary>
        public bool InitTimers()
        {
            if (Hold(ref lifeTimer, LifeTimeTimerName, OnLifeTimeEnd)) return true;
            if (State == OfferState.Active)
            {
                // Its time ran out while nobody looked.
                Report("Finished");
                return CloseOffer(false, "");
            }
            if (Hold(ref delayTimer, DelayTimerName, OnDelayEnd)) return true;
            if (State == OfferState.WaitingForDelay)
            {
                State = OfferState.Unknown;
                return false;
            }
            lifeTimer = Start(LifeTimeTimerName, LifeTime, OnLifeTimeEnd);
            Parent.Data.StartTimes[Name] = TimeService.CurSystemTime;
            Log.Info($"Offer started: {Name}");
            Report("Started");
            State = OfferState.Active;
            return true;
        }

        /// <summary>Ends the showing and chooses what follows; true when that has to wait.</summary>
        /// <param name="positive">Whether the player took a pack.</param>
        public bool CloseOffer(bool positive, string packPath)
        {
            lifeTimer?.Stop(false);
            lifeTimer = null;
            var shownFor = Parent.Data.StartTimes.TryGetValue(Name, out var start) ? Moments.Since(ref start) / 3_600_000f : LifeTime;
            var overdue = Math.Max(shownFor - LifeTime, 0);
            if (MaxShowCount != 0) Counter++;

            var (way, delay) = positive
                ? GetSettings(packPath) is { PositiveWay.Length: > 0 } taken ? (taken.PositiveWay, taken.PositiveWayDelay) : ("", 0)
                : NegativeWay != "" ? (NegativeWay, NegativeWayDelay) : ("", 0);
            if (positive) Report("Completed");
            way = delay > 0 ? SkipUsedUp(way) : "";
            if (way != "" && delay > overdue)
            {
                delayTimer = Start(DelayTimerName, delay - overdue, OnDelayEnd);
                Log.Info($"Offer went to delay: {Name}");
                Report("WentToDelay");
            }
            State = delayTimer is null ? OfferState.Unknown : OfferState.WaitingForDelay;
            Parent.Data.NextOffer = way;
            return delayTimer is not null;
        }

        /// <summary>The first offer on the way that may still be shown; none when the way ends or leads back.</summary>
        private string SkipUsedUp(string way)
        {
            var passed = new HashSet<string>();
            while (Parent.GetOffer(way) is { } next)
            {
                if (!next.IsUsedUp) return way;
                if (!passed.Add(way)) break;
                way = next.AutoPositiveWay && next.GetSettings(next.AutoPositiveWayName) is { PositiveWay.Length: > 0 } taken ? taken.PositiveWay : next.NegativeWay;
            }
            return "";
        }

        private bool Hold(ref Timer? timer, string name, Action<Timer> onEnd)
        {
            if (Parent.GetLinkedTimer(name) is not { } running) return false;
            if (timer == running) return true;
            timer = running;
            running.OnTimerFinished += onEnd;
            return true;
        }

        private Timer? Start(string name, float hours, Action<Timer> onEnd)
        {
            var timer = new Timer(name, hours * 3600);
            timer.OnTimerFinished += onEnd;
            Parent.AddLinkedTimer(timer.Start());
            return timer.IsDestroyed ? null : timer;
        }

        /// <summary>Notes that the offer's time is over. It stays active until it is closed.</summary>
        private void OnLifeTimeEnd(Timer timer)
        {
            lifeTimer = null;
            Report("Finished");
        }

        private void OnDelayEnd(Timer timer)
        {
            delayTimer = null;
            State = OfferState.Unknown;
        }

        private void Report(string what) =>
            Analytics.SendEvent($"SmartOffers:{what}", ("OfferName", Name), ("CurrentLevel", PlayerController.Instance.PlayerInfo.Level));
    }
}

/// <summary>How far the player is in the chain of offers.</summary>
[TypeTag("OffersData")]
public sealed class SmartOffersData
{
    public const string DataTypeName = "SmartOffersData";

    /// <summary>The offers that run now and next; empty for none.</summary>
    public string CurrentOffer = "", NextOffer = "";

    /// <summary>When each offer was last put on show, in milliseconds of the game's clock.</summary>
    public Dictionary<string, long> StartTimes = [];
    public bool ChurnOfferWasShown;

    /// <summary>Before that moment nobody offers anything.</summary>
    public long QuietUntil;
}
