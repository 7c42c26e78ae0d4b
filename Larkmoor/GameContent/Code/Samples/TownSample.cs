namespace Larkmoor;

/// <summary>
/// The middle of the town, wider than any window. Its places can be clicked, a townsperson is on her way, and keys or buttons show what the camera
/// does by itself.
/// </summary>
public sealed class TownSample : MonoBehaviourEx
{
    private const float WalkSpeed = 60, ToolSpeed = 750;

    /// <summary>From the garden over the bridge and the square to the station, on the map.</summary>
    private static readonly Vector2[] street =
    [
        new(330, 1030), new(400, 1000), new(500, 905), new(600, 842), new(700, 855), new(815, 912), new(940, 975), new(1060, 1035), new(1180, 1045), new(1330, 1020),
        new(1440, 1080), new(1560, 1110), new(1690, 1060), new(1800, 965), new(1900, 1040), new(2030, 1055), new(2160, 990), new(2260, 870), new(2330, 775),
    ];

    public OrthoCameraZoomer? zoomer;
    public SkeletonFigure? walker;
    public Transform? places;

    /// <summary>The way on.</summary>
    public string next = "";

    private TownSampleTools? tools;
    private Vector3 clicked;

    /// <summary>Where a tool holds the view, in pixels.</summary>
    private Vector2? tool;
    private int goal = 1;
    private bool back;

    private bool Following => CameraZoomer.FollowID >= 0;

    public void OnNextClick() => InstancesManager.LevelsManager?.GoByWay(next);
    public void OnBackClick() => InstancesManager.LevelsManager?.GoByWay(LevelsManager.PreviousLevelName);

    /// <summary>Shows the whole height again, with the place that was clicked last in the middle.</summary>
    public void ZoomOut() => zoomer!.ZoomOutInPoint(zoomer.Get<Camera>()!.WorldToScreen(clicked).ToVector2(), 0.5f, 2);

    public void Follow()
    {
        if (Following) zoomer!.CancelFollowOrMove();
        else zoomer!.FollowTransform(walker!.Transform, 0.5f);
    }

    /// <summary>Two fingers spread further than the nearest view allows, and lift.</summary>
    public void Pinch()
    {
        StartRoutine(Steps());

        IEnumerator<Wait> Steps()
        {
            var center = zoomer!.SensitiveAreaRect.Center;
            for (var spread = 50f; spread < 300; spread += 5)
            {
                zoomer.Zoom(center - new Vector2(spread, 0), center + new Vector2(spread, 0));
                yield return Wait.NextFrame;
            }
            zoomer.ResetZoom();
        }
    }

    /// <summary>Until the scene is left.</summary>
    public void Split()
    {
        if (zoomer!.copyToCameras.Count == 0) zoomer.SetupSplittedZoomer(new SceneObject("Left").Add<Camera>(), new SceneObject("Right").Add<Camera>());
    }

    protected override void WhenCreated()
    {
        base.WhenCreated();
        for (var i = 0; i < places!.ChildCount; i++) MakeTappable(places[i].SceneObject);
        walker!.Transform.LocalPosition = OnMap(street[0]);
    }

    protected override void WhenStarted()
    {
        InstancesManager.BatteryManager.SetProfile(BatteryManager.EnergyProfiles.Normal);
        zoomer!.OnStartMove += _ => zoomer.CancelFollowOrMove();
        tools = InstancesManager.WindowsManager.CreateWindow<TownSampleTools>(new TownSampleToolsStarter(this))?.View;
        tools?.ShowImmediate();
    }

    protected override void EachFrame()
    {
        Walk();
        if (RawInput.WentDown(MouseButton.Left) && !InputHelper.IsOverUI) clicked = zoomer!.Get<Camera>()!.ScreenToWorld(InputHelper.Position.Z(0));
        if (RawInput.WentDown(KeyCode.Z)) ZoomOut();
        if (RawInput.WentDown(KeyCode.F)) Follow();
        if (RawInput.WentDown(KeyCode.P)) Pinch();
        if (RawInput.WentDown(KeyCode.D)) Split();
        PanByTool(new Vector2(Pressed(KeyCode.Right) - Pressed(KeyCode.Left), Pressed(KeyCode.Up) - Pressed(KeyCode.Down)));

        static int Pressed(KeyCode key) => RawInput.Held(key) ? 1 : 0;
    }

    /// <summary>As a lens does that is pushed against the edge of the screen; here the arrow keys push.</summary>
    private void PanByTool(Vector2 way)
    {
        if (way != default)
        {
            tool = (tool ?? default) - way * (ToolSpeed * Clock.Delta);
            zoomer!.MoveFromHint(tool.Value);
        }
        else if (tool is { } place)
        {
            zoomer!.ResetMove(place);
            tool = null;
        }
    }

    private void Walk()
    {
        var place = walker!.Transform.LocalPosition;
        var way = OnMap(street[goal]) - place;
        var step = WalkSpeed * Clock.Delta;
        if (way.ToVector2().Length() > step)
        {
            walker.Transform.LocalPosition = place + way * (step / way.ToVector2().Length());
            return;
        }
        if (goal == (back ? 0 : street.Length - 1)) back = !back;
        goal += back ? -1 : 1;
        walker.Skeleton.ScaleX = back ? -1 : 1;
    }

    /// <summary>What stands further down lies in front.</summary>
    private static Vector3 OnMap(Vector2 place) => new(place.X - 1500, 900 - place.Y, 1900 - place.Y);

    private void MakeTappable(SceneObject place) => place.InputSink()!.OnUp += _ =>
    {
        Tweens.Cancel(place);
        place.Transform.LocalScale = Vector3.One;
        Tweens.Scale(place, new Vector3(1.06f), 0.12f).Ease(Easing.OutQuad).PingPong(1);
        tools?.Tell(LocalizationManager.GetLocalizedString($"ID_Text_Map.{place.Name}", true));
    };
}

public sealed class TownSampleToolsStarter(TownSample town) : IWindowStarter
{
    public string GetGroup() => "Samples";
    public string GetName() => "TownTools";
    public void SetupModels(ViewController view) => ((TownSampleTools)view).Town = town;
}

/// <summary>The buttons over the town.</summary>
public sealed class TownSampleTools : ViewController
{
    public UILabel? sign;

    [NotAuthored] public TownSample Town = null!;

    public void OnZoomOutClick() => Town.ZoomOut();
    public void OnFollowClick() => Town.Follow();
    public void OnPinchClick() => Town.Pinch();
    public void OnSplitClick() => Town.Split();
    public void OnNextClick() => Town.OnNextClick();
    public void OnBackClick() => Town.OnBackClick();

    internal void Tell(string place) => sign!.Text = place;
}
