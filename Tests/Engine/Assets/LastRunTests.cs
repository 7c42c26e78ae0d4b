/*
 * Checks that a noted run holds only as long as sources, bundles and the game's file stay as they
 * were. Each case looks before the build, notes the run after it, changes one file and looks again
 * with a new LastRun.
 */
using ContentBuilder;

namespace Engine.Tests.Assets;

public sealed class LastRunTests : ContentBuildTest
{
    [Theory]
    [InlineData("Content/data/words.txt", "two")]
    [InlineData("Content/data/words.txt", null)]
    [InlineData("Content/data/more.txt", "")]
    [InlineData("artifacts/content/data.bundle", "damaged")]
    [InlineData("artifacts/content/data.bundle", null)]
    [InlineData("Game.dll", "new")]
    public void ARunHoldsUntilAFileChangesComesOrGoes(string file, string? text)
    {
        var (game, path) = (Path.Combine(root, "Game.dll"), Path.Combine(root, file));
        File.WriteAllText(game, "");
        Write("data/words.txt", "one");
        // "one" and "two" are equally long, so the older time makes sure that the change shows in
        // the time of writing.
        File.SetLastWriteTimeUtc(Path.Combine(root, "Content/data/words.txt"), DateTime.UtcNow.AddMinutes(-1));
        var run = Look();
        Assert.False(run.StillHolds);
        Assert.Empty(Build());
        run.Note();
        Assert.True(Look().StillHolds);

        if (text is null) File.Delete(path);
        else File.WriteAllText(path, text);
        Assert.False(Look().StillHolds);

        LastRun Look() => new(new ContentBuild(root, game));
    }
}
