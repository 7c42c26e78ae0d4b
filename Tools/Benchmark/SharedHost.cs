using System.Diagnostics;
using Larkmoor.Services;

namespace Benchmark;

/// <summary>A host that many share: all log in at the same moment, and then each calls once a second; the second time while strangers load it as they can without a login.</summary>
internal static class SharedHost
{
    private const int Players = 200, Seconds = 10, Guessing = 120, Flooding = 4;

    [Part("--host")]
    internal static void Measure()
    {
        Run("Host", 1000, strangers: false).Wait();
        Run("Host, while strangers guess passwords", 2000, strangers: true).Wait();
    }

    private static async Task Run(string what, double slowest, bool strangers)
    {
        var folder = Directory.CreateTempSubdirectory("benchmark-host-").FullName;
        await using (var host = ServicesHost.Start(new ServicesOptions { Folder = folder }))
        {
            await host.Started;
            using var client = new HttpClient { Timeout = TimeSpan.FromSeconds(30) };
            using var end = new CancellationTokenSource();
            var load = strangers ? Enumerable.Range(0, Guessing + Flooding).Select(i => Guess(host.Games, i < Guessing ? 20 : 1_000_000, end.Token)).ToArray() : [];
            var waits = (await Task.WhenAll(Enumerable.Range(0, Players).Select(player => Play(client, host.Games, player)))).SelectMany(static player => player).ToList();
            Table.Write($"{what}: calls of {Players} players that got no answer", waits.Count(double.IsInfinity), 0, "");
            Table.Write($"{what}: the slowest answer", waits.Where(double.IsFinite).Max(), slowest);
            end.Cancel();
            await Task.WhenAll(load);
        }
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>One connection that tries one address after the other.</summary>
    private static async Task Guess(GameSettings games, int length, CancellationToken end)
    {
        using var client = new HttpClient();
        try
        {
            while (true)
            {
                var body = Wire.Write(new LoginWithEmail(games.TitleId, $"{Guid.NewGuid():N}@example.org".PadLeft(length, 'x'), "guess"));
                using var answer = await client.PostAsync($"{games.ServicesAddress}/service/{nameof(LoginWithEmail)}", new ByteArrayContent(body), end);
            }
        }
        catch (Exception e) when (e is OperationCanceledException or HttpRequestException) { }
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
