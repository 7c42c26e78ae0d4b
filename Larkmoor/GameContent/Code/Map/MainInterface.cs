/*
 * Draws the interface over the town: level and coupons, coins and crystals, energy with its
 * countdown, quests, amulets and collections. ResourcesPad, EnergyPad, QuestsList and AmuletsList
 * read the current state when they start, redraw from change events and unsubscribe when
 * destroyed. Quests, amulets and collections are copies of an inactive template placed in a Grid,
 * so each copy has to be switched on. MainInterfaceViewController publishes itself as instance
 * between Init and DeInit, and makes collection pads on demand. Such a pad ends itself: Hide fades
 * it out, then destroys it, and its listeners are told from WhenDestroyed.
 */
using System.Globalization;

namespace Larkmoor;

public sealed class MainInterfaceWindowStarter : IWindowStarter
{
    public string GetGroup() => "Main";
    public string GetName() => "MainInterface";
    /// <summary>
    /// Nothing is handed over here, because the controller and the pads fetch their models from
    /// PlayerController and GameController themselves.
    /// </summary>
    public void SetupModels(ViewController view) { }
}

/// <summary>What the player has, around the edges of the town. Rewards fly to it.</summary>
public sealed class MainInterfaceViewController : LMViewController
{
    public UIWidget? levelDropTarget, avatarTexture, inventoryDestination, couponIcon;
    public QuestsList? questsList;
    public TimersItemsList? timersItemsList;
    public ResourcesPad? resourcesPad;
    public EnergyPad? energyPad;
    public UILabel? level, coupons;
    public Grid? collections;
    public SceneObject? collectionPad;

    /// <summary>None outside the town.</summary>
    public static MainInterfaceViewController? instance { get; private set; }

    private static PlayerInfoModel Player => PlayerController.Instance.PlayerInfo;

    public override void Init()
    {
        base.Init();
        instance = this;
        // Only a template for AddCollectionForItem, so it must not be seen itself.
        collectionPad!.Active = false;
        Player.OnExperienceChanged += ShowValues;
        Player.OnCouponsChanged += ShowValues;
        ShowValues();
    }

    public override void DeInit(bool fromDestroy)
    {
        // Another controller may have taken the place in its own Init already; clearing without
        // this test would wipe out that one.
        if (instance == this) instance = null;
        // Player goes through PlayerController.Instance, so it is only used while that controller
        // still exists.
        if (PlayerController.IsExists)
        {
            Player.OnExperienceChanged -= ShowValues;
            Player.OnCouponsChanged -= ShowValues;
        }
        base.DeInit(fromDestroy);
    }

    public override void OnBackButton() => QuitGameWindowStarter.CreateWindow();

    /// <summary>
    /// Both events end here, and both labels are written each time, whichever value has changed.
    /// </summary>
    private void ShowValues() => (level!.Text, coupons!.Text) = (Player.Level.ToString(CultureInfo.InvariantCulture), Player.Coupons.ToString(CultureInfo.InvariantCulture));

    /// <summary>The pad of the collection that an item belongs to, opened if need be.</summary>
    public CollectionPad? AddCollectionForItem(string itemName)
    {
        if (PlayerController.FindCollectionContainingItem(itemName) is not { } collection) return null;
        // An open pad of the same collection is used again. One that is closing is passed over,
        // since its fade ends in destruction and cannot be called off; the item then gets a fresh
        // pad beside it.
        foreach (var child in collections!.ChildList)
            if (child.SceneObject.Get<CollectionPad>() is { IsClosing: false } known && known.Collection == collection)
            {
                known.Show(itemName);
                return known;
            }
        var item = SceneObject.Copy(collectionPad!, collections.SceneObject);
        item.Active = true;
        var pad = item.Get<CollectionPad>()!;
        // Init must come before Show: it creates the pictures that Show then dims or lights.
        pad.Init(collection);
        pad.Show(itemName);
        collections.Reposition();
        return pad;
    }

    /// <summary>
    /// An object without a CollectionPad is ignored, and so is a second call for a pad that is
    /// closing already.
    /// </summary>
    public void RemoveCollection(SceneObject padObject, float time) => padObject.Get<CollectionPad>()?.Hide(time);

    // The bag opens and closes its mouth.
    public void OnDropStartFlying() => Stretch(1.12f);
    public void OnDropArrived() => Stretch(1);

    /// <summary>
    /// Sizes are absolute, not factors on the present scale, so several drops in flight leave the
    /// bag at 1.12 and do not add up. Depth stays at 1.
    /// </summary>
    private void Stretch(float size)
    {
        if (inventoryDestination.Exists) Tweens.Scale(inventoryDestination.SceneObject, new Vector3(size, size, 1), 0.2f).Ease(Easing.OutBack);
    }
}

public sealed class ResourcesPad : MonoBehaviourEx
{
    public UIWidget? coinsIcon, crystalsIcon;
    public UILabel? coins, crystals;

    /// <summary>
    /// Kept from the start so that WhenDestroyed unsubscribes from the very object that was
    /// subscribed to, without asking PlayerController again. Null means the pad never started and
    /// has nothing to undo.
    /// </summary>
    private PlayerInfoModel? player;

    protected override void WhenStarted()
    {
        player = PlayerController.Instance.PlayerInfo;
        player.OnCoinsChanged += ShowValues;
        player.OnCrystalsChanged += ShowValues;
        ShowValues();
    }

    protected override void WhenDestroyed()
    {
        if (player is null) return;
        player.OnCoinsChanged -= ShowValues;
        player.OnCrystalsChanged -= ShowValues;
    }

    /// <summary>
    /// N0 groups thousands and drops decimals, and the invariant culture fixes the comma: 12500 is
    /// shown as "12,500" on every device.
    /// </summary>
    private void ShowValues() => (coins!.Text, crystals!.Text) =
        (player!.Coins.ToString("N0", CultureInfo.InvariantCulture), player.Crystals.ToString("N0", CultureInfo.InvariantCulture));
}

/// <summary>Energy, and the time until the next point.</summary>
public sealed class EnergyPad : MonoBehaviourEx
{
    public UIWidget? energyIcon;
    public UILabel? energy, countdown;

    private PlayerController? controller;

    protected override void WhenStarted()
    {
        controller = PlayerController.Instance;
        controller.PlayerInfo.OnEnergyChanged += ShowEnergy;
        // The label also shows the maximum from GetCurrentMaxEnergy, so it is redrawn on changes
        // of level and of modifiers too, not just when energy itself changes.
        controller.PlayerInfo.OnLevelChanged += ShowEnergy;
        controller.Modifiers.OnCoefficientsChanged += ShowEnergy;
        controller.OnEnergyTimerTick += ShowCountdown;
        controller.OnEnergyTimerFinished += HideCountdown;
        ShowEnergy();
        // A timer may be running already; its time is shown at once instead of leaving the label
        // as it was until the next tick.
        if (controller.EnergyTimer is { } timer) ShowCountdown(timer);
        else HideCountdown();
    }

    protected override void WhenDestroyed()
    {
        if (controller is null) return;
        controller.PlayerInfo.OnEnergyChanged -= ShowEnergy;
        controller.PlayerInfo.OnLevelChanged -= ShowEnergy;
        controller.Modifiers.OnCoefficientsChanged -= ShowEnergy;
        controller.OnEnergyTimerTick -= ShowCountdown;
        controller.OnEnergyTimerFinished -= HideCountdown;
    }

    /// <summary>
    /// Energy 35 with a maximum of 60 gives "35/60".
    /// </summary>
    private void ShowEnergy() => energy!.Text = string.Create(CultureInfo.InvariantCulture, $"{controller!.PlayerInfo.Energy}/{controller.PlayerInfo.GetCurrentMaxEnergy()}");
    private void ShowCountdown(Timer timer) => countdown!.Text = $"+1: {timer.GetRemainingTimeString(false, true)}";
    private void HideCountdown() => countdown!.Text = "";
}

/// <summary>The quests that are shown, as pictures.</summary>
public sealed class QuestsList : MonoBehaviourEx
{
    public SceneObject? template;
    public Grid? grid;

    /// <summary>
    /// In the order of arrival. Holds visible quests only, as Add leaves the others out.
    /// </summary>
    public List<QuestItem> QuestAliases { get; } = [];

    protected override void WhenStarted()
    {
        template!.Active = false;
        GameController.Instance.OnNewQuestInProgress += Add;
        GameController.Instance.OnQuestDismissed += Remove;
        // Quests that began before this list started raise no event for it, so they are fetched
        // here.
        foreach (var quest in GameController.Instance.QuestsInProgress) Add(quest);
    }

    protected override void WhenDestroyed()
    {
        if (!GameController.IsExist) return;
        GameController.Instance.OnNewQuestInProgress -= Add;
        GameController.Instance.OnQuestDismissed -= Remove;
    }

    private void Add(QuestModel.QuestData quest)
    {
        if (!quest.IsVisible) return;
        var item = SceneObject.Copy(template!, grid!.SceneObject);
        item.Active = true;
        var alias = item.Get<QuestItem>()!;
        // The key by which Remove finds this picture again.
        alias.Model = quest.SourceModel;
        QuestAliases.Add(alias);
        grid.Reposition();
    }

    private void Remove(QuestModel.QuestData quest)
    {
        // Nothing is found for a quest that Add passed over as invisible; that is a normal case.
        if (QuestAliases.Find(alias => alias.Model == quest.SourceModel) is not { } gone) return;
        QuestAliases.Remove(gone);
        // The picture's object may be gone before the quest is dismissed. Where it is still there,
        // it goes before Reposition, so that the grid closes the gap.
        if (gone.Exists) gone.SceneObject.DestroyNow();
        grid!.Reposition();
    }
}

public sealed class QuestItem : MonoBehaviourEx
{
    public UIWidget? picture;

    [NotAuthored] public QuestModel? Model;
}

/// <summary>What ends with time: quests and amulets.</summary>
public sealed class TimersItemsList : MonoBehaviourEx
{
    public QuestsList? questsList;
    public AmuletsList? amuletsList;
}

/// <summary>The amulets that work, with their times.</summary>
public sealed class AmuletsList : MonoBehaviourEx
{
    public SceneObject? template;
    public Grid? grid;

    private readonly List<AmuletPadItem> pads = [];
    private PlayerInfoModifiers? modifiers;

    protected override void WhenStarted()
    {
        template!.Active = false;
        modifiers = PlayerController.Instance.Modifiers;
        // Amulets that work already have no icon on its way, so their pads appear directly, unlike
        // those from OnAmuletAdded.
        foreach (var modifier in modifiers.modifiers) Add(modifier).Show();
        modifiers.OnAmuletAdded += OnAmuletAdded;
        modifiers.OnAmuletTimerTick += OnTick;
        modifiers.OnAmuletTimerFinished += OnFinished;
    }

    protected override void WhenDestroyed()
    {
        if (modifiers is null) return;
        modifiers.OnAmuletAdded -= OnAmuletAdded;
        modifiers.OnAmuletTimerTick -= OnTick;
        modifiers.OnAmuletTimerFinished -= OnFinished;
    }

    /// <summary>
    /// Matches by name and returns the first pad. It also finds pads that are still transparent,
    /// which lets a caller aim at one and call Show later.
    /// </summary>
    public AmuletPadItem? GetAmuletPadItem(string amuletName) => pads.Find(pad => pad.AmuletName == amuletName);

    /// <summary>The pad appears when the amulet's icon has arrived, if one can fly.</summary>
    private void OnAmuletAdded(PlayerInfoModifiers.Modifier modifier)
    {
        var pad = Add(modifier);
        // With an initialized DropController the pad stays at alpha 0 but already takes up its
        // place in the grid, until Show is called from elsewhere.
        if (!DropController.Instance.Initialized) pad.Show();
    }

    private AmuletPadItem Add(PlayerInfoModifiers.Modifier modifier)
    {
        var item = SceneObject.Copy(template!, grid!.SceneObject);
        item.Active = true;
        var pad = item.Get<AmuletPadItem>()!;
        pad.Init(modifier);
        pads.Add(pad);
        grid.Reposition();
        return pad;
    }

    private void OnTick(PlayerInfoModifiers.Modifier modifier) => GetAmuletPadItem(modifier.AmuletName)?.ShowTime(modifier);

    private void OnFinished(PlayerInfoModifiers.Modifier modifier)
    {
        if (GetAmuletPadItem(modifier.AmuletName) is not { } pad) return;
        // Out of the list first, so that a later tick cannot find a destroyed pad.
        pads.Remove(pad);
        pad.SceneObject.DestroyNow();
        grid!.Reposition();
    }
}

public sealed class AmuletPadItem : MonoBehaviourEx
{
    public UISprite? amulet;
    public UILabel? time;

    [NotAuthored] public string AmuletName = "";

    public bool isVisible { get; private set; }

    internal void Init(PlayerInfoModifiers.Modifier modifier)
    {
        AmuletName = modifier.AmuletName;
        // Without a model the sprite stays as the template has it.
        if (modifier.Model is { } model) (amulet!.Atlas, amulet.SpriteName) = (model.Atlas, model.SpriteName);
        ShowTime(modifier);
        UIWidget!.Alpha = 0;
    }

    /// <summary>
    /// A modifier without a LifeTimer gets an empty label.
    /// </summary>
    internal void ShowTime(PlayerInfoModifiers.Modifier modifier) => time!.Text = modifier.LifeTimer?.GetRemainingTimeString(true, true) ?? "";

    public void Show()
    {
        // True from the start of the fade, not from its end 0.2 seconds later.
        isVisible = true;
        Tweens.Alpha(UIWidget!, 1, 0.2f);
    }
}

/// <summary>The pieces of a collection, shown while one comes in.</summary>
public sealed class CollectionPad : MonoBehaviourEx
{
    /// <summary>
    /// Missing is the alpha of a piece the player lacks; SlideTime is the length of the fade in
    /// seconds.
    /// </summary>
    private const float Missing = 0.3f, SlideTime = 0.3f;

    public SceneObject? template;
    public Grid? grid;

    /// <summary>
    /// Pictures by item name, filled by Init. The same name is used to ask the inventory in Show.
    /// </summary>
    private readonly Dictionary<string, UISprite> places = [];

    /// <summary>
    /// Raised on destruction, not when Hide begins, so listeners hear it after the fade.
    /// </summary>
    public event Action<SceneObject>? OnPadHidden;

    public CollectionModel? Collection { get; private set; }
    internal bool IsClosing { get; private set; }

    /// <summary>
    /// Meant to be called once for each copy: a second call would add another set of pictures to
    /// the grid.
    /// </summary>
    public void Init(CollectionModel collection)
    {
        Collection = collection;
        template!.Active = false;
        foreach (var piece in collection.RawItemsNeeded)
        {
            var item = SceneObject.Copy(template, grid!.SceneObject);
            item.Active = true;
            var picture = places[piece.ItemName] = item.GetBelow<UISprite>()!;
            if (piece.Model is { } model) (picture.Atlas, picture.SpriteName) = (model.Atlas, model.SpriteName);
        }
        grid!.Reposition();
    }

    public void Show(string itemName)
    {
        // Ownership is read at this moment. With two of five pieces owned, two pictures get alpha
        // 1 and three get 0.3; a piece gained later lights up at the next Show.
        foreach (var (path, picture) in places) picture.Alpha = PlayerController.Instance.Inventory.GetInventoryItem(path) is null ? Missing : 1;
        // A fully visible pad starts again from 0 so that the fade can be seen; one that is still
        // fading in is not thrown back.
        if (UIWidget!.Alpha == 1) UIWidget.Alpha = 0;
        Tweens.Alpha(UIWidget, 1, SlideTime);
    }

    /// <summary>Where an item belongs; none when it is no piece.</summary>
    public UIWidget? GetItemPlace(string itemName) => places.GetValueOrDefault(itemName);

    internal void Hide(float time)
    {
        if (IsClosing) return;
        // Set before the fade starts, so that AddCollectionForItem stops using this pad at once.
        IsClosing = true;
        Tweens.Alpha(UIWidget!, 0, time).OnDone(SceneObject.DestroyNow);
    }

    /// <summary>Whatever ends it: who waits for it must hear.</summary>
    protected override void WhenDestroyed()
    {
        Guard.Each(OnPadHidden, SceneObject);
        OnPadHidden = null;
        base.WhenDestroyed();
    }
}
