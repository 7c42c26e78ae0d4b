namespace Larkmoor;

/// <summary>Answers what a hidden-object round plays, and knows the room that is open.</summary>
public sealed class HOController : BaseLogicController
{
    private static HOController? instance;

    public static HOController Instance => instance ??= new HOController();
    public static bool IsExist => instance is not null;

    /// <summary>The open room; none outside of a round.</summary>
    public HOGameActivator? HOActivator { get; set; }

    /// <summary>How many things the round plays.</summary>
    public int HowMuchObjectsArePlaying => 0;

    /// <summary>How many of them can be found at the same time.</summary>
    public int HowMuchObjectsAreActive => 0;

    /// <summary>The place of a thing in the list.</summary>
    public UIWidget? GetControlByObject(HOObject thing) => HOActivator?.HOGame?.HOPanelViewController?.View?.FindControlByIndex(thing);

    public bool LaunchScene(bool tutorial)
    {
        if (UniversalController.Instance.CurrentLocationModel is not null) return GameController.GoToStage(tutorial ? GameController.GameStageType.Tutorial : GameController.GameStageType.HO, "");
        Log.Warn("CurrentLocationModel is null");
        return false;
    }

    protected override void InternalDispose() => instance = null;
}
