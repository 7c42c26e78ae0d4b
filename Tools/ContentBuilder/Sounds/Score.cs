/*
 * Reads a score line by line into parts, named sections and the order in which they are played.
 * Read chooses by the first word of a line; Bars shares out time in quarters from the section's
 * beginning, and ReadEvent turns a word into what sounds then. The order of lines matters, since
 * each is resolved as it is read: the meter has to stand before bars, the key before notes, a part
 * before its line, and a section before any form or section that names it. Mistakes are thrown
 * with the place of the word.
 */
namespace ContentBuilder;

/// <summary>
/// A piece of music as it is written in <c>Content/music</c>: parts on instruments, sections of bars for them, and the order in which these are
/// played. A bar's words share its time equally, so that what sounds together stands together.
/// </summary>
sealed class Score
{
    /// <summary>Who plays, and how.</summary>
    public sealed record Part(string Name, Instrument Instrument)
    {
        /// <summary>Loudness beside the other parts, and how much of it goes into the room, in decibels.</summary>
        public float Level, Wet = -9;
        public float Pan;

        /// <summary>Seconds between the notes of a chord.</summary>
        public float Roll = 0.012f;

        /// <summary>The share of its written length that a note is held.</summary>
        public float Hold = 1;

        /// <summary>Roots of chords lie at this pitch or just above it.</summary>
        public int Lowest = 50;

        /// <summary>Steps of chords lie within so many octaves from there: a bass that keeps to one never leaps far. 0 lets them rise.</summary>
        public int Octaves;

        /// <summary>
        /// Folding only lowers. With Lowest 50 and Octaves 1, a step at 64 is not below 62 and
        /// becomes 52; with Octaves 0 the loop is never entered and 64 stays.
        /// </summary>
        public int PitchOf(Chord chord, int step)
        {
            var pitch = chord.PitchOf(step, Lowest);
            while (Octaves > 0 && pitch >= Lowest + Octaves * 12) pitch -= 12;
            return pitch;
        }
    }

    /// <summary>What a word of a bar stands for: notes, steps of the chord, or the whole chord.</summary>
    /// <param name="Beat">From the beginning of the section.</param>
    public sealed record Event(double Beat, double Length, int[] Pitches, int[] Steps, bool WholeChord, bool Accent);

    public sealed class Section
    {
        /// <summary>
        /// Counted from the chords line; other lines are repeated until they fill this number.
        /// </summary>
        public int Bars;
        public (float From, float To) Strength = (0.62f, 0.62f);

        /// <summary>By how much its last two bars slow down.</summary>
        public float Slowing;
        /// <summary>
        /// Sections made with "like" share this list, so it is replaced as a whole and not changed
        /// once it is filled.
        /// </summary>
        public List<(double Beat, Chord Chord)> Chords = [];
        /// <summary>
        /// By the part's name. Up is kept beside the events, in semitones, so that parts which
        /// double each other can share one list.
        /// </summary>
        public Dictionary<string, (List<Event> Events, int Up)> Lines = new(StringComparer.Ordinal);
    }

    static readonly Dictionary<string, float> strengths = new() { ["pp"] = 0.36f, ["p"] = 0.46f, ["mp"] = 0.56f, ["mf"] = 0.68f, ["f"] = 0.82f };

    readonly Dictionary<string, Section> sections = new(StringComparer.Ordinal);
    /// <summary>
    /// Null until the key line was read; NeededKey turns that into a message for whoever names a
    /// note or chord too early.
    /// </summary>
    Key? key;

    /// <summary>Quarters in a minute, and in a bar.</summary>
    public float Tempo { get; private set; } = 80;
    public double BarBeats { get; private set; } = 4;
    public float Room { get; private set; } = 2;
    public Dictionary<string, Part> Parts { get; } = new(StringComparer.Ordinal);
    public List<Section> Form { get; } = [];

    public static Score Read(SourceFile file)
    {
        var score = new Score();
        Section? current = null;
        foreach (var (number, text) in file.Lines())
        {
            var words = new Words(Word.Of(file, number, text), file.At(number));
            var first = words.Take("something");
            switch (first.Text)
            {
                case "key": score.key = new Key(words.Take("the key")); break;
                case "tempo": score.Tempo = words.Take("the tempo").Number(30, 200); break;
                case "room": score.Room = words.Take("the room's seconds").Number(0.1f, 5); break;
                case "meter": score.BarBeats = Meter(words.Take("the meter")); break;
                case "part": score.ReadPart(words); break;
                case "section": current = score.ReadSection(words); break;
                // Names are looked up at once, so the sections have to stand above. A section that
                // is named twice is the same object twice in Form, and a further form line appends
                // to it.
                case "form":
                    while (!words.Over) score.Form.Add(words.Take("").In(score.sections, "section"));
                    break;
                // Any other word begins a line of the latest section: "chords" or the name of a
                // part.
                default: score.ReadLine(current ?? throw first.Wrong($"'{first.Text}' comes before the first section"), first, words); break;
            }
        }
        if (score.Form.Count == 0) throw new ContentException(ProblemCode.WrongValue, file.At(), "the score has no form: its last line says in which order the sections are played");
        return score;
    }

    /// <summary>
    /// Gives the length of a bar in quarters: 3/4 is 3 * 4.0 / 4 = 3, and 6/8 is 6 * 4.0 / 8 = 3 as
    /// well. One to twelve beats are taken.
    /// </summary>
    static double Meter(Word word) =>
        word.Text.Split('/') is [var count, var unit] && int.TryParse(count, out var beats) && int.TryParse(unit, out var whole) && beats is > 0 and < 13 && whole is 2 or 4 or 8
            ? beats * 4.0 / whole : throw word.Wrong($"'{word.Text}' is no meter; write 3/4");

    /// <summary>
    /// After the name and the instrument, options come in pairs of a name and a value, in any
    /// order.
    /// </summary>
    void ReadPart(Words words)
    {
        var name = words.Take("the part's name");
        var part = new Part(name.Text, Instruments.Find(words.Take("its instrument")));
        while (!words.Over)
        {
            var option = words.Take("");
            var value = words.Take($"the value of {option.Text}");
            switch (option.Text)
            {
                case "level": part.Level = value.Number(-40, 12); break;
                case "wet": part.Wet = value.Number(-60, 6); break;
                case "pan": part.Pan = value.Number(-1, 1); break;
                case "roll": part.Roll = value.Number(0, 0.3f); break;
                case "hold": part.Hold = value.Number(0.05f, 2); break;
                // Notes are read by the key, so a part with "low" has to come after the key line.
                case "low": part.Lowest = NeededKey(value).Read(value.Text) ?? throw value.Wrong($"'{value.Text}' is no note"); break;
                case "octaves": part.Octaves = (int)value.Number(1, 4); break;
                // The copy keeps this change from reaching other parts on the same instrument. The
                // part is replaced too, with the options read so far.
                case "ring": part = part with { Instrument = part.Instrument with { Ring = value.Number(0.01f, 10) } }; break;
                case "attack": part = part with { Instrument = part.Instrument with { Attack = value.Number(0.0005f, 10) } }; break;
                case "bright": part = part with { Instrument = part.Instrument with { Bright = value.Number(0.05f, 8) } }; break;
                default: throw option.Wrong($"a part has no '{option.Text}'");
            }
        }
        // Added only now, because the options above may have replaced the part.
        if (!Parts.TryAdd(part.Name, part)) throw name.Wrong($"there is another part '{part.Name}'");
    }

    Key NeededKey(Word word) => key ?? throw word.Wrong("the score has to say its key first, such as 'key D'");

    Section ReadSection(Words words)
    {
        var name = words.Take("the section's name");
        var section = new Section();
        while (!words.Over)
        {
            var option = words.Take("");
            if (option.Text == "like")
            {
                // Everything read so far in this line is replaced by the other section's values,
                // so "like" has to come before the options that differ from it.
                var other = words.Take("the other section").In(sections, "section above");
                // Lines gets its own dictionary, so that a part rewritten here stays as it was in
                // the other section. The lists of events in it are shared, which works because
                // ReadLine stores new lists and leaves stored ones alone.
                section = new Section { Bars = other.Bars, Strength = other.Strength, Slowing = other.Slowing, Chords = other.Chords, Lines = new(other.Lines) };
            }
            else if (option.Text == "slowing") section.Slowing = words.Take("by how many percent").Number(0, 60) / 100;
            else
            {
                // "p>f" goes from 0.46 to 0.82; a single "mf" is both the first and the last piece
                // and stays at 0.68.
                var ends = option.Text.Split('>');
                section.Strength = (new Word(ends[0], option.Place).In(strengths, "strength"), new Word(ends[^1], option.Place).In(strengths, "strength"));
            }
        }
        // The section is known only from here on, so it cannot be "like" itself.
        if (!sections.TryAdd(name.Text, section)) throw name.Wrong($"there is another section '{name.Text}'");
        return section;
    }

    /// <summary>
    /// Handles three kinds of line: the chords, a part that doubles another, and a part with bars
    /// of its own. The last two replace what the part had in this section, also what came from
    /// "like".
    /// </summary>
    void ReadLine(Section section, Word first, Words words)
    {
        if (first.Text == "chords")
        {
            (section.Chords, section.Bars) = ([], 0);
            // A "-" adds nothing, so that the chord before it stays the latest one. This line also
            // sets the section's number of bars.
            foreach (var (beat, _, word) in Bars(words, out section.Bars))
                if (word.Text != "-") section.Chords.Add((beat, new Chord(word, NeededKey(word))));
            return;
        }
        var part = first.In(Parts, "part");
        var up = 0;
        if (!words.Over && words.Peek.Text == "=")
        {
            words.Take("");
            var other = words.Take("the other part");
            // The other part needs a line in this section already, written above or taken over by
            // "like".
            if (!section.Lines.TryGetValue(other.Text, out var line)) throw other.Wrong($"'{other.Text}' plays nothing here yet");
            if (!words.Over && words.Take("").Text == "up") up = (int)words.Take("how many semitones").Number(-48, 48);
            // Shifts add up: doubling a part that is itself 12 up, with "up 12", gives 24.
            section.Lines[part.Name] = (line.Events, line.Up + up);
            return;
        }
        var events = new List<Event>();
        var shares = Bars(words, out var bars);
        foreach (var (beat, length, word) in shares)
        {
            if (word.Text == ".") continue;
            // A "-" lengthens the last event only if that ends just where the word begins, so it
            // holds across a bar line but does nothing after a rest. In "| d5 - . - |" of four
            // beats d5 lasts 2 and the last word is ignored. The tolerance below takes up rounding
            // in shares such as 4 / 3.
            if (word.Text != "-") events.Add(ReadEvent(word, beat, length));
            else if (events.Count > 0 && Math.Abs(events[^1].Beat + events[^1].Length - beat) < 1e-6) events[^1] = events[^1] with { Length = events[^1].Length + length };
        }
        // A shorter line is repeated: 2 bars in a section of 8 are copied at bars 2, 4 and 6, in
        // 4/4 by 8, 16 and 24 beats. The count is taken before copying, so that copies are not
        // copied again.
        if (section.Bars % bars != 0) throw first.Wrong($"{bars} bars do not fit into the section's {section.Bars}, which its chords tell");
        for (int played = bars, count = events.Count; played < section.Bars; played += bars)
            for (var i = 0; i < count; i++) events.Add(events[i] with { Beat = events[i].Beat + played * BarBeats });
        section.Lines[part.Name] = (events, 0);
    }

    /// <summary>
    /// A word such as "d5+8!" becomes the pitch of d5, step 8 of the chord and an accent. "*"
    /// leaves both lists empty and sets WholeChord instead.
    /// </summary>
    Event ReadEvent(Word word, double beat, double length)
    {
        var accent = word.Text.EndsWith('!');
        var text = accent ? word.Text[..^1] : word.Text;
        if (text == "*") return new(beat, length, [], [], true, accent);
        var (pitches, steps) = (new List<int>(), new List<int>());
        foreach (var one in text.Split('+'))
        {
            // Whole numbers from 0 to 29 are steps of the chord; all else has to be a note that
            // the key can read.
            if (int.TryParse(one, out var step) && step is >= 0 and < 30) steps.Add(step);
            else pitches.Add(NeededKey(word).Read(one) ?? throw word.Wrong($"'{one}' is no note; write d5, 8 for a step of the chord, * for all of it, - to hold or . to rest"));
        }
        return new(beat, length, [.. pitches], [.. steps], false, accent);
    }

    /// <summary>Shares out the time of bars such as "| d5 - (e5 f5) a5 |" among their words.</summary>
    List<(double Beat, double Length, Word Word)> Bars(Words words, out int bars)
    {
        var result = new List<(double, double, Word)>();
        bars = 0;
        // Only the first bar has an opening |. After it each | closes a bar, so the next one
        // begins right behind it.
        if (words.Over || words.Take("").Text != "|") throw new ContentException(ProblemCode.WrongValue, words.Line, "bars stand between |");
        while (!words.Over)
        {
            var bar = new List<List<Word>>();
            var inGroup = false;
            var place = words.Peek;
            for (Word word; (word = words.Take("the closing |")).Text != "|";)
            {
                var text = word.Text;
                // Each inner list is one equal share of the bar. A share is added before the
                // bracket is looked at, so the first word of a group opens one and the rest of the
                // group join it.
                if (!inGroup) bar.Add([]);
                if (text.StartsWith('(')) (inGroup, text) = (true, text[1..]);
                if (text.EndsWith(')')) (inGroup, text) = (false, text[..^1]);
                bar[^1].Add(word with { Text = text });
            }
            // Seven words in a bar are a slip, not a rhythm.
            if (bar.Count == 0 || (BarBeats * 8 % bar.Count != 0 && BarBeats * 6 % bar.Count != 0)) throw place.Wrong($"a bar cannot be shared by {bar.Count} words");
            // The check above wants the count to divide 8 or 6 times the beats: in 4/4, 3 divides
            // 24 and 16 divides 32, but 5 divides neither.
            var share = BarBeats / bar.Count;
            // In "| d5 - (e5 f5) a5 |" of 4/4 a share is 1 beat: e5 begins at 2 and f5 at 2.5,
            // each 0.5 long, and a5 at 3.
            for (var i = 0; i < bar.Count; i++)
                for (var j = 0; j < bar[i].Count; j++)
                    result.Add((bars * BarBeats + (i + (double)j / bar[i].Count) * share, share / bar[i].Count, bar[i][j]));
            bars++;
        }
        return result;
    }
}
