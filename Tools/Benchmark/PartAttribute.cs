using System.Reflection;

namespace Benchmark;

/// <summary>Marks a method that measures a part by itself, in a program of its own, when its word stands on the command line.</summary>
[AttributeUsage(AttributeTargets.Method)]
internal sealed class PartAttribute(string word) : Attribute
{
    /// <summary>All parts, by their words.</summary>
    internal static SortedDictionary<string, Action> All { get; } = new((from type in Assembly.GetExecutingAssembly().GetTypes()
        from method in type.GetMethods(BindingFlags.Static | BindingFlags.NonPublic | BindingFlags.Public)
        let part = method.GetCustomAttribute<PartAttribute>()
        where part is not null
        select (part.Word, method.CreateDelegate<Action>())).ToDictionary(), StringComparer.Ordinal);

    private string Word => word;
}
