namespace ContentBuilder;

static class Decibels
{
    public static float ToGain(float decibels) => MathF.Pow(10, decibels / 20);
    public static float Of(float level) => 20 * MathF.Log10(MathF.Max(level, 1e-9f));
}

/// <summary>
/// How loud ears find a sound (ITU-R BS.1770): high tones count more and very low ones less, the energy of 0.4 s is one moment, and for a piece of
/// music its silent moments do not count. In LUFS.
/// </summary>
static class Loudness
{
    public const double MomentSeconds = 0.4;
    public const int StepsPerMoment = 4;

    /// <summary>The loudest moment.</summary>
    /// <param name="momentSeconds">A tenth of a second shows how loud a short sound strikes, which the silence after it hides in a longer moment.</param>
    public static float OfEffect(Mix sound, double momentSeconds = MomentSeconds) => ToLufs(Moments(sound, momentSeconds).Max());

    /// <summary>The whole piece without its quiet moments.</summary>
    public static float OfMusic(Mix sound)
    {
        var moments = Moments(sound).Where(m => ToLufs(m) > -70).ToArray();
        if (moments.Length == 0) return float.NegativeInfinity;
        var gate = moments.Average() / 10;
        return ToLufs(moments.Where(m => m > gate).Average());
    }

    public static float ToLufs(double energy) => -0.691f + 10 * (float)Math.Log10(Math.Max(energy, 1e-12));

    /// <summary>How much softer it is on what plays no lows, such as a laptop. In decibels.</summary>
    public static float LostWithoutLows(Mix sound)
    {
        const float Lowest = 300;
        var rest = new Mix();
        rest.Add(sound, 1);
        rest.Each(Lowest, Filter.HighPass);
        rest.Each(Lowest, Filter.HighPass);
        return OfEffect(sound) - OfEffect(rest);
    }

    /// <summary>The energy of overlapping moments, one every quarter of their length.</summary>
    public static double[] Moments(Mix sound, double seconds = MomentSeconds)
    {
        var step = (int)(seconds * Mix.Rate / StepsPerMoment);
        var steps = new double[sound.Length / step + 1 + StepsPerMoment];
        AddEnergy(sound.Left, steps, step);
        AddEnergy(sound.Right, steps, step);
        var moments = new double[steps.Length - StepsPerMoment + 1];
        for (var i = 0; i < moments.Length; i++)
            for (var j = 0; j < StepsPerMoment; j++) moments[i] += steps[i + j] / StepsPerMoment;
        return moments;
    }

    static void AddEnergy(ReadOnlySpan<float> channel, double[] steps, int step)
    {
        var (head, low) = (new Shelf(1681.97, 3.99984, 0.70718), new Shelf(38.1355, double.NaN, 0.50033));
        for (var i = 0; i < channel.Length; i++)
        {
            var heard = low.Next(head.Next(channel[i]));
            steps[i / step] += heard * heard / step;
        }
    }

    /// <summary>The head's rise of high tones, or, without a gain, the cut of low ones.</summary>
    struct Shelf
    {
        readonly double b0, b1, b2, a1, a2;
        double x1, x2, y1, y2;

        public Shelf(double hertz, double decibels, double sharpness)
        {
            var k = Math.Tan(Math.PI * hertz / Mix.Rate);
            var a0 = 1 + k / sharpness + k * k;
            (a1, a2) = (2 * (k * k - 1) / a0, (1 - k / sharpness + k * k) / a0);
            if (double.IsNaN(decibels)) (b0, b1, b2) = (1, -2, 1);
            else
            {
                var high = Math.Pow(10, decibels / 20);
                var band = Math.Pow(high, 0.4996667741545416);
                (b0, b1, b2) = ((high + band * k / sharpness + k * k) / a0, 2 * (k * k - high) / a0, (high - band * k / sharpness + k * k) / a0);
            }
        }

        public double Next(double x)
        {
            var y = b0 * x + b1 * x1 + b2 * x2 - a1 * y1 - a2 * y2;
            (x2, x1, y2, y1) = (x1, x, y1, y);
            return y;
        }
    }
}
