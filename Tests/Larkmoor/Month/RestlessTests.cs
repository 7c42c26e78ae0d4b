/*
 * Feeds the game random input and fails on any logged error but the one that CheckLog lets pass.
 * The test enters the town, repeats Act for some minutes of game time, then calls Rest to undo
 * what was disturbed and taps the clock tower, which has to open something. Act makes a single
 * input or, rarely, plays a longer scene that starts and ends with Rest. Whenever the host has
 * ended, Return starts the game again. The choices are drawn from hand, and deeds tells a failure
 * message what came before.
 */
using System.Globalization;
using Larkmoor.Events;
using Larkmoor.MiniGames.MemoryCards;
using Larkmoor.Services;

namespace Larkmoor.Tests;

/// <summary>
/// Somebody who clicks, drags and types at random while the window changes and services fail. Nothing may go wrong, and afterwards the town has to answer.
/// <c>RESTLESS=1-5</c> plays ten minutes with each of these seeds instead of a short while with one.
/// </summary>
public abstract class RestlessTests(int level) : VisitTest(player: new()
{
    Level = level, Coins = 5000, Crystals = 60, Quest = quests[level], HasSeasons = true, HasOffers = true, HasNews = true, Awards = true, MayRate = true,
    Monsters = level < 8 ? [] : ["NPC.Enemies.Fairy.Fairy_Moss"],
    Items = { ["Items.HOTools.Magnet"] = 5, ["Items.Drinks.Coffee"] = 20, ["Items.Weapon.Poison"] = 5, ["Items.Materials.Herbs"] = 10, ["Items.Amulets.Noel"] = 1 },
})
{
    /// <summary>Where somebody of that level stands.</summary>
    private static readonly Dictionary<int, string> quests = new() { [1] = "Meeting_PineCharm", [8] = "YesterdaysProphecy", [15] = "SameViewTwice", [30] = "GreatDragonStays" };
    private static readonly (int Width, int Height)[] sizes = [(1024, 768), (1366, 768), (2560, 1080), (800, 600), (1280, 1024)];
    // Escape stands here three times among twelve, so a quarter of the key presses try to close or
    // leave something.
    private static readonly KeyCode[] keys = [KeyCode.Escape, KeyCode.Escape, KeyCode.Escape, KeyCode.Enter, KeyCode.Tab, KeyCode.Space, KeyCode.Backspace, KeyCode.Up, KeyCode.Down, KeyCode.Left, KeyCode.Right, KeyCode.Delete];
    private static readonly string[] services = ["blobs", "RunFunction", "WriteRecords", "ReadInventory", "LoginWithDevice", "chat"];

    private const float ShortMinutes = 1, LongMinutes = 10;
    private readonly List<string> deeds = [];
    // The order of draws is part of a run: one draw more or less changes everything that follows
    // under the same seed.
    private Random hand = new(0);

    // Without the variable there is one row, seed 1 for one minute. A value of 4-6 gives seeds 4,
    // 5 and 6 for ten minutes each, both ends included. A lone 7 has no second part and counts as
    // not set, so a single seed is written 7-7.
    public static TheoryData<int, float> Seeds => Asked is { } seeds ? [.. seeds.Select(static seed => (seed, LongMinutes))] : [(1, ShortMinutes)];

    /// <summary>None when only a short while is to be played.</summary>
    internal static IEnumerable<int>? Asked => AskedBy("RESTLESS");

    /// <summary>The seeds in a variable like <c>1-5</c>; none when it is not there.</summary>
    internal static IEnumerable<int>? AskedBy(string variable) => Environment.GetEnvironmentVariable(variable)?.Split('-') is [var first, var last]
        ? Enumerable.Range(int.Parse(first, CultureInfo.InvariantCulture), int.Parse(last, CultureInfo.InvariantCulture) - int.Parse(first, CultureInfo.InvariantCulture) + 1) : null;

    [Theory]
    [MemberData(nameof(Seeds))]
    public void NothingGoesWrongAndTheTownAnswers(int seed, float minutes)
    {
        hand = new Random(seed);
        Luck.Seed(seed);
        GoToTown();
        var end = Host.DeviceTime.AddMinutes(minutes);
        while (Host.DeviceTime < end)
        {
            Act();
            // Between 1 and 44 steps, as the upper bound is excluded, so input also meets windows
            // that are still opening or closing.
            Host.Step(hand.Next(1, 45));
            if (Host.Ended) Return();
            CheckLog();
        }
        Rest();
        Tap(Place("ClockTower"));
        Assert.True(Host.StepUntil(static () => Preview is not null || MapSector.OpenMenu is not null, 600), $"The town does not answer after {Last}");
    }

    /// <summary>Everything works again, and there is a way home.</summary>
    private void Rest()
    {
        Note("rest");
        // Services, mouse, window and size are put right before the way home is tried, since
        // ComeToTown depends on working input. The 600 steps let running changes settle, and the
        // game may still end during them.
        Services.Faults.Clear();
        Host.Mouse.Up();
        Host.Restore();
        Host.Resize(1024, 768);
        Host.Step(600);
        if (Host.Ended) Return();
        ComeToTown();
        CheckLog();
    }

    private string Last => string.Join("; ", deeds.TakeLast(25));
    private void Note(string deed) => deeds.Add(deed);

    private void CheckLog()
    {
        var errors = TakeErrors().FindAll(static error => !error.StartsWith("Failed to set cur device id", StringComparison.Ordinal));  // a service was to fail
        Assert.True(errors.Count == 0, $"{string.Join('\n', errors)}\nafter {Last}\n{Host.Log.LastOrDefault(static line => line.Kind is LogKind.Error or LogKind.Exception)?.Stack}");
    }

    // Each reading draws a new point within the current screen size. Act therefore keeps it in a
    // variable, so that the noted place is the one clicked.
    private Vector2 Anywhere => new(hand.Next(Screen.Width), hand.Next(Screen.Height));

    private void Act()
    {
        // The long scenes take 150 of 10,000 draws, half a percent each: 120, for example, runs a
        // round out of time. Anything from 150 up goes on to the second draw.
        switch (hand.Next(10_000))
        {
            case < 50: LoseWithoutCoins(LoseADuel); return;
            case < 100: LoseWithoutCoins(RunOutOfTime); return;
            case < 150: LookIntoASeason(tower: hand.Next(2) == 0); return;
        }
        // The limits add up: below 45 is a tap on a button, 45 to 59 a click anywhere, 60 to 69 a
        // drag, and so on to 99, which mends the services. A changed limit also changes the share
        // of the case after it.
        switch (hand.Next(100))
        {
            case < 45: ClickSomething(); break;
            case < 60:
                var place = Anywhere;
                // Noted before the click, so that a failure during it still names it.
                Note($"click {place}");
                Host.Mouse.Click(place);
                break;
            case < 70:
                var (from, to) = (Anywhere, Anywhere);
                Note($"drag {from} {to}");
                Host.Mouse.Drag(from, to, hand.Next(2, 20));
                break;
            case < 75:
                Note("wheel");
                Host.Mouse.Wheel(hand.Next(-5, 6));
                break;
            case < 90:
                var key = keys[hand.Next(keys.Length)];
                Note($"{key}");
                Host.Press(key);
                break;
            case < 92:
                // Holds markup, a percent sign and a format placeholder, which would show up where
                // typed text is taken for a pattern.
                Host.Type("x<b>%{0}");
                break;
            case < 95:
                var (width, height) = sizes[hand.Next(sizes.Length)];
                Note($"{width} x {height}");
                Host.Resize(width, height);
                break;
            case < 97:
                Note("minimise");
                Host.Minimise();
                // The game runs on for 1 to 299 steps while minimised, and is restored before
                // anything else is done.
                Host.Step(hand.Next(1, 300));
                Host.Restore();
                break;
            case < 99:
                var service = services[hand.Next(services.Length)];
                var kind = Enum.GetValues<FaultKind>()[hand.Next(Enum.GetValues<FaultKind>().Length)];
                Note($"{service} {kind}");
                Services.Faults.Set(service, kind, 5);
                break;
            default:
                Note("services mended");
                Services.Faults.Clear();
                break;
        }
    }

    /// <summary>Loses with nothing to pay for another try, asks for one all the same, and clicks on what that opens.</summary>
    private void LoseWithoutCoins(Func<BuyButton?> lose)
    {
        Rest();
        var coins = Player.Coins;
        // Gives LoseADuel or RunOutOfTime, since the callers pass the methods themselves.
        Note(lose.Method.Name);
        if (lose() is { } more)
        {
            // Emptied only once the window of the loss is open, so that the tap asks for a try
            // that cannot be paid.
            Player.Coins = 0;
            Host.Tap(more.SceneObject);
            for (var i = 0; i < 12 && !Host.Ended; i++)
            {
                Host.Step(hand.Next(1, 45));
                ClickSomething();
                CheckLog();
            }
        }
        Rest();
        Player.Coins += coins;
    }

    /// <summary>Is gone within a second from a road or a tower that has something to pay.</summary>
    private void LookIntoASeason(bool tower)
    {
        Rest();
        if (Player.Level < OwingSeason.MinLevel(tower)) return;
        Note(tower ? "the tower" : "the road");
        OwingSeason.Begin(tower);
        Assert.True(tower ? OwlController.GoToOwl() : RoadCampaignOrchestra.GoToRoad());
        Assert.True(Host.StepUntil(static () => Scenes.ActiveName != "Map" && !LevelsManager.IsLevelLoading, 2000));
        // None to five clicks with at most nine steps before each, so the visit may end while the
        // scene is still setting itself up.
        for (var i = hand.Next(6); i > 0; i--)
        {
            Host.Step(hand.Next(1, 10));
            ClickSomething();
        }
        // Half the visits end by restarting the game though it still runs, the others by going
        // home. The draw comes first in the condition, so it is made even when the host has ended.
        if (hand.Next(2) == 0 || Host.Ended) Return();
        Rest();
    }

    // Null when no idle enemy is on the map; LoseWithoutCoins then skips the clicking.
    private BuyButton? LoseADuel()
    {
        if (NPCGenerator.Instance.npcData.NPCList.Find(static state => state.MonsterState == Larkmoor.Map.Monster.State.Idle && state.NPCPath.StartsWith("NPC.Enemies", StringComparison.Ordinal)) is not { } monster) return null;
        Assert.True(Map.StartMonsterBattle(monster));
        Arrive("MemoryCardsGame");
        ((MemoryCardsGame)UniversalController.Instance.Game!).GameFail(0);
        return Await<BattleFailedView>().retryButton;
    }

    // Null when no place is open or the round has no running clock, for only a timed round can be
    // lost this way.
    private BuyButton? RunOutOfTime()
    {
        var open = Map.Locations.Where(static place => MapController.IsLocationWithGame(place) && MapController.IsLocationAvailable(place)).ToList();
        if (open.Count == 0) return null;
        UniversalController.Instance.MountLocationAndSectorModelByLocationModel(open[hand.Next(open.Count)]);
        Assert.True(UniversalController.Instance.LaunchScene(false));
        Assert.True(Host.StepUntil(static () => Scenes.ActiveName != "Map" && !LevelsManager.IsLevelLoading, 2000));
        Host.Step(300);
        if (UniversalController.Instance.Game is not { Playable: true, Timer: { Paused: false } clock } game || !game.IsTimeRemaining()) return null;
        PlayerController.Instance.Inventory.RemoveInventoryItem(TimeHint.Path, 0, ResourceAnalytics.ItemSpentType.Use);
        // One second more than is left: with 90 remaining the clock moves by 91, past the end and
        // not just up to it.
        clock.Advance(clock.RemainingTimeSec + 1);
        return Await<TimeIsUpViewController>().buyButton;
    }

    // Waits up to 600 steps for a window of this type that has finished opening; one still on its
    // way does not count. The lambda fills the variable, so it is set once the assertion holds.
    private T Await<T>() where T : ViewController
    {
        T? window = null;
        Assert.True(Host.StepUntil(() => (window = InstancesManager.WindowsManager.VisibleViews.OfType<T>().FirstOrDefault()) is { State: ViewController.WindowState.Visible }, 600), $"No {typeof(T).Name} after {Last}");
        return window!;
    }

    /// <summary>A button of the foremost window, or something in the scene.</summary>
    private void ClickSomething()
    {
        // Buttons of all visible windows go into one list, so a window with many buttons is
        // clicked more often than one with few. With none there is neither a click nor a note.
        var buttons = new List<Button>();
        foreach (var window in InstancesManager.WindowsManager.VisibleViews.Where(static window => window.IsVisible)) window.AllBelow(buttons);
        if (buttons.Count == 0) return;
        var button = buttons[hand.Next(buttons.Count)];
        Note($"{button.GetUpwards<ViewController>()?.SceneObject.Name}/{button.SceneObject.Name}");
        try { Host.Tap(button.SceneObject); }
        catch (InvalidOperationException) { }  // out of reach
    }

    /// <summary>The game was closed.</summary>
    private void Return()
    {
        Note("the game again");
        // Each pass waits for loading and then answers a message box with any button. That may be
        // the wrong one and bring the question back, hence the repeats; the twentieth pass fails.
        var patience = 20;
        // Cleared before the restart, or loading would meet the same failing services again.
        Services.Faults.Clear();
        Restart();
        while (LarkmoorGameSettings.State != LarkmoorGameSettings.LoadingState.Finished)
        {
            Host.StepUntil(static () => LarkmoorGameSettings.State == LarkmoorGameSettings.LoadingState.Finished, 2000);
            if (InstancesManager.WindowsManager.VisibleViews.OfType<MessageBoxViewController>().FirstOrDefault() is { } question) PressAny(question);
            Assert.True(--patience > 0, $"The game is {LarkmoorGameSettings.State} under {string.Join(' ', InstancesManager.WindowsManager.VisibleViews.Select(static w => w.SceneObject.Name))} after {Last}");
        }
        GoToTown();
    }

    // Asks the levels manager directly and so needs no free path through open windows, unlike
    // ComeToTown.
    private void GoToTown()
    {
        InstancesManager.LevelsManager!.useFading = true;  // a round ends when the cover comes
        Assert.True(InstancesManager.LevelsManager.GoTo("Map"));
        Arrive("Map");
    }

    /// <summary>As anybody gets there: by Escape, and by answering what asks.</summary>
    private void ComeToTown()
    {
        for (var i = 0; i < 200; i++)
        {
            // All three are needed: the map may be the active scene before the arrival is over, or
            // lie under a window.
            if (Scenes.ActiveName == "Map" && HasArrived && !InstancesManager.WindowsManager.IsNonInitialWindowsExist) return;
            var front = InstancesManager.WindowsManager.VisibleViews.FirstOrDefault(static window => window is { IsVisible: true, InputBlockNeeded: true });
            // Loading is waited out first. Message boxes get a button at once; other blocking
            // windows get Escape on passes 0 and 1 and a button on pass 2, in case Escape does not
            // close them. With no such window Escape is pressed.
            if (LevelsManager.IsLevelLoading) Host.Step(30);
            else if (front is HOPauseTapWindowController pause) pause.OnCloseButtonClick();
            else if (front is MessageBoxViewController || front is not null && i % 3 == 2) PressAny(front);
            else Host.Press(KeyCode.Escape);
            Host.Step(60);
            if (Host.Ended) Return();
        }
        Assert.Fail($"No way home from {Scenes.ActiveName} under {string.Join(' ', InstancesManager.WindowsManager.VisibleViews.Select(static w => w.SceneObject.Name))} ({InputHelper.State}) after {Last}");
    }

    // The button is drawn anew each time, so a caller that repeats this does not stay stuck on one
    // that leads nowhere.
    private void PressAny(ViewController window)
    {
        var buttons = new List<Button>();
        window.AllBelow(buttons);
        if (buttons.Count == 0) return;
        try { Host.Tap(buttons[hand.Next(buttons.Count)].SceneObject); }
        catch (InvalidOperationException) { }
    }
}

/// <summary>
/// One class for each starting level. The number has to be a key of quests, or the lookup in the
/// constructor throws; from 8 up a monster is there as well.
/// </summary>
public sealed class RestlessNewcomerTests() : RestlessTests(1);
public sealed class RestlessPlayerTests() : RestlessTests(8);
public sealed class RestlessRegularTests() : RestlessTests(15);
public sealed class RestlessFinderTests() : RestlessTests(30);
