namespace Larkmoor.Tests;

/// <summary>A test in the town as players get it, for somebody whom it knows already.</summary>
public abstract class VisitTest : GameTest
{
    protected static MapController Map => MapController.Instance;
    protected static PlayerInfoModel Player => PlayerController.Instance.PlayerInfo;
    protected static CameraZoomer Camera => CameraZoomer.Instance!;

    protected VisitTest(string language = "en", PreparedPlayer? player = null) : base(language: language, player: player ?? new PreparedPlayer())
    {
        Load();
        Acquaintance.Make(Player);
    }

    /// <summary>Goes to the town and closes whatever greets the player.</summary>
    protected void Enter()
    {
        Assert.True(InstancesManager.LevelsManager!.GoTo("Map"));
        Arrive("Map");
        CloseWindows();
    }

    /// <summary>Windows that cannot be closed are answered.</summary>
    protected void CloseWindows()
    {
        for (var tries = 0; InstancesManager.WindowsManager.IsNonInitialWindowsExist; tries++)
        {
            var open = InstancesManager.WindowsManager.VisibleViews;
            Assert.True(tries < 60, $"Cannot be closed: {string.Join(", ", open.Select(static window => window.SceneObject.Name))}");
            if (open.OfType<AvatarSelectorViewController>().FirstOrDefault() is { } figures) Host.Tap(figures.GetBelow<Button>()!.SceneObject);
            else if (open.FirstOrDefault(static window => window.InputBlockNeeded) is DailyBonusWindowController { IsVisible: true, GetRewardButtonRoot.Active: true } calendar) Host.Tap(calendar.GetRewardButton!.SceneObject);
            else Host.Press(KeyCode.Escape);
            Host.Step(60);
        }
    }

    protected void Arrive(string scene) =>
        Assert.True(Host.StepUntil(() => Scenes.ActiveName == scene && HasArrived, 2000), $"{LevelsManager.levelLoadingState} in {Scenes.ActiveName}, with {string.Join(", ", InstancesManager.WindowsManager.VisibleViews.Select(static w => w.SceneObject.Name))}");

    protected static MapSector Place(string name) => Map.GetSector(name)!;

    /// <summary>Brings a place to the middle of the view and clicks on it.</summary>
    protected void Tap(SceneComponent place)
    {
        Camera.MoveToPoint(place.Transform.Position.ToVector2());
        Host.Step();
        Host.Tap(place.SceneObject);
    }

    protected static HOPreviewWindowController? Preview => InstancesManager.WindowsManager.VisibleViews.OfType<HOPreviewWindowController>().FirstOrDefault(static w => w.IsVisible);

    protected void FindOne(HOGame game)
    {
        Host.StepUntil(static () => InputHelper.State == InputHelper.StateOfInput.ON, 600);  // the round opens
        Host.StepUntil(() => !game.Playable || !DropController.Instance.AreDropsExist(), 600);  // they can lie over things
        var isFound = !game.Playable;
        for (var tries = 0; !isFound && tries < 3; tries++)
        {
            isFound = game.HOActiveObjects.Exists(Find) || game.HOActiveObjects.Exists(FindFromNearer) || !game.Playable;
            if (!isFound) Host.Step(120);  // what lies above may move
        }
        Assert.True(isFound, $"{string.Join(" ", game.HOActiveObjects.Select(static thing => thing.SceneObject.Name))} cannot be found in {UniversalController.Instance.CurrentLocationModel?.Name} {string.Join(" ", UniversalController.Instance.HOSceneAndGUIModifier!.SceneModifiers)}.");
    }

    /// <summary>Clicks close to the interface do not reach the room.</summary>
    private bool FindFromNearer(HOVisualObject thing)
    {
        Camera.CurrentZoom = 200;
        Camera.MoveToPoint(thing.Transform.Position.ToVector2());
        Host.Step();
        return Find(thing);
    }

    private bool Find(HOVisualObject thing)
    {
        try
        {
            if (thing.Get<HOVisualObjectPair>() is { PairItem: { } twin }) Host.Tap(twin.SceneObject);
            Host.Tap(thing.SceneObject);
        }
        catch (InvalidOperationException) { return false; }
        return thing.ObjectInPickUpProcess && Host.StepUntil(() => !thing.Exists, 300);
    }

    protected void RiseTo(int level)
    {
        Player.Experience = Player.Settings!.GetXPForLevel(level);
        Host.Step(60);
        CloseWindows();
        Host.Step(30);
    }
}
