using System.Numerics;

namespace Engine;

public enum SpriteKind { Plain, Sliced, Tiled, Filled }

public enum FillDirection { Horizontal, Vertical, Radial90, Radial180, Radial360 }

/// <summary>A picture of a collection.</summary>
public class UISprite : UIWidget
{
    private SpriteCollection? atlas;
    private string spriteName = "";
    private SpriteKind kind;
    private FillDirection fillDirection;
    private float fillAmount = 1;
    private bool repeatEdges, fillInverted, flipX, flipY, reporting;
    private SpriteUse use;

    [Authored]
    public SpriteCollection? Atlas
    {
        get => atlas;
        set
        {
            Change(ref atlas, value);
            if (reporting) use.Change(value, this);
        }
    }
    [Authored, SpriteName(nameof(Atlas))] public string SpriteName { get => spriteName; set => Change(ref spriteName, value ?? ""); }
    [Authored] public SpriteKind Kind { get => kind; set => Change(ref kind, value); }

    /// <summary>Sliced: repeats the edges between the corners in their own size instead of stretching them.</summary>
    [Authored] public bool RepeatEdges { get => repeatEdges; set => Change(ref repeatEdges, value); }

    /// <summary>Filled: the share that shows, 0 to 1.</summary>
    [Authored] public float FillAmount { get => fillAmount; set => Change(ref fillAmount, Math.Clamp(value, 0, 1)); }

    /// <summary>Filled: from the left, from the bottom, or clockwise around a corner, the middle of the lower edge or the middle.</summary>
    [Authored] public FillDirection FillDirection { get => fillDirection; set => Change(ref fillDirection, value); }

    /// <summary>Filled: begins at the other end.</summary>
    [Authored] public bool FillInverted { get => fillInverted; set => Change(ref fillInverted, value); }
    [Authored] public bool FlipX { get => flipX; set => Change(ref flipX, value); }
    [Authored] public bool FlipY { get => flipY; set => Change(ref flipY, value); }

    /// <summary>What the atlas knows of the sprite; null while it has none of that name.</summary>
    public SpriteDefinition? Definition => atlas?.Real() is { } real && real.Exists && real.Find(spriteName) is >= 0 and var id ? real[id] : null;

    /// <summary>Takes the picture's natural size, except where it is made to fit any size, and a whole position.</summary>
    public override void MakePixelPerfect()
    {
        base.MakePixelPerfect();
        if (kind is SpriteKind.Plain or SpriteKind.Filled && Definition is { } sprite)
            SetSize((int)MathF.Round(sprite.Size.X), (int)MathF.Round(sprite.Size.Y));
    }

    protected override void WhenCreated()
    {
        reporting = true;
        use.Change(atlas, this);
    }

    protected override void WhenDestroyed()
    {
        reporting = false;
        use.Change(null, this);
    }

    private protected override string? Content => spriteName;
    protected override bool OwnTriangles => true;
    protected override Material? ChooseMaterial() => Definition?.Material;

    protected override void Fill(Geometry g)
    {
        if (Definition is not { } sprite) return;
        var tint = Color.WithAlpha(FinalAlpha).ToRgba32();
        if (kind == SpriteKind.Sliced) SpriteGeometry.AddSliced(g, sprite, LocalRect, tint, repeatEdges);
        else if (kind == SpriteKind.Tiled) SpriteGeometry.AddTiled(g, sprite, LocalRect, tint);
        else if (kind == SpriteKind.Plain || fillAmount == 1) SpriteGeometry.AddPlain(g, sprite, LocalRect, tint);
        else if (fillAmount > 0) SpriteGeometry.AddPlain(g, sprite, LocalRect, tint, Bar());
        if (flipX || flipY) Flip(g.Vertices);
        if (kind != SpriteKind.Filled || fillAmount is 0 or 1) return;
        if (fillDirection == FillDirection.Radial90) Open(Vector2.Zero, 0, 90);
        if (fillDirection == FillDirection.Radial180) Open(new Vector2(0.5f, 0), -90, 180);
        if (fillDirection == FillDirection.Radial360) Open(new Vector2(0.5f), 0, 360);

        void Open(Vector2 around, float start, float whole)
        {
            var sweep = whole * fillAmount;
            Sector.Cut(g, LocalRect.Min + LocalRect.Size * around, fillInverted ? start + whole - sweep : start, sweep);
        }
    }

    /// <summary>The shown part of a bar, in shares of the picture; beyond its other three edges, shadows and rims stay.</summary>
    private Rect? Bar()
    {
        const float Beyond = 10;
        var (min, max) = (new Vector2(-Beyond), new Vector2(Beyond));
        var axis = (int)fillDirection;
        if (axis > 1) return null;
        if (fillInverted != (axis == 0 ? flipX : flipY)) min[axis] = 1 - fillAmount;
        else max[axis] = fillAmount;
        return Rect.FromCorners(min, max);
    }

    private void Flip(Span<Vertex> vertices)
    {
        var sum = LocalRect.Min + LocalRect.Max;
        foreach (ref var v in vertices)
            v.Position = new Vector3(flipX ? sum.X - v.Position.X : v.Position.X, flipY ? sum.Y - v.Position.Y : v.Position.Y, 0);
    }

    private void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        MarkAsChanged();
    }
}
