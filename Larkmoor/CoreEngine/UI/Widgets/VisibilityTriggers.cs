namespace Larkmoor.UI;

/// <summary>Shows its content only while the widget can be seen in its panel: long lists stay light.</summary>
public sealed class UIWidgetVisibilityTrigger : MonoBehaviourEx
{
    public SceneObject? content;

    public event Action<bool>? OnVisibilityChanged;

    public bool IsVisible => content is { ActiveInScene: true };

    protected override void WhenCreated()
    {
        base.WhenCreated();
        UIWidget?.VisibilityChanged += OnVisibilityChangedCallback;
    }

    /// <summary>For rows that are used again.</summary>
    public void ResetState() => content?.Active = true;

    public void OnVisibilityChangedCallback(bool from, bool to)
    {
        if (to && !from) ShowContentDelayed();
        if (from && !to) HideContentDelayed();
    }

    public void ShowContentDelayed() => StartRoutine(AtFrameEnd(true));
    public void HideContentDelayed() => StartRoutine(AtFrameEnd(false));

    private IEnumerator<Wait> AtFrameEnd(bool visible)
    {
        yield return Wait.FrameEnd;
        content?.Active = visible;
        OnVisibilityChanged?.Invoke(visible);
    }
}

/// <summary>Tells when something in the scene comes into the view of a camera, and when it has left all views.</summary>
public sealed class VisibilityTrigger : MonoBehaviourEx
{
    public event Action<VisibilityTrigger, bool>? OnVisible;

    protected override void SeenByCameras(bool visible) => OnVisible?.Invoke(this, visible);
}
