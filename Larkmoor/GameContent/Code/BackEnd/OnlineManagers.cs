namespace Larkmoor.BackEnd;

/// <summary>The managers that reach the platform and other players.</summary>
public static class OnlineManagers
{
    extension(InstancesManager)
    {
        public static AchievementsManager AchievementsManager => InstancesManager.Container.Made<AchievementsManager>();

        // None when their template is missing.
        public static AdsManager? AdsManager => InstancesManager.Container.Loaded<AdsManager>();
        public static PushManager? PushManager => InstancesManager.Container.Loaded<PushManager>();
    }
}
