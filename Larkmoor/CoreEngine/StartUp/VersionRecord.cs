using Newtonsoft.Json;

[assembly: TypeTag("Versions", typeof(List<Larkmoor.StartUp.LarkmoorGameSettings.AppVersion>))]

namespace Larkmoor.StartUp;

/// <content>Remembers for each platform which version last ran with this save.</content>
public sealed partial class LarkmoorGameSettings
{
    private const string VersionsKey = "CurrentAppVersion";
    private const int Android = 11;

    [JsonObject(MemberSerialization.OptIn)]
    public sealed class AppVersion
    {
        [JsonProperty] public int Platform = Android;
        [JsonProperty] public string Version = "";
    }

    /// <summary>An update has brought a present that was not taken yet. Kept in the save.</summary>
    public static bool OwesPresent { get => Present.Flag; set => Present.Flag = value; }
    private static SaveFlag Present => CurrentGameState.Instance.GenericDataStorage.GetSafeData("UpdatePresent", static () => new SaveFlag());

    /// <summary>Finds out whether this is the first start of this save here, or the first since an update.</summary>
    public void CheckUpdateStatus()
    {
        ResetUpdateStatus();
        var versions = CurrentGameState.Instance.GenericDataStorage.GetSafeData(VersionsKey, static () => new List<AppVersion>())!;
        var recorded = versions.Find(static v => v.Platform == Device.PlatformNumber);
        if (recorded is null)
        {
            versions.Add(new AppVersion { Platform = Device.PlatformNumber, Version = App.Version });
            firstStart = firstStartAfterUpdate = true;
            return;
        }
        try
        {
            firstStartAfterUpdate = Version.Parse(recorded.Version) < Version.Parse(App.Version);
        }
        catch (Exception e) when (e is ArgumentException or FormatException or OverflowException)
        {
            Log.Info($"Current version compare failed:{e.Message}");
            firstStart = firstStartAfterUpdate = true;
        }
        recorded.Version = App.Version;
        if (firstStartAfterUpdate && !firstStart) OwesPresent = true;
    }
}
