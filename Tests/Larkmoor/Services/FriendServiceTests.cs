/*
 * Lets three players befriend one another, ask for things and give them, and compares what both
 * sides of a pair then see. The constructor runs before each test and joins Ann, Ben and Eve anew,
 * so no test meets friendships left by another. An action returns whether the host allowed it, and
 * Refusal holds the reason where a request is run directly. Limits in time are tried by moving
 * Host.DeviceTime and then stepping the game.
 */
using System.Text.Json;
using Larkmoor.Prepared;
using Larkmoor.Services;

namespace Larkmoor.Tests;

/// <summary>What players can change of one another's friends and gifts, and what they cannot.</summary>
public sealed class FriendServiceTests : ServicesTest
{
    private const string Rope = "Items.Keys.Rope";
    private readonly OtherPlayer ann, ben, eve;

    public FriendServiceTests() => (ann, ben, eve) = (Join("Ann"), Join("Ben"), Join("Eve"));

    /// <summary>
    /// Fills the name up with digits of a new Guid to 16 characters, so that players of different
    /// tests do not share one. The level is 7, which Seen shows again.
    /// </summary>
    private OtherPlayer Join(string name) => OtherPlayer.Join(Services.Games.ServicesAddress, $"{name}{Guid.NewGuid():N}"[..16], 7);

    /// <summary>
    /// Writes a friends list as name, level and tags, such as "Ben:7:Invite", with entries sorted
    /// so that the host's order does not matter. Only the first three letters of a name are taken,
    /// which cuts off the random part, and a shorter name would throw. An empty list gives "".
    /// </summary>
    private static string Seen(OtherPlayer player) => string.Join(' ', JsonElement.Parse(player.Run(new GetAndCheckFriendsList())!).EnumerateArray()
        .Select(static f => $"{f.GetProperty("DisplayName").GetString()![..3]}:{f.GetProperty("Level")}:{string.Join('+', f.GetProperty("Tags").EnumerateArray())}").Order());

    /// <summary>
    /// Whoever invites sees the tag Invite and the other one Request. Once accepted, both see
    /// Removable. Ending the friendship or deleting the player clears the other side's list too.
    /// </summary>
    [Fact]
    public void APairSeesTheSame()
    {
        Assert.True(ann.Invite(ben.Id));
        Assert.Equal(("Ben:7:Invite", "Ann:7:Request"), (Seen(ann), Seen(ben)));
        Assert.True(ben.Accept(ann.Id));
        Assert.Equal(("Ben:7:Removable", "Ann:7:Removable"), (Seen(ann), Seen(ben)));
        Assert.True(ann.Invite(ben.Id));  // changes nothing
        Assert.Equal("Ann:7:Removable", Seen(ben));
        Assert.True(ann.Unfriend(ben.Id));
        Assert.Equal(("", ""), (Seen(ann), Seen(ben)));

        Assert.True(ann.Invite(eve.Id));
        Assert.True(eve.Invite(ann.Id));  // two that cross make friends
        Assert.Equal("Ann:7:Removable", Seen(eve));
        ann.Run(new DeletePlayer());
        Assert.Equal("", Seen(eve));
    }

    /// <summary>
    /// A code opens the friendship at once, without an invitation, and is accepted in small letters
    /// and with spaces around it. The bare id is refused, although other players can see it.
    /// </summary>
    [Fact]
    public void CodesMakeFriendsAndIdsDoNot()
    {
        var code = ann.Code;
        Assert.Matches("^[A-HJ-NP-RT-Y346789]{6}$", code);
        Assert.Equal(code, ann.Code);
        ben.Run(new AddFriend(ann.Id));
        Assert.Equal(BackEndCode.NotAllowed, ben.Refusal?.Code);
        Assert.True(ben.AddByCode($" {code.ToLowerInvariant()} "));
        Assert.Equal("Ben:7:Removable", Seen(ann));
        // The pattern above has no 0, so these ten tries are sure to be wrong. They use up Eve's
        // tries, and even the right code then fails until a minute has passed.
        for (var i = 0; i < 10; i++) Assert.False(eve.AddByCode("000000"));
        Assert.False(eve.AddByCode(code));
        Host.DeviceTime += TimeSpan.FromMinutes(1);
        Host.Step();
        Assert.True(eve.AddByCode(code));
    }

    [Fact]
    public void NobodyActsForOthersOrUnasked()
    {
        Assert.True(ann.Invite(ben.Id));
        Assert.False(eve.Accept(ann.Id));
        // Eve names two other players as the pair, so the host has to compare the pair with the
        // one who is logged in.
        eve.Run(new AcceptFriendInvite(new(ben.Id, ann.Id)));
        Assert.Equal(BackEndCode.NotAllowed, eve.Refusal?.Code);
        Assert.False(ann.Accept(ben.Id));  // the own invitation
        Assert.False(ann.Invite(ann.Id));
        Assert.Equal("Ann:7:Request", Seen(ben));

        Assert.False(ben.AskFor(Rope, ann.Id));  // no friend yet
        ben.Accept(ann.Id);
        Assert.False(ben.Give(Rope, ann.Id));  // nobody asked
        Assert.False(ben.AskFor("Player.PlayerInfo", ann.Id));
        Assert.Empty(ann.Requests);
    }

    /// <summary>
    /// Asking twice leaves one request and giving twice one gift, yet the repeated call still
    /// returns true, so that a player whose answer got lost can simply try again.
    /// </summary>
    [Fact]
    public void AGiftAnswersAnAskOnce()
    {
        ann.Invite(ben.Id);
        ben.Accept(ann.Id);
        Assert.True(ann.AskFor(Rope, ben.Id));
        Assert.True(ann.AskFor(Rope, ben.Id));
        var ask = Assert.Single(ben.Requests);
        Assert.Equal(("request", ann.Id, Rope), (ask.ItemId, ask.CustomData["from"], ask.CustomData["item"]));
        ann.Run(new RemoveRequests(new([ask.InstanceId])));  // not hers
        Assert.Single(ben.Requests);

        Assert.True(ben.Give(Rope, ann.Id));
        Assert.True(ben.Give(Rope, ann.Id));  // the answer was lost
        var gift = Assert.Single(ann.Requests);
        Assert.Equal("answer", gift.ItemId);
        Assert.Null(ann.Run(new RemoveRequests(new([gift.InstanceId]))));
        Assert.Equal($"[\"{gift.InstanceId}\"]", ann.Run(new RemoveRequests(new([gift.InstanceId]))));

        Assert.True(ann.AskFor(Rope, ben.Id));
        // The same thing may be asked for again after it was given, but an ask that is 25 hours
        // old can no longer be answered.
        Host.DeviceTime += TimeSpan.FromHours(25);
        Host.Step();
        Assert.False(ben.Give(Rope, ann.Id));  // too late
    }

    [Fact]
    public void ProfilesComeFromWhatPlayersPublish()
    {
        // Sam has no name, level 12 and two published numbers, which the scripts below must give
        // back.
        using var sam = OtherPlayer.Join(Services.Games.ServicesAddress, "", 12, ("Male", 1), ("Monsters", 3));
        // The script's result is JSON packed into a JSON string. This takes off the outer layer,
        // and callers parse the rest.
        string Script(string name, object? parameter) => JsonSerializer.Deserialize<string>(ann.Ask(new RunScript(name, JsonSerializer.Serialize(parameter)))!.Value!)!;
        var profile = JsonElement.Parse(Script("GetFullFriendProfile", sam.Id));
        Assert.Equal((12, 3, 1, 0), (profile.GetProperty("Level").GetInt32(), profile.GetProperty("Monsters").GetInt32(), profile.GetProperty("Male").GetInt32(), profile.GetProperty("FriendsNum").GetInt32()));
        Assert.Equal($"{{\"{sam.Id}\":12}}", Script("GetPlayersLevels", new[] { sam.Id }));
        Assert.Equal("1", Script("GetPlayerGender", sam.Id));
        Assert.Equal(12, JsonElement.Parse(Script("GetPlayerLevel", sam.Id)).GetProperty("Value").GetInt32());
        var proposed = JsonElement.Parse(Script("GetPeopleForInvite", null)).EnumerateArray().ToList();
        // Ben and Eve have names and are not the one who asks, so there is at least one to
        // propose.
        Assert.InRange(proposed.Count, 1, 8);
        Assert.DoesNotContain(proposed, p => p.GetProperty("ID").GetString() is { } id && (id == ann.Id || id == sam.Id));  // nameless players are not proposed
    }
}
