namespace Larkmoor.Frame;

/// <summary>
/// Knows the screen's layers and places them one behind the other, each in a slice of depth of its own. From back to front: the world, then normal
/// layers, windows, what is top-most, the loading cover and borders.
/// </summary>
public sealed class SceneLayersManager : ICoreManager
{
    /// <summary>The camera farthest away draws at this depth, each nearer one at the next.</summary>
    private const float FirstDepth = -99;

    /// <summary>Everything but the world, which stays where its scene has it.</summary>
    private static readonly SceneLayer.LayerType[] stacked =
        [SceneLayer.LayerType.Normal, SceneLayer.LayerType.GUI, SceneLayer.LayerType.TopMost, SceneLayer.LayerType.Loading, SceneLayer.LayerType.Borders];

    /// <summary>The gap between two layers.</summary>
    public float distanceBetweenWindows = 1;

    private readonly List<SceneLayer> layers = [];
    private readonly List<Camera> sceneCameras = [];

    /// <summary>In order of registration.</summary>
    public IReadOnlyList<SceneLayer> Layers => layers;

    /// <summary>All cameras of the game, the nearest first.</summary>
    public IReadOnlyList<Camera> SceneCameras => sceneCameras;

    /// <summary>The layer that shows the world.</summary>
    public SceneLayer? SceneLayer => GetLayer(SceneLayer.LayerType.Scene);
    public Camera? SceneCamera => SceneLayer?.mainCamera;

    /// <summary>The layer that shows the windows.</summary>
    public SceneLayer? InterfaceLayer => GetLayer(SceneLayer.LayerType.GUI);
    public Camera? GUICamera => InterfaceLayer?.mainCamera;

    /// <summary>The layer for effects that lie over the windows.</summary>
    public SceneLayer? TopMostLayer
    {
        get
        {
            if (GetLayer(SceneLayer.LayerType.TopMost) is { } layer) return layer;
            if (Assets.Load<SceneObject>(CoreEngineLoadableResources.GUI_EffectsLayer) is not { } template) return null;
            var item = SceneObject.Copy(template);
            item.Name = template.Name;
            item.SurviveSceneLoads();
            return GetLayer(SceneLayer.LayerType.TopMost);
        }
    }

    public bool Init()
    {
        LevelsManager.OnLevelLoaded += _ => ClearDestroyedLayers();
        return true;
    }

    /// <summary>The first layer of a kind. It is asked for in every frame, so the search must not allocate.</summary>
    public SceneLayer? GetLayer(SceneLayer.LayerType type)
    {
        foreach (var layer in layers)
            if (layer.style == type) return layer;
        return null;
    }

    public SceneLayer? GetLayer(string name) => layers.Find(l => l.Exists && l.SceneObject.Name == name);

    public void AddLayer(SceneLayer layer)
    {
        if (layers.Contains(layer)) return;
        layers.Add(layer);
        ReorderLayers();
    }

    public void RemoveLayer(string name, bool destroy)
    {
        if (GetLayer(name) is { } layer) RemoveLayer(layer, destroy);
    }

    public void RemoveLayer(SceneLayer layer, bool destroy)
    {
        if (!layers.Remove(layer)) return;
        if (!LevelsManager.IsLevelLoading) sceneCameras.RemoveAll(c => layer.Cameras.Contains(c));  // else all are looked for again afterwards
        if (destroy) layer.SceneObject.DestroyLater();
    }

    public void ClearDestroyedLayers() => layers.RemoveAll(static l => !l.Exists);

    public void DestroyAllLayers()
    {
        foreach (var layer in layers.ToArray())
            if (layer.Exists) layer.SceneObject.DestroyLater();
        layers.Clear();
    }

    /// <summary>Puts the layers into their slices of depth and has all cameras draw in that order.</summary>
    public void ReorderLayers()
    {
        ClearDestroyedLayers();
        var start = -distanceBetweenWindows;
        foreach (var type in stacked)
        {
            var gap = 0f;
            foreach (var layer in layers)
            {
                if (layer.style != type) continue;
                var (far, near) = layer.GetDepth();
                layer.Transform.Position = new Vector3(0, 0, start - gap - far);
                start -= far - near + gap;
                gap = distanceBetweenWindows;
            }
            start -= distanceBetweenWindows;
        }
        RefreshSceneCameras();
    }

    /// <summary>Looks for all cameras and has the nearer ones draw over the farther ones. For whoever adds or moves cameras.</summary>
    public IReadOnlyList<Camera> RefreshSceneCameras()
    {
        sceneCameras.Clear();
        Scenes.AllOf(sceneCameras);  // also those of a tree whose hooks are still running
        sceneCameras.RemoveAll(static c => !c.Enabled);
        SortByZ(sceneCameras);
        for (var i = 0; i < sceneCameras.Count; i++)
        {
            sceneCameras[i].Depth = FirstDepth + sceneCameras.Count - 1 - i;
            if (!Platformer.HasMouse) sceneCameras[i].EventMask = 0;
        }
        return sceneCameras;
    }

    /// <summary>The farthest layer.</summary>
    public SceneLayer? GetFirstLayer() => layers.MaxBy(static l => l.Transform.Position.Z);
    public SceneLayer? GetLastLayer() => layers.MinBy(static l => l.Transform.Position.Z);

    public bool IsInterfaceVisible() => layers.Exists(static l => l is { style: SceneLayer.LayerType.GUI, visible: true });

    /// <summary>None when there is no such layer.</summary>
    public SceneLayer[]? GetVisibleLayersOfType(SceneLayer.LayerType type) =>
        layers.Where(l => l.style == type && l.visible).ToArray() is { Length: > 0 } found ? found : null;

    /// <summary>Where one camera shows what another one shows at a place.</summary>
    public static Vector3 ConvertPosition(Vector3 pos, Camera src, Camera dst, float z) => pos.CamToCam_ConvertPosition(src, dst, z);

    /// <summary>The nearest first; equally far ones keep their order.</summary>
    internal static void SortByZ(List<Camera> cameras)
    {
        for (var i = 1; i < cameras.Count; i++)
        {
            var (camera, at) = (cameras[i], i);
            for (; at > 0 && cameras[at - 1].Transform.Position.Z > camera.Transform.Position.Z; at--) cameras[at] = cameras[at - 1];
            cameras[at] = camera;
        }
    }
}
