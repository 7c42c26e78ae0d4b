namespace Engine;

/// <summary>Calls into code that may throw: what it throws is logged, and the frame goes on.</summary>
internal static class Guard
{
    internal static void Run(Action? action)
    {
        if (action is null) return;
        try { action(); }
        catch (Exception e) { Log.Exception(e); }
    }

    internal static void Run<T>(Action<T>? action, T argument)
    {
        if (action is null) return;
        try { action(argument); }
        catch (Exception e) { Log.Exception(e); }
    }
}
