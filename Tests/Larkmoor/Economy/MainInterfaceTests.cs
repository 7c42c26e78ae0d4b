/*
 * Checks the town's main interface: name, level, buttons, coupons, event pads, collection pads and
 * the frame rate during an effect. The constructor supplies small design data before OpenTown
 * loads the scene. Each test opens the town, changes the player's state or calls a handler, and
 * then reads the widgets through Town. Host.Step and Wait let frames pass in between; an assertion
 * without them demands an immediate reaction.
 */
namespace Larkmoor.Tests;

/// <summary>What stands around the edges of the town.</summary>
public sealed class MainInterfaceTests : TownTest
{
    private const string Season = """
        "Item": { "ItemName": "Items.Rope" }, "Rewards": [{ "ItemName": "Items.Lamp" }], "DateTimeIntervals": { "DurationHours": 2 }
        """;

    public MainInterfaceTests()
    {
        Begin(
            ("Items.Amulets.Star", """{ "$type": "FactorAmulet", "LifeTime": 600 }"""),
            ("Items.Collection.Tin.Bird", """{ "$type": "Item", "Type": 3 }"""), ("Items.Collection.Tin.Fish", """{ "$type": "Item", "Type": 3 }"""),
            ("Collections.Tin", """{ "$type": "Collection", "itemsNeeded": [{ "ItemName": "Items.Collection.Tin.Bird" }, { "ItemName": "Items.Collection.Tin.Fish" }] }"""),
            ("Campaigns.SquirrelCampaign", $$"""{ "$type": "SquirrelCampaign", {{Season}} }"""),
            ("Campaigns.OwlSettings", """{ "$type": "OwlTower", "DateTimeIntervals": { "DurationHours": 2 } }"""),
            ("Campaigns.Road", """{ "$type": "RoadCampaign", "DateTimeIntervals": { "DurationHours": 2 } }"""));
    }

    [Fact]
    public void NamesAreNoMarkup()
    {
        Player.PlayerName = "x";
        OpenTown();
        // This one letter is the measure. Read as a colour tag, the later name would keep this
        // width; printed literally it has nine characters, so at least three widths must come out.
        var width = Town.playerName!.PrintedSize.X;
        Player.PlayerName = "[FF0000]x";
        Host.Step(2);
        Assert.InRange(Town.playerName.PrintedSize.X, width * 3, 500);
    }

    [Fact]
    public void ButtonsShrinkInNarrowWindowsAndGrowBack()
    {
        OpenTown();
        // Two groups of 600 need 1200 across. A window of 1366 has room, so the scale is 1; at
        // 1024 it is 1024 / 1200, about 0.853.
        Town.leftButtons!.Width = Town.rightButtons!.Width = 600;
        float Scale() => Town.leftButtons!.Transform.LocalScale.X;
        foreach (var (width, scale) in new[] { (1366, 1), (1024, 1024f / 1200), (1366, 1) })
        {
            Host.Resize(width, 768);
            Host.Step(2);
            Assert.Equal(scale, Scale(), 0.001f);
        }
    }

    /// <summary>Without coupons there is nothing to be seen of them, and the place belongs to the town behind it.</summary>
    [Fact]
    public void CouponsTakeClicksOnlyWhileThereAreSome()
    {
        OpenTown();
        var counter = Town.couponsItemInfoLauncher!.SceneObject;
        // Worked out once, so that the three rounds probe the same point. With 0 coupons nothing
        // may be hit there, not even an invisible counter.
        var place = UIEvents.CameraOf(counter)!.WorldToScreen(counter.Transform.Position).ToVector2();
        foreach (var coupons in new[] { 0, 2, 0 })
        {
            Player.Coupons = coupons;
            Host.Step(2);
            Assert.Equal(coupons > 0 ? counter : null, UIEvents.ObjectAt(place));
        }
    }

    [Fact]
    public void TheLastLevelIsFull()
    {
        Player.LevelsArePassed.Add(Player.Settings!.GetLevelForXP(int.MaxValue));
        Player.Experience = int.MaxValue;
        OpenTown();
        Assert.Equal(1, Town.experienceRing!.FillAmount);
        Town.OnProgressBarStartClick();
        Assert.True(Town.levelPopupPanel!.SceneObject.Active);
    }

    /// <summary>
    /// Holding for 6 seconds must not let the panel fade. The second press comes 3 seconds after
    /// the release and lasts 3 more, so a hiding left over from the first release would show by
    /// then. After the last release 5.1 seconds are enough to hide it.
    /// </summary>
    [Fact]
    public void TheLevelTellsMoreWhileItIsHeld()
    {
        Player.Experience = 60;
        OpenTown();
        Town.OnProgressBarStartClick();
        Assert.Equal("60 of 140 points. 80 more to level 2!", Town.levelPopupLabel!.Text);
        Wait(6);
        Assert.Equal(1, Town.levelPopupPanel!.Alpha);
        Town.OnProgressBarEndClick();
        Wait(3);
        Town.OnProgressBarStartClick();
        Wait(3);
        Assert.Equal(1, Town.levelPopupPanel.Alpha);
        Town.OnProgressBarEndClick();
        Wait(5.1f);
        Assert.False(Town.levelPopupPanel.SceneObject.Active);
    }

    /// <summary>Each begins and ends twice in one visit, and is told of each time once.</summary>
    [Theory]
    [InlineData("Squirrel")]
    [InlineData("Owl")]
    [InlineData("Road")]
    public void EventsComeAndGo(string name)
    {
        OpenTown();
        var (squirrels, owls, road) = (SquirrelCampaignController.Instance, OwlController.Instance, RoadCampaignOrchestra.Instance.controllers[0]);
        var (start, end) = name switch
        {
            "Squirrel" => ((Action)squirrels.StartCampaign, (Action)squirrels.EndCampaign),
            "Owl" => (owls.StartCampaign, owls.EndCampaign),
            _ => (road.StartCampaign, road.EndCampaign),
        };
        // Falls back to any event pad, so a pad under a wrong name fails the name check and one
        // that stayed behind fails the null check.
        SceneObject? Pad() => Town.timersItemsList!.SceneObject.Child("Grid/1_" + name) ?? Town.timersItemsList.SceneObject.GetBelow<EventPadItem>()?.SceneObject;
        for (var i = 0; i < 2; i++)
        {
            start();
            Wait(1);
            Assert.Equal("1_" + name, Pad()!.Name);
            end();
            Wait(1);
            Assert.Null(Pad());
        }
    }

    [Fact]
    public void ACollectionHasOnePadThatShowsWhatIsHeld()
    {
        OpenTown();
        Inventory.AddInventoryItem("Items.Collection.Tin.Fish", 1, false);
        var pad = Town.AddCollectionForItem("Items.Collection.Tin.Bird")!;
        // Both items belong to Collections.Tin, so the first pad must come back. The bird is not
        // held and shows 0, the fish shows 1, and the rope has no place.
        Assert.Same(pad, Town.AddCollectionForItem("Items.Collection.Tin.Fish"));
        Assert.Equal((0, 1, null), (pad.GetItemPlace("Items.Collection.Tin.Bird")!.Alpha, pad.GetItemPlace("Items.Collection.Tin.Fish")!.Alpha, pad.GetItemPlace("Items.Rope")));
        var place = pad.Transform.LocalPosition;
        pad.Show("Items.Collection.Tin.Bird");
        Wait(1);
        Assert.Equal(place, pad.Transform.LocalPosition);
        // The second removal meets a pad that is already on its way out, and must do no harm.
        for (var i = 0; i < 2; i++) Town.RemoveCollection(pad.SceneObject, 1);
        Wait(1.1f);
        Assert.Equal((0, false), (Town.CollectionObjects.Count, pad.Exists));
    }

    [Fact]
    public void ButtonsComeWithTheirLevels()
    {
        OpenTown();
        bool[] Shown() => [.. new[] { Town.friendsButton!, Town.leadeboardButton!, Town.dailyQuestsButton!, Town.guildsButton! }.Select(static b => b.SceneObject.Active)];
        Assert.Equal([false, false, false, false], Shown());
        // The exact threshold of level 3 must be enough. No frame passes before the check, so the
        // buttons have to react to the change itself.
        Player.Experience = Player.Settings!.GetXPForLevel(3);
        Assert.Equal([true, true, true, false], Shown());
    }

    /// <summary>Whoever leaves while energy is being spent takes the machine's full power along for ever, if nobody gives it back.</summary>
    [Fact]
    public void PowerForAnEffectEndsWithIt()
    {
        InstancesManager.Settings.useBatteryOptimization = true;
        OpenTown();
        Wait(2);
        // Taken after 2 quiet seconds, when the rate is 30. The effect raises it to 60, and
        // leaving half way must restore it without running the callback, which would fail the
        // test.
        var rate = Clock.TargetRate;
        Town.energyPad!.ShowHOEnergyConsuming(10, static () => Assert.Fail("the town has gone"));
        Wait(0.5f);
        Assert.Equal("95/100", Town.energyPad.energyLabel!.Text);
        Assert.Equal((30, 60), (rate, Clock.TargetRate));
        Go("Elsewhere");
        Assert.Equal(rate, Clock.TargetRate);
    }
}
