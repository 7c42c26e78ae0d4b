namespace Larkmoor;

/// <summary>Plays music and effects.</summary>
public sealed class AudioManager : SceneComponent, ICoreManager
{
    public bool MusicEnabled { get; set; } = true;
    public bool SoundEnabled { get; set; } = true;
    public float MusicVolume { get; set; } = 1;
    public float SoundVolume { get; set; } = 1;

    public bool Init() => true;
    public void CleanUp() { }

    /// <summary>Plays one of a group's sounds once.</summary>
    public void PlaySoundInGroup(string groupName, string soundName) { }

    /// <summary>Fades out the music that the next level does not go on with.</summary>
    public void PreparePlaylistForNextLevel(int levelID, bool fade, float fadeTime) { }
    public void SwitchPlaylistToCurrentLevel(int levelID, bool fade, float fadeTime) { }
}
