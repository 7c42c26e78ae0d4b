/*
 * Keeps the player's switches and volumes for music and effects, and passes play requests from a
 * group to a sound, which takes a free SoundObject from a shared pool. That object reads switch
 * and volume from the manager as it starts, while later changes travel through the groups to
 * playbacks already running. Init has to come before playing: it copies the options, builds the
 * playlists, fills the pool and subscribes to level and press events. WhenDestroyed takes those
 * subscriptions back and detaches the playbacks.
 */
namespace Larkmoor.UI;

/// <summary>
/// Plays music and effects. Its template lists all sounds in groups; what is played is picked by the group's name and the sound's, and the
/// answer is a reference to that one playback.
/// </summary>
public sealed partial class AudioManager : SceneComponent, ICoreManager
{
    /// <summary>
    /// The type, not the group, decides which switch and volume apply. It also sets the source's
    /// priority, and CleanUp ends idle playbacks of effects but not of music.
    /// </summary>
    public enum SoundType { Music = 0, SoundFX = 1 }

    public static event Action<bool>? OnMusicToggled, OnSoundToggled;
    public static event Action? OnMusicVolumeChanged, OnSoundVolumeChanged;

    public SoundGroup[] soundGroups = [];
    private bool musicEnabled = true, soundEnabled = true;
    private float musicVolume = 1, soundVolume = 1;

    public bool MusicEnabled
    {
        get => musicEnabled;
        set
        {
            if (musicEnabled == value) return;
            // Stored before anything is told, because handlers and playbacks that start from now
            // on read the property.
            musicEnabled = value;
            EnableSound(SoundType.Music, value);
            Guard.Each(OnMusicToggled, value);
        }
    }

    public bool SoundEnabled
    {
        get => soundEnabled;
        set
        {
            if (soundEnabled == value) return;
            soundEnabled = value;
            EnableSound(SoundType.SoundFX, value);
            Guard.Each(OnSoundToggled, value);
        }
    }

    public float MusicVolume
    {
        get => musicVolume;
        set
        {
            if (musicVolume == value) return;
            // SetVolume stores the field itself; called directly, it changes the volume without
            // raising the event.
            SetVolume(SoundType.Music, value);
            Guard.Each(OnMusicVolumeChanged);
        }
    }

    public float SoundVolume
    {
        get => soundVolume;
        set
        {
            if (soundVolume == value) return;
            SetVolume(SoundType.SoundFX, value);
            Guard.Each(OnSoundVolumeChanged);
        }
    }

    public bool Init()
    {
        // Fills the fields, not the properties, so that loading the options raises no change
        // events.
        var options = OptionsData.Instance;
        (musicEnabled, musicVolume, soundEnabled, soundVolume) = (options.MusicEnabled, options.MusicVolume, options.SoundEnabled, options.SoundVolume);
        foreach (var group in soundGroups)
            foreach (var sound in group.sounds)
                if (sound.preloaded) sound.Preload();
        PlaylistContainer = SceneObject.Need<PlaylistContainer>();
        // Looks up each track through GetSound, so soundGroups must be filled by now.
        PlaylistContainer.Init(this);
        PlaylistsLinker = SceneObject.Need<SceneToPlaylistLinker>();
        var listeners = new List<AudioListener>();
        Scenes.AllOf(listeners);
        if (listeners.Count == 0) SceneObject.Need<AudioListener>();
        // The pool's size limits how many sounds play at once; when all objects are in use, Play
        // returns an empty reference.
        SoundObject.InitPool(Audio.RealVoices, SceneObject);
        LevelsManager.OnLevelLoaded += PreloadLevel;
        UIEvents.AnyPress += Tap;
        return true;
    }

    public void EnableSound(SoundType type, bool enable)
    {
        // Groups store muting, the opposite of enabling, hence the negation.
        foreach (var group in soundGroups) group.Mute(type, !enable);
    }

    public void SetVolume(SoundType type, float volume)
    {
        foreach (var group in soundGroups) group.SetVolume(type, volume);
        if (type == SoundType.Music) musicVolume = volume;
        else soundVolume = volume;
    }

    public SoundGroup? GetGroup(string groupName) => Array.Find(soundGroups, g => g.name == groupName);
    public Sound? GetSound(string groupName, string soundName) => GetGroup(groupName)?.GetSound(soundName);

    /// <summary>Plays a sound once, or for ever when it loops. The reference is empty when nothing plays.</summary>
    /// <param name="fade">Whether it begins and ends softly.</param>
    public SoundObject.SoundObjectReference PlaySoundInGroup(string groupName, string soundName, bool fade = false, float fadeTime = 0)
    {
        foreach (var group in soundGroups)
        {
            if (group.name != groupName) continue;
            // The sound found by name keeps the turn: with two variants it counts 0 to 2 and moves
            // on by 1 or 2, so from 2 a step of 1 leads to 0, the sound itself.
            if (group.GetSound(soundName) is { } sound) return sound.NextTurn(group).Play(fade, fadeTime);
            Log.Error($"Failed to play {groupName} {soundName}");
            break;
        }
        // An unknown group ends here without a log entry, unlike an unknown sound.
        return SoundObject.SoundObjectReference.Empty;
    }

    public void PlaySoundInGroupNextFrame(string groupName, string soundName) =>
        Tweens.AfterFrames(SceneObject, 1, () => PlaySoundInGroup(groupName, soundName));

    /// <summary>Loads the sounds that the scene asks for.</summary>
    public void Preload()
    {
        if (!SoundsPreloader.Instance.Exists) return;
        foreach (var sound in SoundsPreloader.Instance.soundsToPreload) GetSound(sound.Group, sound.Name)?.Preload();
    }

    /// <summary>At a scene's end: forgets clips that nobody plays.</summary>
    public void CleanUp()
    {
        foreach (var group in soundGroups) group.CleanUp();
    }

    /// <summary>Names of all sounds by those of their groups.</summary>
    public Dictionary<string, List<string>> GetNames()
    {
        var names = new Dictionary<string, List<string>>();
        // Of groups with the same name only the first is listed, which is also the one GetGroup
        // finds.
        foreach (var group in soundGroups) names.TryAdd(group.name, [.. group.sounds.Select(s => s.name)]);
        return names;
    }

    protected override void WhenDestroyed()
    {
        // These events are static and would otherwise keep calling a destroyed manager.
        LevelsManager.OnLevelLoaded -= PreloadLevel;
        UIEvents.AnyPress -= Tap;
        // Clears the finish handlers of running playbacks, so ending the current track below does
        // not start another.
        foreach (var group in soundGroups) group.OnDestroy();
        CurrentPlayList.OnDestroy();
    }

    /// <summary>Plays the sound of a tap when a button or switch is pressed.</summary>
    private void Tap(SceneObject item, bool pressed)
    {
        if (pressed && (item.Get<Button>() is { Enabled: true } || item.Get<Toggle>() is { Enabled: true })) PlaySoundInGroupNextFrame("Sounds", "tap");
    }

    private void PreloadLevel(LevelsManager.Level level) => Preload();
}
