/*
 * Switches the owl campaign on and off and remembers which message the player still has to see.
 * StartCampaign marks the settings' data active and hands EndCampaign to the season's timer, which
 * leads to the other half of the cycle. Both need OwlSettings to be present, while CampaignActive
 * simply answers false without it.
 */
using Larkmoor.Economy;
using Larkmoor.Map;
using Larkmoor.Models;

namespace Larkmoor.Events;

/// <summary>The climb in the owl's tower.</summary>
/// <remarks>Stand-in: no calendar starts it.</remarks>
public sealed class OwlController : BaseLogicController
{
    private static OwlController? instance;

    public static OwlController Instance => instance ??= new OwlController();

    public event Action? OnCampaignStarted, OnCampaignEnded;

    public readonly OwlSettingsModel? OwlSettings = CurrentGameState.Instance.GetModel<OwlSettingsModel>(OwlSettingsModel.Path);

    public Timer? currentCampaignTimer { get; private set; }
    public bool CampaignActive => OwlSettings?.OwlSettingsData.IsActive == true;

    // The player has not been told yet.
    public bool NeedToShowStartWindow { get; private set; }
    /// <summary>
    /// StartCampaign and EndCampaign set one flag and clear the other, so a campaign that ends
    /// before its start was announced leaves only the end to tell.
    /// </summary>
    public bool NeedToShowEndWindow { get; private set; }

    public void StartCampaign()
    {
        OwlSettings!.OwlSettingsData.IsActive = true;
        currentCampaignTimer = SeasonTimer.Start(OwlSettings.Name, OwlSettings.DateTimeIntervals, EndCampaign);
        (NeedToShowStartWindow, NeedToShowEndWindow) = (true, false);
        // Raised last, so that listeners already find the data, the timer and the flags in their
        // new state.
        Guard.Each(OnCampaignStarted);
    }

    public void EndCampaign()
    {
        OwlSettings!.OwlSettingsData.IsActive = false;
        currentCampaignTimer = null;
        (NeedToShowStartWindow, NeedToShowEndWindow) = (false, true);
        Guard.Each(OnCampaignEnded);
    }

    public void ShowStartWindow()
    {
        NeedToShowStartWindow = false;
        NotOpenYet.Tell();
    }

    public void ShowEndWindow()
    {
        NeedToShowEndWindow = false;
        NotOpenYet.Tell();
    }

    /// <summary>Whether a location is the tower's next floor.</summary>
    public static bool IsOwlMode(LocationModel? location) => false;

    public static void Win() { }
    public static void Lose() { }
    public static bool GoToOwl() => GameController.GoToStage(GameController.GameStageType.Owl, "");

    protected override void InternalDispose() => instance = null;
}
