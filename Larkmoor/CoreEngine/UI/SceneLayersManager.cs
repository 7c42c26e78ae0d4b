namespace Larkmoor;

/// <summary>The screen's layers and their cameras.</summary>
public sealed class SceneLayersManager : ICoreManager
{
    /// <summary>The layer that holds the world.</summary>
    public SceneLayer? SceneLayer => null;

    public bool Init() => true;
}
