namespace Engine;

/// <summary>A figure in the scene: a skeleton with its clothes and animations.</summary>
public class SkeletonFigure : Renderer
{
    private readonly MeshGenerator mesh = new();
    private SkeletonDataAsset? asset;
    private Skeleton? skeleton;
    private AnimationState? state;
    private SpriteUse use;
    private bool shown, posed;

    /// <summary>Each frame when the animations have posed the bones: here code turns heads.</summary>
    public event Action<SkeletonFigure>? UpdateLocal;

    /// <summary>When all bones have their places; they are brought in line once more after it.</summary>
    public event Action<SkeletonFigure>? UpdateWorld;

    /// <summary>When the figure stands as it will be drawn: here things are hung on its bones.</summary>
    public event Action<SkeletonFigure>? UpdateComplete;

    [Authored]
    public SkeletonDataAsset? Data
    {
        get => asset;
        set
        {
            if (asset == value) return;
            if (shown) Report(value);
            asset = value;
            (skeleton, state, posed) = (null, null, false);
            MarkAsChanged();
        }
    }

    /// <summary>Its clothes.</summary>
    [Authored]
    public string Skin
    {
        get;
        set
        {
            field = value;
            skeleton?.SetSkin(value);
        }
    } = "";

    /// <summary>Plays over and over until <see cref="State"/> is told otherwise.</summary>
    [Authored]
    public string Animation
    {
        get;
        set
        {
            field = value;
            state?.SetAnimation(0, value, loop: true);
        }
    } = "";
    [Authored] public float TimeScale { get; set; } = 1;
    [Authored] public bool Unscaled { get; set; }
    [Authored] public bool Paused { get; set; }

    /// <summary>Without data, one that has no bones.</summary>
    public Skeleton Skeleton
    {
        get
        {
            if (skeleton is null) Make();
            return skeleton!;
        }
    }

    public AnimationState State
    {
        get
        {
            if (state is null) Make();
            return state!;
        }
    }

    protected override string? ShownName => state?.Current(0)?.Animation.Name;

    protected override void BuildMesh(Geometry g)
    {
        if (!posed) Pose();  // born after this frame's animations
        mesh.Build(Skeleton, g);
    }

    private protected override void EachAnimationStep()
    {
        var seconds = Paused ? 0 : (Unscaled ? Clock.RealDelta : Clock.Delta) * TimeScale;
        Skeleton.Advance(seconds);
        State.Advance(seconds);
        if (!Gone) Pose();
    }

    private protected override void Switched(bool on)
    {
        base.Switched(on);
        if (shown || !on) return;
        shown = true;
        Report(asset);
    }

    private protected override void TakeStateOf(SceneComponent original)
    {
        base.TakeStateOf(original);
        var from = (SkeletonFigure)original;
        if (from.skeleton is null || from.state is null) return;
        Skeleton.TakeStateOf(from.skeleton);
        State.TakeStateOf(from.state);
    }

    private protected override void Released()
    {
        base.Released();
        if (shown) Report(null);
    }

    private void Pose()
    {
        posed = true;
        State.Apply(Skeleton);
        Guard.Each(UpdateLocal, this);
        Skeleton.UpdateWorld();
        if (UpdateWorld is not null)
        {
            Guard.Each(UpdateWorld, this);
            Skeleton.UpdateWorld();
        }
        MarkAsChanged();
        Guard.Each(UpdateComplete, this);
    }

    private void Make()
    {
        var data = asset?.GetData() ?? SkeletonData.Empty;
        (skeleton, state) = (new Skeleton(data), new AnimationState(data, asset?.Mix ?? new MixTable()));
        ShowOn(asset?.Atlas?.Materials ?? []);
        skeleton.SetSkin(Skin);
        state.SetAnimation(0, Animation, loop: true);
    }

    private void Report(SkeletonDataAsset? next)
    {
        next?.AddReference();
        use.Change(next?.Atlas, this);
        if (shown && asset != next) asset?.ReleaseReference();
    }
}
