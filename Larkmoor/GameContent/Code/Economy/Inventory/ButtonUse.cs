using Larkmoor.Models;

namespace Larkmoor.Economy;

/// <summary>Offers to use an item: grey while it cannot be used, or none is left.</summary>
public sealed class ButtonUse : MonoBehaviourEx, IClicked
{
    private InventoryModel.Item? item;
    private bool setUsable;

    /// <summary>The player wants to use it. Comes with the button's object.</summary>
    public event Action<SceneObject>? OnUsed;

    protected override void WhenEnabled()
    {
        base.WhenEnabled();
        if (!PlayerController.IsExists) return;
        PlayerController.Instance.Modifiers.OnCoefficientsChanged += UpdateButton;
        PlayerController.Instance.OnHeldChanged += OnHeldChanged;
        UpdateButton();
    }

    protected override void WhenDisabled()
    {
        if (PlayerController.IsExists)
        {
            PlayerController.Instance.Modifiers.OnCoefficientsChanged -= UpdateButton;
            PlayerController.Instance.OnHeldChanged -= OnHeldChanged;
        }
        base.WhenDisabled();
    }

    private void OnHeldChanged(string path)
    {
        if (item?.ItemName == path) UpdateButton();
    }

    /// <param name="setUsable">Also what cannot be used by itself: whoever hears of it knows how.</param>
    public void Init(InventoryModel.Item? invItem, bool setUsable)
    {
        (item, this.setUsable) = (invItem, setUsable);
        UpdateButton();
    }

    public void DeInit() => item = null;

    public int GetInventoryCount() => item is null ? 0 : PlayerController.Instance.CountOf(item.ItemName);

    public void UpdateButton()
    {
        if (item?.Model is not { } model || !model.Usable && !setUsable) return;
        this.Get<Button>()!.Enabled = (setUsable || model.CanBeUsed()) && GetInventoryCount() > 0;
    }

    void IClicked.OnClick()
    {
        if (item is not null && this.Get<Button>() is { Enabled: true }) OnUsed?.Invoke(SceneObject);
    }
}
