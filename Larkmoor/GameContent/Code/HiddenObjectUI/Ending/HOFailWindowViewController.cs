using System.Globalization;
using Larkmoor.Events;
using Larkmoor.HiddenObject;
using Larkmoor.Models;

namespace Larkmoor.HiddenObjectUI;

public sealed class HOFailWindowStarter(HOFailWindowViewController.DataModel data, LocationModel? location) : WindowStarter<HOFailWindowViewController>("HO", "HOFailWindow")
{
    public HOFailWindowStarter() : this(HOFailWindowViewController.DataModel.zero, null) { }

    protected override void SetUp(HOFailWindowViewController window) => (window.model, window.LocationModel) = (data, location);
}

/// <summary>A round was lost: the player can try again or leave.</summary>
public sealed class HOFailWindowViewController : MasteryViewController
{
    public event Action? OnExit, OnRestart;

    public UILabel? title, objectsFound, skillLevel, energyCost, completeButtonLabel;

    /// <summary>The share of the way to the next star.</summary>
    public UILabel? pointsCur;
    public ProgressBar? skillProgress;
    public HOPreviewSkillLevelDescription? Quastion;
    public StarsWidget? Stars;
    public Button? closeButton, tryAgainButton;

    /// <summary>One of them tells how the round has ended.</summary>
    public SceneObject? timeIsUp, givenUp;

    /// <summary>Lays the buttons out.</summary>
    public Table? buttonsTable;

    /// <summary>What the round came to.</summary>
    [NotAuthored] public DataModel model = DataModel.zero;
    [NotAuthored] public LocationModel? LocationModel;

    /// <summary>The energy that another try costs, whatever changes while the window is open.</summary>
    public int Price { get; private set; }

    public override void Init()
    {
        base.Init();
        ignoreTimeScale = true;
        levelPopupPanel!.SceneObject.Active = false;
        objectsFound!.Text = model.ObjCount.ToString(CultureInfo.InvariantCulture);
        NameCounted();
        var points = UniversalController.Instance.GetCurrentSkillPoints();
        ShowPoints(pointsCur, points);
        skillProgress!.Value = model.NextSkill == 0 ? 0 : (float)model.Skill / model.NextSkill;
        Stars!.ShowStarsForPoints(points);
        ShowSkillLevel(skillLevel, Quastion);
        (closeButton!.SceneObject.Active, timeIsUp!.Active, givenUp!.Active) = (model.TimeIsUp, model.TimeIsUp, !model.TimeIsUp);
        if (LocationModel is { } location)
        {
            title!.Text = LocalizationManager.GetLocalizedStringUseID(model.LocationFullName);
            Price = UniversalController.GetLocationEnergyCost(location);
            energyCost!.Text = $"-{Price}";
            ShowPicture(model.LocationName);
            ShowStory(location);
        }
        var (owlMode, roadMode) = (OwlController.IsOwlMode(LocationModel), RoadCampaignOrchestra.IsRoadMode(LocationModel));
        completeButtonLabel!.Text = roadMode ? RoadCampaignOrchestra.GetLocalizedBackToMapStringForCurrentCampaign
            : LocalizationManager.GetLocalizedString(owlMode ? "ID_Text_Owl_ReturnToOwl" : "ID_Text_FailWindow_DoneButton", true);
        tryAgainButton!.SceneObject.Active = !owlMode && !roadMode;
        buttonsTable!.Reposition();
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

    /// <summary>Asks for another try. The window stays until the location opens anew, since that may be refused.</summary>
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
