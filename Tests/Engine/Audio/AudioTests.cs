/*
 * Checks how sources play clips in the scene, and how sound files are read and written. The Play
 * helpers put a clip on a new object's source, and Host.Step then moves time on by a number of
 * frames of a given length, so that positions can be worked out by hand. What reached the sound
 * back end is read from Host.SoundsStarted and the volumes of HeadlessSound.
 */
namespace Engine.Tests.Sounds;

public sealed class AudioTests : EngineTest
{
    /// <summary>
    /// One sample is a millisecond, so 0.25 seconds are 250 samples.
    /// </summary>
    private const int Rate = 1000;

    /// <summary>
    /// Makes a new clip each time, so sounds started this way do not count as equal ones; silence
    /// will do, as only times, states and volumes are checked.
    /// </summary>
    private static AudioSource Play(float seconds, int priority = 128, bool loop = false) =>
        Play(new AudioClip("clip", SoundFile.FromSamples(Rate, 1, new short[(int)(seconds * Rate)])), priority, loop);

    private static AudioSource Play(AudioClip clip, int priority = 128, bool loop = false)
    {
        var source = new SceneObject(clip.Name).Add<AudioSource>();
        source.Clip = clip;
        source.Priority = priority;
        source.Loop = loop;
        source.Play();
        return source;
    }

    [Fact]
    public void MoreSoundsThanVoicesGoOnUnheardUntilOneIsFree()
    {
        var early = Enumerable.Range(0, 30).Select(_ => Play(1)).ToList();
        var late = Enumerable.Range(0, 9).Select(_ => Play(3)).ToList();
        Host.Step();
        var music = Play(10, priority: 0);
        Host.Step();
        Assert.Equal(Audio.RealVoices, early.Concat(late).Append(music).Count(s => s.Heard));
        // Music comes last but has priority 0 against 128, so it gets a voice at the cost of the
        // late sounds, which still count as playing.
        Assert.True(music.Heard && early.All(s => s.Heard) && late.All(s => s.Playing));

        // 1.5 seconds outlast the early sounds, whose voices go to the late ones. Those stand at
        // 1.5 seconds and not at 0, because their time ran on unheard.
        Host.Step(6, 0.25f);
        Assert.DoesNotContain(early, s => s.Playing);
        Assert.All(late, s => Assert.True(s.Heard));
        Assert.Equal(1.5f, late[^1].Seconds, 0.05f);
        Host.Step(8, 0.25f);
        Assert.DoesNotContain(late, s => s.Playing || s.Heard);
        // 30 + 9 + 1: a sound that loses or gains a voice on its way is not counted again.
        Assert.Equal(40, Host.SoundsStarted.Count);
    }

    /// <summary>Sixteen coins that arrive in one frame would be heard as one, sixteen times as loud.</summary>
    [Fact]
    public void EqualSoundsThatBeginAtOnceAreNoBang()
    {
        var coin = new AudioClip("coin", SoundFile.FromSamples(Rate, 1, new short[Rate]));
        for (var i = 0; i < 16; i++) Play(coin);
        Play(1);
        Host.Step();
        // The sixteen equal sounds add up to 4 instead of 16, and the other clip keeps its full 1.
        Assert.Equal(4 + 1, ((HeadlessSound)BackEnd.Sound).Volumes.Sum(), 0.001f);
        // The same clip a frame later no longer belongs to the group and has full volume.
        Play(coin);
        Host.Step();
        Assert.Equal(1, ((HeadlessSound)BackEnd.Sound).Volumes.Last());
    }

    [Fact]
    public void SoundFollowsRealTimeButNotWhileMinimised()
    {
        // Game time stands still, so whatever moves the sounds on below is real time.
        Clock.Scale = 0;
        var (once, loop) = (Play(1), Play(1, loop: true));
        Host.Step();
        Host.Step(2, 0.25f);
        Host.Minimise();
        Host.Step(4, 1);
        Host.Restore();
        Host.Step(1, 0.25f);
        Assert.True(once.Playing);
        // 0.5 seconds before and 0.25 after; the 4 seconds minimised are left out.
        Assert.Equal(0.75f, once.Seconds);
        Host.Step(2, 0.25f);
        Assert.False(once.Playing);
        // After 1.25 seconds the loop of 1000 samples is at 1250 - 1000 = 250.
        Assert.Equal((true, 250), (loop.Playing, loop.Sample));
    }

    [Fact]
    public void ASourceIsPausedResumedMovedAndStopped()
    {
        var source = Play(2);
        Host.Step();
        Host.Step(2, 0.25f);
        source.Pause();
        // 4.5 seconds would outlast the clip if the pause did not hold it at 0.5.
        Host.Step(9, 0.5f);
        Assert.Equal((false, 0.5f), (source.Playing, source.Seconds));
        source.Resume();
        source.Seconds = 1.5f;
        Host.Step(1, 0.25f);
        Assert.Equal((true, 1.75f), (source.Playing, source.Seconds));
        source.Play();
        Assert.Equal(0, source.Seconds);
        source.SceneObject.Active = false;
        Assert.False(source.Playing);
        // Play on an inactive object does nothing, rather than wait until it is active.
        source.Play();
        Assert.False(source.Playing);
    }

    [Fact]
    public void MissingClipsAreSilence()
    {
        var source = Play(1);
        Host.Step();
        source.Clip!.DestroyNow();
        Host.Step();
        Assert.False(source.Playing);
        source.Play();
        source.Clip = null;
        source.Play();
        Assert.False(source.Playing);
        // Only the first Play counts: one with a destroyed clip or with none starts nothing.
        Assert.Single(Host.SoundsStarted);
    }

    [Fact]
    public void ClipsAreAssets()
    {
        File.WriteAllBytes(Path.Combine(App.PersistentFolder, "tap.qoa"), SoundFile.FromSamples(Rate, 1, new short[Rate]).Bytes.ToArray());
        File.WriteAllBytes(Path.Combine(App.PersistentFolder, "broken.wav"), [1, 2, 3]);
        Engine.Assets.MountBundles(App.PersistentFolder);
        var clip = Engine.Assets.Load<AudioClip>("tap")!;
        Assert.Equal(("tap", 1, Rate), (clip.Name, clip.Length, clip.Samples));
        Assert.Null(Engine.Assets.Load<AudioClip>("broken"));
        Assert.Contains("it is no sound", Assert.Single(TakeErrors()));
    }

    [Fact]
    public void FilesTellTheirLength()
    {
        // A header with a chunk of notes before the samples: 2 channels, 22050 a second, 4 bytes for each moment.
        byte[] wav = [.. "RIFF....WAVELIST"u8, 3, 0, 0, 0, 1, 2, 3, 0, .. "fmt "u8, 16, 0, 0, 0, 1, 0, 2, 0, 0x22, 0x56, 0, 0, 0, 0, 0, 0, 4, 0, 16, 0,
            .. "data"u8, 0x88, 0x58, 1, 0, .. new byte[88200]];
        // The size 0x15888 is 88200 bytes, at 4 a moment 22050 moments or one second. The notes
        // are 3 bytes and one of padding, which has to be skipped too or the next chunk is missed.
        Assert.Equal((22050, 2, 22050, 1f), SoundFile.Read(wav) is { } f ? (f.Rate, f.Channels, f.Samples, f.Length) : default);

        Assert.Null(SoundFile.Read("RIFF but nothing else"u8.ToArray()));
        Assert.Null(SoundFile.Read(Array.Empty<byte>()));
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void CompressedSoundsStayCloseAndCanBeReadFromAnywhere(int channels)
    {
        const int Count = 12_345;
        var samples = new short[Count * channels];
        // Each channel has its own pitch, so swapped or mixed channels would show.
        for (var i = 0; i < samples.Length; i++) samples[i] = (short)(MathF.Sin(i / channels * (0.03f + 0.02f * (i % channels))) * 20_000);
        var file = SoundFile.Read(SoundFile.FromSamples(22050, channels, samples).Bytes)!;
        Assert.Equal((Count, channels, 22050), (file.Samples, file.Channels, file.Rate));
        Assert.InRange(file.Bytes.Length, 1, samples.Length * 2 / 4);

        var heard = new short[samples.Length + 10];
        var reader = new SoundFile.Reader(file);
        // Read counts moments and not single values, so the result is the same for one channel and
        // two; the 10 spare places stay unfilled.
        Assert.Equal(Count, reader.Read(heard));
        for (var i = 0; i < samples.Length; i++) Assert.InRange(heard[i] - samples[i], -1000, 1000);
        Assert.Equal(0, reader.Read(heard));

        var part = new short[300 * channels];
        reader.Position = 5000;
        Assert.Equal(300, reader.Read(part));
        // Position counts moments too, hence the factor here. Reading from the middle has to give
        // exactly what reading from the start gave.
        Assert.Equal(heard[(5000 * channels)..(5300 * channels)], part);
        Assert.Null(SoundFile.Read(file.Bytes[..10]));
        // A file cut in half is still read as far as it goes: between 4115 and 6172 of the 12345
        // moments.
        Assert.InRange(new SoundFile.Reader(SoundFile.Read(file.Bytes[..(file.Bytes.Length / 2)])!).Read(heard), Count / 3, Count / 2);
    }
}
