using Larkmoor.Economy;
using Larkmoor.HiddenObject;
using Larkmoor.Tutorials;

namespace Larkmoor.HiddenObjectUI;

/// <summary>Explains a kind of search when a player meets it for the first time. The clock stands still meanwhile.</summary>
public static class FirstMeeting
{
    private const string ModeSigns = "Atlases/modes";

    /// <summary>What is odd about a room whatever its list is like. Of pairs and differences their lists tell.</summary>
    private static readonly SceneAndGUIModifier.SceneModifier[] oddRooms = [SceneAndGUIModifier.SceneModifier.HOMorphGame, SceneAndGUIModifier.SceneModifier.HONightGame,
        SceneAndGUIModifier.SceneModifier.HOWanderingFogGame, SceneAndGUIModifier.SceneModifier.HOMirrorGame, SceneAndGUIModifier.SceneModifier.HOVerticalMirrorGame];

    /// <summary>Whether the player has not been told of it yet; from now on he has.</summary>
    public static bool Is(SceneAndGUIModifier.GUIModifier list) => Is(PlayerController.Instance.PlayerInfo.GUIModifierInfoWasShown, list);
    public static bool Is(SceneAndGUIModifier.SceneModifier room) => Is(PlayerController.Instance.PlayerInfo.SceneModifierInfoWasShown, room);

    private static bool Is<T>(List<T> told, T kind)
    {
        if (told.Contains(kind)) return false;
        told.Add(kind);
        return true;
    }

    /// <summary>Explains what is odd about the room behind a list.</summary>
    public static void ExplainRoom(ViewController list)
    {
        foreach (var room in oddRooms)
            if (HOController.Plays(room) && Is(room)) Explain(list, $"{room}", $"{room}", static () => UniversalController.Instance.Game?.ResumeTimer());
    }

    /// <summary>Explains what is odd about a list.</summary>
    /// <param name="sign">The kind, as its sign is called.</param>
    public static void Explain(ViewController list, string? sign, Action whenRead) => Explain(list, list.TypeInfo!.GetName(), sign, whenRead);

    /// <param name="text">How the text's id ends.</param>
    private static void Explain(ViewController list, string text, string? sign, Action whenRead)
    {
        UniversalController.Instance.Game?.PauseTimer();
        list.StartRoutine(Steps());

        // Only once the room can be seen, as the message dims what lies behind it; and one after another.
        IEnumerator<Wait> Steps()
        {
            while (LevelsManager.IsLevelLoading || InputHelper.State == InputHelper.StateOfInput.OFF || InstancesManager.WindowsManager.IsNonInitialWindowsExist)
                yield return Wait.NextFrame;
            UniversalController.Instance.Game?.PauseTimer();
            var starter = new TutorialMessageStarter("BaseTargetTutorialMessageWithButton", $"ID_Text_HOMode_InfoMessage_{text}");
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
