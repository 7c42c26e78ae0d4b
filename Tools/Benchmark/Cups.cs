/*
 * Measures the tournament on a services host alone, without a running game. Measure gives the host
 * a clock of its own, lets Ann found a guild and fills the database with 5,000 more guilds and
 * their members. Ann then books cups while the tournament runs, and asks for her guild's place
 * after the clock has moved on.
 */
using Larkmoor.Prepared;
using Larkmoor.Services;

namespace Benchmark;

/// <summary>A tournament of five thousand guilds with ten members each.</summary>
internal static class Cups
{
    private const int Guilds = 5000, Members = 10, Bookings = 40;
    /// <summary>
    /// A fixed weekday makes every run fall on the same point of the week; the four days added
    /// later lead to the Monday.
    /// </summary>
    private static readonly DateTime thursday = new(2031, 6, 5, 12, 0, 0, DateTimeKind.Utc);

    [Part("--cups")]
    internal static void Measure()
    {
        var folder = Directory.CreateTempSubdirectory("benchmark-cups-").FullName;
        var host = ServicesHost.Start(new ServicesOptions { Folder = folder });
        host.Started.Wait();
        var now = thursday;
        // The lambda reads the variable each time it is called, so assigning now further down
        // moves the host's time.
        host.Clock = () => now;
        using (var ann = OtherPlayer.Join(host.Games.ServicesAddress, "Ann"))
        {
            var guild = ann.Found("The measured");
            host.Database.Together(() =>
            {
                for (var i = 0; i < Guilds; i++)
                {
                    // Ratings run from 1 to 900 and start over: guilds 0 and 900 both get 1. So
                    // five or six guilds share each rating, and the places have ties to deal with.
                    host.Database.Run("INSERT INTO guilds (id, name, folded, language, description, emblem, closed, created, rating) VALUES ($1, $1, $1, '', '', '', 0, $2, $3)", $"g{i}", i, i % 900 + 1);
                    for (var k = 0; k < Members; k++)
                    {
                        // The ID joins guild and member, as in g12-3, which keeps all 50,000
                        // accounts distinct.
                        host.Database.Run("INSERT INTO accounts (id, created, seen) VALUES ($1, 0, 0)", $"g{i}-{k}");
                        host.Database.Run("INSERT INTO members (account, guild, joined, cups) VALUES ($1, $2, 0, 5)", $"g{i}-{k}", $"g{i}");
                    }
                }
                return true;
            });
            Add();  // the first one compiles code
            // Takes the slowest of 40 bookings timed one by one, so a single slow answer isn't
            // hidden in an average.
            Table.Write("Host: cups are booked, among 5,000 guilds", Enumerable.Range(0, Bookings).Max(_ => Timing.Once(Add)), 50);
            now = thursday.AddDays(4);
            ann.Return();
            // Timed without a trial call, as the first request after the tournament is the one
            // that has to fix the places.
            Table.Write("… and the tournament's places are fixed", Timing.Once(() => ann.Run(new GetPlaceInLastTournamentAzureV8(guild))), 2000);

            // Books a single point for Ann's guild; with the trial call that makes 41.
            void Add() => ann.Run(new AddPersonalGuildRatingWithData(new() { Rating = 1 }));
        }
        host.DisposeAsync().AsTask().Wait();
        Directory.Delete(folder, recursive: true);
    }
}
