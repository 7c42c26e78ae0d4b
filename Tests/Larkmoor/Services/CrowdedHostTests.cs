/*
 * Sends requests to a host that counts what comes from a network address, and checks that one
 * address can use up only its own share of new accounts, talk, password tries and reports.
 * Requests go out from the test's own client unless one made by Elsewhere is given, which stands
 * for a second address. The tests move the host's clock through Now instead of waiting, so that an
 * hour's limit can be tried at once. The remaining tests look at old sessions, a full disk and a
 * port that is taken.
 */
using System.Net;
using System.Net.Sockets;
using System.Text;
using Larkmoor.Services;

namespace Larkmoor.Tests;

/// <summary>A host whose players have network addresses of their own: what somebody at one of them can take from the rest.</summary>
public sealed class CrowdedHostTests : HostTest
{
    private const string Email = "ann@example.org", Password = "sevenBrassKeys";

    /// <summary>
    /// Completed with the path of the first mail that the host writes. Further mails change
    /// nothing, because TrySetResult returns false where SetResult would throw.
    /// </summary>
    private readonly TaskCompletionSource<string> mail = new();

    protected override ServicesOptions Options => base.Options with { LimitsAddresses = true, OnMail = path => mail.TrySetResult(path) };

    /// <summary>
    /// Gives only the code of the answer, which is None for a login that worked. Without a client
    /// the try counts for the test's own address.
    /// </summary>
    private async Task<BackEndCode> LogInBy(string password, HttpClient? from = null, string email = Email) => (await Ask(new LoginWithEmail("larkmoor", email, password), from)).Code;

    /// <summary>
    /// The device login has to come first: it makes the account whose id and session AddEmailLogin
    /// needs.
    /// </summary>
    private async Task Register()
    {
        var ann = await LogIn("ann's device");
        Assert.NotNull((await Ask(new AddEmailLogin(Email, ann.PlayerId, Password), session: ann.Session)).Answer);
    }

    /// <summary>
    /// Devices 0 to 19 use up what one address may create. Device 20 is then refused there, while
    /// device 0 still gets in, since its account exists already.
    /// </summary>
    [Fact]
    public async Task NewAccountsAreForAFamilyAndNotForACrowd()
    {
        using var elsewhere = Elsewhere();
        async Task<BackEndCode> Enter(int device, HttpClient? from = null) => (await Ask(new LoginWithDevice($"device-{device}", "", ""), from)).Code;
        for (var i = 0; i < 20; i++) Assert.Equal(BackEndCode.None, await Enter(i));
        // The tries run from left to right, and the order matters: once device 20 has an account
        // from elsewhere, it would no longer be a new one at the first address.
        Assert.Equal([BackEndCode.TooManyTries, BackEndCode.None, BackEndCode.None], [await Enter(20), await Enter(0), await Enter(20, elsewhere)]);
        Now += TimeSpan.FromHours(1);
        // Device 21 has not been seen before, so this creates an account and shows that the hour
        // has freed the address again.
        Assert.Equal(BackEndCode.None, await Enter(21));
    }

    /// <summary>
    /// Fifteen accounts at one address try ten lines each, 150 in all, of which at most 100 may get
    /// through, so more accounts do not bring more talk. Ann has logged in at that address too but
    /// speaks from elsewhere: it counts where a line comes from, not where its session began.
    /// </summary>
    [Fact]
    public async Task ACrowdOfOneDoesNotTalkTheOthersDown()
    {
        using var elsewhere = Elsewhere();
        var (said, ann) = (0, await LogIn("ann's device"));
        // The number rises before the text is built, so time and text of a line agree and no two
        // lines are alike, even after a refused one.
        async Task<bool> Speak(Login player, HttpClient? from = null) =>
            await Say($$"""{ "Channel":"global", "SenderPlayfabID":"{{player.PlayerId}}", "DateTime":{{++said}}, "TextMessage":"{{said}}" }""", player.Session, from) == HttpStatusCode.OK;
        var heard = 0;
        for (var player = 0; player < 15; player++)
        {
            var eve = await LogIn($"eve's device {player}");
            for (var line = 0; line < 10; line++) heard += await Speak(eve) ? 1 : 0;
        }
        Assert.InRange(heard, 40, 100);
        Assert.True(await Speak(ann, elsewhere));
    }

    /// <summary>
    /// Of 50 sessions the newest 20 stay, which are those at index 30 to 49. The count covers the
    /// whole table, so it holds only while no other account logs in here.
    /// </summary>
    [Fact]
    public async Task AnAccountKeepsItsNewestSessions()
    {
        List<Login> logins = [];
        for (var i = 0; i < 50; i++)
        {
            logins.Add(await LogIn());
            // Gives the sessions different times, so that it is clear which of them are the
            // newest.
            Now += TimeSpan.FromSeconds(1);
        }
        async Task<bool> Works(Login login) => (await Ask(new ReadTime(), session: login.Session)).Answer is not null;
        Assert.Equal((false, true, true, 20L), (await Works(logins[29]), await Works(logins[30]), await Works(logins[^1]), Host.Database.Value("SELECT count(*) FROM tokens")));
    }

    /// <summary>Whoever has played goes on, with the rest of the disk kept for that.</summary>
    [Fact]
    public async Task AFullDiskKeepsOnlyNewThingsOut()
    {
        var ann = Join("Ann");
        var (storage, own) = (ann.Ask(new OpenStorage())!, ann.Id.ToLowerInvariant());
        Assert.Equal(HttpStatusCode.Created, await Put(storage, own, "game.sav", new byte[1 << 20]));
        // Leaves 19 MiB from here on. Ann's account and her save of 1 MiB have to exist before,
        // because the test is about what they may still do.
        Host.Database.FreeSpace = static () => 19 << 20;
        ann.Return();
        // Replacing the save with one that is 1000 bytes larger is allowed. One that grows by a
        // whole MiB is refused, and so is a second file, though it is no larger than the first
        // save was.
        Assert.Equal([HttpStatusCode.Created, HttpStatusCode.InsufficientStorage, HttpStatusCode.InsufficientStorage],
            [await Put(storage, own, "game.sav", new byte[(1 << 20) + 1000]), await Put(storage, own, "game.sav", new byte[2 << 20]), await Put(storage, own, "other.sav", new byte[1 << 20])]);
        Assert.NotNull(ann.Ask(new WriteRecords(new() { ["place"] = "here" }, Permission.Public)));
        Assert.Null(ann.Ask(new WriteRecords(new() { ["all"] = new string('x', 9000) }, Permission.Public)));
        Assert.Equal(BackEndCode.Unavailable, (await Ask(new LoginWithDevice("somebody new", "", ""))).Code);
    }

    /// <summary>
    /// Three wrong passwords close the login for the address they came from, even to the right
    /// password, while the owner's address stays open. The owner then does the same to himself. The
    /// clock stands still throughout, so it is the new password that lets him in again, and not the
    /// passing of time.
    /// </summary>
    [Fact]
    public async Task WrongPasswordsFromElsewhereKeepNoOwnerOut()
    {
        await Register();
        using var elsewhere = Elsewhere();
        for (var i = 0; i < 3; i++) Assert.Equal(BackEndCode.WrongCredentials, await LogInBy("guess", elsewhere));
        Assert.Equal([BackEndCode.TooManyTries, BackEndCode.None], [await LogInBy(Password, elsewhere), await LogInBy(Password)]);

        for (var i = 0; i < 3; i++) await LogInBy("forgotten");
        Assert.Equal(BackEndCode.TooManyTries, await LogInBy(Password));
        await Ask(new SendRecoveryMail("larkmoor", Email, "recovery"));
        // Waits until the host has written the mail. The key reaches from the link's "key=" to the
        // next white space.
        var page = File.ReadAllText(await mail.Task).Split("/password?key=")[1].Split()[0];
        using var form = new FormUrlEncodedContent([new("password", "eightBrassKeys"), new("again", "eightBrassKeys")]);
        Assert.Contains("Your new password is set", (await Send(HttpMethod.Post, $"/password?key={page}", form)).Text);
        Assert.Equal(BackEndCode.None, await LogInBy("eightBrassKeys"));
    }

    /// <summary>
    /// Sixty loops keep guessing from another address while the owner logs in 15 times. The logins
    /// begin only after 120 guesses have been started, so that they really meet the crowd.
    /// </summary>
    [Fact]
    public async Task WhileSomebodyGuessesOthersLogIn()
    {
        await Register();
        using var elsewhere = Elsewhere();
        using var end = new CancellationTokenSource();
        var sent = 0;
        // A loop sends its next guess when the last one is answered, so at most 60 are under way.
        // The loops share the counter across threads, hence Interlocked, and a new mail address
        // for each guess keeps them from being tries at one login.
        var guesses = Enumerable.Range(0, 60).Select(async _ =>
        {
            while (!end.IsCancellationRequested) await LogInBy("guess", elsewhere, $"{Interlocked.Increment(ref sent)}@example.org");
        }).ToList();
        while (sent < 120) await Task.Delay(1, TestContext.Current.CancellationToken);
        for (var i = 0; i < 15; i++) Assert.Equal(BackEndCode.None, await LogInBy(Password));
        end.Cancel();
        // The loops must have ended before the client they use is disposed.
        await Task.WhenAll(guesses);
    }

    private const string Reports = "/api/userreporting/projects/larkmoor/reports";

    private async Task<HttpStatusCode> Report(HttpClient? from = null) => (await Send(HttpMethod.Post, Reports, new ByteArrayContent(Wire.Write(new ProblemReport("It is slow", [], []))), from: from)).Status;

    /// <summary>
    /// The report from elsewhere comes first and has id 1. The 110 that follow would push it out of
    /// a store that keeps the latest hundred, if all of them were taken in. Their own status does
    /// not matter here.
    /// </summary>
    [Fact]
    public async Task NobodyPushesOthersReportsOut()
    {
        using var elsewhere = Elsewhere();
        Assert.Equal(HttpStatusCode.OK, await Report(elsewhere));
        for (var i = 0; i < 110; i++) await Report();
        Assert.Equal(1L, Host.Database.Value("SELECT min(id) FROM reports"));
    }

    /// <summary>They are held in memory until they have come, and need no login.</summary>
    [Fact]
    public async Task OneReportComesFromEachAddress()
    {
        using var elsewhere = Elsewhere();
        using var slow = new TcpClient();
        await slow.ConnectAsync(new Uri(Address).Host, new Uri(Address).Port, TestContext.Current.CancellationToken);
        // Announces 1000 bytes and sends a single one, so the host goes on waiting for the rest
        // and the request stays open.
        await slow.GetStream().WriteAsync(Encoding.ASCII.GetBytes($"POST {Reports} HTTP/1.1\r\nHost: x\r\nContent-Length: 1000\r\n\r\n{{"), TestContext.Current.CancellationToken);
        // Reports again and again until the status comes, because the host notices the slow
        // connection, and later its end, at a time the test cannot know. It gives up after about a
        // thousand tries.
        async Task WaitFor(HttpStatusCode status)
        {
            for (var tries = 0; await Report() != status; tries++)
            {
                Assert.InRange(tries, 0, 1000);
                Now += TimeSpan.FromHours(1);
                await Task.Delay(1, TestContext.Current.CancellationToken);
            }
        }
        await WaitFor(HttpStatusCode.BadRequest);  // once the slow one has begun
        Assert.Equal(HttpStatusCode.OK, await Report(elsewhere));
        // Breaks the unfinished request off, after which the same address must be able to report
        // again. The second Dispose at the end of the method does no harm.
        slow.Dispose();
        await WaitFor(HttpStatusCode.OK);
    }

    /// <summary>
    /// Runs the program's entry point inside the test on the port that the host already holds, and
    /// expects exit code 1 and a message. The first host must still answer after that, and once it
    /// is disposed another can take over the same port.
    /// </summary>
    [Fact]
    public async Task TwoHostsDoNotShareAPort()
    {
        var (port, said) = (new Uri(Address).Port, new StringWriter());
        var former = Console.Error;
        Console.SetError(said);
        try
        {
            Assert.Equal(1, typeof(ServicesHost).Assembly.EntryPoint!.Invoke(null, [new[] { "--listen", $"127.0.0.1:{port}", "--data", Path.Combine(Folder, "second"), "--bundles", Folder }]));
        }
        finally
        {
            // Console.Error belongs to the whole process, so it is put back even if the call
            // throws.
            Console.SetError(former);
        }
        Assert.Equal($"Another program answers at 127.0.0.1:{port}, perhaps another host: end it, or choose another port with --listen.", said.ToString().Trim());

        await LogIn();
        await Host.DisposeAsync();
        Host = ServicesHost.Start(Options with { Address = new IPEndPoint(IPAddress.Loopback, port) });
        await Host.Started;
        Assert.NotEqual("", (await LogIn()).Session);
    }
}
