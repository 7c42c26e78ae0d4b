namespace Larkmoor;

/// <summary>Measures how long something takes, for the log.</summary>
public sealed class Profiling
{
    private long t;

    public Profiling() => BeginProfile();

    public void BeginProfile() => t = System.Diagnostics.Stopwatch.GetTimestamp();
    public void EndProfile(string logInfo) => Log.Info($"{logInfo} Time: {System.Diagnostics.Stopwatch.GetElapsedTime(t).TotalSeconds}");
}
