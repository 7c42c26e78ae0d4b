/*
 * Maps the names that sound recipes write to ready-made instruments, kept in one table. A recipe's
 * layer passes the first word of its line to Find, then plays what it gets through
 * Instrument.Play, or plays a copy with some values changed. The entries are of three kinds:
 * Struck is built from a list of tones or from Struck.String, Held from a row of numbers or from
 * Held.Saw, and Air from its settings alone. The kind matters beyond the sound itself, because
 * Recipe counts a Struck note as lasting no time when it mirrors a sound.
 */
namespace ContentBuilder;

/// <summary>What recipes and scores can be played on.</summary>
static class Instruments
{
    /// <summary>
    /// Names are compared ordinally, so case counts. The entries are set through the indexer, so a
    /// name written twice would replace the earlier entry without an error. An instance is shared
    /// by the layers that name it; a layer that wants another attack or ring takes a copy by
    /// 'with', and the entry here stays as it is. Recipe handles the words key and sound before it
    /// looks here, so an instrument of either name could not be reached from a recipe.
    /// </summary>
    static readonly Dictionary<string, Instrument> all = new(StringComparer.Ordinal)
    {
        ["harp"] = new Struck(Struck.String(0.32f, 0.00006f, 1.3f)) { Ring = 3.6f, Softness = 6500, Damp = 1.6f, Beating = 0.012f, Knock = (0.05f, 700, 0.03f) },
        ["guitar"] = new Struck(Struck.String(0.2f, 0.00004f, 1.25f)) { Ring = 2.8f, Softness = 5500, Damp = 0.35f, Beating = 0.015f, Knock = (0.16f, 420, 0.04f) },
        ["pizzicato"] = new Struck(Struck.String(0.3f, 0.0001f, 1.3f)) { Ring = 0.75f, Softness = 3600, Damp = 0.25f, Beating = 0.03f, Knock = (0.2f, 500, 0.03f) },
        ["bass"] = new Struck(Struck.String(0.3f, 0.0001f, 1.7f)) { Ring = 1.5f, Softness = 900, Damp = 0.18f, Beating = 0.02f, Knock = (0.12f, 260, 0.04f), Attack = 0.006f },
        ["musicbox"] = new Struck([new(1, 1, 1), new(2.01f, 0.14f, 0.6f), new(3.02f, 0.13f, 0.45f), new(6.27f, 0.15f, 0.2f)]) { Ring = 2.2f, Softness = 7500, Knock = (0.06f, 3000, 0.012f) },
        ["celesta"] = new Struck([new(1, 1, 1), new(2, 0.2f, 0.7f), new(4.02f, 0.24f, 0.4f), new(5.4f, 0.1f, 0.2f)]) { Ring = 2, Softness = 8000, Damp = 0.9f, Knock = (0.05f, 1200, 0.02f) },
        ["bell"] = new Struck([new(0.5f, 0.12f, 1.2f), new(1, 1, 1), new(1.004f, 0.5f, 0.9f), new(2, 0.22f, 0.6f), new(3.01f, 0.34f, 0.55f), new(4.17f, 0.2f, 0.4f), new(5.8f, 0.12f, 0.25f)])
            { Ring = 3.4f, Softness = 9000, Attack = 0.004f },
        ["kalimba"] = new Struck([new(1, 1, 1), new(2, 0.08f, 0.5f), new(5.6f, 0.18f, 0.18f), new(9.4f, 0.06f, 0.08f)]) { Ring = 1.3f, Softness = 7000, Knock = (0.2f, 900, 0.018f) },
        ["marimba"] = new Struck([new(1, 1, 1), new(3.98f, 0.28f, 0.32f), new(9.3f, 0.12f, 0.14f)]) { Ring = 0.9f, Softness = 6000, Shorter = 0.6f, Knock = (0.12f, 600, 0.015f) },
        ["wood"] = new Struck([new(1, 1, 1), new(1.53f, 0.5f, 0.8f), new(2.61f, 0.4f, 0.5f), new(4.1f, 0.28f, 0.35f), new(6.3f, 0.12f, 0.25f)]) { Ring = 0.11f, Softness = 7000, Attack = 0.001f, Knock = (0.4f, 1800, 0.012f) },
        ["knock"] = new Struck([new(1, 1, 1), new(1.59f, 0.45f, 0.6f), new(2.3f, 0.2f, 0.45f), new(3.2f, 0.08f, 0.3f)]) { Ring = 0.28f, Softness = 1200, Attack = 0.002f, Knock = (0.25f, 350, 0.025f) },
        ["drum"] = new Struck([new(1, 1, 1), new(1.59f, 0.3f, 0.5f), new(2.14f, 0.12f, 0.4f)]) { Ring = 0.6f, Softness = 500, Attack = 0.004f, Knock = (0.12f, 200, 0.03f) },
        ["flute"] = new Held([1, 0.38f, 0.2f, 0.1f, 0.06f, 0.04f, 0.02f]) { Attack = 0.07f, Ring = 0.14f, Softness = 4500, Vibrato = 0.12f, Breath = 0.1f },
        ["clarinet"] = new Held([1, 0.06f, 0.42f, 0.06f, 0.24f, 0.08f, 0.14f, 0.08f, 0.08f, 0.05f, 0.04f]) { Attack = 0.05f, Ring = 0.12f, Softness = 3000, Vibrato = 0.04f, Breath = 0.04f },
        ["strings"] = new Held(Held.Saw(24, 1.1f)) { Attack = 0.35f, Ring = 0.7f, Softness = 1700, Players = 6, Spread = 0.11f, Vibrato = 0.07f },
        ["pad"] = new Held(Held.Saw(14, 1.5f)) { Attack = 0.8f, Ring = 1.4f, Softness = 700, Players = 5, Spread = 0.08f, Vibrato = 0.03f },
        ["soft"] = new Held([1, 0.25f, 0.08f, 0.03f]) { Attack = 0.012f, Ring = 0.12f, Softness = 2000 },
        ["wings"] = new Held(Held.Saw(12, 0.9f)) { Attack = 0.2f, Ring = 0.2f, Softness = 900, Players = 2, Spread = 0.15f, Vibrato = 0.15f, Breath = 0.2f, Flutter = 27 },
        ["air"] = new Air { Attack = 0.04f, Ring = 0.15f },
        ["brush"] = new Air { Attack = 0.012f, Ring = 0.09f, Narrow = 0.8f },
    };

    /// <summary>
    /// Recipe calls this before it reads the notes of a layer, so a wrong first word is met here,
    /// ahead of the complaint about missing notes.
    /// </summary>
    public static Instrument Find(Word name) => name.In(all, "instrument");
}
