/*
 * Checks the marks for new items, newly completed collections and missing avatar pictures. Items
 * come and go through Inventory, and the watchers of the current PlayerController are then asked
 * what is new. Each test calls Close between a change and a later check.
 */
using Larkmoor.Avatars;

namespace Larkmoor.Tests;

/// <summary>What the game remembers of things that the player has not looked at.</summary>
public sealed class WatcherTests : EconomyTest
{
    /// <summary>
    /// Looked up at each use, so no test holds on to an instance across Close.
    /// </summary>
    private static PlayerController Controller => PlayerController.Instance;

    [Fact]
    public void TheFirstOfAKindIsNewUntilItWasSeen()
    {
        Begin(("Items.Magnet", """{ "$type": "Item", "Type": 0 }"""), ("Items.Hammer", """{ "$type": "Item", "Type": 0 }"""));
        var news = 0;
        Controller.inventoryWatcher.OnNewItemsListUpdate += () => news++;
        Inventory.AddInventoryItem("Items.Hammer", 1, fromShop: true);
        Inventory.AddInventoryItem("Items.Rope", 1, false);  // of no kind that is looked for
        for (var i = 0; i < 2; i++) Inventory.AddInventoryItem("Items.Magnet", 3, false);
        Close();
        // Two additions of 3 magnets make one piece of news; the hammer from the shop makes none.
        Assert.Equal((1, true, false), (news, Controller.inventoryWatcher.IsNewItem("Items.Magnet"), Controller.inventoryWatcher.IsNewItem("Items.Hammer")));
        Controller.inventoryWatcher.MarkItemAsOld(Item("Magnet"));
        Inventory.AddInventoryItem("Items.Magnet", 1, false);
        Assert.False(Controller.inventoryWatcher.HasNewItems);
        // 3 + 3 + 1 = 7 takes the last magnet away. The next one counts as a first again, although
        // the kind was seen before.
        Inventory.RemoveInventoryItem("Items.Magnet", 7, ResourceAnalytics.ItemSpentType.Use);
        Inventory.AddInventoryItem("Items.Magnet", 1, false);
        Assert.True(Controller.inventoryWatcher.HasNewItems);
        Inventory.RemoveInventoryItem("Items.Magnet", 1, ResourceAnalytics.ItemSpentType.Use);
        Assert.False(Controller.inventoryWatcher.HasNewItems);
    }

    [Fact]
    public void ACompleteCollectionIsNewUntilItWasSeen()
    {
        Begin(("Collections.Tin", """{ "$type": "Collection", "itemsNeeded": [{ "ItemName": "Items.Rope" }, { "ItemName": "Items.Lamp" }] }"""));
        Inventory.AddInventoryItem("Items.Rope", 1, false);
        Assert.False(Controller.collectionsWatcher.HasNewItems);
        Inventory.AddInventoryItem("Items.Lamp", 1, false);
        Close();
        Assert.Equal("Items.Lamp", Controller.collectionsWatcher.GetLastAddedItem()!.ItemName);
        Controller.collectionsWatcher.MarkAllCollectionsAsWatched();
        // A spare piece for a collection that was already complete and seen is no news.
        Inventory.AddInventoryItem("Items.Lamp", 1, false);
        Assert.False(Controller.collectionsWatcher.HasNewItems);
    }

    [Fact]
    public void APictureOfTheAvatarCanBeMissing()
    {
        Begin();
        Assert.False(Controller.IsAvatarsShouldBeUpdated());
        var picture = new AvatarImageSmallData();
        File.Delete(picture.Path);
        Assert.True(Controller.IsAvatarsShouldBeUpdated());
        // An empty file is enough: the check asks whether the picture is there, not what it holds.
        File.WriteAllText(picture.Path, "");
        Close();
        Assert.False(Controller.IsAvatarsShouldBeUpdated());
    }
}
