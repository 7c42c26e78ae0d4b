/*
 * Provides the windows at both ends of a tournament: one announces it and counts down, the other
 * settles it. The start window follows the current timer of QuestSetController and closes when
 * that runs out. The end window asks GuildsController for the guild's place, repeats the request
 * when it fails, and then shows either the prize view or the consolation view. Both views hand
 * their rewards to Pay, which gives them once, reports them as acquired and closes the window.
 */
using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.Models;
using Larkmoor.Services;

namespace Larkmoor.Guilds;

public sealed class TournamentStartWindowStarter() : WindowStarter<TournamentStartViewController>("Tournament", "TournamentStartWindow");

/// <summary>Announces a tournament, and counts down to its end.</summary>
public sealed class TournamentStartViewController : LMViewController
{
    public UILabel? timeLabel;

    /// <summary>
    /// The timer now listened to. It is kept so the handlers come off this very one, even when the
    /// controller already has another.
    /// </summary>
    private Timer? tournament;

    public override void Init()
    {
        base.Init();
        QuestSetController.Instance.OnQuestSetChanged += OnQuestSetChanged;
        // Called directly to pick up a timer that is already running, without waiting for the next
        // change.
        OnQuestSetChanged(true);
    }

    /// <summary>The calendar is read anew whenever the player comes back to the game, and the tournament then has another clock.</summary>
    private void OnQuestSetChanged(bool known)
    {
        if (!known) return;
        // The old clock is let go first; otherwise both would write to the label, and the end of
        // the old one would close the window.
        ForgetTournament();
        tournament = QuestSetController.Instance.CurrentTournamentTimer;
        if (tournament is null) return;
        tournament.OnTick += ShowLeft;
        tournament.OnTimerFinished += OnTimerFinished;
        // Fills the label at once instead of leaving it until the first tick.
        ShowLeft(tournament);
    }

    /// <summary>
    /// The field keeps its value, but a second call does no harm: removing a handler that isn't
    /// attached changes nothing.
    /// </summary>
    private void ForgetTournament()
    {
        if (tournament is null) return;
        tournament.OnTick -= ShowLeft;
        tournament.OnTimerFinished -= OnTimerFinished;
    }

    private void ShowLeft(Timer timer) => timeLabel!.Text = LMHelper.GetRemainingTimeStringDays(timer);

    private void OnTimerFinished(Timer timer)
    {
        timeLabel!.SceneObject.Active = false;
        Close();
    }

    public void OnJoinClick() => GuildStarter.ShowWindow(this, ignoreWndQueue: true);

    protected override void WhenDestroyed()
    {
        if (QuestSetController.IsExists) QuestSetController.Instance.OnQuestSetChanged -= OnQuestSetChanged;
        ForgetTournament();
        base.WhenDestroyed();
    }
}

public sealed class TournamentEndWindowStarter(List<List<InventoryModel.Item>> guildRewards, bool postMessage)
    : WindowStarter<TournamentEndViewController>("Tournament", "TournamentEndWindow")
{
    protected override void SetUp(TournamentEndViewController view) => (view.GuildRewards, view.PostMessage) = (guildRewards, postMessage);
}

/// <summary>Tells where the guild has come in, and pays for it.</summary>
public sealed class TournamentEndViewController : LMViewController
{
    /// <summary>
    /// Counts requests, not repeats: four failures each lead to another try, and the fifth closes
    /// the window.
    /// </summary>
    private const int MaxAttempts = 5;

    /// <summary>One is open.</summary>
    public static bool IsActive { get; private set; }

    public SceneObject? loadingView;
    public TournamentEndPrizeView? tournamentEndPrizeView;
    public TournamentEndNoPrizeView? tournamentEndNoPrizeView;

    [NotAuthored] public bool PostMessage = true;
    /// <summary>
    /// The outer index is the place counted from 0, so the first list belongs to the winner.
    /// </summary>
    [NotAuthored] public List<List<InventoryModel.Item>> GuildRewards = [];

    /// <summary>
    /// Handle of the latest request, closed before the next try and when the window is destroyed.
    /// </summary>
    private object? getPlaceHandle;
    private int attempt;
    private bool isPaid;

    public override void Init()
    {
        IsActive = true;
        base.Init();
        loadingView!.Active = true;
        tournamentEndPrizeView!.SceneObject.Active = tournamentEndNoPrizeView!.SceneObject.Active = false;
        AskForPlace();
    }

    private void AskForPlace() => getPlaceHandle = GuildsController.Instance.GetMyPlaceInLastTournament(OnPlace, () =>
    {
        if (++attempt < MaxAttempts)
        {
            GlobalHandles.CloseHandle(getPlaceHandle);
            AskForPlace();
            return;
        }
        Log.Info("Fail on GetMyPlaceInLastTournament");
        // Unlike the other ways out, giving up doesn't call OnRewardAcquired, so the prizes are
        // not reported as acquired.
        Close();
    });

    private void OnPlace(GetPlaceInLastTournamentAzureV7Response? response)
    {
        var (tournaments, guilds) = (QuestSetController.Instance, GuildsController.Instance);
        if (response is null)
        {
            Log.Info("Tournament end for non-guild member");
            // Without a guild there is no place to pay for, yet the matter is reported as settled
            // before the window closes.
            tournaments.OnRewardAcquired();
            Close();
            return;
        }
        loadingView!.Active = false;
        // The message goes out only when the starter asked for it. The controller is told right
        // after, and a save is requested to keep that.
        if (PostMessage)
        {
            guilds.AddMessage(new TournamentEndGuildMessage { Date = tournaments.GetLastTournamentEnd(), GuildName = guilds.CurrentGuildName, Place = response.Place }, withoutPopup: response.Rating != 0);
            tournaments.OnTournamentEndMessagePosted();
            InstancesManager.SaveSoon();
        }
        // Places count from 0, and a negative one means no place. With three prize lists, places 0
        // to 2 get the prize view, while 3 or -1 gets the consolation view.
        if (response.Place >= 0 && response.Place < GuildRewards.Count) tournamentEndPrizeView!.Init(response.Place, GuildRewards);
        else tournamentEndNoPrizeView!.Init(response);
    }

    /// <summary>Gives the prizes, once, however often the button is pressed, and closes with the window that shows them.</summary>
    internal void Pay(List<InventoryModel.Item> rewards)
    {
        if (isPaid) return;
        isPaid = true;
        // With nothing to give no window is created; the end is still reported below, and this
        // window closes at once.
        var given = rewards.Count == 0 ? null : InstancesManager.WindowsManager.CreateWindow(this, new BoughtWindowStarter(rewards, ResourceAnalytics.ItemType.TournamentRewards, noDrop: true, onlyShow: false))?.View;
        QuestSetController.Instance.OnRewardAcquired();
        if (given is null) Close();
        else
        {
            given.OnWindowClosed += _ => Close();
            given.Show();
        }
    }

    /// <summary>
    /// The back button does nothing, so it can't be used to leave without going through Pay.
    /// </summary>
    public override void OnBackButton() { }

    protected override void WhenDestroyed()
    {
        GlobalHandles.CloseHandle(getPlaceHandle);
        IsActive = false;
        base.WhenDestroyed();
    }
}

/// <summary>A place that is honoured with a cup.</summary>
public sealed class TournamentEndPrizeView : MonoBehaviourEx
{
    public List<SceneObject> particles = [], cups = [];
    public UILabel? messageLabel;

    private int place;
    private List<List<InventoryModel.Item>> rewards = [];

    public void Init(int guildPlace, List<List<InventoryModel.Item>> guildRewards)
    {
        (place, rewards) = (guildPlace, guildRewards);
        SceneObject.Active = true;
        // The cups are ordered by place, so just the one with the guild's index shows.
        for (var i = 0; i < cups.Count; i++) cups[i].Active = i == place;
        particles.ForEach(static effect => effect.Active = true);
        messageLabel!.Text = LocalizationManager.Fill("ID_Text_TournamentEnd_Message", place + 1);
    }

    public void OnOkClick()
    {
        // The index is within range because OnPlace has checked the place against this same list
        // before choosing this view.
        this.GetUpwards<TournamentEndViewController>()!.Pay(rewards[place]);
        Log.Info($"Tournament reward has received. Place is {place + 1}");
        Analytics.SendEvent("TournamentRewardReceived", ("Position", place + 1), ("GuildName", GuildsController.Instance.CurrentGuildName));
    }
}

/// <summary>A word of thanks, and something to eat.</summary>
public sealed class TournamentEndNoPrizeView : MonoBehaviourEx
{
    public UILabel? cupsAmountLabel, energyAmountLabel;
    public SceneObject? prize;
    public GuildEmblem? guildEmblem;

    /// <summary>
    /// Stays null when there is no energy to give. OnOkClick then pays an empty list, which still
    /// reports the end and closes the window.
    /// </summary>
    private InventoryModel.Item? rewardModel;

    public void Init(GetPlaceInLastTournamentAzureV7Response response)
    {
        SceneObject.Active = true;
        GuildsController.Instance.CurrentGuildData?.ShowEmblem(guildEmblem!);
        cupsAmountLabel!.Text = response.Place < 0 ? LocalizationManager.GetLocalizedString("ID_Text_TournamentEnd_NoPlace", true)
            : LocalizationManager.Fill("ID_Text_TournamentEnd_Place", response.Place + 1);
        // GetEnergyReward takes the place counted from 1, so a Place of 3 asks for 4. Without a
        // place or an ended tournament the result is 0, and the prize is hidden.
        var energy = response.Place < 0 ? 0 : QuestSetController.Instance.GetLastEndedTournament()?.GetEnergyReward(response.Place + 1) ?? 0;
        prize!.Active = energy > 0;
        energyAmountLabel!.Text = energy.ToText();
        // The settings say which item is given, and the tournament says how many.
        if (energy > 0 && CurrentGameState.Instance.GetModel<TournamentSettingsModel>(TournamentSettingsModel.Path) is { } settings) rewardModel = new InventoryModel.Item(settings.Reward) { Count = energy };
    }

    public void OnOkClick()
    {
        this.GetUpwards<TournamentEndViewController>()!.Pay(rewardModel is null ? [] : [rewardModel]);
        Log.Info("Tournament consolation reward has received");
        Analytics.SendEvent("TournamentConsolationPrize", ("TotalCups ", 0), ("RewardCount  ", rewardModel?.Count ?? 0), ("RewardType ", GuildsController.Instance.CurrentGuildName));
    }
}
