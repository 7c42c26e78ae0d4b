/*
 * Tests how music follows the player from level to level and how a playlist handles its tracks.
 * Begin puts small lists and links in place of the game's; GoTo then makes the two calls of a
 * level change, one before the loading and one after. Pass lets time go by, after which a test
 * reads Track, Music.State and the number of active sounds. One active sound means that the old
 * track is gone and not merely fading. The tests that skip Begin use the game's own lists.
 */
namespace Larkmoor.Tests.Sounds;

public sealed class PlaylistTests : AudioTest
{
    /// <summary>
    /// Town and Lanes are linked to one list, Attic to another and Nowhere to none, so there the
    /// music has to stop.
    /// </summary>
    private const int Town = 11, Lanes = 12, Attic = 13, Nowhere = 14;
    private const float Fade = 0.5f;

    private static AudioManager.Playlist Music => Manager.CurrentPlayList;
    /// <summary>
    /// Null when nothing is playing, as after a list has stopped.
    /// </summary>
    private static string? Track => Music.CurPlaying.Reference?.Sound?.name;

    /// <summary>Two levels with the same list, and one with another.</summary>
    private static void Begin(float trackSeconds = 5)
    {
        foreach (var track in (string[])["a", "b", "c", "d"]) Sound(trackSeconds, music: true, name: track);
        var container = Manager.PlaylistContainer;
        container.PlaylistsData = [List("Town", "a b c"), List("Attic", "d")];
        // Makes the playlists from PlaylistsData, which therefore has to be filled before.
        container.Init(Manager);
        Manager.PlaylistsLinker.links = [Link(Town, "Town"), Link(Lanes, "Town"), Link(Attic, "Attic")];

        static PlaylistContainer.Playlist List(string name, string tracks) =>
            new() { Name = name, Tracks = [.. tracks.Split(' ').Select(t => new PlaylistContainer.Sound { Group = "Test", Name = t })] };
    }

    private static SceneToPlaylistLinker.MusicLink Link(int level, string list) => new() { levelID = level, playlist = list };

    /// <summary>
    /// The loading time in seconds lies between the two calls; with 0 a single frame still does.
    /// </summary>
    private void GoTo(int level, float loading)
    {
        Manager.PreparePlaylistForNextLevel(level, true, Fade);
        Host.Step();
        if (loading > 0) Pass(loading);
        Manager.SwitchPlaylistToCurrentLevel(level, true, Fade);
    }

    /// <summary>
    /// After 0.7 seconds the volume is still below 0.9, though Fade is 0.5. Lanes shares the list,
    /// so right after the switch a must be at volume 1, with no new fade. The 1.3 seconds after the
    /// later changes are enough for the old track to end, whether its fade began during the loading
    /// or not.
    /// </summary>
    [Theory]
    [InlineData(0)]  // the old track is still fading when the level is there
    [InlineData(2)]
    public void EachPlaceHasItsMusicAndPlacesThatShareItKeepItsTrack(float loading)
    {
        Begin();
        GoTo(Town, loading);
        Pass(0.7f);
        Assert.InRange(Music.CurPlaying.Reference!.Source.Volume, 0.4f, 0.9f);  // music takes longer than the scene
        Pass(0.5f);
        Assert.Equal("a", Track);
        GoTo(Lanes, loading);
        Assert.Equal((1, "a"), (Music.CurPlaying.Reference!.Source.Volume, Track));

        GoTo(Attic, loading);
        Pass(1.3f);
        Assert.Equal((AudioManager.Playlist.PlaylistState.Playing, "d"), (Music.State, Track));
        Assert.Equal(1, SoundObject.GetActiveSoundsAmount());
        GoTo(Town, loading);
        Pass(1.3f);
        // Chosen by hand, so that the next change leaves from a track that is not the first of its
        // list.
        Music.ChangeTrack(Manager.GetSound("Test", "c")!);
        Pass(1.3f);
        Assert.Equal("c", Track);
        GoTo(Attic, loading);
        Pass(1.3f);
        Assert.Equal("d", Track);

        GoTo(Nowhere, loading);
        Pass(1.3f);
        Assert.Equal((AudioManager.Playlist.PlaylistState.Stopped, 0), (Music.State, SoundObject.GetActiveSoundsAmount()));
    }

    /// <summary>
    /// The way back begins as soon as the Attic's music has been switched on, so d is dropped when
    /// it has barely begun. The town's list must win, and no sound of d may remain.
    /// </summary>
    [Fact]
    public void WhoTurnsBackAtTheDoorHearsTheMusicOfTheOldPlace()
    {
        Begin();
        GoTo(Town, 0);
        Pass(2);
        GoTo(Attic, 0.3f);
        GoTo(Town, 2);
        Pass(1.3f);
        Assert.Equal((AudioManager.Playlist.PlaylistState.Playing, "a", 1), (Music.State, Track, SoundObject.GetActiveSoundsAmount()));
    }

    /// <summary>As the start screen does when the game loads anew from the town.</summary>
    [Fact]
    public void ALevelWithoutACoverHasItsMusicThoughTheOldTrackStillFades()
    {
        Begin();
        GoTo(Town, 0);
        Pass(2);
        Manager.PreparePlaylistForNextLevel(Attic, useFading: false, 0);
        Host.Step();
        Manager.SwitchPlaylistToCurrentLevel(Attic, useFading: false, 0);
        Pass(1.3f);
        Assert.Equal(("d", 1), (Track, SoundObject.GetActiveSoundsAmount()));
    }

    /// <summary>
    /// A track lasts 2 seconds. After 2.5 a has started twice: when it runs out, a begins again and
    /// b does not follow. With Repeat off the second a ends at about 4 seconds, so at 5.5 the list
    /// has stopped and there is no track.
    /// </summary>
    [Fact]
    public void AListThatEndsBeginsAgainOrStops()
    {
        Begin(trackSeconds: 2);
        Music.UseFading = false;
        Music.ChangePlaylist(Manager.PlaylistContainer.GetPlaylist("Town")!);
        Pass(2.5f);
        Assert.Equal(("a", 2), (Track, Host.SoundsStarted.Count(s => s == "a")));
        Music.Repeat = false;
        Pass(3);
        Assert.Equal((AudioManager.Playlist.PlaylistState.Stopped, null), (Music.State, Track));
    }

    /// <summary>
    /// The last track of the town is carried over the visit to the Attic, and the next start there
    /// must differ from it, as must each Next from the track before. Chance needs many rounds: a
    /// blind pick from three tracks would get through 30 of them less than once in 100,000 runs.
    /// </summary>
    [Fact]
    public void AMixedListNeverBeginsWithWhatWasHeardThereLast()
    {
        Begin(trackSeconds: 1);
        Music.UseFading = false;
        var town = Manager.PlaylistContainer.GetPlaylist("Town")!;
        town.Shuffling = true;
        for (var (i, last) = (0, ""); i < 30; i++)
        {
            Music.ChangePlaylist(town);
            Assert.NotEqual(last, Track);
            last = Track!;
            Music.Next();
            Assert.NotEqual(last, Track);
            last = Track!;
            Music.ChangePlaylist(Manager.PlaylistContainer.GetPlaylist("Attic")!);
            Assert.Equal("d", Track);
        }
    }

    /// <summary>
    /// Prev on the first track stays there, and two steps forward from a lead to c. Without fading
    /// a change is done inside the call, so one sound is left at once; with fading the test waits 1
    /// second, twice the fading time, before it counts.
    /// </summary>
    [Fact]
    public void TracksCanBeChosen()
    {
        Begin();
        Music.UseFading = false;
        Music.ChangePlaylist(Manager.PlaylistContainer.GetPlaylist("Town")!);
        Music.Prev();
        Assert.Equal("a", Track);
        Music.Next();
        Music.Next();
        Assert.Equal(("c", 1), (Track, SoundObject.GetActiveSoundsAmount()));
        (Music.UseFading, Music.FadingTime) = (true, Fade);
        Music.Prev();
        Pass(1);
        Assert.Equal(("b", 1), (Track, SoundObject.GetActiveSoundsAmount()));
        Music.Pause(true);
        Assert.Equal(AudioManager.SoundState.Paused, Music.CurPlaying.Reference!.State);
        Music.Stop();  // ends inside the call
        Assert.Equal((AudioManager.Playlist.PlaylistState.Stopped, 0), (Music.State, SoundObject.GetActiveSoundsAmount()));
    }

    /// <summary>
    /// The track has played 2 of its 4 seconds when the jingle of 6 comes. After 5 seconds it is
    /// still paused while the list itself counts as playing. At 6.3 the jingle is over and the
    /// track stands within its first half second, so it began anew and did not go on from 2.
    /// </summary>
    [Fact]
    public void AJingleInterruptsTheTrackAndEndsWithItsScene()
    {
        Begin(trackSeconds: 4);
        GoTo(Town, 0);
        Pass(2);
        var jingle = Manager.PlayMusicInterruptive(Sound(6), false, 0, 0, resumePreviousMusic: true);
        Pass(5);  // longer than the track still had
        Assert.Equal((AudioManager.SoundState.Paused, AudioManager.Playlist.PlaylistState.Playing), (Music.CurPlaying.Reference!.State, Music.State));
        Pass(1.3f);
        Assert.False(jingle.IsAlive);
        Assert.True(Music.CurPlaying.Reference.Source.Playing);
        Assert.InRange(Music.CurPlaying.Reference.Source.Seconds, 0, 0.5f);

        jingle = Manager.PlayMusicInterruptive(Sound(6), false, 0, 0, resumePreviousMusic: false);
        var levels = InstancesManager.LevelsManager!;
        // Links Street to the list that is already playing, so the change of level has no new
        // track to start.
        Manager.PlaylistsLinker.links = [Link(levels.GetLevel("Street")!.id, "Town")];
        Assert.True(levels.GoTo("Street"));
        Assert.True(Host.StepUntil(() => !LevelsManager.IsLevelLoading, 100));
        Assert.False(jingle.IsAlive);
        Assert.True(Music.CurPlaying.Reference.Source.Playing);  // nobody else would go on with it
    }

    /// <summary>
    /// Loads the scene directly, without a level change; either of two tracks will do.
    /// </summary>
    [Fact]
    public void ASceneThatTheGameBeginsWithHasItsMusic()
    {
        Scenes.Load("Street");
        Host.Step(60);
        Assert.Contains(Track, (string?[])["Market", "Lanes"]);
    }

    /// <summary>
    /// First checks the game's own data: each level's link has to name a list that exists. Then the
    /// intro must be heard after a restart and again after a reload, with one sound and not a
    /// second from before the reload.
    /// </summary>
    [Fact]
    public void EveryLevelHasItsMusicAlsoAfterAReload()
    {
        Assert.All(InstancesManager.LevelsManager!.Levels, level => Assert.NotNull(Manager.PlaylistContainer.GetPlaylist(Manager.PlaylistsLinker.GetPlaylist(level.id))));
        Assert.Distinct(Manager.PlaylistsLinker.links.Select(static link => link.levelID));  // a second one would never be heard
        Restart();
        Load();
        Assert.Equal("Intro", Track);
        LarkmoorGameSettings.ReloadGame();
        Host.Step(2);
        Load();
        Host.Step(90);  // the bar of the loading has closed, which is heard
        Assert.Equal(("Intro", 1), (Track, SoundObject.GetActiveSoundsAmount()));
    }

    /// <summary>
    /// The entry goes into the first list, which is Town, and Init is run again. It must report
    /// that one entry and build the list anew: 3 tracks, neither 4 with the silent one nor 6 from
    /// two runs.
    /// </summary>
    [Fact]
    public void AnEntryWithoutASoundIsNamedAndLeftOut()
    {
        Begin();
        Manager.PlaylistContainer.PlaylistsData[0].Tracks.Add(new() { Group = "Music", Name = "Silence" });
        Manager.PlaylistContainer.Init(Manager);
        Assert.Equal("The playlist Town has no sound Music Silence", Assert.Single(TakeErrors()));
        Assert.Equal(3, Manager.PlaylistContainer.GetPlaylist("Town")!.Tracks.Count);
    }
}
