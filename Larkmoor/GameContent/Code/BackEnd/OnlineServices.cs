namespace Larkmoor;

/// <summary>
/// Stands in for the online services, so that the game runs whole on one computer. For developers each can fail or stay silent.
/// </summary>
public static class OnlineServices
{
    public enum Service { Login, Time, DeviceCheck, StoreVersions, Synchronisation, Gaming, Country, RemoteConfig }
    public enum Answer { Success, Failure, Silence }

    private static readonly Answer[] answers = new Answer[Enum.GetValues<Service>().Length];

    public static Answer Of(Service service) => answers[(int)service];
    public static void Set(Service service, Answer answer) => answers[(int)service] = answer;

    /// <summary>Asks a service and hears of its success or failure a frame later, or never.</summary>
    internal static void Ask(Service service, Action<bool> onAnswer)
    {
        MainThread.Post(() =>
        {
            if (Of(service) != Answer.Silence) onAnswer(Of(service) == Answer.Success);
        });
    }

    /// <summary>Answers the functions' local address inside the program.</summary>
    internal static void Serve() => WebRequest.Serve("functions.localhost", static call => call.Path switch
    {
        "/api/GetTime" => Of(Service.Time) switch
        {
            Answer.Success => new WebAnswer(Device.UtcNow.Ticks.ToString(System.Globalization.CultureInfo.InvariantCulture)),
            Answer.Failure => new WebAnswer("", 500),
            _ => null,
        },
        _ => new WebAnswer("", 404),
    });
}
