using System.Globalization;
using SkiaSharp;
using YamlDotNet.Core;
using YamlDotNet.RepresentationModel;

namespace ContentBuilder;

/// <summary>Named values as somebody wrote them. Reading one that is missing or wrong ends the work with its place in the file.</summary>
public sealed class Entry
{
    readonly YamlMappingNode values;
    readonly HashSet<string> known = [];

    public SourceFile File { get; }
    public Place Place { get; }

    public Entry(SourceFile file, YamlNode node)
    {
        (File, Place) = (file, file.At((int)node.Start.Line, (int)node.Start.Column));
        values = node as YamlMappingNode ?? throw Wrong("here stand names with values: { name: value, … }");
    }

    public static Entry Read(SourceFile file)
    {
        try
        {
            using var reader = System.IO.File.OpenText(file.FullPath);
            var yaml = new YamlStream();
            yaml.Load(reader);
            return new(file, yaml.Documents.Count == 0 ? new YamlMappingNode() : yaml.Documents[0].RootNode);
        }
        catch (YamlException e)
        {
            throw new ContentException(ProblemCode.Unreadable, file.At((int)e.Start.Line, (int)e.Start.Column), e.InnerException?.Message ?? e.Message);
        }
    }

    public ContentException Wrong(string text) => new(ProblemCode.Room, Place, text);
    public ContentException Wrong(string name, string text) => new(ProblemCode.Room, PlaceOf(name), text);

    public bool Has(string name) => Find(name) is not null;
    public IEnumerable<string> Names => values.Children.Keys.Select(k => ((YamlScalarNode)k).Value!);

    public string Text(string name) => Find(name) is { } node ? Scalar(name, node) : throw Wrong($"{name} is missing");
    public string Text(string name, string otherwise) => Has(name) ? Text(name) : otherwise;
    public string[] Words(string name) => Has(name) ? Text(name).Split(' ', StringSplitOptions.RemoveEmptyEntries) : [];
    public bool Flag(string name) => bool.TryParse(Text(name, "false"), out var flag) ? flag : throw Wrong(name, $"{name} is true or false");

    public float Number(string name) => Number(name, Text(name));
    public float Number(string name, float otherwise) => Has(name) ? Number(name) : otherwise;

    /// <summary>Several numbers, as "1 2 3" or [1, 2, 3].</summary>
    public float[] Numbers(string name, int count = 0)
    {
        var words = Find(name) is YamlSequenceNode list ? [.. list.Select(n => Scalar(name, n))]
            : Text(name).Split(' ', StringSplitOptions.RemoveEmptyEntries);
        if (count > 0 && words.Length != count) throw Wrong(name, $"{name} should be {count} numbers");
        return Array.ConvertAll(words, word => Number(name, word));
    }

    public (float From, float To) Range(string name) => Numbers(name, 2) is [var a, var b] ? (a, b) : default;

    /// <summary>A colour and how strong it is: "9A80C0 0.7".</summary>
    public Tone? Tone(string name) => !Has(name) ? null
        : ContentBuilder.Tone.Parse(Text(name)) ?? throw Wrong(name, $"{name} is a colour and a strength: 9A80C0 0.7");

    public IEnumerable<Entry> List(string name) => Find(name) switch
    {
        null or YamlScalarNode { Value: null or "" } => [],
        YamlSequenceNode list => list.Select(node => new Entry(File, node)),
        _ => throw Wrong(name, $"{name} is a list"),
    };

    public Entry? Part(string name) => Find(name) is { } node ? new(File, node) : null;

    /// <summary>Complains about words that nobody has asked for.</summary>
    public void End()
    {
        foreach (var name in Names)
            if (!known.Contains(name)) throw Wrong(name, $"nobody knows '{name}' here{Engine.Nearest.Hint(name, known)}");
    }

    public Place PlaceOf(string name) =>
        values.Children.Keys.FirstOrDefault(k => ((YamlScalarNode)k).Value == name) is { } key ? File.At((int)key.Start.Line, (int)key.Start.Column) : Place;

    YamlNode? Find(string name)
    {
        known.Add(name);
        return values.Children.TryGetValue(name, out var node) ? node : null;
    }

    string Scalar(string name, YamlNode node) => (node as YamlScalarNode)?.Value ?? throw Wrong(name, $"{name} is one value");

    float Number(string name, string word) =>
        float.TryParse(word, CultureInfo.InvariantCulture, out var number) ? number : throw Wrong(name, $"{name}: \"{word}\" is no number");
}

/// <summary>A colour and how strongly it is laid on, from 0 to 1.</summary>
public readonly record struct Tone(SKColor Colour, float Strength)
{
    public SKColor Paint(float more = 1) => Colour.WithAlpha((byte)(Math.Clamp(Strength * more, 0, 1) * 255));

    public static Tone? Parse(string text) =>
        text.Split(' ', StringSplitOptions.RemoveEmptyEntries) is [var colour, var strength] && SKColor.TryParse(colour, out var c)
            && float.TryParse(strength, CultureInfo.InvariantCulture, out var s)
            ? new(c, s) : null;
}
