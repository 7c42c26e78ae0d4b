/*
 * Steps a new game up to 600 times, then checks that it finished loading with 1000 coins.
 */
namespace Larkmoor.Tests;

public sealed class StartTests : GameTest
{
    [Fact]
    public void TheGameStartsFromNothing()
    {
        Host.StepUntil(() => !LarkmoorGameSettings.Loading, 600);
        Assert.Equal(LarkmoorGameSettings.LoadingState.Finished, LarkmoorGameSettings.State);
        Assert.Equal(1000, PlayerController.Instance.playerInfo.Coins);
    }
}
