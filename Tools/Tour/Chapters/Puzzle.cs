using Engine;
using Larkmoor;
using Larkmoor.MiniGames.Puzzle;
using Larkmoor.Prepared;

namespace Tour.Chapters;

/// <summary>The painter's booth: a picture is scattered and put together with the mouse, then a look at the smallest pieces.</summary>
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
        var moves = 0;
        while (Game.State == MiniGameState.Active)
        {
            if (Game.Elements.FirstOrDefault(static piece => piece.State == PuzzleElement.StateType.Idle) is not { } piece) break;
            Player.DragOnto(piece.SceneObject, Game.GetElement(piece.TargetTileX, piece.TargetTileY).SceneObject);
            Player.Wait(0.6f);
            if (++moves == 4) Player.Snap("half of it is home");
        }
        Player.Snap("the finished picture");
        Visit.TakeReward();

        Booth.HOData.Points = 99_999;
        UniversalController.Instance.MountLocationAndSectorModelByLocationModel(Booth);
        UniversalController.Instance.LaunchScene(false);
        Until("the easel", static () => Sight.Calm && UniversalController.Instance.Game is PuzzleGame);
        Begin("a large picture");
        Player.Wait(1);
        See("thirty pieces");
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
