namespace Engine;

/// <summary>Calls into code that may throw: what it throws is logged, and the frame goes on.</summary>
public static class Guard
{
    public static void Run(Action? action)
    {
        if (action is null) return;
        try { action(); }
        catch (Exception e) { Log.Exception(e); }
    }

    public static void Run<T>(Action<T>? action, T argument)
    {
        if (action is null) return;
        try { action(argument); }
        catch (Exception e) { Log.Exception(e); }
    }

    /// <summary>Raises an event; a handler that throws does not keep the others from hearing of it.</summary>
    public static void Each(Action? handlers)
    {
        foreach (var handler in Delegate.EnumerateInvocationList(handlers)) Run(handler);
    }

    public static void Each<T>(Action<T>? handlers, T argument)
    {
        foreach (var handler in Delegate.EnumerateInvocationList(handlers)) Run(handler, argument);
    }

    public static void Each<T1, T2>(Action<T1, T2>? handlers, T1 first, T2 second)
    {
        foreach (var handler in Delegate.EnumerateInvocationList(handlers))
        {
            try { handler(first, second); }
            catch (Exception e) { Log.Exception(e); }
        }
    }
}
