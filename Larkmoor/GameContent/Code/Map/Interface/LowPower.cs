namespace Larkmoor;

public sealed class LowPowerStarter : IWindowStarter
{
    public string GetGroup() => "LowPower";
    public string GetName() => "LowPower";
    public void SetupModels(ViewController view) { }
}

/// <summary>There is not enough energy, but there are ways to get some.</summary>
public sealed class LowPowerView : LMViewController
{
    public override void Init()
    {
        base.Init();
        var player = PlayerController.Instance.PlayerInfo;
        var parameters = new List<(string, object)> { ("Level", player.Level) };
        if (Parent is HOPreviewWindowController preview)
        {
            parameters.Add(("LocationOrNpcName", preview.LocationModel!.Name));
            parameters.Add(("EnergyPrice", preview.GetEnergyCost()));
        }
        else if (Parent is not null) parameters.Add(("EnergyPrice", 0));
        Analytics.SendEvent("LowPower", [.. parameters, ("Energy", player.Energy), ("Coins", player.Coins), ("Crystals", player.Crystals), ("Coupons", player.Coupons)]);
    }

    /// <summary>The shop takes the place of this window and of those below it.</summary>
    public void OnEnergyButton()
    {
        CloseAllChain();
        EnergyPadViewController.OpenShop(ItemModel.ItemType.Energetic);
    }
}
