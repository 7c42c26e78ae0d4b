using System.Security.Cryptography;
using System.Text;
using Newtonsoft.Json;

namespace Larkmoor.Frame;

/// <summary>The device's names, and small questions that several windows ask.</summary>
public static class LMHelper
{
    private const string HistoryKey = "DID_History";

    public static string GetDeviceID() => Device.Id;

    /// <summary>Tells devices apart in logs and reports. The id itself would let whoever reads it into the account.</summary>
    public static string GetShortID(string deviceId) =>
        deviceId.Length == 0 ? "" : Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(deviceId)), 0, 4);

    /// <summary>The id that this device had first. An account belongs to it for as long as the installation lasts.</summary>
    public static string GetFirstDeviceID()
    {
        var id = Preferences.Get(Device.FirstId, "");
        if (id.Length > 0) return id;
        id = LatestOf(Preferences.Get(HistoryKey, ""));
        if (id.Length == 0) id = GetDeviceID();
        Preferences.Delete(HistoryKey);
        Preferences.Set(Device.FirstId, id);
        Preferences.Save();
        return id;
    }

    /// <summary>Days and hours while more than a day is left, then hours, minutes and seconds.</summary>
    public static string GetRemainingTimeStringDays(Timer timer)
    {
        var left = TimeSpan.FromMilliseconds(timer.RemainingTimeMs);
        return left > TimeSpan.FromDays(1)
            ? $"{left.Days} {LocalizationManager.GetLocalizedString("ID_Text_Day", true)} {left.Hours} {LocalizationManager.GetLocalizedString("ID_Text_Hour", true)}"
            : timer.GetRemainingTimeString(true, true);
    }

    /// <summary>Older versions kept a list of ids, the newest last.</summary>
    private static string LatestOf(string history)
    {
        if (history.Length == 0) return "";
        try
        {
            return Stored.Outside.Read<List<string>>(history) is [.., var latest] ? latest ?? "" : "";
        }
        catch (JsonException e)
        {
            Log.Error($"Failed to deserialize devices history: {e.Message}");
            return "";
        }
    }
}
