/*
 * Ties the start button to the round: PuzzleGame shows it once the picture has loaded, and a press
 * hides it before calling Shuffle, so that further presses do nothing.
 */
namespace Larkmoor.MiniGames.Puzzle;

/// <summary>On the round's panel: the button that scatters the picture.</summary>
public sealed class PuzzleView : MonoBehaviourEx
{
    public const string Template = "GUI/MiniGames/Puzzle/PuzzleView";

    public SceneObject? startButton;
    private PuzzleGame? game;

    public void Init(PuzzleGame of) => game = of;

    public void ShowStartButton(bool show) => startButton!.Active = show;

    public void OnStartButtonClick()
    {
        if (!startButton!.Active) return;
        ShowStartButton(false);
        game?.Shuffle();
    }

    protected override void WhenDestroyed()
    {
        game = null;
        base.WhenDestroyed();
    }
}
