/*
 * Raises the version the store reports and checks when the update window appears, what its buttons
 * do and what survives the restart behind them. The second half covers the window shown after an
 * update, which hands over coins and an item. Restart followed by Load stands for leaving the game
 * and coming back, so whatever is expected afterwards must have been saved before.
 */
namespace Larkmoor.Tests.StartUp;

/// <summary>A newer version in the store, and what is given after it was fetched.</summary>
public sealed class StoreUpdateTests : GameTest
{
    private const int Long = 1_000_000;

    /// <summary>
    /// The update window has to be the first of the visible views and fully open; being somewhere
    /// in the list does not count.
    /// </summary>
    private static bool IsShown => InstancesManager.Initialized && InstancesManager.WindowsManager.VisibleViews is [UpdateAvailableView { State: ViewController.WindowState.Visible }, ..];

    [Fact]
    public void ANewerVersionIsOfferedAtTheStartAndMayWait()
    {
        Services.NewestVersion = App.VersionCode + 1;
        Assert.True(Host.StepUntil(static () => IsShown, Long));
        Host.Step(60);
        // The offer comes while the game is still loading, and loading goes on once the window is
        // closed.
        Assert.True(LarkmoorGameSettings.Loading);
        Click("UpdateAvailable", nameof(ViewController.Close));
        Load();
        // Coming back from the background must not repeat an offer that was already put off.
        Host.Minimise();
        Host.Step(60);
        Host.Restore();
        Host.Step(60);
        Assert.False(UpdateAvailableView.IsActive);
    }

    [Fact]
    public void WhatWasPlayedSurvivesTheUpdateButton()
    {
        Load();
        Host.Step(60);
        PlayerController.Instance.PlayerInfo.Coins = 777;
        // An equal version is no update, so nothing opens; one higher, after the increment below,
        // opens the window.
        Services.NewestVersion = App.VersionCode;
        UpdatesFetcher.FetchUpdateAvailability();
        Host.Step(60);
        Assert.False(UpdateAvailableView.IsActive);
        Services.NewestVersion++;
        UpdatesFetcher.FetchUpdateAvailability();
        Assert.True(Host.StepUntil(static () => IsShown, 600));
        ((UpdateAvailableView)InstancesManager.WindowsManager.VisibleViews[0]).OnUpdateNowClick();
        // The test never saves the 777 coins itself, so the button has to do it before the game
        // ends.
        Host.Step();
        Assert.True(Host.Ended);
        Restart();
        Load();
        Assert.Equal(777, PlayerController.Instance.PlayerInfo.Coins);
    }

    [Fact]
    public void WithoutANetworkTheStoreIsAskedOnceItIsBack()
    {
        Load();
        Services.NewestVersion = App.VersionCode + 1;
        Host.Faults.Offline = true;
        var answers = new List<bool>();
        // Offline the answer arrives within the call: the callback gets false, null is returned
        // and the monitor is left running to ask again.
        Assert.Null(UpdatesFetcher.FetchUpdateAvailability(answers.Add));
        Assert.Equal([false], answers);
        Assert.True(UpdatesFetcher.IsMonitorActive);
        Host.Faults.Offline = false;
        // The network is back, yet 3,660 steps must pass without a window; it then has to appear
        // within 180 more.
        Host.Step(60 * 61);
        Assert.False(UpdateAvailableView.IsActive);
        Assert.True(Host.StepUntil(static () => UpdateAvailableView.IsActive, 60 * 3));
    }

    [Fact]
    public void ThePresentWaitsUntilItIsTaken()
    {
        Load();
        // Makes the save look as if an older version had written it. Single also fails the test if
        // more than one version is recorded.
        CurrentGameState.Instance.GenericDataStorage.GetData<List<LarkmoorGameSettings.AppVersion>>("CurrentAppVersion")!.Single().Version = "0.0.9";
        InstancesManager.Save(false);
        var coins = PlayerController.Instance.PlayerInfo.Coins;
        // Leaving the window with Escape is not taking the present, so it must be offered again at
        // the second start, even though the game was saved in between.
        for (var start = 0; start < 2; start++)
        {
            ComeBack();
            Assert.True(Host.StepUntil(static () => Present is { State: ViewController.WindowState.Visible }, 600));
            Host.Press(KeyCode.Escape);
            Host.Step(120);
            InstancesManager.Save(false);
        }
        // Taking it ends the offer: after the next start the coins are up by 500 once and no
        // window is visible.
        Present!.OnOkClicked();
        Host.Step(2);
        ComeBack();
        Host.Step(120);
        Assert.Equal((coins + 500, true), (PlayerController.Instance.PlayerInfo.Coins, Present is null));
    }

    private static UpdateCompletedView? Present => InstancesManager.WindowsManager.VisibleViews.OfType<UpdateCompletedView>().FirstOrDefault();

    /// <summary>
    /// Goes as far as the town, since the present is awaited there and not straight after loading.
    /// </summary>
    private void ComeBack()
    {
        Restart();
        Load();
        Assert.True(InstancesManager.LevelsManager!.GoTo("Map"));
        Assert.True(Host.StepUntil(static () => Scenes.ActiveName == "Map" && !LevelsManager.IsLevelLoading, 2000));
    }

    [Fact]
    public void ThePresentIsGivenOnce()
    {
        Load();
        var (coins, bulbs) = (PlayerController.Instance.PlayerInfo.Coins, Bulbs());
        var window = InstancesManager.WindowsManager.CreateWindow<UpdateCompletedView>(new UpdateCompletedStarter())!.View!;
        window.Show();
        Host.Step(60);
        Assert.Equal(3, window.grid.ChildList.Count);
        Host.Tap(window.grid.ChildList[2].SceneObject.Get<ItemsListTemplate>()!.sprite!.SceneObject);
        Host.Step(60);
        var card = Assert.Single(InstancesManager.WindowsManager.VisibleViews.OfType<ItemInfoWindowViewController>());
        card.Close();
        Host.Step(60);
        window.OnOkClicked();
        // The second click must add nothing, hence 500 coins and one bulb below, not 1,000 and
        // two.
        window.OnOkClicked();
        Assert.Equal((coins + 500, bulbs + 1), (PlayerController.Instance.PlayerInfo.Coins, Bulbs()));

        static int Bulbs() => PlayerController.Instance.Inventory.InventoryItems.Values.Where(static i => i.ItemName == "Items.HOTools.LightBulb").Sum(static i => i.Count);
    }
}
