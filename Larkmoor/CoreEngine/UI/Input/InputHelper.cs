namespace Larkmoor.UI;

/// <summary>Switches the player's input off while anyone asks for that, and shows a spinner while anyone waits for something.</summary>
public static class InputHelper
{
    public enum StateOfInput { ON = 0, OFF = 1 }

    private static StateOfInput state;
    private static int delayedCallID = -1;
    private static readonly List<object> switchers = [], uiSwitchers = [];
    private static ViewController? view;
    private static bool watching;

    /// <summary>Switching on releases all who asked for it to be off.</summary>
    public static StateOfInput State
    {
        get => state;
        set
        {
            if (state != value) Apply(value);
        }
    }

    /// <summary>The pointer, in pixels of the screen.</summary>
    public static Vector3 Position => InstancesManager.InputManager.Position;
    public static bool IsOverUI => InstancesManager.InputManager.IsOverUI;

    public static void SwitchON() => State = StateOfInput.ON;
    public static void SwitchOFF() => State = StateOfInput.OFF;

    public static void Switch(bool newState, object obj)
    {
        if (newState) SwitchON(obj);
        else SwitchOFF(obj);
    }

    public static void SwitchOFF(object obj)
    {
        Apply(StateOfInput.OFF);
        Take(switchers, obj);
    }

    /// <summary>Input comes back when nobody else holds it.</summary>
    public static void SwitchON(object obj)
    {
        Drop(switchers, obj);
        if (switchers.Count == 0) Apply(StateOfInput.ON);
    }

    /// <summary>Locks the input, and shows the spinner unless the request is over within this frame.</summary>
    public static void ShowActivityView(object src)
    {
        SwitchOFF(src);
        Take(uiSwitchers, src);
        UpdateViewLater();
    }

    public static void HideActivityView(object src)
    {
        SwitchON(src);
        Drop(uiSwitchers, src);
        if (uiSwitchers.Count == 0) UpdateViewLater();
    }

    /// <summary>Gives the input back whoever has taken it. The game is loaded anew, and what the last one waited for will not be told.</summary>
    public static void Release()
    {
        uiSwitchers.Clear();
        SwitchON();
        UpdateViewLater();
    }

    private static void Apply(StateOfInput newState)
    {
        state = newState;
        InstancesManager.InputManager.BlockInputManager = UIEvents.IgnoreAll = newState == StateOfInput.OFF;
        if (newState == StateOfInput.ON) switchers.Clear();
    }

    private static void Take(List<object> requesters, object obj)
    {
        if (!requesters.Contains(obj)) requesters.Add(obj);
        if (watching) return;
        watching = true;
        InstancesManager.OnUpdate += ReleaseGone;
    }

    private static void Drop(List<object> requesters, object obj)
    {
        requesters.Remove(obj);
        requesters.RemoveAll(EngineObject.IsGone);
    }

    /// <summary>Gives the input back for objects that had switched it off and were destroyed since.</summary>
    private static void ReleaseGone()
    {
        if (switchers.RemoveAll(isGone) > 0 && switchers.Count == 0) Apply(StateOfInput.ON);
        if (uiSwitchers.RemoveAll(isGone) > 0 && uiSwitchers.Count == 0) UpdateViewLater();
        if (switchers.Count + uiSwitchers.Count > 0) return;
        InstancesManager.OnUpdate -= ReleaseGone;
        watching = false;
    }

    private static readonly Predicate<object> isGone = EngineObject.IsGone;

    private static void UpdateViewLater()
    {
        Tweens.Cancel(delayedCallID);
        delayedCallID = Tweens.AfterFrames(null, 1, UpdateView).SurviveClear().Id;
    }

    private static void UpdateView()
    {
        delayedCallID = -1;
        if (uiSwitchers.Count > 0 && !view.Exists)
        {
            view = InstancesManager.WindowsManager.CreateWindow(new ActivityViewStarter())?.View;
            view?.Show();
        }
        else if (uiSwitchers.Count == 0 && view.Exists)
        {
            view.Close();
            view = null;
        }
    }
}
