/*
 * Puts a pad for a running event into a scrolled grid, with its remaining time, and takes the pad
 * away when the event ends. A list's Init stores the event's controller and subscribes to its
 * start and end; Show and the start handlers then build a pad through Add, and the end handlers
 * drop it through Remove. The pad's own Init ties it to the controller's timer, whose ticks
 * refresh the label, and a click leads to the event. Init has to run before Show, which reads the
 * stored controller. Lists and pads unsubscribe when destroyed.
 */
using Larkmoor.Events;

namespace Larkmoor.Map;

/// <summary>An event that runs: how long it still does. A tap leads there.</summary>
public abstract class EventPadItem : MainInterfaceScrollPadItem
{
    private const float FadeInSeconds = 0.5f;

    public UILabel? timer;
    public UISprite? icon;

    /// <summary>
    /// Kept so that WhenDestroyed can unsubscribe from the same timer. Null when the event gave
    /// none, and then the label is left as it is.
    /// </summary>
    private Timer? countdown;

    protected void Follow(string eventName, Timer? running)
    {
        SetName(eventName);
        countdown = running;
        if (countdown is null) return;
        countdown.OnTick += ShowTime;
        // Fills the label at once; otherwise it would show old text until the first tick.
        ShowTime(countdown);
    }

    private void ShowTime(Timer running) => timer!.Text = LMHelper.GetRemainingTimeStringDays(running);

    public override bool Show(bool atStart)
    {
        // Starts from transparent, so the pad fades in instead of popping up.
        UIWidget!.Alpha = 0;
        Tweens.Alpha(UIWidget, 1, FadeInSeconds);
        return true;
    }

    /// <summary>
    /// Works in the fade's end callback: the object is switched off first because DestroyLater
    /// leaves it in place for now, and only then does onHidden run. The list passes its grid's
    /// Reposition here, which should find the pad already inactive.
    /// </summary>
    public override void Hide(Action? onHidden) => Tweens.Alpha(UIWidget!, 0, WindowsManager.WindowShowHideTime).OnDone(() =>
    {
        SceneObject.Active = false;
        SceneObject.DestroyLater();
        onHidden?.Invoke();
    });

    public void OnClick()
    {
        InstancesManager.AudioManager?.PlaySoundInGroup("Effects", "click_2");
        Open();
    }

    protected abstract void Open();

    protected override void WhenDestroyed()
    {
        // The timer belongs to the event's controller and can outlive the pad. Without this, a
        // later tick would write to a label that is gone.
        if (countdown is not null) countdown.OnTick -= ShowTime;
        base.WhenDestroyed();
    }
}

public sealed class CampaignPadItem : EventPadItem
{
    public CampaignType campaignType;

    private CampaignController? campaignController;

    public void Init()
    {
        // Stored for Open, so a click is only valid after Init.
        campaignController = CampaignController.GetInstance(campaignType);
        Follow(campaignType.ToString(), campaignController.currentCampaignTimer);
    }

    protected override void Open() => campaignController!.CreateWindow(false);
}

public sealed class OwlPadItem : EventPadItem
{
    public void Init() => Follow("Owl", OwlController.Instance.currentCampaignTimer);

    protected override void Open() => OwlController.GoToOwl();
}

public sealed class RoadPadItem : EventPadItem
{
    public void Init(RoadCampaignController road)
    {
        (icon!.Atlas, icon.SpriteName) = (road.RoadSettings.PadAtlas, road.RoadSettings.PadSpriteName);
        Follow("Road", road.currentCampaignTimer);
    }

    protected override void Open() => RoadCampaignOrchestra.GoToRoad();
}

/// <summary>Shows an event's pad from its start to its end.</summary>
public abstract class EventQuestsList : MonoBehaviourEx
{
    public ScrollView? scroll;
    public Grid? grid;
    public UIWidget? itemTemplate;

    /// <summary>
    /// The pad now on show, or null. A pad that is fading out is no longer held here.
    /// </summary>
    private EventPadItem? shown;

    protected override void WhenCreated()
    {
        base.WhenCreated();
        // The template only serves to be copied and must not be seen itself. Add switches each
        // copy on.
        itemTemplate!.SceneObject.Active = false;
    }

    /// <summary>
    /// Replaces the pad on show with a new copy of the template. T must be a component that the
    /// template carries, as it is looked up on the copy. The init callback runs before the layout
    /// and before Show, so name, icon and time are set when the fade begins.
    /// </summary>
    protected void Add<T>(Action<T> init, bool atStart) where T : EventPadItem
    {
        Remove();
        var made = SceneObject.Copy(itemTemplate!.SceneObject, grid!.SceneObject);
        made.Active = true;
        (made.Transform.LocalScale, made.Transform.LocalPosition) = (Vector3.One, Vector3.Zero);
        var pad = made.Get<T>()!;
        shown = pad;
        init(pad);
        scroll?.ResetPosition();
        grid.Reposition();
        pad.Show(atStart);
    }

    protected void Remove()
    {
        // The grid closes up only once the fade has ended, so the old pad keeps its place until
        // then.
        if (shown.Exists) shown.Hide(grid!.Reposition);
        // Forgotten at once, so a second Remove during the fade does not hide the same pad again.
        shown = null;
    }
}

public sealed class CampaignQuestsList : EventQuestsList
{
    public CampaignType campaignType;

    private CampaignController? controller;

    public void Init()
    {
        controller = CampaignController.GetInstance(campaignType);
        // Show itself is the handler, so a start event and an outside call take the same path,
        // including the check that the campaign is active.
        controller.OnCampaignStarted += Show;
        controller.OnCampaignEnded += OnCampaignEnded;
    }

    public void Show()
    {
        if (controller!.CampaignActive) Add<CampaignPadItem>(static pad => pad.Init(), true);
    }

    private void OnCampaignEnded()
    {
        Remove();
        // The result window needs a finished campaign to tell of; without a previous model only
        // the pad goes.
        if (controller!.previousCampaignModel is not null) controller.CreateWindow(true);
    }

    protected override void WhenDestroyed()
    {
        if (controller is not null)
        {
            controller.OnCampaignStarted -= Show;
            controller.OnCampaignEnded -= OnCampaignEnded;
        }
        base.WhenDestroyed();
    }
}

public sealed class OwlQuestsList : EventQuestsList
{
    private OwlController? controller;

    public void Init()
    {
        controller = OwlController.Instance;
        controller.OnCampaignStarted += OnCampaignStarted;
        controller.OnCampaignEnded += OnCampaignEnded;
    }

    public void Show()
    {
        // Comes before the active check, so an ending that is still to be told is shown even when
        // no new campaign runs. Both can happen in one call: the end window, then a pad.
        if (controller!.NeedToShowEndWindow) controller.ShowEndWindow();
        if (!controller.CampaignActive) return;
        Add<OwlPadItem>(static pad => pad.Init(), true);
    }

    private void OnCampaignStarted()
    {
        // The pad is in place before the start window opens over it.
        Show();
        controller!.ShowStartWindow();
    }

    private void OnCampaignEnded()
    {
        Remove();
        controller!.ShowEndWindow();
    }

    protected override void WhenDestroyed()
    {
        if (controller is not null)
        {
            controller.OnCampaignStarted -= OnCampaignStarted;
            controller.OnCampaignEnded -= OnCampaignEnded;
        }
        base.WhenDestroyed();
    }
}

public sealed class RoadQuestsList : EventQuestsList
{
    private RoadCampaignOrchestra? controllerOrchestra;

    public void Init()
    {
        controllerOrchestra = RoadCampaignOrchestra.Instance;
        // Subscribes to every road and not just the current one, since any of them may start or
        // end later.
        foreach (var road in controllerOrchestra.controllers)
        {
            road.OnCampaignStarted += OnCampaignStarted;
            road.OnCampaignEnded += OnCampaignEnded;
        }
    }

    public void Show()
    {
        // With no current campaign, or one that is not active, the pattern fails and nothing is
        // added.
        if (controllerOrchestra!.currentCampaign is { CampaignActive: true } road) Add<RoadPadItem>(pad => pad.Init(road), true);
    }

    private void OnCampaignStarted(RoadCampaignController road)
    {
        // Has the orchestra pick its current campaign anew before the pad appears. The pad itself
        // is built from the road that raised the event.
        controllerOrchestra!.InitCurrentCampaign();
        Add<RoadPadItem>(pad => pad.Init(road), false);
        road.ShowStartWindow();
    }

    private void OnCampaignEnded(RoadCampaignController road)
    {
        Remove();
        road.ShowEndWindow();
    }

    protected override void WhenDestroyed()
    {
        // If Init never ran, the orchestra is null and the loop goes over an empty list.
        foreach (var road in controllerOrchestra?.controllers ?? [])
        {
            road.OnCampaignStarted -= OnCampaignStarted;
            road.OnCampaignEnded -= OnCampaignEnded;
        }
        base.WhenDestroyed();
    }
}
