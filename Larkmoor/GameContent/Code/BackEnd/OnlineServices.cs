namespace Larkmoor;

/// <summary>
/// Stands in for those online services that the host has not got yet. For developers each can fail or stay silent.
/// </summary>
public static class OnlineServices
{
    public enum Service { Gaming, Video }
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
}
