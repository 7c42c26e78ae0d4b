namespace Engine;

public enum ClipEnd { Repeat, Stop, TurnBack }

public sealed record SpriteFrame
{
    public SpriteCollection? Collection;
    public string Sprite = "";
}

/// <summary>Pictures that follow each other.</summary>
public sealed class SpriteClip
{
    public string Name = "";
    public float FramesPerSecond = 12;
    public ClipEnd End;
    public List<SpriteFrame> Frames = [];
}

/// <summary>Clips that belong together, as content holds them.</summary>
public sealed class SpriteClips : DataAsset
{
    public List<SpriteClip> Clips = [];
}

/// <summary>Shows clips on the sprite of the same object. Scaled time.</summary>
public sealed class FlipBook : SceneComponent
{
    private SceneSprite? sprite;
    private float position;  // in frames since the clip's start

    [Authored] public SpriteClips? Library { get; set; }

    /// <summary>Plays as soon as the object is there.</summary>
    [Authored] public SpriteClip? DefaultClip { get; set; }

    public SpriteClip? Clip { get; private set; }
    public bool Playing { get; private set; }
    public int CurrentFrame { get; private set; }

    /// <summary>A clip that does not repeat has shown its last picture.</summary>
    public event Action<FlipBook>? Finished;

    public SpriteClip? Find(string name) => Library?.Clips.Find(c => c.Name == name);

    public void Play(SpriteClip c) => PlayFrom(c, 0);

    public void PlayFrom(SpriteClip c, int frame)
    {
        Clip = c;
        position = frame;
        Playing = c.Frames.Count > 0;
        Show(frame);
    }

    public void Pause() => Playing = false;
    public void Resume() => Playing = Clip is not null;

    /// <summary>Ends the clip; its picture stays.</summary>
    public void Stop()
    {
        Playing = false;
        Clip = null;
    }

    protected override void WhenCreated()
    {
        if (Clip is null && DefaultClip is not null) Play(DefaultClip);
    }

    private protected override void EachAnimationStep()
    {
        if (!Playing || Clip is not { Frames.Count: > 0 } clip) return;
        position += Clock.Delta * clip.FramesPerSecond;
        var (frame, count) = ((int)position, clip.Frames.Count);
        if (clip.End is ClipEnd.Stop && frame >= count)
        {
            Show(count - 1);
            Playing = false;
            foreach (var handler in Delegate.EnumerateInvocationList(Finished)) Guard.Run(handler, this);
            return;
        }
        if (clip.End is ClipEnd.TurnBack && count > 1)
        {
            frame %= count * 2 - 2;
            if (frame >= count) frame = count * 2 - 2 - frame;
        }
        Show(frame % count);
    }

    private void Show(int frame)
    {
        CurrentFrame = frame;
        if (Clip is null || frame >= Clip.Frames.Count) return;
        sprite ??= this.Get<SceneSprite>();
        var next = Clip.Frames[frame];
        sprite?.Show(next.Collection ?? sprite.Collection, next.Sprite);
    }
}
