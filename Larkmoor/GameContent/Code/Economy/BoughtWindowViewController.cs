namespace Larkmoor;

/// <summary>Shows what the player has received.</summary>
public sealed class BoughtWindowViewController : LMViewController
{
    /// <summary>The open one; none from the moment that it begins to close.</summary>
    public static BoughtWindowViewController? Instance { get; private set; }

    protected override void WhenDestroyed()
    {
        if (Instance == this) Instance = null;
        base.WhenDestroyed();
    }

    public override void Init()
    {
        Instance = this;
        base.Init();
    }

    public override void Close()
    {
        if (Instance == this) Instance = null;
        base.Close();
    }
}
