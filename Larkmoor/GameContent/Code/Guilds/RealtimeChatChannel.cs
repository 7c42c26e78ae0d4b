/*
 * Keeps one chat room's messages in memory and two counters in the game state, the newest known
 * number and the last seen one, whose difference is the unread count. Messages come in live
 * through OnGetMessages, or from the history that GetHistory requests, Read parses and Merge joins
 * in. Both ways skip numbers already held in Messages and can raise the version and the mark from
 * which the next history request starts. SendMessage posts to the history and returns the text,
 * which the caller has to publish.
 */
using System.Globalization;
using System.Text;
using Newtonsoft.Json;

namespace Larkmoor.Guilds;

/// <summary>One room of the chat: what was said there, and how much of it the player has not seen.</summary>
public sealed class RealtimeChatChannel
{
    private readonly string id, name, localizedChannelID;
    private readonly GenericData<int> version, lastSeenVersion;
    private bool connected, historyRetrieved;

    /// <summary>The number of the message up to which the history is complete here.</summary>
    private int complete;

    public RealtimeChatChannel(string id, string name, string localizedChannelID)
    {
        (this.id, this.name, this.localizedChannelID) = (id, name, localizedChannelID);
        var storage = CurrentGameState.Instance.GenericDataStorage;
        // Must come before lastSeenVersion, whose default copies it: a room without a stored seen
        // mark starts with 0 unread.
        version = storage.GetSafeData(VersionKey, static () => new GenericData<int>());
        lastSeenVersion = storage.GetSafeData(SeenKey, () => new GenericData<int>(version.Data));
    }

    /// <summary>What others have just said.</summary>
    public event Action<List<ChatMessage>>? OnNewMessages;
    public event Action? OnVersionUpdated;

    /// <summary>A look at the history has ended, well or not.</summary>
    public event Action? OnGotHistory;

    public List<ChatMessage> Messages { get; } = [];
    public bool IsBanned { get; set; }
    public string ID => id;
    public string Name => name;
    public string LocalizedChannelID => localizedChannelID;
    public bool Connected => connected;
    public bool IsReady => connected;
    public bool HistoryRetrieved => historyRetrieved;
    /// <summary>
    /// With version 57 and 50 seen, 7 are unread. CheckForNewMessages may set a lower version, so
    /// the result can be negative, which HasNewMessages treats as nothing new.
    /// </summary>
    public int NewMessagesCount => version.Data - lastSeenVersion.Data;
    public bool HasNewMessages => NewMessagesCount > 0;

    /// <summary>
    /// Both keys use the name, not the id, so a guild room under another name has its own counters.
    /// </summary>
    private string VersionKey => name + "ChatVersion";
    private string SeenKey => name + "LastChatVersion";

    /// <summary>Posts a message to the history.</summary>
    /// <param name="refused">The host has not taken it.</param>
    /// <returns>What is to be spoken; empty when the channel refuses.</returns>
    public string SendMessage(ChatMessage chatMessage, Action? refused = null)
    {
        if (IsBanned) return "";
        // Set before serializing, so that the posted text and the returned one both carry the
        // room.
        chatMessage.Channel = name;
        var text = Serialization.Serialize(chatMessage);
        // The text is returned before the host answers; a failure reaches the caller only later,
        // through refused.
        ServiceClient.PostForm(Address("OnChatMessagePublished"), text).Completed += request =>
        {
            if (request.Error == WebError.None) return;
            Log.Warn($"Failed to send message to history: {request.ErrorText}");
            refused?.Invoke();
        };
        return text;
    }

    /// <summary>Counts everything as seen.</summary>
    public void ResetSeenMessages()
    {
        lastSeenVersion.Data = version.Data;
        OnVersionUpdated?.Invoke();
    }

    /// <summary>
    /// Fetches just the newest number, no messages. A text that is not a number counts as 0.
    /// </summary>
    public void CheckForNewMessages() => ServiceClient.Get($"{Address("GetChatVersion")}&channel={Uri.EscapeDataString(name)}").Completed += request =>
    {
        if (request.Error == WebError.None)
        {
            version.Data = int.TryParse(request.Text, CultureInfo.InvariantCulture, out var number) ? number : 0;
            Log.Info($"Chat {name} version: {version.Data}");
        }
        // Raised after a failure too, with the former version kept.
        OnVersionUpdated?.Invoke();
    };

    /// <summary>Brings what is missing.</summary>
    public void GetHistory()
    {
        // Taken before the request, because the answer sets historyRetrieved. The first request
        // asks for a zipped history, later ones pass complete as the last known number.
        var first = !historyRetrieved;
        Log.Info($"Retrieving {(first ? "" : "last ")}history from {name}");
        ServiceClient.Get(first ? $"{Address("GetHistory")}&channel={Uri.EscapeDataString(name)}&limit={RealtimeChatController.MaxHistoryMessages}&format=zip"
            : $"{Address("GetLastHistory")}&channel={Uri.EscapeDataString(name)}&last_id={complete}&limit={RealtimeChatController.MaxHistoryMessages}").Completed += request =>
        {
            historyRetrieved = true;
            if (request.Error == WebError.None)
            {
                Log.Info($"Got {(first ? "" : "last ")}history from {name}");
                // Arguments are evaluated from left to right, so Read has set isFull before it is
                // passed on as dropOlder.
                Merge(Read(request.Text, first, out var isFull), dropOlder: isFull);
            }
            else Log.Warn($"Failed to get {(first ? "" : "last ")}history: {request.ErrorText}");
            OnGotHistory?.Invoke();
        };
    }

    public void OnGetMessages((string Text, int Number)[] messages)
    {
        var fresh = new List<ChatMessage>();
        foreach (var (text, number) in messages)
        {
            try
            {
                // Skips an empty message, a number below 1 and a number that Messages already
                // holds.
                if (Stored.Outside.Read<ChatMessage>(text) is not { } message || number < 1 || Messages.Exists(known => known.MessageID == number)) continue;
                message.MessageID = number;
                fresh.Add(message);
            }
            catch (JsonException e)
            {
                // A broken message costs only itself; the loop goes on with the next.
                Log.Warn($"Failed to read a message in {name}: {e.Message}");
            }
        }
        if (fresh.Count == 0) return;
        foreach (var message in fresh)
        {
            Messages.Add(message);
            // Moves only without a gap. From 41, message 42 makes it 42, but 44 then leaves it
            // there, so the next history request starts at 42 and can bring 43.
            if (message.MessageID == complete + 1) complete++;
            version.Data = Math.Max(version.Data, message.MessageID);
        }
        // Raised after the loop, so listeners find the messages and the version up to date.
        OnNewMessages?.Invoke(fresh);
        OnVersionUpdated?.Invoke();
    }

    /// <param name="newest">The channel's newest number; below 0 when the player may not listen.</param>
    public void OnSubscribed(int newest)
    {
        // 0 is a room without messages and still connects; -1 does not.
        connected = newest >= 0;
        if (newest <= version.Data) return;
        version.Data = newest;
        OnVersionUpdated?.Invoke();
    }

    /// <summary>
    /// Messages, complete and historyRetrieved stay, so GetHistory after a reconnection asks only
    /// for what follows complete.
    /// </summary>
    public void OnDisconnected() => connected = false;

    /// <summary>All that is held, for a complaint; the message complained of is marked.</summary>
    public string GetAllChatData(int accentedMessage)
    {
        var text = new StringBuilder();
        // A line reads "[Ann][A1]: { hello }", since doubled braces in an interpolated string give
        // single ones.
        foreach (var message in Messages)
            text.Append(message.MessageID == accentedMessage ? "#!!!# " : "").Append($"[{message.SenderDisplayName}][{message.SenderPlayfabID}]: {{ {message.TextMessage} }}\r\n");
        return text.ToString();
    }

    /// <summary>Forgets the channel for good.</summary>
    public void Leave()
    {
        var storage = CurrentGameState.Instance.GenericDataStorage;
        storage.RemoveData(VersionKey);
        storage.RemoveData(SeenKey);
        Dispose();
    }

    /// <summary>
    /// Leaves the stored counters alone, so a later channel of the same name finds them again
    /// unless Leave has removed them.
    /// </summary>
    public void Dispose()
    {
        connected = historyRetrieved = false;
        complete = 0;
        Messages.Clear();
        OnNewMessages = null;
        OnVersionUpdated = null;
    }

    /// <summary>
    /// The result already contains a query, so callers append further parameters with an ampersand.
    /// </summary>
    internal static string Address(string function) =>
        $"{ServiceClient.Addresses.FunctionsAddress}/api/{function}?code={Uri.EscapeDataString(ServiceClient.Addresses.ChatCodes.GetValueOrDefault(function, ""))}";

    /// <param name="dropOlder">There may be a hole before this history.</param>
    private void Merge(List<ChatMessage> history, bool dropOlder)
    {
        // The first and last entries are read below, so an empty list, which a failed Read also
        // gives, must stop here.
        if (history.Count == 0) return;
        // Holding 1 to 50 and getting a full answer of 101 to 300, 51 to 100 would be missing; 1
        // to 50 go, so the list has no hole there.
        if (dropOlder) Messages.RemoveAll(message => message.MessageID < history[0].MessageID);
        var known = Messages.Select(static message => message.MessageID).ToHashSet();
        Messages.AddRange(history.Where(message => !known.Contains(message.MessageID)));
        // Live messages may have come in while the request was under way, so appending alone would
        // not keep the order.
        Messages.Sort(static (a, b) => a.MessageID.CompareTo(b.MessageID));
        // Needs the sorted list, where the oldest stand in front: of 230 messages the first 30 go.
        if (Messages.Count > RealtimeChatController.MaxHistoryMessages) Messages.RemoveRange(0, Messages.Count - RealtimeChatController.MaxHistoryMessages);
        // Relies on Read's ascending order. Live messages beyond this history do not count here; a
        // later request brings them again, and they are skipped as known.
        complete = Math.Max(complete, history[^1].MessageID);
        version.Data = Math.Max(version.Data, complete);
    }

    /// <summary>The host lists the newest first; here it is the other way round.</summary>
    /// <param name="isFull">It has told as much as it tells at once.</param>
    private List<ChatMessage> Read(string text, bool packed, out bool isFull)
    {
        var messages = new List<ChatMessage>();
        isFull = false;
        try
        {
            var records = Stored.Outside.Read<List<ChatHistoryMessage>>(packed ? Zip.Decompress(text) : text) ?? [];
            // Counts the records before they are parsed, so unreadable ones cannot make a full
            // answer look short.
            isFull = records.Count >= RealtimeChatController.MaxHistoryMessages;
            foreach (var record in Enumerable.Reverse(records))
            {
                try
                {
                    // Empty data becomes the exception caught below, so that only this record is
                    // lost.
                    var data = Stored.Outside.Read<ChatHistoryMessageData>(record.MessageData) ?? throw new JsonException("It is empty.");
                    // Ticks become whole milliseconds by integer division: 25,000 ticks give 2.
                    messages.Add(new ChatMessage
                    {
                        Channel = name, SenderPlayfabID = record.SenderID, SenderDisplayName = record.SenderDisplayName, DateTime = record.Time.Ticks / TimeSpan.TicksPerMillisecond,
                        TextMessage = data.Text, chatMessageType = data.MessageType, ExtraData = data.ExtraData, MessageID = record.MessageID,
                    });
                }
                catch (JsonException e)
                {
                    Log.Warn($"Failed to deserialize message data for {record.ID}:  {e.Message}");
                }
            }
        }
        catch (Exception e) when (e is JsonException or FormatException or InvalidDataException)
        {
            Log.Warn($"Failed to deserialize history from {name}: {e.Message}");
        }
        return messages;
    }
}
