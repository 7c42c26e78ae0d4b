namespace Larkmoor.UI;

/// <summary>Keeps an element at the side of the screen, whatever its shape.</summary>
public sealed class ScreenOrientationAnchor : MonoBehaviourEx
{
    /// <summary>Added to the place at the edge while the screen lies on its side.</summary>
    public float landscapeUIXOffset;

    private Vector3 originalPosition;

    protected override void WhenCreated()
    {
        base.WhenCreated();
        originalPosition = Transform.LocalPosition;
        WindowsManager.OnDeviceOrientationChanged += Change;
        Change();
    }

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        WindowsManager.OnDeviceOrientationChanged -= Change;
    }

    private void Change() => Tweens.AfterFrames(SceneObject, 1, Place);

    private void Place()
    {
        var (width, height) = ((float)Screen.Width, (float)Screen.Height);
        var x = InstancesManager.WindowsManager.CurrentOrientation == WindowsManager.DeviceScreenOrientation.Portrait
            ? originalPosition.X * InstancesManager.Settings.gameReferenceRatio / (height / width)
            : landscapeUIXOffset + (SceneLayer?.GetMainCamera()?.OrthographicSize ?? 0) / height * width;
        Transform.LocalPosition = originalPosition with { X = MathF.Round(x) };
    }
}

/// <summary>Shows an element in some orientations of the screen only.</summary>
public sealed class ScreenOrientationVisible : MonoBehaviourEx
{
    public bool landscapeVisible = true, portraitVisible = true;

    protected override void WhenCreated()
    {
        base.WhenCreated();
        WindowsManager.OnDeviceOrientationChanged += Change;
        Change();
    }

    // Not while it is merely inactive, or it could not come back.
    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        WindowsManager.OnDeviceOrientationChanged -= Change;
    }

    private void Change() => SceneObject.Active =
        InstancesManager.WindowsManager.CurrentOrientation == WindowsManager.DeviceScreenOrientation.Portrait ? portraitVisible : landscapeVisible;
}
