namespace Larkmoor.Frame;

/// <summary>Runs actions one after the other: the next begins when the present one is reported complete.</summary>
public sealed class CommandsQueue
{
    private readonly Queue<Action?> actions = [];

    public void Process(Action? action)
    {
        actions.Enqueue(action);
        if (actions.Count == 1) RunHead();
    }

    /// <summary>Called by the running action, or by whatever it started.</summary>
    public void Complete()
    {
        if (actions.Count > 0) actions.Dequeue();
        RunHead();
    }

    private void RunHead()
    {
        if (actions.TryPeek(out var head)) head?.Invoke();
    }
}
