using System.Globalization;
using Larkmoor.Avatars;
using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.Events;
using Larkmoor.HiddenObject;
using Larkmoor.Models;
using Larkmoor.Social;

namespace Larkmoor.HiddenObjectUI;

public sealed class HOCompleteWindowStarter(HOCompleteWindowViewController.DataModel data) : WindowStarter<HOCompleteWindowViewController>("HO", "HOCompleteWindow")
{
    public HOCompleteWindowStarter() : this(HOCompleteWindowViewController.DataModel.zero) { }

    protected override void SetUp(HOCompleteWindowViewController view) => view.model = data;
}

/// <summary>
/// A round was won: its points run into the location's mastery, stars fill, and what was earned is shown. All of it belongs to the player before the
/// window opens, but for what a video adds.
/// </summary>
public sealed partial class HOCompleteWindowViewController : MasteryViewController
{
    private const string VideoPlacement = "HODoubleReward";

    /// <summary>The row of rewards fills the page: so many cells have their own size, fewer are larger, more are smaller.</summary>
    private const float FittingRewards = 5.2f, LargestReward = 1.3f, SmallestReward = 0.65f;

    /// <summary>A star is about to fill.</summary>
    public event Action? OnNewStar;

    public UILabel? title, objectsFound, time, points, LocationLabel, SkillLevel, completeButtonLabel;

    /// <summary>The share of the way to the next star.</summary>
    public UILabel? pointsLabel;
    public ProgressBar? pointsProgressBar;
    public StarsWidget? stars;
    public HOPreviewSkillLevelDescription? Question;
    public ItemsList? itemsListLink;

    /// <summary>Where the score stands while it is counted.</summary>
    public Transform? scorePlace;

    /// <summary>Whoever sent the player here says that the thing must still be in there.</summary>
    public UIWidget? asker;
    public UISprite? askerFace;
    public UILabel? askerWords;

    /// <summary>Comes over the picture with a star that is full.</summary>
    public SceneObject? newStar;

    /// <summary>Celebrate a star that is full. They are shown once, unseen, when the window is made: the first star would be felt otherwise.</summary>
    public List<SceneObject> effects = [];

    /// <summary>Twice the coins and the experience for watching a video.</summary>
    public Toggle? doubleRewardToggle;

    /// <summary>Lies over everything while a star with gifts is on its way. A tap on it comes to the point.</summary>
    public SceneObject? inputBlocker;

    /// <summary>Offered to players of some experience.</summary>
    public MakePhotoController? makePhotoController;
    public HOTopListChooser? topListChooser;

    /// <summary>What the round came to.</summary>
    [NotAuthored] public DataModel model = DataModel.zero;

    private bool insideInit, owlMode, roadMode, awaitsVideo;

    private static UniversalController Session => UniversalController.Instance;
    private static PlayerInfoModel Player => PlayerController.Instance.PlayerInfo;
    private bool IsToggleShown => doubleRewardToggle is { SceneObject.Active: true };
    private int Factor => IsToggleShown && doubleRewardToggle!.Value ? 2 : 1;

    /// <summary>The location's points before the round, also when nothing more is known of it.</summary>
    private int OldPoints => model.CopyHOData?.Points ?? Session.GetCurrentSkillPoints() - model.Points;

    protected override void WhenCreated()
    {
        base.WhenCreated();
        if (SceneLayer?.mainCamera is not { } camera) return;
        foreach (var template in effects)
        {
            var effect = SceneObject.Copy(template, camera.SceneObject);
            (effect.Transform.LocalPosition, effect.Transform.LocalRotation) = (new Vector3(0, 0, (camera.Near + camera.Far) / 2), Quaternion.Identity);
            Tweens.AfterFrames(effect, 2, effect.DestroyNow);
        }
    }

    protected override void WhenDestroyed()
    {
        AdsManager.OnInterstitialAdEnded -= AdsManager_OnInterstitialAdEnded;
        ReleaseBoost();
        base.WhenDestroyed();
    }

    public override void Init()
    {
        insideInit = true;
        base.Init();
        inputBlocker!.Active = false;
        makePhotoController!.Init(LoadableResources.ScreenshotMaker, LoadableResources.AdditionalInfoScreenshotMaker);
        topListChooser?.Init(this, Session.CurrentLocationModel, model.Points, offers: false);
        levelPopupPanel!.SceneObject.Active = false;
        var location = Session.CurrentLocationModel;
        (owlMode, roadMode) = (OwlController.IsOwlMode(location), RoadCampaignOrchestra.IsRoadMode(location));
        UpdateWindow();
        NameCounted();
        if (Session.GameType == GameType.MiniGame && title?.SceneObject.GUILocalization() is { } words)
        {
            words.ID = "ID_Text_MiniGame_Won";
            words.OnLocalize();
        }
        stars!.ShowStarsForPoints(OldPoints);
        if (location is not null)
        {
            LocationLabel!.Text = LocalizationManager.GetLocalizedStringUseID(location.GetFullPath());
            ShowPicture(location.Name);
            LetAskerSpeak(location);
        }
        ShowSkillLevel(SkillLevel, Question);
        doubleRewardToggle!.SceneObject.Active = HOController.IsDoubleRewardReady();
        doubleRewardToggle.Value = Player.AlwaysDoubleReward;
        SetupRewards();
        Session.Game?.ScoreLayer?.StopFading();
        SceneObject.Need<InactivityArrowNotifier>().Init(() => Factor == 2 ? doubleRewardToggle.SceneObject : null);
        completeButtonLabel!.Text = roadMode ? RoadCampaignOrchestra.GetLocalizedBackToMapStringForCurrentCampaign
            : LocalizationManager.GetLocalizedString(owlMode ? "ID_Text_Owl_ReturnToOwl" : "ID_Text_CompleteWindow_DoneButton", true);
        insideInit = false;
    }

    private void LetAskerSpeak(LocationModel location)
    {
        if (GameController.Instance.FindQuestSeekingIn(location, model.Rewards)?.SourceModel is not { SourceNPC.Model: { } person } quest) return;
        asker!.SceneObject.Active = true;
        (askerFace!.Atlas, askerFace.SpriteName) = (quest.Atlas, quest.SpriteName);
        askerWords!.Text = LocalizationManager.GetLocalizedString($"ID_Text_StillHidden_{person.Name}", true);
    }

    /// <summary>Shows another round's result.</summary>
    public void UpdateForTutorial(DataModel dm)
    {
        model = dm;
        UpdateWindow();
    }

    private void UpdateWindow()
    {
        (objectsFound!.Text, time!.Text) = (model.ObjCount.ToString(CultureInfo.InvariantCulture), model.TimeStr);
        points!.Text = model.Points.ToText();
        for (var star = model.Level + 1; star <= stars!.Stars.Count; star++) stars.SetStarValue(star, 0, false);
        UpdateProgress(OldPoints);
    }

    private void UpdateProgress(int curPoints)
    {
        ShowPoints(pointsLabel, curPoints);
        pointsProgressBar!.Value = StarFilling(curPoints);
    }

    private void SetupRewards()
    {
        List<InventoryModel.Item> shown =
        [
            .. model.Rewards.Select(static item => new InventoryModel.Item(item) { Count = 1 }), .. model.AdditionalRewards.Select(static item => new InventoryModel.Item(item)),
            new(PlayerController.CoinsResource, model.Coins * Factor), new(PlayerController.XPResource, model.XP * Factor),
        ];
        itemsListLink!.OnItemsListFullfilled += ItemsList_OnItemsListFullfilled;
        itemsListLink.Init(Session.CurrentLocationModel, this, shown, true, false, true);
        itemsListLink.Transform.LocalScale = new Vector3(Math.Clamp(FittingRewards / itemsListLink.Rewards.Count, SmallestReward, LargestReward));
    }

    /// <summary>Takes the card off the cell of coins, of which there is nothing to tell.</summary>
    private static void ItemsList_OnItemsListFullfilled(ItemsList list) =>
        CellOf(list, PlayerController.CoinsResource)?.sprite!.SceneObject.Get<InventoryWindowLauncher>()?.DestroyNow();

    private static ItemsListTemplate? CellOf(ItemsList list, string path) => list.Items.FirstOrDefault(cell => cell.SceneObject.Name == path);

    public override void Show()
    {
        // Before the window takes its picture of what lies behind, and before it shrinks to open.
        var pad = HOScoreProgressPadController.Instance;
        pad?.HandOverScore(scorePlace!.Position);
        Session.Game?.MainPanelViewController?.View?.HideDock();
        base.Show();
        if (!realShow) return;
        if (InstancesManager.AudioManager is { } audio) audio.PlayMusicInterruptive(audio.GetSound("Effects", "win_ho"), false, 0, 0, true);
        pad?.BringToTop();
    }

    public override void OnShown()
    {
        base.OnShown();
        if (Session.CurrentLocationModel?.GameType == GameType.HO && Player.Level >= Session.HOSettings.MakeScreenshotMinPlayerLevel) makePhotoController!.Activate();
        StartRoutine(Count());
    }

    /// <summary>Does nothing: the window stays until its scene has gone, or the room would be seen again.</summary>
    public override void HideAnimation() { }

    public void OnDoubleRewardCheckboxClick()
    {
        if (insideInit) return;
        var wanted = doubleRewardToggle!.Value;
        if (wanted != Player.AlwaysDoubleReward)
        {
            Analytics.SendEvent("HODoubleRewardCheckBox", ("Value", wanted.ToString()), ("Location", Session.CurrentLocationModel?.Name ?? ""), ("Level", Player.Level));
            UpdateDoubleRewardCounters();
        }
        Player.AlwaysDoubleReward = wanted;
    }

    private void UpdateDoubleRewardCounters()
    {
        if (!IsToggleShown) return;
        ShowCount(PlayerController.CoinsResource, model.Coins);
        ShowCount(PlayerController.XPResource, model.XP);

        void ShowCount(string path, int count)
        {
            if (CellOf(itemsListLink!, path)?.count is { Exists: true } label) label.Text = (count * Factor).ToText();
        }
    }

    public override void Close()
    {
        if (awaitsVideo) return;
        if (IsToggleShown && Player.AlwaysDoubleReward)
        {
            ShowDoubleRewardAds();
            return;
        }
        OnNewStar = null;
        base.Close();
    }

    private void ShowDoubleRewardAds()
    {
        if (!NoInternetMessageBox.CheckInternet(this)) return;
        doubleRewardToggle!.SceneObject.Active = false;
        if (!AdsManager.IsVideoAdsAvailable)
        {
            AdsManager_OnInterstitialAdEnded(true);
            return;
        }
        InstancesManager.Save(false);
        awaitsVideo = true;
        AdsManager.OnInterstitialAdEnded += AdsManager_OnInterstitialAdEnded;
        AdsManager.ShowAvailableVideoAd(true, VideoPlacement);
        Analytics.SendEvent("Advertisment", ("AdType", "Rewarded"), ("Location", VideoPlacement), ("Level", Player.Level));
    }

    /// <summary>Pays the second share, and closes.</summary>
    private void AdsManager_OnInterstitialAdEnded(bool res)
    {
        AdsManager.OnInterstitialAdEnded -= AdsManager_OnInterstitialAdEnded;
        awaitsVideo = false;
        Analytics.SendEvent("Advertisment", ("AdType", "Rewarded"), ("Location", VideoPlacement), ("Level", Player.Level), ("Result", res.ToString()));
        if (res && (owlMode || roadMode)) (Player.Experience, Player.Coins) = (Player.Experience + model.XP, Player.Coins + model.Coins);
        else if (res)
        {
            DropController.Instance.AddDrop(PlayerController.XPResource, model.XP, Session.SectorPosition);
            DropController.Instance.AddDrop(PlayerController.CoinsResource, model.Coins, Session.SectorPosition);
        }
        Close();
    }

    public struct DataModel()
    {
        /// <summary>The full paths of sector and location.</summary>
        public string SectorName = "", LocationName = "";
        public int ObjCount;
        public string TimeStr = "00:00";
        public int Points;

        // Of the location, with the points.
        public int Level = 1, Skill = 1, NextSkill = 2;
        public int Coins = 1, XP = 1;

        /// <summary>The location's record before the round.</summary>
        public HOData? CopyHOData;

        /// <summary>What the round has brought, one of each.</summary>
        public List<InventoryModel.Item> Rewards = [];

        /// <summary>What the round has brought besides, each with its count.</summary>
        public List<InventoryModel.Item> AdditionalRewards = [];

        /// <summary>The values of a round that nothing is known of.</summary>
        public static DataModel zero => new();
    }
}
