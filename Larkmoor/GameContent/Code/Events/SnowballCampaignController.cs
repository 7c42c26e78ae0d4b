namespace Larkmoor;

/// <summary>The campaign whose item lies hidden in one location at a time. So far nothing starts it.</summary>
public sealed class SnowballCampaignController : BaseLogicController
{
    private static SnowballCampaignController? instance;

    public static SnowballCampaignController Instance => instance ??= new SnowballCampaignController();

    public readonly CampaignModel? campaignModel = CurrentGameState.Instance.GetModel<SnowballCampaignModel>(SnowballCampaignModel.Path);

    public bool CampaignActive => campaignModel?.CampaignModelData.IsActive == true;

    /// <summary>The mode of the location that holds the item.</summary>
    public static SceneAndGUIModifier CreateMode()
    {
        var mode = HOConstructor.CreateClassicGame().SceneAndGUIModifiers;
        mode.guiModifiers = [SceneAndGUIModifier.GUIModifier.TextOneWord];
        return mode;
    }

    protected override void InternalDispose() => instance = null;
}
