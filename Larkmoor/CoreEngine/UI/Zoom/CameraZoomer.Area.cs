namespace Larkmoor.UI;

/// <content>How a scene lies in its part of the screen.</content>
public abstract partial class CameraZoomer
{
    /// <summary>How the view is fitted to the scene.</summary>
    public enum ZoomProfile
    {
        /// <summary>The scene is as large as its part of the screen.</summary>
        None = 0,
        FitWidth = 1,

        /// <summary>The view stays; the scene's size is given in pixels, or one side of it is that of the screen.</summary>
        SimpleZoom = 2, SimpleZoomHeight = 3, SimpleZoomWidth = 4, Custom = 5,
        FitHeight = 6,

        /// <summary>The scene covers the screen.</summary>
        Fit = 7,

        /// <summary>All of the scene is seen.</summary>
        FitMax = 8,
    }

    /// <summary>What holds while the screen is turned one way.</summary>
    public sealed class OrientationSetting
    {
        public WindowsManager.DeviceScreenOrientation Orientation;
        public ZoomProfile Profile;

        /// <summary>The scene's size in units.</summary>
        public Vector2 ContentArea = new(1024, 768);

        /// <summary>From the middle of the view to that of the scene, in pixels.</summary>
        public Vector2 PositionOfContentArea;

        /// <summary>Fingers count wherever they are, not only where the camera draws.</summary>
        public bool IsFullScreen;
    }

    public List<OrientationSetting> contentAreasOrientations = [];

    /// <summary>How the view is fitted where no setting of an orientation says otherwise.</summary>
    public ZoomProfile profile = ZoomProfile.FitWidth;

    private WindowsManager.DeviceScreenOrientation currentOrientation;
    private Vector2 curContentArea = new(1024, 768), curPositionOfContentArea;
    private protected bool curIsFullScreen = true;
    private protected Vector3 posOrg;
    private float startZoom, screenRatio = 1;
    private int screenWidth, screenHeight;

    /// <summary>The part of the screen where fingers reach the scene.</summary>
    public Rect SensitiveAreaRect { get; private set; }

    /// <summary>The scene at 100 percent, in pixels.</summary>
    public Rect ContentAreaRect { get; private set; }

    // The scene's corners in the world.
    public Vector3 LeftTopPoint { get; private set; }
    public Vector3 RightTopPoint { get; private set; }
    public Vector3 LeftBottomPoint { get; private set; }
    public Vector3 RightBottomPoint { get; private set; }

    public OrientationSetting? GetOrientation(WindowsManager.DeviceScreenOrientation orientation) =>
        contentAreasOrientations.Find(s => s.Orientation == orientation);
    public OrientationSetting? GetCurrentOrientationSettings() => GetOrientation(currentOrientation);

    /// <summary>Gives the scene another part of the screen, in shares of it, and reads the settings anew.</summary>
    public virtual void UpdateViewport(Rect newRect)
    {
        if (!cachedCamera.Exists) return;
        cachedCamera.Viewport = newRect;
        if (GetOrientation(InstancesManager.WindowsManager.CurrentOrientation) is not null) ReInit();
    }

    /// <summary>Fits the view anew. It is whole afterwards, and as near as it can be to where it was.</summary>
    public void ReInit()
    {
        if (instance != this) return;
        EndMotions();
        var position = Transform.Position;
        currentOrientation = WindowsManager.DeviceScreenOrientation.Unknown;
        Init();
        PostInit(restoreState: false, afterReinit: true);
        ClampCameraPosition(position);
    }

    protected virtual void Init()
    {
        if (!cachedCamera.Exists) return;
        cachedCamera.OrthographicSize = CameraSizeOrg;
        var part = splitViewport ?? cachedCamera.Viewport;
        (screenWidth, screenHeight) = ((int)(part.Width * Screen.Width), (int)(part.Height * Screen.Height));
        SensitiveAreaRect = new Rect(part.X * Screen.Width, part.Y * Screen.Height, screenWidth, screenHeight);
        var orientation = InstancesManager.WindowsManager.CurrentOrientation;
        if (currentOrientation != orientation)
        {
            if (GetOrientation(orientation) is not { } setting)
            {
                currentOrientation = WindowsManager.DeviceScreenOrientation.Unknown;
                return;
            }
            currentOrientation = orientation;
            (profile, curIsFullScreen) = (setting.Profile, setting.IsFullScreen);
            (curContentArea, curPositionOfContentArea) = (setting.ContentArea, setting.PositionOfContentArea);
        }
        Transform.Position = posOrg;
        screenRatio = screenHeight * 0.5f / CameraSizeOrg;
        ApplyProfile(cachedCamera);
        ContentAreaRect = Around(SensitiveAreaRect.Center + curPositionOfContentArea, curContentArea);
        (MinZoom, MaxZoom) = (MathF.Min(startZoom, targetZoom), MathF.Max(startZoom, targetZoom));
        currentZoom = 100;
        InstancesManager.InputManager.ZoomObjectRegistration(this);
    }

    /// <returns>Whether the view is where the player left it.</returns>
    protected virtual bool PostInit(bool restoreState, bool afterReinit)
    {
        var known = currentOrientation != WindowsManager.DeviceScreenOrientation.Unknown;
        if (!known && Initialized) return false;
        if (known && disableZoom) targetZoom = currentZoom;
        if (known && disableMove) CanMove = false;
        InitialSetup();
        Initialized |= !afterReinit;
        if (!known) return false;
        if (destroyAfterInitialization) DestroyLater();
        InitCorners();
        var restored = restoreState && Restore();
        UpdateMoveArea();
        CopyCameraParameters();
        ClampCameraPosition();
        return restored;
    }

    protected virtual void InitialSetup() { }

    protected virtual void InitCorners()
    {
        var area = ContentAreaRect;
        (LeftTopPoint, RightTopPoint) = (Corner(area.X, area.MaxY), Corner(area.MaxX, area.MaxY));
        (LeftBottomPoint, RightBottomPoint) = (Corner(area.X, area.Y), Corner(area.MaxX, area.Y));

        // Where it is when the camera looks at the middle of the world.
        Vector3 Corner(float x, float y) =>
            (cachedCamera!.ScreenToWorld(new Vector3(x, y, cachedCamera.Far / 2)) - Transform.Position.Z(0)) * screenRatio;
    }

    private static Rect Around(Vector2 center, Vector2 size) => Rect.FromCorners(center - size / 2, center + size / 2);

    private void ApplyProfile(Camera camera)
    {
        var (width, height, content, before) = ((float)screenWidth, (float)screenHeight, curContentArea, camera.OrthographicSize);
        var heightAtFullWidth = width * content.Y / content.X;
        switch (profile)
        {
            case ZoomProfile.None:
                curContentArea = new Vector2(width, height);
                screenRatio = 1;
                break;
            case ZoomProfile.SimpleZoomHeight:
                curContentArea = new Vector2(width, content.Y * screenRatio);
                break;
            case ZoomProfile.SimpleZoomWidth:
                curContentArea = new Vector2(content.X * screenRatio, height);
                break;
            case ZoomProfile.FitWidth:
            case ZoomProfile.Fit when heightAtFullWidth >= height:
            case ZoomProfile.FitMax when heightAtFullWidth <= height:
                camera.OrthographicSize = content.X / width * (height / 2);
                curContentArea = new Vector2(width, MathF.Max(heightAtFullWidth, height));
                screenRatio = 1;
                break;
            case ZoomProfile.FitHeight or ZoomProfile.Fit or ZoomProfile.FitMax:
                camera.OrthographicSize = content.Y / 2;
                curContentArea = new Vector2(MathF.Max(content.X * (before / camera.OrthographicSize) * screenRatio, width), height);
                screenRatio = 1;
                break;
        }
    }
}
