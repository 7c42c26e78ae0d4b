namespace Engine;

/// <summary>A face with others behind it, which lend the characters that it lacks.</summary>
public sealed class Font : EngineObject
{
    private static readonly Dictionary<string, FontFace?> loaded = [];
    private static readonly List<FontFace> ofSystem = [];
    private static readonly HashSet<int> unknown = [];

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

    public string Name { get; }

    /// <summary>Added to each blank, as a share of the font size; tight display faces need it.</summary>
    public float WordSpace { get; init; }

    /// <summary>The font file that lends the figures; none where it is empty.</summary>
    public string Figures { get; init; } = "";

    /// <summary>For the renderers of scene texts; a text adds the page that it lies on to a copy of its own.</summary>
    public Material Material => field ??= new Material(Shader.Plain);

    internal float Ascent => Main?.Ascent ?? 1;
    internal float Descent => Main?.Descent ?? 0.35f;

    private FontFace? Main => FaceFor('a');

    /// <summary>The first face that has a character, of the chain or of this computer; one that lacks it draws a box.</summary>
    internal FontFace? FaceFor(int character)
    {
        if (character is >= '0' and <= '9' && Figures.Length > 0 && Load(Figures) is { } lender) return lender;
        FontFace? any = null;
        for (var i = 0; i < names.Length; i++)
        {
            if ((faces[i] ??= Load(names[i])) is not { } face) continue;
            if (face.Has(character)) return face;
            any ??= face;
        }
        return OfSystem(character) ?? any;
    }

    private static FontFace? OfSystem(int character)
    {
        foreach (var face in ofSystem)
            if (face.Has(character)) return face;
        if (!unknown.Add(character) || FontFace.OfSystem(character) is not { } found) return null;
        unknown.Remove(character);
        ofSystem.Add(found);
        return found;
    }

    private FontFace? Load(string name)
    {
        if (loaded.TryGetValue(name, out var face)) return face;
        loaded[name] = face = read(name) is { } file ? FontFace.FromFile(file) : null;
        if (face == null) Log.Error($"The face {name} of the font {Name} is missing or damaged.");
        return face;
    }
}
