namespace Larkmoor;

/// <summary>The screen's layers and their cameras.</summary>
public sealed class SceneLayersManager : ICoreManager
{
    public bool Init() => true;
}
