namespace Larkmoor.Social;

/// <summary>The door to a social network. None is connected, so it never comes to life and knows of no friends.</summary>
public sealed class SocialManager : SceneComponent, ICoreManager
{
    public bool initialized;

    public bool Init() => true;
    public void CleanUp(bool all) { }
}
