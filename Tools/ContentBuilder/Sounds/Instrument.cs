namespace ContentBuilder;

/// <summary>One note of an instrument.</summary>
/// <param name="Pitch">In semitones; 69 is 440 Hz.</param>
/// <param name="End">Where the pitch glides to.</param>
readonly record struct Note(double Start, double Length, float Pitch, float End, float Strength)
{
    public Note(double start, double length, float pitch, float strength = 0.7f) : this(start, length, pitch, pitch, strength) { }

    public static float Hertz(float pitch) => 440 * MathF.Pow(2, (pitch - 69) / 12);
}

/// <summary>Something to play notes on. All are about as loud as one another.</summary>
abstract record Instrument
{
    /// <summary>Seconds until a note is at its loudest; zero would click.</summary>
    public float Attack { get; init; } = 0.003f;

    /// <summary>Seconds until it has died away: by itself when struck, after its end when held.</summary>
    public float Ring { get; init; } = 1;

    /// <summary>How many of the high tones it has, 1 being natural.</summary>
    public float Bright { get; init; } = 1;

    /// <summary>How often in a second it swells and fades, as wings do. Only held sounds can.</summary>
    public float Flutter { get; init; }

    public abstract void Play(in Note note, Mix into, float pan, Random chance);

    protected void Beat(Span<float> sound)
    {
        if (Flutter > 0)
            for (var i = 0; i < sound.Length; i++) sound[i] *= 0.6f - 0.4f * MathF.Cos(MathF.Tau * Flutter * i / Mix.Rate);
    }

    /// <summary>Rises softly from silence.</summary>
    protected static void FadeIn(Span<float> sound, float seconds)
    {
        var count = Math.Min(sound.Length, (int)(seconds * Mix.Rate));
        for (var i = 0; i < count; i++) sound[i] *= 0.5f - 0.5f * MathF.Cos(MathF.PI * i / count);
    }
}
