using Larkmoor.Services;

namespace Larkmoor.Tests;

/// <content>A piece is on its way to a friend, or from one, when the game ends.</content>
public sealed partial class FriendsWindowTests
{
    private int Arrived => ann.Requests.Count(static item => item.ItemId == "answer");

    /// <summary>The player has sent the only rope, and the host has said nothing yet.</summary>
    private void SendRope(FaultKind fault)
    {
        Befriend();
        Assert.True(ann.AskFor(Rope, Server.playFabID));
        Refresh();
        var book = Open<FriendsView>(new FriendsStarter(2, 1));
        Click(AskOf(book, ann), nameof(GiftRequestFriendPosition.OnSendButton));
        var card = Opened<ItemInfoWindowViewController>();
        Services.Faults.Set("RunFunction", fault, 100);
        Click(card, nameof(ItemInfoWindowViewController.ToSendPress));
        Host.Step(5);
        Assert.Equal(0, Count(Rope));
    }

    private void ComeBackAfter(TimeSpan away)
    {
        Services.Faults.Clear();
        Host.DeviceTime += away;
        Restart();
        Load();
        Enter();
        Host.Step(600);
    }

    /// <summary>Either the friend has it or the player, and whoever has sent it gets the praline, once.</summary>
    [Theory]
    [InlineData(FaultKind.Drop, false)]
    [InlineData(FaultKind.Drop, true)]
    [InlineData(FaultKind.Lose, false)]
    public void WhatWasOnItsWayArrivesAfterTheNextStart(FaultKind fault, bool byItsCross)
    {
        SendRope(fault);
        if (byItsCross) CloseGame();
        for (var start = 0; start < 2; start++)
        {
            ComeBackAfter(TimeSpan.FromHours(1));
            Assert.Equal((0, 1, 3), (Count(Rope), Arrived, Count(Praline)));
        }
        Assert.Empty(Cache);
    }

    [Theory]
    [InlineData("the host was off for days")]
    [InlineData("there is no such friend")]
    public void WhatCannotArriveAnyMoreComesBack(string why)
    {
        SendRope(FaultKind.Drop);
        var isOver = why == "the host was off for days";
        Services.Faults.Clear();
        if (!isOver) Assert.True(ann.Unfriend(Server.playFabID));
        ComeBackAfter(isOver ? TimeSpan.FromDays(2) : TimeSpan.FromHours(1));
        ann.Return();
        Assert.Equal((1, 0, 2, 0), (Count(Rope), Arrived, Count(Praline), Cache.Count));
    }

    /// <summary>Only the account that has sent it can learn whether it has arrived. It has until nobody waits for it any more.</summary>
    [Theory]
    [InlineData(1, 0)]
    [InlineData(48, 1)]
    public void AnotherAccountWaitsWithWhatIsOnItsWay(int hours, int back)
    {
        SendRope(FaultKind.Lose);
        PlayElsewhere(() => ComeBackAfter(TimeSpan.FromHours(hours)), () => Assert.Equal((back, 2), (Count(Rope), Count(Praline))));
        Assert.Equal((back, 3 - back), (Count(Rope), Count(Praline)));
    }

    /// <summary>The own host may have handed it over or never have been asked, and the other one knows nothing of it.</summary>
    [Theory]
    [InlineData(FaultKind.Drop, 1, 1)]
    [InlineData(FaultKind.Lose, 2, 0)]
    public void AGiftThatWasBeingOpenedIsPaidWhereItCameFrom(FaultKind fault, int ropes, int left)
    {
        Befriend();
        GetSent();
        Refresh();
        var book = Open<FriendsView>(new FriendsStarter(2));
        foreach (var call in (string[])["RunFunction", "ReadInventory"]) Services.Faults.Set(call, fault, 100);
        Click(book, nameof(GiftFriendPosition.OnTakeButton));
        Host.Step(5);
        PlayElsewhere(() => ComeBackAfter(TimeSpan.FromHours(1)), static () => Assert.Equal(1, Count(Rope)));
        Assert.Equal((ropes, left), (Count(Rope), Cache.Count));
    }

    /// <summary>The page reads its list while the player acts, and the answer, which knows nothing of that, comes last.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(true, true)]
    [InlineData(false)]
    public void WhatIsSettledDoesNotComeBackWithALateList(bool isGift, bool isUnheard = false)
    {
        Befriend();
        if (isGift) GetSent();
        else Assert.True(ann.AskFor(Rope, Server.playFabID));
        Refresh();
        Services.Faults.Set("ReadInventory", FaultKind.Delay, 10);
        var book = Open<FriendsView>(new FriendsStarter(2, isGift ? 0 : 1));
        Host.Step(30);
        Services.Faults.Clear();
        Assert.True(Gifts.FetchInProgress);
        if (isUnheard) Services.Faults.Set("RunFunction", FaultKind.Lose);
        if (isGift) Click(book, nameof(GiftFriendPosition.OnTakeButton));
        else
        {
            Click(AskOf(book, ann), nameof(GiftRequestFriendPosition.OnSendButton));
            Click(Opened<ItemInfoWindowViewController>(), nameof(ItemInfoWindowViewController.ToSendPress));
        }
        Assert.True(Host.StepUntil(() => Count(Rope) == (isGift ? 2 : 0) && Cache.Count == 0, 300));
        Services.Faults.Clear();
        Assert.True(Gifts.FetchInProgress);
        Assert.True(Host.StepUntil(static () => !Gifts.FetchInProgress, 1000));
        Assert.Empty(Cache);
    }

    /// <summary>Its row gets a new record of it while it is on its way.</summary>
    [Fact]
    public void AGiftIsTakenOnce()
    {
        Befriend();
        GetSent();
        Refresh();
        var book = Open<FriendsView>(new FriendsStarter(2));
        Assert.True(Host.StepUntil(static () => !Gifts.FetchInProgress, 600));
        Services.Faults.Set("ReadInventory", FaultKind.Delay, 1);
        Services.Faults.Set("RunFunction", FaultKind.Delay, 2);
        Gifts.UpdateGiftsCache();
        var row = Tile<GiftFriendPosition>(book);
        row.OnTakeButton();
        Assert.True(Host.StepUntil(static () => Count(Rope) == 2, 600));
        Services.Faults.Clear();
        row.OnTakeButton();
        Host.Step(300);
        Assert.Equal(2, Count(Rope));
    }
}
