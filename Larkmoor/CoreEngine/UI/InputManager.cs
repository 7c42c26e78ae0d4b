/*
 * Stores a settable lock flag and declares a back key event; Init just returns true.
 */
namespace Larkmoor;

/// <summary>Routes touches to scene objects.</summary>
public sealed class InputManager : SceneComponent, ICoreManager
{
    public static event Action? OnBackButtonPressed;
    public bool BlockInputManager { get; set; }
    public bool Init() => true;
}
