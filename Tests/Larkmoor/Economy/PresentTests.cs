/*
 * Checks the daily calendar and the window that pays presents out. The tests move the days with
 * TimeService.PutForward; Start then runs the entry sequence, which opens the calendar when a
 * present is due, and Take collects it and closes what follows. Presents grow in powers of two, so
 * the number of ropes held tells which days were paid.
 */
namespace Larkmoor.Tests;

/// <summary>The calendar, and the window that shows what was received.</summary>
public sealed class PresentTests : TownTest
{
    private const string Rope = "Items.Rope";

    /// <summary>
    /// Minus binds tighter than the shift: day 1 gives 1 rope, day 2 gives 2, day 14 gives 8192.
    /// </summary>
    public PresentTests() => Begin((DailyBonusModel.Path, $$"""
        { "$type": "DailyBonus", "Descriptions": [{{string.Join(',', Enumerable.Range(1, 14).Select(static i => $$"""{ "Item": { "ItemName": "{{Rope}}", "Count": {{1 << i - 1}} } }"""))}}] }
        """));

    /// <summary>
    /// Throws when two calendars are visible, so each use also checks that there is at most one.
    /// </summary>
    private static DailyBonusWindowController? Calendar => InstancesManager.WindowsManager.VisibleViews.OfType<DailyBonusWindowController>().SingleOrDefault();

    /// <summary>As if the program began anew in the town.</summary>
    private void Start()
    {
        GameController.Instance.GameStats.Init(GameController.Instance);
        InterfaceActivator.instance!.StartWindowsSequence(true);
        Wait(1);
    }

    /// <summary>Two clicks on the same day give one present.</summary>
    private void Take()
    {
        // Kept in a variable because the calendar may have left the visible views by the second
        // click.
        var calendar = Calendar!;
        calendar.GetRewardClick();
        calendar.GetRewardClick();
        Wait(1);
        CloseAll<BoughtWindowViewController>();
        Wait(1);
        Assert.Null(Calendar);
    }

    /// <summary>The first day has none. Days 5 and 9 are missed.</summary>
    [Fact]
    public void FifteenDaysGiveThirteenPresents()
    {
        OpenTown();
        var expected = 0;
        for (var day = 1; day <= 14; day++)
        {
            TimeService.PutForward(TimeSpan.FromDays(1));
            if (day is 5 or 9) continue;
            Start();
            // The places repeat after a week: day 8 is at place 0 again. Missed days shift
            // nothing; on day 6 place 5 is current and pays 32, which makes 47 in all.
            var place = (day - 1) % 7;
            Assert.Equal((DailyBonusDayView.States.Current, false), (Calendar!.DaysGrid!.ChildList[place].SceneObject.Get<DailyBonusDayView>()!.State, Calendar!.closeButton!.Active));
            if (day == 6) Start();  // the game was ended with the calendar open
            Take();
            expected += 1 << day - 1;
            Assert.Equal(expected, Held(Rope));
            Start();
            Assert.Null(Calendar);
        }
    }

    /// <summary>Nobody has closed the game or left it in the background.</summary>
    [Fact]
    public void AGameThatStaysOpenBringsEachDaysPresent()
    {
        OpenTown();
        for (var day = 1; day <= 2; day++)
        {
            Assert.Null(Calendar);
            TimeService.PutForward(TimeSpan.FromDays(1));
            Wait(1);
            Go("Elsewhere");
            Go("Map");
            Wait(1);
            Take();
            // 1 after the first day, 1 + 2 = 3 after the second.
            Assert.Equal((1 << day) - 1, Held(Rope));
        }
    }

    /// <summary>Somebody has looked a year ahead once, and taken that day's present.</summary>
    [Fact]
    public void AClockThatWasAheadIsExcusedOnce()
    {
        OpenTown();
        TimeService.PutForward(TimeSpan.FromDays(365));
        Start();
        Take();
        // 365 - 363 leaves the clock 2 days after the start, far behind the day of the last
        // present.
        TimeService.PutForward(TimeSpan.FromDays(-363));
        Start();
        Assert.Equal("ID_Text_MessageBox_TimeTravelling", Open<MessageBoxViewController>().Single().MessageInfo.idMessageText);
        CloseAll<MessageBoxViewController>();
        CloseAll<DailyBonusWindowController>();
        Start();
        Assert.Null(Calendar);
        TimeService.PutForward(TimeSpan.FromDays(1));
        Start();
        Take();
    }

    /// <summary>However its window closes, a present that flies is paid.</summary>
    [Fact]
    public void ClosingAllWindowsLetsThePresentFly()
    {
        OpenTown();
        var window = InstancesManager.WindowsManager.CreateWindow<BoughtWindowViewController>(new BoughtWindowStarter(new InventoryModel.Item(Rope, 3), ResourceAnalytics.ItemType.NPC, noDrop: false, onlyShow: false))!.View!;
        window.Show();
        Wait(1);
        // Nothing is paid while the window is still open; the 3 ropes arrive after it has been
        // closed.
        Assert.Equal(0, Held(Rope));
        window.CloseAllChain();
        Wait(5);
        Assert.Equal(3, Held(Rope));
    }

    /// <summary>
    /// Nine presents stand in rows of 5 and 4; twenty need 6 columns and scrolling. Equal ropes are
    /// not merged, so the table has as many children as there are items.
    /// </summary>
    [Theory]
    [InlineData(1, 1, false)]
    [InlineData(4, 2, false)]
    [InlineData(9, 5, false)]
    [InlineData(20, 6, true)]
    public void APresentFillsItsPage(int count, int columns, bool scrolls)
    {
        OpenTown();
        var items = Enumerable.Range(0, count).Select(static _ => new InventoryModel.Item(Rope, 1)).ToList();
        var window = InstancesManager.WindowsManager.CreateWindow<BoughtWindowViewController>(new BoughtWindowStarter(items, default, noDrop: true, onlyShow: true))!.View!;
        Assert.Equal((columns, scrolls, count), (window.table!.Columns, window.scrollView!.SceneObject.Active, window.table.ChildList.Count));
    }
}
