using System.Net;
using System.Text;
using Larkmoor.Services;

namespace Larkmoor.Tests;

/// <summary>What the services refuse, whatever a game sends them.</summary>
public sealed class BackEndTests : ServicesTest
{
    private const string Title = "larkmoor", Password = "seven brass keys";

    private string Email => $"ada{GetHashCode()}@example.org";

    /// <summary>Gives the player an e-mail login, whose token comes back.</summary>
    private string Register() => Ask(new AddEmailLogin(Email, $"ada{GetHashCode()}", Password)).Token;

    [Fact]
    public void NobodyActsForAnotherPlayer()
    {
        var victim = Become("B");
        Become("A");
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
        Register();
        Assert.DoesNotContain(Password, Encoding.UTF8.GetString(Services.Database.Rows("SELECT * FROM accounts WHERE id = $1",
            static r => Encoding.UTF8.GetBytes(string.Join('\n', Enumerable.Range(0, r.FieldCount).Select(r.GetValue))), player)[0]));
        Assert.Equal(BackEndCode.WrongCredentials, Refusal(new LoginWithEmail(Title, "nobody@example.org", Password)));
        for (var i = 0; i < 4; i++) Assert.Equal(i < 3 ? BackEndCode.WrongCredentials : BackEndCode.TooManyTries, Refusal(new LoginWithEmail(Title, Email, $"{i}")));
        Assert.Equal(BackEndCode.TooManyTries, Refusal(new LoginWithEmail(Title, Email, Password)));
        Host.DeviceTime += TimeSpan.FromSeconds(2);
        Assert.Equal(player, Ask(new LoginWithEmail(Title, Email.ToUpperInvariant(), Password)).PlayerId);
    }

    [Fact]
    public void ANewPasswordEndsAllLogins()
    {
        var player = Become("A");
        var token = Register();
        Assert.Equal(player, Ask(new LoginWithToken(Title, Email, token)).PlayerId);
        Assert.Equal(BackEndCode.UnknownAccount, Refusal(new SendRecoveryMail(Title, "nobody@example.org", "recovery")));
        Ask(new SendRecoveryMail(Title, Email, "recovery"));
        var mail = File.ReadAllText(Directory.GetFiles(Path.Combine(SharedServices.Folder, "Mails")).OrderBy(File.GetCreationTimeUtc).Last());
        var page = mail.Split('\n').First(static line => line.Contains("?key=")).Trim();

        string Set(string first, string again) => Browse(HttpMethod.Post, page, new FormUrlEncodedContent([new("password", first), new("again", again)])).Text;
        Assert.Contains("differ", Set("new one", "other one"));
        Assert.Contains("is set", Set("new one", "new one"));
        Assert.Contains("used already", Set("another", "another"));
        Assert.Equal(BackEndCode.WrongCredentials, Refusal(new LoginWithToken(Title, Email, token)));
        Assert.Equal(BackEndCode.WrongCredentials, Refusal(new LoginWithEmail(Title, Email, Password)));
        Assert.Equal(player, Ask(new LoginWithEmail(Title, Email, "new one")).PlayerId);
    }

    [Theory]
    [InlineData("LoginWithDevice", "", HttpStatusCode.BadRequest)]
    [InlineData("LoginWithDevice", "null", HttpStatusCode.BadRequest)]
    [InlineData("LoginWithDevice", """{"DeviceId": null, "Model": "", "System": ""}""", HttpStatusCode.BadRequest)]
    [InlineData("ReadRecords", """{"Keys": 1}""", HttpStatusCode.BadRequest)]
    [InlineData("../../host.json", "{}", HttpStatusCode.NotFound)]
    [InlineData("LoginWithDevice", "long", HttpStatusCode.BadRequest)]
    public void WhatIsNoCallGetsAnError(string call, string body, HttpStatusCode status)
    {
        if (body == "long") body = $$"""{"DeviceId": "{{new string('x', 2_000_000)}}"}""";
        Assert.Equal(status, Browse(HttpMethod.Post, $"{Services.Games.ServicesAddress}/service/{call}", new StringContent(body)).Status);
        Become("A");
    }
}

/// <summary>The services' database when hosts come and go.</summary>
public sealed class DatabaseTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("services-").FullName;

    private string File => Path.Combine(folder, "services.db");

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
        using (var file = new FileStream(File, FileMode.Open)) file.SetLength(file.Length / 2);
        Open(database => Assert.Null(database.Value("SELECT 1 FROM accounts")));
        Assert.Single(Directory.GetFiles(folder, "*.broken"));
    }

    [Fact]
    public void ANewerFileIsLeftAlone()
    {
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
