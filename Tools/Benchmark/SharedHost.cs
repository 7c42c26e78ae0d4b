using System.Diagnostics;
using Larkmoor.Services;

namespace Benchmark;

/// <summary>A host that many share: all log in at the same moment, and then each calls once a second.</summary>
internal static class SharedHost
{
    private const int Players = 200, Seconds = 10;

    [Part("--host")]
    internal static void Measure() => Run().Wait();

    private static async Task Run()
    {
        var folder = Directory.CreateTempSubdirectory("benchmark-host-").FullName;
        await using (var host = ServicesHost.Start(new ServicesOptions { Folder = folder }))
        {
            await host.Started;
            using var client = new HttpClient { Timeout = TimeSpan.FromSeconds(30) };
            var waits = (await Task.WhenAll(Enumerable.Range(0, Players).Select(player => Play(client, host.Games, player)))).SelectMany(static player => player).ToList();
            Table.Write($"Host: calls of {Players} players that got no answer", waits.Count(double.IsInfinity), 0, "");
            Table.Write("Host: the slowest answer", waits.Where(double.IsFinite).Max(), 1000);
        }
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>How long each call took, in milliseconds.</summary>
    private static async Task<List<double>> Play(HttpClient client, GameSettings games, int player)
    {
        List<double> waits = [];
        string? session = null;
        if (await Ask<Login>(new LoginWithDevice($"benchmark-{player}", "", "")) is not { } login) return waits;
        session = login.Session;
        await Ask<Storage>(new OpenStorage());
        for (var second = 0; second < Seconds; second++)
        {
            await Task.Delay(1000);
            await Ask<Records>(second % 2 == 0 ? new WriteRecords(new() { ["place"] = $"{second}" }, Permission.Public) : new ReadRecords(login.PlayerId, ["place"]));
        }
        return waits;

        async Task<T?> Ask<T>(object call) where T : class
        {
            var start = Stopwatch.GetTimestamp();
            try
            {
                using var request = new HttpRequestMessage(HttpMethod.Post, $"{games.ServicesAddress}/service/{call.GetType().Name}") { Content = new ByteArrayContent(Wire.Write(call)) };
                if (session is not null) request.Headers.Add("Authorization", $"Bearer {session}");
                using var answer = await client.SendAsync(request);
                var read = Wire.Read<T>(await answer.EnsureSuccessStatusCode().Content.ReadAsByteArrayAsync());
                waits.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
                return read;
            }
            catch (Exception e) when (e is HttpRequestException or TaskCanceledException)
            {
                waits.Add(double.PositiveInfinity);
                return null;
            }
        }
    }
}
