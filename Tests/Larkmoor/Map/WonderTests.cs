/*
 * Plays the wonders of the town by simulated taps, keys and frames, and then checks the models,
 * the windows and what the player holds. Tests call Enter first, because wonders are looked up on
 * the map of the running game. Build brings a wonder to its first stage with just the materials it
 * asks for. Open taps a wonder and waits for the window the caller names, so the type asked for is
 * itself a check of the state the wonder is in. Rest lets windows, camera and drops settle before
 * the next step. Long countdowns are passed by moving the clock or stopping the production timer.
 */
namespace Larkmoor.Tests;

/// <summary>The wonders: built, waited for, collected and brought to their last stage.</summary>
public sealed class WonderTests() : VisitTest(player: new PreparedPlayer { Level = 30, Crystals = 500 })
{
    private static InventoryModel Bag => PlayerController.Instance.Inventory;
    private static MapMiracle Wonder(string name) => Map.GetMiracle(name)!;
    // Null until the window's state is Visible, so callers poll this through StepUntil before they
    // tap anything inside it.
    private static T? Window<T>() where T : ViewController => InstancesManager.WindowsManager.VisibleViews.OfType<T>().FirstOrDefault(static w => w.State == ViewController.WindowState.Visible);

    private static void Give(IEnumerable<InventoryModel.Item> items)
    {
        foreach (var item in items) Bag.AddInventoryItem(item.ItemName, item.Count, false);
    }

    /// <summary>Clicks on what stands there now, and waits for the window.</summary>
    private T Open<T>(MapMiracle wonder) where T : ViewController
    {
        Host.StepUntil(static () => !DropController.Instance.HasActiveDrops, 600);  // it may lie over the wonder
        Camera.MoveToPoint(wonder.Transform.Position.ToVector2());
        Host.Step(2);
        // An unbuilt wonder is tapped on its effect, a built one on its vision. Which window
        // answers depends on the state: the build window before it stands, the present while a
        // reward is ready, the wonder's own window otherwise.
        Host.Tap((wonder.IsBuilt ? wonder.vision : wonder.effect)!);
        Assert.True(Host.StepUntil(static () => Window<T>() is not null, 200), $"{wonder.miracleName} opens no {typeof(T).Name}");
        return Window<T>()!;
    }

    // Waits until no window but the initial ones exists, the camera has stopped zooming out and
    // the flying items are gone. It fails after 600 frames instead of letting a later tap hit the
    // wrong thing.
    private void Rest() => Assert.True(Host.StepUntil(static () => !InstancesManager.WindowsManager.IsNonInitialWindowsExist && !Camera.IsZoomingOut && DropController.Instance.DropGUIItems.Count == 0, 600));

    // The wonder must still be unbuilt. Its full list of materials goes into the bag first, since
    // the build button is inactive without them.
    private MapMiracle Build(string name)
    {
        var wonder = Wonder(name);
        Give(wonder.Model!.ItemsNeeded);
        Host.Tap(Open<BuildMiracleViewController>(wonder).buildButton!);
        Rest();
        Assert.True(wonder.IsBuilt);
        return wonder;
    }

    [Theory]
    [InlineData("LarkFountain")]
    [InlineData("GlassGarden")]
    [InlineData("MarketRow")]
    [InlineData("BrambleMill")]
    [InlineData("GullLight")]
    [InlineData("HollyhockManor")]
    public void ClicksAloneLeadToTheLastStage(string name)
    {
        Enter();
        var quest = Quests.Begin("Ribbon", false, new MiracleOfTheWorldBuildCondition { MiraclePath = $"Miracles.{name}", Miracle = Wonder(name).Model });
        var wonder = Build(name);
        // The quest was begun before the building, so it is the tap on the build button that ended
        // it.
        Assert.False(quest.IsInProgress);
        var (model, data) = (wonder.Model!, wonder.Model!.Data!);
        // Exactly what was needed had been given, so a count of zero means that building took the
        // whole price.
        Assert.True(model.ItemsNeeded.TrueForAll(static item => PlayerController.Instance.CountOf(item.ItemName) == 0));

        var crystals = Player.Crystals;
        Host.Tap(Open<MiracleViewController>(wonder).speedUpButton!.SceneObject);
        Rest();
        // The hurry is paid at the price of level 0, the stage a new wonder starts in, and it
        // leaves a present to collect.
        Assert.Equal((true, crystals - model.UpgradeLevels[0].SpeedUpPrice), (data.RewardReady, Player.Crystals));
        Open<BoughtWindowViewController>(wonder);
        CloseWindows();
        Rest();
        // Looking at the present collects it and starts the next countdown; without a new timer
        // the wonder would produce only once.
        Assert.Equal((false, true), (data.RewardReady, wonder.ProductionTimer is not null));

        // CurrentLevel is an index, so the last stage is Count - 1. With three levels the body
        // runs for stages 0 and 1.
        while (data.CurrentLevel < model.UpgradeLevels.Count - 1)
        {
            var stage = data.CurrentLevel;
            // The price of a stage is kept in the entry of the stage it leads to, hence stage + 1.
            Give(model.UpgradeLevels[stage + 1].ItemsNeeded);
            Host.Tap(Open<MiracleViewController>(wonder).upgradeButton!);
            Assert.True(Host.StepUntil(static () => Window<UpgradeMiracleViewController>() is not null, 200));
            Host.Press(KeyCode.Escape);  // the only way out is the upgrade
            Host.Step(40);
            Host.Tap(Window<UpgradeMiracleViewController>()!.upgradeButton!);
            Rest();
            Assert.Equal(stage + 1, data.CurrentLevel);
            Assert.True(model.UpgradeLevels[stage + 1].ItemsNeeded.TrueForAll(static item => PlayerController.Instance.CountOf(item.ItemName) == 0));
        }
        // At the last stage there is no further entry to pay for, so the button has to be
        // inactive.
        Assert.False(Open<MiracleViewController>(wonder).upgradeButton!.Active);
    }

    /// <summary>The room's preview then shows that first.</summary>
    [Fact]
    public void SearchLeadsToWhatAWonderLacks()
    {
        Enter();
        var wonder = Wonder("MarketRow");
        var rows = new List<MiracleRequiredItem>();
        Open<BuildMiracleViewController>(wonder).AllBelow(rows);
        // Only a row whose find button is active in the scene can be tapped; rows may exist
        // without one.
        Host.Tap(rows.First(static row => row.findButton!.ActiveInScene).findButton!);
        Assert.True(Host.StepUntil(static () => MapSector.IsHinting, 300));
        Assert.Contains(MapController.Instance.SoughtItem, wonder.Model!.ItemsNeeded.Select(static item => item.ItemName));
    }

    /// <summary>The quest counts at once; whoever gave it waits until the player has looked.</summary>
    [Fact]
    public void ANewWonderIsSeenBeforeAnybodyTalksAboutIt()
    {
        Enter();
        var wonder = Wonder("LarkFountain");
        var quest = Quests.Begin("Ribbon", new MiracleOfTheWorldBuildCondition { MiraclePath = "Miracles.LarkFountain", Miracle = wonder.Model });
        // The wonder has to be free for the tap, and a quest window seen later must be a new one.
        CloseWindows();
        Give(wonder.Model!.ItemsNeeded);
        Host.Tap(Open<BuildMiracleViewController>(wonder).buildButton!);
        // No frame is stepped between the tap and this line, so the quest has to be completed
        // within the tap itself.
        Assert.Equal(QuestModel.QuestState.Completed, quest.State);
        Assert.True(Host.StepUntil(() => wonder.vision!.Active && !InstancesManager.WindowsManager.IsNonInitialWindowsExist, 60));
        // At 60 frames a second these are 2.5 seconds in which no window may appear. The quest
        // window then has 120 more frames to come.
        for (var frame = 0; frame < 150; frame++)
        {
            Host.Step();
            Assert.False(InstancesManager.WindowsManager.IsNonInitialWindowsExist);
        }
        Assert.True(Host.StepUntil(static () => Window<QuestViewController>() is not null, 120));
    }

    [Fact]
    public void TheSignOfAPresentHandsItOver()
    {
        Enter();
        var wonder = Build("LarkFountain");
        // Stop(true) ends the countdown as if it had run out, so the present is ready without
        // moving the clock.
        wonder.ProductionTimer!.Stop(true);
        Host.Step(2);
        // The sign has an input of its own, apart from the wonder's picture that Open taps.
        Host.Tap(wonder.rewardInput!.SceneObject);
        Assert.True(Host.StepUntil(static () => Window<BoughtWindowViewController>() is not null, 200));
    }

    // Where the player is while the present becomes ready: out of the game, in another level, or
    // playing a room.
    public enum Away { Closed, Street, Round }

    [Theory]
    [InlineData(Away.Closed)]
    [InlineData(Away.Street)]
    [InlineData(Away.Round)]
    public void APresentThatCameMeanwhileWaitsAndPaysOnce(Away where)
    {
        Enter();
        // Set before Build, because building starts the timer with the time the level holds then.
        if (where == Away.Round) Wonder("LarkFountain").Model!.UpgradeLevels[0].ProductionTime = 60;  // rounds are short
        Build("LarkFountain");
        switch (where)
        {
            case Away.Closed:
                Host.Step(120);
                Restart();
                // The device clock moves between the restart and the load, so the time passes
                // while no game is loaded and has to be made up for on loading.
                Host.DeviceTime += TimeSpan.FromHours(9);
                Load();
                break;
            case Away.Street:
                InstancesManager.LevelsManager!.GoTo("Street");
                Arrive("Street");
                Pass();
                break;
            case Away.Round:
                Tap(Place("ClockTower"));
                Click("Preview", "StartScene");
                Arrive("HOBaseScene");
                Host.Step(5);
                CloseWindows();
                FindOne((HOGame)UniversalController.Instance.Game!);
                // 240 steps of 0.25 make 60 seconds, the production time set above.
                Host.Step(240, 0.25f);
                Click("MainPanel", "OnCloseButtonClick");
                PressRight();
                Click("HOFailWindow", "OnExitClick");
                Arrive("Map");
                break;
        }
        // Leaving the room leads back to the map by itself; the other two ways still have to enter
        // it.
        if (where != Away.Round) Enter();
        CloseWindows();
        // Read only now, so that nothing earned on the way back is taken for the present's coins.
        var coins = Player.Coins;
        var wonder = Wonder("LarkFountain");
        Assert.True(wonder.rewardReadyEffect!.Active);
        Open<BoughtWindowViewController>(wonder);
        CloseWindows();
        // The coins fly as drops, and the purse is compared once they have landed.
        Assert.True(Host.StepUntil(static () => !DropController.Instance.HasActiveDrops, 600));
        Assert.Equal((coins + 80, false), (Player.Coins, wonder.rewardReadyEffect.Active));
        // A second tap must find the wonder's own window. If the present were still there, Open
        // would wait in vain and fail, which is how paying twice would show.
        Open<MiracleViewController>(wonder);
    }

    // Lets 9 hours pass inside the running game, then gives it 120 frames to notice.
    private void Pass()
    {
        TimeService.PutForward(TimeSpan.FromHours(9));
        Host.Step(120);
    }

    /// <summary>Another game has another timer, of which the wonder must hear, too.</summary>
    [Fact]
    public void AReloadKeepsTheCountdown()
    {
        Enter();
        Build("LarkFountain");
        LarkmoorGameSettings.ReloadGame();
        Host.Step(30);
        Load();
        Enter();
        // Looked up again after the reload, so that the checks are made on the wonder of the new
        // game.
        var wonder = Wonder("LarkFountain");
        var shown = wonder.timerLabel!.Text;
        // 150 frames are 2.5 seconds, enough for a label that counts seconds to change.
        Host.Step(150);
        Assert.NotEqual(shown, wonder.timerLabel.Text);
        // Stopping the new timer must light the sign, which shows that the wonder listens to this
        // timer and not just draws it.
        wonder.ProductionTimer!.Stop(true);
        Assert.True(wonder.rewardReadyEffect!.Active);
    }

    [Theory]
    [InlineData(3000, false)]
    [InlineData(28700, false)]
    [InlineData(100, true)]
    public void TimeThatWasSpentCountsInTheNextStage(int spent, bool shorter)
    {
        Enter();
        var wonder = Build("LarkFountain");
        var next = wonder.Model!.UpgradeLevels[1];
        // With 50 seconds for the stage and 100 already spent, nothing is left to wait for, and
        // the present must be ready right after the upgrade.
        if (shorter) next.ProductionTime = 50;
        Give(next.ItemsNeeded);
        TimeService.PutForward(TimeSpan.FromSeconds(spent));
        Host.Step(5);
        Host.Tap(Open<MiracleViewController>(wonder).upgradeButton!);
        Assert.True(Host.StepUntil(static () => Window<UpgradeMiracleViewController>() is not null, 200));
        Host.Tap(Window<UpgradeMiracleViewController>()!.upgradeButton!);
        Rest();
        // Otherwise the time spent is taken off the new stage: after 3000 seconds, ProductionTime
        // - 3000 remain. The tolerance of 30 covers the seconds that go by while windows open and
        // close.
        if (shorter) Assert.True(wonder.Model.Data!.RewardReady);
        else Assert.Equal(next.ProductionTime - spent, wonder.ProductionTimer!.RemainingTimeSec, 30f);
    }

    /// <summary>Three things in five rows; and what is nowhere to be found names a wonder that can be built.</summary>
    [Fact]
    public void RowsWithoutAThingDoNotCount()
    {
        Enter();
        var garden = Wonder("GlassGarden");
        // The test needs a wonder with fewer materials than there are rows, or no row would be
        // left over to hide.
        Assert.True(garden.Model!.ItemsNeeded.Count < MiracleOfTheWorldModel.MostItems);
        var window = Open<BuildMiracleViewController>(garden);
        Assert.Equal((false, garden.Model.ItemsNeeded.Count), (window.buildButton!.Active, window.neededItems.Count(static row => row.SceneObject.Active)));
        Host.Press(KeyCode.Escape);
        Rest();

        // Now another wonder can be paid for, and the garden's window offers that one in place of
        // its own list.
        Give(Wonder("MarketRow").Model!.ItemsNeeded);
        window = Open<BuildMiracleViewController>(garden);
        Assert.False(window.itemsGrid!.Active);
        Host.Tap(window.findAnotherMiracleButton!);
        Rest();
        Host.Step(40);
        // The arrow is looked for among inactive objects too, so a hidden one fails the check
        // instead of giving null.
        Assert.True(Wonder("MarketRow").GetBelow<MapArrow>(inactive: true)!.IsShowArrow);
    }

    /// <summary>It opens the wonder by itself, and is counted up there.</summary>
    [Fact]
    public void AMaterialThatLandsOpensItsWonder()
    {
        Enter();
        Build("LarkFountain");
        DropController.Instance.AddAndShowDrop("Items.Building.Marble", 1, Map.GetMiracle("LarkFountain")!.Transform.Position, default, "", false);
        Assert.True(Host.StepUntil(static () => Window<UpgradeMiracleViewController>() is not null, 900));
        Host.Step(120);
        // Building used up its materials, so the one piece that landed is the only one held, of
        // the eight the next stage asks for.
        Assert.Equal("1/8", Window<UpgradeMiracleViewController>()!.neededItems[0].count!.Text);
    }

    // The wonder must be built, below its last stage and without a waiting present, or the first
    // tap would lead elsewhere.
    private UpgradeMiracleViewController OpenNextStage(MapMiracle wonder)
    {
        Host.Tap(Open<MiracleViewController>(wonder).upgradeButton!);
        Assert.True(Host.StepUntil(static () => Window<UpgradeMiracleViewController>() is not null, 200));
        return Window<UpgradeMiracleViewController>()!;
    }

    /// <summary>The wonder's own window closes then, but not below the player's hand. Whoever decides to wait finds the present.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void APresentThatComesMeanwhileIsNoObstacleToTheNextStage(bool builds)
    {
        Enter();
        var wonder = Build("LarkFountain");
        var needed = wonder.Model!.UpgradeLevels[1].ItemsNeeded;
        if (builds) Give(needed);
        var stage = OpenNextStage(wonder);
        // The present becomes ready while the window of the next stage is open, which must still
        // be there 90 frames later.
        wonder.ProductionTimer!.Stop(true);
        Host.Step(90);
        Assert.True(stage.IsVisible);
        if (builds) Host.Tap(stage.upgradeButton!);
        else Host.Press(KeyCode.Escape);
        Rest();
        // The present outlives both choices: building raises the level to 1, leaving keeps it at
        // 0, and RewardReady is true either way.
        Assert.Equal((builds ? 1 : 0, true), (wonder.Model.Data!.CurrentLevel, wonder.Model.Data.RewardReady));
        // Holds for both cases: the materials were spent on the upgrade, or never given.
        Assert.True(needed.TrueForAll(static item => PlayerController.Instance.CountOf(item.ItemName) == 0));
        Open<BoughtWindowViewController>(wonder);
    }

    /// <summary>The first that lands opens the window, the last one a second later.</summary>
    [Fact]
    public void TheNextStageSeesItsLastMaterial()
    {
        Enter();
        var wonder = Build("LarkFountain");
        var needed = wonder.Model!.UpgradeLevels[1].ItemsNeeded;
        Give(needed);
        // One piece short: of eight, seven are left, so the window opens with its button inactive.
        Bag.RemoveInventoryItem(needed[0].ItemName, 1, default);
        var stage = OpenNextStage(wonder);
        Assert.False(stage.upgradeButton!.Active);
        // The piece goes straight to the bag while the window is open, so the window has to follow
        // the bag by itself to show 8/8.
        Bag.AddInventoryItem(needed[0].ItemName, 1, false);
        Host.Step(120);
        Assert.Equal($"{needed[0].Count}/{needed[0].Count}", stage.neededItems[0].count!.Text);
        Host.Press(KeyCode.Escape);  // now the only way out is the upgrade
        Host.Step(40);
        Host.Tap(stage.upgradeButton);
        Rest();
        Assert.Equal(1, wonder.Model.Data!.CurrentLevel);
    }

    /// <summary>Whoever cannot build yet is not interrupted to be told so.</summary>
    [Fact]
    public void BeforeTheFirstWonderMaterialsOnlyFillTheBag()
    {
        Enter();
        // One level above the player's own, so wonders are still closed to this player, whatever
        // level was prepared.
        GameController.Instance.GameSettings!.MiraclesMinLevel = PlayerController.Instance.PlayerInfo.Level + 1;
        var before = PlayerController.Instance.CountOf("Items.Building.Marble");
        DropController.Instance.AddAndShowDrop("Items.Building.Marble", 1, Map.GetMiracle("LarkFountain")!.Transform.Position, default, "", false);
        Assert.True(Host.StepUntil(() => PlayerController.Instance.CountOf("Items.Building.Marble") > before, 900));
        // The window would come after the landing, so it gets another 60 frames before its absence
        // counts.
        Host.Step(60);
        Assert.Null(Window<BuildMiracleViewController>());
    }

    [Fact]
    public void ASavedStageAboveTheLastIsTheLast()
    {
        Enter();
        // 7 is beyond the last index, which is 2 here. Going to the street and back sets up the
        // map anew, and the level must then have been brought down to 2.
        Build("GullLight").Model!.Data!.CurrentLevel = 7;
        InstancesManager.LevelsManager!.GoTo("Street");
        Arrive("Street");
        Enter();
        Assert.Equal(2, Wonder("GullLight").Model!.Data!.CurrentLevel);
        Assert.True(Open<MiracleViewController>(Wonder("GullLight")).IsVisible);
    }
}
