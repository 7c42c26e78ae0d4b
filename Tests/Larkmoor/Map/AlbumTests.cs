/*
 * Drives the collections window by simulated taps and checks both what it shows and what the
 * player ends up holding. The constructor enters the town first, and xUnit builds a new instance
 * for each test case, so each one starts from a fresh entry. A test fills the inventory through
 * Give, opens the window through Albums, taps through Press and then reads rows, labels and models
 * back. Player, inventory and game data are shared singletons, so a change made directly on them
 * reaches a window that is already open.
 */
namespace Larkmoor.Tests;

/// <summary>The albums with the town's own collections, by mouse.</summary>
public sealed class AlbumTests : VisitTest
{
    public AlbumTests() => Enter();

    private static int Held(string path) => PlayerController.Instance.CountOf(path);
    private static void Give(string path, int count = 1) => PlayerController.Instance.Inventory.AddInventoryItem(path, count, false);

    /// <summary>
    /// Runs 40 host steps after showing, so that the caller gets a window that has had time to
    /// open. A window that could not be created ends the test here with a null reference, not with
    /// a failed assertion.
    /// </summary>
    private T Open<T>(IWindowStarter starter) where T : ViewController
    {
        var window = InstancesManager.WindowsManager.CreateWindow<T>(starter)!.View!;
        window.Show();
        Host.Step(40);
        return window;
    }

    /// <summary>
    /// The 40 steps let the tap take effect before the next assertion. A test that needs a second
    /// tap soon after the first calls Host.Tap itself.
    /// </summary>
    private void Press(SceneComponent button)
    {
        Host.Tap(button.SceneObject);
        Host.Step(40);
    }

    private CollectionsView Albums(string? item = null) => Open<CollectionsView>(item is null ? new CollectionsStarter() : new CollectionsStarter(new InventoryModel.Item(item, 1), true));
    private static CollectionModel Collection(string name) => CurrentGameState.Instance.GetModel<CollectionModel>($"Collections.{name}")!;

    /// <summary>
    /// Reads the captions from top to bottom. Null entries are dropped, so the result can be
    /// shorter than the list; tests about the number of rows therefore ask list.Count.
    /// </summary>
    private static string[] Listed(CollectionsView albums) =>
        [.. Enumerable.Range(0, albums.list!.Count).Select(i => albums.list[i]?.Get<CollectionRow>()!.CaptionLabel!.Text).OfType<string>()];

    /// <param name="leaves">The scene ends before the rewards have flown.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ACollectionAsksForMoreTheSecondTimeAndPaysEachTimeOnce(bool leaves)
    {
        Player.LevelsArePassed = [.. Enumerable.Range(1, 9)];  // the experience brings no other coins
        var collection = Collection("TeaTable");
        // Three of each are enough for two rounds: the first takes one and leaves 2, the second
        // takes two and leaves 0.
        foreach (var piece in collection.ItemsNeeded) Give(piece.ItemName, 3);
        var albums = Albums(collection.ItemsNeeded[0].ItemName);
        var row = albums.GetRowByCollectionModelObject(collection)!;
        Press(row.CollectButton!);  // a pin is missing
        Assert.Contains(InstancesManager.WindowsManager.VisibleViews, static window => window is TutorialArrowWindow);
        Give("Items.Chargers.Pins", 3);
        // Read before the first successful hand-in, so that the final balance differs by the two
        // rewards alone.
        var coins = Player.Coins;
        Host.Tap(row.CollectButton!.SceneObject);
        // Ten steps instead of the usual 40, so that the next tap comes while the praise has just
        // appeared. That tap must neither close the praise nor hand in a second set.
        Host.Step(10);
        Press(albums.praise!.GetBelow<BoxCollider>()!);  // a double click
        Assert.True(albums.praise!.SceneObject.Active);
        // After one round 3 - 1 = 2 pieces are left, and the need has risen to two, hence "2/2"
        // and a button that is still lit.
        Assert.Equal((1, 2, "2/2", false), (collection.CollectCount, Held(collection.ItemsNeeded[0].ItemName), row.RequiredItems[0].itemInfo!.count!.Text, row.CollectButton!.Greyed));
        Host.Step(600);  // the praise waits for whoever looks away, and the click that ends it hands nothing in
        Press(albums.praise!.GetBelow<BoxCollider>()!);
        Assert.Equal((1, false), (collection.CollectCount, albums.praise!.SceneObject.Active));
        Press(row.CollectButton!);
        Assert.Equal((2, 0, true, true), (collection.CollectCount, Held(collection.ItemsNeeded[0].ItemName), row.CollectButton.Greyed, row.ResultItem!.HaveSprite!.Active));
        if (leaves)
        {
            // Rewards still on their way must arrive even if the town is left, so both branches
            // share the totals checked below.
            Assert.True(InstancesManager.LevelsManager!.GoTo("Street"));
            Arrive("Street");
        }
        else Click("Collections", "Close");
        // The totals are complete only when no drop is under way; reading them earlier would miss
        // rewards in flight.
        Assert.True(Host.StepUntil(static () => !DropController.Instance.HasActiveDrops, 1200));
        // The collection's own item comes once per round, so 2. The experience is compared without
        // a starting value, which holds only while the player begins at zero.
        Assert.Equal((2, 2 * collection.AdditionalItemReward.Count, coins + 2 * collection.CoinsReward, 2 * collection.ExperienceReward),
            (Held(collection.ItemReward.ItemName), Held(collection.AdditionalItemReward.ItemName), Player.Coins, Player.Experience));
    }

    [Fact]
    public void TheStorySaysInWhichOrderAlbumsStand()
    {
        var order = GameController.Instance.StorylineData.CollectionsSortOrder;
        // Turned round in place before the window opens, so a window that kept to some fixed order
        // of its own would fail.
        order.Reverse();
        Assert.Equal(order.Take(3).Select(static name => LocalizationManager.GetLocalizedStringUseID($"Collections.{name}")), Listed(Albums()).Take(3));
    }

    /// <summary>In a piece's name, too, in any letter case.</summary>
    [Fact]
    public void AlbumsAreSearchedAndSorted()
    {
        var albums = Albums();
        Assert.Equal(GameController.Instance.Collections.Count, albums.list!.Count);
        // The empty text comes last on purpose: after a search without a result it must bring back
        // the whole list, starting with "The Arrival", and hide the cross.
        foreach (var (text, found) in new[] { ("CRAB", "The Seashore"), ("no such thing", ""), ("", "The Arrival") })
        {
            albums.nameInput!.Text = text;
            Host.Step(60);
            // With no row left, FirstOrDefault gives "", which equals the expected caption. "no
            // such thing" thus expects an empty list, the label shown and the cross shown.
            Assert.Equal((found, found == "", text != ""), (Listed(albums).FirstOrDefault(""), albums.cantFindCollectionsLabel!.Active, albums.nameInputCross!.Active));
        }
        var (full, begun) = (Collection("Orchard"), Collection("Bakery"));
        // The first collection gets all its pieces, the additional ones too, and could be handed
        // in. The second lacks its first piece, so it is merely begun and must stand behind.
        foreach (var item in full.ItemsNeeded.Concat(full.AdditionalItemsNeeded)) Give(item.ItemName);
        foreach (var item in begun.ItemsNeeded.Skip(1)) Give(item.ItemName);
        Press(albums.readyCheckbox!);
        Host.Step(60);
        Assert.Equal([LocalizationManager.GetLocalizedStringUseID(full.GetFullPath()), LocalizationManager.GetLocalizedStringUseID(begun.GetFullPath())], Listed(albums).Take(2));
        // The checkbox sorts and does not filter: the number of rows stays that of all
        // collections.
        Assert.Equal(GameController.Instance.Collections.Count, albums.list.Count);
        CloseWindows();
        // A new window must still have the chosen order, so the choice has to outlive the window
        // it was made in.
        albums = Albums();
        Assert.Equal((true, false, LocalizationManager.GetLocalizedStringUseID(full.GetFullPath())), (albums.readyCheckbox!.Value, albums.allCheckbox!.Value, Listed(albums)[0]));
    }

    /// <summary>One click too many would pay for a second one.</summary>
    [Fact]
    public void ABoughtPieceClosesItsCardAndLiesInTheRow()
    {
        Player.Crystals = 50;
        var collection = Collection("TeaTable");
        // Row and model are matched by index: RequiredItems[1] shows ItemsNeeded[1].
        var piece = Albums(collection.ItemsNeeded[1].ItemName).GetRowByCollectionModelObject(collection)!.RequiredItems[1];
        Press(piece.itemInfo!.sprite!);
        Press(InstancesManager.WindowsManager.VisibleViews.OfType<ItemInfoWindowViewController>().Single().BuyButton!);
        Host.Step(60);
        // A held piece is drawn at full alpha, and its label counts the one just bought.
        Assert.Equal((1, "1/1", 1f), (Held(piece.ItemPath), piece.itemInfo.count!.Text, piece.itemInfo.sprite!.Alpha));
        Assert.DoesNotContain(InstancesManager.WindowsManager.VisibleViews, static window => window is ItemInfoWindowViewController);
    }

    /// <summary>From the piece's own card.</summary>
    [Fact]
    public void AMissingPieceLeadsToWhereItIsFound()
    {
        // Picks a collection whose first piece some location really contains; without one, First
        // throws before a window is opened.
        var collection = GameController.Instance.Collections.First(static c => MapController.FindLocationContainingItem(c.ItemsNeeded[0].ItemName) is not null);
        var piece = Albums(collection.ItemsNeeded[0].ItemName).GetRowByCollectionModelObject(collection)!.RequiredItems[0];
        Assert.True(piece.Magnifier!.SceneObject.Active);
        Press(piece.itemInfo!.sprite!);
        Click("ItemInfo", "ToFindPress");
        // The way to the place takes an unknown number of steps, so the test polls for the
        // preview, up to 600. The album must be gone by then.
        Assert.True(Host.StepUntil(static () => InstancesManager.WindowsManager.VisibleViews.OfType<HOPreviewWindowController>().Any(), 600));
        Assert.DoesNotContain(InstancesManager.WindowsManager.VisibleViews, static window => window is CollectionsView);
    }
}
