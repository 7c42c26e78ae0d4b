namespace Larkmoor.UI;

public sealed partial class AudioManager
{
    public enum SoundState { None = 0, FadeIn = 1, Playing = 2, Paused = 3, FadeOut = 4 }
}

/// <summary>
/// One playback. All of them are made once and used again and again; whoever plays a sound gets a <see cref="SoundObjectReference"/>, which is dead
/// once the playback has ended.
/// </summary>
public sealed class SoundObject : MonoBehaviourEx
{
    public delegate void SoundFinishedDelegate(SoundObject sender, AudioManager.Sound? sound);

    private const int MusicPriority = 0, EffectPriority = 128;
    private static readonly Dictionary<string, string> objectNames = [];
    private static SoundObject[] pool = [];

    /// <summary>Raised once when the playback ends; by then all references to it are dead.</summary>
    public event SoundFinishedDelegate? OnSoundFinished;
    public event Action<SoundObject>? OnSoundDestroyed;

    private readonly Action stop, fadeOut, endFadeIn, endPause, endStop;
    private readonly Action<float> setFade;
    private AudioManager.SoundState nextState;
    private bool useFading, stopping;
    private float fadeTime = 3, toVolume = 1, delay, fTime, fadeFrom, fadeTo;
    private Routine? fadeRoutine;
    private int playback;  // counts what was played here, so that references know theirs

    public SoundObject()
    {
        // Made once: a delegate for each timer would be garbage for each sound.
        (stop, fadeOut, endFadeIn, endPause, endStop) = (Stop, FadeOut, OnFadeInComplete, () => OnFadeOutComplete(true), () => OnFadeOutComplete(false));
        setFade = share => Source.Volume = fadeFrom + (fadeTo - fadeFrom) * share;
    }

    public int ID { get; private set; } = -1;
    public AudioManager.Sound? Sound { get; private set; }
    public AudioSource Source { get; private set; } = null!;
    public AudioManager.SoundState State { get; private set; }

    /// <summary>In use: an inactive one is free.</summary>
    public bool IsAlive => this.Exists && SceneObject.Active;

    private float sourceTime => Sound is null ? 0 : Source.Seconds;
    private float sourceLength => Sound?.clip is { Exists: true } clip ? clip.Length : 0;

    /// <summary>A handle to one playback.</summary>
    public sealed class SoundObjectReference(SoundObject? soundObject)
    {
        private readonly int playback = soundObject?.playback ?? 0;

        public static SoundObjectReference Empty => new(null);

        /// <summary>The place in the pool, or -1 when the playback has ended.</summary>
        public int referenceID => soundObject is not null && soundObject.playback == playback ? soundObject.ID : -1;
        public bool IsAlive => referenceID != -1;
        public SoundObject? Reference => IsAlive ? soundObject : null;
    }

    public static void InitPool(int size, SceneObject root)
    {
        if (pool.Length > 0 && pool[0].Exists && pool[0].Transform.Parent == root.Transform) return;
        pool = new SoundObject[size];
        for (var i = 0; i < size; i++)
        {
            pool[i] = CreateEmpty(root);
            pool[i].ID = i;
        }
    }

    public static SoundObject CreateEmpty(SceneObject root)
    {
        var item = new SceneObject("Empty", root);
        item.Add<AudioSource>();
        return item.Add<SoundObject>();
    }

    /// <summary>The first free one; none when all are in use.</summary>
    public static SoundObject? GetSoundObject(string soundName)
    {
        foreach (var free in pool)
        {
            if (free.IsAlive || !free.Exists) continue;
            if (!objectNames.TryGetValue(soundName, out var name)) objectNames[soundName] = name = "Sound_" + soundName;
            free.SceneObject.Name = name;
            free.SceneObject.Active = true;
            return free;
        }
        return null;
    }

    public static void DestroySoundObject(SoundObject item)
    {
        item.SceneObject.Name = "Empty";
        item.SceneObject.Active = false;
    }

    public static int GetActiveSoundsAmount() => pool.Count(static s => s.IsAlive);

    /// <summary>All playbacks, free ones included, for whoever shows what goes on.</summary>
    public static IReadOnlyList<SoundObject> Pool => pool;

    /// <summary>Ends all effects without telling anybody.</summary>
    public static void CleanUp()
    {
        foreach (var item in pool)
            if (item is { IsAlive: true, Sound.soundType: not AudioManager.SoundType.Music }) item.DestroySound(false);
    }

    public void Init(AudioManager.Sound sound, bool fade, float fadingTime)
    {
        InitSource(sound);
        InitParameters(fade, fadingTime, 0);
    }

    public void InitSource(AudioManager.Sound sound)
    {
        Sound = sound;
        Source.Clip = sound.clip;
        Source.Loop = sound.loop;
        Source.Play();
    }

    /// <summary>Volume, fading and the end by itself, from a place in the clip on.</summary>
    public void InitParameters(bool fade, float fadingTime, float timeOffset)
    {
        (useFading, fadeTime) = (fade, fadingTime);
        Source.Seconds = timeOffset;
        if (InstancesManager.AudioManager is { } manager)
        {
            var isMusic = Sound?.soundType == AudioManager.SoundType.Music;
            toVolume = isMusic ? manager.MusicVolume : manager.SoundVolume;
            Source.Mute = !(isMusic ? manager.MusicEnabled : manager.SoundEnabled);
            Source.Priority = isMusic ? MusicPriority : EffectPriority;
        }
        if (useFading && fadeTime > 0)
        {
            Source.Volume = 0;
            CalcFadingTime(fadeTime);
            FadeIn();
            return;
        }
        Source.Volume = toVolume;
        State = AudioManager.SoundState.Playing;
        if (Sound is { loop: false }) CallOnce(stop, sourceLength - sourceTime);
    }

    /// <summary>A new volume, which a running fade-in then leads to.</summary>
    internal void SetVolume(float volume)
    {
        toVolume = volume;
        if (State == AudioManager.SoundState.FadeIn) fadeTo = volume;
        else if (State == AudioManager.SoundState.FadeOut) fadeFrom = Math.Min(fadeFrom, volume);
        else Source.Volume = volume;
    }

    public void Pause(float fadingTime)
    {
        if (State == AudioManager.SoundState.Paused) return;
        if (fadingTime == 0)
        {
            PauseImmediate();
            return;
        }
        (useFading, fadeTime) = (true, fadingTime);
        CalcFadingTime(sourceTime);
        FadeOut(pause: true);
    }

    public void Pause()
    {
        if (useFading) Pause(fadeTime);
        else PauseImmediate();
    }

    /// <summary>Holds the playback, with all that would end it; one that is being stopped goes on to its end.</summary>
    public void PauseImmediate()
    {
        if (State == AudioManager.SoundState.Paused || stopping) return;
        CancelFades();
        CancelEnds();
        Hold();
    }

    /// <summary>Plays the clip again from its beginning.</summary>
    public void UnPause()
    {
        if (State != AudioManager.SoundState.Paused) return;
        Source.Play();
        InitParameters(useFading, fadeTime, 0);
    }

    public void Stop(float fadingTime)
    {
        if (fadingTime == 0)
        {
            DestroySound(true);
            return;
        }
        (useFading, fadeTime) = (true, fadingTime);
        CalcFadingTime(sourceTime);
        FadeOut(pause: false);
    }

    public void Stop()
    {
        if (useFading) Stop(fadeTime);
        else DestroySound(true);
    }

    public void Replay()
    {
        CancelFades();
        CancelEnds();
        State = nextState = AudioManager.SoundState.None;
        Source.Play();
        InitParameters(useFading, fadeTime, 0);
    }

    public void FadeIn()
    {
        if (!Source.Playing || fadeTime <= 0 || State is not (AudioManager.SoundState.None or AudioManager.SoundState.Paused)) return;
        Fade(toVolume, fadeTime, endFadeIn);
        (State, nextState) = (AudioManager.SoundState.FadeIn, AudioManager.SoundState.Playing);
    }

    public void FadeOut() => FadeOut(pause: false);

    public void FadeOut(bool pause)
    {
        if (!Source.Playing)
        {
            // Sound runs on while the game's time stands still: the clip was over before its timer came.
            (State, nextState) = (AudioManager.SoundState.FadeOut, AudioManager.SoundState.None);
            OnFadeOutComplete(false);
            return;
        }
        if (fTime <= 0) return;
        CancelFades();
        if (State is AudioManager.SoundState.None or AudioManager.SoundState.Paused) return;
        stopping = !pause;
        fadeRoutine = StartRoutine(FadeOutAtFrameEnd(pause));
    }

    /// <summary>How long a fade-out can be, and how long it is until then, when so much of the clip is over.</summary>
    public void CalcFadingTime(float elapsed)
    {
        fTime = fadeTime;
        delay = sourceLength - fadeTime - elapsed;
        if (delay < 0) (delay, fTime) = (0, Math.Max(sourceLength - elapsed, 0));
    }

    /// <summary>Ends the playback and gives the object back to the pool.</summary>
    public void DestroySound(bool raiseCallback)
    {
        if (!this.Exists) return;
        var (sound, finished, destroyed) = (Sound, OnSoundFinished, OnSoundDestroyed);
        CancelFades();
        CancelEnds();
        Source.Stop();
        playback++;  // all references are dead before anybody hears of it
        OnSoundDestroyed = null;
        Guard.Each(destroyed, this);
        if (raiseCallback) Tell(finished, sound);
        sound?.OnPlayingSourceDestroyed(this);
        Source.Clip = null;
        Sound = null;
        State = nextState = AudioManager.SoundState.None;
        OnSoundFinished = null;
        DestroySoundObject(this);
    }

    public void OnManagerDestroyed()
    {
        OnSoundFinished = null;
        Sound = null;
    }

    protected override void WhenCreated()
    {
        base.WhenCreated();
        Source = SceneObject.Need<AudioSource>();
        SceneObject.Active = false;
    }

    /// <summary>A clip that is over ends the playback, even if its timer is late: the game's time may have stood still, or a scene took long to load.</summary>
    protected override void EachFrame()
    {
        if (State == AudioManager.SoundState.Playing && !Source.Playing && !Source.Paused) DestroySound(true);
    }

    private void Tell(SoundFinishedDelegate? handlers, AudioManager.Sound? sound)
    {
        foreach (var handler in Delegate.EnumerateInvocationList(handlers))
        {
            try { handler(this, sound); }
            catch (Exception e) { Log.Exception(e); }
        }
    }

    private IEnumerator<Wait> FadeOutAtFrameEnd(bool pause)
    {
        yield return Wait.FrameEnd;
        Fade(0, fTime, pause ? endPause : endStop);
        (State, nextState) = (AudioManager.SoundState.FadeOut, pause ? AudioManager.SoundState.Paused : AudioManager.SoundState.None);
        CancelEnds();
    }

    private void Fade(float volume, float seconds, Action done)
    {
        (fadeFrom, fadeTo) = (Source.Volume, volume);
        Tweens.Value(SceneObject, 0f, 1f, seconds, setFade).Unscaled().SurviveClear().OnDone(done);
    }

    private void OnFadeInComplete()
    {
        if (nextState == AudioManager.SoundState.FadeOut)
        {
            State = AudioManager.SoundState.Playing;
            FadeOut(pause: false);
        }
        if (nextState != AudioManager.SoundState.Playing) return;
        if (Sound is { loop: false })
        {
            CalcFadingTime(sourceTime);
            if (delay <= 0)
            {
                DestroySound(true);
                return;
            }
            CallOnce(fadeOut, delay);
        }
        (State, nextState) = (AudioManager.SoundState.Playing, AudioManager.SoundState.FadeOut);
    }

    private void OnFadeOutComplete(bool pause)
    {
        if (pause) Hold();
        else DestroySound(true);
    }

    private void Hold()
    {
        Source.Pause();
        (State, nextState) = (AudioManager.SoundState.Paused, AudioManager.SoundState.FadeIn);
        CancelCall(stop);
    }

    private void CancelFades()
    {
        Tweens.Cancel(SceneObject);
        fadeRoutine?.Stop();
        fadeRoutine = null;
        stopping = false;
    }

    private void CancelEnds()
    {
        CancelCall(stop);
        CancelCall(fadeOut);
    }

    private void CallOnce(Action method, float seconds)
    {
        CancelCall(method);
        CallLater(method, seconds);
    }
}
