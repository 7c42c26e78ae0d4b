/*
 * Lets several accounts act on one host and checks that none of them can spoil, use up or block
 * what belongs to the others. Players join through the base class and then either send service
 * calls, where null or false mostly means a refusal, or raw HTTP requests, where the status tells.
 * What a request has left behind is read back through another player, over HTTP or straight from
 * the host's database. Limits that depend on time are tested by moving Now forward between two
 * attempts, so the order of the steps within a test matters.
 */
using System.IO.Compression;
using System.Net;
using System.Text;
using System.Text.Json;
using Larkmoor.Prepared;
using Larkmoor.Services;

namespace Larkmoor.Tests;

/// <summary>What somebody in the same network can do to the others on a host. No game takes part: there are only requests.</summary>
public sealed class NeighbourTests : HostTest
{
    // Others' things

    [Theory]
    [InlineData(1)]
    [InlineData(110)]
    public void NobodyPushesPresentsOutOfAnInbox(int strangers)
    {
        // The present is put in before the 220 requests of the crowd, so it is the oldest message
        // and would be the first to go if all kinds shared one limit.
        var ann = Join("Ann");
        var guild = ann.Found("Larks", closed: true);
        Host.BackEnd.Inbox.Put(ann.Id, "PromocodeGuildMessage", new { Promocode = "WELCOME", Silent = false });
        var crowd = Crowd(strangers);
        for (var i = 0; i < 110; i++)
        {
            // With one stranger the same player asks 110 times, with 110 each asks once. Unfriend
            // follows each invitation, but its message stays in the inbox and is counted below.
            var stranger = crowd[i % strangers];
            Assert.True(stranger.Invite(ann.Id));
            stranger.Unfriend(ann.Id);
            stranger.AskToJoin(guild);
        }
        var kinds = ann.Messages.CountBy(static m => m.Kind).ToDictionary();
        // Repeated requests of one player count once, and each kind of request stops at a hundred:
        // one stranger leaves (1, 1, 1), 110 strangers leave (1, 100, 100).
        Assert.Equal((1, Math.Min(strangers, 100), Math.Min(strangers, 100)), (kinds["PromocodeGuildMessage"], kinds["FriendRequestMessage"], kinds["JoinRequestGuildMessage"]));
    }

    /// <summary>
    /// The paths try to leave the folder by a drive, by backslashes, by an absolute path and by
    /// dots and slashes in percent signs, which only become separators once they are decoded.
    /// </summary>
    [Theory]
    [InlineData("C:/secret")]
    [InlineData("..\\old\\secret")]
    [InlineData("..%5Cold%5Csecret")]
    [InlineData("%2E%2E/bundles-old/secret")]
    [InlineData("..%2Fbundles-old%2Fsecret")]
    [InlineData("%2Fetc%2Fpasswd")]
    [InlineData("//etc/passwd")]
    public async Task BundlesLeadToNoOtherFiles(string path)
    {
        // What would be another folder elsewhere is a name like any other here.
        string[] files = OperatingSystem.IsWindows() ? ["bundles/1/map", "bundles-old/secret"] : ["bundles/1/map", "bundles-old/secret", "bundles/C:/secret", "bundles/..\\old\\secret"];
        // Each file holds its own path, so an answer shows which one was served. The name
        // bundles-old begins like bundles, which would deceive a check that only compares the
        // beginnings of paths.
        foreach (var file in files)
        {
            Directory.CreateDirectory(Path.GetDirectoryName(Path.Combine(Folder, file))!);
            File.WriteAllText(Path.Combine(Folder, file), file);
        }
        // The good path comes first: it shows that the folder is served at all, as otherwise every
        // NotFound below would prove nothing.
        Assert.Equal((HttpStatusCode.OK, "bundles/1/map"), await Send(HttpMethod.Get, "/bundles/1/map"));
        Assert.Equal(HttpStatusCode.NotFound, (await Send(HttpMethod.Get, $"/bundles/{path}")).Status);
    }

    [Fact]
    public async Task NobodyPutsAnotherFaceUnderAName()
    {
        // Two pictures that differ in their last byte. The name is made from the bytes of the
        // first, so only that one can go under it.
        byte[] face = [0xFF, 0xD8, 0xFF, 1], other = [0xFF, 0xD8, 0xFF, 2];
        var (ann, eve, name) = (Join("Ann"), Join("Eve"), Pictures.NameOf([0xFF, 0xD8, 0xFF, 1]));
        // Both players carry the name in their records, so Eve is refused for her bytes and not
        // for lacking the name. Without a record that names it, even the right picture would get
        // Conflict, as NobodyFillsTheHost shows.
        foreach (var player in Players) player.Ask(new WriteRecords(new() { ["avatar"] = name }, Permission.Public));
        Assert.Equal(HttpStatusCode.BadRequest, await Put(eve.Ask(new OpenStorage())!, "avatars", $"{name}.jpg", other));
        Assert.Equal(HttpStatusCode.Created, await Put(ann.Ask(new OpenStorage())!, "avatars", $"{name}.jpg", face));
    }

    /// <summary>What is noted of a file goes out with it, or the file does not.</summary>
    [Fact]
    public async Task WhatCannotBeToldAgainIsNotNoted()
    {
        byte[] face = [0xFF, 0xD8, 0xFF, 1];
        var (ann, eve, name) = (Join("Ann"), Join("Eve"), $"{Pictures.NameOf([0xFF, 0xD8, 0xFF, 1])}.jpg");
        foreach (var player in Players) player.Ask(new WriteRecords(new() { ["avatar"] = Path.GetFileNameWithoutExtension(name) }, Permission.Public));
        // The last argument is the note kept with the file. Eve's has a letter outside ASCII and
        // is refused together with the picture; the tuple is evaluated from left to right, so
        // Ann's upload also shows that Eve's attempt has left nothing in the way.
        Assert.Equal((HttpStatusCode.BadRequest, HttpStatusCode.Created), (await Put(eve.Ask(new OpenStorage())!, "avatars", name, face, "caf\u00E9"), await Put(ann.Ask(new OpenStorage())!, "avatars", name, face, "cafe")));
        Assert.Equal(HttpStatusCode.OK, (await Send(HttpMethod.Get, PathOf(ann.Ask(new OpenStorage())!, "avatars", name))).Status);
    }

    [Fact]
    public async Task NobodyUsesUpACodeForTheOthers()
    {
        // The code starts with five uses, two for each player. The count goes 5, 4, 3 with Eve,
        // stays at 3 when she asks for more, goes 2, 1 with Ann, and Ben takes the last.
        var (ann, eve) = (Join("Ann"), Join("Eve"));
        Host.Moderators.Add(ann.Id);
        Assert.Equal(HttpStatusCode.Created, await Put(ann.Ask(new OpenStorage())!, "promocodes", "GIFT.txt", "Items.Resources.Coins;5"u8.ToArray()));
        // True if the host accepted the new count. The number is what the player says is left, so
        // taking one use means sending the present count less one.
        bool Note(OtherPlayer player, string left, string each = "2") => player.Ask(new UpdatePromoCode("GIFT", new() { ["count"] = left, ["p_count"] = each })) is not null;
        Assert.Equal((false, true), (Note(ann, "5\n"), Note(ann, "5")));
        // From here on Ann is a player like Eve, and both are held to the limit of two uses.
        Host.Moderators.Clear();

        async Task<string> Left()
        {
            // Send gives only status and text, but the count travels in a header, so this asks
            // with a client of its own. A code that is gone gives "none".
            using var client = new HttpClient();
            using var answer = await client.GetAsync($"{Address}{PathOf(ann.Ask(new OpenStorage())!, "promocodes", "GIFT.txt")}", TestContext.Current.CancellationToken);
            return answer.IsSuccessStatusCode ? answer.Headers.GetValues("x-ms-meta-count").Single() : "none";
        }

        // The line break in a player's count does no harm: what is read back is a plain 4. The
        // same in a moderator's note was refused above.
        Assert.True(Note(eve, "4\n"));
        Assert.Equal("4", await Left());
        Assert.True(Note(eve, "3"));
        // Eve has had her two, so this repeat is answered like a success but takes nothing, and
        // the count stays at 3. An hour later the same request is refused.
        Assert.True(Note(eve, "2"));  // the last answer may have been lost
        Assert.Equal("3", await Left());
        Now += TimeSpan.FromHours(1);
        Assert.False(Note(eve, "2"));
        Assert.Equal((true, true), (Note(ann, "2"), Note(ann, "1")));
        // Eve has used up her share and cannot remove the code while one use is left. Ben has had
        // none, so his deletion counts as taking the last one, and the file goes with it.
        Assert.Null(eve.Ask(new DeletePromoCode("GIFT")));
        Assert.Equal("1", await Left());
        Assert.NotNull(Join("Ben").Ask(new DeletePromoCode("GIFT")));
        Assert.Equal("none", await Left());
    }

    /// <summary>For some players a day ends long before it does for others, and their games take the code away.</summary>
    [Fact]
    public async Task ACodeEndsForAllWhenItsDayHasPassedEverywhere()
    {
        var (ann, eve) = (Join("Ann"), Join("Eve"));
        Host.Moderators.Add(ann.Id);
        await Put(ann.Ask(new OpenStorage())!, "promocodes", "TODAY.txt", "Items.Resources.Coins;5"u8.ToArray());
        Assert.Null(eve.Ask(new DeletePromoCode("TODAY")));  // it is only being made
        Assert.NotNull(ann.Ask(new UpdatePromoCode("TODAY", new() { ["count"] = "5", ["p_count"] = "1", ["exp_date"] = "05.06.2031 13:00:00" })));
        Assert.Null(eve.Ask(new DeletePromoCode("TODAY")));
        // All five uses are still left, so it is the end date alone that lets a player who is no
        // moderator delete the code now. Fourteen hours are as far as any time zone is ahead of
        // UTC.
        Now += TimeSpan.FromHours(14);
        Assert.NotNull(eve.Ask(new DeletePromoCode("TODAY")));
    }

    /// <summary>
    /// True is a name of its own, false one that is taken, null one that is not allowed. Invisible
    /// signs and letters borrowed from another alphabet do not make a new name, but a second word
    /// in another alphabet does, and joiners stay allowed where a script or an emoji needs them.
    /// </summary>
    [Theory]
    [InlineData("Ann", "A\u200Bnn", false)]
    [InlineData("Ann", "Ann\u2060", false)]
    [InlineData("Ann", "An\u00ADn", false)]
    [InlineData("Ann", "\uFF21nn", false)]  // a wide A
    [InlineData("Annabel", "\u0410nnabel", false)]  // a Cyrillic A
    [InlineData("Zo\u00EB", "\u0396\u043E\u0451", false)]
    [InlineData("DJ Ann", "DJ Вася", true)]
    [InlineData("Ann", "Ann\uFFFE", false)]
    [InlineData("Ann", "An\u2028n", null)]
    [InlineData("Ann", "An\u2029n", null)]
    [InlineData("Ann", "A\u202Enn", null)]
    [InlineData("Ann", "\u200B\u3164", null)]
    [InlineData("Ann", "می\u200Cخواهم", true)]
    [InlineData("Ann", "👩\u200D🚀", true)]
    public void NamesThatLookTheSameAreTheSame(string first, string second, bool? free)
    {
        var (ann, eve) = (Join(first), Join());
        eve.Ask(new SetDisplayName(second));
        Assert.Equal(free switch { true => null, false => BackEndCode.UserNameTaken, null => BackEndCode.InvalidRequest }, eve.Refusal?.Code);
        Assert.NotEqual("", ann.Found(first));
        Assert.Equal(free == true, eve.Found(second) != "");
        // Where the name was free, Eve has just founded her guild and there is nothing left to
        // ask, so "true" is filled in. In the other cases she has no guild, and the check must
        // agree with the refusal.
        Assert.Equal(free switch { true => "true", false => "false", null => null }, eve.Guild.GuildRow is null ? eve.Run(new CheckGuildNameAzure(second)) : "true");
    }

    /// <summary>A host from when any letter made another name, and whoever left a guild took the cups along.</summary>
    [Fact]
    public async Task AnEarlierHostGoesOn()
    {
        // The running host has to let go of its database before the file can be replaced.
        await Host.DisposeAsync();
        // The earlier database is kept as Base64 text of a zlib stream and is unpacked over the
        // present one.
        using (var kept = new StreamReader(GetType().Assembly.GetManifestResourceStream("first-guests.db")!))
        using (var packed = new ZLibStream(new MemoryStream(Convert.FromBase64String(kept.ReadToEnd())), CompressionMode.Decompress))
        using (var file = File.Create(Path.Combine(Folder, "services.db")))
            packed.CopyTo(file);
        // SQLite keeps its journal files beside the database. Those left here belong to the
        // replaced file and must not be applied to the new one.
        foreach (var beside in Directory.GetFiles(Folder, "services.db-*")) File.Delete(beside);
        Host = Start();
        // The second account's name differs from Ann's only by an invisible sign, so starting the
        // host gave it a number. The same happened to the second guild.
        Assert.Equal(["Ann", "A\u200Bnn1", "Ben"], Host.Database.Rows("SELECT name FROM accounts ORDER BY created", static r => r.GetString(0)));
        Assert.Equal(["Larks 9", "La\u00ADrks1 0"], Host.Database.Rows("SELECT name, rating FROM guilds ORDER BY created", static r => $"{r.GetString(0)} {r.GetInt32(1)}"));
        // Removing the member who has the nine cups must not change the rating: the guild now
        // keeps its own number instead of a sum over its members.
        Host.Database.Run("DELETE FROM members WHERE cups = 9");
        Assert.Equal(9L, Host.Database.Value("SELECT rating FROM guilds WHERE name = 'Larks'"));
        Assert.Equal(1L, Host.Database.Value("SELECT count(*) FROM friends"));
    }

    // Friends

    [Fact]
    public void InvitationsOfStrangersTakeNoPlaces()
    {
        var (ann, ben, eve) = (Join("Ann"), Join("Ben"), Join("Eve"));
        foreach (var stranger in Crowd(300)) Assert.True(stranger.Invite(ann.Id));
        // Sets Eve's invitation apart in time from the 300 of the crowd. Only a hundred are kept,
        // and hers has to be among them, or Ann could not accept it.
        Now += TimeSpan.FromSeconds(1);
        Assert.True(ann.Invite(ben.Id));
        Assert.True(ben.Accept(ann.Id));
        Assert.True(eve.Invite(ann.Id));
        Assert.True(ann.Accept(eve.Id));
        var tags = JsonElement.Parse(ann.Run(new GetAndCheckFriendsList())!).EnumerateArray().CountBy(static f => f.GetProperty("Tags")[0].GetString()!).ToDictionary();
        Assert.Equal((2, 99), (tags["Removable"], tags["Request"]));  // the hundredth was the friend's
    }

    [Fact]
    public void AFullListStaysFull()
    {
        // The list holds 300. With 299 friends, Ann's own invitation to the last player takes the
        // final place, so she can no longer accept Ben, though he asked first, while the invited
        // player still finds the place kept.
        var (ann, ben) = (Join("Ann"), Join("Ben"));
        Assert.True(ben.Invite(ann.Id));
        foreach (var stranger in Crowd(299))
        {
            Assert.True(stranger.Invite(ann.Id));
            Assert.True(ann.Accept(stranger.Id));
        }
        var last = Join();
        Assert.True(ann.Invite(last.Id));
        Assert.False(ann.Accept(ben.Id));
        Assert.True(last.Accept(ann.Id));
    }

    [Fact]
    public void CodesAreNotGuessedWithMoreAccounts()
    {
        // Ten guests make nine wrong guesses each. Ben has made none, yet even the right code is
        // refused, so the guesses are counted across accounts; a minute later the same request
        // succeeds.
        var ann = Join("Ann");
        var code = ann.Code;
        foreach (var guest in Crowd(10))
            for (var i = 0; i < 9; i++) guest.AddByCode("000000");
        var friend = Join("Ben");
        Assert.False(friend.AddByCode(code));
        Now += TimeSpan.FromMinutes(1);
        Assert.True(friend.AddByCode(code));
    }

    [Fact]
    public void AFriendAsksForAHundredThingsAtMost()
    {
        var (ann, eve) = (Join("Ann"), Join("Eve"));
        Assert.True(eve.Invite(ann.Id) && ann.Accept(eve.Id));
        // The names are all different, so each needs a place of its own, and the last fifty of the
        // 150 are refused.
        Assert.Equal(100, Enumerable.Range(0, 150).Count(i => eve.AskFor($"Items.Invented.{i}", ann.Id)));
        Assert.Equal(100, ann.Requests.Count);
        // A thing that is already on the list needs no new place, so this passes although the list
        // is full. Giving it frees the place that the rope then takes.
        Assert.True(eve.AskFor("Items.Invented.7", ann.Id));  // once more for the same
        Assert.True(ann.Give("Items.Invented.7", eve.Id));
        Assert.True(eve.AskFor("Items.Keys.Rope", ann.Id));
    }

    // Load

    /// <summary>Many can take a large file slowly, and one that has been replaced meanwhile does not come in halves.</summary>
    [Fact]
    public async Task LargeFilesComeInPieces()
    {
        var eve = Join("Eve");
        var (storage, own) = (eve.Ask(new OpenStorage())!, eve.Id.ToLowerInvariant());
        // Thirty megabytes of noise from a fixed seed: the same in each run, and unlike the zeros
        // that replace it below, so a mixture of the two would be noticed.
        var file = new byte[30 << 20];
        new Random(1).NextBytes(file);
        Assert.Equal(HttpStatusCode.Created, await Put(storage, own, "game.sav", file));
        var path = Address + PathOf(storage, own, "game.sav");
        using var client = new HttpClient();
        Assert.Equal(file, await client.GetByteArrayAsync(path, TestContext.Current.CancellationToken));

        // Returns as soon as the headers are there, so the body is still on its way when the file
        // is replaced.
        using var answer = await client.GetAsync(path, HttpCompletionOption.ResponseHeadersRead, TestContext.Current.CancellationToken);
        Now += TimeSpan.FromSeconds(1);
        Assert.Equal(HttpStatusCode.Created, await Put(storage, own, "game.sav", new byte[30 << 20]));
        // Two ends are allowed: the whole first file, or a broken connection. A mixture fails, as
        // the exception of the assertion is not the one caught here.
        try
        {
            Assert.Equal(file, await answer.Content.ReadAsByteArrayAsync(TestContext.Current.CancellationToken));  // all of it was under way
        }
        catch (HttpRequestException) { }
    }

    /// <summary>
    /// Login and recovery both take an address from whoever asks, so each is tried with 255 letters
    /// and has to answer InvalidEmail.
    /// </summary>
    [Fact]
    public void WhatIsLongerThanAnAddressIsNotKept()
    {
        var (eve, address) = (Join(), new string('x', 255));
        eve.Ask(new LoginWithEmail("larkmoor", address, ""));
        Assert.Equal(BackEndCode.InvalidEmail, eve.Refusal?.Code);
        eve.Ask(new SendRecoveryMail("larkmoor", address, "recovery"));
        Assert.Equal(BackEndCode.InvalidEmail, eve.Refusal?.Code);
    }

    /// <summary>Slow hashes are for the few who wait for them.</summary>
    [Fact]
    public async Task WrongPasswordsKeepNobodyElse()
    {
        var ann = Join("Ann");
        // ToList starts all 120 logins at once; without it none would be sent until somebody
        // enumerated them. Each has another address, so no account is tried twice.
        var guesses = Enumerable.Range(0, 120).Select(async i =>
        {
            var (_, text) = await Send(HttpMethod.Post, "/service/LoginWithEmail", new ByteArrayContent(Wire.Write(new LoginWithEmail("larkmoor", $"{i}@example.org", "guess"))));
            return Wire.Read<BackEndError>(Encoding.UTF8.GetBytes(text))!.Code;
        }).ToList();
        while (!guesses.Exists(static guess => guess.IsCompleted)) await Task.Delay(1, TestContext.Current.CancellationToken);
        // Begins once the first guess has been answered, so the host is busy with passwords. The
        // check after the loop shows that guesses were still open when Ann had all her twenty
        // answers.
        for (var i = 0; i < 20; i++) Assert.NotNull(ann.Ask(new ReadTime()));
        Assert.Contains(guesses, static guess => !guess.IsCompleted);  // all this while they waited
        var codes = (await Task.WhenAll(guesses)).CountBy(static code => code).ToDictionary();
        // The indexer throws for a code that did not occur, so there must be both: some guesses
        // were checked, and others were turned away because too many waited.
        Assert.Equal(120, codes[BackEndCode.WrongCredentials] + codes[BackEndCode.Unavailable]);
    }

    [Fact]
    public async Task NobodyFillsTheHost()
    {
        var eve = Join("Eve");
        var (storage, own) = (eve.Ask(new OpenStorage())!, eve.Id.ToLowerInvariant());
        List<HttpStatusCode> saves = [];
        // Five saves of 20 megabytes each. The first fits and the fifth does not; where exactly
        // the limit lies between them is left open.
        for (var i = 0; i < 5; i++) saves.Add(await Put(storage, own, $"{i}.sav", new byte[20 << 20]));
        Assert.Equal((HttpStatusCode.Created, HttpStatusCode.RequestEntityTooLarge), (saves[0], saves[4]));
        Assert.Equal(HttpStatusCode.Created, await Put(storage, own, "0.sav", new byte[1 << 20]));  // what is smaller than before has room

        for (var i = 0; i < 100; i++)
        {
            byte[] face = [0xFF, 0xD8, 0xFF, (byte)i];
            var name = Pictures.NameOf(face);
            // A picture is only taken once a record names it, so the same upload fails before
            // WriteRecords and succeeds after it.
            Assert.Equal(HttpStatusCode.Conflict, await Put(storage, "avatars", $"{name}.jpg", face));  // nobody has this face
            eve.Ask(new WriteRecords(new() { ["avatar"] = name }, Permission.Public));
            Assert.Equal(HttpStatusCode.Created, await Put(storage, "avatars", $"{name}.jpg", face));
        }
        // Eve changed her face a hundred times, and only the last is left: a picture that no
        // record names any more is not kept.
        Assert.Equal(1L, Host.Database.Value("SELECT count(*) FROM blobs WHERE container = 'avatars'"));

        bool Write(int i) => eve.Ask(new WriteRecords(Enumerable.Range(0, 10).ToDictionary(n => $"{i} {n}", static _ => ""), Permission.Private)) is not null;
        bool Score(int i) => eve.Run(new UpdateStatistics([.. Enumerable.Range(0, 10).Select(n => new Statistic($"Nowhere {i} {n}_Leaderboard_Daily", 1))])) == "true";
        // Each call adds ten new names, and All stops at the first refusal. So the limit has to
        // come before 1000 records and before 3000 statistics; round 0 is repeated within All and
        // adds nothing.
        Assert.Equal((true, false), (Write(0), Enumerable.Range(0, 100).All(Write)));
        Assert.Equal((true, false), (Score(0), Enumerable.Range(0, 300).All(Score)));
        Assert.True(Write(0) && Score(0));  // what is there can still change
    }

    [Fact]
    public void NobodyDrownsTheOthersOut()
    {
        var (ann, eve) = (Join("Ann"), Join("Eve"));
        Assert.True(ann.Say("global", "Good evening"));
        // Eve sends a hundred messages in a row, of which between five and twenty get through. Ann
        // speaks right after her, so the limit is Eve's own and not the channel's.
        Assert.InRange(Enumerable.Range(0, 100).Count(i => eve.Say("global", $"{i}")), 5, 20);
        Assert.True(ann.Say("global", "Good night"));
        Now += TimeSpan.FromSeconds(20);
        Assert.True(eve.Say("global", "Good night"));
        // What comes along with a message is limited too: 9000 letters are refused, 1000 pass.
        Assert.False(ann.Say("global", "Look", extra: new string('x', 9000)));
        Assert.True(ann.Say("global", "Look", extra: new string('x', 1000)));
    }

    [Fact]
    public void ABanSilencesAtOnce()
    {
        // Eve speaks once before the ban, so it has to take hold of somebody who is already in the
        // chat, without a new login.
        var eve = Join("Eve");
        Assert.True(eve.Say("global", "before"));
        Host.BackEnd.Accounts.Ban(eve.Id, true);
        Assert.False(eve.Say("global", "after"));
    }

    /// <summary>
    /// Nulls where a value is needed, and half of a surrogate pair, which is no character by
    /// itself. They are written as raw JSON to reach the host just as they stand.
    /// </summary>
    [Theory]
    [InlineData("WriteRecords", """{"Values": {"a": null}, "Permission": 0}""")]
    [InlineData("ReadStatistics", """{"Names": [null]}""")]
    [InlineData("ReadRecords", """{"PlayerId": "", "Keys": [null]}""")]
    [InlineData("UpdatePromoCode", """{"Code": "WELCOME", "Metadata": {"count": null}}""")]
    [InlineData("SetDisplayName", """{"Name": "\ud800"}""")]
    public async Task WhatIsNotThereIsRefused(string call, string body)
    {
        var (status, answer) = await Send(HttpMethod.Post, $"/service/{call}", new StringContent(body), (await LogIn()).Session);
        // The answer is only read as an error if the status is right; otherwise the default stands
        // in, and the test fails on the status instead of on unreadable text.
        Assert.Equal((HttpStatusCode.BadRequest, BackEndCode.InvalidRequest), (status, status == HttpStatusCode.BadRequest ? Wire.Read<BackEndError>(Encoding.UTF8.GetBytes(answer))!.Code : default));
    }

    // Guilds

    [Fact]
    public void CupsStayWithTheGuild()
    {
        var (ann, ben) = (Join("Ann"), Join("Ben"));
        var guild = ann.Found("Larks");
        (int, int) Cups() => (ann.Guild.GuildRow!.Rating, ann.Guild.GuildMembers!.Sum(static member => member.Points));
        // The guild's rating beside the sum of its members' points, as Ann sees them. The two part
        // when Ben leaves: the nine cups stay with the guild, and he comes back with none.
        ben.Join(guild);
        ben.Run(new AddPersonalGuildRatingWithData(new() { Rating = 9 }));
        Assert.Equal((9, 9), Cups());
        ben.Run(new LeaveGuildAzureV5(ben.Id));
        Assert.Equal((9, 0), Cups());
        ben.Join(guild);
        Assert.Equal((9, 0), Cups());
    }

    [Fact]
    public void AGuildsOwnNameIsFreeForIt()
    {
        var (ann, eve) = (Join("Ann"), Join("Eve"));
        ann.Found("Larks");
        // The name differs from the guild's only in its capitals, which do not count. For Ann it
        // is her own guild's name and therefore free, for Eve it is taken.
        Assert.Equal(("true", "false"), (ann.Run(new CheckGuildNameAzure("LARKS")), eve.Run(new CheckGuildNameAzure("LARKS"))));
    }
}
