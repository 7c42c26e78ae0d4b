namespace Larkmoor;

/// <summary>Shows what the player has received.</summary>
public sealed class BoughtWindowViewController : LMViewController
{
    /// <summary>The open one.</summary>
    public static BoughtWindowViewController? instance;

    protected override void WhenDestroyed()
    {
        if (instance == this) instance = null;
        base.WhenDestroyed();
    }

    public override void Init()
    {
        instance = this;
        base.Init();
    }
}
