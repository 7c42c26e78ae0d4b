namespace Larkmoor;

/// <summary>Locks the player's input as long as anyone asks for it.</summary>
public static class InputHelper
{
    public enum StateOfInput { ON = 0, OFF = 1 }

    public static void Switch(StateOfInput newState) { }
    public static void SwitchOFF(object requester) { }
    public static void SwitchON(object requester) { }

    /// <summary>Locks the input and shows that something is being waited for.</summary>
    public static void ShowActivityView(object requester) { }
    public static void HideActivityView(object requester) { }
}
