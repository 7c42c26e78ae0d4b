namespace Larkmoor.Map;

/// <summary>An airship: it flies all of its paths, one after the other, and can be caught once.</summary>
public sealed class Airshiper : MonoBehaviourEx
{
    /// <summary>A way through the sky. It begins and ends where no view reaches.</summary>
    public sealed class Path
    {
        public Vector2[] path = [];

        /// <summary>Seconds before it sets off, and on the way.</summary>
        public float delay, time = 50;

        internal Course? Spline;
    }

    /// <summary>What moves: the hull, with all else below it.</summary>
    public SceneObject? ship;
    public SceneSprite? shipFan, shadow;
    public ClipPlayer? shipFanAnimator;
    public ParticleSystem? shipParticles;
    public Path[] paths = [];
    public AirshipDecoration[] airshipDecorations = [];

    /// <summary>How long it takes to vanish.</summary>
    public float hideTime = 0.5f;

    /// <summary>Raised when the airship was caught, and when it has flown all of its paths.</summary>
    public event Action<Airshiper>? OnHide, OnEndFly;

    private SceneSprite hull = null!;
    private Collider? airshipCollider;
    private int curPath;
    private bool hidden;

    /// <summary>Whether the airship can be seen, and caught.</summary>
    public bool IsInSight => airshipCollider is { Enabled: true };

    private IEnumerable<SceneSprite> Pictures => ((SceneSprite?[])[hull, shipFan, shadow]).OfType<SceneSprite>();

    protected override void WhenCreated()
    {
        base.WhenCreated();
        hull = ship!.Sprite()!;
        airshipCollider = ship!.Get<Collider>();
        ship!.InputSink()!.OnUp += OnCaught;
        foreach (var way in paths) way.Spline = Course.Spline([.. way.path.Select(static point => new Vector3(point, 0))]);
        Vanish();
    }

    private void Vanish()
    {
        airshipCollider?.Enabled = false;  // a tap on the sky is meant for the town
        foreach (var picture in Pictures) picture.SetAlpha(0);
        shipParticles?.Stop();
        shipFanAnimator?.Speed = 0;
    }

    public void StartFly()
    {
        var way = paths[curPath];
        ship!.Transform.LocalPosition = way.Spline!.At(0) with { Z = ship.Transform.LocalPosition.Z };
        Tweens.AfterSeconds(SceneObject, way.delay, SetOff);
    }

    private void SetOff()
    {
        var (way, z) = (paths[curPath], ship!.Transform.LocalPosition.Z);
        Tweens.Value(SceneObject, 0f, 1f, way.time, share => ship.Transform.LocalPosition = way.Spline!.At(share) with { Z = z }).OnDone(EndFly);
        if (hidden) return;
        airshipCollider?.Enabled = true;
        foreach (var picture in Pictures) picture.SetAlpha(1);
        shipParticles?.Play();
        shipFanAnimator?.Speed = 1;
        foreach (var decoration in airshipDecorations) decoration.StartFly();
    }

    public void EndFly()
    {
        Vanish();
        foreach (var decoration in airshipDecorations) decoration.EndFly();
        if (++curPath < paths.Length)
        {
            StartFly();
            return;
        }
        (curPath, hidden) = (0, false);
        Guard.Each(OnEndFly, this);
    }

    /// <summary>Hides an airship that was caught; it flies on unseen.</summary>
    private void OnCaught(SceneObject sender)
    {
        if (hidden || !IsInSight) return;
        hidden = true;
        airshipCollider!.Enabled = false;
        Guard.Each(OnHide, this);
        foreach (var decoration in airshipDecorations) decoration.Hide(hideTime);
        foreach (var picture in Pictures) Tweens.Alpha(picture, 0, hideTime);
        shipParticles?.Stop();
    }

    protected override void WhenDestroyed()
    {
        OnHide = OnEndFly = null;
        base.WhenDestroyed();
    }
}

/// <summary>A lamp of an airship that blinks.</summary>
public sealed class AirshipDecoration : MonoBehaviourEx
{
    /// <summary>Seconds that the lamp takes from bright to dark.</summary>
    public float time = 1;

    /// <summary>Begins bright.</summary>
    public bool increaseAlpha = true;

    protected override void WhenCreated()
    {
        base.WhenCreated();
        Sprite!.SetAlpha(0);
    }

    public void StartFly()
    {
        EndFly();
        Sprite!.SetAlpha(increaseAlpha ? 1 : 0);
        Tweens.Alpha(Sprite!, increaseAlpha ? 0 : 1, time).PingPong(Tween.Endless);
    }

    public void Hide(float hideTime)
    {
        EndFly();
        Tweens.Alpha(Sprite!, 0, hideTime);
    }

    public void EndFly() => Tweens.Cancel(SceneObject);
}
