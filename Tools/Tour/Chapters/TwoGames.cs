/*
 * Plays a guild from two sides at once, with TwoGames as the leader and Follower as the companion
 * in a second game. The two never call each other: each acts in its own window and then waits with
 * Meet for what the other has brought about, seen in the host's database, the guild's state or the
 * number of chat lines. The steps therefore interlock, and changing one side's order means
 * changing the other's too. Talk is shared by both and works on whichever player and book it is
 * given.
 */
using Engine;
using Larkmoor.Guilds;
using Larkmoor.Prepared;
using Larkmoor.Services;
using Tab = Larkmoor.Guilds.GuildView.GuildCategories;

namespace Tour.Chapters;

/// <summary>Two games share a host: one player founds a guild and leads it, the other asks to join, is appointed, dismissed and invited, and leaves. They talk.</summary>
internal sealed class TwoGames : Chapter
{
    /// <summary>
    /// Used by both sides: the leader founds the guild under this name, and the follower waits for
    /// it.
    /// </summary>
    private const string Guild = "Larks and Owls";

    internal override PreparedPlayer Who => new() { Level = 14, Crystals = 60 };
    internal override Chapter Companion => new Follower();

    private GuildView Book => Await<GuildView>();
    /// <summary>
    /// Read from the host's table, so it shows what the other game did even before the leader's own
    /// client has heard of it.
    /// </summary>
    private long Members => (long)Services.Database.Value("SELECT count(*) FROM members")!;

    protected override void Play()
    {
        // Held until Play ends, because the follower has to be there for the last wait too.
        using var other = StartOtherGame();
        Press<MainInterfaceViewController>(nameof(MainInterfaceViewController.OnGuildsButtonClick));
        Press<GuildView>(nameof(GuildInitTab.OnCreateGuildClick));
        var form = Sight.AllIn<CreateGuildTab>(Book)[0];
        // The form fills in a name by itself; waiting for it keeps that from overwriting the one
        // typed next.
        Until("a free name", () => form.nameInput!.Text.Length > 0 && Sight.Calm);
        form.nameInput!.Text = Guild;
        // This makes the follower's joining a request, and the leader's next steps wait for one.
        Player.Click("on request only", () => form.inviteOnly!.SceneObject, () => form.inviteOnly!.Value);
        Press<GuildView>(nameof(CreateGuildTab.Save));
        Until("the guild", static () => GuildsController.Instance.IsLeader && Sight.Calm);
        Close<GuildView>();

        Meet("a request", () => Services.Database.Value("SELECT 1 FROM guild_requests") is not null);
        TournamentsInterfaceActivator.Instance!.CheckMessages();  // as on each way into the town
        See<MessagesView>("somebody asks to join");
        Press<MessagesView>(nameof(AcceptJoinGuildRequestMessageLine.OnJoinClick));
        Confirm();
        // The leader and the follower make two.
        Meet("a member", () => Members == 2);

        Press<MainInterfaceViewController>(nameof(MainInterfaceViewController.OnGuildsButtonClick));
        Turn(Tab.Members);
        Press<GuildView>(nameof(MembersGuildLine.OnMemberActionsClick));
        Press<GuildMemberProfileWindow>(nameof(GuildMemberProfileWindow.OnAssignCoLeaderClick));
        Confirm();
        Until("a deputy", static () => GuildsController.Instance.CurrentGuildData!.CoLeaderId is not null && Sight.Calm);

        Turn(Tab.Chat);
        Talk.Open(Player, Book);
        var feed = Talk.Feed(Book);
        // Both sides keep time by the lines of the guild's room: the leader speaks at 2, the
        // follower sends a sticker at 3, and the leader goes on at 4. Another line on either side
        // would shift these numbers.
        Meet("a word", () => feed.Lines >= 2);
        Talk.Say(Player, Book, "And who has found the owl?");
        Meet("a sticker", () => feed.Lines >= 4);
        See("a talk with the deputy");

        Turn(Tab.Members);
        Press<GuildView>(nameof(MembersGuildLine.OnMemberActionsClick));
        Press<GuildMemberProfileWindow>(nameof(GuildMemberProfileWindow.OnKickClick));
        Confirm();
        Until("one member less", () => Members == 1 && Sight.Calm);

        // Friendship is written straight into the database, so that the invitation has somebody to
        // offer. The comparison gives a pair once: accounts 1 and 2 become (1, 2), but not (2, 1)
        // or (1, 1). A pair already there is ignored.
        Services.Database.Run("INSERT OR IGNORE INTO friends (one, other) SELECT a.id, b.id FROM accounts a, accounts b WHERE a.id < b.id");
        Press<GuildView>(nameof(GuildMembersTab.OnInviteFriendsClick));
        var friends = Await<GuildInviteWindow>();
        Until("the friends", () => Sight.AllIn<GuildInviteLine>(friends).Count > 0 && Sight.Calm);
        Player.Click("a friend", () => Sight.AllIn<GuildInviteLine>(friends)[0].check!.SceneObject, () => Sight.AllIn<GuildInviteLine>(friends)[0].check!.Value);
        See("a friend is invited");
        Press<GuildInviteWindow>(nameof(GuildInviteWindow.InviteToGuild));
        Player.Press("well", static () => Sight.Window<MessageBoxViewController>()?.ButtonCenter);
        // One member alone would not prove the visit, since that is so before it as well; the
        // invitation has to be gone too.
        Meet("a short visit", () => Members == 1 && Services.Database.Value("SELECT 1 FROM guild_invitations") is null);
    }

    /// <summary>
    /// The buttons stand in the order of the enum, so its value is the index.
    /// </summary>
    private void Turn(Tab tab) => Player.Press($"{tab}", () => Book.buttons[(int)tab].Get<Button>());

    private void Confirm()
    {
        Await<MessageBoxViewController>();
        Player.Press("yes", static () => Sight.Window<MessageBoxViewController>()?.ButtonLeft);
    }

    /// <summary>Speaks in the guild's room.</summary>
    private static class Talk
    {
        /// <summary>
        /// Looked up again on each call through the book's first chat tab.
        /// </summary>
        internal static ChatScrollV2 Feed(GuildView book) => Sight.AllIn<ChatTabV2>(book)[0].messagesFeed!;

        /// <summary>
        /// Waits twice: first for any connected channel with its history, before the guild's one is
        /// chosen, and then for the guild's own. Without the check of the ID the second wait could
        /// be met by the channel shown before.
        /// </summary>
        internal static void Open(Player player, GuildView book)
        {
            var page = Sight.AllIn<ChatTabV2>(book)[0];
            player.Until("the connection", () => page.messagesFeed!.Channel is { Connected: true, HistoryRetrieved: true });
            player.Choose(page.channelSelector!, RealtimeChatController.Instance.GuildChannel!.LocalizedChannelID);
            player.Until("the guild's room", () => page.messagesFeed!.Channel is { ID: ChannelNamesProvider.Guild, Connected: true, HistoryRetrieved: true });
        }

        /// <summary>
        /// The lines are counted before sending, and more than that is enough, since the other
        /// player may speak in the same moment.
        /// </summary>
        internal static void Say(Player player, GuildView book, string text)
        {
            var lines = Feed(book).Lines;
            Sight.AllIn<ChatTabV2>(book)[0].messageInput!.Text = text;
            player.Press(book, nameof(ChatTabV2.OnSendMessageClick));
            player.Until("the own line", () => Feed(book).Lines > lines);
        }
    }

    /// <summary>
    /// The second player's half: finds the guild, asks to join, waits to be let in and appointed,
    /// talks, is dismissed, accepts the invitation and leaves. As a nested class it can use the
    /// guild's name and Talk from the leader's side.
    /// </summary>
    private sealed class Follower : Chapter
    {
        /// <summary>
        /// Exactly one sticker, because the chapter later finds it in the panel by a count label of
        /// one.
        /// </summary>
        internal override PreparedPlayer Who => new() { Level = 14, Items = { ["Items.ChatStickers.Song"] = 1 } };

        private static GuildsController Own => GuildsController.Instance;
        private GuildView Book => Await<GuildView>();

        protected override void Play()
        {
            PlayerController.Instance.PlayerInfo.PlayerName = "Olive";  // as if it had been typed
            // The name is given to the service as well as to the local player, so that the
            // leader's game can show it.
            PlayfabController.Instance.SetUserDisplayName("Olive", null, null);
            Press<MainInterfaceViewController>(nameof(MainInterfaceViewController.OnGuildsButtonClick));
            Press<GuildView>(nameof(GuildInitTab.OnJoinGuildClick));
            var page = Sight.AllIn<GuildJoinTab>(Book)[0];
            // The condition does the searching itself: with no line in the list it types, presses
            // find, waits three seconds and gives false, so the next call looks at the result.
            // This goes on until the leader has founded the guild.
            Meet("a guild", () =>
            {
                // Nothing is pressed while the screen moves; once a line is there, the calm screen
                // ends the wait.
                if (!Sight.Calm || Sight.AllIn<JoinGuildLine>(Book).Count > 0) return Sight.Calm;
                page.uiInput!.Text = "owl";
                Press<GuildView>(nameof(GuildJoinTab.OnFindClick));
                Player.Wait(3);
                return false;
            });
            See("the guild is found");
            Press<GuildView>(nameof(JoinGuildLine.OnJoinClick));
            Answer(static box => box.ButtonLeft);
            Press<MessageBoxViewController>(nameof(MessageBoxViewController.OnButtonCloseClicked));
            Meet("the guild", static () => Own.CurrentGuildName == Guild);
            Meet("the post", static () => Own.IsCoLeader);

            // The book leaves its start page by itself once the player is a member; pressing a tab
            // earlier could meet the old page.
            Until("the own guild", () => Book.CurrentTab != (int)Tab.Start && Sight.Calm);
            See("let in, and the book has turned");
            Turn(Tab.Chat);
            Talk.Open(Player, Book);
            Talk.Say(Player, Book, "Has anybody seen the owl?");
            Meet("an answer", () => Talk.Feed(Book).Lines >= 3);
            Press<GuildView>(nameof(ChatTabV2.OnShowStickerPanelClick));
            Player.Click("the lark", () => Sight.AllIn<ChatSticker>(Book).Find(static sticker => sticker.countLabel!.Text == 1.ToTimes())?.SceneObject, () => Talk.Feed(Book).Lines >= 4);
            See("a song in the chat");

            // An empty ID means no guild, which is how the leader's dismissal is noticed.
            Meet("the dismissal", static () => Own.CurrentGuildID == "");
            See("the chat without a guild");
            Close<GuildView>();
            Meet("an invitation", () =>
            {
                // Only an invitation line has this handler. Without it, an open message window is
                // closed and the messages are asked for again, so the next call sees newer ones.
                if (Sight.ButtonOf(Sight.Window<MessagesView>(), nameof(InviteGuildMessageLine.OnJoinClick)) is not null) return true;
                if (Sight.Window<MessagesView>() is not null) Close<MessagesView>();  // so far it only tells of the dismissal
                TournamentsInterfaceActivator.Instance!.CheckMessages();
                Player.Wait(3);
                return false;
            });
            See("dismissed and invited");
            Press<MessagesView>(nameof(InviteGuildMessageLine.OnJoinClick));
            Answer(static box => box.ButtonLeft);
            Until("the guild", static () => Own.CurrentGuildName == Guild && Sight.Calm);
            Turn(Tab.MyGuild);
            See("back in the guild");
            Press<GuildView>(nameof(GuildSettingsTab.OnLeaveClick));
            Answer(static box => box.ButtonLeft);
            // Leaving brings the host back to one member, which the leader is waiting for.
            Until("the way out", static () => Own.CurrentGuildID == "" && Sight.Calm);
        }

        private void Turn(Tab tab) => Player.Press($"{tab}", () => Book.buttons[(int)tab].Get<Button>());

        /// <summary>
        /// The caller picks the button from the box. While no box is open the lookup gives null
        /// instead of failing.
        /// </summary>
        private void Answer(Func<MessageBoxViewController, Button> button)
        {
            Await<MessageBoxViewController>();
            Player.Press("an answer", () => Sight.Window<MessageBoxViewController>() is { } box ? button(box) : null);
        }
    }
}
