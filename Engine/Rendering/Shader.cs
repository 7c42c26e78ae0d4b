using System.Globalization;
using System.Numerics;
using System.Text.RegularExpressions;

namespace Engine;

public enum ShaderValue { Number, Vector, Texture }

/// <summary>A value that a shader's text declares as a uniform; materials set it by name.</summary>
public sealed record ShaderProperty(int Id, string Name, ShaderValue Kind, Vector4 Default);

/// <summary>One pass of a shader: a function <c>vec4 Shade()</c> and the properties it reads.</summary>
public sealed record ShaderPass(string Name, BlendMode Blend, string Text, IReadOnlyList<ShaderProperty> Properties);

/// <summary>
/// Colours pixels. Its text is GLSL in numbered passes. Each pass starts with a line <c>#pass</c> and perhaps a blend mode, declares its
/// properties (<c>uniform float | vec4 | sampler2D _Name = vec4(1, 1, 1, 1);</c>) and defines <c>vec4 Shade()</c>, which returns a premultiplied
/// colour. Given are <c>_MainTex</c>, <c>_MainTexSize</c> in pixels, <c>_Time</c> in seconds, and from the vertices <c>uv</c>, <c>uv2</c> and the
/// premultiplied <c>color</c>.
/// </summary>
public sealed partial class Shader : EngineObject
{
    private static readonly Dictionary<string, Shader> shipped = [];

    /// <summary>By their texts. The back end keeps each for good, also when its shader is let go between two scenes and loaded again.</summary>
    private static readonly Dictionary<string, int> compiled = [];
    private readonly ShaderPass[] passes;
    private readonly int[] ids;

    private Shader(string name, ShaderPass[] passes)
    {
        Name = name;
        this.passes = passes;
        ids = new int[passes.Length];
    }

    public string Name { get; }
    public int Passes => passes.Length;

    /// <summary>Shows the texture as it is, multiplied with the vertices' colours.</summary>
    public static Shader Plain => Shipped("Plain")!;

    /// <summary>Finds a shader: "Plain", "Additive", "Multiply", "Screen", "Grey", "Tinted", or one of the game's from its folder Shaders.</summary>
    public static Shader? Find(string name) => Shipped(name) ?? Assets.Load<Shader>("Shaders/" + name);

    /// <summary>The number by which materials know a property; the same for all shaders.</summary>
    public static int Property(string name) => PropertyNames.Id(name);

    internal static int OffsetProperty(int texture) => PropertyNames.OffsetId(texture);

    internal static Shader FromText(string name, string text)
    {
        var parts = PassLine().Split(text);  // what lies before the first pass belongs to all of them
        var passes = new ShaderPass[parts.Length / 2];
        for (var i = 0; i < passes.Length; i++)
        {
            var body = parts[0] + parts[i * 2 + 2];
            var properties = Uniform().Matches(body).Select(m => new ShaderProperty(
                Property(m.Groups["name"].Value), m.Groups["name"].Value,
                m.Groups["type"].Value switch { "float" => ShaderValue.Number, "vec4" => ShaderValue.Vector, _ => ShaderValue.Texture },
                ParseDefault(m.Groups["value"].Value)));
            passes[i] = new ShaderPass($"{name}, pass {i}", Enum.TryParse<BlendMode>(parts[i * 2 + 1], true, out var blend) ? blend : default, body, [.. properties]);
        }
        if (passes.Length == 0) throw new FormatException($"Shader '{name}' has no line '#pass'.");
        return new Shader(name, passes);
    }

    internal BlendMode BlendOf(int pass) => passes[pass].Blend;

    /// <summary>The pass's number at the graphics back end.</summary>
    internal int GraphicsId(int pass) => ids[pass] != 0 ? ids[pass] : ids[pass] = Compile(passes[pass]);

    private static int Compile(ShaderPass pass) => compiled.TryGetValue(pass.Text, out var id) ? id : compiled[pass.Text] = BackEnd.Graphics.CreateShader(pass);

    private static Shader? Shipped(string name)
    {
        if (shipped.TryGetValue(name, out var known)) return known;
        using var stream = typeof(Shader).Assembly.GetManifestResourceStream($"Shaders/{name}.glsl");
        if (stream is null) return null;
        using var reader = new StreamReader(stream);
        return shipped[name] = FromText(name, reader.ReadToEnd());
    }

    private static Vector4 ParseDefault(string text)
    {
        Span<float> n = stackalloc float[4];
        n.Clear();
        var count = 0;
        foreach (Match m in Number().Matches(text.StartsWith("vec4") ? text[4..] : text))
            if (count < 4) n[count++] = float.Parse(m.Value, CultureInfo.InvariantCulture);
        return count == 1 && text.StartsWith("vec4") ? new Vector4(n[0]) : new Vector4(n);
    }

    [GeneratedRegex(@"^#pass[ \t]*(\w*)[ \t]*\r?$", RegexOptions.Multiline)]
    private static partial Regex PassLine();

    [GeneratedRegex(@"^\s*uniform\s+(?<type>float|vec4|sampler2D)\s+(?<name>\w+)\s*(=\s*(?<value>[^;]+))?;", RegexOptions.Multiline)]
    private static partial Regex Uniform();

    [GeneratedRegex(@"-?[\d.]+")]
    private static partial Regex Number();
}

[KeepStatics]
internal static class PropertyNames
{
    private static readonly List<(string Name, int Offset)> names = [];
    private static readonly Dictionary<string, int> ids = [];

    internal static int Id(string name)
    {
        lock (names)
        {
            if (ids.TryGetValue(name, out var id)) return id;
            names.Add((name, -1));
            return ids[name] = names.Count - 1;
        }
    }

    internal static int OffsetId(int texture)
    {
        var (name, offset) = names[texture];
        if (offset >= 0) return offset;
        offset = Id(name + "Offset");
        names[texture] = (name, offset);
        return offset;
    }
}
