namespace Larkmoor.UI;

public sealed partial class AudioManager
{
    /// <summary>Plays tracks one after the other. There is one that plays; the others are its contents for different places.</summary>
    public sealed class Playlist
    {
        public enum PlaylistState { None = 0, Playing = 1, Paused = 2, Stopped = 3, WaitingForStop = 4, ChangingNextTrack = 5, ChangingPrevTrack = 6 }

        public string Name = "";
        public bool UseFading = true;
        public float FadingTime = 2;

        /// <summary>After the end it begins again.</summary>
        public bool Repeat = true;

        /// <summary>Mixed anew whenever it begins.</summary>
        public bool Shuffling;

        private List<Sound> tracks = [];
        private readonly List<Sound> heard = [];  // the last one last, also of other lists
        private Sound? nextTrackToChange;
        private Playlist? following;
        private int leaving;

        public Playlist() { }
        public Playlist(IEnumerable<Sound> tracks) => this.tracks = [.. tracks];

        public List<Sound> Tracks => tracks;
        public PlaylistState State { get; private set; } = PlaylistState.Stopped;
        public SoundObject.SoundObjectReference CurPlaying { get; private set; } = SoundObject.SoundObjectReference.Empty;

        /// <summary>Its place among the tracks; -1 when nothing plays or something of another list.</summary>
        private int Current => CurPlaying.Reference?.Sound is { } sound ? tracks.IndexOf(sound) : -1;

        public void Play()
        {
            if (State == PlaylistState.Paused && CurPlaying.Reference is { } paused)
            {
                paused.UnPause();
                State = PlaylistState.Playing;
                return;
            }
            if (tracks.Count == 0) return;
            if (Shuffling) Shuffle();
            if (Start(tracks[0])) CurPlaying.Reference!.OnSoundFinished += OnTrackFinished;
        }

        public void Stop()
        {
            following = null;
            if (CurPlaying.IsAlive && UseFading) FadeOut(PlaylistState.WaitingForStop);
            else
            {
                State = PlaylistState.Stopped;
                Leave();
                CurPlaying = SoundObject.SoundObjectReference.Empty;  // it may still fade by itself, and the next list does not wait for that
            }
        }

        public void Pause() => Pause(false);

        public void Pause(bool immediate)
        {
            if (State != PlaylistState.Playing || CurPlaying.Reference is not { } playing) return;
            State = PlaylistState.Paused;
            if (immediate) playing.PauseImmediate();
            else playing.Pause();
        }

        public void Next()
        {
            var current = Current;
            if (State == PlaylistState.Playing && CurPlaying.IsAlive)
            {
                if (UseFading)
                {
                    FadeOut(PlaylistState.ChangingNextTrack);
                    return;
                }
                Leave();
            }
            if (nextTrackToChange is { } wanted && Start(wanted))
            {
                nextTrackToChange = null;
                return;
            }
            if (current < 0)
            {
                if (Repeat || CurPlaying.IsAlive) Play();
                return;
            }
            for (var i = current + 1; i < tracks.Count; i++)
                if (Start(tracks[i])) return;
            if (Repeat) Play();
        }

        public void Prev()
        {
            if (Current <= 0) return;
            leaving = Current;
            if (State == PlaylistState.Playing)
            {
                if (UseFading)
                {
                    FadeOut(PlaylistState.ChangingPrevTrack);
                    return;
                }
                Leave();
            }
            PlayBefore();
        }

        public void ChangeTrack(Sound sound)
        {
            if (!tracks.Contains(sound) || CurPlaying.Reference?.Sound == sound) return;
            nextTrackToChange = sound;
            Next();
        }

        /// <summary>Takes over another list's tracks; what plays fades out.</summary>
        public void ChangePlaylist(Playlist list)
        {
            following = null;
            (Name, tracks, Repeat, Shuffling) = (list.Name, [.. list.tracks], list.Repeat, list.Shuffling);
            if (State == PlaylistState.Stopped) Play();
            else Next();
        }

        /// <summary>Goes on with another list once the track that fades out is gone.</summary>
        internal void ChangeAfterStop(Playlist list)
        {
            if (State == PlaylistState.WaitingForStop) following = list;
            else ChangePlaylist(list);
        }

        public void AddPlaylist(Playlist list) { }
        public bool ContainsPlaylist(Playlist list) => list.tracks.TrueForAll(tracks.Contains);
        public bool IsPlaying(Playlist list) => CurPlaying.Reference?.Sound is { } sound && list.tracks.Contains(sound);

        /// <summary>Begins with another track than was heard last, here or when this place was left.</summary>
        public void Shuffle()
        {
            var rest = tracks;
            tracks = new List<Sound>(rest.Count);
            while (rest.Count > 0)
            {
                var i = Chance.Range(0, rest.Count);
                tracks.Add(rest[i]);
                rest.RemoveAt(i);
            }
            if (tracks.Count < 2 || heard.FindLast(tracks.Contains) != tracks[0]) return;
            var other = Chance.Range(1, tracks.Count);
            (tracks[0], tracks[other]) = (tracks[other], tracks[0]);
        }

        public void OnTrackFinished(SoundObject sender, Sound? sound)
        {
            sender.OnSoundFinished -= OnTrackFinished;
            if (State == PlaylistState.WaitingForStop)
            {
                CurPlaying = SoundObject.SoundObjectReference.Empty;
                State = PlaylistState.Stopped;
                if (following is { } next) ChangePlaylist(next);
                return;
            }
            if (sound is null || !tracks.Contains(sound) && CurPlaying.Reference?.Sound != sound) return;  // of the list before
            switch (State)
            {
                case PlaylistState.Playing:
                    State = PlaylistState.Stopped;
                    Next();
                    break;
                case PlaylistState.ChangingNextTrack: Next(); break;
                case PlaylistState.ChangingPrevTrack: PlayBefore(); break;
            }
        }

        public void OnDestroy()
        {
            if (CurPlaying.Reference is { } playing)
            {
                playing.OnManagerDestroyed();
                playing.DestroySound(true);
            }
            CurPlaying = SoundObject.SoundObjectReference.Empty;
            tracks = [];
        }

        /// <summary>Plays a track in place of the current one, whose end then means nothing any more.</summary>
        private bool Start(Sound track)
        {
            var started = track.Play(UseFading, FadingTime);
            if (!started.IsAlive) return false;
            if (CurPlaying.Reference is { } before) before.OnSoundFinished -= OnTrackFinished;
            CurPlaying = started;
            State = PlaylistState.Playing;
            heard.Remove(track);
            heard.Add(track);
            return true;
        }

        /// <summary>Fades the track out; the state says what comes after that. It is set first, since a paused track ends inside the call.</summary>
        private void FadeOut(PlaylistState state)
        {
            State = state;
            var playing = CurPlaying.Reference!;
            playing.OnSoundFinished -= OnTrackFinished;  // tracks that were chosen have not told of their end so far
            playing.OnSoundFinished += OnTrackFinished;
            playing.Stop(FadingTime);
        }

        private void Leave()
        {
            if (CurPlaying.Reference is not { } playing) return;
            playing.OnSoundFinished -= OnTrackFinished;
            playing.Stop();
        }

        private void PlayBefore()
        {
            for (var i = Math.Min(leaving, tracks.Count) - 1; i >= 0; i--)
                if (Start(tracks[i])) return;
        }
    }
}
