/*
 * Checks the player's energy against game time: below a full bar of 100, a countdown of 60 seconds
 * brings one point, and midnight fills the bar. Begin opens a game with the given records,
 * Host.Step(n, s) runs n steps of s seconds, and Close ends the game and opens it again, so what
 * is asserted afterwards has been through a save. Drinks, request counts and the charge of clothes
 * are tested on the same player. NewDayTests drives the controllers itself through Start and
 * Leave, to choose how the program ends and when the clock moves.
 */
using Factor = Larkmoor.Models.CoefficientAmuletModel.ChangeType;

namespace Larkmoor.Tests;

public sealed class EnergyTests : EconomyTest
{
    private static PlayerController Controller => PlayerController.Instance;

    /// <summary>A bar of 100 with half of it left, and no countdown; the last one began some seconds ago when the game starts again.</summary>
    private void StartAgain(double secondsAgo)
    {
        Begin();
        Player.Energy = 50;
        Controller.EnergyTimer!.Stop(false);
        // Milliseconds, set before Close so that the next game finds them. 96 seconds ago is the
        // current time less 96,000; -3600 puts the start an hour into the future.
        Player.PreviousEnergyTimerStartTime = TimeService.CurSystemTime - (long)(secondsAgo * 1000);
        Close();
    }

    /// <summary>
    /// Time away is rounded to whole periods of 60 seconds. 96 seconds are 1.6 periods and give 2
    /// points with a new countdown of 60, while 24 and 30 seconds give none and leave 36 and 30 to
    /// run. The longest absence stops at the full bar, 50 + 50.
    /// </summary>
    [Theory]
    [InlineData(96, 2, 60)]
    [InlineData(24, 0, 36)]
    [InlineData(30, 0, 30)]
    [InlineData(-3600, 0, 60)]  // the clock was set back
    [InlineData(1e12, 50, 0)]
    public void EnergyComesBackWhileTheGameIsClosed(double secondsAgo, int points, int next)
    {
        StartAgain(secondsAgo);
        Assert.Equal(50 + points, Player.Energy);
        // A full bar has no countdown, so a missing timer counts as 0.
        Assert.Equal(next, Controller.EnergyTimer?.RemainingTimeSec ?? 0);
    }

    [Fact]
    public void HalfAPeriodBringsItsPointAfterTheOtherHalf()
    {
        StartAgain(30);
        // 30 + 29 seconds are one short of a period. Two more make 61, so the point has come and
        // the next countdown has about 59 left.
        Host.Step(29, 1);
        Assert.Equal(50, Player.Energy);
        Host.Step(2, 1);
        Assert.Equal(51, Player.Energy);
        Assert.InRange(Controller.EnergyTimer!.RemainingTimeSec, 58, 60);
    }

    [Fact]
    public void TheCountdownRunsOnlyBelowAFullBar()
    {
        Begin();
        Assert.Null(Controller.EnergyTimer);
        var told = new List<string>();
        Controller.OnEnergyTimerCreated += () => told.Add("begins");
        Controller.OnEnergyTimerFinished += () => told.Add("ends");
        Player.Energy = 98;
        // Two points need 120 seconds; in the 2 left over no third countdown may begin.
        Host.Step(122, 1);
        Assert.Equal((100, null), (Player.Energy, Controller.EnergyTimer));
        Player.Energy = 90;
        // Filling the bar from outside, even beyond 100, ends the countdown that 90 began. This is
        // the last pair in the list; the first two are the points from 98 to 100.
        Player.Energy = 130;
        Assert.Null(Controller.EnergyTimer);
        Assert.Equal(["begins", "ends", "begins", "ends", "begins", "ends"], told);
    }

    /// <summary>The tutorial does so when it explains energy.</summary>
    [Fact]
    public void ACountdownOfNothingLeadsToTheNext()
    {
        Begin();
        Player.Energy = 50;
        // A countdown of 0 ends at once without giving a point, and one of the full 60 seconds
        // follows.
        Controller.StartEnergyTimer(0);
        Assert.Equal((50, 60f), (Player.Energy, Controller.EnergyTimer!.RemainingTimeSec));
        Close(TimeSpan.FromSeconds(10));
        Assert.InRange(Controller.EnergyTimer!.RemainingTimeSec, 49, 51);
        Host.Step(52, 1);
        Assert.Equal(51, Player.Energy);
    }

    /// <summary>Who passed the old beginning sees the new stages; that energy comes back was decided before.</summary>
    [Fact]
    public void TheTutorialAllowsEnergyToComeBack()
    {
        const string Stage = """{ "$type": "TutorialStage" }""";
        Begin(("Tutorials.Tutorial2_0", Stage), ("Tutorials.Tutorial7", Stage), ("Tutorials.Tutorial8", Stage));
        Player.Energy = 50;
        // While Tutorial7 is present and not complete, missing energy starts no countdown.
        Assert.Null(Controller.EnergyTimer);
        TutorialController.FindByName("Tutorial7")!.IsComplete = TutorialController.FindByName("Tutorial2_0")!.IsComplete = true;
        Close();
        // Reopening takes back the completion of Tutorial7, yet the countdown runs, so the
        // permission cannot hang on that flag alone.
        Assert.NotNull(Controller.EnergyTimer);
        Assert.False(TutorialController.FindByName("Tutorial7")!.IsComplete);
        Assert.Equal(["Tutorial5", "Tutorial6", "Tutorial7"], TutorialController.FindByName("Tutorial2_0")!.Children);
    }

    [Fact]
    public void AmuletsCannotStopTime()
    {
        // A coefficient of -1 would take away the whole 60 seconds. Ten seconds bring 8 to 11
        // points, so a countdown still lasts about a second.
        Begin(("Items.Amulets.Haste", $$"""{ "$type": "FactorAmulet", "LifeTime": 6000, "Action": {{(int)Factor.EnergyRecoverTime}}, "Coefficient": -1 }"""));
        Inventory.AddInventoryItem("Items.Amulets.Haste", 1, false);
        Assert.True(Get<AmuletItemModel>("Items.Amulets.Haste").Use());
        Player.Energy = 50;
        Host.Step(10, 1);
        Assert.InRange(Player.Energy, 58, 61);
    }

    /// <param name="isNew">Energy has been explained since the game was opened.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void TheBarIsFullAtMidnight(bool isNew)
    {
        Begin(isNew ? [("Tutorials.Tutorial7", """{ "$type": "TutorialStage" }""")] : []);
        // The unfinished Tutorial7 holds the countdown back, so this case starts it by hand.
        if (isNew) Controller.StartEnergyTimer(60);
        Player.Energy = 10;
        var now = TimeService.CurSystemTimeDT;
        // One long step leads to 30 seconds before midnight. Energy is set to 10 again because
        // points may have come back on the way. The next 32 seconds hold one period at most, so
        // 100 can only come from the new day.
        Host.Step(1, (float)(now.Date.AddDays(1) - now).TotalSeconds - 30);
        Player.Energy = 10;
        Host.Step(32, 1);
        Assert.Equal(100, Player.Energy);
    }

    [Fact]
    public void ADrinkIsDrunkOnce()
    {
        Begin(("Items.Tea", """{ "$type": "Drink", "Energy": 70 }"""));
        Player.Energy = 50;
        Inventory.AddInventoryItem("Items.Tea", 1, false);
        var tea = Get<EnergyItemModel>("Items.Tea");
        // The first call uses up the only tea, so the second fails and adds nothing. 50 + 70 is
        // 120: a drink may go beyond the full bar.
        Assert.True(Controller.UseEnergyItem(tea));
        Assert.False(Controller.UseEnergyItem(tea));
        Assert.Equal(120, Player.Energy);
    }

    [Fact]
    public void RequestsCountUntilMidnight()
    {
        Begin();
        Controller.OnRequestSent();
        // A failed request takes its count back, so the four calls lead to 1, 0, 1 and 2.
        Controller.OnRequestFailedToSend();
        Controller.OnRequestSent();
        Controller.OnRequestSent();
        Close(TimeSpan.FromMinutes(5));
        Assert.Equal(2, Player.TodayRequestsCount);
        Host.Step(1, 24 * 3600);
        Assert.Equal(0, Player.TodayRequestsCount);
    }

    [Fact]
    public void NewClothesComeChargedAndRunDown()
    {
        Begin(("Settings.RechargeSettingsModel", """{ "$type": "ClothesCharging", "DefaultDurationHours": 1 }"""),
            ("Items.Clothes.Male.Top.Vest", """{ "$type": "Clothing", "Type": 10, "MoneyInc": 0.5 }"""),
            ("Items.Clothes.Male.Boots.Red", """{ "$type": "Clothing", "Type": 12, "MoneyInc": 0.25 }"""));
        Player.Avatar = PlayerInfoModel.AvatarType.Male;
        var (vest, boots) = (Get<ClothingItemModel>("Items.Clothes.Male.Top.Vest"), Get<ClothingItemModel>("Items.Clothes.Male.Boots.Red"));
        foreach (var piece in (ClothingItemModel[])[vest, boots])
        {
            Inventory.AddInventoryItem(piece, 1, false);
            Player.SetDressed(piece.Type, piece.GetFullPath());
        }
        var heard = Listen();
        // A new piece is charged for the default hour; this leaves the boots 600,000 milliseconds,
        // or ten minutes. Both count at first: 1 + 0.5 + 0.25 = 1.75. After 610 seconds the boots
        // drop out, after 3,610 the vest too.
        ClothRechargeController.Recharge(boots, 600_000, true);
        Assert.Equal(GameController.EventType.RechargeCloth, Assert.Single(heard).Type);
        Assert.Equal(1.75f, GlobalModifiers.HOCoinsReward);
        Host.Step(61, 10);
        Assert.Equal(1.5f, GlobalModifiers.HOCoinsReward);
        Host.Step(300, 10);
        Assert.Equal(1, GlobalModifiers.HOCoinsReward);

        Inventory.RemoveInventoryItem(boots, 1, ResourceAnalytics.ItemSpentType.Other);
        Close();
        Assert.Equal(["Items.Clothes.Male.Top.Vest"], Player.GetDressed(vest.Type));
        Assert.Empty(Player.GetDressed(boots.Type));
    }
}

/// <summary>With the whole program, since a desktop window closes without a pause; energy comes back for those who know the lessons.</summary>
public sealed class NewDayTests() : GameTest(player: new PreparedPlayer())
{
    private static PlayerInfoModel Player => PlayerController.Instance.PlayerInfo;

    private void Start()
    {
        Load();
        GameController.Instance.Init();
        PlayerController.Instance.Init();
    }

    /// <summary>The program ends with a word or without one.</summary>
    private void Leave(bool killed = false)
    {
        // A killed program gets no CloseGame, so the next start has only what this save wrote.
        if (killed) InstancesManager.Save(false);
        else CloseGame();
        Restart();
        Start();
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ANewDayFillsTheBarOnce(bool killed)
    {
        Start();
        Player.Energy = 1;
        Host.DeviceTime += TimeSpan.FromDays(1);
        Leave();
        Assert.True(Player.IsMaxEnergy);
        Player.Energy = 1;
        Leave(killed);
        // The same day does not fill the bar again; the limit of 2 leaves room for one point that
        // came back meanwhile. Three starts on two dates make 2 days and 3 sessions.
        Assert.InRange(Player.Energy, 1, 2);
        Assert.Equal((2, 3), (GameController.Instance.GameStats.StartupDays, GameController.Instance.GameStats.NumSessions));
    }

    /// <summary>Only who has not seen the town for so long is asked where they were.</summary>
    [Theory]
    [InlineData(true, 0)]
    [InlineData(false, 3)]
    public void AnOpenGameIsNoAbsence(bool isOpen, int days)
    {
        Start();
        if (isOpen) Host.DeviceTime += TimeSpan.FromDays(3);
        // These steps let the running game meet the moved clock before it closes. In the other
        // case the clock moves only between CloseGame and Restart.
        Host.Step(5);
        CloseGame();
        if (!isOpen) Host.DeviceTime += TimeSpan.FromDays(3);
        Restart();
        Start();
        Assert.Equal(days, GameController.Instance.GameStats.AbsenceDays);
    }
}
