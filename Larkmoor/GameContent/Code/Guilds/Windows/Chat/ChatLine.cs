/*
 * Shows one chat message as a pooled line, with variants for dates, stickers and translations.
 * Init binds a message and draws it through UpdateMuteState and ShowMessage, the step that the
 * sticker and translation variants override; a change of mute runs the same path again. Guild,
 * level and picture of the speaker come later by callbacks, started from the visibility change.
 * The list that owns the line learns of new heights, translations and removals through events.
 * OnPush and WhenDestroyed both end in Forget, which drops requests and handlers so that the line
 * can serve another message.
 */
using Larkmoor.Avatars;
using Larkmoor.BackEnd;
using Larkmoor.Models;
using Larkmoor.Services;
using Larkmoor.Social;
using Friend = Larkmoor.Social.FriendsController.Friend;

namespace Larkmoor.Guilds;

/// <summary>
/// TypeOf in the scroll gives the In kinds to the player's own messages and the Out kinds to those
/// of others.
/// </summary>
public enum ChatLineType { Unknown = 0, Date = 1, ChatIn = 2, ChatOut = 3, TranslatedOut = 4, StickerIn = 5, StickerOut = 6, Admin = 7, TranslatedAdmin = 8 }

/// <summary>A line of the chat. What it needs to know of its speaker it asks for when it has been in sight for a moment.</summary>
public class ChatLine : PoolMonoBehaviourEx
{
    private const int PatientFrames = 5, Margin = 22;
    private static readonly Color mutedColor = new(0.82f, 0.8f, 0.86f), selectedColor = new(0xA1 / 255f, 0xD4 / 255f, 0x67 / 255f);

    public ChatLineType lineType;
    public UILabel? messageLabel, playerNameLabel, dateLabel;
    public PictureWidget? avatarTexture;
    public SceneObject? translateButton, translating, muted, unMuted;
    public UISprite? shape;

    /// <summary>Buttons that only moderators see.</summary>
    public SceneObject? banButton, removeButton;

    /// <summary>
    /// An empty name and a level of -1 mean that the answer has not come, and ApplyNameAddition
    /// leaves that part out.
    /// </summary>
    private string guildName = "";
    private int level = -1;
    private object? avatarHandle, levelHandle, guildHandle;
    private Color defaultShapeColor;
    private bool listens, inSight;

    public event Action<ChatLine>? OnTranslated, OnContentChanged, OnMessageClicked, OnRemoved;
    /// <summary>
    /// Raised when the line goes back to the pool as well as when it is destroyed, so it means that
    /// the message is no longer shown here.
    /// </summary>
    public event Action? OnDestroyed;

    public ChatMessage? ChatMessage { get; private set; }
    public int Height => UIWidget!.Height;
    public bool IsMuted => Chat.IsPlayerMuted(Speaker.ID);

    private static RealtimeChatController Chat => RealtimeChatController.Instance;
    private Friend Speaker => new() { ID = ChatMessage?.SenderPlayfabID ?? "", DisplayName = ChatMessage?.SenderDisplayName ?? "" };

    protected override void WhenCreated()
    {
        base.WhenCreated();
        defaultShapeColor = shape?.Color ?? Color.White;
        if (avatarTexture is not null) UIWidget!.VisibilityChanged += OnVisibilityChanged;
    }

    public virtual void Init(ChatMessage message)
    {
        (ChatMessage, level, guildName) = (message, -1, "");
        ApplyNameAddition();
        dateLabel!.Text = TimeService.DateTimeFromMillisecondsUTC(TimeService.IsDate(message.DateTime) ? message.DateTime : 0).ToLocalTime().ToTimeText();
        translating?.Active = false;
        banButton?.Active = GuildsController.FromAdminTool;
        removeButton?.Active = GuildsController.FromAdminTool;
        if (!listens) Chat.OnPlayerMuteChanged += OnMuteChanged;
        listens = true;
        UpdateMuteState();
        if (inSight) OnVisibilityChanged(false, true);  // a line that is used again at once has not been out of sight
    }

    /// <summary>
    /// The event reaches the lines of other speakers too, hence the test. The new state is read
    /// from IsMuted and not from the argument, and the owner is told because *** and the full text
    /// can differ in height.
    /// </summary>
    private void OnMuteChanged(string player, bool now)
    {
        if (player != Speaker.ID) return;
        UpdateMuteState();
        OnContentChanged?.Invoke(this);
    }

    public virtual void UpdateMuteState()
    {
        var isMuted = IsMuted;
        muted?.Active = isMuted;
        unMuted?.Active = !isMuted;
        translateButton?.Active = !isMuted && ServiceClient.Addresses.Translates;
        ShowMessage(ChatMessage!);
    }

    public virtual void ShowMessage(ChatMessage message)
    {
        messageLabel!.Text = IsMuted ? "***" : message.TextMessage;
        shape?.Color = IsMuted ? mutedColor : defaultShapeColor;
        // The height follows the printed text: a label at Y -30 whose text is 40 high gives 30 +
        // 40 + 22 = 92.
        Fit(messageLabel);
    }

    /// <summary>The line ends below its last label.</summary>
    protected void Fit(UILabel last, float above = 0) => UIWidget!.Height = (int)(above - messageLabel!.Transform.LocalPosition.Y + last.PrintedSize.Y + Margin);

    private void ApplyNameAddition()
    {
        var guild = guildName.Length == 0 ? "" : $" [c][A8611A][[{Markup.Escape(guildName)}][-][/c]";
        var stage = level < 1 ? "" : " " + LocalizationManager.Fill("ID_Text_Map_LockLevel", level);
        playerNameLabel?.Text = $"{Markup.Escape(Speaker.NameToShow)}{guild}{stage}".ReplaceLineEndings("");
    }

    private void OnVisibilityChanged(bool before, bool now)
    {
        inSight = now;
        StopRoutines();
        if (now && ChatMessage is not null) StartRoutine(LookUpSpeaker());
    }

    private IEnumerator<Wait> LookUpSpeaker()
    {
        // Going out of sight stops the routine, so lines that are scrolled past within five frames
        // ask for nothing.
        for (var i = 0; i < PatientFrames; i++) yield return Wait.NextFrame;
        CloseHandles();
        avatarHandle = AvatarsController.Instance.GetAvatar(Speaker.ID, avatarTexture!.SceneObject, picture =>
        {
            if (avatarTexture.Exists && picture.Exists) avatarTexture.Texture = picture;
        });
        levelHandle = PlayfabController.Instance.friends.GetPlayerLevel(Speaker.ID, known =>
        {
            level = known;
            ApplyNameAddition();
        });
        guildHandle = GuildsController.Instance.GetGuildOfPlayer(Speaker.ID, name =>
        {
            guildName = name;
            ApplyNameAddition();
        }, null);
    }

    public void CloseHandles()
    {
        foreach (var handle in (ReadOnlySpan<object?>)[avatarHandle, levelHandle, guildHandle]) GlobalHandles.CloseHandle(handle);
    }

    /// <summary>
    /// Selection wins over mute; without it the colour is worked out from the present mute state,
    /// so none has to be remembered.
    /// </summary>
    public void Select(bool selected) => shape?.Color = selected ? selectedColor : IsMuted ? mutedColor : defaultShapeColor;

    public void OnAvatarClick() => InstancesManager.WindowsManager.CreateWindow(new ProfileWindowStarter(Speaker, avatarTexture!.Texture, null, null, Speaker.ID != PlayfabController.Instance.playFabID, false))?.View?.Show();
    public void OnMuteClicked() => Chat.MutePlayer(Speaker.ID);
    public void OnUnMuteClicked() => Chat.UnMutePlayer(Speaker.ID);
    public void OnBanClick() => ServiceClient.Ask(new BanFromChat(Speaker.ID), static _ => MessageBox.ShowMessageBox(null, "ID_Text_Chat_Banned"), static _ => MessageBox.ShowMessageBox(null, "ID_Text_Guild_NoAnswer"));

    public void OnRemoveClick()
    {
        var message = ChatMessage;
        Chat.RemoveMessage(message!, removed =>
        {
            // By the time of the answer the line may show another message, which must not be
            // removed in its place.
            if (removed && this.Exists && ChatMessage == message) OnRemoved?.Invoke(this);
        });
    }

    public void OnMessageClick() => OnMessageClicked?.Invoke(this);

    public void OnTranslateClick()
    {
        (translateButton!.Active, translating!.Active) = (false, true);
        var message = ChatMessage;
        Chat.Translate(message!, text =>
        {
            if (!this.Exists || ChatMessage != message) return;
            translating.Active = false;
            if (text.Length > 0) OnTranslated?.Invoke(this);
        });
    }

    private void Forget()
    {
        CloseHandles();
        if (listens && RealtimeChatController.IsExists) Chat.OnPlayerMuteChanged -= OnMuteChanged;
        listens = false;
        // OnDestroyed is emptied before it is called, so a handler that unsubscribes or comes back
        // here finds nothing left to run twice. The other events are emptied because the scroll
        // subscribes anew at each Take.
        var gone = OnDestroyed;
        OnTranslated = OnContentChanged = OnMessageClicked = OnRemoved = null;
        OnDestroyed = null;
        gone?.Invoke();
    }

    public override void OnPush()
    {
        StopRoutines();
        base.OnPush();
        avatarTexture?.Texture = null;
        shape?.Color = defaultShapeColor;
        // Emptied before Forget calls OnDestroyed, so a menu that closes then sees that its
        // message is gone and leaves the colour alone.
        ChatMessage = null;
        Forget();
    }

    protected override void WhenDestroyed()
    {
        Forget();
        base.WhenDestroyed();
    }
}

/// <summary>Stands above the first line of a day, and names it.</summary>
public sealed class DateChatLine : ChatLine
{
    public void Init(DateTime localDate) => messageLabel!.Text = localDate.ToDateText();
}

/// <summary>A picture in place of words.</summary>
public sealed class StickerChatLine : ChatLine
{
    private static readonly Color dark = new(0.3f, 0.3f, 0.3f);

    public UISprite? sprite;

    /// <summary>Holds the sticker if it moves.</summary>
    public ControlPrefabLinker? controlPrefabLinker;

    public override void ShowMessage(ChatMessage message)
    {
        // The text of a sticker message is the path of its model. For an unknown path the sprite
        // is hidden and no moving control is shown; a muted sticker is darkened rather than
        // hidden.
        var sticker = CurrentGameState.Instance.GetModel<ChatStickerModel>(message.TextMessage);
        var moving = sticker is null ? null : controlPrefabLinker!.Show(sticker);
        sprite!.SceneObject.Active = sticker is not null && moving is null;
        var color = IsMuted ? dark : Color.White;
        if (moving is not null) moving.Color = color;
        else if (sticker is not null) (sprite.Atlas, sprite.SpriteName, sprite.Color) = (sticker.Atlas, sticker.SpriteName, color);
    }

    public override void OnPush()
    {
        // Show links a control when none is loaded, so a line that kept the old one would show the
        // former sticker again.
        controlPrefabLinker!.Clear();
        base.OnPush();
    }
}

/// <summary>Words, and below them what they mean.</summary>
public sealed class TranslatedChatLine : ChatLine
{
    public UILabel? translatedText;

    public override void ShowMessage(ChatMessage message)
    {
        base.ShowMessage(message);
        translatedText!.Text = IsMuted ? "***" : message.TranslatedText;
        // The second Fit replaces the height from the base call: with texts 40 and 20 high and the
        // message at Y -30 it is 48 + 30 + 20 + 22 = 120.
        Fit(translatedText, messageLabel!.PrintedSize.Y + 8);
    }
}
