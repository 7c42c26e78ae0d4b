using Newtonsoft.Json;

namespace Larkmoor.Models;

/// <summary>The reminders that the device shows while the game is closed, and the hours in which it shall be quiet.</summary>
[TypeTag("Reminders")]
public sealed class PushSettingsModel() : DataNode("PushSettingsModel")
{
    public const string Path = "Settings.PushSettingsModel";

    /// <summary>What becomes of a reminder at night.</summary>
    public enum NightCorrectMode
    {
        /// <summary>It is sent all the same.</summary>
        None = 0,

        /// <summary>It waits for the morning.</summary>
        Correct = 1,

        /// <summary>It is dropped.</summary>
        Ignore = 2,
    }

    [JsonProperty("nightStartHour")] public int NightStartHour { get; private set; } = 23;
    [JsonProperty("nightEndHour")] public int NightEndHour { get; private set; } = 9;

    /// <summary>Minutes between those that waited for the morning.</summary>
    [JsonProperty("afterNightIntersectionOffset")] public int AfterNightIntersectionOffset { get; private set; } = 30;
    [JsonProperty] private List<PushItem> pushes = [];

    public override NodeStorageType StorageType => NodeStorageType.AlwaysStatic;

    public PushItem? GetPush(string id) => pushes.Find(p => p.ID == id);
    public bool IsNight(DateTime time) => time.Hour >= NightStartHour || time.Hour < NightEndHour;
    public bool IsNight(double seconds) => IsNight(After(seconds));

    /// <summary>The seconds until a reminder may be sent that is due in <paramref name="delta"/> seconds.</summary>
    /// <param name="index">How many of this schedule were moved before: they come one after the other.</param>
    public double Correct(double delta, int index)
    {
        var time = After(delta);
        if (IsNight(time))
        {
            if (time.Hour >= NightStartHour) time = time.AddDays(1);
            time = time.Date.AddHours(NightEndHour).AddMinutes(index * AfterNightIntersectionOffset);
        }
        return (time - TimeService.CurSystemTimeDT).TotalSeconds;
    }

    private static DateTime After(double seconds) => TimeService.CurSystemTimeDT.AddSeconds(Math.Truncate(seconds));

    public sealed class PushItem
    {
        public string ID = "";

        /// <summary>Hours that are added to the time at which the game would send the reminder.</summary>
        public float Offset;
        [TextId] public string MessageID = "";
        public NightCorrectMode NightCorrectMode;
    }
}
