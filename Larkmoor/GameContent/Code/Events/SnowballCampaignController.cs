namespace Larkmoor;

/// <summary>The campaign whose item lies hidden in one location at a time. So far nothing starts it.</summary>
public sealed class SnowballCampaignController : BaseLogicController
{
    private static SnowballCampaignController? instance;

    public static SnowballCampaignController Instance => instance ??= new SnowballCampaignController();

    public readonly CampaignModel? campaignModel = CurrentGameState.Instance.GetModel<SnowballCampaignModel>(SnowballCampaignModel.Path);

    public bool CampaignActive => campaignModel?.CampaignModelData.IsActive == true;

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

    /// <summary>Shows the campaign. It has no window yet.</summary>
    public void CreateWindow(bool forFinishedCampaign) { }

    protected override void InternalDispose() => instance = null;
}

/// <summary>The campaign whose item is found in all rounds. So far nothing starts it.</summary>
public sealed class SquirrelCampaignController : BaseLogicController
{
    private static SquirrelCampaignController? instance;

    public static SquirrelCampaignController Instance => instance ??= new SquirrelCampaignController();

    public readonly CampaignModel? campaignModel = CurrentGameState.Instance.GetModel<SquirrelCampaignModel>(SquirrelCampaignModel.Path);

    public bool CampaignActive => campaignModel?.CampaignModelData.IsActive == true;

    /// <summary>Shows the campaign. It has no window yet.</summary>
    public void CreateWindow(bool forFinishedCampaign) { }

    protected override void InternalDispose() => instance = null;
}
