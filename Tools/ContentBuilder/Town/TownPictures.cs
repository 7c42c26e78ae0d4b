/*
 * Finds the pictures that the town's things name, at any depth of their YAML, and sorts them into
 * drafts of sprites by collection. For each thing Plan starts Take with its lines; Take hands a
 * picture to Add and other values to Below, which goes through lists and calls Take again for each
 * mapping. Name and collection travel down as arguments, while the drafts gather in one dictionary
 * that all things share.
 */
using System.Numerics;
using YamlDotNet.RepresentationModel;

namespace ContentBuilder;

/// <summary>Which sprite collections the town's things need: each picture stands beside its thing. One with a slash in its name is a drawing, named by its path below <c>Content/</c>.</summary>
static class TownPictures
{
    public const string ItemHive = "Items";

    /// <summary>Pieces of a collection have one for themselves; other things share that of their hive.</summary>
    public static string CollectionOf(Thing thing) =>
        thing.Text("SpriteCollectionName") is { Length: > 0 } own ? own
        : thing.Hive == ItemHive && thing.Text("Type") == "Collection" ? $"GUI_{thing.Parent!.Name}Collection"
        : $"GUI_{thing.Hive}";

    /// <summary>"Slots2" of "Rooms[0].Slots[2]".</summary>
    public static string LastWord(string member) => member[(member.LastIndexOf('.') + 1)..].Replace("[", "").Replace("]", "");

    public static Dictionary<string, List<SpriteDraft>> Plan(IEnumerable<Thing> things, IReadOnlyList<SourceFile> files, Pictures pictures, Problems problems)
    {
        var collections = new Dictionary<string, List<SpriteDraft>>();
        foreach (var thing in things)
        {
            var collection = CollectionOf(thing);
            Take(thing.Lines.Select(line => (line.Key, line.Value)), thing.Name, collection);

            void Take(IEnumerable<(string Key, YamlNode Value)> lines, string name, string into)
            {
                // Made a list because it is searched for SpriteName and also gone through.
                var all = lines.ToList();
                string? Text(string key) => (all.Find(line => line.Key == key).Value as YamlScalarNode)?.Value;
                foreach (var (key, value) in all)
                {
                    if (key == Thing.Picture) Add(value, Text("SpriteName") ?? name, into);
                    else Below(value, into);
                }
            }

            void Below(YamlNode node, string into)
            {
                if (node is YamlSequenceNode list)
                    foreach (var item in list.Children) Below(item, into);
                // Plain values end the descent here: only a mapping can hold a picture line.
                if (node is not YamlMappingNode map) return;
                var lines = map.Children.Select(pair => (((YamlScalarNode)pair.Key).Value ?? "", pair.Value)).ToList();
                string? Text(string key) => (lines.Find(line => line.Item1 == key).Value as YamlScalarNode)?.Value;
                // A nested mapping goes by its own Name, not that of the thing around it, but
                // keeps the outer collection unless it names one.
                Take(lines, Text("Name") ?? "", Text("SpriteCollectionName") ?? into);
            }

            void Add(YamlNode value, string name, string into)
            {
                var place = thing.At(value);
                var wanted = (value as YamlScalarNode)?.Value ?? "";
                // "a/b" is looked up as the file "a/b.svg"; if there is none, it is tried as an
                // ordinary picture like names without a slash.
                var drawing = wanted.Contains('/') ? files.FirstOrDefault(f => f.Name == wanted + ".svg") : null;
                // An empty code marks a drawing; null means that neither kind was found.
                var code = drawing is null ? pictures.Find(wanted)?.Code : "";
                if (code is null)
                {
                    problems.Add(ProblemCode.UnknownReference, place, $"there is no picture {value}");
                    return;
                }
                if (name == "") problems.Add(ProblemCode.WrongValue, place, "what has a picture needs a Name or a SpriteName");
                if (!collections.TryGetValue(into, out var drafts)) collections[into] = drafts = [];
                // Things may share a sprite: the same name with the same picture is kept once, and
                // only a different picture under that name is a mistake.
                if (drafts.Find(d => d.Name == name) is { } known)
                {
                    if (known.Picture != code || known.Drawing != drawing) problems.Add(ProblemCode.Duplicate, place, $"another sprite of {into} is called {name}, too: give one of them a SpriteName");
                    return;
                }
                var side = new Vector2(Pictures.Side / (float)SpriteDraft.Density);
                drafts.Add(new(name, drawing, code, side, side, null));
                // An item gets a second sprite of the same picture: "Rope" also yields
                // "RopeDisabled", with the look Lacking.
                if (thing.Hive == ItemHive) drafts.Add(new($"{name}Disabled", drawing, code, side, side / 2, null) { Look = SpriteLook.Lacking });
            }
        }
        return collections;
    }
}
