namespace Engine;

/// <summary>What templates lead to in the running game. The build has checked their names, so none is checked again.</summary>
internal sealed class LoadedContent : ITemplateContent
{
    public IEnumerable<string> AssetNames => Assets.Names;
    public IReadOnlySet<string>? Names(string list) => null;
    public IReadOnlySet<string>? SpritesOf(SpriteCollection collection) => null;

    public bool Has(Type type, string path) => true;

    public bool Find(Type type, string name, bool byAddress, out EngineObject? asset)
    {
        asset = Assets.Load(type, name);
        return asset.Exists;
    }

    internal static SceneObject Build(AssetFile file, TemplateElement root) =>
        BuilderFor(file).Build(root);

    internal static DataAsset BuildRecord(AssetFile file, TemplateElement root) =>
        BuilderFor(file).BuildRecord(root) ?? throw new InvalidDataException($"there is no class {root.Name}");

    private static TemplateBuilder BuilderFor(AssetFile file)
    {
        // A missing asset is missed wherever it is named.
        var told = new HashSet<string>();
        return new(new LoadedContent(), problem =>
        {
            if (told.Add(problem.Text)) Log.Error($"{file.Name}: {problem.Place}: {problem.Text}");
        });
    }
}
