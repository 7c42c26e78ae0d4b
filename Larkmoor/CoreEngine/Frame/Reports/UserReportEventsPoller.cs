namespace Larkmoor.Frame;

/// <summary>Tells the service that collects players' problem reports that the game has started. Its own client would be driven from here.</summary>
public sealed class UserReportEventsPoller : MonoBehaviourEx
{
    private const string Project = "larkmoor";
    private static UserReportEventsPoller? instance;

    public static UserReportEventsPoller? Instance => instance;

    protected override void WhenCreated()
    {
        base.WhenCreated();
        SceneObject.SurviveSceneLoads();
        instance = this;
    }

    protected override void WhenStarted()
    {
        // Nobody waits for the answer.
        if (ServiceSettings.Current.UserReportsAddress is { Length: > 0 } host)
            WebRequest.PostJson($"{host}/api/userreporting/projects/{Project}/ping", "\"Ping\"");
    }

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        instance = null;
    }
}
