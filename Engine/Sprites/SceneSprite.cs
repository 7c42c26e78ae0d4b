using System.Numerics;

namespace Engine;

/// <summary>A picture of a collection in the scene. Its scale is its own, apart from the transform's; a negative one mirrors.</summary>
public class SceneSprite : Renderer
{
    private SpriteCollection? collection;
    private string spriteName = "", shaderName = "";
    private SpriteDefinition? definition;
    private Material? shownMaterial;
    private Color color = Color.White;
    private Vector3 scale = Vector3.One;
    private SpriteUse use;
    private bool reporting;

    [Authored]
    public SpriteCollection? Collection
    {
        get => collection;
        set => Show(value, spriteName);
    }

    /// <summary>An unknown name shows nothing.</summary>
    [Authored, SpriteName(nameof(Collection))]
    public string SpriteName
    {
        get => spriteName;
        set => Show(collection, value);
    }

    public SpriteDefinition? Definition => definition;

    [Authored]
    public Color Color
    {
        get => color;
        set
        {
            if (color == value) return;
            color = value;
            MarkAsChanged();
        }
    }

    [Authored]
    public Vector3 Scale
    {
        get => scale;
        set
        {
            if (scale == value) return;
            var (turnedX, turnedY) = (value.X * scale.X < 0, value.Y * scale.Y < 0);
            if (this.Get<BoxCollider>() is { } box) box.Center *= new Vector3(turnedX ? -1 : 1, turnedY ? -1 : 1, 1);
            this.Get<MeshCollider>()?.Mirror(turnedX, turnedY);
            scale = value;
            MarkAsChanged();
        }
    }

    /// <summary>Mirrored about its anchor, left to right.</summary>
    public bool FlipX
    {
        get => scale.X < 0;
        set => Scale = scale with { X = value ? -MathF.Abs(scale.X) : MathF.Abs(scale.X) };
    }

    public bool FlipY
    {
        get => scale.Y < 0;
        set => Scale = scale with { Y = value ? -MathF.Abs(scale.Y) : MathF.Abs(scale.Y) };
    }

    /// <summary>The box of the sprite's logical size, whatever is drawn of it.</summary>
    public Bounds UntrimmedBounds
    {
        get
        {
            if (definition is null) return default;
            var area = AreaOf(definition, LogicalSize);
            return new Bounds(new Vector3(area.Center, 0) * scale, new Vector3(area.Size, 0) * Vector3.Abs(scale));
        }
    }

    private protected virtual Vector2 LogicalSize => definition?.Size ?? default;

    /// <summary>Draws with another shader than others of its collection, such as "Multiply".</summary>
    [Authored]
    public string ShaderName
    {
        get => shaderName;
        set
        {
            shaderName = value;
            UpdateMaterial();
        }
    }

    /// <summary>The camera whose pixels <see cref="MakePixelPerfect"/> meets.</summary>
    [Authored] public Camera? ViewCamera { get; set; }

    /// <summary>The collection's material for the sprite.</summary>
    public Material? DefaultMaterial => definition?.Material;

    public void Show(SpriteCollection? c, string name)
    {
        if (c == collection && name == spriteName) return;
        (collection, spriteName) = (c, name);
        var id = c?.Find(name) ?? -1;
        definition = id < 0 ? null : c![id];
        if (reporting) use.Change(c, this);
        if (definition is not null && definition.Material != shownMaterial)
        {
            shownMaterial = definition.Material;
            UpdateMaterial();
        }
        MarkAsChanged();
    }

    /// <summary>Natural size, mirrored as it is, on a whole pixel of the view camera.</summary>
    public void MakePixelPerfect()
    {
        Scale = new Vector3(MathF.CopySign(1, scale.X), MathF.CopySign(1, scale.Y), MathF.CopySign(1, scale.Z));
        PixelPerfect.Apply(Transform, ViewCamera);
    }

    /// <summary>Runs when the sprite now shown lies on another material. Own copies only change their texture.</summary>
    protected virtual void UpdateMaterial()
    {
        if (DefaultMaterial is not { } material) return;
        ShowOn(material);
        if (shaderName != "" && Shader.Find(shaderName) is { } own) Materials[0].Shader = own;
    }

    protected override void BuildMesh(Geometry g)
    {
        if (definition is not { } sprite) return;
        Fill(g, sprite, color.ToRgba32());
        foreach (ref var v in g.Vertices) v.Position *= scale;
    }

    protected override string? ShownName => spriteName;

    /// <summary>Adds the picture before it is scaled.</summary>
    private protected virtual void Fill(Geometry g, SpriteDefinition sprite, uint color) =>
        SpriteGeometry.AddPlain(g, sprite, AreaOf(sprite, LogicalSize), color);

    /// <summary>The rectangle of a size whose anchor lies on the object's position.</summary>
    private protected static Rect AreaOf(SpriteDefinition sprite, Vector2 size)
    {
        var min = (sprite.Offset - sprite.Size / 2) / sprite.Size * size;
        return Rect.FromCorners(min, min + size);
    }

    private protected override void Switched(bool on)
    {
        base.Switched(on);
        if (reporting || !on) return;
        reporting = true;
        use.Change(collection, this);
    }

    private protected override void Released()
    {
        base.Released();
        use.Change(null, this);
    }
}
