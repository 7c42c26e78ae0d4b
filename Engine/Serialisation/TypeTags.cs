using System.Reflection;
using Newtonsoft.Json;
using Newtonsoft.Json.Serialization;

namespace Engine;

/// <summary>
/// The word by which stored data name a class. It stands on the class; for classes of others, lists and generic ones it stands on the assembly,
/// in the file whose data need it.
/// </summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Struct | AttributeTargets.Assembly, AllowMultiple = true, Inherited = false)]
public sealed class TypeTagAttribute(string tag, Type? type = null) : Attribute
{
    public string Tag => tag;
    public Type? Type => type;
}

/// <summary>Stored data name a class that this program does not have. A later version may have written them.</summary>
public sealed class UnknownTypeTagException(string tag) : JsonSerializationException($"Unknown type tag '{tag}'.")
{
    /// <summary>Whether this is why something could not be read.</summary>
    public static bool IsBehind(Exception? failure) => failure is UnknownTypeTagException || failure is not null && IsBehind(failure.InnerException);
}

/// <summary>
/// The closed table of classes that stored data may name. A tag stays valid in players' files for ever, so it is a word of its own and
/// not the class's name. Filled at start-up, before anything is read.
/// </summary>
public static class TypeTags
{
    private static readonly Dictionary<string, Type> types = [];
    private static readonly Dictionary<Type, string> tags = [];

    /// <summary>Takes in every <see cref="TypeTagAttribute"/> of an assembly.</summary>
    public static void Register(Assembly assembly)
    {
        foreach (var (type, tag) in Tagged.In(assembly)) Register(type, tag);
    }

    public static void Register<T>(string tag) => Register(typeof(T), tag);

    private static void Register(Type type, string tag)
    {
        if (tag.Length == 0 || tag.AsSpan().ContainsAny(",[]")) throw new ArgumentException($"'{tag}' cannot be a type tag.");
        if (types.TryGetValue(tag, out var taken) && taken != type) throw new ArgumentException($"The type tag '{tag}' already names {taken}.");
        if (tags.TryGetValue(type, out var other) && other != tag) throw new ArgumentException($"{type} already has the type tag '{other}'.");
        types[tag] = type;
        tags[type] = tag;
    }

    public static IEnumerable<string> All => types.Keys;
    public static Type? Find(string tag) => types.GetValueOrDefault(tag);

    [KeepStatics]
    private static class Tagged
    {
        private static readonly Dictionary<Assembly, List<(Type, string)>> known = [];

        internal static List<(Type, string)> In(Assembly assembly)
        {
            if (known.TryGetValue(assembly, out var found)) return found;
            found = [.. assembly.GetCustomAttributes<TypeTagAttribute>().Select(static tag => (tag.Type ?? throw new ArgumentException($"The type tag '{tag.Tag}' names no type."), tag.Tag))];
            foreach (var type in assembly.GetTypes())
                if (type.IsDefined(typeof(TypeTagAttribute), inherit: false))
                    found.Add((type, type.GetCustomAttribute<TypeTagAttribute>(inherit: false)!.Tag));
            return known[assembly] = found;
        }
    }

    internal sealed class Binder : ISerializationBinder
    {
        // Quests name their module, too. It decides nothing: only the table says which classes there are.
        public Type BindToType(string? assemblyName, string typeName) =>
            types.TryGetValue(typeName, out var type) ? type : throw new UnknownTypeTagException(typeName);

        public void BindToName(Type serializedType, out string? assemblyName, out string? typeName)
        {
            assemblyName = null;
            typeName = tags.TryGetValue(serializedType, out var tag) ? tag : throw new JsonSerializationException($"{serializedType} has no type tag.");
        }
    }
}
