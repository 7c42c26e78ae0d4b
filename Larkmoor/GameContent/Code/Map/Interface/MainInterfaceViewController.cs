/*
 * Runs the town's main screen: level and experience, name, avatar, coupons, the quest and timer
 * lists, the collection pads and the buttons that open other windows. The starter hands over the
 * player's model, and Init subscribes to its events and calls the same handlers once to fill the
 * screen. Init also creates the resource and energy pads, which Show then reveals, while InitLists
 * fills the lists in a separate, later call. Collection pads are made on demand and removed after
 * they have faded. WhenDestroyed undoes the subscriptions and clears the static Instance.
 */
using System.Globalization;
using Larkmoor.Guilds;
using Larkmoor.Avatars;
using Larkmoor.Economy;
using Larkmoor.Models;
using Larkmoor.Quests;
using Larkmoor.Options;

namespace Larkmoor.Map;

public sealed class MainInterfaceWindowStarter() : WindowStarter<MainInterfaceViewController>("MainInterface", "MainInterfaceWindow")
{
    /// <summary>
    /// Init subscribes and fills the screen only if the model is already there, so it has to be set
    /// before Init runs.
    /// </summary>
    protected override void SetUp(MainInterfaceViewController view) => view.model = PlayerController.Instance.PlayerInfo;
}

/// <summary>What the player has and can do, around the edges of the town. Rewards fly to it.</summary>
public sealed class MainInterfaceViewController : LMViewController, IItemInfoBuy, IItemInfoFind
{
    private const float SlideSeconds = 0.5f, PopupFadeSeconds = 5;

    // Where rewards land.
    public UIWidget? levelDropTarget, avatarTexture, inventoryDestination;
    public UISprite? couponIcon;

    public UILabel? levelLabel, playerName, couponsCount, levelPopupLabel;
    public UIWidget? avatarPad;

    /// <summary>Seen only while the player has coupons.</summary>
    public UIWidget? couponsPad;

    /// <summary>Something that is worn has lost its power.</summary>
    public SceneObject? needRechargeAlert, playButton, optionsButton;
    public ProgressBar? experienceProgress;

    /// <summary>The ring around the level, for what the bar shows.</summary>
    public UISprite? experienceRing;
    public UISkeletonWidget? inventoryButton;
    public InventoryButtonNewItemNotificator? inventoryButtonNewItemNotificator;
    public ScrollView? collectionScroll;
    public Grid? collectionGrid;
    public UIWidget? collectionTemplate;
    public QuestsList? questsList;
    public TimerItemsList? timersItemsList;
    public LevelLock? friendsButton, leadeboardButton, dailyQuestsButton, guildsButton;
    public UIWidget? leftButtons, rightButtons;
    public InventoryWindowLauncher? couponsItemInfoLauncher;
    public UIPanel? levelPopupPanel;

    /// <summary>
    /// Set by the starter. While it is null, Init skips the subscriptions and the first filling,
    /// but still sets up the buttons and pads.
    /// </summary>
    [NotAuthored] public PlayerInfoModel? model;

    /// <summary>
    /// The pads now in the grid, each object named after its collection. AddCollectionForItem finds
    /// known ones by that name.
    /// </summary>
    private readonly List<SceneObject> collectionObjects = [];
    /// <summary>
    /// The first is the id of the popup's running fade, -1 when there is none. The second is the
    /// scroll's depth as Show found it, put back when a collection pad has gone.
    /// </summary>
    private int hidePopupTween = -1, collectionsScrollDepth;
    /// <summary>
    /// True while the avatar slides in, so that a second slide does not start on top of the first.
    /// </summary>
    private bool isShowing;
    /// <summary>
    /// The scales before any fitting. FitButtons multiplies these and not the current ones, or each
    /// resize would shrink the buttons further.
    /// </summary>
    private (Vector3 Left, Vector3 Right)? authoredScales;

    public ResourcesPadViewController? resourcesPad { get; private set; }
    public EnergyPadViewController? energyPad { get; private set; }
    public IReadOnlyList<SceneObject> CollectionObjects => collectionObjects;

    /// <summary>None outside the town.</summary>
    public static MainInterfaceViewController? Instance { get; private set; }

    private static PlayerSettingsModel Levels => CurrentGameState.Instance.GetModel<PlayerSettingsModel>(PlayerSettingsModel.Path)!;

    public override void Init()
    {
        base.Init();
        collectionTemplate?.SceneObject.Active = false;
        foreach (var scroll in (ReadOnlySpan<ScrollView?>)[collectionScroll, timersItemsList?.scroll]) scroll?.Get<BoxCollider>()?.Enabled = false;  // behind them lies the town
        var settings = GameController.Instance.GameSettings!;
        // Each lock hides its button until the player's level reaches the given one, and listens
        // for level changes by itself.
        friendsButton?.Init(settings.FacebookButtonMinLevel);
        leadeboardButton?.Init(settings.LeaderboardButtonMinLevel);
        dailyQuestsButton?.Init(settings.DailyQuestsButtonMinLevel);
        guildsButton?.Init(settings.GuildsButtonMinLevel);
        if (model is not null)
        {
            model.OnExperienceChanged += ShowLevel;
            model.OnLevelChanged += ShowLevel;
            model.OnPlayerNameChanged += ShowName;
            model.OnCouponsChanged += ShowCoupons;
            PlayerController.Instance.Modifiers.OnCoefficientsChanged += OnModifiersChanged;
            // The events only tell of changes, so the present state is shown by calling the
            // handlers once.
            ShowLevel();
            ShowCoupons();
            OnModifiersChanged();
            ShowName();
            // Without a chosen avatar, or with one that is due for an update, the pad waits out of
            // sight until ShowAvatar is called.
            if (!PlayerController.Instance.IsAvatarWasChosen() || PlayerController.Instance.IsAvatarsShouldBeUpdated()) HideAvatar();
            else ShowAvatar();
        }
        // This view is passed as the one to ask for buying and finding, which is why it has the
        // empty BuyItem and FindItem.
        if (CurrentGameState.Instance.GetModel<ItemModel>(PlayerController.CouponsResource) is { } coupons) couponsItemInfoLauncher?.Init(coupons, this, null, 0, false);
        Instance = this;
        FitButtons();
        // A static event: it would keep this view alive and call it after its end, so
        // WhenDestroyed has to unsubscribe.
        Screen.Resized += FitButtons;
        // Both pads are only created here; Show makes them visible. Each stays null if the window
        // could not be made.
        resourcesPad = InstancesManager.WindowsManager.CreateWindow<ResourcesPadViewController>(new ResourcesPadWindowStarter(true))?.View;
        energyPad = InstancesManager.WindowsManager.CreateWindow<EnergyPadViewController>(new EnergyPadWindowStarter(true))?.View;
    }

    /// <summary>Shrinks both groups of buttons until they stand side by side.</summary>
    private void FitButtons()
    {
        if (leftButtons is null || rightButtons is null) return;
        authoredScales ??= (leftButtons.Transform.LocalScale, rightButtons.Transform.LocalScale);
        // The screen's width in interface units, divided by what both groups need, and never above
        // 1, so buttons are not enlarged. With an active height of 768 on a 1024 by 768 screen
        // there are 1024 units; groups of 600 and 680 need 1280, which gives a share of 0.8.
        var share = Math.Min((float)(UIRoot?.ActiveHeight ?? 768) * Screen.Width / Screen.Height / (leftButtons.Width + rightButtons.Width), 1);
        (leftButtons.Transform.LocalScale, rightButtons.Transform.LocalScale) = (authoredScales.Value.Left * share, authoredScales.Value.Right * share);
    }

    public override void Show()
    {
        base.Show();
        // When realShow is false the pads are not shown and the depth is not read.
        if (!realShow) return;
        resourcesPad?.Show();
        energyPad?.Show();
        // Remembered before AddCollectionForItem lifts the scroll, so that OnCollectionPadHidden
        // can put it back.
        collectionsScrollDepth = collectionScroll?.Panel.Depth ?? 0;
    }

    /// <summary>Does nothing: this window stays as long as the town.</summary>
    public override void CloseSingle() { }

    public override void OnBackButton()
    {
        // An open sector menu takes the back button first. Only with none open does the game ask
        // about quitting.
        if (MapSector.OpenMenu is { } menu) menu.Close();
        else QuitGameWindowStarter.CreateWindow();
    }

    public void BuyItem(ItemModel item) { }
    public void FindItem(ItemModel item) { }

    /// <summary>Fills the lists at the edges, once the windows that greet the player have gone.</summary>
    public void InitLists()
    {
        // Both lists are initialised before either is shown, since showing relies on what their
        // Init has set up.
        questsList?.Init();
        timersItemsList?.Init();
        questsList?.Show();
        timersItemsList?.Show();
    }

    public void ShowQuestWindows()
    {
        questsList?.ShowQuestWindows();
        timersItemsList?.ShowQuestWindows();
    }

    /// <summary>False when the quest is in no list.</summary>
    public static bool ShowQuestWindow(string nameOfQuest, bool immediate) =>
        Instance is { } shown && (shown.questsList?.ShowQuestWindow(nameOfQuest, immediate) is true || shown.timersItemsList?.questsList?.ShowQuestWindow(nameOfQuest, immediate) is true);

    /// <summary>What was earned in this level, and what the whole level takes. The last level is always full.</summary>
    private (int Earned, int Whole) Experience
    {
        get
        {
            // Both thresholds are totals over all levels. If level 5 starts at 1000 and level 6 at
            // 1500, then 1200 experience gives 200 earned of 500.
            var (from, to) = (Levels.GetXPForLevel(model!.Level), Levels.GetXPForLevel(model.Level + 1));
            return (model.Experience - from, to - from);
        }
    }

    private void ShowLevel()
    {
        var (earned, whole) = Experience;
        // The cast avoids whole-number division, which would give 0 for 200 of 500 instead of 0.4.
        // A whole of zero or less counts as full, which also avoids dividing by zero, and the
        // clamp keeps the bar within its ends.
        var share = whole > 0 ? Math.Clamp((float)earned / whole, 0, 1) : 1;
        if (experienceProgress is not null) experienceProgress.Value = share;
        if (experienceRing is not null) experienceRing.FillAmount = share;
        levelLabel!.Text = model!.Level.ToString(CultureInfo.InvariantCulture);
    }

    private void ShowCoupons()
    {
        // The pad is made transparent and not switched off, so its collider has to be turned off
        // separately.
        var isSeen = model!.Coupons > 0;
        couponsCount?.Text = model.Coupons.ToText();
        couponsPad?.Alpha = isSeen ? 1 : 0;
        couponsItemInfoLauncher?.Get<Collider>()?.Enabled = isSeen;  // else a click is meant for the town behind it
    }

    /// <summary>Shows the player's name. It was typed by the player, so it is not read as markup.</summary>
    private void ShowName()
    {
        if (playerName is null) return;
        playerName.Markup = false;
        playerName.Text = model!.PlayerName;
        // Comes after the new text, so the anchors are worked out for the name now shown.
        playerName.SceneObject.ResetAndUpdateAnchors();
    }

    private void OnModifiersChanged()
    {
        if (needRechargeAlert is null) return;
        // Off first, then on again as soon as one worn item has an effect but no charge. Paths
        // that give no clothing model are passed over.
        needRechargeAlert.Active = false;
        foreach (var path in model!.GetDressedList(model.Avatar))
            if (CurrentGameState.Instance.GetModel<ClothingItemModel>(path) is { HasEffect: true, Charged: false }) needRechargeAlert.Active = true;
    }

    /// <summary>
    /// Shows the popup with the level's figures. A fade still running from the last press is
    /// cancelled first, or its end callback would switch the panel off while it is being held open.
    /// </summary>
    public void OnProgressBarStartClick()
    {
        Tweens.Cancel(hidePopupTween);
        hidePopupTween = -1;
        levelPopupPanel!.SceneObject.Active = true;
        // A cancelled fade may have left the panel half transparent.
        levelPopupPanel.Alpha = 1;
        var (earned, whole) = Experience;
        // Earned, whole, missing and the next level, in that order: 200 of 500 at level 5 gives
        // 200, 500, 300 and 6. What is missing never goes below 0.
        levelPopupLabel!.Text = LocalizationManager.Fill("ID_Text_MainInterface_LevelPopup", earned, whole, Math.Max(whole - earned, 0), model!.Level + 1);
    }

    /// <summary>
    /// Starts the slow fade and keeps its id, so that a new press can cancel it. The panel is
    /// switched off only when the fade has run to its end.
    /// </summary>
    public void OnProgressBarEndClick() => hidePopupTween = Tweens.Alpha(levelPopupPanel!, 0, PopupFadeSeconds).OnDone(() =>
    {
        hidePopupTween = -1;
        levelPopupPanel!.SceneObject.Active = false;
    }).Id;

    private void HideAvatar()
    {
        if (avatarPad is null) return;
        avatarPad.Alpha = 0;
        // One pad's width to the left of its resting place, which is zero; ShowAvatar slides it
        // back there.
        avatarPad.Transform.LocalPosition = new Vector3(-avatarPad.Width, 0, 0);
    }

    /// <summary>
    /// Waits one frame before showing, so the avatar is drawn after the change has gone through the
    /// current frame.
    /// </summary>
    public void OnModelAvatarChanged() => Tweens.AfterFrames(SceneObject, 1, ShowAvatar);

    public void ShowAvatar()
    {
        // Calls made during the slide return here; the flag is cleared when the movement is done.
        if (isShowing || avatarPad is null) return;
        isShowing = true;
        Tweens.MoveLocal(avatarPad.SceneObject, Vector3.Zero, SlideSeconds).Ease(Easing.InQuart).OnDone(() => isShowing = false);
        Tweens.Alpha(avatarPad, 1, SlideSeconds);
        (avatarTexture as PlayerFace)?.Refresh();
    }

    /// <summary>
    /// Does nothing when the manager gives back no window or no view.
    /// </summary>
    private static void Open(IWindowStarter starter) => InstancesManager.WindowsManager.CreateWindow(starter)?.View?.Show();

    public void OnOptionsClick() => Open(new OptionsWindowStarter());
    public void OnGuildMessagesClick() => Open(new MessagesWindowStarter(GuildsController.Instance.GetMessages()));
    public void OnAvatarClick() => GameController.GoToStage(GameController.GameStageType.AvatarCustomizator, "");

    public void OnShopClick()
    {
        Open(new ShopWindowStarter());
        // Opening the shop also counts as having seen the new items, so the notice goes.
        inventoryButtonNewItemNotificator?.Hide();
    }

    public void ShowNamePlayerWindow() => Open(new PlayerNameWindowStarter());
    public void OnFriendsButtonClick() => friendsButton?.GetBelow<FriendsButton>()?.ShowWindow();
    public void OnGuildsButtonClick() => GuildStarter.ShowWindow();

    public void OnDailyQuestsButtonClick()
    {
        // The button's level lock switches it off below its level. Then there are no daily tasks
        // to open, and the player is led to a random location instead.
        if (dailyQuestsButton is { SceneObject.ActiveInScene: true }) DailyQuestsButton.OpenDiary();
        else MapController.Instance.ShowRandomLocation();
    }

    /// <summary>Opens the first quest's window, or today's tasks when there is no quest.</summary>
    public void OnPlayButtonClick()
    {
        // Only the first quest in the list counts. The result of ShowQuestWindow is ignored, so
        // the tasks are not tried as a second choice.
        if (questsList?.QuestAliases.FirstOrDefault() is { } quest) ShowQuestWindow(quest.QuestName, true);
        else OnDailyQuestsButtonClick();
    }

    /// <summary>The pad of the collection that an item belongs to, opened if need be.</summary>
    public CollectionPad? AddCollectionForItem(string itemName)
    {
        if (PlayerController.FindCollectionContainingItem(itemName) is not { } collection) return null;
        // A pad that is still in the list is used again, so a collection does not get two.
        // Destroyed objects are passed over.
        if (collectionObjects.Find(o => o.Exists && o.Name == collection.Name) is { } known) return known.Get<CollectionPad>();
        var made = SceneObject.Copy(collectionTemplate!.SceneObject, collectionGrid!.SceneObject);
        // The copy comes from a template that Init switched off, so it has to be switched on.
        made.Active = true;
        (made.Transform.LocalScale, made.Transform.LocalPosition, made.Name) = (Vector3.One, Vector3.Zero, collection.Name);
        var pad = made.Get<CollectionPad>()!;
        pad.Init(collection);
        collectionGrid.Reposition();
        collectionObjects.Add(made);
        // Lifts the collections just above the energy pad, so they are not covered while one is on
        // show.
        if (energyPad.Exists && collectionScroll is not null) collectionScroll.Panel.Depth = energyPad.Depth + 1;
        return pad;
    }

    public void RemoveCollection(SceneObject collObj, float time)
    {
        // Objects without a visible pad are left alone. For the others the removal itself waits
        // for OnPadHidden, after the fade.
        if (collObj.Get<CollectionPad>() is not { IsVisible: true } pad) return;
        pad.OnPadHidden += OnCollectionPadHidden;
        pad.Hide(time);
    }

    private void OnCollectionPadHidden(SceneObject collObj)
    {
        // Leaves the list first, so the same collection gets a new pad from now on and not the one
        // that is going.
        collectionObjects.Remove(collObj);
        collObj.DestroyLater();
        // DestroyLater does not take the object away at once, so it is switched off before the
        // grid is laid out again.
        collObj.Active = false;
        collectionGrid!.Reposition();
        collectionScroll?.Panel.Depth = collectionsScrollDepth;
    }

    /// <summary>Has the bag open for what flies in.</summary>
    public void OnDropStartFlying()
    {
        if (inventoryButton?.AnimationState is not { } state) return;
        // Track 0 plays "open" once and then repeats "pick" until OnDropArrived sets another
        // animation.
        state.SetAnimation(0, "open", false);
        state.AddAnimation(0, "pick", true);
    }

    public void OnDropArrived()
    {
        if (inventoryButton?.AnimationState is not { } state) return;
        // Setting replaces the repeating "pick" at once; "idle" is queued to follow when the bag
        // has closed.
        state.SetAnimation(0, "close", false);
        state.AddAnimation(0, "idle", false);
    }

    protected override void WhenDestroyed()
    {
        Screen.Resized -= FitButtons;
        if (model is not null)
        {
            model.OnExperienceChanged -= ShowLevel;
            model.OnLevelChanged -= ShowLevel;
            model.OnPlayerNameChanged -= ShowName;
            model.OnCouponsChanged -= ShowCoupons;
        }
        // The controller may be gone first when the game shuts down, so it is asked for only if it
        // still exists.
        if (PlayerController.IsExists) PlayerController.Instance.Modifiers.OnCoefficientsChanged -= OnModifiersChanged;
        collectionObjects.Clear();
        // Cleared only if it is still this view, so that a newer one which has already taken the
        // place is kept.
        if (Instance == this) Instance = null;
        base.WhenDestroyed();
    }
}
