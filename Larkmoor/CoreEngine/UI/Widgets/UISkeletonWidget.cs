/*
 * Plays a skeleton's animations and writes its mesh into the geometry of the widget. Initialize
 * builds the skeleton and its animation state from the asset and holds one reference to that asset
 * until GiveBack. Each layout advances the animation through UpdateRenderer and UpdateSkeleton,
 * and marks the widget as changed only when the visible pose may differ. Fill then builds the mesh
 * from the current pose.
 */
namespace Larkmoor.UI;

/// <summary>A skeleton with its animations as a widget: it lies among others and is clipped and faded like them.</summary>
public class UISkeletonWidget : UIWidget
{
    private const float Same = 1e-10f;

    public SkeletonDataAsset? skeletonDataAsset;
    public string initialSkinName = "default", startingAnimation = "";
    public bool initialFlipX, initialFlipY, startingLoop, freeze, unscaledTime;
    public float timeScale = 1;

    private Vector3 scale = Vector3.One, offset;
    private Skeleton? skeleton;
    private AnimationState? state;
    private readonly MeshGenerator meshGenerator = new();
    private string prevAnimation = "";
    private float prevFrame = -1;
    private bool referenced;

    public event Action<UISkeletonWidget>? UpdateLocal, UpdateWorld, UpdateComplete;

    /// <summary>Raised after the skeleton was drawn anew.</summary>
    public event Action<UISkeletonWidget>? OnRebuild;

    public Skeleton? Skeleton => skeleton;
    public AnimationState? AnimationState => state;
    public SkeletonData? SkeletonData => skeleton is null ? null : skeletonDataAsset?.GetData();
    public MeshGenerator MeshGenerator => meshGenerator;
    public bool IsValid => skeleton is not null;

    /// <summary>The box around the skeleton as it was drawn first.</summary>
    public Bounds InitialBounds { get; private set; }

    [Authored] public Vector3 Scale { get => scale; set => Set(ref scale, value); }
    [Authored] public Vector3 Offset { get => offset; set => Set(ref offset, value); }

    private void Set(ref Vector3 field, Vector3 value)
    {
        // The limit is a squared distance, so moves under 0.00001 are ignored. The field keeps its
        // old value then, and many tiny steps still add up until one counts.
        if (Vector3.DistanceSquared(field, value) < Same) return;
        field = value;
        MarkAsChanged();
    }

    protected override bool OwnTriangles => true;
    protected override Material? ChooseMaterial() => skeletonDataAsset?.Atlas?.Materials.FirstOrDefault();

    protected override void Initialise()
    {
        if (skeleton is null) Initialize(true);
        base.Initialise();
    }

    public void ReInit()
    {
        Initialise();
        MarkAsChanged();
    }

    public void Initialize(bool overwrite)
    {
        // Without data the method leaves before GiveBack, so an existing skeleton and its
        // reference stay as they are.
        if (skeleton is not null && !overwrite || skeletonDataAsset?.GetData() is not { } data) return;
        // The earlier reference goes back before a new one is taken, so rebuilding never holds
        // two.
        GiveBack();
        state = new AnimationState(data, skeletonDataAsset.Mix);
        skeleton = new Skeleton(data) { ScaleX = initialFlipX ? -1 : 1, ScaleY = initialFlipY ? -1 : 1 };
        skeletonDataAsset.AddReference();
        referenced = true;
        if (initialSkinName.Length > 0) skeleton.SetSkin(initialSkinName);
        if (startingAnimation.Length > 0)
        {
            state.SetAnimation(0, startingAnimation, startingLoop);
            // A step of zero seconds poses the skeleton at the start of the animation, so it isn't
            // first drawn in its setup pose.
            UpdateSkeleton(0);
        }
        // An empty box makes the next Fill measure again.
        InitialBounds = default;
        MarkAsChanged();
    }

    /// <summary>Lets the skeleton go. Its asset is given back once, however the widget ends.</summary>
    public void Clear()
    {
        (skeleton, state) = (null, null);
        GiveBack();
        MarkAsChanged();
    }

    private void GiveBack()
    {
        // The flag lets Initialize, Clear and WhenDestroyed all call this, in any order, with one
        // release for each reference taken.
        if (referenced) skeletonDataAsset?.ReleaseReference();
        referenced = false;
    }

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        GiveBack();
    }

    protected override void EachLayout()
    {
        base.EachLayout();
        UpdateRenderer();
    }

    /// <summary>Goes on by a frame. A picture that stands still is not drawn anew.</summary>
    public virtual void UpdateRenderer()
    {
        if (skeleton is null || freeze) return;
        UpdateSkeleton(unscaledTime ? Clock.RealDelta : Clock.Delta);
        if (state!.Current(0) is not { } track) return;
        // A finished animation that doesn't loop is held at its end: with a duration of 2 seconds,
        // track times 2.5 and 2.6 both give 2, so redrawing stops.
        var time = track.Loop ? track.Time : Math.Min(track.Time, track.Animation.Duration);
        if (prevAnimation == track.Animation.Name && prevFrame == time) return;
        (prevAnimation, prevFrame) = (track.Animation.Name, time);
        MarkAsChanged();
    }

    public virtual void UpdateSkeleton(float deltaTime)
    {
        if (skeleton is null || freeze) return;
        var time = timeScale * deltaTime;
        skeleton.Advance(time);
        state!.Advance(time);
        // The order matters: the animation writes the local pose, UpdateLocal handlers may correct
        // it, and only then are world positions computed from it.
        state.Apply(skeleton);
        UpdateLocal?.Invoke(this);
        skeleton.UpdateWorld();
        // Handlers may move bones here, so world positions are computed a second time, but only
        // when someone listens.
        if (UpdateWorld is not null)
        {
            UpdateWorld(this);
            skeleton.UpdateWorld();
        }
        UpdateComplete?.Invoke(this);
    }

    protected override void Fill(Geometry g)
    {
        base.Fill(g);
        if (skeleton is null) return;
        skeleton.Color = Color.A(FinalAlpha);
        // The base may already have added vertices. If it left 4, the skeleton's begin at index 4
        // and only those are scaled and shifted.
        var first = g.VertexCount;
        meshGenerator.Build(skeleton, g);
        var vertices = g.Vertices[first..];
        for (var i = 0; i < vertices.Length; i++) vertices[i].Position = vertices[i].Position * scale + offset;
        // The box comes from the generator, while Scale and Offset are applied to the vertices
        // alone.
        if (InitialBounds.Size == default) InitialBounds = meshGenerator.Bounds;
        OnRebuild?.Invoke(this);
    }

    /// <summary>Puts a skin over what is worn: whatever it has takes the place of the same part before.</summary>
    public virtual void AddSkin(string skinName)
    {
        if (skeleton is null || SkeletonData?.FindSkin(skinName) is not { } skin) return;
        if (skeleton.Skin is null)
        {
            skeleton.SetSkin(skinName);
            // Remembered so that a later Initialize puts the same skin on again; skins layered
            // below are not remembered.
            initialSkinName = skinName;
            return;
        }
        // A new skin collects both, because adding to the worn one would change an object that
        // other skeletons of the asset may share. The added skin comes last so that its parts win.
        var layered = new Skin(skeleton.Skin.Name);
        layered.Add(skeleton.Skin);
        layered.Add(skin);
        skeleton.Skin = layered;
        MarkAsChanged();
    }
}
