using Larkmoor.Economy;
using Larkmoor.Map;
using Larkmoor.Models;

namespace Larkmoor.Events;

/// <summary>A season's road of levels.</summary>
public sealed class RoadCampaignController(RoadCampaignModel settings)
{
    public event Action<RoadCampaignController>? OnCampaignStarted, OnCampaignEnded;

    public RoadCampaignModel RoadSettings => settings;
    public Timer? currentCampaignTimer { get; private set; }
    public bool CampaignActive => settings.RoadSettingsData.IsActive;

    public void StartCampaign()
    {
        settings.RoadSettingsData.IsActive = true;
        currentCampaignTimer = SeasonTimer.Start(settings.Name, settings.DateTimeIntervals, EndCampaign);
        Guard.Each(OnCampaignStarted, this);
    }

    public void EndCampaign()
    {
        settings.RoadSettingsData.IsActive = false;
        currentCampaignTimer = null;
        Guard.Each(OnCampaignEnded, this);
    }

    public void ShowStartWindow() => NotOpenYet.Tell();
    public void ShowEndWindow() => NotOpenYet.Tell();
}

/// <summary>Knows all roads, and which one is open.</summary>
/// <remarks>Stand-in: no calendar opens a road.</remarks>
public sealed class RoadCampaignOrchestra : BaseLogicController
{
    private static RoadCampaignOrchestra? instance;

    public static RoadCampaignOrchestra Instance => instance ??= new RoadCampaignOrchestra();

    public readonly List<RoadCampaignController> controllers =
        [.. CurrentGameState.Instance.GetAllModelsInGroup<RoadCampaignModel>("Campaigns").Select(static road => new RoadCampaignController(road))];

    /// <summary>None between the seasons.</summary>
    public RoadCampaignController? currentCampaign { get; private set; }

    public void InitCurrentCampaign() => currentCampaign = controllers.Find(static road => road.CampaignActive);

    /// <summary>What the way back to the road is called; empty without a campaign.</summary>
    public static string GetLocalizedBackToMapStringForCurrentCampaign => "";

    /// <summary>Whether the road's next level is played in a location.</summary>
    public static bool IsRoadMode(LocationModel? location) => false;

    /// <summary>Whether a monster belongs to the road.</summary>
    public static bool IsRoadMode(NPCData.NPCState? monster) => false;

    /// <summary>Whether the player has a heart for a level of the road.</summary>
    public static bool TryToEnterLevel(ViewController opener) => true;

    /// <summary>A level of the road costs a heart.</summary>
    public static void OnGameStarted(LocationModel? location) { }
    public static void OnGameStarted(NPCData.NPCState monster) { }

    /// <summary>The level could not be opened after all.</summary>
    public static void GiveHeartBack(LocationModel? location) { }

    public static void Win() { }
    public static void Lose() { }
    public static bool GoToRoad() => GameController.GoToStage(GameController.GameStageType.RoadCampaign, "");

    protected override void InternalDispose() => instance = null;
}
