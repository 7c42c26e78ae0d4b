using System.Numerics;

namespace Engine;

/// <summary>
/// One picture of a collection. <paramref name="Size"/> is its logical size in reference units, whatever the texture's; what is drawn may stick
/// out of it (shadows) or be smaller (trimmed rims).
/// </summary>
/// <param name="Offset">Centre of the drawn part, seen from the centre of the logical rectangle.</param>
/// <param name="Region">The drawn part in the texture, in pixels from the top left.</param>
/// <param name="Corners">What is drawn, in reference units from the centre: lower left, upper left, upper right, lower right.</param>
/// <param name="TexCoords">One for each corner; v counts from the bottom.</param>
/// <param name="Borders">How far the unstretched edges reach in, in reference units: left, top, right, bottom.</param>
public sealed record SpriteDefinition(
    string Name, Vector2 Size, Vector2 Offset, Rect Region, Vector2[] Corners, Vector2[] TexCoords, Material Material, Mesh? Outline, Vector4 Borders);

/// <summary>Pictures that share textures.</summary>
public sealed class SpriteCollection : EngineObject
{
    private readonly List<SpriteDefinition> sprites = [];
    private readonly Dictionary<string, int> ids = [];

    public string CollectionName { get; internal set; } = "";

    /// <summary>The number of a sprite, or -1.</summary>
    public int Find(string spriteName) => ids.GetValueOrDefault(spriteName, -1);
    public SpriteDefinition this[int id] => sprites[id];
}
