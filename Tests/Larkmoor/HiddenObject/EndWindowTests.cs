/*
 * Ends rounds by hand and checks the windows that follow: points flowing into the bar, stars with
 * their gifts, the words of whoever asked for a thing, doubled coins, and a lost round. Begin sets
 * up the attic from small JSON records, and Win plays the common path from the points already held
 * to the visible window. Scores, drops and labels are then read after a counted number of frames,
 * so step counts and frame lengths matter.
 */
namespace Larkmoor.Tests;

/// <summary>The windows that open when a round is over.</summary>
public sealed class EndWindowTests : SessionTest
{
    /// <summary>
    /// The first level pays 20 coins, 30 experience and two lamps when it is completed. The second
    /// has no rewards, so nothing further can blur the counts.
    /// </summary>
    private static readonly (string, string) place = (Attic, """
        { "$type": "Location", "LocationLevels": { "LocLevels": [{ "Level": 0, "Coins": 20, "Experience": 30, "Rewards": [{ "ItemName": "Items.Lamp", "Count": 2 }] }, { "Level": 1 }] } }
        """);

    /// <summary>Wins a round in the attic, in which so many points have been won before.</summary>
    private HOCompleteWindowViewController Win(int score, int points = 0)
    {
        // The earlier points are set before the place is mounted and the round is made. The score
        // pad has to exist before the round closes, since the window counts the points down from
        // it.
        Place.HOData.Points = points;
        Session.MountLocationModel(Place);
        _ = new Round(score);
        var pad = InstancesManager.WindowsManager.CreateWindow(new HOScoreProgressPadStarter(Session.Game!.ScoreLayer))!.View!;
        pad.Show();
        Session.CloseGameFromWin();
        var window = (HOCompleteWindowViewController)Session.CompleteWindow!;
        Assert.True(Host.StepUntil(() => window.State == ViewController.WindowState.Visible, 200));
        return window;
    }

    /// <summary>However long a frame takes, the points are counted in the time that their effect and their sound have.</summary>
    [Theory]
    [InlineData(60, 50, 1.25f)]
    [InlineData(20, 50, 1.25f)]
    [InlineData(60, 800, 2)]
    public void PointsAreCountedInTime(int framesASecond, int score, float seconds)
    {
        Begin(place);
        var window = Win(score, points: 1000);
        // Half of the time in frames, rounded down: 1.25 seconds at 60 frames give 37, and at 20
        // frames 12. By then 30 to 70 percent of the score may be left, and two extra frames make
        // up for the rounding.
        Host.Step((int)(seconds / 2 * framesASecond), 1f / framesASecond);
        Assert.InRange(Session.Game!.ScoreLayer!.Score, score * 0.3f, score * 0.7f);
        Host.Step((int)(seconds / 2 * framesASecond) + 2, 1f / framesASecond);
        Assert.Equal(0, Session.Game.ScoreLayer.Score);
        Assert.Equal((0, "100%"), (Held("Items.Lamp"), window.pointsLabel!.Text));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AStarShowsItsGifts(bool skipped)
    {
        Begin(place);
        // The 50 points from before and the 60 of this round make 110, enough for the first star.
        var (window, stars) = (Win(60, points: 50), 0);
        window.OnNewStar += () => stars++;
        Assert.Equal(0, Shown(window, 1));
        Host.Step(5);
        // A tap on the blocker skips the counting, so 3 steps must reach the same star and the
        // same two lamps as 230 without it.
        if (skipped) Host.Tap(window.inputBlocker!);
        Host.Step(skipped ? 3 : 230);
        Assert.Equal((1, 1f, 2), (stars, Shown(window, 1), Held("Items.Lamp")));
        Assert.Equal([("Lamp", 2)], Counts(BoughtWindowViewController.Instance!.Items));
    }

    /// <summary>
    /// Stars are counted from one here, but the list starts at zero.
    /// </summary>
    private static float Shown(HOCompleteWindowViewController window, int star) => window.stars!.Stars[star - 1].Get<UISprite>()!.FillAmount;

    [Theory]
    [InlineData(1, false)]
    [InlineData(0, true)]
    public void WhoeverAskedSaysThatAThingIsStillThere(int slots, bool speaks)
    {
        const string tilda = "NPC.Friends.TildaCrumb";
        Begin((Attic, $$"""{ "$type": "Location", "LocationLevels": { "LocLevels": [{ "Level": 0, "OtherSlots": {{slots}} }] } }"""), (tilda, """{ "$type": "Character" }"""));
        // The quest puts a lamp into the attic and waits for it to be found. It is started before
        // the round, so it is still open when the window looks for somebody to speak.
        Quests.Tell(new QuestModel("Gerald")
        {
            SourceNPCID = tilda, CompleteConditions = [new FindItemCondition(Item("Lamp"))],
            StartTasks = [new AddItemTask { InvItem = new("Items.Lamp", 1, 1), Destination = Attic }],
        });
        GameController.Instance.StorylineData.Start();
        var window = Win(0);
        Host.Step(60);
        Assert.Equal((speaks, speaks ? 1f : 0), (window.asker!.SceneObject.Active, window.asker.Alpha));
        Assert.Equal(speaks, window.askerWords!.Text.Contains("Have a bun"));
    }

    /// <summary>What could not be found out about a round leaves gaps, not a closed window.</summary>
    [Theory]
    [InlineData(60, 0.5f, "50%")]
    [InlineData(35, 0.25f, "25%")]
    public void ARecordOfStartValuesIsShown(int points, float bar, string share)
    {
        Begin(place);
        Place.HOData.Points = points;
        Session.MountLocationModel(Place);
        var data = HOCompleteWindowViewController.DataModel.zero;
        data.Points = 10;
        var window = InstancesManager.WindowsManager.CreateWindow<HOCompleteWindowViewController>(new HOCompleteWindowStarter(data))!.View!;
        // The bar begins without the 10 points of this round: 60 - 10 = 50 of 100 gives 50%, and
        // 35 - 10 = 25 gives 25%.
        Assert.Equal((bar, share), (window.pointsProgressBar!.Value, window.pointsLabel!.Text));
    }

    [Theory]
    [InlineData(false, 20)]
    [InlineData(true, 40)]
    public void AVideoPaysTheSecondShareOnce(bool wanted, int coins)
    {
        Begin(place, ("Settings.AdsSettings", """{ "$type": "Ads", "HODoubleRewardsMinLevel": 1 }"""));
        (Player.AlwaysDoubleReward, AdsManager.NextVideo) = (wanted, true);
        var window = Win(0);
        // Closing twice must not double twice: the 20 coins become 40 with the video and stay 20
        // without it.
        window.Close();
        window.Close();
        Assert.True(Host.StepUntil(() => window.State == ViewController.WindowState.Hiding, 300));
        Assert.Equal(coins, DropController.Instance.DropItems.Where(static d => d.Name == PlayerController.CoinsResource).Sum(static d => d.Count));
    }

    /// <summary>With a single level there are no points to wait for.</summary>
    [Fact]
    public void ALostRoundWithoutAnythingToReachHasAnEmptyBar()
    {
        // One skill level at 0 points leaves no next level to measure against, so the bar is empty
        // although the label says 100%.
        Begin(place, (HOSettingsModel.Path, """{ "$type": "HOSettings", "SkillLevels": [{ "Points": 0 }] }"""));
        Session.MountLocationModel(Place);
        _ = new Round(0);
        Session.CloseGameFromFail(true);
        var window = (HOFailWindowViewController)Session.CompleteWindow!;
        Assert.Equal((0f, "100%"), (window.skillProgress!.Value, window.pointsCur!.Text));
    }
}
