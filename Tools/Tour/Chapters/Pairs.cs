/*
 * Clears two heaps in the jumble stall by clicking the two pictures of a pair, first at the
 * player's own level and then at very high points. Clear does both, reading the running game
 * afresh, and finishes by taking the reward.
 */
using Engine;
using Larkmoor;
using Larkmoor.MiniGames.Pairs;
using Larkmoor.Prepared;

namespace Tour.Chapters;

/// <summary>The jumble stall: a heap is cleared with the mouse, then the largest one.</summary>
internal sealed class Pairs : Chapter
{
    internal override PreparedPlayer Who => new() { Level = 16, Items = { [PairsHint.Path] = 20 } };

    private static PairsGame Game => (PairsGame)UniversalController.Instance.Game!;
    private static LocationModel Booth => CurrentGameState.Instance.GetModel<LocationModel>("Locations.Pairs")!;

    protected override void Play()
    {
        Visit.Enter(Booth);
        Clear();

        // Written before the booth is entered, as the heap is made for the points found there.
        Booth.HOData.Points = 99_999;
        Visit.Enter(Booth);
        See("the largest heap");
        Clear();
    }

    private void Clear()
    {
        while (Game.Pairs.Count > 0)
        {
            // Only a pair with both pictures in reach will do. If there is none, the default pair
            // comes apart into nulls, and a tool is used before looking again.
            var (first, second) = Game.Pairs.FirstOrDefault(static pair => Sight.Reach(pair.First.SceneObject) is not null && Sight.Reach(pair.Second.SceneObject) is not null);
            if (first is null)
            {
                Player.Press("the socks", static () => Game.MainPanelViewController!.View!.GetHitElement(PairsHint.Path)!.Get<Button>());
                continue;
            }
            Player.Click(Sight.Reach(first.SceneObject)!.Value);
            // Checked between the two clicks, so the picture shows one chosen picture with eight
            // pairs left.
            if (Game.Pairs.Count == 8)
            {
                Player.Wait(0.2f);
                Player.Snap("a chosen picture");
            }
            // Reach is asked again because the first click may have changed the heap. If the
            // second picture is covered now, the loop simply starts over.
            if (Sight.Reach(second.SceneObject) is { } place) Player.Click(place);
        }
        Visit.TakeReward();
    }
}
