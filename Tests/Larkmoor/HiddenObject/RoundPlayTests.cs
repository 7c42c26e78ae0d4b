/*
 * Plays whole hidden-object rounds with a simulated mouse and checks how things are chosen, found,
 * missed, rewarded and won. A test usually furnishes the attic with squares, begins a session and
 * then plays: Furnish, Begin and Play, in that order. Finding the first active thing until the
 * game is no longer playable wins the round. Settings are passed as pieces of JSON that Begin adds
 * after its own, hence their leading commas.
 */
using static Larkmoor.HiddenObject.SceneAndGUIModifier;

namespace Larkmoor.Tests;

public sealed class RoundPlayTests : RoundTest
{
    /// <summary>
    /// A point over the bare background. Twelve scattered things lie in two rows at heights -180
    /// and -90, far from here.
    /// </summary>
    private static Vector2 Nowhere => new(Screen.Width / 2f, Screen.Height - 60);

    [Fact]
    public void FindsMakeRoomForOthersUntilTheRoundIsWon()
    {
        Furnish("Attic", Scattered(12));
        Begin();
        Play();
        // Six of the twelve things are played, as the default settings say, and four of them can
        // be sought at a time.
        var (total, order) = (Game.HOVisualObjects.Count, new List<string>());
        Assert.Equal(6, total);
        Game.OnObjectChangedObject += (found, next) =>
            order.Add($"{found.VisualObject.Exists} {next?.VisualObject!.Get<Collider>()!.Enabled} {Game.HOVisualObjects.Count}");
        // Wraps the game's own test for a win to log when it runs, and hands its result on
        // unchanged.
        Game.SetCheckWin(() =>
        {
            order.Add($"{Game.HOVisualObjects.Count} left");
            return Game.CheckWin();
        });
        // Copied now, because the game's lists shrink with each find.
        var names = Game.HOVisualObjectsWithOrder!.ConvertAll(static v => v.SceneObject.Name);
        while (Game.Playable)
        {
            // With 6, 5 or 4 things left four are active; after that, all that are left.
            Assert.Equal(Math.Min(4, total - Game.CollectedHOCount), Game.HOActiveObjects.Count);
            Find(Game.HOActiveObjects[0]);
        }
        // The next thing can be found when the list hears of it, and the found one is still there; then it goes, and the win is tested.
        Assert.Equal(["True True 6", "5 left", "True True 5", "4 left", "True  4", "3 left", "True  3", "2 left", "True  2", "1 left", "True  1", "0 left"], order);
        // The place has noted exactly the things that were in this round.
        Assert.Equal(names.Order(), Attic.HOData.UsedObject.Order());
        Assert.IsType<HOCompleteWindowViewController>(Session.CompleteWindow);
    }

    /// <summary>The example that authors begin with: a file of data and one drawing.</summary>
    [Fact]
    public void TheSmallestRoomCanBePlayed()
    {
        // Nothing is furnished here, and the location states no more than its type, so all else
        // has to come from defaults.
        Begin(more: ("Locations.TutorialHO", """{ "$type": "Location" }"""));
        Play("TutorialHO");
        Assert.Equal(6, Game.HOVisualObjects.Count);
        while (Game.Playable) Find(Game.HOActiveObjects[0]);
        Assert.IsType<HOCompleteWindowViewController>(Session.CompleteWindow);
    }

    /// <summary>It would run out while the thing flies to the list.</summary>
    [Fact]
    public void TheLastFindStopsTheClock()
    {
        Furnish("Attic", Scattered(12));
        Begin();
        Play();
        while (Game.HOObjects.Count > 1) Find(Game.HOActiveObjects[0]);
        // Find waits for drops as well. With a fifth of a second on the clock, that wait alone
        // would lose the round.
        Host.StepUntil(static () => !DropController.Instance.AreDropsExist(), 600);
        Game.Timer!.Advance(Game.Timer.RemainingTimeSec - 0.2f);
        Find(Game.HOActiveObjects[0]);
        // A round whose time ran out would end in another window, so the type is checked along
        // with the text.
        Assert.NotEqual("00:00", Assert.IsType<HOCompleteWindowViewController>(Session.CompleteWindow).time!.Text);
    }

    /// <summary>A season that begins during a search can want the place for itself.</summary>
    [Fact]
    public void ARoundEndsAsItBeganWhateverIsWantedOfItsPlaceMeanwhile()
    {
        Furnish("Attic", Scattered(12));
        Begin();
        Play();
        Find(Game.HOActiveObjects[0]);
        // The place now wants another mode, but the round that is running must keep its own until
        // the end.
        Attic.HOData.CurrentMode = SnowballCampaignController.CreateMode();
        while (Game.Playable) Find(Game.HOActiveObjects[0]);
        Assert.IsType<HOCompleteWindowViewController>(Session.CompleteWindow);
    }

    [Fact]
    public void AWinCountsForTheKindThatWasPlayedWhateverIsWantedOfItsPlaceMeanwhile()
    {
        Furnish("Attic", Scattered(12));
        Begin();
        Play(mode: new SceneAndGUIModifier { sceneModifiers = [SceneModifier.HOClassicGame], guiModifiers = [GUIModifier.TextMixMode] });
        // A target of 2 keeps the task unfinished after one win, so the counter can be read.
        var task = new CompleteHOWithAnomalyMiniQuest { GUIModifiers = [GUIModifier.TextMixMode], Target = 2 };
        task.Init(Attic);
        // From here on the place's data names a mode the task does not ask for. Only the mode of
        // the session still matches.
        Attic.HOData.CurrentMode = SnowballCampaignController.CreateMode();
        task.OnNotify(Attic, GameController.EventType.HOCompleted);
        Assert.Equal(1, task.Counter);
    }

    /// <summary>Twelve things, three rewards: one falls at every fourth find, and none is kept for the last.</summary>
    [Fact]
    public void RewardsFallOnTheWay()
    {
        Furnish("Attic", Scattered(12));
        Begin(settings: """, "SkillLevels": [{ "ItemsCount": 12 }], "LocLevels": { "LocLevels": [{ "Level": 0, "Coins": 7, "Experience": 9, "OtherSlots": 1 }] }""");
        Attic.LocationData.ContainingItems.Add(new InventoryModel.Item(Get<ItemModel>("Items.Rope"), 5, 1) { Prioritized = true });
        Play();
        var fallen = new List<int>();
        while (Game.Playable)
        {
            Find(Game.HOActiveObjects[0]);
            fallen.Add(Game.RewardsDropped.Count);
        }
        // Rewards fall at the 4th, 8th and 11th find. The third comes one early, so that it does
        // not wait for the twelfth.
        Assert.Equal([0, 0, 0, 1, 1, 1, 1, 2, 2, 2, 3, 3], fallen);
        // One rope, 7 coins and 9 experience. They are sorted because the order in which they fall
        // is not part of the test.
        Assert.Equal([1, 7, 9], Game.RewardsDropped.Select(static r => r.Count).Order());
    }

    [Fact]
    public void EveryThirdMissCostsTimeUnlessSomethingIsFound()
    {
        Furnish("Attic", Scattered(12));
        Begin(settings: """, "FailureTapCounterValue": 3, "PenaltyTime": 5""");
        Play();
        Miss(2);
        // A find sets the count of misses back to zero, so the two before it no longer matter.
        Find(Game.HOActiveObjects[0]);
        Miss(2);
        Drag();
        var (duration, elapsed) = (Game.Timer!.DurationSec, Game.Timer.CurTimeSec);
        // Two misses and a drag have cost nothing. The next miss is the third, so the drag has
        // neither counted nor cleared the count.
        Assert.Equal(100, duration);
        Miss(1);
        Assert.Equal(95, Game.Timer.DurationSec);
        // The penalty shortens the round from 100 to 95 seconds and leaves the elapsed time alone.
        Assert.InRange(Game.Timer.CurTimeSec, elapsed, elapsed + 1);
        Miss(2);
        // The count began anew after the penalty, so two more misses are free.
        Assert.Equal(95, Game.Timer.DurationSec);

        void Drag()  // the view, which ends over the background, too
        {
            // Zoomed in, the view is smaller than the room and can be moved.
            CameraZoomer.Instance!.CurrentZoom = 200;
            var before = CameraZoomer.Instance.Transform.Position;
            Host.Mouse.MoveTo(Nowhere);
            Host.Mouse.Down();
            Host.Step(2);
            for (var i = 0; i < 10; i++)
            {
                Host.Mouse.MoveTo(Host.Mouse.Position - new Vector2(20, 0));
                Host.Step();
            }
            Host.Mouse.Up();
            Host.Step(90);
            // Makes sure that the view has really moved. Otherwise the drag would prove nothing
            // about misses.
            Assert.NotEqual(before, CameraZoomer.Instance.Transform.Position);
        }

        void Miss(int times)
        {
            for (; times > 0; times--)
            {
                Host.Mouse.Click(Nowhere);
                Host.Step(2);
            }
        }
    }

    /// <summary>The whole room is in view, so there is nothing to drag. A hand that shakes or hurries still taps.</summary>
    [Theory]
    [InlineData(60, 20, false)]
    [InlineData(60, 2, true)]
    [InlineData(4, 20, true)]
    public void ADragIsNoMiss(int pixels, int frames, bool isMiss)
    {
        Furnish("Attic", Scattered(12));
        // One miss is enough for the penalty, so a single gesture shows in the duration.
        Begin(settings: """, "FailureTapCounterValue": 1, "PenaltyTime": 5""");
        Play();
        Host.Mouse.MoveTo(Nowhere);
        Host.Mouse.Down();
        for (var i = 0; i < frames; i++)
        {
            Host.Step();
            // Spreads the way evenly over the frames: 60 pixels in 20 frames are 3 for each. Only
            // a movement that is both long and slow counts as a drag.
            Host.Mouse.MoveTo(Nowhere - new Vector2(pixels * (i + 1f) / frames, 0));
        }
        Host.Mouse.Up();
        Host.Step(2);
        Assert.Equal(isMiss ? 95 : 100, Game.Timer!.DurationSec);
    }

    /// <summary>Two large things lie over all others: only one that comes first does not wait.</summary>
    [Fact]
    public void WhatWouldCoverSoughtThingsWaits()
    {
        Furnish("Attic", [.. Scattered(10), new("sheet", 0, -100, 900), new("curtain", 30, -60, 950)]);
        // Eleven of twelve things are played, so at least one of the two large ones is in every
        // round.
        Begin(settings: """, "SkillLevels": [{ "ItemsCount": 11 }]""");
        for (var round = 0; round < 10; round++)
        {
            Play();
            // The last large thing among the active ones must be at index 0, or there is none
            // (-1). Two at once would put the last at 1 or later.
            Assert.InRange(Game.HOActiveObjects.FindLastIndex(static v => v.SceneObject.Name is "sheet" or "curtain"), -1, 0);
            GoHome();
        }
    }

    [Theory]
    [InlineData(GUIModifier.TextMode, 0, 6, 4)]
    [InlineData(GUIModifier.TextOneWord, 0, 8, 1)]
    [InlineData(GUIModifier.TextOneWord, 700, 10, 1)]  // more stars than amounts
    public void StarsAndModeSayHowMuchIsPlayed(GUIModifier list, int points, int playing, int findable)
    {
        Furnish("Attic", Scattered(12));
        Begin(settings: """, "SkillLevels": [{ "ItemsCount": 6 }, { "Points": 500, "Stars": 5, "ItemsCount": 7 }], "LocLevels": { "LocLevels": [{ "Level": 0 }, { "Level": 5 }] }""");
        // 700 points pass the step at 500 and give five stars. The one-word amounts are 8, 9 and
        // 10, so the last is used; without points it is the first.
        Attic.HOData.Points = points;
        Play(mode: new SceneAndGUIModifier { sceneModifiers = [SceneModifier.HOClassicGame], guiModifiers = [list] });
        Assert.Equal((playing, findable), (Game.HOVisualObjects.Count, Game.HOActiveObjects.Count));
    }

    [Theory]
    [InlineData(1, 1, 1)]
    [InlineData(7, 1, 1)]
    [InlineData(-1, 0, 1)]
    [InlineData(-9, 0, 1)]
    public void StarsSayWhichSetIsPlayed(int index, int first, int last)
    {
        Furnish("Attic", Scattered(6), Scattered(7));
        // The key "0" stands for no stars. An index past the last set, such as 7, means the last
        // one, and a negative index leaves the choice open between both.
        Begin(location: $$""", "hoGroupIndexes": { "0": {{index}} }""");
        var seen = new HashSet<int>();
        // Twelve rounds, because with a negative index each of the two sets has to turn up at
        // least once.
        for (var round = 0; round < 12; round++)
        {
            Play();
            seen.Add(Controller.HOActivator!.ActiveGroup);
            // The number that the activator reports and the set that is really active must agree.
            Assert.Equal($"Set{Controller.HOActivator.ActiveGroup}", HOGroup.CurrentActive!.SceneObject.Name);
            GoHome();
        }
        Assert.Equal(Enumerable.Range(first, last - first + 1), seen.Order());
    }

    /// <summary>Nothing is there, or everything lies under the list.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WhereNothingCanBePlayedThePlayerLosesNothing(bool furnished)
    {
        // Both things lie at height -480, under the list. Unfurnished, the attic has no things at
        // all.
        if (furnished) Furnish("Attic", [new Thing("a", -60, -480), new Thing("b", 60, -480)]);
        Begin();
        var energy = Player.Energy;
        // The price is taken by hand after the amount was noted, so the refund has to lead back to
        // exactly that amount.
        Player.Energy -= UniversalController.GetLocationEnergyCost(Attic);
        Play();
        Assert.True(Host.StepUntil(static () => Message == "ID_Text_MessageLocationIsClosed", 600));
        Assert.Equal("Home", Scenes.ActiveName);
        Assert.Equal(energy, Player.Energy);
        Assert.Contains("Attic", Assert.Single(TakeErrors()));
    }

    /// <summary>The place was only looked at; then some other way led into an empty scene.</summary>
    [Fact]
    public void WhatWasNotPaidForIsNotPaidBack()
    {
        Begin();
        // Chooses the place without launching it, so no price is taken before the scene opens.
        Session.MountLocationModel(Attic);
        var energy = Player.Energy;
        InstancesManager.LevelsManager!.GoTo("HOBaseScene");
        Assert.True(Host.StepUntil(static () => Message == "ID_Text_MessageLocationIsClosed", 600));
        // The failure is reported once, but a refund would leave more energy than before.
        Assert.Equal((energy, 1), (Player.Energy, TakeErrors().Count));
    }
}
