namespace ContentBuilder;

/// <summary>A tone that lasts as long as it is held: a flute, a choir of strings, a hum.</summary>
/// <param name="Harmonics">Strengths of the multiples of the pitch.</param>
sealed record Held(float[] Harmonics) : Instrument
{
    const int WaveLength = 4096;

    /// <summary>Above this frequency it gets weaker.</summary>
    public float Softness { get; init; } = 2500;

    /// <summary>How many play together, and how far apart they are in pitch, in semitones.</summary>
    public int Players { get; init; } = 1;
    public float Spread { get; init; }

    /// <summary>How far the pitch swings, in semitones, once the tone has settled.</summary>
    public float Vibrato { get; init; }

    /// <summary>Air that is heard beside the tone.</summary>
    public float Breath { get; init; }

    public static float[] Saw(int count, float slope) => [.. Enumerable.Range(1, count).Select(n => MathF.Pow(n, -slope))];

    public override void Play(in Note note, Mix into, float pan, Random chance)
    {
        var length = (int)((note.Length + Ring) * Mix.Rate);
        var (dull, clear) = (Wave(note, 0.6f), Wave(note, 1.3f));
        var envelope = Envelope(note, length);
        var gain = 0.16f * MathF.Pow(2, -(note.Pitch - 69) / 12 * 0.2f) * note.Strength / MathF.Sqrt(Players);
        var sound = new float[length];
        for (var player = 0; player < Players; player++)
        {
            var place = Players == 1 ? 0 : 2f * player / (Players - 1) - 1;
            var off = Spread * place + (Players > 1 ? (chance.NextSingle() - 0.5f) * Spread * 0.4f : 0);
            var phase = Players == 1 ? 0 : chance.NextDouble() * WaveLength;
            var (swing, drift) = (chance.NextSingle() * 6, 4.6f + chance.NextSingle() * 0.8f);
            double step = 0;
            for (var i = 0; i < length; i++)
            {
                if (i % 32 == 0)
                {
                    var seconds = (float)i / Mix.Rate;
                    var settled = Math.Clamp((seconds - 0.25f) / 0.5f, 0, 1);
                    var along = Math.Clamp((float)i / Math.Max(length - (int)(Ring * Mix.Rate), 1), 0, 1);
                    var pitch = note.Pitch + (note.End - note.Pitch) * along * along * (3 - 2 * along);
                    pitch += off + Vibrato * settled * MathF.Sin(swing + MathF.Tau * drift * seconds);
                    step = Note.Hertz(pitch) * (double)WaveLength / Mix.Rate;
                }
                var at = (int)phase;
                var part = (float)(phase - at);
                var force = envelope[i];
                var low = dull[at] + (dull[at + 1] - dull[at]) * part;
                var high = clear[at] + (clear[at + 1] - clear[at]) * part;
                sound[i] = (low + (high - low) * force * note.Strength) * force * gain;
                phase += step;
                if (phase >= WaveLength) phase -= WaveLength;
            }
            if (Breath > 0) Blow(sound, note, envelope, gain, chance);
            Beat(sound);
            into.Add(sound, note.Start, pan: pan + place * 0.7f);
        }
    }

    /// <summary>One swing of the tone, without anything too high to be kept.</summary>
    float[] Wave(in Note note, float clear)
    {
        var hertz = Note.Hertz(MathF.Max(note.Pitch, note.End));
        var wave = new float[WaveLength + 1];
        for (var n = 1; n <= Harmonics.Length && hertz * n < 14000; n++)
        {
            var level = Harmonics[n - 1] / (1 + MathF.Pow(hertz * n / (Softness * Bright * clear), 2));
            if (level < 1e-4f) continue;
            // Phases that differ keep the wave flat, so that nothing buzzes.
            var phase = n * n * 0.7f;
            for (var i = 0; i < WaveLength; i++) wave[i] += level * MathF.Sin(MathF.Tau * (n * i % WaveLength) / WaveLength + (n == 1 ? 0 : phase));
        }
        wave[WaveLength] = wave[0];
        return wave;
    }

    float[] Envelope(in Note note, int length)
    {
        var envelope = new float[length];
        var letGo = (int)(note.Length * Mix.Rate);
        var attack = Math.Max(1, (int)(Attack * Mix.Rate));
        for (var i = 0; i < length; i++)
        {
            var rise = i < attack ? 0.5f - 0.5f * MathF.Cos(MathF.PI * i / attack) : 1;
            var fall = i < letGo ? 1 : 0.5f + 0.5f * MathF.Cos(MathF.PI * (i - letGo) / (length - letGo));
            envelope[i] = rise * fall;
        }
        return envelope;
    }

    void Blow(Span<float> sound, in Note note, float[] envelope, float gain, Random chance)
    {
        var filter = new Filter();
        filter.Tune(Note.Hertz(note.Pitch) * 2, 1.5f);
        for (var i = 0; i < sound.Length; i++) sound[i] += filter.Next((chance.NextSingle() * 2 - 1) * Breath * gain).Band * envelope[i];
    }
}
