/*
 * Describes in lines of text what can outlive a test round: timers, handlers on static fields,
 * loaded objects, clock settings and texture sizes. The lines carry counts and values, so
 * comparing two lists shows what has changed. The fields to watch are gathered once by reflection,
 * while their values are read anew on each enumeration.
 */
using System.Reflection;

namespace Larkmoor.Tests;

/// <summary>Whatever a round could forget to give back: equal lists before and after say that it did not.</summary>
[KeepStatics]
internal static class Leftovers
{
    /// <summary>
    /// An open generic type has no static field that could be read, so such types are left out.
    /// </summary>
    private static readonly FieldInfo[] staticEvents = [.. from assembly in (Assembly[])[typeof(GameEntry).Assembly, typeof(Host).Assembly]
        from type in assembly.GetTypes() where !type.ContainsGenericParameters && !type.Name.StartsWith('<')
        from field in type.GetFields(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly)
        where typeof(Delegate).IsAssignableFrom(field.FieldType) select field];

    /// <summary>
    /// Runs lazily: nothing is collected or counted until the result is enumerated, so a list has
    /// to be made of it before the round begins.
    /// </summary>
    internal static IEnumerable<string> Find()
    {
        GC.Collect();
        GC.WaitForPendingFinalizers();
        foreach (var timer in TimersController.Instance.RuntimeOnlyTimers) yield return $"timer {timer.Name}";
        foreach (var field in staticEvents)
            if (field.GetValue(null) is Delegate handlers) yield return $"{field.DeclaringType!.Name}.{field.Name}: {handlers.GetInvocationList().Length}";
        yield return $"{All<SceneObject>().Count} objects, {Clock.TargetRate} frames a second, time scale {Clock.Scale}";
        yield return $"{DynamicResourcesManager.Instance.LoadedTexturesSize} of sprites, {All<Texture>().Sum(static t => t.Bytes)} bytes of textures";
    }

    private static List<T> All<T>() where T : EngineObject
    {
        var all = new List<T>();
        EngineObject.Loaded(all);
        return all;
    }
}
