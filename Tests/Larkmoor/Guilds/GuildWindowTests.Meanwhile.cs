/*
 * Tests the guild window while other players, or the test through the database, change the guild
 * at the host. Helpers bring the book to a page, open a member's card and answer its question; the
 * tests then make the change and check how the game catches up, either through its look at the
 * guild each minute or through the host's answer to the next action. Waits of 62 * 60 steps leave
 * room for that look. A second class covers a player who reaches the level for guilds during the
 * game and asks to join closed ones.
 */
using Larkmoor.Prepared;
using Larkmoor.Services;

namespace Larkmoor.Tests;

/// <content>While a page lies open, others join, leave, earn cups and dismiss.</content>
public sealed partial class GuildWindowTests
{
    private OtherPlayer? ben;
    /// <summary>
    /// Ben joins the host at first use, so tests that do not need him leave the field null. His
    /// name is "Ben" and 13 hexadecimal digits.
    /// </summary>
    private OtherPlayer Ben => ben ??= OtherPlayer.Join(Services.Games.ServicesAddress, $"Ben{Guid.NewGuid():N}"[..16], 12);

    /// <summary>
    /// Waits for the window to be visible and not merely created, then looks it up again for the
    /// caller.
    /// </summary>
    private T Await<T>() where T : ViewController
    {
        Settle(static () => WindowOf<T>() is { State: ViewController.WindowState.Visible });
        return WindowOf<T>()!;
    }

    /// <summary>Founds a guild in which Ann and Ben are, too, and opens the page of members.</summary>
    private GuildView FoundWithBoth()
    {
        var book = Open();
        Found(book);
        // Ann and Ben join at the host, not through the game, so the page has to fetch them; with
        // the founder that makes three lines.
        ann.Join(Guilds.CurrentGuildID);
        Ben.Join(Guilds.CurrentGuildID);
        return GoToMembers(book, 3);
    }

    /// <summary>
    /// Begins on the guild's own page, where founding or joining leads, so call it after one of
    /// these. The count has to match exactly before the book is returned.
    /// </summary>
    private GuildView GoToMembers(GuildView book, int count)
    {
        Settle(() => book.CurrentTab == (int)GuildView.GuildCategories.MyGuild);
        Host.Step(60);
        Host.Tap(book.buttons[(int)GuildView.GuildCategories.Members]);
        Settle(() => AllIn<MembersGuildLine>(book).Count == count);
        return book;
    }

    /// <summary>
    /// Found by name each time, because the list is rebuilt and reordered. Single needs names that
    /// differ, which the random part of each name provides.
    /// </summary>
    private static MembersGuildLine LineOf(GuildView book, OtherPlayer member) => AllIn<MembersGuildLine>(book).Single(line => line.nameLabel!.Text == member.Name);

    private GuildMemberProfileWindow OpenCard(GuildView book, OtherPlayer member)
    {
        Host.Step(60);
        Click(LineOf(book, member), nameof(MembersGuildLine.OnMemberActionsClick));
        return Await<GuildMemberProfileWindow>();
    }

    /// <summary>
    /// Takes the name of a button on the member's card, presses it and confirms with the left
    /// button. A test that changes something between question and answer does these steps itself.
    /// </summary>
    private void Decide(GuildView book, OtherPlayer member, string what)
    {
        Click(OpenCard(book, member), what);
        PressLeft();
        Host.Step(60);
    }

    /// <summary>
    /// Raises the guild's rating and the member's own cups by the same number, as the page shows
    /// both and they have to agree. For somebody in no guild the inner query gives NULL, and no
    /// guild's rating changes.
    /// </summary>
    private static void Earn(OtherPlayer member, int cups, ServicesHost host)
    {
        host.Database.Run("UPDATE guilds SET rating = rating + $1 WHERE id = (SELECT guild FROM members WHERE account = $2)", cups, member.Id);
        host.Database.Run("UPDATE members SET cups = cups + $1 WHERE account = $2", cups, member.Id);
    }

    /// <summary>The order changes under the card; whom it shows does not.</summary>
    [Fact]
    public void ThePageFollowsWhatOthersEarnAndTheCardItsMember()
    {
        Earn(ann, 0, Services);
        var book = FoundWithBoth();
        var page = Page<GuildMembersTab>(book);
        // The card is opened before Ben earns anything. His 900 cups then move him to the top of
        // the list, and the button on the card must still dismiss Ann.
        var card = OpenCard(book, ann);
        Earn(Ben, 900, Services);
        Assert.True(Host.StepUntil(() => page.titleLabel!.Text == "Cups in all: 900", 62 * 60));
        Host.Step(30);
        Assert.Equal(("", Ben.Name), (page.titleLabel2!.Text, AllIn<MembersGuildLine>(book)[0].nameLabel!.Text));
        Click(card, nameof(GuildMemberProfileWindow.OnKickClick));
        PressLeft();
        Settle(() => page.list!.Count == 2);
        // Asked at the host: Ann has no guild any more, and Ben still has his.
        Assert.Equal((true, false), (ann.Guild.GuildRow is null, Ben.Guild.GuildRow is null));
        Decide(book, Ben, nameof(GuildMemberProfileWindow.OnAssignCoLeaderClick));
        Settle(() => LineOf(book, Ben).coLeaderShadow!.Active);
        // Ann had earned nothing, so the sum is the same without her, and the promotion does not
        // disturb it.
        Assert.Equal("Cups in all: 900", page.titleLabel!.Text);
    }

    /// <summary>
    /// Ann leaves while her card is open. The dismissal is refused, but the refusal itself tells
    /// the game that its list is old, so she is gone from it by the time the message shows.
    /// </summary>
    [Fact]
    public void WhoeverHasLeftIsGoneFromThePageAfterARefusal()
    {
        var book = FoundWithBoth();
        var card = OpenCard(book, ann);
        ann.Run(new LeaveGuildAzureV5(ann.Id));
        Click(card, nameof(GuildMemberProfileWindow.OnKickClick));
        PressLeft();
        Settle(static () => Message == "ID_Text_Guild_HasLeft");
        Assert.Equal(2, Page<GuildMembersTab>(book).list!.Count);
    }

    /// <summary>
    /// A dismissal must close whatever window the player has open as a member: the question about
    /// Ben when isActing is true, the window for inviting friends otherwise.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WhatMembersUseClosesWithTheMembership(bool isActing)
    {
        var guild = ann.Found(name);
        Ben.Join(guild);
        string? code = null;
        PlayfabController.Instance.friends.GetInviteCode((_, own) => code = own);
        // The code arrives through a callback; && makes sure that it is there before Ben uses it.
        Assert.True(Host.StepUntil(() => code is not null, 600) && Ben.AddByCode(code!));
        // Ben became a friend at the host, so the game must forget its list to see him.
        PlayfabController.Instance.friends.ResetFriendsCache();
        Guilds.JoinGuild(guild, null, null);
        Settle(() => Guilds.CurrentGuildID == guild);
        // Ann leads this guild, and the player gets the co-leader's rank from her before the pages
        // for dismissing and inviting are used.
        ann.Run(new CustomSetGuildCoAdminAzure(PlayfabController.Instance.playFabID));
        var book = GoToMembers(Open(GuildView.GuildCategories.MyGuild), 3);
        if (isActing) Click(OpenCard(book, Ben), nameof(GuildMemberProfileWindow.OnKickClick));
        else Click(Page<GuildMembersTab>(book), nameof(GuildMembersTab.OnInviteFriendsClick));
        Host.Step(90);
        // From here the game acts on a membership that the host has ended. Confirming or inviting
        // is what brings the refusal.
        ann.Run(new KickMemberAzureV5(new GuildMember { Id = PlayfabController.Instance.playFabID }));
        if (isActing) PressLeft();
        else
        {
            Host.Tap(Await<GuildInviteWindow>().AllCheck!.SceneObject);
            Click(Await<GuildInviteWindow>(), nameof(GuildInviteWindow.InviteToGuild));
        }
        Settle(() => Page<GuildInitTab>(book)?.choice!.Active == true);
        Host.Step(60);
        // No window of a member and no message is left over, only the choice for players without a
        // guild. The next line shows that the attempted dismissal has not touched Ben.
        Assert.Equal((null, null, null), (WindowOf<GuildInviteWindow>(), WindowOf<GuildMemberProfileWindow>(), Message));
        Assert.Equal(guild, Ben.Guild.GuildRow!.GroupID);
    }

    /// <summary>
    /// The player asks to join a closed guild, then opens the form for a new one, and is accepted
    /// meanwhile. Saving the form must lead into Ann's guild, without founding another and without
    /// a message.
    /// </summary>
    [Fact]
    public void WhoeverIsLetInWhileFoundingFindsTheGuild()
    {
        var guild = ann.Found(name, closed: true);
        var book = Open();
        Settle(() => Page<GuildInitTab>(book).choice!.Active);
        Guilds.JoinCloseGuild(guild, false, null, null);
        Host.Step(30);
        Click(book, nameof(GuildInitTab.OnCreateGuildClick));
        // The form fills in a name by itself, and saving waits for that.
        Settle(() => Page<CreateGuildTab>(book).nameInput!.Text.Length > 0);
        ann.Run(new AcceptJoinGuildRequest(PlayfabController.Instance.playFabID));
        Host.Step(60);
        Click(Page<CreateGuildTab>(book), nameof(CreateGuildTab.Save));
        Settle(() => Guilds.CurrentGuildID == guild && book.CurrentTab != (int)GuildView.GuildCategories.Start);
        Host.Step(60);
        Assert.Null(Message);
    }

    [Fact]
    public void AfterADismissalThereIsAPlace()
    {
        var book = FoundWithBoth();
        // Three members are there already, so the loop adds GuildRegister.Places - 3. Each player
        // is disposed after joining, which ends the connection and not the membership.
        for (var i = 3; i < GuildRegister.Places; i++)
        {
            using var another = OtherPlayer.Join(Services.Games.ServicesAddress, "");
            another.Join(Guilds.CurrentGuildID);
        }
        // The game learns of the newcomers with its next look at the guild; until then it would
        // still take the guild for one with room.
        Host.Step(62 * 60);
        Click(Page<GuildMembersTab>(book), nameof(GuildMembersTab.OnInviteFriendsClick));
        Settle(static () => Message == "ID_Text_GuildWindow_InviteFull");
        PressButtonOrClose();
        Assert.True(OfferToJoinIsShown(ann) is false);
        Decide(book, ann, nameof(GuildMemberProfileWindow.OnKickClick));
        // One place is free now, which the game knows from its own dismissal, without waiting a
        // minute. Both the offer on Ann's profile and the window for inviting must follow.
        Settle(() => Page<GuildMembersTab>(book).list!.Count == GuildRegister.Places - 1);
        Assert.True(OfferToJoinIsShown(ann));
        Click(Page<GuildMembersTab>(book), nameof(GuildMembersTab.OnInviteFriendsClick));
        Await<GuildInviteWindow>();
    }

    /// <summary>
    /// The card is built from a row that says the guild is open, and Ann closes it while the
    /// question stands. The first confirmation therefore leads to the question for closed guilds,
    /// and the second sends the request.
    /// </summary>
    [Fact]
    public void AGuildThatWasClosedSinceItWasListedCanBeAsked()
    {
        var row = ann.Ask(new CreateGuildAzureV5(new(name, "", "", "English", false)))!;
        InstancesManager.WindowsManager.CreateWindow(new GuildPopupStarter(row, null))!.View!.Show();
        Click(Await<GuildPopupView>(), nameof(GuildPopupView.OnJoinClick));
        Assert.NotNull(ann.Ask(new EditGuildAzureV5(new(name, "", "", "English", true))));
        PressLeft();
        Settle(static () => Message == "ID_Text_GuildJoin_JoinMessage");
        PressLeft();
        Settle(static () => Message == "ID_Text_GuildJoin_Asked");
    }

    [Fact]
    public void WhoeverNoLongerLeadsSeesItOnTheGuildsCard()
    {
        var book = FoundWithBoth();
        Host.Tap(book.buttons[(int)GuildView.GuildCategories.MyGuild]);
        Settle(() => Page<GuildSettingsTab>(book)?.editButton!.Active == true);
        Host.Step(60);
        Click(Page<GuildSettingsTab>(book), nameof(GuildSettingsTab.OnEditClick));
        var form = Page<CreateGuildTab>(book);
        // The same player appoints somebody on another computer.
        Services.Database.Run("UPDATE guilds SET leader = $1 WHERE id = $2", ann.Id, Guilds.CurrentGuildID);
        Host.Step(60);
        Click(form, nameof(CreateGuildTab.Save));
        Settle(static () => Message == "ID_Text_Guild_NotHead");
        PressButtonOrClose();
        Host.Tap(book.buttons[(int)GuildView.GuildCategories.MyGuild]);
        Settle(() => Page<GuildSettingsTab>(book) is not null);
        Assert.False(Page<GuildSettingsTab>(book).editButton!.Active);
        // The other direction has no action to reveal it: the button comes back with the game's
        // next look at the guild.
        Services.Database.Run("UPDATE guilds SET leader = $1 WHERE id = $2", PlayfabController.Instance.playFabID, Guilds.CurrentGuildID);
        Assert.True(Host.StepUntil(() => Page<GuildSettingsTab>(book).editButton!.Active, 62 * 60));
    }

    /// <summary>The host invites friends only, and says nothing of the others.</summary>
    [Fact]
    public void NobodyIsInvitedWhoIsNoFriendAnyMore()
    {
        var book = Open();
        Found(book);
        string? code = null;
        PlayfabController.Instance.friends.GetInviteCode((_, own) => code = own);
        Assert.True(Host.StepUntil(() => code is not null, 600) && ann.AddByCode(code!) && Ben.AddByCode(code!));
        // Both friends were added at the host, so the list has to be fetched anew before the
        // window can show two lines.
        PlayfabController.Instance.friends.ResetFriendsCache();
        Click(Page<GuildMembersTab>(GoToMembers(book, 1)), nameof(GuildMembersTab.OnInviteFriendsClick));
        var window = Await<GuildInviteWindow>();
        Settle(() => AllIn<GuildInviteLine>(window).Count == 2);
        Host.Tap(window.AllCheck!.SceneObject);
        // Ann ends the friendship after her line was ticked, so the first request names somebody
        // who is no friend.
        Assert.True(ann.Unfriend(PlayfabController.Instance.playFabID));
        Host.Step(30);
        Click(window, nameof(GuildInviteWindow.InviteToGuild));
        Settle(static () => Message == "ID_Text_FriendsWindow_NoFriend");
        PressButtonOrClose();
        // The refusal removes Ann's line and leaves Ben's, so that a second click can succeed.
        Assert.Equal(Ben.Name, Assert.Single(AllIn<GuildInviteLine>(window)).nameLabel!.Text);
        Click(window, nameof(GuildInviteWindow.InviteToGuild));
        Settle(static () => Message == "ID_Text_GuildInvite_Sent");
        // Ben has one letter after two clicks: the refused request as a whole sent him nothing.
        Assert.Equal((0, 1), (ann.Messages.Count(static letter => letter.Kind == "InviteGuildMessage"), Ben.Messages.Count(static letter => letter.Kind == "InviteGuildMessage")));
    }

    /// <summary>
    /// The offer on Ann's profile follows her membership both ways. She leaves and returns at the
    /// host, so each change shows after the game's next look.
    /// </summary>
    [Fact]
    public void WhoeverHasLeftCanBeInvitedBack()
    {
        FoundWithBoth();
        Assert.False(OfferToJoinIsShown(ann));
        ann.Run(new LeaveGuildAzureV5(ann.Id));
        Host.Step(62 * 60);
        Assert.True(OfferToJoinIsShown(ann));
        ann.Join(Guilds.CurrentGuildID);
        Host.Step(62 * 60);
        Assert.False(OfferToJoinIsShown(ann));
    }

    /// <summary>
    /// Each way leads out of the guild by another window: joining an open guild, asking a closed
    /// one, accepting an invitation, or simply leaving. All have to carry the warning while the
    /// player is the only member, and drop it once Ben is known to be there.
    /// </summary>
    [Theory]
    [InlineData("join")]
    [InlineData("ask")]
    [InlineData("follow")]
    [InlineData("leave")]
    public void WhoeverIsAloneInAGuildIsToldThatItEnds(string way)
    {
        var book = Open();
        Found(book);
        Settle(() => book.CurrentTab == (int)GuildView.GuildCategories.MyGuild);
        // The other guild is closed only for "ask"; its name is cut to 20 characters.
        var other = ann.Ask(new CreateGuildAzureV5(new($"They {Guid.NewGuid():N}"[..20], "", "", "English", way == "ask")))!;
        Assert.EndsWith("\nNobody else is in your guild, so it ends when you go.", Question());
        Ben.Join(Guilds.CurrentGuildID);
        Assert.True(Host.StepUntil(static () => !Guilds.IsAlone, 62 * 60));  // within a minute
        Assert.DoesNotContain("Nobody else", Question());

        // Opens the question in the chosen way and returns its text. The right button declines, so
        // the player stays in the guild and the question can be asked a second time.
        string Question()
        {
            Settle(static () => true);
            if (way == "leave") Click(Page<GuildSettingsTab>(book), nameof(GuildSettingsTab.OnLeaveClick));
            else if (way == "follow")
            {
                // The letter is made here and handed to the window, so nothing has to be sent or
                // fetched.
                List<GuildMessage> letters = [new InviteGuildMessage { GuildID = other.GroupID, GuildName = other.GroupName, FriendName = ann.Name, FromAdmin = true }];
                InstancesManager.WindowsManager.CreateWindow(new MessagesWindowStarter(letters))!.View!.Show();
                Click(Await<MessagesView>(), nameof(InviteGuildMessageLine.OnJoinClick));
            }
            else
            {
                InstancesManager.WindowsManager.CreateWindow(new GuildPopupStarter(other, null))!.View!.Show();
                Click(Await<GuildPopupView>(), nameof(GuildPopupView.OnJoinClick));
            }
            var text = Await<MessageBoxViewController>().messageLabel.UILabel!.Text;
            PressRight();
            Host.Step(60);
            // The window behind the question is closed as well, except for "leave", where that is
            // the book itself and is needed again.
            if (way != "leave") PressButtonOrClose();
            return text;
        }
    }

    /// <summary>Looks at somebody's profile, as it opens from the list of friends.</summary>
    private bool OfferToJoinIsShown(OtherPlayer friend)
    {
        InstancesManager.WindowsManager.CreateWindow(new ProfileWindowStarter(new() { ID = friend.Id, DisplayName = friend.Name }, null, null, null, false, true))!.View!.Show();
        var profile = Await<ProfileViewController>();
        // The level is empty until the profile has been fetched, and the offer means nothing
        // before that. The window is closed again so that a test can look several times.
        Settle(() => profile.levelNum!.Text.Length > 0);
        var isShown = profile.inviteToGuildTable!.Active;
        PressButtonOrClose();
        return isShown;
    }

    /// <summary>
    /// "there" costs one crystal, 60 to 59. "gone" and "silent" end in a message and "own" shows
    /// the player's own guild, and these leave all 60.
    /// </summary>
    [Theory]
    [InlineData("gone")]
    [InlineData("silent")]
    [InlineData("there")]
    [InlineData("own")]
    public void ALookAtMembersCostsACrystalWhenThereAreSome(string guild)
    {
        var row = ann.Ask(new CreateGuildAzureV5(new(name, "", "", "English", false)))!;
        if (guild == "own")
        {
            Guilds.JoinGuild(row.GroupID, null, null);
            Settle(() => Guilds.CurrentGuildID == row.GroupID);
        }
        InstancesManager.WindowsManager.CreateWindow(new GuildPopupStarter(row, null))!.View!.Show();
        var card = Await<GuildPopupView>();
        // The card is open before Ann leaves or the host falls silent, so the trouble meets the
        // request for members and not the card's opening. Ann was alone in the guild, so nobody is
        // left in it.
        if (guild == "gone") ann.Run(new LeaveGuildAzureV5(ann.Id));
        if (guild == "silent") Services.Faults.Set("RunFunction", FaultKind.Refuse);
        Click(card, nameof(GuildPopupView.OnMembersClick));
        Settle(() => guild is "there" or "own" ? WindowOf<GuildMembersViewController>() is not null : Message is not null);
        Assert.Equal(guild == "there" ? 59 : 60, Player.Crystals);
        if (guild == "there") Assert.Equal(ann.Name, Assert.Single(AllIn<MembersGuildLine>(Await<GuildMembersViewController>())).nameLabel!.Text);
    }
}

/// <summary>Somebody who has grown old enough for guilds since the game was started: nothing asks for the guild each minute.</summary>
public sealed class GuildNewcomerTests() : VisitTest(player: new PreparedPlayer { Level = 11 })
{
    // One request is allowed each day, whichever guild it goes to: after asking Ann's, the player
    // is held back at Ben's until the device's clock has moved on by a day.
    [Fact]
    public void AClosedGuildCanBeAskedEachDay()
    {
        Enter();
        Assert.True(Host.StepUntil(static () => PlayfabController.Instance.Logged, 2000));
        RiseTo(12);
        using var ann = OtherPlayer.Join(Services.Games.ServicesAddress, "Ann", 12);
        using var ben = OtherPlayer.Join(Services.Games.ServicesAddress, "Ben", 12);
        Assert.Equal("ID_Text_GuildJoin_JoinMessage", Ask(ann));
        PressLeft();
        Assert.True(Host.StepUntil(static () => Message == "ID_Text_GuildJoin_Asked", 600));
        CloseWindows();
        Assert.Equal("ID_Text_GuildJoin_Limit", Ask(ben));
        Host.DeviceTime += TimeSpan.FromDays(1);
        // The message with the limit is still open here and has to give way by itself when the
        // time is up.
        Host.Step(180);
        Assert.NotEqual("ID_Text_GuildJoin_Limit", Message);  // it has counted down
        CloseWindows();
        Assert.Equal("ID_Text_GuildJoin_JoinMessage", Ask(ben));

        string? Ask(OtherPlayer head)
        {
            // A head who has a guild keeps it, so the second question to Ben is about the same
            // guild as the first. The last argument makes a new one closed.
            var guild = head.Guild.GuildRow ?? head.Ask(new CreateGuildAzureV5(new($"{Guid.NewGuid():N}"[..20], "", "", "English", true)))!;
            InstancesManager.WindowsManager.CreateWindow(new GuildPopupStarter(guild, null))!.View!.Show();
            Click("GuildPopup", nameof(GuildPopupView.OnJoinClick));
            Host.Step(60);
            return Message;
        }
    }
}
