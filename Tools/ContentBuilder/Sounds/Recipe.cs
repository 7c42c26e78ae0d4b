/*
 * Reads sound effects from text and renders them to a mix. Read goes through the lines with a
 * current key and a current sound: a sound line opens a recipe and hands its other words to
 * ReadOptions, and any further line goes to ReadLayer, which turns words into timed notes. Play
 * later renders the layers one by one, filters and sums them, and adds the room. Play applies
 * neither Level, Loop nor Within, so whoever calls it has to; Level.Excess tells how far a mix is
 * over its target.
 */
using Engine;

namespace ContentBuilder;

/// <summary>How loud an effect shall be, in LUFS: its loudest moment, or its loudest tenth of a second when that is reached first.</summary>
readonly record struct Level(float Moment, float Tenth)
{
    /// <summary>By how many decibels a sound is too loud.</summary>
    public float Excess(Mix sound) => Math.Max(Loudness.OfEffect(sound) - Moment, Loudness.OfEffect(sound, 0.1) - Tenth);
}

/// <summary>
/// A sound effect as it is written in <c>Content/sounds</c>: layers of notes on some instruments, in a small room. A sound can be like another one,
/// higher or lower, or mirror it, so that what closes undoes what opens.
/// </summary>
sealed class Recipe(string name, Place place)
{
    /// <summary>
    /// Level is in decibels, Below and Above are cutoffs in hertz, and a cutoff of 0 means no
    /// filter.
    /// </summary>
    sealed record Layer(Instrument Instrument, List<Note> Notes, float Level, float Pan, float Below, float Above);

    /// <summary>
    /// Each pair is the limit for the loudest 0.4 s, then for the loudest 0.1 s, both in LUFS.
    /// </summary>
    static readonly Dictionary<string, Level> levels = new() { ["frequent"] = new(-26, -20), ["gentle"] = new(-23, -19), ["plain"] = new(-20, -17), ["grand"] = new(-17, -14) };
    readonly List<Layer> layers = [];
    /// <summary>
    /// The room's length in seconds, and how much is sent into it in decibels.
    /// </summary>
    float room = 0.45f, wet = -15;

    public string Name => name;
    public Place Place => place;

    public Level Level { get; private set; } = levels["plain"];

    /// <summary>Seconds after which it begins again; 0 for a sound that ends.</summary>
    public float Loop { get; private set; }

    /// <summary>By when it has faded away, whatever still rings; 0 lets it.</summary>
    public float Within { get; private set; }

    /// <summary>Reads a file of sounds. Each begins with a line "sound NAME", and every line after it is a layer.</summary>
    public static List<Recipe> Read(SourceFile file)
    {
        var recipes = new Dictionary<string, Recipe>(StringComparer.Ordinal);
        Recipe? current = null;
        Key? key = null;
        foreach (var (number, text) in file.Lines())
        {
            var words = new Words(Word.Of(file, number, text), file.At(number));
            var first = words.Take("something");
            // A key holds for the layers after it until another key line comes, across sounds too.
            // It does not alter layers that were already read, since their notes are stored as
            // pitches.
            if (first.Text == "key") key = new Key(words.Take("the key"));
            else if (first.Text == "sound")
            {
                var called = words.Take("the sound's name");
                current = new Recipe(called.Text, called.Place);
                if (!recipes.TryAdd(current.Name, current)) throw called.Wrong($"there is another sound '{current.Name}'");
                // Passes the sounds read so far, which is why a sound can only refer to one
                // further up in the same file.
                current.ReadOptions(words, recipes);
            }
            else if (current is null) throw first.Wrong("a sound begins with 'sound NAME'");
            else current.ReadLayer(first, words, key ?? throw first.Wrong("the file has to begin with its key, such as 'key D'"));
        }
        // Can only be checked at the end, because a sound's layers come on the lines after its
        // name. A sound that is like another already has some.
        foreach (var recipe in recipes.Values)
            if (recipe.layers.Count == 0) throw new ContentException(ProblemCode.WrongValue, recipe.Place, $"the sound '{recipe.Name}' has no layers");
        return [.. recipes.Values];
    }

    /// <summary>
    /// Options work in the order in which they are written. Since 'like' and 'mirrors' overwrite
    /// the level, the loop, the fade and the room, changes to those belong after them, and so does
    /// 'up', which moves only the layers present by then.
    /// </summary>
    void ReadOptions(Words words, Dictionary<string, Recipe> others)
    {
        while (!words.Over)
        {
            var option = words.Take("");
            if (levels.TryGetValue(option.Text, out var level)) Level = level;
            else if (option.Text == "loop") Loop = words.Take("the loop's seconds").Number(0.1f, 30);
            else if (option.Text == "room") room = words.Take("the room's seconds").Number(0.05f, 4);
            else if (option.Text == "within") Within = words.Take("its seconds").Number(0.05f, 10);
            else if (option.Text == "wet") wet = words.Take("the room's level").Number(-60, 0);
            else if (option.Text is "like" or "mirrors")
            {
                var other = words.Take("the other sound").In(others, "sound above");
                (Level, Loop, Within, room, wet) = (other.Level, other.Loop, other.Within, other.room, other.wet);
                // With 'like', both recipes hold the same Layer objects. That works because layers
                // are replaced here and not altered: 'up' builds new note lists, and the sound's
                // own layers are added to its own list.
                layers.AddRange(option.Text == "like" ? other.layers : other.Mirrored());
            }
            else if (option.Text == "up")
            {
                var steps = words.Take("how many semitones").Number(-48, 48);
                // Both ends of a glide move, so it keeps its width: 62 to 69 with 'up 12' becomes
                // 74 to 81.
                for (var i = 0; i < layers.Count; i++)
                    layers[i] = layers[i] with { Notes = [.. layers[i].Notes.Select(n => n with { Pitch = n.Pitch + steps, End = n.End + steps })] };
            }
            else throw option.Wrong($"'{option.Text}' is nothing that a sound can be");
        }
    }

    /// <summary>The same with the last note first, and what rose falling.</summary>
    IEnumerable<Layer> Mirrored()
    {
        // The latest moment at which a note ends, where a struck note counts by its strike alone,
        // however long it rings.
        var end = layers.Max(l => l.Notes.Max(n => n.Start + Lasting(l, n)));
        var first = layers.Min(l => l.Notes.Min(n => end - n.Start - Lasting(l, n)));
        // Time is counted back from the end and the ends of each glide change places. Struck notes
        // at 0.5 and 0.8 come to 0.3 and 0, so a silent lead is dropped, and a glide from 62 to 69
        // falls from 69 to 62.
        return layers.Select(l => l with { Notes = [.. l.Notes.Select(n => n with { Start = end - n.Start - Lasting(l, n) - first, Pitch = n.End, End = n.Pitch })] });

        static double Lasting(Layer layer, Note note) => layer.Instrument is Struck ? 0 : note.Length;
    }

    void ReadLayer(Word first, Words words, Key key)
    {
        var instrument = Instruments.Find(first);
        // One entry for each word, which is one moment in time. Notes go on until a word that does
        // not begin with one, and options follow. Only the first tone of a word is tried in this
        // test, so a bad later one, as in d5+x5, is reported by Pitches.
        var pitches = new List<(int From, int To)[]>();
        while (!words.Over && (words.Peek.Text == "." || key.Read(words.Peek.Text.Split('+', '>')[0]) is not null)) pitches.Add(Pitches(words.Take(""), key));
        if (pitches.Count == 0) throw first.Wrong($"{first.Text} needs notes, such as d5, d5+a5 or d5>a5");
        var (at, every, length, strength, roll) = (0f, 0.1f, 0.1f, 0.7f, 0f);
        // The note list starts empty and is filled after the options, as those decide the times.
        // Copies made by 'with' share this list.
        var layer = new Layer(instrument, [], 0, 0, 0, 0);
        while (!words.Over)
        {
            var option = words.Take("");
            // Every option of a layer takes a value, so the words go in pairs.
            var value = words.Take($"the value of {option.Text}");
            switch (option.Text)
            {
                case "at": at = value.Number(0, 30); break;
                case "every": every = value.Number(0.001f, 10); break;
                case "for": length = value.Number(0.001f, 30); break;
                case "strength": strength = value.Number(0.05f, 1); break;
                case "roll": roll = value.Number(0, 1); break;
                // Copies the instrument first, because the one from the table also serves other
                // layers.
                case "attack": layer = layer with { Instrument = layer.Instrument with { Attack = value.Number(0.0005f, 10) } }; break;
                case "ring": layer = layer with { Instrument = layer.Instrument with { Ring = value.Number(0.01f, 10) } }; break;
                case "bright": layer = layer with { Instrument = layer.Instrument with { Bright = value.Number(0.05f, 8) } }; break;
                case "flutter": layer = layer with { Instrument = layer.Instrument with { Flutter = value.Number(0, 60) } }; break;
                case "level": layer = layer with { Level = value.Number(-60, 12) }; break;
                case "pan": layer = layer with { Pan = value.Number(-1, 1) }; break;
                // The range starts above 0, which is kept for a layer without this filter.
                case "below": layer = layer with { Below = value.Number(40, 18000) }; break;
                case "above": layer = layer with { Above = value.Number(20, 18000) }; break;
                default: throw option.Wrong($"a layer has no '{option.Text}'");
            }
        }
        // Words are 'every' apart, and the tones within a word are 'roll' apart. With at 1, every
        // 0.2 and roll 0.03, the second tone of the third word starts at 1 + 0.4 + 0.03 = 1.43 s.
        for (var i = 0; i < pitches.Count; i++)
            for (var j = 0; j < pitches[i].Length; j++)
                layer.Notes.Add(new(at + i * every + j * roll, length, pitches[i][j].From, pitches[i][j].To, strength));
        layers.Add(layer);
    }

    /// <summary>Notes that sound together; each may glide to another.</summary>
    static (int, int)[] Pitches(Word word, Key key)
    {
        // A rest adds no note but still counts as a word, so what follows comes one 'every' later.
        if (word.Text == ".") return [];
        return [.. word.Text.Split('+').Select(note =>
        {
            // Without a '>' the first and the last piece are the same, so the note stays on its
            // pitch.
            var ends = note.Split('>');
            return (Read(ends[0]), Read(ends[^1]));
        })];

        int Read(string note) => key.Read(note) ?? throw word.Wrong($"'{note}' is no note");
    }

    public Mix Play()
    {
        // Seeded from the name alone, so a sound that is like another draws its own chances. The
        // layers share one Random in turn, so a change to one layer can alter the draws of those
        // after it.
        var (dry, chance) = (new Mix(), new Random(StableHash.Of(name)));
        foreach (var layer in layers)
        {
            // A mix of its own, so that the filters touch this layer only.
            var mix = new Mix();
            foreach (var note in layer.Notes) layer.Instrument.Play(note, mix, layer.Pan, chance);
            if (layer.Below > 0) mix.Each(layer.Below, Filter.LowPass);
            if (layer.Above > 0) mix.Each(layer.Above, Filter.HighPass);
            dry.Add(mix, Decibels.ToGain(layer.Level));
        }
        // A copy, since the room writes into dry while it reads what was sent; with one buffer for
        // both it would hear its own echoes.
        var send = new Mix();
        send.Add(dry, Decibels.ToGain(wet));
        Room.Add(dry, send, room);
        // Comes after the room, so that the lows of its answer are cut as well.
        dry.Each(35, Filter.HighPass);
        return dry;
    }
}
