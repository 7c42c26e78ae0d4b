using Larkmoor.Models;

namespace Larkmoor.HiddenObjectUI;

/// <summary>Counts a campaign's items in a round.</summary>
public abstract class HORedRewardPanelWindowViewController : LMViewController
{
    public UIWidget? dropTarget;

    public abstract void Increment();

    /// <summary>All that was found; none when that is nothing.</summary>
    public abstract InventoryModel.Item? GetRewards();
}
