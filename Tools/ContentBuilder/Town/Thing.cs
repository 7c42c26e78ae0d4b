using YamlDotNet.Core;
using YamlDotNet.RepresentationModel;

namespace ContentBuilder;

/// <summary>A line of a source: a word and what stands behind it.</summary>
public sealed record Line(string Key, YamlNode Value, Place Place);

/// <summary>A thing of the town as it was written, with what the group above says of all its children.</summary>
public sealed class Thing(string name, Thing? parent, SourceFile file, Place place)
{
    // Words for every thing; all others are members of its model or children.
    public const string Each = "each", NameText = "name", AboutText = "about", Picture = "picture", Stock = "stock", Group = "Group";

    public string Name => name;
    public Thing? Parent => parent;
    public SourceFile File => file;
    public Place Place => place;
    public string Path => parent is null ? name : $"{parent.Path}.{name}";
    public string Hive => parent?.Hive ?? name;

    /// <summary>The tag of its model's class; null for a plain group.</summary>
    public string? Kind { get; set; }
    public List<Line> Lines { get; } = [];

    /// <summary>What stands behind its name.</summary>
    public YamlNode? Source { get; private init; }
    public List<Thing> Children { get; } = [];
    public IEnumerable<Thing> All => Children.SelectMany(c => c.All).Prepend(this);

    /// <summary>Takes back as members what only looked like children: members may be of several kinds, too.</summary>
    public void TakeMembers(Type model)
    {
        foreach (var child in Children.FindAll(child => model.GetMember(child.Name).Length > 0)) Lines.Add(new(child.Name, child.Source!, child.Place));
        Children.RemoveAll(child => model.GetMember(child.Name).Length > 0);
    }

    public Line? Find(string key) => Lines.Find(line => line.Key == key);
    public string? Text(string key) => (Find(key)?.Value as YamlScalarNode)?.Value;

    /// <summary>Reads a hive, which is called like its file.</summary>
    public static Thing Read(SourceFile file, Problems problems)
    {
        var hive = new Thing(file.Stem, null, file, file.At(1));
        using var reader = System.IO.File.OpenText(file.FullPath);
        var scanner = new Scanner(reader);
        try
        {
            var yaml = new YamlStream();
            yaml.Load(new Parser(scanner));
            var root = yaml.Documents.Count == 0 ? new YamlMappingNode() : yaml.Documents[0].RootNode;
            if (root.AllNodes.OfType<YamlMappingNode>().SelectMany(map => map.Children.Keys).FirstOrDefault(key => key is not YamlScalarNode { Value: not null }) is { } wrong)
                problems.Add(ProblemCode.Unreadable, hive.At(wrong), "here stands a name");
            else if (root is YamlMappingNode or YamlScalarNode { Value: null or "" }) hive.Take(root, null, problems);
            else problems.Add(ProblemCode.Unreadable, file.At(1), "a hive is a list of names, each with what belongs to it below");
        }
        catch (YamlException e)
        {
            problems.Add(ProblemCode.Unreadable, file.At((int)e.Start.Line, (int)e.Start.Column), e.InnerException?.Message ?? e.Message);
        }
        catch (InvalidOperationException)  // what the library makes of an open bracket
        {
            problems.Add(ProblemCode.Unreadable, file.At((int)scanner.CurrentPosition.Line, (int)scanner.CurrentPosition.Column), "a bracket before this is not closed");
        }
        return hive;
    }

    private void Take(YamlNode source, (string? Kind, List<Line> Lines)? above, Problems problems)
    {
        var lines = source as YamlMappingNode ?? [];  // only a kind, or nothing at all
        lines.Children.TryGetValue(Each, out var each);
        Kind = TagOf(source) ?? (each is null ? above?.Kind : null);
        if (Kind == Group) Kind = null;
        var own = lines.Children.Where(pair => pair.Key is YamlScalarNode { Value: not Each }).ToList();
        if (Kind is not null)
            foreach (var line in above?.Lines ?? [])
                if (!own.Exists(pair => ((YamlScalarNode)pair.Key).Value == line.Key)) Lines.Add(line);

        var forChildren = each is null ? ((string?, List<Line>)?)null
            : (TagOf(each), [.. (each as YamlMappingNode ?? []).Children.Select(pair => new Line(((YamlScalarNode)pair.Key).Value!, pair.Value, At(pair.Key)))]);
        foreach (var (key, value) in own)
        {
            var word = ((YamlScalarNode)key).Value!;
            var isChild = word is not (NameText or AboutText or Picture) && (Kind is null || IsThing(value));
            if (!isChild)
            {
                Lines.Add(new(word, value, At(key)));
                continue;
            }
            var child = new Thing(word, this, file, At(key)) { Source = value };
            Children.Add(child);
            if (value is YamlMappingNode or YamlScalarNode { Value: null or "" }) child.Take(value, forChildren, problems);
            else problems.Add(ProblemCode.WrongValue, At(value), $"{child.Path} is no thing: below a name stand the lines that describe it");
        }
    }

    private static bool IsThing(YamlNode node) => TagOf(node) is not null || node is YamlMappingNode lines && lines.Children.ContainsKey(Each);

    public static string? TagOf(YamlNode node) => !node.Tag.IsEmpty && node.Tag.Value is ['!', not '!', ..] and var tag ? tag[1..] : null;
    public Place At(YamlNode node) => file.At((int)node.Start.Line, (int)node.Start.Column);
}
