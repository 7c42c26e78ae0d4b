namespace Larkmoor.Frame;

/// <summary>
/// A layer of the screen: an object tree whose cameras draw nothing but the rendering layer that its root lies on. All layers lie one behind the
/// other; see <see cref="SceneLayersManager"/>.
/// </summary>
public sealed class SceneLayer : MonoBehaviourEx
{
    public enum LayerType
    {
        /// <summary>The game's world.</summary>
        Scene = 0,
        Normal = 1,
        TopMost = 2,

        /// <summary>The windows.</summary>
        GUI = 3,
        Loading = 4,
        Borders = 5,
    }

    public event Action<SceneLayer>? OnSceneLayerCreated;
    public event Action<SceneLayer, bool>? OnSceneLayerVisible;

    public LayerType style = LayerType.Normal;
    public bool visible = true;

    /// <summary>Found when none is authored.</summary>
    public Camera? mainCamera;

    /// <summary>Cameras that keep their own settings and rendering layers.</summary>
    public List<Camera> doesNotApplySettings = [];

    private readonly List<Camera> cameras = [];
    private readonly Dictionary<Camera, int> cullingMasks = [];
    private bool activated = true;

    /// <summary>What was off before the whole layer was.</summary>
    private readonly List<Collider> deactivatedColliders = [];

    /// <summary>The farthest last.</summary>
    public IReadOnlyList<Camera> Cameras => cameras;

    /// <summary>Whether it holds an interface.</summary>
    public bool IsUI { get; private set; }

    protected override void WhenCreated()
    {
        base.WhenCreated();
        Init();
    }

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        InstancesManager.SceneLayersManager.RemoveLayer(this, false);
    }

    public void Init()
    {
        IsUI = this.GetBelow<UIRoot>() is not null;
        Load();
        InstancesManager.SceneLayersManager.AddLayer(this);
        if (!mainCamera.Exists) mainCamera = GetMainCamera();
        if (mainCamera.Exists)
        {
            SaveEffort(mainCamera);
            FollowMouse();
            if (style == LayerType.Scene)
            {
                mainCamera.Clear = ClearMode.Solid;
                if (!doesNotApplySettings.Contains(mainCamera)) doesNotApplySettings.Add(mainCamera);
            }
        }
        Guard.Each(OnSceneLayerCreated, this);
    }

    /// <summary>Looks for the layer's cameras anew.</summary>
    public void Load()
    {
        cameras.Clear();
        using var found = Pooled<Camera>.Take();
        this.AllBelow(found.List);
        foreach (var camera in found.List) AddCamera(camera);
        SortCameras();
        ApplyVisibility();
    }

    public Camera? GetMainCamera() => cameras.Find(static c => c.Exists && c.SceneObject.Tag == "MainCamera") ?? cameras.Find(static c => c.Exists);

    public void AddCamera(Camera camera)
    {
        if (cameras.Contains(camera)) return;
        if (doesNotApplySettings.Contains(camera))
        {
            if (camera.CullingMask != 0) cullingMasks[camera] = camera.CullingMask;  // 0 while the layer is hidden
        }
        else
        {
            SaveEffort(camera);
            if (camera.Clear is not (ClearMode.DepthOnly or ClearMode.Nothing)) camera.Clear = ClearMode.DepthOnly;
            if (!visible) camera.CullingMask = 0;
        }
        camera.EventMask = 0;
        cameras.Add(camera);
    }

    public void AddNewGameObject(SceneObject obj) => AddNewGameObject(SceneObject, obj);

    /// <summary>Takes an object, and the camera on it, into the layer.</summary>
    public void AddNewGameObject(SceneObject parent, SceneObject obj)
    {
        obj.Transform.SetParent(parent.Transform, keepWorld: true);
        obj.SetSceneLayerRecursively();
        if (obj.Get<Camera>() is not { } camera) return;
        AddCamera(camera);
        SortCameras();
    }

    public void Show() => Show(true);

    /// <param name="callback">Whether <see cref="OnSceneLayerVisible"/> is raised.</param>
    public void Show(bool callback)
    {
        if (visible) return;
        ActivateLayer();
        visible = true;
        ApplyVisibility();
        if (callback) Guard.Each(OnSceneLayerVisible, this, true);
    }

    public void Hide() => Hide(true);

    /// <summary>Draws nothing of the layer; its objects live on.</summary>
    public void Hide(bool callback)
    {
        if (!visible) return;
        foreach (var camera in cameras)
            if (camera.Exists) cullingMasks[camera] = camera.CullingMask;  // some show more than the layer, or nothing
        visible = false;
        ApplyVisibility();
        if (callback) Guard.Each(OnSceneLayerVisible, this, false);
    }

    /// <summary>Makes the layer's objects touchable again, except those that were not before.</summary>
    public void ActivateLayer()
    {
        if (activated) return;
        using var colliders = Pooled<Collider>.Take();
        this.AllBelow(colliders.List);
        foreach (var collider in colliders.List)
            if (!collider.Enabled && !deactivatedColliders.Contains(collider)) collider.Enabled = true;
        SceneObject.Broadcast("OnActivateWindow");
        activated = true;
    }

    /// <summary>Takes all of the layer's objects out of the pointer's reach.</summary>
    public void DeactivateLayer()
    {
        if (!activated) return;
        deactivatedColliders.Clear();
        this.AllBelow(deactivatedColliders);
        deactivatedColliders.RemoveAll(static c => c.Enabled);
        ColliderWorker.UnActivateRecursivilityColliders(SceneObject);
        SceneObject.Broadcast("OnDeactivateWindow");
        activated = false;
    }

    /// <summary>The farthest and the nearest z that the cameras draw, seen from the layer's own.</summary>
    public (float Far, float Near) GetDepth()
    {
        (float Far, float Near)? depth = null;
        var z = Transform.Position.Z;
        foreach (var camera in cameras)
        {
            if (!camera.Exists) continue;
            var at = camera.Transform.Position.Z - z;
            depth = depth is var (far, near) ? (MathF.Max(far, at + camera.Far), MathF.Min(near, at + camera.Near)) : (at + camera.Far, at + camera.Near);
        }
        return depth ?? (0, 0);
    }

    /// <summary>Lowers a value to the smallest z of a tree, or raises it to the largest.</summary>
    public static void GetMinMaxObjectsZ(SceneObject parent, ref float value, bool min)
    {
        var z = parent.Transform.Position.Z;
        value = min ? MathF.Min(value, z) : MathF.Max(value, z);
        for (var i = 0; i < parent.Transform.ChildCount; i++) GetMinMaxObjectsZ(parent.Transform[i].SceneObject, ref value, min);
    }

    /// <summary>Has the cameras draw one after the other, and returns the depth of the last one.</summary>
    public float SetCameraDepths(float startDepth)
    {
        foreach (var camera in cameras)
        {
            startDepth++;
            if (camera.Exists) camera.Depth = startDepth;
        }
        return startDepth;
    }

    private void SortCameras()
    {
        cameras.RemoveAll(static c => !c.Exists);
        SceneLayersManager.SortByZ(cameras);
    }

    private void ApplyVisibility()
    {
        foreach (var camera in cameras)
            if (camera.Exists) camera.CullingMask = !visible ? 0 : cullingMasks.TryGetValue(camera, out var own) ? own : 1 << SceneObject.Layer;
        FollowMouse();
    }

    /// <summary>The mouse reaches what the main camera shows. Touches come through the input manager.</summary>
    private void FollowMouse()
    {
        if (mainCamera.Exists) mainCamera.EventMask = Platformer.HasMouse ? mainCamera.CullingMask : 0;
    }

    private static void SaveEffort(Camera camera) => camera.OcclusionCulling = camera.Hdr = camera.Multisampling = false;
}
