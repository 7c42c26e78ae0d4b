namespace Engine;

/// <summary>A running change over time. Its settings can be chained until it begins.</summary>
public sealed class Tween
{
    public const int Endless = -1;

    private readonly Motion motion;
    private readonly float seconds;
    private Easing easing;
    private float overshoot, delay, elapsed;
    private int delayFrames, playsLeft = 1;
    private bool back, begun, turned;
    private Action? started, done;

    internal Tween(EngineObject? owner, float seconds, Motion motion, int id)
    {
        (Owner, this.seconds, this.motion, Id) = (owner, Math.Max(seconds, 0), motion, id);
        HasOwner = owner is not null;
    }

    /// <summary>Unique in a run and never negative; -1 stands for none.</summary>
    public int Id { get; }
    public bool Running { get; internal set; } = true;

    internal int BornIn { get; } = Clock.Frame;
    internal EngineObject? Owner { get; }
    internal bool HasOwner { get; }
    internal bool Paused, Survives, IsUnscaled;

    /// <summary>Hears of the end with the time that was left over, so that a sequence loses none.</summary>
    internal Action<float>? Follow;

    public Tween Ease(Easing e, float overshoot = 1.70158f)
    {
        (easing, this.overshoot) = (e, overshoot);
        return this;
    }

    public Tween DelaySeconds(float s) { delay = s; return this; }
    public Tween DelayFrames(int n) { delayFrames = n; return this; }

    /// <summary>Plays a number of times, each from the start value.</summary>
    public Tween Repeat(int times) { playsLeft = times; return this; }

    /// <summary>Plays whole rounds, out and back, so that it ends where it began.</summary>
    public Tween PingPong(int rounds)
    {
        playsLeft = rounds == Endless ? Endless : rounds * 2;
        back = true;
        return this;
    }

    /// <summary>Runs on while the game's time stands still.</summary>
    public Tween Unscaled(bool on = true) { IsUnscaled = on; return this; }

    /// <summary>Goes on when the tweens of an ending scene are cleared.</summary>
    public Tween SurviveClear(bool on = true) { Survives = on; return this; }
    public Tween OnStart(Action a) { started += a; return this; }

    /// <summary>Runs once, after all repeats; not when cancelled or when the object is gone.</summary>
    public Tween OnDone(Action a) { done += a; return this; }

    internal void Complete() => Guard.Run(done);

    internal void Advance(float delta)
    {
        if (!begun)
        {
            if (delayFrames > 0 && Clock.Frame < BornIn + delayFrames) return;
            if (delay > 0)
            {
                delay -= delta;
                if (delay > 0) return;
                delta = -delay;
                delay = 0;
            }
            begun = true;
            motion.Begin();
            Guard.Run(started);
            if (!Running) return;
        }
        elapsed += delta;
        while (elapsed >= seconds)
        {
            if (playsLeft > 0) playsLeft--;
            if (playsLeft == 0)
            {
                motion.Apply(Share(1));
                Running = false;
                Complete();
                if (Follow is not null) Follow(elapsed - seconds);
                return;
            }
            elapsed -= seconds;
            turned = back && !turned;
            if (seconds <= 0) break;  // an endless one without length plays once a frame
        }
        motion.Apply(Share(seconds > 0 ? elapsed / seconds : 1));
    }

    private float Share(float t) => Easings.At(easing, turned ? 1 - t : t, overshoot);
}

/// <summary>What a tween changes.</summary>
internal abstract class Motion
{
    /// <summary>Reads the start values.</summary>
    internal virtual void Begin() { }
    internal abstract void Apply(float share);
}
