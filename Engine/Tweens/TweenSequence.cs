namespace Engine;

/// <summary>Tweens one after the other, some beside each other; no frame is lost between them.</summary>
public sealed class TweenSequence
{
    private readonly List<List<Func<Tween>>> steps = [];
    private readonly List<Tween> current = [];
    private int next, unfinished, round;

    public bool Running { get; private set; }

    public TweenSequence Append(Func<Tween> step)
    {
        steps.Add([step]);
        return this;
    }

    /// <summary>Runs beside the step added last; the next one waits for both.</summary>
    public TweenSequence With(Func<Tween> beside)
    {
        if (steps.Count == 0) return Append(beside);
        steps[^1].Add(beside);
        return this;
    }

    public TweenSequence Pause(float s) => Append(() => Tweens.AfterSeconds(null, s, static () => { }));
    public TweenSequence Call(Action a) => Append(() => Tweens.AfterSeconds(null, 0, a));

    public void Start()
    {
        Cancel();
        Running = true;
        next = 0;
        StartNext();
    }

    /// <summary>Ends what is running; on completing, the end actions of the current step run.</summary>
    public void Cancel(bool complete = false)
    {
        Running = false;
        round++;
        foreach (var tween in current.ToArray()) Tweens.Cancel(tween.Id, complete);
        current.Clear();
    }

    /// <summary>Cancels and empties the sequence for new use.</summary>
    public void Reset()
    {
        Cancel();
        steps.Clear();
    }

    private void StartNext()
    {
        current.Clear();
        if (next >= steps.Count)
        {
            Running = false;
            return;
        }
        var step = steps[next++];
        var mine = round;
        unfinished = step.Count;
        foreach (var make in step)
        {
            var tween = make();
            tween.Follow = leftOver => StepDone(leftOver, mine);
            current.Add(tween);
        }
    }

    private void StepDone(float leftOver, int mine)
    {
        if (mine != round || --unfinished > 0) return;
        StartNext();
        foreach (var tween in current.ToArray())
            if (tween.Running && mine == round) Tweens.Advance(tween, leftOver);
    }
}
