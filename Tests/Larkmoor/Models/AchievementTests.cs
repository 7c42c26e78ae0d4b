/*
 * Checks how achievements count, announce their stars and hand out rewards. Begin sets up one
 * achievement and returns a list that fills as stars are announced; the tests then add to the
 * counter and call Update. Progress is looked up anew at each use, so it also works after Close
 * has reloaded the game.
 */
namespace Larkmoor.Tests;

public sealed class AchievementTests : EconomyTest
{
    private const string Path = "Achievements.QuestCompleted";

    private static AchieveCounterData Progress => (AchieveCounterData)Get<AchievementsSettingsBaseModel>(Path).GetData();

    private static List<int> Begin(bool enabled = true)
    {
        Begin((Path, $$"""
            { "$type": "Achievement", "Type": 8, "Enabled": {{(enabled ? "true" : "false")}}, "AchieveStars": [{ "AchieveValue": 10 }, { "AchieveValue": 50 }, { "AchieveValue": 100 }] }
            """));
        var announced = new List<int>();
        // A star of some other achievement is noted as -1, so it would fail the comparisons too.
        AchievementsController.OnAchievementStarAquired += (path, star) => announced.Add(path == Path ? star : -1);
        return announced;
    }

    /// <summary>
    /// A star is announced when its value is reached and the rewards before it have been taken. A
    /// count of 60 passes both 10 and 50, yet star 1 waits for the first reward.
    /// </summary>
    [Fact]
    public void EachStarIsAnnouncedOnce()
    {
        var announced = Begin();
        Progress.AddValue(9).Update();
        Assert.Empty(announced);
        Progress.AddValue(51).Update();
        Progress.Update();
        Assert.Equal([0], announced);
        // 60 of 10 is capped at 100 percent, while 60 of 100 is 60.
        Assert.Equal((100, 60), (Progress.GetProgress(0), Progress.GetProgress(2)));
        Progress.GetCurrentReward();
        Close();
        Progress.Update();  // the next one has been reached, too
        Assert.Equal([0, 1], announced);
        Progress.GetCurrentReward();
        Assert.False(Progress.IsCurrentStarDone());

        Progress.AddValue(100).Update();
        // Only one reward is left, so the two further calls must change nothing.
        for (var i = 0; i < 3; i++) Progress.GetCurrentReward();
        Progress.Update();
        Assert.Equal([0, 1, 2], announced);
        Assert.Equal((3, 3, 100, true), (Progress.Star, Progress.Submits.Count, Progress.GetProgress(2), Progress.IsCurrentStarDone()));
    }

    [Fact]
    public void ADisabledOneDoesNotCount()
    {
        var announced = Begin(enabled: false);
        Progress.AddValue(60).Update();
        Assert.Equal((0, 0f, false), (Progress.Counter, Progress.GetProgress(0), Progress.IsCurrentStarDone()));
        Assert.Empty(announced);
    }

    [Fact]
    public void LevelAndEnergyAreReadFromThePlayer()
    {
        // These two take their values from the player and not from a counter of their own.
        Begin(("Achievements.PlayerGetLevel", """{ "$type": "Achievement", "Type": 1 }"""), ("Achievements.EnergySpent", """{ "$type": "Achievement", "Type": 2 }"""));
        Player.Experience = 300;  // that fills the bar
        // Spent energy adds up across the reload: 30 before and 5 after make 35.
        Player.Energy -= 30;
        Close();
        Player.Energy -= 5;
        Assert.Equal((3, 35), (Get<AchievementsSettingsBaseModel>("Achievements.PlayerGetLevel").GetData().GetValue(),
            Get<AchievementsSettingsBaseModel>("Achievements.EnergySpent").GetData().GetValue()));
    }

    /// <summary>
    /// The group is the second part of an item's path; a path outside the items has none.
    /// </summary>
    [Theory]
    [InlineData("Items.Resources.Coins", "Resources")]
    [InlineData("Locations.OldWard", null)]
    public void ItemsBelongToTheirGroup(string path, string? group) => Assert.Equal(group, AchievementsSettingsItemGroupCounterModel.GetItemGroupFromFullPath(path));
}
