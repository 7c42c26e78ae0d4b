/*
 * Publishes news as blobs and reads them back. The index is a JSON array of tick numbers, oldest
 * first, and each number is also the name of the blob with that text in its languages. Publish and
 * Latest first go through Begin, which sets up a new account once. Add reads the index, extends it
 * and writes it back, so it must run only while turn is held.
 */
using System.Text.Json;

namespace Larkmoor.Services;

/// <summary>What every player is told. Games read it from the blob store: an index of times, and a file for each of them.</summary>
internal sealed class News(IBlobAccount blobs, Func<DateTime> clock)
{
    internal const string Container = "news";
    private const string Index = "index";
    private const int LongestText = 1000;

    private static readonly Dictionary<string, string> welcome = new()
    {
        ["en"] = "Welcome to Larkmoor! The town has a few codes for you; enter them in the options. WELCOME brings a small present. "
            + "TOWNPASS makes your daily tasks pay more for a while. TOURNAMENTPASS, OWLPASS and ROADPASS each open a second row of rewards: enter one while its event is on.",
        ["de"] = "Willkommen in Larkmoor! Die Stadt hat ein paar Codes für dich, die du in den Optionen eingibst. WELCOME bringt ein kleines Geschenk. "
            + "Mit TOWNPASS bringen deine Tagesaufgaben eine Zeit lang mehr. TOURNAMENTPASS, OWLPASS und ROADPASS öffnen je eine zweite Reihe Belohnungen: Gib sie ein, solange es etwas zu gewinnen gibt.",
    };

    /// <summary>
    /// It cannot be entered twice by the same caller, so Publish has to finish Begin before it
    /// waits here; the other way round it would wait for itself.
    /// </summary>
    private readonly SemaphoreSlim turn = new(1);
    private bool begun;

    /// <summary>Gives a new blob account its first news and the codes that they name.</summary>
    internal async Task Begin()
    {
        if (begun) return;
        await turn.WaitAsync();
        try
        {
            // Another caller may have finished the work while this one waited for its turn.
            if (begun) return;
            await blobs.Make(Container);
            await blobs.Make(StorageAccess.PromoCodes);
            // Only a missing index marks a new account; a damaged one still has text and brings no
            // second welcome. The codes go first, so if storing them fails there is still no index
            // and the next call starts again.
            if (await blobs.ReadText(Container, Index) is null)
            {
                await PromoCodes.PutFirst(blobs);
                await Add(welcome);
            }
            // Set only after all steps succeeded, so a failure leaves the work to the next caller.
            begun = true;
        }
        finally
        {
            turn.Release();
        }
    }

    /// <param name="german">May be empty: then everybody reads the English text.</param>
    internal async Task Publish(string english, string german)
    {
        (english, german) = (english.Trim(), german.Trim());
        // Lengths count after trimming, so an English text of mere spaces is refused.
        if (english.Length is 0 or > LongestText || german.Length > LongestText) throw new RefusedException(BackEndCode.InvalidRequest, $"News need an English text, and none may be longer than {LongestText} characters.");
        await Begin();
        await turn.WaitAsync();
        try
        {
            await Add(new() { ["en"] = english, ["de"] = german });
        }
        finally
        {
            turn.Release();
        }
    }

    /// <summary>The newest first.</summary>
    internal async Task<List<(DateTime Date, string Text)>> Latest(int count)
    {
        await Begin();
        var news = new List<(DateTime, string)>();
        // AsEnumerable picks the Reverse that returns a sequence, not the list's own, which
        // returns nothing. An indexed text whose blob is missing is skipped after Take, so fewer
        // than count may come back.
        foreach (var time in (await Times()).AsEnumerable().Reverse().Take(count))
            if (await blobs.ReadText(Container, $"{time}") is { } text) news.Add((new DateTime(Math.Clamp(time, 0, DateTime.MaxValue.Ticks)), Words(text)));
        return news;
    }

    /// <summary>The index comes last: whoever reads it finds all that it names.</summary>
    private async Task Add(Dictionary<string, string> text)
    {
        var times = await Times();
        // Keeps times unique and rising even when the clock stands still or goes back: after 500,
        // a clock at 480 gives 501. With an empty index the clock's time is taken.
        var now = Math.Max(clock().Ticks, times.LastOrDefault() + 1);
        await blobs.Put(Container, $"{now}", JsonSerializer.Serialize(new { Text = text }), []);
        await blobs.Put(Container, Index, JsonSerializer.Serialize(times.Append(now)), []);
    }

    /// <summary>No game can read a damaged index; the next news begin a new one.</summary>
    private async Task<List<long>> Times()
    {
        try
        {
            // A missing index and a JSON null both count as no news yet.
            return JsonSerializer.Deserialize<List<long>>(await blobs.ReadText(Container, Index) ?? "[]") ?? [];
        }
        catch (JsonException)
        {
            return [];
        }
    }

    /// <summary>
    /// Gives one line for each language, such as "en: Hello". Text that does not have the expected
    /// form is returned as it is, so one bad blob does not spoil the whole list.
    /// </summary>
    private static string Words(string text)
    {
        try
        {
            using var news = JsonDocument.Parse(text);
            return string.Join('\n', news.RootElement.GetProperty("Text").EnumerateObject().Select(static t => $"{t.Name}: {t.Value}"));
        }
        catch (Exception e) when (e is JsonException or KeyNotFoundException or InvalidOperationException)
        {
            return text;
        }
    }
}
