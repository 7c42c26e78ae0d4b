namespace Larkmoor.Social;

/// <summary>The door to a social network. None is connected, so it never comes to life and knows of no friends.</summary>
public sealed class SocialManager : SceneComponent, ICoreManager
{
    public bool initialized;

    bool ICoreManager.EndsWithGame => true;

    public bool Init()
    {
        InstancesManager.OnCleanUp += CleanUp;
        return true;
    }

    public void CleanUp(bool all) { }

    protected override void WhenDestroyed() => InstancesManager.OnCleanUp -= CleanUp;

    private void CleanUp()
    {
        if (initialized) CleanUp(true);
    }
}

public static class SocialManagers
{
    extension(InstancesManager)
    {
        public static SocialManager SocialManager => InstancesManager.Container.Added<SocialManager>();
    }
}
