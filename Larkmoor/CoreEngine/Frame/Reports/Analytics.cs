namespace Larkmoor.Frame;

/// <summary>Named events for the analytics service. No service is connected: the latest ones are kept for whoever wants to read them.</summary>
public static class Analytics
{
    private const int Kept = 500;
    private static readonly Queue<Event> events = [];
    private static readonly Dictionary<string, string> userProperties = [];

    public sealed record Event(string Name, IReadOnlyList<(string Name, object Value)> Parameters);

    public static IReadOnlyCollection<Event> Events => events;
    public static IReadOnlyDictionary<string, string> UserProperties => userProperties;

    /// <summary>The key under which the game's events are counted; empty until the service is started.</summary>
    public static string ApplicationKey { get; private set; } = "";

    public static void Start(string applicationKey) => ApplicationKey = applicationKey;

    public static void SendEvent(string name, params IReadOnlyList<(string Name, object Value)> parameters)
    {
        if (events.Count == Kept) events.Dequeue();
        events.Enqueue(new Event(name, parameters));
    }

    /// <summary>Currency that came in, bought or earned.</summary>
    /// <param name="source">Where it came from; the game has its own list of that.</param>
    public static void CurrencyAccrual(string currency, int amount, Enum source, bool bought) =>
        SendEvent("CurrencyAccrual", ("Currency", currency), ("Amount", amount), ("Source", source.ToString()), ("Type", bought ? "Bought" : "Earned"));

    /// <summary>What players have when they reach a level.</summary>
    public static void LevelReached(IReadOnlyList<(string Name, object Value)> balances) => SendEvent("LevelReached", balances);

    public static void SetUserProperty(string name, string value) => userProperties[name] = value;
}
