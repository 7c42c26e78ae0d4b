namespace Larkmoor;

/// <summary>Locks the player's input as long as anyone asks for it.</summary>
public static class InputHelper
{
    public enum StateOfInput { ON = 0, OFF = 1 }

    private static readonly List<object> switchers = [];

    /// <summary>Switches at once; on, that also releases everyone who asked for it to be off.</summary>
    public static void Switch(StateOfInput newState)
    {
        InstancesManager.InputManager.BlockInputManager = UIEvents.IgnoreAll = newState == StateOfInput.OFF;
        if (newState == StateOfInput.ON) switchers.Clear();
    }

    public static void SwitchON() => Switch(StateOfInput.ON);

    public static void SwitchOFF(object requester)
    {
        Switch(StateOfInput.OFF);
        if (!switchers.Contains(requester)) switchers.Add(requester);
    }

    public static void SwitchON(object requester)
    {
        switchers.Remove(requester);
        if (switchers.Count == 0) Switch(StateOfInput.ON);
    }

    /// <summary>Locks the input while something is being waited for.</summary>
    public static void ShowActivityView(object requester) => SwitchOFF(requester);
    public static void HideActivityView(object requester) => SwitchON(requester);
}
