/*
 * Tests the graph of quests in stages and stops after a stage if problems holds anything, since
 * the next stage looks names up without testing them. Parents, names and texts come first. Then
 * Reach walks from each quest back through its parents and fills reached with the level and the
 * earlier quests. Last, CheckPlaces and CheckChain hold these against what places and chapters
 * need. The caller owns reached and must pass it in empty, because Reach takes what it finds there
 * as final; StoryWriter later reads the levels for rewards.
 */
using Engine;
using System.Globalization;
using Newtonsoft.Json.Linq;

namespace ContentBuilder;

/// <summary>Refuses a story that cannot be finished.</summary>
sealed class StoryChecks(Dictionary<string, QuestWriter.Draft> quests, IReadOnlyDictionary<string, Thing> things, List<StorySource> sources, IEnumerable<string> timers, Problems problems)
{
    const string Settings = "Settings.HOSettingsModel";

    /// <summary>The quest's window has no room for more above the reward.</summary>
    const int MostLines = 3;

    /// <param name="reached">Takes the level that the player has when a quest begins, and all quests before it.</param>
    public void Run(Dictionary<string, (int Level, HashSet<string> Before)> reached)
    {
        foreach (var quest in quests.Values)
            foreach (var parent in quest.Source.After.Where(parent => !quests.ContainsKey(parent)))
                problems.Add(ProblemCode.UnknownReference, quest.Source.AfterPlace, $"{quest.Name} begins after {parent}, which is no quest{Nearest.Hint(parent, quests.Keys)}");
        foreach (var quest in quests.Values)
        {
            CheckNames(quest);
            CheckTexts(quest);
            if (quest.IsVisible && quest.Asks.Count(ask => ask.HasLine) is > MostLines and var lines) Report(quest, $"{quest.Name} asks for {lines} things: its window has room for {MostLines}");
        }
        foreach (var chain in sources.Where(source => source.Head is not null)) CheckTexts(chain.Chain, chain.Head!, chain.HeadPlace, "about");
        // Reach takes parents from the dictionary by name and would throw on an unknown one.
        // Problems found before Run was called count here, too.
        if (problems.Count > 0) return;
        foreach (var quest in quests.Values) Reach(quest, reached, []);
        // StoryWriter makes Root the parent of quests that have none, so what lacks Root here has
        // no way back to it, as in a loop.
        foreach (var quest in quests.Values.Where(quest => quest.Name != StoryWriter.Root && reached.ContainsKey(quest.Name) && !reached[quest.Name].Before.Contains(StoryWriter.Root)))
            Report(quest, $"nothing leads from the beginning of the story to {quest.Name}");
        if (problems.Count > 0) return;

        var named = timers.ToHashSet();
        foreach (var quest in quests.Values)
        {
            if (named.Contains(quest.Name)) Report(quest, $"{quest.Name} is the name of a timer", ProblemCode.Duplicate);
            CheckPlaces(quest, reached[quest.Name]);
        }
        foreach (var chain in sources.Where(source => source.Head is not null && source.Quests.Count > 0)) CheckChain(chain, reached);
    }

    void Report(QuestWriter.Draft quest, string text, ProblemCode code = ProblemCode.WrongValue) => problems.Add(code, quest.Source.Place, text);

    (int Level, HashSet<string> Before) Reach(QuestWriter.Draft quest, Dictionary<string, (int Level, HashSet<string> Before)> reached, List<string> way)
    {
        // A finished quest is not walked again, however many quests come after it.
        if (reached.TryGetValue(quest.Name, out var known)) return known;
        if (way.Contains(quest.Name))
        {
            // With A after B and B after A, the walk from A holds A, B when it meets A again, and
            // the text reads "A after B after A". SkipWhile drops the quests that only led to the
            // loop.
            Report(quest, $"{quest.Name} waits for itself: {string.Join(" after ", way.SkipWhile(name => name != quest.Name).Append(quest.Name))}");
            return (1, []);
        }
        way.Add(quest.Name);
        // The level is the highest among the quest's own and its parents': own level 3 after a
        // parent reached at 5 gives 5. Level 0, for any, counts as 1.
        var (level, before) = (Math.Max(quest.Source.Level, 1), new HashSet<string>());
        foreach (var parent in quest.Source.After)
        {
            var (itsLevel, its) = Reach(quests[parent], reached, way);
            level = Math.Max(level, itsLevel);
            // Adding the parent's own set as well as its name makes the result hold all ancestors,
            // not only the direct ones.
            before.UnionWith(its);
            before.Add(parent);
        }
        // The way holds just the open path. Left in, finished quests could turn up in the text
        // about a loop.
        way.RemoveAt(way.Count - 1);
        return reached[quest.Name] = (level, before);
    }

    void CheckPlaces(QuestWriter.Draft quest, (int Level, HashSet<string> Before) at)
    {
        foreach (var path in quest.Visits)
        {
            // The hive NPC spells the member with a capital letter. The wrong spelling would find
            // no level, and the quest would pass unchecked.
            var word = things[path].Hive == "NPC" ? "NeededLevel" : "neededLevel";
            // A place without a readable level passes. One that opens at 5 is reported for a quest
            // reached at 4, but not at 5.
            if (int.TryParse(things[path].Text(word), CultureInfo.InvariantCulture, out var level) && level > at.Level)
                Report(quest, $"{quest.Name} leads to {path}, which opens at level {level}: the player may be at level {at.Level}");
        }
        foreach (var (place, kinds) in quest.Searches)
        {
            var needed = SearchKinds.StarsFor(kinds, things.GetValueOrDefault(Settings));
            // The most stars that any earlier quest asks for at this very place, or 0 if none
            // does. The quest's own asks do not count, as they are not in Before.
            var earned = at.Before.Select(name => quests[name]).SelectMany(q => q.Asks).Where(ask => ask.Kind == "LocationSkillLevelCondition" && ask.Thing == place).Select(ask => ask.Count).DefaultIfEmpty().Max();
            if (earned < needed) Report(quest, $"{quest.Name} searches {place} as {kinds}, which takes {needed} stars there: an earlier quest has to ask for them");
        }
    }

    /// <summary>Reports quests and places for furniture that do not exist. They are no models with a path, so no check before this one sees them.</summary>
    void CheckNames(QuestWriter.Draft quest)
    {
        foreach (var part in quest.Model.Descendants().OfType<JObject>())
        {
            // Either member may name a quest; an empty name is let through.
            if ((string?)(part["QuestName"] ?? part["TargetQuestName"]) is { Length: > 0 } other && !quests.ContainsKey(other))
                Report(quest, $"{quest.Name} speaks of {other}, which is no quest{Nearest.Hint(other, quests.Keys)}", ProblemCode.UnknownReference);
            if ((string?)part["RoomPath"] is not { } room || (string?)part["SlotName"] is not { } slot) continue;
            var slots = things.GetValueOrDefault(room)?.All.Skip(1).Select(thing => thing.Name).ToList() ?? [];
            // When the room is unknown or has no places, the room's path is the likelier slip, so
            // the hint looks among the paths instead.
            var hint = slots.Count > 0 ? Nearest.Hint(slot, slots) : Nearest.Hint(room, things.Keys);
            if (!slots.Contains(slot)) Report(quest, $"{quest.Name} speaks of {room}.{slot}, which is no place for furniture{hint}", ProblemCode.UnknownReference);
        }
    }

    void CheckTexts(QuestWriter.Draft quest)
    {
        // Hidden quests made by StoryWriter.Unseen have null as Written, so the test has to come
        // first.
        if (quest.IsVisible) CheckTexts(quest.Name, quest.Source.Written, quest.Source.Place, "title", "start", "end");
    }

    void CheckTexts(string name, Written written, Place place, params ReadOnlySpan<string> words)
    {
        // One text in a further language makes the others due in it as well: a quest with just a
        // French title is reported for start and end in French, besides what German and the
        // original lack.
        foreach (var language in written.Texts.Keys.Append("German").Append(TextMaker.Original).Distinct())
            foreach (var word in words)
                if (written.Texts.GetValueOrDefault(language)?.TryGetValue(word, out var said) is not true || said.Said[0] == "")
                    problems.Add(ProblemCode.UnknownReference, place, $"{name} has no {word} in {language}");
    }

    void CheckChain(StorySource chain, Dictionary<string, (int Level, HashSet<string> Before)> reached)
    {
        var all = chain.Quests.Select(quest => quests[quest.Name]).ToList();
        // The last quests are those that no other quest of the chain has behind it. When a chain
        // forks there are several, and each must be visible and must not run out.
        foreach (var last in all.Where(quest => !all.Exists(other => reached[other.Name].Before.Contains(quest.Name))))
            if (!last.IsVisible || last.Ends) Report(last, $"{chain.Chain} ends with {last.Name}, which {(last.IsVisible ? "runs out" : "nobody sees")}: nobody could take the chapter's present");
        // Errands come from files without a head. Hidden quests have no source at all, so the
        // pattern does not match them and a chain may wait for them.
        foreach (var quest in all)
            foreach (var errand in reached[quest.Name].Before.Select(name => quests[name]).Where(before => before.Source.Source is { Head: null }))
                Report(quest, $"{quest.Name} waits for the errand {errand.Name}, which may not come");
    }
}
