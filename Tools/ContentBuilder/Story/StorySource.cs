using Engine;
using System.Globalization;
using YamlDotNet.Core;
using YamlDotNet.RepresentationModel;

namespace ContentBuilder;

/// <summary>A file of <c>Content/story</c>: a chain, or quests outside the diary.</summary>
sealed class StorySource
{
    const string ChainWord = "chain";

    public SourceFile File { get; }

    /// <summary>Empty for quests outside the diary.</summary>
    public string Chain { get; } = "";

    /// <summary>What belongs to the chain itself.</summary>
    public Written? Head { get; }
    public Place HeadPlace { get; }
    public List<QuestSource> Quests { get; } = [];

    /// <summary>The place of the file in the diary.</summary>
    public int Number { get; }

    public StorySource(SourceFile file, Problems problems)
    {
        File = file;
        var parts = file.Stem.Split('-', 2);
        Number = parts.Length == 2 && int.TryParse(parts[0], CultureInfo.InvariantCulture, out var number) ? number : int.MaxValue;
        using var reader = System.IO.File.OpenText(file.FullPath);
        var yaml = new YamlStream();
        try { yaml.Load(reader); }
        catch (YamlException e)
        {
            problems.Add(ProblemCode.Unreadable, file.At((int)e.Start.Line, (int)e.Start.Column), e.InnerException?.Message ?? e.Message);
            return;
        }
        if (yaml.Documents.Count == 0 || yaml.Documents[0].RootNode is not YamlMappingNode root) return;
        foreach (var (key, value) in root.Children)
        {
            var place = file.At((int)key.Start.Line, (int)key.Start.Column);
            if (key is not YamlScalarNode { Value: { Length: > 0 } name } || value is not YamlMappingNode lines) problems.Add(ProblemCode.Unreadable, place, "here stands the name of a quest, with its lines below");
            else if (name == ChainWord) (Chain, HeadPlace, Head) = (parts[^1], place, new Written(lines, file, problems));
            else Quests.Add(new(name, this, Quests.LastOrDefault()?.Name, place, new Written(lines, file, problems)));
        }
    }
}

/// <summary>What stands below a name: members of a model, and texts in each language.</summary>
sealed class Written
{
    /// <summary>The words that hold texts; "lines" is a list of them.</summary>
    public static readonly string[] TextWords = ["title", "start", "end", "about", "lines"];

    public List<Line> Lines { get; } = [];
    public Dictionary<string, Dictionary<string, (List<string> Said, Place Place)>> Texts { get; } = [];

    public Written(YamlMappingNode source, SourceFile file, Problems problems)
    {
        Take(source, TextMaker.Original);

        void Take(YamlMappingNode from, string language)
        {
            foreach (var (key, value) in from.Children)
            {
                var (word, place) = (((YamlScalarNode)key).Value ?? "", file.At((int)key.Start.Line, (int)key.Start.Column));
                if (TextWords.Contains(word))
                {
                    var said = value is YamlSequenceNode list ? list.Children.Select(TextOf).ToList() : [TextOf(value)];
                    if (!Texts.TryGetValue(language, out var texts)) Texts[language] = texts = [];
                    texts[word] = (said, place);
                }
                else if (language == TextMaker.Original && value is YamlMappingNode other && other.Tag.IsEmpty && char.IsUpper(word[0]) && other.Children.Keys.All(k => k is YamlScalarNode { Value: { } w } && TextWords.Contains(w))) Take(other, word);
                else if (language == TextMaker.Original) Lines.Add(new(word, value, place));
                else problems.Add(ProblemCode.UnknownReference, place, $"{language} has no {word}{Nearest.Hint(word, TextWords)}");
            }
        }

        static string TextOf(YamlNode node) => (node as YamlScalarNode)?.Value?.Trim() ?? "";
    }

    public Line? Find(string word) => Lines.Find(line => line.Key == word);
    public string? Text(string word) => (Find(word)?.Value as YamlScalarNode)?.Value;

    /// <summary>Takes a line out: what is left are members of the model.</summary>
    public Line? Take(string word)
    {
        var line = Find(word);
        if (line is not null) Lines.Remove(line);
        return line;
    }
}

/// <param name="above">The quest before it in the file.</param>
sealed class QuestSource(string name, StorySource source, string? above, Place place, Written written)
{
    public string Name => name;
    public StorySource Source => source;
    public Place Place { get; } = place;
    public Written Written => written;

    /// <summary>Quests that come before it.</summary>
    public List<string> After { get; } = above is null ? [] : [above];

    /// <summary>Where they are named, or else the quest's own place.</summary>
    public Place AfterPlace { get; set; } = place;

    /// <summary>From which level on it begins; 0 for any.</summary>
    public int Level { get; set; }

    /// <summary>How much of the way to the next level has to lie behind then, too.</summary>
    public float Share { get; set; }
}
