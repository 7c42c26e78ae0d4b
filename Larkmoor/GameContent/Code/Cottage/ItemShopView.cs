/*
 * Lets the player pick the piece that stands in one place of a room, trying pieces out in the
 * scene first. Init builds a cell for each offered piece, and a tap runs from the cell's OnClick
 * to OnItemSelected, which shows the piece and refreshes the texts and buttons.
 * OnActivateButtonClick, used directly or after a purchase, makes the selected piece the slot's
 * active one through PlayerRoomController. Closing goes by that active piece, so it has to be set
 * before Close.
 */
using System.Globalization;
using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.Models;

namespace Larkmoor.Cottage;

public sealed class ItemShopStarter(PlayerRoomSlot slot) : WindowStarter<ItemShopView>("PlayerRoom", "ItemShopWindow")
{
    protected override void SetUp(ItemShopView view) => view.Slot = slot;
}

/// <summary>A strip of what can stand in a place. Each click shows one there; only what is taken stays.</summary>
public sealed class ItemShopView : LMViewController
{
    private const int FitWithoutScrolling = 3;
    private const float Margin = 12;

    public Grid? ItemsGrid;
    public ScrollView? ItemsScroll;
    public BuyButton? BuyButton;
    public Button? SelectButton;
    public UILabel? RaitingCountLabel, nameLabel, aboutLabel;
    public ItemShopItem? ItemPrefab;

    [NotAuthored] public PlayerRoomSlot Slot = null!;

    private readonly List<ItemShopItem> items = [];
    /// <summary>
    /// Assigned in Init, from the active piece or else the first cell; Selected cannot be read
    /// earlier.
    /// </summary>
    private ItemShopItem selectedItem = null!;
    private int selectedItemIndex, itemsCount;
    private bool isDefaultItemSelected;

    public IReadOnlyList<ItemShopItem> Items => items;
    public PlayerRoomItemModel Selected => selectedItem.Model;

    private PlayerRoomSlotModel Model => Slot.Model;

    public override void Init()
    {
        base.Init();
        // Only a template. Its copies start out hidden as well, until ItemShopItem.Init switches
        // them on.
        ItemPrefab!.SceneObject.Active = false;
        itemsCount = Model.ItemsCount;
        // Takes the last ItemsCount entries: with 5 paths and a count of 4 it begins at index 1
        // and leaves out the first.
        for (var i = Model.Items.Count - itemsCount; i < Model.Items.Count; i++)
        {
            // A path without a model gets no cell.
            if (PlayerRoomController.Instance.GetItem(Model.Items[i]) is not { } piece) continue;
            var entry = SceneObject.Copy(ItemPrefab.SceneObject, ItemsGrid!.SceneObject).Get<ItemShopItem>()!;
            var active = Model.Items[i] == Model.ActiveItemPath;
            entry.Init(piece, active);
            entry.OnSelected += OnItemSelected;
            items.Add(entry);
            if (active) (selectedItem, selectedItemIndex) = (entry, i);
        }
        ItemsGrid!.Reposition();
        // No piece is active yet, so the first cell is taken, which relies on at least one having
        // been built. Unlike a tap, this writes to the model at once, so the place is furnished
        // even if the player just closes the window. The flag lets CloseSingle report that.
        if (selectedItem is null)
        {
            (selectedItem, selectedItemIndex, isDefaultItemSelected) = (items[0], 0, true);
            selectedItem.SetSelection(true);
            PlayerRoomController.Instance.SetActiveItem(Model, selectedItem.Model.GetFullPath());
        }
        OnActualSizeInit += ScrollToSelected;
        BuyButton!.OnBuyClicked += OnBuyButtonClick;
        // The event belongs to Screen and outlives the window, so the handler must be removed on
        // closing or destruction.
        Screen.Resized += PlaceLater;
        Refresh();
        TryOn();
        // Comes after TryOn, because it measures the piece that is being shown.
        Place();
    }

    private void TryOn() => Slot.ShowItem(selectedItem.Model.GetFullPath(), true);

    /// <summary>
    /// Waits one frame, so as not to measure in the middle of the resize.
    /// </summary>
    private void PlaceLater() => Tweens.AfterFrames(SceneObject, 1, Place);

    /// <summary>Puts the window beside the piece that it changes, as far as the screen has room there.</summary>
    private void Place()
    {
        // Without a camera, a root or a shown piece there is nothing to measure, and the window
        // stays where it is.
        if (InstancesManager.SceneLayersManager.SceneCamera is not { } camera || InstancesManager.WindowsManager.UIRoot is not { } root || Slot.ShownItem?.Sprite is not { } piece) return;
        // Positions are counted from the middle of the screen; unit turns pixels into window
        // units.
        var (unit, half) = (root.PixelSizeAdjustment, new Vector2(Screen.Width, Screen.Height) / 2);
        var (min, max) = (ToWindow(piece.Bounds.Min), ToWindow(piece.Bounds.Max));
        var (size, middle) = (new Vector2(mainWindow!.Width, mainWindow.Height), (min + max) / 2);
        // How far the window's middle may lie from the screen's. With half a screen of 683 units
        // and a window 300 wide, that is 683 - 150 - 12 = 521. The floor of zero keeps the limits
        // for Clamp in order when the window is larger than the screen.
        var reach = Vector2.Max(half * unit - size / 2 - new Vector2(Margin), default);
        Vector2[] places = [middle with { Y = max.Y + size.Y / 2 + Margin }, middle with { Y = min.Y - size.Y / 2 - Margin }, middle with { X = max.X + size.X / 2 + Margin }, middle with { X = min.X - size.X / 2 - Margin }];
        // Clamping can push a candidate back over the piece, so the one that covers least of it
        // wins. On a tie MinBy keeps the earliest in the list.
        var best = places.Select(place => Vector2.Clamp(place, -reach, reach)).MinBy(Covered);
        mainWindow.Transform.LocalPosition = new Vector3(best, 0);

        Vector2 ToWindow(Vector3 place) => (camera.WorldToScreen(place).ToVector2() - half) * unit;
        float Covered(Vector2 place)
        {
            // The overlap on each axis: 0 to 100 against 60 to 140 share 40. Where they are apart
            // it is negative, and counting that as 0 makes the area 0.
            var common = Vector2.Min(place + size / 2, max) - Vector2.Max(place - size / 2, min);
            return MathF.Max(common.X, 0) * MathF.Max(common.Y, 0);
        }
    }

    private void ScrollToSelected(ViewController window)
    {
        // Scrolls once only, when the real size is first known.
        OnActualSizeInit -= ScrollToSelected;
        if (itemsCount <= FitWithoutScrolling) return;
        // With 6 items and cells 100 wide, index 0 moves the strip by 300, index 3 not at all and
        // index 5 by -200.
        ItemsScroll!.MoveRelative(new Vector3(ItemsGrid!.CellWidth * (itemsCount * 0.5f - selectedItemIndex), 0, 0));
        ItemsScroll.RestrictWithinBounds(true);
    }

    private void Refresh()
    {
        var piece = selectedItem.Model;
        RaitingCountLabel!.Text = string.Create(CultureInfo.InvariantCulture, $"+{piece.RatingPoints}");
        nameLabel!.Text = LocalizationManager.GetLocalizedString(piece.GetDefaultLocalizationID(), true);
        aboutLabel!.Text = LocalizationManager.GetLocalizedString(piece.DescriptionID, true);
        (SelectButton!.SceneObject.Active, BuyButton!.SceneObject.Active) = (piece.IsAviable, !piece.IsAviable);
        if (!piece.IsAviable) BuyButton.Init(new InventoryModel.Item(piece, 1));
    }

    public void OnItemSelected(ItemShopItem entry)
    {
        // Must change first, since Refresh and TryOn both read it.
        selectedItem = entry;
        Refresh();
        TryOn();
        // The tapped cell has marked itself already; the others become tappable again.
        foreach (var other in items)
            if (other != entry) other.SetSelection(false);
    }

    public void OnBuyButtonClick(SceneObject sender)
    {
        // A tap while the window is going away must not start a purchase.
        if (State is WindowState.Hiding or WindowState.Hidden) return;
        PlayerController.Instance.BuyItem(BuyButton!.Offer, success =>
        {
            if (!success) return;
            selectedItem.Model.Data.IsPurchased = true;
            Refresh();
            // Buying also places the piece, on the same path as the select button.
            OnActivateButtonClick();
        }, null, 1);
    }

    public void OnActivateButtonClick()
    {
        // The choice is reported here, so CloseSingle must not report it a second time.
        isDefaultItemSelected = false;
        PlayerRoomController.Instance.SetActiveItem(Model, selectedItem.Model.GetFullPath());
        InstancesManager.AudioManager?.PlaySoundInGroup("Effects", "furniture_placed");
        Report();
        Close();
    }

    private void Report() => ResourceAnalytics.NewDesignEvent("PlayerRoomSelectItem", new Dictionary<string, float> { ["PlayerLevel"] = PlayerRoomController.Instance.PlayerInfo.Level },
        new Dictionary<string, string> { ["Slot"] = Model.Name, ["Item"] = selectedItem.Model.Name });

    /// <summary>Closes the window and puts the chosen piece back in place of one that was only tried out.</summary>
    public override void CloseSingle()
    {
        // A second call while the window is hiding would repeat the cleanup.
        if (State is WindowState.Hiding or WindowState.Hidden) return;
        base.CloseSingle();
        Screen.Resized -= PlaceLater;
        Slot.UpdateActiveItem();
        // The outline fades out when the selected piece stays, and goes at once when it was only
        // tried on.
        if (selectedItem.Model.GetFullPath() == Model.ActiveItemPath) SelectionOutlineRenderer.Inst?.HideWithAnimation();
        else SelectionOutlineRenderer.Inst?.Hide();
        if (isDefaultItemSelected) Report();
        isDefaultItemSelected = false;
    }

    protected override void WhenDestroyed()
    {
        // Covers a window that is destroyed without being closed; removing a handler twice does no
        // harm.
        Screen.Resized -= PlaceLater;
        base.WhenDestroyed();
    }
}

/// <summary>One of the choices.</summary>
public sealed class ItemShopItem : MonoBehaviourEx
{
    public event Action<ItemShopItem>? OnSelected;

    public UISprite? ItemSprite, SelectionSprite;

    public PlayerRoomItemModel Model { get; private set; } = null!;

    public void Init(PlayerRoomItemModel model, bool isActive)
    {
        Model = model;
        SceneObject.Active = true;
        (ItemSprite!.Atlas, ItemSprite.SpriteName) = (model.Atlas, model.SpriteName);
        SetSelection(isActive);
    }

    /// <summary>Marks the cell as selected; until another one is, it cannot be tapped.</summary>
    public void SetSelection(bool isSelected)
    {
        SelectionSprite!.SceneObject.Active = isSelected;
        this.Get<Collider>()?.Enabled = !isSelected;
    }

    public void OnClick()
    {
        // Marks itself before raising the event, because the view only unmarks the other cells.
        SetSelection(true);
        Guard.Each(OnSelected, this);
    }

    protected override void WhenDestroyed()
    {
        OnSelected = null;
        base.WhenDestroyed();
    }
}
