using Larkmoor.BackEnd;
using Larkmoor.Models;
using Larkmoor.Tutorials;

namespace Larkmoor.Economy;

/// <content>Energy comes back point by point, also while the game is closed, and in full at midnight.</content>
public sealed partial class PlayerController
{
    private const string EnergyTimerName = "Energy";
    private const float ShortestDay = 5;

    /// <summary>The countdown has ended, or is not needed any more.</summary>
    public event Action? OnEnergyTimerFinished;
    public event Action<Timer>? OnEnergyTimerTick;
    public event Action? OnEnergyTimerCreated;

    /// <summary>Runs to the next point; none with a full bar.</summary>
    public Timer? EnergyTimer { get; private set; }

    /// <summary>Seconds that a point takes.</summary>
    private float EnergyPeriod => GlobalModifiers.EnergyPeriod(PlayerInfo.Settings?.EnergyRecoveryTime ?? 0);

    /// <summary>Seconds until the player has so much energy by waiting alone.</summary>
    public float SecondsUntilEnergy(int amount) =>
        amount <= PlayerInfo.Energy ? 0 : (EnergyTimer?.RemainingTimeSec ?? EnergyPeriod) + (amount - PlayerInfo.Energy - 1) * EnergyPeriod;

    /// <param name="force">Beyond the full bar, too.</param>
    /// <param name="origin">For the reader of the call.</param>
    public void IncrementEnergy(int increment, bool force, ResourceAnalytics.ItemType origin)
    {
        var full = PlayerInfo.GetCurrentMaxEnergy();
        if (force) PlayerInfo.Energy += increment;
        else if (PlayerInfo.Energy < full) PlayerInfo.Energy = (int)Math.Min((long)PlayerInfo.Energy + increment, full);
    }

    /// <summary>Begins a countdown, and with it regeneration if the tutorial had not allowed it yet.</summary>
    public void StartEnergyTimer(float seconds)
    {
        PlayerInfo.PreviousEnergyTimerStartTime = TimeService.CurSystemTime;
        PlayerInfo.EnergyTimerPermanentlyDisabled = false;
        StopEnergyTimer();
        var timer = EnergyTimer = new Timer(EnergyTimerName, seconds) { TickInterval = 1000 };
        Listen(timer);
        var link = timer.Start();
        if (EnergyTimer != timer) return;  // it ended at once, and the next one runs already
        PlayerInfo.AddLinkedTimer(link);
        OnEnergyTimerCreated?.Invoke();
    }

    private void StopEnergyTimer()
    {
        if (EnergyTimer is null) return;
        EnergyTimer.Stop(false);
        EnergyTimer = null;
        OnEnergyTimerFinished?.Invoke();
    }

    private void Listen(Timer timer)
    {
        timer.OnTick += OnTick;
        timer.OnTimerFinished += OnCountdownEnded;
    }

    private void OnTick(Timer timer) => OnEnergyTimerTick?.Invoke(timer);

    private void OnCountdownEnded(Timer timer)
    {
        OnEnergyTimerFinished?.Invoke();
        Regenerate(MidpointRounding.AwayFromZero);  // or a countdown of half a period would bring nothing, again and again
    }

    /// <summary>Adds what has come back since the last countdown began, and begins the next.</summary>
    private void Regenerate(MidpointRounding halves)
    {
        var (points, seconds) = CalcFinishedEnergyTimerParameters(halves);
        IncrementEnergy(points, false, ResourceAnalytics.ItemType.Timer);
        EnergyTimer = null;
        if (!PlayerInfo.IsMaxEnergy) StartEnergyTimer(seconds);
    }

    /// <summary>Points that have come back, to the nearest, and seconds until the next.</summary>
    private (int Points, float Seconds) CalcFinishedEnergyTimerParameters(MidpointRounding halves)
    {
        var period = EnergyPeriod;
        var elapsed = Moments.Since(ref PlayerInfo.PreviousEnergyTimerStartTime) / 1000.0;
        if (PlayerInfo.PreviousEnergyTimerStartTime == 0) return (0, period);
        var points = Math.Round(elapsed / period, halves);
        var seconds = Math.Clamp(Math.Round(period - (elapsed - period * points)), 0, period);
        return ((int)Math.Min(points, int.MaxValue), (float)seconds);
    }

    // An ended countdown is still there while its point is added.
    private void OnEnergyChanged()
    {
        if (PlayerInfo.EnergyTimerPermanentlyDisabled) return;
        if (!PlayerInfo.IsMaxEnergy && EnergyTimer is null) StartEnergyTimer(EnergyPeriod);
        else if (PlayerInfo.IsMaxEnergy && EnergyTimer is { IsFinished: false }) StopEnergyTimer();
    }

    /// <summary>Decides whether energy comes back, which it does once the tutorial has explained it. The repair below counts from the next start on.</summary>
    private void DecideOnRegeneration()
    {
        LessonBook.LeaveOutWhatIsPast();
        PlayerInfo.EnergyTimerPermanentlyDisabled = TutorialController.FindByName("Tutorial7") is { IsComplete: false };

        // Players who had passed the old beginning see the stages that were added to it.
        if (TutorialController.FindByName("Tutorial8") is not { IsComplete: false } || TutorialController.FindByName("Tutorial2_0") is not { IsComplete: true } old) return;
        old.Children.AddRange(["Tutorial5", "Tutorial6", "Tutorial7"]);
        foreach (var name in (ReadOnlySpan<string>)["Tutorial2_0", "Tutorial2", "Tutorial5", "Tutorial6", "Tutorial7"])
            if (TutorialController.FindByName(name) is { } stage) stage.IsComplete = false;
    }

    /// <summary>Takes up the saved countdown, and fills the bar when a new day has begun.</summary>
    private void StartRegeneration()
    {
        EnergyTimer = PlayerInfo.GetLinkedTimer(EnergyTimerName);
        if (EnergyTimer is not null) Listen(EnergyTimer);
        var stats = GameController.Instance.GameStats;
        if (stats.NeedToRestoreAllEnergy)
        {
            stats.NeedToRestoreAllEnergy = false;
            FillEnergy();
        }
        else if (EnergyTimer is null) Regenerate(MidpointRounding.ToEven);
    }

    private void FillEnergy()
    {
        GameController.Instance.GameStats.EnergyRestoredTime = TimeService.CurSystemTime;
        IncrementEnergy(PlayerInfo.GetCurrentMaxEnergy(), false, ResourceAnalytics.ItemType.Timer);
    }

    /// <summary>Fills the bar at midnight, and has the town look for the new day's present: a game may stay open for days.</summary>
    private void StartEndOfDay()
    {
        var timer = new Timer(PlayerInfoModel.EndDayEnergyRecoverTimer, Math.Max(SecondsToMidnight, ShortestDay)) { DontSave = true };
        timer.OnTimerFinished += _ =>
        {
            if (!PlayerInfo.EnergyTimerPermanentlyDisabled) FillEnergy();
            GameController.Instance.GameStats.NeedToShowDailyBonus = true;
            StartEndOfDay();
        };
        timer.Start();
    }

    private static float SecondsToMidnight
    {
        get
        {
            var now = TimeService.CurSystemTimeDT;
            return (float)(now.Date.AddDays(1) - now).TotalSeconds;
        }
    }
}
