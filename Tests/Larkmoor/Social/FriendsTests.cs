/*
 * Runs the game's own friends and gifts controllers against the host, with Ann as a second player
 * who acts there directly. The constructor loads the game and waits for the login and the first
 * fetch of gifts before Ann joins. What Ann does reaches the game when it fetches again, so tests
 * let her act, call Refresh and then look at the caches. Wait turns the controllers' callbacks
 * into return values by stepping the game.
 */
using Larkmoor.Prepared;
using Larkmoor.Services;
using Friend = Larkmoor.Social.FriendsController.Friend;
using GiftRequest = Larkmoor.Social.RequestsController.GiftRequest;

namespace Larkmoor.Tests;

/// <summary>The player and others on one host become friends, ask and send.</summary>
public sealed class FriendsTests : GameTest
{
    private const string Rope = "Items.Keys.Rope";
    private readonly OtherPlayer ann;

    public FriendsTests()
    {
        Load();
        // The first fetch has to be over, or it could still be running when a test changes
        // something on the host.
        Assert.True(Host.StepUntil(() => Server.Logged && !GiftsController.Instance.FetchInProgress, 1000));
        ann = OtherPlayer.Join(Services.Games.ServicesAddress, $"Ann{Guid.NewGuid():N}"[..16], 7);
    }

    /// <summary>
    /// Looked up at each use, so that after Restart it gives the instance that is then current.
    /// </summary>
    private static PlayfabController Server => PlayfabController.Instance;
    private static FriendsController Friends => Server.friends;
    private static GiftsController Gifts => GiftsController.Instance;
    /// <summary>
    /// An item that the inventory does not have counts as 0.
    /// </summary>
    private static int Ropes => PlayerController.Instance.Inventory.GetInventoryItem(Rope)?.Count ?? 0;

    /// <summary>
    /// Hands ask a callback and steps the game until it has been called, at most 2000 steps. Done
    /// is kept apart from the answer because null can be a valid answer, as for the text of
    /// AddFriend.
    /// </summary>
    private T Wait<T>(Action<Action<T>> ask)
    {
        (bool Done, T? Answer) result = default;
        ask(answer => result = (true, answer));
        Assert.True(Host.StepUntil(() => result.Done, 2000));
        return result.Answer!;
    }

    /// <summary>
    /// Drops the known friends before it fetches the gifts, so that both are read again.
    /// AnAskOfANewFriendShowsThoughTheListIsOld leaves the first step out on purpose.
    /// </summary>
    private void Refresh()
    {
        Friends.ResetFriendsCache();
        Gifts.UpdateGiftsCache();
        Assert.True(Host.StepUntil(() => !Gifts.FetchInProgress, 1000));
    }

    private void Befriend()
    {
        ann.AddByCode(Wait<string>(done => Friends.GetInviteCode((_, code) => done(code))));
        Refresh();
    }

    /// <summary>
    /// Goes the whole way of a gift: the player asks, Ann gives, the game fetches. Needs Befriend
    /// first, and Ann as the sole friend, since the request goes to all of Friends and must reach
    /// exactly one; the cache must hold nothing else either.
    /// </summary>
    private GiftRequest GiftOfRope()
    {
        var ask = new GiftRequest(Server.playFabID, CurrentGameState.Instance.GetModel<ItemModel>(Rope)!, isAnswer: false);
        Assert.Single(Wait<List<Friend>?>(done => Server.requests.Send(Friends.Friends, ask, null, (_, sent) => done(sent)))!);
        Assert.True(ann.Give(Rope, Server.playFabID));
        Refresh();
        return Assert.Single(Gifts.FriendRequestGiftsData.GiftRequestsCache);
    }

    [Fact]
    public void InvitationsLeadToFriends()
    {
        ann.Invite(Server.playFabID);
        Refresh();
        var friend = Assert.Single(Friends.Friends);
        Assert.True(friend.IsRequested);
        Wait<List<Friend>>(done => Friends.GetFriendsLevels([friend], done));
        Assert.Equal(7, friend.Level);
        Assert.True(Wait<bool>(done => Friends.AcceptInvite(friend, done)));
        Assert.Equal((true, true, 1), (friend.IsFriend, friend.CanBeRemoved, Friends.RealFriendsCount));
        Assert.True(Friends.IsFriendWasInHistory(ann.Id));
        // Adding somebody who is a friend already is answered with the text "-4".
        Assert.Equal("-4", Wait<string?>(done => Friends.AddFriend(ann.Id, (_, _, text) => done(text))));
        Assert.True(Wait<bool>(done => Friends.RemoveFriend(friend, done)));
        Assert.Empty(Friends.Friends);

        // The code is found in small letters, too.
        var id = Wait<string>(done => Friends.GetPlayerFromInviteCode(ann.Code.ToLowerInvariant(), (_, id, _) => done(id)));
        // She was a friend before, and isNew comes back false.
        Assert.Equal((true, false, ann.Name), Wait<(bool, bool, string?)>(done => Friends.AddFriend(id, (well, isNew, text) => done((well, isNew, text)))));
        Assert.Equal(7, Wait<FriendProfile?>(done => Friends.GetPlayerProfile(Friends.Friends[0], done))!.Level);
        // Holds the hash to a fixed number; string.GetHashCode would differ from one run of .NET
        // to the next.
        Assert.Equal(1099313834, FriendsController.HashOf("abc"));
    }

    /// <summary>Neither invitation says that the other one was there.</summary>
    [Theory]
    [InlineData(true, true)]
    [InlineData(true, false)]
    [InlineData(false, true)]
    [InlineData(false, false)]
    public void TwoWhoInviteEachOtherAreFriends(bool annFirst, bool listed)
    {
        // Built by hand, as for a player who was looked up, so it carries no sign of Ann's
        // invitation even when the list has one.
        var found = new Friend { ID = ann.Id, DisplayName = ann.Name };
        if (annFirst) ann.Invite(Server.playFabID);
        if (listed) Refresh();
        Assert.True(Wait<bool>(done => Friends.InviteFriend(found, done)));
        if (!annFirst)
        {
            ann.Invite(Server.playFabID);
            if (listed) Refresh();
            else Assert.True(Wait<bool>(done => Friends.RemoveFriend(Friends.Friends[0], done)));  // what is withdrawn has been accepted
        }
        Assert.True(Assert.Single(Friends.Friends).IsFriend);
        Assert.Contains("Removable", ann.Run(new GetAndCheckFriendsList()));
    }

    [Fact]
    public void AnAskOfANewFriendShowsThoughTheListIsOld()
    {
        ann.AddByCode(Wait<string>(done => Friends.GetInviteCode((_, code) => done(code))));
        Assert.True(ann.AskFor(Rope, Server.playFabID));
        Gifts.UpdateGiftsCache();
        Assert.True(Host.StepUntil(() => !Gifts.FetchInProgress, 1000));
        Assert.Equal(ann.Name, Assert.Single(Gifts.FriendRequestGiftsData.GiftRequestsCache).NameToShow);
        Assert.True(Gifts.FriendRequestGiftsData.ShowGiftRequestAlert);
    }

    /// <summary>
    /// Without a mishap TakeGifts pays the rope. In the other two cases the item is gone from the
    /// host while BeingOpened still names it, and the next fetch has to pay; "killed" also restarts
    /// the game, so the entry must come back from the save.
    /// </summary>
    [Theory]
    [InlineData(null)]
    [InlineData("answer lost")]
    [InlineData("killed")]
    public void AGiftIsPaidOnce(string? mishap)
    {
        Befriend();
        var before = Ropes;
        var gift = GiftOfRope();
        if (mishap is not null)
        {
            // The host has handed it over, and nobody here knows.
            Gifts.FriendRequestGiftsData.BeingOpened.Add(new GiftUnderWay(gift, Server.playFabID));
            // Remove returns null, which passes; an empty player id gives "" and fails.
            Assert.Null(Server.playFabID.Length == 0 ? "" : Remove(gift.instanceID));
            InstancesManager.Save(false);
            Host.Step(5);
            if (mishap == "killed")
            {
                Restart();
                Load();
                Assert.True(Host.StepUntil(() => PlayfabController.Instance.Logged && !GiftsController.Instance.FetchInProgress, 2000));
            }
            Refresh();
        }
        else Assert.Single(Wait<List<GiftRequest>>(done => Gifts.TakeGifts([gift], done)));
        // Fetches once more, so that a gift paid a second time would show as before + 2.
        Refresh();
        Assert.Equal((before + 1, 0), (Ropes, Gifts.FriendRequestGiftsData.GiftRequestsCache.Count));
    }

    private string? Remove(string id)
    {
        Services.Database.Run("DELETE FROM items WHERE id = $1", id);
        return null;
    }

    [Fact]
    public void RefusedRemovalsCreditNothing()
    {
        Befriend();
        var gift = GiftOfRope();
        // Makes the host refuse the call by which TakeGifts removes the gift, so nothing may count
        // as taken.
        Services.Faults.Set("RunFunction", FaultKind.Refuse);
        Assert.Empty(Wait<List<GiftRequest>>(done => Gifts.TakeGifts([gift], done)));
        Services.Faults.Clear();
        Refresh();
        // The gift is still on the host and can be taken later.
        Assert.False(Assert.Single(Gifts.FriendRequestGiftsData.GiftRequestsCache).isReceived);
    }
}
