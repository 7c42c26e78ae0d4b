/*
 * Turns the story's files into the data that the game reads, nearly all of it in the constructor.
 * It reads the sources, drafts their quests, ties these to Root and to hidden waits for levels,
 * adds hidden quests for the stock, and has StoryChecks test the whole graph. Only when there are
 * no problems does it fill in rewards and make Progress and ChainHive, so these stay empty after a
 * failure. Table, Hidden and StringsIn work from the finished drafts when they are asked for. The
 * drafts in quests are shared and changed in place, which makes the order of the steps matter.
 */
using System.Globalization;
using System.Text;
using System.Xml.Linq;
using Engine;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;
using YamlDotNet.RepresentationModel;

namespace ContentBuilder;

/// <summary>
/// Makes the story: the table of quests, its graph, what searches bring, and all that is said. Beside the written quests there are some that nobody
/// sees: the waits for levels, and those that make the rooms' stock known.
/// </summary>
sealed class StoryWriter
{
    public const string Folder = "story", Chains = "QuestsChains", Root = "Root";
    const string Collections = "Collections", Items = "Items", DefaultLine = "ID_Text_Quest_";
    /// <summary>
    /// Reward multiplies the level by 10 and gives no less than 20: levels 1 and 2 both bring 20,
    /// level 5 brings 50.
    /// </summary>
    const int LeastReward = 20, RewardForLevel = 10;

    readonly IReadOnlyDictionary<string, Thing> things;
    readonly Problems problems;
    readonly List<StorySource> sources;
    readonly Dictionary<string, QuestWriter.Draft> quests = [];
    /// <summary>
    /// Filled by StoryChecks.Run; Reward reads it, so it may only run after the checks.
    /// </summary>
    readonly Dictionary<string, (int Level, HashSet<string> Before)> reached = [];

    /// <summary>
    /// Built anew at each access, as compact JSON compressed quest by quest. Before the constructor
    /// has ended, the rewards would be missing.
    /// </summary>
    public byte[] Table => Stored.Bson.Write(quests.ToDictionary(quest => quest.Key, quest => Zlib.Compress(Encoding.UTF8.GetBytes(quest.Value.Model.ToString(Formatting.None)))));
    public string Progress { get; private set; } = "";
    public string Stock { get; private set; } = "";

    /// <summary>What quests hide, and in which places.</summary>
    public IEnumerable<(Thing Item, string Place, Place By)> Hidden => quests.Values.SelectMany(quest => quest.Hides.Select(hidden => (things[hidden.Item], hidden.Place, quest.Source.Place)));

    /// <summary>The hive of the chapters.</summary>
    public string ChainHive { get; private set; } = "";

    /// <summary>
    /// The names known and things stand for the same dictionary here, so the chains added to known
    /// are found through things as well.
    /// </summary>
    public StoryWriter(IEnumerable<SourceFile> files, Dictionary<string, Thing> known, HiveWriter writer, IEnumerable<string> timers, Problems problems)
    {
        (things, this.problems) = (known, problems);
        // Files without a number carry the highest one and come last. The sort is stable, so equal
        // numbers keep the order in which the files were given.
        sources = [.. files.Select(file => new StorySource(file, problems)).OrderBy(source => source.Number)];
        foreach (var chain in sources.Where(source => source.Head is not null))  // quests refer to them
            known.Add($"{Chains}.{chain.Chain}", new(chain.Chain, new(Chains, null, chain.File, chain.File.At()), chain.File, chain.File.At()) { Kind = "QuestChain" });
        var questWriter = new QuestWriter(writer, things, problems);
        // Root goes in before the written quests, so a written quest of that name is reported as a
        // duplicate.
        Unseen(Root);
        var brought = new List<(QuestWriter.Draft By, string Group)>();
        foreach (var source in sources.SelectMany(source => source.Quests))
        {
            // Taken out before the quest is written, because the lines that stay count as members
            // of the model.
            var brings = source.Written.Take("brings")?.Value as YamlSequenceNode;
            var draft = questWriter.Write(source);
            // On a duplicate the first draft stays in the table. The problem reported here ends
            // the work after the checks.
            if (!quests.TryAdd(source.Name, draft)) problems.Add(ProblemCode.Duplicate, source.Place, $"another quest is called {source.Name}, too");
            brought.AddRange((brings?.Children ?? []).Select(group => (draft, ((YamlScalarNode)group).Value!)));
        }
        // WaitFor adds quests during the loop, so it runs over a copy. That also keeps the new
        // waits out of it: they have a level themselves and would be made to wait for their own
        // end.
        foreach (var draft in quests.Values.ToList())
        {
            // Root is left out, or it would wait for itself.
            if (draft.Name != Root && draft.Source.After.Count == 0) draft.Source.After.Add(Root);
            if (draft.Source.Level > 1) draft.Source.After.Add(WaitFor(draft.Source.Level, draft.Source.Share));
        }
        // Has to come before the checks, so that the hidden stock quests and their waits are part
        // of the graph that is tested.
        MakeStockKnown(brought);
        new StoryChecks(quests, things, sources, timers, problems).Run(reached);
        if (problems.Count > 0) return;

        // Progress does not hold the rewards, but Table does, through the models changed here.
        foreach (var draft in quests.Values) Reward(draft);
        Progress = JsonConvert.SerializeObject(new { Quests = quests.Values.Select(Prebuilt), CollectionsSortOrder = things.Values.Where(t => t.Parent?.Path == Collections).Select(t => t.Name) }, Formatting.Indented);
        ChainHive = new JObject { ["name"] = Chains, ["nestedData"] = new JObject(sources.Where(source => source.Head is not null).Select(source => new JProperty(source.Chain, ChainOf(source, writer)))) }.ToString();
    }

    /// <summary>
    /// The source has neither a file nor written lines: its Source and Written are null, so code
    /// that goes over all quests must test IsVisible or allow for null. An existing quest of the
    /// same name would be replaced; WaitFor and StockQuest therefore look first.
    /// </summary>
    QuestWriter.Draft Unseen(string name, params string[] after)
    {
        var source = new QuestSource(name, null!, null, default, null!);
        source.After.AddRange(after);
        var draft = new QuestWriter.Draft(source);
        draft.Model["Visible"] = false;
        // The list enters the model here, while MakeStockKnown adds tasks through StartTasks
        // later. The model must go on showing that same list.
        draft.Model["StartTasks"] = draft.StartTasks;
        quests[name] = draft;
        return draft;
    }

    /// <summary>The hidden quest that ends when the player reaches a level, or a part of the way to the next. All quests that begin there wait for it.</summary>
    string WaitFor(int level, float share = 0)
    {
        // Level 5 with a share of 0.5 gives Level5And50, without a share Level5. The name is the
        // key by which quests with equal needs find the same wait.
        var name = share > 0 ? $"Level{level}And{100 * share:0}" : $"Level{level}";
        if (quests.ContainsKey(name)) return name;
        Unseen(name, Root).Model["CompleteConditions"] = new JArray(new JObject { ["$type"] = "PlayerParameterCondition, Larkmoor", ["Parameter"] = 2, ["Value"] = level, ["Share"] = share, ["Equal"] = true });
        // Reach reads this level and hands it on to the quests that come after the wait.
        quests[name].Source.Level = level;
        return name;
    }

    /// <summary>Searches bring only what quests have asked for. So some ask for the stock of the rooms: at the level from which each thing is of use, or with a quest.</summary>
    void MakeStockKnown(List<(QuestWriter.Draft By, string Group)> brought)
    {
        var rooms = new JObject();
        var known = new Dictionary<string, QuestWriter.Draft>();
        foreach (var place in things.Values.Where(t => t.Find(Thing.Stock) is not null))
        {
            var list = new JArray();
            foreach (var node in (place.Find(Thing.Stock)!.Value as YamlSequenceNode)?.Children ?? [])
            {
                var path = (node as YamlScalarNode)?.Value ?? "";
                // A path may name a single item or a group: All is searched, and what has no kind
                // or is a collection's reward is dropped. An unknown path and a group with nothing
                // left both end in the problem below.
                var items = things.TryGetValue(path, out var one) ? one.All.Where(t => t.Kind is not null && t.Text("CollectionReward") != "true").ToList() : [];
                if (items.Count == 0) problems.Add(ProblemCode.UnknownReference, place.At(node), $"there is no item {path}{Nearest.Hint(path, things.Keys.Where(key => key.StartsWith(Items, StringComparison.Ordinal)))}");
                foreach (var item in items)
                {
                    // The room lists the item even if an earlier room has made it known.
                    list.Add(new JObject { ["ItemName"] = item.Path, ["Count"] = 0 });
                    // One task per item is enough: an item in the stock of two rooms stands in
                    // both lists, but only the first room becomes a Destination.
                    if (known.ContainsKey(item.Path)) continue;
                    var quest = known[item.Path] = StockQuest(item, brought);
                    quest.StartTasks.Add(new JObject { ["$type"] = "AddItemTask, Larkmoor", ["InvItem"] = new JObject { ["ItemName"] = item.Path, ["Count"] = 0 }, ["Destination"] = place.Path });
                }
            }
            rooms[place.Name] = list;
        }
        Stock = new JObject { ["Locations"] = rooms }.ToString();
    }

    QuestWriter.Draft StockQuest(Thing item, List<(QuestWriter.Draft By, string Group)> brought)
    {
        // The dot keeps a group from taking in its neighbours: Items.Key covers Items.Key.Old but
        // not Items.Keyring. The first match wins; without one, Find gives an empty pair and the
        // name is null.
        var by = brought.Find(pair => item.Path.StartsWith(pair.Group + ".", StringComparison.Ordinal) || item.Path == pair.Group).By?.Name;
        var level = int.TryParse(item.Text("NeededLevel"), CultureInfo.InvariantCulture, out var needed) && needed > 1 ? needed : 1;
        // Items needed from level 7 on share Stock7, and those brought by a quest Finder share
        // FinderStock, whatever their level.
        var name = by is null ? $"Stock{level}" : $"{by}Stock";
        // The parent is the quest that brings the item, else the wait for its level, else Root for
        // level 1.
        return quests.GetValueOrDefault(name) ?? Unseen(name, by ?? (level > 1 ? WaitFor(level) : Root));
    }

    void Reward(QuestWriter.Draft draft)
    {
        if (!draft.IsVisible) return;
        // Only a missing reward is filled in; one written in the story stays, even if it is lower.
        foreach (var reward in new[] { "CoinsReward", "ExperienceReward" }) draft.Model[reward] ??= Math.Max(reached[draft.Name].Level * RewardForLevel, LeastReward);
    }

    object Prebuilt(QuestWriter.Draft draft)
    {
        var tasks = ((JArray?)draft.Model["StartTasks"] ?? []).Cast<JObject>().ToList();
        var conditions = ((JArray?)draft.Model["CompleteConditions"] ?? []).Cast<JObject>().ToList();
        // Monsters come from conditions and tasks alike, whereas the fights below come from
        // conditions only: just those add the items that a monster needs.
        var monsters = conditions.Concat(tasks).Select(o => (string?)o["NPCPath"]).OfType<string>().Distinct().ToList();
        var fights = conditions.Select(o => (string?)o["NPCPath"]).OfType<string>();
        // Three sources flow together: items to find, items needed for fights, and items that the
        // quest's start adds. Distinct covers the whole row, so an item in two of them is listed
        // once.
        var items = conditions.Select(o => (string?)o["ItemToFind"]?["ItemName"]).Concat(fights.SelectMany(NeededFor))
            .Concat(tasks.Where(IsAddItem).Select(o => (string?)o["InvItem"]?["ItemName"])).OfType<string>().Distinct();
        return new
        {
            draft.Name, ParentsNames = draft.Source.After, Items = items.Select(StableHash.Of), Monsters = monsters, ConditionsCount = conditions.Count, Chain = draft.Source.Source?.Chain ?? "",
        };

        static bool IsAddItem(JObject task) => ((string)task["$type"]!).StartsWith("AddItemTask", StringComparison.Ordinal);
        // Only the part before the first space is the path: "Items.Torch 3" gives Items.Torch. An
        // unknown monster, or one without the list, needs nothing.
        IEnumerable<string?> NeededFor(string monster) => (things.GetValueOrDefault(monster)?.Find("itemsNeeded")?.Value as YamlSequenceNode)?.Children.Select(node => (node as YamlScalarNode)?.Value?.Split(' ')[0]) ?? [];
    }

    JObject ChainOf(StorySource source, HiveWriter writer)
    {
        var owner = new Thing(source.Chain, new Thing(Chains, null, source.File, source.File.At()), source.File, source.File.At());
        var chain = new JObject { ["$type"] = "QuestChain", ["name"] = source.Chain };
        // Needs a source with a head; the constructor passes no others.
        writer.Fill(owner, chain, TypeTags.Find("QuestChain")!, source.Head!.Lines);
        // Hidden quests are left out, and the rest keep their order in the file.
        chain["QuestsNames"] = new JArray(source.Quests.Where(quest => quests[quest.Name].IsVisible).Select(quest => quest.Name));
        return chain;
    }

    /// <summary>Gathers what is said in a language, with lines made of the things' names where nobody wrote one.</summary>
    public IEnumerable<XElement> StringsIn(string language, XElement authored, Func<string, string> nameOf)
    {
        // Texts by id in the language asked for. They supply both the patterns for lines and the
        // names of things.
        var tables = authored.Elements("string").ToDictionary(s => (string)s.Attribute("id")!, s => (string)s.Attribute("text")!);
        foreach (var source in sources)
        {
            if (source.Head is not null && Said(source.Head, "about") is { } about) yield return String($"ID_Text_{Chains}.{source.Chain}", about[0], "body");
            foreach (var quest in source.Quests)
            {
                var draft = quests[quest.Name];
                if (!draft.IsVisible) continue;
                if (Said(quest.Written, "title") is { } title) yield return String($"ID_Text_Storyline.{quest.Name}", title[0], "body");
                if (Said(quest.Written, "start") is { } start) yield return String($"ID_Text_{quest.Name}_StartText", start[0], "message");
                if (Said(quest.Written, "end") is { } end) yield return String($"ID_Text_{quest.Name}_EndText", end[0], "message");
                var lines = Said(quest.Written, "lines") ?? [];
                // Lines and asks are matched by position: the second written line belongs to the
                // second ask.
                foreach (var (i, ask) in draft.Asks.Index())
                {
                    // A written line wins. An empty or missing one is made from the pattern, where
                    // {0} is the thing's name and {1} the count: "Find {1} x {0}" with Lamp and 3
                    // gives "Find 3 x Lamp". Without a pattern no string is given out.
                    var line = lines.ElementAtOrDefault(i) is { Length: > 0 } own ? own
                        : PatternOf(ask) is { } pattern ? string.Format(CultureInfo.InvariantCulture, pattern, tables.GetValueOrDefault($"ID_Text_{ask.Thing}") ?? nameOf(ask.Thing), ask.Count) : "";
                    if (line != "") yield return String((string)ask.Condition["TextID"]!, line, "QuestWindow_Condition");
                }
            }
        }

        // Rooms are searched, booths are won.
        string? PatternOf(QuestWriter.Ask ask) => things.GetValueOrDefault(ask.Thing)?.Text("MiniGameType") is not null && tables.TryGetValue($"{DefaultLine}{ask.Kind}_Game", out var pattern) ? pattern
            : tables.GetValueOrDefault(DefaultLine + ask.Kind);

        // Falls back to the original language for a word as a whole, and gives null if that lacks
        // it, too. A translated list of lines that is too short is not filled up from the
        // original; its missing lines come from the pattern.
        List<string>? Said(Written written, string word) => (written.Texts.GetValueOrDefault(language)?.TryGetValue(word, out var said) is true ? said : written.Texts.GetValueOrDefault(TextMaker.Original)?.TryGetValue(word, out said) is true ? said : default).Said;
        // Only the original language carries the style; for others the null is ignored by XElement
        // and no attribute appears.
        XElement String(string id, string text, string label) => new("string", new XAttribute("id", id), new XAttribute("text", text), language == TextMaker.Original ? new XAttribute("style", $"ID_Style_{label}") : null);
    }
}
