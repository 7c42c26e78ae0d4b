namespace Larkmoor;

/// <summary>The game's clock: the server's time, carried on by the device.</summary>
public static class TimeService
{
    /// <summary>Local time in milliseconds.</summary>
    public static long CurSystemTime => 0;
    public static DateTime CurSystemTimeDT => default;
    public static DateTime CurSystemTimeDTUTC => default;
    public static bool Initialized { get; private set; }

    public static void Init(bool useNetwork, Action<bool> onComplete) => onComplete(Initialized = true);
    public static void ReInit() { }
}
