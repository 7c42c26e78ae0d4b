/*
 * Lets the player tick friends and sends them all a request for one item. The starter hands over
 * the item, Init asks for the friends, and OnFriendsLoad wraps each in a FriendSelection, which
 * holds the tick while the grid's tiles merely show it. Each change of a tick comes back through
 * OnSelectionChanged, which keeps to the limit and schedules the count. AskObjects sends to those
 * ticked with a progress window on top, and OnRequestComplete takes the price or explains the
 * failure.
 */
using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.Models;
using Larkmoor.Services;
using Friend = Larkmoor.Social.FriendsController.Friend;
using Request = Larkmoor.Social.RequestsController.GiftRequest;

namespace Larkmoor.Social;

/// <summary>Asks friends for an item.</summary>
public sealed class AskItemStarter(ItemModel item) : WindowStarter<AskItemWindow>("FriendsWindow", "AskItemWindow")
{
    public ItemModel Item => item;

    /// <summary>
    /// Init reads the item's picture, so the item has to be set before Init runs.
    /// </summary>
    protected override void SetUp(AskItemWindow view) => view.RequestedObject = item;

    public static AskItemWindow? CreateWindow(ItemModel item) => InstancesManager.WindowsManager.CreateWindow(new AskItemStarter(item))?.View as AskItemWindow;
}

/// <summary>The player ticks whom to ask. It costs a praline, however many friends it reaches.</summary>
public sealed class AskItemWindow : LMViewController, IItemInfoBuy
{
    public UISprite? RequestedSprite;
    public WrappedGrid? Grid;
    public SceneObject? noFriendsLabel, failedLabel, loadingMark, askButton, inviteButton;
    public Toggle? AllCheck;
    public UILabel? selectedCount, askPrice;
    public UISprite? priceSprite;

    [NotAuthored] public ItemModel RequestedObject = null!;

    private List<FriendSelection> selections = [];
    /// <summary>
    /// Replaced in Init by the setting, then lowered to the number of friends shown. ShowSelections
    /// takes the smaller of the two, so it can shrink when friends drop out but does not grow
    /// again.
    /// </summary>
    private int selectionLimit = 300;
    /// <summary>
    /// ignoreCheck lets SelectAll set ticks without testing the limit at each one. countPending is
    /// true while a recount is already scheduled.
    /// </summary>
    private bool ignoreCheck, countPending;
    private object? sendHandle;
    private AskProgressView? progressView;

    /// <summary>
    /// Holds the tick apart from the tile, so that it outlasts a tile being filled with somebody
    /// else.
    /// </summary>
    public sealed class FriendSelection(Friend friend, Action<FriendSelection> onSelectionChanged)
    {
        public Friend Friend => friend;

        public bool Selected
        {
            get;
            set
            {
                // Stored before the callback, so Picked already includes this change when the
                // limit is tested. The callback also runs when the value stays the same.
                field = value;
                onSelectionChanged(this);
            }
        }
    }

    private static GameSettingsModel Settings => GameController.Instance.GameSettings!;
    private int Picked => selections.Count(static selection => selection.Selected);

    public override void Init()
    {
        base.Init();
        (RequestedSprite!.Atlas, RequestedSprite.SpriteName) = (RequestedObject.Atlas, RequestedObject.SpriteName);
        selectionLimit = Settings.MaxFriendsCount;
        foreach (var part in (SceneObject[])[selectedCount!.SceneObject, AllCheck!.SceneObject, noFriendsLabel!, failedLabel!, inviteButton!]) part.Active = false;
        askPrice!.Text = $"-{Settings.AskPrice}";
        if (CurrentGameState.Instance.GetModel<ItemModel>(Settings.GiftingResource) is { } price) (priceSprite!.Atlas, priceSprite.SpriteName) = (price.Atlas, price.SpriteName);
        loadingMark!.Active = true;
        // Subscribed before the request, so that the answer finds its listener.
        GiftsController.Instance.OnUpdateFriendsComplete += OnFriendsLoad;
        GiftsController.Instance.GetFriendsAnew();
    }

    private void OnFriendsLoad(List<Friend>? friends, BackEndError error)
    {
        loadingMark!.Active = false;
        // A null list means the read failed, and error is only looked at then. An empty list is a
        // success and leads to the invite button instead.
        if (friends is null)
        {
            Log.Info($"Failed to get friends for ask: {error.Report}");
            (failedLabel!.Active, askButton!.Active) = (true, false);
            return;
        }
        // The list also holds people who have only asked or been asked, so it is narrowed to real
        // friends. New selections start without ticks.
        selections = [.. from friend in friends where friend.IsFriend select new FriendSelection(friend, OnSelectionChanged)];
        ShowSelections();
    }

    private void ShowSelections()
    {
        // The limit never exceeds the friends on show: a setting of 50 with 12 friends reads "0 /
        // 12", and after two have been removed the total is 10.
        selectionLimit = Math.Min(selectionLimit, selections.Count);
        Grid!.UpdateElements(selections, static (cell, selection) => cell.Get<AskFriendPosition>()!.Init(selection));
        var any = selections.Count > 0;
        selectedCount!.SceneObject.Active = AllCheck!.SceneObject.Active = askButton!.Active = any;
        noFriendsLabel!.Active = inviteButton!.Active = !any;
        ShowCount();
    }

    private void OnSelectionChanged(FriendSelection changed)
    {
        // With a limit of 50, the 51st tick makes Picked 51, so the message appears and that tick
        // is taken back. Taking it back calls this method again, but by then Picked is 50 and
        // passes.
        if (!ignoreCheck && Picked > selectionLimit)
        {
            FriendLimitMessageBox.ShowFriendsLimit(this, selectionLimit);
            ignoreCheck = true;
            changed.Selected = ignoreCheck = false;
            // The tile the player clicked still shows its tick, so the tiles are set to match the
            // selections again.
            ShowTicks();
        }
        // Many changes in one frame share one recount: ticking 200 friends at once writes the
        // label once, a frame later.
        if (countPending) return;
        countPending = true;
        Tweens.AfterFrames(SceneObject, 1, ShowCount);
    }

    private void ShowCount()
    {
        countPending = false;
        selectedCount!.Text = $"{Picked} / {selectionLimit}";
    }

    private void ShowTicks()
    {
        foreach (var tile in Grid!.Alive<AskFriendPosition>()) tile.UpdateSelection();
    }

    /// <summary>All, or as many from the top as may be asked.</summary>
    public void SelectAll()
    {
        if (State != WindowState.Visible) return;
        var on = AllCheck!.Value;
        ignoreCheck = true;
        for (var i = 0; i < selections.Count; i++)
        {
            // Starting without ticks, with a limit of 50 and 60 friends, indexes 0 to 49 are
            // ticked unchecked. At index 50 the check is back on, so OnSelectionChanged shows the
            // message and takes that tick back, and the loop ends. Clearing does not get here, as
            // on is false.
            if (on && i == selectionLimit) ignoreCheck = false;
            selections[i].Selected = on;
            if (!ignoreCheck) break;
        }
        ignoreCheck = false;
        ShowTicks();
    }

    public void AskObjects()
    {
        List<Friend> recipients = [.. from selection in selections where selection.Selected select selection.Friend];
        // An active handle means the last asks are still on their way, so a second click sends
        // nothing.
        if (recipients.Count == 0 || GlobalHandles.IsHandleActive(sendHandle)) return;
        // Only checked here; the price is taken in OnRequestComplete, once at least one friend has
        // been reached.
        if (PlayerController.Instance.CountOf(Settings.GiftingResource) < Settings.AskPrice)
        {
            MessageBox.ShowMessageBox(this, "ID_Text_NotEnoughGiftingResource");
            return;
        }
        PlayerController.Instance.OnRequestSent();
        // Opened before sending, so that the first progress report finds it. It may be missing,
        // hence the checks before each use.
        progressView = InstancesManager.WindowsManager.CreateWindow<AskProgressView>(this, new AskProgressStarter(recipients.Count))?.View;
        progressView?.Show();
        var server = PlayfabController.Instance;
        var request = new Request(server.playFabID, RequestedObject, isAnswer: false);
        sendHandle = server.requests.Send(recipients, request, (reached, _) =>
        {
            if (progressView.Exists) progressView.UpdateProgress(reached);
        }, OnRequestComplete);
        GameController.Instance.Notify(RequestedObject, GameController.EventType.GiftRequested);
    }

    private void OnRequestComplete(Request request, List<Friend>? sentFriends)
    {
        if (progressView.Exists) progressView.Close();
        // Null and an empty list both count as a failure. Reaching only some of the friends counts
        // as success and costs the full price.
        if (sentFriends is not { Count: > 0 })
        {
            PlayerController.Instance.OnRequestFailedToSend();
            // Looks for the reason among the selections: those the friends controller no longer
            // knows as friends are taken off the list and named in the notice. If there are none,
            // a general message is shown and the list stays.
            var former = selections.FindAll(static selection => PlayfabController.Instance.friends.Find(selection.Friend.ID) is not { IsFriend: true });
            if (former.Count == 0) MessageBox.ShowMessageBox(this, "ID_Text_Request_Failed");
            else
            {
                selections.RemoveAll(former.Contains);
                ShowSelections();
                MessageBox.ShowNotice(this, "ID_Text_FriendsWindow_NoFriend", string.Join(", ", former.Select(static selection => selection.Friend.NameToShow)));
            }
            return;
        }
        // Taken once for the whole send and saved further down, together with the record of the
        // request.
        PlayerController.Instance.Inventory.RemoveInventoryItem(Settings.GiftingResource, Settings.AskPrice, ResourceAnalytics.ItemSpentType.Gift);
        GiftsController.Instance.SentRequests.GiftsDataRequests.Add(new() { TimeStamp = TimeService.CurSystemTimeUTC, ItemPath = request.ItemPath, FriendsCount = sentFriends.Count });
        Analytics.SendEvent("GiftsV2", ("ToCount", (selections.Count + 1) / 2), ("Item", request.ItemPath), ("Type", "Ask"));
        InstancesManager.Save(false);
        MessageBox.ShowMessageBox(this, "ID_Text_Request_Sent", bag =>
        {
            bag.MessageBox.Close();
            // The window may have been destroyed while the message was open.
            if (this.Exists) Close();
        }, "ID_Text_MessageBox_OK", MessageBoxViewController.BackButtonActionSource.First);
    }

    public void OnInviteClick()
    {
        Close();
        InstancesManager.WindowsManager.CreateWindow(new FriendsStarter())?.View?.Show();
    }

    /// <summary>
    /// IItemInfoBuy demands it; nothing is bought from here.
    /// </summary>
    public void BuyItem(ItemModel item) { }

    /// <summary>Closes the window, but not while the asks are on their way.</summary>
    public override void OnBackButton()
    {
        if (!GlobalHandles.IsHandleActive(sendHandle)) base.OnBackButton();
    }

    protected override void WhenDestroyed()
    {
        // The controller outlives the window, so it must let go of it. It is checked first because
        // it may already be gone.
        if (GiftsController.IsExists) GiftsController.Instance.OnUpdateFriendsComplete -= OnFriendsLoad;
        GlobalHandles.CloseHandle(sendHandle);
        base.WhenDestroyed();
    }
}

/// <summary>A friend with a tick.</summary>
public sealed class AskFriendPosition : FriendPosition
{
    public Toggle? checkBox;

    private AskItemWindow.FriendSelection? selection;

    public bool IsChecked { get => checkBox!.Value; set => checkBox!.Value = value; }

    public void Init(AskItemWindow.FriendSelection shown)
    {
        // The base fills in portrait, name and level; the tick comes from the selection, not from
        // what the tile showed before.
        Init(shown.Friend);
        selection = shown;
        UpdateSelection();
    }

    public void UpdateSelection()
    {
        if (selection is not null) checkBox!.Set(selection.Selected, false);
    }

    /// <summary>
    /// The way back from UpdateSelection: the check box writes into the selection, which then tests
    /// the limit and may take the tick back.
    /// </summary>
    public void OnSelectionChanged() => selection?.Selected = checkBox!.Value;
    public override void OnProfileClick() => ShowProfileWindowWithoutInviteToGuild();
}

public sealed class AskProgressStarter(int total) : WindowStarter<AskProgressView>("FriendsWindow", "AskProgressWindow")
{
    protected override void SetUp(AskProgressView view) => view.Total = total;
}

/// <summary>How many friends have been reached.</summary>
public sealed class AskProgressView : LMViewController
{
    public ProgressBar? progressBar;
    public UILabel? totalCount, successCount;

    /// <summary>
    /// Must be set before Init and be above 0, as UpdateProgress divides by it. AskObjects sees to
    /// that by not sending to an empty list.
    /// </summary>
    [NotAuthored] public int Total;

    public override void Init()
    {
        base.Init();
        totalCount!.Text = $"/{Total}";
        UpdateProgress(0);
    }

    public void UpdateProgress(int value)
    {
        successCount!.Text = $"{value}";
        // The cast keeps the fraction: 3 of 12 gives 0.25, where whole numbers would give 0.
        progressBar!.Value = (float)value / Total;
    }

    /// <summary>
    /// The back button does nothing here; AskItemWindow closes the view when the sending ends.
    /// </summary>
    public override void OnBackButton() { }
}
