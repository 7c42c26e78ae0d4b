/*
 * Ties places on the town map to their locations and describes the map's layers. A sector stores
 * paths as text, turns them into links once it is deserialized, and hands these out through
 * GetLinks. The layer list keeps five parallel lists: a lookup finds a name or ID in one and reads
 * the same place in another.
 */
using Newtonsoft.Json;

namespace Larkmoor.Models;

/// <summary>A place on the town map with its locations.</summary>
[Shown(Picture = false)]
[TypeTag("Sector")]
public sealed class SectorModel : DataNode
{
    /// <summary>In the order in which they are shown.</summary>
    [JsonProperty, PathTo(typeof(LocationModel))] private List<string> Locations = [];

    /// <summary>
    /// Empty until Deserialized fills it from the paths, in the same order.
    /// </summary>
    public List<SimpleModelLink<LocationModel>> LocationModels { get; private set; } = [];

    public override NodeStorageType StorageType => NodeStorageType.AlwaysStatic;
    public override IReadOnlyList<IModelLink> GetLinks() => LocationModels;

    protected override void Deserialized()
    {
        LocationModels = Locations.ConvertAll(SimpleModelLinkCache.Create<LocationModel>);
        base.Deserialized();
    }
}

/// <summary>The named layers of the map. Entry by entry, the lists describe the same layers.</summary>
[TypeTag("Layers")]
public sealed class LayerListModel() : DataNode("LayerListModel")
{
    [JsonProperty] public List<string> layerNames = [], layerIDs = [], spriteNames = [];
    [JsonProperty, TextId] public List<string> layerLocalizationIDs = [];
    [JsonProperty] public List<bool> layerLocks = [];

    public override NodeStorageType StorageType => NodeStorageType.AlwaysStatic;

    public override IEnumerable<(string, string)> FindMistakes() => DesignRules.EquallyLong((nameof(layerNames), layerNames.Count), (nameof(layerIDs), layerIDs.Count),
        (nameof(spriteNames), spriteNames.Count), (nameof(layerLocalizationIDs), layerLocalizationIDs.Count), (nameof(layerLocks), layerLocks.Count));

    /// <summary>
    /// Tells a missing layer from the first one, as GetCurnumFromName gives 0 for both.
    /// </summary>
    public bool IsNameExist(string layerName) => layerNames.Contains(layerName);
    public bool IsIDExist(string layerID) => layerIDs.Contains(layerID);
    /// <summary>
    /// A name at place 2 gives layerIDs[2]. An unknown name has the place -1, for which
    /// ElementAtOrDefault yields null, hence "". Of equal names the first counts.
    /// </summary>
    public string GetIDFromName(string layerName) => layerIDs.ElementAtOrDefault(layerNames.IndexOf(layerName)) ?? "";
    public string GetLocIDFromName(string layerName) => layerLocalizationIDs.ElementAtOrDefault(layerNames.IndexOf(layerName)) ?? "";
    public string GetNameFromID(string layerID) => layerNames.ElementAtOrDefault(layerIDs.IndexOf(layerID)) ?? "";

    // Both are 0 when there is no such layer.
    public int GetCurnumFromID(string layerID) => Math.Max(layerIDs.IndexOf(layerID), 0);
    public int GetCurnumFromName(string layoutName) => Math.Max(layerNames.IndexOf(layoutName), 0);

    public bool IsLocked(int id) => layerLocks.ElementAtOrDefault(id);
    /// <summary>
    /// An unknown ID becomes -1, which IsLocked answers with false, so it counts as unlocked.
    /// </summary>
    public bool IsIDLocked(string layerID) => IsLocked(layerIDs.IndexOf(layerID));
}
