using System.Net.Http.Headers;
using System.Text.Json;
using Larkmoor.Services;
using Microsoft.AspNetCore.SignalR;
using Microsoft.AspNetCore.SignalR.Client;

namespace Larkmoor.Prepared;

/// <summary>
/// Another player on the same host, without a game: with a device and a session of its own, over the real connection. It does only what it is told.
/// </summary>
public sealed class OtherPlayer : IDisposable
{
    private readonly HttpClient client = new() { Timeout = TimeSpan.FromSeconds(30) };
    private readonly string address, device = $"other-{Guid.NewGuid():N}";

    private OtherPlayer(string address) => this.address = address.TrimEnd('/');

    public string Id { get; private set; } = "";
    public string Name { get; private init; } = "";

    /// <summary>Why the last call was refused, or the last function failed; none when it went well.</summary>
    public BackEndError? Refusal { get; private set; }

    /// <summary>Logs in as a new player who has made a name and some progress.</summary>
    public static OtherPlayer Join(string address, string name, int level = 1, params IEnumerable<(string Name, int Value)> statistics)
    {
        var player = new OtherPlayer(address) { Name = name };
        player.Return();
        if (name != "") player.Ask(new SetDisplayName(name));
        player.Run(new UpdateStatistics([.. statistics.Prepend(("Level", level)).Select(static s => new Statistic(s.Item1, s.Item2))]));
        return player;
    }

    /// <summary>Logs in again, as after some days.</summary>
    public void Return()
    {
        var login = Ask(new LoginWithDevice(device, "", "")) ?? throw new InvalidOperationException($"{Name} cannot log in: {Refusal}");
        Id = login.PlayerId;
        client.DefaultRequestHeaders.Authorization = new AuthenticationHeaderValue("Bearer", login.Session);
    }

    /// <summary>Makes any call; null when it is refused.</summary>
    public TAnswer? Ask<TAnswer>(Call<TAnswer> call) where TAnswer : class
    {
        using var body = new ByteArrayContent(Wire.Write(call));
        var (well, text) = Post($"/service/{call.GetType().Name}", body);
        return well ? Wire.Read<TAnswer>(text) : null;
    }

    /// <summary>Runs one of the game's functions; the default when it is refused.</summary>
    public TAnswer? Ask<TAnswer>(Function<TAnswer> function) => Run(function) is var answer && Refusal is null ? function.ReadAnswer(answer) : default;

    /// <summary>The same, with the answer as it travels.</summary>
    public string? Run<TAnswer>(Function<TAnswer> function)
    {
        var result = Ask(new RunFunction(function.GetType().Name, Id, function.WriteParameter()));
        if (result?.Error is { } error) Refusal = new(Enum.TryParse<BackEndCode>(error.Name, out var code) ? code : BackEndCode.FunctionFailed, error.Message);
        return result?.Value;
    }

    // Friends

    public string Code => PostForm("PLAYFAB_ID", Id);

    public bool Invite(string id) => Do(new InviteFriend(new(Id, id)));
    public bool Accept(string id) => Do(new AcceptFriendInvite(new(Id, id)));
    public bool Decline(string id) => Do(new DeclineFriendInvite(new(Id, id)));
    public bool Unfriend(string id) => Do(new RemoveFriend(new(Id, id)));

    /// <summary>Both become friends by this player's typing of the other's code.</summary>
    public bool AddByCode(string code)
    {
        Run(new AddFriend(PostForm("INVITE_CODE", code)));
        return Refusal is null;
    }

    /// <summary>Asks friends for a thing; false when somebody was not reached.</summary>
    public bool AskFor(string item, params string[] friends) => Send("request", item, friends);
    public bool Give(string item, params string[] friends) => Send("answer", item, friends);

    /// <summary>What others have asked of this player, or sent.</summary>
    public List<ItemInstance> Requests => Ask(new ReadInventory())!.Items;

    /// <summary>Sends another player a notice; false when the host refuses. It delivers to friends only, without a word to others.</summary>
    public bool Push(string id, string text, string functionsCode, bool withSession = true)
    {
        var push = JsonSerializer.Serialize(new { existing_android_channel_id = "social", contents = new { en = text }, headings = new { en = Name }, include_external_user_ids = new[] { id } });
        using var body = new StringContent(Uri.EscapeDataString(push));
        var session = client.DefaultRequestHeaders.Authorization;
        if (!withSession) client.DefaultRequestHeaders.Authorization = null;
        var (well, _) = Post($"/api/SendPush?code={Uri.EscapeDataString(functionsCode)}", body);
        client.DefaultRequestHeaders.Authorization = session;
        return well;
    }

    // Top lists

    /// <summary>Stands on a board with so many points.</summary>
    public bool Score(string board, int points) => Ask(new UpdateStatistics([new(board, points)]));

    // Guilds and inbox

    /// <summary>Founds a guild; its id, or "" when the host refuses.</summary>
    public string Found(string guild, bool closed = false, string language = "English") =>
        Ask(new CreateGuildAzureV5(new(guild, "", "", language, closed)))?.GroupID ?? "";

    /// <summary>0 when it went well.</summary>
    public int Join(string guild) => AnswerOf(new JoinGuildAzureV5(guild));
    public int AskToJoin(string guild) => AnswerOf(new JoinCloseGuildAzure(guild));
    public int FollowInvitation(string guild) => AnswerOf(new JoinCloseGuildImmediatelyAzure(guild));

    public GetMyGuildResponse Guild => Ask(new GetMyGuildAzureV6())!;

    /// <summary>The waiting messages: kind and text.</summary>
    public List<(long Id, string Kind, JsonElement Text)> Messages => [.. Ask(new CheckMessagesAzure())!.Select(static m => (m.ID, m.MessageType, JsonElement.Parse(m.GuildMessageString)))];

    // Chat

    private HubConnection? chat;

    /// <summary>What this player has heard since listening: sender and text.</summary>
    public List<string> Heard { get; } = [];

    /// <summary>The last line as it came.</summary>
    public string LastLine { get; private set; } = "";

    /// <summary>Opens the chat's connection in these rooms; false when one of them is closed to the player.</summary>
    public bool Listen(params string[] rooms)
    {
        chat ??= new HubConnectionBuilder().WithUrl($"{address}/chat", options =>
        {
            options.SkipNegotiation = true;
            options.Transports = Microsoft.AspNetCore.Http.Connections.HttpTransportType.WebSockets;
            options.Headers["Authorization"] = client.DefaultRequestHeaders.Authorization!.ToString();
        }).Build();
        if (chat.State == HubConnectionState.Disconnected)
        {
            chat.On<string, string, int>("Said", (_, text, _) =>
            {
                var line = JsonElement.Parse(LastLine = text);
                lock (Heard) Heard.Add($"{line.GetProperty("SenderDisplayName").GetString()}: {line.GetProperty("TextMessage").GetString()}");
            });
            chat.StartAsync().Wait();
        }
        return chat.InvokeAsync<int[]>("Subscribe", rooms).Result.All(static newest => newest >= 0);
    }

    /// <summary>Says something; false when the host will not have it.</summary>
    public bool Say(string room, string text, string kind = "ChatMessage", string? asWhom = null, string? extra = null)
    {
        if (chat is null) Listen();
        var message = JsonSerializer.Serialize(new { Channel = room, SenderPlayfabID = asWhom ?? Id, SenderDisplayName = Name, DateTime = ++said, TextMessage = text, chatMessageType = kind, ExtraData = extra });
        try
        {
            chat!.InvokeAsync("Publish", message).Wait();
            return true;
        }
        catch (AggregateException e) when (e.InnerException is HubException)
        {
            return false;
        }
    }

    /// <summary>Waits until all has come that was said so far.</summary>
    public void Settle() => chat!.InvokeAsync("Settle").Wait();

    private long said = DateTime.UtcNow.Ticks;

    public void Dispose()
    {
        chat?.DisposeAsync().AsTask().Wait();
        client.Dispose();
    }

    private int AnswerOf(Function<GuildAnswer> function) => Ask(function)?.ErrorCode ?? -1;

    private bool Do(Function<int> change) => Run(change) == "0";
    private bool Send(string type, string item, string[] friends) =>
        Ask(new SendRequest(new([.. friends], type, Id, item))) is null && Refusal is null;

    private string PostForm(string field, string value)
    {
        using var form = new FormUrlEncodedContent([new(field, value)]);
        var (well, text) = Post("/i/", form);
        return well ? System.Text.Encoding.UTF8.GetString(text) : "";
    }

    private (bool Well, byte[] Text) Post(string path, HttpContent body)
    {
        using var request = new HttpRequestMessage(HttpMethod.Post, address + path) { Content = body };
        using var answer = client.Send(request);
        using var text = new MemoryStream();
        answer.Content.ReadAsStream().CopyTo(text);
        Refusal = answer.IsSuccessStatusCode ? null : answer.StatusCode == System.Net.HttpStatusCode.BadRequest ? Wire.Read<BackEndError>(text.ToArray()) : new(BackEndCode.NoAnswer, $"{answer.StatusCode}");
        return (answer.IsSuccessStatusCode, text.ToArray());
    }
}
