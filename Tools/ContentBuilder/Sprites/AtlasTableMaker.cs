/*
 * Plans one JSON text asset with an entry for each planned sprite collection, its GUID and whether
 * it is dynamic. Plan reads build.Sprites at once, so collections planned afterwards would be
 * missing.
 */
using System.Text.Json;
using Engine;

namespace ContentBuilder;

/// <summary>Writes the table by which the game finds sprite collections; it comes after all who plan any.</summary>
public sealed class AtlasTableMaker : IMaker
{
    const string Path = CollectionMaker.Prefix + "AtlasSystem";

    public void Plan(ContentBuild build)
    {
        var platforms = new[] { 1, 2, 4 }.Select(scale => new { name = $"{scale}x", scale });
        // The order by path keeps the table's bytes independent of planning order. The GUID must
        // equal the one CollectionMaker writes into the collection.
        var entries = build.Sprites.Keys.Order(StringComparer.Ordinal).Select(path => (Path: path, Guid: CollectionMaker.GuidOf(path))).Select(c =>
            new { resourceGUID = c.Guid, assetName = c.Path[CollectionMaker.Prefix.Length..], assetGUID = c.Guid, bundle = build.DynamicCollections.Contains(c.Path) });
        var table = JsonSerializer.SerializeToUtf8Bytes(new { assetPlatforms = platforms, allResourceEntries = entries });
        build.Assets.Add(Path, AssetKinds.Text);
        build.Bundle("art", [], Convert.ToHexString(table), (bundle, _) => bundle.Add(Path, AssetKinds.Text, table));
    }
}
