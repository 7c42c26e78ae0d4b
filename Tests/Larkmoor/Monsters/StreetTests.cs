/*
 * Plays the town scene through a stepped test host and checks how monsters are summoned, open
 * windows, chase friends and leave. The prepared player has the fairy in the town and has only met
 * Imp, so a second figure in the street can be traced to the test itself. Every test calls Enter()
 * first, since the map, its monsters and the windows are read from the running scene. What follows
 * an action is awaited by stepping the host up to a frame limit, and some tests step on afterwards
 * to catch a late second effect.
 */
using Larkmoor.Map;
using Larkmoor.Prepared;

namespace Larkmoor.Tests;

/// <summary>Monsters in the town's streets, and the ring of stones that brings them back.</summary>
public sealed class StreetTests() : BattleTest(new PreparedPlayer { Level = 9, Coins = 100, Crystals = 50, Monsters = [Fairy], MetMonsters = [Fairy, Imp] })
{
    private const string Imp = "NPC.Enemies.Imps.Snicker";

    // Looked up at each use instead of being stored, so it follows whichever game state is
    // current, also after a restart.
    private static NPCModel Snicker => CurrentGameState.Instance.GetModel<NPCModel>(Imp)!;
    // Needs at least one monster on the map, and means whoever stands at index 0 at the moment of
    // reading.
    private static Larkmoor.Map.Monster First => Map.Monsters[0];
    private static int Windows => InstancesManager.WindowsManager.VisibleViews.OfType<NPCWindowView>().Count();

    [Fact]
    public void HoweverOftenItIsClickedAMonsterOpensOneWindow()
    {
        Enter();
        for (var round = 0; round < 2; round++)
        {
            Camera.MoveToPoint(First.Transform.Position.ToVector2() + new Vector2(150, 0));  // which takes the camera a moment
            Host.Step();
            // Both taps are sent before the test waits for a window, so the second meets a click
            // that is still being answered.
            for (var click = 0; click < 2; click++) Host.Tap(First.SceneObject);
            Assert.True(Host.StepUntil(static () => Windows > 0, 300));
            // The wait above ends as soon as one window is visible. These further steps give a
            // second one time to appear, without which the count of 1 would prove little.
            Host.Step(180);
            Assert.Equal(1, Windows);
            CloseWindows();
            Host.Step(180);
            Assert.Equal(0, Windows);
        }
    }

    /// <summary>With whatever was opened from it.</summary>
    [Fact]
    public void AMonstersWindowClosesWhenTheMonsterGoes()
    {
        Enter();
        BeginErrand();
        Camera.MoveToPoint(First.Transform.Position.ToVector2());
        Host.Step();
        Host.Tap(First.SceneObject);
        Assert.True(Host.StepUntil(static () => Open<NPCWindowView>() is { State: ViewController.WindowState.Visible }, 300));
        Host.Tap(((NPCNeededItemPanel)Open<NPCWindowView>()!.requirementItems!.ItemPanels[0]).ItemSpriteDisable!.SceneObject);
        Host.Step(60);
        // More than one window besides the initial ones means that the tapped item opened
        // something of its own, so the end of the errand has two layers to close.
        Assert.True(InstancesManager.WindowsManager.NonInitialWindowsCount > 1);
        LetErrandRunOut();
        Host.Step(60);
        // Windows that don't block input are left out. Of the others, just the notice of the
        // quest's end may remain.
        Assert.Equal(["QuestEnd"], InstancesManager.WindowsManager.VisibleViews.Where(static window => window.InputBlockNeeded).Select(static window => window.SceneObject.Name));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ASummonsEndsByWaitingOrPaying(bool paid)
    {
        Enter();
        var window = MonsterSummonWindowStarter.ShowSummonWindow(null, Snicker)!;
        Host.Step(60);
        var row = window.monstersList!.Items[0];
        row.OnSummonClick();
        Assert.True(row.IsSummonInProgress);
        if (paid)
        {
            row.OnSpeedUpClicked();
            row.OnSpeedUpClicked();
            // Some of the 50 prepared crystals must be gone, but not all of them; the exact price
            // is left open.
            Assert.True(Player.Crystals is > 0 and < 50);
        }
        else
        {
            Host.Step(120);  // saved by then
            Restart();
            // The clock jumps between Restart and Load, so the two hours pass while the game is
            // away, and the summons has to end from what was saved.
            Host.DeviceTime += TimeSpan.FromHours(2);
            Load();
            Enter();
        }
        Assert.True(Host.StepUntil(static () => Map.Monsters.Count == 2, 300));
        Host.Step(120);
        // Sorted by path, so the order of arrival doesn't matter; the expected list has to be in
        // that order too.
        Assert.Equal([Fairy, Imp], Map.Monsters.Select(static m => m.Data!.NPCPath).Order());
        Assert.Equal(2, NPCGenerator.Instance.GetAliveMonstersCount());
    }

    /// <summary>Where it was, "Hurry" asks for crystals.</summary>
    [Theory]
    [InlineData(0.1f)]
    [InlineData(0.3f)]
    public void ADoubleClickOnCallPaysForNothing(float seconds)
    {
        Enter();
        var window = MonsterSummonWindowStarter.ShowSummonWindow(null, Snicker)!;
        Host.Step(60);
        Host.Tap(window.monstersList!.Items[0].summonButton!.SceneObject);
        // 0.1 seconds make 6 steps and 0.3 seconds make 18.
        Host.Step((int)(seconds * 60));
        // Clicks where the pointer rests instead of aiming at the button again, so it hits
        // whatever has taken the button's place by now.
        Host.Mouse.Click(Host.Mouse.Position);
        Host.Step(60);
        Assert.Equal((50, true), (Player.Crystals, Snicker.IsSummonInProgress));
    }

    /// <summary>It would swing over the rows.</summary>
    [Fact]
    public void ThePointerAtAMonsterGoesWhenTheListIsScrolled()
    {
        Enter();
        GameController.Instance.QuestMonstersHistory.AddRange(Enumerable.Repeat(Imp, 4));
        var window = MonsterSummonWindowStarter.ShowSummonWindow(null, Snicker)!;
        Host.Step(60);
        var row = window.monstersList!.Items[0];
        // The arrow has to be seen first, or the last check would also pass for one that was never
        // shown.
        Assert.Equal(1, row.arrow!.Alpha);
        Host.Mouse.MoveTo(Aim.At(row.summonButton!.SceneObject));
        Host.Mouse.Wheel(-1);
        Host.Step(60);
        Assert.False(row.arrow.SceneObject.Active);
    }

    [Theory]
    [InlineData(false, 1)]
    [InlineData(true, 2)]
    public void WithTheMegaphoneTwoMonstersHearTheCall(bool megaphone, int heard)
    {
        const string amulet = "Items.Amulets.Megaphone";
        Enter();
        // Both cases own the amulet and only one uses it, so carrying it must not be enough for a
        // second summons.
        PlayerController.Instance.Inventory.AddInventoryItem(amulet, 1, false);
        if (megaphone) Assert.True(CurrentGameState.Instance.GetModel<AmuletItemModel>(amulet)!.Use());
        NPCModel[] called = [Snicker, CurrentGameState.Instance.GetModel<NPCModel>(Fairy)!];
        foreach (var monster in called)
        {
            var window = MonsterSummonWindowStarter.ShowSummonWindow(null, monster)!;
            Host.Step(60);
            window.monstersList!.Items.First(row => row.Model == monster).OnSummonClick();
            Host.Step(60);
            CloseWindows();
        }
        Assert.Equal(heard, called.Count(static monster => monster.IsSummonInProgress));
    }

    /// <summary>A summons may end while the town is being filled.</summary>
    [Fact]
    public void AMonsterHasOneFigure()
    {
        Enter();
        var state = NPCGenerator.Instance.CreateNewState(Snicker, "");
        var told = new List<Larkmoor.Map.Monster?>();
        // Asks twice for the same state before the host steps on, so the second request comes
        // while the first may be unfinished. Both callbacks must then be told the same figure.
        for (var i = 0; i < 2; i++) NPCGenerator.Instance.CreateNewMonster(state, told.Add);
        Assert.True(Host.StepUntil(() => told.Count == 2, 300));
        // The fairy and one Imp; a doubled figure would make it 3.
        Assert.Equal(2, Map.Monsters.Count);
        Assert.Same(told[0], told[1]);
    }

    /// <summary>Its time may end in any frame of the way into the town.</summary>
    [Fact]
    public void WhoeverIsSummonedComesOnce()
    {
        Enter();
        for (var frame = 0; frame < 10; frame++)
        {
            // The old town is remembered because the wait below recognises the new one by its
            // being a different instance.
            var (summons, town) = (NPCGenerator.Instance.SummonMonster(Snicker)!, IsometricController.Instance);
            Assert.True(InstancesManager.LevelsManager!.ReloadLevel());
            Assert.True(Host.StepUntil(() => IsometricController.Instance is { } next && next != town, 600));
            // From 0 to 9 steps into the new town, so each round ends the summons at another point
            // of the arrival.
            Host.Step(frame);
            summons.Stop(true);
            Arrive("Map");
            Host.Step(60);
            Assert.Single(Map.Monsters, static monster => monster.Data!.NPCPath == Imp);
            // Taken away before the next round, whose check for a single Imp would otherwise meet
            // this one as well.
            Map.Monsters.Find(static monster => monster.Data!.NPCPath == Imp)!.RemoveImmediate();
            NPCGenerator.Instance.npcData.CleanUp();
            CloseWindows();
        }
    }

    [Fact]
    public void EachMonsterRunsAfterAFriendOfItsOwn()
    {
        Enter();
        var came = false;
        NPCGenerator.Instance.CreateNewMonster(Snicker, "", _ => came = true);
        Assert.True(Host.StepUntil(() => came, 300));
        // The speed before there is anybody to chase, against which the later speeds are measured.
        var calm = First.Speed;
        for (var i = 0; i < 2; i++)
        {
            var friend = new SceneObject($"Friend {i}").Add<FriendCitizen>();
            friend.Init(new NPCModel("Friend"), null);
            // The friends start 500 and 1000 units from the first monster along the x axis.
            friend.MakeFirstStep(First.Transform.Position + new Vector3(500 * (i + 1), 0, 0));
        }
        Assert.True(Host.StepUntil(static () => Map.FriendCitizens.All(static f => f.Chaser is not null), 3000));
        Assert.Equal(2, Map.FriendCitizens.Select(static f => f.Chaser).Distinct().Count());
        // Two friends with two different chasers in a town of two monsters: one of the chasers is
        // First, so the search finds its prey.
        var prey = Map.FriendCitizens.Find(static f => f.Chaser == First)!;
        float Distance() => Vector3.Distance(prey.Transform.Position, First.Transform.Position);
        // Compares two conditions, so it holds at either distance: faster than calm beyond
        // victimMaxRadius, and not faster within it.
        Assert.Equal(Distance() > First.victimMaxRadius, First.Speed > calm);
        Assert.True(Host.StepUntil(static () => First.InFightingWithVictim, 6000));
        Assert.True(Distance() <= First.victimMaxRadius && First.Speed == calm);

        // Leaves the map's list before it is destroyed, so the list doesn't keep a friend that no
        // longer exists.
        Map.FriendCitizens.Remove(prey);
        prey.SceneObject.DestroyNow();
        Assert.True(Host.StepUntil(static () => !First.InFightingWithVictim, 3000));
        Assert.Equal(calm, First.Speed);
    }

    [Fact]
    public void AMonsterKeepsTheRewardThatItBrought()
    {
        Enter();
        Monster.ItemsReward = [new InventoryModel.Item { ItemName = Tonic, Count = 3 }];
        InstancesManager.Save(true);
        Restart();
        Load();
        Assert.Equal(Tonic, Monster.ItemsReward!.Single().Model?.GetFullPath());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void TheFairLeadsToTheBoothThatWasMeant(bool isDisturbed)
    {
        Enter();
        var board = InstancesManager.WindowsManager.CreateWindow<GameHouseViewController>(new GameHouseStarter("Locations.Pairs"))!.View!;
        var chosen = new List<string>();
        // Subscribed before Show, so that a choice made while the board opens would be noticed
        // too.
        board.OnLocationChose += booth => chosen.Add(booth.Name);
        board.Show();
        Host.Step(60);
        // Nothing may be chosen after the first 60 steps; this leaves a moment in which the
        // message box can still come between.
        Assert.Empty(chosen);
        if (isDisturbed) MessageBox.ShowMessageBox(null, "ID_Text_MonsterAbsent");
        Host.Step(180);
        Assert.Equal(isDisturbed ? [] : ["Pairs"], chosen);
    }
}
