namespace Larkmoor;

/// <summary>What surrounds every game: clock, score, tools, pause.</summary>
public class HOMainPanelViewController : LMViewController
{
    /// <summary>Sets the tool buttons up, once counters and tools exist.</summary>
    public virtual void InitHints() { }

    /// <summary>Takes no more input: the last thing has been found.</summary>
    public virtual void DisconnectInputSink() { }

    /// <summary>Time was lost, or runs out.</summary>
    public virtual void TimerAlert() { }
}
