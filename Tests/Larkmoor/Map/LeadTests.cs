/*
 * Sends the player off to a goal in the town, disturbs the journey and checks which window stands
 * in front at the end. SetOff starts the journey by a tap, the signpost or a quest page, and it
 * returns only while the camera is still under way, so a disturbance that follows it falls into
 * mid-flight. Opened turns the front window into a string, which lets previews, quest pages and
 * other windows be compared alike. Time is counted in frames of Host, and the long waits give a
 * delayed window the chance to appear where it should not.
 */
namespace Larkmoor.Tests;

/// <summary>The player is led somewhere, and meanwhile something else is to open: by itself, or because the player wants it.</summary>
public sealed class LeadTests() : VisitTest(player: new() { Level = 16, Coins = 5000, Monsters = [Fairy] })
{
    // Signpost and ATapOn are no paths: they tell SetOff which route to take. All are constants,
    // so that they can be joined and used in InlineData.
    private const string Fairy = "NPC.Enemies.Fairy.Fairy_Moss", Imp = "NPC.Enemies.Imps.Snicker", Rope = "Items.Keys.Rope", Signpost = "the signpost", ATapOn = "a tap on ";

    private static ViewController? Front => InstancesManager.WindowsManager.Front;

    // A preview or a quest page answers with the name of what it shows, because its type would be
    // the same for any place or quest. Other windows answer with their type, and no window at all
    // with an empty string.
    private static string Opened => Front switch
    {
        null => "",
        HOPreviewWindowController preview => preview.LocationModel!.Name,
        QuestViewController page => page.data!.Name,
        _ => Front.GetType().Name,
    };

    /// <summary>Sets the player off from the far end of the town, with the mouse.</summary>
    private void SetOff(string goal)
    {
        // The prefix is cut off to get the name: "a tap on GamingHouse" gives "GamingHouse". A
        // monster is no sector of the map, so it has to be looked up among the monsters.
        if (goal.StartsWith(ATapOn, StringComparison.Ordinal))
        {
            var name = goal[ATapOn.Length..];
            SceneComponent place = name == Fairy ? Map.Monsters.Single() : Place(name);
            // The camera stops 350 to the side of the place, towards the middle of the town, and
            // 100 above it: a place at x = 400 is seen from x = 50. That keeps some way to go
            // after the tap.
            Camera.MoveToPoint(place.Transform.Position.ToVector2() + new Vector2(place.Transform.Position.X > 0 ? -350 : 350, 100));
            Host.Step();
            Host.Tap(place.SceneObject);
        }
        else if (goal == Signpost) Tap(Map.MapSectors[0].GetUpwards<SceneLayer>()!.GetBelow<MapPlayerRoomHint>()!);
        else
        {
            // The quest bears the goal as its name, which is how its face is found in the list
            // below. Its condition is what the find button of the page will lead to.
            Quests.Begin(goal, goal == Fairy ? new KillMonsterCondition { NPCPath = Fairy } : new CompleteHOCondition { LocationPath = goal });
            Host.Step(30);
            Host.Tap(MainInterfaceViewController.Instance!.questsList!.GetQuestItem(goal)!.SceneObject);
            Host.Step(60);
            var target = goal == Fairy ? Map.Monsters.Single().Transform.Position : MapController.FindMapSectorContainingLocation(goal)!.Transform.Position;
            // The far end is the target mirrored through the middle and three times as far out:
            // (100, 50) becomes (-300, -150). This is done with the page already open, just before
            // its find button is clicked.
            Camera.MoveToPoint(-3 * target.ToVector2());
            Click(Front!, nameof(ConditionGUI.FindClick));
        }
        // The quest page has to be gone first, or Opened would name it in place of what the
        // journey brings.
        Assert.True(Host.StepUntil(static () => !InstancesManager.WindowsManager.IsNonInitialWindowsExist, 60));
        // Guards the tests themselves: were the camera already there, nothing after this would
        // happen on the way.
        Assert.True(Camera.IsZoomingOut, "The camera is there already");
    }

    /// <summary>Nothing opens over the shop, nor when it has been closed.</summary>
    [Theory]
    [InlineData("Locations.OldWard", 0)]
    [InlineData("Locations.OldWard", 60)]
    [InlineData("Locations.ReadingRoom", 0)]
    [InlineData("Locations.ReadingRoom", 60)]
    [InlineData("Locations.Mahjong", 0)]
    [InlineData("Locations.LarkKitchen", 0)]
    [InlineData(Signpost, 0)]
    [InlineData(Signpost, 60)]
    [InlineData(Fairy, 0)]
    [InlineData(Fairy, 60)]
    [InlineData(ATapOn + "MoonlitLibrary", 0)]
    [InlineData(ATapOn + "GamingHouse", 0)]
    [InlineData(ATapOn + Fairy, 0)]
    public void WhoeverTurnsToTheShopIsLeftAlone(string goal, int framesThere)
    {
        Enter();
        SetOff(goal);
        // With 0 the shop is clicked in mid-flight. With 60 the camera has arrived and another 60
        // frames have gone by, when a window or menu may already be opening.
        if (framesThere > 0)
        {
            Assert.True(Host.StepUntil(static () => !Camera.IsZoomingOut, 300));
            Host.Step(framesThere);
        }
        Click(MainInterfaceViewController.Instance!, nameof(MainInterfaceViewController.OnShopClick));
        Host.Step(500);
        Assert.Equal(nameof(ShopWindowViewController), Opened);
        Host.Press(KeyCode.Escape);
        Host.Step(500);
        // Another 500 frames after the shop was closed, neither a window nor the menu of a place
        // may have come up late.
        Assert.Equal(("", null), (Opened, MapSector.OpenMenu));
    }

    /// <summary>Another quest is fulfilled on the way, and somebody wants to talk about that.</summary>
    [Theory]
    [InlineData("Locations.OldWard", "OldWard")]
    [InlineData("Locations.ReadingRoom", "ReadingRoom")]
    [InlineData("Locations.Mahjong", "Mahjong")]
    [InlineData("Locations.LarkKitchen", nameof(PlayerRoomMenuView))]
    [InlineData(Signpost, nameof(PlayerRoomMenuView))]
    [InlineData(Fairy, nameof(NPCWindowView))]
    [InlineData(ATapOn + "GamingHouse", nameof(GameHouseViewController))]
    [InlineData(ATapOn + Fairy, nameof(NPCWindowView))]
    public void WhatOpensByItselfOnlyDelaysTheWay(string goal, string end)
    {
        Enter();
        var other = Quests.Begin("Other", new FindItemCondition(new InventoryModel.Item(Rope, 1)));
        // The start message counts as shown, so that the page that comes up later is there because
        // the quest was fulfilled.
        other.StartMessageWasShown = true;
        Host.Step(60);
        SetOff(goal);
        // The one rope that the condition asks for arrives after the player has set off, so the
        // news and the goal compete for the front.
        PlayerController.Instance.Inventory.AddInventoryItem(Rope, 1, false);
        Host.Step(500);
        Assert.Equal("Other", Opened);
        Host.Tap(((QuestViewController)Front!).doneButton!.SceneObject);
        // Closing the page has to let the journey go on to its own end without another tap from
        // the player.
        Assert.True(Host.StepUntil(() => Opened == end, 800), $"There is {Opened} in place of {end}");
        // The end must also stay: a window that comes up and is replaced within 300 frames fails
        // here.
        Host.Step(300);
        Assert.Equal(end, Opened);
    }

    /// <summary>Whoever drags the town away, or looks closer at it, wants to see something else.</summary>
    [Theory]
    [InlineData("Locations.OldWard", true)]
    [InlineData(Signpost, false)]
    [InlineData(Fairy, true)]
    [InlineData(Fairy, false)]
    public void NothingOpensOnceThePlayerHasTakenTheView(string goal, bool drags)
    {
        Enter();
        SetOff(goal);
        // The view is taken after the arrival but before the goal has opened, so it is the opening
        // that has to be called off.
        Assert.True(Host.StepUntil(static () => !Camera.IsZoomingOut, 300));
        Host.Step(30);
        if (drags) Host.Mouse.Drag(new Vector2(500, 400), new Vector2(650, 400), 30);
        else
        {
            Host.Mouse.MoveTo(new Vector2(500, 400));
            Host.Mouse.Wheel(2);
        }
        Host.Step(10);
        // Only a journey to the fairy leaves an arrow over it. The arrow stays although the player
        // has taken the view, while the window does not come.
        Assert.Equal(goal == Fairy, Map.Monsters.Single().Arrow!.IsShowArrow);
        Host.Step(120);
        // The view is noted once 120 frames have let the drag or the zoom run out. Any later
        // movement of the camera would then be the journey taking it back.
        var view = Camera.Transform.Position;
        Host.Step(300);
        Assert.Equal(("", view), (Opened, Camera.Transform.Position));
    }

    // The second journey starts while the first is still under way, which SetOff has asserted.
    // Escape then closes the second goal, and 400 frames later nothing of the first may have come
    // up behind it.
    [Theory]
    [InlineData("Locations.ReadingRoom", Fairy, nameof(NPCWindowView))]
    [InlineData("Locations.Mahjong", "Locations.OldWard", "OldWard")]
    [InlineData(Fairy, "Locations.LarkKitchen", nameof(PlayerRoomMenuView))]
    [InlineData(ATapOn + Fairy, "Locations.OldWard", "OldWard")]
    public void OnlyTheLastGoalOpens(string first, string second, string end)
    {
        Enter();
        SetOff(first);
        SetOff(second);
        Assert.True(Host.StepUntil(() => Opened == end, 800), $"There is {Opened} in place of {end}");
        Host.Step(60);
        Host.Press(KeyCode.Escape);
        Host.Step(400);
        Assert.Equal(("", null), (Opened, MapSector.OpenMenu));
    }

    /// <summary>A monster that was called arrives, or a material for a wonder lands. Both would show themselves to somebody who has time.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void WhatIsNewDoesNotTakeTheCameraFromWhoeverGoesSomewhere(bool monster)
    {
        Enter();
        var summons = NPCGenerator.Instance.SummonMonster(CurrentGameState.Instance.GetModel<NPCModel>(Imp)!)!;
        SetOff("Locations.LarkKitchen");
        // The summons is begun in both cases before the player sets off. Ending it here brings the
        // monster in mid-flight; otherwise marble lands at the first miracle.
        if (monster) summons.Stop(true);
        else DropController.Instance.AddAndShowDrop("Items.Building.Marble", 1, Map.MapMiracles[0].Transform.Position, default, "", false);
        // The first window to come up counts, so anything that pushes in before the player's room
        // fails the test.
        Assert.True(Host.StepUntil(static () => Front is not null, 800));
        Assert.Equal(nameof(PlayerRoomMenuView), Opened);
    }

    // FindItem does nothing, so being led to the map is the work of the card and not of its
    // opener.
    private sealed class Opener : IItemInfoFind
    {
        public void FindItem(ItemModel item) { }
    }

    /// <summary>A quest is fulfilled before that, or the owls begin their season. Both are told at the next return.</summary>
    [Theory]
    [InlineData(false, "Other")]
    [InlineData(true, nameof(OwlStartViewController))]
    public void WhoeverComesToLookForSomethingIsLedThere(bool owls, string news)
    {
        Enter();
        Quests.Begin("Other", new FindItemCondition(new InventoryModel.Item(Rope, 1)));
        Host.Step(60);
        Go("Street");
        GameController.GameStage = GameController.GameStageType.StartUp;
        // The news comes about while the player is in the street, so it waits for the return to
        // the town, just when the card leads there too.
        if (owls) OwlController.Instance.StartCampaign();
        else PlayerController.Instance.Inventory.AddInventoryItem(Rope, 1, false);
        var card = InstancesManager.WindowsManager.CreateWindow<ItemInfoWindowViewController>(
            new ItemInfoWindowStarter(CurrentGameState.Instance.GetModel<ItemModel>("Items.Collection.TeaTable.Teapot")!, new Opener(), null, 0))!.View!;
        card.Show();
        Host.Step(60);
        Host.Tap(card.FindButton!.SceneObject);
        Arrive("Map");
        Assert.True(Host.StepUntil(static () => Front is not null, 900));
        // The search goes first: a preview has to be in front, and not the news.
        Assert.NotNull(Preview);
        Host.Step(60);
        Host.Press(KeyCode.Escape);
        Host.Step(300);
        Assert.Equal("", Opened);
        // After Escape the town stayed quiet for 300 frames. Only leaving it and coming back
        // brings the news.
        Go("Street");
        Go("Map");
        Assert.True(Host.StepUntil(() => Opened == news, 600), $"There is {Opened} in place of {news}");
    }

    // The change of scene has to be accepted before its arrival is awaited, so a refused one fails
    // here and not later.
    private void Go(string scene)
    {
        Assert.True(InstancesManager.LevelsManager!.GoTo(scene));
        Arrive(scene);
    }
}
