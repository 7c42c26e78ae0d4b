/*
 * Takes the player through life in a guild: founding one, leading it, leaving it, joining another
 * and reading letters. Between the founding and the later tabs, other participants join the host
 * and fill it with members and guilds, so the empty pages must be pictured before that and the
 * full ones after. Most steps press a button by its handler's name and then wait on
 * GuildsController, whose data tells when the host's reply has arrived. Book, Open and Turn reach
 * the guild window and its tabs.
 */
using Engine;
using Larkmoor.Guilds;
using Larkmoor.Prepared;
using Larkmoor.Services;

namespace Tour.Chapters;

/// <summary>A guild is founded and led, others are looked at, asked and joined, and letters come. Some others share the host.</summary>
internal sealed class Guilds : Chapter
{
    internal override PreparedPlayer Who => new() { Level = 14, Crystals = 60, HasNews = true };

    private static string Own => PlayfabController.Instance.playFabID;
    /// <summary>
    /// Each read awaits the window, so it must be open or about to open.
    /// </summary>
    private GuildView Book => Await<GuildView>();

    protected override void Play()
    {
        // It opens by itself, before or after whatever else greets the player.
        Player.Click("the inbox", static () => Sight.ButtonOf(Sight.Window<MainInterfaceViewController>(), nameof(MainInterfaceViewController.OnGuildMessagesClick))?.SceneObject, static () => Sight.Window<MessagesView>() is not null);
        See("the inbox with the first news");
        Close<MessagesView>();

        Open();
        See<GuildView>("nobody has founded a guild yet");
        Press<GuildView>(nameof(GuildView.OnTutorialClick));
        See("what the book is");
        // The stages share one trigger, so each waits for its own cell to appear and clicks until
        // that cell is inactive or gone. Without the first wait, a cell not yet shown would count
        // as finished.
        foreach (var cell in Book.GetBelow<GuildsTutorial>()!.guildsTutorialCells)
        {
            Until("the next stage", () => cell.SceneObject.Active);
            Player.Click("the help", () => Book.GetBelow<GuildsTutorial>()!.GetBelow<ActionTrigger>()!.SceneObject, () => !cell.Exists || !cell.SceneObject.Active);
        }
        Turn(1);
        See("an empty ranking");
        Turn(3);
        Press<GuildView>(nameof(GuildInitTab.OnCreateGuildClick));
        // No name is typed here; the form fills one in, and saving has to wait for it.
        Until("a free name", () => Sight.AllIn<CreateGuildTab>(Book)[0].nameInput!.Text.Length > 0 && Sight.Calm);
        See("a new guild");
        Press<GuildView>(nameof(GuildEmblem.NextBackground));
        Press<GuildView>(nameof(GuildEmblem.NextLayer1));
        Sight.AllIn<CreateGuildTab>(Book)[0].descriptionInput!.Text = "We look under every cushion, and then under the next one.";
        Press<GuildView>(nameof(CreateGuildTab.Save));
        Until("the guild", static () => GuildsController.Instance.IsLeader && Sight.Calm);
        See("the own guild");
        Press<GuildView>(nameof(GuildSettingsTab.OnLeaveClick));
        See<MessageBoxViewController>("what leaving means for somebody who is alone");
        // Answering no keeps the guild, which the first of the others joins below.
        Player.Press("no", static () => Sight.Window<MessageBoxViewController>()?.ButtonRight);
        Turn(0);
        See("the tournament's page");

        var address = Services.Games.ServicesAddress;
        // The last arguments are 12, 15, 18 and 21, and all four have joined before the next line.
        List<OtherPlayer> others = [.. new[] { "Ann", "Bartholomew", "Cleo", "WWWWWWWWWWWWWWWWWWWW" }.Select((name, i) => OtherPlayer.Join(address, name, 12 + i * 3))];
        others[0].Join(GuildsController.Instance.CurrentGuildID);
        // The id is kept for the rating below and for the invitation among the letters.
        var owls = others[1].Found("Owls of the Upper Lane");
        others[2].Found("The Closed Curtains", closed: true);
        // Every third guild is closed, from 0 to 21, which makes 8 of 24. Each head is disposed of
        // as soon as the guild is founded.
        for (var i = 0; i < 24; i++)
            using (var head = OtherPlayer.Join(address, $"Head{i}", 12)) head.Found($"Searchers No. {i}", closed: i % 3 == 0);
        // The rating is written straight to the database, before the ranking is opened.
        Services.Database.Run("UPDATE guilds SET rating = 1240 WHERE id = $1", owls);

        Turn(2);
        See("the members");
        Press<GuildView>(nameof(MembersGuildLine.OnMemberActionsClick));
        See<GuildMemberProfileWindow>("what the head can do");
        Press<GuildMemberProfileWindow>(nameof(GuildMemberProfileWindow.OnAssignCoLeaderClick));
        See<MessageBoxViewController>("a question");
        Player.Press("yes", static () => Sight.Window<MessageBoxViewController>()?.ButtonLeft);
        // The wait compares the deputy with the first of the others, so it ends when the guild's
        // data has changed and not just when the question closes.
        Until("the deputy", () => GuildsController.Instance.CurrentGuildData!.CoLeaderId == others[0].Id && Sight.Calm);
        See("a deputy");
        Turn(1);
        See("the ranking");
        // The line is found by the guild's name and may be missing while the ranking loads; the
        // target is then null.
        Player.Click("the own guild's line", () => Sight.AllIn<RatingGuildLine>(Book).Find(static line => line.nameLabel!.Text == GuildsController.Instance.CurrentGuildName)?.SceneObject, static () => Sight.Window<GuildPopupView>() is not null);
        See<GuildPopupView>("the own guild's card");
        Close<GuildPopupView>();
        Turn(3);
        Press<GuildView>(nameof(GuildSettingsTab.OnLeaveClick));
        Await<MessageBoxViewController>();
        Player.Press("yes", static () => Sight.Window<MessageBoxViewController>()?.ButtonLeft);
        // The guild's id has to be cleared before the tab offers guilds to join.
        Until("the way out", static () => GuildsController.Instance.CurrentGuildID == "" && Sight.Calm);

        Press<GuildView>(nameof(GuildInitTab.OnJoinGuildClick));
        Until("guilds", () => Sight.AllIn<JoinGuildLine>(Book).Count > 0);
        See("guilds to join");
        Player.Click("a guild", () => Sight.AllIn<JoinGuildLine>(Book)[0].SceneObject, static () => Sight.Window<GuildPopupView>() is not null);
        See<GuildPopupView>("a guild's card");
        Close<GuildPopupView>();
        Press<GuildView>(nameof(JoinGuildLine.OnJoinClick));
        Await<MessageBoxViewController>();
        Player.Press("yes", static () => Sight.Window<MessageBoxViewController>()?.ButtonLeft);
        Until("the new guild", static () => GuildsController.Instance.CurrentGuildID != "" && Sight.Calm);
        Close<GuildView>();

        others[0].Invite(Own);
        others[1].Invite(Own);
        // These letters are made here instead of being caused by play, so that five kinds are in
        // the inbox together.
        var guilds = GuildsController.Instance;
        foreach (var message in (GuildMessage[])[new InviteGuildMessage { FriendName = "Ann", GuildName = "[FF0000]Owls", GuildID = owls, FromAdmin = true }, new KickGuildMessage { GuildName = "The Closed Curtains" },
            new LeaderboardTopMessage { LeaderboardName = "ReadingRoom_Leaderboard_Daily" }, new PromocodeGuildMessage { Promocode = "X" }, new TournamentEndGuildMessage { GuildName = "Owls", Place = 2 }])
        {
            // Each letter is dated by the game's own clock before it is added.
            message.Date = TimeService.CurSystemTimeDTUTC;
            guilds.AddMessage(message, withoutPopup: true);
        }
        var asked = false;
        // Both callbacks set the flag, so the wait shows that the check has come back, not that it
        // succeeded.
        guilds.CheckMessages(() => asked = true, _ => asked = true);
        Until("letters", () => asked);
        Press<MainInterfaceViewController>(nameof(MainInterfaceViewController.OnGuildMessagesClick));
        See<MessagesView>("letters");
        Press<MessagesView>(nameof(LeaderboardTopMessageLine.OnGetClick));
        Close<BoughtWindowViewController>();
        Close<MessagesView>();
        foreach (var other in others) other.Dispose();
    }

    private void Open() => Press<MainInterfaceViewController>(nameof(MainInterfaceViewController.OnGuildsButtonClick));
    /// <summary>
    /// Tabs count from zero: 0 is the tournament, 1 the ranking, 2 the members, and 3 founding,
    /// joining or leaving.
    /// </summary>
    private void Turn(int tab) => Player.Press($"tab {tab}", () => Book.buttons[tab].Get<Button>());
}
