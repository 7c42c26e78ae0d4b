using System.Reflection;

namespace Engine;

/// <summary>Makes a field or property part of what templates can set and copies take along; public fields are without it.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class AuthoredAttribute : Attribute;

[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class NotAuthoredAttribute : Attribute;

public sealed class AuthoredMember
{
    private readonly MemberInfo member;
    private readonly NameCheckAttribute? nameCheck;

    internal AuthoredMember(MemberInfo member, Type type)
    {
        this.member = member;
        Type = type;
        nameCheck = member.GetCustomAttribute<NameCheckAttribute>();
    }

    public string Name => member.Name;
    public Type Type { get; }

    internal MemberInfo Member => member;

    /// <summary>What is wrong with a text that a template gives it, where it is to name something; in a list every word does.</summary>
    internal string? NameProblem(object owner, string text, ITemplateContent content)
    {
        if (nameCheck is null) return null;
        foreach (var name in Type == typeof(string) ? [text] : text.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            if (name != "" && nameCheck.Problem(owner, name, content) is { } problem) return problem;
        return null;
    }

    public object? Get(object owner) => member is FieldInfo f ? f.GetValue(owner) : ((PropertyInfo)member).GetValue(owner);

    public void Set(object owner, object? value)
    {
        if (member is FieldInfo f) f.SetValue(owner, value);
        else ((PropertyInfo)member).SetValue(owner, value, BindingFlags.DoNotWrapExceptions, null, null, null);
    }
}

/// <summary>The authored members of a type, those of its base classes first, each class in order of declaration.</summary>
[KeepStatics]
public sealed class TypeMembers
{
    private static readonly Dictionary<Type, TypeMembers> known = [];
    private readonly Dictionary<string, AuthoredMember> exact = [];
    private readonly Dictionary<string, AuthoredMember?> byLowName = [];  // null: two members differ in their first letter's case only
    private readonly Type type;
    private Action<Copier, object, object>? copy;

    public IReadOnlyList<AuthoredMember> All { get; private set; } = [];

    public static TypeMembers Of(Type type)
    {
        lock (known)
            return known.TryGetValue(type, out var members) ? members : known[type] = new TypeMembers(type);
    }

    private TypeMembers(Type type)
    {
        this.type = type;
        var chain = new Stack<Type>();
        for (var t = type; t is not null && t != typeof(object) && t != typeof(EngineObject); t = t.BaseType) chain.Push(t);
        var all = new List<AuthoredMember>();
        const BindingFlags Own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        foreach (var t in chain)
        {
            foreach (var member in t.GetFields(Own).Cast<MemberInfo>().Concat(t.GetProperties(Own)).OrderBy(m => m.MetadataToken))
            {
                var marked = member.IsDefined(typeof(AuthoredAttribute));
                if (member.IsDefined(typeof(NotAuthoredAttribute))) continue;
                var valueType = member switch
                {
                    FieldInfo f when (f.IsPublic || marked) && !f.IsInitOnly => f.FieldType,
                    PropertyInfo { CanRead: true, CanWrite: true } p when marked => p.PropertyType,
                    _ => null,
                };
                if (valueType is null || typeof(Delegate).IsAssignableFrom(valueType)) continue;
                all.RemoveAll(m => m.Name == member.Name);  // an override or a hiding member replaces the older one
                all.Add(new AuthoredMember(member, valueType));
            }
        }
        All = all;
        foreach (var member in all)
        {
            exact[member.Name] = member;
            byLowName[LowName(member.Name)] = byLowName.ContainsKey(LowName(member.Name)) ? null : member;
        }
    }

    /// <summary>Gives an object the authored values of another one of this type, links led into the copied tree.</summary>
    internal void Copy(Copier copier, object from, object to) => PrepareCopy()(copier, from, to);

    /// <summary>Writes and compiles the code for that, on any thread.</summary>
    internal Action<Copier, object, object> PrepareCopy() => copy ??= MemberCopy.OfMembers(type, All);

    /// <summary>The members' names as templates write them.</summary>
    internal IEnumerable<string> Names => All.Select(m => LowName(m.Name));

    private static string LowName(string name) => char.IsLower(name[0]) ? name : char.ToLowerInvariant(name[0]) + name[1..];

    /// <summary>
    /// Finds a member by name; the first letter's case is free unless two members differ only there. An action list also goes by the name of
    /// its event: "click" for Clicks.
    /// </summary>
    public AuthoredMember? Find(string name) => FindExactly(name) ?? ListOf(name + "s") ?? ListOf(name + "es");

    private AuthoredMember? FindExactly(string name) => exact.TryGetValue(name, out var member) ? member : byLowName.GetValueOrDefault(LowName(name));
    private AuthoredMember? ListOf(string name) => FindExactly(name) is { } list && list.Type == typeof(ActionList) ? list : null;

    internal string Unknown(string name) => $"{type.Name} has no '{name}'{Nearest.Hint(name, Names)}";
}
