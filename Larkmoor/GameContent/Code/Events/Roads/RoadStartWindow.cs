/*
 * Invites the player to a road campaign, with title, text and picture from its settings. The
 * starter finds the window by the group and name in those settings and hands the controller to the
 * view, on which Init relies. The button leads to the road, and the window closes by itself when
 * the campaign's timer runs out.
 */
using Larkmoor.Models;

namespace Larkmoor.Events;

public sealed class RoadStartWindowStarter(RoadCampaignController controller)
    : WindowStarter<RoadStartViewController>(controller.RoadSettings.StartWindowGroup, controller.RoadSettings.StartWindowName)
{
    protected override void SetUp(RoadStartViewController view) => view.Controller = controller;
}

/// <summary>Invites to a road.</summary>
public sealed class RoadStartViewController : LMViewController
{
    public UILabel? title, about;
    public UISprite? picture;

    [NotAuthored] public RoadCampaignController? Controller;

    private Timer? countdown;

    public override void Init()
    {
        base.Init();
        var road = Controller!.RoadSettings;
        title!.Text = LocalizationManager.GetLocalizedStringUseID(road.GetFullPath());
        about!.Text = LocalizationManager.GetLocalizedStringUseID($"{road.GetFullPath()}.Description");
        (picture!.Atlas, picture.SpriteName) = (road.PadAtlas, road.PadSpriteName);
        // Kept in a field, so that WhenDestroyed unsubscribes from this very timer even if the
        // controller holds another by then. Null means that the window stays until it is closed.
        countdown = Controller.currentCampaignTimer;
        if (countdown is not null) countdown.OnTimerFinished += OnTimerFinished;
    }

    private void OnTimerFinished(Timer timer) => Close();
    public void OnBeginClick() => RoadCampaignOrchestra.GoToRoad();

    protected override void WhenDestroyed()
    {
        if (countdown is not null) countdown.OnTimerFinished -= OnTimerFinished;
        base.WhenDestroyed();
    }
}
