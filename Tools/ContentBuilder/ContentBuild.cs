using System.Collections.Concurrent;
using System.Reflection.Metadata;
using System.Reflection.PortableExecutable;
using System.Runtime.CompilerServices;
using System.Security.Cryptography;
using System.Text;
using System.Xml.Linq;
using Engine;

namespace ContentBuilder;

/// <summary>
/// Turns one kind of authored files into assets. <see cref="Plan"/> only looks at names and tables and says which bundles there will be;
/// the work lies in the functions it hands over, which run on all cores and only when something they depend on has changed.
/// A maker that checks references comes after those whose names it needs: see <see cref="ContentBuild.Makers"/>.
/// </summary>
public interface IMaker
{
    void Plan(ContentBuild build);
}

/// <param name="Key">Changes with anything that it is made of.</param>
sealed record PlannedBundle(string Name, string Key, Action<BundleWriter, Problems> Make);

/// <summary>One run: what there is, what shall be made of it, and what was wrong.</summary>
public sealed class ContentBuild(string root, string? gameAssembly)
{
    /// <summary>All makers, in the order in which they plan: later ones may check references against what earlier ones have planned.</summary>
    public IReadOnlyList<IMaker> Makers { get; init; } =
        [
            new CollectionMaker(), new TextureMaker(), new WaterMaker(), new MapMaker(), new MonsterMaker(), new FigureMaker(), new LocationIconMaker(), new RoomMaker(), new CottageMaker(), new FontMaker(), new FileMaker(), new WordsMaker(), new PlayerNames(), new TextMaker(), new TownMaker(), new AtlasTableMaker(), new SkeletonMaker(), new SoundMaker(),
            new TemplateMaker(), new SceneListMaker(),
        ];

    readonly List<PlannedBundle> bundles = [];

    readonly Dictionary<string, string> versions = [];

    /// <summary>
    /// Changes with the source of a maker's own folder, or file, and with the libraries that draw; folders in it, such as furniture, it watches itself. Pictures are drawn and packed by one folder for all,
    /// and nothing else is shared: a change to one kind of content makes no other anew.
    /// </summary>
    public string VersionOf(string own)
    {
        if (versions.TryGetValue(own, out var version)) return version;
        return versions[own] = Hash(string.Join('\n', SourceFile.Below(Path.Combine(root, "Tools", "ContentBuilder"))
            .Where(f => f.Name.Split('/') is { Length: < 3 } and [var part, ..] && (part == own || part == "Sprites" && own != "Sounds"))
            .Append(new("", Path.Combine(root, "Directory.Packages.props"))).Where(static f => File.Exists(f.FullPath)).Select(static f => f.Hash)));
    }

    /// <summary>The part of this program's folder in which a source file lies.</summary>
    static string PartOf(string sourceFile)
    {
        var path = sourceFile.Replace('\\', '/');
        return path[(path.LastIndexOf("/ContentBuilder/", StringComparison.Ordinal) + "/ContentBuilder/".Length)..].Split('/')[0];
    }

    /// <summary>Takes nothing that other checkouts have made: for tests and measurements.</summary>
    public bool Alone { get; init; }
    public string ContentFolder { get; } = Path.Combine(root, "Content");
    public string OutputFolder { get; } = Path.Combine(root, "artifacts", "content");
    public string DownloadsFolder { get; } = Path.Combine(root, "artifacts", "downloads");
    public string CacheFolder { get; } = Path.Combine(root, "artifacts", "content-cache");
    public string DrawnFolder { get; } = Path.Combine(root, "artifacts", "drawn");
    public Problems Problems { get; } = new();
    public IReadOnlyList<SourceFile> Files { get; private set; } = [];
    public Packages Packages { get; private set; } = null!;
    public Pictures Pictures => field ??= new(Packages, Files.First(f => f.Name == Pictures.TableName));
    public FurnitureSource Furniture => field ??= new(Path.Combine(root, "Tools", "ContentBuilder", "Rooms", "Furniture"));
    /// <summary>The compiled game, for makers that check content against its classes.</summary>
    public string? GameAssembly => gameAssembly;
    /// <summary>Names of all planned assets, each with its kind.</summary>
    public Dictionary<string, string> Assets { get; } = new(StringComparer.Ordinal);
    /// <summary>Names of the sprites in each planned collection, by its asset path.</summary>
    public Dictionary<string, IReadOnlySet<string>> Sprites { get; } = new(StringComparer.Ordinal);
    /// <summary>Those of them that are loaded only while something shows them.</summary>
    public HashSet<string> DynamicCollections { get; } = new(StringComparer.Ordinal);
    /// <summary>Closed lists of names that templates are checked against, see <see cref="ListedNameAttribute"/>.</summary>
    public Dictionary<string, IReadOnlySet<string>> NameLists { get; } = new(StringComparer.Ordinal);

    /// <summary>What each room hides, by its template: the objects' names, group by group.</summary>
    public Dictionary<string, IReadOnlyList<IReadOnlyCollection<string>>> Finds { get; } = new(StringComparer.Ordinal);

    /// <summary>The pictures of all things in each room, also of those that nobody seeks.</summary>
    public Dictionary<string, IReadOnlyList<Pictures.Picture>> Sights { get; } = new(StringComparer.Ordinal);

    /// <summary>Templates and records that nobody wrote, by their paths.</summary>
    public Dictionary<string, TemplateElement> Templates { get; } = new(StringComparer.Ordinal);
    public Dictionary<string, TemplateElement> Records { get; } = new(StringComparer.Ordinal);

    /// <summary>Texts that say the same as another one, by their ids, and who needs them.</summary>
    public Dictionary<string, (string Like, Place By)> Retold { get; } = new(StringComparer.Ordinal);

    /// <summary>The authored strings of each language.</summary>
    public IReadOnlyDictionary<string, XElement> Strings { get; set; } = new Dictionary<string, XElement> { [TextMaker.Original] = new("Resources") };

    public IEnumerable<SourceFile> In(string folder) => Files.Where(f => f.Name.StartsWith(folder + "/", StringComparison.Ordinal));

    /// <summary>Plans a bundle. It is made anew only when the inputs, the settings or this program differ from last time.</summary>
    public void Bundle(string name, IEnumerable<SourceFile> inputs, string settings, Action<BundleWriter, Problems> make, [CallerFilePath] string maker = "")
    {
        var all = new StringBuilder(name).Append('\n').Append(VersionOf(PartOf(maker))).Append('\n').Append(settings);
        foreach (var input in inputs) all.Append('\n').Append(input.Name).Append(' ').Append(input.Hash);
        bundles.Add(new(name, Hash(all.ToString()), make));
    }

    public static string Hash(string text) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(text)));

    /// <summary>The number that the compiler gives an assembly; it changes with anything in it.</summary>
    public static string VersionOfAssembly(string path)
    {
        using var file = new PEReader(File.OpenRead(path));
        var metadata = file.GetMetadataReader();
        return metadata.GetGuid(metadata.GetModuleDefinition().Mvid).ToString();
    }

    public void Run()
    {
        Directory.CreateDirectory(OutputFolder);
        Directory.CreateDirectory(CacheFolder);
        Look();
        foreach (var maker in Makers) Problems.Collect(() => maker.Plan(this));

        // What was planned by mistake must not take the place of the last good bundles, nor may those go that were not planned for their mistakes only.
        if (Problems.Count > 0) return;
        Fill(OutputFolder, bundles);
        if (Problems.Count == 0 && gameAssembly is not null) new Downloads(this, gameAssembly).Pack();
    }

    /// <summary>Fetches what is missing and sees what there is.</summary>
    public ContentBuild Look()
    {
        Packages = Packages.Install(ContentFolder);
        Files = SourceFile.Below(ContentFolder);
        Files = [.. Files, .. DrawnArt.Bring(Files, DrawnFolder)];
        return this;
    }

    /// <summary>Lets a folder hold just these bundles; only those are made that are not there already.</summary>
    internal void Fill(string folder, IEnumerable<PlannedBundle> planned)
    {
        Directory.CreateDirectory(folder);
        var wanted = planned.ToDictionary(b => Path.Combine(folder, b.Name + Engine.Bundle.Extension));
        foreach (var file in Directory.GetFiles(folder, "*" + Engine.Bundle.Extension))
            if (!wanted.ContainsKey(file)) File.Delete(file);
        var stale = wanted.Where(b => !IsUpToDate(b.Key, b.Value.Key)).ToList();
        if (stale.Count > 0) Make(stale);
    }

    void Make(List<KeyValuePair<string, PlannedBundle>> stale)
    {
        var watch = System.Diagnostics.Stopwatch.StartNew();
        var made = new ConcurrentBag<string>();
        var shared = Alone ? null : new SharedBundles();
        Parallel.ForEach(stale, bundle =>
        {
            if (shared?.Take(bundle.Value.Key, bundle.Key) == true) return;
            var problems = new Problems();
            using (var writer = new BundleWriter(bundle.Key, bundle.Value.Key))
            {
                problems.Collect(() => bundle.Value.Make(writer, problems));
                if (problems.Count > 0)
                {
                    Problems.Add(problems);
                    return;
                }
                writer.Complete();
            }
            shared?.Keep(bundle.Value.Key, bundle.Key);
            made.Add(bundle.Value.Name);
        });
        shared?.TidyUp();
        if (!made.IsEmpty)
            Console.WriteLine($"Content: {(made.Count > 4 ? $"{made.Count} bundles" : string.Join(", ", made.Order()))} made in {watch.Elapsed.TotalSeconds:0.0} s");
    }

    internal static bool IsUpToDate(string path, string key)
    {
        if (!File.Exists(path)) return false;
        try
        {
            using var bundle = new Bundle(path);
            return bundle.Key == key;
        }
        catch (InvalidDataException) { return false; }
    }
}
