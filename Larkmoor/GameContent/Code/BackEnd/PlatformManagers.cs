namespace Larkmoor;

public sealed class AchievementsManager : ICoreManager
{
    public bool Init() => true;
}

public sealed class AdsManager : SceneComponent, ICoreManager
{
    public bool Init() => true;
    public void InitProviders() { }
}

public sealed class PushManager : SceneComponent, ICoreManager
{
    public bool Init() => true;
    public void BlockRemoteNotifications() { }
    public void UnBlockRemoteNotifications() { }
}
