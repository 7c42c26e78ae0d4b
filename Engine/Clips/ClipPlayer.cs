namespace Engine;

/// <summary>Plays an animation clip on its object. Enabled, it begins with the default state. Scaled time.</summary>
public sealed class ClipPlayer : SceneComponent
{
    private readonly Dictionary<ClipState, ClipBinding> bindings = [];
    private readonly Func<bool> goesOn;
    private AnimationClip? clip;
    private ClipState? state;
    private float time, called;
    private int run, running;  // a called method may begin something else or end it all

    public ClipPlayer() => goesOn = () => run == running && ActiveAndEnabled;

    [Authored]
    public AnimationClip? Clip
    {
        get => clip;
        set
        {
            if (clip == value) return;
            (clip, state, Playing) = (value, null, false);
            bindings.Clear();
            if (ActiveAndEnabled) Play();
        }
    }

    /// <summary>How fast the clip plays: 1 is as authored, 0 holds it.</summary>
    [Authored] public float Speed { get; set; } = 1;
    public bool Playing { get; private set; }

    /// <summary>Seconds that the current state takes.</summary>
    public float Length => state?.Seconds ?? 0;

    /// <summary>How far the state has come, from 0 to 1. Setting it shows that moment and calls no method.</summary>
    public float Position
    {
        get => Length > 0 ? time / Length : 0;
        set
        {
            state ??= Default;
            time = called = Math.Clamp(value, 0, 1) * Length;
            Show();
        }
    }

    private ClipState? Default => clip is { States: [var first, ..] } ? first : null;

    /// <summary>Plays a state, or the default one, from its start. An unknown one changes nothing.</summary>
    public void Play(string? name = null)
    {
        if (clip is null) return;
        if ((name is null ? Default : clip.States.Find(s => s.Name == name)) is { } next) Begin(next);
        else clip.Miss($"state '{name}'");
    }

    /// <summary>Back to the start of the state; playing or not stays as it is.</summary>
    public void Rewind()
    {
        run++;
        (time, called) = (0, -1);
        Show();
    }

    /// <summary>Ends the state where it is.</summary>
    public void Stop()
    {
        run++;
        Playing = false;
    }

    /// <summary>Raising a flag leads to the state authored for it, lowering it from there to the default state.</summary>
    public void SetFlag(string name, bool on)
    {
        if (clip is null) return;
        if (clip.States.Find(s => s.Flag == name) is not { } flagged) clip.Miss($"state for the flag '{name}'");
        else if (on != (state == flagged) && (on ? flagged : Default) is { } next) Begin(next);
    }

    protected override void WhenEnabled() => Play();

    private protected override void EachAnimationStep()
    {
        if (!Playing || state is null) return;
        time += Clock.Delta * Math.Max(Speed, 0);
        running = run;
        while (state.Loop && time >= Length && Length > 0)
        {
            Binding.Call(called, Length, goesOn);
            if (!goesOn()) return;
            time -= Length;
            called = -1;
        }
        var ended = !state.Loop && time >= Length;
        if (ended) time = Length;
        Show();
        var from = called;
        called = time;
        Binding.Call(from, time, goesOn);
        if (!ended || !goesOn()) return;
        if (state.Next == "") Playing = false;
        else Play(state.Next);
    }

    private ClipBinding Binding => bindings.TryGetValue(state!, out var known) ? known : bindings[state!] = new ClipBinding(state!, SceneObject, clip!);

    private void Begin(ClipState next)
    {
        (state, Playing) = (next, true);
        Rewind();
    }

    private void Show()
    {
        if (state is not null) Binding.Apply(time);
    }
}
