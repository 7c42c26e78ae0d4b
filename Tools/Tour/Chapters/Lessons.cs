/*
 * Calls up the explanations the game gives of itself and pictures each. They come in two forms: a
 * bubble, which Speaks detects and SeeBubble waits out, and a letter, which Letter finds and
 * SeeLetter closes. Play sees the town's bubbles first, then enters a hidden object place and each
 * of the games, and goes back to town after every one through Leave.
 */
using Engine;
using Larkmoor.HiddenObject;
using Larkmoor.HiddenObjectUI;
using Larkmoor.Map;
using Larkmoor.MiniGames;
using Larkmoor.Models;
using Larkmoor.Tutorials;

namespace Tour.Chapters;

/// <summary>What explains itself later, each once: the town's buttons, the clock, a tool, and the games.</summary>
internal sealed class Lessons : Chapter
{
    /// <summary>
    /// This limits how long a bubble is waited for, and how long it may stay.
    /// </summary>
    private const float Read = 14;
    private const string Magnet = "Items.HOTools.Magnet";

    private static readonly MiniGameType[] games = [MiniGameType.Mahjong, MiniGameType.Flasks, MiniGameType.Flow, MiniGameType.Bingo, MiniGameType.Pairs, MiniGameType.Puzzle, MiniGameType.Words];

    internal override PreparedPlayer Who => new() { Lessons = true, Level = 22, Items = { [Magnet] = 2 } };

    private static bool Speaks => TutorialMessage.CurrentWindow is LessonBubble { Exists: true, IsVisible: true };
    private static TutorialMessageCancelableWindow? Letter => Sight.Window<TutorialMessageCancelableWindow>();

    protected override void Play()
    {
        // At most three bubbles are pictured, and the loop ends earlier when none appears within
        // the limit.
        for (var i = 1; i <= 3 && Hurry(Read, static () => Speaks && Sight.Calm); i++) SeeBubble($"the town {i}");
        Enter(static place => place.GameType == GameType.HO);
        // The letter may already be open when Enter returns, and then there is nothing to wait
        // for.
        if (Letter is null) Until("the clock", static () => Letter is not null);
        SeeLetter("the clock");
        Player.Click("the magnet", static () => InstancesManager.WindowsManager.VisibleViews.OfType<HOMainPanelViewController>().First().GetHitElement(Magnet)?.SceneObject, static () => Letter is not null);
        SeeLetter("the magnet");
        Leave();
        foreach (var game in games)
        {
            Enter(place => place.MiniGameType == game);
            // A game may explain itself in either form, so both are awaited and the one that came
            // decides how it is put away.
            Until($"what {game} is about", static () => Speaks || Letter is not null);
            if (Letter is not null) SeeLetter(game.ToString());
            else SeeBubble(game.ToString());
            // Bingo speaks a second time, after its first explanation is gone.
            if (game == MiniGameType.Bingo)
            {
                Until("the number", static () => Speaks);
                See("a number");
            }
            Leave();
        }
    }

    private void SeeBubble(string name)
    {
        See(name);
        Hurry(Read, static () => !Speaks);
    }

    private void SeeLetter(string name)
    {
        See(name);
        Close<TutorialMessageCancelableWindow>();
    }

    /// <summary>
    /// Starts the first place that fits and returns once its game exists. It does not wait for a
    /// calm screen, so a lesson may already be showing.
    /// </summary>
    private void Enter(Func<LocationModel, bool> which)
    {
        UniversalController.Instance.MountLocationAndSectorModelByLocationModel(MapController.Instance.Locations.First(which));
        UniversalController.Instance.LaunchScene(false);
        Until("the game", static () => !Sight.InTown && UniversalController.Instance.Game is not null && !LevelsManager.IsLevelLoading);
    }

    /// <summary>
    /// The town must be calm again before the next place can be launched.
    /// </summary>
    private void Leave()
    {
        UniversalController.Instance.ExitToMap(false);
        Until("the town", static () => Sight.InTown && Sight.Calm);
    }
}
