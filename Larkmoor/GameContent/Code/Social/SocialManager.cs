namespace Larkmoor;

public sealed class SocialManager : SceneComponent, ICoreManager
{
    public bool initialized;

    public bool Init() => true;
    public void CleanUp(bool all) { }
}
