/*
 * Checks what the player's friends and gifts do when a call is repeated, refused, unanswered or
 * overtaken by another. Most tests first call Befriend, which makes ann a friend, then GetSent,
 * which leaves a gift on the host, then Refresh, which brings it into the gift cache that the
 * windows show. Faults set on the services decide what becomes of a named call until they are
 * cleared. Because answers come over several steps, the tests wait with StepUntil for a result and
 * then often step on, so that a second, unwanted effect would still show in the counts.
 */
using Larkmoor.Services;
using GiftRequest = Larkmoor.Social.RequestsController.GiftRequest;

namespace Larkmoor.Tests;

/// <content>What is asked twice, refused or overtaken by something else.</content>
public sealed partial class FriendsWindowTests
{
    /// <summary>
    /// Looked up at each access, so a test that restarts the game reads the list of the moment and
    /// not one it kept.
    /// </summary>
    private static List<GiftRequest> Cache => Gifts.FriendRequestGiftsData.GiftRequestsCache;

    /// <summary>The player asks a friend for a rope and gets one.</summary>
    private void GetSent()
    {
        var sent = false;
        // Needs Befriend first, as the ask goes to the present friends. The wait for the callback
        // keeps the order: ann gives only once the ask is through. The gift is then on the host,
        // and the cache learns of it at the next Refresh.
        Server.requests.Send(Server.friends.Friends, new GiftRequest(Server.playFabID, CurrentGameState.Instance.GetModel<ItemModel>(Rope)!, isAnswer: false), null, (_, _) => sent = true);
        Assert.True(Host.StepUntil(() => sent, 600));
        Assert.True(ann.Give(Rope, Server.playFabID));
    }

    [Fact]
    public void TwoGiftsAndAnAskOfOneFriendAllStay()
    {
        Befriend();
        GetSent();
        GetSent();
        Assert.True(ann.AskFor(Rope, Server.playFabID));
        Refresh();
        // False sorts before true, so this reads as one ask and two gifts. All three concern the
        // same friend and the same item; a cache that told entries apart by those two alone would
        // hold fewer.
        Assert.Equal([false, true, true], Cache.Select(static request => request.IsAnswer).Order());
    }

    /// <summary>The card of an item asks for news while the gifts are open.</summary>
    [Fact]
    public void ARefreshUnderThePageBringsNoGiftBack()
    {
        Befriend();
        GetSent();
        Refresh();
        var book = Open<FriendsView>(new FriendsStarter(2));
        Refresh();
        // The take and the update below are started without a step between them, so they overlap.
        // The player begins with one rope and the gift makes two; three would mean that it was
        // paid twice.
        Tile<GiftFriendPosition>(book).OnTakeButton();
        Gifts.UpdateGiftsCache();  // both come upon the gift that has gone
        Assert.True(Host.StepUntil(static () => Count(Rope) == 2, 600));
        Refresh();
        Host.Step(30);
        Assert.Equal((2, 0), (Count(Rope), Cache.Count));
    }

    [Fact]
    public void AGiftWhoseAnswerIsLostIsThereAtOnce()
    {
        Befriend();
        GetSent();
        Refresh();
        var book = Open<FriendsView>(new FriendsStarter(2));
        // With this fault the host hands the gift over and only its answer is missing, so the rope
        // has to be found by other means than the answer to the click.
        Services.Faults.Set("RunFunction", FaultKind.Lose);
        Tile<GiftFriendPosition>(book).OnTakeButton();
        Assert.True(Host.StepUntil(static () => Count(Rope) == 2, 600));
        Assert.True(Tile<GiftFriendPosition>(book).takenLabel!.Active);
    }

    [Theory]
    [InlineData(FaultKind.Delay)]
    [InlineData(FaultKind.Drop)]
    [InlineData(FaultKind.Lose)]
    public void WhatIsSentArrivesOnceThoughTheFirstAnswerDoesNot(FaultKind fault)
    {
        SendRope(fault);
        Host.Step(60);
        Services.Faults.Clear();
        // The praline is the sign that the sending was confirmed: 2 at the start, 3 after it. The
        // 60 steps that follow give a repeated sending time to show as a second arrival.
        Assert.True(Host.StepUntil(static () => Count(Praline) == 3, 6000));
        Host.Step(60);
        Assert.Equal((0, 1, InputHelper.StateOfInput.ON), (Count(Rope), Arrived, InputHelper.State));
    }

    [Fact]
    public void WhoAsksAgainInTheAnswerIsAnswered()
    {
        var answers = 0;
        Gifts.OnUpdateFriendsComplete += (_, _) =>
        {
            answers++;
            Server.friends.ResetFriendsCache();
            // Attached before GetFriends is called again, so that the second answer finds it. The
            // outer handler counts 1 and this one counts 2; if the outer one also ran at the
            // second answer, the count would pass 2.
            Gifts.OnUpdateFriendsComplete += (_, _) => answers++;
            Gifts.GetFriends();
        };
        Gifts.GetFriends();
        Assert.True(Host.StepUntil(() => answers == 2, 600));
    }

    [Fact]
    public void ASecondLoginBringsNoSecondPoller()
    {
        Server.Login();
        Assert.True(Host.StepUntil(static () => !Server.LoginInProgress && !Gifts.FetchInProgress, 1000));
        var refreshes = 0;
        Gifts.OnUpdateGiftsCacheComplete += () => refreshes++;
        // These are 60 seconds of game time. One poller refreshes 2 or 3 times in them, and two
        // would bring about twice as many. The login and its fetch are waited for first, so that
        // they are not counted.
        Host.Step(600, seconds: 0.1f);
        Assert.InRange(refreshes, 2, 3);
    }

    [Fact]
    public void WhatIsRefusedCostsNothingAndCountsForNothing()
    {
        var page = Tile<InviteFriends>(Open<FriendsView>(new FriendsStarter()));
        var (crystals, events) = (Player.Crystals, new List<GameController.EventType>());
        GameController.Instance.OnNotify += (_, type) => events.Add(type);
        Services.Faults.Set("RunScript", FaultKind.Refuse);
        Services.Faults.Set("RunFunction", FaultKind.Refuse);
        // Only whether there are suggestions is kept, to show that a refused refresh neither
        // empties nor fills the page.
        var suggestions = page.GetBelow<InviteFriendPosition>() is not null;
        Host.Tap(page.refreshButton!.SceneObject);
        Host.Step(60);
        Assert.Equal((crystals, suggestions), (Player.Crystals, page.GetBelow<InviteFriendPosition>() is not null));
        page.OnAddCode();
        Host.Step(60);
        var code = InstancesManager.WindowsManager.VisibleViews.OfType<AddCodeViewController>().Single();
        code.Input!.Text = ann.Code;
        code.OnOkClick();
        Assert.True(Host.StepUntil(static () => Message == "ID_Text_FriendsWindow_AddError", 600));
        Assert.DoesNotContain(GameController.EventType.InviteFriendByCode, events);
    }

    [Fact]
    public void TheOwnCodeIsKnownAsSuch()
    {
        var page = Tile<InviteFriends>(Open<FriendsView>(new FriendsStarter()));
        Assert.True(Host.StepUntil(() => page.code!.Text.Length > 0, 600));
        page.OnAddCode();
        Host.Step(60);
        var code = InstancesManager.WindowsManager.VisibleViews.OfType<AddCodeViewController>().Single();
        // The code is entered in small letters, so it is known as the player's own only if case
        // does not matter. The label is filled by an answer from the host, hence the wait before
        // it is read.
        code.Input!.Text = page.code!.Text.ToLowerInvariant();
        code.OnOkClick();
        Assert.True(Host.StepUntil(static () => Message == "ID_Text_InviteCode_Own", 600));
    }

    [Fact]
    public void AProfileRemovesAFriendWhereverItWasOpened()
    {
        Befriend();
        GetSent();
        Refresh();
        Tile<GiftFriendPosition>(Open<FriendsView>(new FriendsStarter(2))).OnProfileClick();
        Host.Step(60);
        var profile = InstancesManager.WindowsManager.VisibleViews.OfType<ProfileViewController>().Single();
        Assert.StartsWith("[[FF0000]", profile.playerName!.Text);
        Services.Faults.Set("RunFunction", FaultKind.Refuse);
        profile.OnInviteToGuildClick();
        Assert.True(Host.StepUntil(static () => Message == "ID_Text_Request_Failed", 600));
        Services.Faults.Clear();
        // The message about the refused guild invitation is dealt with first, so that PressLeft
        // below answers the question about the removal.
        PressButton();
        Host.Step(30);
        profile.OnRemoveClick();
        PressLeft();
        Assert.True(Host.StepUntil(static () => Server.friends.Friends.Count == 0, 600));
    }

    /// <summary>The player left the town while the figure was on its way.</summary>
    [Fact]
    public void AFriendWhoNeverArrivedComesOnTheNextVisit()
    {
        Befriend();
        var generator = FriendCitizensGenerator.Instance;
        generator.Init();
        Host.StepUntil(() => generator.Spawned.Count == 1, 600);
        Assert.Single(generator.Spawned);
        // A copy is walked because destroying a figure may change the list.
        foreach (var figure in Map.FriendCitizens.ToArray()) figure.SceneObject.DestroyNow();
        // Leaves a record of ann without a figure on the map. Init has to go by the missing figure
        // and make a new one, not take the record as proof that she is there.
        generator.Spawned.Add(new FriendCitizensGenerator.FriendCitizenData { FriendID = ann.Id });
        generator.Init();
        Assert.True(Host.StepUntil(static () => Map.FriendCitizens.Count == 1, 600));
    }

    [Fact]
    public void AfterARestartFriendsGiftsAndTheirClocksAreAsTheyWere()
    {
        Befriend();
        GetSent();
        Assert.True(ann.AskFor(Rope, Server.playFabID));
        Refresh();
        Gifts.SentRequests.GiftsDataRequests.Add(new() { ItemPath = Rope, TimeStamp = TimeService.CurSystemTimeUTC });
        FriendCitizensGenerator.Instance.Init();
        Assert.True(Host.StepUntil(static () => Map.FriendCitizens.Count == 1, 600));
        Host.Step(5);
        // Taken before saving and compared after the restart. The gift ids are sorted, so their
        // order may differ, while the friends must come in the same order. The figure has to be on
        // the map both times, as State reads the spawn time from the first one; a restart that
        // counted as a new visit would change that time.
        var before = State();
        InstancesManager.Save(false);
        Host.Step(5);
        Restart();
        Load();
        Enter();
        Assert.True(Host.StepUntil(static () => Server.Logged && !Gifts.FetchInProgress, 1000));
        FriendCitizensGenerator.Instance.Init();
        Assert.True(Host.StepUntil(static () => Map.FriendCitizens.Count == 1, 600));
        Assert.Equal(before, State());

        static (string, string, int, long) State() => (string.Join(' ', Server.friends.Friends), string.Join(' ', Cache.Select(static request => request.instanceID).Order()),
            Gifts.SentRequests.GiftsDataRequests.Count, Map.FriendCitizens[0].FriendDataForCitizen!.LastSpawnTime);
    }
}
