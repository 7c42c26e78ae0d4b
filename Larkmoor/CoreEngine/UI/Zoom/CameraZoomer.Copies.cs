namespace Larkmoor.UI;

/// <content>The view as it is saved, and other cameras that show the scene at the same scale.</content>
public abstract partial class CameraZoomer
{
    /// <summary>Other cameras that are moved and zoomed along with this one.</summary>
    public List<Camera> copyToCameras = [];

    /// <summary>The part of the screen that two halves share.</summary>
    private Rect? splitViewport;

    private string StateKey => $"{CameraState.DataTypeName}_{ID}";

    /// <summary>Puts the view into the game state. Before it has been taken from there it is not the player's.</summary>
    public void Save()
    {
        if (!saveState || !Initialized || !CurrentGameState.IsExist) return;
        CurrentGameState.Instance.GenericDataStorage.GetSafeData(StateKey, static () => new CameraState()).SaveState(this);
    }

    private bool Restore()
    {
        if (!saveState || !CurrentGameState.IsExist || CurrentGameState.Instance.GenericDataStorage.GetData<CameraState>(StateKey) is not { } state) return false;
        state.RestoreState(this);
        return true;
    }

    public static void CopyCameraParameters(Camera? src, Camera? dst)
    {
        if (src.Exists && dst.Exists) dst.OrthographicSize = src.OrthographicSize;
    }

    public void CopyCameraParameters(Camera? dst) => CopyCameraParameters(FindCamera(), dst);

    public void CopyCameraParameters()
    {
        foreach (var camera in copyToCameras) CopyCameraParameters(camera);
    }

    public void AddCameraToReplicationList(Camera camera)
    {
        if (copyToCameras.Contains(camera)) return;
        copyToCameras.Add(camera);
        CopyCameraParameters(camera);
    }

    /// <summary>Shows the same place in two halves, which pan and zoom together.</summary>
    public void SetupSplittedZoomer(Camera left, Camera right)
    {
        if (!cachedCamera.Exists) return;
        copyToCameras.Clear();
        SetupSplittedCamera(left);
        SetupSplittedCamera(right);
        splitViewport = cachedCamera.Viewport;
        var width = cachedCamera.Viewport.Width / 2;
        left.Viewport = new Rect(0, 0, width, 1);
        right.Viewport = new Rect(width, 0, width, 1);
        copyToCameras.AddRange([left, right]);
        // It draws nothing any more, and is as wide as a half, by which it stays inside the scene.
        (cachedCamera.Clear, cachedCamera.CullingMask, cachedCamera.Viewport) = (ClearMode.Nothing, 0, new Rect(width / 2, 0, width, 1));

        var background = new SceneObject("ClearCamera").Add<Camera>();
        background.Transform.Position = Transform.Position + new Vector3(0, 0, MathF.Max(cachedCamera.Near, 0) + cachedCamera.Far);  // behind all of the scene
        (background.OrthographicSize, background.Near, background.Far) = (cachedCamera.OrthographicSize, 0, 2);
        (background.Background, background.CullingMask, background.Depth) = (Color.Black, 0, -99);
        InstancesManager.SceneLayersManager.RefreshSceneCameras();
        UpdateMoveArea();
    }

    public void SetupSplittedCamera(Camera camera)
    {
        var own = cachedCamera!;
        camera.Transform.SetParent(Transform, keepWorld: false);
        camera.Transform.LocalPosition = Vector3.Zero;
        camera.SceneObject.Layer = SceneObject.Layer;
        SceneLayer?.AddNewGameObject(SceneObject, camera.SceneObject);
        (camera.Orthographic, camera.OrthographicSize, camera.Far, camera.Depth) = (true, own.OrthographicSize, own.Far, own.Depth);
        (camera.Clear, camera.CullingMask, camera.EventMask) = (ClearMode.Nothing, own.CullingMask, Platformer.HasMouse ? own.CullingMask : 0);
    }

    /// <summary>Where the zoomer's own camera, in the middle, has what is seen at a point of either half.</summary>
    private protected Vector2 OnOwnPicture(Vector2 point)
    {
        if (splitViewport is null) return point;
        var center = SensitiveAreaRect.Center.X;
        return point with { X = point.X + MathF.CopySign(screenWidth / 4f, center - point.X) };
    }
}
