namespace Larkmoor.Frame;

/// <summary>All countdowns that run. The saved ones are a list in the game state.</summary>
public sealed class TimersController
{
    private static TimersController? instance;
    private readonly List<Timer> finished = [];

    private TimersController()
    {
        Timers = CurrentGameState.IsExist ? CurrentGameState.Instance.GenericDataStorage.GetSafeData("TimersList", () => new List<Timer>()) : [];
        InstancesManager.OnUpdate += Advance;
        InstancesManager.OnPause += OnPause;
        InstancesManager.OnNetworkStatusChanged += OnNetworkStatusChanged;
    }

    public static TimersController Instance
    {
        get
        {
            if (instance is null) Create();
            return instance!;
        }
    }

    public static bool IsExist => instance is not null;

    public List<Timer> Timers { get; }
    public List<Timer> RuntimeOnlyTimers { get; } = [];

    /// <summary>Takes over the timers of the current game state; those that ran out meanwhile end now.</summary>
    public static void Create()
    {
        Dispose();
        instance = new TimersController();
        instance.Advance();
    }

    /// <summary>Drops all handlers. The saved timers stay in the game state.</summary>
    public static void Dispose()
    {
        if (instance is not { } old) return;
        instance = null;
        InstancesManager.OnUpdate -= old.Advance;
        InstancesManager.OnPause -= old.OnPause;
        InstancesManager.OnNetworkStatusChanged -= old.OnNetworkStatusChanged;
        old.Timers.ForEach(t => t.Dispose());
        old.RuntimeOnlyTimers.ForEach(t => t.Dispose());
    }

    public Timer? GetTimer(string name) => Find(Timers, name) ?? Find(RuntimeOnlyTimers, name);

    /// <summary>False when the name is taken, or the time is up already.</summary>
    public bool AddTimer(Timer timer)
    {
        var list = timer.DontSave ? RuntimeOnlyTimers : Timers;
        if (Find(list, timer.Name) is not null)
        {
            Log.Warn($"Timer {timer.Name} already exists");
            return false;
        }
        if (timer.Advance()) return false;
        list.Add(timer);
        return true;
    }

    public void RemoveTimer(Timer timer) => _ = Timers.Remove(timer) || RuntimeOnlyTimers.Remove(timer);

    public void RemoveTimer(string name)
    {
        if (GetTimer(name) is { } timer) RemoveTimer(timer);
    }

    private void Advance()
    {
        if (!TimeService.Initialized) return;  // by a clock that stands at 0 every saved timer would have run out
        Advance(Timers);
        Advance(RuntimeOnlyTimers);
    }

    private void Advance(List<Timer> timers)
    {
        for (var i = 0; i < timers.Count; i++)
            if (timers[i].Advance()) finished.Add(timers[i]);
        for (var i = 0; i < finished.Count; i++) finished[i].Stop(true);
        finished.Clear();
    }

    private static Timer? Find(List<Timer> timers, string name)
    {
        foreach (var timer in timers)
            if (timer.Name == name) return timer;
        return null;
    }

    private void OnPause(bool pause)
    {
        if (!pause) TimeService.OnPause();
    }

    private void OnNetworkStatusChanged(Reachability before, Reachability now)
    {
        if (now == Reachability.NotReachable) TimeService.ReInit();
    }
}
