namespace Larkmoor.UI;

/// <summary>Opens its buttons, scene sprites, on an arc around a root sprite.</summary>
public sealed class RadialMenu : SceneComponent
{
    public delegate void RadialMenuEventHandler(RadialMenu menu);

    public event RadialMenuEventHandler? BeforeMenuOpened, MenuOpened, MenuClosed;

    /// <summary>How far the buttons lie from the root.</summary>
    public float radius = 200;

    /// <summary>Where the first button lies: degrees, clockwise from straight up.</summary>
    public float startAngle;

    /// <summary>Degrees from the first button to the last; negative ones run the other way round.</summary>
    public float openAngle = 360;
    public bool rotateButtons;

    // What opening and closing move.
    public bool animateOpacity, animateOpenAngle, animateRadius;

    // Kept for whoever uses the menu.
    public bool autoToggle, closeOnLostFocus;
    public float animationLength = 0.5f;
    public SceneSprite? root;
    public List<SceneSprite> Controls = [];

    private bool isAnimating, isOpen;

    public bool IsOpen
    {
        get => isOpen;
        set
        {
            if (value != isOpen) Toggle();
        }
    }

    protected override void WhenCreated() => root?.SetAlpha(0, true);

    /// <summary>Gives back the frame rate's boost when the menu goes while it moves.</summary>
    protected override void WhenDestroyed()
    {
        Tweens.Cancel(SceneObject);
        if (isAnimating) InstancesManager.BatteryManager.ReleaseResources();
        isAnimating = false;
    }

    public void Open()
    {
        if (isOpen || isAnimating) return;
        BeforeMenuOpened?.Invoke(this);
        Animate(0, 1, () =>
        {
            arrangeButtons();
            isOpen = true;
            MenuOpened?.Invoke(this);
        });
    }

    public void Close()
    {
        if (!isOpen || isAnimating) return;
        Animate(1, 0, () =>
        {
            isOpen = false;
            MenuClosed?.Invoke(this);
        });
    }

    public void Toggle()
    {
        if (isOpen) Close();
        else Open();
    }

    private void Animate(float from, float to, Action done)
    {
        isAnimating = true;
        InstancesManager.BatteryManager.AcquireResources();
        if (animateOpacity || animateOpenAngle || animateRadius)
        {
            Arrange(from);
            Tweens.Value(SceneObject, from, to, animationLength, Arrange).OnDone(End);
        }
        else End();

        void End()
        {
            isAnimating = false;
            InstancesManager.BatteryManager.ReleaseResources();
            done();
        }
    }

    private void Arrange(float share) =>
        arrangeButtons(startAngle, animateRadius ? share * radius : radius, animateOpenAngle ? share * openAngle : openAngle, animateOpacity ? share : 1);

    public void arrangeButtons() => arrangeButtons(startAngle, radius, openAngle, 1);

    public void arrangeButtons(float startAngle, float radius, float openAngle, float opacity)
    {
        root?.SetAlpha(opacity, true);
        if (Controls.Count == 0) return;
        var step = 360f / Controls.Count;
        if (Controls.Count > 1) step = Math.Min(step, MathF.Abs(clampRotation(openAngle)) / (Controls.Count - 1));
        if (openAngle < 0) step = -step;
        var angle = clampRotation(startAngle);
        foreach (var control in Controls)
        {
            var (sin, cos) = MathF.SinCos(float.DegreesToRadians(angle));
            control.Transform.LocalPosition = new Vector3(sin * radius, cos * radius, control.Transform.LocalPosition.Z);
            control.Transform.LocalAngles = new Vector3(0, 0, rotateButtons ? -angle : 0);
            angle += step;
        }
    }

    /// <summary>Between 0.1 and 360 degrees either way.</summary>
    public static float clampRotation(float rotation) => MathF.CopySign(Math.Clamp(MathF.Abs(rotation), 0.1f, 360), rotation < 0 ? -1 : 1);
}

/// <summary>Stays just beyond a point and points away from another.</summary>
public sealed class RadialMenuArrow : SceneComponent
{
    public Transform? CenterTransform, MountTransform;
    public float MountDistance;

    protected override void EachFrameLate()
    {
        if (CenterTransform is null || MountTransform is null) return;
        var way = (MountTransform.Position - CenterTransform.Position).ToVector2();
        way = way.Length() > 1e-5f ? Vector2.Normalize(way) : Vector2.Zero;
        Transform.Position = MountTransform.Position + new Vector3(way * MountDistance, 0.01f);
        Transform.Angles = new Vector3(0, 0, float.RadiansToDegrees(MathF.Atan2(way.Y, way.X)));
    }
}
