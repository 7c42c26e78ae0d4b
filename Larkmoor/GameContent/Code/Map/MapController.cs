namespace Larkmoor;

/// <summary>The town map.</summary>
public sealed class MapController : BaseLogicController
{
    /// <summary>Where needed items are looked for.</summary>
    public enum SearchMethod { Locations, NPC }

    private static MapController? instance;

    public static MapController Instance => instance ??= new MapController();
    public static bool IsExists => instance is not null;

    public IReadOnlyList<LocationModel> Locations { get; } = CurrentGameState.Instance.GetAllModelsInGroup<LocationModel>("Locations");

    public IReadOnlyList<SectorModel> Sectors { get; } = CurrentGameState.Instance.GetAllModelsInGroup<SectorModel>("Map");

    public void Init() { }

    public SectorModel? FindSectorModelContainingLocation(string locationPath) =>
        Sectors.FirstOrDefault(sector => sector.LocationModels.Exists(link => link.Model?.GetFullPath() == locationPath));

    /// <summary>The building that a location lies in. There are none on the map yet.</summary>
    public MapSector? FindMapSectorContainingLocation(LocationModel location) => null;

    /// <summary>The wonder that is built of an item. There are none on the map yet.</summary>
    public MapMiracle? FindMapMiracleContainingItem(ItemModel item) => null;

    protected override void InternalDispose() => instance = null;
}

/// <summary>A building that can be entered.</summary>
public sealed class MapSector : MonoBehaviourEx
{
}

/// <summary>A wonder of the town.</summary>
public sealed class MapMiracle : MonoBehaviourEx
{
    public void Focus(bool withCheck) { }
    public void ShowCurStateWindow(ItemModel item) { }
}
