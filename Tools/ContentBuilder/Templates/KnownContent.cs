/*
 * Answers what a template asks about other content, from the names planned in build and the
 * sources in folder. Scene objects are built on first request and sprite collections get an empty
 * stand-by object; both are kept, so a name gives the same object again. For other types Find
 * tells whether the name exists and leaves asset null.
 */
using Engine;

namespace ContentBuilder;

/// <summary>What templates may speak of, by the names in the plan: nothing of it need be made yet.</summary>
sealed class KnownContent(ContentBuild build, TemplateFolder folder) : ITemplateContent
{
    readonly Dictionary<string, SceneObject?> templates = [];
    readonly Dictionary<string, SpriteCollection> collections = [];

    public IEnumerable<string> AssetNames => build.Assets.Keys;
    public IReadOnlySet<string>? Names(string list) => build.NameLists.GetValueOrDefault(list);
    /// <summary>
    /// Goes back from the object to its name, so the collection must be one that Find handed out.
    /// </summary>
    public IReadOnlySet<string>? SpritesOf(SpriteCollection collection) => build.Sprites[collections.First(c => c.Value == collection).Key];

    public bool Find(Type type, string name, bool byAddress, out EngineObject? asset)
    {
        asset = null;
        if (type == typeof(SceneObject))
        {
            // Mistakes inside it are reported when its own turn comes.
            if (!templates.TryGetValue(name, out var template))
            {
                // The null entry comes first: a template that leads back to itself finds it and
                // gets null instead of building without end.
                templates[name] = null;
                templates[name] = template = folder.Link(name) is { } linked ? new TemplateBuilder(this, _ => { }).Build(linked) : null;
            }
            asset = template;
            return folder.Has(name);
        }
        if (type != typeof(SpriteCollection)) return build.Assets.TryGetValue(name, out var kind) && AssetKinds.CanBe(kind, type);
        if (!build.Sprites.ContainsKey(name)) return false;
        if (!collections.TryGetValue(name, out var collection)) collections[name] = collection = new SpriteCollection(new SpriteCollectionData(name, "", false, [], []));
        asset = collection;
        return true;
    }
}
