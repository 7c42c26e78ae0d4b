namespace Larkmoor.UI;

/// <summary>Holds the place of a control that several windows share, and puts the control there.</summary>
public sealed class ControlPrefabLinker : MonoBehaviourEx
{
    public event Action<UIWidget>? OnControlWasLoaded;

    public SceneObject? prefab;

    /// <summary>Loads the control when the window appears first.</summary>
    public bool autoLoad;

    /// <summary>Gives the control this widget's size, or one measure of it.</summary>
    public bool fitToParent = true;
    public bool fitWidth = true, fitHeight = true;
    public bool centerInParent = true;
    public Vector3 offset;

    /// <summary>Raises all panels and widgets of the control by the depths here; otherwise only its root gets this widget's depth.</summary>
    public bool bringForward;

    private UIWidget? loadedControl;

    public UIWidget? LoadedControl => loadedControl.Exists ? loadedControl : null;

    protected override void WhenStarted()
    {
        if (autoLoad) Link();
    }

    /// <summary>Loads another control in place of the present one.</summary>
    public bool Link(SceneObject? replacementPrefab)
    {
        if (!replacementPrefab.Exists || replacementPrefab.UIWidget() is null) return false;
        prefab = replacementPrefab;
        return Link();
    }

    public bool Link()
    {
        if (!prefab.Exists) return false;
        var item = SceneObject.Copy(prefab, SceneObject);
        item.Name = prefab.Name;
        item.Transform.LocalScale = Vector3.One;
        Clear();
        if (item.UIWidget() is not { } control) return false;
        loadedControl = control;
        var own = UIWidget;
        if (fitToParent && own is not null)
        {
            if (fitWidth) control.Width = own.Width;
            if (fitHeight) control.Height = own.Height;
            control.ResetAnchors();
        }
        if (centerInParent) item.Transform.LocalPosition = new Vector3((control.PivotOffset - new Vector2(0.5f)) * control.LocalSize, 0);
        item.Transform.LocalPosition += offset;
        control.UpdateAnchors();
        SetDepths(control, own);
        control.MakePixelPerfect();
        Guard.Each(OnControlWasLoaded, control);
        return true;
    }

    public void Clear()
    {
        if (loadedControl.Exists) loadedControl.SceneObject.DestroyLater();
        loadedControl = null;
    }

    private void SetDepths(UIWidget control, UIWidget? own)
    {
        if (!bringForward)
        {
            if (own is not null) control.Depth = own.Depth;
            else if (UIPanel is not null) control.Depth = 0;
            return;
        }
        if (UIPanel is not { } above) return;
        using var panels = Pooled<UIPanel>.Take();
        control.AllBelow(panels.List, inactive: true);
        foreach (var panel in panels.List) panel.Depth += above.Depth;
        if (own is null) return;
        using var widgets = Pooled<UIWidget>.Take();
        control.AllBelow(widgets.List, inactive: true);
        foreach (var widget in widgets.List) widget.Depth += own.Depth;
    }
}
