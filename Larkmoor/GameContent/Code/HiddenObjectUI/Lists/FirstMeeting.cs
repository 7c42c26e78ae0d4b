using Larkmoor.Economy;
using Larkmoor.HiddenObject;
using Larkmoor.Tutorials;

namespace Larkmoor.HiddenObjectUI;

/// <summary>Explains a kind of search when a player meets it for the first time. The clock stands still meanwhile.</summary>
public static class FirstMeeting
{
    private const string ModeSigns = "Atlases/modes";

    /// <summary>Whether the player has not been told of it yet; from now on he has.</summary>
    public static bool Is(SceneAndGUIModifier.GUIModifier list) => Is(PlayerController.Instance.PlayerInfo.GUIModifierInfoWasShown, list);
    public static bool Is(SceneAndGUIModifier.SceneModifier room) => Is(PlayerController.Instance.PlayerInfo.SceneModifierInfoWasShown, room);

    private static bool Is<T>(List<T> told, T kind)
    {
        if (told.Contains(kind)) return false;
        told.Add(kind);
        return true;
    }

    /// <param name="list">Whose name the text's id ends in.</param>
    /// <param name="sign">The kind, as its sign is called.</param>
    public static void Explain(ViewController list, string? sign, Action whenRead)
    {
        UniversalController.Instance.Game?.PauseTimer();
        list.StartRoutine(Steps());

        // Only once the room can be seen, as the message dims what lies behind it; and one after another.
        IEnumerator<Wait> Steps()
        {
            while (LevelsManager.IsLevelLoading || InputHelper.State == InputHelper.StateOfInput.OFF || InstancesManager.WindowsManager.IsNonInitialWindowsExist)
                yield return Wait.NextFrame;
            UniversalController.Instance.Game?.PauseTimer();
            var starter = new TutorialMessageStarter("BaseTargetTutorialMessageWithButton", $"ID_Text_HOMode_InfoMessage_{list.TypeInfo!.GetName()}");
            if (InstancesManager.WindowsManager.CreateWindow<TutorialMessageWindow>(list, starter)?.View is not { } message)
            {
                whenRead();
                yield break;
            }
            if (sign is not null) message.Introduce(HOPreviewWindowModeButton.TitleOf(sign), Assets.Load<SpriteCollection>(ModeSigns), sign);
            message.OnWindowClosed += _ => whenRead();
            message.Show();
        }
    }
}
