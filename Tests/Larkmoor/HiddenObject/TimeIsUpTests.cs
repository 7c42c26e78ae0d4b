/*
 * Lets the clock of a round run down and answers the window that follows. RunOut pushes the timer
 * past its end and waits until the window is fully visible; Press taps a button and gives the
 * window time to close. Bag and coins are set before Play, because they decide which button is
 * offered and whether it can be paid. Escape is the way to give up and leads to the fail window.
 */
using static Larkmoor.HiddenObject.SceneAndGUIModifier;

namespace Larkmoor.Tests;

/// <summary>The time of a round runs out: more of it is used, bought, or the round is given up.</summary>
public sealed class TimeIsUpTests : RoundTest
{
    /// <summary>
    /// Null as long as no such window is visible, which is also how the tests see that it has
    /// closed.
    /// </summary>
    private static TimeIsUpViewController? Window => InstancesManager.WindowsManager.VisibleViews.OfType<TimeIsUpViewController>().FirstOrDefault();

    private TimeIsUpViewController RunOut()
    {
        // One second more than remains, so that the timer passes zero and does not stop just
        // before it.
        Game.Timer!.Advance(Game.Timer.RemainingTimeSec + 1);
        Assert.True(Host.StepUntil(static () => Window is { State: ViewController.WindowState.Visible }, 300));
        Host.Step(5);
        return Window!;
    }

    private void Press(SceneComponent button)
    {
        Host.Tap(button.SceneObject);
        Host.Step(60);
    }

    [Fact]
    public void TimeIsUsedBoughtAndGivenUp()
    {
        Furnish("Attic", Scattered(12));
        Begin(settings: """, "LocLevels": { "LocLevels": [{ "Level": 0, "Coins": 7 }] }""", more: (TimeHint.Path, """{ "$type": "Item", "Price": 10 }"""));
        Inventory.AddInventoryItem(TimeHint.Path, 1, false);
        PlayerController.Instance.PlayerInfo.Coins = 25;
        Play();
        while (Game.RewardsDropped.Count == 0) Find(Game.HOActiveObjects[0]);

        var window = RunOut();
        // With one in the bag the window offers to use it and hides the buy button. The list shows
        // what the round has dropped so far, here the 7 coins of the place.
        Assert.Equal((true, false, 7), (window.useButton!.SceneObject.Active, window.buyButton!.SceneObject.Active, window.itemsList!.Rewards.Single().Count));
        Press(window.useButton);
        Assert.Null(Window);
        // The clock runs again while Press waits, so the time gained is checked as a range.
        Assert.InRange(Game.Timer!.RemainingTimeSec, 25, 30);
        Assert.Equal((0, 25), (Held(TimeHint.Path), PlayerController.Instance.PlayerInfo.Coins));

        window = RunOut();
        Press(window.buyButton!);
        Assert.InRange(Game.Timer!.RemainingTimeSec, 25, 30);
        // What is bought is used at once: 25 coins less the price of 10 leave 15, and the bag
        // stays empty.
        Assert.Equal((0, 15), (Held(TimeHint.Path), PlayerController.Instance.PlayerInfo.Coins));
        Assert.Equal("TimeBack", Game.MainPanelViewController!.View!.TimerBackground!.SpriteName);

        RunOut();
        Host.Press(KeyCode.Escape);
        Host.Step(60);
        Assert.IsType<HOFailWindowViewController>(Session.CompleteWindow);
        Assert.Equal(15, PlayerController.Instance.PlayerInfo.Coins);
        // Three times up, three reports; the last parameter counts how often time was added
        // before, so the third, where the player gives up, says 2.
        Assert.Equal([0, 1, 2], Reports("TimeIsUp ").Select(static report => report.Parameters[^1].Value));
    }

    /// <summary>Neither missing coins nor a bag that was emptied meanwhile leave the player without an answer.</summary>
    [Fact]
    public void WhoeverGetsNoTimeCanStillGiveUp()
    {
        Furnish("Attic", Scattered(12));
        Begin(more: (TimeHint.Path, """{ "$type": "Item", "Price": 10 }"""));
        PlayerController.Instance.PlayerInfo.Coins = 3;
        Inventory.AddInventoryItem(TimeHint.Path, 1, false);
        Play();
        var window = RunOut();
        // Taken away while the window is open. No step follows before the check, so the buttons
        // must change with the bag itself.
        Inventory.RemoveInventoryItem(TimeHint.Path, 1, ResourceAnalytics.ItemSpentType.Use);
        Assert.Equal((false, true), (window.useButton!.SceneObject.Active, window.buyButton!.SceneObject.Active));
        Press(window.buyButton!);
        // 3 coins do not pay a price of 10: nothing is taken, and the window still stands first
        // among those that block input.
        Assert.Equal((window, 3), (InstancesManager.WindowsManager.VisibleViews.First(static view => view.InputBlockNeeded), PlayerController.Instance.PlayerInfo.Coins));
        Host.Press(KeyCode.Escape);
        Host.Step(60);
        Assert.IsType<HOFailWindowViewController>(Session.CompleteWindow);
    }

    /// <summary>Nothing opens these so far, and whoever will finds them ready.</summary>
    [Fact]
    public void SmallWindowsOpenAndClose()
    {
        Furnish("Attic", Scattered(12));
        Begin();
        Play();
        foreach (var starter in (IWindowStarter[])[new RewardWindowStarter(120, 7), new HOCloseWindowStarter(), new HOPauseWindowStarter()])
        {
            var window = InstancesManager.WindowsManager.CreateWindow(starter)!.View!;
            window.Show();
            Host.Step(60);
            if (window is RewardWindowController reward) Assert.Equal(("120", "7"), (reward.coins!.Text, reward.xp!.Text));
            Host.Press(KeyCode.Escape);
            // The name of the starter is the message of a failure, as one loop tries three
            // windows.
            Assert.True(Host.StepUntil(() => !window.Exists, 120), starter.GetName());
        }
    }
}
