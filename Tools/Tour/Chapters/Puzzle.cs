/*
 * Plays the booth's puzzle twice, driving the live game with the mouse. Play enters the booth, and
 * Begin waits for the start button, presses it and waits out the shuffle; Finish then drags pieces
 * home and takes the reward. For the second visit the last level borrows the pictures of all
 * levels and the booth gets many points, so that StepPicture can leaf through them before Begin
 * starts the large puzzle. Both helpers read the running game through Game, so the booth has to be
 * entered before they are called.
 */
using Engine;
using Larkmoor;
using Larkmoor.MiniGames.Puzzle;
using Larkmoor.Prepared;

namespace Tour.Chapters;

/// <summary>The painter's booth: a picture is scattered and put together with the mouse, then one of thirty pieces; all pictures are leafed through.</summary>
internal sealed class Puzzle : Chapter
{
    internal override PreparedPlayer Who => new() { Level = 16, Items = { [RingHint.Path] = 5 } };

    private static PuzzleGame Game => (PuzzleGame)UniversalController.Instance.Game!;
    private static LocationModel Booth => CurrentGameState.Instance.GetModel<LocationModel>("Locations.Puzzle")!;

    protected override void Play()
    {
        Visit.Enter(Booth);
        Begin("the whole picture");
        Player.Press("the ring", static () => Game.MainPanelViewController!.View!.GetHitElement(RingHint.Path)!.Get<Button>());
        Player.Wait(0.5f);
        Player.Snap("the ring");
        Finish(4, "half of it is home");

        // A developer can turn the pages of a level; here all levels' pictures are in it.
        var levels = CurrentGameState.Instance.GetModel<PuzzleGameSettings>(PuzzleGameSettings.Path)!.Settings;
        var own = levels[^1].Sprites;
        levels[^1].Sprites = [.. levels.SelectMany(static level => level.Sprites)];
        Booth.HOData.Points = 99_999;
        Visit.Enter(Booth);
        Until("the picture", static () => Game.View.startButton!.Active);
        for (var i = 0; i < levels[^1].Sprites.Count; i++)
        {
            // The name is taken before the step, so the wait ends only when another picture is
            // really there.
            var before = Game.CurBGName;
            Game.StepPicture(1);
            Until("the next picture", () => Game.CurBGName != before);
            Player.Wait(0.2f);
            // Keeps what follows the last slash; without a slash LastIndexOf gives -1 and the
            // whole name stays.
            Player.Snap(Game.CurBGName[(Game.CurBGName.LastIndexOf('/') + 1)..]);
        }
        levels[^1].Sprites = own;
        Begin("a large picture");
        Player.Wait(1);
        See("thirty pieces");
        Finish(20, "the last ten pieces");
    }

    /// <summary>
    /// Takes the first idle piece and drags it onto the element at its target tile, until the game
    /// is no longer active or no piece is idle. The count of moves only times the picture: with 20
    /// it is taken after the twentieth drag, which leaves ten of thirty pieces if every drag goes
    /// home. With fewer drags than moves that picture is not taken.
    /// </summary>
    private void Finish(int moves, string name)
    {
        while (Game.State == MiniGameState.Active)
        {
            if (Game.Elements.FirstOrDefault(static piece => piece.State == PuzzleElement.StateType.Idle) is not { } piece) break;
            Player.DragOnto(piece.SceneObject, Game.GetElement(piece.TargetTileX, piece.TargetTileY).SceneObject);
            Player.Wait(0.6f);
            if (--moves == 0) Player.Snap(name);
        }
        Player.Snap("the finished picture");
        Visit.TakeReward();
    }

    private void Begin(string name)
    {
        Until("the picture", static () => Game.View.startButton!.Active);
        Player.Wait(0.5f);
        See(name);
        Player.Press("the start", static () => Game.View.startButton!.Get<Button>());
        Until("the shuffle", static () => Game.Playable);
    }
}
