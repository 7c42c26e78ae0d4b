/*
 * Ties the chat client to the rooms and keeps the state of the connection. Connect brings the
 * rooms up to date and starts the client, which answers through the IChatListener methods:
 * OnConnected subscribes to the rooms, and OnSubscribed reports success once all have accepted, or
 * failure at the first refusal. A line is sent twice, posted by its channel and published by the
 * client, while incoming ones go to the channel of that name. The events that callers wait for
 * depend on curState, so it has to change before the client is called or listeners are told.
 */
using Larkmoor.BackEnd;
using Larkmoor.Services;

namespace Larkmoor.Guilds;

/// <summary>The game's one connection to the chat, with its rooms, and who is not to be heard.</summary>
public sealed class RealtimeChatController : BaseLogicController, IChatListener
{
    public enum ConnectionState { Unknown = 0, Connecting = 1, Connected = 2, Disconnecting = 3, Disconnected = 4 }

    public const int MaxCharsCount = 200, MaxHistoryMessages = 200;
    private const string Version = "1.0";

    private static RealtimeChatController? instance;

    private readonly ChatClient chatClient;
    private readonly ChannelNamesProvider namesProvider;
    private readonly Dictionary<string, RealtimeChatChannel> channels = [];
    private readonly List<string> mutedPlayers;
    private Dictionary<string, string> postableChannelNames = [];
    /// <summary>
    /// Goes from Unknown or Disconnected to Connecting, Connected, Disconnecting and Disconnected;
    /// a failed attempt goes from Connecting straight to Disconnected.
    /// </summary>
    private ConnectionState curState;

    /// <summary>Counts the player's lines by the host's limit, with a little time added for their way there.</summary>
    private readonly Allowance lines = new(ChatRooms.MostLines, TimeSpan.FromSeconds(ChatRooms.MostLinesSeconds + 2), static () => TimeService.CurSystemTimeDTUTC);

    private RealtimeChatController(ChannelNamesProvider names)
    {
        namesProvider = names;
        mutedPlayers = CurrentGameState.Instance.GenericDataStorage.GetSafeData("RealtimeChat_MutedPlayers", static () => new List<string>());
        UpdateChannels();
        chatClient = new ChatClient(this);
        // InternalDispose takes off both handlers; otherwise the events would go on calling a
        // disposed client.
        InstancesManager.OnUpdate += chatClient.Service;
        InstancesManager.OnStartQuit += chatClient.Disconnect;
    }

    public static RealtimeChatController Instance => instance ??= new RealtimeChatController(new ChannelNamesProvider());
    public static bool IsExists => instance is not null;

    /// <summary>Whether all rooms are open.</summary>
    public event Action<bool>? OnChatConnected;
    public event Action? OnChatDisconnected;
    public event Action? OnVersionsUpdated;
    public event Action<string, bool>? OnPlayerMuteChanged;

    public ConnectionState State => curState;
    public ChannelNamesProvider NamesProvider => namesProvider;
    public IReadOnlyDictionary<string, RealtimeChatChannel> Channels => channels;
    public RealtimeChatChannel? GuildChannel => GetChannel(ChannelNamesProvider.Guild);

    /// <summary>Whether there are unread lines in a room where the player may speak.</summary>
    public bool HasNewMessages => postableChannelNames.Keys.Any(key => GetChannel(key)?.HasNewMessages == true);

    public RealtimeChatChannel? GetChannel(string key) => channels.GetValueOrDefault(key);

    public void Connect()
    {
        // Removes what ReConnect or the Disconnecting case below has added, so that one wish to
        // reconnect is not repeated at each later disconnection.
        OnChatDisconnected -= Connect;
        switch (curState)
        {
            case ConnectionState.Connecting: break;
            // Nothing changes, but a caller waiting for the event still gets its answer.
            case ConnectionState.Connected: Guard.Each(OnChatConnected, true); break;
            case ConnectionState.Disconnecting:
                Log.Info("Trying to connect during disconnecting");
                // The attempt is put off until OnDisconnected raises this event. Thanks to the
                // removal above, repeated calls leave one handler.
                OnChatDisconnected += Connect;
                break;
            default:
                curState = ConnectionState.Connecting;
                // OnConnected subscribes to whatever rooms exist then, and one refused room fails
                // the whole attempt, so they are refreshed first.
                UpdateChannels();
                chatClient.Connect(ServiceClient.Addresses.ChatId, Version, PlayfabController.Instance.playFabID);
                break;
        }
    }

    /// <summary>Connects anew, so that the player hears the rooms that there are by now.</summary>
    public void ReConnect()
    {
        if (curState != ConnectionState.Connected) return;
        OnChatDisconnected -= Connect;
        // Disconnect leads to OnDisconnected, which raises this event and so calls Connect.
        // Removing first keeps the handler single.
        OnChatDisconnected += Connect;
        Disconnect();
    }

    public void Disconnect()
    {
        if (curState is not (ConnectionState.Connecting or ConnectionState.Connected)) return;
        // Set before the client is told, so that OnDisconnected finds Disconnecting and raises
        // OnChatDisconnected; from Connecting it would report a failed connection instead.
        curState = ConnectionState.Disconnecting;
        chatClient.Disconnect();
    }

    /// <summary>False when nobody would hear it.</summary>
    /// <param name="refused">Comes later, when the host has not taken the message: the player may not speak there any more.</param>
    public bool SendMessage(RealtimeChatChannel channel, ChatMessage message, Action? refused = null)
    {
        if (!CanSend(channel)) return false;
        var ways = 2;  // it is posted and spoken, and one of them is enough
        var text = channel.SendMessage(message, Fail);
        if (text.Length == 0) return false;
        chatClient.Publish(text, Fail);
        // Counts only lines that were handed over. MustPause asks with the same key, but nothing
        // here does, so a caller that wants to respect the limit asks it first.
        lines.Use("");
        return true;

        void Fail()
        {
            // The first failure leaves 1 and stays silent; the second gives 0 and calls refused.
            if (--ways == 0) refused?.Invoke();
        }
    }

    /// <summary>The player has said so much that the host takes no more for a moment.</summary>
    public bool MustPause => lines.IsSpent("");

    /// <summary>
    /// The pattern also fails for null, so a missing room gives false.
    /// </summary>
    public bool CanSend(RealtimeChatChannel channel) => curState == ConnectionState.Connected && channel is { IsReady: true, IsBanned: false };

    /// <summary>Counts what was said meanwhile; needs no connection.</summary>
    public void CheckForNewMessages()
    {
        // Comes first, so that a room the player has left is not asked about and a new one is.
        UpdateChannels();
        foreach (var channel in channels.Values) channel.CheckForNewMessages();
    }

    public bool IsPlayerMuted(string playerID) => mutedPlayers.Contains(playerID);

    public void MutePlayer(string playerID)
    {
        // Keeps each added player in the list once, so that a single Remove unmutes.
        if (IsPlayerMuted(playerID)) return;
        mutedPlayers.Add(playerID);
        OnPlayerMuteChanged?.Invoke(playerID, true);
    }

    public void UnMutePlayer(string playerID)
    {
        // Silent when the player was not muted.
        if (mutedPlayers.Remove(playerID)) OnPlayerMuteChanged?.Invoke(playerID, false);
    }

    /// <param name="onComplete">Gets the empty text when there is no translation.</param>
    public void Translate(ChatMessage message, Action<string> onComplete)
    {
        Analytics.SendEvent("ChatMessageTranslate");
        // Answered at once, without a request.
        if (message.MessageID == -1) onComplete("");
        else
        {
            AzureManager.Translate(message.TextMessage, text =>
            {
                // Stored before the callback, so the message already carries its translation when
                // the listener runs.
                message.TranslatedText = text;
                onComplete(text);
            });
        }
    }

    /// <summary>For moderators.</summary>
    public void RemoveMessage(ChatMessage message, Action<bool> onComplete)
    {
        if (message.MessageID == -1)
        {
            onComplete(false);
            return;
        }
        Log.Info($"Remove message {message.MessageID} from {message.Channel}");
        ServiceClient.Get($"{RealtimeChatChannel.Address("RemoveMessage")}&channel={Uri.EscapeDataString(message.Channel ?? "")}&mid={message.MessageID}").Completed += request =>
        {
            if (request.Error != WebError.None) Log.Info($"Failed to remove message from {message.Channel} with id {message.MessageID}: {request.ErrorText}");
            onComplete(request.Error == WebError.None);
        };
    }

    /// <summary>Leaves every room.</summary>
    public void Reset()
    {
        Disconnect();
        // Leave also removes the stored counters. The next UpdateChannels builds the rooms again.
        foreach (var channel in channels.Values) channel.Leave();
        channels.Clear();
    }

    protected override void InternalDispose()
    {
        Disconnect();
        OnChatConnected = null;
        OnChatDisconnected = null;
        OnVersionsUpdated = null;
        OnPlayerMuteChanged = null;
        // Dispose, not Leave: the stored counters have to outlast this instance.
        foreach (var channel in channels.Values) channel.Dispose();
        InstancesManager.OnUpdate -= chatClient.Service;
        InstancesManager.OnStartQuit -= chatClient.Disconnect;
        chatClient.Dispose();
        instance = null;
    }

    private void UpdateChannels()
    {
        postableChannelNames = namesProvider.GetPostableChannels().ToDictionary(static channel => channel.Key, static channel => channel.Name);
        var names = namesProvider.GetChannelNames();
        // A guild that was left, or changed: the host would refuse its room, and with it the connection.
        foreach (var key in channels.Keys.Where(key => !names.Contains((key, channels[key].Name))).ToList())
        {
            // The loop runs over a copy made by ToList, so entries can be removed here. Key and
            // name are compared together: a guild room renamed from g1 to g2 is left here and made
            // anew below.
            channels[key].Leave();
            channels.Remove(key);
        }
        // The filter is evaluated as the loop goes, so a key listed twice still gets one channel.
        foreach (var (key, name) in names.Where(channel => !channels.ContainsKey(channel.Key)))
        {
            var channel = new RealtimeChatChannel(key, name, namesProvider.GetLocalizedID(key));
            // The event is read at each call, so those who subscribe to the controller later are
            // reached too.
            channel.OnVersionUpdated += () => Guard.Each(OnVersionsUpdated);
            channels[key] = channel;
        }
    }

    void IChatListener.OnConnected()
    {
        Log.Info("OnConnected");
        // Subscribes by name, not by key; the answers and messages are matched by name as well.
        chatClient.Subscribe([.. channels.Values.Select(static channel => channel.Name)]);
    }

    void IChatListener.OnSubscribed(string[] names, int[] results)
    {
        Log.Info($"OnSubscribed to {string.Join(' ', names)}: {string.Join(' ', results)}");
        // Pairs names and results by position: a, b with 12, -1 means that a is open and b
        // refused.
        foreach (var (name, newest) in names.Zip(results))
        {
            if (channels.Values.FirstOrDefault(channel => channel.Name == name) is not { } channel) continue;
            channel.OnSubscribed(newest);
            if (newest >= 0) continue;
            if (channel == GuildChannel) GuildsController.Instance.GetMyGuild(null, null);  // whoever was dismissed learns it now, and then has the other rooms
            if (curState != ConnectionState.Connecting) return;
            // Set before the client is disconnected, so that OnDisconnected finds Disconnected and
            // raises nothing; listeners hear of the failure once, from here.
            curState = ConnectionState.Disconnected;
            chatClient.Disconnect();
            Guard.Each(OnChatConnected, false);
            return;
        }
        // An answer may cover only some of the rooms; success waits until the last one is
        // connected.
        if (curState != ConnectionState.Connecting || !channels.Values.All(static channel => channel.Connected)) return;
        curState = ConnectionState.Connected;
        Guard.Each(OnChatConnected, true);
    }

    void IChatListener.OnDisconnected()
    {
        Log.Info("OnDisconnected");
        foreach (var channel in channels.Values) channel.OnDisconnected();
        var before = curState;
        // Changed before the events, so that Connect, when it listens to OnChatDisconnected, finds
        // Disconnected and starts a new attempt.
        curState = ConnectionState.Disconnected;
        if (before == ConnectionState.Connecting) Guard.Each(OnChatConnected, false);
        else if (before != ConnectionState.Disconnected) Guard.Each(OnChatDisconnected);
    }

    void IChatListener.OnGetMessages(string channelName, (string Text, int Number)[] messages) =>
        channels.Values.FirstOrDefault(channel => channel.Name == channelName)?.OnGetMessages(messages);
}
