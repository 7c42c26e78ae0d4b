namespace Larkmoor;

public sealed class SocialManager : SceneComponent, ICoreManager
{
    public bool Init() => true;
    public void CleanUp(bool all) { }
}
