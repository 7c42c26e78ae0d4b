/*
 * Plays searches from the town and back and checks that the player ends up with exactly what each
 * round showed. The long test counts what is owned, plays, and keeps a tally of prices, rewards,
 * star gifts and level gifts, which must equal a fresh count at the end of each round. The short
 * one restarts without closing the game once a round is won, and looks for the pay in what is
 * loaded. Both open a search through Choose and let drops land before the last count.
 */
using System.Globalization;

namespace Larkmoor.Tests;

/// <summary>Rounds as players have them: out of the town and back, with the mouse alone.</summary>
public sealed class TownRoundsTests : VisitTest
{
    /// <summary>
    /// Three places against a loss in every second round let each place be played both ways: the
    /// first one straight in rounds 0 and 6, after a loss in 3 and 9. The number is an index into
    /// the place's menu and goes unused where there is only one location.
    /// </summary>
    private static readonly (string Place, int Location)[] ways = [("ClockTower", 0), ("Quay", 1), ("MoonlitLibrary", 0)];

    private static UniversalController Session => UniversalController.Instance;
    private static HOGame Game => (HOGame)Session.Game!;

    public TownRoundsTests()
    {
        Player.Energy = 1000;  // more than full, so that none comes back by itself
    }

    /// <summary>What the player owns, by the items' paths.</summary>
    private static Dictionary<string, int> Count()
    {
        // Throws if two items share a name. The player's own four numbers are then written over
        // whatever stands under their keys.
        var owned = PlayerController.Instance.Inventory.InventoryItems.Values.ToDictionary(static item => item.ItemName, static item => item.Count);
        (owned["Energy"], owned[PlayerController.CoinsResource], owned[PlayerController.XPResource]) = (Player.Energy, Player.Coins, Player.Experience);
        owned[PlayerController.CrystalsResource] = Player.Crystals;
        return owned;
    }

    /// <summary>Every other round is lost first and tried again. Whoever is in a hurry closes windows as they open, and the program as soon as the town is there.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void TenRoundsPayWhatTheyShow(bool hasty)
    {
        Enter();
        for (var round = 0; round < 10; round++)
        {
            Host.StepUntil(static () => !DropController.Instance.HasActiveDrops, 1200);
            var (owned, level) = (Count(), Player.Level);
            var (place, location) = ways[round % ways.Length];
            var preview = Choose(Place(place), location);
            // The text is expected to show a negative number: "-1 000" loses its space and gives a
            // price of 1000, which Add takes off below.
            var price = -int.Parse(preview.energyCost!.Text.Replace(" ", ""), CultureInfo.InvariantCulture);
            (string, string) promised = (preview.Coins!.Text, preview.XP!.Text);
            // Path and points are kept as plain values, because a hasty round restarts the game
            // and has to look the location up anew.
            var path = preview.LocationModel!.GetFullPath();
            var points = preview.LocationModel.HOData.Points;
            Click("Preview", "StartScene");
            Arrive("HOBaseScene");
            Host.Step(5);
            CloseWindows();  // that explain the list
            Add("Energy", -price);
            if (round % 2 == 1)
            {
                // A round that is given up and begun again costs its price twice and pays once.
                Click("MainPanel", "OnCloseButtonClick");
                PressRight();
                Click("HOFailWindow", "OnRestartClick");
                // The scene that is left and the one that is awaited have the same name, so the
                // restart gets a few steps to begin before Arrive looks.
                Host.Step(10);
                Arrive("HOBaseScene");
                Add("Energy", -price);
            }

            while (Game.Playable) FindOne(Game);
            var result = ((HOCompleteWindowViewController)Session.CompleteWindow!).model;
            Assert.Equal(promised, (result.Coins.ToString(), result.XP.ToString()));
            Add(PlayerController.CoinsResource, result.Coins);
            Add(PlayerController.XPResource, result.XP);
            foreach (var item in result.Rewards) Add(item.ItemName, 1);
            // Gifts go by the star count that is left behind: from 1 star to 3 the loop adds those
            // for 1 and for 2, and without a new star it adds nothing.
            for (var star = Session.GetSkillLevel(points).Stars; star < Session.GetSkillLevel(points + result.Points).Stars; star++)
                foreach (var gift in Session.GetRewardsForLevel(star)) Add(gift.ItemName, gift.Count);

            if (hasty)
            {
                for (var i = 0; i < 60; i++) Host.Press(KeyCode.Escape);
            }
            else
            {
                Host.Step(300);  // points are counted, and a star's gifts shown
                if (BoughtWindowViewController.Instance.Exists) Host.Press(KeyCode.Escape);
                Host.Step(60);
                Click("HOCompleteWindow", "Close");
            }
            Arrive("Map");
            if (hasty)
            {
                // From here on the count comes from what was saved, so pay that existed only on
                // the screen would be missing.
                CloseGame();
                Restart();
                Load();
                Enter();
            }
            Host.Step(60);
            Host.StepUntil(static () => !DropController.Instance.HasActiveDrops, 1200);
            CloseWindows();
            // From level 4 to 6 this adds energy and coins twice, and the crystals for 5 and for
            // 6.
            for (; level < Player.Level; level++)
            {
                Add("Energy", Player.Settings!.LevelCompleteRewardEnergy);
                Add(PlayerController.CoinsResource, Player.Settings.LevelCompleteRewardCoins);
                Add(PlayerController.CrystalsResource, Player.Settings.GetCrystalsRewardForLeveleUp(level + 1));
            }
            // Sorted, because a dictionary promises no order and the pairs are compared one by
            // one.
            Assert.Equal(owned.OrderBy(static o => o.Key), Count().OrderBy(static o => o.Key));
            Assert.Equal(points + result.Points, CurrentGameState.Instance.GetModel<LocationModel>(path)!.HOData.Points);

            void Add(string what, int count) => owned[what] = owned.GetValueOrDefault(what) + count;
        }
    }

    /// <summary>The program ends without a word as soon as the round's end is on the screen.</summary>
    [Fact]
    public void AWonRoundOutlastsASuddenEnd()
    {
        Enter();
        // With the state before the round saved, anything more that turns up after the restart
        // must come from a later save.
        InstancesManager.Save(false);
        var (coins, experience) = (Player.Coins, Player.Experience);
        var path = Choose(Place("ClockTower"), 0).LocationModel!.GetFullPath();
        Click("Preview", "StartScene");
        Arrive("HOBaseScene");
        Host.Step(5);
        while (Game.Playable) FindOne(Game);
        var result = ((HOCompleteWindowViewController)Session.CompleteWindow!).model;

        // Neither the window nor the game is closed first, which is what makes the end sudden.
        Restart();
        Load();
        Enter();
        Host.StepUntil(static () => !DropController.Instance.HasActiveDrops, 1200);
        // Only the round's own pay is allowed for, so a level gained here, with its coins, would
        // break the sum.
        Assert.Equal((coins + result.Coins, experience + result.XP), (Player.Coins, Player.Experience));
        // The result alone is expected, so the place must have had no points before.
        Assert.Equal(result.Points, CurrentGameState.Instance.GetModel<LocationModel>(path)!.HOData.Points);
    }

    /// <summary>
    /// Taps the place and, only where it has several locations, the menu button at the given index,
    /// then waits for the preview. Each wait fails with the place's name.
    /// </summary>
    private HOPreviewWindowController Choose(MapSector place, int location)
    {
        Tap(place);
        if (place.Sector!.LocationModels.Count > 1)
        {
            Assert.True(Host.StepUntil(() => place.LocationMenu?.Menu1!.IsOpen is true, 300), $"{place.SectorName} has no menu");
            Host.Tap(place.LocationMenu!.Buttons[location].SceneObject);
        }
        Assert.True(Host.StepUntil(static () => Preview is not null, 300), $"{place.SectorName} shows nothing");
        return Preview!;
    }
}
