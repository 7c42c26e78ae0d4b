/*
 * Checks the chat's controller and its rooms without a window, with the game and other players
 * connected to one services host. The constructor loads the game, waits for the login, lets Ann
 * join and empties the chat tables, so that numbering in each test starts at 1. Connect and
 * History wrap the two requests the game makes, and Texts shows the public room as numbers and
 * words. The tests look at how live lines and fetched history merge, at rooms of guilds, at
 * unreadable payloads and at what the host turns down.
 */
using Larkmoor.Guilds;
using Larkmoor.Prepared;
using Larkmoor.Services;

namespace Larkmoor.Tests;

/// <summary>The game and others talk over one host.</summary>
public sealed class ChatTests : GameTest
{
    private readonly OtherPlayer ann;

    public ChatTests()
    {
        Load();
        Assert.True(Host.StepUntil(static () => PlayfabController.Instance.Logged, 1000));
        ann = OtherPlayer.Join(Services.Games.ServicesAddress, $"Ann{Guid.NewGuid():N}"[..12]);
        Services.Database.Run("DELETE FROM chat");
        // The newest number of each room is kept here, apart from the lines, so deleting the lines
        // alone would not restart the count.
        Services.Database.Run("DELETE FROM chat_rooms");
    }

    private static RealtimeChatController Chat => RealtimeChatController.Instance;
    private static RealtimeChatChannel Square => Chat.GetChannel("global")!;
    private static ChatMessage Line(string text) => new() { SenderPlayfabID = PlayfabController.Instance.playFabID, TextMessage = text, DateTime = TimeService.CurSystemTimeUTC };
    /// <summary>
    /// Number and words run together, as in "2hello 3hi", so one comparison covers order, gaps and
    /// doubles.
    /// </summary>
    private static string Texts => string.Join(' ', Square.Messages.Select(static m => $"{m.MessageID}{m.TextMessage}"));

    public override void Dispose()
    {
        ann.Dispose();
        base.Dispose();
    }

    /// <summary>
    /// Each wait is bounded, and the state reached is given as the failure's text, since a refusal
    /// also ends in a state.
    /// </summary>
    private void Connect()
    {
        Chat.Connect();
        Assert.True(Host.StepUntil(static () => Chat.State == RealtimeChatController.ConnectionState.Connected, 600), $"{Chat.State}");
    }

    /// <summary>
    /// Listens before it asks, so that an answer given at once is not missed. Removing Got works
    /// although a new delegate is made, because delegates with the same target and method are
    /// equal.
    /// </summary>
    private void History()
    {
        var got = false;
        void Got() => got = true;
        Square.OnGotHistory += Got;
        Square.GetHistory();
        Assert.True(Host.StepUntil(() => got, 600));
        Square.OnGotHistory -= Got;
    }

    [Fact]
    public void WordsGoBothWaysAndAreNumberedOnce()
    {
        ann.Listen("global");
        ann.Say("global", "early");
        Connect();
        // A line said before the connection is counted as new, but is not yet in the list; it
        // comes with the history.
        Assert.Equal((1, true), (Square.NewMessagesCount, Chat.HasNewMessages));
        Assert.True(Chat.SendMessage(Square, Line("hello")));
        Host.Step(10);
        ann.Say("global", "hi");
        Host.Step(10);
        Assert.Equal("2hello 3hi", Texts);
        History();
        Assert.Equal("1early 2hello 3hi", Texts);  // once, though spoken and posted
        Assert.Equal(3, ann.Heard.Count);
        Square.ResetSeenMessages();
        Assert.False(Chat.HasNewMessages);
    }

    [Fact]
    public void WhatWasSaidMeanwhileIsNotMissing()
    {
        ann.Say("global", "a");
        Connect();
        History();
        Chat.Disconnect();
        Host.Step(10);
        for (var i = 0; i < 5; i++) ann.Say("global", "b");
        Connect();
        // This one arrives live as number 7 while the game has nothing after number 1. The history
        // then has to fill the hole in the middle, 2 to 6, and not merely add to an end.
        ann.Say("global", "c");
        Host.Step(10);
        History();
        Assert.Equal("1a 2b 3b 4b 5b 6b 7c", Texts);
    }

    /// <summary>More than the host tells at once, and one line that nobody can read.</summary>
    [Fact]
    public void AfterALongAbsenceNoneOfTheNewestIsMissing()
    {
        ann.Say("global", "a");
        ann.Say("global", "b");
        Connect();
        History();
        Chat.Disconnect();
        Host.Step(10);
        // The query starts at 3, after Ann's two lines, and counts up to 252. These rows do not
        // pass through the host's numbering, so the room's newest number is set by hand below.
        Services.Database.Run("""
            WITH RECURSIVE n(id) AS (SELECT 3 UNION ALL SELECT id + 1 FROM n WHERE id < 252)
            INSERT INTO chat (channel, id, sender, name, time, sent, kind, text) SELECT 'global', id, $1, 'Ann', $2, id, 'ChatMessage', 'c' FROM n
            """, ann.Id, DateTime.UtcNow.Ticks);
        Services.Database.Run("UPDATE chat_rooms SET newest = 252 WHERE name = 'global'");
        Connect();
        History();
        // The room keeps 200 lines: 252 - 200 + 1 = 53, so 53 to 252 remain and the lines from
        // before the absence are gone.
        Assert.Equal(Enumerable.Range(53, 200), Square.Messages.Select(static message => message.MessageID));
    }

    [Fact]
    public void ANewGuildIsANewRoomAndAFormerOneNone()
    {
        var guild = ann.Found($"Room {Guid.NewGuid():N}"[..20]);
        // The game claims a guild in which the host does not count the player, and the whole
        // connection fails, not just that room. Without the claim it succeeds and there is no
        // guild room.
        GuildsController.Instance.CurrentGuildData = new GuildRow { GroupID = guild };  // the host does not know it
        Chat.Connect();
        Assert.True(Host.StepUntil(static () => Chat.State == RealtimeChatController.ConnectionState.Disconnected, 600));
        GuildsController.Instance.CurrentGuildData = null;
        Connect();
        Assert.Null(Chat.GuildChannel);
        GuildsController.Instance.JoinGuild(guild, null, null);
        Assert.True(Host.StepUntil(() => GuildsController.Instance.CurrentGuildID == guild, 600));
        Chat.ReConnect();
        // The state was Connected before this too, so the reconnection gets a few steps to begin
        // before the wait reads it.
        Host.Step(5);
        Assert.True(Host.StepUntil(static () => Chat.State == RealtimeChatController.ConnectionState.Connected, 600));
        Assert.True(ann.Say(guild, "welcome"));
        Host.Step(10);
        Assert.Equal("welcome", Assert.Single(Chat.GuildChannel!.Messages).TextMessage);
    }

    /// <summary>Anybody may send anything: what cannot be read is left out, and creates nothing.</summary>
    [Fact]
    public void UnreadablePayloadsAreSkipped()
    {
        // Number 2 comes twice, first unreadable and then readable: what is skipped must not use
        // up its number. The last payload names a type of the game in "$type", and reading it must
        // not create one.
        Square.OnGetMessages([("""{ "TextMessage": "good" }""", 1), ("xx", 2), ($$"""{ "TextMessage": "too", "ExtraData": { "$type": "{{typeof(SceneObject).AssemblyQualifiedName}}" } }""", 2)]);
        Assert.Equal("1good 2too", Texts);
        Assert.IsNotType<SceneObject>(Square.Messages[1].ExtraData);
        // Null means that no answer has come, and Assert.False fails on it. No step follows the
        // call, so the refusal of an empty message has to come at once.
        bool? removed = null;
        Chat.RemoveMessage(new ChatMessage(), answer => removed = answer);
        Assert.False(removed);
    }

    [Fact]
    public void TheHostKeepsOrder()
    {
        using var eve = OtherPlayer.Join(Services.Games.ServicesAddress, "Eve" + Guid.NewGuid().ToString("N")[..8]);
        var guild = ann.Found($"Room {Guid.NewGuid():N}"[..20]);
        Assert.True(ann.Listen(guild));
        Assert.False(eve.Listen(guild));
        // In order: a guild she is not in, a room that does not exist, another player's id as
        // sender, the administrators' kind of message, 201 letters, and an item that is no
        // sticker.
        Assert.Equal((false, false, false, false, false, false), (eve.Say(guild, "let me in"), eve.Say("nowhere", "x"), eve.Say("global", "x", asWhom: ann.Id), eve.Say("global", "x", "AdminChatMessage"),
            eve.Say("global", new string('x', 201)), eve.Say("global", "Items.Keys.Rope", "StickerChatMessage")));
        // A name among the stickers is enough for the host, even if no such sticker exists; the
        // page deals with those.
        Assert.True(eve.Say("global", "Items.ChatStickers.None", "StickerChatMessage"));
        Services.Database.Run("INSERT INTO statistics (account, name, value) VALUES ($1, 'BanFromChat', 1)", eve.Id);
        Assert.False(eve.Say("global", "still here"));

        Services.Moderators.Add(ann.Id);
        using var moderator = OtherPlayer.Join(Services.Games.ServicesAddress, "");
        eve.Join(guild);
        // The ban from above stops Eve's speaking, not her listening.
        Assert.True(eve.Listen(guild));
        ann.Run(new KickMemberAzureV5(new GuildMember { Id = eve.Id }));
        // Eve was let in to listen and has not left by herself, so the dismissal must also end
        // what she hears.
        Assert.True(ann.Say(guild, "gone"));
        Assert.DoesNotContain(eve.Heard, static line => line.Contains("gone"));
    }
}
