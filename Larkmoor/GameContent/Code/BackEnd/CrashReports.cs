namespace Larkmoor.BackEnd;

/// <summary>Reports of what the game threw. No service is connected: the latest ones are kept for whoever wants to read them.</summary>
public static class CrashReports
{
    private const int Kept = 50;
    private static readonly List<Report> reports = [];
    private static Action<Dictionary<string, string>>? beforeSending;

    public sealed record Report(string Message, string Stack, IReadOnlyDictionary<string, string> Attributes);

    public static IReadOnlyList<Report> Reports => reports;

    /// <param name="beforeSending">Adds attributes to a report.</param>
    internal static void Start(Action<Dictionary<string, string>> beforeSending)
    {
        CrashReports.beforeSending = beforeSending;
        Log.Written += Take;
    }

    private static void Take(string message, string stack, LogKind kind)
    {
        if (kind != LogKind.Exception) return;
        var attributes = new Dictionary<string, string>();
        beforeSending?.Invoke(attributes);
        if (reports.Count == Kept) reports.RemoveAt(0);
        reports.Add(new Report(message, stack, attributes));
    }
}
