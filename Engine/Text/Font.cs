namespace Engine;

/// <summary>A face with others behind it, which lend the characters that it lacks.</summary>
public sealed class Font : EngineObject
{
    private static readonly Dictionary<string, FontFace?> loaded = [];
    private static readonly Dictionary<int, FontFace?> ofSystem = [];

    private readonly string[] names;
    private readonly Func<string, byte[]?> read;
    private readonly FontFace?[] faces;

    /// <param name="chain">Names of font files; the first gives the lines' measures.</param>
    /// <param name="read">Gives a file's bytes. It is asked only once a text needs the face, as those of Chinese and Japanese are large.</param>
    public Font(string name, IEnumerable<string> chain, Func<string, byte[]?> read)
    {
        Name = name;
        names = [.. chain];
        this.read = read;
        faces = new FontFace?[names.Length];
    }

    /// <summary>Makes a font of the asset of that name, see <see cref="FontData"/>; its fall-backs are read when a text needs them.</summary>
    public static Font? FromAsset(string name, Func<string, byte[]?> readAsset)
    {
        if (readAsset(name) is not { } bytes) return null;
        var data = FontData.FromBytes(bytes);
        return new Font(name, [name, .. data.Fallbacks], n => readAsset(n) is { } face ? FontData.FromBytes(face).File : null) { WordSpace = data.WordSpace };
    }

    public string Name { get; }

    /// <summary>Added to each blank, as a share of the font size; tight display faces need it.</summary>
    public float WordSpace { get; init; }

    /// <summary>For the renderers of scene texts; a text adds the page that it lies on to a copy of its own.</summary>
    public Material Material => field ??= new Material(Shader.Plain);

    internal float Ascent => Main?.Ascent ?? 1;
    internal float Descent => Main?.Descent ?? 0.35f;

    private FontFace? Main => FaceFor('a');

    /// <summary>The first face that has a character, of the chain or of this computer; one that lacks it draws a box.</summary>
    internal FontFace? FaceFor(int character)
    {
        FontFace? any = null;
        for (var i = 0; i < names.Length; i++)
        {
            if ((faces[i] ??= Load(names[i])) is not { } face) continue;
            if (face.Has(character)) return face;
            any ??= face;
        }
        if (!ofSystem.TryGetValue(character, out var other)) ofSystem[character] = other = FontFace.OfSystem(character);
        return other ?? any;
    }

    private FontFace? Load(string name)
    {
        if (loaded.TryGetValue(name, out var face)) return face;
        loaded[name] = face = read(name) is { } file ? FontFace.FromFile(file) : null;
        if (face == null) Log.Error($"The face {name} of the font {Name} is missing or damaged.");
        return face;
    }
}
