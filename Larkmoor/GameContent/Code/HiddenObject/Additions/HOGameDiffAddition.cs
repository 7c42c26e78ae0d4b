/*
 * Runs a round on a split screen: each picture goes at random to the layer of one half, and an
 * invisible ghost copy takes the taps in the other half. MakeAddition deals out the layers and
 * makes the ghosts; once the zoomer is ready, the cameras are split and the view sweeps from left
 * to right before it settles in the middle. The full sweep, a touch that hurries it and a pause
 * that skips it all go through CompleteMoveToTarget, and CompleteMoveToCenter then gives the input
 * back. A tap on a ghost is handed to the picture it stands for.
 */
namespace Larkmoor.HiddenObject;

/// <summary>Two halves show the same room, and each has things that the other lacks.</summary>
public sealed class HOGameDiffAddition(HOGame game) : HOGameStandartSurveyAddition(game)
{
    private const string leftLayer = "HODiffGameLeft", rightLayer = "HODiffGameRight", flashlightLayer = "Flashlight";
    private const float SweepSeconds = 2, ReturnSeconds = 1, HurriedSeconds = 0.5f;

    private Camera? leftCamera, rightCamera, flashlightCamera;

    // What only one half shows.
    public static int LeftLayer => Layers.Named(leftLayer);
    public static int RightLayer => Layers.Named(rightLayer);

    /// <summary>The layer of the dark in night rounds, which both halves show.</summary>
    public static int FlashlightLayer => Layers.Named(flashlightLayer);

    /// <summary>What only this half's camera shows.</summary>
    public static int LayerOf(Camera half) => half.SceneObject.Name.Contains("Right") ? RightLayer : LeftLayer;

    /// <summary>Puts an object, and all below it, into the other half.</summary>
    public static void SwapLayer(SceneObject item) => LayerHelper.SetLayerRecursive(item, item.Layer == LeftLayer ? RightLayer : LeftLayer);

    public override void MakeAddition()
    {
        base.MakeAddition();
        foreach (var picture in hoGame!.HOVisualObjects)
        {
            // The layer is set before the copy is made: the ghost takes it over, and Init then
            // swaps it for the opposite one. Set afterwards, it would reach the ghost as well,
            // which lies below the picture.
            LayerHelper.SetLayerRecursive(picture.SceneObject, Randomizer.GetRandOneMinusOne() == 1 ? LeftLayer : RightLayer);
            var ghost = SceneObject.Copy(picture.SceneObject, picture.SceneObject);
            ghost.Get<HOVisualObject>()!.DestroyNow();
            ghost.Add<HOVisualObjectGhost>().Init(picture);
        }
    }

    public override void DestroyAddition()
    {
        // The event belongs to InstancesManager and not to the round, so handlers left on it would
        // go on running. HurryWhenTouched is still there if the round ends during the sweep.
        InstancesManager.OnUpdate -= FollowLeftCamera;
        InstancesManager.OnUpdate -= HurryWhenTouched;
        base.DestroyAddition();
    }

    /// <summary>
    /// Takes the place of the base's zoom-out, so the base method is not called.
    /// </summary>
    protected override void OnZoomInitializationComplete(bool restored)
    {
        CameraZoomer.OnZoomInitializationComplete -= OnZoomInitializationComplete;
        if (CameraZoomer.Instance is not { } zoomer) return;
        SplitCameras(zoomer);
        ShowScene(zoomer);
    }

    /// <summary>
    /// With a time of 0 the camera jumps to the middle and the opening ends within this call; the
    /// EndOpening that follows in Skip then finds nothing left to do.
    /// </summary>
    protected override void SkipOpening() => CompleteMoveToTarget(0);

    private void SplitCameras(CameraZoomer zoomer)
    {
        leftCamera = MakeCamera(LoadableResources.HODiffCameraLeft);
        rightCamera = MakeCamera(LoadableResources.HODiffCameraRight);
        zoomer.SetupSplittedZoomer(leftCamera, rightCamera);
        flashlightCamera = leftCamera.Transform[0].SceneObject.Get<Camera>()!;
        zoomer.SceneLayer?.AddNewGameObject(leftCamera.SceneObject, flashlightCamera.SceneObject);
        LayerHelper.SetLayerRecursive(flashlightCamera.SceneObject, FlashlightLayer);
        InstancesManager.SceneLayersManager.RefreshSceneCameras();
        var shared = 1 << zoomer.SceneObject.Layer;
        // Masks hold one bit per layer: were the shared layer 0 and the left one 8, the left
        // camera would get 1 | 256 = 257. The right camera takes in the flashlight layer itself,
        // while the left half gets it from flashlightCamera, which therefore has to follow the
        // left camera's size and viewport.
        Show(leftCamera, shared | 1 << LeftLayer);
        Show(rightCamera, shared | 1 << RightLayer | 1 << FlashlightLayer);
        Show(flashlightCamera, 1 << FlashlightLayer);
        FollowLeftCamera();
        InstancesManager.OnUpdate += FollowLeftCamera;

        static Camera MakeCamera(string path) => SceneObject.Copy(Assets.Load<SceneObject>(path)!).Get<Camera>()!;
        static void Show(Camera camera, int layers) => (camera.CullingMask, camera.EventMask) = (layers, Platformer.HasMouse ? layers : 0);
    }

    private void FollowLeftCamera()
    {
        if (flashlightCamera.Exists && leftCamera.Exists)
            (flashlightCamera.OrthographicSize, flashlightCamera.Viewport) = (leftCamera.OrthographicSize, leftCamera.Viewport);
    }

    /// <summary>The view sweeps over the room, whose halves are too narrow to show all of it.</summary>
    private void ShowScene(CameraZoomer zoomer)
    {
        BeginOpening();
        InstancesManager.OnUpdate += HurryWhenTouched;
        var area = mainCamera!.PixelRect;
        // Half the width of the view in world units, by which both ends are drawn in so that the
        // view stays within the room. With a room from -10 to 10 and a view 8 wide, the camera
        // goes from -6 to 6.
        var half = (mainCamera.ScreenToWorld(area.Max.ToVector3()).X - mainCamera.ScreenToWorld(area.Min.ToVector3()).X) / 2;
        var (from, to) = (zoomer.LeftBottomPoint.X + half, zoomer.RightBottomPoint.X - half);
        mainCamera.Transform.Position = mainCamera.Transform.Position with { X = from };
        Tweens.Move(mainCamera.SceneObject, Axis.X, to, SweepSeconds).DelayFrames(FramesCovered).OnDone(() => CompleteMoveToTarget(ReturnSeconds));
    }

    private void HurryWhenTouched()
    {
        if (!InstancesManager.InputManager.IsTouchDown()) return;
        // Only the first touch counts; later ones would start the move to the middle anew.
        InstancesManager.OnUpdate -= HurryWhenTouched;
        CompleteMoveToTarget(HurriedSeconds);
    }

    private void CompleteMoveToTarget(float time)
    {
        if (!mainCamera.Exists) return;
        // The sweep may still be running, and two tweens would then move the same camera.
        Tweens.Cancel(mainCamera.SceneObject);
        var middle = new Vector3(0, 0, mainCamera.Transform.Position.Z);
        if (time > 0) Tweens.Move(mainCamera.SceneObject, middle, time).Ease(Easing.OutCirc).OnDone(CompleteMoveToCenter);
        else
        {
            mainCamera.Transform.Position = middle;
            CompleteMoveToCenter();
        }
    }

    private void CompleteMoveToCenter()
    {
        InstancesManager.OnUpdate -= HurryWhenTouched;
        EndOpening();
    }
}

/// <summary>Stands for a thing in the half that lacks it: tapped, it appears there.</summary>
public sealed class HOVisualObjectGhost : HOVisualObjectEffect
{
    private const float AppearSeconds = 0.3f;

    private HOVisualObject? visualObject;

    public void Init(HOVisualObject variant)
    {
        visualObject = variant;
        SceneObject.Name = "Ghost";
        Sprite?.SetAlpha(0, includeChildren: true);
        HOGameDiffAddition.SwapLayer(SceneObject);
        Transform.Reset(variant.Transform);
        variant.VisualObjectStartAction += VariantFound;
        InputSinkSafe.OnUp += OnTap;
    }

    /// <summary>Leaves the thing in its half as scenery, since it is no difference.</summary>
    public void Stay()
    {
        Leave();
        Sprite?.SetAlpha(1, includeChildren: true);
        DestroyNow();
    }

    public override void StartEffect()
    {
        base.StartEffect();
        Tweeners.TweenSpriteAlpha(Sprite, 1, AppearSeconds, includeChildren: true);
    }

    public override void EndStartEffect()
    {
        Transform.Reset();
        visualObject!.EndAction();
        DestroyNow();
    }

    protected override void WhenStarted() => Transform.Reset();

    protected override void WhenDestroyed()
    {
        if (visualObject is not null) visualObject.VisualObjectStartAction -= VariantFound;
        if (InputSink is { } sink) sink.OnUp -= OnTap;
        base.WhenDestroyed();
    }

    private void VariantFound(HOVisualObject found) => Leave();

    private void OnTap(SceneObject tapped)
    {
        // Leaves before the tap is passed on, so that neither a second tap nor the picture's start
        // action reaches this ghost any more. Nothing is passed on when the picture is gone or
        // already being picked up.
        Leave();
        if (visualObject is { Exists: true, ObjectInPickUpProcess: false }) visualObject.OnTap(SceneObject);
    }

    private void Leave()
    {
        visualObject!.VisualObjectStartAction -= VariantFound;
        if (InputSink is { } sink) sink.OnUp -= OnTap;
        ClearCollider();
    }
}
