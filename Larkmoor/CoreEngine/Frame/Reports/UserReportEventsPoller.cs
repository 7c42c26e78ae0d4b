namespace Larkmoor.Frame;

/// <summary>Tells the service that collects players' problem reports that the game has started. Its own client would be driven from here.</summary>
public sealed class UserReportEventsPoller : MonoBehaviourEx
{
    private static UserReportEventsPoller? instance;

    public static UserReportEventsPoller? Instance => instance;

    /// <summary>Where reports go: to the game's own services unless a settings file names others.</summary>
    public static string Address
    {
        get
        {
            var host = ServiceSettings.Current.UserReportsAddress is { Length: > 0 } own ? own : ServiceClient.Addresses.ServicesAddress;
            return host + "/api/userreporting/projects/larkmoor";
        }
    }

    protected override void WhenCreated()
    {
        base.WhenCreated();
        SceneObject.SurviveSceneLoads();
        instance = this;
    }

    protected override void WhenStarted() => WebRequest.PostJson(Address + "/ping", "\"Ping\"");  // nobody waits for the answer

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        instance = null;
    }
}
