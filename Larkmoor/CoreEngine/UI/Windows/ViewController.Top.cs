namespace Larkmoor.UI;

/// <content>Windows that keep themselves above all others.</content>
public partial class ViewController
{
    /// <summary>
    /// Moves the window up whenever another one lies over it. Windows that hold the top themselves are left there, or two would overtake each other
    /// for ever.
    /// </summary>
    protected bool HoldsTop
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            if (value) InstancesManager.OnUpdate += StayOnTop;
            else InstancesManager.OnUpdate -= StayOnTop;
        }
    }

    private void StayOnTop()
    {
        try
        {
            var views = InstancesManager.WindowsManager.VisibleViews;
            var above = 0;
            while (above < views.Count && views[above] != this && views[above].HoldsTop) above++;
            if (above < views.Count && views[above] != this) BringToTop();
        }
        catch (Exception e)
        {
            Log.Error($"Failed to BringToTop {SceneObject.Name}: {e.Message}");
            HoldsTop = false;
        }
    }
}
