using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.Models;
using Larkmoor.Services;
using Friend = Larkmoor.Social.FriendsController.Friend;
using GiftRequest = Larkmoor.Social.RequestsController.GiftRequest;

namespace Larkmoor.Social;

/// <summary>Keeps up to date what friends ask for and send, and reads the list of friends for all windows at once.</summary>
public sealed partial class GiftsController : BaseLogicController
{
    private const int PollSeconds = 20;
    private static GiftsController? instance;

    public readonly FriendRequestGiftsData friendRequestGiftsData;
    public readonly GiftsData sentRequests;

    /// <summary>What was on its way to friends when the game ended.</summary>
    private readonly List<GiftUnderWay> unsettled;
    private bool fetchPaused, fetchStopped, fetchInProgress, polls, waitsForFriends;
    private object? getFriendsHandler;

    private GiftsController()
    {
        var storage = CurrentGameState.Instance.GenericDataStorage;
        sentRequests = storage.GetSafeData(GiftsData.DataTypeName, static () => new GiftsData());
        friendRequestGiftsData = storage.GetSafeData(FriendRequestGiftsData.DataTypeName, static () => new FriendRequestGiftsData());
        friendRequestGiftsData.GiftRequestsCache.ForEach(static request => request.InitModel());
        foreach (var gift in BeingSent.Concat(BeingOpened)) gift.Request.InitModel();
        unsettled = BeingSent.FindAll(static gift => gift.Request.IsValid());
        if (!PlayfabController.IsExists) return;  // a game without services
        PlayfabController.Instance.OnPlayFabLoggedIn += OnPlayFabLoggedIn;
        if (Server.Logged) OnPlayFabLoggedIn(true);
    }

    public static GiftsController Instance => instance ??= new GiftsController();
    public static bool IsExists => instance is not null;

    /// <summary>A refresh has ended, also one that failed.</summary>
    public event Action? OnUpdateGiftsCacheComplete;

    /// <summary>Tells once, to all who have subscribed: the friends, or none and the error. Its code is None when all went well.</summary>
    public event Action<List<Friend>?, BackEndError>? OnUpdateFriendsComplete;

    public FriendRequestGiftsData FriendRequestGiftsData => friendRequestGiftsData;
    public GiftsData SentRequests => sentRequests;
    public bool FetchInProgress => fetchInProgress;

    private static PlayfabController Server => PlayfabController.Instance;
    private List<GiftUnderWay> BeingOpened => friendRequestGiftsData.BeingOpened;

    /// <summary>Stops refreshing the gifts while a window shows them, so that they do not change under the player's hand.</summary>
    public void PauseFetch() => fetchPaused = true;
    public void UnPauseFetch() => fetchPaused = false;

    public void RemoveSentRequests(List<GiftsData.GiftsDataRequest> requests) => sentRequests.GiftsDataRequests.RemoveAll(requests.Contains);

    /// <summary>Reads the friends for the listeners of <see cref="OnUpdateFriendsComplete"/>.</summary>
    public void GetFriends()
    {
        if (waitsForFriends && GlobalHandles.IsHandleActive(getFriendsHandler)) return;  // the handle may be that of somebody else's reading
        waitsForFriends = true;
        getFriendsHandler = Server.friends.GetFriends(friends => Tell(friends, new BackEndError(BackEndCode.None, "")), error => Tell(null, error));

        void Tell(List<Friend>? friends, BackEndError error)
        {
            waitsForFriends = false;
            if (fetchStopped) return;
            var listeners = OnUpdateFriendsComplete;
            OnUpdateFriendsComplete = null;  // first: one of them may subscribe and ask again
            listeners?.Invoke(friends, error);
        }
    }

    /// <summary>For a window that somebody opens: friends who sit beside the player have just done something.</summary>
    public void GetFriendsAnew()
    {
        Server.friends.ResetFriendsCache();
        GetFriends();
    }

    public void UpdateGiftsCache()
    {
        if (fetchInProgress) return;
        fetchInProgress = true;
        OnUpdateFriendsComplete += OnLoadFriends;
        GetFriends();
    }

    protected override void InternalDispose()
    {
        OnUpdateGiftsCacheComplete = null;
        OnUpdateFriendsComplete = null;
        fetchStopped = true;
        if (PlayfabController.IsExists) PlayfabController.Instance.OnPlayFabLoggedIn -= OnPlayFabLoggedIn;
        GlobalHandles.CloseHandle(getFriendsHandler);
        getFriendsHandler = null;
        instance = null;
    }

    private void OnPlayFabLoggedIn(bool success)
    {
        if (!success) return;
        UpdateGiftsCache();
        if (!polls) InstancesManager.ExecuteCoroutine(RequestsFetcher());
        polls = true;
    }

    private IEnumerator<Wait> RequestsFetcher()
    {
        while (!fetchStopped)
        {
            if (!fetchPaused && GameController.GameStage is GameController.GameStageType.StartUp or GameController.GameStageType.Map) UpdateGiftsCache();
            while (fetchInProgress && !fetchStopped) yield return Wait.RealSeconds(1);
            if (!fetchStopped) yield return Wait.RealSeconds(PollSeconds);
        }
    }

    private void OnLoadFriends(List<Friend>? friends, BackEndError error)
    {
        if (friends is null || error.Code != BackEndCode.None) Finish();
        else Server.requests.GetRequests(OnGetRequests);
    }

    private void OnGetRequests(bool success, List<GiftRequest> received)
    {
        if (fetchStopped) return;
        if (!success) Finish();
        else if (received.Exists(IsOfStranger) && !rereading)
        {
            // The list may be older than the friendship.
            rereading = true;
            Server.friends.ResetFriendsCache();
            OnUpdateFriendsComplete += OnLoadFriends;
            GetFriends();
        }
        else
        {
            rereading = false;
            Take(received);
            Finish();
            SendWhatIsLeft();
        }
    }

    private bool rereading;

    private static bool IsOfStranger(GiftRequest request) => !request.IsAnswer && !Server.friends.Friends.Exists(friend => friend.ID == request.FromID);

    private void Take(List<GiftRequest> received)
    {
        foreach (var request in received)
            if (Server.friends.Friends.Find(friend => friend.ID == request.FromID) is { } friend) request.DisplayName = friend.NameToShow;
        // Of several asks of one friend for one thing the newest counts. Gifts all stay.
        var newest = received.Where(static request => !request.IsAnswer).GroupBy(static request => (request.FromID, request.ItemPath)).Select(static same => same.MaxBy(static request => request.CreationDate)!).ToHashSet();
        var dropped = received.FindAll(request => !request.IsAnswer && (IsOfStranger(request) || !newest.Contains(request) || !request.IsAlive()));
        if (dropped.Count > 0) Server.requests.RemoveRequests(dropped, null);
        received.RemoveAll(dropped.Contains);

        var data = friendRequestGiftsData;
        PayWhatIsGone(received);
        var known = data.GiftRequestsCache.Select(static request => request.instanceID).ToHashSet();
        foreach (var request in received.Where(request => !known.Contains(request.instanceID)))
            if (request.IsAnswer) data.ShowMyGiftRequestAlert = true;
            else data.ShowGiftRequestAlert = true;
        data.GiftRequestsCache = received;
    }

    /// <summary>Gives the player the gifts that the back end has handed over without this game hearing of it: they are gone from its list.</summary>
    private void PayWhatIsGone(List<GiftRequest> there)
    {
        var gone = BeingOpened.FindAll(gift => gift.Account == Server.playFabID && !there.Exists(left => left.ID == gift.Request.ID));
        if (gone.Count == 0) return;  // what is there may still be on its way
        foreach (var gift in gone) Pay(gift.Request);
        InstancesManager.Save(false);
    }

    /// <summary>Gives the player a friend's gift, and takes it from the list with the same save.</summary>
    private void Pay(GiftRequest gift)
    {
        // Its mark goes with the payment: a refresh and the answer can both come upon it.
        if (BeingOpened.RemoveAll(same => same.Request.ID == gift.ID) == 0 || gift.ItemModel is not { } item) return;
        var known = friendRequestGiftsData.GiftRequestsCache;
        known.FindAll(same => same.instanceID == gift.instanceID).ForEach(static same => same.Take());  // a refresh may have brought a record that its row shows now
        known.RemoveAll(same => same.instanceID == gift.instanceID);
        Log.Info($"Gift taken: {gift.instanceID} ({gift.ItemPath})");
        PlayerController.Instance.Inventory.AddInventoryItem(item, 1, false);
        PlayerController.Instance.SendItemAnalytic(new InventoryModel.Item { ItemName = gift.ItemPath, Count = 1 }, 1, ResourceAnalytics.ItemType.Gift);
    }

    /// <summary>Asks the back end for gifts and pays those that it hands over; killed or unheard, the next refresh pays them.</summary>
    /// <param name="onComplete">Gets the gifts that the player now has.</param>
    public void TakeGifts(List<GiftRequest> gifts, Action<List<GiftRequest>> onComplete)
    {
        BeingOpened.AddRange(gifts.Select(static gift => new GiftUnderWay(gift, Server.playFabID)));
        InstancesManager.Save(false);
        Server.requests.RemoveRequests(gifts, (_, failed) =>
        {
            // What the back end no longer has was handed over, though the answer may have been lost.
            if (failed.Count == 0) End([]);
            else Server.requests.GetRequests((known, there) => End(known ? there.ConvertAll(static left => left.instanceID) : failed));
        });

        void End(List<string> left)
        {
            if (fetchStopped) return;
            var taken = gifts.FindAll(gift => !left.Contains(gift.instanceID));
            taken.ForEach(Pay);
            taken.ForEach(static gift => gift.Take());
            if (taken.Count > 0) InstancesManager.Save(false);
            onComplete(taken);
        }
    }

    private void Finish()
    {
        fetchInProgress = false;
        OnUpdateGiftsCacheComplete?.Invoke();
    }
}
