/*
 * Opens windows of the game and lets Ann and Bea change things on the host behind them. A test
 * makes friends or asks, calls Refresh so that the game knows of them, opens a window, and then
 * has another player act without a Refresh, so that the window works with old knowledge. It clicks
 * on, steps the game until the window has caught up, and compares tiles, messages and counts. Page
 * 0 of the book has the proposals, page 1 the friends and invitations, page 2 the gifts and asks.
 */
using Larkmoor.Prepared;
using Larkmoor.Services;

namespace Larkmoor.Tests;

/// <content>While a page lies open, others act and time goes on.</content>
public sealed partial class FriendsWindowTests
{
    private const string Ladder = "Items.Keys.Ladder";
    /// <summary>
    /// Stays null until a test first names Bea, which is when she joins the host. Tests about
    /// newcomers rely on this and do not name her before the book is open.
    /// </summary>
    private OtherPlayer? bea;

    /// <summary>A second friend, who comes after Ann in every list.</summary>
    private OtherPlayer Bea => bea ??= OtherPlayer.Join(Services.Games.ServicesAddress, $"zz{Guid.NewGuid():N}"[..16], 7);

    private void BefriendBoth()
    {
        Befriend();
        string? code = null;
        // No step comes between this and the use of the code, so the callback has to run inside
        // the call.
        Server.friends.GetInviteCode((_, own) => code = own);
        Assert.True(Bea.AddByCode(code!));
        Refresh();
    }

    /// <summary>
    /// Waits until a window of this type is fully visible, then 10 steps more, and looks again.
    /// Single fails if it has closed by then or if there are two.
    /// </summary>
    private T Opened<T>() where T : ViewController
    {
        Assert.True(Host.StepUntil(static () => InstancesManager.WindowsManager.VisibleViews.OfType<T>().Any(static window => window.State == ViewController.WindowState.Visible), 600), $"No {typeof(T).Name}");
        Host.Step(10);
        return InstancesManager.WindowsManager.VisibleViews.OfType<T>().Single();
    }

    /// <summary>
    /// Expects one ask of this friend; with two, Single would throw, and rows have to be found by
    /// their item instead.
    /// </summary>
    private static GiftRequestFriendPosition AskOf(ViewController book, OtherPlayer friend) => AllIn<GiftRequestFriendPosition>(book).Single(row => row.GiftRequest.FromID == friend.Id);

    /// <summary>
    /// Ages the asks of one friend in the game's cache. Moving Host.DeviceTime would let those of
    /// the others run out as well. The 90 steps give open windows time to notice.
    /// </summary>
    private void LetExpire(OtherPlayer friend)
    {
        foreach (var ask in Cache.Where(ask => ask.FromID == friend.Id)) ask.CreationDate -= TimeSpan.FromDays(2);
        Host.Step(90);
    }

    /// <summary>
    /// Ann's profile is opened from her row, and then her ask runs out, which leaves Bea's as the
    /// one row. Removing must still hit Ann, so the profile may not take its friend from the row.
    /// </summary>
    [Fact]
    public void AProfileRemovesWhomItShowsWhenItsRowHasSomebodyElse()
    {
        BefriendBoth();
        Assert.True(ann.AskFor(Rope, Server.playFabID) && Bea.AskFor(Rope, Server.playFabID));
        Refresh();
        var book = Open<FriendsView>(new FriendsStarter(2, 1));
        Click(AskOf(book, ann), nameof(FriendPosition.OnProfileClick));
        Opened<ProfileViewController>();
        LetExpire(ann);
        Click("Profile", nameof(ProfileViewController.OnRemoveClick));
        PressLeft();
        Assert.True(Host.StepUntil(static () => Server.friends.Friends.Count == 1, 600));
        Assert.Equal(Bea.Id, Server.friends.Friends[0].ID);
    }

    [Fact]
    public void TheCardOfAnAskClosesWithItAndOutlivesItsRow()
    {
        BefriendBoth();
        // Bea asks for a ladder, and the player needs one to give.
        PlayerController.Instance.Inventory.AddInventoryItem(Ladder, 1, false);
        Assert.True(ann.AskFor(Rope, Server.playFabID) && Bea.AskFor(Ladder, Server.playFabID));
        Refresh();
        var book = Open<FriendsView>(new FriendsStarter(2, 1));
        Click(AskOf(book, ann), nameof(GiftRequestFriendPosition.OnSendButton));
        Opened<ItemInfoWindowViewController>();
        LetExpire(ann);
        // The ask behind the card has run out, so the card has to close by itself.
        Assert.True(Host.StepUntil(static () => WindowOf<ItemInfoWindowViewController>() is null, 120));

        // Ann asks again so that two rows are there once more, and a card that mixed them up would
        // send the rope.
        Assert.True(ann.AskFor(Rope, Server.playFabID));
        Refresh();
        Host.Step(30);
        Click(AskOf(book, Bea), nameof(GiftRequestFriendPosition.OnSendButton));
        var card = Opened<ItemInfoWindowViewController>();
        // Changing the order and changing it back lays the rows out anew beneath the open card,
        // which must stay open and keep Bea's ask.
        Tile<Larkmoor.Social.Gifts>(book).OnSortValueChanged(Larkmoor.Social.Gifts.SortMode.Date);  // as buying in the card would
        Tile<Larkmoor.Social.Gifts>(book).OnSortValueChanged(Larkmoor.Social.Gifts.SortMode.Friends);
        Host.Step(30);
        Assert.True(card.IsVisible);
        Click(card, nameof(ItemInfoWindowViewController.ToSendPress));
        Assert.True(Host.StepUntil(static () => Count(Praline) == 3, 2000));
        // The ladder has gone to Bea and the rope is still here, with Ann's ask left open.
        Assert.Equal((1, 0), (Count(Rope), Count(Ladder)));
        Assert.Equal(ann.Id, Assert.Single(Cache).FromID);
    }

    /// <summary>
    /// Tiles without friend data are passed over by the null check.
    /// </summary>
    private static WaitingFriendPosition WaitingTile(ViewController book, OtherPlayer other) => AllIn<WaitingFriendPosition>(book).Single(tile => tile.FriendData?.ID == other.Id);

    [Fact]
    public void AWishThatWasWithdrawnLeavesTheList()
    {
        Assert.True(ann.Invite(Server.playFabID) && Bea.Invite(Server.playFabID));
        Refresh();
        var book = Open<FriendsView>(new FriendsStarter(1));
        // Ann takes her invitation back on the host, while the open page still shows it.
        Assert.True(ann.Decline(Server.playFabID));
        Click(WaitingTile(book, ann), nameof(WaitingFriendPosition.OnAcceptClick));
        Assert.True(Host.StepUntil(static () => Message == "ID_Text_FriendsWindow_Withdrawn", 600));
        Assert.Equal(Bea.Id, Assert.Single(AllIn<WaitingFriendPosition>(book)).FriendData!.ID);
    }

    [Fact]
    public void WhoeverIsAcceptedAfterAnotherChangeIsAFriend()
    {
        Assert.True(ann.Invite(Server.playFabID));
        var invited = new FriendsController.Friend { ID = Bea.Id, DisplayName = Bea.Name };
        // Nobody waits for this answer; the 60 steps after it leave time for it before the list is
        // read.
        Server.friends.InviteFriend(invited, static _ => { });
        Host.Step(60);
        Refresh();
        var book = Open<FriendsView>(new FriendsStarter(1));
        Click(WaitingTile(book, Bea), nameof(WaitingFriendPosition.OnDeclineInviteClick));
        PressLeft();
        // The tile can be gone while input is still off, so both are awaited before the next
        // click.
        Assert.True(Host.StepUntil(() => AllIn<WaitingFriendPosition>(book).Count == 1 && InputHelper.State == InputHelper.StateOfInput.ON, 600));
        Host.Step(60);
        Click(WaitingTile(book, ann), nameof(WaitingFriendPosition.OnAcceptClick));
        Assert.True(Host.StepUntil(() => WaitingTile(book, ann).acceptedLabel!.Active, 600));
        // Ann has moved from the waiting to the real friends, and Bea's withdrawn invitation
        // counts in neither.
        Assert.Equal((1, 0), (Server.friends.RealFriendsCount, Server.friends.WaitingFriendsCount));
        // The same tile can let her go again.
        Host.Step(60);
        Click(WaitingTile(book, ann), nameof(FriendPosition.OnProfileClick));
        Opened<ProfileViewController>();
        Click("Profile", nameof(ProfileViewController.OnRemoveClick));
        PressLeft();
        Assert.True(Host.StepUntil(static () => Server.friends.Friends.Count == 0, 600));
    }

    /// <summary>Nobody waits for the repeats, which are for a host that does not answer.</summary>
    [Fact]
    public void NothingIsSentToAFormerFriend()
    {
        BefriendBoth();
        Assert.True(ann.AskFor(Rope, Server.playFabID) && ann.AskFor(Ladder, Server.playFabID));
        Refresh();
        var book = Open<FriendsView>(new FriendsStarter(2, 1));
        Assert.True(ann.Unfriend(Server.playFabID));
        // Found by item and not with AskOf, since Ann has two asks here.
        Click(AllIn<GiftRequestFriendPosition>(book).Single(static row => row.GiftRequest.ItemPath == Rope), nameof(GiftRequestFriendPosition.OnSendButton));
        Click(Opened<ItemInfoWindowViewController>(), nameof(ItemInfoWindowViewController.ToSendPress));
        Assert.True(Host.StepUntil(static () => Message == "ID_Text_FriendsWindow_NoFriend", 60));
        // The rope is not spent, and the ladder's ask, which nobody clicked, has gone too, because
        // Ann is no friend any more.
        Assert.Equal((1, 0, InputHelper.StateOfInput.ON), (Count(Rope), Cache.Count, InputHelper.State));
    }

    [Fact]
    public void OfSeveralFriendsTheOthersAreAskedAtOnce()
    {
        BefriendBoth();
        var window = Open<AskItemWindow>(new AskItemStarter(CurrentGameState.Instance.GetModel<ItemModel>(Rope)!));
        Host.Tap(window.AllCheck!.SceneObject);
        // Ann leaves after she has been ticked, so the window sends to a list in which one of two
        // is no longer a friend. Bea must get her request all the same.
        Assert.True(ann.Unfriend(Server.playFabID));
        Host.Step(10);
        Click(window, nameof(AskItemWindow.AskObjects));
        Assert.True(Host.StepUntil(static () => Message == "ID_Text_Request_Sent", 60));
        Assert.Equal((1, 1), (Count(Praline), Bea.Requests.Count));
    }

    /// <summary>An invitation reads the list, too, and tells others nothing of it.</summary>
    [Fact]
    public void WindowsAreToldOfFriendsWhileSomethingElseReadsThem()
    {
        var told = 0;
        // Starts a read of the list that tells no window, so that both calls of GetFriends below
        // come while it is under way.
        Server.friends.ReadAnew(static () => { });
        for (var i = 0; i < 2; i++)
        {
            Gifts.OnUpdateFriendsComplete += (_, _) => told++;
            Gifts.GetFriends();
        }
        // Both handlers have to be called. The condition is exactly 2, so calls that carried the
        // count past it within one step would fail the test.
        Assert.True(Host.StepUntil(() => told == 2, 600));
    }

    [Fact]
    public void AFormerFriendCanBeAddedByCodeAgain()
    {
        Befriend();
        var book = Open<FriendsView>(new FriendsStarter());
        // The game still has Ann as a friend, and adding a friend is otherwise refused. The code
        // must be judged by what the host knows.
        Assert.True(ann.Unfriend(Server.playFabID));
        EnterCode(book, ann.Code);
        Assert.True(Host.StepUntil(static () => Message == "ID_Text_FriendsWindow_Added", 600));
    }

    private void EnterCode(FriendsView book, string code)
    {
        Click(book, nameof(InviteFriends.OnAddCode));
        var window = Opened<AddCodeViewController>();
        // The field needs the focus before anything is typed.
        Host.Tap(window.Input!.SceneObject);
        Host.Type(code);
        Click(window, nameof(AddCodeViewController.OnOkClick));
    }

    /// <summary>
    /// The profile offers an invitation, and Ann's own arrives before the click. The two meet on
    /// the host, so the window must show a friend and not an invitation sent.
    /// </summary>
    [Fact]
    public void WhoeverHasAskedAlreadyIsAFriendByAnInvitation()
    {
        Refresh();
        var profile = Open<ProfileViewController>(new ProfileWindowStarter(new() { ID = ann.Id, DisplayName = ann.Name }, null, null, null, true, false));
        Assert.True(Host.StepUntil(() => profile.inviteFriendButton!.Active, 600));
        Assert.True(ann.Invite(Server.playFabID));
        Click(profile, nameof(ProfileViewController.OnInviteFriendClick));
        Assert.True(Host.StepUntil(() => profile.yourFriendLabel!.Active, 600));
        Assert.False(profile.inviteSentLabel!.Active || profile.inviteFriendButton!.Active);
    }

    /// <summary>Only these play on the host.</summary>
    private void LeaveAlone(params OtherPlayer[] others)
    {
        // The host is shared, and accounts of earlier tests would be proposed as well. Bea, when
        // passed in, has joined before this line, since arguments are evaluated first; Return then
        // makes the named players recent again.
        Services.Database.Run("UPDATE accounts SET seen = 0");
        foreach (var other in others) other.Return();
    }

    /// <summary>
    /// Gives null when the player is not proposed, which several tests check for, where Single
    /// would throw.
    /// </summary>
    private static InviteFriendPosition? Proposal(ViewController book, OtherPlayer other) => AllIn<InviteFriendPosition>(book).Find(tile => tile.FriendData?.ID == other.Id);

    [Fact]
    public void AProposedPlayerWhoHasAskedMeanwhileIsAFriendAtOnce()
    {
        LeaveAlone(ann);
        var book = Open<FriendsView>(new FriendsStarter());
        Assert.True(Host.StepUntil(() => Tile<InviteFriends>(book).FriendsNum == 0, 600));
        // Ann is on show as a proposal, and the page does not know that she has just invited the
        // player.
        Assert.True(ann.Invite(Server.playFabID));
        Click(Tile<InviteFriendPosition>(book), nameof(InviteFriendPosition.OnInviteClick));
        Assert.True(Host.StepUntil(() => Tile<InviteFriendPosition>(book).inviteSent!.Active, 600));
        Host.Step(5);
        // The tile stays, but says that they are friends, and the count rises without a turn of
        // the page.
        Assert.Equal(("Friends now!", "1"), (Tile<InviteFriendPosition>(book).inviteSent!.UILabel()!.Text, Tile<InviteFriends>(book).friendsCount!.Text));
    }

    /// <summary>
    /// The buttons of the tabs are named by their number. The 30 steps let the page come up.
    /// </summary>
    private void Turn(FriendsView book, int tab)
    {
        Host.Tap(AllIn<Button>(book).Single(button => button.SceneObject.Name == $"{tab}").SceneObject);
        Host.Step(30);
    }

    /// <summary>One sits with the open book and reads out the code, the other types it.</summary>
    [Fact]
    public void WhoeverComesWhileTheBookIsOpenIsThereWhenThePageIsTurned()
    {
        LeaveAlone(ann, Bea);
        var book = Open<FriendsView>(new FriendsStarter());
        var code = Tile<InviteFriends>(book).code!.Text;
        Assert.NotNull(Proposal(book, ann));
        // Both pages are shown once before anything changes, so that the later turns come to pages
        // that were already filled.
        Turn(book, 1);
        Turn(book, 0);
        Assert.True(ann.AddByCode(code));
        Turn(book, 1);
        Assert.Equal(ann.Id, Assert.Single(AllIn<FriendCell>(book)).friend!.FriendData!.ID);
        Assert.True(Bea.AddByCode(code));
        Turn(book, 0);
        // Both have become friends through the code, so the count is 2 and neither is proposed any
        // longer.
        Assert.Equal(("2", null, null), (Tile<InviteFriends>(book).friendsCount!.Text, Proposal(book, ann), Proposal(book, Bea)));
    }

    [Fact]
    public void WhoeverIsAFriendByACodeIsNoLongerProposed()
    {
        LeaveAlone(ann, Bea);
        var book = Open<FriendsView>(new FriendsStarter());
        EnterCode(book, ann.Code);
        Assert.True(Host.StepUntil(static () => Message == "ID_Text_FriendsWindow_Added", 600));
        // Bea is still there, which shows that the one tile was taken away and not the whole list.
        Assert.Equal((null, true), (Proposal(book, ann), Proposal(book, Bea) is not null));
    }

    [Fact]
    public void OthersCostACrystalOnlyWhenThereAreSome()
    {
        LeaveAlone(ann);
        Player.Crystals = 5;
        var book = Open<FriendsView>(new FriendsStarter());
        Host.Tap(Tile<InviteFriends>(book).refreshButton!.SceneObject);
        Host.Step(60);
        // Ann is the only one to propose, so looking for others costs nothing and she stays.
        Assert.Equal((5, true), (Player.Crystals, Proposal(book, ann) is not null));
        // First use of Bea, who joins only now; the next search finds somebody new and takes one
        // crystal, from 5 to 4.
        Bea.Return();
        Host.Tap(Tile<InviteFriends>(book).refreshButton!.SceneObject);
        Host.Step(60);
        Assert.Equal((4, true), (Player.Crystals, Proposal(book, Bea) is not null));
    }

    [Fact]
    public void WhoeverIsNewOnTheHostIsProposedOnTheSameDay()
    {
        LeaveAlone(ann);
        var book = Open<FriendsView>(new FriendsStarter());
        Assert.NotNull(Proposal(book, ann));
        Bea.Return();
        // Turning away and back is enough for Bea to appear, with no tap on the refresh button,
        // and Ann keeps her tile.
        Turn(book, 1);
        Turn(book, 0);
        Assert.Equal((true, true), (Proposal(book, ann) is not null, Proposal(book, Bea) is not null));
    }

    /// <summary>What is known can be looked at while the host is silent.</summary>
    [Fact]
    public void AParcelThatComesWhileTheBookIsOpenIsThereWhenThePageIsTurned()
    {
        Befriend();
        Assert.True(ann.AskFor(Rope, Server.playFabID));
        Refresh();
        var book = Open<FriendsView>(new FriendsStarter(1));
        GetSent();
        // Delays the reading of gifts, so the page is turned while the parcel is not yet known.
        Services.Faults.Set("ReadInventory", FaultKind.Delay, 10);
        Turn(book, 2);
        Assert.Empty(AllIn<GiftFriendPosition>(book));
        Host.Tap(Tile<Larkmoor.Social.Gifts>(book).requestRadioButton!.SceneObject);
        Host.Step(5);
        // The ask was known from the Refresh before, so it has to show within 5 steps and not wait
        // for the delayed answer.
        Assert.Single(AllIn<GiftRequestFriendPosition>(book));
        Host.Tap(Tile<Larkmoor.Social.Gifts>(book).forYouRadioButton!.SceneObject);
        Assert.True(Host.StepUntil(() => AllIn<GiftFriendPosition>(book).Count == 1, 1200));
    }

    [Fact]
    public void AnAskThatHasRunOutGivesNoMoreAlarm()
    {
        Befriend();
        Assert.True(ann.AskFor(Rope, Server.playFabID));
        Refresh();
        var book = Open<FriendsView>(new FriendsStarter(2, 1));
        // Moves the clock itself, unlike LetExpire, since the host has to find the ask too old as
        // well.
        Host.DeviceTime += TimeSpan.FromHours(25);
        Host.Step(90);
        book.Close();
        Host.Step(60);
        Refresh();
        Host.Step(60);
        // No alert is left, and the host has no item stored for the player. The count comes from
        // the database as a long, hence 0L.
        Assert.Equal((false, 0L), (Gifts.FriendRequestGiftsData.ShowGiftAlert, Services.Database.Value("SELECT count(*) FROM items WHERE account = $1", Server.playFabID)));
    }

    /// <summary>The card of another ask has looked for news meanwhile.</summary>
    [Fact]
    public void WhatIsMarkedStaysSoAndAloneIsRefused()
    {
        Befriend();
        Assert.True(ann.AskFor(Rope, Server.playFabID) && ann.AskFor(Ladder, Server.playFabID));
        Refresh();
        var book = Open<FriendsView>(new FriendsStarter(2, 1));
        Click(Row(Rope), nameof(GiftRequestFriendPosition.OnRemoveButton));
        // Reads the asks anew between marking and applying, so the mark has to belong to the ask
        // and not to the row.
        Refresh();
        Host.Step(5);
        Assert.Equal((true, false), (Row(Rope).removedMark!.Active, Row(Ladder).removedMark!.Active));
        Click(book, nameof(Larkmoor.Social.Gifts.OnApplyRemoveClicked));
        Host.Step(60);
        Assert.Equal(Ladder, Assert.Single(Cache).ItemPath);

        // Searches at each call, as a row held from before the Refresh may no longer be the one on
        // show.
        GiftRequestFriendPosition Row(string item) => AllIn<GiftRequestFriendPosition>(book).Single(row => row.GiftRequest.ItemPath == item);
    }
}
