using System.Diagnostics.CodeAnalysis;

namespace Engine;

/// <summary>
/// Whatever can stop existing while code still holds a reference to it: scene objects, components, assets.
/// Ask <c>Exists</c>, never for null.
/// </summary>
public abstract class EngineObject
{
    private static int lastId;
    private static readonly List<WeakReference<EngineObject>> assets = [];
    private static int assetsAtLastCleaning = 256;

    public int InstanceId { get; } = ++lastId;

    internal bool Gone { get; private protected set; }

    protected EngineObject()
    {
        if (this is SceneObject or SceneComponent) return;
        lock (assets)
        {
            if (assets.Count > assetsAtLastCleaning * 2)
            {
                assets.RemoveAll(a => !a.TryGetTarget(out var asset) || asset.Gone);
                assetsAtLastCleaning = Math.Max(256, assets.Count);
            }
            assets.Add(new WeakReference<EngineObject>(this));
        }
    }

    /// <summary>Ends the object at the end of this frame, or of the frame in which the delay has passed.</summary>
    public void DestroyLater(float seconds = 0) => Destruction.Schedule(this, seconds);

    /// <summary>Ends the object inside the call, hooks included.</summary>
    public void DestroyNow()
    {
        if (!Gone) End();
    }

    private protected virtual void End()
    {
        Gone = true;
        Released();
    }

    /// <summary>An asset gives back here what it holds outside managed memory.</summary>
    private protected virtual void Released() { }

    /// <summary>True for null and for a destroyed object; for untyped and interface-typed lists.</summary>
    public static bool IsGone([NotNullWhen(false)] object? anything) => anything is null or EngineObject { Gone: true };

    /// <summary>Collects every live object of a type, inactive ones included, for memory reports.</summary>
    public static void Loaded<T>(List<T> into) where T : class
    {
        into.Clear();
        Scenes.AllOf(into, inactive: true);
        lock (assets)
        {
            foreach (var reference in assets)
                if (reference.TryGetTarget(out var asset) && !asset.Gone && asset is T wanted) into.Add(wanted);
        }
    }
}

public static class EngineObjectExtensions
{
    extension([NotNullWhen(true)] EngineObject? item)
    {
        public bool Exists => item is { Gone: false };
    }
}

/// <summary>What is to end at the close of a frame.</summary>
internal static class Destruction
{
    private static readonly List<(EngineObject Item, float Due)> waiting = [];

    internal static void Schedule(EngineObject item, float seconds)
    {
        if (!item.Gone) waiting.Add((item, seconds > 0 ? Clock.Time + seconds : float.NegativeInfinity));
    }

    internal static void Run()
    {
        // Hooks may schedule more; what they add ends in the same sweep.
        for (var i = 0; i < waiting.Count; i++)
        {
            var (item, due) = waiting[i];
            if (due > Clock.Time) continue;
            waiting[i] = (item, float.PositiveInfinity);
            item.DestroyNow();
        }
        waiting.RemoveAll(static w => w.Item.Gone);
    }
}
