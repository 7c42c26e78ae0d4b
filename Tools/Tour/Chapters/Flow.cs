using Engine;
using Larkmoor;
using Larkmoor.MiniGames.Flow;
using Larkmoor.Prepared;

namespace Tour.Chapters;

/// <summary>The lemonade works: pipes are drawn with the mouse, one is laid by the tool, then those of the largest wall.</summary>
internal sealed class Flow : Chapter
{
    internal override PreparedPlayer Who => new() { Level = 16, Items = { [ShowValidTubeHint.Path] = 5 } };

    private const int MostTries = 30;

    private static FlowGame Game => (FlowGame)UniversalController.Instance.Game!;
    private static LocationModel Booth => CurrentGameState.Instance.GetModel<LocationModel>("Locations.Flow")!;

    protected override void Play()
    {
        Visit.Enter(Booth);
        Player.Press("the plumber's friend", static () => Game.MainPanelViewController!.View!.GetHitElement(ShowValidTubeHint.Path)!.Get<Button>());
        Until("the bound pipe", static () => Game.Board.Tubes.Exists(static tube => tube.IsHinted));
        See("a bound pipe");
        Lay();

        Booth.HOData.Points = 99_999;
        Visit.Enter(Booth);
        See("the largest wall");
        Lay();
    }

    private void Lay()
    {
        // A hand that is quicker than the frames takes short cuts, and then other pipes have to be drawn again.
        for (var i = 0; i < MostTries && Game.State == MiniGameState.Active && Game.Board.Tubes.Find(static tube => !tube.Path.SequenceEqual(tube.ValidPath)) is { } tube; i++)
        {
            Player.DragAlong([.. tube.ValidPath.Select(static cell => Sight.PlaceOf(cell.SceneObject))]);
            if (i % 3 == 0) Player.Snap("a pipe");
        }
        Player.Snap("all taps glow");
        Visit.TakeReward();
    }
}
