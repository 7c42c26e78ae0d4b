using Larkmoor.MiniGames;
using Larkmoor.MiniGames.Puzzle;
using Larkmoor.Prepared;

namespace Larkmoor.Tests;

/// <summary>What holds for all booths of the fair.</summary>
public sealed class BoothTests() : VisitTest(player: new PreparedPlayer { Level = 16 })
{
    private static MiniGame? Game => UniversalController.Instance.Game as MiniGame;

    /// <summary>As a player does who needs a while to look.</summary>
    private void Begin()
    {
        Assert.True(Host.StepUntil(static () => Game is { Playable: true } or PuzzleGame { View.startButton.Active: true }, 1200));
        if (Game is PuzzleGame { Playable: false } puzzle) puzzle.View.OnStartButtonClick();
        Assert.True(Host.StepUntil(static () => Game is { Playable: true }, 60));
    }

    [Theory]
    [InlineData(MiniGameType.Bingo)]
    [InlineData(MiniGameType.Puzzle)]
    [InlineData(MiniGameType.Flow)]
    [InlineData(MiniGameType.Pairs)]
    [InlineData(MiniGameType.Words)]
    public void WhoeverRunsOutOfTimeMayTryAgain(MiniGameType type)
    {
        var place = Map.Locations.First(place => place.MiniGameType == type);
        UniversalController.Instance.MountLocationAndSectorModelByLocationModel(place);
        Assert.True(UniversalController.Instance.LaunchScene(false));
        Arrive(MiniGameControllerFactory.LevelOf(type));
        Begin();
        var (first, coins) = (Game!, Player.Coins);
        first.Timer!.Advance(first.Timer.RemainingTimeSec + 1);
        Assert.True(Host.StepUntil(static () => InstancesManager.WindowsManager.VisibleViews.Any(static window => window is TimeIsUpViewController { State: ViewController.WindowState.Visible }), 300));
        Host.Press(KeyCode.Escape);
        Assert.True(Host.StepUntil(static () => UniversalController.Instance.CompleteWindow is HOFailWindowViewController { State: ViewController.WindowState.Visible }, 300));
        Assert.Equal((0, coins), (place.HOData.Points, Player.Coins));
        Click("HOFailWindow", nameof(HOFailWindowViewController.OnRestartClick));
        Assert.True(Host.StepUntil(() => Game is not null && Game != first && !LevelsManager.IsLevelLoading, 1200));
        Begin();
        Assert.True(Game!.Timer!.RemainingTimeSec > 30);
    }
}
