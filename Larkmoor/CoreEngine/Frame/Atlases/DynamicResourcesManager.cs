using System.Text;

namespace Larkmoor.Frame;

/// <summary>
/// Keeps the dynamic atlases in memory only while something shows them. Sprites report themselves what they show. An atlas goes a few frames after
/// its last user, one a frame, so that a window opened again finds it and no frame stalls.
/// </summary>
public sealed class DynamicResourcesManager : ISpriteUsage
{
    /// <summary>Frames that a request in the background waits.</summary>
    private const int AsyncLoadFrameCount = 2;

    /// <summary>After so many delayed unloads, whatever else is unused goes, too.</summary>
    private const int UnloadsToSweep = 5;

    private static DynamicResourcesManager? instance;

    private readonly List<LoadedCollection> loadedSpriteCollections = [];
    private readonly Dictionary<string, long> loadedNonDynamicSpriteCollections = [];
    private readonly List<ShouldBeReleasedItem> shouldBeReleasedSpriteCollections = [];
    private readonly List<ShouldBeLoadedItem> shouldBeLoadedSpriteCollections = [];
    private int unloadedResourcesCount;

    private DynamicResourcesManager()
    {
        InstancesManager.OnUpdate += Update;
        LevelsManager.OnLevelLoadedAndFadeWasHidden += UpdateLoadedTexturesSizes;
    }

    /// <summary>Frames that an unused atlas stays; with 0 it goes at once, which is for those who destroy much at a time.</summary>
    public static int ReleaseFrameCount { get; set; } = 300;
    public static DynamicResourcesManager Instance => instance ??= new DynamicResourcesManager();

    /// <summary>Bytes of the atlases that come and go.</summary>
    public long LoadedTexturesSize => loadedSpriteCollections.Sum(static l => l.Collection.TextureBytes(measure: false));

    /// <summary>Bytes of all other atlases.</summary>
    public long LoadedNonDynamicTexturesSize => loadedNonDynamicSpriteCollections.Values.Sum();

    /// <summary>The atlas at once; none for an unknown name.</summary>
    public SpriteCollection? LoadCollectionByName(string name)
    {
        if (name.Length == 0) return null;
        if (FindLoaded(l => l.Name == name) is { } known) return known;
        var collection = AtlasSystem.LoadResourceByName(name, out var request);
        if (!collection.Exists) return null;
        if (!collection.IsPlatformLoader) return Take(null, collection, request);
        var real = collection.Real();
        request?.handle.Release();
        return real;
    }

    /// <param name="host">The platform loader that asks.</param>
    public SpriteCollection? LoadCollectionByGUID(SpriteCollection? host, string guid)
    {
        if (guid.Length == 0) return null;
        if (FindLoaded(l => l.GUID == guid) is { } known) return known;
        return AtlasSystem.LoadResourceByGUID(guid, out var request) is { } collection ? Take(host, collection, request) : null;
    }

    /// <param name="loadInBackground">Takes its turn after others, and joins those who wait for the same atlas.</param>
    public void LoadCollectionByNameAsync(string name, IAtlasLoadedCallback? target, bool loadInBackground)
    {
        if (name.Length == 0) return;
        if (FindLoaded(l => l.Name == name) is { } known)
        {
            target?.OnAtlasLoaded(known);
            return;
        }
        Request(null, loadInBackground ? shouldBeLoadedSpriteCollections.Find(r => r.Name == name) : null, new ShouldBeLoadedItem { Name = name }, target, loadInBackground);
    }

    public void LoadCollectionByGUIDAsync(SpriteCollection? host, string guid, IAtlasLoadedCallback? target, bool loadInBackground)
    {
        if (guid.Length == 0) return;
        var fresh = new ShouldBeLoadedItem();
        fresh.AddGUID(guid);
        Request(host, loadInBackground ? shouldBeLoadedSpriteCollections.Find(r => r.GUID == guid) : null, fresh, target, loadInBackground);
    }

    public void UnsubscribeName(string name, IAtlasLoadedCallback target) => shouldBeLoadedSpriteCollections.Find(r => r.Name == name)?.RemoveTarget(target);
    public void UnsubscribeGUID(string guid, IAtlasLoadedCallback target) => shouldBeLoadedSpriteCollections.Find(r => r.GUID == guid)?.RemoveTarget(target);

    /// <summary>One more sprite shows the atlas. Returns how many do.</summary>
    public int AddRef(SpriteCollection collection)
    {
        if (collection.IsDynamic) Add(null, collection);
        return collection.AddReference();
    }

    /// <summary>A sprite shows the atlas no longer.</summary>
    public void Release(SpriteCollection collection)
    {
        DropDestroyed();
        if (IsCollectionWaitingForRelease(collection) || collection.ReleaseReference(unloadNow: false) != 0) return;
        var data = GetLoaded(collection) ?? new LoadedCollection(null, collection);
        loadedSpriteCollections.Remove(data);
        var item = new ShouldBeReleasedItem(data);
        if (ReleaseFrameCount == 0 || LevelsManager.IsLevelLoading) item.Release();
        else shouldBeReleasedSpriteCollections.Add(item);
    }

    void ISpriteUsage.Started(SpriteCollection collection, SceneComponent user) => AddRef(collection);
    void ISpriteUsage.Stopped(SpriteCollection collection, SceneComponent user) => Release(collection);

    public bool IsLoaded(SpriteCollection collection) => GetLoaded(collection) is not null;
    public bool IsCollectionWaitingForRelease(SpriteCollection collection) => shouldBeReleasedSpriteCollections.Exists(r => r.Data.Collection == collection);

    /// <summary>Drops what is not needed now.</summary>
    /// <param name="full">Also atlases that were loaded but never shown: their level ends.</param>
    public void CleanUp(bool full)
    {
        DropDestroyed();
        if (full)
        {
            for (var i = loadedSpriteCollections.Count - 1; i >= 0; i--)
            {
                if (loadedSpriteCollections[i].Collection.References > 0) continue;
                loadedSpriteCollections[i].Unload();
                loadedSpriteCollections.RemoveAt(i);
            }
            loadedNonDynamicSpriteCollections.Clear();
        }
        foreach (var item in shouldBeReleasedSpriteCollections) item.Release();
        shouldBeReleasedSpriteCollections.Clear();
        shouldBeLoadedSpriteCollections.Clear();
        if (!full) UpdateLoadedTexturesSizes();
    }

    /// <summary>Looks for atlases that are always there and were not known yet.</summary>
    public void UpdateLoadedTexturesSizes()
    {
        using var collections = Pooled<SpriteCollection>.Take();
        EngineObject.Loaded(collections.List);
        foreach (var collection in collections.List)
            if (!collection.IsDynamic && !collection.IsPlatformLoader && !loadedNonDynamicSpriteCollections.ContainsKey(collection.CollectionName))
                loadedNonDynamicSpriteCollections[collection.CollectionName] = collection.TextureBytes(measure: true);
    }

    public void UnloadResources()
    {
        unloadedResourcesCount = 0;
        InstancesManager.UnloadResources();
    }

    /// <summary>A report of what is in memory.</summary>
    public string Log()
    {
        var text = new StringBuilder("Loaded:\n");
        foreach (var l in loadedSpriteCollections)
            text.Append($"{l.Collection.CollectionName}, size: {l.Collection.TextureBytes(measure: false) / 1024} KB, ref: {l.Collection.References}\n");
        text.Append("\nShould be Loaded:\n");
        foreach (var request in shouldBeLoadedSpriteCollections) text.Append($"{request.Name}, GUID: {request.GUID}\n");
        text.Append("\nShould be Released:\n");
        foreach (var item in shouldBeReleasedSpriteCollections) text.Append($"{item.Data.Collection.CollectionName}\n");
        text.Append($"\nSize: {LoadedTexturesSize / 1024} KB\n\nLoaded Non dynamics:\n");
        foreach (var (name, bytes) in loadedNonDynamicSpriteCollections) text.Append($"{name}, size: {bytes / 1024} KB\n");
        return text.Append($"\nSize: {LoadedNonDynamicTexturesSize / 1024} KB").ToString();
    }

    private void Update()
    {
        ReleaseNext();
        LoadNext();
    }

    /// <summary>Gives back the next unused atlas: one a frame at most, for which those behind it wait longer.</summary>
    private void ReleaseNext()
    {
        var waiting = shouldBeReleasedSpriteCollections;
        for (var i = 0; i < waiting.Count; i++)
        {
            if (waiting[i].FramesElapsed++ < ReleaseFrameCount) continue;
            var due = waiting[i];
            waiting.RemoveAt(i);
            due.Release();
            for (; i < waiting.Count; i++) waiting[i].FramesElapsed = Math.Max(waiting[i].FramesElapsed - ReleaseFrameCount / 2, 0);
            if (++unloadedResourcesCount >= UnloadsToSweep) UnloadResources();
            return;
        }
    }

    private void LoadNext()
    {
        var waiting = shouldBeLoadedSpriteCollections;
        for (var i = 0; i < waiting.Count; i++)
        {
            if (!waiting[i].Wait(AsyncLoadFrameCount)) continue;
            var due = waiting[i];
            waiting.RemoveAt(i--);
            if (!due.HasTarget) continue;  // nobody wants it any more
            Start(null, due);
            return;
        }
    }

    private void Request(SpriteCollection? host, ShouldBeLoadedItem? waiting, ShouldBeLoadedItem fresh, IAtlasLoadedCallback? target, bool inBackground)
    {
        var request = waiting ?? fresh;
        request.AddTarget(target);
        if (!inBackground) Start(host, request);
        else if (waiting is null) shouldBeLoadedSpriteCollections.Add(request);
    }

    private void Start(SpriteCollection? host, ShouldBeLoadedItem request)
    {
        request.Start();
        shouldBeLoadedSpriteCollections.Add(request);
        if (request.HasGUID) AtlasSystem.LoadResourceByGUIDAsync(request.GUID, (collection, bundle) => Complete(host, request, collection, bundle));
        else AtlasSystem.LoadResourceByNameAsync(request.Name, (collection, bundle) => Complete(host, request, collection, bundle));
    }

    private void Complete(SpriteCollection? host, ShouldBeLoadedItem request, SpriteCollection? collection, AtlasResourceBundleRequest? bundle)
    {
        if (collection is { IsPlatformLoader: true } loader)
        {
            var guid = loader.RealGuid(AtlasSystem.CurrentPlatform);
            bundle?.handle.Release();
            collection = FindLoaded(l => l.GUID == guid);
            if (collection is null)
            {
                request.AddGUID(guid);  // the real atlas takes its turn like any other
                if (!shouldBeLoadedSpriteCollections.Contains(request)) shouldBeLoadedSpriteCollections.Add(request);
                return;
            }
        }
        else if (collection.Exists) Take(host, collection, bundle);
        shouldBeLoadedSpriteCollections.Remove(request);
        var unwanted = !request.HasTarget;
        request.OnAtlasLoaded(collection);
        if (unwanted && collection is { References: 0 }) Release(collection);
    }

    private SpriteCollection Take(SpriteCollection? host, SpriteCollection collection, AtlasResourceBundleRequest? request)
    {
        Add(host, collection)?.Hold(request);
        return collection;
    }

    /// <summary>Enters an atlas in the books, or takes it back from those that are about to go.</summary>
    private LoadedCollection? Add(SpriteCollection? host, SpriteCollection collection)
    {
        DropDestroyed();
        if (!collection.IsDynamic)
        {
            loadedNonDynamicSpriteCollections.TryAdd(collection.CollectionName, collection.TextureBytes(measure: false));
            return null;
        }
        if (CancelReleaseWaiting(collection) is { } back) return back;
        if (GetLoaded(collection) is { } known) return known;
        var loaded = new LoadedCollection(host, collection);
        loadedSpriteCollections.Add(loaded);
        return loaded;
    }

    private LoadedCollection? CancelReleaseWaiting(SpriteCollection collection)
    {
        if (shouldBeReleasedSpriteCollections.Find(r => r.Data.Collection == collection) is not { } item) return null;
        shouldBeReleasedSpriteCollections.Remove(item);
        loadedSpriteCollections.Add(item.Data);
        return item.Data;
    }

    private LoadedCollection? GetLoaded(SpriteCollection collection) => loadedSpriteCollections.Find(l => l.Collection == collection);

    /// <summary>An atlas in memory, also one that is about to go.</summary>
    private SpriteCollection? FindLoaded(Predicate<LoadedCollection> wanted)
    {
        DropDestroyed();
        if (loadedSpriteCollections.Find(wanted) is { } loaded) return loaded.Collection;
        return shouldBeReleasedSpriteCollections.Find(r => wanted(r.Data)) is { } item ? CancelReleaseWaiting(item.Data.Collection)!.Collection : null;
    }

    private void DropDestroyed()
    {
        loadedSpriteCollections.RemoveAll(static l => !l.Collection.Exists);
        shouldBeReleasedSpriteCollections.RemoveAll(static r => !r.Data.Collection.Exists);
    }
}
