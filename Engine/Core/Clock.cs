namespace Engine;

public static class Clock
{
    /// <summary>The longest step that one frame may make; a stall does not throw the game forward.</summary>
    public const float LongestDelta = 1 / 3f;

    /// <summary>Frames a second while something moves.</summary>
    internal const int FullRate = 60;

    public static float Time { get; private set; }
    public static float Delta { get; private set; }
    public static float RealTime { get; private set; }
    public static float RealDelta { get; private set; }
    public static float Scale { get; set; } = 1;
    public static float FixedStep { get; set; } = 0.02f;
    public static int Frame { get; private set; }
    public static int TargetRate { get; set; } = FullRate;

    /// <summary>The frames a second that are shown now: <see cref="TargetRate"/>, unless somebody hurries.</summary>
    internal static int Rate => hurried == Frame ? Math.Max(TargetRate, FullRate) : Math.Max(TargetRate, 1);

    private static int hurried = -1;
    private static double time, realTime, fixedTime;

    /// <summary>The player waits for work that takes a number of frames: the next one follows at the full rate, whatever is saved otherwise.</summary>
    public static void Hurry() => hurried = Frame;

    internal static void Advance(float realSeconds)
    {
        Frame++;
        realTime += realSeconds;
        RealTime = (float)realTime;
        RealDelta = Math.Min(realSeconds, LongestDelta);
        Delta = RealDelta * Math.Max(Scale, 0);
        time += Delta;
        Time = (float)time;
    }

    internal static bool TakeFixedStep()
    {
        var step = Math.Max(FixedStep, 0.001f);
        if (fixedTime + step > time) return false;
        fixedTime += step;
        return true;
    }
}
