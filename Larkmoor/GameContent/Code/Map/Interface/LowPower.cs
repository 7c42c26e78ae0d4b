/*
 * Tells the player that energy is short, counts down to when there is enough, and offers the shop.
 * What is enough depends on the window below: Init reports it to analytics, and EachFrame compares
 * it with the player's energy, closing the window once it is reached and refreshing the countdown
 * until then.
 */
using Larkmoor.Economy;
using Larkmoor.HiddenObjectUI;
using Larkmoor.Models;

namespace Larkmoor.Map;

public sealed class LowPowerStarter() : WindowStarter<LowPowerView>("LowPower", "LowPower");

/// <summary>There is not enough energy, but there are ways to get some.</summary>
public sealed class LowPowerView : LMViewController
{
    /// <summary>Counts down to when there is enough.</summary>
    public UILabel? waitLabel;

    /// <summary>
    /// The first is the goal when no window below names a price. The second is the number now on
    /// the label; -1 makes the first ShowWait write it.
    /// </summary>
    private int onePointMore, shownSeconds = -1;

    /// <summary>What the window below asks for now.</summary>
    private int Price => (Parent as HOPreviewWindowController)?.GetEnergyCost() ?? (Parent as NPCWindowView)?.NeededEnergy ?? onePointMore;

    public override void Init()
    {
        base.Init();
        // Fixed at opening: with 7 energy the goal stays 8, so one regained point closes the
        // window. Must be set before ShowWait, which reads Price.
        onePointMore = PlayerController.Instance.PlayerInfo.Energy + 1;
        ShowWait();
        // A new list, so the entries added below do not end up in the player's balances.
        List<(string, object)> report = [.. PlayerController.Instance.Balances];
        if (Parent is HOPreviewWindowController preview)
        {
            report.Add(("LocationOrNpcName", preview.LocationModel!.Name));
            report.Add(("EnergyPrice", preview.GetEnergyCost()));
        }
        else if (Parent is NPCWindowView { NPC: { } monster })
        {
            report.Add(("LocationOrNpcName", monster.Name));
            report.Add(("EnergyPrice", monster.NeededEnergy + PlayerController.Instance.PlayerInfo.Energy));
        }
        else if (Parent is not null) report.Add(("EnergyPrice", 0));
        Analytics.SendEvent("LowPower", report);
    }

    protected override void EachFrame()
    {
        base.EachFrame();
        if (State != WindowState.Visible) return;
        if (PlayerController.Instance.PlayerInfo.Energy >= Price) Close();
        else ShowWait();
    }

    private void ShowWait()
    {
        // Rounds up, so 4.2 seconds left reads as 5 and zero appears only when nothing is left.
        // The label is written only when the whole second changes, not each frame.
        var seconds = (int)MathF.Ceiling(PlayerController.Instance.SecondsUntilEnergy(Price));
        if (seconds != shownSeconds) waitLabel!.Text = Timer.GetTimeStringUseFormat(shownSeconds = seconds, "m:ss");
    }

    /// <summary>Opens the shop at the drinks, in place of this window and those below it.</summary>
    public void OnEnergyButton()
    {
        CloseAllChain();
        InstancesManager.WindowsManager.CreateWindow(new ShopWindowStarter(ItemModel.ItemType.Energetic, scrollPageToExistingItems: true))?.View?.Show();
    }
}
