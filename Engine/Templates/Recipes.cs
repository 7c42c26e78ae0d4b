namespace Engine;

/// <summary>Defines elements for templates. Every such class of an announced assembly is asked once, at start-up.</summary>
public interface IRecipes
{
    void AddTo(RecipeBook book);
}

/// <summary>When an element has a part.</summary>
public enum PartUse
{
    /// <summary>Only when the template itself writes one of its members.</summary>
    Asked,
    /// <summary>Also when a style does.</summary>
    Styled,
    Always,
}

/// <summary>What stands behind an element's name: components, and ready-made objects below it.</summary>
/// <param name="basis">The element it is derived from; that one's styles hold for it too.</param>
public sealed class Recipe(string name, Recipe? basis = null)
{
    private readonly List<Type> components = [];
    private readonly List<(Type Type, Action<SceneObject>? Preparation)> onDemand = [];
    private readonly List<(string Name, Recipe Element, PartUse Use)> parts = [];
    private readonly List<Action<SceneObject>> preparations = [];
    private readonly List<Action<SceneObject, Func<string, bool>>> completions = [];

    public string Name => name;
    internal Recipe? Basis => basis;
    internal IEnumerable<Type> Components => basis is null ? components : basis.Components.Concat(components);

    /// <summary>What "enabled" speaks of: the component added last, which gives the element its meaning.</summary>
    internal Type? Main => components.Count > 0 ? components[^1] : basis?.Main;
    internal IEnumerable<(Type Type, Action<SceneObject>? Preparation)> OnDemand => basis is null ? onDemand : basis.OnDemand.Concat(onDemand);
    internal IEnumerable<Type> AllTypes => Components.Concat(OnDemand.Select(d => d.Type));
    internal IEnumerable<(string Name, Recipe Element, PartUse Use)> Parts => basis is null ? parts : basis.Parts.Concat(parts);

    public Recipe With<T>() where T : SceneComponent
    {
        components.Add(typeof(T));
        return this;
    }

    /// <summary>A component that an element has only when one of its members is written; <paramref name="preparation"/> adds what it needs.</summary>
    public Recipe WithOnDemand<T>(Action<SceneObject>? preparation = null) where T : SceneComponent
    {
        onDemand.Add((typeof(T), preparation));
        return this;
    }

    /// <summary>An object below the element. Its members are written "label.color", or plainly, "text", where the element has no such member.</summary>
    public Recipe WithPart(string name, Recipe element, PartUse use = PartUse.Asked)
    {
        parts.Add((name, element, use));
        return this;
    }

    /// <summary>Sets up a new object, its parts included, before the template's own values.</summary>
    public Recipe Prepared(Action<SceneObject> preparation)
    {
        preparations.Add(preparation);
        return this;
    }

    /// <summary>Fills in what the template left open, after its own values; the second argument tells which members it wrote.</summary>
    public Recipe Completed(Action<SceneObject, Func<string, bool>> completion)
    {
        completions.Add(completion);
        return this;
    }

    internal void Complete(SceneObject item, TemplateElement element)
    {
        basis?.Complete(item, element);
        foreach (var completion in completions) completion(item, name => element.Attributes.Exists(a => a.Name.Equals(name, StringComparison.OrdinalIgnoreCase)));
    }

    internal void Prepare(SceneObject item)
    {
        basis?.Prepare(item);
        foreach (var preparation in preparations) preparation(item);
    }
}

/// <summary>The elements that templates are written with.</summary>
public sealed class RecipeBook
{
    private readonly Dictionary<string, Recipe> recipes = [];

    /// <summary>Defines an element, from nothing or on the basis of another.</summary>
    public Recipe Add(string name, string? basis = null) => recipes[name] = new Recipe(name, basis is null ? null : this[basis]);

    /// <summary>An element defined earlier, to be built upon or extended.</summary>
    public Recipe this[string name] => recipes[name];

    internal Recipe? Find(string name) => recipes.GetValueOrDefault(name);
    internal IEnumerable<string> Names => recipes.Keys;
}
