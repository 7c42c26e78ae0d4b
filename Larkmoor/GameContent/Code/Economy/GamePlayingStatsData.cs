using Larkmoor.Quests;
using Newtonsoft.Json;

namespace Larkmoor.Economy;

/// <summary>When and how long somebody plays. Times are milliseconds of the game's clock.</summary>
[TypeTag("PlayStatistics")]
public sealed class GamePlayingStatsData
{
    public const string DataTypeName = "GamePlayingStatsData";

    private const double Day = 24 * 60 * 60_000, Hour = 60 * 60_000, Minute = 60_000;

    public long PreviousStartupTime, PreviousEndSessionTime, FirstStartupTime;

    /// <summary>When a new day last filled the energy. A game that is killed leaves no end of its session.</summary>
    public long EnergyRestoredTime;

    /// <summary>On how many days the game was started, and how many days ago the player had last been there.</summary>
    public int StartupDays, AbsenceDays;
    public bool WasRated;
    public int Rating, StartupDaysForRetention, QuestsDoneTotal;

    /// <summary>Starts and returns.</summary>
    public int NumSessions;

    /// <summary>Minutes.</summary>
    public float AverageSessionLength;

    /// <summary>The town has not looked yet whether there is a present to take.</summary>
    [JsonIgnore] public bool NeedToShowDailyBonus;

    /// <summary>A new day has begun since the last session ended.</summary>
    [JsonIgnore] public bool NeedToRestoreAllEnergy;
    [JsonIgnore] public bool FirstStart;
    private GameController? listensTo;
    private bool running;

    private static long Now => TimeService.CurSystemTime;

    /// <summary>A session begins.</summary>
    public void Init(GameController controller)
    {
        var now = Now;
        FirstStart = FirstStartupTime == 0;
        if (FirstStart) FirstStartupTime = now;
        if (PreviousStartupTime != 0)
        {
            AbsenceDays = Math.Min(DaysSince(ref PreviousStartupTime), DaysSince(ref PreviousEndSessionTime));
            NeedToShowDailyBonus = true;
        }
        if (DaysSince(ref PreviousStartupTime) != 0)
        {
            StartupDays++;
            StartupDaysForRetention++;
        }
        NumSessions++;
        PreviousStartupTime = now;
        if (PreviousEndSessionTime != 0) NeedToRestoreAllEnergy = Math.Min(DaysSince(ref PreviousEndSessionTime), DaysSince(ref EnergyRestoredTime)) > 0;
        else PreviousEndSessionTime = now;
        running = true;
        if (listensTo == controller) return;
        listensTo = controller;
        controller.OnQuestCompleted += OnQuestCompleted;
    }

    /// <summary>Notes the end of a session, once: the game may rest in the background and then be closed.</summary>
    public void OnSessionEnd()
    {
        if (!running) return;
        running = false;
        PreviousEndSessionTime = Now;
        AverageSessionLength = (float)((AverageSessionLength * (NumSessions - 1) + Moments.Since(ref PreviousStartupTime) / Minute) / NumSessions);
    }

    public void OnQuestCompleted(QuestModel.QuestData quest) => QuestsDoneTotal++;

    public float QuestsDoneMean => (float)QuestsDoneTotal / StartupDaysForRetention;
    public float MeanSessionsPerDay => (float)NumSessions / StartupDaysForRetention;
    public double GetPlayTimeInMinutes() => Moments.Since(ref FirstStartupTime) / Minute;
    public double GetMinutesSinceLastStart() => Moments.Since(ref PreviousStartupTime) / Minute;
    public double GetHoursSinceLastEnd() => Moments.Since(ref PreviousEndSessionTime) / Hour;

    /// <summary>The first day counts as 1.</summary>
    public int GetDaysSinceFirstStart() => DaysSince(ref FirstStartupTime) + 1;
    public int GetDaysSinceLastStart() => DaysSince(ref PreviousStartupTime) + 1;

    private static int DaysSince(ref long moment) => (int)(Math.Floor(Now / Day) - Math.Floor(Moments.Passed(ref moment) / Day));
}
