using Larkmoor.BackEnd;
using Larkmoor.DailyQuests;
using Larkmoor.Economy;
using Larkmoor.Guilds;
using Larkmoor.Quests;
using Larkmoor.Social;

namespace Larkmoor.Map;

/// <summary>Hides a button until the player has reached its level. Its grid closes up.</summary>
public sealed class LevelLock : MonoBehaviourEx
{
    public int MinLevel;

    /// <summary>The nearest one above unless authored.</summary>
    public Grid? grid;

    private bool listening;

    public void Init(int minLevel)
    {
        MinLevel = minLevel;
        Init();
    }

    protected override void WhenEnabled() => Init();

    public void Init()
    {
        var reached = PlayerController.Instance.PlayerInfo.Level >= MinLevel;
        if (!reached && !listening)
        {
            listening = true;
            PlayerController.Instance.PlayerInfo.OnLevelChanged += OnLevelChanged;
        }
        grid ??= this.GetUpwards<Grid>();
        SceneObject.Active = reached;
        grid?.Reposition();
    }

    public void OnLevelChanged()
    {
        if (PlayerController.Instance.PlayerInfo.Level < MinLevel || SceneObject.Active) return;
        SceneObject.Active = true;
        grid?.Reposition();
    }

    protected override void WhenDestroyed()
    {
        if (PlayerController.IsExists) PlayerController.Instance.PlayerInfo.OnLevelChanged -= OnLevelChanged;
        base.WhenDestroyed();
    }
}

/// <summary>A button whose window also opens by itself when something is due: once the town is shown, and there is nothing else to see or to do.</summary>
public abstract class PatientButton : MonoBehaviourEx
{
    private const float QuietSeconds = 1.2f;

    private float quiet;

    protected abstract bool IsDue { get; }

    private static bool IsPlayerBusy => LevelsManager.IsLevelLoading || InterfaceActivator.WindowSequenceStarted || WindowsQueue.Instance.IsBusy
        || Lead.IsUnderWay || MapSector.OpenMenu is not null || MapSector.IsHinting || DropController.Instance.HasActiveDrops
        || MapController.Instance.Monsters.Exists(static monster => monster.Arrow?.IsShowArrow is true)
        || InstancesManager.WindowsManager.VisibleViews.Any(static view => view.InputBlockNeeded);

    protected abstract void OpenByItself();

    protected override void WhenStarted() => InputManager.OnTouchStarted += OnTouch;

    protected override void EachFrame()
    {
        quiet = !IsDue || !SceneObject.ActiveInScene || IsPlayerBusy ? 0 : quiet + Clock.Delta;
        if (quiet < QuietSeconds) return;
        quiet = 0;
        OpenByItself();
    }

    /// <summary>Waits anew after each touch, so that no window opens between two clicks.</summary>
    private void OnTouch(int finger, Vector2 position, SceneObject? touched) => quiet = 0;

    protected override void WhenDestroyed()
    {
        InputManager.OnTouchStarted -= OnTouch;
        base.WhenDestroyed();
    }
}

/// <summary>Opens the achievements, and tells of new ones.</summary>
public sealed class AchievementButton : PatientButton
{
    private const float CheckSeconds = 1;

    public SceneObject? alert;

    private AchievementsWatcher? watcher;

    /// <summary>Whether the window is to open for a new star, also for one that was reached outside the town.</summary>
    private bool due;

    protected override bool IsDue => due;

    protected override void WhenStarted()
    {
        base.WhenStarted();
        watcher = PlayerController.Instance.achievementsWatcher;
        watcher.OnNewAchievement += OnNewAchievement;
        due = watcher.HasNewItems;
        Check();
        CallEvery(Check, CheckSeconds);
    }

    private void Check() => alert!.Active = watcher!.HasNewItems;

    /// <summary>What comes while the list is open, as the star after the one just taken, is seen there.</summary>
    private void OnNewAchievement()
    {
        alert!.Active = true;
        due = !IsListOpen;
    }

    protected override void OpenByItself() => OnAchievementsClick();

    public void OnAchievementsClick()
    {
        due = false;
        ShowLeaderboards(alert!.Active);
        alert.Active = false;
    }

    private static bool IsListOpen => InstancesManager.WindowsManager.VisibleViews.Any(static window => window is LeaderboardWindow);

    /// <param name="fromAchievements">Opens on what is new.</param>
    public static void ShowLeaderboards(bool fromAchievements)
    {
        if (PlayerController.Instance.PlayerInfo.Level < GameController.Instance.GameSettings!.LeaderboardButtonMinLevel) return;  // the reward waits
        if (IsListOpen) return;
        InstancesManager.WindowsManager.CreateWindow(new LeaderboardStarter(fromAchievements))?.View?.Show();
    }

    protected override void WhenDestroyed()
    {
        if (watcher is not null) watcher.OnNewAchievement -= OnNewAchievement;
        base.WhenDestroyed();
    }
}

/// <summary>Opens the collections, and tells of those that are complete.</summary>
public sealed class CollectionButton : MonoBehaviourEx
{
    public SceneObject? alert;

    private CollectionsWatcher? watcher;

    protected override void WhenStarted()
    {
        watcher = PlayerController.Instance.collectionsWatcher;
        watcher.OnNewCollection += ShowAlert;
        watcher.OnNoCollections += HideAlert;
        alert!.Active = watcher.HasNewItems;
    }

    private void ShowAlert() => alert!.Active = true;
    private void HideAlert() => alert!.Active = false;

    public void OnCollectionsClick()
    {
        InstancesManager.WindowsManager.CreateWindow(new CollectionsStarter())?.View?.Show();
        HideAlert();
    }

    protected override void WhenDestroyed()
    {
        if (watcher is not null)
        {
            watcher.OnNewCollection -= ShowAlert;
            watcher.OnNoCollections -= HideAlert;
        }
        base.WhenDestroyed();
    }
}

/// <summary>Opens the diary. Tells of new tasks for the day, and opens by itself when one is done.</summary>
public sealed class DailyQuestsButton : PatientButton
{
    public SceneObject? alert;

    private DailyQuestController? tasks;

    /// <summary>Whether a task was completed since the player last looked, also in a round or under a window.</summary>
    protected override bool IsDue => tasks!.UncheckedNewDayQuestNewDailyQuestComplete;

    protected override void WhenStarted()
    {
        base.WhenStarted();
        tasks = DailyQuestController.Instance;
        tasks.OnDailyQuestsListUpdate += ShowAlert;
        alert!.Active = tasks.DailyQuestListChanged;
    }

    private void ShowAlert() => alert!.Active = true;

    protected override void EachFrame()
    {
        alert!.Active = tasks!.DailyQuestListChanged;
        base.EachFrame();
    }

    protected override void OpenByItself() => OpenDiary();

    public static void OpenDiary() => InstancesManager.WindowsManager.CreateWindow(new DiaryStarter())?.View?.Show();

    protected override void WhenDestroyed()
    {
        if (tasks is not null) tasks.OnDailyQuestsListUpdate -= ShowAlert;
        base.WhenDestroyed();
    }
}

/// <summary>Leads to messages. Below its level it stays where it is, but answers nothing.</summary>
public sealed class GuildMessagesButton : MonoBehaviourEx
{
    public SceneObject? alert;
    public int minLevel;

    private GuildsController? guilds;

    public bool IsEnabled() => PlayerController.Instance.PlayerInfo.Level >= minLevel;

    protected override void WhenStarted()
    {
        minLevel = GameController.Instance.GameSettings!.GuildsButtonMinLevel;
        Init(IsEnabled());
    }

    public void Init(bool isEnabled)
    {
        this.Get<Button>()!.Enabled = isEnabled;
        if (!isEnabled)
        {
            ShowAlert(false);
            PlayerController.Instance.PlayerInfo.OnLevelChanged += OnLevelChanged;
            return;
        }
        guilds = GuildsController.Instance;
        guilds.OnMessagesStatusChange += ShowAlert;
        ShowAlert(guilds.HasUnseenMessages);
    }

    private void ShowAlert(bool news) => alert!.Active = news;

    private void OnLevelChanged()
    {
        if (!IsEnabled()) return;
        PlayerController.Instance.PlayerInfo.OnLevelChanged -= OnLevelChanged;
        Init(true);
    }

    protected override void WhenDestroyed()
    {
        if (guilds is not null) guilds.OnMessagesStatusChange -= ShowAlert;
        if (PlayerController.IsExists) PlayerController.Instance.PlayerInfo.OnLevelChanged -= OnLevelChanged;
        base.WhenDestroyed();
    }
}

/// <summary>A button for what needs the back end. Until the player is logged in it shows that it waits.</summary>
public abstract class OnlineButton : PatientButton
{
    public SceneObject? alert, loadingGO;

    protected override bool IsDue => false;

    protected override void OpenByItself() { }

    protected override void WhenStarted()
    {
        base.WhenStarted();
        alert!.Active = false;
        if (PlayfabController.Instance.Logged)
        {
            if (Extensions.CheckInternet()) OnLoggedIn(true);
            return;
        }
        loadingGO!.Active = true;
        PlayfabController.Instance.OnPlayFabLoggedIn += OnLoggedIn;
    }

    protected abstract void OnLoggedIn(bool success);

    protected override void WhenDestroyed()
    {
        if (PlayfabController.IsExists) PlayfabController.Instance.OnPlayFabLoggedIn -= OnLoggedIn;
        base.WhenDestroyed();
    }
}

/// <summary>Opens the friends, and tells of their gifts.</summary>
public sealed class FriendsButton : OnlineButton
{
    private const float CheckSeconds = 1;

    private bool checking;

    protected override void OnLoggedIn(bool success)
    {
        if (!success || checking) return;
        loadingGO!.Active = false;
        checking = true;
        Check();
        CallEvery(Check, CheckSeconds);
    }

    private void Check()
    {
        if (GiftsController.IsExists) alert!.Active = GiftsController.Instance.friendRequestGiftsData.ShowGiftAlert;
    }

    public void ShowWindow()
    {
        if (!Extensions.CheckInternet() || loadingGO!.Active) NoInternetMessageBox.ShowMessageBox(this.GetUpwards<ViewController>());
        else
        {
            var gifts = GiftsController.Instance.FriendRequestGiftsData;
            var starter = gifts.ShowMyGiftRequestAlert ? new FriendsStarter(2, 0) : gifts.ShowGiftRequestAlert ? new FriendsStarter(2, 1) : new FriendsStarter(1);
            InstancesManager.WindowsManager.CreateWindow(starter)?.View?.Show();
        }
    }
}

/// <summary>Opens the guild, by itself when a tournament's task is done. Tells of its messages and of how long its tournament still runs.</summary>
public sealed class GuildsButton : OnlineButton
{
    public UILabel? timeLabel;

    private Timer? tournament;
    private bool hasProgress;

    /// <summary>Whether a tournament's task got on and the player has not looked at it since.</summary>
    protected override bool IsDue => hasProgress && QuestSetController.Instance.Changed && GuildsController.Instance.CurrentGuildID.Length > 0;

    protected override void WhenStarted()
    {
        timeLabel!.SceneObject.Active = false;
        base.WhenStarted();
        ShowNews();
        hasProgress = Extensions.CheckInternet();  // who left the town at once has not been told yet
        QuestSetProgressNotifier.OnQuestSetProgressChanged += OnProgress;
    }

    private void OnProgress() => hasProgress = true;

    protected override void OpenByItself()
    {
        hasProgress = false;
        GuildStarter.ShowWindow(GuildView.GuildCategories.Quests);
    }

    private void ShowNews() => alert!.Active = RealtimeChatController.Instance.HasNewMessages;

    protected override void OnLoggedIn(bool success)
    {
        GuildsController.Instance.OnGuildsInit -= OnGuildsReady;
        if (GuildsController.Instance.Inited) OnGuildsReady();
        else GuildsController.Instance.OnGuildsInit += OnGuildsReady;
    }

    private void OnGuildsReady()
    {
        Forget();
        loadingGO!.Active = false;
        QuestSetController.Instance.OnQuestSetChanged += OnQuestSetChanged;
        RealtimeChatController.Instance.OnVersionsUpdated += ShowNews;
        if (!RealtimeChatController.Instance.HasNewMessages) RealtimeChatController.Instance.CheckForNewMessages();
        if (QuestSetController.Instance.IsTournamentActive) OnQuestSetChanged(true);
    }

    private void OnQuestSetChanged(bool known)
    {
        ForgetTournament();
        loadingGO!.Active = !known;
        tournament = known ? QuestSetController.Instance.CurrentTournamentTimer : null;
        timeLabel!.SceneObject.Active = tournament is not null;
        if (tournament is null) return;
        tournament.OnTick += ShowTime;
        tournament.OnTimerFinished += HideTime;
        ShowTime(tournament);
    }

    private void ShowTime(Timer timer) => timeLabel!.Text = LMHelper.GetRemainingTimeStringDays(timer);
    private void HideTime(Timer timer) => timeLabel!.SceneObject.Active = false;

    private void ForgetTournament()
    {
        if (tournament is null) return;
        tournament.OnTick -= ShowTime;
        tournament.OnTimerFinished -= HideTime;
    }

    private void Forget()
    {
        if (GuildsController.IsExists) GuildsController.Instance.OnGuildsInit -= OnGuildsReady;
        if (QuestSetController.IsExists) QuestSetController.Instance.OnQuestSetChanged -= OnQuestSetChanged;
        if (RealtimeChatController.IsExists) RealtimeChatController.Instance.OnVersionsUpdated -= ShowNews;
    }

    protected override void WhenDestroyed()
    {
        QuestSetProgressNotifier.OnQuestSetProgressChanged -= OnProgress;
        ForgetTournament();
        Forget();
        base.WhenDestroyed();
    }
}
