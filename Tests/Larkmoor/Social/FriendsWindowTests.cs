/*
 * Plays the friends windows against a running host on which a second player, ann, acts from
 * outside. The constructor enters the game, waits for the login and the first fetch, and only then
 * lets ann join; Dispose lets her go before the base class. What ann does reaches the player's
 * side through Refresh, so tests change the host first, refresh, and then open a window with Open.
 * The counts of rope and praline are the common measure of what was paid, sent or received.
 */
using Larkmoor.Prepared;
using Larkmoor.Services;

namespace Larkmoor.Tests;

/// <summary>The windows between friends, with others on the same host.</summary>
public sealed partial class FriendsWindowTests : VisitTest
{
    /// <summary>
    /// The player starts with one rope and two pralines, and the tests count from there: an
    /// answered ask leaves 0 ropes and 3 pralines, a gift taken makes 2 ropes.
    /// </summary>
    private const string Rope = "Items.Keys.Rope", Praline = "Items.Others.Praline";
    private readonly OtherPlayer ann;

    public FriendsWindowTests() : base(player: new PreparedPlayer { Level = 8, Items = { [Praline] = 2, [Rope] = 1 } })
    {
        Enter();
        Assert.True(Host.StepUntil(() => Server.Logged && !Gifts.FetchInProgress, 1000));
        // The name is 8 characters of markup and the first 12 digits of a new Guid, cut at 20. It
        // differs from run to run and shows how the windows treat markup in a name.
        ann = OtherPlayer.Join(Services.Games.ServicesAddress, $"[FF0000]{Guid.NewGuid():N}"[..20], 7);
    }

    private static PlayfabController Server => PlayfabController.Instance;
    private static GiftsController Gifts => GiftsController.Instance;
    private static int Count(string item) => PlayerController.Instance.CountOf(item);

    /// <summary>
    /// Returns only when the window is visible and no friends list is loading, so callers can look
    /// for tiles at once. The ten further steps let the rows settle.
    /// </summary>
    private T Open<T>(IWindowStarter starter) where T : ViewController
    {
        var window = (T)InstancesManager.WindowsManager.CreateWindow(starter)!.View!;
        window.Show();
        Assert.True(Host.StepUntil(() => window.State == ViewController.WindowState.Visible && !FriendsList.IsLoading, 600));
        Host.Step(10);
        return window;
    }

    private void Refresh()
    {
        // The friends are forgotten before the gifts are updated, so that a friendship made or
        // ended on the host is seen too.
        Server.friends.ResetFriendsCache();
        Gifts.UpdateGiftsCache();
        Assert.True(Host.StepUntil(() => !Gifts.FetchInProgress, 1000));
    }

    /// <summary>
    /// Gets the player's code from the host and has ann enter it, so the friendship is made on the
    /// host without any window. The Refresh at the end brings it to the player's side.
    /// </summary>
    private void Befriend()
    {
        string? code = null;
        Server.friends.GetInviteCode((_, own) => code = own);
        Assert.True(Host.StepUntil(() => code is not null, 600));
        Assert.True(ann.AddByCode(code!));
        Refresh();
    }

    /// <summary>
    /// Takes the first match below the window. Nothing is checked here, so a missing tile shows up
    /// as a null reference where the caller uses it.
    /// </summary>
    private static T Tile<T>(ViewController window) where T : class => window.GetBelow<T>()!;

    [Fact]
    public void ATileChangesOnlyWhenTheHostAgrees()
    {
        ann.Invite(Server.playFabID);
        var book = Open<FriendsView>(new FriendsStarter(1));
        var tile = Tile<WaitingFriendPosition>(book);
        // The name begins with [FF0000], and the label has to hold it with the first bracket
        // doubled.
        Assert.StartsWith("[[FF0000]", tile.nameLabel!.Text);
        Services.Faults.Set("RunFunction", FaultKind.Refuse);
        tile.OnAcceptClick();
        Assert.True(Host.StepUntil(static () => Message == "ID_Text_Request_Failed", 600));
        // After a refusal the button must still be there, for the same tile is clicked again once
        // the fault is cleared.
        Assert.True(tile.acceptButton!.Active);
        Services.Faults.Clear();
        tile.OnAcceptClick();
        Assert.True(Host.StepUntil(() => tile.acceptedLabel!.Active, 600));
        Assert.Equal((1, true), (Server.friends.RealFriendsCount, tile.FriendData!.CanBeRemoved));
    }

    [Fact]
    public void AFailedListSaysSoAndIsReadAnew()
    {
        Befriend();
        Services.Faults.Set("RunFunction", FaultKind.Refuse);
        var list = Tile<FriendsList>(Open<FriendsView>(new FriendsStarter(1)));
        Assert.Equal((true, false), (list.failedMessage!.Active, list.loadingMark!.Active));
        Services.Faults.Clear();
        // Closing and opening the list makes it read again; clearing the fault alone does not ask
        // the host.
        list.DeInit(false);
        list.Init();
        Assert.True(Host.StepUntil(() => list.GetBelow<FriendPosition>() is not null, 600));
        Assert.False(list.failedMessage.Active);
    }

    [Fact]
    public void AskingCostsAPralineOnlyWhenSomebodyIsReached()
    {
        Befriend();
        var window = Open<AskItemWindow>(new AskItemStarter(CurrentGameState.Instance.GetModel<ItemModel>(Rope)!));
        window.AllCheck!.Value = true;
        Assert.Equal("1 / 1", Host.StepUntil(() => window.selectedCount!.Text == "1 / 1", 10) ? window.selectedCount!.Text : "");
        // The window was filled while ann was still a friend and is not refreshed, so it offers 1
        // / 1 although the ask can reach nobody. The two pralines and the day's count of 0 must
        // stay as they are.
        Assert.True(ann.Unfriend(Server.playFabID));
        Click(window, nameof(AskItemWindow.AskObjects));
        Assert.True(Host.StepUntil(static () => Message == "ID_Text_FriendsWindow_NoFriend", 60));
        Assert.Equal((2, 0, true), (Count(Praline), Player.TodayRequestsCount, window.noFriendsLabel!.Active));
    }

    [Fact]
    public void AnAnsweredAskPaysAPraline()
    {
        Befriend();
        Assert.True(ann.AskFor(Rope, Server.playFabID));
        Refresh();
        var book = Open<FriendsView>(new FriendsStarter(2, 1));
        Tile<GiftRequestFriendPosition>(book).OnSendButton();
        Host.Step(60);
        var card = InstancesManager.WindowsManager.VisibleViews.OfType<ItemInfoWindowViewController>().Single();
        // A rope can be crafted, yet the craft button is hidden, since the card was opened to send
        // one.
        Assert.Equal((true, true, false), (card.SendButton!.SceneObject.Active, CraftController.CanCraftItem(Rope), card.CraftButton!.SceneObject.Active));
        card.ToSendPress();
        // The rope goes at the click, before any step is run, while the praline comes only after
        // the host has answered.
        Assert.Equal(0, Count(Rope));
        Assert.True(Host.StepUntil(static () => Count(Praline) == 3, 2000));
        Assert.Contains(ann.Requests, static item => item.ItemId == "answer");
        Assert.Empty(Gifts.FriendRequestGiftsData.GiftRequestsCache);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(365)]  // the clock was ahead when the present was taken
    public void AFriendComesOnceADayAndWaitsWhileCaught(int days)
    {
        Befriend();
        FriendCitizensGenerator.Instance.Init();
        Assert.True(Host.StepUntil(static () => Map.FriendCitizens.Count == 1, 600));
        var friend = Map.FriendCitizens[0];
        Host.Step(5);
        var record = friend.FriendDataForCitizen!;
        record.LastSpawnTime = TimeService.CurSystemTime - 600_000;
        record.LastAttackTime = TimeService.CurSystemTime - 300_000;
        // Letting go of the chaser moves the spawn time on by the time spent caught: spawned 600
        // seconds ago and caught 300 seconds ago leaves 300 seconds, give or take one.
        friend.Chaser = null;
        Assert.InRange(TimeService.CurSystemTime - record.LastSpawnTime, 299_000, 301_000);
        // With 365 days the times lie a year ahead. One day later the friend must come all the
        // same, so a time in the future may not be waited for.
        record.LastClickTime = record.LastSpawnTime = TimeService.CurSystemTime + days * 86_400_000L;
        friend.RemoveCitizen();
        Host.Step(30);
        Assert.Empty(Map.FriendCitizens);
        TimeService.PutForward(TimeSpan.FromDays(1));
        Assert.True(Host.StepUntil(static () => Map.FriendCitizens.Count == 1, 600));

        List<InventoryModel.Item> presents = [new("A", 1, 0.4f), new("B", 1, 0.4f)];
        // The chances add up: A reaches to 0.4 inclusive and B to 0.8. A draw of 0.95 lies beyond
        // both and falls to the last present, so a list that sums to less than 1 still gives
        // something.
        Assert.Equal(["A", "B", "B"], new[] { 0.4f, 0.5f, 0.95f }.Select(chance => FriendCitizen.Draw(presents, chance).ItemName));
        Assert.Equal(1, FriendCitizensGenerator.Settings.Rewards.Sum(static present => present.TriesPercentage), 3);
    }

    [Theory]
    [InlineData("a quest sends it away")]
    [InlineData("its time is over")]
    [InlineData("the player leaves")]
    public void WhileAMonsterHoldsAFriendTheTimeStandsStill(string end)
    {
        Befriend();
        FriendCitizensGenerator.Instance.Init();
        Assert.True(Host.StepUntil(static () => Map.FriendCitizens.Count == 1, 600));
        Map.FriendCitizens[0].FriendDataForCitizen!.LastSpawnTime = TimeService.CurSystemTime;
        ComeBack();
        Larkmoor.Map.Monster? monster = null;
        NPCGenerator.Instance.CreateNewMonster("NPC.Enemies.Imps.Snicker", "Stray", made => monster = made);
        Assert.True(Host.StepUntil(() => monster is not null, 300));
        Map.FriendCitizens[0].MakeFirstStep(monster!.Transform.Position);
        Assert.True(Host.StepUntil(() => Waits is { Paused: true }, 3000));

        if (end == "the player leaves")
        {
            ComeBack();
            // The level was loaded anew, so the monster is taken from the map; the variable still
            // holds the figure from before.
            Map.FriendCitizens[0].MakeFirstStep(Map.Monsters[0].Transform.Position);
            Assert.True(Host.StepUntil(() => Map.Monsters[0].InFightingWithVictim, 3000));
            Host.Step(5);
            Assert.True(Waits!.Paused);
            return;
        }
        if (end == "its time is over") monster.InitLifeTimer();
        else
        {
            new RemoveMonsterTask { Name = "Stray" }.Execute();
            Assert.False(monster.Exists);
        }
        Host.Step(5);
        // The time runs on as soon as the monster has left the map's list, even if its figure is
        // there for up to 120 steps more.
        Assert.Equal((false, 0), (Waits!.Paused, Map.Monsters.Count));
        Assert.True(Host.StepUntil(() => !monster.Exists, 120));
        Assert.False(Waits.Paused);

        void ComeBack()
        {
            // Reloads the map and waits until the friend stands there again, since the callers use
            // the first figure right away.
            Assert.True(InstancesManager.LevelsManager!.ReloadLevel());
            Arrive("Map");
            CloseWindows();
            Assert.True(Host.StepUntil(static () => Map.FriendCitizens.Count == 1, 600));
            Host.Step(5);
        }
    }

    /// <summary>Until the friend has a present.</summary>
    private Larkmoor.Frame.Timer? Waits => TimersController.Instance.GetTimer(ann.Id);

    public override void Dispose()
    {
        // ann is joined to the services that the base class provides, so she leaves before it is
        // disposed.
        ann.Dispose();
        base.Dispose();
    }
}
