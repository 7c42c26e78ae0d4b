namespace Engine.Tests.Devices;

public sealed class DeviceTests : EngineTest
{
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
        Host.Step(5);
        Host.Restore();
        Host.Step();
        Host.Minimise();
        Host.Restore();
        Host.Step();
        Assert.Equal(["frame", "paused", "back", "frame", "frame"], heard);
        Assert.Equal(3, Clock.Frame);
        Assert.Equal(8 / 60f, Clock.RealTime, 4);
    }

    [Fact]
    public void ACloseRequestLetsEveryHandlerSaveAndThenEndsTheProgram()
    {
        new SceneObject("counter").Add<Counter>();
        Device.CloseRequested += () => throw new InvalidOperationException("cannot save");
        Device.CloseRequested += () => Preferences.Set("saved", 1);
        Host.Step();
        Host.Minimise();
        Host.Step();
        Host.RequestClose();
        Host.Step(3);
        Assert.True(Host.Ended);
        Assert.Equal(["frame"], heard);
        Assert.Equal("InvalidOperationException: cannot save", Assert.Single(TakeErrors()));
        Assert.Contains("\"saved\": 1", File.ReadAllText(Path.Combine(App.PersistentFolder, "preferences.json")));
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
