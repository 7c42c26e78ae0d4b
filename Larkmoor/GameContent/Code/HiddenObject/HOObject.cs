using Larkmoor.StartUp;
using Larkmoor.Tutorials;
namespace Larkmoor.HiddenObject;

/// <summary>A thing that a round asks for. Of its pictures, each in a place of its own, one plays.</summary>
public sealed class HOObject : MonoBehaviourEx, IDisposable
{
    /// <summary>Raised when the thing was found, and when its picture has arrived in the list.</summary>
    public event Action<HOObject>? ObjectStartAction, ObjectEndAction;

    /// <summary>The picture that plays.</summary>
    [NotAuthored] public HOVisualObject? VisualObject;
    public List<HOVisualObject> VisualObjects = [];

    /// <summary>The set that it belongs to; none in rooms without sets.</summary>
    [NotAuthored] public HOGroup? Group;

    private string localizationName = "";
    private bool boosted;

    /// <summary>None of its pictures is left.</summary>
    public bool IsEmpty => !VisualObjects.Exists(static v => v.Exists);
    public string LocalizationName => GetLocalizationName();

    /// <summary>The camera that shows it.</summary>
    public Camera? SuitableCamera => CameraOf(VisualObject.Exists ? VisualObject.SceneObject : SceneObject);

    /// <summary>The camera that shows something in the room: where that is seen in halves, the one of its half.</summary>
    public static Camera? CameraOf(SceneObject item)
    {
        if (CameraZoomer.Instance is not { } zoomer) return InstancesManager.SceneLayersManager.SceneCamera ?? item.GetCameraThatContainsObject();
        if (zoomer.copyToCameras.Count == 0) return zoomer.Get<Camera>();
        foreach (var camera in zoomer.copyToCameras)
            if (camera.Shows(item)) return camera;
        return null;
    }

    /// <summary>For authors: takes the pictures that lie below.</summary>
    public void Init() => VisualObjects = GetVisualObjects();

    /// <summary>The pictures below, by their names.</summary>
    public List<HOVisualObject> GetVisualObjects()
    {
        var pictures = new List<HOVisualObject>();
        this.AllBelow(pictures, inactive: true);
        return [.. pictures.OrderBy(static p => p.SceneObject.Name, StringComparer.CurrentCulture)];
    }

    public string GetLocalizationName()
    {
        if (localizationName.Length > 0) return localizationName;
        var group = Group.Exists ? $"{Group.SceneObject.Name}_" : "";
        var id = $"{LarkmoorGameSettings.ID_HO_Prefix}{(TutorialController.IsTutorialLevel ? TutorialHOLoader.Room : UniversalController.Instance.CurrentLocationModel?.Name)}_{group}{SceneObject.Name}";
        return localizationName = LocalizationManager.GetLocalizedString(id, true);
    }

    /// <summary>Lets the thing be found from now on.</summary>
    public void ConnectInputSink()
    {
        if (!VisualObject.Exists) return;
        SetCollider(true);
        VisualObject.VisualObjectStartAction += VisualObjectStartAction;
        VisualObject.VisualObjectEndAction += VisualObjectEndAction;
    }

    public void DisconnectInputSink() => SetCollider(false);

    /// <summary>Found by a tool as if it had been tapped. A twin comes along, as nothing else would find it any more.</summary>
    public void ForcedStart()
    {
        if (!VisualObject.Exists || VisualObject.ObjectInPickUpProcess || boosted) return;
        VisualObject.OnTap(VisualObject.SceneObject);
        VisualObject.Get<HOVisualObjectPair>()?.PairItem?.ThisVO?.MyHOObject?.ForcedStart();
    }

    public void VisualObjectStartAction(HOVisualObject picture)
    {
        VisualObject?.StartRoundParticles();
        BeTaken();
    }

    /// <summary>Counts as found from now on, whatever shows it.</summary>
    public void BeTaken()
    {
        DisconnectInputSink();
        if (!boosted) InstancesManager.BatteryManager.AcquireResources();
        boosted = true;
        var before = Score;
        Guard.Each(ObjectStartAction, this);
        VisualObject?.ShowPoints(Score - before);
    }

    public void VisualObjectEndAction(HOVisualObject picture)
    {
        Guard.Each(ObjectEndAction, this);
        EndBoost();
    }

    /// <summary>The round is done with it.</summary>
    public void Dispose()
    {
        ObjectStartAction = ObjectEndAction = null;
        DisconnectInputSink();
        EndBoost();
        VisualObjects.Clear();
        if (VisualObject is null) return;
        VisualObject.Dispose();
        VisualObject.VisualObjectStartAction -= VisualObjectStartAction;
        VisualObject.VisualObjectEndAction -= VisualObjectEndAction;
    }

    protected override void WhenDestroyed()
    {
        EndBoost();
        base.WhenDestroyed();
    }

    private void SetCollider(bool on)
    {
        if (VisualObject.Exists && VisualObject.Get<Collider>() is { } collider) collider.Enabled = on;
    }

    private static int Score => HOController.Instance.HOActivator?.HOGame?.ScoreLayer?.Score ?? 0;

    /// <summary>Gives back the frame rate's boost that the flying picture holds.</summary>
    private void EndBoost()
    {
        if (!boosted) return;
        boosted = false;
        InstancesManager.BatteryManager.ReleaseResources();
    }
}
