namespace Larkmoor;

/// <summary>The campaigns that lead along a road of levels. So far nothing starts one.</summary>
public static class RoadCampaignOrchestra
{
    /// <summary>What the way back to the road is called; empty without a campaign.</summary>
    public static string GetLocalizedBackToMapStringForCurrentCampaign => "";

    /// <summary>Whether the road's next level is played in a location.</summary>
    public static bool IsRoadMode(LocationModel? location) => false;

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
}
