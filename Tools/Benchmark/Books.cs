/*
 * Starts a headless game in an empty temporary folder, fills the player's bag, and measures how
 * the big windows behave. Two things are measured: the time of opening or using a window, and the
 * number of scene objects that remain afterwards. All measurements share one host and one running
 * game, so they follow each other in order, and each closes its window and lets the game settle
 * before the next begins.
 */
using Engine;
using Larkmoor.Prepared;

namespace Benchmark;

/// <summary>The windows that the player leafs through, when there is as much in them as there can be.</summary>
internal static class Books
{
    /// <summary>
    /// Settled is both the number of steps waited after a window opens or closes and the number
    /// that Longest watches.
    /// </summary>
    private const int Openings = 50, Settled = 90, MostAlbums = 200;

    [Part("--books")]
    internal static void Measure()
    {
        var folder = Directory.CreateTempSubdirectory("benchmark-");
        var host = Host.Headless(new HostOptions { PersistentFolder = folder.FullName, Width = 1366 });
        host.WaitsForWeb = true;
        // Must come before the start: Join only subscribes to the creation of a save, which
        // happens because the folder is empty.
        new PreparedPlayer { Level = 30 }.Join();
        GameEntry.Start();
        host.StepUntil(static () => LarkmoorGameSettings.State == LarkmoorGameSettings.LoadingState.Finished, 100_000);
        InstancesManager.LevelsManager!.GoTo("Map");
        host.StepUntil(static () => Scenes.ActiveName == "Map" && !LevelsManager.IsLevelLoading, 3000);
        host.Step(600);
        foreach (var item in CurrentGameState.Instance.GetAllModelsInGroup<ItemModel>("Items").Where(static item => item.Type != ItemModel.ItemType.Resources))
        {
            item.Visible = true;
            PlayerController.Instance.Inventory.AddInventoryItem(item, 99, fromShop: true);
        }

        // Opened and closed once unmeasured, so that the next figure is for a repeated opening and
        // not for the first.
        Open(host, new ShopWindowStarter());
        ShopWindowViewController shop = null!;
        // The window is kept from inside the timed action, because the tab is then measured in the
        // same open shop.
        Table.Write("the shop opened again, its longest step", Longest(host, () => shop = (ShopWindowViewController)Show(new ShopWindowStarter())), 33);
        Table.Write("… another tab", Longest(host, () => shop.OnTabClick(shop.tabs[2].Button!)), 33);
        shop.Close();
        host.Step(Settled);
        MeasureAlbums(host);
        MeasureOptions(host);
        foreach (var (name, starter) in ((string, Func<IWindowStarter>)[])
        [
            ("the shop", static () => new ShopWindowStarter()), ("the bag", static () => new InventoryWindowStarter()),
            ("the workshop", static () => new CraftStarter()),
            ("a card", static () => new ItemInfoWindowStarter(new InventoryModel.Item("Items.HOTools.Magnet", 1), null, null, 0, false)),
        ])
        {
            // One opening before the count, so that what is made once and then kept is not taken
            // for a leak.
            Open(host, starter());
            var before = Objects();
            for (var i = 0; i < Openings; i++) Open(host, starter());
            Table.Write($"objects left by fifty openings of {name}", Objects() - before, 5, "");
        }
        folder.Delete(recursive: true);
    }

    private static void MeasureAlbums(Host host)
    {
        var collections = GameController.Instance.Collections;
        // Repeats the albums from the front until there are enough: with 12 of them, place 12 gets
        // album 0 again, and place 24 gets what is at 12, which is album 0 too. The list needs at
        // least one to begin with.
        for (var i = 0; collections.Count < MostAlbums; i++) collections.Add(collections[i]);
        var albums = (CollectionsView)Show(new CollectionsStarter());
        host.Step(Settled);
        // Counted with the window already settled, so only objects made by the scrolling itself
        // show up.
        var before = Objects();
        for (var i = 0; i < MostAlbums; i += 2)
        {
            albums.list!.ScrollTo(i);
            host.Step();
        }
        Table.Write($"{MostAlbums} albums, objects made by scrolling through them", Objects() - before, 5, "");
        Table.Write("… a typed letter, its longest step", Longest(host, () => albums.nameInput!.Text = "a"), 33);
        albums.Close();
        host.Step(Settled);
    }

    /// <summary>Measures the options window, and how long it takes to schedule all reminders.</summary>
    private static void MeasureOptions(Host host)
    {
        ViewController options = null!;
        Table.Write("the options, until they are there", Timing.Once(() =>
        {
            options = Show(new OptionsWindowStarter());
            host.Step(2);
        }), 150);
        host.Step(Settled);
        options.Close();
        host.Step(Settled);
        Table.Write("all reminders scheduled", Timing.Of(PlayerController.Instance.SetupNotifications, 20), 5);
        InstancesManager.PushManager!.CancelAllNotifications();
        Table.Write("a name proposed", Timing.Once(static () => PlayerNameGenerator.GenerateName()), 20);
    }

    private static ViewController Show(IWindowStarter starter)
    {
        var window = InstancesManager.WindowsManager.CreateWindow(starter)!.View!;
        window.Show();
        return window;
    }

    private static void Open(Host host, IWindowStarter starter)
    {
        var window = Show(starter);
        host.Step(Settled);
        window.Close();
        host.Step(Settled);
    }

    /// <summary>
    /// Times the action itself and then each of the following steps, and returns the largest of
    /// these, not their sum. A window that opens quickly but does its work some steps later is
    /// therefore caught as well.
    /// </summary>
    private static double Longest(Host host, Action begin)
    {
        var longest = Timing.Once(begin);
        for (var i = 0; i < Settled; i++) longest = Math.Max(longest, Timing.Once(() => host.Step()));
        return longest;
    }

    private static int Objects()
    {
        var all = new List<SceneObject>();
        EngineObject.Loaded(all);
        return all.Count;
    }
}
