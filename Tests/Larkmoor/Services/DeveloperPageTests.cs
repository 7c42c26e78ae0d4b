/*
 * Fills in the forms of the developers' page as a browser would, and checks the outcome on the
 * page, in the host's database or in its saved settings. The page's address carries its key after
 * the question mark, so a test that cuts this off acts as a stranger and expects Unauthorized. The
 * field "do" chooses the action. Further tests cover what a new host offers by itself, a code
 * redeemed through the game, and how many problem reports are kept.
 */
using System.Net;
using Larkmoor.Guilds;
using Larkmoor.Services;

namespace Larkmoor.Tests;

/// <summary>What those who run the host tell and give its players.</summary>
public sealed class DeveloperPageTests : ServicesTest
{
    private HttpStatusCode Send(string address, params (string Name, string Value)[] fields) =>
        Browse(HttpMethod.Post, address, new FormUrlEncodedContent(fields.Select(static f => KeyValuePair.Create(f.Name, f.Value)))).Status;

    /// <summary>
    /// English text is required and German is optional: a blank English one is refused even with
    /// German beside it, and must leave nothing on the page.
    /// </summary>
    [Fact]
    public void NewsAreCheckedAndEscaped()
    {
        var page = Services.Games.DeveloperPage;
        // The new Guid keeps other news from matching, and the tags make the escaped text differ
        // from the raw one, so that both can be looked for.
        var text = $"<b>{Guid.NewGuid()}</b>";
        Assert.Equal(HttpStatusCode.Unauthorized, Send(page.Split('?')[0], ("do", "news"), ("english", text)));
        Assert.Equal(HttpStatusCode.BadRequest, Send(page, ("do", "news"), ("english", " "), ("german", text)));
        Assert.DoesNotContain(WebUtility.HtmlEncode(text), Browse(HttpMethod.Get, page).Text);
        Assert.Equal(HttpStatusCode.OK, Send(page, ("do", "news"), ("english", text), ("german", "")));
        var shown = Browse(HttpMethod.Get, page).Text;
        Assert.Contains(WebUtility.HtmlEncode(text), shown);
        Assert.DoesNotContain(text, shown);
    }

    /// <summary>
    /// An unknown code and an unknown player are both refused.
    /// </summary>
    [Fact]
    public void ACodeGoesToThosePlayersOnly()
    {
        var (other, player, page) = (Become("A"), Become("B"), Services.Games.DeveloperPage);
        Assert.Equal(HttpStatusCode.BadRequest, Send(page, ("do", "code"), ("code", "NOSUCHCODE"), ("players", player)));
        Assert.Equal(HttpStatusCode.BadRequest, Send(page, ("do", "code"), ("code", "WELCOME"), ("players", "nobody")));
        Assert.Equal(HttpStatusCode.OK, Send(page, ("do", "code"), ("code", "WELCOME"), ("players", player), ("silent", "on")));
        // Asks for the messages of both players, so that a single row proves three things: the
        // named player got the code, the other did not, and the two refused tries sent nothing.
        var sent = Services.Database.Rows("SELECT account, text FROM messages WHERE account IN ($1, $2)", static r => (r.GetString(0), Stored.Outside.Read<PromocodeGuildMessage>(r.GetString(1))), player, other);
        var (account, message) = Assert.Single(sent);
        Assert.Equal((player, "WELCOME", true), (account, message!.Promocode, message.Silent));
    }

    /// <summary>
    /// The settings are loaded anew from their file after each change, which shows that it was
    /// saved and not only held in memory. Naming somebody a plain player takes the role away again,
    /// and leaves the list empty as it was before.
    /// </summary>
    [Fact]
    public void ModeratorsAreNamedThereAndStayIt()
    {
        var (player, page) = (Become("A"), Services.Games.DeveloperPage);
        Assert.Equal(HttpStatusCode.Unauthorized, Send(page.Split('?')[0], ("do", "moderator"), ("player", player)));
        Assert.Equal(HttpStatusCode.OK, Send(page, ("do", "moderator"), ("player", player)));
        Assert.Equal([player], HostSettings.Load(SharedServices.Settings).Moderators);
        Assert.Equal(HttpStatusCode.OK, Send(page, ("do", "player"), ("player", player)));
        Assert.Empty(HostSettings.Load(SharedServices.Settings).Moderators);
    }

    [Fact]
    public async Task ANewHostHasNewsThatNameItsCodes()
    {
        var folder = Directory.CreateTempSubdirectory().FullName;
        // A host of its own, as the news and codes of a fresh folder are wanted. The block ends
        // before the folder is deleted, so that the host has been disposed by then.
        await using (var host = ServicesHost.Start(new ServicesOptions { Folder = folder }))
        {
            await host.Started;
            Browse(HttpMethod.Get, host.Games.DeveloperPage);
            Browse(HttpMethod.Get, host.Games.DeveloperPage);  // and only once
            var text = Assert.Single(host.Database.Rows("SELECT content FROM blobs WHERE container = 'news' AND name <> 'index'", static r => System.Text.Encoding.UTF8.GetString(r.GetFieldValue<byte[]>(0))));
            var news = Stored.Outside.Read<NewsGuildMessage>(text)!;
            var codes = host.Database.Rows("SELECT name, content FROM blobs WHERE container = 'promocodes'", static r => (Name: r.GetString(0), Items: System.Text.Encoding.UTF8.GetString(r.GetFieldValue<byte[]>(1))));
            Assert.Equal(5, codes.Count);
            // The news must name all five codes in both languages. A code is its blob's name
            // without the extension.
            foreach (var (name, _) in codes) Assert.All((string[])["en", "de"], language => Assert.Contains(Path.GetFileNameWithoutExtension(name), news.Text[language]));
        }
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>
    /// The first try brings two items and the second none. Missing data counts as 0, so the list
    /// ends as 2, 0.
    /// </summary>
    [Fact]
    public void TheWelcomeIsGivenOnce()
    {
        PlayfabController.Instance.Login();
        Assert.True(Host.StepUntil(static () => PlayfabController.Instance.Logged && !PlayfabController.Instance.loginInProgress, 1000));
        var given = new List<int>();
        for (var i = 0; i < 2; i++)
        {
            new PromoCodeProcessor().ProcessPromoCode("WELCOME", (_, data) => given.Add(data?.Items.Count ?? 0));
            // Waits for the answer to this try before the next begins, otherwise the second could
            // overtake the first.
            Assert.True(Host.StepUntil(() => given.Count > i, 60 * 60));
        }
        Assert.Equal([2, 0], given);
    }

    /// <summary>
    /// Sends reports 0 to 100, which is one more than are kept, so report 0 has to go. Reports that
    /// were there earlier are pushed out as well, which lets the test count the whole table.
    /// </summary>
    [Fact]
    public void TheLatestHundredReportsAreKeptAndNoneThatIsTooLarge()
    {
        var address = $"{Services.Games.ServicesAddress}/api/userreporting/projects/larkmoor/reports";
        HttpStatusCode Send(string summary, int size) => Browse(HttpMethod.Post, address, new ByteArrayContent(Wire.Write(new ProblemReport(summary, [], [new("Data", "data", "text/plain", new byte[size])])))).Status;
        for (var i = 0; i <= 100; i++) Assert.Equal(HttpStatusCode.OK, Send($"report {i}", 1));
        // One byte more than 8 MiB of data. BadRequest is turned into RequestEntityTooLarge, so
        // that either counts as the refusal. As report 1 is still the oldest afterwards, the
        // refused one has displaced nothing.
        AssertTooLong(() => Send("large", (8 << 20) + 1) is var refused && refused == HttpStatusCode.BadRequest ? HttpStatusCode.RequestEntityTooLarge : refused);
        var kept = Services.Database.Rows("SELECT summary FROM reports ORDER BY id", static r => r.GetString(0));
        Assert.Equal((100, "report 1", "report 100"), (kept.Count, kept[0], kept[^1]));
    }
}
