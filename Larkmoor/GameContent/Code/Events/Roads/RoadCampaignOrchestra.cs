using Larkmoor.Economy;
using Larkmoor.Map;
using Larkmoor.Models;

namespace Larkmoor.Events;

/// <summary>Knows all roads, and which one the player is on.</summary>
public sealed class RoadCampaignOrchestra : BaseLogicController
{
    public const string RoadScene = "RoadCampaignScene";

    private static RoadCampaignOrchestra? instance;

    public static RoadCampaignOrchestra Instance => instance ??= new RoadCampaignOrchestra();

    public readonly List<RoadCampaignController> controllers = [];

    private RoadCampaignOrchestra()
    {
        foreach (var road in CurrentGameState.Instance.GetAllModelsInGroup<RoadCampaignModel>("Campaigns"))
        {
            var controller = new RoadCampaignController(road, EndWhatIsOver);
            controller.OnCampaignStarted += _ => InitCurrentCampaign();
            controller.OnCampaignEnded += _ => InitCurrentCampaign();
            controllers.Add(controller);
        }
        foreach (var road in controllers) road.Init(road.RoadSettings);
        InitCurrentCampaign();
        InterfaceActivator.OnWindowsSequenceEnded += OnWindowsSequenceEnded;
    }

    /// <summary>None between the seasons.</summary>
    public RoadCampaignController? currentCampaign { get; private set; }

    /// <summary>Finds the road that is on now. Outside the town it stays the same, so that a round can be finished.</summary>
    public void InitCurrentCampaign()
    {
        if (GameController.GameStage == GameController.GameStageType.Map) currentCampaign = controllers.Find(static road => road.CampaignActive);
    }

    private void EndWhatIsOver()
    {
        foreach (var road in controllers) road.EndIfOver();
    }

    private void OnWindowsSequenceEnded(bool fromPause)
    {
        foreach (var road in controllers)
        {
            if (road.NeedToShowEndWindow) road.ShowEndWindow();
            if (road is { CampaignActive: true, NeedToShowStartWindow: true }) road.ShowStartWindow();
        }
    }

    /// <summary>What the way back to the road is called; empty without a campaign.</summary>
    public static string GetLocalizedBackToMapStringForCurrentCampaign =>
        Instance.currentCampaign is { } road ? LocalizationManager.GetLocalizedString(road.RoadSettings.ReturnToMapID, true) : "";

    /// <summary>Whether the road's next level is played in a location.</summary>
    public static bool IsRoadMode(LocationModel? location) => location is not null && Instance.currentCampaign?.IsRoadMode(location) is true;

    /// <summary>Whether a monster is the road's next level.</summary>
    public static bool IsRoadMode(NPCData.NPCState? monster) => monster is not null && Instance.currentCampaign?.IsRoadMode(monster) is true;

    /// <summary>Whether the player has a heart for a level of the road. Off the road nobody needs one.</summary>
    public static bool TryToEnterLevel(ViewController source) => Instance.currentCampaign?.TryToEnterLevel(source) is not false;

    /// <summary>Takes the heart that a level of the road costs.</summary>
    public static void OnGameStarted(LocationModel? location)
    {
        if (location is not null) Instance.currentCampaign?.OnGameStarted(location);
    }

    public static void OnGameStarted(NPCData.NPCState monster) => Instance.currentCampaign?.OnGameStarted(monster);

    /// <summary>Gives the heart back for a level that could not be opened.</summary>
    public static void GiveHeartBack(LocationModel? location)
    {
        if (IsRoadMode(location)) Instance.currentCampaign!.GiveHeartBack();
    }

    public static void Win()
    {
        if (Instance.currentCampaign is { } road) road.Win();
        else Log.Error("Failed to win campaign: currentCampaign is null");
    }

    public static void Lose()
    {
        if (Instance.currentCampaign is { } road) road.Lose();
        else Log.Error("Failed to loose campaign: currentCampaign is null");
    }

    public static bool GoToRoad() => GameController.GoToStage(GameController.GameStageType.RoadCampaign, "");

    protected override void InternalDispose()
    {
        InterfaceActivator.OnWindowsSequenceEnded -= OnWindowsSequenceEnded;
        foreach (var road in controllers) road.Dispose();
        controllers.Clear();
        instance = null;
    }
}
