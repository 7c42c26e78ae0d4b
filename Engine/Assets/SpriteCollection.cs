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

/// <summary>Pictures that share textures.</summary>
public sealed class SpriteCollection : EngineObject
{
    private readonly List<SpriteDefinition> sprites = [];
    private readonly Dictionary<string, int> ids = [];

    /// <summary>Hears of every sprite that starts or stops to show a collection.</summary>
    public static ISpriteUsage? Usage { get; set; }

    public string CollectionName { get; internal set; } = "";

    public IReadOnlyCollection<string> SpriteNames => ids.Keys;

    /// <summary>The number of a sprite, or -1.</summary>
    public int Find(string spriteName) => ids.GetValueOrDefault(spriteName, -1);
    public SpriteDefinition this[int id] => sprites[id];
}
