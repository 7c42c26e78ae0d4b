using System.Diagnostics;
using System.Globalization;
using SkiaSharp;

namespace Engine;

/// <summary>What a developer may ask of the program on its command line.</summary>
public sealed record DesktopOptions
{
    internal const int UsualWidth = 1366, UsualHeight = 768;

    /// <summary>The window's, in pixels.</summary>
    public (int Width, int Height)? Size { get; init; }
    public string? Scene { get; init; }

    /// <summary>Writes a picture to this file after a number of frames, all of one length, and ends.</summary>
    public string? Screenshot { get; init; }
    public int Frames { get; init; } = 30;

    /// <summary>Keeps saves and preferences in this folder instead of the player's own.</summary>
    public string? DataFolder { get; init; }

    /// <summary>Takes the place of the system's language: "de".</summary>
    public string? Language { get; init; }

    /// <summary>The day on which the game believes to start. Players' builds know nothing of it, or tomorrow's presents could be had today.</summary>
    public DateOnly? Date { get; init; }

    /// <summary>What is to go wrong; see <see cref="Faults"/>.</summary>
    public string Faults { get; init; } = "";

    /// <summary>Prints what can be asked on the command line, and starts no game.</summary>
    public bool Help { get; init; }

    public const string Usage = "--scene <name>  --size <width>x<height>  --screenshot <file.png> [--after <frames>]  --data <folder>  --language <code>"
        + "  --faults offline,disk-full,delay=<seconds>,fail=<part of an address or path>  --date <2027-12-24> (builds for debugging)";

    private static readonly string[] known =
    [
        "--scene", "--size", "--screenshot", "--after", "--data", "--language", "--faults",
#if DEBUG
        "--date",
#endif
    ];

    /// <exception cref="FormatException">An argument is unknown or has a wrong value.</exception>
    public static DesktopOptions Parse(string[] args)
    {
        var options = new DesktopOptions();
        for (var i = 0; i < args.Length; i++)
        {
            var name = args[i];
            if (name == "--help") return new DesktopOptions { Help = true };
            if (!known.Contains(name)) throw new FormatException($"{name} is unknown. Known are: {Usage}");
            if (++i == args.Length) throw new FormatException($"{name} needs a value. Known are: {Usage}");
            var value = args[i];
            options = name switch
            {
                "--scene" => options with { Scene = value },
                "--screenshot" => options with { Screenshot = value },
                "--data" => options with { DataFolder = Path.GetFullPath(value) },
                "--language" => options with { Language = value },
                "--faults" => options with { Faults = value },
                "--date" when DateOnly.TryParseExact(value, "yyyy-MM-dd", CultureInfo.InvariantCulture, DateTimeStyles.None, out var date) => options with { Date = date },
                "--after" => options with { Frames = int.Parse(value, CultureInfo.InvariantCulture) },
                "--size" when value.Split('x') is [var w, var h] =>
                    options with { Size = (int.Parse(w, CultureInfo.InvariantCulture), int.Parse(h, CultureInfo.InvariantCulture)) },
                _ => throw new FormatException($"{name} does not take '{value}'. Known are: {Usage}"),
            };
        }
        return options;
    }
}

/// <summary>Runs the game in a window.</summary>
public static class DesktopProgram
{
    private const float ScreenshotStep = 1 / 60f;
    private static readonly TimeSpan LookWhileAsleep = TimeSpan.FromMilliseconds(250);

    /// <summary>What is left of a frame for the display's own rhythm to end.</summary>
    private static readonly TimeSpan TooShortToWait = TimeSpan.FromMilliseconds(2);

    /// <summary>Opens the window, runs frames until the game ends, and returns the program's exit code.</summary>
    /// <param name="start">Prepares the game; the engine is ready by then, and no frame has run.</param>
    public static int Run(string title, string[] args, Action start)
    {
        DesktopOptions options;
        try
        {
            options = DesktopOptions.Parse(args);
            if (options.Help)
            {
                Console.WriteLine(DesktopOptions.Usage);
                return 0;
            }
            Faults.Current.Set(options.Faults);
        }
        catch (FormatException e)
        {
            Console.Error.WriteLine(e.Message);
            return 1;
        }
        ProxyBeyondHome.Install();
        MainThread.Claim();
        App.Describe(null, options.DataFolder, null);
        Device.AskedLanguage = options.Language;
        if (options.Date is { } date) Device.Ahead = date.ToDateTime(default) - DateTime.Today;
        using var only = FolderLock.Take(App.PersistentFolder);
        if (only is null)
        {
            Complain(title, $"{title} is running already.", $"{title} ist schon offen.");
            return 1;
        }
        WarmUp.Begin();
        if (Scenes.BuildList.Count == 0 || Assets.InstallationIsDamaged)
        {
            ComplainOfDamage(title);
            return 1;
        }
        DesktopWindow window;
        try { window = new DesktopWindow(title, options.Size); }
        catch (PlatformNotSupportedException e)
        {
            Complain(title, $"{title} needs a display and a graphics driver with OpenGL 3.3. ({e.Message})", $"{title} braucht einen Bildschirm und einen Grafiktreiber mit OpenGL 3.3. ({e.Message})");
            return 1;
        }
        using var opened = window;
        BackEnd.Window = window;
        BackEnd.Graphics = new DesktopGraphics(window);
        using var sound = options.Screenshot is null ? new DesktopSound() : null;
        if (sound is not null) BackEnd.Sound = sound;
        try { start(); }
        catch (Exception e)
        {
            Log.Exception(e);
            ComplainOfDamage(title);
            return 1;
        }
        try
        {
            if (options.Scene is not null) Scenes.Load(options.Scene);
        }
        catch (ArgumentException e)
        {
            Console.Error.WriteLine(e.Message);
            return 1;
        }
        if (Assets.InstallationIsDamaged)
        {
            ComplainOfDamage(title);
            return 1;
        }
        if (options.Screenshot is null) RunFrames(title, window);
        else TakeScreenshot(options.Screenshot, options.Frames);
        return 0;
    }

    /// <summary>Tells the player in a window, since nobody sees the terminal of a game. In plain letters only: it cuts a line at its first umlaut where the system has no font for the language.</summary>
    private static void Complain(string title, string english, string german)
    {
        var message = Device.Language == "de" ? german : english;
        Console.Error.WriteLine(message);
        DesktopWindow.Complain(title, message);
    }

    private static void ComplainOfDamage(string title) => Complain(title,
        $"Some files of {title} are missing or damaged. Please install it again. Your progress is kept.",
        $"Einige Dateien von {title} fehlen oder sind kaputt. Bitte installiere es neu. Dein Spielstand bleibt.");

    private static void RunFrames(string title, DesktopWindow window)
    {
        var complained = false;
        Device.HeedSignals();
        var start = Stopwatch.GetTimestamp();
        Action rest = () => Rest(start);
        var date = DateTime.UtcNow;  // other clocks may sleep when the computer does
        while (!Device.Ended)
        {
            var now = Stopwatch.GetTimestamp();
            var seconds = (float)Stopwatch.GetElapsedTime(start, now).TotalSeconds;
            start = now;
            var dateNow = DateTime.UtcNow;
            Device.WasHeldUp(dateNow - date);
            date = dateNow;
            if (Assets.InstallationIsDamaged && !complained)
            {
                complained = true;
                ComplainOfDamage(title);
            }
            if (!FrameLoop.Step(seconds, rest) && !Device.Ended) window.Wait(LookWhileAsleep);
        }
    }

    /// <summary>Lets the time pass that is left of a frame.</summary>
    /// <param name="start">The timestamp at which it began.</param>
    internal static void Rest(long start)
    {
        var window = (DesktopWindow)BackEnd.Window;
        window.Gl.Flush();  // or the picture is painted after the rest, on top of the frame's time
        window.Wait(TimeSpan.FromSeconds(1.0 / Clock.Rate) - TooShortToWait - Stopwatch.GetElapsedTime(start));
    }

    private static void TakeScreenshot(string path, int frames)
    {
        for (var i = 1; i < frames; i++) FrameLoop.Step(ScreenshotStep);
        FrameLoop.Step(ScreenshotStep, () => Save(path));
    }

    internal static void Save(string path)
    {
        using var picture = new SKBitmap(new SKImageInfo(Screen.Width, Screen.Height, SKColorType.Rgba8888, SKAlphaType.Opaque));
        BackEnd.Graphics.ReadBack(0, new RectInt(0, 0, picture.Width, picture.Height), picture.GetPixelSpan());
        using var file = File.Create(path);
        picture.Encode(file, SKEncodedImageFormat.Png, 100);
    }
}
