using System.Globalization;

namespace Larkmoor.Frame;

/// <summary>
/// The game's clock: the server's time, carried on by the device's. It stands still within a frame. Game rules read it, never the device's
/// own clock, which players can set.
/// </summary>
public static class TimeService
{
    /// <summary>A larger step of the device's clock from one frame to the next means that somebody has set it.</summary>
    private static readonly TimeSpan frameDeltaThreshold = TimeSpan.FromMilliseconds(10000);

    /// <summary>No server can tell an earlier time.</summary>
    private static readonly DateTime earliest = new(2020, 1, 1);

    private static long curSystemTicks, curSystemTime, curSystemTimeUTC;
    private static double curSystemTimeSec;
    private static DateTime curSystemTimeDT, curSystemTimeDTUTC;

    private static long networkStartTicks, localTimeOffset, sessionTime;
    private static DateTime prevTime;
    private static int prevFrameNum;
    private static bool networkTimeMode, waitingForRetry;
    private static float lastTimeScale;
    private static object? curHandle;

    /// <summary>False before the first answer, and while the clock is being set right again.</summary>
    public static bool Initialized { get; private set; }

    /// <summary>How fast the game's time goes. While it stands still until the clock has been set, that is how fast it will go then.</summary>
    internal static float Pace
    {
        get => Initialized || Clock.Scale != 0 ? Clock.Scale : lastTimeScale;
        set
        {
            if (Initialized) Clock.Scale = value;
            else lastTimeScale = value;
        }
    }

    /// <summary>All texts with times are formatted with it.</summary>
    public static CultureInfo DefaultCulture { get; } = CultureInfo.GetCultureInfo("en-US");

    /// <summary>Local time in milliseconds since the year 1.</summary>
    public static long CurSystemTime { get { Step(); return curSystemTime; } }
    public static long CurSystemTimeUTC { get { Step(); return curSystemTimeUTC; } }
    public static double CurSystemTimeSec { get { Step(); return curSystemTimeSec; } }
    public static DateTime CurSystemTimeDT { get { Step(); return curSystemTimeDT; } }
    public static DateTime CurSystemTimeDTUTC { get { Step(); return curSystemTimeDTUTC; } }

    private static DateTime DeviceTime => Device.UtcNow.ToLocalTime();

    public static DateTime DateTimeFromMilliseconds(long ms) => new(ms * TimeSpan.TicksPerMillisecond);
    public static DateTime DateTimeFromMillisecondsUTC(long ms) => new(ms * TimeSpan.TicksPerMillisecond, DateTimeKind.Utc);
    public static long MillisecondsFromDateTime(DateTime dateTime) => dateTime.Ticks / TimeSpan.TicksPerMillisecond;

    /// <summary>Whether there is a date for it; what was stored elsewhere may be anything.</summary>
    public static bool IsDate(long ms) => ms >= 0 && ms < DateTime.MaxValue.Ticks / TimeSpan.TicksPerMillisecond;

    /// <summary>The last Monday's midnight; today's on a Monday.</summary>
    public static DateTime GetLastUtcMonday()
    {
        var today = CurSystemTimeDTUTC.Date;
        return today.AddDays(-((int)today.DayOfWeek + 6) % 7);
    }

    public static void Init(bool useNetwork, Action<bool> onComplete) => Init(useNetwork, (success, _) => onComplete(success));

    /// <summary>Sets the clock by the server or by the device.</summary>
    /// <returns>The handle of the request; none when the outcome was told inside the call.</returns>
    public static object? Init(bool useNetwork, Action<bool, object?> onComplete)
    {
        Initialized = false;
        networkTimeMode = useNetwork;
        Log.Info($"Initializing time service: {(useNetwork ? "network time" : "local time")}");
        if (!useNetwork)
        {
            var now = DeviceTime;
            localTimeOffset = now.Ticks - now.ToUniversalTime().Ticks;
            Start(0, now.Ticks - localTimeOffset, now);
            onComplete(true, null);
            return null;
        }
        if (!Extensions.CheckInternet())
        {
            onComplete(false, null);
            return null;
        }
        var handle = GlobalHandles.CreateHandle();
        InstancesManager.ExecuteCoroutine(AskServer(handle, onComplete));
        return handle;
    }

    /// <summary>For developers. The save keeps it, so what was started then goes on as if the time had passed.</summary>
    internal static void PutForward(TimeSpan time)
    {
        localTimeOffset += time.Ticks;
        if (CurrentGameState.Instance.GenericDataStorage.GetData<GenericData<long>>("LocalTimeOffset") is { } saved) saved.Data = localTimeOffset;
        Compose();
    }

    /// <summary>Goes on in a later frame, once the clock is set. Just after a pause it still tells when the player left.</summary>
    internal static IEnumerator<Wait> WhenSet(Action goOn)
    {
        do yield return Wait.NextFrame;
        while (!Initialized);
        goOn();
    }

    public static void OnPause() => ReInit();

    /// <summary>Sets the clock anew. The game stands still until that is done, however often the player has to try.</summary>
    public static void ReInit()
    {
        if (!CurrentGameState.IsExist) return;  // the game loads anew, and sets the clock by itself
        if (Clock.Scale != 0)
        {
            lastTimeScale = Clock.Scale;
            Clock.Scale = 0;
        }
        if (GlobalHandles.IsHandleActive(curHandle))
        {
            InputHelper.HideActivityView(curHandle!);
            GlobalHandles.CloseHandle(curHandle);
        }
        curHandle = Init(networkTimeMode, OnReInit);
        if (curHandle is not null) InputHelper.ShowActivityView(curHandle);
    }

    /// <summary>Gives up setting the clock anew, since the game loads anew.</summary>
    internal static void Leave()
    {
        GlobalHandles.CloseHandle(curHandle);
        if (lastTimeScale != 0) Clock.Scale = lastTimeScale;
        lastTimeScale = 0;
    }

    private static void OnReInit(bool success, object? handle)
    {
        if (handle is not null) InputHelper.HideActivityView(handle);
        if (success)
        {
            if (lastTimeScale != 0) Clock.Scale = lastTimeScale;
            lastTimeScale = 0;  // a pause that the game itself makes later is not for the clock to end
        }
        else if (!waitingForRetry)
        {
            waitingForRetry = true;
            Analytics.SendEvent("FailedToConnect");
            ServiceSilence.Tell(static () =>
            {
                waitingForRetry = false;
                ReInit();
            });
        }
    }

    private static IEnumerator<Wait> AskServer(object handle, Action<bool, object?> onComplete)
    {
        var settings = ServiceClient.Addresses;
        var request = WebRequest.Get($"{settings.FunctionsAddress}/api/GetTime?code={Uri.EscapeDataString(settings.FunctionsCode)}");
        yield return Wait.For(request);
        var open = GlobalHandles.IsHandleActive(handle);
        GlobalHandles.CloseHandle(handle);
        if (open) onComplete(Apply(request), handle);
    }

    private static bool Apply(WebRequest answer)
    {
        if (answer.Error != WebError.None)
        {
            Log.Info($"Failed to get network time: {answer.ErrorText}");
            return false;
        }
        if (!long.TryParse(answer.Text, CultureInfo.InvariantCulture, out var ticks) || ticks < earliest.Ticks || ticks > DateTime.MaxValue.AddYears(-1).Ticks)
        {
            Log.Info("Failed to get network time: the answer is no time");
            return false;
        }
        if (!CurrentGameState.IsExist)
        {
            Log.Error("Network time: CGS is not exists");
            return false;
        }
        var now = DeviceTime;
        // Fixed by the first start of a save: whoever travels, or changes the device's zone, does not move the game's days.
        localTimeOffset = CurrentGameState.Instance.GenericDataStorage.GetSafeData("LocalTimeOffset", () => new GenericData<long>(ZoneOffset(now, ticks))).Data;
        Start(ticks, 0, now);
        Log.Info("Network time initialized");
        Log.Info($"Current network time: {curSystemTimeDT}");
        Log.Info($"Current network time(UTC): {curSystemTimeDTUTC}");
        return true;
    }

    private static long ZoneOffset(DateTime now, long serverTicks)
    {
        const int Furthest = 14;
        var hours = MathF.Round((float)(now - new DateTime(serverTicks)).TotalHours);
        // Of a device whose date is wrong, at least the zone may be right.
        if (Math.Abs(hours) > Furthest) hours = MathF.Round((float)(now - now.ToUniversalTime()).TotalHours);
        return (long)hours * TimeSpan.TicksPerHour;
    }

    private static void Start(long networkTicks, long session, DateTime now)
    {
        (networkStartTicks, sessionTime, prevTime) = (networkTicks, session, now);
        Compose();
        Initialized = true;
    }

    /// <summary>Goes on by what has passed on the device since the last frame in which somebody asked.</summary>
    private static void Step()
    {
        if (!Initialized || prevFrameNum == Clock.Frame) return;
        var now = DeviceTime;
        var delta = now - prevTime;
        if (delta.Duration() >= frameDeltaThreshold && Clock.Frame == prevFrameNum + 1)
        {
            ReInit();
            return;
        }
        prevTime = now;
        prevFrameNum = Clock.Frame;
        sessionTime += delta.Ticks;
        Compose();
    }

    private static void Compose()
    {
        curSystemTicks = networkStartTicks + localTimeOffset + sessionTime;
        curSystemTime = curSystemTicks / TimeSpan.TicksPerMillisecond;
        curSystemTimeSec = curSystemTicks / (double)TimeSpan.TicksPerSecond;
        curSystemTimeDT = new DateTime(curSystemTicks, DateTimeKind.Local);
        curSystemTimeDTUTC = new DateTime(curSystemTicks - localTimeOffset, DateTimeKind.Utc);
        curSystemTimeUTC = curSystemTimeDTUTC.Ticks / TimeSpan.TicksPerMillisecond;
    }
}
