using System.Reflection;
using System.Text;
using System.Xml.Linq;
using Engine;

namespace ContentBuilder;

/// <summary>Turns <c>Content/town</c> into the game's hives, their pictures and their strings.</summary>
public sealed class TownMaker : IMaker
{
    public const string Folder = "town";
    const string Hives = "CGS/SWD/";

    public void Plan(ContentBuild build)
    {
        var sources = build.In(Folder).Where(f => f.Extension == ".yaml").ToList();
        if (sources.Count == 0) return;
        var found = new Problems();
        var hives = sources.ConvertAll(file => Thing.Read(file, found));
        var pictures = build.Pictures;
        foreach (var (name, drafts) in TownPictures.Plan(hives.SelectMany(h => h.All), build.Files, pictures, found)) CollectionMaker.Plan(build, name, true, drafts, [], pictures);
        Wardrobe.Check(hives.SelectMany(h => h.All), build.Sprites, found);
        foreach (var hive in hives) build.Assets.Add(Hives + hive.Name, AssetKinds.Text);
        build.Assets.Add(Hives + "Index", AssetKinds.Text);
        foreach (var language in build.Strings.Keys) build.Assets[TextMaker.StringsOf(language)] = AssetKinds.Text;
        var tables = build.In(Folder).Where(f => f.Extension == ".tsv").ToList();
        var translations = new Translations(tables, found);
        build.Problems.Add(found);
        if (found.Count > 0 || build.GameAssembly is not { } game) return;

        build.Bundle(Folder, sources.Concat(tables), ContentBuild.Hash(ContentBuild.VersionOfAssembly(game) + string.Concat(build.Strings.Values)), (bundle, problems) =>
        {
            var authored = build.Strings[TextMaker.Original].Elements("string").Select(s => (string)s.Attribute("id")!).ToHashSet();
            var town = new Town(hives, authored, game, build, problems);
            if (problems.Count > 0) return;
            var scenes = town.Judge.Scenes().Where(scene => !build.Assets.Keys.Any(asset => Path.GetFileName(asset) == scene)).ToList();
            if (scenes.Count > 0) Console.WriteLine($"Content: there is no template yet for {string.Join(", ", scenes)}");
            foreach (var (name, json) in town.Hives) bundle.Add(Hives + name, AssetKinds.Text, Encoding.UTF8.GetBytes(json));
            bundle.Add(Hives + "Index", AssetKinds.Text, Encoding.UTF8.GetBytes(Stored.Json.Write(town.Hives.Keys.ToList())));
            foreach (var (language, strings) in build.Strings)
            {
                var all = new XElement("Resources", strings.Elements(), translations.StringsIn(language, town.Texts));
                bundle.Add(TextMaker.StringsOf(language), AssetKinds.Text, Encoding.UTF8.GetBytes(all.ToString(SaveOptions.DisableFormatting)));
                if (language != TextMaker.Original) translations.Report(language, town.Texts.Values);
            }
        });
    }

    /// <summary>What players reach when, in the town as it was last built.</summary>
    public static string Balance(string content, string game)
    {
        using var bundle = new Bundle(Path.Combine(content, Folder + Bundle.Extension));
        string Text(string name) => Encoding.UTF8.GetString(bundle.Read(bundle.Index[Hives + name]));
        var judge = Town.JudgeOf(game);
        Town.Load(judge, Stored.Json.Read<List<string>>(Text("Index"))!.ToDictionary(name => name, Text));
        return judge.Balance();
    }
}

/// <summary>The town as the game reads it, judged by the game's own rules.</summary>
sealed class Town
{
    public Dictionary<string, string> Hives { get; } = [];
    /// <summary>What it says in English, by id, but for what the tables of texts say.</summary>
    public Dictionary<string, string> Texts { get; }
    public IDesignJudge Judge { get; }

    public Town(List<Thing> hives, IReadOnlySet<string> authored, string game, ContentBuild build, Problems problems)
    {
        Judge = JudgeOf(game);
        var things = hives.SelectMany(h => h.All).ToDictionary(t => t.Path);
        var writer = new HiveWriter(things, name => build.Sprites.GetValueOrDefault(CollectionMaker.Prefix + name), authored, problems);
        foreach (var hive in hives) Hives[hive.Name] = writer.Write(hive).ToString();

        Texts = writer.Texts;
        Load(Judge, Hives);
        foreach (var mistake in Judge.Judge(build.Finds))
            if (!writer.Faulty.Contains(mistake.Path))  // else it may only be what follows from the other mistake
                problems.Add(ProblemCode.WrongValue, writer.PlaceOf(mistake.Path, mistake.Member), mistake.Text);
        if (problems.Count > 0) return;

        foreach (var thing in things.Values)
        {
            if (thing.Text(Thing.NameText) is not { } name) continue;
            var (nameId, aboutId) = Judge.TextsOf(thing.Path);
            Texts[nameId] = name;
            if (thing.Text(Thing.AboutText) is { } about) Texts[aboutId] = about;
        }
        foreach (var id in authored) Texts.Remove(id);
    }

    public static void Load(IDesignJudge judge, Dictionary<string, string> hives)
    {
        var output = Console.Out;
        Console.SetOut(TextWriter.Null);  // what the game has to say about its loading
        try { judge.Load(hives); }
        finally { Console.SetOut(output); }
    }

    public static IDesignJudge JudgeOf(string game) =>
        (IDesignJudge)Activator.CreateInstance(Assembly.LoadFrom(game).GetTypes().Single(t => t.IsAssignableTo(typeof(IDesignJudge)) && !t.IsAbstract))!;
}
