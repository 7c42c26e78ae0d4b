namespace Engine;

internal sealed class Scene(string name)
{
    internal readonly string Name = name;
    internal readonly List<SceneObject> Roots = [];
}

/// <summary>Loads and leaves scenes. A load never acts inside the call; it takes effect early in the next frame.</summary>
public static class Scenes
{
    private static readonly Dictionary<string, Action> defined = [];
    private static Scene active = new("");
    private static readonly Scene surviving = new("");
    private static readonly List<Scene> all = [surviving, active];
    private static List<string>? buildList;
    private static SceneLoad? pending;

    /// <summary>Where the content keeps the names of all scenes, one on a line; the first is the start scene.</summary>
    public const string BuildListPath = "Scenes/build-list";

    public static IReadOnlyList<string> BuildList => List;
    public static string ActiveName => active.Name;
    public static int ActiveIndex => List.IndexOf(active.Name);

    /// <summary>Raised when a scene's objects are there and before their first-frame hooks: name, added beside the active one.</summary>
    public static event Action<string, bool>? Loaded;

    internal static Scene Active => active;
    internal static Scene Surviving => surviving;
    internal static IReadOnlyList<Scene> All => all;

    /// <summary>Root objects of the active scene.</summary>
    public static IReadOnlyList<SceneObject> Roots => active.Roots;

    /// <summary>Replaces the active scene in the next frame.</summary>
    public static void Load(string name) => Begin(name, false);

    /// <summary>Prepares a scene in the background, then replaces the active one within a frame.</summary>
    public static Operation LoadAsync(string name) => Begin(name, true);

    /// <summary>Puts a scene's objects beside the active one; complete on return.</summary>
    public static void Add(string name)
    {
        Check(name);
        Enter(name, null, true);
    }

    /// <summary>Destroys an added scene's objects at once.</summary>
    public static void Unload(string name)
    {
        var scene = all.Find(s => s.Name == name && s != active && s != surviving) ?? throw new ArgumentException($"No added scene is named '{name}'.");
        Clear(scene);
        all.Remove(scene);
    }

    /// <summary>Finds an active object by name, anywhere below the roots.</summary>
    public static SceneObject? Find(string name)
    {
        foreach (var scene in all)
            foreach (var root in scene.Roots)
                if (Below(root, name) is { } found) return found;
        return null;

        static SceneObject? Below(SceneObject o, string name)
        {
            if (!o.ActiveInScene) return null;
            if (o.Name == name) return o;
            for (var i = 0; i < o.Transform.ChildCount; i++)
                if (Below(o.Transform[i].SceneObject, name) is { } found) return found;
            return null;
        }
    }

    public static void FindTagged(string tag, List<SceneObject> into)
    {
        foreach (var scene in all)
            foreach (var root in scene.Roots) Below(root, tag, into);

        static void Below(SceneObject o, string tag, List<SceneObject> into)
        {
            if (!o.ActiveInScene) return;
            if (o.Tag == tag) into.Add(o);
            for (var i = 0; i < o.Transform.ChildCount; i++) Below(o.Transform[i].SceneObject, tag, into);
        }
    }

    /// <summary>Adds every component or interface of a type, in scene order.</summary>
    public static void AllOf<T>(List<T> into, bool inactive = false) where T : class
    {
        foreach (var scene in all)
            foreach (var root in scene.Roots) root.AllBelow(into, inactive);
    }

    /// <summary>Gives a scene that code builds a name to load it by; for demonstrations and tests.</summary>
    public static void Define(string name, Action build) => defined[name] = build;

    private static List<string> List => buildList ??= [.. Assets.Load<TextAsset>(BuildListPath)?.Text.Split('\n') ?? []];

    private static string PathOf(string name) => "Scenes/" + name;

    private static void Check(string name)
    {
        if (!defined.ContainsKey(name) && !Assets.Has(PathOf(name))) throw new ArgumentException($"There is no scene named '{name}'.");
    }

    private static SceneLoad Begin(string name, bool background)
    {
        Check(name);
        pending?.Abandon();
        return pending = new SceneLoad(name, background && !defined.ContainsKey(name) ? Assets.LoadAsync<SceneObject>(PathOf(name)) : null);
    }

    /// <summary>Carries out a pending change once what it needs is loaded.</summary>
    internal static void ApplyPending()
    {
        if (pending is not { Ready: true } load) return;
        pending = null;
        foreach (var scene in all.ToArray())
            if (scene != surviving) Clear(scene);
        all.RemoveAll(s => s != surviving);
        all.Add(active = new Scene(load.Name));
        Enter(load.Name, load.Prepared?.Result, false);
        load.Finish();
    }

    private static void Enter(string name, SceneObject? prepared, bool added)
    {
        var scene = active;
        if (added) all.Add(scene = new Scene(name));
        if (defined.TryGetValue(name, out var build))
        {
            var before = active;
            active = scene;  // new root objects join the active scene
            Guard.Run(build);
            active = before;
        }
        else if ((prepared ?? Assets.Load<SceneObject>(PathOf(name))) is { } template)
        {
            var copy = Copier.CopyDormant(template);
            var roots = new List<SceneObject>();
            while (copy.Transform.ChildCount > 0)
            {
                var root = copy.Transform[0].SceneObject;
                root.Transform.Detach();
                roots.Add(root);
            }
            SceneObject.EnterScene(roots, scene);
        }
        foreach (var listener in Delegate.EnumerateInvocationList(Loaded))
        {
            try { listener(name, added); }
            catch (Exception e) { Log.Exception(e); }
        }
    }

    private static void Clear(Scene scene)
    {
        while (scene.Roots.Count > 0) scene.Roots[0].DestroyNow();
    }

    private sealed class SceneLoad(string name, AssetLoad<SceneObject>? prepared) : Operation
    {
        internal string Name => name;
        internal AssetLoad<SceneObject>? Prepared => prepared;
        internal bool Ready => prepared is null or { Done: true };
        public override float Progress => Done ? 1 : (prepared?.Progress ?? 0) * 0.9f;

        internal void Finish() => Done = true;

        /// <summary>A newer load took its place; whoever waits for it is not kept waiting.</summary>
        internal void Abandon() => Done = true;
    }
}
