/*
 * Measures guilds and their chat in three stages. MeasureHost writes 5,000 guild rows straight
 * into the database of a services host and times three queries as one joined player. MeasureTalk
 * then lets twenty players speak in turn on that same host and keeps the slowest delivery. When
 * that host is disposed, MeasurePage starts a headless game in a folder of its own, fills the chat
 * with messages from other players and measures the open chat window.
 */
using System.Diagnostics;
using Engine;
using Larkmoor.Guilds;
using Larkmoor.Prepared;
using Larkmoor.Services;

namespace Benchmark;

/// <summary>A host with thousands of guilds, twenty who talk there, and a long talk on the chat's page.</summary>
internal static class Guilds
{
    private const int Founded = 5000, Talking = 20, Messages = 1000;

    [Part("--guilds")]
    internal static void Measure()
    {
        var folder = Directory.CreateTempSubdirectory("benchmark-").FullName;
        var host = ServicesHost.Start(new ServicesOptions { Folder = folder });
        host.Started.Wait();
        MeasureHost(host);
        MeasureTalk(host.Games.ServicesAddress);
        // The host has to be gone before its folder is deleted, and before MeasurePage brings up a
        // game of its own.
        host.DisposeAsync().AsTask().Wait();
        Directory.Delete(folder, recursive: true);
        MeasurePage();
    }

    private static void MeasureHost(ServicesHost host)
    {
        host.Database.Together(() =>
        {
            // 7919 is prime and does not divide 5,000, so each rating from 0 to 4,999 occurs
            // exactly once, in scattered order: guild 1 gets 2,919 and guild 2 gets 838. The
            // largest product, about 39.6 million, still fits an int.
            for (var i = 0; i < Founded; i++)
                host.Database.Run("INSERT INTO guilds (id, name, folded, language, description, emblem, closed, leader, created, rating) VALUES ($1, $2, $3, 'English', '', '', 0, '', $4, $5)",
                    $"G{i}", $"Guild {i}", $"GUILD {i}", (long)i, i * 7919 % Founded);
            return 0;
        });
        using var ann = OtherPlayer.Join(host.Games.ServicesAddress, "Ann", 12);
        Ask("a page of the list", new GetGuildsListAzure(new(2500, 100, "English", 0)));
        // "d 49" stands in the middle of 111 names: Guild 49, 490 to 499 and 4900 to 4999.
        Ask("a search by name", new FindGuildsAzureV5(new("d 49", 0, 100)));
        Ask("a guild's place", new GetMyGuildRatingAzure("G4000"));

        // A null answer throws with the player's refusal, so a refused call ends the run instead
        // of passing for a quick one.
        void Ask<T>(string what, Function<T> function) => Table.Write($"{Founded:N0} guilds, {what}",
            Timing.Of(() => _ = ann.Run(function) ?? throw new InvalidOperationException($"{function.GetType().Name}: {ann.Refusal}"), 5), 100);
    }

    /// <summary>Measures a talk from the first word until the last of the others has heard it.</summary>
    private static void MeasureTalk(string address)
    {
        List<OtherPlayer> players = [.. Enumerable.Range(0, Talking).Select(i => OtherPlayer.Join(address, $"Player{i}", 12))];
        foreach (var player in players) player.Listen("global");
        var slowest = 0.0;
        // The number of a word is also the count that each player must have reached. A word is
        // said only after everyone, its speaker included, has heard all earlier ones, so word 3 is
        // timed until the shortest list holds three.
        for (var said = 1; said <= Talking; said++)
        {
            var start = Stopwatch.GetTimestamp();
            players[said - 1].Say("global", $"{said}");
            while (!players.TrueForAll(player => Heard(player) >= said)) Thread.Sleep(1);
            if (said > 1) slowest = Math.Max(slowest, Stopwatch.GetElapsedTime(start).TotalMilliseconds);  // the first one finds cold code
        }
        Table.Write($"{Talking} players talk: the slowest word", slowest, 250);
        foreach (var player in players) player.Dispose();

        static int Heard(OtherPlayer player)
        {
            // Words arrive while this thread polls, so the count is read under the list's own
            // lock.
            lock (player.Heard) return player.Heard.Count;
        }
    }

    private static void MeasurePage()
    {
        var folder = Directory.CreateTempSubdirectory("benchmark-").FullName;
        var host = Host.Headless(new HostOptions { PersistentFolder = folder, Width = 1366, DeviceTime = DateTime.UtcNow, Program = typeof(GameEntry).Assembly });
        new PreparedPlayer { Level = 14 }.Join();
        GameEntry.Start();
        Until(static () => LarkmoorGameSettings.State == LarkmoorGameSettings.LoadingState.Finished);
        // The condition acts as well as asks: GoTo is called again after each frame until it
        // accepts the way to the map.
        Until(static () => InstancesManager.LevelsManager!.GoTo("Map"));
        Until(static () => Scenes.ActiveName == "Map" && !LevelsManager.IsLevelLoading && PlayfabController.Instance.Logged && GuildsController.Instance.Inited);
        // Said before the window opens, so the feed has to fetch these as history; the second talk
        // reaches it while it is open.
        Talk("This is word number", Messages);
        var book = GuildStarter.ShowWindow(null, true, GuildView.GuildCategories.Chat)!;
        var feed = book.GetBelow<ChatTabV2>(inactive: true)!.messagesFeed!;
        // Being connected is not enough: without the history and more than one line, the figures
        // below would describe a page that is still filling.
        Until(() => feed.Channel is { Connected: true, HistoryRetrieved: true } && feed.Lines > 1);
        Talk("And this is another one,", Messages / 10);
        host.Step(300);
        Table.Write($"the chat after {Messages:N0} messages: lines", feed.Lines, 200, "");
        Table.Write("… a frame", Timing.Of(() => host.Step(), 20), 4);
        Table.Write("… garbage in 30 frames at rest", Timing.Garbage(() => host.Step(30)), 0, "bytes");
        // Taking the connection away separates the garbage of the page from that of the live chat.
        RealtimeChatController.Instance.Disconnect();
        host.Step(5);
        Table.Write("… and without the connection", Timing.Garbage(() => host.Step(10)), 0, "bytes");
        Directory.Delete(folder, recursive: true);

        // Nobody may say so much alone.
        static void Talk(string line, int count)
        {
            // Chunk splits the numbers without restarting them, so they run on from speaker to
            // speaker, and each speaker leaves before the next one joins.
            foreach (var part in Enumerable.Range(0, count).Chunk(ChatRooms.MostLines))
            {
                using var speaker = OtherPlayer.Join(ServiceClient.Addresses.ServicesAddress, "", 12);
                foreach (var i in part) speaker.Say("global_en", $"{line} {i}.");
            }
        }

        // The game moves on only when its host is stepped, so waiting means stepping. A condition
        // that already holds costs no frame.
        void Until(Func<bool> there)
        {
            while (!there()) host.Step();
        }
    }
}
