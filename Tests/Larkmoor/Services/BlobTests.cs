/*
 * Drives the game's own storage client against the running services, then goes past it with raw
 * requests to see what the services turn away. LogIn comes first, since the player's session
 * yields the storage address and the signatures for its containers. Hear turns the callback of a
 * request into a text, and Send, Get and Version build on it, so results are compared as strings
 * such as "True 3". Tests call AzureManager.Dispose when the client has to start afresh, for
 * instance after the player's rights have changed.
 */
using System.Net;
using Larkmoor.Services;

namespace Larkmoor.Tests;

/// <summary>The game's files in the cloud.</summary>
public sealed class BlobTests : ServicesTest
{
    private readonly List<string> heard = [];

    /// <summary>
    /// Read anew at each use, because tests dispose of the manager halfway and then go on with
    /// Instance.
    /// </summary>
    private static AzureManager Azure => AzureManager.Instance;
    private string Code => $"spring{GetHashCode()}";

    /// <summary>Writes a blob as those who run the game can.</summary>
    private void Put(string container, string name, string text)
    {
        // Signs with the account key from the host's settings rather than with a player's
        // signature, so the write does not depend on what the player may do.
        var settings = HostSettings.Load(SharedServices.Settings);
        var signature = new BlobSignature(settings.BlobAccount, settings.BlobKey).ForContainer(container, "rcw", new DateTime(2030, 1, 1));
        var content = new StringContent(text) { Headers = { { "x-ms-blob-type", "BlockBlob" }, { "x-ms-version", BlobSignature.Version } } };
        Assert.Equal(HttpStatusCode.Created, Browse(HttpMethod.Put, $"{Ask(new OpenStorage()).Address}/{container}/{name}?{signature}", content).Status);
    }

    private void LogIn()
    {
        PlayfabController.Instance.Login();
        Assert.True(Host.StepUntil(() => PlayfabController.Instance.Logged && !PlayfabController.Instance.loginInProgress, 1000));
        Directory.CreateDirectory(PlayersManager.SaveDirectory);
    }

    /// <summary>Waits for the one callback of a request.</summary>
    private string Hear(Action<Action<string>> request)
    {
        // The answer must not come during the request itself. Once it has come, five more steps
        // give a second one the chance to show up, which Single would then report.
        heard.Clear();
        request(heard.Add);
        Assert.Empty(heard);
        Assert.True(Host.StepUntil(() => heard.Count > 0, 60 * 60));
        Host.Step(5);
        return Assert.Single(heard);
    }

    private string Send() => Hear(tell => Azure.SendSave(result => tell($"{result}")));
    private string Get() => Hear(tell => Azure.GetSave((result, size) => tell($"{result} {size}")));
    private string Version() => Hear(tell => Azure.GetSaveVersion((status, data) => tell($"{status} {string.Join(',', data ?? [])}")));

    [Fact]
    public void ASaveGoesUpAndComesBack()
    {
        LogIn();
        // Without a file there is nothing to send, so the upload fails and the services know no
        // version yet.
        File.Delete(PlayersManager.SavePath);
        Assert.Equal("False", Send());
        Assert.Equal("NotFound ", Version());
        File.WriteAllText(PlayersManager.SavePath, "one");
        Assert.Equal("True", Send());
        Assert.Equal("True", Hear(tell => Azure.SendSaveVersion(new() { ["xp"] = "5" }, result => tell($"{result}"))));
        Assert.Equal("OK [xp, 5]", Version());
        Assert.Equal($"True {Services.Clock():yyyy-MM-dd}", Hear(tell => Azure.GetSaveModifiedTime((known, date) => tell($"{known} {date:yyyy-MM-dd}"))));
        Assert.Equal("True", Hear(tell => Azure.CreateSaveSnapshot(result => tell($"{result}"))));

        File.WriteAllText(PlayersManager.SavePath, "two");
        // The 3 is the size of "one" from the services. It replaces the local "two", which moves
        // to the backup.
        Assert.Equal("True 3", Get());
        Assert.Equal(("one", "two"), (File.ReadAllText(PlayersManager.SavePath), File.ReadAllText(PlayersManager.SaveBackupPath)));

        // An empty save can be stored and replaces the one before together with its description.
        // When it comes back with size 0, however, the local file stays as it is.
        File.WriteAllText(PlayersManager.SavePath, "");
        AzureManager.Dispose();  // the container is there already when the game comes back
        Assert.Equal("True", Send());
        Assert.Equal("OK ", Version());  // a new save has no description yet
        File.WriteAllText(PlayersManager.SavePath, "two");
        Assert.Equal("True 0", Get());
        Assert.Equal("two", File.ReadAllText(PlayersManager.SavePath));
    }

    [Theory]
    [InlineData(FaultKind.Refuse)]
    [InlineData(FaultKind.Drop)]
    [InlineData(FaultKind.Wrong)]
    [InlineData(FaultKind.Delay)]
    public void WhateverGoesWrongIsToldOnceAndChangesNothing(FaultKind fault)
    {
        LogIn();
        File.WriteAllText(PlayersManager.SavePath, "one");
        Assert.Equal("True", Send());
        // The fault hits first the files themselves, then the call that hands out their
        // signatures. The manager is disposed of so that it has to ask for signatures again and
        // meets the second fault.
        foreach (var target in new[] { "/blobs/", "OpenStorage" })
        {
            Services.Faults.Clear();
            Services.Faults.Set(target, fault, ServiceFaults.Forever);
            AzureManager.Dispose();
            Assert.Equal("False", Send());
            Assert.Equal("False 0", Get());
            Assert.DoesNotContain("OK", Version());
            Assert.Equal("False", Hear(tell => Azure.GetSaveModifiedTime((known, _) => tell($"{known}"))));
            Assert.Equal("none", Hear(tell => Azure.GetNewsIndex(_ => tell("news"), () => tell("none"))));
            Assert.Equal("none", Hear(tell => Azure.GetPromoCode(Code, (_, text) => tell(text ?? "none"))));
            Assert.Equal("none", Hear(tell => Azure.GetAvatarFromHash("abc", picture => tell(picture is null ? "none" : "picture"))));
        }
        Assert.Equal("one", File.ReadAllText(PlayersManager.SavePath));
        // The sig parameter of an address grants access by itself, so it must not get into the
        // log.
        Assert.DoesNotContain(Host.Log, l => l.Message.Contains("sig="));
    }

    [Fact]
    public void NobodyOpensAnothersSave()
    {
        LogIn();
        File.WriteAllText(PlayersManager.SavePath, "one");
        Assert.Equal("True", Send());
        var victim = PlayfabController.Instance.playFabID.ToLowerInvariant();
        Become("B");
        var storage = Ask(new OpenStorage());
        // Each of B's signatures is tried on the other player's container directly and by encoded
        // paths that climb out of the signed one. A status from 400 to 499 is a refusal; an error
        // inside the host would show as 500 or above.
        foreach (var (container, signature) in storage.Signatures)
        {
            foreach (var path in new[] { $"{victim}/game.sav", $"{container}/..%2F{victim}%2Fgame.sav", $"{container}/%2E%2E/{victim}/game.sav" })
                foreach (var method in new[] { HttpMethod.Get, HttpMethod.Put, HttpMethod.Delete })
                    Assert.InRange((int)Browse(method, $"{storage.Address}/{path}?{signature}").Status, 400, 499);
        }
    }

    /// <summary>Also where another server keeps them.</summary>
    [Fact]
    public void APlayersSavesGoWithThePlayer()
    {
        LogIn();
        File.WriteAllText(PlayersManager.SavePath, "one");
        Assert.Equal("True", Send());
        var (player, storage) = (PlayfabController.Instance.playFabID, Ask(new OpenStorage()));
        // Address and signature are kept from before the deletion. They work now, so the later
        // NotFound means that the save is gone.
        var save = $"{storage.Address}/{player.ToLowerInvariant()}/game.sav?{storage.Signatures[player.ToLowerInvariant()]}";
        Assert.Equal(HttpStatusCode.OK, Browse(HttpMethod.Get, save).Status);
        Assert.Null(Ask(new RunFunction("DeletePlayer", player, null)).Error);
        Assert.Equal(HttpStatusCode.NotFound, Browse(HttpMethod.Get, save).Status);
    }

    [Fact]
    public void NamesLeadNowhereElse()
    {
        LogIn();
        File.WriteAllText(PlayersManager.SavePath, "one");
        Assert.Equal("True", Send());
        var own = PlayfabController.Instance.playFabID.ToLowerInvariant();
        Put(own, "game.txt", "secret");
        // With .txt added this would lead to the file just written. Neither reading nor deleting
        // may follow it, and since the deletion has no callback, the test gives it ten steps
        // before it looks.
        var code = $"../{own}/game";
        Assert.Equal("none", Hear(tell => Azure.GetPromoCode(code, (_, text) => tell(text ?? "none"))));
        Azure.DeletePromoCode(code);
        Host.Step(10);
        var storage = Ask(new OpenStorage());
        Assert.Equal("secret", Browse(HttpMethod.Get, $"{storage.Address}/{own}/game.txt?{storage.Signatures[own]}").Text);
    }

    [Fact]
    public void PromoCodesAreMadeByModeratorsAndUsedByPlayers()
    {
        bool Update(int count, string prize = "10") => Hear(tell => Azure.UpdatePromoCode(Code, new() { ["count"] = $"{count}", ["p_count"] = prize }, result => tell($"{result}"))) == "True";
        string Read() => Hear(tell => Azure.GetPromoCode(Code, (metadata, text) => tell(text is null ? "none" : $"{metadata!["count"]} {text}")));
        string Make(PromoCodeProcessor.PromoCodeData data) => Hear(tell => Azure.SendPromoCode(Code, data, result => tell($"{result}")));
        var data = new PromoCodeProcessor.PromoCodeData { Items = [new() { ItemPath = "Items.Resources.Coins", Count = 50 }, new() { ItemPath = "Items.HOTools.Magnet" }] };

        LogIn();
        Assert.Equal("False", Make(data));
        // The rights come with the signatures, so the manager has to start afresh before the same
        // call succeeds.
        Services.Moderators.Add(PlayfabController.Instance.playFabID);
        AzureManager.Dispose();
        Assert.Equal("True", Make(data));
        Assert.True(Update(3));

        Services.Moderators.Clear();
        Assert.Equal("3 Items.Resources.Coins;50\r\nItems.HOTools.Magnet;1", Read());
        // The count stands at 3. A player may not raise it to 4, skip to 1 or change p_count on
        // the way; one step down to 2 is accepted.
        Assert.Equal([false, false, false, true], [Update(4), Update(1), Update(2, prize: "99"), Update(2)]);
        // With 2 uses left the deletion has no effect; once the count has gone down to 1, it does.
        Azure.DeletePromoCode(Code);
        Assert.StartsWith("2 ", Read());
        Assert.True(Update(1));
        Azure.DeletePromoCode(Code);
        Assert.Equal("none", Read());
    }

    [Fact]
    public void ACodeIsUsedUpOnlyByThoseWhoGetSomething()
    {
        string Use(string code) => Hear(tell => new PromoCodeProcessor().ProcessPromoCode(code, (_, found) => tell(found is null ? "none" : string.Join(' ', found.Items.Select(i => i.Count)))));
        // The first two items must not reach the player: a use yields "5", from the coins alone.
        var data = new PromoCodeProcessor.PromoCodeData { Count = 2, ExpDate = Services.Clock().AddDays(2), Items = [new() { ItemPath = "#save#" }, new() { ItemPath = "game.sav" }, new() { ItemPath = "Items.Resources.Coins", Count = 5 }] };

        LogIn();
        Services.Moderators.Add(PlayfabController.Instance.playFabID);
        AzureManager.Dispose();
        Assert.Equal("True", Hear(tell => new PromoCodeProcessor().Send(Code, data, sent => tell($"{sent}"))));
        Services.Moderators.Clear();
        AzureManager.Dispose();

        // If the count cannot be lowered, the player gets nothing. After that the first use gives
        // 5 and the same player's next two give nothing, so the count goes from 2 to 1 and stays
        // there.
        Services.Faults.Set("UpdatePromoCode", FaultKind.Refuse);
        Assert.Equal("none", Use(Code));
        Services.Faults.Clear();
        Assert.Equal(["5", "none", "none"], [Use(Code), Use(Code), Use(Code)]);
        Assert.Equal("1", Hear(tell => Azure.GetPromoCode(Code, (metadata, _) => tell(metadata?["count"] ?? "none"))));  // the last use is left to others
        foreach (var name in new[] { "a%2f..%2fb", "a?b", "", $" {Code}" }) Assert.Equal("none", HearAtOnce(name));

        // Unlike Hear, this allows the callback to come before ProcessPromoCode returns, and waits
        // for it if it has not.
        string HearAtOnce(string name)
        {
            var found = "";
            new PromoCodeProcessor().ProcessPromoCode(name, (_, what) => found = what is null ? "none" : "some");
            Host.StepUntil(() => found != "", 60 * 60);
            return found;
        }
    }

    /// <summary>Every player may add pictures there, for all others to see. The host is all tests', so this one has a picture that no other sends.</summary>
    [Fact]
    public void OnlySmallPicturesAreAvatars()
    {
        LogIn();
        var (storage, picture) = (Ask(new OpenStorage()), new Texture(5, 4, PixelFormat.Rgba32).ToJpeg());
        // The declared type is text/html, yet the last line expects the picture to be stored as
        // image/jpeg.
        HttpStatusCode Send(string name, byte[] content, string query = "") => Browse(HttpMethod.Put, $"{storage.Address}/avatars/{name}?{query}{storage.Signatures["avatars"]}",
            new ByteArrayContent(content) { Headers = { { "x-ms-blob-type", "BlockBlob" }, { "x-ms-blob-content-type", "text/html" } } }).Status;
        Ask(new WriteRecords(new() { [AvatarsController.AvatarTag] = Pictures.NameOf(picture) }, Permission.Public));
        var name = $"{Pictures.NameOf(picture)}.jpg";
        // The name fits the content here, so the refusal is due to the content not being a
        // picture. With page.html it is the reverse: a picture under a name that does not fit.
        Assert.Equal(HttpStatusCode.BadRequest, Send($"{Pictures.NameOf("<html>"u8.ToArray())}.jpg", "<html>"u8.ToArray()));
        AssertTooLong(() => Send(name, [.. picture, .. new byte[1 << 20]]));
        Assert.Equal(HttpStatusCode.BadRequest, Send("page.html", picture));
        Assert.Equal(HttpStatusCode.Created, Send(name, picture));
        Assert.Equal(HttpStatusCode.BadRequest, Send(name, [], "comp=snapshot&"));
        Assert.Equal("image/jpeg", Services.Database.Value("SELECT type FROM blobs WHERE name = $1", name));
    }

    [Fact]
    public void WhatAllShareIsReadAndUsed()
    {
        LogIn();
        var picture = new Texture(4, 4, PixelFormat.Rgba32).ToJpeg();
        Ask(new WriteRecords(new() { [AvatarsController.AvatarTag] = Pictures.NameOf(picture) }, Permission.Public));
        // Sending a picture that is there already counts as a success too.
        for (var i = 0; i < 2; i++) Assert.Equal("True", Hear(tell => Azure.SendAvatar(picture, result => tell($"{result}"))));
        Assert.Equal("4", Hear(tell => Azure.GetAvatarFromHash(Pictures.NameOf(picture), found => tell($"{found?.Width}"))));
        // The bare word soon is not valid JSON, and an index that cannot be read counts as no
        // news.
        Put("news", "index", "[1, soon]");
        Assert.Equal("none", Hear(tell => Azure.GetNewsIndex(_ => tell("news"), () => tell("none"))));
        Assert.Contains("Starts", Hear(tell => Azure.GetTournamentDates(dates => tell(dates ?? "none"))));
        Assert.Equal("", Hear(tell => AzureManager.Translate("hello & goodbye", tell)));
    }
}
