namespace Larkmoor;

/// <summary>Open handles of asynchronous requests; an answer counts only while its handle is open.</summary>
public static class GlobalHandles
{
    private static readonly List<object> handles = [];

    public static object CreateHandle()
    {
        var handle = new object();
        handles.Add(handle);
        return handle;
    }

    public static bool IsHandleActive(object? handle) => handle is not null && handles.Contains(handle);
    public static void CloseHandle(object? handle)
    {
        if (handle is not null) handles.Remove(handle);
    }
}
