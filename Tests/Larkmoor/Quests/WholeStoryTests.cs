/*
 * Lets a StoryPlayer play from the first quest on, then checks that it got stuck nowhere, that the
 * quests told gave experience and that all quest chains are completed.
 */
namespace Larkmoor.Tests;

public sealed class WholeStoryTests() : GameTest(player: new() { Quest = "Meeting_PineCharm" })
{
    /// <summary>By searching, fighting and buying, but without crystals.</summary>
    [Fact]
    public void TheWholeStoryCanBeFinished()
    {
        Load();
        var player = new StoryPlayer();
        player.Play();
        Assert.Empty(player.Stuck);
        Assert.DoesNotContain(player.Told, static quest => quest.Change.Experience <= 0);
        Assert.All(GameController.Instance.QuestsChains, static chain => Assert.True(chain.IsCompleted(), chain.Name));
    }
}
