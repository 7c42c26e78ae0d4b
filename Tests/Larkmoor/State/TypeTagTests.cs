using System.Reflection;
using Newtonsoft.Json;

namespace Larkmoor.Tests;

public sealed class TypeTagTests() : GameTest(start: false)
{
    private static readonly string[] storing = ["GetSafeData", "GetData", "GetSafeDynamicModelData", "GetDynamicModelData"];

    /// <summary>A class without a tag shows only when a player saves, and then costs the whole save.</summary>
    [Fact]
    public void WhateverIsSavedHasATag()
    {
        var game = typeof(DataNode).Assembly;
        var models = game.GetTypes().Where(t => t.IsSubclassOf(typeof(DataNode)) && !t.IsAbstract).ToList();
        var stored = GenericCalls(game).Where(m => storing.Contains(m.Name)).Select(m => m.GetGenericArguments()[0])
            .Where(t => t != typeof(string) && t != typeof(object) && !t.IsGenericParameter)
            .SelectMany(t => t.IsAbstract ? game.GetTypes().Where(t.IsAssignableFrom).Where(kind => !kind.IsAbstract) : [t]).ToList();
        Assert.Contains(typeof(PlayerInfoModel), models);
        Assert.Contains(typeof(List<Timer>), stored);

        var binder = Serialization.GetSettings.SerializationBinder!;
        Assert.All(models.Concat(stored).Distinct(), type => binder.BindToName(type, out _, out _));
    }

    /// <summary>Such a member would begin anew with each start, without a word.</summary>
    [Fact]
    public void WhateverASavedClassShowsIsSavedOrMarkedAsNotSaved()
    {
        var chosen = typeof(DataNode).Assembly.GetTypes().Where(static type => type.GetCustomAttribute<JsonObjectAttribute>() is { MemberSerialization: MemberSerialization.OptIn });
        var forgotten = from type in chosen
            from field in type.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.DeclaredOnly)
            where !field.IsDefined(typeof(JsonPropertyAttribute)) && !field.IsDefined(typeof(JsonIgnoreAttribute))
            select $"{type.Name}.{field.Name}";
        Assert.True(!forgotten.Any(), string.Join(" ", forgotten));
    }

    /// <summary>All closed generic methods that an assembly calls: the rows of its table of method instances.</summary>
    private static IEnumerable<MethodBase> GenericCalls(Assembly assembly)
    {
        const int MethodInstances = 0x2B000000;
        for (var row = 1; ; row++)
        {
            MethodBase? method;
            try { method = assembly.ManifestModule.ResolveMethod(MethodInstances | row); }
            catch (ArgumentOutOfRangeException) { yield break; }
            catch (ArgumentException) { continue; }  // its argument is one of the method around it
            if (method is not null) yield return method;
        }
    }
}
