namespace Larkmoor.UI;

/// <summary>A button with two states, each of which has an object that shows it.</summary>
public sealed class UIButtonToggle : SceneComponent, IClicked
{
    public SceneObject? activeObject, inactiveObject;
    public bool state;

    public event Action<bool>? OnStateChanged;

    public bool State => state;

    public void SetState()
    {
        activeObject?.Active = state;
        inactiveObject?.Active = !state;
    }

    protected override void WhenStarted() => SetState();
    protected override void WhenDestroyed() => OnStateChanged = null;

    public void OnClick()
    {
        state = !state;
        SetState();
        OnStateChanged?.Invoke(state);
    }
}
