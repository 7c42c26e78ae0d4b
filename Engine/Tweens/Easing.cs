namespace Engine;

public enum Easing
{
    Linear,
    InSine, OutSine, InOutSine, InQuad, OutQuad, InOutQuad, InCubic, OutCubic, InOutCubic, InQuart, OutQuart, InOutQuart,
    InQuint, OutQuint, InOutQuint, InExpo, OutExpo, InOutExpo, InCirc, OutCirc, InOutCirc,
    InBack, OutBack, InOutBack, InElastic, OutElastic, InOutElastic, InBounce, OutBounce, InOutBounce,

    /// <summary>Out, across and back: it ends at the start value.</summary>
    Shake,
}

public static class Easings
{
    /// <summary>How far a motion has come after a share of its time; 0 at the start and, but for <see cref="Easing.Shake"/>, exactly 1 at the end.</summary>
    public static float At(Easing easing, float t, float overshoot = 1.70158f)
    {
        if (t <= 0) return 0;
        if (easing == Easing.Shake) return t >= 1 ? 0 : MathF.Sin(MathF.Tau * t);
        if (t >= 1) return 1;
        if (easing == Easing.Linear) return t;
        var shape = ((int)easing - 1) / 3;
        return (((int)easing - 1) % 3) switch
        {
            0 => In(shape, t, overshoot),
            1 => 1 - In(shape, 1 - t, overshoot),
            _ when t < 0.5f => In(shape, 2 * t, overshoot * 1.525f) / 2,
            _ => 1 - In(shape, 2 - 2 * t, overshoot * 1.525f) / 2,
        };
    }

    // In the order of the enumeration; the other two forms mirror this one.
    private static float In(int shape, float t, float overshoot) => shape switch
    {
        0 => 1 - MathF.Cos(t * MathF.PI / 2),
        1 => t * t,
        2 => t * t * t,
        3 => t * t * t * t,
        4 => t * t * t * t * t,
        5 => t <= 0 ? 0 : MathF.Pow(2, 10 * (t - 1)),
        6 => 1 - MathF.Sqrt(1 - t * t),
        7 => t * t * ((overshoot + 1) * t - overshoot),
        8 => t <= 0 ? 0 : t >= 1 ? 1 : -MathF.Pow(2, 10 * (t - 1)) * MathF.Sin((t - 1.075f) * MathF.Tau / 0.3f),
        _ => 1 - Bounce(1 - t),
    };

    private static float Bounce(float t) => t switch
    {
        < 1 / 2.75f => 7.5625f * t * t,
        < 2 / 2.75f => 7.5625f * (t -= 1.5f / 2.75f) * t + 0.75f,
        < 2.5f / 2.75f => 7.5625f * (t -= 2.25f / 2.75f) * t + 0.9375f,
        _ => 7.5625f * (t -= 2.625f / 2.75f) * t + 0.984375f,
    };
}
