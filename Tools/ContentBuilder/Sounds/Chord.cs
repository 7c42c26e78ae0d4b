namespace ContentBuilder;

/// <summary>What sounds together for a while: D, F#m7, A7sus or G/B. Its steps count along the scale from its root, as musicians do: 1 3 5 8.</summary>
sealed class Chord
{
    /// <summary>For each kind the semitones of its third, fifth and seventh, and of what it adds; 0 for none.</summary>
    static readonly Dictionary<string, (int Third, int Fifth, int Seventh, int Ninth)> kinds = new(StringComparer.Ordinal)
    {
        [""] = (4, 7, 0, 0), ["m"] = (3, 7, 0, 0), ["7"] = (4, 7, 10, 0), ["maj7"] = (4, 7, 11, 0), ["m7"] = (3, 7, 10, 0), ["sus"] = (5, 7, 0, 0), ["sus2"] = (2, 7, 0, 0),
        ["7sus"] = (5, 7, 10, 0), ["add9"] = (4, 7, 0, 14), ["madd9"] = (3, 7, 0, 14), ["6"] = (4, 7, 9, 0), ["m6"] = (3, 7, 9, 0), ["dim"] = (3, 6, 0, 0), ["m7b5"] = (3, 6, 10, 0),
    };

    readonly Key key;
    readonly (int Third, int Fifth, int Seventh, int Ninth) kind;
    readonly int letter, root, bass;

    public Chord(Word word, Key key)
    {
        this.key = key;
        var parts = word.Text.Split('/');
        if (Key.ReadRoot(parts[0]) is not { } first) throw word.Wrong($"'{word.Text}' is no chord; write D, F#m7 or G/B");
        (letter, root) = (first.Letter, first.Pitch);
        kind = new Word(parts[0][first.Length..], word.Place).In(kinds, "kind of chord");
        bass = parts.Length == 1 ? root : Key.ReadRoot(parts[1])?.Pitch ?? throw word.Wrong($"'{parts[1]}' is no bass note");
    }

    /// <summary>The pitch of a step from the root, which lies at or just above the lowest pitch; step 0 is the bass.</summary>
    public int PitchOf(int step, int lowest)
    {
        if (step == 0) return Above(bass, lowest);
        var (octaves, degree) = ((step - 1) / 7, (step - 1) % 7);
        var semitones = degree switch
        {
            0 => 0,
            2 => kind.Third,
            4 => kind.Fifth,
            6 when kind.Seventh > 0 => kind.Seventh,
            _ => ((key.PitchOf(letter + degree) - root) % 12 + 12) % 12,
        };
        return Above(root, lowest) + octaves * 12 + semitones;
    }

    /// <summary>
    /// All its tones close together, lying as near as can be to those before. Neighbours a semitone apart would rub while they are held; where the root is
    /// one of them, it is left to the bass.
    /// </summary>
    public int[] Voicing(int[] before, int lowest)
    {
        int[] tones = [.. new[] { 0, kind.Third, kind.Fifth, kind.Seventh, kind.Ninth }.Where((tone, i) => i == 0 || tone > 0)];
        var best = Array.Empty<int>();
        var least = double.MaxValue;
        foreach (var low in tones)
        {
            var first = Above(root + low, lowest);
            int[] voicing = [.. tones.Select(tone => Above(root + tone, first)).Order()];
            if (Rubs(voicing)) voicing = [.. voicing.Where(v => (v - root) % 12 != 0)];
            if (Rubs(voicing)) continue;
            var moved = before.Length == 0 ? first - lowest : voicing.Average(v => before.Min(b => Math.Abs(b - v)));
            if (moved < least) (best, least) = (voicing, moved);
        }
        return best;

        static bool Rubs(int[] voicing) => voicing.Zip(voicing.Skip(1)).Any(static pair => pair.Second - pair.First == 1);
    }

    static int Above(int pitch, int lowest) => lowest + ((pitch - lowest) % 12 + 12) % 12;
}
