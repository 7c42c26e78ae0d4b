/*
 * Turns the town's YAML into the hives, sprites, strings and quests that the game loads. Plan
 * reads and checks the sources, enters the asset names and leaves the rest to a callback that it
 * hands to build.Bundle. There a Town writes the hives as JSON, loads them into a judge found in
 * the game's own assembly and gathers the English texts; the story comes after that, as it needs
 * the town's things and writer. Problems found on the way stop the callback before it adds to the
 * bundle. Balance goes the other way and puts the hives of a finished bundle before a new judge.
 */
using System.Reflection;
using System.Text;
using System.Xml.Linq;
using Engine;
using Newtonsoft.Json.Linq;

namespace ContentBuilder;

/// <summary>Turns <c>Content/town</c> into the game's hives, their pictures and their strings, and <c>Content/story</c> into its quests.</summary>
public sealed class TownMaker : IMaker
{
    public const string Folder = "town";
    const string Hives = "CGS/SWD/";

    // What the story becomes; the game names them in LoadableResources.
    const string QuestTable = "CGS/StaticQuestData", Progress = "CGS/PrebuiltProgress", Stock = "CGS/PrebuiltLocations";

    public void Plan(ContentBuild build)
    {
        var sources = build.In(Folder).Where(f => f.Extension == ".yaml").ToList();
        if (sources.Count == 0) return;
        var found = new Problems();
        var hives = sources.ConvertAll(file => Thing.Read(file, found));
        build.NameLists["lessons"] = hives.Where(static h => h.Name == "Tutorials").SelectMany(static h => h.All).Select(static stage => stage.Name).ToHashSet();
        var pictures = build.Pictures;
        build.NameLists["things"] = hives.SelectMany(static h => h.All).Select(static thing => thing.Path).ToHashSet();
        foreach (var (name, drafts) in TownPictures.Plan(hives.SelectMany(h => h.All), build.Files, pictures, found)) CollectionMaker.Plan(build, name, true, drafts, [], pictures);
        Wardrobe.Check(hives.SelectMany(h => h.All), build.Sprites, found);
        CheckMessages(hives.SelectMany(h => h.All), build, found);
        foreach (var hive in hives) build.Assets.Add(Hives + hive.Name, AssetKinds.Text);
        var story = build.In(StoryWriter.Folder).Where(f => f.Extension == ".yaml").ToList();
        if (story.Count > 0) foreach (var name in new[] { Hives + StoryWriter.Chains, QuestTable, Progress, Stock }) build.Assets.Add(name, AssetKinds.Text);
        build.Assets.Add(Hives + "Index", AssetKinds.Text);
        // Set by index and not with Add, so that a name which is already entered does no harm.
        foreach (var language in build.Strings.Keys) build.Assets[TextMaker.StringsOf(language)] = AssetKinds.Text;
        var tables = build.In(Folder).Where(f => f.Extension == ".tsv").ToList();
        var translations = new Translations(tables, found);
        build.Problems.Add(found);
        // The names above are entered by now, even if mistakes or a missing game assembly keep the
        // bundle from being made.
        if (found.Count > 0 || build.GameAssembly is not { } game) return;

        // The callback also depends on finds, sights, strings and the game, none of which are
        // among the files given to Bundle; they go into the hash so that a change in them shows
        // there.
        var hidden = string.Join(' ', build.Finds.SelectMany(static room => room.Value.SelectMany(static group => group).Prepend(room.Key)).Concat(build.Sights.Values.SelectMany(static sights => sights).Select(static sight => sight.Code)));
        build.Bundle(Folder, [.. sources, .. tables, .. story], ContentBuild.Hash(ContentBuild.VersionOfAssembly(game) + hidden + string.Concat(build.Strings.Values)), (bundle, problems) =>
        {
            // Ids that the strings already hold: the town drops its own text for them, so no id
            // comes from both.
            var authored = build.Strings[TextMaker.Original].Elements("string").Select(s => (string)s.Attribute("id")!).ToHashSet();
            var town = new Town(hives, authored, game, build, problems);
            // With problems the Town has returned early, without names and descriptions, so there
            // is nothing sound to tell a story about.
            if (problems.Count == 0 && story.Count > 0) town.Tell(story, problems);
            var looks = new FalseFinds(build, town.Things);
            foreach (var (item, place, by) in town.Story?.Hidden ?? []) looks.Check(item, place, by, problems);
            if (problems.Count > 0) return;
            foreach (var (name, json) in town.Hives) bundle.Add(Hives + name, AssetKinds.Text, Encoding.UTF8.GetBytes(json));
            // Written after Tell, so the list also names the hive of quest chains; Balance finds
            // the hives by it.
            bundle.Add(Hives + "Index", AssetKinds.Text, Encoding.UTF8.GetBytes(Stored.Json.Write(town.Hives.Keys.ToList())));
            foreach (var (language, strings) in build.Strings)
            {
                // XElement copies elements that already have a parent, so build.Strings stays
                // whole for later use, and it ignores null, which is what a town without a story
                // gives here.
                var all = new XElement("Resources", strings.Elements(), translations.StringsIn(language, town.Texts, town.Complete), town.Story?.StringsIn(language, strings, path => NameOf(path, language)));
                bundle.Add(TextMaker.StringsOf(language), AssetKinds.Text, Encoding.UTF8.GetBytes(all.ToString(SaveOptions.DisableFormatting)));
                if (language != TextMaker.Original) translations.Report(language, town.Texts.Values);
            }
            if (town.Story is not { } told) return;
            bundle.Add(QuestTable, AssetKinds.Text, told.Table);
            bundle.Add(Progress, AssetKinds.Text, Encoding.UTF8.GetBytes(told.Progress));
            bundle.Add(Stock, AssetKinds.Text, Encoding.UTF8.GetBytes(told.Stock));

            // An unknown path or a thing without a name gives an empty string; a name without a
            // translation stays English.
            string NameOf(string path, string language) =>
                town.Things.GetValueOrDefault(path)?.Text(Thing.NameText) is not { } name ? "" : translations.Find(name, language) is { Length: > 0 } said ? said : name;
        });
    }

    /// <summary>A lesson speaks in a window that there is.</summary>
    static void CheckMessages(IEnumerable<Thing> things, ContentBuild build, Problems problems)
    {
        const string folder = "templates/GUI/Tutorial/Messages";
        // Compared by file name without extension: a MessageWindow of "Hello" needs Hello.xml in
        // this folder. Things without that line are passed over.
        var windows = build.In(folder).Select(static file => file.Stem).ToHashSet();
        foreach (var thing in things)
            if (thing.Text("MessageWindow") is { } window && !windows.Contains(window))
                problems.Add(ProblemCode.UnknownReference, thing.At(thing.Find("MessageWindow")!.Value), $"there is no {folder}/{window}.xml");
    }

    /// <summary>What players reach when, in the town as it was last built.</summary>
    public static string Balance(string content, string game)
    {
        using var bundle = new Bundle(Path.Combine(content, Folder + Bundle.Extension));
        string Text(string name) => Encoding.UTF8.GetString(bundle.Read(bundle.Index[name]));
        var judge = Town.JudgeOf(game);
        // Loads just the hives that the index names; the judge must have them before it is asked
        // for the balance.
        Town.Load(judge, Stored.Json.Read<List<string>>(Text(Hives + "Index"))!.ToDictionary(name => name, name => Text(Hives + name)));
        return judge.Balance(name => bundle.Index.TryGetValue(name, out var entry) ? bundle.Read(entry).ToArray() : null);
    }
}

/// <summary>The town as the game reads it, judged by the game's own rules.</summary>
sealed class Town
{
    public Dictionary<string, string> Hives { get; } = [];
    /// <summary>What it says in English, by id, but for what the tables of texts say.</summary>
    public Dictionary<string, string> Texts { get; }
    public IDesignJudge Judge { get; }
    public Dictionary<string, Thing> Things { get; }
    public StoryWriter? Story { get; private set; }

    readonly HiveWriter writer;

    /// <summary>
    /// The order matters: the writer must have written all hives before its texts are taken and the
    /// judge loads them, and the judge must have loaded them before it can tell the ids of names
    /// and descriptions.
    /// </summary>
    public Town(List<Thing> hives, IReadOnlySet<string> authored, string game, ContentBuild build, Problems problems)
    {
        Judge = JudgeOf(game);
        Things = hives.SelectMany(h => h.All).ToDictionary(t => t.Path);
        writer = new HiveWriter(Things, name => build.Sprites.GetValueOrDefault(CollectionMaker.Prefix + name), authored, problems);
        foreach (var hive in hives) Hives[hive.Name] = writer.Write(hive).ToString();

        Texts = writer.Texts;
        Load(Judge, Hives);
        foreach (var mistake in Judge.Judge(build.Finds))
            if (!writer.Faulty.Contains(mistake.Path))  // else it may only be what follows from the other mistake
                problems.Add(ProblemCode.WrongValue, writer.PlaceOf(mistake.Path, mistake.Member), mistake.Text);
        // Leaves Texts without names and descriptions, so callers must look at the problems before
        // they use it.
        if (problems.Count > 0) return;

        foreach (var thing in Things.Values)
        {
            if (thing.Text(Thing.NameText) is not { } name) continue;
            var (nameId, aboutId) = Judge.TextsOf(thing.Path);
            Texts[nameId] = name;
            if (thing.Text(Thing.AboutText) is { } about) Texts[aboutId] = about;
            // Remembers whose text each id is; ModelOf and the report of gaps below look it up
            // there.
            writer.Speakers[nameId] = writer.Speakers[aboutId] = thing.Path;
        }
        // Goes before the check of the gaps, so texts that are written by hand are not checked
        // here.
        foreach (var id in authored) Texts.Remove(id);
        foreach (var (id, text) in Texts)
            Numbers.Fill(text, ModelOf(id), gap => problems.Add(ProblemCode.UnknownReference, writer.PlaceOf(writer.Speakers[id], ""), $"{writer.Speakers[id]} has no whole number for {gap}"));
    }

    /// <summary>What is said with the numbers of the thing that it is about.</summary>
    public string Complete(string id, string said) => Numbers.Fill(said, ModelOf(id));
    /// <summary>
    /// The id must have a speaker. A speaker without a model gets an empty one, in which no gap
    /// finds its number.
    /// </summary>
    JObject ModelOf(string textId) => writer.Models.GetValueOrDefault(writer.Speakers[textId]) ?? [];

    /// <summary>Makes the quests that belong to the town.</summary>
    public void Tell(List<SourceFile> story, Problems problems)
    {
        Story = new StoryWriter(story, Things, writer, Judge.TimerNames(), problems);
        if (problems.Count == 0) Hives[StoryWriter.Chains] = Story.ChainHive;
    }

    /// <summary>
    /// Console.Out belongs to the whole process, so it is put back even when loading throws.
    /// </summary>
    public static void Load(IDesignJudge judge, Dictionary<string, string> hives)
    {
        var output = Console.Out;
        Console.SetOut(TextWriter.Null);  // what the game has to say about its loading
        try { judge.Load(hives); }
        finally { Console.SetOut(output); }
    }

    /// <summary>
    /// The game must have exactly one concrete IDesignJudge, with a constructor that takes nothing:
    /// Single throws on none or on several.
    /// </summary>
    public static IDesignJudge JudgeOf(string game) =>
        (IDesignJudge)Activator.CreateInstance(Assembly.LoadFrom(game).GetTypes().Single(t => t.IsAssignableTo(typeof(IDesignJudge)) && !t.IsAbstract))!;
}
