/*
 * Drives a headless Host through minimising, closing, quitting and other device events and checks
 * what the game is told, and when. Counter notes a "frame" for each frame its object lives
 * through, and event handlers add their words to the same list, so its order shows how frames and
 * events interleave. Requests made to the Host or Device are mostly followed by Host.Step, in
 * which they take effect.
 */
namespace Engine.Tests.Devices;

public sealed class DeviceTests : EngineTest
{
    /// <summary>
    /// Static, so that Counter can reach it; the tests count on finding it empty when they start.
    /// </summary>
    private static readonly List<string> heard = [];

    private sealed class Counter : SceneComponent
    {
        protected override void EachFrame() => heard.Add("frame");
    }

    [Fact]
    public void PauseMeansMinimisedAndComesInPairsAfterTheFirstFrame()
    {
        Device.Paused += on => heard.Add(on ? "paused" : "back");
        new SceneObject("counter").Add<Counter>();
        Host.Minimise();
        Host.Step();
        Assert.Equal(["frame"], heard);
        // The first of these five steps tells of the pause, and none of them runs a frame.
        Host.Step(5);
        Host.Restore();
        Host.Step();
        // Minimised and restored between two steps: neither event is told, and the next step is an
        // ordinary frame.
        Host.Minimise();
        Host.Restore();
        Host.Step();
        Assert.Equal(["frame", "paused", "back", "frame", "frame"], heard);
        Assert.Equal(3, Clock.Frame);
        // Real time also runs while paused: 1 + 5 + 1 + 1 = 8 steps of a sixtieth second, though
        // only three were frames.
        Assert.Equal(8 / 60f, Clock.RealTime, 4);
    }

    [Fact]
    public void ACloseRequestLetsEveryHandlerSaveAndThenEndsTheProgram()
    {
        new SceneObject("counter").Add<Counter>();
        // Registered first, so that the saving handler after it runs only if an exception does not
        // stop the round.
        Device.CloseRequested += () => throw new InvalidOperationException("cannot save");
        Device.CloseRequested += () => Preferences.Set("saved", 1);
        Host.Step();
        Host.Minimise();
        Host.Step();
        Host.RequestClose();
        Host.Step(3);
        Assert.True(Host.Ended);
        Assert.Equal(["frame"], heard);
        // Taking the error also keeps EngineTest.Dispose from failing the test over it.
        Assert.Equal("InvalidOperationException: cannot save", Assert.Single(TakeErrors()));
        Assert.Contains("\"saved\": 1", File.ReadAllText(Path.Combine(App.PersistentFolder, "preferences.json")));
    }

    /// <summary>Until it quits, its seconds are over, or somebody asks again.</summary>
    [Theory]
    [InlineData("Quit", 10)]
    [InlineData("", 40)]
    [InlineData("RequestClose", 10)]
    public void ALastWordIsSpokenUnseen(string end, int frames)
    {
        new SceneObject("counter").Add<Counter>();
        Device.Paused += on => heard.Add(on ? "paused" : "back");
        Device.CloseRequested += static () => Device.GoOnUnseen(1);
        Host.Step();
        Host.Minimise();
        // An hour passes while minimised. It must not count against the second granted later, or
        // the case without an early end would fall short of its 40 frames.
        Host.Step(1, seconds: 3600);
        heard.Clear();
        Host.RequestClose();
        // These ten frames run although the window is minimised, and are the lower limit for the
        // cases that end early. Left alone, the program goes on for about 60 frames, within the 40
        // to 60 allowed.
        Host.Step(10);
        Assert.False(Host.Ended);
        if (end == "Quit") Device.Quit();
        if (end == "RequestClose") Host.RequestClose();
        Assert.True(Host.StepUntil(() => Host.Ended, 100));
        Assert.InRange(heard.Count, frames, frames + 20);
        Assert.All(heard, static what => Assert.Equal("frame", what));
    }

    /// <summary>Whoever starts the game again at once need not start it twice.</summary>
    [Fact]
    public void AProgramThatIsEndingIsWaitedFor()
    {
        var first = FolderLock.Take(App.PersistentFolder);
        Assert.Null(FolderLock.Take(App.PersistentFolder));
        // Before this call a second Take gives up at once with null; after it, Take waits for the
        // holder.
        Device.GoOnUnseen(1);
        // The release has to come from a timer thread, as the test's own thread is blocked in Take
        // below.
        using var end = new Timer(_ => first!.Dispose(), null, 200, Timeout.Infinite);
        using var second = FolderLock.Take(App.PersistentFolder);
        Assert.NotNull(second);
    }

    [Fact]
    public void QuittingEndsAfterTheFrameWithoutAsking()
    {
        Device.CloseRequested += () => heard.Add("asked");
        Device.Quit();
        Host.Step();
        Assert.True(Host.Ended);
        Assert.Empty(heard);
    }

    /// <summary>
    /// A null means refused: OpenAddress returns false and the Host has opened nothing. Accepted
    /// addresses arrive normalised, with the space escaped, the scheme in small letters and a slash
    /// after a bare host.
    /// </summary>
    [Theory]
    [InlineData("https://example.org/a?b=c d", "https://example.org/a?b=c%20d")]
    [InlineData("HTTP://example.org", "http://example.org/")]
    [InlineData("mailto:help@example.org", "mailto:help@example.org")]
    [InlineData("file:///etc/passwd", null)]
    [InlineData("/etc/passwd", null)]
    [InlineData("javascript:alert(1)", null)]
    [InlineData("--help", null)]
    [InlineData("", null)]
    public void OnlyWebAndMailAddressesAreOpened(string url, string? opened)
    {
        Assert.Equal(opened is not null, Device.OpenAddress(url));
        Assert.Equal(opened is null ? [] : [opened], Host.Opened);
    }

    [Fact]
    public void TheDevicesClockGoesOnWithTheStepsAndCanBeSet()
    {
        var start = Device.UtcNow;
        // Two steps of 30 seconds make the minute expected below.
        Host.Step(2, 30);
        Assert.Equal(start.AddMinutes(1), Device.UtcNow);
        Host.DeviceTime = start.AddDays(-1);
        Assert.Equal(start.AddDays(-1), Device.UtcNow);
    }

    [Fact]
    public void LowMemoryIsToldOnce()
    {
        Device.LowMemory += () => heard.Add("low");
        Host.LowMemory();
        Host.Step(2);
        Assert.Equal(["low"], heard);
    }
}
