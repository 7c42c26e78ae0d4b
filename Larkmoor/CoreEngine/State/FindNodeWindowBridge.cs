namespace Larkmoor.State;

/// <summary>Lets developer tools ask whichever window offers it to have a node's path picked.</summary>
public static class FindNodeWindowBridge
{
    private static Action<List<string>, Action<string>>? ShowFindNodeWindow;
    private static int connections;

    /// <summary>The first connection answers; later ones are only counted.</summary>
    public static void Connect(Action<List<string>, Action<string>> connection)
    {
        if (connections++ == 0) ShowFindNodeWindow = connection;
    }

    public static void Disconnect()
    {
        connections = Math.Max(connections - 1, 0);
        if (connections == 0) ShowFindNodeWindow = null;
    }

    public static void Show(IEnumerable<string> allNodes, Action<string> onSelect) => ShowFindNodeWindow?.Invoke([.. allNodes], onSelect);
}
