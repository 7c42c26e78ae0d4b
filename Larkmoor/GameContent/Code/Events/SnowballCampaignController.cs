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
