/*
 * Changes the day's tasks while the diary showing them is open, and checks that rows, prices and
 * rewards keep up. OpenWith first swaps tasks until the wanted ones are listed, then opens the
 * diary; after that the tests tap buttons on the rows and let the host step until windows and
 * animations are through. Rows and Row read the page anew at each use, so they show what a task's
 * row has become, while a row kept in a variable may come to show another task.
 */
using Larkmoor.DailyQuests;

namespace Larkmoor.Tests;

/// <summary>The day's tasks go on counting while they are looked at.</summary>
public sealed class OpenDiaryTests() : VisitTest(player: new() { Level = 6, Crystals = 10 })
{
    private const string Others = "DailyQuests.Others", Learning = "DailyQuests.Learning";

    private static DailyQuestController Tasks => DailyQuestController.Instance;
    private static DailyQuestsWindow Page => WindowOf<DiaryView>()!.dailyQuestsTab!;
    /// <summary>Draws until these are among the tasks, and looks at them.</summary>
    private void OpenWith(params string[] wanted)
    {
        Enter();
        // Each draw swaps the first small task that is not wanted, so wanted ones that have turned
        // up stay. With nothing wanted there is no draw. After 500 draws the loop gives up without
        // a word, and the test fails later, when Row finds nothing.
        for (var draws = 0; draws < 500 && wanted.Except(Tasks.Quests.Select(static task => task.GetFullPath())).Any(); draws++)
            Tasks.UpdateQuest(Tasks.Quests.Find(task => task is not RepeatedDailyQuest && !wanted.Contains(task.GetFullPath())));
        DailyQuestsButton.OpenDiary();
        Host.Step(60);
    }

    private static List<DailyQuestRow> Rows => AllIn<DailyQuestRow>(Page.grid!);
    private static DailyQuestRow Row(string task) => Rows.Find(row => row.DailyQuest!.GetFullPath() == task)!;

    // Collects a done task as a player would: the window with the reward has to be visible before
    // Escape can close it, and the steps after that let the page settle.
    private void Take(DailyQuestRow row)
    {
        Host.Tap(row.getButton!);
        Assert.True(Host.StepUntil(static () => WindowOf<BoughtWindowViewController>() is { State: ViewController.WindowState.Visible }, 300));
        Host.Press(KeyCode.Escape);
        Host.Step(240);
    }

    [Fact]
    public void TwoCollectedTasksCompleteTheThird()
    {
        OpenWith(Others);
        // ToList settles on both rows before the first is collected; a lazy query would look at
        // the rows again afterwards, when they may show something else.
        foreach (var row in Rows.Where(static row => row.DailyQuest!.GetFullPath() != Others).Take(2).ToList())
        {
            // The counter is filled directly in place of playing the task. The event after it
            // carries nothing to count and only gives the game an occasion to notice.
            row.DailyQuest!.DailyQuestData.Counter = row.DailyQuest.Target;
            GameController.Instance.Notify(null, GameController.EventType.None);
            Take(row);
        }
        var last = Row(Others);
        Assert.Equal(("2/2", true, false), (last.progressLabel!.Text, last.getButton!.Active, last.updateButton!.Active));
        var pearls = PlayerController.Instance.CountOf("Items.Others.Pearl");
        Take(last);
        Assert.Equal(pearls + 3, PlayerController.Instance.CountOf("Items.Others.Pearl"));
        Host.Press(KeyCode.Escape);
        Host.Step(300);
        Assert.Null(WindowOf<DiaryView>());  // there is no news left for which it would open by itself
    }

    [Fact]
    public void APearlThatFliesIsGoneWithItsPage()
    {
        OpenWith(Learning);
        var (diary, air) = (WindowOf<DiaryView>()!, Page.dailyQuestRowLeft!.topPanel!.Transform);
        // The task counts experience, so gaining exactly its target completes it.
        Player.Experience += Row(Learning).DailyQuest!.Target;
        Host.Tap(Row(Learning).getButton!);
        Assert.True(Host.StepUntil(static () => WindowOf<BoughtWindowViewController>() is { State: ViewController.WindowState.Visible }, 300));
        Host.Press(KeyCode.Escape);
        Assert.True(Host.StepUntil(() => air.ChildCount > 0 && air[0].SceneObject.Active, 300));
        // The pearl is on its way as a child of the top panel. Leaving the page in mid-flight must
        // remove it, or it would still hang there on return.
        Host.Step(40);
        diary.OpenLastHeading();
        Host.Step(60);
        diary.OnDailyQuestsClick();
        Host.Step(60);
        Assert.Equal(0, air.ChildCount);
    }

    /// <summary>Experience lands while the player hesitates.</summary>
    [Theory]
    [InlineData("")]
    [InlineData("Items.Amulets.SweetTooth")]
    public void ADoneTaskIsNotSwappedForCrystalsOrPralines(string amulet)
    {
        var (player, praline) = (PlayerController.Instance, GameController.Instance.GameSettings!.GiftingResource);
        player.Inventory.AddInventoryItem(praline, 5, false);
        // The amulet has to work before the diary opens: with it the swap is paid in pralines, and
        // the buy button leads to a further window instead of taking crystals.
        if (amulet != "") Assert.True(player.UseAmulet(CurrentGameState.Instance.GetModel<AmuletItemModel>(amulet)!));
        OpenWith(Learning);
        Host.Tap(Row(Learning).updateButton!);
        Host.Step(60);
        Assert.NotNull(WindowOf<UpdateDailyQuestWindow>());
        if (amulet != "")
        {
            Host.Tap(WindowOf<UpdateDailyQuestWindow>()!.buyButton!.SceneObject);
            Host.Step(60);
            Assert.NotNull(WindowOf<ItemsChangeViewController>());
        }
        // Counted as late as possible, with the last window open, so that a praline taken while
        // the windows close would show.
        var held = player.CountOf(praline);
        Player.Experience += Row(Learning).DailyQuest!.Target;
        Host.Step(60);
        Assert.Equal((null, null), ((object?)WindowOf<UpdateDailyQuestWindow>(), (object?)WindowOf<ItemsChangeViewController>()));
        Assert.Equal((10, held, true), (Player.Crystals, player.CountOf(praline), Row(Learning).getButton!.Active));
    }

    /// <summary>The amulet for more pearls ends. A task that is done has promised them.</summary>
    [Fact]
    public void AnOpenTaskPaysWhatItShowsNow()
    {
        const string Whisper = "Items.Amulets.ThirdPearl";
        Assert.True(PlayerController.Instance.UseAmulet(CurrentGameState.Instance.GetModel<AmuletItemModel>(Whisper)!));
        OpenWith(Others, Learning);
        Player.Experience += Row(Learning).DailyQuest!.Target;
        // Cancelled only after Learning is done. That task keeps the 4 pearls it showed, while
        // Others, still open, falls back from 4 to 3.
        PlayerController.Instance.Modifiers.CancelAmulet(Whisper);
        Host.Step(60);
        Assert.Equal(("4", "3"), (Pearls(Learning), Pearls(Others)));

        static string Pearls(string task) => AllIn<ItemsListTemplate>(Row(task).presentGrid!).Find(static cell => cell.Model!.Name == "Pearl")!.count!.Text;
    }

    [Fact]
    public void NewTasksThatComeIntoTheOpenDiaryAreNoNews()
    {
        OpenWith();
        var yesterday = Rows.ConvertAll(static row => row.DailyQuest);
        // The day turns with the diary open. The player sees the new tasks at once, so the flag
        // that announces a changed list must stay down.
        TimeService.PutForward(TimeSpan.FromDays(1));
        Host.Step(60);
        Assert.Empty(Rows.ConvertAll(static row => row.DailyQuest).Intersect(yesterday));
        Assert.False(Tasks.DailyQuestListChanged);
    }

    /// <summary>What happens meanwhile does not break off the change.</summary>
    [Fact]
    public void ATaskThatIsBeingSwappedMakesRoomAllTheSame()
    {
        OpenWith(Learning);
        // Kept in a variable because Row(Learning) finds nothing once the swap is through.
        var row = Row(Learning);
        Host.Tap(row.updateButton!);
        Host.Step(60);
        Host.Tap(WindowOf<UpdateDailyQuestWindow>()!.buyButton!.SceneObject);
        Host.Step(10);
        // Ten steps into the swap the experience moves the counter of the very task that is
        // leaving. The row must still end with another task, at full opacity and size, and the
        // swap must cost its 2 crystals once.
        Player.Experience += 10;
        Host.Step(180);
        Assert.NotEqual(Learning, row.DailyQuest!.GetFullPath());
        Assert.Equal((8, 1f, Vector3.One), (Player.Crystals, row.UIWidget!.Alpha, row.Transform.LocalScale));
    }
}
