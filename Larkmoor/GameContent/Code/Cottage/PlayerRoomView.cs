/*
 * Lies over a room and keeps a marker above each slot that asks for one, along with the rating,
 * the coupons, the photo button and the way out. Slots call CreateSlotButton and
 * DestroySlotButton; the view holds the markers in slotButtons and moves them when the camera or
 * the window size changes. A slot hides the markers while pieces are chosen, and ShowRoomUI brings
 * them back and lets the slots check their state again through OnShowRoomUI. The coupon display is
 * set up by the view's Init and then follows the player's info by itself.
 */
using System.Globalization;
using Larkmoor.Avatars;
using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.Map;
using Larkmoor.Models;

namespace Larkmoor.Cottage;

public sealed class PlayerRoomViewStarter() : WindowStarter<PlayerRoomView>("PlayerRoom", "PlayerRoomView");

/// <summary>What lies over a room: its markers, the rating, coupons, the camera and the way out.</summary>
public sealed class PlayerRoomView : LMViewController
{
    private const float FadeSeconds = 0.5f;

    /// <summary>The player's place among all houses; 0 when it is not known.</summary>
    public static int LeaderboardPosition { get; private set; }

    public event Action? OnShowRoomUI;

    public PlayerRoomSlotButton? slotButtonPrefab;

    /// <summary>Holds the markers, around the window's middle.</summary>
    public UIWidget? roomUIPanel;
    public UILabel? ratingLabel;
    public PlayerRoomResourcesView? playerRoomResourcesView;
    public MakePhotoController? photo;

    private readonly List<PlayerRoomSlotButton> slotButtons = [];
    private ViewController? resourcesView;
    /// <summary>
    /// Camera position and window size at the last placing of the markers, kept to skip frames in
    /// which neither changed.
    /// </summary>
    private Vector3 seenFrom;
    private Vector2 seenSize;

    public IReadOnlyList<PlayerRoomSlotButton> Markers => slotButtons;

    private static Camera? ViewCamera => InstancesManager.SceneLayersManager.SceneCamera;

    public override void Init()
    {
        base.Init();
        // Serves only as the template; each copy is switched on by itself.
        slotButtonPrefab!.SceneObject.Active = false;
        photo!.Init(LoadableResources.FirstScreenshotMakerForHouse, LoadableResources.ScreenshotMakerForHouse);
        photo.Activate();
        PlayerRoomController.Instance.OnRatingChanged += UpdateRating;
        playerRoomResourcesView!.Init(this);
        UpdateRating();
    }

    public void UpdateRating() => ratingLabel!.Text = PlayerRoomController.Instance.PlayerInfo.Rating.ToText();

    /// <param name="place">In the scene; the marker stays over it.</param>
    public PlayerRoomSlotButton CreateSlotButton(PlayerRoomSlotModel model, Transform place)
    {
        // Made below roomUIPanel, so that it fades together with the other markers.
        var made = SceneObject.Copy(slotButtonPrefab!.SceneObject, roomUIPanel!.SceneObject);
        (made.Name, made.Active) = (model.Name, true);
        var button = made.Get<PlayerRoomSlotButton>()!;
        button.Init(model);
        button.Place = place;
        slotButtons.Add(button);
        // Placed at once, since EachFrameLate does nothing while the camera and the window stay
        // the same. Place has to be set by now.
        PutInPlace(button);
        return button;
    }

    public void DestroySlotButton(PlayerRoomSlotButton button)
    {
        // Leaves the list first, or the next placing would still reach for the destroyed marker.
        slotButtons.Remove(button);
        button.SceneObject.DestroyLater();
    }

    public Vector3 ScreenPositionOf(Transform place) => ViewCamera?.WorldToScreen(place.Position) ?? default;

    private void PutInPlace(PlayerRoomSlotButton button)
    {
        var seen = ScreenPositionOf(button.Place!);
        // Turns screen pixels into an offset from the middle, in the units of the UI. In a 1920 by
        // 1080 window the point (1200, 300) becomes (240, -240), and with an adjustment of 0.5 it
        // ends at (120, -120).
        button.Transform.LocalPosition = new Vector3(seen.X - Screen.Width / 2f, seen.Y - Screen.Height / 2f, 0) * (InstancesManager.WindowsManager.UIRoot?.PixelSizeAdjustment ?? 1);
    }

    /// <summary>Puts the buttons back over their pieces after the room was dragged or the window has another size.</summary>
    protected override void EachFrameLate()
    {
        base.EachFrameLate();
        if (ViewCamera is not { } camera) return;
        var size = new Vector2(Screen.Width, Screen.Height);
        // Compares the camera's position only; a turn or zoom without a move does not place the
        // markers anew.
        if (camera.Transform.Position == seenFrom && size == seenSize) return;
        (seenFrom, seenSize) = (camera.Transform.Position, size);
        foreach (var button in slotButtons) PutInPlace(button);
    }

    public void ShowResourcesPanel()
    {
        // A visible panel is kept; one that is hidden or gone is replaced by a new window.
        if (resourcesView.Exists && resourcesView.IsVisible) return;
        resourcesView = InstancesManager.WindowsManager.CreateWindow(this, new ResourcesPadWindowStarter(true))?.View;
        resourcesView?.Show();
    }

    public void HideResourcesPanel()
    {
        if (resourcesView.Exists) resourcesView.Close();
        resourcesView = null;
    }

    public void HideRoomUI() => Fade(0);

    public void ShowRoomUI()
    {
        Fade(1);
        Guard.Each(OnShowRoomUI);
    }

    private void Fade(float alpha)
    {
        // A fade still running the other way would work against the new one.
        Tweens.Cancel(roomUIPanel!.SceneObject);
        Tweens.Alpha(roomUIPanel, alpha, FadeSeconds);
    }

    /// <summary>Takes a photo, after asking for the player's place among all houses, which the postcard tells.</summary>
    public void MakePhotoClick()
    {
        if (!PlayfabController.Instance.Logged)
        {
            photo!.OnMakePhotoClick();
            return;
        }
        InputHelper.ShowActivityView(this);
        // Success and failure both end in Take, so the photo is made either way; a failure passes
        // 0 for an unknown place.
        PlayfabController.Instance.TopLists.GetRoomRatingPosition(Take, _ => Take(0));

        void Take(int place)
        {
            // The answer can arrive after the player has left the room.
            if (!this.Exists) return;
            InputHelper.HideActivityView(this);
            LeaderboardPosition = place;
            photo!.OnMakePhotoClick();
        }
    }

    public void Exit() => GameController.GoToStage(GameController.GameStageType.Map, "");
    public override void OnBackButton() => Exit();

    /// <summary>Does nothing: the view closes with the room that it belongs to.</summary>
    public override void CloseSingle() { }

    protected override void WhenDestroyed()
    {
        if (PlayerRoomController.IsExist) PlayerRoomController.Instance.OnRatingChanged -= UpdateRating;
        OnShowRoomUI = null;
        base.WhenDestroyed();
    }
}

/// <summary>The player's coupons, and where to learn how to get more.</summary>
public sealed class PlayerRoomResourcesView : MonoBehaviourEx, IItemInfoBuy, IItemInfoFind
{
    private const int PaddedLength = 5;

    public UILabel? couponsLabel;

    private PlayerInfoModel playerInfo = null!;
    private ViewController? hostView;

    public void Init(ViewController host)
    {
        (hostView, playerInfo) = (host, PlayerRoomController.Instance.PlayerInfo);
        // Removed before it is added, so a second Init with the same player info does not update
        // the label twice per change.
        playerInfo.OnCouponsChanged -= UpdateCoupons;
        playerInfo.OnCouponsChanged += UpdateCoupons;
        UpdateCoupons();
    }

    public void UpdateCoupons()
    {
        // Fills up with spaces on the left: a text of two characters gets three, one of five or
        // more stays as it is.
        couponsLabel!.Text = playerInfo.Coupons.ToText().PadLeft(PaddedLength);
        SceneObject.ResetAndUpdateAnchors();
    }

    public void OnAddClicked()
    {
        if (CurrentGameState.Instance.GetModel<ItemModel>(PlayerController.CouponsResource) is { } coupons)
            InstancesManager.WindowsManager.CreateWindow(hostView, new ItemInfoWindowStarter(coupons, this, null, 0))?.View?.Show();
    }

    /// <summary>
    /// Empty, but needed by the interface through which this view is handed to the info window.
    /// </summary>
    public void BuyItem(ItemModel item) { }
    public void FindItem(ItemModel item) { }

    protected override void WhenDestroyed()
    {
        // Still null when Init never ran.
        playerInfo?.OnCouponsChanged -= UpdateCoupons;
        base.WhenDestroyed();
    }
}
