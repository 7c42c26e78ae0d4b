/*
 * Talks to the chat over raw WebSockets and plain HTTP requests, so that it can send what the
 * game's own client would not. The first test speaks the SignalR JSON protocol by hand and follows
 * two connections, one that keeps pinging and one that falls silent. The others post a line with a
 * player's session and check what a listener hears or what the history keeps.
 */
using System.Net;
using System.Net.WebSockets;
using System.Text;
using System.Text.Json;
using Larkmoor.Guilds;
using Larkmoor.Services;
using Newtonsoft.Json;

namespace Larkmoor.Tests;

/// <summary>What the chat makes of connections and lines that no game would send.</summary>
public sealed class ChatServiceTests : HostTest
{
    protected override ServicesOptions Options => base.Options with { ChatPings = TimeSpan.FromSeconds(2) };

    /// <summary>The host pings, so that nobody has to say something to hear the others, and lets those go who no longer answer.</summary>
    [Fact]
    public async Task WhoListensInSilenceStaysAndWhoIsGoneIsLetGo()
    {
        // SignalR ends each JSON message with the character U+001E, and type 6 is a ping.
        const string Ping = "{\"type\":6}\u001e";
        var cancel = TestContext.Current.CancellationToken;
        using var there = await Connect();
        using var gone = await Connect();
        await Say(gone, Ping);  // from now on it is expected to go on
        var end = CountPings();
        // Pings every 200 ms on the first connection until the silent one has ended, for about a
        // minute at most.
        for (var beats = 0; await Task.WhenAny(end, Task.Delay(200, cancel)) != end; beats++)
        {
            Assert.InRange(beats, 0, 300);
            await Say(there, Ping);
        }
        Assert.NotEqual(0, await end);
        // A completed call proves that this connection is still served. Pings have piled up unread
        // in the meantime and are skipped first.
        await Say(there, "{\"type\":1,\"invocationId\":\"1\",\"target\":\"Settle\",\"arguments\":[]}\u001e");
        var heard = Ping;
        while (heard == Ping) heard = await Hear(there);
        Assert.StartsWith("{\"type\":3,\"invocationId\":\"1\"", heard);

        async Task<int> CountPings()
        {
            var pings = 0;
            while (await Hear(gone) is { Length: > 0 } text)
                if (text == Ping) pings++;
            return pings;
        }

        async Task<WebSocket> Connect()
        {
            var socket = new ClientWebSocket();
            await socket.ConnectAsync(new Uri($"ws{Address["http".Length..]}/chat?access_token={(await LogIn()).Session}"), cancel);
            await Say(socket, "{\"protocol\":\"json\",\"version\":1}\u001e");
            Assert.Equal("{}\u001e", await Hear(socket));
            return socket;
        }

        Task Say(WebSocket socket, string text) => socket.SendAsync(Encoding.UTF8.GetBytes(text), WebSocketMessageType.Text, true, cancel);

        // A close frame has a count of 0 and so gives an empty text, the same as a broken
        // connection; CountPings ends on either.
        async Task<string> Hear(WebSocket socket)
        {
            var text = new byte[1000];
            try
            {
                return Encoding.UTF8.GetString(text, 0, (await socket.ReceiveAsync(text, cancel)).Count);
            }
            catch (WebSocketException)
            {
                return "";
            }
        }
    }

    /// <summary>The game reads names whatever their case, and of two it takes the last.</summary>
    [Fact]
    public async Task NobodySpeaksForOthers()
    {
        var (ann, eve) = (Join("Ann"), await LogIn());
        ann.Listen("global");
        // Of two names that differ in case the game would take the later and believe the line is
        // Ann's. The host must pass on Eve's id, no display name, an ordinary message type and its
        // own time, while ExtraData is kept.
        Assert.Equal(HttpStatusCode.OK, await Say($$"""
            {"Channel":"global", "SenderPlayfabID":"{{eve.PlayerId}}", "senderPlayfabID":"{{ann.Id}}", "senderdisplayname":"Ann", "DateTime":1, "datetime":9, "TextMessage":"true", "textMessage":"false",
            "chatmessagetype":"AdminChatMessage", "MessageID":7, "ExtraData":{"a":[1]} }
            """, eve.Session));
        ann.Settle();
        var heard = JsonConvert.DeserializeObject<ChatMessage>(ann.LastLine)!;
        Assert.Equal((eve.PlayerId, "", "true", ChatMessage.ChatMessageType.ChatMessage, Now.Ticks / TimeSpan.TicksPerMillisecond, "{\"a\":[1]}"),
            (heard.SenderPlayfabID, heard.SenderDisplayName, heard.TextMessage, heard.ChatMessageEnum, heard.DateTime, JsonConvert.SerializeObject(heard.ExtraData)));
    }

    /// <summary>
    /// Line breaks of several kinds become one blank each, and a carriage return with its line feed
    /// counts as one. A lone surrogate is no valid text and has the whole line refused, also inside
    /// ExtraData.
    /// </summary>
    [Theory]
    [InlineData("\"a\\nb\\u2028c\\r\\nd\\u0085e\\u000Bf\"", "a b c d e f")]
    [InlineData("\"a\", \"TextMessage\":\"b\"", "b")]
    [InlineData("\"a\", \"ExtraData\":{\"a\":1, \"a\":2}", "a")]
    [InlineData("\"\\ud800\"", null)]
    [InlineData("\"a\", \"ExtraData\":\"\\ud800\"", null)]
    [InlineData("null", null)]
    [InlineData("7", null)]
    public async Task ALineIsOneLineOrNone(string text, string? heard)
    {
        var eve = await LogIn();
        var status = await Say($$"""{"Channel":"global", "SenderPlayfabID":"{{eve.PlayerId}}", "TextMessage":{{text}} }""", eve.Session);
        var (_, history) = await Send(HttpMethod.Get, $"/api/GetLastHistory?channel=global&last_id=0&limit=9&code={Uri.EscapeDataString(Host.Games.ChatCodes["GetLastHistory"])}", null, eve.Session);
        // SingleOrDefault gives null if the history is empty and throws if it holds more than one
        // line.
        Assert.Equal((heard is null ? HttpStatusCode.BadRequest : HttpStatusCode.OK, heard), (status, JsonElement.Parse(history).EnumerateArray()
            .Select(static line => JsonElement.Parse(line.GetProperty("MessageData").GetString()!).GetProperty("Text").GetString()).SingleOrDefault()));
    }

}
