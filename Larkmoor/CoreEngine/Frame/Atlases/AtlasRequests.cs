namespace Larkmoor.Frame;

/// <summary>Waits for an atlas.</summary>
public interface IAtlasLoadedCallback
{
    /// <param name="collection">None when there is no such atlas.</param>
    void OnAtlasLoaded(SpriteCollection? collection);
}

/// <summary>An atlas in memory.</summary>
/// <param name="Host">The platform loader that stands for it.</param>
internal sealed record LoadedCollection(SpriteCollection? Host, SpriteCollection Collection)
{
    internal AssetLoad<SpriteCollection>? BundleHandle { get; private set; }
    internal string Name => Collection.AssetName;
    internal string GUID => Collection.Guid;

    /// <summary>Takes over what keeps the atlas in memory; one handle is enough for that.</summary>
    internal void Hold(AtlasResourceBundleRequest? request)
    {
        if (BundleHandle is null) BundleHandle = request?.handle;
        else request?.handle.Release();
    }

    internal void Unload()
    {
        if (!Collection.Exists || !Collection.IsDynamic) return;
        if (BundleHandle is { Valid: true })
        {
            BundleHandle.Release();
            return;
        }
        Collection.UnloadAll();
        if (Host.Exists) Host.UnloadAll();
    }
}

/// <summary>An atlas that nothing shows any more.</summary>
internal sealed class ShouldBeReleasedItem(LoadedCollection data)
{
    internal LoadedCollection Data => data;
    internal int FramesElapsed;

    internal void Release() => data.Unload();
}

/// <summary>An atlas that is wanted, by its name or its GUID.</summary>
internal sealed class ShouldBeLoadedItem
{
    /// <summary>Stands in place of the frames once the atlas is on its way.</summary>
    private const int InFlight = int.MinValue;

    private readonly List<IAtlasLoadedCallback> onCompleteTargets = [];

    internal string Name { get; init; } = "";
    internal string GUID { get; private set; } = "";
    internal int FramesElapsed { get; private set; }
    internal bool HasTarget => onCompleteTargets.Count > 0;
    internal bool HasGUID => GUID.Length > 0;

    internal void AddTarget(IAtlasLoadedCallback? target)
    {
        if (target is not null && !onCompleteTargets.Contains(target)) onCompleteTargets.Add(target);
    }

    internal void RemoveTarget(IAtlasLoadedCallback target) => onCompleteTargets.Remove(target);

    /// <summary>Makes it wait anew, for the atlas with this GUID.</summary>
    internal void AddGUID(string guid) => (GUID, FramesElapsed) = (guid, 0);

    internal void Start() => FramesElapsed = InFlight;

    /// <summary>Counts a frame; true when it has waited long enough.</summary>
    internal bool Wait(int frames) => FramesElapsed != InFlight && FramesElapsed++ >= frames;

    internal void OnAtlasLoaded(SpriteCollection? collection)
    {
        foreach (var target in onCompleteTargets.ToArray())
        {
            try { target.OnAtlasLoaded(collection); }
            catch (Exception e) { Log.Error($"Error while calling atlas loaded callback:{e.Message}"); }
        }
        onCompleteTargets.Clear();
    }
}
