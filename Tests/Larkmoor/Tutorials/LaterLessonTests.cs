/*
 * Reopens single tutorial stages by clearing their IsComplete, brings about the moment each one
 * waits for, and checks when its bubble comes and what ends it. The stages are cleared before
 * Enter, so that the town starts with them still open. VisitCottage, WinCups and Play lead to the
 * moment, while TapShown and LayTheFirstPipe do what the lesson asks. Further tests set an open
 * lesson against a reload, an empty purse, the Escape key, a tap on the town and a due offer.
 */
using Larkmoor.BackEnd;
using Larkmoor.Cottage;
using Larkmoor.Events;
using Larkmoor.Guilds;
using Larkmoor.MiniGames.Flow;
using Larkmoor.Social;

namespace Larkmoor.Tests;

/// <summary>Lessons that come once, each at its moment. The player clicks on what is pointed at.</summary>
public sealed class LaterLessonTests() : VisitTest(player: new() { Level = 22, Coins = 3000, Date = new(2029, 3, 1, 10, 0, 0, DateTimeKind.Utc) })
{
    // Targets that no longer exist are passed over; null means that nothing is pointed at.
    private static SceneObject? Shown => TutorialArrow.Windows.Keys.FirstOrDefault(static thing => thing.Exists);

    [Theory]
    [InlineData("cottage", "TargetTutorialPlayerRoom1", "TargetTutorialPlayerRoom2", "TargetTutorialPlayerRoom3", "TargetTutorialPlayerRoom4")]
    [InlineData("gift", "NewGiftTutorial")]
    [InlineData("prize", "TargetTutorialBattlePassReward")]
    [InlineData("bingo", "TargetTutorialBingo2")]
    [InlineData("pipes", "TargetTutorialFlow")]
    public void ALessonComesAtItsMomentAndEndsWithItsDeed(string moment, params string[] stages)
    {
        foreach (var stage in stages) TutorialController.FindByName(stage)!.IsComplete = false;
        Player.Coupons = 1000;
        Enter();
        Host.Step(600);
        CloseWindows();  // a tournament has begun
        switch (moment)
        {
            case "cottage":
                VisitCottage();
                break;
            case "gift":
                Assert.True(Host.StepUntil(static () => PlayfabController.Instance.Logged && GiftsController.IsExists, 1000));
                GiftsController.Instance.FriendRequestGiftsData.ShowMyGiftRequestAlert = true;
                break;
            case "prize": WinCups(); break;
            case "bingo": Play(MiniGameType.Bingo); break;
            default:
                Play(MiniGameType.Flow);
                Arrive("FlowGame");
                Host.Step(3);
                // LayTheFirstPipe needs this tube later on, so its absence is reported here and
                // not in the middle of the lesson.
                Assert.NotNull(((FlowGame)UniversalController.Instance.Game!).Board.TutorialTube);
                break;
        }
        // The stages are taken in order, and each has to end before the next is awaited: "cottage"
        // goes through four of them, the other moments through one.
        foreach (var stage in stages)
        {
            Assert.True(Host.StepUntil(static () => TutorialMessage.CurrentWindow is LessonBubble { IsVisible: true }, 3000), $"{stage} does not come");
            // A "{0}" left in the text would mean that the bubble was shown before its value was
            // filled in.
            Assert.DoesNotContain("{0}", TutorialMessage.CurrentWindow!.Message!.Text, StringComparison.Ordinal);
            // Showing the lesson must not complete it; only the deed below may.
            Assert.False(TutorialController.IsComplete(stage));
            Host.Step(90);
            LessonView.AssertNothingIsHidden(Host);
            // A pipe is drawn across several cells, which a single tap on the target cannot do.
            if (moment == "pipes") LayTheFirstPipe();
            else TapShown();
            Assert.True(Host.StepUntil(() => TutorialController.IsComplete(stage), 1200), $"{stage} does not end");
        }
    }

    /// <summary>As when another device's game is taken over: there is no round that could be asked.</summary>
    [Fact]
    public void LessonsThatWaitLeaveAGameThatLoadsAnewAlone()
    {
        // This leaves one lesson waiting for a game of pipes while everything is loaded again. The
        // only thing checked in the end is that no errors were reported on the way.
        TutorialController.FindByName("TargetTutorialFlow")!.IsComplete = false;
        Enter();
        LarkmoorGameSettings.ReloadGame();
        while (LarkmoorGameSettings.Loading) Host.Step(1, 0.25f);  // they look at the game several times a second
        Assert.Empty(TakeErrors());
    }

    /// <summary>The order is paid, and nothing is left for a choice.</summary>
    [Fact]
    public void NobodyIsToldToChooseWhatTheyCannotPay()
    {
        foreach (var stage in (string[])["TargetTutorialPlayerRoom2", "TargetTutorialPlayerRoom3", "TargetTutorialPlayerRoom4"]) TutorialController.FindByName(stage)!.IsComplete = false;
        Enter();
        VisitCottage();
        // The purse is emptied before the corner is tapped, so the shop opens for a player with no
        // coupons at all.
        Player.Coupons = 0;
        Host.Tap(PlayerRoom.Inst!.View!.Markers.First(static marker => marker.Slot.Name == "Fireplace").GetBelow<Button>()!.SceneObject);
        Assert.True(Host.StepUntil(static () => Speaks, 600));
        TapShown();
        Assert.True(Host.StepUntil(static () => Shop is { State: ViewController.WindowState.Visible }, 3000));
        // Silence can only be checked by waiting: a bubble that comes late still has these 120
        // frames to show itself.
        Host.Step(120);
        Assert.False(Speaks);
        Host.Tap(Shop!.SelectButton!.SceneObject);
        Assert.True(Host.StepUntil(static () => Speaks, 600), "The way home is not shown");
        // The third stage was passed over and not ticked off, although a bubble speaks again.
        Assert.False(TutorialController.IsComplete("TargetTutorialPlayerRoom3"));
    }

    [Fact]
    public void TheFirstOrderEndsItsLessonWhicheverCornerWasLookedAtBefore()
    {
        TutorialController.FindByName("TargetTutorialPlayerRoom2")!.IsComplete = false;
        Enter();
        VisitCottage();
        foreach (var corner in (string[])["Seat", "Fireplace"])
        {
            Host.Tap(PlayerRoom.Inst!.View!.Markers.First(marker => marker.Slot.Name == corner).GetBelow<Button>()!.SceneObject);
            Assert.True(Host.StepUntil(static () => Speaks, 600));
            // "Seat" is only looked at and left with Escape, and "Fireplace" is ordered by
            // following the pointer. The bubble has to speak at both, and the stage must be
            // complete after the second.
            if (corner == "Seat") Host.Press(KeyCode.Escape);
            else TapShown();
            Host.Step(120);
        }
        Assert.True(TutorialController.IsComplete("TargetTutorialPlayerRoom2"));
    }

    // Read anew at each call, so it can serve as a condition for StepUntil; it is false when there
    // is no window or one of another kind.
    private static bool Speaks => TutorialMessage.CurrentWindow is LessonBubble { Exists: true, IsVisible: true };
    private static ItemShopView? Shop => InstancesManager.WindowsManager.VisibleViews.OfType<ItemShopView>().FirstOrDefault();

    private void TapShown()
    {
        // The pointer may rest on something that merely contains the button, so the button below
        // it is preferred and the thing itself is the fallback. With nothing shown no tap is made,
        // and the caller notices by the step that does not follow.
        if (Shown is { } thing) Host.Tap(thing.GetBelow<Button>()?.SceneObject ?? thing);
    }

    private void VisitCottage()
    {
        // Expects to start in the town. The wait lets announcements open first, for a window
        // closed too early could be followed by one that covers the cottage.
        Host.Step(120);
        CloseWindows();  // the tournament is announced
        Tap(Place("LarkCottage"));
        Assert.True(Host.StepUntil(static () => Door is { IsVisible: true, State: ViewController.WindowState.Visible }, 600));
        Host.Tap(Door!.buttons[0].GetBelow<Button>()!.SceneObject);
        Arrive("PlayerRoomBaseScene");
    }

    [Fact]
    public void ThePlayerMayTurnToTheTownWhileSomebodyExplains()
    {
        TutorialController.FindByName("OptionsTutorial")!.IsComplete = false;
        Enter();
        Host.Step(600);
        CloseWindows();
        Assert.True(Host.StepUntil(static () => TutorialMessage.CurrentWindow is LessonBubble { IsVisible: true }, 3000));
        // The bubble is still up at this point, so the tap has to reach the tower behind it to
        // open the preview.
        Tap(Place("ClockTower"));
        Assert.True(Host.StepUntil(static () => Preview is { State: ViewController.WindowState.Visible }, 300));
        Host.Press(KeyCode.Escape);
        Assert.True(Host.StepUntil(static () => Preview is null, 300));
    }

    [Fact]
    public void NobodyOffersAnythingWhileSomebodyExplains()
    {
        TutorialController.FindByName("NewGiftTutorial")!.IsComplete = false;
        CurrentGameState.Instance.GetModel<SmartOffersModel>(SmartOffersModel.Path)!.Data.QuietUntil = 0;
        Enter();
        Host.Step(600);
        CloseWindows();
        // The offer and the gift lesson are made due together. The bubble must come within 60
        // frames and still speak 300 frames later, which it would not if an offer had taken its
        // place.
        SmartOffersController.Instance.CurrentOffer!.QuestsCompletes = 100;  // it is due again
        GiftsController.Instance.FriendRequestGiftsData.ShowMyGiftRequestAlert = true;
        Assert.True(Host.StepUntil(static () => Speaks, 60));
        Host.Step(300);
        Assert.True(Speaks);
    }

    private static PlayerRoomMenuView? Door => InstancesManager.WindowsManager.VisibleViews.OfType<PlayerRoomMenuView>().FirstOrDefault();

    /// <summary>In a guild of one's own.</summary>
    private void WinCups()
    {
        var founded = false;
        Assert.True(Host.StepUntil(static () => PlayfabController.Instance.Logged, 1000));
        // The name is "Us " and 17 digits of a fresh GUID, 20 characters in all, so that repeated
        // runs do not found the same guild twice.
        GuildsController.Instance.CreateGuild($"Us {Guid.NewGuid():N}"[..20], "", "", "English", false, _ => founded = true, null);
        // The guild's callback alone is not enough: the tournament must be running, its check
        // finished and its quests present before cups are added.
        Assert.True(Host.StepUntil(() => founded && QuestSetController.Instance is { IsTournamentActive: true, CheckInProgress: false, Quests.Count: > 0 }, 3000));
        for (var i = 0; i < 3; i++)
        {
            QuestSetController.Instance.AddCheatCups();
            Host.Step(120);
        }
        // The goal is the first reward level, since the prize lesson needs something that can be
        // collected.
        Assert.True(Host.StepUntil(static () => QuestSetController.Instance.PersonalCups >= QuestSetController.Instance.CurrentQuestSet!.RewardLevels[0].Points, 3000), $"{QuestSetController.Instance.PersonalCups} cups");
        CloseWindows();
        Assert.NotNull(GuildStarter.ShowWindow(startTab: GuildView.GuildCategories.Quests));
    }

    private static void LayTheFirstPipe()
    {
        var game = (FlowGame)UniversalController.Instance.Game!;
        var tube = game.Board.TutorialTube!;
        // Calls the game's own cell handlers in the order of a drag: down on the start, over each
        // cell of the valid path, up at the end. Needs a board that has a TutorialTube.
        game.OnCellDown(tube.Start!);
        foreach (var cell in tube.ValidPath) game.OnCellOver(cell);
        game.OnCellUp(tube.End!);
    }

    private static void Play(MiniGameType game)
    {
        // The location is mounted first because LaunchScene is not told which one to start. The
        // method returns once the launch is accepted; waiting for the scene is left to the caller.
        UniversalController.Instance.MountLocationAndSectorModelByLocationModel(Map.Locations.First(place => place.MiniGameType == game));
        Assert.True(UniversalController.Instance.LaunchScene(false));
    }
}
