/*
 * Counts what the player does with friends, in the chat and in tournaments. Each kind names the
 * event it listens for, and where not every event counts as the same step, StepOf works out the
 * step from what the event carries. OnWard closes the window it was called from and leads to where
 * the task can be done. Kinds that differ only in event, window or message type inherit the rest
 * from a sibling.
 */
using Larkmoor.Economy;
using Larkmoor.Guilds;
using Larkmoor.Models;
using Larkmoor.Social;

namespace Larkmoor.DailyQuests;

/// <summary>Friends invited by code.</summary>
[TypeTag(nameof(InviteFriendMiniQuest))]
public class InviteFriendMiniQuest : EventMiniQuest
{
    protected override GameController.EventType Event => GameController.EventType.InviteFriendByCode;
    /// <summary>
    /// OnWard opens whatever this gives, so a derived kind can change the window without repeating
    /// the online check.
    /// </summary>
    protected virtual FriendsStarter Window => new();

    public override void OnWard(ViewController vc)
    {
        vc.Close();
        // The old window is closed by now, so without a connection no friends window follows.
        if (IsOnline()) Show(Window);
    }
}

/// <summary>Friends made.</summary>
[TypeTag(nameof(MakeFriendsMiniQuest))]
public sealed class MakeFriendsMiniQuest : InviteFriendMiniQuest
{
    protected override GameController.EventType Event => GameController.EventType.FriendAdded;
    /// <summary>
    /// The event carries a number, so several friends can count at once; any other source counts as
    /// 0.
    /// </summary>
    protected override int StepOf(object? source) => (source as InGameDynDataWrapper<int>)?.Value ?? 0;
}

/// <summary>Gifts given.</summary>
[TypeTag(nameof(SendGiftMiniQuest))]
public sealed class SendGiftMiniQuest : InviteFriendMiniQuest
{
    protected override GameController.EventType Event => GameController.EventType.GiftSent;
    protected override FriendsStarter Window => new(2, 1);
}

/// <summary>Gifts asked for.</summary>
[TypeTag(nameof(RequestGiftMiniQuest))]
public sealed class RequestGiftMiniQuest : EventMiniQuest
{
    protected override GameController.EventType Event => GameController.EventType.GiftRequested;

    public override void OnWard(ViewController vc)
    {
        vc.Close();
        Show(new ShopWindowStarter());
    }
}

/// <summary>Lines in the chat.</summary>
[TypeTag(nameof(SendChatMessageMiniQuest))]
public class SendChatMessageMiniQuest : EventMiniQuest
{
    protected virtual ChatMessage.ChatMessageType Kind => ChatMessage.ChatMessageType.ChatMessage;
    protected override GameController.EventType Event => GameController.EventType.SendChatMessage;
    /// <summary>
    /// Chat lines and stickers come with the same event, and only Kind tells them apart: a sticker
    /// adds 0 to the task for lines, and a line adds 0 to the one for stickers.
    /// </summary>
    protected override int StepOf(object? source) => source is ChatMessage message && message.ChatMessageEnum == Kind ? 1 : 0;

    public override void OnWard(ViewController vc)
    {
        vc.Close();
        ShowGuild(GuildView.GuildCategories.Chat);
    }
}

/// <summary>Stickers in the chat.</summary>
[TypeTag(nameof(SendStickerMiniQuest))]
public sealed class SendStickerMiniQuest : SendChatMessageMiniQuest
{
    protected override ChatMessage.ChatMessageType Kind => ChatMessage.ChatMessageType.StickerChatMessage;
}

/// <summary>Tasks of a tournament.</summary>
[TypeTag(nameof(CompleteTournamentTaskMiniQuest))]
public sealed class CompleteTournamentTaskMiniQuest : EventMiniQuest
{
    /// <summary>
    /// Asked when a task is drawn, so one already on the list is not taken away when the tournament
    /// ends.
    /// </summary>
    public override bool Available => QuestSetController.Instance.IsTournamentActive;
    protected override GameController.EventType Event => GameController.EventType.TournamentTaskCompleted;
    protected override int StepOf(object? source) => source is QuestSetController.QuestUniqueTask ? 1 : 0;

    public override void OnWard(ViewController vc)
    {
        vc.Close();
        ShowGuild(GuildView.GuildCategories.Quests);
    }
}

/// <summary>Cups won in a tournament.</summary>
[TypeTag(nameof(TournamentPointsMiniQuest))]
public sealed class TournamentPointsMiniQuest : EventMiniQuest
{
    /// <summary>
    /// Needs only a current quest set, where the task above asks for an active tournament.
    /// </summary>
    public override bool Available => QuestSetController.Instance.CurrentQuestSet is not null;
    protected override GameController.EventType Event => GameController.EventType.TournamentPointsChanged;
    protected override int StepOf(object? source) => source is int cups ? cups : 0;
    /// <summary>
    /// Cups come several at a time and can jump over the target: from 8, a step of 5 passes 10
    /// without ever equalling it.
    /// </summary>
    protected override bool Reached() => Counter >= Target;

    public override void OnWard(ViewController vc)
    {
        // Someone already in the guild window stays there; nothing is closed or opened.
        if (vc is GuildView) return;
        vc.Close();
        GuildStarter.ShowWindow();
    }
}
