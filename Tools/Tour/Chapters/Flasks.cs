/*
 * Sorts one cabinet by a computed solution, trying both tools on the way, and then starts a second
 * one with a chosen layout in the dark. Play drives both rounds; Game, Booth and Tool look up the
 * running game, its place and a tool's button afresh whenever they are read. Game and Tool
 * therefore work only while a flasks round is running.
 */
using Engine;
using Larkmoor;
using Larkmoor.MiniGames.Flasks;
using Larkmoor.Prepared;

namespace Tour.Chapters;

/// <summary>The apothecary's cabinet: flasks are sorted with the mouse and both tools, then with all its shelves full, and in the dark.</summary>
internal sealed class Flasks : Chapter
{
    /// <summary>
    /// Another flask is pressed for five times, once in the first round and four times in the
    /// second, so nine are enough.
    /// </summary>
    internal override PreparedPlayer Who => new() { Level = 16, Items = { [CancelHint.Path] = 5, [AddFlaskHint.Path] = 9 } };

    private static FlasksGame Game => (FlasksGame)UniversalController.Instance.Game!;
    private static LocationModel Booth => CurrentGameState.Instance.GetModel<LocationModel>("Locations.Flasks")!;

    protected override void Play()
    {
        Visit.Enter(Booth);
        Player.Press("nothing to take back", static () => Tool(CancelHint.Path));
        See<MessageBoxViewController>("nothing to take back");
        Player.Press("yes", static () => Sight.Window<MessageBoxViewController>()?.ButtonCenter);
        // The moves are worked out for the untouched layout, so the trial move below has to be
        // taken back before they are replayed from the first.
        var moves = FlasksSolver.Solve(Game.Layout)!;
        Visit.TapFlask(moves[0].From);
        Player.Wait(0.3f);
        Player.Snap("a lifted ball");
        Visit.TapFlask(moves[0].To);
        Player.Press("take it back", static () => Tool(CancelHint.Path));
        Player.Press("another flask", static () => Tool(AddFlaskHint.Path));
        foreach (var (i, (from, to)) in moves.Index())
        {
            Visit.TapFlask(from);
            Visit.TapFlask(to);
            // With 21 moves, 21 / 2 gives 10, and the picture is taken after the eleventh.
            if (i != moves.Count / 2) continue;
            Player.Wait(0.2f);
            Player.Snap("half sorted");
        }
        Visit.TakeReward();

        Booth.HOData.Points = 99_999;
        UniversalController.Instance.MountLocationAndSectorModelByLocationModel(Booth);
        // The layout is chosen between mounting the place and launching the scene, which is why
        // Visit.Enter is not used for this round.
        FlasksGameController.Instance!.Info = new FlasksGameInfo { LayoutName = "F1", DarkMode = true };
        UniversalController.Instance.LaunchScene(false);
        // Tool casts the running game and reads its panel, so a playable flasks game must be there
        // before the presses.
        Until("the flasks", static () => Sight.Calm && UniversalController.Instance.Game is FlasksGame { Playable: true });
        for (var i = 0; i < 4; i++) Player.Press("another flask", static () => Tool(AddFlaskHint.Path));
        See("eighteen flasks in the dark");
    }

    private static Button? Tool(string path) => Game.MainPanelViewController!.View!.GetHitElement(path)!.Get<Button>();
}
