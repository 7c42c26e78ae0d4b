namespace Larkmoor.Frame;

/// <summary>
/// Open handles of asynchronous requests. An answer counts only while its handle is open, so closing the handle cancels the answer.
/// </summary>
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

    /// <summary>Does nothing for none, or a closed one.</summary>
    public static void CloseHandle(object? handle)
    {
        if (handle is not null) handles.Remove(handle);
    }
}
