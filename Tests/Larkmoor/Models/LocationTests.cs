/*
 * Tests the search locations: their level and energy cost, the items they need and contain, their
 * rewards, the next game mode and the arrangement of objects, and also the list of map layers.
 * LocationModel holds the design, while LocationData and HOData hold what changes in play. The
 * tests set these, and sometimes the static GlobalModifiers or the controller's current location,
 * and read the model's computed values.
 */
namespace Larkmoor.Tests;

public sealed class LocationTests : ModelTest
{
    private const string Attic = "Locations.Attic";

    /// <summary>
    /// Looked up anew at each use, so it finds the current model after a reload as well.
    /// </summary>
    private static LocationModel Place => Get<LocationModel>(Attic);
    private static LocationData Data => Place.LocationData;

    [Fact]
    public void ALevelThatIsIgnoredCountsAsTheFirst()
    {
        Begin((Attic, """{ "$type": "Location", "neededLevel": 7 }"""));
        Assert.Equal(7, Place.NeededLevel);
        // Asking for the level must not leave a record in the saved game.
        Assert.Null(CurrentGameState.Instance.DynamicAttachmentsStorage.GetAttachmentForModel(Attic));
        Data.IgnoreLevel = true;
        Assert.Equal(1, Place.NeededLevel);
    }

    /// <summary>
    /// The share is taken from the bar without the MaxEnergy modifier: 0.15 of 100 costs 15 even at
    /// a factor of 1.5, not 22. A quarter of 10 is 2.5 and rounds to 2.
    /// </summary>
    [Theory]
    [InlineData(0.15, 100, 1, 15)]
    [InlineData(0.25, 10, 1, 2)]    // halves go to the even number
    [InlineData(0.15, 100, 1.5, 15)]  // a larger bar makes no place dearer
    public void APlayCostsAShareOfTheBar(double portion, int bar, double factor, int cost)
    {
        // The invariant culture writes the portion with a decimal point; a comma would spoil the
        // JSON.
        Begin((Attic, FormattableString.Invariant($$"""{ "$type": "Location", "NeededEnergyPortion": {{portion}} }""")),
            ("Settings.PlayerSettings", $$"""{ "$type": "PlayerSettings", "energyIncrementsByLevel": [{ "Increment": {{bar}} }] }"""));
        GlobalModifiers.MaxEnergy = (float)factor;
        Assert.Equal(cost, Place.NeededEnergy);
        GlobalModifiers.EnergyPrice = 0.5f;
        // The price modifier applies only to the controller's cost, after the location has rounded
        // its own: 15 becomes 7.5 and then 8.
        Assert.Equal((int)MathF.Round(cost * 0.5f), UniversalController.GetLocationEnergyCost(Place));
    }

    [Fact]
    public void AmuletsChangeWhatMustBeBroughtButNotWhatIsStored()
    {
        Begin((Attic, """{ "$type": "Location" }"""));
        foreach (var (name, count) in new[] { ("Map", 5), ("Lamp", 3), ("Rope", 1) }) Data.AddItemNeeded(Item(name, count));
        GlobalModifiers.LocationsNeededItems[Attic] = 0.5f;
        // Half of 5 is 2.5 and of 3 is 1.5, and both round to 2; half of 1 rounds to 0, and the
        // rope drops out of the list.
        Assert.Equal([("Lamp", 2), ("Map", 2)], Counts(Data.GetItemsNeeded()));
        GlobalModifiers.Clear();
        // The full counts return once the modifiers are cleared, so the factor is applied on
        // reading and never stored. The list comes by rising count, not in the order of adding.
        Assert.Equal([("Rope", 1), ("Lamp", 3), ("Map", 5)], Counts(Data.GetItemsNeeded()));
    }

    [Fact]
    public void SlotsKeepTheirItemsWhenAnotherOneGoes()
    {
        Begin((Attic, """{ "$type": "Location" }"""));
        Data.ContainingItems.AddRange([Item("Rope"), Item("Lamp"), Item("Map")]);
        Data.SetupSlots([Item("Rope"), Item("Map")]);
        // A slot stores the position of its item in ContainingItems, so Rope and Map are 0 and 2.
        Assert.Equal([0, 2], Data.RewardsSlots);

        Assert.True(Data.RemoveContainingItem(Item("Rope")));
        // Removing Rope empties its slot, marked by -1, and moves the later items down by one, so
        // the slot of Map must go from 2 to 1 or it would point past the end.
        Assert.Equal([-1, 1], Data.RewardsSlots);
        Assert.Equal([("Map", 1)], Counts(Data.GetRewardSlotItems()));
        Assert.False(Data.RemoveContainingItem(Item("Rope")));

        Data.SetupSlots([null, Item("Rope"), Item("Lamp")]);
        // A null item and one that is no longer contained both give an empty slot.
        Assert.Equal([-1, -1, 0], Data.RewardsSlots);
    }

    /// <summary>
    /// The forgotten item is both a reward and a need, and loading has to drop it from each list
    /// without disturbing the other entries or the slots that point at them.
    /// </summary>
    [Fact]
    public void ItemsThatTheGameNoLongerHasLeaveThePlace()
    {
        Begin((Attic, """{ "$type": "Location" }"""));
        Data.ContainingItems.AddRange([Item("Rope"), Item("Lamp")]);
        Data.SetupSlots([Item("Rope"), Item("Lamp")]);
        Data.AddItemNeeded(Item("Rope"));
        Data.AddItemNeeded(Item("Map"));
        Forget("Items.Rope");
        Reload();
        Assert.Equal([("Map", 1)], Counts(Data.GetItemsNeeded()));
        Assert.Equal([("Lamp", 1)], Counts(Data.GetRewardSlotItems()));
    }

    /// <summary>Its stars decide, whichever location is asked.</summary>
    [Fact]
    public void RewardsAreThoseOfTheMountedLocation()
    {
        const string levels = """
            { "$type": "Location", "timeModeValues": { "0": 300, "1": 240 }, "hoGroupIndexes": { "1": 2 },
              "LocationLevels": { "LocLevels": [{ "Level": 0, "Coins": 21, "Experience": 30 }, { "Level": 1, "Coins": 28, "Experience": 35 }] } }
            """;
        Begin((Attic, levels), ("Locations.Cellar", levels));
        // With no current location there are no rewards and no time, whatever the location's own
        // settings say.
        Assert.Equal((0, 0, 0f), (Place.CoinsReward, Place.XPReward, Place.GetTimeForCurrentLevel()));

        UniversalController.Instance.CurrentLocationModel = Get<LocationModel>("Locations.Cellar");
        // These points belong to the attic and must not matter while the cellar is mounted. The
        // cellar has none, so its first level applies, and with no group index given for level 0
        // the group is 0.
        Place.HOData.Points = 100;
        Assert.Equal((21, 30, 300f, 0), (Place.CoinsReward, Place.XPReward, Place.GetTimeForCurrentLevel(), Place.GetHOGroupIndex()));
        UniversalController.Instance.CurrentLocationModel = Place;
        GlobalModifiers.HOCoinsReward = 1.5f;
        // With the attic mounted, its 100 points reach level 1: 28 coins at 1.5 make 42, and time
        // and group come from the entries for "1". The experience stays 35, as only the coin
        // modifier was changed.
        Assert.Equal((42, 35, 240f, 2), (Place.CoinsReward, Place.XPReward, Place.GetTimeForCurrentLevel(), Place.GetHOGroupIndex()));
    }

    [Fact]
    public void TheNextModeIsClassicUnlessTheSnowballLiesHere()
    {
        Begin((Attic, """{ "$type": "Location" }"""),
            (SnowballCampaignModel.Path, """{ "$type": "SnowballCampaign", "Item": { "ItemName": "Items.Lamp" } }"""));
        Assert.Equal([SceneAndGUIModifier.GUIModifier.TextMode], Place.GetModifiedMode().guiModifiers);
        // The campaign's item alone changes nothing; the campaign has to be active as well.
        Data.ContainingItems.Add(Item("Lamp"));
        Assert.Equal([SceneAndGUIModifier.GUIModifier.TextMode], Place.GetModifiedMode().guiModifiers);
        Get<CampaignModel>(SnowballCampaignModel.Path).CampaignModelData.IsActive = true;
        var mode = Place.GetModifiedMode();
        Assert.Equal([SceneAndGUIModifier.GUIModifier.TextOneWord], mode.guiModifiers);
        // The chosen mode is kept in HOData, so that later readers get the same object.
        Assert.Same(mode, Place.HOData.CurrentMode);
    }

    /// <summary>
    /// The design has one group of settings. Asking for group 1, beyond the end, gives an empty
    /// list and no exception, and the ignore flag empties even an existing group.
    /// </summary>
    [Theory]
    [InlineData(true, 0, 0)]
    [InlineData(false, 0, 1)]
    [InlineData(false, 1, 0)]
    public void ObjectsAreArrangedOnlyWhereTheDesignWantsIt(bool ignored, int group, int count)
    {
        Begin((Attic, $$"""{ "$type": "Location", "IgnoreHOItemsSettings": {{(ignored ? "true" : "false")}}, "itemsSettings": [[{ "Name": "Spoon" }]] }"""));
        Assert.Equal(count, Place.GetItemSettings(group).Count);
    }

    [Fact]
    public void LayersOfTheMapAreFoundByNameAndId()
    {
        Begin(("Settings.LayerListModel", """
            { "$type": "Layers", "layerNames": ["Town", "Moor"], "layerIDs": ["t", "m"], "layerLocalizationIDs": ["ID_T", "ID_M"], "layerLocks": [false, true] }
            """));
        // The names, ids, texts and locks are parallel lists, so the position of "Moor" in one
        // leads to its values in the others.
        var layers = Get<LayerListModel>("Settings.LayerListModel");
        Assert.Equal(("m", "ID_M", "Moor", 1, true), (layers.GetIDFromName("Moor"), layers.GetLocIDFromName("Moor"), layers.GetNameFromID("m"),
            layers.GetCurnumFromID("m"), layers.IsIDLocked("m")));
        // An unknown name or id gives empty text, number 0 and no lock. Callers cannot tell this 0
        // from the first layer.
        Assert.Equal(("", "", "", 0, false), (layers.GetIDFromName("x"), layers.GetLocIDFromName("x"), layers.GetNameFromID("x"),
            layers.GetCurnumFromID("x"), layers.IsIDLocked("x")));
        // There are two layers, so 2 lies past the end and counts as unlocked.
        Assert.False(layers.IsLocked(2));
    }
}
