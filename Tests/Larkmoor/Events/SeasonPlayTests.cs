using Larkmoor.Events;
using Larkmoor.MiniGames.MemoryCards;
using Larkmoor.Models;

namespace Larkmoor.Tests;

/// <summary>The town's seasons, played through their windows: every prize comes once.</summary>
public abstract class SeasonPlayTest(DateTime date, int level = 14) : VisitTest(player: new PreparedPlayer { Level = level, Crystals = 100, Date = date, HasSeasons = true })
{
    protected static RoadCampaignController Road => RoadCampaignOrchestra.Instance.currentCampaign!;
    protected static RoadSettingsData OnRoad => Road.RoadSettings.RoadSettingsData;
    protected static OwlController Owls => OwlController.Instance;
    protected static OwlSettingsData InTower => Owls.OwlSettings!.OwlSettingsData;

    /// <summary>Energy comes back by itself and is not counted.</summary>
    private static Dictionary<string, int> Sum(IEnumerable<InventoryModel.Item> items) =>
        items.Where(static item => item.Model is not null && !item.ItemName.EndsWith("Energy", StringComparison.Ordinal)).GroupBy(static item => item.ItemName).ToDictionary(static one => one.Key, static one => one.Sum(static item => item.Count));

    protected static Action Expect(IEnumerable<InventoryModel.Item> prizes)
    {
        var expected = Sum(prizes);
        var before = expected.Keys.ToDictionary(static name => name, Held);
        return () => Assert.Equal(expected.OrderBy(static one => one.Key), before.Select(static one => KeyValuePair.Create(one.Key, Held(one.Key) - one.Value)).OrderBy(static one => one.Key));
    }

    protected static int Held(string item) => PlayerController.Instance.CountOf(item);

    /// <summary>The program ends as if it had been killed, and the player comes back.</summary>
    protected void ComeBack(TimeSpan later = default)
    {
        Host.Step(2);
        Restart();
        Host.DeviceTime += later;
        Load();
        Enter();
        for (var seconds = 0; DropController.Instance.HasActiveDrops && seconds < 20; seconds++)
        {
            Host.Step(60);
            CloseWindows();
        }
    }

    protected void GoTo(Func<bool> way, string scene)
    {
        Assert.True(way());
        Arrive(scene);
        Host.Step(240);  // the marker hops, the owl flies
        CloseWindows();
        Host.Step(60);
        CloseWindows();
        BackToTown();
    }

    /// <summary>What this window sells is worth nothing once the season is over.</summary>
    protected void AssertClosesWithItsSeason<T>() where T : ViewController
    {
        Assert.True(Host.StepUntil(IsOpen, 600));
        Host.Step(60);
        Host.DeviceTime += TimeSpan.FromDays(12);
        Host.Step(90);
        Assert.False(IsOpen());

        static bool IsOpen() => InstancesManager.WindowsManager.VisibleViews.OfType<T>().Any();
    }

    protected void BackToTown()
    {
        OwlController.GoToMap();
        Arrive("Map");
        CloseWindows();
    }
}

public sealed class RoadPlayTests() : SeasonPlayTest(new(2026, 3, 10, 9, 0, 0, DateTimeKind.Utc))
{
    private void Begin()
    {
        Enter();
        Host.DeviceTime = new DateTime(2026, 3, 11, 9, 0, 0);
        Host.Step(10);
        CloseWindows();
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ARoadIsWalkedToItsGoal(bool pass)
    {
        Begin();
        OnRoad.IsVip = pass;
        var check = Expect(Road.RoadSettings.RoadLocationSettings.Where(level => pass || !level.IsVip).Select(static level => level.Reward));
        var levels = Road.RoadSettings.RoadLocationSettings.Count;
        for (var i = 0; i < levels; i++)
        {
            RoadCampaignOrchestra.Win();
            GoTo(RoadCampaignOrchestra.GoToRoad, RoadCampaignOrchestra.RoadScene);
        }
        check();
        Assert.Equal((levels, !pass), (Road?.CurrentLevel ?? levels, Road is { CampaignActive: true }));
    }

    [Fact]
    public void WhatWasWonIsShownAfterARestartAndPaidOnce()
    {
        Begin();
        var third = Road.RoadSettings.RoadLocationSettings[2];
        var check = Expect([third.Reward]);
        for (var i = 0; i < 2; i++)
        {
            RoadCampaignOrchestra.Win();
            OnRoad.LastGameWasWin = false;
        }
        RoadCampaignOrchestra.Win();
        InstancesManager.Save(false);
        Restart();
        Load();
        Enter();
        OnRoad.IsVip = true;  // the pass comes between the win and the road
        GoTo(RoadCampaignOrchestra.GoToRoad, RoadCampaignOrchestra.RoadScene);
        GoTo(RoadCampaignOrchestra.GoToRoad, RoadCampaignOrchestra.RoadScene);
        check();
    }

    /// <summary>Wins the first levels, whose prizes have been seen.</summary>
    private static void Pass(int levels)
    {
        for (; levels > 0; levels--)
        {
            RoadCampaignOrchestra.Win();
            OnRoad.LastGameWasWin = false;
        }
    }

    [Fact]
    public void TwoLevelsThatAreWonFromTheTownBothPay()
    {
        Begin();
        var check = Expect(Road.RoadSettings.RoadLocationSettings.Take(2).Select(static level => level.Reward));
        for (var i = 0; i < 2; i++) RoadCampaignOrchestra.Win();
        GoTo(RoadCampaignOrchestra.GoToRoad, RoadCampaignOrchestra.RoadScene);
        check();
    }

    [Theory]
    [InlineData("killed")]
    [InlineData("left")]
    [InlineData("over")]
    public void APassThatComesLatePaysForTheLevelsBeforeIt(string end)
    {
        Begin();
        Pass(6);
        var check = Expect(Road.RoadSettings.RoadLocationSettings.Take(6).Where(static level => level.IsVip).Select(static level => level.Reward));
        OnRoad.IsVip = true;
        InstancesManager.Save(false);
        if (end != "over")
        {
            RoadCampaignOrchestra.GoToRoad();
            Assert.True(Host.StepUntil(static () => OnRoad.IsVipCollected, 2000));
        }
        if (end == "left")
        {
            Arrive(RoadCampaignOrchestra.RoadScene);
            BackToTown();
        }
        ComeBack(TimeSpan.FromDays(end == "over" ? 12 : 0));
        check();
        if (end == "over") return;
        GoTo(RoadCampaignOrchestra.GoToRoad, RoadCampaignOrchestra.RoadScene);
        check();
    }

    [Fact]
    public void WithoutAHeartOneIsSoldAndTheRoadGoesOn()
    {
        const string Heart = "Items.Others.Heart";
        Begin();
        PlayerController.Instance.Inventory.RemoveInventoryItem(Heart, -1, ResourceAnalytics.ItemSpentType.Other);
        Player.Coins = 1000;
        RoadCampaignOrchestra.GoToRoad();
        Arrive(RoadCampaignOrchestra.RoadScene);
        Click("RoadWindow", nameof(RoadViewController.OnPlayClick));
        Host.Step(60);
        var card = InstancesManager.WindowsManager.VisibleViews.OfType<ItemInfoWindowViewController>().Single();
        Host.Tap(card.BuyButton!.SceneObject);
        Assert.Equal((1, true), (Held(Heart), Player.Coins < 1000));
        CloseWindows();
        Click("RoadWindow", nameof(RoadViewController.OnPlayClick));
        Assert.True(Host.StepUntil(static () => Preview is not null, 600));
        Assert.False(CurrentGameState.Instance.GetModel<ItemModel>(Heart)!.Visible);  // no shop lists it
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void NoHeartIsSoldForARoadThatIsOver(bool fromTown)
    {
        Begin();
        PlayerController.Instance.Inventory.RemoveInventoryItem("Items.Others.Heart", -1, ResourceAnalytics.ItemSpentType.Other);
        if (fromTown)
        {
            Road.SetCurrentLocationLevel();
            var place = Road.RoadSettings.RoadLocationSettings[0].Task.LocationPath;
            HOPreviewWindowController.ShowPreviewWindow(MapController.FindSectorModelContainingLocation(place), CurrentGameState.Instance.GetModel<LocationModel>(place)!);
            Click("Preview", nameof(HOPreviewWindowController.StartScene));
        }
        else
        {
            RoadCampaignOrchestra.GoToRoad();
            Arrive(RoadCampaignOrchestra.RoadScene);
            Click("RoadWindow", nameof(RoadViewController.OnPlayClick));
        }
        AssertClosesWithItsSeason<ItemInfoWindowViewController>();
    }

    [Fact]
    public void AtTheGoalNoHeartIsSold()
    {
        Begin();
        OnRoad.Level = Road.RoadSettings.RoadLocationSettings.Count;
        Player.Coins = 1000;
        RoadCampaignOrchestra.GoToRoad();
        Arrive(RoadCampaignOrchestra.RoadScene);
        Click("RoadWindow", nameof(RoadViewController.OnHeartItemClick));
        Host.Step(60);
        Assert.False(InstancesManager.WindowsManager.VisibleViews.OfType<ItemInfoWindowViewController>().Single().BuyButton!.SceneObject.Active);
    }

    /// <summary>Clocks are put back by players, by summer's end and by empty batteries.</summary>
    [Theory]
    [InlineData(2, false)]
    [InlineData(2, true)]
    public void ARoadGoesOnWhenTheClockIsPutBack(int days, bool isClosed)
    {
        Begin();
        Pass(5);
        var hearts = Held("Items.Others.Heart");
        foreach (var way in (int[])[-days, days])
        {
            if (isClosed) ComeBack(TimeSpan.FromDays(way));
            else
            {
                Host.DeviceTime += TimeSpan.FromDays(way);
                Host.Step(10);
                CloseWindows();
            }
            Assert.Equal((5, hearts), (OnRoad.Level, Held("Items.Others.Heart")));
        }
    }

    [Fact]
    public void AClockThatWasYearsAheadHoldsNoRoadForYears()
    {
        Begin();
        Pass(5);
        ComeBack(TimeSpan.FromDays(-365 * 3));
        Assert.Equal(5, OnRoad.Level);
        ComeBack(TimeSpan.FromDays(11));
        Assert.Null(RoadCampaignOrchestra.Instance.currentCampaign);
    }

    [Fact]
    public void ARoadThatIsOverStaysSo()
    {
        Begin();
        Host.DeviceTime += TimeSpan.FromDays(10.5);
        var told = new List<string>();
        for (var i = 0; i < 6; i++)
        {
            Host.Step(60);
            if (InstancesManager.WindowsManager.VisibleViews.OfType<QuestEndViewController>().FirstOrDefault() is { } end) told.Add(end.messageLabel!.Text.Split('”')[0]);
            Host.Press(KeyCode.Escape);
        }
        Assert.Equal(["“Owl Castle", "“The Blossom Road"], told.Distinct().Order(StringComparer.Ordinal));  // by their names
        CloseWindows();
        Assert.Null(RoadCampaignOrchestra.Instance.currentCampaign);
        ComeBack(TimeSpan.FromDays(-2));
        Assert.Null(RoadCampaignOrchestra.Instance.currentCampaign);
        ComeBack(TimeSpan.FromDays(25));
        Assert.Equal((0, 3), (OnRoad.Level, Held("Items.Others.Heart")));
    }

    [Fact]
    public void APlaceOfRoadAndTowerCountsForBoth()
    {
        Begin();
        InTower.Location = Road.RoadSettings.RoadLocationSettings[0].Task.LocationPath;
        var place = CurrentGameState.Instance.GetModel<LocationModel>(InTower.Location)!;
        Road.SetCurrentLocationLevel();
        HOPreviewWindowController.ShowPreviewWindow(MapController.FindSectorModelContainingLocation(InTower.Location), place);
        Click("Preview", nameof(HOPreviewWindowController.StartScene));
        Assert.True(Host.StepUntil(static () => HasArrived && UniversalController.Instance.Game is HOGame { Playable: true }, 3000));
        CloseWindows();
        Assert.Equal(2, Held("Items.Others.Heart"));
        for (var game = (HOGame)UniversalController.Instance.Game!; !game.IsComplete;) FindOne(game);
        Assert.True(Host.StepUntil(static () => InTower.Level == 1, 2000));
        Assert.Equal((1, 3), (Road.CurrentLevel, Held("Items.Others.Heart")));
    }

    [Theory]
    [InlineData(false, "ID_Text_MessageDoYouReallyExitFromRoad")]
    [InlineData(true, "ID_Text_MessageDoYouReallyExitFromOwl")]
    public void WhoeverLeavesASearchIsToldWhatItCosts(bool tower, string question)
    {
        Begin();
        var onRoad = CurrentGameState.Instance.GetModel<LocationModel>(Road.RoadSettings.RoadLocationSettings[0].Task.LocationPath)!;
        var place = tower ? Map.Locations.First(other => other != onRoad && other.GameType == GameType.HO && MapController.IsLocationAvailable(other)) : onRoad;
        InTower.Location = tower ? place.GetFullPath() : "";
        Road.SetCurrentLocationLevel();
        HOPreviewWindowController.ShowPreviewWindow(null, place);
        Click("Preview", nameof(HOPreviewWindowController.StartScene));
        Assert.True(Host.StepUntil(static () => HasArrived && UniversalController.Instance.Game is HOGame { Playable: true }, 3000));
        CloseWindows();
        Host.Press(KeyCode.Escape);
        Click("Pause", nameof(HOPauseTapWindowController.OnCloseButtonClick));
        Assert.Equal(question, Message);
    }

    /// <summary>Goes on to the first monster of the road.</summary>
    private static NPCData.NPCState Meet()
    {
        var levels = Road.RoadSettings.RoadLocationSettings;
        OnRoad.Level = levels.FindIndex(static level => level.Type == RoadLocationSettings.GameType.Monster);
        Road.SetCurrentLocationLevel();
        return Road.FindMonster(levels[OnRoad.Level].MonsterPath)!;
    }

    /// <summary>The game may be killed between the last pair and the reward: the street pays, and the road goes on.</summary>
    [Fact]
    public void ABeatenMonsterIsNotMetAgain()
    {
        Begin();
        Meet().MonsterState = Larkmoor.Map.Monster.State.UnderAttack;
        var at = OnRoad.Level;
        InstancesManager.Save(false);
        Restart();
        Load();
        Enter();
        for (var seconds = 0; OnRoad.Level == at && seconds < 10; seconds++)
        {
            Host.Step(60);
            CloseWindows();
        }
        Assert.Equal((at + 1, 1), (OnRoad.Level, Player.MonstersNum));
        Assert.Empty(Map.Monsters);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ADuelIsALevelOfTheRoad(bool isWon)
    {
        const string Heart = "Items.Others.Heart";
        Begin();
        var (monster, at, hearts) = (Meet(), OnRoad.Level, Held(Heart));
        Assert.True(Map.StartMonsterBattle(monster));
        Arrive("MemoryCardsGame");
        Assert.Equal(hearts - 1, Held(Heart));
        var duel = (MemoryCardsGame)UniversalController.Instance.Game!;
        if (isWon) duel.GameWin(0);
        else duel.GameFail(0);
        Host.Step(60);
        Assert.Equal((at + (isWon ? 1 : 0), !isWon), (OnRoad.Level, Road.FindMonster(monster.NPCPath) is not null));
        if (isWon) CloseWindows();
        else
        {
            Host.Press(KeyCode.Escape);
            PressLeft();
        }
        Arrive(RoadCampaignOrchestra.RoadScene);
        Assert.Equal((hearts - (isWon ? 0 : 1), isWon ? 1 : 0), (Held(Heart), Player.MonstersNum));
    }

    [Fact]
    public void WithoutALandscapeThereIsAMessageInTown()
    {
        Begin();
        Road.RoadSettings.ScenePrefabName = "NoSuchRoad";
        RoadCampaignOrchestra.GoToRoad();
        Assert.True(Host.StepUntil(static () => Message == "ID_Text_MessageLocationIsClosed", 3000));
        Assert.Equal("Map", Scenes.ActiveName);
        Assert.Single(TakeErrors());
    }
}

public sealed class RoadChangeTests() : SeasonPlayTest(new(2026, 2, 12, 9, 0, 0, DateTimeKind.Utc))
{
    /// <summary>All roads are walked with the same hearts.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]  // the computer was asleep all the while
    public void TheNextRoadBeginsWithAllItsHearts(bool isAsleep)
    {
        Enter();
        Assert.Equal(("LanternRoad", 3), (Road.RoadSettings.Name, Held("Items.Others.Heart")));
        var month = TimeSpan.FromDays(28);
        if (isAsleep)
        {
            Host.DeviceTime += month;
            Host.Step(10);
            CloseWindows();
        }
        else ComeBack(month);
        Assert.Equal(("BlossomRoad", 3), (Road.RoadSettings.Name, Held("Items.Others.Heart")));
    }
}

public sealed class TowerPlayTests() : SeasonPlayTest(new(2026, 3, 2, 9, 0, 0, DateTimeKind.Utc))
{
    [Fact]
    public void TheOwlsInviteThePlayer()
    {
        Enter();
        Owls.ShowStartWindow();
        Assert.True(Host.StepUntil(static () => InstancesManager.WindowsManager.VisibleViews.Any(static window => window is OwlStartViewController), 300));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void TheTowerIsClimbedToItsTop(bool pass)
    {
        Enter();
        InTower.IsVip = pass;
        var settings = Owls.OwlSettings!;
        var check = Expect([.. settings.RewardsLevels, .. pass ? settings.PremiumRewardsLevels : []]);
        GoTo(OwlController.GoToOwl, "OwlScene");
        var hasFallen = false;
        while (InTower.Level < settings.RewardsLevels.Count - 1)
        {
            OwlController.Win();
            if (InTower.Level % 3 == 0) OwlController.Win();  // played twice without a look at the tower
            if (InTower.Level > 8 && !hasFallen)
            {
                GoTo(OwlController.GoToOwl, "OwlScene");
                OwlController.Lose();
                hasFallen = true;
                Assert.Equal(pass, InTower.Level > 8);  // the pass saves every floor
            }
            GoTo(OwlController.GoToOwl, "OwlScene");
        }
        check();
    }

    [Theory]
    [InlineData("killed")]
    [InlineData("left")]
    [InlineData("over")]
    public void APassThatComesLatePaysForTheFloorsBeforeIt(string end)
    {
        Enter();
        for (var i = 0; i < 5; i++) OwlController.Win();
        GoTo(OwlController.GoToOwl, "OwlScene");
        var check = Expect(Owls.OwlSettings!.PremiumRewardsLevels.Take(6));
        InTower.IsVip = true;
        InstancesManager.Save(false);
        if (end != "over")
        {
            OwlController.GoToOwl();
            Assert.True(Host.StepUntil(static () => InTower.IsVipCollected, 2000));
        }
        if (end == "left")
        {
            Arrive("OwlScene");
            BackToTown();
        }
        ComeBack(TimeSpan.FromDays(end == "over" ? 12 : 0));
        check();
        if (end == "over") return;
        GoTo(OwlController.GoToOwl, "OwlScene");
        check();
    }

    /// <summary>The goodbye leads out of the tower, so it comes last.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WhatALatePassOpensIsSeenBeforeTheGoodbye(bool withLastFloor)
    {
        Enter();
        var top = Owls.OwlSettings!.RewardsLevels.Count - 1;
        while (InTower.Level < (withLastFloor ? top - 1 : top)) OwlController.Win();
        GoTo(OwlController.GoToOwl, "OwlScene");
        if (withLastFloor) OwlController.Win();
        InTower.IsVip = true;
        Assert.True(OwlController.GoToOwl());
        Arrive("OwlScene");
        var seen = new List<string>();
        while (Scenes.ActiveName == "OwlScene")
        {
            Host.Step(120);
            if (InstancesManager.WindowsManager.VisibleViews.LastOrDefault(static window => window is BoughtWindowViewController or MessageBoxViewController) is not { } window) continue;
            seen.Add(window is MessageBoxViewController ? "goodbye" : "prizes");
            Host.Press(KeyCode.Escape);
            Host.Step(60);
            Assert.True(seen.Count < 9, string.Join(' ', seen));
        }
        Assert.Equal(withLastFloor ? ["prizes", "prizes", "goodbye"] : ["prizes", "goodbye"], seen);
    }

    [Fact]
    public void NoFloorIsSavedInATowerThatIsClosed()
    {
        Enter();
        for (var i = 0; i < 3; i++) OwlController.Win();
        GoTo(OwlController.GoToOwl, "OwlScene");
        Assert.True(OwlController.GoToOwl());
        Arrive("OwlScene");
        Host.Step(600);
        var floors = new List<OwlLine>();
        Scenes.Find("OwlWindow")!.AllBelow(floors);
        Host.Tap(floors.Single(static floor => floor.lockButton!.SceneObject.Active).lockButton!.SceneObject);
        AssertClosesWithItsSeason<MessageBoxViewController>();
    }

    /// <summary>Whether the event ends or the next search is lost before the tower is seen again.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AFloorThatWasWonPays(bool isLostAgain)
    {
        Enter();
        var check = Expect(Owls.OwlSettings!.RewardsLevels.Take(4).Where(static item => item.ItemName != PlayerController.CoinsResource));  // each day's start pays those, too
        for (var i = 0; i < 3; i++) OwlController.Win();
        if (isLostAgain) OwlController.Lose();
        InstancesManager.SaveSoon();
        ComeBack(TimeSpan.FromDays(isLostAgain ? 0 : 12));
        check();
        if (isLostAgain) GoTo(OwlController.GoToOwl, "OwlScene");
        check();
    }

    [Theory]
    [InlineData(1820)]
    [InlineData(2731)]
    public void EachFloorClimbedIsLitAndTheCountryBehindFillsTheWindow(int width)
    {
        Host.Resize(width, 768);
        Enter();
        for (var i = 0; i < 3; i++) OwlController.Win();
        OwlController.GoToOwl();
        Arrive("OwlScene");
        var tower = InstancesManager.WindowsManager.VisibleViews.OfType<OwlViewController>().Single();
        Assert.Equal(1, Lit());
        Host.Step(240);
        CloseWindows();
        Host.Step(60);
        Assert.Equal(4, Lit());
        var (country, window) = (tower.castle!.WorldCorners, tower.screenArea!.WorldCorners);
        Assert.True(country[0].X <= window[0].X && country[2].X >= window[2].X && country[0].Y <= window[0].Y && country[2].Y >= window[2].Y, $"{country[0]} to {country[2]} in {window[0]} to {window[2]}");

        int Lit()
        {
            var floors = new List<OwlLine>();
            tower.grid!.AllBelow(floors);
            return floors.Count(static floor => floor.completeSprite!.SceneObject.Active);
        }
    }

    [Fact]
    public void OnlyPlacesThatCanBeEnteredAreDrawn()
    {
        Enter();
        Assert.Contains(Map.Locations, static place => MapController.IsLocationWithGame(place) && !MapController.IsLocationAvailable(place));
        for (var i = 0; i < 60; i++)
        {
            Owls.UpdateLocation();
            Assert.True(MapController.IsLocationAvailable(CurrentGameState.Instance.GetModel<LocationModel>(InTower.Location)!), InTower.Location);
        }
    }
}

public abstract class ChestPlayTest(DateTime date) : SeasonPlayTest(date)
{
    protected abstract CampaignController Season { get; }
    private string Find => Season.campaignModel!.Item.ItemName;

    private static IEnumerable<InventoryModel.Item> Contents(InventoryModel.Item chest) => ((ItemPackModel)chest.Model!).ItemsList;

    private void Open(int chest)
    {
        if (!InstancesManager.WindowsManager.VisibleViews.OfType<CampaignViewController>().Any()) Season.CreateWindow(false);
        Host.Step(40);
        Host.Tap(Window.templateCampaignChestLine[chest].openButton!);
    }

    private static CampaignViewController Window => InstancesManager.WindowsManager.VisibleViews.OfType<CampaignViewController>().Single();

    [Fact]
    public void AllChestsPayOnceAndTheSeasonIsOver()
    {
        Enter();
        var chests = Season.campaignModel!.Rewards;
        PlayerController.Instance.Inventory.AddInventoryItem(Find, 2 * chests.Sum(static chest => chest.Model!.Price), false);
        var check = Expect([.. chests.SelectMany(Contents), .. chests.Select(static chest => new InventoryModel.Item(chest) { Count = 0 })]);
        for (var i = 0; i < chests.Count; i++)
        {
            Open(i);
            Host.Step(240);
            if (i == chests.Count - 1) Assert.DoesNotContain(Window.templateCampaignChestLine, static line => line.SceneObject.Active);
            Host.Press(KeyCode.Escape);  // closes the prize
            Host.Step(60);
            Assert.Empty(InstancesManager.WindowsManager.VisibleViews.OfType<CampaignViewController>());
        }
        check();
        Assert.False(Season.CampaignActive);
    }

    /// <summary>With something in hand there are chests to open still; with nothing there is nothing to say.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(2)]
    public void OnlyWhoHasGatheredSomethingIsAskedAboutTheChestsThatAreLeft(int held)
    {
        Enter();
        if (held > 0) PlayerController.Instance.Inventory.AddInventoryItem(Find, held, false);
        Season.CreateWindow(false);
        Host.Step(40);
        var first = Window.templateCampaignChestLine[0];
        Assert.Equal((false, $"{first.Reward!.Model!.Price - held} to go"), (first.openButton!.Active, first.missingButton!.GetBelow<UILabel>()!.Text));
        Host.Press(KeyCode.Escape);
        Host.Step(60);
        InstancesManager.PlayersManager.Save();
        Host.DeviceTime += TimeSpan.FromDays(12);
        Restart();
        Load();
        Assert.Equal(held > 0, Season.previousCampaignModel is not null);
    }

    [Fact]
    public void NothingIsSoldForChestsThatAreGone()
    {
        Enter();
        Season.CreateWindow(false);
        Host.Step(60);
        Host.Tap(Window.templateCampaignChestLine[0].missingButton!.SceneObject);
        AssertClosesWithItsSeason<CampaignBuyViewController>();
    }

    /// <summary>A computer can sleep for weeks under the question whether the last chests are given up.</summary>
    [Fact]
    public void WhatIsSaidOfTheLastSeasonsChestsLeavesTheNextOnesAlone()
    {
        Enter();
        PlayerController.Instance.Inventory.AddInventoryItem(Find, 1, false);
        Season.CreateWindow(false);
        Host.Step(60);
        Host.DeviceTime += TimeSpan.FromDays(12);
        Host.Step(90);
        Assert.True(Window.IsCampaignEnd);
        for (var i = 0; i < 9 && Message != "ID_Text_CampaignView_Exit"; i++)
        {
            Host.Press(KeyCode.Escape);  // other things have ended, too
            Host.Step(60);
        }
        Assert.Equal("ID_Text_CampaignView_Exit", Message);
        for (var i = 0; i < 200 && !Season.CampaignActive; i++)
        {
            Host.DeviceTime += TimeSpan.FromDays(2);
            Host.Step(3);
        }
        Host.Step(90);
        Assert.NotEqual("ID_Text_CampaignView_Exit", Message);
        CloseWindows();
        Assert.Equal((true, 0), (Season.CampaignActive, Season.campaignModel!.CampaignModelData.RewardReceived.Count));
    }

    [Fact]
    public void AChestCanBeOpenedWithWhatLandsMeanwhile()
    {
        Enter();
        Season.CreateWindow(false);
        Host.Step(40);
        var chest = Window.templateCampaignChestLine[0];
        Assert.False(chest.openButton!.Active);
        PlayerController.Instance.Inventory.AddInventoryItem(Find, chest.Reward!.Model!.Price, false);
        Assert.True(chest.openButton.Active);
    }

    /// <summary>Together with what is in hand it still opens chests.</summary>
    [Fact]
    public void WhatIsMissingForTheLastChestsIsStillSold()
    {
        Enter();
        PlayerController.Instance.Inventory.AddInventoryItem(Find, 1, false);
        Season.CreateWindow(false);
        Host.Step(40);
        Host.Tap(Window.templateCampaignChestLine[0].missingButton!.SceneObject);
        Host.Step(40);
        var shop = InstancesManager.WindowsManager.VisibleViews.OfType<CampaignBuyViewController>().Single();
        Assert.True(shop.findButtonActive!.Active);
        Host.DeviceTime += TimeSpan.FromDays(8);
        Host.Step(120);
        Assert.Equal((true, false, true), (Window.IsCampaignEnd, shop.findButtonActive.Active, shop.findButtonPassive!.Active));
        Host.Tap(shop.GetBelow<CampaignBuyLine>()!.buyButton!.SceneObject);
        Host.Step(60);
        Assert.Contains(Window.templateCampaignChestLine, static line => line.openButton!.Active);
    }

    [Fact]
    public void AFreeChestTakesNothing()
    {
        Enter();
        var chest = Season.campaignModel!.Rewards[0].Model!;
        chest.Price = 0;
        PlayerController.Instance.Inventory.AddInventoryItem(Find, 3, false);
        Open(0);
        Host.Step(240);
        CloseWindows();
        Assert.Equal((3, 1), (Held(Find), Season.campaignModel.CampaignModelData.RewardReceived.Count));
    }

    [Fact]
    public void KilledInItsFlightAChestHasPaid()
    {
        Enter();
        var chest = Season.campaignModel!.Rewards[0];
        PlayerController.Instance.Inventory.AddInventoryItem(Find, chest.Model!.Price + 1, false);
        var check = Expect([.. Contents(chest), new InventoryModel.Item(chest) { Count = 0 }]);
        Open(0);
        Host.Step(4);
        Restart();
        Load();
        check();
        Assert.Equal((1, 1), (Held(Find), Season.campaignModel!.CampaignModelData.RewardReceived.Count));
    }
}

public sealed class SnowmanPlayTests() : ChestPlayTest(new(2026, 12, 22, 9, 0, 0, DateTimeKind.Utc))
{
    protected override CampaignController Season => SnowballCampaignController.Instance;

    /// <summary>The first start of a new version empties all rooms.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void TheSnowmanStaysHiddenWhereASearchBringsHim(bool updated)
    {
        Enter();
        Assert.Single(Map.Locations, IsWithSnowman);
        if (updated) CurrentGameState.Instance.GenericDataStorage.GetData<List<LarkmoorGameSettings.AppVersion>>("CurrentAppVersion")!.Single().Version = "0.0.9";
        InstancesManager.Save(false);
        ComeBack();
        Assert.Single(Map.Locations, IsWithSnowman);

        bool IsWithSnowman(LocationModel place) => UniversalController.GetPossibleRewards(place).Exists(item => item.ItemName == Season.campaignModel!.Item.ItemName);
    }
}

public sealed class SquirrelPlayTests() : ChestPlayTest(new(2026, 4, 22, 9, 0, 0, DateTimeKind.Utc))
{
    protected override CampaignController Season => SquirrelCampaignController.Instance;

    /// <summary>They still open the chests that are left.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void WhatASearchHasBroughtWhenTheSeasonEndsIsKept(int before)
    {
        const string Acorn = "Items.Others.Acorn";
        Enter();
        PlayerController.Instance.Inventory.AddInventoryItem(Acorn, before, false);
        var round = UniversalController.Instance;
        round.MountLocationAndSectorModelByLocationModel(Map.Locations.First(static place => place.GameType == GameType.HO && MapController.IsLocationAvailable(place)));
        round.HOSceneAndGUIModifier = HOConstructor.CreateClassicGame().AddAnomaly(HOConstructor.Anomaly.RedReward).SceneAndGUIModifiers;
        Assert.True(round.LaunchScene(false));
        Arrive("HOBaseScene");
        var game = (HOGame)round.Game!;
        var plate = game.HOPanelViewControllerAdditional!.View!;
        while (plate.GetRewards() is null) FindOne(game);
        Season.EndCampaign();
        while (game.Playable) FindOne(game);
        var found = plate.GetRewards()!.Count;
        Host.StepUntil(static () => UniversalController.Instance.CompleteWindow.Exists, 600);
        round.CompleteWindow!.Close();
        Arrive("Map");
        Assert.Equal((before + found, true), (Held(Acorn), Season.previousCampaignModel is not null));
    }
}

/// <summary>A whole year, with the game open and closed.</summary>
public sealed class SeasonYearTests() : SeasonPlayTest(new(2026, 3, 1, 9, 0, 0, DateTimeKind.Utc))
{
    [Fact]
    public void EverySeasonComesAndCleansUpAfterItself()
    {
        Enter();
        var (begun, ended) = (new List<string>(), new List<string>());
        Listen();
        for (var month = 0; month < 12; month++)
        {
            for (var day = 0; day < 30; day += 2)
            {
                Host.DeviceTime += TimeSpan.FromDays(2);
                Host.Step(3);
                CloseWindows();
            }
            Assert.True(RoadCampaignOrchestra.Instance.controllers.Exists(static road => road.CampaignActive) || Held("Items.Others.Heart") == 0);
            if (month % 4 != 1) continue;
            Restart();
            Load();
            Enter();
            Listen();
        }
        Assert.True(begun.Count is >= 32 and <= 38, $"{begun.Count} seasons began: {string.Join(' ', begun)}");
        Assert.Equal(begun.Distinct().Order(), ended.Distinct().Order());

        void Listen()
        {
            foreach (var road in RoadCampaignOrchestra.Instance.controllers)
            {
                road.OnCampaignStarted += one => begun.Add(one.RoadSettings.Name);
                road.OnCampaignEnded += one => ended.Add(one.RoadSettings.Name);
            }
            Owls.OnCampaignStarted += () => begun.Add("Owls");
            Owls.OnCampaignEnded += () => ended.Add("Owls");
            foreach (var chests in (CampaignController[])[SnowballCampaignController.Instance, SquirrelCampaignController.Instance])
            {
                chests.OnCampaignStarted += () => begun.Add(chests.campaignModel!.Name);
                chests.OnCampaignEnded += () => ended.Add(chests.campaignModel!.Name);
            }
        }
    }
}
