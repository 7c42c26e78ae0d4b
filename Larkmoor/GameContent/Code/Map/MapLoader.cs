namespace Larkmoor;

/// <summary>Brings the town into the scene "Map".</summary>
public sealed class MapLoader : LocationLoader
{
    protected override string GetAssetName() => "Map_scene";
}
