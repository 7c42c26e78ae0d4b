namespace Engine;

/// <summary>Plays one clip at a time. It stops when its object is deactivated or goes.</summary>
public sealed class AudioSource : SceneComponent
{
    private AudioClip? clip;
    private float seconds, share = 1;
    private int voice;
    private bool begun;
    private VoiceState told;

    /// <summary>A missing clip is silence. Another one ends what is playing.</summary>
    [Authored]
    public AudioClip? Clip
    {
        get => clip;
        set
        {
            if (clip == value) return;
            Stop();
            clip = value;
        }
    }

    [Authored] public bool Loop { get; set; }
    [Authored] public float Volume { get; set; } = 1;
    [Authored] public bool Mute { get; set; }

    /// <summary>0 is the highest. When more sources play than there are voices, the lower ones go on unheard.</summary>
    [Authored] public int Priority { get; set; } = 128;

    public bool Playing => Busy && !Paused;

    /// <summary>Whether it has one of the <see cref="Audio.RealVoices"/> at the moment.</summary>
    public bool Heard => voice != 0;

    /// <summary>How far the clip has been played; can be set while it plays.</summary>
    public float Seconds
    {
        get => clip.Exists ? Math.Min(seconds, clip.Length) : 0;
        set
        {
            seconds = Math.Max(value, 0);
            Silence();
        }
    }

    public int Sample
    {
        get => clip.Exists ? (int)(Seconds * clip.Rate) : 0;
        set => Seconds = clip.Exists ? (float)value / clip.Rate : 0;
    }

    /// <summary>Playing or paused.</summary>
    internal bool Busy { get; private set; }

    /// <summary>It was started in this frame.</summary>
    internal bool Beginning => Busy && !begun;

    /// <summary>Held, and not over.</summary>
    public bool Paused { get; private set; }

    /// <summary>Plays the clip from its start.</summary>
    public void Play()
    {
        Stop();
        if (!clip.Exists || Gone || !Enabled || !SceneObject.ActiveInScene) return;
        (Busy, begun) = (true, false);
        share = Audio.Enter(this, clip);
    }

    public void Pause() => Paused = Busy;
    public void Resume() => Paused = false;

    public void Stop()
    {
        Silence();
        (Busy, Paused, seconds) = (false, false, 0);
    }

    private protected override void Switched(bool on)
    {
        if (!on) Stop();
    }

    /// <summary>Lets time pass and ends what is over.</summary>
    internal void Advance(float passed)
    {
        if (!Busy) return;
        if (!clip.Exists)
        {
            Stop();
            return;
        }
        if (Paused) return;
        if (!begun)
        {
            begun = true;  // its time counts from now, when it gets its voice
            return;
        }
        seconds += passed;
        // What is heard ends by itself, a little after the clock says so.
        var over = Heard ? !BackEnd.Sound.Playing(voice) : seconds >= clip.Length;
        if (!Loop || clip.Length <= 0)
        {
            if (over) Stop();
            return;
        }
        seconds %= clip.Length;
    }

    /// <summary>Takes a voice, or tells the one it has what has changed.</summary>
    internal void Sound(bool suspended)
    {
        var state = new VoiceState(Mute ? 0 : Math.Clamp(Volume, 0, 1) * share, Loop, Paused || suspended, 0);
        if (Loop != told.Loop) Silence();  // a voice keeps its kind
        if (!Heard) voice = BackEnd.Sound.Start(clip!.File, state with { StartSeconds = seconds });
        else if (state != told) BackEnd.Sound.Update(voice, state);
        told = state;
    }

    /// <summary>Gives the voice back; the source may go on unheard.</summary>
    internal void Silence()
    {
        if (Heard) BackEnd.Sound.Stop(voice);
        voice = 0;
    }
}
