/*
 * Plays a round of hidden objects up to its end and checks what the player gains, keeps or gets
 * back. Play builds the settings, the room and the town, launches the round and gives it a score;
 * a test then ends it through Session and reads Place, Player, Drops and the achievements. The
 * location must be mounted and its modifiers set before LaunchScene, and the scene must have
 * arrived before a Round is made. Energy and prices are set after Play, so that the first start
 * does not disturb the sums.
 */
using static Larkmoor.Economy.GameController;

namespace Larkmoor.Tests;

/// <summary>Rounds are won, lost and left.</summary>
public sealed class EndingTests : SessionTest
{
    /// <summary>
    /// What one start costs while the energy price is unmodified. It has to agree with the settings
    /// text in Play, so change them together.
    /// </summary>
    private const int Price = 10;

    /// <summary>
    /// Starts a round in which score is what this round earns and points is what the place had
    /// before: 30 points and a score of 60 make 90 after a win.
    /// </summary>
    private void Play(int score, int points = 0)
    {
        Begin((Attic, $$"""
            { "$type": "Location", "NeededEnergyPortion": 0.1, "timeModeValues": { "0": 100 }, "LocationLevels": { "LocLevels": [
                { "Level": 0, "Coins": 21, "Experience": 30, "OtherSlots": 2, "Rewards": [{ "ItemName": "Items.Lamp", "Count": 2 }] }, { "Level": 1, "Coins": 40 }] } }
            """),
            ("Achievements.LocationCompleted.Attic", """{ "$type": "PlaceAchievement", "Type": 7, "AchieveStars": [{ "AchieveValue": 5 }] }"""),
            ("Achievements.LocationFailed", """{ "$type": "Achievement", "Type": 4, "AchieveStars": [{ "AchieveValue": 5 }] }"""));
        Place.HOData.Points = points;
        foreach (var (name, count) in new[] { ("Rope", 3), ("Map", 1) })
        {
            var item = Item(name, count);
            // Makes both rewards certain, so that a win fills the two OtherSlots with one Rope and
            // one Map.
            item.Model!.GlobalHORewardProbability = 1;
            item.Model.MaxCountInInventory = -1;
            Place.LocationData.ContainingItems.Add(item);
        }
        var levels = BuildRooms();
        // The town must be the current level before the launch, because leaving the round leads
        // back to it.
        levels.GoTo("Square");
        Arrive("Square");
        Session.MountLocationModel(Place);
        Session.HOSceneAndGUIModifier = HOConstructor.CreateClassicGame().SceneAndGUIModifiers;
        Assert.True(Session.LaunchScene(false));
        Arrive("HOBaseScene");
        _ = new Round(score);
    }

    /// <summary>
    /// Sorted by name, so that the order in which things drop does not matter to the comparisons.
    /// </summary>
    private static (string, int)[] Drops => [.. DropController.Instance.DropItems.Select(static d => (DataNode.GetDataNodeNameFromPath(d.Name), d.Count)).Order()];
    private static int CountOf(string achievement) => Get<AchievementsSettingsBaseModel>($"Achievements.{achievement}").GetData().GetValue();

    /// <summary>
    /// The first call ends the round; the second win and the late failure must change nothing.
    /// </summary>
    [Fact]
    public void AWonRoundPaysOnceWhateverAsksForItsEnd()
    {
        Play(60, points: 30);
        var heard = Listen();
        Session.CloseGameFromWin();
        Session.CloseGameFromWin();
        Session.CloseGameFromFail(true);
        Assert.Equal([("Coins", 21), ("Map", 1), ("Rope", 1), ("XP", 30)], Drops);
        Assert.Equal([("Rope", 2), ("Map", 0)], Counts(Place.LocationData.ContainingItems));
        // 30 + 60 = 90 points, while the rating started at 0 and gets the 60 of this round alone.
        Assert.Equal((90, 60, 1, 1), (Place.HOData.Points, Player.TotalRating, CountOf("LocationCompleted.Attic"), Session.HOStatistics.GetTotalHOCompletionCount()));
        Assert.Equal([(Place, EventType.HOCompleted)], heard.Where(static h => h.Type is EventType.HOCompleted or EventType.HOFailed));
        Assert.Equal(["Started", "Completed"], Reports("LaunchScene").Select(static e => e.Parameters.First(static p => p.Name == "Event").Value));

        Session.CompleteWindow!.Close();
        Arrive("Square");
        Assert.Null(Session.Game);
        // The guard against a second ending must not outlive its round: another win adds its 5
        // points, 90 + 5 = 95.
        Session.MountLocationModel(Place);
        Session.LaunchScene(false);
        Arrive("HOBaseScene");
        _ = new Round(5);
        Session.CloseGameFromWin();
        Assert.Equal(95, Place.HOData.Points);
    }

    /// <summary>Whoever closes the window before the star has filled has its gifts already.</summary>
    [Fact]
    public void AStarsGiftsComeWithTheWin()
    {
        Play(80, points: 30);
        Session.CloseGameFromWin();
        Session.CompleteWindow!.Close();
        Assert.Equal(2, Held("Items.Lamp"));
        Arrive("Square");
        Close();
        // Asked again in town, where the gifts must not be given a second time; the points are 30
        // + 80 = 110.
        Assert.Equal((2, 110), (Held("Items.Lamp"), Place.HOData.Points));
        Assert.Equal([("Coins", 21), ("Map", 1), ("Rope", 1), ("XP", 30)], Drops);  // they wait for the town
    }

    /// <summary>
    /// The score of 60 is lost and the points stay at 30; just the failure is counted.
    /// </summary>
    [Fact]
    public void ALostRoundLeavesEverythingAsItWas()
    {
        Play(60, points: 30);
        Session.CloseGameFromFail(true);
        Assert.Equal((30, 0, 1, 0), (Place.HOData.Points, Drops.Length, CountOf("LocationFailed"), Session.HOStatistics.GetTotalHOCompletionCount()));
        ((HOFailWindowViewController)Session.CompleteWindow!).OnExitClick();
        Arrive("Square");
    }

    /// <summary>The window stays until the scene has gone, and so does its button.</summary>
    [Fact]
    public void TryingAgainIsPaidForOnce()
    {
        Play(60);
        // Enough for three starts, so a second charge would show as 10 left instead of being
        // refused for lack of energy.
        Player.Energy = 3 * Price;
        Session.CloseGameFromFail(true);
        var window = (HOFailWindowViewController)Session.CompleteWindow!;
        window.OnRestartClick();
        window.OnRestartClick();
        Assert.Equal(2 * Price, Player.Energy);
        Host.Step(10);
        Arrive("HOBaseScene");
        Assert.False(window.Exists);
        _ = new Round(60);
        Session.CloseGameFromFail(true);
        Assert.True(Session.CompleteWindow.Exists);
    }

    /// <summary>An amulet may begin or end while the player thinks about it.</summary>
    [Theory]
    [InlineData(0.5f, 1)]
    [InlineData(1, 0.5f)]
    public void TryingAgainCostsWhatIsShown(float before, float after)
    {
        Play(60);
        Player.Energy = 3 * Price;
        GlobalModifiers.EnergyPrice = before;
        Session.CloseGameFromFail(true);
        var window = (HOFailWindowViewController)Session.CompleteWindow!;
        GlobalModifiers.EnergyPrice = after;
        window.OnRestartClick();
        // The label shows the cost as a negative number: if 5 is taken, 25 - 30 gives "-5".
        Assert.Equal(window.energyCost!.Text, $"{Player.Energy - 3 * Price}");
    }

    /// <summary>
    /// One energy short fails on energy; exactly the price passes that check and fails on the
    /// missing Lamp.
    /// </summary>
    [Theory]
    [InlineData(Price - 1, 0, "ID_Text_MessageNotEnoughEnergy")]
    [InlineData(Price, 1, "ID_Text_MessageNotEnoughNeededItems")]
    public void WhoeverLacksSomethingCannotTryAgain(int energy, int needed, string message)
    {
        Play(60);
        Player.Energy = energy;
        // Added after Play, so that the first launch is not held up by it.
        if (needed > 0) Place.LocationData.AddItemNeeded(Item("Lamp", needed));
        Session.CloseGameFromFail(true);
        ((HOFailWindowViewController)Session.CompleteWindow!).OnRestartClick();
        Assert.Equal((message, energy, true), (Message, Player.Energy, Session.CompleteWindow.Exists));
    }

    /// <summary>
    /// The refund is added to what the player has now, 5 + 10 = 15, and does not restore an earlier
    /// amount.
    /// </summary>
    [Fact]
    public void LeavingGivesTheEnergyBack()
    {
        Play(60);
        Player.Energy = 5;
        Session.ExitToMap(true);
        Arrive("Square");
        Assert.Equal((5 + Price, 0), (Player.Energy, Place.HOData.Points));
    }

    /// <summary>
    /// A mini game with no location, settings or activator; its ItemsCount of 7 is what the window
    /// must show.
    /// </summary>
    private sealed class Battle : IMiniGameController
    {
        public MiniGameType MiniGameType => MiniGameType.MemoryCards;
        public MiniGameInfo? BaseInfo { get; set; } = new() { ItemsCount = 7 };
        public MiniGameSettings? BaseSettings => null;
        public MiniGameActivatorBase? BaseActivator => null;
        public LocationModel? Location => null;
        public void MountLocation(LocationModel location) { }
        public bool LaunchScene() => false;
        public string GetSceneName() => "";
        public void Init() { }
    }

    [Fact]
    public void AMiniGameCanEndWithoutALocation()
    {
        Begin();
        Session.miniGameController = new Battle();
        _ = new Round(60);
        Session.CloseGameFromWin();
        Assert.Equal(7, ((HOCompleteWindowViewController)Session.CompleteWindow!).model.ObjCount);
        Assert.Equal([("Coins", 1), ("XP", 1)], Drops);
    }

    [Theory]
    [InlineData(false, "TextMode TimeRemaining")]
    [InlineData(true, "TextMode")]
    public void AModeIsToldByItsIcons(bool endless, string icons)
    {
        Play(0);
        GlobalModifiers.EndlessTime = endless;
        Assert.Equal(icons.Split(' '), Session.GetCurrentModesIcons());
    }

    /// <summary>
    /// Without a round the pay goes straight to the player instead of waiting as drops: 21 coins,
    /// 30 experience and one Map, which leaves Map 0 and Rope 2 in the place.
    /// </summary>
    [Fact]
    public void ALocationCanBeCompletedWithoutPlaying()
    {
        Play(0);
        Session.Game = null;
        var coins = Player.Coins;
        Assert.Equal([("Map", 0), ("Rope", 2)], Counts(Session.SimulateGameComplete(Place, true)).Order());
        Assert.Equal((coins + 21, 30, 1, 1), (Player.Coins, Player.Experience, Held("Items.Map"), Session.HOStatistics.GetHOCompletionCount(Attic).Total));
    }
}
