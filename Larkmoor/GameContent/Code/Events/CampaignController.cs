using Larkmoor.Economy;
using Larkmoor.HiddenObject;
using Larkmoor.Map;
using Larkmoor.Models;

namespace Larkmoor.Events;

public enum CampaignType { Squirrel = 0, Snowball = 1 }

/// <summary>A season in which players gather an item and open chests with it.</summary>
/// <remarks>Stand-in: no calendar starts one, and the chests have no window.</remarks>
public abstract class CampaignController : BaseLogicController
{
    public event Action? OnCampaignStarted, OnCampaignEnded;

    public readonly CampaignModel? campaignModel;

    protected CampaignController(string path) => campaignModel = CurrentGameState.Instance.GetModel<CampaignModel>(path);

    /// <summary>One that ended while there were chests left.</summary>
    public CampaignModel? previousCampaignModel { get; private set; }
    public Timer? currentCampaignTimer { get; private set; }
    public bool CampaignActive => campaignModel?.CampaignModelData.IsActive == true;

    public static CampaignController GetInstance(CampaignType type) => type == CampaignType.Squirrel ? SquirrelCampaignController.Instance : SnowballCampaignController.Instance;

    public virtual void StartCampaign()
    {
        previousCampaignModel = null;
        campaignModel!.CampaignModelData.RewardReceived.Clear();
        campaignModel.CampaignModelData.IsActive = true;
        currentCampaignTimer = SeasonTimer.Start(campaignModel.Name, campaignModel.DateTimeIntervals, EndCampaign);
        Guard.Each(OnCampaignStarted);
    }

    public virtual void EndCampaign()
    {
        campaignModel!.CampaignModelData.IsActive = false;
        currentCampaignTimer = null;
        previousCampaignModel = campaignModel.CampaignModelData.RewardReceived.Count < campaignModel.Rewards.Count ? campaignModel : null;
        Guard.Each(OnCampaignEnded);
    }

    /// <summary>Shows the chests. They have no window yet.</summary>
    public ViewController? CreateWindow(bool forFinishedCampaign) => NotOpenYet.Tell();

    protected override void InternalDispose() => OnCampaignStarted = OnCampaignEnded = null;
}

/// <summary>The item lies hidden in one location at a time.</summary>
public sealed class SnowballCampaignController() : CampaignController(SnowballCampaignModel.Path)
{
    private static SnowballCampaignController? instance;

    public static SnowballCampaignController Instance => instance ??= new SnowballCampaignController();

    /// <summary>The mode of the location that holds the item.</summary>
    public static SceneAndGUIModifier CreateMode() => HOConstructor.CreateClassicGame().AddAnomaly(HOConstructor.Anomaly.TextOneWord).SceneAndGUIModifiers;

    public void RemoveItemFromLocation(LocationModel location) => location.LocationData.RemoveContainingItem(campaignModel!.Item);

    /// <summary>Hides the item where the player can go, so that the next round there brings it.</summary>
    public void AddItemToRandomLocation()
    {
        var item = campaignModel!.Item;
        var places = MapController.Instance.Locations.Where(place => place.GameType == GameType.HO && place.HOData.CurrentMode is not null &&
            place.NeededLevel <= PlayerController.Instance.PlayerInfo.Level && place.LocationData.ContainsItem(item) is null).ToList();
        if (Randomizer.GetRandomElement(places) is not { } location) return;
        location.HOData.CurrentMode = CreateMode();
        location.LocationData.ContainingItems.Add(new InventoryModel.Item(item) { TriesPercentage = 1, Prioritized = true });
    }

    protected override void InternalDispose()
    {
        base.InternalDispose();
        instance = null;
    }
}

/// <summary>The item is found in all rounds.</summary>
public sealed class SquirrelCampaignController() : CampaignController(SquirrelCampaignModel.Path)
{
    private static SquirrelCampaignController? instance;

    public static SquirrelCampaignController Instance => instance ??= new SquirrelCampaignController();

    protected override void InternalDispose()
    {
        base.InternalDispose();
        instance = null;
    }
}

/// <summary>How long a season lasts from the moment at which it begins.</summary>
public static class SeasonTimer
{
    public static Timer Start(string season, DateTimeIntervals dates, Action end)
    {
        var timer = new Timer($"{season}_currentCampaignTimer", dates.DurationHours * 3600f) { DontSave = true };
        timer.OnTimerFinished += _ => end();
        timer.Start();
        return timer;
    }
}
