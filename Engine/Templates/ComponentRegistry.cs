using System.Reflection;

namespace Engine;

/// <summary>
/// What templates may name: the components, data assets and elements of those assemblies that the program announces at its start.
/// Nothing else can be created from a file.
/// </summary>
public static class ComponentRegistry
{
    private static readonly List<Assembly> announced = [];
    private static readonly Dictionary<string, Type?> components = [], records = [];  // null: several classes share the name
    private static readonly RecipeBook recipes = new();

    /// <summary>Takes in an assembly's components and what its <see cref="IRecipes"/> classes define.</summary>
    public static void Announce(Assembly assembly)
    {
        if (announced.Count == 0 && assembly != typeof(ComponentRegistry).Assembly) Announce(typeof(ComponentRegistry).Assembly);
        if (announced.Contains(assembly)) return;
        announced.Add(assembly);
        var found = AssemblyContents.Of(assembly);
        Enter(found.Components, components);
        Enter(found.Records, records);
        foreach (var type in found.Recipes) ((IRecipes)Activator.CreateInstance(type)!).AddTo(recipes);
    }

    internal static RecipeBook Recipes
    {
        get
        {
            if (announced.Count == 0) Announce(typeof(ComponentRegistry).Assembly);
            return recipes;
        }
    }

    /// <summary>Finds a component's class by its name, or by its full name where several are called the same.</summary>
    internal static Type? Find(string name, out string problem) => Find(name, components, "component", out problem);

    /// <summary>The same for the class of a data asset.</summary>
    internal static Type? FindRecord(string name, out string problem) => Find(name, records, "data asset", out problem);

    private static Type? Find(string name, Dictionary<string, Type?> classes, string kind, out string problem)
    {
        if (Recipes is not null && classes.TryGetValue(name, out var type) && type is not null)
        {
            problem = "";
            return type;
        }
        problem = classes.ContainsKey(name)
            ? $"several {kind}s are called '{name}': write {string.Join(" or ", classes.Keys.Where(k => k.EndsWith("." + name)).Order())}"
            : $"there is no {kind} '{name}'{Nearest.Hint(name, classes.Keys)}";
        return null;
    }

    private static void Enter(List<Type> types, Dictionary<string, Type?> classes)
    {
        foreach (var type in types)
        {
            var full = type.FullName!.Replace('+', '.');
            classes[full] = type;
            if (type.Name != full) classes[type.Name] = classes.ContainsKey(type.Name) ? null : type;
        }
    }

    [KeepStatics]
    private sealed record AssemblyContents(List<Type> Components, List<Type> Records, List<Type> Recipes)
    {
        private static readonly Dictionary<Assembly, AssemblyContents> known = [];

        internal static AssemblyContents Of(Assembly assembly)
        {
            if (known.TryGetValue(assembly, out var contents)) return contents;
            contents = new([], [], []);
            foreach (var type in assembly.GetTypes())
            {
                if (type.IsAbstract || type.ContainsGenericParameters) continue;
                if (type.IsSubclassOf(typeof(SceneComponent))) contents.Components.Add(type);
                else if (type.IsSubclassOf(typeof(DataAsset)) && type.GetConstructor(Type.EmptyTypes) is not null) contents.Records.Add(type);
                else if (typeof(IRecipes).IsAssignableFrom(type)) contents.Recipes.Add(type);
            }
            return known[assembly] = contents;
        }
    }
}
