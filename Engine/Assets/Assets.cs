namespace Engine;

/// <summary>
/// Finds and loads what the content builder made. Names are flat: a path as "GUI/Common/MessageBox" and an address as "Map_scene" lead into
/// the same index. What does not exist is null, without a word.
/// </summary>
public static class Assets
{
    private static readonly List<Bundle> bundles = [];
    private static readonly List<IAssetLoad> loads = [];
    private static Dictionary<string, AssetFile>? index;

    internal static List<AssetSlot> Slots { get; } = [];

    /// <summary>Names of everything there is.</summary>
    public static IReadOnlyCollection<string> Names => Index.Keys;

    /// <summary>Loads textures at half their size each way, for small windows. Counts for what is loaded from then on.</summary>
    public static bool HalfSizeTextures { get; set; }

    /// <summary>Something that came with the program could not be read. Downloads are checked by the game, which fetches them anew.</summary>
    internal static bool InstallationIsDamaged { get => installationIsDamaged; private set => installationIsDamaged = value; }

    private static volatile bool installationIsDamaged;

    /// <summary>See <see cref="HostOptions.KeepsContent"/>.</summary>
    internal static bool KeepsContent { get; set; }

    /// <summary>Workers read it, so mounting replaces it rather than changing it.</summary>
    private static Dictionary<string, AssetFile> Index
    {
        get
        {
            if (index is null) MountBundles(App.DataFolder);
            return index!;
        }
    }

    public static T? Load<T>(string path) where T : EngineObject => Load(typeof(T), path) as T;

    internal static EngineObject? Load(Type type, string path) => Find(path, type)?.Get();

    public static AssetLoad<T> LoadAsync<T>(string path) where T : EngineObject => Begin<T>(path, holds: false);

    /// <summary>Loads an asset that stays until the load is released; the last release gives its memory back.</summary>
    public static AssetLoad<T> FromAddress<T>(string address) where T : EngineObject => Begin<T>(address, holds: true);

    public static bool Has(string path) => Index.ContainsKey(path);

    /// <summary>The name that an asset was loaded by; empty for what code or another asset made.</summary>
    public static string NameOf(EngineObject asset) => Slots.Find(s => s.Asset == asset)?.Name ?? "";

    /// <summary>Gives back the memory of an asset. Shown or loaded again, it comes back.</summary>
    public static void Unload(EngineObject asset) => Slots.Find(s => s.Asset == asset)?.Unload();

    /// <summary>Lets go of all assets that nothing else refers to.</summary>
    public static void Sweep()
    {
        foreach (var slot in Slots) slot.Sweep();
    }

    /// <summary>
    /// Adds the bundles of a folder. Any other file in it counts as an asset, too, by its path without the ending. Only the bundles' indexes are
    /// read; one that is damaged is left out. Names that are known already now mean the new assets.
    /// </summary>
    public static void MountBundles(string folder)
    {
        var names = index is null ? new Dictionary<string, AssetFile>(StringComparer.Ordinal) : new(index, StringComparer.Ordinal);
        var damaged = 0;
        var files = Directory.Exists(folder) ? Directory.GetFiles(folder, "*", SearchOption.AllDirectories) : [];
        Array.Sort(files, StringComparer.Ordinal);
        foreach (var file in files)
        {
            if (Path.GetExtension(file) != Bundle.Extension)
            {
                if (Loose(folder, file) is { } loose) names[loose.Name] = loose;
                continue;
            }
            try
            {
                Mount(file, folder == App.DataFolder, names);
            }
            catch (Exception e) when (e is InvalidDataException or IOException or UnauthorizedAccessException)
            {
                damaged++;
                InstallationIsDamaged |= folder == App.DataFolder;
                Log.Error($"The bundle {file} is left out: {e.Message}.");
            }
        }
        if (index is null && names.Count == 0)
        {
            if (damaged > 0) Log.Error($"The content in {folder} is damaged. Install the game again, or build its content anew.");
            else Log.Warn($"There is no content in {folder}; building the game makes it.");
        }
        index = names;
    }

    /// <summary>The bytes of an asset, whatever its kind; null when they are missing or damaged.</summary>
    internal static byte[]? Bytes(string name)
    {
        try { return FileOf(name)?.Read(); }
        catch (Exception e) when (e is InvalidDataException or IOException)
        {
            Log.Error($"{name} cannot be used: {e.Message}");
            return null;
        }
    }

    internal static AssetFile? FileOf(string name) => Index.GetValueOrDefault(name);

    /// <summary>Goes on with loads in the background and tells of those that are complete.</summary>
    internal static void Deliver()
    {
        TextureArrivals.Upload();
        // What a listener asks for now is looked at in the next frame.
        for (int i = 0, left = loads.Count; left > 0; left--)
        {
            if (loads[i].Advance()) loads.RemoveAt(i);
            else i++;
        }
    }

    internal static void Close()
    {
        foreach (var bundle in bundles) bundle.Dispose();
    }

    private static AssetLoad<T> Begin<T>(string name, bool holds) where T : EngineObject
    {
        var load = new AssetLoad<T>(Find(name, typeof(T)), holds);
        loads.Add(load);
        return load;
    }

    private static AssetSlot? Find(string name, Type type) =>
        Index.TryGetValue(name, out var file) && !Faults.Current.Takes(name) ? file.SlotFor(type) : null;

    private static void Mount(string path, bool installed, Dictionary<string, AssetFile> names)
    {
        var kept = KeepsContent && installed;
        var bundle = kept ? KeptBundles.Open(path) : new Bundle(path);
        if (!kept) bundles.Add(bundle);
        var files = new Dictionary<Bundle.Entry, AssetFile>();
        foreach (var (name, entry) in bundle.Index)
        {
            if (!files.TryGetValue(entry, out var file)) files[entry] = file = new AssetFile(name, entry.Kind, () => Read(entry));
            names[name] = file;
        }

        byte[] Read(Bundle.Entry entry)
        {
            try { return kept ? KeptBundles.Read(bundle, entry) : bundle.Read(entry); }
            catch (InvalidDataException) when (installed)
            {
                InstallationIsDamaged = true;
                throw;
            }
        }
    }

    private static AssetFile? Loose(string folder, string file)
    {
        var name = Path.ChangeExtension(Path.GetRelativePath(folder, file), null).Replace('\\', '/');
        return AssetKinds.OfFile(file) is { } kind ? new AssetFile(name, kind, () => File.ReadAllBytes(file)) : null;
    }
}
