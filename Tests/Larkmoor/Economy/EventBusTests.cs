/*
 * Checks GameController as the bus that carries game events to quests and then to the listeners of
 * OnNotify. An added item or a direct Notify sets it off: matching quests complete first, then
 * listeners hear the event, and finished quests leave QuestsInProgress after that. Nothing is
 * delivered until InitQuests has run. Other tests follow reactions that hang on such events: level
 * rewards, the locks of a location and the reminder for an idle player.
 */
using EventType = Larkmoor.Economy.GameController.EventType;

namespace Larkmoor.Tests;

public sealed class EventBusTests : EconomyTest
{
    private static GameController Bus => GameController.Instance;

    private static QuestModel.QuestData Quest(string item, bool visible = true) => Quests.Begin($"Find {item}", visible, new FindItemCondition(Item(item)));

    [Fact]
    public void QuestsHearFirstAndStayInProgressUntilAllHaveHeard()
    {
        Begin();
        var (seen, hidden, other) = (Quest("Rope"), Quest("Rope", visible: false), Quest("Lamp"));
        var told = new List<string>();
        Bus.OnQuestCompleted += quest => told.Add($"completed {quest.Name}");
        Bus.OnNotify += (_, type) =>
        {
            told.Add($"{type} with {Bus.QuestsInProgress.Count}");
            // Adding the lamp raises ItemWasFound again from within this listener; the check of
            // what is held keeps that from going on without end.
            if (type == EventType.ItemWasFound && Held("Items.Lamp") == 0) Inventory.AddInventoryItem("Items.Lamp", 1, false);
        };
        Inventory.AddInventoryItem("Items.Rope", 1, false);
        // The lamp's event is delivered in full inside the rope's, and all three quests still
        // count as in progress there. The lamp's quest therefore stands before the rope's in
        // QuestsCompleted, while the hidden one is dismissed and never joins them.
        Assert.Equal(["completed Find Rope", "completed Find Rope", "ItemWasFound with 3", "completed Find Lamp", "ItemWasFound with 3", "QuestCompleted with 0"], told);
        Assert.Equal([other, seen], Bus.QuestsCompleted);
        Assert.Equal(QuestModel.QuestState.Dismissed, hidden.State);
        Assert.Empty(Bus.QuestsInProgress);
    }

    [Fact]
    public void WhoFailsKeepsNobodyFromHearing()
    {
        Begin();
        var (quest, heard) = (Quest("Rope"), 0);
        // Invoking an event directly stops at the first exception, so the second listener can hear
        // only if the bus guards each call by itself.
        Bus.OnNotify += static (_, _) => throw new InvalidOperationException("broken listener");
        Bus.OnNotify += (_, _) => heard++;
        Inventory.AddInventoryItem("Items.Rope", 1, false);
        Assert.Equal([quest], Bus.QuestsCompleted);
        Assert.Equal(1, heard);
        Assert.Contains("broken listener", Assert.Single(TakeErrors()));
    }

    [Fact]
    public void AQuestIsReportedFromBeginningToEnd()
    {
        Begin();
        var quest = Quest("Rope");
        Host.Step(1, 1800);
        Inventory.AddInventoryItem("Items.Rope", 1, false);
        Bus.DissmissQuest(quest);
        Assert.Equal(["QuestStarted", "QuestCompleted", "QuestDismissed"], Reports("Quest").Select(static r => r.Name).Where(static name => name != "Quests"));
        // LeadTime is in hours: the step of 1,800 seconds gives 0.5, and the tolerance of 0.01 is
        // 36 seconds.
        var hours = Assert.Single(Reports("Quest"), static r => r.Name == "QuestCompleted").Parameters.Single(static p => p.Name == "LeadTime").Value;
        Assert.Equal(0.5, (double)hours, 0.01);
        Assert.Empty(Bus.QuestsCompleted);
    }

    [Fact]
    public void BeforeTheQuestsNothingIsHeard()
    {
        Begin();
        LogicControllersList.DisposeAll();
        var heard = Listen();
        // This event is dropped, not kept for later: nothing is heard even after InitQuests.
        Bus.Notify(null, EventType.GiftSent);
        Bus.InitQuests();
        Assert.Empty(heard);
        Bus.Notify(null, EventType.GiftSent);
        Assert.Single(heard);
    }

    [Fact]
    public void AReloadLeavesNoDoubledReaction()
    {
        Begin();
        // Reactions left over from the ten reopenings would each answer again. 1,000 coins, the
        // one added here and 50 for level 2 make 1,051; a doubled reward would give more.
        for (var i = 0; i < 10; i++) Close();
        var heard = Listen();
        Player.Coins++;
        Assert.Single(heard);
        Player.Experience = 140;
        Assert.Equal([1, 2], Player.LevelsArePassed);
        Assert.Equal(1051, Player.Coins);
    }

    [Theory]
    [InlineData(0, "")]
    [InlineData(100, "Rope")]
    [InlineData(200, "")]  // beyond the stars that lock it
    public void ALocationLocksAtItsStars(int points, string needed)
    {
        Begin(("Settings.HOSettingsModel", """{ "$type": "HOSettings", "SkillLevels": [{ "Points": 0 }, { "Points": 100, "Stars": 1 }, { "Points": 200, "Stars": 2 }] }"""),
            ("Locations.Inn", """{ "$type": "Location", "LockLevels": [{ "Stars": 1, "Item": { "ItemName": "Items.Rope", "Count": 2 } }] }"""));
        var inn = Get<LocationModel>("Locations.Inn");
        inn.HOData.Points = points;
        // The second completion must not ask for the rope once more. 100 points make 1 star, which
        // matches the lock; 0 and 200 points make 0 and 2 stars and match none.
        for (var i = 0; i < 2; i++) Bus.Notify(inn, EventType.HOCompleted);
        Assert.Equal(needed, string.Join(' ', Counts(inn.LocationData.GetItemsNeeded()).Select(static i => i.Item1)));
    }

    [Fact]
    public void AnIdlePlayerIsRemindedOfAnAmuletOnce()
    {
        Begin(("Items.Amulets.Star", """{ "$type": "FactorAmulet", "LifeTime": 600 }"""), ("Settings.GameSettingsModel", """{ "$type": "GameSettings", "IdleTimeOut": 10 }"""));
        foreach (var scene in new[] { "Map", "Search" }) Scenes.Define(scene, () => _ = new SceneObject(scene));
        GameController.GameStage = GameController.GameStageType.Map;
        Inventory.AddInventoryItem("Items.Amulets.Star", 1, false);
        var heard = Listen();
        // Counts since listening began, so the numbers expected below run on: 0, 1, 2, 3.
        int Quiet() => heard.Count(static h => h is { Type: EventType.GameIsIdle, Source: AmuletQuestion.MonitorID });
        static ItemInfoWindowViewController? Card() => InstancesManager.WindowsManager.VisibleViews.OfType<ItemInfoWindowViewController>().FirstOrDefault();

        Host.Mouse.MoveTo(new Vector2(400, 300));
        Host.Mouse.Down();
        // A held button counts as activity: 20 seconds go by without a report, though the limit is
        // 10.
        Host.Step(200, 0.1f);
        Assert.Equal(0, Quiet());
        Host.Mouse.Up();
        Scenes.Load("Search");  // which is being prepared
        // 30 seconds of rest give one report, not three, and in this scene no card opens.
        Host.Step(300, 0.1f);
        Assert.Equal((1, null), (Quiet(), Card()));
        Scenes.Load("Map");
        Host.Mouse.Click(new Vector2(400, 300));
        Host.Step(300, 0.1f);
        Assert.Equal(2, Quiet());
        ((IClicked)Card()!.UseButton!).OnClick();
        Assert.True(PlayerController.Instance.Modifiers.Contains(Get<AmuletItemModel>("Items.Amulets.Star")));
        Host.Step(2, 1);
        Inventory.AddInventoryItem("Items.Amulets.Star", 1, false);
        PlayerController.Instance.Modifiers.CancelAmulet("Items.Amulets.Star");
        // The click ends the rest, so the 12 seconds after it bring a third report. An unused
        // amulet is held again, yet the card does not come back.
        Host.Mouse.Click(new Vector2(400, 300));
        Host.Step(120, 0.1f);
        Assert.Equal(3, Quiet());
        Assert.Null(Card());
    }
}
