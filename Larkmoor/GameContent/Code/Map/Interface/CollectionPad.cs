using Larkmoor.Economy;
using Larkmoor.Models;

namespace Larkmoor.Map;

/// <summary>The pieces of a collection, each in its place. Pieces that fly in land there.</summary>
public sealed class CollectionPad : MonoBehaviourEx
{
    private const float Missing = 0.3f, SlideBy = 69;

    /// <summary>A frame for each piece.</summary>
    public List<UISprite> itemsPads = [];

    /// <summary>Marks one of them.</summary>
    public UIWidget? BorderImage;

    private readonly List<UISprite> items = [];
    private CollectionModel? model;

    public event Action<SceneObject>? OnPadHidden;

    public ViewController.WindowState State { get; private set; }
    public bool IsVisible => State is ViewController.WindowState.Showing or ViewController.WindowState.Visible;

    public static bool IsHeld(InventoryModel.Item piece) => PlayerController.Instance.Inventory.GetInventoryItem(piece.ItemName) is not null;

    /// <param name="visible">False for a pad that <see cref="Show"/> is to bring in.</param>
    public void Init(CollectionModel collection, bool visible = true)
    {
        model = collection;
        State = visible ? ViewController.WindowState.Visible : ViewController.WindowState.None;
        BorderImage?.SceneObject.Active = false;
        var pieces = collection.GetItemsNeeded();
        for (var i = 0; i < itemsPads.Count; i++)
        {
            itemsPads[i].SceneObject.Active = i < pieces.Count;
            if (i >= pieces.Count) continue;
            var icon = new SceneObject("Piece", itemsPads[i].SceneObject).Add<UISprite>();
            if (pieces[i].Model is { } piece) (icon.Atlas, icon.SpriteName) = (piece.Atlas, piece.SpriteName);
            (icon.Width, icon.Height, icon.Depth) = (itemsPads[i].Width - 14, itemsPads[i].Height - 14, itemsPads[i].Depth + 1);
            icon.ParentHasChanged();
            if (!IsHeld(pieces[i])) icon.Alpha = 0;
            items.Add(icon);
        }
    }

    /// <summary>Slides in and marks an item. A pad that is there already stays as it is.</summary>
    public void Show(string itemName)
    {
        if (IsVisible) return;
        SceneObject.Active = true;
        var pieces = model!.GetItemsNeeded();
        var marked = false;
        for (var i = 0; i < items.Count; i++)
        {
            if (!IsHeld(pieces[i])) items[i].Alpha = Missing;
            if (pieces[i].ItemName != itemName || pieces[i].Model is { CollectionReward: true }) continue;
            BorderImage!.Transform.Position = items[i].Transform.Position;
            marked = true;
        }
        BorderImage!.Depth++;
        BorderImage.SceneObject.Active = marked;
        State = ViewController.WindowState.Showing;
        Tweens.MoveLocal(SceneObject, Axis.Y, Transform.LocalPosition.Y - SlideBy, WindowsManager.WindowShowHideTime).Ease(Easing.OutExpo)
            .OnDone(() => State = ViewController.WindowState.Visible);
    }

    /// <summary>The player has got a piece meanwhile.</summary>
    public void UpdateHeld()
    {
        var pieces = model?.GetItemsNeeded();
        for (var i = 0; i < items.Count; i++)
            if (IsHeld(pieces![i])) items[i].Alpha = 1;
    }

    public void Hide(float time)
    {
        if (!IsVisible) return;
        State = ViewController.WindowState.Hiding;
        Tweens.Value(SceneObject, 1f, 0f, time, alpha => UIWidget!.Alpha = alpha).OnDone(() =>
        {
            State = ViewController.WindowState.Hidden;
            TellHidden();
        });
    }

    private void TellHidden()
    {
        var handlers = OnPadHidden;
        OnPadHidden = null;
        handlers?.Invoke(SceneObject);
    }

    /// <summary>Where an item belongs; none when it is no piece.</summary>
    public UIWidget? GetItemPlace(string itemName)
    {
        var place = model!.GetItemsNeeded().FindIndex(piece => piece.ItemName == itemName);
        return place >= 0 && place < items.Count ? items[place] : null;
    }

    /// <summary>Tells whoever waits for the pad to go, whatever has ended it.</summary>
    protected override void WhenDestroyed()
    {
        TellHidden();
        base.WhenDestroyed();
    }
}
