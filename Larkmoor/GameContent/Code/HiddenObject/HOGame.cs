#pragma warning disable CS0067 // raised once the rules of a round are in
namespace Larkmoor;

/// <summary>A round in which things are sought in a crowded room.</summary>
public class HOGame : BaseGame
{
    public delegate bool CheckWinDelegate();

    /// <summary>The found thing, and the one that takes its place.</summary>
    public event Action<HOObject, HOObject?>? OnObjectChangedObject;
    public event Action<HOObject>? OnObjectStartAction, OnObjectEndAction;
    public event Action? OnInitialized;

    public ViewControllerReference<HOPanelViewController>? HOPanelViewController;
    public ViewControllerReference<HORedRewardPanelWindowViewController>? HOPanelViewControllerAdditional;

    /// <summary>All things that are played; the first of them can be found.</summary>
    public List<HOVisualObject>? HOVisualObjectsWithOrder { get; private set; }
    public List<InventoryModel.Item> RewardsDropped { get; } = [];

    /// <summary>Chooses and prepares what is played. The list of names calls it once it is shown.</summary>
    public virtual void Init() { }

    /// <summary>The list has swept the found thing's name away.</summary>
    public virtual void OnObjectChangedFromGUI(HOObject found) { }

    public void ToShowInGUI(HOObject thing) => HOPanelViewController?.View?.ToShow(thing);
    public void ToShadowInGUI(HOObject thing) => HOPanelViewController?.View?.ToShadow(thing);
}
