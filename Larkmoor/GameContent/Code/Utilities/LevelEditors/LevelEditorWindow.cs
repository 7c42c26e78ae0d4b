using Larkmoor.Economy;
using Larkmoor.HiddenObject;
using Larkmoor.MiniGames;
using Larkmoor.Models;

namespace Larkmoor.Utilities;

/// <summary>What the windows of both editors have: names to save and load by, and a line that tells what came of it.</summary>
public abstract class LevelEditorWindow : ViewController
{
    public TextInput? SaveInput, LoadInput;
    public UILabel? Note;

    public void Say(string text) => Note!.Text = text;

    public void OnLeaveClick() => GameController.GoToStage(GameController.GameStageType.Map, "");

    /// <summary>Begins a round with what is being edited.</summary>
    protected static void Play(MiniGameType game, Action prepare)
    {
        UniversalController.Instance.MountLocationAndSectorModelByLocationModel(CurrentGameState.Instance.GetModel<LocationModel>($"Locations.{game}")!);
        prepare();
        UniversalController.Instance.LaunchScene(false);
    }
}
