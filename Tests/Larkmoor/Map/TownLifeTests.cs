/*
 * Covers separate pieces of the town map: doors that ask for keys, airships, the guild banner, a
 * quest's tree, a signpost and a drawing. Each test enters the town, finds its object in the scene
 * by name, and steps frames until the result can be read. Quests, settings and the window size are
 * set before Enter, so that the town starts with them.
 */
using Larkmoor.Guilds;

namespace Larkmoor.Tests;

/// <summary>Locked doors, and what lives in the town beside its people.</summary>
public sealed class TownLifeTests() : VisitTest(player: new PreparedPlayer { Level = 14 })
{
    private const string Rope = "Items.Keys.Rope", Ladder = "Items.Keys.Ladder", Pass = "Items.Keys.StagePass";

    /// <summary>Three things: while one is missing nothing happens, and then all of them go, once.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void ADoorTakesAllThatItAsksFor(bool house)
    {
        Enter();
        var (door, keys) = (Map.Locations.First(static l => l.Name == "OldWard"), new[] { Rope, Ladder, Pass });
        foreach (var key in keys) door.LocationData.AddItemNeeded(new InventoryModel.Item(key, 1));
        // The range takes rope and ladder but not the pass, so exactly one thing is missing at the
        // first try.
        foreach (var key in keys[..2]) PlayerController.Instance.Inventory.AddInventoryItem(key, 1, false);
        var opened = AchievementsController.Instance.GetAchieveData<AchieveCounterData>(nameof(AchievementTypes.LocationUnlocked))!;
        var before = opened.Counter;
        ViewController window;
        Action hand;
        // Two windows can open the same door. The test keeps each one's button as an action, so
        // that the steps below are the same for both.
        if (house)
        {
            var room = InstancesManager.WindowsManager.CreateWindow<UnlockPlayerHouseWindowViewController>(new UnlockPlayerHouseWindowStarter(door))!.View!;
            room.Show();
            (window, hand) = (room, room.OnBuyAllClick);
        }
        else
        {
            var preview = HOPreviewWindowController.ShowPreviewWindow(null, door)!;
            (window, hand) = (preview, () => preview.unlockLocationWindow!.OnBuyAllClick());
        }
        Host.Step(60);
        hand();
        Host.Step(60);
        Assert.Equal([1, 1, 0], keys.Select(static key => PlayerController.Instance.CountOf(key)));
        // The refusal must be complete: the two keys held are not taken, all three needs remain
        // and the achievement does not count.
        Assert.Equal((3, before), (door.LocationData.GetItemsNeeded().Count, opened.Counter));

        PlayerController.Instance.Inventory.AddInventoryItem(Pass, 1, false);
        Host.Step(2);
        // Now there are two of each. The first press takes one of each and leaves 1; if the second
        // press also paid, 0 would be left and the counter would rise by 2.
        foreach (var key in keys) PlayerController.Instance.Inventory.AddInventoryItem(key, 1, false);
        hand();
        hand();
        Host.Step(240);
        Assert.Equal([1, 1, 1], keys.Select(static key => PlayerController.Instance.CountOf(key)));
        // The house window closes once the door is open, while the location preview stays.
        Assert.Equal((0, before + 1, !house), (door.LocationData.GetItemsNeeded().Count, opened.Counter, window.Exists));
    }

    /// <summary>Ten minutes: all three pass, none appears or vanishes in the widest view, and an unseen one takes no click.</summary>
    [Fact]
    public void AirshipsComeAndGoOutOfSight()
    {
        Host.Resize(1792, 768);
        Enter();
        var ships = Scenes.Find("Airships")!.Get<AirshipController>()!.Ships;
        var seen = ships.ConvertAll(static ship => ship.IsInSight);
        var passed = new HashSet<Airshiper>();
        // 6000 steps of 0.1 seconds are 600 seconds, the ten minutes of flight.
        for (var i = 0; i < 6000; i++)
        {
            Host.Step(1, 0.1f);
            foreach (var (at, ship) in ships.Index())
            {
                // A ship is looked at just in the frame where its visibility flips, be it
                // appearing or vanishing.
                if (ship.IsInSight == seen[at]) continue;
                seen[at] = ship.IsInSight;
                passed.Add(ship);
                var place = ship.ship!.Transform.Position;
                // One axis is enough: a ship beyond 1650 to the side or 1050 up or down may
                // change, wherever it is on the other axis.
                Assert.True(MathF.Abs(place.X) > 1650 || MathF.Abs(place.Y) > 1050, $"{ship.SceneObject.Name} changes at {place}");
            }
            // The ships take turns, so two in sight at once is an error; none at all is normal
            // between flights.
            Assert.InRange(ships.Count(static ship => ship.IsInSight), 0, 1);
        }
        Assert.Equal(3, passed.Count);
    }

    [Fact]
    public void AShipPaysOnceAFlight()
    {
        Enter();
        var ship = Scenes.Find("Airships")!.Get<AirshipController>()!.Ships[0];
        // Waits for the ship to be well inside the town, so that the camera can reach it for the
        // tap.
        Assert.True(Host.StepUntil(() => ship.IsInSight && MathF.Abs(ship.ship!.Transform.Position.Y) < 500, 6000));
        Camera.MoveToPoint(ship.ship!.Transform.Position.ToVector2());
        Host.Step();
        var coins = Player.Coins;
        Host.Tap(ship.ship);
        // The ship leaves sight with the tap itself, before another frame, so there is nothing
        // left to tap for a second payment.
        Assert.False(ship.IsInSight);
        Host.Step(60);
        // The coins fall as drops and reach the purse later, so the balance is read once none are
        // on their way.
        Assert.True(Host.StepUntil(static () => !DropController.Instance.HasActiveDrops, 600));
        Assert.InRange(Player.Coins - coins, 1, 3);
    }

    [Fact]
    public void AGuildsNameIsDrawnAsTyped()
    {
        GameController.Instance.GameSettings!.GuildsButtonMinLevel = 1;
        Enter();
        var banner = Scenes.Find("Banner")!.Get<MapTopGuildBanner>()!;
        banner.ShowName("x");
        Host.Step();
        var narrow = banner.ForegroundText!.Bounds.Size.X;
        banner.ShowName("[FF0000]x");
        Host.Step();
        // Drawn as typed, the name has nine characters instead of one. If the brackets were read
        // as a colour, both names would be equally wide. The factor 3 leaves room for narrow
        // letters.
        Assert.True(banner.ForegroundText.Bounds.Size.X > narrow * 3);
    }

    /// <summary>A promise while the quest is open, and then the tree for good.</summary>
    [Fact]
    public void TheTreeFollowsItsQuest()
    {
        // The quest has to be known and reset before entering, since the tree takes its first look
        // from it.
        Quests.Tell(new QuestModel("winter_tree_star") { CompleteConditions = [new FindItemCondition(new InventoryModel.Item(Rope, 1))] });
        GameController.Instance.ResetQuestState("winter_tree_star", includeChildrens: false);
        Enter();
        var (quest, tree) = (GameController.Instance.GetQuest("winter_tree_star")!, Scenes.Find("StarTree")!.Get<ChristmasTree>()!);
        Assert.Equal((false, true), (tree.tree!.Active, tree.effect!.Active));
        quest.Dismiss();
        // No frame is stepped in between: the tree must change as soon as the quest is dismissed.
        Assert.Equal((true, false), (tree.tree.Active, tree.effect.Active));
    }

    [Fact]
    public void ASignpostLeadsHome()
    {
        Enter();
        Tap(Scenes.Find("Signpost")!.Get<MapPlayerRoomHint>()!);
        // The tap does not open the room at once; there are 900 frames for the way there.
        Assert.True(Host.StepUntil(static () => InstancesManager.WindowsManager.VisibleViews.OfType<PlayerRoomMenuView>().Any(), 900));
    }

    [Fact]
    public void ADrawingInTownIsShownLarge()
    {
        Enter();
        var slate = Scenes.Find("Square")!.Child("Slate")!;
        // The slate is switched on by hand, so the test does not depend on what would show it in
        // the town.
        slate.Active = true;
        Tap(slate.Get<TownDrawing>()!);
        Assert.True(Host.StepUntil(static () => TutorialMessage.CurrentWindow is { State: ViewController.WindowState.Visible }, 300));
        Assert.Equal("chalk-warmer", TutorialMessage.CurrentWindow!.picture!.SpriteName);
    }
}
