/*
 * Follows a location from mounting to the way home. Open defines the place and two items, Hide
 * puts an item into the place, and Holds mounts the place and asks whether that item is among the
 * rewards. Mounting draws on a copy of the item's deck: ApplyCloneItems keeps the draw,
 * ClearCloneItems drops it, and the deck tests rest on that difference. The launch test goes
 * through real scene changes and counts the saves.
 */
namespace Larkmoor.Tests;

/// <summary>What a visit to a location leads through, from the mounting to the scene's end.</summary>
public sealed class SessionTests : SessionTest
{
    private static void Open(string slots = "\"CollectionSlots\": 1, \"WeaponSlots\": 1, \"OtherSlots\": 1", string more = "") => Begin(
        (Attic, $$"""{ "$type": "Location", "LocationLevels": { "LocLevels": [{ "Level": 0, {{slots}} }, { "Level": 1 }] } {{more}} }"""),
        ("Items.Bird", """{ "$type": "Item", "Type": 3, "MaxCountInInventory": 1, "globalHORewardProbability": 1 }"""),
        ("Items.Soap", """{ "$type": "Item", "Type": 1, "MaxCountInInventory": -1, "globalHORewardProbability": 1 }"""));

    private static InventoryModel.Item Hide(string name, float chance = 0.5f, bool wanted = false)
    {
        var item = new InventoryModel.Item(Get<ItemModel>("Items." + name), 1, chance) { Prioritized = wanted };
        Place.LocationData.ContainingItems.Add(item);
        return item;
    }

    /// <summary>
    /// Mounts anew for each question, so the answer is a fresh draw; unless the caller applies it,
    /// the deck stays as it was.
    /// </summary>
    private static bool Holds(InventoryModel.Item item)
    {
        Session.MountLocationModel(Place);
        return Session.GetRewardSlotItems().Contains(item);
    }

    /// <summary>A quest's mode stays for as many wins as it says; one that leaves the choice to the place is drawn anew each time.</summary>
    [Theory]
    [InlineData(1, false, "other other other")]
    [InlineData(3, false, "same same other")]
    [InlineData(3, true, "other other other")]
    public void AModeLastsAsManyWinsAsItsLifeTime(int lifeTime, bool generate, string expected)
    {
        Open();
        Session.MountLocationModel(Place);
        var data = Place.HOData;
        Assert.Equal((1, true), (data.ModeLifeTime, data.CurrentMode is not null));  // a place that nobody knows draws at once
        (data.ModeLifeTime, data.GenerateHO) = (lifeTime, generate);
        var modes = new List<string>();
        for (var win = 0; win < 3; win++)
        {
            // A new draw may hold the same modifiers, so identity and not content tells whether
            // the mode was drawn again. With a life time of 3 the third win replaces it.
            var before = data.CurrentMode;
            Session.SimulateGameComplete(false);
            modes.Add(ReferenceEquals(before, data.CurrentMode) ? "same" : "other");
        }
        Assert.Equal(expected, string.Join(' ', modes));
        // Whatever the quest had set, the mode drawn last is good for one win and the flag is
        // cleared.
        Assert.Equal((1, false), (data.ModeLifeTime, data.GenerateHO));
    }

    [Fact]
    public void OnlyAWonRoundTakesACardFromTheDeck()
    {
        Open();
        var rope = Hide("Rope", 0.1f, wanted: true);
        rope.Model!.GlobalHORewardProbability = 0;
        // Nothing is applied inside the loop, so each pass begins with an empty list; it ends at a
        // draw without the rope. A chance of 0.1 makes ten cards, and applying that one draw
        // leaves nine.
        while (Holds(rope)) { }
        Place.LocationData.ApplyCloneItems();
        bool[] cards = [.. rope.TriesList];
        Assert.Equal(9, cards.Length);
        // Cards are taken from the end of the list, so the last one foretells the next draw.
        for (var i = 0; i < 5; i++) Assert.Equal(cards[^1], Holds(rope));  // who only looks sees the same again
        Place.LocationData.ClearCloneItems();
        Assert.Equal(cards, rope.TriesList);
    }

    /// <summary>
    /// The longest wait is the whole part of 1 / chance, less one: 0.4 gives 2.5 and so 1 blank,
    /// 0.3 gives 3.33 and so 2.
    /// </summary>
    [Theory]
    [InlineData(0.4f, 1)]
    [InlineData(0.3f, 2)]
    [InlineData(1, 0)]
    [InlineData(3, 0)]  // more than certain is certain
    public void NobodyWaitsLongerThanADeck(float chance, int blanks)
    {
        Open();
        var rope = Hide("Rope", chance, wanted: true);
        rope.Model!.GlobalHORewardProbability = 0;
        var (waited, longest) = (0, 0);
        for (var i = 0; i < 100; i++)
        {
            waited = Holds(rope) ? 0 : waited + 1;
            longest = Math.Max(longest, waited);
            // Applied after each draw, as a won round would do; without it the deck would not move
            // on.
            Place.LocationData.ApplyCloneItems();
        }
        Assert.Equal(blanks, longest);
    }

    [Fact]
    public void WhatThePlayerHasInFullComesOnlyWhenItIsWanted()
    {
        Open();
        var (soap, bird) = (Hide("Soap"), Hide("Bird"));
        Session.MountLocationModel(Place);
        // The soap was hidden first and still comes second: the order is not that of hiding.
        Assert.Equal([bird, soap], Session.GetRewardSlotItems());
        Inventory.AddInventoryItem("Items.Bird", 1, false);
        // One bird is the most the bag may hold, so a global probability of 1 no longer brings it.
        // Wanted, and with a chance of 1, it comes all the same.
        Assert.False(Holds(bird));
        (bird.TriesPercentage, bird.Prioritized) = (1, true);
        Assert.True(Holds(bird));
    }

    [Fact]
    public void EveryLaunchIsSavedOnceAtItsEnd()
    {
        Open();
        var levels = BuildRooms();
        Session.MountLocationModel(Place);
        var room = levels.GetLevel("HOBaseScene")!;
        levels.Levels.Remove(room);
        // Without its level the room cannot be launched, and the caller learns it from the result.
        Assert.False(Session.LaunchScene(false));

        levels.GoTo("Square");  // no launch: nothing of it may be waiting here
        Arrive("Square");
        levels.Levels.Add(room);
        Assert.True(Session.LaunchScene(false));
        Arrive("HOBaseScene");
        var saves = 0;
        // Counts the saves from here on; the launch itself is already over.
        InstancesManager.OnPreSave += () => saves++;
        InstancesManager.ShouldSave = true;
        Session.Game = new Round(0);
        Clock.Scale = 0;  // as a window leaves it that was open when the player left
        Session.Game.OnPause(true);  // and remembered by a pause
        levels.GoTo("Square");
        Arrive("Square");
        // Leaving the launched room saves once, sets the clock going again and lets go of the
        // game. The second visit below was not launched and must add no save.
        Assert.Equal((1, 1f, true), (saves, Clock.Scale, Session.Game is null));
        levels.GoTo("HOBaseScene");
        Arrive("HOBaseScene");
        Assert.Equal(1, saves);
    }

    [Fact]
    public void CompletionsAreCountedByPlace()
    {
        Open();
        var counts = Session.HOStatistics;
        // The custom counter is begun by hand at 5, and the completion raises it to 6 along with
        // the place's own counts. The cellar adds to the grand total alone.
        counts.GetHOCompletionCount(Attic).CustomCounters["quest"] = 5;
        counts.CompleteHO(Attic);
        counts.CompleteHO("Locations.Cellar");
        var attic = counts.GetHOCompletionCount(Attic);
        Assert.Equal((1, 1, 6, 2), (attic.Total, attic.Relative, attic.CustomCounters["quest"], counts.GetTotalHOCompletionCount()));
    }
}
