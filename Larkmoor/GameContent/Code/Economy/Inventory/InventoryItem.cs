using Larkmoor.Models;

namespace Larkmoor.Economy;

/// <summary>A cell of what the player holds. The chosen one tells about its item in a box that all of them share.</summary>
public sealed class InventoryItem : BaseInventoryItem
{
    private const float FadeSeconds = 0.5f;

    public UISprite? sprite;
    public UILabel? itemCount;
    public InventoryItemBox? box;

    private InventoryModel.Item invItem = new();

    public override InventoryModel.Item Item => invItem;

    /// <summary>Shows an item. The first cell of a tab is chosen with that.</summary>
    public override void Fill(InventoryModel.Item item)
    {
        invItem = item;
        (sprite!.Atlas, sprite.SpriteName) = (item.Model!.Atlas, item.Model.SpriteName);
        UpdateHeld();
        Mark(false);
        if (container is { PageIndex: 0 } && container.ItemCells[0] == this) box?.Show(this);
    }

    public override void UpdateHeld() => itemCount!.Text = invItem.Count.ToText();

    public void Mark(bool chosen) => this.Get<Button>()!.NormalSprite = chosen ? "cell-selected" : "cell";

    public void OnCellClick()
    {
        InstancesManager.AudioManager?.PlaySoundInGroup("Effects", "click_1");
        box?.Show(this);
    }

    /// <summary>Uses the item and closes the window, since its effect is seen in the town.</summary>
    internal void Use()
    {
        if (!invItem.Model!.Use()) return;
        UpdateHeld();
        if (invItem.Count < 1) RemoveItem();
        ViewController!.Close();
    }

    public override void RemoveItem() => Tweens.Alpha(UIWidget!, 0, FadeSeconds).OnDone(() =>
    {
        container!.RemoveItem(this);
        UIWidget!.Alpha = 1;
    });
}

/// <summary>What the chosen cell holds, and what can be done with it.</summary>
public sealed class InventoryItemBox : MonoBehaviourEx
{
    /// <summary>Opens the item's card.</summary>
    public InventoryWindowLauncher? picture;
    public UILabel? itemName, description;
    public ButtonUse? use;

    private InventoryItem? cell;

    public InventoryModel.Item? Item => cell?.Item;

    protected override void WhenCreated()
    {
        base.WhenCreated();
        use!.OnUsed += _ => cell?.Use();
    }

    /// <param name="chosen">None hides the box.</param>
    public void Show(InventoryItem? chosen)
    {
        if (cell.Exists) cell.Mark(false);
        cell = chosen;
        SceneObject.Active = chosen is not null;
        if (chosen?.Item is not { Model: { } model } item) return;
        chosen.Mark(true);
        var sprite = picture!.UISprite!;
        (sprite.Atlas, sprite.SpriteName) = (model.Atlas, model.SpriteName);
        picture.Init(model, ViewController, null, 0, false);
        itemName!.Text = LocalizationManager.GetLocalizedString(model.GetDefaultLocalizationID(), true);
        description!.Text = LocalizationManager.GetLocalizedString(model.DescriptionID, true);
        use!.SceneObject.Active = model.Usable;
        use.Init(item, false);
    }
}
