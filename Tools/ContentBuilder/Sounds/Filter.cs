namespace ContentBuilder;

/// <summary>A filter of second order; its parts are what passes below, around and above a frequency, which may change at any time.</summary>
struct Filter
{
    float g, k, a1, a2, a3, first, second;

    /// <param name="sharpness">0.7 is flat, higher values ring.</param>
    public void Tune(float hertz, float sharpness = 0.707f)
    {
        g = MathF.Tan(MathF.PI * Math.Clamp(hertz, 10, Mix.Rate * 0.45f) / Mix.Rate);
        k = 1 / sharpness;
        a1 = 1 / (1 + g * (g + k));
        a2 = g * a1;
        a3 = g * a2;
    }

    public (float Low, float Band, float High) Next(float sample)
    {
        var v3 = sample - second;
        var v1 = a1 * first + a2 * v3;
        var v2 = second + a2 * first + a3 * v3;
        first = 2 * v1 - first;
        second = 2 * v2 - second;
        return (v2, k * v1, sample - k * v1 - v2);
    }

    public static void LowPass(Span<float> sound, float hertz)
    {
        var filter = new Filter();
        filter.Tune(hertz);
        foreach (ref var sample in sound) sample = filter.Next(sample).Low;
    }

    public static void HighPass(Span<float> sound, float hertz)
    {
        var filter = new Filter();
        filter.Tune(hertz);
        foreach (ref var sample in sound) sample = filter.Next(sample).High;
    }
}
