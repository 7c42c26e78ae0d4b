/*
 * Plays random but repeatable walks through the town and looks for windows that open over others.
 * Each of 150 rounds picks a deed in Act, lets three frames pass, and then has Watch compare the
 * open windows frame by frame. If a deed led into a room, the walk returns to the town first. At
 * the end the windows are closed, and the town must be at rest and answer a tap. The deeds, the
 * lengths of the waits and the places all come from one generator, so a seed repeats the same
 * choices.
 */
namespace Larkmoor.Tests;

/// <summary>
/// Somebody who changes their mind all the time, while quests end, monsters arrive and materials land. What opens by itself never covers what the player
/// has opened, and afterwards the town answers. <c>RESTLESS=1-50</c> chooses other seeds.
/// </summary>
public sealed class TownWalkTests() : VisitTest(player: new() { Level = 22, Coins = 50_000, Crystals = 500, Monsters = [Fairy] })
{
    private const string Fairy = "NPC.Enemies.Fairy.Fairy_Moss", Imp = "NPC.Enemies.Imps.Snicker", Rope = "Items.Keys.Rope";
    // The last goal is a monster and not a location; Follow gives it a different condition.
    private static readonly string[] goals = ["Locations.OldWard", "Locations.ReadingRoom", "Locations.Mahjong", "Locations.LarkKitchen", "Locations.HarbourMarket", "Locations.TidePools", Fairy];

    private readonly List<string> deeds = [];
    private Random hand = new(0);
    // Numbers the quests begun by Act and Follow together, so that no two in a walk share a name.
    private int quests;

    public static TheoryData<int> Seeds => [.. RestlessTests.Asked ?? [1, 2, 3]];

    private static WindowsManager Windows => InstancesManager.WindowsManager;
    // Counts just the visible windows that block input, so panels that leave the town usable are
    // no obstacle. Each call builds a new list, which lets Watch keep one as a snapshot.
    private static List<LMViewController> Open => [.. Windows.VisibleViews.OfType<LMViewController>().Where(static window => window is { InputBlockNeeded: true, IsVisible: true })];
    private string Last => string.Join("; ", deeds.TakeLast(12));
    private Vector2 Anywhere => new(hand.Next(Screen.Width), hand.Next(Screen.Height));

    [Theory]
    [MemberData(nameof(Seeds))]
    public void NothingOpensOverWhatThePlayerHasOpened(int seed)
    {
        hand = new Random(seed);
        Enter();
        for (var i = 0; i < 150; i++)
        {
            Act();
            // These frames are not watched: a window that the deed itself opens belongs to the
            // player and should already be in the first snapshot.
            Host.Step(3);
            Watch(hand.Next(1, 150));
            // Anything but the map means that a deed has led into a room.
            if (Scenes.ActiveName == "Map") continue;
            Arrive(Scenes.ActiveName);  // nobody can leave a room before it has been shown around
            Enter();
        }
        Host.Step(600);
        CloseWindows();
        Host.Mouse.Drag(new Vector2(500, 400), new Vector2(600, 400), 20);  // or the view goes on after a monster
        Host.Step(300);
        CloseWindows();
        // After the long pause no guided move may be under way, and the clock must be back at its
        // resting rate of 30.
        Assert.Equal((false, 30), (Lead.IsUnderWay, Clock.TargetRate));
        Tap(Place("ClockTower"));
        if (!Host.StepUntil(static () => Preview is not null, 60)) Tap(Place("ClockTower"));  // the first tap has closed a menu
        Assert.True(Host.StepUntil(static () => Preview is not null, 60), $"The town does not answer after {Last}");
    }

    /// <summary>Windows of the queue may come at any time.</summary>
    private void Watch(int frames)
    {
        var queue = (WindowPrioritySettingsModel)CurrentGameState.Instance.GetModel(WindowPrioritySettingsModel.Path)!;
        for (var before = Open; frames > 0; frames--)
        {
            Host.Step();
            var now = Open;
            // An intruder is new in this frame and not one of the queue's windows.
            var intruder = now.Find(window => !before.Contains(window) && !queue.IsWindowInclude(window));
            // An intruder is a fault if a window from the frame before is still open. If A is open
            // and then A and B are, the walk fails; if B has replaced A, it goes on.
            Assert.True(intruder is null || !before.Exists(now.Contains),
                $"{intruder?.SceneObject.Name} opens over {string.Join(", ", before.Select(static window => window.SceneObject.Name))} after {Last}");
            Assert.InRange(Map.MapSectors.Count(static place => place.LocationMenu is not null), 0, 2);  // the former one is closing
            // Moves the snapshot on by one frame, so that a window is judged once, when it
            // appears.
            before = now;
        }
    }

    private void Act()
    {
        // Gives 0 to 19. A case whose condition does not hold does nothing, though its number is
        // still recorded, so some rounds are just waiting.
        var deed = hand.Next(20);
        deeds.Add($"{deed}");
        switch (deed)
        {
            case 0 or 1 or 2: Follow(goals[hand.Next(goals.Length)]); break;
            case 3: TryClick(MainInterfaceViewController.Instance!, nameof(MainInterfaceViewController.OnShopClick)); break;
            case 4: TryTap(Map.MapSectors[hand.Next(Map.MapSectors.Count)].SceneObject); break;
            case 5 when Map.Monsters.Count > 0: TryTap(Map.Monsters[hand.Next(Map.Monsters.Count)].SceneObject); break;
            case 6 when Windows.Front is null: Map.ShowMiracle(Map.MapMiracles[hand.Next(Map.MapMiracles.Count)].Model!); break;
            case 7 or 8: Host.Press(KeyCode.Escape); break;
            case 9: Host.Mouse.Drag(Anywhere, Anywhere, 12); break;
            case 10:
                Host.Mouse.MoveTo(Anywhere);
                // The upper bound is excluded, so the wheel turns by -2 to 2, and 0 is a turn that
                // moves nothing.
                Host.Mouse.Wheel(hand.Next(-2, 3));
                break;
            case 11: Host.Resize(hand.Next(900, 1800), 768); break;
            case 12:
                Host.Minimise();
                Host.Step(3);
                Host.Restore();
                break;
            case 13:
                // Asks for one rope more than is held, and the next line supplies it, so the quest
                // ends at once and its windows come in the middle of the walk.
                Quests.Begin($"Wish{quests++}", new FindItemCondition(new InventoryModel.Item(Rope, PlayerController.Instance.CountOf(Rope) + 1)));
                PlayerController.Instance.Inventory.AddInventoryItem(Rope, 1, false);
                break;
            case 14 when NPCGenerator.Instance.GetAliveMonstersCount() < NPCGenerator.Instance.MaxMonstersCount:
                NPCGenerator.Instance.SummonMonster(CurrentGameState.Instance.GetModel<NPCModel>(Imp)!)?.Stop(true);
                break;
            case 15: DropController.Instance.AddAndShowDrop("Items.Building.Marble", 1, default, default, "", false); break;
            case 16 or 17 when Windows.Front is null: Host.Mouse.Click(Anywhere); break;
            case 18 when Windows.Front is null: TryClick(MainInterfaceViewController.Instance!, nameof(MainInterfaceViewController.OnPlayButtonClick)); break;
            case 19 when Windows.Front is null: TryTap(Map.MapSectors[0].GetUpwards<SceneLayer>()!.GetBelow<MapPlayerRoomHint>()!.SceneObject); break;
        }
    }

    /// <summary>Has a new quest lead there.</summary>
    private void Follow(string goal)
    {
        // With a window in front the player could not take this up, so the round passes and the
        // list keeps the bare number.
        if (Windows.Front is not null) return;
        // Replaces the number with the goal, which says more in a failure message.
        deeds[^1] = goal;
        var name = $"Wish{quests++}";
        Quests.Begin(name, goal == Fairy ? new KillMonsterCondition { NPCPath = Fairy } : new CompleteHOCondition { LocationPath = goal, Count = 9 });
        MainInterfaceViewController.ShowQuestWindow(name, true);
        Host.Step(50);
        // Another window may have come to the front during the 50 frames, so the page is clicked
        // only if it shows this very quest.
        if (Windows.Front is QuestViewController page && page.data!.Name == name) TryClick(page, nameof(ConditionGUI.FindClick));
    }

    private void TryClick(ViewController window, string method)
    {
        // A button that cannot be clicked is a normal turn of a random walk and is passed over;
        // other exceptions still fail the test.
        try { Click(window, method); }
        catch (InvalidOperationException) { }  // covered
    }
}
