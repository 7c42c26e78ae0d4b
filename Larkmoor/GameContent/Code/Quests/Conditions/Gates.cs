using System.Globalization;
using Larkmoor.Economy;
using Newtonsoft.Json;
using Locale = Larkmoor.UI.LocalizationManager.Locale;

namespace Larkmoor.Quests;

/// <summary>Never holds: with a life time, the quest is a pause.</summary>
[TypeTag(nameof(BlockCondition))]
[WrittenAs("", "")]
public sealed class BlockCondition : BasicQuestCondition
{
    public override bool Init() => false;
}

/// <summary>Holds in some languages. One that is not listed is no obstacle.</summary>
[TypeTag(nameof(BlockByLocaleCondition))]
public sealed class BlockByLocaleCondition : BasicQuestCondition
{
    public Dictionary<Locale, bool> availableLocales = Enum.GetValues<Locale>().ToDictionary(static locale => locale, static _ => true);

    protected override IEnumerable<string> Words => availableLocales.Keys.Select(static locale => locale.ToString());
    public override bool Init() => Completed = availableLocales.GetValueOrDefault(InstancesManager.LocalizationManager?.CurLocalization?.Language ?? Locale.None, true);

    public override object Clone()
    {
        var clone = (BlockByLocaleCondition)base.Clone();
        clone.availableLocales = new(availableLocales);
        return clone;
    }
}

/// <summary>Holds by chance, drawn at each start of the game.</summary>
[TypeTag(nameof(BlockByRandomCondition))]
[WrittenAs(@"(?<CompleteProbability>\d+%)", "20%")]
public sealed class BlockByRandomCondition : BasicQuestCondition
{
    public float CompleteProbability = 1;

    public override bool Init() => Completed = Randomizer.GetRandValue(0f, 1f) < CompleteProbability;
}

/// <summary>Holds at certain times, or for those who have played or been away for so long.</summary>
[TypeTag(nameof(BlockByTimeCondition))]
public sealed class BlockByTimeCondition : BasicQuestCondition
{
    public int DaysAbsence, DaysPlaying;

    /// <summary>With an end alone it holds until then, with a start alone never.</summary>
    public string StartDate = "", EndDate = "";

    /// <summary>The first day is 1.</summary>
    public int DaysSinceFirstStart;
    public bool BlockByDayOfWeek;
    public DayOfWeek DayOfWeek = DayOfWeek.Monday;

    [JsonIgnore] public DateTime StartDateDeserialized, EndDateDeserialized;

    public override bool Init()
    {
        (StartDateDeserialized, EndDateDeserialized) = (Parse(StartDate), Parse(EndDate));
        return Completed = GameController.IsSimulation || Check(GameController.Instance.GameStats);
    }

    private static DateTime Parse(string date) => DateTime.TryParse(date, CultureInfo.InvariantCulture, out var parsed) ? parsed : DateTime.MinValue;

    public override bool OnNotify(object? source, GameController.EventType etype) =>
        etype == GameController.EventType.AppTimesChanged && source is GamePlayingStatsData stats ? Completed = Check(stats) : Completed;

    private bool Check(GamePlayingStatsData stats)
    {
        var now = TimeService.CurSystemTimeDT;
        if (StartDateDeserialized != EndDateDeserialized && (now < StartDateDeserialized || now > EndDateDeserialized)) return false;
        return (!BlockByDayOfWeek || now.DayOfWeek == DayOfWeek) && GetDiffToComplete(stats, out _, out _, out _);
    }

    /// <summary>Whether somebody has played and been away long enough, and how many days are missing.</summary>
    public bool GetDiffToComplete(GamePlayingStatsData stats, out int daysAbsence, out int daysPlaying, out int daysSinceFirstStart)
    {
        (daysAbsence, daysPlaying, daysSinceFirstStart) = (DaysAbsence - stats.AbsenceDays, DaysPlaying - stats.StartupDays, DaysSinceFirstStart - stats.GetDaysSinceFirstStart());
        return (DaysAbsence == 0 || daysAbsence <= 0) && (DaysPlaying == 0 || daysPlaying <= 0) && (DaysSinceFirstStart == 0 || daysSinceFirstStart <= 0);
    }
}
