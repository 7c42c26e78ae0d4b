/*
 * Keeps the player's balances, inventory and amulets behind one shared instance. The first use of
 * Instance builds it from the models in CurrentGameState; Init() then starts the countdowns and
 * subscribes to the models, the pause and the login. Balances are changed on PlayerInfo, whose
 * events come back through OnParameterChanged() and go out as game events and OnHeldChanged;
 * inventory changes reach OnHeldChanged too. InternalDispose() undoes the subscriptions and clears
 * the instance, so the next use of Instance builds a new one that needs Init() again.
 */
using Larkmoor.BackEnd;
using Larkmoor.Map;
using Larkmoor.Models;
using Larkmoor.Social;

namespace Larkmoor.Economy;

/// <summary>The player's means: what comes in, what comes back with time and what is spent.</summary>
public sealed partial class PlayerController : BaseLogicController
{
    public const string XPResource = "Items.Resources.XP", CoinsResource = "Items.Resources.Coins", CrystalsResource = "Items.Resources.Crystals",
        EnergyResource = "Items.Resources.Energy", CouponsResource = "Items.Resources.Coupons";

    /// <summary>Comes with each <see cref="GameController.EventType.PlayerParameterChanged"/>.</summary>
    public sealed record PlayerParameterDiff(PlayerInfoModel.ParameterType Parameter, int Diff);

    /// <summary>The player has more or less of an item or a resource; its path comes along.</summary>
    public event Action<string>? OnHeldChanged;

    private static PlayerController? instance;
    private readonly ClothRechargeController clothRechargeController;
    /// <summary>
    /// Guards Init() against a second run, which would subscribe the handlers twice and so report
    /// changes twice.
    /// </summary>
    private bool initialized;

    /// <summary>
    /// Nothing is assigned here, because the constructor stores itself in the field.
    /// </summary>
    public static PlayerController Instance => instance ?? new PlayerController();
    /// <summary>
    /// Asks without building. Teardown code needs this, since Instance would bring a new controller
    /// to life.
    /// </summary>
    public static bool IsExists => instance is not null;

    /// <summary>
    /// This and the other initialisers run before the constructor body, so CurrentGameState has to
    /// hold the models before Instance is first used. The inventory and the player are taken for
    /// granted; push settings may be missing, and the reminders check for that.
    /// </summary>
    public InventoryModel Inventory { get; } = CurrentGameState.Instance.GetModel<InventoryModel>(InventoryModel.Path)!;
    public PlayerInfoModel PlayerInfo { get; } = CurrentGameState.Instance.GetModel<PlayerInfoModel>(PlayerInfoModel.Path)!;
    public PlayerInfoModifiers Modifiers { get; }
    public PushSettingsModel? PushSettings { get; } = CurrentGameState.Instance.GetModel<PushSettingsModel>(PushSettingsModel.Path);

    // What the player has not looked at yet.
    public readonly InventoryWatcher inventoryWatcher = Stored(InventoryWatcher.DataTypeName, static () => new InventoryWatcher());
    public readonly CollectionsWatcher collectionsWatcher = Stored(CollectionsWatcher.DataTypeName, static () => new CollectionsWatcher());
    public readonly AchievementsWatcher achievementsWatcher = Stored(AchievementsWatcher.DataTypeName, static () => new AchievementsWatcher());

    /// <summary>
    /// Static, because field initialisers cannot call instance methods.
    /// </summary>
    private static T Stored<T>(string name, Func<T> make) where T : class => CurrentGameState.Instance.GenericDataStorage.GetSafeData(name, make);

    private PlayerController()
    {
        // Comes first, so that code reached from the lines below finds this object when it asks
        // for Instance. Set at the end, such a question would start a second constructor.
        instance = this;
        if (PlayerInfo.PlayerName.Length == 0) PlayerInfo.PlayerName = LocalizationManager.GetLocalizedString(DefaultName);
        // Unknown is settled once, by whether an avatar was chosen, and is not met here again
        // after that.
        if (PlayerInfo.PlayerNameState == PlayerInfoModel.PlayerNameStateEnum.Unknown)
            PlayerInfo.PlayerNameState = IsAvatarWasChosen() ? PlayerInfoModel.PlayerNameStateEnum.Set : PlayerInfoModel.PlayerNameStateEnum.Unset;
        TakeOffWhatIsGone();
        Modifiers = PlayerInfo.GetSafeDynamicModelData(PlayerInfoModifiers.DataTypeName, static () => new PlayerInfoModifiers())!;
        Modifiers.Init(PlayerInfo);
        // Gets this controller while it is still being built, so whatever it may read has to be
        // set above.
        clothRechargeController = new ClothRechargeController(this);
        // The value is dropped; reading Instance is enough to have the gifts controller there.
        _ = GiftsController.Instance;
    }

    /// <summary>Once, when saved countdowns run again. Amulets come first, since they change how much energy there can be.</summary>
    public void Init()
    {
        if (initialized) return;
        // Added up anew from the locations. The handlers are subscribed further down, so what this
        // assignment raises does not reach them.
        PlayerInfo.TotalRating = MapController.Instance.Locations.Sum(static location => location.HOData.Points);
        Modifiers.StartTimers();
        DecideOnRegeneration();
        if (!PlayerInfo.EnergyTimerPermanentlyDisabled) StartRegeneration();
        StartEndOfDay();
        // Has to come before OnPause(false) below: without its loaded data the cache would find
        // nothing to flush.
        PlayerStatisticsCache.Instance.Init();
        PlayerInfo.OnLevelChanged += OnLevelChanged;
        PlayerInfo.OnEnergyChanged += OnEnergyChanged;
        PlayerInfo.OnParameterChanged += OnParameterChanged;
        // These lambdas have no name to unsubscribe by, so teardown relies on
        // Inventory.ClearEvents().
        Inventory.OnInventoryItemAdded += (item, _, _) => Guard.Each(OnHeldChanged, item.ItemName);
        Inventory.OnInventoryItemRemoved += (item, _) => Guard.Each(OnHeldChanged, item.ItemName);
        InstancesManager.OnPause += OnPause;
        LevelsManager.OnLevelEnding += ForgetLevelWindows;
        // A simulation goes without pushes, login, watchers and the first flush, but its balances
        // and timers work the same.
        if (!GameController.IsSimulation)
        {
            PushManager.OnRegistered += ReceivePushes;
            // If the login is already done its event may not come again, so the setup runs at
            // once.
            if (PlayfabController.Instance.Logged) SetupPlayfab(true);
            else PlayfabController.Instance.OnPlayFabLoggedIn += SetupPlayfab;
            inventoryWatcher.StartWatch(Inventory);
            collectionsWatcher.StartWatch(Inventory);
            achievementsWatcher.StartWatch();
            AchievementsController.Instance.Listen();
            ResumeRequestsDay();
            // Treats the start as a return from the background: planned reminders are cancelled
            // and waiting statistics go out.
            OnPause(false);
        }
        initialized = true;
    }

    /// <summary>Whether the path stands for a balance and not for something to hold.</summary>
    public static bool IsItemResource(string path) => path is XPResource or CoinsResource or CrystalsResource or EnergyResource or CouponsResource;

    /// <summary>
    /// An unknown path gives 0, the same as an empty balance, so CountOf() asks IsItemResource()
    /// first. A new resource needs a case here, in IsItemResource(), in AddResource() and in
    /// ResourceOf().
    /// </summary>
    public int GetResourceValueByItem(string path) => path switch
    {
        XPResource => PlayerInfo.Experience,
        CoinsResource => PlayerInfo.Coins,
        CrystalsResource => PlayerInfo.Crystals,
        EnergyResource => PlayerInfo.Energy,
        CouponsResource => PlayerInfo.Coupons,
        _ => 0,
    };

    public void AddResourceByItem(InventoryModel.Item item) => AddResource(item.ItemName, item.Count);

    /// <summary>False, and nothing is taken, when there is not enough.</summary>
    public bool RemoveResourceByItem(string path, int count)
    {
        // Having exactly enough will do: 50 from 50 leaves 0, while 60 from 50 is refused. Held
        // items are refused too; they go through the inventory.
        if (!IsItemResource(path) || GetResourceValueByItem(path) < count) return false;
        AddResource(path, -count);
        return true;
    }

    /// <summary>
    /// Takes a negative count for spending. A path that is no resource changes nothing.
    /// </summary>
    private void AddResource(string path, int count)
    {
        switch (path)
        {
            case XPResource: PlayerInfo.Experience += count; break;
            case CoinsResource: PlayerInfo.Coins += count; break;
            case CrystalsResource: PlayerInfo.Crystals += count; break;
            case EnergyResource: PlayerInfo.Energy += count; break;
            case CouponsResource: PlayerInfo.Coupons += count; break;
        }
    }

    public bool UseAmulet(AmuletItemModel amulet)
    {
        if (!Modifiers.UseAmulet(amulet)) return false;
        GameController.Instance.Notify(amulet, GameController.EventType.ItemWasUsed);
        InstancesManager.SaveSoon();
        return true;
    }

    /// <summary>In the town the energy flies to its counter, elsewhere it is there at once. False when there is nothing to drink.</summary>
    public bool UseEnergyItem(EnergyItemModel item)
    {
        // Covers both a missing entry and one with a count of zero.
        if (Inventory.GetInventoryItem(item.GetFullPath()) is not { Count: > 0 }) return false;
        if (GameController.GameStage == GameController.GameStageType.Map)
            DropController.Instance.AddAndShowDrop(EnergyResource, item.Energy, ResourceAnalytics.ItemType.UseItem, "Energetic", false);
        else PlayerInfo.Energy += item.Energy;
        Inventory.RemoveInventoryItem(item, 1, ResourceAnalytics.ItemSpentType.Use);
        GameController.Instance.Notify(item, GameController.EventType.ItemWasUsed);
        Analytics.SendEvent("Items:EnergyTools", ("Used", item.Name));
        // Asked for last, after the energy is given and the item taken.
        InstancesManager.SaveSoon();
        return true;
    }

    /// <summary>How many the player has of an item or of a resource.</summary>
    public int CountOf(string path) => IsItemResource(path) ? GetResourceValueByItem(path) : Inventory.GetInventoryItem(path)?.Count ?? 0;

    /// <summary>The first collection that a piece or a reward belongs to.</summary>
    public static CollectionModel? FindCollectionContainingItem(string path) =>
        CurrentGameState.Instance.GetAllModelsInGroup<CollectionModel>("Collections").Find(collection =>
            collection.RawItemsNeeded.Exists(piece => piece.ItemName == path) || collection.ItemReward.ItemName == path || collection.AdditionalItemReward.ItemName == path);

    public bool IsCollectionReady(CollectionModel collection) => collection.IsReady();

    /// <summary>Notes that a collection has been begun, since its first piece has come.</summary>
    public void CollectionIsOpened(ItemModel item)
    {
        if (item.Type != ItemModel.ItemType.Collection || FindCollectionContainingItem(item.GetFullPath()) is not { } collection) return;
        // Each name is in the list once, in the order of opening. GetLastOpenedCollection()
        // depends on that order and takes the end of the list.
        if (!PlayerInfo.CollectionsWhichOpenedYet.Contains(collection.Name)) PlayerInfo.CollectionsWhichOpenedYet.Add(collection.Name);
    }

    public string GetLastOpenedCollection() => PlayerInfo.CollectionsWhichOpenedYet.LastOrDefault("");

    private void OnParameterChanged(PlayerInfoModel.ParameterType parameter, int change)
    {
        // Goes out in a simulation as well; what follows is for a real game.
        GameController.Instance.Notify(new PlayerParameterDiff(parameter, change), GameController.EventType.PlayerParameterChanged);
        if (GameController.IsSimulation) return;
        // A parameter without an item path, such as Level, gives null here and raises no
        // OnHeldChanged.
        if (ResourceOf(parameter) is { } resource) Guard.Each(OnHeldChanged, resource);
        if (parameter == PlayerInfoModel.ParameterType.Level) ReportLevel();
        // Gains alone are reported: 20 coins earned send the event, 20 spent do not.
        if (change > 0 && FirebaseChecker.Ready && parameter is PlayerInfoModel.ParameterType.Crystals or PlayerInfoModel.ParameterType.Coupons or PlayerInfoModel.ParameterType.Coins)
            Analytics.SendEvent("earn_virtual_currency", ("value", change), ("virtual_currency_name", parameter.ToString()));
    }

    private static string? ResourceOf(PlayerInfoModel.ParameterType parameter) => parameter switch
    {
        PlayerInfoModel.ParameterType.XP => XPResource,
        PlayerInfoModel.ParameterType.Energy => EnergyResource,
        PlayerInfoModel.ParameterType.Crystals => CrystalsResource,
        PlayerInfoModel.ParameterType.Coins => CoinsResource,
        PlayerInfoModel.ParameterType.Coupons => CouponsResource,
        _ => null,
    };

    private void OnPause(bool pause)
    {
        if (pause)
        {
            SetupNotifications();
            return;
        }
        // The player is back, so nothing has to call. The next pause plans everything anew from
        // the countdowns as they stand then.
        InstancesManager.PushManager?.CancelAllNotifications();
        PlayerStatisticsCache.Instance.Flush();
    }

    /// <summary>Leaves what the controller listens to; saved countdowns and amulets go on.</summary>
    protected override void InternalDispose()
    {
        // The models belong to the game state and not to this controller, so handlers left on them
        // could still call it after it is gone.
        Inventory.ClearEvents();
        PlayerInfo.ClearEvents();
        Modifiers.ClearEvents();
        Modifiers.Reset();
        clothRechargeController.Dispose();
        achievementsWatcher.StopWatch();
        if (RequestsLimitTimer is not null) RequestsLimitTimer.OnTimerFinished -= ResetRequests;
        if (PlayfabController.IsExists) PlayfabController.Instance.OnPlayFabLoggedIn -= SetupPlayfab;
        // These are static events, which would keep the controller alive and go on calling it.
        // Removing a handler that was never added, as after a simulation, does nothing.
        InstancesManager.OnPause -= OnPause;
        PushManager.OnRegistered -= ReceivePushes;
        LevelsManager.OnLevelEnding -= ForgetLevelWindows;
        // Setting an event to null drops its subscribers; whoever listened has to subscribe again
        // to the next instance.
        OnEnergyTimerFinished = OnEnergyTimerCreated = null;
        OnEnergyTimerTick = null;
        OnItemWasBought = null;
        OnHeldChanged = null;
        instance = null;
    }
}
