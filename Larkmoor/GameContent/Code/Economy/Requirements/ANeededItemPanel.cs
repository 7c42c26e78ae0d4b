using Larkmoor.Map;
using Larkmoor.Models;

namespace Larkmoor.Economy;

/// <summary>One item that something asks for: how many are needed, and how many the player has.</summary>
public abstract class ANeededItemPanel : MonoBehaviourEx
{
    /// <summary>Raised by panels that sell what is missing.</summary>
    public event Action<InventoryModel.Item>? OnItemWasBought;

    /// <summary>Find was pressed; <see cref="LeadsToItem"/> tells whether there was somewhere to go.</summary>
    public event Action<ANeededItemPanel>? OnFindWasClicked;

    /// <summary>None when the design names an item that there is not.</summary>
    [NotAuthored] public ItemModel? Item;
    [NotAuthored] public string Name = "";
    [NotAuthored] public int HaveCount, NeedCount;
    [NotAuthored] public bool CanBuy, IsEnough, LeadsToItem;

    /// <summary>The window that shows the panel.</summary>
    [NotAuthored] public ViewController? SourceController;

    /// <summary>What needs the item.</summary>
    [NotAuthored] public DataNode? ContainerModel;

    public abstract void Init(DataNode? containerModel, ItemModel? item, int needCount, MapController.SearchMethod itemsSearchMethod, ViewController? sourceController,
        bool ignoreDisableState);

    /// <summary>Counts again what the player has.</summary>
    public abstract void UpdateGUI();

    /// <summary>Takes from the player what is needed.</summary>
    public abstract void UseItem();
    public abstract void BuyItem(bool all);

    /// <summary>Points at the item: it is missing.</summary>
    public abstract void AnimateRequirementItem();

    protected void TellBought(InventoryModel.Item item) => OnItemWasBought?.Invoke(item);
    protected void TellFind() => OnFindWasClicked?.Invoke(this);
}
