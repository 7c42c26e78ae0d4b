using System.Diagnostics;

namespace Larkmoor.Frame;

/// <summary>Measures how long something takes, and tells what of it stays in memory afterwards. All of it goes to the log.</summary>
public sealed class Profiling
{
    /// <summary>One loaded object as a snapshot remembers it.</summary>
    public readonly record struct T(string name, int id);

    private static readonly List<T> texs = [], mats = [], sounds = [], objs = [];

    private long t;

    public Profiling() => BeginProfile();

    public void BeginProfile() => t = Stopwatch.GetTimestamp();
    public void EndProfile(string logInfo) => Log.Info($"{logInfo} Time: {(float)Stopwatch.GetElapsedTime(t).TotalSeconds}");

    // Level changes call these. To look for what a level leaves behind, take the snapshots and compare them here.
    public static void TakeSnapshot() { }
    public static void DiffSnapshot() { }

    // Each remembers all that is loaded, inactive things included.
    public static void LogTextures() => Take<Texture>(texs, "Textures");
    public static void LogMaterials() => Take<Material>(mats, "Materials");
    public static void LogSounds() => Take<AudioClip>(sounds, "Sounds");
    public static void LogGOs() => Take<SceneObject>(objs, "Objects");

    public static void LogLoadedTextures()
    {
        var textures = All<Texture>();
        foreach (var texture in textures) Log.Info($"{NameOf(texture)} {texture.InstanceId}");
        Log.Info($"Textures: {textures.Count}");
    }

    // Each tells what of the last snapshot is gone and what is still there, and forgets it.
    public static void DiffTextures() => Compare<Texture>(texs, "Textures", t => $" from {CollectionWith(m => m.MainTexture == t)}");
    public static void DiffMaterials() => Compare<Material>(mats, "Materials", t => $" from {CollectionWith(m => m == t)}");
    public static void DiffSounds() => Compare<AudioClip>(sounds, "Sounds", _ => "");
    public static void DiffGOs() => Compare<SceneObject>(objs, "Objects", _ => "");

    private static void Take<TObject>(List<T> snapshot, string heading) where TObject : EngineObject
    {
        snapshot.Clear();
        snapshot.AddRange(All<TObject>().Select(o => new T(NameOf(o), o.InstanceId)));
        Log.Info($"{heading}: {snapshot.Count}");
    }

    private static void Compare<TObject>(List<T> snapshot, string heading, Func<TObject, string> origin) where TObject : EngineObject
    {
        var now = All<TObject>();
        var still = now.ToDictionary(o => new T(NameOf(o), o.InstanceId));
        var gone = string.Concat(snapshot.Where(o => !still.ContainsKey(o)).Select(o => $"{o.name}\n"));
        var there = string.Concat(snapshot.Where(still.ContainsKey).Select(o => $"{o.name}{origin(still[o])}\n"));
        Log.Info($"***{heading}***\nUnloaded:\n{gone}\nNot Unloaded:\n{there}\n{heading} Count: {now.Count}\n***{heading}***");
        snapshot.Clear();
    }

    private static List<TObject> All<TObject>() where TObject : EngineObject
    {
        var all = new List<TObject>();
        EngineObject.Loaded(all);
        return all;
    }

    private static string NameOf(EngineObject o) => o is SceneObject item ? item.Name : Assets.NameOf(o);

    private static string CollectionWith(Predicate<Material> uses) =>
        All<SpriteCollection>().Find(c => Enumerable.Range(0, c.Count).Any(sprite => uses(c[sprite].Material)))?.CollectionName ?? "";
}
