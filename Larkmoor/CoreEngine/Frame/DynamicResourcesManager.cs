namespace Larkmoor;

/// <summary>Looks after sprite atlases that are loaded on demand.</summary>
public sealed class DynamicResourcesManager
{
    private static DynamicResourcesManager? instance;

    /// <summary>Frames that an unused atlas stays loaded.</summary>
    public static int ReleaseFrameCount { get; set; } = 300;
    public static DynamicResourcesManager Instance => instance ??= new DynamicResourcesManager();

    public void CleanUp(bool releaseAll) { }
    public void UpdateLoadedTexturesSizes() { }
}
