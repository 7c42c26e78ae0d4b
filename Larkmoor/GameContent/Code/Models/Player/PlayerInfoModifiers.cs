/*
 * Keeps the amulets in use with their life timers, and builds the shared GlobalModifiers from them
 * and the worn clothes. Init hands over the player and StartTimers takes up saved amulets; after
 * that, UseAmulet adds one and the end of its timer takes it out. Such changes lead to
 * CalcCoefficients, which starts from cleared factors, so nothing has to be subtracted when an
 * amulet or a piece of clothing goes. Timer events travel from Timer through Modifier to the
 * events here.
 */
using Newtonsoft.Json;

namespace Larkmoor.Models;

/// <summary>The amulets that work, in the order in which they were used. Attached to the player's parameters.</summary>
[JsonObject(MemberSerialization.OptIn)]
[TypeTag("Amulets")]
public sealed class PlayerInfoModifiers
{
    public const string DataTypeName = "PlayerInfoModifiers";

    [JsonProperty] public List<Modifier> modifiers = [];
    /// <summary>
    /// Null until Init; CalcCoefficients then counts amulets alone.
    /// </summary>
    private PlayerInfoModel? playerInfo;

    public event Action? OnCoefficientsChanged;
    public event Action<Modifier>? OnAmuletAdded, OnAmuletTimerTick, OnAmuletTimerFinished;

    public void Init(PlayerInfoModel player)
    {
        playerInfo = player;
        player.OnDressedChanged += CalcCoefficients;
    }

    /// <summary>Takes up the life timers again. What has none any more ended while the game was closed, or is no amulet now.</summary>
    public void StartTimers()
    {
        foreach (var modifier in modifiers)
        {
            modifier.Init();
            if (modifier.Model is null) Log.Info($"{modifier.AmuletName} was working, which is no amulet any more.");
        }
        // Must follow the loop above, as Init sets the model and timer that ShouldBeRemoved looks
        // at.
        modifiers.RemoveAll(static modifier => modifier.ShouldBeRemoved);
        foreach (var modifier in modifiers) Listen(modifier);
        CalcCoefficients();
    }

    /// <summary>False when it works already.</summary>
    public bool UseAmulet(AmuletItemModel amulet)
    {
        // A second use neither restarts nor lengthens the timer.
        if (Contains(amulet)) return false;
        var modifier = new Modifier(amulet);
        Listen(modifier);
        modifier.Start();
        modifiers.Add(modifier);
        // Comes before the event, so that handlers already read the new factors.
        CalcCoefficients();
        OnAmuletAdded?.Invoke(modifier);
        return true;
    }

    public bool Contains(AmuletItemModel? amulet) => GetModifier(amulet) is not null;

    public Modifier? GetModifier(AmuletItemModel? amulet)
    {
        if (amulet is null || modifiers.Count == 0) return null;
        var path = amulet.GetFullPath();
        return modifiers.Find(modifier => modifier.AmuletName == path);
    }

    /// <summary>
    /// Takes nothing from the list itself: OnFinished does that once the timer reports its end.
    /// Find has returned before Stop runs, so the list may change then.
    /// </summary>
    public void CancelAmulet(string amuletPath) => modifiers.Find(modifier => modifier.AmuletName == amuletPath)?.Stop();

    /// <summary>
    /// Empties the factors only; the amulets stay listed and count again at the next
    /// CalcCoefficients.
    /// </summary>
    public void Reset() => GlobalModifiers.Clear();

    /// <summary>Drops all handlers. The amulets go on working.</summary>
    public void ClearEvents()
    {
        OnCoefficientsChanged = null;
        OnAmuletAdded = OnAmuletTimerTick = OnAmuletTimerFinished = null;
        foreach (var modifier in modifiers) modifier.ClearEvents();
    }

    /// <summary>Makes the game's factors anew: amulets in the order of their use, then what is worn.</summary>
    public void CalcCoefficients()
    {
        GlobalModifiers.Clear();
        foreach (var modifier in modifiers) modifier.Use();
        // A piece counts if it has an effect and is charged; the TempDressedItem needs no charge.
        if (playerInfo is not null)
            foreach (var path in playerInfo.GetDressedList(playerInfo.Avatar))
                if (CurrentGameState.Instance.GetModel<ClothingItemModel>(path) is { HasEffect: true } clothing && (clothing == playerInfo.TempDressedItem || clothing.Charged))
                    Add(clothing);
        // Clamped only after the last piece, as each can push the price down: 3 less 2 less 2 is
        // -1, which becomes 0.
        GlobalModifiers.EnergyPrice = Math.Max(GlobalModifiers.EnergyPrice, 0);
        OnCoefficientsChanged?.Invoke();
    }

    /// <summary>
    /// One bonus feeds several factors: a MoneyInc of 5 raises three coin rewards and
    /// ClothesMoneyInc by 5 each. ClothesEnergyDec keeps the full sum of EnergyDec, even where the
    /// price is cut off at 0.
    /// </summary>
    private static void Add(ClothingItemModel clothing)
    {
        GlobalModifiers.ClothesEnergyDec += clothing.EnergyDec;
        GlobalModifiers.EnergyPrice -= clothing.EnergyDec;
        GlobalModifiers.HOCoinsReward += clothing.MoneyInc;
        GlobalModifiers.QuestCoinsReward += clothing.MoneyInc;
        GlobalModifiers.MonsterCoinsReward += clothing.MoneyInc;
        GlobalModifiers.HOXPReward += clothing.ExpInc;
        GlobalModifiers.QuestXPReward += clothing.ExpInc;
        GlobalModifiers.MonsterXPReward += clothing.ExpInc;
        GlobalModifiers.ClothesExpInc += clothing.ExpInc;
        GlobalModifiers.ClothesMoneyInc += clothing.MoneyInc;
    }

    private void Listen(Modifier modifier)
    {
        modifier.OnTimerTick += OnTick;
        modifier.OnTimerFinished += OnFinished;
    }

    private void OnTick(Modifier modifier) => OnAmuletTimerTick?.Invoke(modifier);

    private void OnFinished(Modifier modifier)
    {
        // Goes first, or CalcCoefficients would apply the ended amulet once more.
        modifiers.Remove(modifier);
        CalcCoefficients();
        OnAmuletTimerFinished?.Invoke(modifier);
    }

    /// <summary>One amulet that works, until its life timer ends.</summary>
    [JsonObject(MemberSerialization.OptIn)]
    public sealed class Modifier : IModelLink
    {
        /// <summary>The amulet's path, which names the timer, too.</summary>
        [JsonProperty] public string AmuletName = "";

        /// <summary>
        /// Model and LifeTimer are not saved; Init finds both again through AmuletName.
        /// </summary>
        [JsonIgnore] public AmuletItemModel? Model;
        [JsonIgnore] public Timer? LifeTimer;

        public event Action<Modifier>? OnTimerTick, OnTimerFinished;

        /// <summary>
        /// Json.NET creates the object with this one, then fills in AmuletName.
        /// </summary>
        public Modifier() { }
        public Modifier(string path) => AmuletName = path;
        public Modifier(AmuletItemModel amulet) : this(amulet.GetFullPath()) => Model = amulet;

        public bool ShouldBeRemoved => Model is null || LifeTimer is null;
        public string GetLinkPath() => AmuletName;
        public void SetLinkedModel(DataNode? model) => Model = model as AmuletItemModel;

        /// <summary>Finds the timer of an earlier run.</summary>
        public void Init()
        {
            Model = CurrentGameState.Instance.GetModel<AmuletItemModel>(AmuletName);
            LifeTimer = Model?.GetLinkedTimer(AmuletName);
            Listen();
        }

        public void Start()
        {
            // Keeps a timer that is already there; without a model there is no life time to count.
            if (LifeTimer is not null || Model is null) return;
            LifeTimer = new Timer(AmuletName, Model.LifeTime) { TickInterval = 1000 };
            // Attached before the timer starts, so that no early tick is lost.
            Listen();
            // Hands the timer to the amulet's model, where Init looks it up by the same name.
            Model.AddLinkedTimer(LifeTimer.Start());
        }

        public void Stop() => LifeTimer?.Stop(true);
        public void Use() => Model?.UseAmulet();
        public void ClearEvents() => OnTimerTick = OnTimerFinished = null;

        private void Listen()
        {
            if (LifeTimer is null) return;
            // The event is read at each tick, so handlers may be added after the timer was made,
            // and ClearEvents silences it without touching the timer.
            LifeTimer.OnTick += _ => OnTimerTick?.Invoke(this);
            LifeTimer.OnTimerFinished += _ => OnTimerFinished?.Invoke(this);
        }
    }
}
