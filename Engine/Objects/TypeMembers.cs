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

    internal AuthoredMember(MemberInfo member, Type type)
    {
        this.member = member;
        Type = type;
        IsPlain = Copier.IsPlain(type);
    }

    public string Name => member.Name;
    public Type Type { get; }

    /// <summary>The value can be handed over as it is: it holds no reference that a copy must redirect.</summary>
    internal bool IsPlain { get; }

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
    private readonly Dictionary<string, AuthoredMember?> folded = new(StringComparer.OrdinalIgnoreCase);

    public IReadOnlyList<AuthoredMember> All { get; private set; } = [];

    public static TypeMembers Of(Type type)
    {
        lock (known)
            return known.TryGetValue(type, out var members) ? members : known[type] = new TypeMembers(type);
    }

    private TypeMembers(Type type)
    {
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
            folded[member.Name] = folded.ContainsKey(member.Name) ? null : member;
        }
    }

    /// <summary>Finds a member by name; the letters' case is free unless two members differ only there.</summary>
    public AuthoredMember? Find(string name) => exact.TryGetValue(name, out var member) ? member : folded.GetValueOrDefault(name);
}
