/*
 * Calls the services as a game would and checks which calls they refuse, with what code, and that
 * a refused call leaves the data as it was. Become switches the player whose session the later
 * calls use; Ask expects an answer and Refusal an error code, while Browse and Post send raw
 * requests past the game. BackEndTests shares its host with other tests, so addresses and device
 * names carry the instance's hash code. DatabaseTests works on a file of its own instead and opens
 * it anew for each step, as a restarted host would.
 */
using System.Net;
using System.Text;
using Larkmoor.Services;

namespace Larkmoor.Tests;

/// <summary>What the services refuse, whatever a game sends them.</summary>
public sealed class BackEndTests : ServicesTest
{
    private const string Title = "larkmoor", Password = "seven brass keys";

    /// <summary>
    /// xUnit makes a new instance for each test, so the address stays the same within a test and
    /// will hardly meet that of another test on the shared host. One test swaps its k for a
    /// lookalike.
    /// </summary>
    private string Email => $"kay{GetHashCode()}@example.org";

    /// <summary>Gives a player an e-mail login, whose token comes back.</summary>
    private string Register(string player) => Ask(new AddEmailLogin(Email, player, Password)).Token;

    /// <summary>Calls the back end past the game, from any thread.</summary>
    private async Task<HttpResponseMessage> Post(HttpClient client, object call, string? session = null)
    {
        using var request = new HttpRequestMessage(HttpMethod.Post, $"{Services.Games.ServicesAddress}/service/{call.GetType().Name}") { Content = new ByteArrayContent(Wire.Write(call)) };
        if (session is not null) request.Headers.Add("Authorization", $"Bearer {session}");
        return await client.SendAsync(request);
    }

    /// <summary>
    /// Looks for classes that derive directly from the generic Function and takes away the names
    /// the back end knows. What is left are calls without an answer, and the failed assertion lists
    /// them.
    /// </summary>
    [Fact]
    public void EveryFunctionIsAnswered() =>
        Assert.Empty(typeof(DeletePlayer).Assembly.GetTypes().Where(static type => type is { IsAbstract: false, BaseType: { IsGenericType: true } kind } && kind.GetGenericTypeDefinition() == typeof(Function<,>))
            .Select(static type => type.Name).Except(Services.BackEnd.Functions));

    [Fact]
    public void NobodyActsForAnotherPlayer()
    {
        var victim = Become("B");
        Become("A");
        // The session is A's here, while the argument names B. That B still has the same id
        // afterwards shows that the refused call deleted nothing.
        Assert.Equal(BackEndCode.NotAllowed, Refusal(new RunFunction("DeletePlayer", victim, null)));
        Assert.Equal(victim, Become("B"));
    }

    [Fact]
    public void BansAreForModerators()
    {
        var player = Become("A");
        Assert.Equal(BackEndCode.NotAllowed, Refusal(new RunScript("BanFromChat", $"\"{player}\"")));
        Assert.Equal(BackEndCode.NotAllowed, Refusal(new RunScript("SetDeveloper", null)));
        Assert.Empty(Ask(new ReadStatistics(["BanFromChat"])).Values);

        // Written straight to the database because the script is closed to this player. The player
        // may not set the own ban back to 0, so the 1 must still be there afterwards.
        Services.Database.Run("INSERT INTO statistics (account, name, value) VALUES ($1, 'BanFromChat', 1)", player);
        Assert.Equal(BackEndCode.NotAllowed, Refusal(new RunScript("UpdateStatistics", """[{"StatisticName": "BanFromChat", "Value": 0}]""")));
        Assert.Equal([new Statistic("BanFromChat", 1)], Ask(new ReadStatistics(["BanFromChat"])).Values);
        Ask(new RunScript("UpdateStatistics", """[{"StatisticName": "Attic_Leaderboard_Daily", "Value": 7}, {"StatisticName": "Level", "Value": 2}]"""));
        Assert.Equal([7, 2], Ask(new ReadStatistics(["Attic_Leaderboard_Daily", "Level"])).Values.Select(v => v.Value));
    }

    [Fact]
    public void PrivateRecordsAreForTheirPlayerOnly()
    {
        var owner = Become("A");
        Ask(new WriteRecords(new() { ["CurDID"] = "device" }, Permission.Private));
        Ask(new WriteRecords(new() { ["avatar"] = "picture" }, Permission.Public));
        Become("B");
        Assert.Equal(["avatar"], Ask(new ReadRecords(owner, ["CurDID", "avatar"])).Values.Keys);
        Assert.Equal(BackEndCode.InvalidRequest, Refusal(new ReadRecords(owner, [.. Enumerable.Range(0, 11).Select(i => $"{i}")])));
    }

    [Fact]
    public void PasswordsCannotBeReadOrGuessed()
    {
        var player = Become("A");
        Register(player);
        Assert.DoesNotContain(Password, Encoding.UTF8.GetString(Services.Database.Rows("SELECT * FROM accounts WHERE id = $1",
            static r => Encoding.UTF8.GetBytes(string.Join('\n', Enumerable.Range(0, r.FieldCount).Select(r.GetValue))), player)[0]));
        // An unknown address gets the same code as a wrong password, so the answer does not tell
        // who has an account.
        Assert.Equal(BackEndCode.WrongCredentials, Refusal(new LoginWithEmail(Title, "nobody@example.org", Password)));
        // Tries 0, 1 and 2 are told that the password is wrong, try 3 that there were too many.
        // Then even the right password is refused until time has passed, which the test brings
        // about by moving DeviceTime two seconds on instead of waiting.
        for (var i = 0; i < 4; i++) Assert.Equal(i < 3 ? BackEndCode.WrongCredentials : BackEndCode.TooManyTries, Refusal(new LoginWithEmail(Title, Email, $"{i}")));
        Assert.Equal(BackEndCode.TooManyTries, Refusal(new LoginWithEmail(Title, Email, Password)));
        Host.DeviceTime += TimeSpan.FromSeconds(2);
        Assert.Equal(player, Ask(new LoginWithEmail(Title, Email.ToUpperInvariant(), Password)).PlayerId);
    }

    /// <summary>However many guess at once, and however they write the address.</summary>
    [Fact]
    public async Task GuessesAtTheSameTimeWaitForOneAnother()
    {
        Register(Become("A"));
        using var client = new HttpClient();
        var answers = await Task.WhenAll(Enumerable.Range(0, 60).Select(async i =>
        {
            // U+212A is the Kelvin sign, which becomes an ordinary k in lower case. Odd guesses
            // use it, so counting by spelling would let 3 + 3 guesses through instead of 3, and
            // checking before counting could let through still more.
            using var answer = await Post(client, new LoginWithEmail(Title, i % 2 == 0 ? Email : Email.Replace('k', '\u212A'), $"{i}"));
            return Wire.Read<BackEndError>(await answer.Content.ReadAsByteArrayAsync())!.Code;
        }));
        Assert.Equal((3, 57), (answers.Count(static c => c == BackEndCode.WrongCredentials), answers.Count(static c => c == BackEndCode.TooManyTries)));
    }

    [Fact]
    public void NobodyTakesAnothersUserName()
    {
        var victim = Become("B");
        Become("A");
        // A asks for B's id as user name, with a different address so that Email stays free. B can
        // then still register under that id.
        Assert.Equal(BackEndCode.InvalidUserName, Refusal(new AddEmailLogin($"other{Email}", victim, Password)));
        Become("B");
        Register(victim);
    }

    /// <summary>Its name is no secret; what proves it is.</summary>
    [Fact]
    public void NobodyGetsInUnderAnIdentityThatIsNotTheirs()
    {
        var (owner, secret) = (Become("A"), GameAccount.Make().Code);
        Ask(new LinkGoogle(Ask(new RequestAuthCode(secret, "Robin", "")).Code, false));
        var identity = Ask(new ReadPlayer(owner)).Account!.Google!;
        // Takes away a row that may be there already, since the database is shared. Then the
        // former identity belongs to B, so there is an account to get into.
        Services.Database.Run("DELETE FROM identities WHERE value = 'gs-1002'");
        Services.Database.Run("INSERT INTO identities (kind, value, account) VALUES ('Google', 'gs-1002', $1)", Become("B"));
        // The first stranger presents the owner's visible id in place of the secret. The second
        // has a secret of its own but claims the former identity gs-1002. Both get a code, yet the
        // login with it finds no link.
        foreach (var stranger in new RequestAuthCode[] { new(identity.Id, "Robin", ""), new(GameAccount.Make().Code, "Robin", "", new FormerIdentity("gs-1002", "", "")) })
            Assert.Equal(BackEndCode.NotLinked, Refusal(new LoginWithGoogle(Title, Ask(stranger).Code)));
        Assert.Equal(BackEndCode.InvalidRequest, Refusal(new RequestAuthCode(secret, new string('x', 1000), "")));
        Assert.Equal(owner, Ask(new LoginWithGoogle(Title, Ask(new RequestAuthCode(secret, "Robin", "")).Code)).PlayerId);
    }

    /// <summary>On the evening when all the guests start the game.</summary>
    [Fact]
    public async Task ManyNewPlayersAtOnceAreAllAnswered()
    {
        using var client = new HttpClient();
        var players = await Task.WhenAll(Enumerable.Range(0, 200).Select(async i =>
        {
            using var answer = await Post(client, new LoginWithDevice($"guest-{i}-{GetHashCode()}", "", ""));
            return Wire.Read<Login>(await answer.Content.ReadAsByteArrayAsync())!;
        }));
        // The time limit covers this second round, so calls that block one another end in a
        // timeout instead of hanging the run.
        var opened = await Task.WhenAll(players.Select(async player =>
        {
            using var answer = await Post(client, new OpenStorage(), player.Session);
            return Wire.Read<Storage>(await answer.Content.ReadAsByteArrayAsync())!.Signatures.ContainsKey(player.PlayerId.ToLowerInvariant());
        })).WaitAsync(TimeSpan.FromSeconds(60), TestContext.Current.CancellationToken);
        Assert.DoesNotContain(false, opened);
    }

    /// <summary>
    /// A body that does not tell its length, so that HttpClient sends it in chunks without a
    /// Content-Length header.
    /// </summary>
    private sealed class Unmeasured(int length) : HttpContent
    {
        protected override void SerializeToStream(Stream stream, TransportContext? context, CancellationToken end) => stream.Write(new byte[length]);
        protected override Task SerializeToStreamAsync(Stream stream, TransportContext? context) => stream.WriteAsync(new byte[length]).AsTask();
        protected override bool TryComputeLength(out long length) => (length = 0) > 0;
    }

    [Fact]
    public void NothingIsReadThatIsTooLong()
    {
        // 3 << 20 is 3,145,728 bytes. The first body announces that length and the second does
        // not, so a check of the header alone would miss it. Become then shows that the host still
        // answers.
        foreach (var content in new HttpContent[] { new ByteArrayContent(new byte[3 << 20]), new Unmeasured(3 << 20) })
            AssertTooLong(() => Browse(HttpMethod.Post, $"{Services.Games.ServicesAddress}/service/LoginWithDevice", content).Status);
        Become("A");
    }

    [Fact]
    public void ANewPasswordEndsAllLogins()
    {
        var player = Become("A");
        var token = Register(player);
        Assert.Equal(player, Ask(new LoginWithToken(Title, Email, token)).PlayerId);
        Ask(new SendRecoveryMail(Title, "nobody@example.org", "recovery"));
        for (var i = 0; i < 10; i++) Ask(new SendRecoveryMail(Title, Email, "recovery"));
        // The mail may be written after the call was answered, so the test waits up to ten seconds
        // for the first one.
        Assert.True(SpinWait.SpinUntil(() => Mails().Any(), 10_000));
        Thread.Sleep(100);  // for any others
        var file = Assert.Single(Mails());
        if (!OperatingSystem.IsWindows()) Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(file));
        var page = File.ReadAllText(file).Split('\n').First(static line => line.Contains("?key=")).Trim();

        IEnumerable<string> Mails() => Directory.Exists(Path.Combine(SharedServices.Folder, "Mails"))
            ? Directory.GetFiles(Path.Combine(SharedServices.Folder, "Mails")).Where(mail => File.ReadAllText(mail).Contains(Email)) : [];
        string Set(string first, string again) => Browse(HttpMethod.Post, page, new FormUrlEncodedContent([new("password", first), new("again", again)])).Text;
        // Written before the password changes, so that the last line can show that it is gone
        // afterwards.
        Ask(new WriteRecords(new() { ["CurDID"] = "device" }, Permission.Private));
        // Two entries that differ must not use up the key, since the next line sets the password
        // with the same page. The third try shows that a success does.
        Assert.Contains("differ", Set("new one", "other one"));
        Assert.Contains("is set", Set("new one", "new one"));
        Assert.Contains("used already", Set("another", "another"));
        Assert.Equal(BackEndCode.WrongCredentials, Refusal(new LoginWithToken(Title, Email, token)));
        Assert.Equal(BackEndCode.WrongCredentials, Refusal(new LoginWithEmail(Title, Email, Password)));
        Assert.Equal(player, Ask(new LoginWithEmail(Title, Email, "new one")).PlayerId);
        Assert.Empty(Ask(new ReadRecords(player, ["CurDID"])).Values);  // nobody has the account any more
    }

    [Theory]
    [InlineData("LoginWithDevice", "", HttpStatusCode.BadRequest)]
    [InlineData("LoginWithDevice", "null", HttpStatusCode.BadRequest)]
    [InlineData("LoginWithDevice", """{"DeviceId": null, "Model": "", "System": ""}""", HttpStatusCode.BadRequest)]
    [InlineData("ReadRecords", """{"Keys": 1}""", HttpStatusCode.BadRequest)]
    [InlineData("../../host.json", "{}", HttpStatusCode.NotFound)]
    public void WhatIsNoCallGetsAnError(string call, string body, HttpStatusCode status)
    {
        Assert.Equal(status, Browse(HttpMethod.Post, $"{Services.Games.ServicesAddress}/service/{call}", new StringContent(body)).Status);
        Become("A");
    }
}

/// <summary>The services' database when hosts come and go.</summary>
public sealed class DatabaseTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("services-").FullName;

    private string File => Path.Combine(folder, "services.db");

    /// <summary>
    /// Opens the file, uses it and closes it again, so two calls in a row stand for a host that
    /// stops and starts. An exception while opening reaches the caller.
    /// </summary>
    private void Open(Action<Database> use)
    {
        using var database = Database.Open(File);
        use(database);
    }

    [Fact]
    public void AnUnreadableFileIsSetAside()
    {
        var rubbish = Enumerable.Range(0, 10_000).Select(i => (byte)i).ToArray();
        System.IO.File.WriteAllBytes(File, rubbish);
        Open(database => Assert.Equal(0L, database.Value("SELECT count(*) FROM accounts")));
        Assert.Equal(rubbish, System.IO.File.ReadAllBytes(Assert.Single(Directory.GetFiles(folder, "*.broken"))));
    }

    [Fact]
    public void AFileThatIsDamagedInTheMiddleIsSetAside()
    {
        Open(database => database.Run("INSERT INTO accounts (id, created) VALUES ('a', 0)"));
        // The second half is cut off, so the start still looks like a database and the damage has
        // to be found further in.
        using (var file = new FileStream(File, FileMode.Open)) file.SetLength(file.Length / 2);
        Open(database => Assert.Null(database.Value("SELECT 1 FROM accounts")));
        Assert.Single(Directory.GetFiles(folder, "*.broken"));
    }

    [Fact]
    public void ANewerFileIsLeftAlone()
    {
        // The number stands for a database later than this code knows. Such a file is not broken,
        // so it must neither be set aside nor written to, and its bytes are compared to prove it.
        Open(database => database.Run("PRAGMA user_version = 99"));
        var before = System.IO.File.ReadAllBytes(File);
        Assert.Throws<NotSupportedException>(() => Open(_ => { }));
        Assert.Equal(before, System.IO.File.ReadAllBytes(File));
    }

    [Fact]
    public void WhatFailsHalfwayLeavesNothing()
    {
        Open(database =>
        {
            // The type argument is given because a lambda that just throws has no return type to
            // infer. The exception must reach the caller and the insert must be undone.
            Assert.Throws<InvalidOperationException>(() => database.Together<int>(() =>
            {
                database.Run("INSERT INTO accounts (id, created) VALUES ('a', 0)");
                throw new InvalidOperationException();
            }));
            Assert.Null(database.Value("SELECT 1 FROM accounts"));
        });
    }

    public void Dispose() => Directory.Delete(folder, recursive: true);
}
