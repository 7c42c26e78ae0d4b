namespace Larkmoor;

/// <summary>Routes touches to scene objects.</summary>
public sealed class InputManager : SceneComponent, ICoreManager
{
    public static event Action? OnBackButtonPressed;

    /// <summary>The pointer, in pixels of the screen.</summary>
    public static Vector2 Position => RawInput.MousePosition;
    public static bool IsOverUI => !UIEvents.IgnoreAll && UIEvents.ObjectAt(Position) is not null;

    public bool BlockInputManager { get; set; }
    public bool Init() => true;

    protected override void EachFrame()
    {
        if (!BlockInputManager && RawInput.WentDown(KeyCode.Escape)) Guard.Each(OnBackButtonPressed);
    }
}
