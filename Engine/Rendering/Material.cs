using System.Numerics;

namespace Engine;

/// <summary>Values for a shader's own properties.</summary>
public sealed class MaterialProperties
{
    internal readonly Dictionary<int, Vector4> Vectors = [];
    internal readonly Dictionary<int, Texture> Textures = [];
}

public sealed class Shader : EngineObject
{
    private static readonly List<string> properties = [];

    public string Name { get; internal init; } = "";
    public int Passes { get; internal init; } = 1;
    internal BlendMode Blend { get; init; }

    public static Shader? Find(string name) => Assets.Load<Shader>("Shaders/" + name);

    /// <summary>The number by which materials know a property; the same for all shaders.</summary>
    public static int Property(string name)
    {
        var index = properties.IndexOf(name);
        if (index >= 0) return index;
        properties.Add(name);
        return properties.Count - 1;
    }
}

public sealed class Material : EngineObject
{
    public Material(Material source) : this(source.Shader)
    {
        MainTexture = source.MainTexture;
        Color = source.Color;
        RenderQueue = source.RenderQueue;
        if (source.Properties is not { } from) return;
        Properties = new MaterialProperties();
        foreach (var (id, value) in from.Vectors) Properties.Vectors[id] = value;
        foreach (var (id, value) in from.Textures) Properties.Textures[id] = value;
    }

    public Material(Shader shader) => Shader = shader;

    public Shader Shader { get; set; }
    public Texture? MainTexture { get; set; }
    public Color Color { get; set; } = Color.White;
    public int RenderQueue { get; set; } = 3000;
    internal MaterialProperties? Properties { get; private set; }

    public void Set(int property, float value) => Set(property, new Vector4(value, 0, 0, 0));
    public void Set(int property, Vector4 value) => (Properties ??= new()).Vectors[property] = value;
    public void Set(int property, Color value) => Set(property, new Vector4(value.R, value.G, value.B, value.A));
    public void Set(int property, Texture value) => (Properties ??= new()).Textures[property] = value;
}
