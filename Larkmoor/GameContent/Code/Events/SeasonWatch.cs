using Larkmoor.Economy;
using Larkmoor.Models;

namespace Larkmoor.Events;

/// <summary>What a <see cref="SeasonWatch"/> has to know and to do.</summary>
internal interface ISeason
{
    /// <summary>Under this name the start of its last run is kept.</summary>
    string Key { get; }
    int MinLevel { get; }
    DateTimeIntervals Dates { get; }
    bool IsActive { get; set; }
    void StartCampaign();
    void EndCampaign();
}

/// <summary>Starts and ends a season's runs as its dates say, as soon as the player has its level.</summary>
/// <param name="timers">What the names of its timers begin with.</param>
/// <param name="timersEnd">What they end with, where several seasons are alike.</param>
internal sealed class SeasonWatch(ISeason season, string timers, string timersEnd = "")
{
    private bool waitsForLevel;

    /// <summary>The countdown to the end of the run that is on.</summary>
    internal Timer? Current { get; private set; }

    /// <summary>The countdown to when a run can begin.</summary>
    internal Timer? Next { get; private set; }

    /// <summary>Ends what must not outlast the beginning of a run.</summary>
    internal Action? BeforeStart { get; init; }

    private static PlayerInfoModel Player => PlayerController.Instance.PlayerInfo;

    /// <summary>Finds out what is on now, and waits for the next change.</summary>
    internal void Look()
    {
        if (waitsForLevel) return;
        if (Player.Level < season.MinLevel)
        {
            season.IsActive = false;
            waitsForLevel = true;
            Player.OnLevelChanged += OnLevelChanged;
            return;
        }
        var current = season.Dates.GetCurrentInterval(season.Key, TimeService.CurSystemTime);
        if (IsRun(current))
        {
            if (season.IsActive) GoOn();  // one that has ended stays so, whatever the clock says
        }
        else if (season.IsActive) season.EndCampaign();
        else if (current != -1)
        {
            BeforeStart?.Invoke();
            season.StartCampaign();
        }
        WaitForNext();
    }

    /// <summary>Ends a run whose time is over, when its own countdown has not come to it yet.</summary>
    internal void EndIfOver()
    {
        if (season.IsActive && !IsRun(season.Dates.GetCurrentInterval(season.Key, TimeService.CurSystemTime))) season.EndCampaign();
    }

    /// <summary>Whether an interval is that of the last run.</summary>
    private bool IsRun(int interval) => interval != -1 && interval == season.Dates.GetInterval(DateTimeIntervals.LastStart(season.Key));

    /// <summary>Waits for the end of a run that has begun.</summary>
    internal void GoOn()
    {
        season.IsActive = true;
        Current?.Stop(false);
        Current = season.Dates.WakeAtEnd(NameOf("Current"), season.Key, () =>
        {
            Current = null;
            Look();
        });
    }

    internal void EndRun()
    {
        Current?.Stop(false);
        Current = null;
    }

    internal void Stop()
    {
        Current?.Stop(false);
        Next?.Stop(false);
    }

    private void WaitForNext()
    {
        Next?.Stop(false);
        Next = season.Dates.GetNextIntervalStart(TimeService.CurSystemTime) is not -1 and var next ? DateTimeIntervals.Wake(NameOf("Next"), next, () =>
        {
            Next = null;
            Look();
        }) : null;
    }

    private string NameOf(string timer) => $"{timers}{timer}CampaignTimer{timersEnd}";

    private void OnLevelChanged()
    {
        waitsForLevel = false;
        Player.OnLevelChanged -= OnLevelChanged;
        Look();
    }
}
