/*
 * Measures the way into a duel and the draw calls of a board of 24 cards, in a game that the
 * caller has already started on the given host. Fight runs twice with a return to the map between,
 * and only the second time is written. The board is then exchanged inside the running duel, before
 * the host goes back to the map.
 */
using Engine;
using Larkmoor.MiniGames.MemoryCards;

namespace Benchmark;

/// <summary>A duel with the game's largest board.</summary>
internal static class Duels
{
    private const int FrameMs = 16;

    internal static void Measure(Host host)
    {
        var monster = NPCGenerator.Instance.AllMonsters[0];
        // Ten of each needed item are meant to last for both fights; a battle that is refused
        // throws in Fight.
        foreach (var weapon in monster.ItemsNeeded) PlayerController.Instance.Inventory.AddInventoryItem(weapon.Model!, 10, true);
        Fight();  // the first one compiles code
        Places.Go(host, "Map");
        Table.Write("from the map into a duel, until it can be seen", Fight(), 2000);
        var activator = ((MemoryCardsGame)UniversalController.Instance.Game!).Activator;
        activator.LoadBoard("Full", 24);
        // Gives the exchanged board 120 frames to appear before its draw calls are read.
        host.Step(120);
        Table.Write("… draw calls with 24 cards", host.DrawCalls, 60, "");
        Places.Go(host, "Map");

        // Starts the battle and returns the milliseconds until loading ends. Starting it lies
        // outside the timing. Each frame is filled up to 16 ms, so loading that is spread over
        // frames takes as long as it would for a player: a step of 5 ms sleeps 11, one of 20 ms
        // sleeps 0.
        double Fight()
        {
            if (!MapController.Instance.StartMonsterBattle(NPCGenerator.Instance.CreateNewState(monster, ""))) throw new InvalidOperationException($"{monster.Name} does not fight.");
            return Timing.Once(() =>
            {
                while (LevelsManager.IsLevelLoading) Thread.Sleep(Math.Max(FrameMs - (int)Timing.Once(() => host.Step()), 0));
            });
        }
    }
}
