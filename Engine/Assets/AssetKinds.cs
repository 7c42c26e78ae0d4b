namespace Engine;

/// <summary>What bundles call the kinds of assets.</summary>
public static class AssetKinds
{
    public const string Texture = "texture", Collection = "collection", Text = "text", Font = "font", Template = "template";
}
