namespace Larkmoor.UI;

/// <summary>Windows that make sense only while something lasts: an ask, a membership, a season. Whoever sees it end closes them.</summary>
public sealed class BoundWindows
{
    private readonly List<ViewController> windows = [];

    public bool AreOpen => windows.Exists(static window => window.Exists);

    public void Add(ViewController? window)
    {
        windows.RemoveAll(static old => !old.Exists);
        if (window is not null) windows.Add(window);
    }

    public void Close()
    {
        ViewController[] open = [.. windows.Where(static window => window.Exists)];
        windows.Clear();
        foreach (var window in open) window.Close();
    }
}
