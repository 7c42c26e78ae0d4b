/*
 * Steps the game from its first frame through loading, the download and the play button, and acts
 * on it as a player would. The tests share two waits, one for an arbitrary condition and one for
 * the play button, and look windows up by type among the visible ones. Tests that care about
 * loading itself step through it; the others call the inherited Load and begin behind it.
 */
namespace Larkmoor.Tests.StartUp;

/// <summary>From the first window to the play button and behind it.</summary>
public sealed class StartUpTests : GameTest
{
    /// <summary>
    /// Limit given to waits whose length does not matter; a condition that has not come true by
    /// then fails the test.
    /// </summary>
    private const int Long = 1_000_000;

    /// <summary>
    /// Gives null when no such window is visible, so tests can also assert that a window is absent.
    /// </summary>
    private static T? Window<T>() where T : ViewController => InstancesManager.WindowsManager.VisibleViews.OfType<T>().FirstOrDefault();

    private void StepUntil(Func<bool> happened) => Assert.True(Host.StepUntil(happened, Long));
    /// <summary>
    /// Initialized is asked first, so the window list is not touched before the managers are there.
    /// The button must also have reached Visible, not merely be listed.
    /// </summary>
    private void StepUntilPlayButton() => StepUntil(static () => InstancesManager.Initialized && Window<PlayButtonViewController>() is { State: ViewController.WindowState.Visible });

    [Fact]
    public void OneClickLeadsIntoTheTown()
    {
        StepUntilPlayButton();
        Host.Step(60);
        Host.Tap(Scenes.Find("play")!);
        // The scene's name alone is not enough, because the level can still be loading under it.
        StepUntil(static () => Scenes.ActiveName == "Map" && !LevelsManager.IsLevelLoading);
        Assert.Null(Window<PlayButtonViewController>());
        Assert.True(InstancesManager.ShouldSave);
        // Other events are filtered out, so this checks both the order and that no step is
        // reported twice.
        Assert.Equal(["StartUp:Download", "StartUp:Enter", "StartUp:LoadGame", "StartUp:LoadComplete", "StartUp:Play"],
            Analytics.Events.Select(static e => e.Name).Where(static name => name.StartsWith("StartUp:")));
    }

    [Fact]
    public void MusicPlaysFromTheFirstSecond()
    {
        Host.Step(60);
        Assert.Contains(Host.SoundsStarted, static sound => sound.Contains("Intro"));
    }

    [Fact]
    public void SilenceAndFullScreenTakeTwoClicksAndLast()
    {
        var options = OpenOptions();
        options.MusicSlider.Value = 0.5f;
        Assert.False(Screen.FullScreen);
        Host.Tap(options.SilenceToggle.SceneObject);
        Host.Tap(options.FullScreenToggle.SceneObject);
        options.Close();
        Host.Step(60);

        Restart();
        options = OpenOptions();
        var audio = InstancesManager.AudioManager!;
        Assert.Equal((true, true, true), (Screen.FullScreen, options.FullScreenToggle.Value, options.SilenceToggle.Value));
        // Silence shows the slider at 0 but must not forget the 0.5 set before the restart;
        // switching it off brings 0.5 back.
        Assert.Equal((false, false, 0), (audio.MusicEnabled, audio.SoundEnabled, options.MusicSlider.Value));
        Host.Tap(options.SilenceToggle.SceneObject);
        Assert.Equal((true, true, 0.5f, 0.5f), (audio.MusicEnabled, audio.SoundEnabled, audio.MusicVolume, options.MusicSlider.Value));

        OptionsViewController OpenOptions()
        {
            Load();
            Click("PlayButtonView", "OnOptionsClicked");
            Host.Step(60);
            return Window<OptionsViewController>()!;
        }
    }

    [Fact]
    public void WithoutANetworkTheDownloadWaitsUnderABox()
    {
        Host.Faults.Offline = true;
        StepUntil(static () => InstancesManager.Initialized && Window<LMViewController>() is { State: ViewController.WindowState.Visible });
        var download = Window<DownloadProgressViewController>();
        Assert.NotNull(download);
        // Closing the box while still offline only brings it back; closing it with the network
        // restored lets the download finish.
        Window<LMViewController>()!.Close();
        Host.Step(60);
        Assert.NotNull(Window<LMViewController>());
        Host.Faults.Offline = false;
        Window<LMViewController>()!.Close();
        StepUntil(() => !download.IsVisible);
        StepUntilPlayButton();
    }

    /// <summary>
    /// A megabyte is 1,048,576 bytes: 5,242,880 gives 5.00, 1,572,864 gives 1.50, and 1.5 / 5 fills
    /// 0.3 of the bar. With size 0 the share has to be 0, not the result of 0 / 0.
    /// </summary>
    [Theory]
    [InlineData(5_242_880, 1_572_864, "/ 5.00MB", "1.50MB", 0.3f)]
    [InlineData(0, 0, "/ 0.00MB", "0.00MB", 0)]
    public void AmountsAreShownInMegabytes(long size, long done, string total, string downloaded, float share)
    {
        Load();
        var window = InstancesManager.WindowsManager.CreateWindow<DownloadProgressViewController>(new DownloadProgressStarter())!.View!;
        window.SetDownloadSize(size, false);
        window.DownloadedBytes = done;
        Assert.Equal((total, downloaded, share), (window.totalBytesLabel.Text, window.downloadedBytesLabel.Text, window.progressBar.Value));
    }

    [Fact]
    public void TheBackKeyAsksBeforeItLeaves()
    {
        StepUntilPlayButton();
        Host.Press(KeyCode.Escape);
        Host.Step(60);
        Assert.False(Host.Ended);
        // Escape has only opened the question; the game ends after this answer.
        Window<QuitGameWindowController>()!.QuitGame();
        Assert.True(Host.StepUntil(() => Host.Ended, 600));
    }
}
