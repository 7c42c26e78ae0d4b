/*
 * Takes two recipes through the states of CraftData: started, done by time or by SpeedUp, taken,
 * and ready once more. The constructor hands out the material, and the tests ask CraftController
 * what is in work and what it would show. Close saves and loads again, optionally after some time,
 * so work must also survive and go on without the game.
 */
using Larkmoor.Economy;
using Larkmoor.Models;
using StateType = Larkmoor.Economy.CraftData.StateType;

namespace Larkmoor.Tests;

/// <summary>Work at the bench, without its window.</summary>
public sealed class CraftTests : EconomyTest
{
    private const string Knot = "Craft.Knot", Torch = "Craft.Torch";

    /// <summary>
    /// The knot costs 2 ropes and 20 coins and takes 300 seconds. The torch costs 1 rope, since a
    /// missing Count means one, and takes 900.
    /// </summary>
    public CraftTests()
    {
        Begin(("Items.Resources.Coins", """{ "$type": "Item", "Type": 7 }"""),
            (Knot, """{ "$type": "Recipe", "ItemsNeeded": [{ "ItemName": "Items.Rope", "Count": 2 }, { "ItemName": "Items.Resources.Coins", "Count": 20 }], "ItemReward": { "ItemName": "Items.Map" }, "Time": 300 }"""),
            (Torch, """{ "$type": "Recipe", "ItemsNeeded": [{ "ItemName": "Items.Rope" }], "ItemReward": { "ItemName": "Items.Lamp", "Count": 2 }, "Time": 900 }"""));
        Inventory.AddInventoryItem("Items.Rope", 5, false);
        Player.Coins = 100;
    }

    private static CraftController Bench => CraftController.Instance;
    private static StateType StateOf(string recipe) => Bench.GetData(recipe).State;

    private static void Start(params string[] recipes)
    {
        foreach (var recipe in recipes) Bench.StartCraftProgress(Get<CraftModel>(recipe));
    }

    [Fact]
    public void WorkGoesOnWhileTheGameIsClosed()
    {
        Start(Knot, Torch);
        // 5 ropes - 2 - 1 leave 2, and 100 coins - 20 leave 80.
        Assert.Equal((2, 80, 2), (Held("Items.Rope"), Player.Coins, Bench.CraftInProgressCount));
        // 600 seconds are enough for the knot but not for the torch; the second ten minutes bring
        // it to 1200, past its 900.
        Close(TimeSpan.FromMinutes(10));
        Assert.Equal((StateType.Done, StateType.InProgress, true), (StateOf(Knot), StateOf(Torch), Bench.IsAnyDone));
        Assert.Equal("Items.Map", Bench.GetCraftingOrDoneItem()!.ItemName);
        Close(TimeSpan.FromMinutes(10));
        Assert.Equal((0, StateType.Done), (Bench.CraftInProgressCount, StateOf(Torch)));
    }

    [Fact]
    public void WhatTakesLongestIsShownFirstAndWhatIsDoneBeforeThat()
    {
        Start(Knot);
        // Two minutes on, the knot has 180 seconds left and the torch all of its 900, so the torch
        // is shown. Once the knot is done it goes first, though the torch is still in work.
        Host.DeviceTime += TimeSpan.FromMinutes(2);
        Host.Step(5);
        Start(Torch);
        Assert.Equal("Items.Lamp", Bench.GetCraftingOrDoneItem()!.ItemName);
        CraftController.SpeedUp(Get<CraftModel>(Knot));
        Assert.Equal(("Items.Map", 1), (Bench.GetCraftingOrDoneItem()!.ItemName, Bench.CraftInProgressCount));
    }

    [Fact]
    public void OneTakenOfTwoLeavesTheOther()
    {
        var heard = Listen();
        Start(Knot, Torch);
        foreach (var recipe in new[] { Knot, Torch }) CraftController.SpeedUp(Get<CraftModel>(recipe));
        Bench.TakeCraftItem(Get<CraftModel>(Knot));
        // The knot can be made again at once, and IsAnyDone must still see the torch.
        Assert.Equal((StateType.Ready, true), (StateOf(Knot), Bench.IsAnyDone));
        Assert.Single(heard, static e => e is { Type: GameController.EventType.ItemWasCrafted, Source: CraftModel { Name: "Knot" } });
        Close();
        Assert.Equal((StateType.Ready, StateType.Done), (StateOf(Knot), StateOf(Torch)));
    }

    [Fact]
    public void ARecipeThatIsGoneIsForgotten()
    {
        Start(Knot, Torch);
        // The recipe vanishes while work on it is saved. Loading has to drop that entry with a
        // line in the log and keep the torch.
        Forget(Knot);
        Close();
        Assert.Equal(("Items.Lamp", 1), (Bench.GetCraftingItem()!.ItemName, Bench.CraftInProgressCount));
        Assert.Contains(Host.Log, static line => line.Message == $"Craft dropped: {Knot}");
    }

    /// <summary>
    /// Two conditions: the player must have reached level 5, and some recipe must yield the item.
    /// No recipe here makes a rope.
    /// </summary>
    [Theory]
    [InlineData("Items.Map", 5, true)]
    [InlineData("Items.Map", 4, false)]
    [InlineData("Items.Rope", 5, false)]
    public void RecipesAreForThoseWhoKnowTheWorkshop(string item, int level, bool can)
    {
        Player.Experience = Player.Settings!.GetXPForLevel(level);
        Assert.Equal(can, CraftController.CanCraftItem(item));
    }
}
