namespace Larkmoor.UI;

/// <summary>Keeps a widget over something in the scene, and fades it with its distance from the camera if asked to.</summary>
public sealed class UIFollowObject : SceneComponent
{
    private const float Jitter = 0.5f;

    /// <summary>The camera that sees the followed object; the scene's main one unless authored.</summary>
    public Camera? mainCamera;
    public SceneObject? attach;

    /// <summary>Where the widget is kept, seen from the followed object, in units of the scene.</summary>
    public Vector3 offset;
    public bool checkDistance;
    public float hideDistance = 20, fadeDistance = 15;

    private Transform controlTransform = null!, followTransform = null!;
    private UIWidget? myControl;
    private UIRoot? root;

    internal UIWidget Control => myControl!;

    /// <summary>The square of the followed object's distance from the camera, to sort by.</summary>
    internal float Distance => mainCamera.Exists && attach.Exists ? Vector3.DistanceSquared(mainCamera.Transform.Position, followTransform.Position) : float.MaxValue;

    protected override void WhenEnabled()
    {
        if (!mainCamera.Exists) mainCamera = Camera.Main;
        if (!mainCamera.Exists)
        {
            Log.Error($"{SceneObject.Name} follows something, but there is no main camera");
            Enabled = false;
            return;
        }
        myControl = this.Get<UIWidget>();
        if (myControl is null) Log.Error($"{SceneObject.Name} follows something, but is no widget");
        else if (!attach.Exists) Log.Warn($"Configuration incomplete: {SceneObject.Name}");
        if (myControl is null || !attach.Exists)
        {
            Enabled = false;
            return;
        }
        (controlTransform, followTransform, root) = (Transform, attach.Transform, this.GetUpwards<UIRoot>());
        UIFollowObjectSorter.Register(this);
    }

    protected override void WhenDisabled() => UIFollowObjectSorter.Unregister(this);

    /// <summary>Puts the widget over its object, after the camera has moved.</summary>
    protected override void EachFrameLate()
    {
        if (!attach.Exists || !mainCamera.Exists)
        {
            Enabled = false;
            return;
        }
        if (checkDistance && !Fade()) return;
        var seen = mainCamera.WorldToScreen(followTransform.Position + offset);
        var target = new Vector2(seen.X - Screen.Width / 2f, seen.Y - Screen.Height / 2f) * (root?.PixelSizeAdjustment ?? 1);
        if (Vector2.Distance(target, controlTransform.LocalPosition.ToVector2()) > Jitter) controlTransform.LocalPosition = new Vector3(target, 0);
    }

    /// <summary>False when the widget is too far away to be seen.</summary>
    private bool Fade()
    {
        var distance = Vector3.Distance(followTransform.Position, mainCamera!.Transform.Position);
        myControl!.Alpha = distance > hideDistance ? 0 : distance <= fadeDistance ? 1 : 1 - (distance - fadeDistance) / (hideDistance - fadeDistance);
        return distance <= hideDistance;
    }
}

/// <summary>Draws the nearer of all following widgets over the farther ones.</summary>
public sealed class UIFollowObjectSorter : MonoBehaviourEx
{
    public sealed class FollowSortRecord(UIFollowObject follow)
    {
        public readonly UIFollowObject follow = follow;
        public readonly UIWidget control = follow.Control;
        public float distance;
    }

    private static readonly List<FollowSortRecord> list = [];
    private static UIFollowObjectSorter? _instance;

    public static UIFollowObjectSorter Instance
    {
        get
        {
            if (_instance.Exists) return _instance;
            list.Clear();
            return _instance = new SceneObject("Follow Object Sorter").Add<UIFollowObjectSorter>();
        }
    }

    public static void Register(UIFollowObject follow)
    {
        _ = Instance;
        if (!list.Exists(record => record.follow == follow)) list.Add(new FollowSortRecord(follow));
    }

    public static void Unregister(UIFollowObject follow)
    {
        if (list.FindIndex(record => record.follow == follow) is >= 0 and var place) list.RemoveAt(place);
    }

    public static float getDistance(UIFollowObject follow) => follow.Distance;

    protected override void EachFrameLate()
    {
        if (list.Count == 0) return;
        var depth = int.MaxValue;
        foreach (var record in list)
        {
            record.distance = record.follow.Distance;
            depth = Math.Min(depth, record.control.Depth);
        }
        // The order hardly changes from one frame to the next, and what is equally far must not change places.
        for (var i = 1; i < list.Count; i++)
            for (var j = i; j > 0 && list[j - 1].distance < list[j].distance; j--) (list[j - 1], list[j]) = (list[j], list[j - 1]);
        foreach (var record in list) record.control.Depth = depth++;
    }

    protected override void WhenDestroyed()
    {
        if (_instance == this) _instance = null;
    }
}
