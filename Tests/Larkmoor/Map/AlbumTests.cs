namespace Larkmoor.Tests;

/// <summary>The albums with the town's own collections, by mouse.</summary>
public sealed class AlbumTests : VisitTest
{
    public AlbumTests() => Enter();

    private static int Held(string path) => PlayerController.Instance.CountOf(path);
    private static void Give(string path, int count = 1) => PlayerController.Instance.Inventory.AddInventoryItem(path, count, false);

    private T Open<T>(IWindowStarter starter) where T : ViewController
    {
        var window = InstancesManager.WindowsManager.CreateWindow<T>(starter)!.View!;
        window.Show();
        Host.Step(40);
        return window;
    }

    private void Press(SceneComponent button)
    {
        Host.Tap(button.SceneObject);
        Host.Step(40);
    }

    /// <param name="leaves">The scene ends before the rewards have flown.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ACollectionIsCompletedOnACardAndPaysOnce(bool leaves)
    {
        var collection = CurrentGameState.Instance.GetModel<CollectionModel>("Collections.TeaTable")!;
        foreach (var piece in collection.ItemsNeeded) Give(piece.ItemName);
        var row = Open<CollectionsView>(new CollectionsStarter()).list![0]!.Get<CollectionRow>()!;
        Press(row.CollectButton!);  // a pin is missing
        Press(InstancesManager.WindowsManager.VisibleViews.OfType<ItemInfoWindowViewController>().Single().BuyButton!);
        Click("ItemInfo", "Close");
        Host.Step(40);
        var coins = Player.Coins;
        Press(row.CollectButton!);
        Assert.Equal((1, 0, 0, true), (collection.CollectCount, Held(collection.ItemsNeeded[0].ItemName), Held("Items.Chargers.Pins"), row.CollectButton!.Greyed));
        if (leaves)
        {
            Assert.True(InstancesManager.LevelsManager!.GoTo("Street"));
            Arrive("Street");
        }
        else Click("Collections", "Close");
        Assert.True(Host.StepUntil(static () => !DropController.Instance.HasActiveDrops, 1200));
        Assert.Equal((1, collection.AdditionalItemReward.Count, coins + collection.CoinsReward, collection.ExperienceReward),
            (Held(collection.ItemReward.ItemName), Held(collection.AdditionalItemReward.ItemName), Player.Coins, Player.Experience));
    }

    [Fact]
    public void WhatNoRoomHidesIsInTheAlbumsOnlyOnceItIsBegun()
    {
        var listed = Open<CollectionsView>(new CollectionsStarter()).list!.Count;
        CloseWindows();
        Give("Items.Collection.Winter.Sled");
        Assert.Equal(listed + 1, Open<CollectionsView>(new CollectionsStarter()).list!.Count);
    }

    [Fact]
    public void AMissingPieceLeadsToWhereItIsFound()
    {
        var collection = GameController.Instance.Collections.First(static c => MapController.FindLocationContainingItem(c.ItemsNeeded[0].ItemName) is not null);
        Give(collection.ItemsNeeded[1].ItemName);
        Press(Open<CollectionsView>(new CollectionsStarter()).list![0]!.Get<CollectionRow>()!.CollectButton!);
        Click("ItemInfo", "ToFindPress");
        Assert.True(Host.StepUntil(static () => InstancesManager.WindowsManager.VisibleViews.OfType<HOPreviewWindowController>().Any(), 600));
        Assert.DoesNotContain(InstancesManager.WindowsManager.VisibleViews, static window => window is CollectionsView);
    }
}
