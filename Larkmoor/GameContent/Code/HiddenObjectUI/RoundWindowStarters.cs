/*
 * Each starter here names a window and its view type for the base class, and keeps what the view
 * needs until SetUp copies it over. Values are passed as they are, without checks. The main panel
 * serves both kinds of round, and differs in where it is taken from and in when the game is asked
 * about its time.
 */
using Larkmoor.HiddenObject;
using Larkmoor.MiniGames;

namespace Larkmoor.HiddenObjectUI;

/// <summary>What surrounds a hidden-object round.</summary>
public sealed class HOMainWindowStarter(HOGameActivator activator) : WindowStarter<HOMainPanelViewController>("HO", "MainPanel")
{
    // As it is now: the round has just been made.
    private readonly bool isTimeRemaining = activator.HOGame!.IsTimeRemaining();

    /// <summary>
    /// The game is read from the activator a second time here, so it must still be set, while the
    /// flag keeps its value from construction.
    /// </summary>
    protected override void SetUp(HOMainPanelViewController view) => view.Serve(activator.HOGame!, isTimeRemaining);
}

/// <summary>What surrounds a mini-game; each has its own.</summary>
public sealed class MGMainWindowStarter(MiniGame game) : WindowStarter<HOMainPanelViewController>($"MiniGames/{game.MiniGameType}", "MainPanel")
{
    /// <summary>
    /// Here the time is asked about during SetUp, not at construction, so the answer is the one
    /// that holds when the view is filled.
    /// </summary>
    protected override void SetUp(HOMainPanelViewController view) => view.Serve(game, game.IsTimeRemaining());
}

public sealed class HOScoreProgressPadStarter(ScoreLayer? scoreLayer) : WindowStarter<HOScoreProgressPadController>("HO", "HOScoreProgressPad")
{
    /// <summary>
    /// A null layer is handed on as it is, so the view has to cope with having none.
    /// </summary>
    protected override void SetUp(HOScoreProgressPadController view) => view.ScoreLayer = scoreLayer;
}

/// <param name="timeString">The clock as it stood when the player paused.</param>
public sealed class HOPauseTapStarter(BaseGame game, bool noCloseForTutorial, string timeString) : WindowStarter<HOPauseTapWindowController>("HO", "PauseTapWindow")
{
    protected override void SetUp(HOPauseTapWindowController window) => (window.Game, window.NoCloseForTutorial, window.timeString) = (game, noCloseForTutorial, timeString);
}

/// <param name="pauseSec">How long wrong taps lock a mini-game.</param>
public sealed class FailureTapPauseStarter(int pauseSec) : WindowStarter<FailureTapPauseView>("HO", "FailureTapPauseWindow")
{
    protected override void SetUp(FailureTapPauseView view) => view.pauseSec = pauseSec;
}

/// <summary>
/// Has no SetUp of its own, as it carries no data for its view.
/// </summary>
public sealed class HOPauseWindowStarter() : WindowStarter<LMViewController>("HO", "PauseWindow");

public sealed class HOCloseWindowStarter() : WindowStarter<HOCloseWindowController>("HO", "CloseWindow");

public sealed class RewardWindowStarter(int coins, int xp) : WindowStarter<RewardWindowController>("HO", "RewardWindow")
{
    protected override void SetUp(RewardWindowController view) => (view.coinsNum, view.xpNum) = (coins, xp);
}
