using System.Diagnostics.CodeAnalysis;

namespace Engine;

/// <summary>
/// A node of a scene: a name, a place and components. One that a template was loaded into is dormant: it lies in no scene,
/// no hook runs and no search finds it, but its components can be read and it can be copied.
/// </summary>
public sealed class SceneObject : EngineObject
{
    private readonly List<SceneComponent> components = [];
    private Scene? scene;  // set on roots only
    private bool active = true;

    public SceneObject(string name = "", SceneObject? parent = null) : this(name, parent, parent is { Dormant: true }) { }

    private SceneObject(string name, SceneObject? parent, bool dormant)
    {
        Name = name;
        Dormant = dormant;
        Transform = new Transform(this);
        Layer = parent?.Layer ?? 0;
        if (parent is not null) Transform.SetParent(parent.Transform, false);
        else if (!dormant) JoinRoots(Scenes.Active);
        ActiveInScene = !dormant && (parent is null || parent.ActiveInScene);
    }

    internal static SceneObject CreateDormant(string name, SceneObject? parent = null) => new(name, parent, true);

    public string Name { get; set; }
    public string Tag { get; set; } = "";

    /// <summary>0 to 31; cameras choose by it what they draw.</summary>
    public int Layer { get; set; }

    public Transform Transform { get; }
    public bool Dormant { get; private set; }
    public bool ActiveInScene { get; private set; }
    public IReadOnlyList<SceneComponent> Components => components;

    /// <summary>The same without a call for each, for loops that run every frame and add or remove none.</summary>
    internal ReadOnlySpan<SceneComponent> ComponentSpan => System.Runtime.InteropServices.CollectionsMarshal.AsSpan(components);

    /// <summary>Place in the order of the scene: roots by creation, then depth first.</summary>
    internal int Order => SceneOrder.Of(this);
    internal int OrderValue;

    public bool Active
    {
        get => active;
        set
        {
            if (active == value || Gone) return;
            active = value;
            ApplyActivity();
        }
    }

    public T Add<T>() where T : SceneComponent => (T)Add(typeof(T));

    public SceneComponent Add(Type type)
    {
        ObjectDisposedException.ThrowIf(Gone, this);
        var component = Attach(type);
        if (ActiveInScene) Life.Awaken(component);
        return component;
    }

    /// <summary>Creates a component without running its hooks: its fields are still to be set.</summary>
    internal SceneComponent Attach(Type type)
    {
        var component = SceneComponent.Create(type, this);
        components.Add(component);
        return component;
    }

    internal void Forget(SceneComponent component) => components.Remove(component);

    public T? Get<T>() where T : class
    {
        if (typeof(T) == typeof(Transform)) return Transform as T;
        foreach (var component in ComponentSpan)
            if (component is T found && !component.Gone) return found;
        return null;
    }

    public T? GetUpwards<T>() where T : class
    {
        for (var t = Transform; t is not null; t = t.Parent)
            if (t.SceneObject.Get<T>() is { } found) return found;
        return null;
    }

    public T? GetBelow<T>(bool inactive = false) where T : class
    {
        if (!inactive && !Searchable) return null;
        if (Get<T>() is { } found) return found;
        for (var i = 0; i < Transform.ChildCount; i++)
            if (Transform[i].SceneObject.GetBelow<T>(inactive) is { } below) return below;
        return null;
    }

    /// <summary>Adds to the list, in scene order, what this object and everything below it carry.</summary>
    public void AllBelow<T>(List<T> into, bool inactive = false) where T : class
    {
        if (!inactive && !Searchable) return;
        if (typeof(T) == typeof(Transform)) into.Add((T)(object)Transform);
        else if (typeof(T) == typeof(SceneObject)) into.Add((T)(object)this);
        else
            for (var i = 0; i < components.Count; i++)
                if (components[i] is T found && !components[i].Gone) into.Add(found);
        for (var i = 0; i < Transform.ChildCount; i++) Transform[i].SceneObject.AllBelow(into, inactive);
    }

    // In a dormant tree only the objects' own flags can say what is active.
    private bool Searchable => Dormant ? active : ActiveInScene;

    /// <summary>Finds a child by path, "a/b", inactive ones included.</summary>
    public SceneObject? Child(string path)
    {
        var here = this;
        foreach (var range in path.AsSpan().Split('/'))
        {
            var name = path.AsSpan()[range];
            SceneObject? next = null;
            for (var i = 0; i < here.Transform.ChildCount && next is null; i++)
                if (name.SequenceEqual(here.Transform[i].SceneObject.Name)) next = here.Transform[i].SceneObject;
            if (next is null) return null;
            here = next;
        }
        return here;
    }

    /// <summary>Keeps a root object, with all below it, when the scene changes.</summary>
    public void SurviveSceneLoads()
    {
        if (Transform.Parent is not null)
        {
            Log.Warn($"'{Name}' has a parent: only root objects can survive scene loads.");
            return;
        }
        LeaveRoots();
        JoinRoots(Scenes.Surviving);
    }

    /// <summary>Calls a method without parameters on every component of the active tree that has one of that name.</summary>
    public void Broadcast(string method)
    {
        using var all = Pooled<SceneComponent>.Take();
        AllBelow(all.List);
        foreach (var component in all.List)
            if (!component.Gone) BroadcastTargets.Call(component, method);
    }

    /// <summary>Copies a template or a live object deeply: links into the tree lead into the copy, assets are shared.</summary>
    public static SceneObject Copy(SceneObject original, SceneObject? parent = null) => Copier.Copy(original, parent, parent is { Dormant: true });

    public override string ToString() => Name;

    internal int RootIndex
    {
        get => scene?.Roots.IndexOf(this) ?? 0;
        set
        {
            if (scene is null) return;
            scene.Roots.Remove(this);
            scene.Roots.Insert(Math.Clamp(value, 0, scene.Roots.Count), this);
            SceneOrder.Changed();
        }
    }

    internal void JoinRoots(Scene next)
    {
        scene = next;
        next.Roots.Add(this);
        SceneOrder.Changed();
    }

    internal void LeaveRoots()
    {
        scene?.Roots.Remove(this);
        scene = null;
    }

    internal void ParentChanged()
    {
        SceneOrder.Changed();
        if (Gone) return;
        if (Transform.Parent is null && !Dormant) JoinRoots(Scenes.Active);
        else if (Transform.Parent is { SceneObject.Dormant: false } && Dormant) Wake();
        ApplyActivity();
    }

    /// <summary>Takes dormant trees into a scene as roots; everything in all of them is created before anything is enabled.</summary>
    internal static void EnterScene(IReadOnlyList<SceneObject> trees, Scene scene)
    {
        using var touched = Pooled<SceneComponent>.Take();
        foreach (var tree in trees)
        {
            tree.Wake();
            tree.JoinRoots(scene);
            if (tree.active) tree.Mark(true, touched.List);
        }
        Life.Awaken(touched.List);
    }

    private void Wake()
    {
        Dormant = false;
        for (var i = 0; i < Transform.ChildCount; i++) Transform[i].SceneObject.Wake();
    }

    /// <summary>Brings the tree's activity in line with the flags and runs the hooks that follow from it.</summary>
    internal void ApplyActivity()
    {
        var should = active && !Dormant && (Transform.Parent is null ? scene is not null : Transform.Parent.SceneObject.ActiveInScene);
        if (should == ActiveInScene) return;
        using var touched = Pooled<SceneComponent>.Take();
        Mark(should, touched.List);
        if (should) Life.Awaken(touched.List);
        else Life.Silence(touched.List);
    }

    private void Mark(bool nowActive, List<SceneComponent> touched)
    {
        ActiveInScene = nowActive;
        touched.AddRange(components);
        for (var i = 0; i < Transform.ChildCount; i++)
        {
            var child = Transform[i].SceneObject;
            if (child.active && child.ActiveInScene != nowActive) child.Mark(nowActive, touched);
        }
    }

    private bool ending;

    private protected override void End()
    {
        if (ending) return;
        ending = true;
        using var all = Pooled<SceneComponent>.Take();
        AllBelow(all.List, inactive: true);
        Life.Finish(all.List);
        Transform.Detach();
        LeaveRoots();
        Vanish();
        SceneOrder.Changed();
    }

    private void Vanish()
    {
        Gone = true;
        ActiveInScene = false;
        foreach (var component in components) component.Vanish();
        for (var i = 0; i < Transform.ChildCount; i++) Transform[i].SceneObject.Vanish();
    }
}

/// <summary>Look-ups that components share with their objects; kept off the component so that game classes own their names.</summary>
public static class SceneComponentExtensions
{
    public static T? Get<T>(this SceneComponent component) where T : class => component.SceneObject.Get<T>();
    public static T? GetUpwards<T>(this SceneComponent component) where T : class => component.SceneObject.GetUpwards<T>();
    public static T? GetBelow<T>(this SceneComponent component, bool inactive = false) where T : class => component.SceneObject.GetBelow<T>(inactive);

    public static void AllBelow<T>(this SceneComponent component, List<T> into, bool inactive = false) where T : class =>
        component.SceneObject.AllBelow(into, inactive);

    /// <summary>The component of that type, added where it is missing.</summary>
    public static T Need<T>(this SceneObject item) where T : SceneComponent => item.Get<T>() ?? item.Add<T>();
}
