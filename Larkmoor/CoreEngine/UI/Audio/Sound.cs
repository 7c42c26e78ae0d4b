namespace Larkmoor.UI;

public sealed partial class AudioManager
{
    /// <summary>One sound of the catalogue, and where it is playing.</summary>
    public sealed class Sound : IComparable<Sound>
    {
        public string name = "NewSound";
        public SoundType soundType = SoundType.SoundFX;
        public AudioClip? clip;
        public bool loop;

        /// <summary>Whether the sound is not begun again while it plays.</summary>
        public bool singleton;

        /// <summary>Loaded with the game; kept for good only when it is immortal, too.</summary>
        public bool preloaded, immortal;

        /// <summary>Where the clip comes from when it is needed.</summary>
        [AssetPath(typeof(AudioClip))] public string path = "";

        /// <summary>Others of its group that take turns with it: what is heard often would tire.</summary>
        public string[] variants = [];

        private float volume = 1;
        private bool muted;
        private int turn;

        [NotAuthored] public List<SoundObject> playingSources { get; } = [];

        // Both are passed on even when they seem unchanged: what plays began with the player's options, of which the sound knows nothing.
        [NotAuthored]
        public float Volume
        {
            get => volume;
            set
            {
                volume = value;
                foreach (var playing in playingSources) playing.SetVolume(value);
            }
        }

        [NotAuthored]
        public bool Muted
        {
            get => muted;
            set
            {
                muted = value;
                foreach (var playing in playingSources) playing.Source.Mute = value;
            }
        }

        /// <summary>The sound to play now: this one or one of its variants, never the same twice running.</summary>
        internal Sound NextTurn(SoundGroup group)
        {
            if (variants.Length == 0) return this;
            turn = (turn + Chance.Range(1, variants.Length + 1)) % (variants.Length + 1);
            return turn == 0 ? this : group.GetSound(variants[turn - 1]) ?? this;
        }

        public void Preload()
        {
            if (!clip.Exists && path.Length > 0) clip = Assets.Load<AudioClip>(path);
        }

        /// <summary>Reads the clip in the background, so that it is there when it is played soon.</summary>
        public void Fetch()
        {
            if (!clip.Exists && path.Length > 0) Assets.LoadAsync<AudioClip>(path);
        }

        public SoundObject.SoundObjectReference Play(bool fade, float fadeTime)
        {
            if (singleton && isAnyPlaying()) return SoundObject.SoundObjectReference.Empty;
            Preload();
            if (!clip.Exists)
            {
                Log.Error($"Failed to load {path}");
                return SoundObject.SoundObjectReference.Empty;
            }
            if (SoundObject.GetSoundObject(name) is not { } free) return SoundObject.SoundObjectReference.Empty;
            playingSources.Add(free);
            free.Init(this, fade, fadeTime);
            return new SoundObject.SoundObjectReference(free);
        }

        public bool isAnyPlaying()
        {
            foreach (var playing in playingSources)
                if (playing.Source.Playing) return true;
            return false;
        }

        public void PauseAll()
        {
            foreach (var playing in playingSources)
                if (playing.Source.Playing) playing.Source.Pause();
        }

        public void OnPlayingSourceDestroyed(SoundObject playing) => playingSources.Remove(playing);

        public void CleanUp()
        {
            playingSources.RemoveAll(static playing => !playing.Exists);
            if (soundType != SoundType.Music)
                for (var i = playingSources.Count - 1; i >= 0; i--)
                    if (!playingSources[i].Source.Playing) playingSources[i].DestroySound(true);
            if (playingSources.Count == 0 && !immortal) clip = null;
        }

        public void OnDestroy()
        {
            foreach (var playing in playingSources) playing.OnManagerDestroyed();
            playingSources.Clear();
            clip = null;
        }

        public int CompareTo(Sound? other) => string.Compare(name, other?.name, StringComparison.CurrentCulture);
    }

    /// <summary>Sounds that are looked up together. Switches and volumes go by their type, whatever the group.</summary>
    public sealed class SoundGroup
    {
        public string name = "NewGroup";
        public Sound[] sounds = [];

        public Sound? GetSound(string soundName)
        {
            foreach (var sound in sounds)
                if (sound.name == soundName) return sound;
            return null;
        }

        public void SetVolume(SoundType type, float volume)
        {
            foreach (var sound in sounds)
                if (sound.soundType == type) sound.Volume = volume;
        }

        public void Mute(SoundType type, bool mute)
        {
            foreach (var sound in sounds)
                if (sound.soundType == type) sound.Muted = mute;
        }

        public void AddSound(Sound sound) => sounds = [.. sounds, sound];
        public bool isAnyPlaying() => Array.Exists(sounds, static s => s.isAnyPlaying());
        public void CleanUp() => Array.ForEach(sounds, static s => s.CleanUp());
        public void OnDestroy() => Array.ForEach(sounds, static s => s.OnDestroy());

        public Playlist CreatePlaylist(SoundType type) => new(sounds.Where(s => s.soundType == type));
        public Playlist CreatePlaylist() => new(sounds);

        public Playlist CreateRandomPlaylist(SoundType type)
        {
            var list = CreatePlaylist(type);
            list.Shuffle();
            return list;
        }

        public Playlist CreateRandomPlaylist()
        {
            var list = CreatePlaylist();
            list.Shuffle();
            return list;
        }

        public Sound[] GetSortedSoundsByName() => [.. sounds.Order()];
    }
}
