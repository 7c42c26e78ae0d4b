namespace Larkmoor.UI;

/// <summary>Plays a sound while it is enabled: one of the catalogue, or a clip of its own.</summary>
public sealed class SoundPlayer : MonoBehaviourEx
{
    public string SoundGroupName = "", SoundName = "";
    public bool UseFade = true;
    public float TimeFadeIn = 1, TimeFadeOut = 1;
    public bool autoPlay = true, autoStop = true;
    public AudioClip? audioClip;

    /// <summary>Whether its own clip repeats.</summary>
    public bool loop;

    [NotAuthored] public SoundObject.SoundObjectReference soundObject { get; private set; } = SoundObject.SoundObjectReference.Empty;

    public void Play()
    {
        if (audioClip.Exists && !soundObject.IsAlive)
        {
            var own = new AudioManager.Sound { name = audioClip.Name, clip = audioClip, loop = loop };
            soundObject = own.Play(UseFade, TimeFadeIn);
            Unfollow();
            AudioManager.OnSoundVolumeChanged += FollowVolume;
            AudioManager.OnSoundToggled += FollowSwitch;
        }
        else if (SoundGroupName.Length > 0 && SoundName.Length > 0)
            soundObject = InstancesManager.AudioManager?.PlaySoundInGroup(SoundGroupName, SoundName, UseFade, TimeFadeIn) ?? SoundObject.SoundObjectReference.Empty;
    }

    public void StopSound()
    {
        if (UseFade) soundObject.Reference?.Stop(TimeFadeOut);
        else soundObject.Reference?.Stop();
    }

    protected override void WhenStarted()
    {
        if (autoPlay) Play();
    }

    protected override void WhenDisabled()
    {
        Unfollow();
        if (autoStop) StopSound();
    }

    // Its own clip is in no group, which would tell it of the player's options.
    private void FollowSwitch(bool enabled) => soundObject.Reference?.Sound?.Muted = !enabled;
    private void FollowVolume() => soundObject.Reference?.Sound?.Volume = InstancesManager.AudioManager!.SoundVolume;

    private void Unfollow()
    {
        AudioManager.OnSoundVolumeChanged -= FollowVolume;
        AudioManager.OnSoundToggled -= FollowSwitch;
    }
}

/// <summary>Names sounds that are loaded with its scene, so that the first of them is heard at once.</summary>
public sealed class SoundsPreloader : MonoBehaviourEx
{
    public List<PlaylistContainer.Sound> soundsToPreload = [];

    public static SoundsPreloader? Instance { get; private set; }

    protected override void WhenCreated()
    {
        base.WhenCreated();
        Instance = this;
    }

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        if (Instance == this) Instance = null;
    }
}
