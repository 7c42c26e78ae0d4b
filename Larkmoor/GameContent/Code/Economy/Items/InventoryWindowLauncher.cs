using Larkmoor.Models;

namespace Larkmoor.Economy;

/// <summary>Opens an item's card when its picture is tapped.</summary>
public sealed class InventoryWindowLauncher : MonoBehaviourEx
{
    private static readonly Color pressed = new(0.5f, 0.5f, 0.5f, 1);

    private ItemModel? item;
    private ViewController? sourceController;
    private DataNode? sourceModel;
    private int neededItemCount;
    private Button? button;

    public bool IsEquip { get; private set; }
    public ViewController? SourceController => sourceController;

    public ItemModel? Item
    {
        get => item;
        set
        {
            item = value;
            AddButton();
        }
    }

    /// <param name="source">The window that shows the picture; cards tell it what was done if it is an <see cref="IItemInfo"/>.</param>
    public void Init(ItemModel shown, ViewController? source, DataNode? model, int neededCount, bool isEquip)
    {
        (sourceController, sourceModel, neededItemCount, IsEquip) = (source, model, neededCount, isEquip);
        Item = shown;
    }

    protected override void WhenCreated()
    {
        base.WhenCreated();
        PointerListener.Get(SceneObject).Click += OnClick;
        if (this.Get<Collider>() is not null) return;
        SceneObject.Add<BoxCollider>();
        UIWidget?.FitCollider = true;
    }

    protected override void WhenDestroyed()
    {
        PointerListener.Get(SceneObject).Click -= OnClick;
        base.WhenDestroyed();
    }

    private void OnClick(SceneObject clicked) => Show();

    public void AddButton()
    {
        if (item is not null && item.GetFullPath() != PlayerController.XPResource)
        {
            button ??= SceneObject.Need<Button>();
            UpdateButton();
        }
        else if (button.Exists)
        {
            button.DestroyNow();
            button = null;
        }
    }

    /// <summary>The picture or its colour has changed: the button would put back what it knew.</summary>
    public void UpdateButton()
    {
        if (!button.Exists || UISprite is not { } picture) return;
        button.Seconds = 0;
        var colour = picture.Color.WithAlpha(1) == pressed ? Color.White.WithAlpha(picture.Alpha) : picture.Color;  // it may be held down just now
        (button.NormalSprite, button.NormalColor, button.HoverColor) = (picture.SpriteName, colour, colour);
        button.PressedColor = button.DisabledColor = pressed;
    }

    /// <summary>False where there is no card to show.</summary>
    public bool Show()
    {
        if (item is null || item.GetFullPath() is PlayerController.XPResource or PlayerController.CoinsResource or PlayerController.CrystalsResource) return false;
        var card = new ItemInfoWindowStarter(new InventoryModel.Item(item, 1), sourceController as IItemInfo, sourceModel, neededItemCount, false);
        if (InstancesManager.WindowsManager.CreateWindow(sourceController, card)?.View is not { } window) return false;
        window.Show();
        return true;
    }
}
