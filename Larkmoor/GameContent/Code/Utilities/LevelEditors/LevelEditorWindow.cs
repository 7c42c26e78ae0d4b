using Larkmoor.Economy;
using Larkmoor.HiddenObject;
using Larkmoor.MiniGames;
using Larkmoor.Models;

namespace Larkmoor.Utilities;

/// <summary>What the windows of both editors have: names to save and load by, and a line that tells what came of it.</summary>
public abstract class LevelEditorWindow : ViewController
{
    /// <summary>What was played last: the editor begins with it. No build takes it.</summary>
    public const string Scratch = "TempEditorLayout";

    public TextInput? SaveInput, LoadInput;
    public UILabel? Note;

    public void Say(string text) => Note!.Text = text;

    private bool warned;

    /// <summary>Saves what is being drawn under <see cref="Scratch"/>.</summary>
    /// <returns>Why it could not be; none when it was.</returns>
    protected abstract string? KeepWork();

    public void OnLeaveClick() => GameController.GoToStage(GameController.GameStageType.Map, "");

    /// <summary>Begins a round with what is being edited. Whoever has been told that it will be lost may still go.</summary>
    protected void Play(MiniGameType game, Action prepare)
    {
        if (!warned && KeepWork() is { } problem)
        {
            warned = true;
            Say($"{problem} Press again to play and lose it.");
            return;
        }
        UniversalController.Instance.MountLocationAndSectorModelByLocationModel(CurrentGameState.Instance.GetModel<LocationModel>($"Locations.{game}")!);
        prepare();
        UniversalController.Instance.LaunchScene(false);
    }
}
