using System.Globalization;
using System.Runtime.InteropServices;

namespace Engine;

public enum Reachability { NotReachable = 0, CarrierNetwork = 1, LocalNetwork = 2 }

/// <summary>The computer that the game runs on: facts, notices, and what can be asked of the system.</summary>
public static class Device
{
    /// <summary>The preference in which the program may remember the first <see cref="Id"/>. It is the way back to that when its file is spoilt.</summary>
    public const string FirstId = "deviceID";

    private const int Windows = 1, MacOS = 2, Linux = 3;
    private const float LongestWaitForRest = 3;
    private static readonly TimeSpan longestFrame = TimeSpan.FromSeconds(10);

    private static float? collectBy;
    private static readonly CultureInfo culture = CultureInfo.CurrentUICulture;
    private static string? id, model;
    private static bool paused, quitting, memoryWasHigh;
    private static float nextMemoryLook;
    private static volatile bool endAsked;
    private static float? unseenFor;
    private static PosixSignalRegistration[] signals = [];

    /// <summary>Made at random once for each installation. Accounts are tied to it, so only the player can read the file.</summary>
    public static string Id => id ??= LoadId();
    public static string Model => model ??= ReadModel();
    public static string Name => Environment.MachineName;
    public static string SystemText => RuntimeInformation.OSDescription;

    /// <summary>"en", "fr"; with the region where that makes a written language of its own: "pt-BR", "zh-TW".</summary>
    public static string Language => AskedLanguage ?? culture.TwoLetterISOLanguageName switch
    {
        "iv" => "en",
        "pt" or "zh" => culture.Name,
        var language => language,
    };

    /// <summary>What a host or a developer wants to hear instead of the system's language.</summary>
    internal static string? AskedLanguage { get; set; }

    /// <summary>The language's English name.</summary>
    public static string SystemLanguageName => CultureInfo.GetCultureInfo(Language).EnglishName;
    public static int MemoryMb => (int)(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20);
    public static int PlatformNumber => OperatingSystem.IsWindows() ? Windows : OperatingSystem.IsMacOS() ? MacOS : Linux;
    public static Reachability Reachability => Faults.Current.Offline ? Reachability.NotReachable : Reachability.LocalNetwork;

    /// <summary>The device's own clock, which players can set.</summary>
    public static DateTime UtcNow => HostTime?.Invoke() ?? DateTime.UtcNow + Ahead;

    /// <summary>By how much a developer has put the clock forward.</summary>
    internal static TimeSpan Ahead { get; set; }

    /// <summary>The clock of a host that steps the game by hand.</summary>
    internal static Func<DateTime>? HostTime { get; set; }

    /// <summary>True when the window has been minimised, false when it is back; always in turns. No frame runs in between. A computer that slept counts, too.</summary>
    public static event Action<bool>? Paused;

    /// <summary>Raised several times a second while the window is minimised: what has to go on then cannot wait for frames.</summary>
    public static event Action? Asleep;
    public static event Action? LowMemory;

    /// <summary>The player or the system wants the program to end, and it will: the last chance to save. See also <see cref="GoOnUnseen"/>.</summary>
    public static event Action? CloseRequested;

    /// <summary>The program is over; no further frame runs.</summary>
    internal static bool Ended { get; private set; }

    /// <summary>Something reported that memory runs out; the next frame tells the game.</summary>
    internal static bool MemoryIsLow { get; set; }

    /// <summary>The window has gone, while the program has a last word with somebody: nothing is drawn and nothing is heard.</summary>
    internal static bool Unseen => unseenFor is not null;

    /// <summary>Ends the program after this frame, without <see cref="CloseRequested"/>: whoever calls this has saved, or does not want to.</summary>
    public static void Quit() => quitting = true;

    /// <summary>
    /// For a handler of <see cref="CloseRequested"/> that needs answers. The window goes at once; frames go on until <see cref="Quit"/>, for so many
    /// seconds at most, or until somebody asks for the end again.
    /// </summary>
    public static void GoOnUnseen(float seconds)
    {
        unseenFor = seconds;
        Audio.Suspend();
        BackEnd.Window.Hide();
        FolderLock.TellOfEnd();
    }

    /// <summary>
    /// Has what nothing refers to any more collected soon, while the game goes on. Without a window it is left to the runtime: a test would spend a
    /// fifth of its time on it.
    /// </summary>
    public static void CollectMemory()
    {
        if (BackEnd.Graphics is not HeadlessGraphics) collectBy ??= Clock.RealTime + LongestWaitForRest;
    }

    /// <summary>Collecting slows frames down, so it waits for the game to be at rest.</summary>
    internal static void CollectIfAsked()
    {
        if (collectBy is not { } latest || Clock.Rate >= Clock.FullRate && Clock.RealTime < latest) return;
        collectBy = null;
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: false);
    }

    /// <summary>Opens a web or mail address in the player's own program for it; false for any other kind, and when there is none.</summary>
    public static bool OpenAddress(string url) =>
        Uri.TryCreate(url, UriKind.Absolute, out var address) && address.Scheme is "http" or "https" or "mailto" && Launcher.Open(address.AbsoluteUri);

    /// <summary>Shows a file in the system's file manager.</summary>
    /// <param name="unshown">Called when there is none, which may turn out a little later.</param>
    public static void ShowFile(string path, Action? unshown = null)
    {
        if (File.Exists(path)) Launcher.Show(Path.GetFullPath(path), unshown);
    }

    public static void CopyText(string text) => BackEnd.Window.ClipboardText = text;

    /// <summary>Lets the system's signals to end count as close requests, as long as the program runs.</summary>
    internal static void HeedSignals()
    {
        signals = [PosixSignalRegistration.Create(PosixSignal.SIGTERM, Heed), PosixSignalRegistration.Create(PosixSignal.SIGINT, Heed)];

        static void Heed(PosixSignalContext signal)
        {
            signal.Cancel = true;
            endAsked = true;
        }
    }

    /// <summary>Whether a frame may run now. It may not while the window is minimised, nor once the program has ended.</summary>
    internal static bool Awake(in WindowState window)
    {
        if (Ended) return false;
        if (!quitting && (window.CloseRequested || endAsked))
        {
            endAsked = false;
            var again = Unseen;
            if (!again) Guard.Each(CloseRequested);
            quitting |= again || !Unseen;
        }
        if (unseenFor is { } left)
        {
            unseenFor = left - Clock.RealDelta;
            quitting |= left <= 0;
        }
        if (quitting)
        {
            Ended = true;
            Preferences.Save();
            return false;
        }
        // What is minimised from the start still gets its first frame: before it there is no game that could be paused.
        if (!window.Minimised || Clock.Frame == 0 || Unseen) return true;
        Pause();
        Guard.Each(Asleep);
        Notices.ShowDue();
        return false;
    }

    /// <summary>Tells how long no frame could run. After more than some seconds nobody has been playing: the lid was closed, or the system held the program up.</summary>
    internal static void WasHeldUp(TimeSpan time)
    {
        if (time >= longestFrame && Clock.Frame > 0 && !Ended && !Unseen) Pause();
    }

    private static void Pause()
    {
        if (paused) return;
        paused = true;
        Guard.Each(Paused, true);
        Audio.Suspend();
        Preferences.Save();
    }

    /// <summary>Tells the game early in a frame what has happened to the device since the last one.</summary>
    internal static void RaiseNotices()
    {
        if (paused && !Unseen)
        {
            paused = false;
            Notices.PutTitleBack();
            Guard.Each(Paused, false);
        }
        if (HostTime is null && Clock.RealTime >= nextMemoryLook) LookAtMemory();
        if (MemoryIsLow)
        {
            MemoryIsLow = false;
            Guard.Each(LowMemory);
        }
    }

    private static void LookAtMemory()
    {
        nextMemoryLook = Clock.RealTime + 10;
        var memory = GC.GetGCMemoryInfo();
        var high = memory.MemoryLoadBytes > memory.HighMemoryLoadThresholdBytes;
        MemoryIsLow |= high && !memoryWasHigh;
        memoryWasHigh = high;
    }

    private static string LoadId()
    {
        var path = Path.Combine(App.PersistentFolder, "device-id");
        try
        {
            if (File.Exists(path) && Guid.TryParse(File.ReadAllText(path), out var known)) return known.ToString("N");
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warn($"The device's id could not be read: {e.Message}");
        }
        var made = (Guid.TryParse(Preferences.Get(FirstId, ""), out var remembered) ? remembered : Guid.NewGuid()).ToString("N");
        try
        {
            Files.Replace(path, stream => stream.Write(System.Text.Encoding.ASCII.GetBytes(made)), ownerOnly: true);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warn($"The device's id could not be kept: {e.Message}");
        }
        return made;
    }

    private static string ReadModel()
    {
        const string ProductName = "/sys/class/dmi/id/product_name";
        try
        {
            if (File.Exists(ProductName)) return File.ReadAllText(ProductName).Trim();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            // Some systems keep it to themselves; the kind of computer will do.
        }
        return $"{RuntimeInformation.OSArchitecture} computer";
    }
}
