/*
 * Keeps a shader with its main texture, colour and further values, and turns them into the
 * MaterialState for one pass of drawing. The Set overloads all end in the Vector4 or the Texture
 * one, which send the colour and the main texture to members of their own and the rest to a
 * MaterialProperties. State leaves out the colour and the main texture's offset: DrawList reads
 * both from the material and hands them to its batcher along with the triangles.
 */
using System.Numerics;

namespace Engine;

/// <summary>Values for a shader's own properties.</summary>
public sealed class MaterialProperties
{
    private readonly Dictionary<int, Vector4> vectors = [];
    private readonly Dictionary<int, Texture> textures = [];

    /// <summary>
    /// Null means that the property was never set, which differs from a stored zero vector.
    /// </summary>
    public Vector4? Vector(int property) => vectors.TryGetValue(property, out var value) ? value : null;
    public Texture? Texture(int property) => textures.GetValueOrDefault(property);

    internal void Set(int property, Vector4 value) => vectors[property] = value;
    internal void Set(int property, Texture value) => textures[property] = value;

    internal MaterialProperties Copy()
    {
        var copy = new MaterialProperties();
        foreach (var (id, value) in vectors) copy.vectors[id] = value;
        foreach (var (id, value) in textures) copy.textures[id] = value;
        return copy;
    }
}

/// <summary>How triangles look: a shader, its texture and values. Unknown properties are ignored.</summary>
public sealed class Material : EngineObject
{
    private static readonly int mainTexture = Shader.Property("_MainTex"), color = Shader.Property("_Color");
    /// <summary>
    /// Stays null until something other than the main texture or the colour is set.
    /// </summary>
    private MaterialProperties? properties;

    /// <summary>
    /// Shares the textures but copies the table of values, so that a Set on a renderer's own copy
    /// leaves the source as it was.
    /// </summary>
    public Material(Material source) : this(source.Shader)
    {
        MainTexture = source.MainTexture;
        MainTextureOffset = source.MainTextureOffset;
        Color = source.Color;
        RenderQueue = source.RenderQueue;
        properties = source.properties?.Copy();
    }

    public Material(Shader shader) => Shader = shader;
    public Material(Texture texture) : this(Shader.Plain) => MainTexture = texture;

    public Shader Shader { get; set; }
    public Texture? MainTexture { get; set; }

    /// <summary>Multiplies the vertices' colours.</summary>
    public Color Color { get; set; } = Color.White;

    /// <summary>Lower numbers are drawn first, whatever their distance.</summary>
    public int RenderQueue { get; set; } = 3000;

    internal Vector2 MainTextureOffset { get; private set; }

    public void Set(int property, float value) => Set(property, new Vector4(value, 0, 0, 0));
    public void Set(int property, Color value) => Set(property, new Vector4(value.R, value.G, value.B, value.A));

    public void Set(int property, Vector4 value)
    {
        // Kept out of the table because DrawList tints with Color alone: (1, 0, 0, 0.5) becomes
        // red with an alpha of 0.5.
        if (property == color) Color = new Color(value.X, value.Y, value.Z, value.W);
        else (properties ??= new()).Set(property, value);
    }

    public void Set(int property, Texture value)
    {
        if (property == mainTexture) MainTexture = value;
        else (properties ??= new()).Set(property, value);
    }

    /// <summary>
    /// Moves a texture under the triangles, as a share of its size. Shaders read the offset of a texture <c>_Other</c> as <c>_OtherOffset</c>;
    /// that of the main texture is in <c>uv</c> already.
    /// </summary>
    public void SetOffset(int property, Vector2 offset)
    {
        // For another texture, an offset of (0.25, 0) is stored as the vector (0.25, 0, 0, 0)
        // under the id of its offset.
        if (property == mainTexture) MainTextureOffset = offset;
        else Set(Shader.OffsetProperty(property), new Vector4(offset, 0, 0));
    }

    public void Set(string property, float value) => Set(Shader.Property(property), value);
    public void Set(string property, Color value) => Set(Shader.Property(property), value);
    public void Set(string property, Vector4 value) => Set(Shader.Property(property), value);
    public void Set(string property, Texture value) => Set(Shader.Property(property), value);
    public void SetOffset(string property, Vector2 offset) => SetOffset(Shader.Property(property), offset);

    /// <summary>
    /// The table of values goes in by reference, so a later Set on it also reaches states taken
    /// before. Without an existing main texture the id is 0; Rendering.Copy replaces it with that
    /// of the texture it copies.
    /// </summary>
    internal MaterialState State(int pass = 0) => new()
    {
        Shader = Shader.GraphicsId(pass),
        Texture = MainTexture.Exists ? MainTexture.GraphicsId : 0,
        Blend = Shader.BlendOf(pass),
        Properties = properties,
    };
}
