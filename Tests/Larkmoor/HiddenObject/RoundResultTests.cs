/*
 * Plays one round from the preview page to its end, by winning, running out of time or leaving,
 * and compares energy, points, deck, mode and statistics with what that end should leave. The
 * round starts through the preview, so that the real price is paid. Each way out leads home before
 * anything is compared.
 */
namespace Larkmoor.Tests;

/// <summary>What a round leaves to the player, and to the place for its next one.</summary>
public sealed class RoundResultTests : RoundTest
{
    /// <summary>
    /// The cards of the attic's first item, which the test itself adds.
    /// </summary>
    private static List<bool> Deck => Attic.LocationData.ContainingItems[0].TriesList;

    /// <summary>The price is gone in any case. Only a win brings points, takes a card of an item's deck and wears off the mode.</summary>
    [Theory]
    [InlineData("won", 2, 1)]
    [InlineData("lost", 3, 2)]
    [InlineData("left", 3, 2)]
    public void WhatARoundChangesOutlivesTheGame(string end, int cards, int modeLifeTime)
    {
        Furnish("Attic", Scattered(12));
        Begin(settings: """, "LocLevels": { "LocLevels": [{ "Level": 0, "OtherSlots": 1 }] }""");
        Player.Energy = 60;
        // A chance of 0.3 with a deck of three cards, one of them a hit. A win must leave two.
        Attic.LocationData.ContainingItems.Add(new InventoryModel.Item(Get<ItemModel>("Items.Rope"), 1, 0.3f) { Prioritized = true, TriesList = { true, false, false } });
        var preview = HOPreviewWindowController.ShowPreviewWindow(null, Attic)!;
        Attic.HOData.ModeLifeTime = 2;
        Session.HOSceneAndGUIModifier = HOConstructor.CreateClassicGame().SceneAndGUIModifiers;
        Host.Step(60);
        // Worked out before the start, while the page can still tell the price.
        var energy = 60 - preview.GetEnergyCost();
        preview.StartScene();
        Assert.True(Host.StepUntil(static () => Scenes.ActiveName != "Home", 600));
        Arrive();
        SeeOpening();

        var score = 0;
        Game.ScoreLayer!.OnScoreChanged += text => score = Math.Max(score, int.Parse(text));  // the end counts it down
        if (end == "won") Win();
        else
        {
            Find(Game.HOActiveObjects[0]);
            // The find above did score, but a round that is not won must add nothing to the place.
            score = 0;
            // 200 seconds are more than the round's 100, so time runs out at once.
            if (end == "lost") Game.Timer!.Advance(200);
            else
            {
                Game.MainPanelViewController!.View!.OnCloseButtonClick();
                PressRight();
            }
            Assert.True(Host.StepUntil(static () => Session.CompleteWindow.Exists, 600));
            ((HOFailWindowViewController)Session.CompleteWindow!).OnExitClick();
            Assert.True(Host.StepUntil(static () => Scenes.ActiveName == "Home", 600));
            Arrive();
        }

        // Everything is compared twice, before and after the game is closed, so that the results
        // must survive the closing.
        for (var closed = 0; closed < 2; closed++)
        {
            Assert.Equal((energy, score, cards, modeLifeTime), (Player.Energy, Attic.HOData.Points, Deck.Count, Attic.HOData.ModeLifeTime));
            Assert.Equal([SceneAndGUIModifier.SceneModifier.HOClassicGame], Attic.HOData.CurrentMode!.SceneModifiers);
            Assert.Equal(end == "won" ? 1 : 0, Session.HOStatistics.GetHOCompletionCount(Attic.GetFullPath()).Total);
            Close();
        }
    }
}
