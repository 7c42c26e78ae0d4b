using Larkmoor.BackEnd;
using Larkmoor.Models;

namespace Larkmoor.Economy;

/// <param name="fromStart">The town greets with it.</param>
public sealed class DailyBonusWindowStarter(bool fromStart) : WindowStarter<DailyBonusWindowController>("Bonus", "DailyBonusWindow")
{
    protected override void SetUp(DailyBonusWindowController window) => (window.Model, window.fromStart) = (GameController.Instance.DailyBonuses, fromStart);

    /// <summary>Whether there is a present to take, or an excuse to be made because the clock was put back.</summary>
    /// <remarks>A present that was taken ahead of its day counts as today's and is kept as that, as in <see cref="Moments"/>: the excuse is made once.</remarks>
    public static bool HasToGreet()
    {
        if (GameController.Instance.DailyBonuses is not { Descriptions.Count: > 0 }) return false;
        var (day, got) = (DailyBonusWindowController.Today, PlayerController.Instance.PlayerInfo.DailyBonusGot);
        var wasAhead = got.RemoveAll(taken => taken > day) > 0;
        if (wasAhead && !got.Contains(day)) got.Add(day);
        return wasAhead || day > 0 && !got.Contains(day);
    }
}

/// <summary>The calendar of presents for those who come back each day: seven days on a page. The first day has none yet.</summary>
public sealed class DailyBonusWindowController : LMViewController
{
    public Button? GetRewardButton;
    public SceneObject? GetRewardButtonRoot, closeButton;

    /// <summary>Its children are the days.</summary>
    public Grid? DaysGrid;

    [NotAuthored] public DailyBonusModel? Model;
    [NotAuthored] public bool fromStart;

    private readonly List<DailyBonusDayView> days = [];

    /// <summary>Days since the first one.</summary>
    public static int Today => GameController.Instance.GameStats.GetDaysSinceFirstStart() - 1;

    public override void Init()
    {
        base.Init();
        days.AddRange(DaysGrid!.ChildList.Select(static child => child.SceneObject.Get<DailyBonusDayView>()!));
        var (curDay, count) = (Today, days.Count);
        var presents = Model?.GetDaysList(Math.Max(curDay - 1, 0) / count, count) ?? [];
        for (var i = 0; i < presents.Count; i++) days[i].Init(this, presents[i], curDay, disableAds: true);
        UpdateGetRewardButton();
        closeButton!.Active = !fromStart;
    }

    public void UpdateGetRewardButton() => GetRewardButtonRoot!.Active = days.Exists(static day => day.HasReward());

    /// <summary>Opens with an excuse when there is no present to take, as after the clock was put back and forward again.</summary>
    public override void Show()
    {
        base.Show();
        if (!realShow || GetRewardButtonRoot!.Active || closeButton!.Active) return;
        MessageBox.ShowErrorMessageBox(this, "ID_Text_MessageBox_TimeTravelling", static bag => bag.MessageBox.CloseAllChain(), "ID_Text_MessageBox_OK");
    }

    /// <summary>Gives all presents that can be taken and shows them; the calendar closes with that window.</summary>
    public void GetRewardClick()
    {
        var presents = days.Select(static day => day.DoReward()).OfType<InventoryModel.Item>().ToList();
        UpdateGetRewardButton();
        if (presents.Count == 0) return;
        var received = InstancesManager.WindowsManager.CreateWindow(this, new BoughtWindowStarter(presents, ResourceAnalytics.ItemType.DailyBonus, noDrop: true, onlyShow: false))?.View;
        if (received is null)
        {
            Close();
            return;
        }
        received.OnHideWindow += _ => Close();
        received.Show();
    }

    public override void OnBackButton()
    {
        if (!fromStart) base.OnBackButton();
    }
}

public sealed class DailyBonusDayView : MonoBehaviourEx, IClicked
{
    private const float Missed = 0.5f;

    /// <summary>Taken; today's; still to come; missed; missed and made up for by a video; missed for good.</summary>
    public enum States { Done = 0, Current = 1, Future = 2, Ads = 3, DoneAds = 4, AdsDisabled = 5 }

    public UILabel? Day, Count;
    public UISprite? Picture, Check, FrameDone, FrameCurrent, Clapperboard;

    private DailyBonusWindowController wnd = null!;
    private DailyBonusModel.BonusDescription model = null!;
    private States state;

    public States State => state;

    private static List<int> Got => PlayerController.Instance.PlayerInfo.DailyBonusGot;

    public void Init(DailyBonusWindowController window, DailyBonusModel.BonusDescription m, int curDay, bool disableAds)
    {
        (wnd, model) = (window, m);
        Day!.Text = LocalizationManager.Fill("ID_Text_DailyBonus_DayCounter", m.Day);
        Count!.Text = m.Item.Count == 1 ? "" : m.Item.Count.ToText();
        (Picture!.Atlas, Picture.SpriteName) = (m.Item.Model?.Atlas, m.Item.Model?.SpriteName ?? "");
        state = Got.Contains(m.Day) ? States.Done : curDay < m.Day ? States.Future : curDay == m.Day ? States.Current : disableAds ? States.AdsDisabled : States.Ads;
        UpdateView();
    }

    public void UpdateView()
    {
        Check!.SceneObject.Active = state is States.Done or States.Current or States.DoneAds;
        Clapperboard!.SceneObject.Active = state == States.Ads;
        FrameDone!.SceneObject.Active = state == States.DoneAds;
        FrameCurrent!.SceneObject.Active = state == States.Current;
        Picture!.Alpha = state == States.AdsDisabled ? Missed : 1;
        this.Get<Collider>()!.Enabled = state == States.Ads;
        wnd.UpdateGetRewardButton();
    }

    public bool HasReward() => state is States.Current or States.DoneAds && !Got.Contains(model.Day);

    /// <summary>Takes the day's present, once; none when there is none to take.</summary>
    public InventoryModel.Item? DoReward()
    {
        if (!HasReward()) return null;
        Got.Add(model.Day);
        return model.Item;
    }

    /// <summary>Shows a video that makes up for a missed day.</summary>
    public void OnClick()
    {
        if (state != States.Ads) return;
        if (!AdsManager.IsVideoAdsAvailable)
        {
            MessageBox.ShowMessageBox(wnd, "ID_Text_AdsNotAvailable");
            return;
        }
        AdsManager.OnInterstitialAdEnded += OnAdEnded;
        AdsManager.ShowAvailableVideoAd(true, "DailyBonus");
        Report();
    }

    private void OnAdEnded(bool watched)
    {
        AdsManager.OnInterstitialAdEnded -= OnAdEnded;
        Report(("Result", watched.ToString()));
        if (!watched) return;
        state = States.DoneAds;
        UpdateView();
    }

    private static void Report(params (string, object)[] more) =>
        Analytics.SendEvent("Advertisment", [("AdType", "Rewarded"), ("Location", "DailyBonus"), ("Level", PlayerController.Instance.PlayerInfo.Level), .. more]);

    protected override void WhenDestroyed()
    {
        AdsManager.OnInterstitialAdEnded -= OnAdEnded;
        base.WhenDestroyed();
    }
}
