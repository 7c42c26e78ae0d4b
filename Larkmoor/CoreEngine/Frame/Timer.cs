/*
 * Pairs a named countdown, which tells its listeners when it is stopped, with a single shared
 * controller that is made on first use.
 */
namespace Larkmoor;

/// <summary>A named countdown on the game's clock.</summary>
public sealed class Timer
{
    public event Action<Timer>? OnTimerFinished;
    public event Action<Timer>? OnTick;
    public string Name { get; set; } = "";
    public long RemainingTimeMs => 0;
    public bool DontSave { get; set; }

    public Timer() { }
    public Timer(string name, long durationMs) => Name = name;

    public TimerLinkData? Start() => null;
    /// <summary>
    /// Listeners hear of the end before this returns. OnTick is emptied either way, while those on
    /// OnTimerFinished stay hooked up.
    /// </summary>
    public void Stop(bool fireCompleteEvent)
    {
        if (fireCompleteEvent) OnTimerFinished?.Invoke(this);
        OnTick = null;
    }
}

public sealed class TimerLinkData;

/// <summary>All countdowns that run.</summary>
public sealed class TimersController
{
    private static TimersController? instance;

    /// <summary>
    /// Reading this makes the controller; ask IsExist to find out without making one.
    /// </summary>
    public static TimersController Instance => instance ??= new TimersController();
    public static bool IsExist => instance is not null;
    public static void Create() => instance = new TimersController();
    public static void Dispose() => instance = null;
    public Timer? GetTimer(string name) => null;
}
