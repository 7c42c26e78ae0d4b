/*
 * Fills one row of the daily quest window for the quest that counts towards a target and has a
 * level. Init shows one of two states by IsDone: the open shell with its collect button, or the
 * closed one with a countdown. The reset timer belongs to DailyQuestController, so the row merely
 * attaches and detaches its handler; the pass timer is made and stopped here. A changed counter
 * first moves the bar and then calls ReInit, so the state changes after the bar has arrived.
 */
using System.Globalization;
using Larkmoor.BackEnd;
using Larkmoor.Models;

namespace Larkmoor.DailyQuests;

/// <summary>The shell: it fills with pearls, opens and pays, richer for holders of the pass.</summary>
public sealed class RepeatedDailyQuestRow : DailyQuestRow
{
    private const float BarSeconds = 0.5f, SecondsInADay = 86_400;

    public UILabel? timerLabel, vipLabel, curLevel, rewardsDescription;
    public SceneObject? timerGroup, collectButton;

    /// <summary>The open shell, with its sparks.</summary>
    public SceneObject? particlesReadyEffect;

    /// <summary>Frames the rewards of the pass.</summary>
    public SceneObject? vipFrame;

    private Timer? resetTimer, vipTimer;

    private static DailyQuestSettings Settings => DailyQuestController.Instance.Settings;
    public RepeatedDailyQuest? RepeatedDailyQuest => DailyQuest as RepeatedDailyQuest;

    /// <summary>
    /// Holders of the pass get rewards worked out from Settings.Rewards at the shell's level,
    /// others its CurRewards. A quest of another kind keeps its own Rewards.
    /// </summary>
    protected override List<InventoryModel.Item> RewardsOf(BaseDailyQuest dailyQuest) => dailyQuest is not RepeatedDailyQuest shell ? dailyQuest.Rewards
        : Settings.IsVip ? Larkmoor.DailyQuests.RepeatedDailyQuest.OfLevel(Settings.Rewards, shell.Level) : shell.CurRewards;

    public override void Init(DailyQuestsWindow dqWindow, BaseDailyQuest dailyQuest)
    {
        base.Init(dqWindow, dailyQuest);
        var (isDone, isVip) = (dailyQuest.IsDone(), Settings.IsVip);
        curLevel!.Text = string.Create(CultureInfo.InvariantCulture, $"{LocalizationManager.GetLocalizedString("ID_Text_DailyQuestsLevel", true)} {RepeatedDailyQuest?.Level}");
        rewardsDescription!.Text = LocalizationManager.Fill("ID_Text_DailyQuests_RewardText", dailyQuest.Target);
        vipFrame?.Active = isVip;
        vipLabel!.SceneObject.Active = isVip && !isDone;
        if (isVip)
        {
            // Not saved, since the time left is read afresh from the settings whenever the row is
            // set up.
            vipTimer = new Timer("DailyQuestVipTimer", Settings.TimeTillVipPassEnd) { DontSave = true };
            vipTimer.OnTick += OnVipTimerTick;
            vipTimer.OnTimerFinished += OnVipTimerFinished;
            vipTimer.Start();
            // Called by hand so that the label has its text before the first tick.
            OnVipTimerTick(vipTimer);
        }
        timerGroup!.Active = !isDone;
        collectButton!.Active = particlesReadyEffect!.Active = isDone;
        sprite!.SceneObject.Active = !isDone;
        timerLabel!.Text = "";
        // A finished quest needs no countdown: the label stays empty and resetTimer is not
        // attached.
        if (isDone) return;
        resetTimer = DailyQuestController.Instance.ResetTimer;
        if (resetTimer is null) return;
        resetTimer.OnTick += OnResetTimerTick;
        OnResetTimerTick(resetTimer);
    }

    private void OnResetTimerTick(Timer timer) => timerLabel!.Text = timer.GetRemainingTimeString(true, true);

    /// <summary>
    /// Rounds up to whole days: 90,000 seconds left are 1.04 days and show as 2, and the last day
    /// shows as 1.
    /// </summary>
    private void OnVipTimerTick(Timer timer) => vipLabel!.Text = LocalizationManager.Fill("ID_Text_DailyQuests_VipLabel", (int)MathF.Ceiling(timer.RemainingTimeSec / SecondsInADay));

    private void OnVipTimerFinished(Timer timer) => ReInit();

    public override void GiveReward()
    {
        InstancesManager.AudioManager?.PlaySoundInGroup("Effects", "shell_open");
        // The callback is empty because the quest is completed right below, not from within it.
        Give(ResourceAnalytics.ItemType.DailyTasksMainRewards, static () => { });
        DailyQuest!.Complete();
    }

    /// <summary>Shows how many pearls the player has now.</summary>
    public void OnRepeatedQuestCounterChanged()
    {
        if (DailyQuest is null) return;
        // Runs from where the bar stands now. The cast keeps the fraction: 3 of 4 gives 0.75,
        // where whole numbers would give 0.
        Tweens.Value(SceneObject, progressBar!.Value, (float)DailyQuest.DailyQuestData.Counter / DailyQuest.Target, BarSeconds, value => progressBar.Value = value).OnDone(ReInit);
    }

    public override void DeInit()
    {
        // The controller's timer goes on without this row, so a handler left on it would keep
        // writing to the label. Clearing the field makes a second call harmless.
        if (resetTimer is not null) resetTimer.OnTick -= OnResetTimerTick;
        resetTimer = null;
        vipTimer?.Stop(false);
        vipTimer = null;
        base.DeInit();
    }

    protected override void WhenDestroyed()
    {
        // A row can be destroyed without DeInit, and the shared timer would then still call it.
        if (resetTimer is not null) resetTimer.OnTick -= OnResetTimerTick;
        vipTimer?.Stop(false);
        base.WhenDestroyed();
    }
}
