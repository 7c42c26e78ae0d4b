using System.Reflection;
using System.Runtime;
using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>
/// Code is compiled when it first runs, which would hold up the start, and the frame in which a scene or window is first seen. So workers have it
/// compiled ahead. None of it runs there, no type initialiser either.
/// </summary>
public static class WarmUp
{
    private const BindingFlags Own = BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    private static bool starting;

    /// <summary>
    /// Has the runtime compile what the last start needed, and note what this one needs. Only a program with a window calls it: in any other nobody
    /// would notice a late frame.
    /// </summary>
    internal static void Begin()
    {
        starting = true;
        ProfileOptimization.SetProfileRoot(App.PersistentFolder);
        ProfileOptimization.StartProfile("start.profile");
    }

    /// <summary>The start is over. Now comes all other code, of the engine and of the game.</summary>
    public static void Finish(Assembly game)
    {
        if (!starting) return;
        starting = false;
        ProfileOptimization.StartProfile(null);  // writes the notes
        foreach (var assembly in (Assembly[])[typeof(WarmUp).Assembly, game])
            Worker.Run("Warm-up", () =>
            {
                foreach (var type in assembly.GetTypes())
                    if (!type.ContainsGenericParameters) Prepare(type);
            });
    }

    private static void Prepare(Type type)
    {
        foreach (var method in type.GetMethods(Own).Concat<MethodBase>(type.GetConstructors(Own)))
        {
            if (method.ContainsGenericParameters || method.GetMethodBody() is null) continue;
            _ = method.MethodHandle.GetFunctionPointer();  // a virtual method that has none yet is passed over
            RuntimeHelpers.PrepareMethod(method.MethodHandle);
        }
        if (type.IsAbstract || !type.IsSubclassOf(typeof(SceneComponent))) return;
        HookSet.Of(type);
        TypeMembers.Of(type).PrepareCopy();
    }
}
