/*
 * Runs the chat page from Init to DeInit: it connects, shows the last room in messagesFeed and
 * retries lost connections in StayConnected. SelectChannel is the way into a room, from the
 * selector as well as after a reconnect. Text and stickers go out through AskBan, which waits for
 * a fresh ban check before the feed sends them. That check has a single handle, shared by both, so
 * a new one or a change of room drops the message that waits.
 */
using Larkmoor.BackEnd;
using Larkmoor.Options;

namespace Larkmoor.Guilds;

/// <summary>The chat's page: its rooms, what is said there, and a line to answer. While it is open it keeps the connection alive.</summary>
public sealed class ChatTabV2 : GuildTab
{
    private const float RetrySeconds = 3;

    public SceneObject? loading, inputControls, readOnlyLabel, templatesRoot;
    public Button? sendButton;
    public TextInput? messageInput;
    public ChoiceList? channelSelector;
    public ChatScrollV2? messagesFeed;
    public ChatStickersPanel? ChatStickersPanel;

    private GenericData<string>? lastChannel;
    private object? banCheckHandler;

    /// <summary>Where the player was last.</summary>
    public string LastChannel { get => Last.Data; set => Last.Data = value; }

    private GenericData<string> Last => lastChannel ??=
        CurrentGameState.Instance.GenericDataStorage.GetSafeData("ChatTab_LastChannel", static () => new GenericData<string>(Chat.NamesProvider.GetUserDefaultChannel()));

    private static RealtimeChatController Chat => RealtimeChatController.Instance;
    private bool IsReady => messagesFeed!.Channel is { Connected: true, HistoryRetrieved: true };

    public override void Init()
    {
        templatesRoot!.Active = false;
        ChatStickersPanel!.Init();
        ChatStickersPanel.Hide();
        // Subscribed before Connect, so a connection that stands at once is not missed.
        Chat.OnChatConnected += OnChatConnected;
        Chat.OnVersionsUpdated += UpdateBadges;
        Guilds.OnGuildChanged += OnGuildInfoChanged;
        Chat.Connect();
        SelectChannel(LastChannel);
        StartRoutine(StayConnected());
        OnMessageChanged();
    }

    private IEnumerator<Wait> StayConnected()
    {
        var waited = 0f;
        while (RealtimeChatController.IsExists)  // another account ends it before the windows
        {
            loading!.Active = !IsReady;
            OnMessageChanged();
            // Counts real seconds without a connection; another state sets it back to 0. Without
            // internet it goes on growing, so the retry follows as soon as the network is back.
            waited = Chat.State is RealtimeChatController.ConnectionState.Disconnected or RealtimeChatController.ConnectionState.Unknown ? waited + Clock.RealDelta : 0;
            if (waited > RetrySeconds && Extensions.CheckInternet())
            {
                waited = 0;
                Chat.Connect();
            }
            yield return Wait.NextFrame;
        }
    }

    /// <summary>Fetches what was said while there was no connection.</summary>
    private void OnChatConnected(bool connected)
    {
        if (!connected) return;
        // The open room stays and fetches its history again; if Chat now holds another object for
        // it, the room is opened anew.
        if (Chat.GetChannel(LastChannel) is { } channel && channel == messagesFeed!.Channel) channel.GetHistory();
        else SelectChannel(LastChannel);
    }

    private void OnGuildInfoChanged() => Chat.ReConnect();

    /// <summary>Opens a room; one that there is no more gives way to that of the player's language, or to the one for all.</summary>
    public void SelectChannel(string id)
    {
        var channel = Chat.GetChannel(id) ?? Chat.GetChannel(Chat.NamesProvider.GetUserDefaultChannel()) ?? Chat.GetChannel(ChannelNamesProvider.Global)!;
        // Stores the room that was really found, so a lost one is not looked for again.
        LastChannel = channel.ID;
        // What has not gone out yet was meant for the room before.
        GlobalHandles.CloseHandle(banCheckHandler);
        ChatStickersPanel!.Hide();
        messagesFeed!.Init(this, channel);
        (inputControls!.Active, readOnlyLabel!.Active) = (messagesFeed.IsPostable, !messagesFeed.IsPostable);
        UpdateBadges();
    }

    public void OnChannelChanged()
    {
        if (channelSelector!.ChosenData is RealtimeChatChannel channel && channel.ID != LastChannel) SelectChannel(channel.ID);
    }

    /// <summary>Names the rooms, with what is unread there.</summary>
    public void UpdateBadges()
    {
        // Rebuilding an open list would change it under the player's hand, so this call is skipped
        // and the alert with it.
        if (ChoiceList.AnyOpen) return;
        channelSelector!.Clear();
        var (i, chosen) = (0, -1);
        foreach (var (id, channel) in Chat.Channels)
        {
            channelSelector.Add(channel.HasNewMessages ? $"{channel.LocalizedChannelID} ({channel.NewMessagesCount.ToText()})" : channel.LocalizedChannelID, channel);
            if (id == LastChannel) chosen = i;
            i++;
        }
        if (chosen >= 0) channelSelector.Choose(chosen, false);
        Book?.UpdateChatAlert();
    }

    public bool CanSend() => messageInput!.Text.Length is > 0 and <= RealtimeChatController.MaxCharsCount && Chat.State == RealtimeChatController.ConnectionState.Connected;

    public void OnMessageChanged() => sendButton!.Enabled = IsReady && CanSend();

    public void OnSendMessageClick()
    {
        // A second click while the check is running is ignored; otherwise it would close that
        // check and start over.
        if (!IsReady || !CanSend() || GlobalHandles.IsHandleActive(banCheckHandler)) return;
        // Taken now, as the player can type on: if Hi has become Hi there by the time of sending,
        // Hi goes out and the rest stays in the box.
        var text = messageInput!.Text;
        AskBan(() =>
        {
            // What was typed since is the next line.
            if (messagesFeed!.SendChatMessage(text, ChatMessage.ChatMessageType.ChatMessage, GiveBack) && messageInput.Text.StartsWith(text, StringComparison.Ordinal)) messageInput.Text = messageInput.Text[text.Length..];
            OnMessageChanged();
        });

        void GiveBack()
        {
            // Puts the refused text before what was typed since; TrimEnd removes the space when
            // the box was empty.
            if (this.Exists) messageInput.Text = $"{text} {messageInput.Text}".TrimEnd();
        }
    }

    /// <summary>Asks the host anew whether the player is banned from the chat, and goes on once that is known.</summary>
    internal void AskBan(Action then)
    {
        GlobalHandles.CloseHandle(banCheckHandler);
        banCheckHandler = PlayfabController.Instance.CheckBanFromChat(read =>
        {
            // A true read tells that the check succeeded, not that the player may speak;
            // SendChatMessage tests the ban itself.
            if (read && this.Exists) then();
        });
    }

    public void OnShowStickerPanelClick() => messagesFeed!.OnStickersClick();

    public void ReplyTo(ChatMessage message)
    {
        messageInput!.Text = $"@{message.SenderDisplayName}, ";
        UIEvents.Selected = messageInput.SceneObject;
    }

    public void ComplainOn(ChatMessage message) => Mail.SendChatComplain($"Complaint in a chat about {message.SenderDisplayName}[{message.SenderPlayfabID}]", "",
        Zip.CompressToString(messagesFeed!.Channel!.GetAllChatData(message.MessageID)));

    public override void DeInit(bool destroy)
    {
        // Stopped before Disconnect, or StayConnected could take it for a lost connection and
        // connect again.
        StopRoutines();
        GlobalHandles.CloseHandle(banCheckHandler);
        if (GuildsController.IsExists) Guilds.OnGuildChanged -= OnGuildInfoChanged;
        if (RealtimeChatController.IsExists)
        {
            Chat.OnChatConnected -= OnChatConnected;
            Chat.OnVersionsUpdated -= UpdateBadges;
            Chat.Disconnect();
        }
        messagesFeed?.DeInit(destroy);
    }
}
