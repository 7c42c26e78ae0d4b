using System.Numerics;

namespace Engine;

/// <summary>
/// One picture of a collection. All lengths are in reference units, whatever the texture's size, and y counts up from the sprite's anchor: the
/// point that stands on its position, the middle unless authored otherwise.
/// </summary>
/// <param name="Size">The logical size. What is drawn may stick out of it (shadows) or be smaller (trimmed rims).</param>
/// <param name="Offset">Centre of the logical rectangle, seen from the anchor.</param>
/// <param name="Region">The drawn part in the texture, in pixels from the top left.</param>
/// <param name="Corners">What is drawn: lower left, upper left, upper right, lower right.</param>
/// <param name="TexCoords">One for each corner; v counts from the bottom.</param>
/// <param name="Outline">Covers the opaque part; null when the sprite has none.</param>
/// <param name="Borders">How far the unstretched edges reach into the logical rectangle: left, top, right, bottom.</param>
public sealed record SpriteDefinition(
    string Name, Vector2 Size, Vector2 Offset, Rect Region, Vector2[] Corners, Vector2[] TexCoords, Material Material, Mesh? Outline, Vector4 Borders);

/// <summary>Pictures that share textures. Its textures may be given back at any time; they return when a sprite is drawn.</summary>
public sealed class SpriteCollection : EngineObject
{
    /// <summary>Local z of the face of outlines.</summary>
    public const float OutlineZ = -0.1f;

    private readonly SpriteDefinition[] sprites;
    private readonly Dictionary<string, int> ids;
    private readonly Texture[] textures;
    private readonly IReadOnlyDictionary<string, string> platforms = new Dictionary<string, string>();
    private SpriteCollection? real;
    private long? textureBytes;

    public SpriteCollection(SpriteCollectionData data)
    {
        (AssetName, Guid, IsDynamic, platforms) = (data.AssetName, data.Guid, data.IsDynamic, data.Platforms ?? platforms);
        textures = [.. data.Pages.Select(page =>
            Texture.FromBundle((page.Width, page.Height), Assets.FileOf(page.Texture) ?? throw new InvalidDataException($"its texture {page.Texture} is missing")))];
        Materials = [.. textures.Select(t => new Material(t))];
        sprites = [.. data.Sprites.Select(s => Define(s, data.Pages[s.Page]))];
        ids = Number(sprites);
    }

    private SpriteCollection(Texture texture, Func<Material, SpriteDefinition> define)
    {
        (textures, Materials) = ([texture], [new Material(texture)]);
        sprites = [define(Materials[0])];
        ids = Number(sprites);
    }

    /// <summary>Takes over the bookkeeping of who shows what. Without it a dynamic collection unloads when nothing shows it any more.</summary>
    public static ISpriteUsage? Usage { get; set; }

    /// <summary>Fetches the collection with this GUID for a platform loader; without it the loader does so itself.</summary>
    public static Func<string, SpriteCollection, SpriteCollection?>? RealLoader { get; set; }

    /// <summary>The asset platform whose collections loaders give: "1x", "2x" or "4x".</summary>
    public static string Platform { get; set; } = "1x";

    /// <summary>Its folder's path below that of all art.</summary>
    public string AssetName { get; } = "";
    public string CollectionName => AssetName;
    public string Guid { get; } = "";

    /// <summary>Loaded only while something shows it.</summary>
    public bool IsDynamic { get; }

    /// <summary>Holds no sprites itself but stands for one of several collections, by asset platform.</summary>
    public bool IsPlatformLoader => platforms.Count > 0;
    public int References { get; private set; }

    /// <summary>One for each texture; every sprite has one of them.</summary>
    public Material[] Materials { get; }

    public int Count => sprites.Length;
    public IReadOnlyCollection<string> SpriteNames => ids.Keys;

    /// <summary>The number of a sprite, or -1.</summary>
    public int Find(string spriteName) => ids.GetValueOrDefault(spriteName, -1);
    public SpriteDefinition this[int id] => sprites[id];

    /// <summary>Makes a collection of one sprite, number 0, that shows a whole texture. The texture stays the caller's.</summary>
    /// <param name="orthographicSize">Half the height that the camera sees.</param>
    /// <param name="targetHeight">The height in pixels at which one of the texture's pixels fills one on the screen.</param>
    public static SpriteCollection FromTexture(Texture t, float orthographicSize, float targetHeight, Pivot anchor) => new(t, material =>
    {
        var size = new Vector2(t.Width, t.Height) * (2 * orthographicSize / targetHeight);
        var min = -size * anchor.Share();
        return new("", size, min + size / 2, new(0, 0, t.Width, t.Height), Corners(min, min + size), Corners(Vector2.Zero, Vector2.One), material,
            new([.. Corners(min, min + size).Select(c => new Vector3(c, OutlineZ))], [0, 1, 2, 0, 2, 3]), default);
    });

    /// <summary>Counts one more user. A collection that is not dynamic is always there: the answer is 1.</summary>
    public int AddReference() => IsDynamic ? ++References : 1;

    /// <summary>Counts one user less and returns how many are left; <see cref="int.MaxValue"/> for one that is not dynamic.</summary>
    /// <param name="unloadNow">Unload with the last one.</param>
    public int ReleaseReference(bool unloadNow)
    {
        if (!IsDynamic) return int.MaxValue;
        References = Math.Max(References - 1, 0);
        if (References == 0 && unloadNow) UnloadAll();
        return References;
    }

    /// <summary>Gives back the textures' memory and lets go of the collection that a platform loader stands for.</summary>
    public void UnloadAll()
    {
        foreach (var texture in textures) texture.Unload();
        real = null;
        textureBytes = null;
    }

    /// <summary>The memory its textures take.</summary>
    /// <param name="measure">Count anew instead of repeating the last answer.</param>
    public long TextureBytes(bool measure)
    {
        if (measure || textureBytes is null) textureBytes = textures.Sum(t => t.Bytes);
        return textureBytes.Value;
    }

    /// <summary>The GUID of the collection that a loader stands for on an asset platform; its own for any other collection.</summary>
    public string RealGuid(string platform) => platforms.GetValueOrDefault(platform) ?? platforms.Values.FirstOrDefault() ?? Guid;

    /// <summary>The collection with the sprites: for a loader that of the present asset platform, else this one.</summary>
    public SpriteCollection? Real()
    {
        if (!IsPlatformLoader) return this;
        if (real.Exists) return real;
        var guid = RealGuid(Platform);
        return real = RealLoader is null ? Assets.Load<SpriteCollection>("atlas_" + guid) : RealLoader(guid, this);
    }

    internal void FetchTextures()
    {
        foreach (var texture in textures) texture.Fetch();
    }

    private protected override void Released()
    {
        if (Guid == "") return;  // the texture is somebody else's
        foreach (var texture in textures) texture.DestroyNow();
    }

    private SpriteDefinition Define(SpriteData s, PageData page)
    {
        var size = new Vector2(page.Width, page.Height);
        var (left, top) = (s.X / size.X, 1 - s.Y / size.Y);
        var (right, bottom) = ((s.X + s.Width) / size.X, 1 - (s.Y + s.Height) / size.Y);
        var outline = s.Outline.Length == 0 ? null : new Mesh([.. s.Outline.Select(p => new Vector3(p, OutlineZ))], s.OutlineTriangles);
        return new(s.Name, s.Size, s.Offset, new(s.X, s.Y, s.Width, s.Height), Corners(s.DrawnMin, s.DrawnMax), Corners(new(left, bottom), new(right, top)),
            Materials[s.Page], outline, s.Borders);
    }

    private static Vector2[] Corners(Vector2 min, Vector2 max) => [min, new(min.X, max.Y), max, new(max.X, min.Y)];

    private static Dictionary<string, int> Number(SpriteDefinition[] sprites)
    {
        var ids = new Dictionary<string, int>(sprites.Length, StringComparer.Ordinal);
        for (var i = 0; i < sprites.Length; i++) ids[sprites[i].Name] = i;
        return ids;
    }
}
