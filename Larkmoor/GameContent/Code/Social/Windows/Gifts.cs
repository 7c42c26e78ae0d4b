/*
 * Runs the gifts page: it loads the guild members once, then lists one of three parts from the
 * shared gift cache and keeps its countdowns going. Init subscribes to the cache's refresh event,
 * and Refresh does the work whenever the cache or the members arrive. Refresh and the radio
 * buttons both lead to Show, which filters, sorts and fills the grid of the chosen part. The
 * controller's cache is shared and may be replaced by a refresh, so records are matched by ID and
 * fullList is a separate list. DeInit undoes the subscriptions and the timer, and must follow each
 * Init.
 */
using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.Guilds;
using Larkmoor.Models;
using Larkmoor.Services;
using Request = Larkmoor.Social.RequestsController.GiftRequest;

namespace Larkmoor.Social;

/// <summary>The page of gifts: what friends have sent, what they ask for, and what the player has asked for.</summary>
public sealed partial class Gifts : MonoBehaviourEx, IInitable
{
    /// <summary>
    /// The numbers are also positions in sortNames and in the choice list, so all three must keep
    /// the same order.
    /// </summary>
    public enum SortMode { Friends = 0, Existence = 1, Date = 2 }

    private const int ForYou = 0, Requests = 1, MyRequests = 2;

    /// <summary>
    /// Indexed by tab number, as is the next array; the order must follow ForYou, Requests,
    /// MyRequests.
    /// </summary>
    private static readonly string[] titles = ["ID_Text_FriendsWindow_GiftsTitle_Gifts", "ID_Text_FriendsWindow_GiftsTitle_Requests", "ID_Text_FriendsWindow_GiftsTitle_MyRequests"];
    private static readonly string[] empty = ["ID_Text_FriendsWindow_Gifts_Empty_ForYou", "ID_Text_FriendsWindow_Gifts_Empty_Request", "ID_Text_FriendsWindow_Gifts_Empty_MyRequest"];
    private static readonly string[] sortNames = ["ID_Text_Gifts_SortByFriends", "ID_Text_Gifts_SortByExistence", "ID_Text_Gifts_SortByDate"];

    public SceneObject? loadingMark, ForYouAlert, RequestAlert, applyRemove, takeAllGiftsWidget;
    public Toggle? forYouRadioButton, requestRadioButton, myRequestRadioButton;
    public UILabel? title, emptyMessage;
    public WrappedGrid? wGrid1, wGrid2, wGrid3;
    public ChoiceList? buttonSort;

    /// <summary>
    /// -1 while no part has been shown since the page was opened, which Refresh takes as the sign
    /// of a first showing.
    /// </summary>
    private int curTab = -1;
    private SortMode sortMode;

    /// <summary>What the open part lists.</summary>
    private List<Request> fullList = [];
    private List<(GiftsData.GiftsDataRequest Ask, int Friends)> asks = [];
    /// <summary>
    /// Null until loaded, and nothing is listed before that. It is an empty list for a player
    /// without a guild, and it is kept when the page closes.
    /// </summary>
    private List<GuildMember>? members;
    private object? getGuildMembersHandle;
    private bool opened;

    private static PlayfabController Server => PlayfabController.Instance;
    private static GiftsController Controller => GiftsController.Instance;
    private static FriendRequestGiftsData Data => Controller.FriendRequestGiftsData;

    /// <summary>The gifts that are known now. The list must not be kept, since a refresh replaces it.</summary>
    private static List<Request> GiftRequests => Data.GiftRequestsCache;

    internal static FriendsController.Friend? FindFriend(string id) => Server.friends.Friends.Find(friend => friend.ID == id && friend.IsFriend);

    private WrappedGrid GridOf(int tab) => tab == ForYou ? wGrid1! : tab == Requests ? wGrid2! : wGrid3!;
    /// <summary>
    /// In the order of the tab numbers, since the index of the toggle that is on is used as the
    /// tab.
    /// </summary>
    private Toggle[] Toggles => [forYouRadioButton!, requestRadioButton!, myRequestRadioButton!];

    public void Init()
    {
        opened = true;
        foreach (var part in (SceneObject[])[ForYouAlert!, RequestAlert!, applyRemove!, takeAllGiftsWidget!, emptyMessage!.SceneObject]) part.Active = false;
        buttonSort!.Clear();
        for (var i = 0; i < sortNames.Length; i++)
        {
            var mode = (SortMode)i;
            buttonSort.Add(LocalizationManager.GetLocalizedString(sortNames[i], true), null, () => OnSortValueChanged(mode));
        }
        buttonSort.Choose((int)sortMode, false);
        buttonSort.SceneObject.Active = false;
        ShowTitle();
        Controller.OnUpdateGiftsCacheComplete += Refresh;
        // Members are needed for sorting, so the first listing waits for them. If loading fails
        // they stay null, and the next Init asks again.
        if (members is null && GuildsController.Instance.CurrentGuildName.Length > 0) LoadMembers();
        else
        {
            members ??= [];
            Refresh();
        }
    }

    private void LoadMembers()
    {
        loadingMark!.Active = true;
        getGuildMembersHandle = GuildsController.Instance.GetGuildMembers(loaded =>
        {
            members = loaded;
            Refresh();
        }, _ =>
        {
            Log.Info("onGetGuildMembersFail");
            loadingMark.Active = false;
            MessageBox.ShowMessageBox(null, "ID_Text_UnknownServerError");
        });
    }

    /// <summary>Shows the gifts anew after a refresh, whoever has asked for it.</summary>
    private void Refresh()
    {
        // Answers can arrive after the page was closed or before the members are there; both are
        // passed over.
        if (!opened || members is null) return;
        loadingMark!.Active = Controller.FetchInProgress;
        if (Controller.FetchInProgress) return;
        // The card stays open only while its ask is still in the cache.
        if (!GiftRequests.Exists(request => request.ID == cardOf?.ID)) card.Close();
        (ForYouAlert!.Active, RequestAlert!.Active) = (Data.ShowMyGiftRequestAlert, Data.ShowGiftRequestAlert);
        // Must come before Show, because the rows draw their removed mark from the new records.
        KeepMarks();
        var isFirst = curTab < 0;
        var tab = Math.Max(Array.FindIndex(Toggles, static toggle => toggle.Value), 0);
        Toggles[tab].Set(true, false);
        Show(tab);
        // Only at the first showing. Since this refresh ends in Refresh again, asking each time
        // would never stop.
        if (isFirst) Controller.UpdateGiftsCache();  // what is known can be looked at meanwhile
        // Refresh runs many times while the page is open, so the old timer is stopped first and
        // just one keeps ticking.
        CancelCall(EachSecond);
        CallEvery(EachSecond, 1);
        EachSecond();
    }

    /// <summary>Opens one of the three parts.</summary>
    public void Init(int innerTab)
    {
        if (innerTab is < 0 or > MyRequests) return;
        // If the page isn't ready yet, OnRadioButtonChanged returns without effect, but the toggle
        // stays set and the first Refresh reads it.
        Toggles[innerTab].Set(true, false);
        OnRadioButtonChanged();
    }

    public void OnRadioButtonChanged()
    {
        if (!opened || members is null || Controller.FetchInProgress && curTab < 0) return;
        var tab = Array.FindIndex(Toggles, static toggle => toggle.Value);
        // No toggle may be on for a moment during a change, and the open part needs no second
        // showing.
        if (tab < 0 || tab == curTab) return;
        Show(tab);
        Controller.UpdateGiftsCache();
    }

    /// <summary>Turns to a part, or shows anew the one that is open, as far down as before.</summary>
    private void Show(int tab)
    {
        var isTurned = tab != curTab;
        if (isTurned) Turn(tab);
        // Taken off whatever the part, then added for Requests alone, so repeated showings leave
        // one handler at most.
        PlayerController.Instance.Inventory.OnInventoryItemAdded -= OnItemAdded;
        if (tab == ForYou) (Data.ShowMyGiftRequestAlert, ForYouAlert!.Active) = (false, false);
        if (tab == Requests)
        {
            (Data.ShowGiftRequestAlert, RequestAlert!.Active) = (false, false);
            PlayerController.Instance.Inventory.OnInventoryItemAdded += OnItemAdded;
        }
        if (tab == MyRequests) ShowMyRequests();
        else
        {
            // Answers are gifts and the rest are asks: for ForYou the comparison keeps records
            // with IsAnswer true, for Requests those with false.
            fullList = GiftRequests.FindAll(request => request.IsAnswer == (tab == ForYou) && request.IsValid());
            SortRequests();
            if (tab == ForYou) wGrid1!.UpdateElements(fullList, ShowGift);
            else wGrid2!.UpdateElements(fullList, ShowRequest);
        }
        if (isTurned) GridOf(tab).Get<ScrollView>()!.ResetPosition();
        ShowTitle();
        UpdateSurroundings();
        (ViewController as FriendsView)?.UpdateGiftsAlert();
    }

    private void Turn(int tab)
    {
        // Marks last only while the asks are on view; leaving them without applying drops the
        // marks.
        if (curTab == Requests) ForgetMarks();
        curTab = tab;
        for (var i = ForYou; i <= MyRequests; i++)
        {
            GridOf(i).SceneObject.Active = true;
            GridOf(i).DeInit();
            GridOf(i).SceneObject.Active = i == tab;
        }
    }

    private void ShowGift(SceneObject cell, Request gift) => cell.Get<GiftFriendPosition>()!.Init(gift, this);
    private void ShowRequest(SceneObject cell, Request request) => cell.Get<GiftRequestFriendPosition>()!.Init(request, this);
    private static void ShowAsk(SceneObject cell, (GiftsData.GiftsDataRequest Ask, int Friends) ask) => cell.Get<OwnAskPosition>()!.Init(ask.Ask, ask.Friends);

    /// <summary>
    /// Init calls this while curTab is still -1, which gives the first title.
    /// </summary>
    private void ShowTitle() => title!.Text = LocalizationManager.GetLocalizedString(titles[Math.Max(curTab, 0)], true);

    /// <summary>The buttons below the list, and what stands in place of an empty one.</summary>
    private void UpdateSurroundings()
    {
        var count = curTab == MyRequests ? asks.Count : fullList.Count;
        emptyMessage!.SceneObject.Active = count == 0;
        emptyMessage.Text = LocalizationManager.GetLocalizedString(empty[curTab], true);
        takeAllGiftsWidget!.Active = curTab == ForYou && fullList.Exists(static gift => !gift.IsReceived);
        buttonSort!.SceneObject.Active = curTab == Requests && count > 0;
        applyRemove!.Active = curTab == Requests && toRemove.Count > 0;
    }

    /// <summary>Lists what the player has asked for: a line for each thing, with all friends who were asked.</summary>
    private void ShowMyRequests()
    {
        var sent = Controller.SentRequests.GiftsDataRequests;
        Controller.RemoveSentRequests(sent.FindAll(static ask => ask.IsOver));
        // Reversing puts the latest stored ask first in its group. Two asks for one item, to 3
        // friends and then to 2, become one line with 5 friends and the countdown of the second.
        asks = [.. from ask in Enumerable.Reverse(sent) group ask by ask.ItemPath into same select (same.First(), same.Sum(static ask => ask.FriendsCount))];
        wGrid3!.UpdateElements(asks, ShowAsk);
    }

    /// <summary>
    /// Waits a frame before sorting and redrawing, since the number held decides the order in
    /// Existence mode.
    /// </summary>
    private void OnItemAdded(InventoryModel.Item item, int count, bool fromShop) => Tweens.AfterFrames(SceneObject, 1, OnSortValueChanged);

    public void OnSortValueChanged(SortMode mode)
    {
        sortMode = mode;
        OnSortValueChanged();
    }

    public void OnSortValueChanged()
    {
        // Redraws only the asks. Other callers can therefore use it without checking which part is
        // open.
        if (curTab != Requests) return;
        SortRequests();
        wGrid2!.UpdateElements(fullList, ShowRequest);
        UpdateSurroundings();
    }

    private void SortRequests()
    {
        // Being in a guild alone gives an empty set, and then names decide the order.
        var inGuild = members is { Count: > 1 } ? members.Select(static member => member.Id).ToHashSet() : [];
        // Existence puts the most held first, Date the oldest first. Otherwise guild members lead,
        // then names in the player's language, and the newest ask comes first under the same name.
        fullList = [.. sortMode switch
        {
            SortMode.Existence => fullList.OrderByDescending(static request => PlayerController.Instance.CountOf(request.ItemPath)).ThenByDescending(static request => request.CreationDate),
            SortMode.Date => fullList.OrderBy(static request => request.CreationDate),
            _ => fullList.OrderByDescending(request => inGuild.Contains(request.FromID)).ThenBy(static request => request.NameToShow, StringComparer.CurrentCulture).ThenByDescending(static request => request.CreationDate),
        }];
    }

    /// <summary>Brings the countdowns up to date and removes requests that are older than a day.</summary>
    private void EachSecond()
    {
        // FindAll returns a separate list, so Drop can shorten the cache inside the loop.
        var expired = GiftRequests.FindAll(static request => !request.IsAnswer && !request.IsAlive());
        foreach (var request in expired) Drop(request);
        if (expired.Count > 0) OnSortValueChanged();
        // Show removes the asks that are over and groups the rest anew.
        if (curTab == MyRequests && asks.Exists(static ask => ask.Ask.IsOver)) Show(MyRequests);
        foreach (var row in GridOf(curTab).Alive<ITimed>()) row.ShowTime();
    }

    private void Drop(Request request)
    {
        // A refresh may have brought another record of the same request.
        foreach (var list in (List<Request>[])[GiftRequests, fullList, toRemove]) list.RemoveAll(same => same.ID == request.ID);
        if (cardOf?.ID == request.ID) card.Close();
    }

    /// <summary>
    /// Runs when another tab is chosen and again on destruction, so it must bear being repeated.
    /// Clearing opened makes late answers harmless to the list, and curTab at -1 makes the next
    /// opening refresh again.
    /// </summary>
    public void DeInit(bool destroy)
    {
        opened = false;
        curTab = -1;
        card.Close();
        ForgetMarks();
        CancelCall(EachSecond);
        GlobalHandles.CloseHandle(getGuildMembersHandle);
        if (GiftsController.IsExists) Controller.OnUpdateGiftsCacheComplete -= Refresh;
        if (PlayerController.IsExists) PlayerController.Instance.Inventory.OnInventoryItemAdded -= OnItemAdded;
    }

    protected override void WhenDestroyed()
    {
        DeInit(true);
        base.WhenDestroyed();
    }
}
