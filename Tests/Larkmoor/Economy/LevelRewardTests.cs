/*
 * Checks the windows that congratulate on a new level and the reward that comes with them. Raising
 * Experience opens a window and pays at once; further levels wait until the open window has closed
 * or, after a change of scene, until ShowCongratulationsWindow is called. Open looks up the
 * visible window at each use, so it moves on to the next level by itself.
 */
using Larkmoor.Avatars;

namespace Larkmoor.Tests;

public sealed class LevelRewardTests : EconomyTest
{
    /// <summary>
    /// SingleOrDefault throws when two are visible, so each use also checks that these windows do
    /// not overlap.
    /// </summary>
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
        // 660 reaches levels 3 and 4, but neither pays while the window of level 2 is open.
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
        // 1,000 at the start and 50 for each of the levels 2, 3 and 4.
        Assert.Equal(1150, Player.Coins);
    }

    /// <summary>A window may be made again after a change of scene: what opens is counted when the level pays.</summary>
    [Theory]
    [InlineData(0, 0, 1f)]
    [InlineData(2, 2, 1f)]
    [InlineData(8, 6, 0.58f)]
    public void WhatOpensIsShownAndCountedOnce(int opened, int shown, float size)
    {
        const string Path = "Achievements.LocationUnlocked";
        Begin([(Path, """{ "$type": "Achievement", "Type": 3, "Enabled": true, "AchieveStars": [{ "AchieveValue": 100 }] }"""), .. Enumerable.Range(0, opened).Select(static i => ($"Locations.Place{i}", """{ "$type": "Location", "neededLevel": 2 }"""))]);
        // These two windows are thrown away before the level pays and must not count. If they did,
        // two places would come to 6 instead of 2.
        for (var i = 0; i < 2; i++) CongratulationViewController.CreateWindow(2)!.DestroyWindow(immediate: true);
        Player.Experience = 300;
        Host.Step(60);
        // Of 8 places only 6 get a cell, and the grid is scaled to 0.58.
        Assert.Equal((shown, size, opened > 0), (Open!.UnlockGrid!.ChildList.Count, Open.UnlockGrid.Transform.LocalScale.X, Open.Opened!.SceneObject.Active));
        Assert.Equal(shown, ((AchieveCounterData)Get<AchievementsSettingsBaseModel>(Path).GetData()).Counter);
        // Taken before closing, since Open no longer finds the window afterwards.
        var sparks = Open.LeftParticle!;
        Open.Close();
        Host.Step(40);
        Assert.True(sparks.Exists);  // they fade by themselves
        Assert.True(Host.StepUntil(() => !sparks.Exists, 200));
    }

    /// <summary>The player's picture lies on the device, where anything can become of it.</summary>
    [Theory]
    [InlineData(1f, true)]
    [InlineData(0.5f, false)]
    [InlineData(0f, false)]
    public void ADamagedPictureIsNotShown(float left, bool shown)
    {
        Begin();
        var record = new AvatarImageLevelUpData { ImageWidth = 4, ImageHeight = 4 };
        Player.AddDynamicModel(AvatarImageLevelUpData.DataTypeName, record);
        var picture = new Texture(4, 4, PixelFormat.Rgba32).ToPng();
        // 1 writes the whole PNG, 0.5 its first half and 0 an empty file. It must be there before
        // Experience is set, which opens the window at once. A damaged picture hides only
        // Character; the window for level 2 still opens.
        File.WriteAllBytes(record.Path, picture[..(int)(picture.Length * left)]);
        Player.Experience = 300;
        Assert.Equal((shown, 2), (Open!.Character!.SceneObject.Active, Open.Level));
    }
}
