namespace ContentBuilder;

/// <summary>Two channels of samples, as long as what was put into them.</summary>
sealed class Mix
{
    public const int Rate = 44100;
    float[] left = new float[Rate], right = new float[Rate];

    public int Length { get; private set; }
    public Span<float> Left => left.AsSpan(0, Length);
    public Span<float> Right => right.AsSpan(0, Length);

    public void Extend(int length)
    {
        if (length <= Length) return;
        if (length > left.Length)
        {
            Array.Resize(ref left, Math.Max(length, left.Length * 2));
            Array.Resize(ref right, left.Length);
        }
        Length = length;
    }

    /// <summary>Adds a sound with one channel.</summary>
    /// <param name="pan">From -1, left, to 1, right, at equal power.</param>
    public void Add(ReadOnlySpan<float> sound, double seconds, float gain = 1, float pan = 0)
    {
        var at = (int)Math.Round(seconds * Rate);
        Extend(at + sound.Length);
        var angle = (Math.Clamp(pan, -1, 1) + 1) * MathF.PI / 4;
        var (toLeft, toRight) = (gain * MathF.Cos(angle) * MathF.Sqrt(2), gain * MathF.Sin(angle) * MathF.Sqrt(2));
        for (var i = 0; i < sound.Length; i++)
        {
            left[at + i] += sound[i] * toLeft;
            right[at + i] += sound[i] * toRight;
        }
    }

    public void Add(Mix other, float gain)
    {
        Extend(other.Length);
        for (var i = 0; i < other.Length; i++)
        {
            left[i] += other.left[i] * gain;
            right[i] += other.right[i] * gain;
        }
    }

    public void Scale(float by)
    {
        foreach (ref var sample in Left) sample *= by;
        foreach (ref var sample in Right) sample *= by;
    }

    public delegate void Effect(Span<float> channel, float value);

    public void Each(float value, Effect effect)
    {
        effect(Left, value);
        effect(Right, value);
    }

    /// <summary>Makes a loop: what sounds on past its end is heard at its beginning, as it will be from the second time on.</summary>
    public void Fold(int length)
    {
        for (var i = length; i < Length; i++)
        {
            left[i % length] += left[i];
            right[i % length] += right[i];
        }
        Extend(length);
        Length = length;
    }

    /// <summary>Leaves out what nobody hears before and after the sound; short fades lead from and to silence.</summary>
    public void Trim(float threshold, double fadeSeconds)
    {
        var (start, end) = (0, Length);
        while (end > 0 && IsBelow(end - 1, threshold)) end--;
        while (start < end && IsBelow(start, SoundCheck.Begun)) start++;
        Left[start..end].CopyTo(left);
        Right[start..end].CopyTo(right);
        Length = end - start;
        var rise = Math.Min(Length, Rate / 500);
        for (var i = 0; i < rise; i++)
        {
            left[i] *= (float)i / rise;
            right[i] *= (float)i / rise;
        }
        FadeOut(fadeSeconds);

        bool IsBelow(int i, float level) => Math.Abs(left[i]) < level && Math.Abs(right[i]) < level;
    }

    /// <summary>Fades away by a time, whatever still sounds then.</summary>
    public void EndBy(double seconds)
    {
        if (Length <= seconds * Rate) return;
        Length = (int)(seconds * Rate);
        FadeOut(seconds * 0.4);
    }

    void FadeOut(double seconds)
    {
        var fade = Math.Min(Length, (int)(seconds * Rate));
        for (var i = 0; i < fade; i++)
        {
            var gain = 0.5f - 0.5f * MathF.Cos(MathF.PI * i / fade);
            left[Length - 1 - i] *= gain;
            right[Length - 1 - i] *= gain;
        }
    }

    public short[] ToSamples()
    {
        var samples = new short[Length * 2];
        for (var i = 0; i < Length; i++)
        {
            samples[i * 2] = (short)Math.Clamp(MathF.Round(left[i] * 32767), -32768, 32767);
            samples[i * 2 + 1] = (short)Math.Clamp(MathF.Round(right[i] * 32767), -32768, 32767);
        }
        return samples;
    }
}
