namespace Larkmoor.HiddenObjectUI;

/// <summary>Tells what a search has brought. Nothing opens it so far.</summary>
public sealed class RewardWindowController : LMViewController
{
    public UILabel? coins, xp;
    [NotAuthored] public int coinsNum, xpNum;

    public override void Init()
    {
        base.Init();
        coins?.Text = coinsNum.ToText();
        xp?.Text = xpNum.ToText();
    }
}

/// <summary>Stands before a place that is closed, until the scene changes. Nothing opens it so far.</summary>
public sealed class HOCloseWindowController : LMViewController
{
    public override void Init()
    {
        base.Init();
        (AnimatedShow, AnimatedClose, DestroyOnLevelEnd) = (false, false, true);
    }
}
