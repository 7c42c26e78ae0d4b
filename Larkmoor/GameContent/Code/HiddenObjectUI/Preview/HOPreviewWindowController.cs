/*
 * Presents a place before a round and starts the round for its price in energy. ShowPreviewWindow
 * mounts the location, has the starter hand its models to the window and shows it; Init draws
 * season, mastery, items, modes and price, partly from the mounted state, so mounting has to come
 * first. While the window is open, changed coefficients redraw price and rewards, and a new amulet
 * runs Renew. StartScene checks the energy and passes the price to Enter, at once or through the
 * energy pad, and Enter charges it, launches the round and closes the window.
 */
using System.Globalization;
using Larkmoor.Economy;
using Larkmoor.Events;
using Larkmoor.HiddenObject;
using Larkmoor.Map;
using Larkmoor.Models;
using Larkmoor.Quests;
using Larkmoor.Social;

namespace Larkmoor.HiddenObjectUI;

/// <summary>
/// Carries the models from the caller to the window. The location's data is read from its model in
/// SetUp, so the two can't belong to different places.
/// </summary>
public sealed class HOPreviewWindowStarter(LocationModel? location, SectorModel? sector, PlayerInfoModel? player)
    : WindowStarter<HOPreviewWindowController>("HO", "PreviewWindow")
{
    public HOPreviewWindowStarter() : this(null, null, null) { }

    public LocationModel? LocationModel { get; set; } = location;
    public SectorModel? SectorModel { get; set; } = sector;
    public PlayerInfoModel? PlayerInfoModel { get; set; } = player;

    protected override void SetUp(HOPreviewWindowController window)
    {
        (window.LocationModel, window.LocationData, window.SectorModel, window.PlayerInfoModel) =
            (LocationModel, LocationModel?.LocationData, SectorModel, PlayerInfoModel);
    }
}

/// <summary>What a player sees of a place before going in: what waits there, how it is played, and what it costs.</summary>
public sealed class HOPreviewWindowController : MasteryViewController, IItemInfoBuy, IItemInfoFind, IItemInfoToCollection
{
    private const int MixedItems = 4, BesideSigns = 12, PageLeft = 38;
    private const float UnlockSeconds = 0.3f;
    private const string SlotMark = "100";

    public UILabel? Title, modeTitle, Descrition, Points, SkillLevel, Coins, coinsBonus, XP, xpBonus, energyCost, energyBonus;
    public StarsWidget? Stars;
    public ProgressBar? PointsProgressBar;

    /// <summary>Explains the level of mastery.</summary>
    public HOPreviewSkillLevelDescription? Question;
    public ItemsList? ItemsListLink;
    public Grid? ModeGrid;
    public HOPreviewWindowModeButton? TemplateMode;
    public UnlockLocationWindowViewController? unlockLocationWindow;
    public UIWidget? previewWindow;
    public Button? enterButton;
    public ItemOfferWindowController? itemOfferPanel;
    public HOTopListChooser? topListChooser;

    /// <summary>Signs of a place that belongs to a season's game.</summary>
    public UIWidget? owl;
    public UISprite? roadCampaign;

    [NotAuthored] public LocationModel? LocationModel;
    [NotAuthored] public LocationData? LocationData;
    [NotAuthored] public SectorModel? SectorModel;
    [NotAuthored] public PlayerInfoModel? PlayerInfoModel;

    public event Action? OnLaunchScene;

    /// <summary>
    /// The copies of TemplateMode now in the grid. ShowModes makes them and destroys them before it
    /// makes new ones.
    /// </summary>
    private readonly List<SceneObject> modes = [];
    /// <summary>
    /// The price as last shown. Modifiers_OnCoefficientsChanged keeps it up to date, and StartScene
    /// checks and charges this number, so the player pays what the window says.
    /// </summary>
    private int energyPrice;
    private EnergyPadViewController? energyPad;
    private ResourcesPadViewController? resourcesPad;

    /// <summary>Mounts the location, so that its rewards and its mode are drawn, and shows it.</summary>
    public static HOPreviewWindowController? ShowPreviewWindow(SectorModel? sector, LocationModel location) =>
        ShowPreviewWindow(sector, location, PlayerController.Instance.PlayerInfo);

    public static HOPreviewWindowController? ShowPreviewWindow(SectorModel? sector, LocationModel location, PlayerInfoModel player)
    {
        UniversalController.Instance.MountLocationAndSectorModelByLocationModel(location);
        var window = InstancesManager.WindowsManager.CreateWindow<HOPreviewWindowController>(new HOPreviewWindowStarter(location, sector, player))?.View;
        window?.Show();
        return window;
    }

    public override void Init()
    {
        base.Init();
        // A starter made without arguments may bring no location; then nothing is drawn and no
        // event is subscribed to.
        if (LocationModel is not { } location) return;
        Title!.Text = LocalizationManager.GetLocalizedStringUseID(location.GetFullPath());
        ShowSeason(location);
        ShowPicture(LocationModel!.Name);
        ShowStory(location);
        ShowMastery(location);
        ShowItems(location);
        ShowModes();
        PlayerController.Instance.Modifiers.OnCoefficientsChanged += Modifiers_OnCoefficientsChanged;
        PlayerController.Instance.Modifiers.OnAmuletAdded += OnAmuletAdded;
        // Called once by hand, because the event reports only later changes and price and rewards
        // would stay unwritten until then.
        Modifiers_OnCoefficientsChanged();
        energyPad = InstancesManager.WindowsManager.CreateWindow<EnergyPadViewController>(this, new EnergyPadWindowStarter(true))?.View;
        resourcesPad = InstancesManager.WindowsManager.CreateWindow<ResourcesPadViewController>(this, new ResourcesPadWindowStarter(true))?.View;
        itemOfferPanel?.Init(this);
        // Follows the offer panel's Init, since it is told whether that panel has cells. Without a
        // panel the answer is false.
        topListChooser?.Init(this, location, -1, itemOfferPanel?.Cells.Count > 0);
        if (unlockLocationWindow is null) return;
        unlockLocationWindow.SceneObject.Active = true;
        // A place that asks for nothing keeps its preview, and Show switches the unlock panel off.
        // Otherwise the preview turns transparent here and the panel stands in for it until
        // Unlock.
        if (LocationData!.GetItemsNeeded().Count == 0) return;
        previewWindow!.Alpha = 0;
        (unlockLocationWindow.Model, unlockLocationWindow.Data) = (location, LocationData);
        unlockLocationWindow.Init(this);
    }

    public override void Show()
    {
        base.Show();
        if (!realShow) return;
        if (LocationData?.GetItemsNeeded().Count == 0) unlockLocationWindow?.SceneObject.Active = false;
        energyPad?.Show();
        resourcesPad?.Show();
    }

    public override void OnHidden()
    {
        base.OnHidden();
        if (energyPad.Exists) energyPad.Close();
        if (resourcesPad.Exists) resourcesPad.Close();
    }

    private void ShowSeason(LocationModel location)
    {
        owl?.SceneObject.Active = OwlController.IsOwlMode(location);
        var onRoad = RoadCampaignOrchestra.IsRoadMode(location);
        roadCampaign?.SceneObject.Active = onRoad;
        // Only a place on the road of a running campaign takes that campaign's sign; otherwise the
        // template's picture stays.
        if (onRoad && RoadCampaignOrchestra.Instance.currentCampaign is { RoadSettings: var road }) (roadCampaign!.Atlas, roadCampaign.SpriteName) = (road.PadAtlas, road.PadSpriteName);
    }

    private void ShowMastery(LocationModel location)
    {
        var points = location.HOData.Points;
        ShowPoints(Points, points);
        PointsProgressBar!.Value = StarFilling(points);
        Stars!.ShowStarsForPoints(points);
        ShowSkillLevel(SkillLevel, Question);
    }

    private void ShowRewards(LocationModel location)
    {
        // Without a mounted level the reward labels keep the text they have.
        if (UniversalController.Instance.GetCurrentLocationLevel() is null) return;
        Coins!.Text = location.CoinsReward.ToText();
        XP!.Text = location.XPReward.ToText();
        coinsBonus!.Text = Bonus(GlobalModifiers.HOCoinsReward);
        xpBonus!.Text = Bonus(GlobalModifiers.HOXPReward);
    }

    /// <summary>What an amulet adds or takes: "(+25%)"; nothing without one.</summary>
    public static string Bonus(float coefficient) => coefficient == 1 ? "" : $"({HOScoreProgressPadController.Percent(coefficient)})";

    /// <summary>Lists what can be found here: first what the player was led here for, then what quests need, mixed among the first four.</summary>
    private void ShowItems(LocationModel location)
    {
        // A new list with new entries, so the shuffling and moving below leave the location's own
        // ContainingItems in order.
        var shown = location.LocationData.ContainingItems.ConvertAll(static item => new InventoryModel.Item(item) { Count = 1 });
        Randomizer.RandomizeList(shown);
        OrderByQuests(shown, GameController.Instance.QuestsInProgress);
        // Done after OrderByQuests, whose mixing could otherwise move the sought item away from
        // the front.
        if (shown.Find(static item => item.ItemName == MapController.Instance.SoughtItem) is { } sought)
        {
            shown.Remove(sought);
            shown.Insert(0, sought);
        }
        ItemsListLink!.OnItemsListFullfilled += OnItemsListFullfilled;
        ItemsListLink.Init(location, this, shown, true, false, true);
    }

    /// <summary>
    /// Moves what the quests ask for to the front, in the order of the quests; within a quest, what
    /// its monsters need comes before what is to be found. The list is changed in place.
    /// </summary>
    public static void OrderByQuests(List<InventoryModel.Item> items, IEnumerable<QuestModel.QuestData> quests)
    {
        var moved = 0;
        foreach (var quest in quests)
        {
            var asked = quest.SourceModel?.CompleteConditions ?? [];
            foreach (var condition in asked)
                if (condition is KillMonsterCondition { Monster: { } monster }) monster.ItemsNeeded.ForEach(MoveForward);
            foreach (var condition in asked)
                if (condition is FindItemCondition sought) MoveForward(sought.ItemToFind);
        }
        // With six items of which two were moved, the first four change places among themselves,
        // so the quests' two may land anywhere in them. With none moved, or four and more, the
        // order stays as it is.
        var mixed = Math.Min(MixedItems, items.Count);
        if (moved == 0 || moved >= mixed) return;
        for (var i = 0; i < mixed; i++)
        {
            var other = Randomizer.GetRandValue(0, mixed);
            (items[i], items[other]) = (items[other], items[i]);
        }

        void MoveForward(InventoryModel.Item wanted)
        {
            // The search starts behind the items already moved, so one that is asked for twice
            // isn't taken from the front again. With A, B, C, D and moved at 1, wanting C gives A,
            // C, B, D and moved becomes 2.
            var place = items.FindIndex(moved, item => item.ItemName == wanted.ItemName);
            if (place < 0) return;
            var item = items[place];
            items.RemoveAt(place);
            items.Insert(moved++, item);
        }
    }

    /// <summary>Marks what this round will certainly bring.</summary>
    public void OnItemsListFullfilled(ItemsList list)
    {
        var slots = LocationData!.GetRewardSlotItems();
        foreach (var cell in list.Items)
            if (cell.debugInfo is { } mark)
            {
                // A slot's item name is compared with the full path of the cell's model, not with
                // its short name.
                mark.SceneObject.Active = slots.Exists(slot => slot.ItemName == cell.Model!.GetFullPath());
                mark.Text = SlotMark;
            }
    }

    private void ShowModes()
    {
        // Renew runs this again, and without the clearing the old signs would stay beside the new
        // ones.
        foreach (var mode in modes) mode.DestroyNow();
        modes.Clear();
        TemplateMode!.SceneObject.Active = false;
        var description = LocationModel!.GameType == GameType.MiniGame ? ""
            : LocalizationManager.Fill("ID_Text_PreviewWindow_Description", HOController.CountByStars());
        var (names, first) = (UniversalController.Instance.GetCurrentModesIcons(), true);
        foreach (var name in names)
        {
            var icon = SceneObject.Copy(TemplateMode.SceneObject, ModeGrid!.SceneObject);
            icon.Active = true;
            icon.Get<HOPreviewWindowModeButton>()!.Init(name);
            modes.Add(icon);
            var text = LocalizationManager.TryGetLocalizedString(TipQuestion.Prefix + name, out var exists, false);
            // The opening "Find 12" with the texts "by shape" and "in the dark" gives "Find 12 by
            // shape, in the dark". A mini game has no opening, so its first text stands without a
            // blank before it.
            if (exists) description += (description.Length == 0 ? "" : first ? " " : ", ") + text;
            first = false;
        }
        Descrition!.Text = description;
        ArrangeModes(names.Count > 1);
        // Without a sign there is no mode to name the title after and no modes[^1] to anchor it
        // to.
        if (names.Count == 0) return;
        // A mode without a name of its own leaves the place's title here.
        modeTitle!.Text = LocalizationManager.TryGetLocalizedString(HOPreviewWindowModeButton.TitleOf(names[0]), out var named, false) is var title && named ? title : Title!.Text;
        modeTitle.Left = new AnchorEdge(modes[^1].Transform, 1, BesideSigns);
    }

    /// <summary>Places the signs of the round's mode: one beside its words, several above them and smaller.</summary>
    private void ArrangeModes(bool several)
    {
        // Half a sign is added to PageLeft for the grid's position: 38 + 44 / 2 = 60 for several
        // signs, 38 + 66 / 2 = 71 for one. The cells are then 48 or 70 wide.
        var (size, gap, y, words) = several ? (44, 4, 208, 183) : (66, 4, 190, 191);
        foreach (var mode in modes) mode.Get<UISprite>()!.Width = mode.Get<UISprite>()!.Height = size;
        ModeGrid!.CellWidth = size + gap;
        ModeGrid.Transform.LocalPosition = new Vector3(PageLeft + size / 2f, y, 0);
        ModeGrid.Reposition();
        Descrition!.Transform.LocalPosition = Descrition.Transform.LocalPosition with { Y = words };
        // Several signs leave the words to start from the middle of the window; beside a single
        // sign they line up with the title.
        Descrition.Left = several ? new AnchorEdge(previewWindow!.Transform, 0.5f, PageLeft) : new AnchorEdge(modeTitle!.Transform, 0, 0);
    }

    private void Modifiers_OnCoefficientsChanged()
    {
        energyPrice = GetEnergyCost();
        energyCost!.Text = $"- {energyPrice.ToString(CultureInfo.InvariantCulture)}";
        energyBonus!.Text = Bonus(GlobalModifiers.EnergyPrice);
        ShowRewards(LocationModel!);
    }

    public int GetEnergyCost() => UniversalController.GetLocationEnergyCost(LocationModel!);

    /// <summary>Shows the place anew, since the player has used something that may change the next round. The things that can be found keep their order.</summary>
    public void Renew()
    {
        // Comes first, because ShowModes reads the icons of the mounted location.
        UniversalController.Instance.MountLocationAndSectorModelByLocationModel(LocationModel!);
        ShowPicture(LocationModel!.Name);
        ShowModes();
        OnItemsListFullfilled(ItemsListLink!);
        itemOfferPanel?.Renew();
        // The panel is still up but nothing is needed any more, so what was used has met the last
        // demand.
        if (unlockLocationWindow is { SceneObject.Active: true } && LocationData!.GetItemsNeeded().Count == 0) unlockLocationWindow.SpringOpen();
    }

    /// <summary>Here, or in the shop over this window.</summary>
    private void OnAmuletAdded(PlayerInfoModifiers.Modifier used) => Renew();

    public void StartScene()
    {
        // Other places go straight on; one on the road needs the consent of TryToEnterLevel.
        if (RoadCampaignOrchestra.IsRoadMode(LocationModel) && !RoadCampaignOrchestra.TryToEnterLevel(this)) return;
        enterButton!.Enabled = true;
        // Energy equal to the price is enough: 10 for a price of 10 passes and leaves 0.
        if (PlayerInfoModel!.Energy < energyPrice)
        {
            InstancesManager.WindowsManager.CreateWindow(this, new LowPowerStarter())?.View?.Show();
            return;
        }
        if (UniversalController.Instance.CurrentLocationModel is null) UniversalController.Instance.MountLocationAndSectorModelByLocationModel(LocationModel!);
        // Stays off while the pad shows the spending, so that a second click can't start and
        // charge the round twice. Enter turns it on again if the launch fails.
        enterButton.Enabled = false;
        LocationLoader.LoadAhead(this, LocationModel!.StageName);
        // Kept apart from energyPrice, which a changed modifier may rewrite before Enter runs. The
        // sum shown, charged and given back is thus the same.
        var price = energyPrice;
        if (energyPad.Exists) energyPad.ShowHOEnergyConsuming(price, () => Enter(price));
        else Enter(price);
    }

    /// <summary>Begins the round, unless the player has closed the window meanwhile.</summary>
    private void Enter(int price)
    {
        if (!this.Exists || !IsVisible) return;
        // Charged before the launch and given back in full if that fails: 30 with a price of 10
        // falls to 20 and returns to 30.
        PlayerInfoModel!.Energy -= price;
        if (!UniversalController.Instance.LaunchScene(false))
        {
            Log.Error($"{LocationModel!.Name} could not be opened.");
            PlayerInfoModel.Energy += price;
            // The counterpart of TryToEnterLevel in StartScene.
            RoadCampaignOrchestra.GiveHeartBack(LocationModel);
            enterButton!.Enabled = true;
            MessageBox.ShowMessageBox(this, "ID_Text_PreviewWindow_NotOpened");
            return;
        }
        // Raised only after a successful launch, and before Close, so listeners still find the
        // window open.
        OnLaunchScene?.Invoke();
        Close();
    }

    /// <summary>Shows the preview in place of the panel that asked for items, since the place is unlocked now.</summary>
    public void Unlock()
    {
        var panel = unlockLocationWindow!.UIWidget;
        itemOfferPanel?.Renew();
        previewWindow!.SceneObject.Active = true;
        // The two alphas add up to 1 throughout, and the panel is switched off only once it has
        // faded out completely.
        Tweens.Value(SceneObject, 0f, 1f, UnlockSeconds, share =>
        {
            previewWindow.Alpha = share;
            panel?.Alpha = 1 - share;
        }).OnDone(() => unlockLocationWindow.SceneObject.Active = false);
    }

    public void BuyItem(ItemModel item) => unlockLocationWindow?.BuyItem(item);
    public void FindItemInCollection(ItemModel item) { }
    public void FindItem(ItemModel item) => Close();

    protected override void WhenDestroyed()
    {
        // The player's controller may be gone before the window is, so its existence is checked
        // before Instance is used. If it lives on, it would keep calling a destroyed window
        // without these two lines. Where Init stopped early, removing a handler that was never
        // added does nothing.
        if (PlayerController.IsExists)
        {
            PlayerController.Instance.Modifiers.OnCoefficientsChanged -= Modifiers_OnCoefficientsChanged;
            PlayerController.Instance.Modifiers.OnAmuletAdded -= OnAmuletAdded;
        }
        base.WhenDestroyed();
    }
}
