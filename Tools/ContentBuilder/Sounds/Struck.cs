using System.Numerics;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;

namespace ContentBuilder;

/// <summary>One of the tones that a struck thing sounds with, all relative to the lowest.</summary>
readonly record struct Partial(float Ratio, float Level, float Ring);

/// <summary>A string, bar, bell or block: struck once, its partials die away, the high ones sooner.</summary>
sealed record Struck(Partial[] Partials) : Instrument
{
    const float Unheard = 3e-5f;

    /// <summary>Above this frequency partials get weaker; softly struck ones sooner.</summary>
    public float Softness { get; init; } = 4000;

    /// <summary>How much shorter a note an octave higher rings.</summary>
    public float Shorter { get; init; } = 0.75f;

    /// <summary>Seconds in which a note fades once it is let go; strings of a harp are not.</summary>
    public float Damp { get; init; } = float.PositiveInfinity;

    /// <summary>Strings swing in two directions at slightly different pitches, which makes them alive. In semitones.</summary>
    public float Beating { get; init; }

    /// <summary>The finger, hammer or stick: a short noise around a frequency.</summary>
    public (float Level, float Hertz, float Seconds) Knock { get; init; }

    /// <summary>The partials of a string that is plucked at a part of its length: the nearer to its end, the more high ones.</summary>
    public static Partial[] String(float pluckedAt, float stiffness, float slope) =>
    [
        .. Enumerable.Range(1, 28).Select(n => new Partial(n * MathF.Sqrt(1 + stiffness * n * n),
            MathF.Sin(n * MathF.PI * pluckedAt) / (MathF.Sin(MathF.PI * pluckedAt) * MathF.Pow(n, slope)), 1 / (1 + 0.16f * (n - 1) + 0.012f * n * n))),
    ];

    public override void Play(in Note note, Mix into, float pan, Random chance)
    {
        var hertz = Note.Hertz(note.Pitch);
        var ring = Ring * MathF.Pow(Shorter, (note.Pitch - 69) / 12);
        var free = Math.Min(ring * 1.3, note.Length + Damp * 1.2);
        var sound = new float[(int)(free * Mix.Rate) + 8];
        // Ears hear low tones less and high ones sharply.
        var gain = 0.3f * MathF.Pow(2, -(note.Pitch - 69) / 12 * 0.35f) * note.Strength;
        var soft = Softness * Bright * (0.45f + 0.8f * note.Strength);
        foreach (var partial in Partials)
        {
            var tone = hertz * partial.Ratio;
            if (tone > 15000) continue;
            var level = gain * partial.Level / (1 + MathF.Pow(tone / soft, 2)) * (partial.Ratio > 1 ? MathF.Min(Bright, 1.5f) : 1);
            AddTone(sound, tone, level, ring * partial.Ring);
            if (Beating > 0) AddTone(sound, tone * MathF.Pow(2, Beating / 12), level * 0.45f, ring * partial.Ring * 1.3f);
        }
        if (Knock.Level > 0) AddKnock(sound, note.Strength, chance);
        FadeIn(sound, Attack);
        Fade(sound, (int)(note.Length * Mix.Rate));
        into.Add(sound, note.Start, pan: pan);
    }

    /// <summary>A sine that dies away, eight samples at a time.</summary>
    static void AddTone(Span<float> to, float hertz, float level, float ring)
    {
        if (MathF.Abs(level) < Unheard) return;
        var length = Math.Min(to.Length, (int)(ring * MathF.Log10(MathF.Abs(level) / Unheard) / 3 * Mix.Rate));
        var step = Complex.FromPolarCoordinates(Math.Pow(0.001, 1 / (ring * (double)Mix.Rate)), 2 * Math.PI * hertz / Mix.Rate);
        Span<float> reals = stackalloc float[8], imaginaries = stackalloc float[8];
        var at = new Complex(level, 0);
        for (var i = 0; i < 8; i++, at *= step) (reals[i], imaginaries[i]) = ((float)at.Real, (float)at.Imaginary);
        var jump = Complex.Pow(step, 8);
        var (real, imaginary) = (Vector256.Create<float>(reals), Vector256.Create<float>(imaginaries));
        var (jumpReal, jumpImaginary) = (Vector256.Create((float)jump.Real), Vector256.Create((float)jump.Imaginary));
        foreach (ref var eight in MemoryMarshal.Cast<float, Vector256<float>>(to[..length]))
        {
            eight += imaginary;
            (real, imaginary) = (real * jumpReal - imaginary * jumpImaginary, real * jumpImaginary + imaginary * jumpReal);
        }
    }

    void AddKnock(Span<float> sound, float strength, Random chance)
    {
        var filter = new Filter();
        filter.Tune(Knock.Hertz, 1.2f);
        var fading = MathF.Pow(0.001f, 1 / (Knock.Seconds * Mix.Rate));
        var level = Knock.Level * strength * 0.5f;
        for (var i = 0; i < sound.Length && level > Unheard; i++, level *= fading) sound[i] += filter.Next((chance.NextSingle() * 2 - 1) * level).Band;
    }

    /// <summary>Silences a note that is let go, and any at the end of its room.</summary>
    void Fade(Span<float> sound, int letGo)
    {
        if (float.IsFinite(Damp))
        {
            var fading = MathF.Pow(0.001f, 1 / (Damp * Mix.Rate));
            var gain = 1f;
            for (var i = letGo; i < sound.Length; i++) sound[i] *= gain *= fading;
        }
        var end = Math.Min(sound.Length, Mix.Rate / 50);
        for (var i = 0; i < end; i++) sound[sound.Length - 1 - i] *= (float)i / end;
    }
}
