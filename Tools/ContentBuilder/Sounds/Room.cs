namespace ContentBuilder;

/// <summary>
/// The room in which everything is played: sixteen echoes of different lengths feed one another, and high tones die away sooner. It changes nothing
/// over time, so that the room of a loop can be folded into its beginning.
/// </summary>
sealed class Room
{
    const int Lines = 16;
    static readonly int[] lengths = [887, 1021, 1151, 1277, 1433, 1571, 1699, 1847, 1997, 2131, 2281, 2423, 2579, 2741, 2903, 3067];
    static readonly int[] blur = [149, 211, 263, 293];

    /// <summary>Adds the room's answer to what is heard directly.</summary>
    /// <param name="send">How much of each part goes into the room.</param>
    /// <param name="seconds">How long the room sounds on; larger rooms do longer.</param>
    public static void Add(Mix to, Mix send, double seconds)
    {
        var size = Math.Clamp(0.35 + seconds * 0.4, 0.4, 1.3);
        var first = (int)(0.008 * size * Mix.Rate);
        var tail = (int)(seconds * 1.1 * Mix.Rate);
        var (echoes, places, gains, damped) = (new float[Lines][], new int[Lines], new float[Lines], new float[Lines]);
        for (var i = 0; i < Lines; i++)
        {
            echoes[i] = new float[(int)(lengths[i] * size)];
            gains[i] = (float)Math.Pow(0.001, echoes[i].Length / (seconds * Mix.Rate));
        }
        var (blurLeft, blurRight) = (Array.ConvertAll(blur, length => new float[length]), Array.ConvertAll(blur, length => new float[length + 17]));
        var count = send.Length;
        var length = count + first + tail;
        to.Extend(length);
        Span<float> inLeft = send.Left, inRight = send.Right, outLeft = to.Left, outRight = to.Right;
        Span<float> heard = stackalloc float[Lines];
        var softness = 0.28f;
        for (var t = 0; t + first < length; t++)
        {
            var (left, right) = t < count ? (inLeft[t], inRight[t]) : (0, 0);
            left = Blur(blurLeft, left, t);
            right = Blur(blurRight, right, t);
            for (var i = 0; i < Lines; i++)
            {
                var sample = echoes[i][places[i]];
                damped[i] += (sample - damped[i]) * (1 - softness);
                heard[i] = damped[i] * gains[i];
            }
            var (sumLeft, sumRight) = (0f, 0f);
            for (var i = 0; i < Lines; i += 2)
            {
                var sign = (i & 4) == 0 ? 1 : -1;
                sumLeft += heard[i] * sign;
                sumRight += heard[i + 1] * sign;
            }
            outLeft[t + first] += sumLeft * 0.35f;
            outRight[t + first] += sumRight * 0.35f;
            Scatter(heard);
            for (var i = 0; i < Lines; i++)
            {
                echoes[i][places[i]] = heard[i] + ((i & 1) == 0 ? left : right);
                if (++places[i] == echoes[i].Length) places[i] = 0;
            }
        }
    }

    /// <summary>Smears a sound, so that its single echoes are not told apart.</summary>
    static float Blur(float[][] delays, float sample, int t)
    {
        foreach (var delay in delays)
        {
            var i = t % delay.Length;
            var late = delay[i];
            delay[i] = sample + late * 0.6f;
            sample = late - delay[i] * 0.6f;
        }
        return sample;
    }

    /// <summary>Gives each line a share of all others and keeps the energy.</summary>
    static void Scatter(Span<float> x)
    {
        for (var half = 1; half < Lines; half *= 2)
            for (var i = 0; i < Lines; i += half * 2)
                for (var j = i; j < i + half; j++) (x[j], x[j + half]) = (x[j] + x[j + half], x[j] - x[j + half]);
        for (var i = 0; i < Lines; i++) x[i] *= 0.25f;
    }
}
