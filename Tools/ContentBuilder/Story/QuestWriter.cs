/*
 * Builds a quest's JSON model from its YAML. Write first takes out the short words (giver, taker,
 * after, level, asks), then lets HiveWriter fill the model from the written lines, and last joins
 * in the tasks that the conditions need. Add turns one asked thing into a condition, and Hide,
 * HandOver and Play put the matching start, complete and death tasks into the Draft, which they
 * share as their collecting place. Mistakes go to the problem list, and writing goes on where it
 * can. The order in Write matters, because node texts are shortened before HiveWriter reads them.
 */
using System.Globalization;
using System.Runtime.CompilerServices;
using System.Text.RegularExpressions;
using Engine;
using Newtonsoft.Json.Linq;
using YamlDotNet.RepresentationModel;

namespace ContentBuilder;

/// <summary>Turns a quest as it was written into what the game reads, with all that serves its conditions.</summary>
sealed partial class QuestWriter(HiveWriter writer, IReadOnlyDictionary<string, Thing> things, Problems problems)
{
    const string Friends = "NPC.Friends.", Bag = "Inventory.Inventory", StoryThings = "Items.Story.", Module = ", Larkmoor", Portraits = "faces";
    /// <summary>
    /// The Percentage of a hidden item when its ask names none.
    /// </summary>
    const float Within2Searches = 0.5f;
    /// <summary>
    /// The ModeLifeTime for asks that seek an item: how many searches that takes is not known
    /// beforehand, so the count of items can't serve.
    /// </summary>
    const int AsLongAsItTakes = 100;

    static readonly Type quest = TypeTags.Find("Quest")!;
    /// <summary>
    /// The element type of the quest's CompleteConditions list, so that asks are read as whatever
    /// the game's own class holds.
    /// </summary>
    static readonly Type condition = quest.GetField("CompleteConditions")!.FieldType.GenericTypeArguments[0];

    /// <summary>
    /// Parent of the Thing that stands for a quest while it is written; it has no file of its own.
    /// </summary>
    readonly Thing storyline = new("Storyline", null, new("story", ""), default);

    /// <summary>What is to be done, with the names for its line in the quest's window.</summary>
    public sealed record Ask(JObject Condition, string Kind, string Thing, int Count)
    {
        /// <summary>
        /// The kind is asked through an instance made without its constructor, so GetGUIType must
        /// not lean on fields set there. Only an empty string means no line; an unknown kind has
        /// none either.
        /// </summary>
        public bool HasLine { get; } = TypeTags.Find(Kind) is { } kind && kind.GetMethod("GetGUIType")!.Invoke(RuntimeHelpers.GetUninitializedObject(kind), null) is not "";
    }

    /// <summary>
    /// Collects a quest's parts while Write runs. The three task lists hold only what the asks
    /// need; tasks that the author wrote are in Model, and Write joins the two.
    /// </summary>
    public sealed class Draft(QuestSource source)
    {
        public QuestSource Source => source;
        public string Name => source.Name;
        public JObject Model { get; } = new() { ["name"] = source.Name };
        public List<Ask> Asks { get; } = [];
        public JArray StartTasks { get; } = [];
        public JArray CompleteTasks { get; } = [];
        public JArray DeathTasks { get; } = [];

        /// <summary>Places and monsters that it leads to, and the kinds of search that it sets, by the places.</summary>
        public List<string> Visits { get; } = [];
        /// <summary>
        /// ModeOf fills this for asks and for written SetHOMode tasks alike; mahjong does not get
        /// here.
        /// </summary>
        public List<(string Place, string Kinds)> Searches { get; } = [];

        /// <summary>What it hides, and in which place.</summary>
        public List<(string Item, string Place)> Hides { get; } = [];
        public bool IsVisible => Model.Value<bool?>("Visible") != false;
        /// <summary>
        /// A Lifetime of 0 counts as none, so such a quest ends only if it has an EndDate.
        /// </summary>
        public bool Ends => Model.Value<float?>("Lifetime") is not (null or 0) || Model["EndDate"] is not null;
    }

    public Draft Write(QuestSource source)
    {
        var draft = new Draft(source);
        var written = source.Written;
        var owner = new Thing(source.Name, storyline, source.Source.File, source.Place);
        foreach (var (word, member) in (ReadOnlySpan<(string, string)>)[("giver", "SourceNPCID"), ("taker", "DestinationNPCID")])
            if (written.Take(word) is { } who && (who.Value as YamlScalarNode)?.Value is { } name)
            {
                // An unknown name is reported but still written, so that the rest of the quest is
                // checked too.
                if (!things.ContainsKey(Friends + name)) problems.Add(ProblemCode.UnknownReference, who.Place, $"nobody is called {name}{Nearest.Hint(name, things.Keys.Where(t => t.StartsWith(Friends)).Select(t => t[Friends.Length..]))}");
                draft.Model[member] = Friends + name;
            }
        // The giver's portrait is the picture unless the quest names a sprite: NPC.Friends.Anna
        // gives the sprite Anna of the collection faces. Fill has not run yet, so the written
        // lines are asked, not the model.
        if (draft.Model.Value<string>("SourceNPCID") is { } giver && written.Find("SpriteName") is null) (draft.Model["SpriteCollectionName"], draft.Model["SpriteName"]) = (Portraits, giver[Friends.Length..]);
        if (written.Take("after") is { } after)
        {
            // What is written here replaces the list that the source came with; a single name and
            // a list are both taken.
            source.AfterPlace = after.Place;
            source.After.Clear();
            source.After.AddRange(after.Value is YamlSequenceNode list ? list.Children.Select(node => ((YamlScalarNode)node).Value!) : [((YamlScalarNode)after.Value).Value!]);
        }
        if (written.Take("level") is { Value: YamlScalarNode { Value: var level } } from)
        {
            // The whole part is the level and the fraction the share: 4.25 gives level 4 and share
            // 0.25. Rounding removes what float division leaves behind.
            if (float.TryParse(level, CultureInfo.InvariantCulture, out var number)) (source.Level, source.Share) = ((int)number, MathF.Round(number % 1, 2));
            else problems.Add(ProblemCode.WrongValue, from.Place, $"{level} is no level");
        }
        if (written.Take("asks") is { } asks)
            foreach (var ask in asks.Value is YamlSequenceNode all ? all.Children : [asks.Value]) Add(draft, owner, ask);
        // Has to be a finished list before Fill runs, because KindsOf cuts the kinds off the nodes
        // that Fill then reads.
        var kinds = written.Lines.Select(line => line.Value).OfType<YamlSequenceNode>().SelectMany(list => list.Children).Where(node => Thing.TagOf(node) == "SetHOMode").Select(node => (KindsOf(node), node)).ToList();
        writer.Fill(owner, draft.Model, quest, written.Lines);
        // Pairs tasks with their nodes by order alone, so the writer must make one task of each
        // node, in the order written. The tasks from asks are not in the model yet and can't upset
        // the pairing.
        foreach (var (set, (played, node)) in draft.Model.Descendants().OfType<JObject>().Where(o => (string?)o["$type"] == "SetHOModeTask").Zip(kinds))
            if (played != "" && ModeOf(draft, (string)set["LocationPath"]!, played, owner.At(node)) is { } mode) set["HOMode"] = mode;
        // Served tasks come before the written ones at the start and after them at the end.
        Join("StartTasks", draft.StartTasks, servesFirst: true);
        draft.Model["CompleteConditions"] = new JArray(draft.Asks.Select(ask => ask.Condition));
        Join("CompleteTasks", draft.CompleteTasks, servesFirst: false);
        // Without a time limit the death tasks that asks collected are left out of the model.
        if (draft.Ends) Join("DeathTasks", draft.DeathTasks, servesFirst: false);
        // Comes last, since the steps before compare bare kinds: SetHOModeTask becomes
        // "SetHOModeTask, Larkmoor". Names that already have a comma stay.
        foreach (var kind in draft.Model.DescendantsAndSelf().OfType<JObject>().Select(o => o.Property("$type")).OfType<JProperty>())
            if (!((string)kind.Value!).Contains(',')) kind.Value = (string)kind.Value! + Module;
        return draft;

        void Join(string member, JArray served, bool servesFirst)
        {
            var own = draft.Model[member] as JArray ?? [];
            draft.Model[member] = new JArray(servesFirst ? served.Concat(own) : own.Concat(served));
        }
    }

    void Add(Draft draft, Thing owner, YamlNode node)
    {
        var place = owner.At(node);
        if (Thing.TagOf(node) is not { } tag)
        {
            problems.Add(ProblemCode.WrongValue, place, "what is asked for begins with its kind, like !FindItem");
            return;
        }
        var (where, monster, kinds, inverted) = ("", "", "", false);
        if (node is YamlScalarNode { Value: { } text } line)
        {
            // "Items.Weapon.Poison x3 in Locations.ReadingRoom as Night" splits into the item with
            // its number, the place and the kind Night.
            var parts = Parts().Match(text);
            (where, monster, kinds, inverted) = (parts.Groups["place"].Value, parts.Groups["monster"].Value, parts.Groups["kinds"].Value, parts.Groups["not"].Success);
            // The node keeps its tag but loses the place, monster and kinds, which the writer
            // would otherwise read as part of the value.
            line.Value = parts.Groups["what"].Value;
            // A leftover " in " or " with " shows that the endings did not match, as in "Poison in
            // Locations.ReadingRoom x3", where the number after the place makes the whole text one
            // piece.
            if (line.Value.Contains(" in ", StringComparison.Ordinal) || line.Value.Contains(" with ", StringComparison.Ordinal))
            {
                problems.Add(ProblemCode.WrongValue, place, $"\"{text}\" should look like \"Items.Weapon.Poison x3 in Locations.ReadingRoom\": how many stands before the place");
                return;
            }
        }
        if (writer.Read(owner, node, QuestWriter.condition) is not JObject condition) return;
        var kind = (string)condition["$type"]!;
        if (inverted) condition["Inverted"] = true;
        if (kind == "PlayerParameterCondition" && node is YamlScalarNode) condition["Equal"] = true;
        var item = (condition["ItemToFind"] ?? condition["Item"]) as JObject;
        if (item is not null && item["ItemName"] is null) return;  // told by the writer
        // The first path that the condition has names the thing for its line; a slot is named by
        // room and slot, and a condition with none of these gets an empty name.
        var target = (string?)(condition["LocationPath"] ?? condition["NPCPath"] ?? condition["MiraclePath"] ?? condition["QuestsChainPath"] ?? item?["ItemName"]) ??
            (condition["SlotLink"] is JObject slot ? $"{slot["RoomPath"]}.{slot["SlotName"]}" : "");
        // A place written after "in" goes before the condition's own.
        var location = where != "" ? where : (string?)condition["LocationPath"] ?? "";
        if (where != "" && !things.ContainsKey(where)) problems.Add(ProblemCode.UnknownReference, place, $"there is no {where}{Nearest.Hint(where, things.Keys)}");
        if (monster != "" && !things.ContainsKey(monster)) problems.Add(ProblemCode.UnknownReference, place, $"there is no {monster}{Nearest.Hint(monster, things.Keys)}");

        foreach (var visited in new[] { location, monster, (string?)condition["NPCPath"] ?? "" })
            if (visited != "") draft.Visits.Add(visited);
        if (where != "" && item is not null) Hide(draft, item, where);
        if (monster != "" && item is not null)
        {
            // The monster carries the item from the quest's start. The task bears the quest's
            // name, by which RemoveMonsterTask finds it again at the end.
            draft.StartTasks.Add(Task("AddMonsterTask", ("NPCPath", monster), ("Name", draft.Name), ("itemsToAdd", new JArray(new JObject { ["ItemName"] = item["ItemName"], ["Count"] = item["Count"] ?? 1, ["Percentage"] = 1 }))));
            draft.CompleteTasks.Add(Task("RemoveMonsterTask", ("Name", draft.Name)));
            draft.DeathTasks.Add(Task("RemoveMonsterTask", ("Name", draft.Name)));
            HandOver(draft, item);
        }
        // Without an item, the mode lasts for as many games as the condition counts, or one.
        if (kinds != "") Play(draft, location, kinds, item is null ? condition.Value<int?>("Count") ?? 1 : AsLongAsItTakes, place);
        // The number is that of the asks added so far, from 0, which keeps two conditions of one
        // kind apart. It must be taken before the ask is added.
        condition["TextID"] = $"ID_Text_{owner.Path}_{kind}_{draft.Asks.Count}";
        draft.Asks.Add(new(condition, kind, target, condition.Value<int?>("SkillLevel") ?? condition.Value<int?>("Count") ?? 1));
    }

    static JObject Task(string kind, params (string Name, JToken Value)[] members)
    {
        var task = new JObject { ["$type"] = kind };
        foreach (var (name, value) in members) task[name] = value;
        return task;
    }

    static void Hide(Draft draft, JObject item, string place)
    {
        var path = (string)item["ItemName"]!;
        // Makes a new task at each call, with the same item, place and percentage; only the count
        // differs between start and end.
        JObject Hidden(int count) => Task("AddItemTask", ("InvItem", new JObject { ["ItemName"] = path, ["Count"] = count, ["Percentage"] = item.Value<float?>("Percentage") ?? Within2Searches }), ("Destination", place));
        draft.StartTasks.Add(Hidden(item.Value<int?>("Count") ?? 1));
        draft.Hides.Add((path, place));
        if (HandOver(draft, item)) return;
        // What searches bring anyway stays where it lies, but is not hurried any more.
        draft.CompleteTasks.Add(Hidden(0));
        draft.DeathTasks.Add(Hidden(0));
    }

    /// <summary>Has a quest's end take its story things out of bag, rooms and monsters; false when the item is no story thing.</summary>
    static bool HandOver(Draft draft, JObject item)
    {
        // Other items are the player's to keep, so the caller has to undo by itself what it set up
        // for them.
        if (!((string)item["ItemName"]!).StartsWith(StoryThings, StringComparison.Ordinal)) return false;
        foreach (var tasks in new[] { draft.CompleteTasks, draft.DeathTasks })
            foreach (var from in new[] { Bag, "All Locations", "All Monsters" })
                tasks.Add(Task("RemoveItemTask", ("InvItem", new JObject { ["ItemName"] = item["ItemName"], ["Count"] = -1 }), ("Destination", from)));
        return true;
    }

    void Play(Draft draft, string location, string kinds, int wins, Place place)
    {
        if (things.GetValueOrDefault(location)?.Text("MiniGameType") == "Mahjong")
        {
            // Another kind is reported, but the tasks are added as for Night.
            if (kinds != "Night") problems.Add(ProblemCode.WrongValue, place, $"mahjong is played by day or as Night, not as {kinds}");
            draft.StartTasks.Add(Task("SetMahjongModeTask", ("LocationPath", location), ("ModeLifeTime", wins), ("Layout", "Random, using master levels"), ("IsMahjongNightMode", true)));
            foreach (var tasks in new[] { draft.CompleteTasks, draft.DeathTasks }) tasks.Add(Task("SetMahjongModeTask", ("LocationPath", location), ("Layout", "Random, using master levels")));
            return;
        }
        // An unknown kind was reported by ModeOf; no tasks are set then, so there is nothing to
        // reset either.
        if (ModeOf(draft, location, kinds, place) is not { } mode) return;
        draft.StartTasks.Add(Task("SetHOModeTask", ("LocationPath", location), ("HOMode", mode), ("ModeLifeTime", wins)));
        foreach (var tasks in new[] { draft.CompleteTasks, draft.DeathTasks }) tasks.Add(Task("ResetHOModeTask", ("LocationPath", location)));
    }

    /// <summary>
    /// Gives the mode for the named kinds and notes the search in the draft, or reports the wrong
    /// word and gives null.
    /// </summary>
    JObject? ModeOf(Draft draft, string location, string kinds, Place place)
    {
        if (SearchKinds.ModeOf(kinds, out var wrong) is not { } mode) problems.Add(ProblemCode.UnknownReference, place, $"no search is played as {wrong}{SearchKinds.Hint(wrong)}");
        else
        {
            draft.Searches.Add((location, kinds));
            return mode;
        }
        return null;
    }

    /// <summary>Takes the kinds of search from the end of a task's line.</summary>
    static string KindsOf(YamlNode node)
    {
        // Changes the node: "Locations.ReadingRoom as Night" returns Night and leaves
        // "Locations.ReadingRoom". Nodes that are no plain text, or have no " as ", stay as they
        // are and give an empty string.
        if (node is not YamlScalarNode { Value: { } text } line || text.IndexOf(" as ", StringComparison.Ordinal) is not (>= 0 and var at)) return "";
        line.Value = text[..at];
        return text[(at + " as ".Length)..];
    }

    /// <summary>
    /// The endings are optional but keep this order: in, with, as. The lazy first part takes only
    /// what they leave, and a monster must begin with NPC.
    /// </summary>
    [GeneratedRegex(@"^(?<not>not )?(?<what>.*?)(?: in (?<place>[\w.]+))?(?: with (?<monster>NPC[\w.]+))?(?: as (?<kinds>[\w ]+))?$")]
    private static partial Regex Parts();
}
