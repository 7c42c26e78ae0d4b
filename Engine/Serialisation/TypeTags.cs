using Newtonsoft.Json;
using Newtonsoft.Json.Serialization;

namespace Engine;

/// <summary>
/// The closed table of classes that stored data may name. A tag stays valid in players' files for ever, so it is a word of its own and
/// not the class's name. Filled at start-up, before anything is read.
/// </summary>
public static class TypeTags
{
    private static readonly Dictionary<string, Type> types = [];
    private static readonly Dictionary<Type, string> tags = [];

    public static void Register<T>(string tag)
    {
        if (tag.Length == 0 || tag.AsSpan().ContainsAny(",[]")) throw new ArgumentException($"'{tag}' cannot be a type tag.");
        if (types.TryGetValue(tag, out var taken) && taken != typeof(T)) throw new ArgumentException($"The type tag '{tag}' already names {taken}.");
        if (tags.TryGetValue(typeof(T), out var other) && other != tag) throw new ArgumentException($"{typeof(T)} already has the type tag '{other}'.");
        types[tag] = typeof(T);
        tags[typeof(T)] = tag;
    }

    public static IEnumerable<string> All => types.Keys;
    public static Type? Find(string tag) => types.GetValueOrDefault(tag);

    internal sealed class Binder : ISerializationBinder
    {
        public Type BindToType(string? assemblyName, string typeName) =>
            assemblyName is null && types.TryGetValue(typeName, out var type) ? type : throw new JsonSerializationException($"Unknown type tag '{typeName}'.");

        public void BindToName(Type serializedType, out string? assemblyName, out string? typeName)
        {
            assemblyName = null;
            typeName = tags.TryGetValue(serializedType, out var tag) ? tag : throw new JsonSerializationException($"{serializedType} has no type tag.");
        }
    }
}
