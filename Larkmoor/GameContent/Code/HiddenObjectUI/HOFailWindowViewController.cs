namespace Larkmoor;

public sealed class HOFailWindowStarter(HOFailWindowViewController.DataModel data, LocationModel? location) : IWindowStarter
{
    public HOFailWindowStarter() : this(HOFailWindowViewController.DataModel.zero, null) { }

    public string GetGroup() => "HO";
    public string GetName() => "HOFailWindow";

    public void SetupModels(ViewController view)
    {
        var window = (HOFailWindowViewController)view;
        (window.model, window.LocationModel) = (data, location);
    }
}

/// <summary>A round was lost: the player can try again or leave.</summary>
public sealed class HOFailWindowViewController : LMViewController
{
    public event Action? OnExit, OnRestart;

    public UILabel? objectsFound;

    /// <summary>What the round came to.</summary>
    [NotAuthored] public DataModel model = DataModel.zero;
    [NotAuthored] public LocationModel? LocationModel;

    public override void Init()
    {
        ignoreTimeScale = true;
        base.Init();
        objectsFound!.Text = model.ObjCount.ToString();
    }

    protected override void WhenDestroyed()
    {
        OnExit = OnRestart = null;
        base.WhenDestroyed();
    }

    public void OnExitClick()
    {
        OnExit?.Invoke();
        Close();
    }

    /// <summary>The window stays until the location opens anew: there may be a reason why it cannot.</summary>
    public void OnRestartClick() => OnRestart?.Invoke();
    public override void OnBackButton() => OnExitClick();

    public struct DataModel()
    {
        /// <summary>Full paths.</summary>
        public string SectorName = "", LocationFullName = "";
        public string LocationName = "";
        public int ObjCount;

        // Of the location.
        public int Skill = 1, NextSkill = 2;
        public bool TimeIsUp;

        /// <summary>The values of a round that nothing is known of.</summary>
        public static DataModel zero => new();
    }
}
