namespace Larkmoor;

/// <summary>What surrounds every game: clock, score, tools, pause.</summary>
public class HOMainPanelViewController : LMViewController
{
    /// <summary>Holds the tools' buttons.</summary>
    public Table? HintArea;

    /// <summary>As wide as the screen.</summary>
    public UIWidget? screenArea;

    /// <summary>Sets the tool buttons up, once counters and tools exist.</summary>
    public virtual void InitHints() { }

    /// <summary>Takes no more input: the last thing has been found.</summary>
    public virtual void DisconnectInputSink() { }

    /// <summary>Time was lost, or runs out.</summary>
    public virtual void TimerAlert() { }
}
