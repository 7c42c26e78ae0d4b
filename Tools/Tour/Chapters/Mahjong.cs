/*
 * Plays one board in the tea pavilion with three tools, clears it, and then launches a night board
 * and the boards of the settings directly. Play leads; Use presses a tool and pictures it, and
 * Enter starts a board by writing points and layout into the booth's data before the launch. Game
 * and Booth are looked up anew at each access, so they follow whatever is open, and Game may be
 * read only while a mahjong board runs.
 */
using Engine;
using Larkmoor;
using Larkmoor.MiniGames.Mahjong;
using Larkmoor.Prepared;

namespace Tour.Chapters;

/// <summary>The tea pavilion: a board is cleared with the mouse, with every tool; then a look at all boards.</summary>
internal sealed class Mahjong : Chapter
{
    internal override PreparedPlayer Who => new() { Level = 9, Items = { [BombHint.Path] = 5, [ShuffleHint.Path] = 5, [MahjongLightBulb.Path] = 5 } };

    private static MahjongGame Game => (MahjongGame)UniversalController.Instance.Game!;
    private static LocationModel Booth => CurrentGameState.Instance.GetModel<LocationModel>("Locations.Mahjong")!;

    protected override void Play()
    {
        Visit.Enter(Booth);
        // The board must hold at least one tile that cannot be clicked, or Find gives null.
        var blocked = Game.Layout.Tiles.Find(static tile => !tile.IsClickable)!;
        blocked.Vision!.WrongClick();
        Player.Snap("a blocked tile");
        blocked.Vision.InputSink!.OnMouseUpFromIM();
        Use(MahjongLightBulb.Path, "two butterflies", 1.3f);
        Use(ShuffleHint.Path, "the book", 1.9f);
        Use(BombHint.Path, "the bomb", 0.1f);
        Visit.TakeTiles();
        Player.Wait(0.7f);
        Player.Snap("a pair in flight");
        Player.Wait(0.6f);
        Player.Snap("a pair meets");
        while (Game.Layout.Tiles.Count > 0) Visit.TakeTiles();
        Visit.TakeReward();
        // Set before Enter, because the board is launched from the booth's data, and taken back
        // before the boards of the settings are shown.
        Booth.HOData.IsMahjongNightMode = true;
        Enter("Lark", 1);
        Visit.TakeTiles();
        See("by night");
        Booth.HOData.IsMahjongNightMode = false;
        // Index pairs a level with its position, and that position is passed on as the stars.
        // SkillLevels therefore needs an entry for every position in Levels.
        foreach (var (stars, level) in CurrentGameState.Instance.GetModel<MahjongSettingsModel>(MahjongSettingsModel.Path)!.Levels.Index())
            foreach (var layout in level.Layouts)
            {
                Enter(layout, stars);
                See(layout);
            }
    }

    /// <summary>Straight to a board, as developers do.</summary>
    private void Enter(string layout, int stars)
    {
        // From the second board on, the board before is still open and has to be left first.
        if (!Sight.InTown) UniversalController.Instance.ExitToMap(restoreEnergy: false);
        Until("the town", static () => Sight.InTown && Sight.Calm);
        // The stars are an index from zero: 1 takes the points of the second skill level.
        Booth.HOData.Points = UniversalController.Instance.HOSettings.SkillLevels[stars].Points;
        Booth.HOData.Layout = layout;
        UniversalController.Instance.MountLocationAndSectorModelByLocationModel(Booth);
        UniversalController.Instance.LaunchScene(false);
        Until(layout, static () => Sight.Calm && UniversalController.Instance.Game is MahjongGame { Playable: true });
    }

    private void Use(string tool, string name, float seconds)
    {
        Player.Press(name, () => Game.MainPanelViewController!.View!.GetHitElement(tool)!.Get<Button>());
        // The time from the press to the picture differs by tool, 0.1 seconds for the bomb and 1.9
        // for the book. The animation may still run when the picture is taken, so its end is
        // awaited afterwards.
        Player.Wait(seconds);
        Player.Snap(name);
        Until("the end of the tool", static () => !Game.InAnimation);
    }
}
