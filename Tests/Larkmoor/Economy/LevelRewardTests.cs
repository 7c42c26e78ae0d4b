namespace Larkmoor.Tests;

public sealed class LevelRewardTests : EconomyTest
{
    private static CongratulationViewController? Open => InstancesManager.WindowsManager.VisibleViews.OfType<CongratulationViewController>().SingleOrDefault();

    private void CloseWindow()
    {
        Open!.Close();
        Host.Step(60);
    }

    [Fact]
    public void EachLevelPaysWhenItsWindowOpens()
    {
        Begin();
        Player.Experience = 300;
        Assert.Equal((2, 1050, 11), (Open!.Level, Player.Coins, Player.Crystals));
        Host.Step(60);
        Player.Experience = 660;
        Host.Step(60);
        Assert.Equal((2, 1050), (Open.Level, Player.Coins));
        CloseWindow();
        Assert.Equal(3, Open.Level);

        // 4 waits when the scene ends.
        InstancesManager.LevelsManager!.useFading = false;
        InstancesManager.LevelsManager.LoadLevel(InstancesManager.LevelsManager.GetLevel("Street"));
        Host.StepUntil(static () => !LevelsManager.IsLevelLoading, 600);
        Assert.Null(Open);
        PlayerController.Instance.ShowCongratulationsWindow();
        Assert.Equal(4, Open!.Level);
        CloseWindow();
        Assert.Null(PlayerController.Instance.ShowCongratulationsWindow());
        Assert.Equal([1, 2, 3, 4], Player.LevelsArePassed);
        Assert.Equal(1150, Player.Coins);
    }
}
