/*
 * Checks which locations are named to a player who needs an item. Each test builds a small set of
 * models through Begin, places the item by changing the locations' data, and asks MapController.
 * The answer depends on priority, on the level a location needs, on items it demands first and on
 * whether it has a game to play.
 */
namespace Larkmoor.Tests;

/// <summary>Where the player is led who looks for an item.</summary>
public sealed class ItemSearchTests : EconomyTest
{
    private const string Rope = "Items.Rope";

    /// <summary>Three places in a row; the last one opens later.</summary>
    private static void Build()
    {
        // Location C needs level 3, so a search that respects the level leaves it out. The map is
        // initialized afterwards, when the models it works on exist.
        Begin(("Map.Tower", """{ "$type": "Sector", "Locations": ["Locations.A", "Locations.B"] }"""), ("Map.Pier", """{ "$type": "Sector", "Locations": ["Locations.C"] }"""),
            ("Locations.A", """{ "$type": "Location" }"""), ("Locations.B", """{ "$type": "Location" }"""), ("Locations.C", """{ "$type": "Location", "neededLevel": 3 }"""));
        MapController.Instance.Init();
    }

    private static LocationModel Place(string name) => Get<LocationModel>("Locations." + name);

    /// <summary>
    /// Each letter of the string is the name of one location: "AB" hides a rope in A and in B, ""
    /// in none.
    /// </summary>
    private static void Hide(string places, bool wanted = false)
    {
        foreach (var name in places) Place($"{name}").LocationData.ContainingItems.Add(new(Get<ItemModel>(Rope), 1) { Prioritized = wanted });
    }

    [Theory]
    [InlineData("AB", "", false, "AB")]  // when nobody gives priority to the item, any place does
    [InlineData("AB", "B", false, "B")]
    [InlineData("ABC", "", false, "AB")]
    [InlineData("ABC", "", true, "ABC")]
    [InlineData("", "", true, "")]
    public void PlacesThatAreMeantToGiveAnItemComeFirst(string hidden, string wanted, bool ignoreLevel, string expected)
    {
        Build();
        // Takes the wanted places out first, so that none holds the rope twice. For "AB" and "B",
        // A gets a plain rope and B one with priority, and B alone is found.
        Hide(string.Concat(hidden.Except(wanted)));
        Hide(wanted, wanted: true);
        Assert.Equal(expected, string.Concat(MapController.FindLocationsContainingItem(Rope, ignoreLevel, false).Select(static l => l.Name)));
    }

    [Fact]
    public void TheSamePlaceIsOfferedUntilTheItemIsGained()
    {
        Build();
        Hide("AB");
        // A now demands a lamp that the player lacks, which closes it, so the search moves on to
        // B.
        Place("A").LocationData.AddItemNeeded(Item("Lamp"));
        Assert.Equal("B", Find());
        Place("B").LocationData.AddItemNeeded(Item("Lamp"));
        Assert.Equal("A", Find());  // all are closed
        Place("A").LocationData.ContainingItems.Clear();
        // A no longer contains the rope, so B is named although it is closed.
        Assert.Equal("B", Find());

        Place("A").LocationData.GetItemsNeeded().ForEach(static i => Inventory.AddInventoryItem(i.ItemName, i.Count, false));
        Inventory.AddInventoryItem(Rope, 1, false);
        Place("B").LocationData.ContainingItems.Clear();
        // By now neither place contains a rope, and the search answers null instead of naming an
        // empty one.
        Assert.Null(MapController.FindLocationContainingItem(Rope, false, true));

        static string Find() => MapController.FindLocationContainingItem(Rope, false, true)!.Name;
    }

    [Theory]
    [InlineData("""{ "$type": "Location", "GameType": 2 }""", false)]
    [InlineData("""{ "$type": "Location", "GameType": 1 }""", true)]
    [InlineData("""{ "$type": "Location", "GameType": 0, "MiniGameType": 2 }""", true)]
    [InlineData("""{ "$type": "Location", "GameType": 0, "MiniGameType": 3 }""", false)]
    public void APlaceWithoutAGameIsNoneToPlay(string location, bool playable)
    {
        // GameType 0 leaves the answer to MiniGameType, where 2 is playable and 3 is not; GameType
        // 1 and 2 are decided without it.
        Begin(("Locations.A", location));
        Assert.Equal(playable, MapController.IsLocationWithGame(Place("A")));
    }
}
