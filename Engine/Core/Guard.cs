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

    /// <summary>Raises an event; a handler that throws does not keep the others from hearing of it.</summary>
    internal static void Each(Action? handlers)
    {
        foreach (var handler in Delegate.EnumerateInvocationList(handlers)) Run(handler);
    }

    internal static void Each<T>(Action<T>? handlers, T argument)
    {
        foreach (var handler in Delegate.EnumerateInvocationList(handlers)) Run(handler, argument);
    }
}
