using System.Diagnostics;
using Engine;

namespace Benchmark;

/// <summary>Frames in a window, each in the time that it takes.</summary>
internal static class Frames
{
    private const double Seconds = 3;
    private static readonly Action notePicture = static () =>
    {
        pictured = Stopwatch.GetTimestamp();
        if (Resting) DesktopProgram.Rest(began);
    };

    private static long began, pictured;
    private static double longest;

    /// <summary>Frames come no faster than the game wants them to. Otherwise each follows at once.</summary>
    internal static bool Resting { get; set; }

    /// <summary>Milliseconds of all frames so far, without the wait for the graphics card to show them.</summary>
    internal static double ProcessorTime { get; private set; }

    /// <summary>Opens the window, with the data of a new player.</summary>
    internal static void InWindow(string[] options, Action measure)
    {
        var folder = Directory.CreateTempSubdirectory("benchmark-");
        var result = DesktopProgram.Run("Benchmark", ["--data", folder.FullName, .. options], () =>
        {
            began = Stopwatch.GetTimestamp();
            measure();
            Device.Quit();
        });
        folder.Delete(recursive: true);
        if (result != 0) throw new InvalidOperationException("The window does not open.");
    }

    internal static void Step()
    {
        var before = began;
        began = Stopwatch.GetTimestamp();
        FrameLoop.Step((float)Stopwatch.GetElapsedTime(before, began).TotalSeconds, notePicture);
        longest = Math.Max(longest, Stopwatch.GetElapsedTime(began).TotalMilliseconds);
        ProcessorTime += Stopwatch.GetElapsedTime(began, pictured).TotalMilliseconds;
    }

    internal static void Step(int frames)
    {
        for (var i = 0; i < frames; i++) Step();
    }

    /// <summary>Milliseconds of the longest frame since this was last asked.</summary>
    internal static double TakeLongest() => Interlocked.Exchange(ref longest, 0);

    /// <summary>Frames a second.</summary>
    internal static double Rate()
    {
        var (start, frames) = (Stopwatch.GetTimestamp(), 0);
        for (; Stopwatch.GetElapsedTime(start).TotalSeconds < Seconds; frames++) Step();
        return frames / Stopwatch.GetElapsedTime(start).TotalSeconds;
    }
}
