using System.Globalization;
using Larkmoor.Services;

namespace Larkmoor.BackEnd;

/// <content>One device at a time plays an account: two records tell which one has it, and since when.</content>
public sealed partial class PlayfabController
{
    private const string curDIDKey = "CurDID", lastTimeKey = "LastOverrideTime";

    /// <summary>Learns whether the account is this device's, and when it was taken last. One that nobody has, this device takes.</summary>
    public void CheckDeviceID(Action<bool, DateTime> onComplete, Action? onError)
    {
        if (!Logged)
        {
            onError?.Invoke();
            return;
        }
        // Everybody who plays the account can read the record, and the id itself, which older versions wrote, would let them into this device's own game.
        var id = LMHelper.GetFirstDeviceID();
        var own = Convert.ToHexString(Passwords.HashOfSecret(id));
        GetUserData(playFabID, [curDIDKey, lastTimeKey], (_, records) =>
        {
            var now = TimeService.CurSystemTimeDTUTC;
            var holder = records.Values.GetValueOrDefault(curDIDKey, "");
            var stored = long.TryParse(records.Values.GetValueOrDefault(lastTimeKey), CultureInfo.InvariantCulture, out var time) && TimeService.IsDate(time);
            var taken = stored ? TimeService.DateTimeFromMillisecondsUTC(time) : now;
            var conforms = holder.Length == 0 || holder == own || holder == id;
            if (holder.Length > 0 && holder != id && stored && taken <= now)
            {
                onComplete(conforms, taken);
                return;
            }
            // A claim from the future, by a clock that was ahead, would never grow old: its holder gets it anew.
            SetDeviceID(conforms || !stored ? own : holder, written =>
            {
                if (written) onComplete(conforms, taken < now ? taken : now);
                else onError?.Invoke();
            });
        }, error =>
        {
            Analytics.SendEvent("MultiLoginCheckDeviceError", ("ErrorCode", $"{error?.Code}"));
            onError?.Invoke();
        });
    }

    /// <summary>Gives the account to a device. The record is for this player's devices only.</summary>
    public void SetDeviceID(string deviceId, Action<bool>? onComplete) => SetUserData(new Dictionary<string, string>
    {
        [curDIDKey] = deviceId,
        [lastTimeKey] = TimeService.CurSystemTimeUTC.ToString(CultureInfo.InvariantCulture),
    }, Permission.Private, _ =>
    {
        Log.Info($"Cur device id applied: {LMHelper.GetShortID(deviceId)}");
        onComplete?.Invoke(true);
    }, error =>
    {
        Log.Error($"Failed to set cur device id: {error?.Report}");
        Analytics.SendEvent("MultiLoginSetDeviceError", ("ErrorCode", $"{error?.Code}"));
        onComplete?.Invoke(false);
    });

    /// <summary>Leaves the account to whoever comes next, unless another device has it.</summary>
    /// <param name="onEnd">Hears false when the account may still be this device's.</param>
    public void LeaveDevice(Action<bool> onEnd) => CheckDeviceID((conforms, _) =>
    {
        if (conforms) ResetDeviceID(onEnd);
        else onEnd(true);
    }, () => onEnd(false));

    /// <summary>Leaves the account to whoever comes next.</summary>
    public void ResetDeviceID(Action<bool>? onComplete) => SetDeviceID("", onComplete);
}
