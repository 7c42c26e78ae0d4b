using Larkmoor.Map;
using Larkmoor.Models;

namespace Larkmoor.Economy;

/// <summary>What the player has to hand over: one item, or two side by side. Windows load it through a <see cref="ControlPrefabLinker"/>.</summary>
public abstract class ARequirementItemsPanel : MonoBehaviourEx
{
    /// <summary>How many items monsters and exchanges ask for at most: more are neither shown nor taken.</summary>
    protected const int MostItems = 2;

    public event Action<InventoryModel.Item>? OnItemWasBought;
    public event Action<ANeededItemPanel>? OnFindWasClicked;

    public List<ANeededItemPanel> ItemPanels = [];
    public Table? table;

    /// <summary>What the items are handed over with. Grey is "not yet": until there are enough, a click shows what is missing.</summary>
    [NotAuthored] public Button? HandOver;

    protected IRequirementItemsPanelProxy? proxy;

    public virtual void Init(IRequirementItemsPanelProxy parameters) => proxy = parameters;
    public virtual bool IsAllItemsAcquired() => ItemPanels.TrueForAll(static panel => panel.IsEnough);

    public virtual void UpdatePanels()
    {
        foreach (var panel in ItemPanels) panel.UpdateGUI();
    }

    protected override void EachFrameLate() => HandOver?.Greyed = !IsAllItemsAcquired();

    protected void InitPanel(int index, NPCRequirementItemsPanelProxy from, int count)
    {
        var panel = ItemPanels[index];
        panel.Init(from.TargetModel, MapController.GetItemModel(from.Items[index]), count, from.ItemsSearchMethod, from.SourceController, from.IgnoreDisabledState);
        panel.OnItemWasBought -= TellBought;
        panel.OnItemWasBought += TellBought;
        panel.OnFindWasClicked -= TellFind;
        panel.OnFindWasClicked += TellFind;
    }

    private void TellBought(InventoryModel.Item item) => OnItemWasBought?.Invoke(item);
    private void TellFind(ANeededItemPanel panel) => OnFindWasClicked?.Invoke(panel);
}
