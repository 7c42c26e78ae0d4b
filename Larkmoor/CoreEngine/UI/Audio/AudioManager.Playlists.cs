namespace Larkmoor.UI;

public sealed partial class AudioManager
{
    /// <summary>Seconds that music takes to fade at least, however fast the scene changes.</summary>
    private const float ShortestMusicFade = 1;

    /// <summary>The music that plays.</summary>
    [NotAuthored] public Playlist CurrentPlayList { get; private set; } = new();
    [NotAuthored] public PlaylistContainer PlaylistContainer { get; private set; } = null!;
    [NotAuthored] public SceneToPlaylistLinker PlaylistsLinker { get; private set; } = null!;

    /// <summary>Fades out the music that the next level does not go on with, and fetches its own.</summary>
    public void PreparePlaylistForNextLevel(int nextLevelId, bool useFading, float fadingTime)
    {
        // What fades out already does not go on: another level's music may be about to follow it.
        if (CurrentPlayList.State != Playlist.PlaylistState.WaitingForStop && PlaylistOf(nextLevelId) is { } next && CurrentPlayList.ContainsPlaylist(next)) return;
        FetchPlaylist(nextLevelId);
        SetFading(useFading, fadingTime);
        CurrentPlayList.Stop();
    }

    /// <summary>Reads a level's music in the background.</summary>
    public void FetchPlaylist(int levelId) => PlaylistOf(levelId)?.Tracks.ForEach(static track => track.Fetch());

    /// <summary>Starts the level's music unless it plays already.</summary>
    public void SwitchPlaylistToCurrentLevel(int levelID, bool useFading, float fadingTime)
    {
        if (PlaylistOf(levelID) is not { } found)
        {
            CurrentPlayList.Stop();
            return;
        }
        if (CurrentPlayList.State == Playlist.PlaylistState.Paused) CurrentPlayList.Play();
        else if (CurrentPlayList.CurPlaying.Reference is { } playing && CurrentPlayList.State != Playlist.PlaylistState.WaitingForStop) playing.UnPause();  // after a jingle
        else
        {
            SetFading(useFading, fadingTime);
            CurrentPlayList.ChangeAfterStop(found);
        }
    }

    /// <summary>Plays a short piece while the music waits. It ends when the scene is left.</summary>
    /// <param name="resumePreviousMusic">Whether the track begins again afterwards.</param>
    public SoundObject.SoundObjectReference PlayMusicInterruptive(Sound? sound, bool fade, float fadeTime, float pauseFadeTime, bool resumePreviousMusic)
    {
        var jingle = sound?.Play(fade, fadeTime) ?? SoundObject.SoundObjectReference.Empty;
        if (jingle.Reference is not { } playing) return jingle;
        CurrentPlayList.CurPlaying.Reference?.Pause(pauseFadeTime);
        LevelsManager.OnLevelStartEnding += End;
        LevelsManager.OnLevelEnding += End;  // a level that goes without its cover tells only this
        playing.OnSoundFinished += (_, _) =>
        {
            LevelsManager.OnLevelStartEnding -= End;
            LevelsManager.OnLevelEnding -= End;
            if (!resumePreviousMusic || CurrentPlayList.CurPlaying.Reference is not { } track) return;
            track.PauseImmediate();  // it may still be fading
            track.UnPause();
        };
        return jingle;

        void End()
        {
            if (fade) jingle.Reference?.Stop(fadeTime);
            else jingle.Reference?.Stop();
        }
    }

    private Playlist? PlaylistOf(int levelId) => PlaylistContainer.GetPlaylist(PlaylistsLinker.GetPlaylist(levelId));

    private void SetFading(bool useFading, float fadingTime)
    {
        CurrentPlayList.UseFading = useFading;
        if (useFading) CurrentPlayList.FadingTime = Math.Max(fadingTime, ShortestMusicFade);
    }
}
