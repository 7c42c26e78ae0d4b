/*
 * Creates the energy and resource pads in Init, shows them with the window and closes them when it
 * is hidden. A derived Init must call base.Init, or no pads appear.
 */
using Larkmoor.Map;

namespace Larkmoor.Economy;

/// <summary>A window with prices: what the player has to pay with stays bright above it.</summary>
public abstract class SellingViewController : LMViewController
{
    public bool showResources = true, showEnergy;

    private readonly List<ViewController?> pads = [];

    public override void Init()
    {
        base.Init();
        var windows = InstancesManager.WindowsManager;
        if (showEnergy) pads.Add(windows.CreateWindow(this, new EnergyPadWindowStarter(false))?.View);
        if (showResources) pads.Add(windows.CreateWindow(this, new ResourcesPadWindowStarter(true))?.View);
    }

    public override void Show()
    {
        base.Show();
        if (!realShow) return;
        foreach (var pad in pads) pad?.Show();
    }

    public override void OnHidden()
    {
        base.OnHidden();
        // Exists skips a pad that was never created or is already gone.
        foreach (var pad in pads)
            if (pad.Exists) pad.Close();
    }
}
