namespace Larkmoor;

/// <summary>The list of what is sought.</summary>
public abstract class HOPanelViewController : LMViewController, IDisposable
{
    /// <summary>Where found things fly.</summary>
    public UIPanel? flyingPanel;

    public abstract UIWidget? FindControlByIndex(HOObject thing);
    public abstract void ToShow(HOObject thing);

    /// <summary>Dims the thing's name while it is out of view.</summary>
    public abstract void ToShadow(HOObject thing);
    public abstract void Dispose();
}
