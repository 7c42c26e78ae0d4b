/*
 * Loads a local services host with many players and times its answers as well as the game's
 * windows that show them. Measure starts the services, lets a headless game join them and writes
 * the crowd straight into the database. A second player, Ann, then asks the host directly through
 * Answer, after which MeasureWindows opens and scrolls the lists in the game itself. The services
 * are stopped before the temporary folder that holds their data is deleted.
 */
using System.Text.Json;
using Engine;
using Larkmoor.BackEnd;
using Larkmoor.Prepared;
using Larkmoor.Services;
using Larkmoor.Social;

namespace Benchmark;

/// <summary>A busy host: three hundred friends, and ten thousand players on a great list.</summary>
internal static class Company
{
    private const int Friends = 300, Players = 10_000, Places = 500, Calls = 20, Patience = 3000;
    private const string Board = "Experience";

    [Part("--company")]
    internal static void Measure()
    {
        var folder = Directory.CreateTempSubdirectory("benchmark-company-");
        var services = ServicesHost.Start(new ServicesOptions { Folder = Path.Combine(folder.FullName, "Services"), BundlesFolder = Path.Combine(App.DataFolder, "..", "downloads") });
        services.Started.Wait();
        var host = Host.Headless(new HostOptions { PersistentFolder = folder.FullName, Width = 1366 });
        host.WaitsForWeb = true;
        // Has to be there before GameEntry.Start, as it tells the game the addresses of the
        // services started above.
        File.WriteAllText(Path.Combine(folder.FullName, "services.json"), JsonSerializer.Serialize(services.Games));
        new PreparedPlayer { Level = 30 }.Join();
        GameEntry.Start();
        host.StepUntil(static () => LarkmoorGameSettings.State == LarkmoorGameSettings.LoadingState.Finished, 100_000);
        InstancesManager.LevelsManager!.GoTo("Map");
        host.StepUntil(static () => Scenes.ActiveName == "Map" && !LevelsManager.IsLevelLoading, Patience);
        host.Step(600);
        CloseAll(host);
        // Comes after the game's start because the new friendships need the ID that its player has
        // received.
        Fill(services.Database, PlayfabController.Instance.playFabID);

        // Ann's value of 5,000 puts her in the middle of values that run from 1 to 10,000, so the
        // places around her exist on both sides.
        using (var ann = OtherPlayer.Join(services.Games.ServicesAddress, "Ann", 1, [(Board, Players / 2)]))
        {
            // A friendship is a single row with the smaller ID first, whichever side asks: "a7"
            // and "p00003" are stored as a7, p00003. Ordering and limit take the first 300 of the
            // accounts beginning with p.
            services.Database.Run("INSERT INTO friends (one, other) SELECT min(id, $1), max(id, $1) FROM accounts WHERE id LIKE 'p%' ORDER BY id LIMIT $2", ann.Id, Friends);
            Answer("Host: a list of 300 friends", () => ann.Run(new GetAndCheckFriendsList()));
            Answer("Host: ten places among 10,000", () => ann.Ask(new ReadLeaderboard(Board, Players / 2, 10)));
            Answer("Host: the places around a player", () => ann.Ask(new ReadLeaderboardAround(Board, 20)));
        }
        // The friendships were written past the game, so a list it has kept from before would lack
        // them.
        PlayfabController.Instance.friends.ResetFriendsCache();
        MeasureWindows(host);
        var piece = CurrentGameState.Instance.GetAllModelsInGroup<ItemModel>("Items.Collection")[0];
        var inventory = PlayerController.Instance.Inventory;
        // Timing gives milliseconds, and the factor below turns them into microseconds: 0.004 ms
        // is shown as 4 µs.
        var counted = Timing.Of(() => inventory.AddInventoryItem(piece, 1, false), 1000);
        Table.Write("a piece added and counted for the awards", counted * 1000, 10, "µs");
        services.DisposeAsync().AsTask().Wait();
        folder.Delete(recursive: true);
    }

    /// <summary>
    /// Adds p00000 to p09999 with the values 1 to 10,000 in one Together call. Five digits keep the
    /// order of the text the same as that of the numbers. The first 300 also become friends of the
    /// given player.
    /// </summary>
    private static void Fill(Database database, string player) => database.Together(() =>
    {
        for (var i = 0; i < Players; i++)
        {
            database.Run("INSERT INTO accounts (id, created, seen, name) VALUES ($1, 0, 0, $1)", $"p{i:00000}");
            database.Run("INSERT INTO statistics (account, name, version, value, reached) VALUES ($1, $2, 0, $3, 0)", $"p{i:00000}", Board, i + 1);
            if (i < Friends) database.Run("INSERT INTO friends (one, other) VALUES (min($1, $2), max($1, $2))", $"p{i:00000}", player);
        }
        return true;
    });

    private static void Answer(string what, Action ask)
    {
        ask();  // the first one compiles code
        Table.Write(what, Timing.Of(ask, Calls), 20);
    }

    private static void MeasureWindows(Host host)
    {
        FriendsView friends = null!;
        // The time covers creating the window, loading the list and one more frame after that, in
        // which the loaded rows can appear.
        Table.Write("300 friends, until they are there", Timing.Once(() =>
        {
            friends = Show<FriendsView>(new FriendsStarter(1));
            host.StepUntil(static () => !FriendsList.IsLoading, Patience);
            host.Step();
        }), 150);
        host.Step(60);
        // Friends / 4 makes 75 rows to scroll to, not 300.
        Scroll(host, "… scrolled through, the longest frame", friends.GetBelow<FriendsList>()!.GetBelow<RowList>()!, Friends / 4);
        CloseAll(host);  // so many friends bring prizes

        var lists = Show<LeaderboardWindow>(new LeaderboardStarter(false));
        host.Step(60);
        // Init only begins to fetch the list, so the scrolling waits until the first positions
        // have arrived.
        lists.leaderboard!.Init(Board, "experience", "ID_Text_Leaderboard_HintExperience");
        host.StepUntil(() => lists.leaderboard.Positions.Count > 0, Patience);
        Scroll(host, "500 places of a great list, the longest frame", lists.leaderboard.rows!, Places);
        CloseAll(host);
        Table.Write("the awards, until they are there", Timing.Once(() =>
        {
            lists = Show<LeaderboardWindow>(new LeaderboardStarter(true));
            host.Step(2);
        }), 150);
        host.Step(60);
        CloseAll(host);
    }

    /// <summary>
    /// Goes down one row at a time and writes the longest frame. Rows may arrive while scrolling,
    /// so it waits until row i exists; only the one frame after that is timed, not the waiting.
    /// </summary>
    private static void Scroll(Host host, string what, RowList rows, int count)
    {
        var longest = 0.0;
        for (var i = 0; i < count; i++)
        {
            rows.ScrollTo(i);
            host.StepUntil(() => rows.Count > i, 60);
            longest = Math.Max(longest, Timing.Once(() => host.Step()));
        }
        Table.Write(what, longest, 33);
    }

    /// <summary>
    /// Looks for a blocking window afresh after each one closed, as closing one can let another
    /// appear. The 60 frames give it time to vanish, or it would be found again. Windows that don't
    /// block input stay open.
    /// </summary>
    private static void CloseAll(Host host)
    {
        while (InstancesManager.WindowsManager.VisibleViews.FirstOrDefault(static window => window.InputBlockNeeded) is { } window)
        {
            window.Close();
            host.Step(60);
        }
    }

    /// <summary>
    /// T must be the type of view that the starter creates, or the cast throws.
    /// </summary>
    private static T Show<T>(IWindowStarter starter) where T : ViewController
    {
        var window = (T)InstancesManager.WindowsManager.CreateWindow(starter)!.View!;
        window.Show();
        return window;
    }
}
