using Newtonsoft.Json;

namespace Larkmoor.UI;

/// <summary>
/// Windows that would pile up on one another, such as those at the return to the town, are shown one at a time: the smallest priority number first,
/// among equals the one that came first. One that is shown stays until it closes, whoever comes.
/// </summary>
public sealed class WindowsQueue
{
    public sealed class PriorityClusters(int priority)
    {
        public readonly int priority = priority;

        /// <summary>In order of arrival.</summary>
        public readonly List<LMViewController> clusters = [];
    }

    private static WindowsQueue? instance;

    private readonly List<PriorityClusters> MyQueue = [];
    private readonly WindowPrioritySettingsModel? PriorityModel;
    private LMViewController? shown;
    private int nextStep = -1;
    private float heldUntil;

    private WindowsQueue()
    {
        PriorityModel = CurrentGameState.Instance?.GetModel(WindowPrioritySettingsModel.Path) as WindowPrioritySettingsModel;
        LevelsManager.OnLevelEnding += LevelEnding;
    }

    public static WindowsQueue Instance => instance ??= new WindowsQueue();

    /// <summary>Whether a window is open, or due.</summary>
    public bool IsBusy => MyQueue.Count > 0;

    /// <summary>Something in the scene is to be seen first: for so many seconds no further window comes.</summary>
    public void Hold(float seconds) => heldUntil = MathF.Max(heldUntil, Clock.RealTime + seconds);

    /// <summary>For whatever is to open by itself and does not wait in the queue: lasts until for so many seconds no window was open or due there.</summary>
    public IEnumerator<Wait> Calm(float seconds)
    {
        var calm = 0f;
        do
        {
            yield return Wait.NextFrame;
            calm = IsBusy ? 0 : calm + Clock.Delta;
        }
        while (IsBusy || calm < seconds);
    }

    /// <summary>False when the window does not wait, and the caller shows it.</summary>
    public bool Show(LMViewController window, bool forceAdd)
    {
        if (!forceAdd && PriorityModel?.IsWindowInclude(window) is not true) return false;
        Add(window);
        if (!shown.Exists && nextStep == -1) ShowNextFrame();
        return true;
    }

    private void Add(LMViewController window)
    {
        var priority = PriorityModel?.GetPriority(window) ?? WindowPrioritySettingsModel.LowestPriority;
        var place = MyQueue.FindIndex(c => c.priority >= priority);
        if (place < 0) place = MyQueue.Count;
        if (place == MyQueue.Count || MyQueue[place].priority != priority) MyQueue.Insert(place, new PriorityClusters(priority));
        if (MyQueue[place].clusters.Contains(window)) return;
        MyQueue[place].clusters.Add(window);
        window.OnHideWindow += WindowHides;
        window.OnWindowClosed += WindowEnded;
        window.OnWindowDestroyed += WindowEnded;
    }

    private void Remove(ViewController window)
    {
        window.OnHideWindow -= WindowHides;
        window.OnWindowClosed -= WindowEnded;
        window.OnWindowDestroyed -= WindowEnded;
        foreach (var cluster in MyQueue) cluster.clusters.RemoveAll(w => w == window);
        MyQueue.RemoveAll(static c => c.clusters.Count == 0);
        if (shown == window) shown = null;
    }

    /// <summary>Shows the first window of the queue in the next frame, also while game time stands still or a scene ends.</summary>
    private void ShowNextFrame() => nextStep = Tweens.AfterFrames(null, 1, ShowFirstWindowInQueue).SurviveClear().Id;

    private void ShowFirstWindowInQueue()
    {
        nextStep = -1;
        if (MyQueue.Count == 0) return;
        if (heldUntil - Clock.RealTime is > 0 and var rest)
        {
            nextStep = Tweens.AfterSeconds(null, rest, ShowFirstWindowInQueue).Unscaled().SurviveClear().Id;
            return;
        }
        shown = MyQueue[0].clusters[0];
        shown.ShowImpl();
    }

    /// <summary>Takes a window out of the queue that is closed before its turn.</summary>
    private void WindowHides(ViewController window)
    {
        if (window != shown) Remove(window);
    }

    private void WindowEnded(ViewController window)
    {
        var wasShown = window == shown;
        Remove(window);
        if (!wasShown) return;
        if (window.State == ViewController.WindowState.Hidden) ShowFirstWindowInQueue();
        else ShowNextFrame();  // it was destroyed, perhaps with its whole scene, and then nothing is to follow
    }

    private void LevelEnding()
    {
        while (MyQueue.Count > 0) Remove(MyQueue[0].clusters[0]);
        Tweens.Cancel(nextStep);
        nextStep = -1;
        heldUntil = 0;
    }
}

/// <summary>Which windows wait in the queue, and how urgent each is.</summary>
[TypeTag("WindowPriorities")]
public sealed class WindowPrioritySettingsModel() : DataNode("WindowPrioritySettingsModel")
{
    public const string Path = "Settings.WindowPrioritySettingsModel";

    /// <summary>The priority of windows without an entry.</summary>
    public const int LowestPriority = 10000;
    public const int HighestPriority = 0;

    public sealed class PriorityInfo
    {
        [JsonProperty] public string name = "";

        /// <summary>Smaller numbers come first.</summary>
        [JsonProperty] public int priority;

        public static PriorityInfo CreatePriorityInfo(string n, int p) => new() { name = n, priority = p };
        public PriorityInfo Clone() => CreatePriorityInfo(name, priority);

        /// <summary>The entry may name the class with its namespace.</summary>
        internal string ShortName => name[(name.LastIndexOf('.') + 1)..];
        internal bool Names(LMViewController window) => name.AsSpan(name.LastIndexOf('.') + 1).SequenceEqual(window.GetType().Name);
    }

    [JsonProperty] public List<PriorityInfo> Priority = [];

    public override NodeStorageType StorageType => NodeStorageType.AlwaysStatic;

    /// <summary>Reports entries that name no window: a misspelt one would not wait for the others.</summary>
    public override IEnumerable<(string, string)> FindMistakes()
    {
        var windows = typeof(LMViewController).Assembly.GetTypes().Where(typeof(LMViewController).IsAssignableFrom).Select(static type => type.Name).ToHashSet();
        foreach (var (i, entry) in Priority.Index())
            if (!windows.Contains(entry.ShortName)) yield return ($"{nameof(Priority)}[{i}].{nameof(entry.name)}", $"there is no window {entry.name}{Nearest.Hint(entry.ShortName, windows)}");
    }

    public bool IsWindowInclude(string name) => Priority.Exists(p => p.name == name);
    public bool IsWindowInclude(LMViewController window) => Priority.Exists(p => p.Names(window));
    public int GetPriority(LMViewController window) => Priority.Find(p => p.Names(window))?.priority ?? LowestPriority;
}
