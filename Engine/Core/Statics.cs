using System.Diagnostics;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>
/// Puts static fields back to their values right after type initialisation, so that one test's game leaves nothing to the next.
/// It runs the type initialisers again. Optimised code may have folded the values of readonly fields into itself, so an assembly
/// has to be without optimisation or, like the copies that tests run on, without such fields.
/// </summary>
internal static class Statics
{
    [KeepStatics]
    private static class Plans
    {
        internal static readonly Dictionary<Assembly, List<(List<FieldInfo> Plain, ConstructorInfo? Initialiser)>> Known = [];
    }

    internal static unsafe void Reset(IEnumerable<Assembly> assemblies)
    {
        foreach (var assembly in assemblies)
        {
            if (!Plans.Known.TryGetValue(assembly, out var plan)) Plans.Known[assembly] = plan = Make(assembly);
            foreach (var (plain, initialiser) in plan)
            {
                foreach (var field in plain) field.SetValue(null, null);
                // Invoke would do nothing, as the runtime runs an initialiser once; its code can be called all the same.
                if (initialiser is not null) ((delegate*<void>)initialiser.MethodHandle.GetFunctionPointer())();
            }
        }
    }

    private static List<(List<FieldInfo>, ConstructorInfo?)> Make(Assembly assembly)
    {
        var optimised = assembly.GetCustomAttribute<DebuggableAttribute>() is not { IsJITOptimizerDisabled: true };
        var plan = new List<(List<FieldInfo>, ConstructorInfo?)>();
        var seen = new HashSet<Type>();
        foreach (var type in assembly.GetTypes())
        {
            for (var t = type; t is not null && t.Assembly == assembly; t = t.BaseType)
                if (!t.ContainsGenericParameters && seen.Add(t)) Add(t);
        }
        return plan;

        void Add(Type type)
        {
            if (type.IsEnum || type.IsDefined(typeof(CompilerGeneratedAttribute)) || type.IsDefined(typeof(KeepStaticsAttribute))) return;
            var fields = type.GetFields(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly)
                .Where(f => !f.IsLiteral).ToList();
            if (optimised && fields.Any(f => f.IsInitOnly))
                throw new InvalidOperationException($"{assembly.GetName().Name} is built with optimisation; tests need a debug build.");
            if (fields.Count > 0) plan.Add((fields.Where(f => !f.IsInitOnly).ToList(), type.TypeInitializer));
        }
    }
}
