/*
 * Finds out by reflection which hook methods a component type overrides, and uses that to run
 * components through their lives. A component gets its HookSet when it is made; Life tests it
 * before each hook and calls through SceneComponent.Call, which logs exceptions. Creating a
 * component enters it in the per-step lists, enabling it queues it for RunStarts, and the lists
 * then call it while it is running and started. The flags Created, Running, Started and Ending on
 * the component carry the state between these steps. Separately, BroadcastTargets finds and
 * invokes methods by name.
 */
using System.Collections.Concurrent;
using System.Reflection;

namespace Engine;

/// <summary>
/// The value of a hook is both its bit in HookSet's mask and its index in the table of method
/// names, so the two lists must keep the same order. Frame is 6, which is "EachFrame" in the table
/// and bit 64 in the mask.
/// </summary>
internal enum Hook { Created, Enabled, Started, Disabled, Destroyed, FixedStep, Frame, FrameLate, Animation, AfterRender, ProcessPicture, Seen }

/// <summary>Marks a type whose static fields hold only facts that never change during a run, such as what reflection found.</summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Struct)]
public sealed class KeepStaticsAttribute : Attribute;

/// <summary>Which hooks a component type overrides: the others cost nothing.</summary>
[KeepStatics]
internal sealed class HookSet
{
    private static readonly ConcurrentDictionary<Type, HookSet> known = [];
    /// <summary>
    /// Matched as text against the virtual methods of SceneComponent: a hook renamed there but not
    /// here would no longer be found, and so not be called.
    /// </summary>
    private static readonly string[] methods =
    [
        "WhenCreated", "WhenEnabled", "WhenStarted", "WhenDisabled", "WhenDestroyed", "EachFixedStep", "EachFrame", "EachFrameLate",
        "EachAnimationStep", "AfterRender", "ProcessPicture", "SeenByCameras",
    ];

    private int mask;

    internal bool Has(Hook hook) => (mask & 1 << (int)hook) != 0;

    internal static HookSet Of(Type type)
    {
        if (known.TryGetValue(type, out var set)) return set;
        set = new HookSet();
        for (var i = 0; i < methods.Length; i++)
        {
            // Climbs from the type to just below SceneComponent, so an override inherited from a
            // class in between counts too. The type has to derive from SceneComponent for the
            // climb to end.
            for (var t = type; t != typeof(SceneComponent); t = t.BaseType!)
            {
                // The base definition is checked because a game class may have a method of its own
                // with the same name, such as an overload with other parameters, which is no hook.
                if (t.GetMethods(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly)
                    .Any(m => m.Name == methods[i] && m.GetBaseDefinition().DeclaringType == typeof(SceneComponent)))
                {
                    set.mask |= 1 << i;
                    break;
                }
            }
        }
        return known[type] = set;
    }
}

/// <summary>Runs the hooks of components in the order that the rest of the engine relies on.</summary>
internal static class Life
{
    private static readonly List<SceneComponent> toStart = [];
    private static readonly HookList fixedStep = new(Hook.FixedStep), frame = new(Hook.Frame), frameLate = new(Hook.FrameLate), animation = new(Hook.Animation);

    internal static void Awaken(SceneComponent component)
    {
        Create(component);
        if (component.Enabled) Enable(component);
    }

    /// <summary>Creates and enables the components of a tree that becomes active, parents first. Everything is created before anything is enabled.</summary>
    internal static void Awaken(List<SceneComponent> tree)
    {
        for (var i = 0; i < tree.Count; i++) Create(tree[i]);
        for (var i = 0; i < tree.Count; i++)
            if (tree[i].Enabled) Enable(tree[i]);
    }

    private static void Create(SceneComponent c)
    {
        // Objects that are not active in the scene are left uncreated; the call is made again when
        // their tree becomes active.
        if (c.Created || c.Ending || c.Gone || !c.SceneObject.ActiveInScene) return;
        // Set before the hook, so that a nested call from inside it returns at once. The lists are
        // joined before the hook as well, which keeps a component ahead of those that its
        // WhenCreated adds.
        c.Created = true;
        fixedStep.Take(c);
        frame.Take(c);
        frameLate.Take(c);
        animation.Take(c);
        if (c.Hooks.Has(Hook.Created)) c.Call(Hook.Created);
    }

    internal static void Enable(SceneComponent c)
    {
        if (c.Running || c.Ending || c.Gone || !c.SceneObject.ActiveInScene || !c.Enabled) return;
        if (!c.Created) Create(c);
        // Asked again because WhenCreated may have switched the component off, destroyed it, or
        // enabled it already.
        if (c.Running || c.Gone || !c.SceneObject.ActiveInScene || !c.Enabled) return;
        c.Switch(true);
        // A component switched off and on before its start is queued twice; RunStarts skips the
        // second entry because Started is set by then.
        if (!c.Started) toStart.Add(c);
        if (c.Hooks.Has(Hook.Enabled)) c.Call(Hook.Enabled);
    }

    internal static void Disable(SceneComponent c)
    {
        if (!c.Running || c.Gone) return;
        // The flag changes before the hook, so a nested Disable does nothing. The component stays
        // in the per-step lists, which pass over it until it runs again.
        c.Switch(false);
        if (c.Hooks.Has(Hook.Disabled)) c.Call(Hook.Disabled);
    }

    /// <summary>What happens to the components of a deactivated tree.</summary>
    internal static void Silence(List<SceneComponent> tree)
    {
        for (var i = 0; i < tree.Count; i++)
        {
            if (tree[i].SceneObject.ActiveInScene) continue;  // a hook switched it on again
            // Stands outside Disable because that returns early for a component already disabled,
            // whose routines must stop as well.
            if (tree[i].RoutineCount > 0) Routines.StopAll(tree[i]);
            Disable(tree[i]);
        }
    }

    /// <summary>The last hooks, while everything of the tree still exists.</summary>
    internal static void Finish(List<SceneComponent> tree)
    {
        // The whole tree is disabled and marked as ending before the first WhenDestroyed, so those
        // hooks can't enable any of it again.
        for (var i = 0; i < tree.Count; i++)
        {
            Disable(tree[i]);
            tree[i].Ending = true;
        }
        for (var i = 0; i < tree.Count; i++)
        {
            var c = tree[i];
            if (!c.Created || c.Gone) continue;
            // Cleared before the hook, so that a component finished alone and then again with its
            // tree hears WhenDestroyed once. One that was never created doesn't hear it at all.
            c.Created = false;
            if (c.Hooks.Has(Hook.Destroyed)) c.Call(Hook.Destroyed);
            Routines.Forget(c);
        }
    }

    /// <summary>First-frame hooks, those of objects born meanwhile included.</summary>
    internal static void RunStarts()
    {
        // Count is read anew on each turn, so components enabled by a start hook are started in
        // this same pass.
        for (var i = 0; i < toStart.Count; i++)
        {
            var c = toStart[i];
            // One that is disabled by now drops out of the queue; Enable queues it again, since
            // Started is still false.
            if (c.Started || !c.ActiveAndEnabled) continue;
            c.Started = true;
            if (c.Hooks.Has(Hook.Started)) c.Call(Hook.Started);
        }
        toStart.Clear();
    }

    internal static void FixedStep() => fixedStep.Run();
    internal static void EachFrame() => frame.Run();
    internal static void EachFrameLate() => frameLate.Run();
    internal static void Animate() => animation.Run();

    /// <summary>The components that have one per-frame hook, in order of creation.</summary>
    private sealed class HookList(Hook hook)
    {
        private readonly List<SceneComponent> members = [];
        private bool anyGone;

        internal void Take(SceneComponent c)
        {
            if (c.Hooks.Has(hook)) members.Add(c);
        }

        internal void Run()
        {
            // Components that a hook creates during the pass are added behind this count and wait
            // for the next one. Removal comes after the loop, so the indices stay valid.
            var count = members.Count;
            for (var i = 0; i < count; i++)
            {
                var c = members[i];
                if (c.Running && c.Started) c.Call(hook);
                else anyGone |= c.Gone;
            }
            if (!anyGone) return;
            members.RemoveAll(static c => c.Gone);
            anyGone = false;
        }
    }
}

/// <summary>Methods without parameters that <see cref="SceneObject.Broadcast"/> and clips may call, by component type and name.</summary>
[KeepStatics]
internal static class BroadcastTargets
{
    /// <summary>
    /// Failed searches are kept as null, so a name that a type lacks is looked up only once.
    /// </summary>
    private static readonly Dictionary<(Type, string), MethodInfo?> known = [];

    internal static MethodInfo? Find(Type type, string name)
    {
        if (known.TryGetValue((type, name), out var method)) return method;
        // The most derived type comes first. Going type by type also finds private methods of base
        // classes, which a single lookup on the derived type would not return.
        for (var t = type; t is not null && method is null; t = t.BaseType)
            method = t.GetMethod(name, BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly, []);
        return known[(type, name)] = method;
    }

    internal static void Call(SceneComponent component, string name)
    {
        if (Find(component.GetType(), name) is not { } method) return;
        // Reflection wraps what the method throws; the inner exception is logged, and a broadcast
        // goes on to the next component.
        try { method.Invoke(component, null); }
        catch (TargetInvocationException e) { Log.Exception(e.InnerException ?? e); }
    }
}
