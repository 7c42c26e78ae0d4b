namespace Larkmoor;

/// <summary>Counts a campaign's items in a round.</summary>
public abstract class HORedRewardPanelWindowViewController : LMViewController
{
    public UIWidget? dropTarget;

    public abstract void Increment();
}
