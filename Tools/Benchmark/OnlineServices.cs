/*
 * Measures the game's online side: the start of the services, writing a player's record, uploading
 * a save, and checking downloaded bundles. MeasureStart runs a services host of its own, while
 * Measure works through the controllers of the running game. Their calls answer by callback, so
 * Wait turns each into a timed stretch by stepping the host until the answer has come.
 * MeasureBundleCheck borrows the same Wait.
 */
using System.Security.Cryptography;
using Engine;
using Larkmoor.Services;

namespace Benchmark;

/// <summary>The services that the game brings along, as the game reaches them.</summary>
internal static class OnlineServices
{
    /// <summary>To be measured before anything else has used the web.</summary>
    internal static void MeasureStart()
    {
        var folder = Directory.CreateTempSubdirectory("benchmark-");
        Table.Write("online services, from the start to the first answer", Timing.Once(() =>
        {
            var own = ServicesHost.Start(new ServicesOptions { Folder = folder.FullName });
            using var client = new HttpClient();
            // Send is synchronous, so the timing ends only when the store page has answered.
            client.Send(new HttpRequestMessage(HttpMethod.Get, own.Games.StorePage)).Dispose();
        }), 300);
        folder.Delete(recursive: true);
    }

    internal static void Measure(Host host)
    {
        host.WaitsForWeb = true;
        var facade = PlayfabController.Instance;
        // An earlier measurement may have logged in already; a second login would be needless.
        if (!facade.Logged) facade.Login();
        host.StepUntil(() => facade.Logged, 100);
        Table.Write("a player's record written", Timing.Of(() => Wait(done =>
            facade.SetUserData(new() { ["avatar"] = "picture" }, Permission.Public, _ => done(), static error => throw new InvalidOperationException(error?.Report))), 20), 5);

        File.WriteAllBytes(PlayersManager.SavePath, new byte[1_000_000]);
        // A failed upload throws instead of calling done, so it is not reported as a quick one.
        Table.Write("… a save of 1 MB uploaded", Timing.Of(() => Wait(done => AzureManager.Instance.SendSave(sent => (sent ? done : throw new InvalidOperationException())())), 3), 50);
        host.WaitsForWeb = false;
        MeasureBundleCheck(host, Wait);

        // The caller gets an action that marks the answer as received and must pass it on as its
        // callback. If it is called at once, no frame is stepped.
        void Wait(Action<Action> ask)
        {
            var answered = false;
            ask(() => answered = true);
            while (!answered) host.Step();
        }
    }

    /// <summary>Measures what each start does: all bundles are read and compared with their hashes.</summary>
    private static void MeasureBundleCheck(Host host, Action<Action<Action>> wait)
    {
        // 25 << 20 is 25 MB, and twelve such files make the 300 MB of the line in the table.
        const int Files = 12, Bytes = 25 << 20;
        var folder = Directory.CreateTempSubdirectory("benchmark-");
        var catalog = new AssetBundlesProvider.BunnyCDNFilesProvider.Catalog { Version = App.Version };
        for (var i = 0; i < Files; i++)
        {
            var content = RandomNumberGenerator.GetBytes(Bytes);
            File.WriteAllBytes(Path.Combine(folder.FullName, $"{i}.bundle"), content);
            // Size and lower-case MD5 hash are taken from the very bytes that were written. If
            // they differed, the provider would have something to fetch, and the callback for
            // missing bytes below would end the run.
            catalog.Files.Add(new() { Name = $"{i}.bundle", Hash = Convert.ToHexStringLower(MD5.HashData(content)), Size = Bytes });
        }
        // The catalog goes in last, serialised and then compressed, once all the files are listed
        // in it.
        File.WriteAllBytes(Path.Combine(folder.FullName, "catalog.bin"), Zip.Compress(Stored.Outside.Write(catalog)));
        Table.Write("300 MB of bundles checked", Timing.Of(() => wait(done =>
        {
            host.Faults.FailNext("catalog.bin");  // these bundles are not those that the host has
            new AssetBundlesProvider.BunnyCDNFilesProvider(folder.FullName)
                .Load((missing, _) => throw new InvalidOperationException($"{missing} bytes are missing"), static _ => { }, done, static error => throw new InvalidOperationException(error));
        }), 1), 1000);
        folder.Delete(recursive: true);
    }
}
