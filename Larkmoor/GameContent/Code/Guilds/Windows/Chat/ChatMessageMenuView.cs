/*
 * Shows the menu for one chat line, which is highlighted until the menu closes. The starter hands
 * over the line and the host, on which Init and the buttons rely; a button closes the menu and
 * passes the message to the host.
 */
namespace Larkmoor.Guilds;

public sealed class ChatMessageMenuStarter(ChatLine message, ChatTabV2 host, bool disableReply) : WindowStarter<ChatMessageMenuView>("Guild", "ChatMessageMenuWindow")
{
    protected override void SetUp(ChatMessageMenuView view) => (view.SourceMessage, view.Host, view.DisableReply) = (message, host, disableReply);
}

/// <summary>What can be done about a line of the chat. It goes with the line.</summary>
public sealed class ChatMessageMenuView : LMViewController
{
    public UILabel? senderNameLabel;
    public Button? replyButton;

    [NotAuthored] public ChatLine? SourceMessage;
    [NotAuthored] public ChatTabV2? Host;
    [NotAuthored] public bool DisableReply;

    private ChatMessage? message;

    public override void Init()
    {
        base.Init();
        // Kept apart from the line, which can lose its message to the pool before the menu is
        // done.
        message = SourceMessage!.ChatMessage!;
        senderNameLabel!.Text = message.SenderDisplayName ?? "";
        replyButton!.Enabled = !DisableReply;
        SourceMessage.OnDestroyed += Close;
        SourceMessage.Select(true);
    }

    public void OnReplyClicked()
    {
        Close();
        Host!.ReplyTo(message!);
    }

    public void OnComplainClicked()
    {
        Close();
        Host!.ComplainOn(message!);
    }

    public override void CloseSingle()
    {
        base.CloseSingle();
        if (!SourceMessage.Exists) return;
        SourceMessage.OnDestroyed -= Close;
        // A line that has been reused for another message is not to be recoloured.
        if (SourceMessage.ChatMessage == message) SourceMessage.Select(false);
    }
}
