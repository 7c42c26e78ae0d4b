namespace Larkmoor.Tests;

/// <summary>Everything that developers get at work, in a game that runs.</summary>
public sealed class DeveloperTests : GameTest
{
    private void Tap(string name) => Host.Tap(Scenes.Find(name) ?? throw new InvalidOperationException($"There is no '{name}'."));
    private bool Shown(string text) => Host.Drawn.Any(d => d.Name?.Contains(text, StringComparison.Ordinal) == true);

    [Fact]
    public void TheOverlayShowsAndChangesTheGame()
    {
        Host.Press(KeyCode.F1);
        Load();
        Host.Step(30);
        Assert.True(Shown("Loading: Finished"));
        Assert.True(Shown("OnLevelLoaded StartUp"));

        Tap("Print");
        Host.Step(2);
        Assert.True(Shown("\"energy\": 20"));
        Tap("coins");
        Tap("countdown");
        Host.Step(30);
        Assert.True(Shown("Coins: 1010"));
        Assert.True(Shown("Countdown: 00:09:5"));
        Tap("save");
        Tap("reload");
        Host.Step(2);
        Load();
        Host.Step(30);
        Assert.True(Shown("Coins: 1010"));
        Assert.True(Shown("Countdown: 00:09:5"));

        Tap("mail");
        Assert.Single(Directory.GetFiles(Outbox.Folder, "*.eml"));
        Tap("network");
        Host.Step(20);
        Assert.True(Shown("Network: NotReachable"));
        Tap("network");
        Host.Press(KeyCode.F1);
        Host.Step(2);
        Assert.False(Shown("Loading: Finished"));
    }
}
