using Engine;
using Larkmoor;
using Larkmoor.MiniGames.Pairs;
using Larkmoor.Prepared;

namespace Tour.Chapters;

/// <summary>The jumble stall: a heap is cleared with the mouse, then a look at the largest one.</summary>
internal sealed class Pairs : Chapter
{
    internal override PreparedPlayer Who => new() { Level = 16, Items = { [PairsHint.Path] = 5 } };

    private static PairsGame Game => (PairsGame)UniversalController.Instance.Game!;
    private static LocationModel Booth => CurrentGameState.Instance.GetModel<LocationModel>("Locations.Pairs")!;

    protected override void Play()
    {
        Visit.Enter(Booth);
        while (Game.Pairs.Count > 0)
        {
            var (first, second) = Game.Pairs.FirstOrDefault(static pair => Sight.Reach(pair.First.SceneObject) is not null && Sight.Reach(pair.Second.SceneObject) is not null);
            if (first is null)
            {
                Player.Press("the socks", static () => Game.MainPanelViewController!.View!.GetHitElement(PairsHint.Path)!.Get<Button>());
                continue;
            }
            Player.Click(Sight.Reach(first.SceneObject)!.Value);
            if (Game.Pairs.Count == 8)
            {
                Player.Wait(0.2f);
                Player.Snap("a chosen picture");
            }
            if (Sight.Reach(second.SceneObject) is { } place) Player.Click(place);
        }
        Visit.TakeReward();

        Booth.HOData.Points = 99_999;
        UniversalController.Instance.MountLocationAndSectorModelByLocationModel(Booth);
        UniversalController.Instance.LaunchScene(false);
        Until("the heap", static () => Sight.Calm && UniversalController.Instance.Game is PairsGame { Playable: true });
        See("the largest heap");
    }
}
