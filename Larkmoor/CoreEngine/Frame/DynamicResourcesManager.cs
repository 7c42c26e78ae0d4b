namespace Larkmoor;

/// <summary>Looks after sprite atlases that are loaded on demand.</summary>
public sealed class DynamicResourcesManager
{
    private static DynamicResourcesManager? instance;

    /// <summary>Frames that an unused atlas stays loaded.</summary>
    public static int ReleaseFrameCount { get; set; } = 300;
    public static DynamicResourcesManager Instance => instance ??= new DynamicResourcesManager();

    /// <summary>Bytes of the atlases that come and go.</summary>
    public long LoadedTexturesSize => 0;

    /// <summary>Bytes of all other atlases.</summary>
    public long LoadedNonDynamicTexturesSize { get; private set; }

    public SpriteCollection? LoadCollectionByName(string name) => Assets.Load<SpriteCollection>("Atlases/" + name);

    public void CleanUp(bool full) { }

    public void UpdateLoadedTexturesSizes()
    {
        using var collections = Pooled<SpriteCollection>.Take();
        EngineObject.Loaded(collections.List);
        LoadedNonDynamicTexturesSize = 0;
        foreach (var collection in collections.List) LoadedNonDynamicTexturesSize += collection.TextureBytes(measure: true);
    }
}
