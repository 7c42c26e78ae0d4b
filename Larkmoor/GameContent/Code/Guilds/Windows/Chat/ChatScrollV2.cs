/*
 * Builds and keeps the list of chat lines for one room. Init detaches the room before, subscribes
 * to the new one and asks for its history; ShowHistory rebuilds the list, and OnNewMessages adds
 * to its end. A line goes through Take, its own Init and Place, in that order, since its place
 * depends on the heights above it and bottom on its own; Measure then tells the scroll view the
 * new extent. Sent messages appear at once and are taken back if the host refuses them.
 * gameObjects, top and bottom must change together.
 */
using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.Models;
using Kind = Larkmoor.Guilds.ChatMessage.ChatMessageType;

namespace Larkmoor.Guilds;

/// <summary>
/// What is said in one room, the newest below. Each line keeps its place, so that nothing moves under the reader when old ones go and new ones come.
/// </summary>
public sealed class ChatScrollV2 : MonoBehaviourEx
{
    private const int MaxMessagesInstances = 200, Gap = 8, Near = 90;

    public ScrollView? scrollView;
    public SceneObject? scrollDownButton, emptyLabel;
    public PoolManagerEx? poolManager;
    public ChatStickersPanel? chatStickersPanel;

    /// <summary>One for each kind of line.</summary>
    public List<ChatLine> chatTemplates = [];

    /// <summary>
    /// From top to bottom, with the date lines among the messages, so an index here is not an index
    /// into Channel.Messages.
    /// </summary>
    private readonly List<ChatLine> gameObjects = [];
    /// <summary>
    /// Time of the message that brought the last date line; MinValue makes the next message bring a
    /// new one.
    /// </summary>
    private DateTime lastMessageTime;
    private ChatTabV2? host;
    private ChatMessageMenuView? messageMenuView;

    // Where the lines begin and end.
    private float top, bottom;

    public RealtimeChatChannel? Channel { get; private set; }
    public int Lines => gameObjects.Count;

    /// <summary>The player may speak here.</summary>
    public bool IsPostable => GuildsController.FromAdminTool || Channel is { } room && Chat.NamesProvider.GetPostableChannels().Exists(known => known.Key == room.ID);

    private static RealtimeChatController Chat => RealtimeChatController.Instance;
    private static string Own => PlayfabController.Instance.playFabID;
    private UIPanel Panel => scrollView!.Panel;

    /// <summary>How far below the view the last line ends.</summary>
    private float Below => Panel.ClipCenter.Y + Panel.ClipOffset.Y - Panel.ClipSize.Y / 2 - bottom;

    public void Init(ChatTabV2 tab, RealtimeChatChannel channel)
    {
        DeInit(false);
        (host, Channel) = (tab, channel);
        channel.OnNewMessages += OnNewMessages;
        channel.OnGotHistory += ShowHistory;
        Panel.ClipMoved += OnScrollPosChanged;
        emptyLabel!.Active = false;
        // Asked last, so that an answer that comes at once finds the handler in place.
        channel.GetHistory();
    }

    public void DeInit(bool destroy)
    {
        if (Channel is { } channel)
        {
            channel.OnNewMessages -= OnNewMessages;
            channel.OnGotHistory -= ShowHistory;
        }
        Channel = null;
        if (destroy) return;
        Panel.ClipMoved -= OnScrollPosChanged;
        Clear();
    }

    private void Clear()
    {
        foreach (var line in gameObjects) line.Push();
        gameObjects.Clear();
        lastMessageTime = DateTime.MinValue;
        // Y falls from line to line, so an empty list begins and ends at the upper edge of the
        // view: centre 0 and height 600 give 300.
        top = bottom = Panel.ClipCenter.Y + Panel.ClipSize.Y / 2;
        Measure();
        scrollView!.ResetPosition();
    }

    private void ShowHistory()
    {
        // A history can arrive again after a reconnect, and without this its messages would stand
        // twice.
        Clear();
        foreach (var message in Channel!.Messages) AddMessage(message);
        emptyLabel!.Active = gameObjects.Count == 0;
        Measure();
        ScrollDown();
    }

    private void OnNewMessages(List<ChatMessage> messages)
    {
        // Measured before lines are added, since they lower bottom. With centre 0, offset -400,
        // height 600 and bottom -760, Below is 0 - 400 - 300 + 760 = 60, near enough to follow.
        var follows = Below < Near && !messageMenuView.Exists;
        foreach (var message in messages)
            if (message.SenderPlayfabID != Own) AddMessage(message);  // own words stand there already
        emptyLabel!.Active = gameObjects.Count == 0;
        Measure();
        if (follows) ScrollDown();
        else OnScrollPosChanged(Panel);
    }

    private void AddMessage(ChatMessage message)
    {
        while (gameObjects.Count >= MaxMessagesInstances)
        {
            top -= gameObjects[0].Height + Gap;
            gameObjects[0].Push();
            gameObjects.RemoveAt(0);
        }
        var time = TimeService.DateTimeFromMillisecondsUTC(TimeService.IsDate(message.DateTime) ? message.DateTime : 0);
        if (time.Date != lastMessageTime.Date || gameObjects.Count == 0)
        {
            lastMessageTime = time;
            ((DateChatLine)Take(ChatLineType.Date)).Init(time.ToLocalTime());
            Place(gameObjects.Count - 1);
        }
        Take(TypeOf(message)).Init(message);
        Place(gameObjects.Count - 1);
    }

    private static ChatLineType TypeOf(ChatMessage message)
    {
        var (isOwn, isTranslated) = (message.SenderPlayfabID == Own, message.TranslatedText.Length > 0);
        // The kind of message counts first, then its speaker: a translated text from another
        // player gives TranslatedOut, while the player's own stays ChatIn even with a translation.
        return message.ChatMessageEnum switch
        {
            Kind.AdminChatMessage => isTranslated ? ChatLineType.TranslatedAdmin : ChatLineType.Admin,
            Kind.StickerChatMessage => isOwn ? ChatLineType.StickerIn : ChatLineType.StickerOut,
            _ => isOwn ? ChatLineType.ChatIn : isTranslated ? ChatLineType.TranslatedOut : ChatLineType.ChatOut,
        };
    }

    private ChatLine Take(ChatLineType type, int at = -1)
    {
        // A kind without a template would fail below, so chatTemplates has to hold one for each
        // value that TypeOf returns, and one for Date.
        var template = chatTemplates.Find(line => line.lineType == type)!;
        var line = poolManager!.Pop<ChatLine>(template.PoolGroup);
        if (line is null)
        {
            line = SceneObject.Copy(template.SceneObject, scrollView!.SceneObject).Get<ChatLine>()!;
            line.SceneObject.Name = template.SceneObject.Name;
            line.SceneObject.Active = true;
            line.OnCreate(poolManager);
        }
        else
        {
            line.Transform.SetParent(scrollView!.Transform, keepWorld: false);
            line.Transform.LocalScale = Vector3.One;
            line.UIWidget?.ParentHasChangedWithChilds();
        }
        line.OnContentChanged += OnChatLineContentChanged;
        line.OnMessageClicked += OnChatLineMessageClicked;
        line.OnTranslated += OnMessageTranslated;
        line.OnRemoved += OnMessageRemoved;
        gameObjects.Insert(at < 0 ? gameObjects.Count : at, line);
        return line;
    }

    /// <summary>Puts a line under the one before.</summary>
    private void Place(int i)
    {
        var y = i == 0 ? top : gameObjects[i - 1].Transform.LocalPosition.Y - gameObjects[i - 1].Height - Gap;
        gameObjects[i].Transform.LocalPosition = new Vector3(Panel.ClipCenter.X, y, 0);
        if (i == gameObjects.Count - 1) bottom = y - gameObjects[i].Height - Gap;
    }

    private void Measure()
    {
        scrollView!.ContentArea = new Rect(Panel.ClipCenter.X - Panel.ClipSize.X / 2, bottom, Panel.ClipSize.X, top - bottom);
        scrollView.UpdateScrollBars();
    }

    public void ScrollDown()
    {
        // Moving by Below brings the last line to the lower edge; content that fits the view goes
        // back to its top instead.
        if (top - bottom > Panel.ClipSize.Y) scrollView!.MoveRelative(new Vector3(0, Below, 0));
        else scrollView!.ResetPosition();
        scrollDownButton!.Active = false;
        Channel?.ResetSeenMessages();
    }

    private void OnScrollPosChanged(UIPanel panel)
    {
        var isNear = Below < Near;
        // Called as the panel moves, so it acts just when the button has to change; messages count
        // as seen on coming back near the end.
        if (scrollDownButton!.Active == !isNear) return;
        scrollDownButton.Active = !isNear;
        if (isNear) Channel?.ResetSeenMessages();
    }

    /// <summary>False when nobody would hear it, or when the player may not speak.</summary>
    /// <param name="refused">Comes later, when it turns out that nobody has heard it.</param>
    public bool SendChatMessage(string text, Kind type, Action? refused = null)
    {
        if (PlayfabController.Instance.IsBanFromChat || Chat.MustPause)
        {
            MessageBox.ShowMessageBox(this.GetUpwards<ViewController>(), PlayfabController.Instance.IsBanFromChat ? "ID_Text_GuildWindow_BanFromChat" : "ID_Text_Chat_Pause");
            return false;
        }
        var message = new ChatMessage
        {
            SenderDisplayName = PlayerController.Instance.PlayerInfo.PlayerName, SenderPlayfabID = Own, TextMessage = text, DateTime = TimeService.CurSystemTimeUTC, ChatMessageEnum = type,
        };
        if (Channel is null || !Chat.SendMessage(Channel, message, Refuse)) return false;
        AddMessage(message);
        emptyLabel!.Active = false;
        Measure();
        ScrollDown();
        GameController.Instance.Notify(message, GameController.EventType.SendChatMessage);
        return true;

        void Refuse()
        {
            // Called even when the list is gone, since the sender may have to return a sticker.
            refused?.Invoke();
            if (this.Exists) TakeBack(message);
            GuildsController.Instance.GetMyGuild(null, null);  // whoever was dismissed learns it now
        }
    }

    private void TakeBack(ChatMessage message)
    {
        MessageBox.ShowMessageBox(this.GetUpwards<ViewController>(), "ID_Text_Chat_Refused");
        var at = gameObjects.FindIndex(line => line.ChatMessage == message);
        if (at < 0) return;
        // With the date at 5 and the message last at 6, both go: at becomes 5 and two lines are
        // cut.
        var isAlone = at == gameObjects.Count - 1 && gameObjects[at - 1] is DateChatLine;
        if (isAlone) (at, lastMessageTime) = (at - 1, DateTime.MinValue);  // the day goes with it
        var gone = gameObjects.GetRange(at, isAlone ? 2 : 1);
        gameObjects.RemoveRange(at, gone.Count);
        gone.ForEach(static line => line.Push());
        emptyLabel!.Active = gameObjects.Count == 0;
        // An emptied list starts again from the upper edge; otherwise the line after the gap is
        // placed anew, or the last one, which corrects bottom.
        if (gameObjects.Count == 0) Clear();
        else OnChatLineContentChanged(gameObjects[Math.Min(at, gameObjects.Count - 1)]);
    }

    public void OnStickersClick()
    {
        if (chatStickersPanel!.SceneObject.Active) chatStickersPanel.Hide();
        else chatStickersPanel.Show(OnStickerChooseCallback);
    }

    private void OnStickerChooseCallback(ChatStickerModel sticker)
    {
        chatStickersPanel!.Hide();
        host!.AskBan(() => SendSticker(sticker));
    }

    public bool SendSticker(ChatStickerModel sticker)
    {
        // The count is read again because the player may have spent the sticker while the ban was
        // checked. It leaves the inventory after the send is accepted, and GiveBack returns it on
        // a later refusal.
        if (PlayerController.Instance.CountOf(sticker.GetFullPath()) < 1 || !SendChatMessage(sticker.GetFullPath(), Kind.StickerChatMessage, GiveBack)) return false;
        PlayerController.Instance.Inventory.RemoveInventoryItem(sticker, 1, ResourceAnalytics.ItemSpentType.Other);
        InstancesManager.SaveSoon();
        return true;

        void GiveBack()
        {
            PlayerController.Instance.Inventory.AddInventoryItem(sticker, 1, false);
            InstancesManager.SaveSoon();
        }
    }

    private void OnChatLineMessageClicked(ChatLine line)
    {
        if (messageMenuView.Exists) return;
        messageMenuView = InstancesManager.WindowsManager.CreateWindow<ChatMessageMenuView>(this.GetUpwards<ViewController>(), new ChatMessageMenuStarter(line, host!, !IsPostable))?.View;
        messageMenuView?.Show();
    }

    /// <summary>Places the lines below one that has become higher or lower.</summary>
    private void OnChatLineContentChanged(ChatLine line)
    {
        // A line that is not in the list gives -1, and then the whole list is placed again.
        for (var i = Math.Max(gameObjects.IndexOf(line), 0); i < gameObjects.Count; i++) Place(i);
        Measure();
        scrollView!.RestrictWithinBounds(true);
    }

    private void OnMessageRemoved(ChatLine line)
    {
        Channel!.Messages.Remove(line.ChatMessage!);
        // Building anew also drops a date line that has lost its last message.
        ShowHistory();
    }

    /// <summary>Replaces a line by one with its translation.</summary>
    private void OnMessageTranslated(ChatLine line)
    {
        // Both are read before Push, which empties the line's message. The replacement goes to the
        // same index, and TypeOf picks its kind by the translation now in the message.
        var (at, message) = (gameObjects.IndexOf(line), line.ChatMessage!);
        if (at < 0) return;
        gameObjects.RemoveAt(at);
        line.Push();
        var translated = Take(TypeOf(message), at);
        translated.Init(message);
        OnChatLineContentChanged(translated);
        if (at == gameObjects.Count - 1) ScrollDown();
    }
}
