namespace Larkmoor.UI;

/// <summary>The playlists as they are written down; it sits beside the audio manager.</summary>
public sealed class PlaylistContainer : MonoBehaviourEx
{
    public const string CurrentName = "Current", NoneName = "None";

    /// <summary>Names a sound of the catalogue.</summary>
    public sealed class Sound
    {
        public string Name = "", Group = "";
    }

    public sealed class Playlist
    {
        public string Name = "";
        public List<Sound> Tracks = [];
        public bool Loop = true, Shuffle;
    }

    public List<Playlist> PlaylistsData = [];
    private AudioManager audioMgr = null!;

    [NotAuthored] public List<AudioManager.Playlist> Playlists { get; private set; } = [];

    public void Init(AudioManager manager)
    {
        audioMgr = manager;
        Playlists = PlaylistsData.ConvertAll(data => new AudioManager.Playlist(data.Tracks.Select(track => Find(data, track)).OfType<AudioManager.Sound>())
        {
            Name = data.Name, Repeat = data.Loop, Shuffling = data.Shuffle,
        });
    }

    /// <summary>By its name; "Current" is the one that plays.</summary>
    public AudioManager.Playlist? GetPlaylist(string playlistName)
    {
        if (playlistName == CurrentName) return audioMgr.CurrentPlayList;
        var i = PlaylistsData.FindIndex(data => data.Name == playlistName);
        return i < 0 ? null : Playlists[i];
    }

    public List<string> GetPlaylists() => PlaylistsData.ConvertAll(data => data.Name);
    public List<string> GetPlaylistsNone() => [NoneName, .. GetPlaylists(), CurrentName];

    private AudioManager.Sound? Find(Playlist list, Sound track)
    {
        var found = audioMgr.GetSound(track.Group, track.Name);
        if (found is null) Log.Error($"The playlist {list.Name} has no sound {track.Group} {track.Name}");
        return found;
    }
}

/// <summary>Says which playlist belongs to which level; it sits beside the audio manager.</summary>
public sealed class SceneToPlaylistLinker : MonoBehaviourEx
{
    public sealed class MusicLink
    {
        public int levelID;
        public string playlist = "", levelPath = "";

        /// <summary>Played instead when the lights are out in the level's round.</summary>
        public string atNight = "";
    }

    public MusicLink[] links = [];

    /// <summary>Whether the lights are out in the round that is played.</summary>
    internal static Func<bool> IsNight { get; set; } = static () => false;

    public MusicLink? GetLink(int levelID) => Array.Find(links, link => link.levelID == levelID);

    public string GetPlaylist(int levelID)
    {
        if (GetLink(levelID) is not { } link) return "";
        return link.atNight.Length > 0 && IsNight() ? link.atNight : link.playlist;
    }
}

/// <summary>Changes to a playlist when its scene starts.</summary>
public sealed class PlaylistStarter : MonoBehaviourEx
{
    public string playlistName = "Intro";

    protected override void WhenStarted()
    {
        if (InstancesManager.AudioManager is not { } manager || manager.PlaylistContainer.GetPlaylist(playlistName) is not { } list) return;
        if (!manager.CurrentPlayList.IsPlaying(list)) manager.CurrentPlayList.ChangePlaylist(list);
    }
}
