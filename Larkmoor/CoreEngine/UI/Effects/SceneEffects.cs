namespace Larkmoor.UI;

/// <summary>Lets the end of a line wander about its place, like a flash that seeks a hold.</summary>
public sealed class LightingPointMover : MonoBehaviourEx
{
    public LineStrip? Line;

    /// <summary>Where the line begins.</summary>
    public SceneObject? StartPoint;

    /// <summary>What the line looks like, and when it is drawn.</summary>
    public Texture? picture;
    public int renderQueue = 3000;

    public float MaxDistance = 0.5f, MaxSpeed = 1;

    /// <summary>How likely it turns at each step of the clock.</summary>
    public float ChangeDirectProb = 0.2f;

    private Vector2 startPosition, currPosition, speed;
    private bool needDirectUpdate = true;

    protected override void WhenStarted()
    {
        startPosition = currPosition = Transform.LocalPosition.ToVector2();
        if (picture is not null) Line?.SharedMaterials = [new Material(picture) { Shader = Shader.Find("Additive")!, RenderQueue = renderQueue }];
    }

    protected override void EachFixedStep()
    {
        if (!needDirectUpdate && Randomizer.GetRandValue(0f, 1f) >= ChangeDirectProb) return;
        var (sin, cos) = MathF.SinCos(Randomizer.GetRandValue(0, MathF.Tau));
        speed = new Vector2(cos, sin) * MathF.Sqrt(Randomizer.GetRandValue(0f, 1f)) * MaxSpeed;
        needDirectUpdate = false;
    }

    protected override void EachFrame()
    {
        currPosition += speed * Clock.Delta;
        if (Vector2.Distance(currPosition, startPosition) <= MaxDistance) Transform.LocalPosition = new Vector3(currPosition, Transform.LocalPosition.Z);
        else (currPosition, needDirectUpdate) = (Transform.LocalPosition.ToVector2(), true);
        if (StartPoint is null) return;
        Line?.SetPoint(0, StartPoint.Transform.Position);
        Line?.SetPoint(1, Transform.Position);
    }
}

/// <summary>A field of force: two layers, each of which scrolls and goes through a list of pictures.</summary>
public sealed class Shield : MonoBehaviourEx
{
    private static readonly int first = Shader.Property("_MainTex1"), second = Shader.Property("_MainTex2");

    public List<Texture> Textures = [];
    public float BlendingTime1 = 1, BlendingTime2 = 1;

    /// <summary>In textures for each second.</summary>
    public Vector2 OffsetSpeed1, OffsetSpeed2;
    public int renderQueue = 3000;

    private Material? look;
    private Vector2 texOffset1, texOffset2;
    private float currTexTime1, currTexTime2;

    /// <summary>What each layer shows. The second begins far from the first, also in a short list.</summary>
    public int texIndex1 { get; private set; }
    public int texIndex2 { get; private set; } = 8;

    protected override void WhenStarted()
    {
        if (Textures.Count == 0 || Shader.Find("Shield") is not { } shader || this.Get<Renderer>() is not { } renderer) return;
        renderer.Materials = [new Material(Textures[0]) { Shader = shader, RenderQueue = renderQueue }];
        look = renderer.Materials[0];  // the renderer's own: whoever else changes its looks changes the same ones
        texIndex2 %= Textures.Count;
        look.Set(first, Textures[texIndex1]);
        look.Set(second, Textures[texIndex2]);
    }

    protected override void EachFrame()
    {
        if (look is null) return;
        if ((currTexTime1 += Clock.Delta) > BlendingTime1)
        {
            currTexTime1 -= BlendingTime1;
            look.Set(first, Textures[texIndex1 = (texIndex1 + 1) % Textures.Count]);
        }
        if ((currTexTime2 += Clock.Delta) > BlendingTime2)
        {
            currTexTime2 -= BlendingTime2;
            look.Set(second, Textures[texIndex2 = (texIndex2 + 1) % Textures.Count]);
        }
        look.SetOffset(first, texOffset1 += OffsetSpeed1 * Clock.Delta);
        look.SetOffset(second, texOffset2 += OffsetSpeed2 * Clock.Delta);
    }
}

/// <summary>Tells what a ray met.</summary>
public sealed record CollisionInfo(Hit Hit);
