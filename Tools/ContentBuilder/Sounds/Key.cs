namespace ContentBuilder;

/// <summary>A scale: what a note is when only its letter is written.</summary>
sealed class Key
{
    const string Letters = "cdefgab", Fifths = "fcgdaeb";
    static readonly int[] natural = [0, 2, 4, 5, 7, 9, 11];
    readonly int[] raised = new int[7];

    /// <summary>By its name, such as D, Bm or Eb.</summary>
    public Key(Word name)
    {
        var text = name.Text;
        var minor = text.EndsWith('m');
        if (minor) text = text[..^1];
        var letter = text.Length > 0 ? Fifths.IndexOf(char.ToLowerInvariant(text[0])) : -1;
        if (letter < 0 || text[1..] is not ("" or "#" or "b")) throw name.Wrong($"'{name.Text}' is no key; write D, Bm or Eb");
        var sharps = letter - 1 + (text.Length > 1 ? text[1] == '#' ? 7 : -7 : 0) - (minor ? 3 : 0);
        for (var i = 0; i < sharps; i++) raised[Letters.IndexOf(Fifths[i % 7])]++;
        for (var i = 0; i > sharps; i--) raised[Letters.IndexOf(Fifths[6 + i % 7])]--;
    }

    /// <summary>The pitch of a step of the scale, counted from the c of the lowest octave.</summary>
    public int PitchOf(int step) => 12 + step / 7 * 12 + natural[step % 7] + raised[step % 7];

    /// <summary>Reads a note such as a4 or c#5; = undoes what the key does. Null when it is none.</summary>
    public int? Read(string text)
    {
        if (text.Length < 2 || !char.IsAsciiDigit(text[^1]) || Letters.IndexOf(text[0]) is not (>= 0 and var letter)) return null;
        var octave = text[^1] - '0';
        int? change = text[1..^1] switch { "" => raised[letter], "#" => 1, "b" => -1, "=" => 0, _ => null };
        return change is { } by ? 12 + octave * 12 + natural[letter] + by : null;
    }

    /// <summary>Reads the letter that a chord begins with, and how long it is; the key does not change it.</summary>
    public static (int Letter, int Pitch, int Length)? ReadRoot(string text)
    {
        if (text.Length == 0 || Letters.ToUpperInvariant().IndexOf(text[0]) is not (>= 0 and var letter)) return null;
        return text.Length > 1 && text[1] is '#' or 'b' ? (letter, natural[letter] + (text[1] == '#' ? 1 : -1), 2) : (letter, natural[letter], 1);
    }
}
