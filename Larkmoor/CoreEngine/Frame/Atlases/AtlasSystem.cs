namespace Larkmoor.Frame;

/// <summary>
/// The table of contents of all sprite atlases: it finds one by name or GUID and loads it from where it lies. <see cref="DynamicResourcesManager"/>
/// looks after what is loaded.
/// </summary>
public sealed class AtlasSystem : DataAsset
{
    public const string guidBundlesPrefix = "atlas_", guidPrefix = "Atlases/atlas_", assetName = "Atlases/AtlasSystem", assetFileName = "AtlasSystem.asset";

    private static AtlasSystem? _inst;

    public AtlasAssetPlatform[] assetPlatforms = [];
    public AtlasResourceTocEntry[] allResourceEntries = [];

    private readonly Dictionary<string, AtlasResourceTocEntry> guidsLookUpTable = [], namesLookUpTable = [];

    /// <summary>The table, empty when the content has none.</summary>
    public static AtlasSystem inst
    {
        get
        {
            if (_inst.Exists) return _inst;
            _inst = inst_NoCreate ?? new AtlasSystem();
            _inst.CreateLookupTables();
            return _inst;
        }
    }

    public static AtlasSystem? inst_NoCreate => _inst.Exists ? _inst : _inst = Assets.Load<AtlasSystem>(assetName);

    /// <summary>The resolution in which atlases are loaded, for those that come in several: "1x", "2x" or "4x".</summary>
    public static string CurrentPlatform { get => SpriteCollection.Platform; set => SpriteCollection.Platform = value; }

    public static AtlasAssetPlatform? GetAssetPlatform(string name) => inst_NoCreate?.assetPlatforms.FirstOrDefault(p => p.name == name);

    /// <summary>Loads at once; none for an unknown name.</summary>
    /// <param name="bundleRequest">Holds the atlas in memory until the caller releases it.</param>
    public static SpriteCollection? LoadResourceByName(string name, out AtlasResourceBundleRequest? bundleRequest) =>
        Load(inst.namesLookUpTable.GetValueOrDefault(name), out bundleRequest);
    public static SpriteCollection? LoadResourceByGUID(string guid, out AtlasResourceBundleRequest? bundleRequest) =>
        Load(inst.guidsLookUpTable.GetValueOrDefault(guid), out bundleRequest);

    /// <summary>Loads in the background; the answer is none at once for an unknown name.</summary>
    public static void LoadResourceByNameAsync(string name, Action<SpriteCollection?, AtlasResourceBundleRequest?> onComplete) =>
        LoadAsync(inst.namesLookUpTable.GetValueOrDefault(name), onComplete);
    public static void LoadResourceByGUIDAsync(string guid, Action<SpriteCollection?, AtlasResourceBundleRequest?> onComplete) =>
        LoadAsync(inst.guidsLookUpTable.GetValueOrDefault(guid), onComplete);

    public void Sort() => Array.Sort(allResourceEntries, static (a, b) => string.CompareOrdinal(a.resourceGUID, b.resourceGUID));

    /// <summary>Of several entries of one name or GUID the first counts.</summary>
    public void CreateLookupTables()
    {
        guidsLookUpTable.Clear();
        namesLookUpTable.Clear();
        foreach (var entry in allResourceEntries)
        {
            guidsLookUpTable.TryAdd(entry.assetGUID, entry);
            if (entry.assetName.Length > 0) namesLookUpTable.TryAdd(entry.assetName, entry);
        }
    }

    private static SpriteCollection? Load(AtlasResourceTocEntry? entry, out AtlasResourceBundleRequest? bundleRequest)
    {
        bundleRequest = null;
        if (entry is null) return null;
        if (!entry.bundle) return Assets.Load<SpriteCollection>(guidPrefix + entry.assetGUID);
        bundleRequest = new AtlasResourceBundleRequest(Assets.FromAddress<SpriteCollection>(guidBundlesPrefix + entry.assetGUID));
        return bundleRequest.handle.WaitUntilDone();
    }

    private static void LoadAsync(AtlasResourceTocEntry? entry, Action<SpriteCollection?, AtlasResourceBundleRequest?> onComplete)
    {
        if (entry is null) onComplete(null, null);
        else if (entry.bundle)
            Assets.FromAddress<SpriteCollection>(guidBundlesPrefix + entry.assetGUID).Completed += load =>
                onComplete(load.Result, load.Valid ? new AtlasResourceBundleRequest(load) : null);
        else Assets.LoadAsync<SpriteCollection>(guidPrefix + entry.assetGUID).Completed += load => onComplete(load.Result, null);
    }
}

/// <summary>A resolution that atlases may come in.</summary>
public sealed class AtlasAssetPlatform
{
    public string name = "";
    public float scale = 1;
}

public sealed class AtlasResourceTocEntry
{
    public string resourceGUID = "", assetName = "", assetGUID = "";

    /// <summary>Whether the atlas comes from the bundles, so that its memory can be given back.</summary>
    public bool bundle;
}

/// <summary>An atlas out of the bundles. It stays in memory until its handle is released.</summary>
public sealed record AtlasResourceBundleRequest(AssetLoad<SpriteCollection> handle);
