/*
 * Fills the cells of the three lists on the gifts page: a gift received, a friend's ask, and an
 * ask of the player's own. Gifts hands a record and itself to a row's Init, and clicks go back to
 * that page, which talks to the server or opens the item's card. A row may be given another record
 * later, so what it draws comes from the record it holds at that moment. Rows with a countdown
 * implement ITimed, which lets the page's timer reach them without knowing their type.
 */
using Larkmoor.Economy;
using Larkmoor.Models;
using Request = Larkmoor.Social.RequestsController.GiftRequest;

namespace Larkmoor.Social;

/// <summary>A row with a countdown, which its page has told each second.</summary>
internal interface ITimed
{
    /// <summary>
    /// Gifts.EachSecond calls this on the rows of the open grid; Init calls it too, so the text is
    /// right before the next tick.
    /// </summary>
    void ShowTime();
}

/// <summary>Something that a friend has sent.</summary>
public sealed class GiftFriendPosition : FriendPosition
{
    public UISprite? item;
    public SceneObject? takeButton, takenLabel;
    public InventoryWindowLauncher? inventoryWindowLauncher;

    private Gifts gifts = null!;

    public Request? GiftRequest { get; private set; }

    public void Init(Request gift, Gifts page)
    {
        (GiftRequest, gifts) = (gift, page);
        // A sender who has left the friends list has no Friend record, so the row falls back on
        // the id and name carried by the gift.
        if (Gifts.FindFriend(gift.FromID) is { } friend) Init(friend);
        else Init(gift.FromID, gift.NameToShow);
        (item!.Atlas, item.SpriteName) = (gift.ItemModel!.Atlas, gift.ItemModel.SpriteName);
        inventoryWindowLauncher!.Init(gift.ItemModel, ViewController, null, 0, false);
        ShowTaken();
    }

    private void ShowTaken() => (takenLabel!.Active, takeButton!.Active) = (GiftRequest!.IsReceived, !GiftRequest.IsReceived);

    /// <summary>
    /// The callback runs only when the gift was taken, and by then the row may be gone or hold
    /// another gift. ShowTaken reads the current GiftRequest, so the label fits whichever gift is
    /// shown.
    /// </summary>
    public void OnTakeButton() => gifts.OnTakeButton(GiftRequest!, () =>
    {
        if (this.Exists) ShowTaken();
    });

    public override void OnProfileClick() => ShowProfileWindowWithoutInviteToGuild();
}

/// <summary>A friend who asks for something.</summary>
public sealed class GiftRequestFriendPosition : FriendPosition, ITimed
{
    public UISprite? item;
    public UILabel? itemNumLabel, timer;
    public SceneObject? removedMark;

    private Gifts gifts = null!;
    private Request giftRequest = null!;

    public Request GiftRequest => giftRequest;

    public void Init(Request request, Gifts page)
    {
        (giftRequest, gifts) = (request, page);
        if (Gifts.FindFriend(request.FromID) is { } friend) Init(friend);
        else Init(request.FromID, request.NameToShow);
        (item!.Atlas, item.SpriteName) = (request.ItemModel!.Atlas, request.ItemModel.SpriteName);
        ShowNumber();
        UpdateRemovedMark();
        ShowTime();
        // Init can run again on the same row, so the handler is taken off first; otherwise it
        // would run once for each Init.
        PlayerController.Instance.OnHeldChanged -= OnHeldChanged;
        PlayerController.Instance.OnHeldChanged += OnHeldChanged;
    }

    private void OnHeldChanged(string path)
    {
        if (path == giftRequest.ItemPath) ShowNumber();
    }

    private void ShowNumber() => itemNumLabel!.Text = LocalizationManager.Fill("ID_Text_FriendsWindow_GiftsNum", PlayerController.Instance.CountOf(giftRequest.ItemPath));

    public void UpdateRemovedMark() => (refuseButton!.Active, removedMark!.Active) = (!giftRequest.IsRemoved, giftRequest.IsRemoved);

    public void ShowTime()
    {
        // The lifetime is in hours. With a lifetime of 24, an ask made 23 hours ago has 3,600,000
        // ms left; one that is past its time shows zero instead of a negative time.
        var hours = GameController.Instance.GameSettings!.GiftsRequestLifetime;
        var left = giftRequest.CreationDate.AddHours(hours) - TimeService.CurSystemTimeDTUTC;
        timer!.Text = Timer.GetTimeString(Math.Max((long)left.TotalMilliseconds, 0), true, true);
    }

    public void OnSendButton() => gifts.ShowCard(giftRequest);

    /// <summary>
    /// Only marks the ask. The server hears of it when the player applies the removals, and until
    /// then OnCancelRemoveButton can undo it.
    /// </summary>
    public void OnRemoveButton()
    {
        gifts.RemoveRequest(giftRequest);
        UpdateRemovedMark();
    }

    public void OnCancelRemoveButton()
    {
        gifts.CancelRemoveRequest(giftRequest);
        UpdateRemovedMark();
    }

    public override void OnProfileClick() => ShowProfileWindowWithoutInviteToGuild();

    protected override void WhenDestroyed()
    {
        // PlayerController outlives the row and would go on calling it after its destruction.
        if (PlayerController.IsExists) PlayerController.Instance.OnHeldChanged -= OnHeldChanged;
        base.WhenDestroyed();
    }
}

/// <summary>Something that the player has asked for.</summary>
public sealed class OwnAskPosition : MonoBehaviourEx, ITimed
{
    public UILabel? itemName, itemTime, itemCount;
    public UISprite? itemImage;

    private GiftsData.GiftsDataRequest ask = new();

    /// <summary>
    /// The friends number is the total over all asks for this item, while the countdown follows
    /// only the ask passed in.
    /// </summary>
    public void Init(GiftsData.GiftsDataRequest sent, int friends)
    {
        ask = sent;
        itemName!.Text = LocalizationManager.GetLocalizedStringUseID(sent.ItemPath);
        itemCount!.Text = friends.ToTimes();
        if (CurrentGameState.Instance.GetModel<ItemModel>(sent.ItemPath) is { } model) (itemImage!.Atlas, itemImage.SpriteName) = (model.Atlas, model.SpriteName);
        ShowTime();
    }

    public void ShowTime() => itemTime!.Text = Timer.GetTimeString(Math.Max(ask.Left, 0), true, true);
}
