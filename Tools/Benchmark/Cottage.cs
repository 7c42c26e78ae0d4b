/*
 * Measures two waits in a real window: the longest frame while the cottage's menu opens, and the
 * seconds from the town into its first room. Frames.InWindow opens the window and runs the steps,
 * and Until drives frames until a condition holds. Both measurements start from a town that has
 * loaded and settled.
 */
using System.Diagnostics;
using Engine;
using Larkmoor.Cottage;
using Larkmoor.Map;
using Larkmoor.Prepared;

namespace Benchmark;

/// <summary>The cottage as a whole, and the way from the town into a furnished room.</summary>
internal static class Cottage
{
    private const float Seconds = 2;

    [Part("--cottage")]
    internal static void Measure() => Frames.InWindow(["--size", "1366x768"], static () =>
    {
        new PreparedPlayer { Level = 22 }.Join();
        GameEntry.Start();
        Until(static () => LarkmoorGameSettings.State == LarkmoorGameSettings.LoadingState.Finished);
        // GoTo is asked again each frame until it accepts; only then is it worth waiting for the
        // scene.
        Until(static () => InstancesManager.LevelsManager!.GoTo("Map"));
        Until(static () => Scenes.ActiveName == "Map" && !LevelsManager.IsLevelLoading);
        Visit.Settle(Frames.Step);
        // The result is dropped on purpose: taking it sets the maximum back to 0, so the slow
        // frames of the start don't count as the menu's.
        Frames.TakeLongest();
        MapPlayerRoomSector.Inst!.ShowSelection("");
        var house = Screens.Await<PlayerRoomMenuView>();
        Frames.Step(60);
        Table.Write("the cottage opens: the longest frame", Frames.TakeLongest(), 33);
        house.Close();
        Frames.Step(60);
        var watch = Stopwatch.StartNew();
        PlayerRoomController.Instance.LaunchRoom(PlayerRoomController.Instance.GetAllRooms()[0]);
        // Asks for the room as well as the end of loading, since loading alone could read as
        // finished before it has begun.
        Until(static () => PlayerRoom.Inst is not null && !LevelsManager.IsLevelLoading);
        Table.Write("from the town into the parlour", watch.Elapsed.TotalSeconds, Seconds, "s");
    });

    /// <summary>
    /// Checks before each step, so a condition that already holds costs no frame. There is no limit
    /// on the frames.
    /// </summary>
    private static void Until(Func<bool> there)
    {
        while (!there()) Frames.Step();
    }
}
