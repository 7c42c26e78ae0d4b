namespace Larkmoor.Social;

/// <remarks>Stand-in: no social network is connected.</remarks>
public sealed class SocialManager : SceneComponent, ICoreManager
{
    public bool initialized;

    public bool Init() => true;
    public void CleanUp(bool all) { }
}
