using Larkmoor.Models;

namespace Larkmoor.Map;

/// <summary>What a panel of needed items is opened with.</summary>
public interface IRequirementItemsPanelProxy;

public class NPCRequirementItemsPanelProxy : IRequirementItemsPanelProxy
{
    public List<InventoryModel.Item> Items = [];

    /// <summary>How the map looks for them.</summary>
    public MapController.SearchMethod ItemsSearchMethod = MapController.SearchMethod.NPC;

    /// <summary>The window that opened the panel.</summary>
    public ViewController? SourceController;

    /// <summary>What needs the items.</summary>
    public DataNode? TargetModel;
    public bool IgnoreDisabledState;
}

public class RequirementItemsPanelProxy : NPCRequirementItemsPanelProxy;
