namespace Larkmoor;

/// <summary>Names a window's template and hands the window its data.</summary>
public interface IWindowStarter
{
    string GetGroup();
    string GetName();
    void SetupModels(ViewController view);
}

/// <summary>Base of every window, on the window's root object.</summary>
public abstract class ViewController : MonoBehaviourEx
{
    public event Action<ViewController>? OnWindowClosed;

    public virtual void Init() { }
    public virtual void Show() { }
    public virtual void Close() => OnWindowClosed?.Invoke(this);
}

/// <summary>A window that can wait in the window queue.</summary>
public abstract class LMViewController : ViewController;

/// <summary>Creates and stacks windows.</summary>
public sealed class WindowsManager : ICoreManager
{
    private int initialCount;

    public List<ViewController> visibleViews = [];

    public bool Init() => true;
    public int CaptureInitialWindowsCount() => initialCount = visibleViews.Count;
    public bool IsNonInitialWindowsExist => visibleViews.Count > initialCount;
}
