using Larkmoor.HiddenObject;
using Larkmoor.MiniGames;

namespace Larkmoor.HiddenObjectUI;

/// <summary>What surrounds a hidden-object round.</summary>
public sealed class HOMainWindowStarter(HOGameActivator activator) : IWindowStarter
{
    // As it is now: the round has just been made.
    private readonly bool isTimeRemaining = activator.HOGame!.IsTimeRemaining();

    public string GetGroup() => "HO";
    public string GetName() => "MainPanel";
    public void SetupModels(ViewController view) => ((HOMainPanelViewController)view).Serve(activator.HOGame!, isTimeRemaining);
}

/// <summary>What surrounds a mini-game; each has its own.</summary>
public sealed class MGMainWindowStarter(MiniGame game) : IWindowStarter
{
    public string GetGroup() => $"MiniGames/{game.MiniGameType}";
    public string GetName() => "MainPanel";
    public void SetupModels(ViewController view) => ((HOMainPanelViewController)view).Serve(game, game.IsTimeRemaining());
}

public sealed class HOScoreProgressPadStarter(ScoreLayer? scoreLayer) : IWindowStarter
{
    public string GetGroup() => "HO";
    public string GetName() => "HOScoreProgressPad";
    public void SetupModels(ViewController view) => ((HOScoreProgressPadController)view).ScoreLayer = scoreLayer;
}

/// <param name="timeString">The clock as it stood when the player paused.</param>
public sealed class HOPauseTapStarter(BaseGame game, bool noCloseForTutorial, string timeString) : IWindowStarter
{
    public string GetGroup() => "HO";
    public string GetName() => "PauseTapWindow";

    public void SetupModels(ViewController view)
    {
        var window = (HOPauseTapWindowController)view;
        (window.Game, window.NoCloseForTutorial, window.timeString) = (game, noCloseForTutorial, timeString);
    }
}

/// <param name="pauseSec">How long wrong taps lock a mini-game.</param>
public sealed class FailureTapPauseStarter(int pauseSec) : IWindowStarter
{
    public string GetGroup() => "HO";
    public string GetName() => "FailureTapPauseWindow";
    public void SetupModels(ViewController view) => ((FailureTapPauseView)view).pauseSec = pauseSec;
}

public sealed class HOPauseWindowStarter : IWindowStarter
{
    public string GetGroup() => "HO";
    public string GetName() => "PauseWindow";
    public void SetupModels(ViewController view) { }
}

public sealed class HOCloseWindowStarter : IWindowStarter
{
    public string GetGroup() => "HO";
    public string GetName() => "CloseWindow";
    public void SetupModels(ViewController view) { }
}

public sealed class RewardWindowStarter(int coins, int xp) : IWindowStarter
{
    public string GetGroup() => "HO";
    public string GetName() => "RewardWindow";
    public void SetupModels(ViewController view) => (((RewardWindowController)view).coinsNum, ((RewardWindowController)view).xpNum) = (coins, xp);
}
