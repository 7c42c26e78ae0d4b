namespace Larkmoor.UI;

/// <summary>A handle on a window that also finds the one which took its place after a change of the screen's orientation.</summary>
public sealed class ViewControllerReference<T> where T : ViewController
{
    private T? viewReference;
    private string uniqueID = "";

    public ViewControllerReference(T? view)
    {
        viewReference = view;
        if (view is not null) uniqueID = view.UniqueID;
    }

    public T? View
    {
        get
        {
            if (viewReference.Exists || uniqueID.Length == 0) return viewReference;
            return viewReference = InstancesManager.WindowsManager.GetWindow(uniqueID) as T;
        }
    }

    public void Dispose() => (viewReference, uniqueID) = (null, "");
}
