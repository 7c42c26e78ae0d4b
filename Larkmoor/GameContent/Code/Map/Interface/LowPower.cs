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
        List<(string, object)> report = [.. PlayerController.Instance.Balances];
        if (Parent is HOPreviewWindowController preview)
        {
            report.Add(("LocationOrNpcName", preview.LocationModel!.Name));
            report.Add(("EnergyPrice", preview.GetEnergyCost()));
        }
        else if (Parent is not null) report.Add(("EnergyPrice", 0));
        Analytics.SendEvent("LowPower", report);
    }

    /// <summary>The shop takes the place of this window and of those below it.</summary>
    public void OnEnergyButton()
    {
        CloseAllChain();
        EnergyPadViewController.OpenShop(ItemModel.ItemType.Energetic);
    }
}
