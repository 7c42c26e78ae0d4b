/*
 * Gives the remaining tiles new faces in one timed flight, either after a message to the player or
 * at once for a tool. Both ways end in MoveAllTilesUp, which lifts the tiles, deals while they are
 * up and brings them down again. The two flags keep the board from being played and a second
 * flight from starting until the last timer clears them.
 */
using Larkmoor.Tutorials;

namespace Larkmoor.MiniGames.Mahjong;

/// <content>The tiles fly up and come back with new faces.</content>
public sealed partial class MahjongGame
{
    private const float Rise = 750, FlightSeconds = 2, Rest = 0.1f, Interval = 0.005f;

    /// <summary>The player has been told, or will be.</summary>
    private bool inReshuffle;
    private bool inFlight;

    public void ShowReshuffleMessageBox()
    {
        if (inReshuffle || inFlight) return;
        inReshuffle = true;
        if (InstancesManager.WindowsManager.CreateWindow<TutorialMessageWindow>(new TutorialMessageStarter("BaseTargetTutorialMessageWithButton", "ID_Text_Mahjong_Reshuffle"))?.View is not { } window)
        {
            MoveAllTilesUp();
            return;
        }
        PauseTimer();
        window.OnWindowClosed += _ =>
        {
            ResumeTimer();
            MoveAllTilesUp();
        };
        window.Show();
    }

    /// <summary>New faces for what is left, at once.</summary>
    public void Reshuffle() => MoveAllTilesUp();

    private void MoveAllTilesUp()
    {
        // The message may be closed after the board is gone.
        if (inFlight || !activator.Exists) return;
        inFlight = true;
        var tiles = Layout.Tiles;
        var wave = tiles.Count * Interval;
        // Long enough for the last tile to arrive: 144 tiles give 2 + 0.1 + 0.72 = 2.82 seconds,
        // and the whole flight takes 5.64.
        var above = FlightSeconds + Rest + wave;
        InstancesManager.BatteryManager.AcquireResources(2 * above);
        // Undoes the board's scale, so that tiles rise equally far on each: 750 / 1.25 = 600.
        var rise = Rise / activator.board!.LocalScale.Y;
        foreach (var (i, tile) in tiles.Index())
            Tweens.MoveLocal(tile.Vision!.SceneObject, Axis.Y, TileVision.PlaceOf(tile).Y + rise, FlightSeconds).Ease(Easing.InBack).DelaySeconds((tiles.Count - 1 - i) * Interval);
        Play("shuffle_tiles");
        Tweens.AfterSeconds(activator.SceneObject, above, () =>
        {
            Deal();
            foreach (var (i, tile) in tiles.Index())
                Tweens.MoveLocal(tile.Vision!.SceneObject, Axis.Y, TileVision.PlaceOf(tile).Y, FlightSeconds).Ease(Easing.OutBack).DelaySeconds(i * Interval);
        });
        Tweens.AfterSeconds(activator.SceneObject, 2 * above, () =>
        {
            // Cleared before the listeners are told, since HelpOn does nothing during a flight and
            // tools may take a pair right away.
            inReshuffle = inFlight = false;
            Guard.Each(OnReshuffleEnd);
            HelpOn();
        });
    }
}
