using System.Numerics;

namespace Engine;

/// <summary>A number that is chosen anew for each particle.</summary>
public readonly record struct Between(float Least, float Most)
{
    public Between(float always) : this(always, always) { }

    internal float Choose() => Least == Most ? Least : Chance.Range(Least, Most);
}

/// <summary>
/// How particles look and move. Curves run over each particle's life, from 0 to 1, and multiply what it chose for itself at its birth.
/// Lengths are in units, angles in degrees, counter-clockwise.
/// </summary>
public sealed class ParticleLook : DataAsset
{
    private static readonly Curve always = new(1, new CurveKey(0, Vector4.One));
    private Material[]? materials;

    public SpriteCollection? Collection;

    /// <summary>Each particle shows one of these.</summary>
    [SpriteName(nameof(Collection))] public string[] Sprites = [];

    /// <summary>"Additive" for light; without one, the collection's own.</summary>
    public string Shader = "";

    /// <summary>Set to draw the particles over interface panels, whose queues follow on 3000; 0 is the shader's own queue.</summary>
    public int RenderQueue;

    /// <summary>How long a particle lives.</summary>
    public Between Seconds = new(1);
    public Curve Color = new(0, new CurveKey(0, Vector4.One));

    public Between Sizes = new(1);
    public Curve Size = always;

    /// <summary>Where it flies: 0 is right, 90 up.</summary>
    public Between Headings = new(0, 360);
    public Between Speeds = new(0);
    public Curve Speed = always;

    /// <summary>How it lies at first.</summary>
    public Between Angles = new(0);

    /// <summary>Degrees a second.</summary>
    public Between Spins = new(0);
    public Curve Spin = always;

    /// <summary>How often in a second it turns over about its own upright axis, as leaves do.</summary>
    public Between Tumbles = new(0);

    /// <summary>What weight or wind adds to its speed in a second.</summary>
    public Vector2 Pull;

    /// <summary>How far it strays from its way, sideways and up and down, and how long it takes for one swing.</summary>
    public Vector2 Sway;
    public Between SwaySeconds = new(1);

    /// <summary>One for each texture of the collection, shared by all who have this look.</summary>
    internal Material[] Materials => materials ??= Collection?.Real()?.Materials is not { } own ? [] : HasOwn ? Array.ConvertAll(own, Adapt) : own;

    private bool HasOwn => Shader != "" || RenderQueue != 0;

    private Material Adapt(Material m)
    {
        var own = new Material(m) { Shader = Engine.Shader.Find(Shader) ?? m.Shader };
        if (RenderQueue != 0) own.RenderQueue = RenderQueue;
        return own;
    }

    /// <summary>What the sprites' names mean, with the numbers of their materials.</summary>
    internal (SpriteDefinition? Sprite, int Material)[] Pictures => field ??= Array.ConvertAll(Sprites, name =>
        Collection?.Real() is { } real && real.Find(name) is >= 0 and var id ? (real[id], Array.IndexOf(real.Materials, real[id].Material)) : (null, 0));

    private protected override void Released()
    {
        if (materials is null || !HasOwn) return;
        foreach (var material in materials) material.DestroyNow();
    }
}
