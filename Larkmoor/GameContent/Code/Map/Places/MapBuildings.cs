namespace Larkmoor;

/// <summary>A wonder of the town. It can be looked at; nobody can build it yet.</summary>
public sealed class MapMiracle : MonoBehaviourEx
{
    /// <summary>Of its model; the object's name unless authored.</summary>
    public string miracleName = "";
    public MapLabel? label;

    protected override void WhenCreated()
    {
        base.WhenCreated();
        if (miracleName.Length == 0) miracleName = SceneObject.Name;
        MapController.Instance.MapMiracles.Add(this);
        InputSinkSafe.OnUp += static _ => NotOpenYet.Tell();
    }

    protected override void WhenStarted() => label?.Init($"ID_Text_Miracles.{miracleName}");

    public void Focus(bool withCheck) => MapBuildings.FlyTo(Transform);
    public void ShowCurStateWindow(ItemModel? item) => NotOpenYet.Tell();

    protected override void WhenDestroyed()
    {
        if (MapController.IsExists) MapController.Instance.MapMiracles.Remove(this);
        base.WhenDestroyed();
    }
}

/// <summary>The owls' castle above the town.</summary>
public sealed class MapCastle : MonoBehaviourEx
{
    public MapLabel? label;

    protected override void WhenCreated()
    {
        base.WhenCreated();
        MapController.Instance.Castle = this;
        InputSinkSafe.OnUp += static _ => NotOpenYet.Tell();
    }

    protected override void WhenStarted() => label?.Init("ID_Text_Map.Owl");

    public void Focus()
    {
        if (MapController.ItemToFind is null) MapBuildings.FlyTo(Transform);
    }
}

public static class MapBuildings
{
    private const float ZoomSeconds = 0.5f, FlightSeconds = 2;

    /// <summary>Brings the camera to something in the town.</summary>
    public static void FlyTo(Transform place)
    {
        if (InstancesManager.SceneLayersManager.SceneCamera is { } camera)
            CameraZoomer.Instance?.ZoomOutInPoint(camera.WorldToScreen(place.Position).ToVector2(), ZoomSeconds, FlightSeconds);
    }
}

/// <summary>Things are made of others. So far nobody makes any.</summary>
public static class CraftController
{
    public static int RequiredPlayerLevel => GameController.Instance.GameSettings!.CraftPlayerLevel;
    public static bool IsCraftAvailable => PlayerController.Instance.PlayerInfo.Level >= RequiredPlayerLevel;
}

/// <summary>The player's house. So far nobody lives there.</summary>
public sealed class PlayerRoomController : BaseLogicController
{
    private static PlayerRoomController? instance;

    public static PlayerRoomController Instance => instance ??= new PlayerRoomController();
    public static bool IsExist => instance is not null;

    /// <summary>Until the next present; none while one waits.</summary>
    public Timer? dailyBonusTimer;
    public int BonusRewardAmount => 0;

    protected override void InternalDispose() => instance = null;
}
