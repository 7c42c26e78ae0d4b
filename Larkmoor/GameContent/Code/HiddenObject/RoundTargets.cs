namespace Larkmoor;


/// <summary>Collects what a round has brought so far.</summary>
public abstract class HOScoreProgressPadController : MonoBehaviourEx
{
    public static HOScoreProgressPadController? instance { get; private set; }

    protected override void WhenCreated()
    {
        base.WhenCreated();
        instance = this;
    }

    protected override void WhenDestroyed()
    {
        if (instance == this) instance = null;
        base.WhenDestroyed();
    }

    /// <summary>A new slot, still invisible; none when the path names no item.</summary>
    public abstract UISprite? AddRewardDrop(string itemName);
}

/// <summary>Counts a campaign's items in a round.</summary>
public abstract class HORedRewardPanelWindowViewController : LMViewController
{
    public UIWidget? dropTarget;

    public abstract void Increment();
}
