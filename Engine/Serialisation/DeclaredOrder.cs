using System.Reflection;
using Newtonsoft.Json.Serialization;

namespace Engine;

/// <summary>Orders members as they are declared, those of base classes first; reflection promises no order of its own.</summary>
[KeepStatics]
internal sealed class DeclaredOrder : DefaultContractResolver
{
    internal static readonly DeclaredOrder Shared = new();

    protected override List<MemberInfo> GetSerializableMembers(Type objectType) =>
        [.. base.GetSerializableMembers(objectType).OrderBy(m => Depth(m.DeclaringType)).ThenBy(Position)];

    /// <summary>The library would compile code for each member, which takes far longer than the few thousand readings of a start.</summary>
    protected override IValueProvider CreateMemberValueProvider(MemberInfo member) => new ReflectionValueProvider(member);

    private static int Depth(Type? type)
    {
        var depth = 0;
        for (; type is not null; type = type.BaseType) depth++;
        return depth;
    }

    /// <summary>Properties and fields are numbered apart; the hidden field of an automatic property tells its place among the others.</summary>
    private static int Position(MemberInfo member) =>
        (member.DeclaringType!.GetField($"<{member.Name}>k__BackingField", BindingFlags.Instance | BindingFlags.NonPublic) ?? member).MetadataToken;
}
