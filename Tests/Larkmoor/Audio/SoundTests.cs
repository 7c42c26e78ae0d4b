/*
 * Plays sounds through the AudioManager while the host's clock is stepped by hand, to check when a
 * playback starts, fades, pauses, ends and gives back its slot. The abstract base makes silent
 * clips of a chosen length, files them in a group of their own and turns seconds into frames. A
 * test keeps the handle that Play returns and asks it again after time has passed, because the
 * handle outlives its playback. The manager and the options are shared by all sounds of a test, so
 * the order of starting, stopping and stepping matters.
 */
namespace Larkmoor.Tests.Sounds;

/// <summary>A game with nothing but its managers, and sounds of any length.</summary>
public abstract class AudioTest() : GameTest(start: false)
{
    /// <summary>
    /// Playbacks are only looked at in tenths of a second, so the checks keep a margin around the
    /// moment they expect.
    /// </summary>
    protected const float Frame = 0.1f;

    protected static AudioManager Manager => InstancesManager.AudioManager!;

    /// <summary>
    /// At 1000 samples a second, Sound(9) carries 9000 zero samples. The sound joins the group
    /// Test, which is made on first use. Names repeat unless given, so tests hold on to the
    /// returned object.
    /// </summary>
    protected static AudioManager.Sound Sound(float seconds, bool music = false, string name = "test")
    {
        var sound = new AudioManager.Sound
        {
            name = name, clip = new AudioClip(name, SoundFile.FromSamples(1000, 1, new short[(int)(seconds * 1000)])),
            soundType = music ? AudioManager.SoundType.Music : AudioManager.SoundType.SoundFX,
        };
        (Manager.GetGroup("Test") ?? AddGroup()).AddSound(sound);
        return sound;
    }

    private static AudioManager.SoundGroup AddGroup()
    {
        var group = new AudioManager.SoundGroup { name = "Test" };
        Manager.soundGroups = [.. Manager.soundGroups, group];
        return group;
    }

    /// <summary>
    /// Rounds to whole frames, so Pass(0.3f) makes 3 steps. A plain cast would lose a frame
    /// whenever the division falls just below a whole number.
    /// </summary>
    protected void Pass(float seconds) => Host.Step((int)MathF.Round(seconds / Frame), Frame);
}

public sealed class SoundTests : AudioTest
{
    [Fact]
    public void EverySoundOfTheCatalogueCanBeHeard()
    {
        // Names the whole catalogue: a group added there has to be added here.
        Assert.Equal(["Effects", "Sounds", "Music"], Manager.GetNames().Keys);
        Assert.All(Manager.GetNames().SelectMany(group => group.Value.Select(sound => (group.Key, sound))), each =>
        {
            var playing = Manager.PlaySoundInGroup(each.Key, each.sound);
            Host.Step();
            Assert.True(playing.IsAlive && playing.Reference!.Source.Heard);
            // Each sound ends before the next begins, so the walk never runs out of voices.
            playing.Reference.Stop(0);
        });
        // An unknown group gives a dead handle and no error. In a known group, a name that cannot
        // be played gives a dead handle and one error.
        Assert.False(Manager.PlaySoundInGroup("Nothing", "tap").IsAlive);
        Assert.Empty(TakeErrors());
        Assert.False(Manager.PlaySoundInGroup("Effects", "silence").IsAlive);
        Assert.Equal("Failed to play Effects silence", Assert.Single(TakeErrors()));
    }

    [Fact]
    public void ReferencesDieWithTheirPlaybackAndTheLowestFreeObjectIsUsedAgain()
    {
        var sound = Sound(9);
        // Takes every voice, which hands out the numbers from 0 upwards; one more Play is then
        // refused.
        var all = Enumerable.Range(0, Audio.RealVoices).Select(_ => sound.Play(false, 0)).ToList();
        Assert.Equal(Enumerable.Range(0, Audio.RealVoices), all.Select(r => r.referenceID));
        Assert.False(sound.Play(false, 0).IsAlive);

        var order = new List<string>();
        var ended = all[3].Reference!;
        // The handle is dead before either event is raised, so a handler can't reach the playback
        // through it any more.
        ended.OnSoundDestroyed += _ => order.Add($"destroyed {all[3].IsAlive}");
        ended.OnSoundFinished += (sender, what) => order.Add($"finished {what == sound}");
        // Slot 7 is freed before slot 3, so reuse in the order of freeing would give 7 and not 3.
        all[7].Reference!.Stop(0);
        ended.Stop(0);
        Assert.Equal(["destroyed False", "finished True"], order);
        var next = sound.Play(false, 0);
        // The old handle stays at -1 and null although its slot plays again, so it can't touch the
        // newcomer.
        Assert.Equal((3, -1, null), (next.referenceID, all[3].referenceID, all[3].Reference));
    }

    [Theory]
    [InlineData(10, 2, 10)]  // fades out before its end
    [InlineData(3, 2, 2)]  // has no room for that
    [InlineData(3, 0, 3)]
    public void APlaybackEndsByItself(float length, float fade, float end)
    {
        var (finished, sound) = (0, Sound(length));
        var playing = sound.Play(fade > 0, fade);
        playing.Reference!.OnSoundFinished += (_, _) => finished++;
        // Looks half a second before and half a second after the expected end: for the second row,
        // alive at 1.5 and gone at 2.5 seconds.
        Pass(end - 0.5f);
        Assert.True(playing.IsAlive);
        // Holds for the first row only: half a second of a two-second fade is left, so the volume
        // is near 0.25.
        if (length > end - 0.5f && fade > 0 && end == length) Assert.InRange(playing.Reference.Source.Volume, 0.1f, 0.4f);
        Pass(1);
        Assert.Equal((false, 1, 0), (playing.IsAlive, finished, sound.playingSources.Count));
    }

    [Fact]
    public void APausedPlaybackWaitsHoweverLongAndBeginsAgain()
    {
        var playing = Sound(3).Play(true, 0.5f);
        Pass(1);
        playing.Reference!.Pause(0);
        // Five seconds are longer than the whole clip, so a timer still running through the pause
        // would end it here.
        Pass(5);
        Assert.Equal((true, AudioManager.SoundState.Paused), (playing.IsAlive, playing.Reference!.State));

        playing.Reference.UnPause();
        Pass(0.3f);
        Assert.Equal(AudioManager.SoundState.FadeIn, playing.Reference.State);
        // One second had been played before the pause; a position near 0.3 shows that the clip
        // starts from its beginning.
        Assert.InRange(playing.Reference.Source.Seconds, 0.1f, 0.4f);
        Pass(1);
        playing.Reference.Pause(1);
        Pass(2);
        Assert.Equal(AudioManager.SoundState.Paused, playing.Reference.State);
        playing.Reference.Stop();
        Assert.False(playing.IsAlive);
    }

    [Fact]
    public void AStopThatFadesGoesThroughAPause()
    {
        var playing = Sound(5).Play(false, 0);
        Pass(1);
        playing.Reference!.Stop(1);
        // A pause during a fading stop must not turn into a real one, or the playback would wait
        // for good.
        playing.Reference.Pause(0);
        Pass(0.5f);
        playing.Reference!.Pause(0);
        Pass(1);
        Assert.False(playing.IsAlive);
    }

    [Fact]
    public void WhileTheGameStandsStillSoundsEndAllTheSame()
    {
        Clock.Scale = 0;
        var playing = Sound(1).Play(true, 0.2f);
        Pass(2);
        Assert.False(playing.IsAlive);
    }

    [Fact]
    public void TheNextSoundOnAnObjectIsNotEndedByTheTimerOfTheLast()
    {
        Sound(1).Play(false, 0).Reference!.Stop(0);
        var next = Sound(5).Play(false, 0);
        // Same object as before, whose one-second timer would strike within the two seconds that
        // follow.
        Assert.Equal(0, next.referenceID);
        Pass(2);
        Assert.True(next.IsAlive);
    }

    [Fact]
    public void OptionsActOnWhatPlays()
    {
        Preferences.Set("musicEnabled", 0);  // from the last time, before there is a manager
        var (music, effect) = (Sound(20, music: true).Play(true, 2), Sound(20).Play(false, 0));
        Assert.Equal((true, false), (music.Reference!.Source.Mute, effect.Reference!.Source.Mute));
        var told = new List<bool>();
        AudioManager.OnMusicToggled += told.Add;
        OptionsData.Instance.MusicEnabled = true;
        // Setting the same value again raises no event.
        OptionsData.Instance.MusicEnabled = true;
        Assert.Equal([true], told);
        Assert.False(music.Reference.Source.Mute);

        Pass(1);
        // After 1.5 of 2 seconds the fade-in stands at three quarters, and 0.75 of the new volume
        // 0.5 is about 0.375.
        OptionsData.Instance.MusicVolume = 0.5f;
        Pass(0.5f);
        Assert.InRange(music.Reference.Source.Volume, 0.3f, 0.45f);  // the fade-in leads to the new volume
        Pass(1);
        Assert.Equal((0.5f, 1), (music.Reference.Source.Volume, effect.Reference.Source.Volume));
        OptionsData.Instance.SoundEnabled = false;
        Assert.True(Sound(1).Play(false, 0).Reference!.Source.Mute);
        Assert.True(effect.Reference.Source.Mute);
    }

    [Fact]
    public void AtASceneEndOnlyClipsInUseAreKept()
    {
        var (over, playing, immortal) = (Sound(1), Sound(9), Sound(1));
        immortal.immortal = true;
        foreach (var sound in (AudioManager.Sound[])[over, playing, immortal]) sound.Play(false, 0);
        Pass(2);
        // By now only the nine-second sound still plays; the immortal one has ended too and keeps
        // its clip by its mark alone.
        Manager.CleanUp();
        Assert.Equal((null, true, true), (over.clip, playing.clip.Exists, immortal.clip.Exists));
        var tap = Manager.GetSound("Effects", "collect")!;
        tap.Play(false, 0).Reference!.Stop(0);
        // A catalogue sound may lose its clip here, because the next Play gets it again.
        Manager.CleanUp();
        Assert.Null(tap.clip);
        Assert.True(tap.Play(false, 0).IsAlive);
    }

    [Fact]
    public void ASingletonIsNotHeardTwiceAndATapComesOneFrameLater()
    {
        var sound = Sound(2);
        sound.singleton = true;
        var first = sound.Play(false, 0);
        Assert.False(sound.Play(false, 0).IsAlive);
        first.Reference!.Stop(0);
        Assert.True(sound.Play(false, 0).IsAlive);

        Manager.PlaySoundInGroupNextFrame("Effects", "click_1");
        Assert.DoesNotContain("click_1", Host.SoundsStarted);
        Host.Step();
        Assert.Contains("click_1", Host.SoundsStarted);
    }

    [Fact]
    public void WhatIsHeardOftenNeverSoundsTheSameTwiceRunning()
    {
        // Each one is stopped at once, so forty plays need a single voice at a time.
        for (var i = 0; i < 40; i++) Manager.PlaySoundInGroup("Sounds", "tap").Reference!.Stop(0);
        Assert.Equal(["tap", "tap_2", "tap_3"], Host.SoundsStarted.Distinct().Order());
        // Pairs each start with the one after it: tap, tap_2, tap gives (tap, tap_2) and (tap_2,
        // tap).
        Assert.DoesNotContain(Host.SoundsStarted.Zip(Host.SoundsStarted.Skip(1)), static pair => pair.First == pair.Second);
    }

    [Fact]
    public void APlayerWithItsOwnClipFollowsTheOptions()
    {
        var player = new SceneObject("Player").Add<SoundPlayer>();
        (player.audioClip, player.loop, player.TimeFadeIn, player.TimeFadeOut) = (Sound(2).clip, true, 0.2f, 0.5f);
        // Longer than the two-second clip, so only the loop keeps the source playing.
        Pass(3);
        var source = player.soundObject.Reference!.Source;
        OptionsData.Instance.SoundVolume = 0.25f;
        OptionsData.Instance.SoundEnabled = false;
        Assert.Equal((0.25f, true, true), (source.Volume, source.Mute, source.Playing));
        // Switching the object off ends the sound, after the fade of half a second.
        player.SceneObject.Active = false;
        Pass(1);
        Assert.False(player.soundObject.IsAlive);
    }
}
