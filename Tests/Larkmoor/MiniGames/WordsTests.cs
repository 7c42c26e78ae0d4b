/*
 * Plays the muddled words in their real scene, by clicks, drags and tools, and checks the word
 * lists by themselves. Play launches a round from the game's lists or from words given by the
 * test, and Game and Row then read the running round. Solve finishes a row by exchanging letters,
 * while Drag moves one letter to another place. Both need letters that have come to rest, so
 * frames are stepped before and after.
 */
using Larkmoor.MiniGames.Words;
using Larkmoor.Prepared;

namespace Larkmoor.Tests;

/// <summary>Muddled words with the game's own stall and lists.</summary>
public sealed class WordsTests() : VisitTest(player: new PreparedPlayer { Level = 16, Items = { [TwoLettersHint.Path] = 50, [CompleteWordHint.Path] = 50 } })
{
    private static WordsGame Game => (WordsGame)UniversalController.Instance.Game!;
    private static Word Row => Game.Words[0];

    private void Play(int stars, params string[] words)
    {
        var place = CurrentGameState.Instance.GetModel<LocationModel>("Locations.Words")!;
        place.HOData.Points = UniversalController.Instance.HOSettings.SkillLevels[stars].Points;
        UniversalController.Instance.MountLocationAndSectorModelByLocationModel(place);
        // The test's words have to be in place before the launch; without them the round draws on
        // the lists of the game.
        if (words.Length > 0) WordsGameController.Instance!.Info.Trial = [.. words];
        Assert.True(UniversalController.Instance.LaunchScene(false));
        Arrive("WordsGame");
        Host.Step(3);
    }

    /// <summary>Puts letters where they belong, two clicks at a time.</summary>
    private void Solve(Word row)
    {
        while (row.State != Word.StateType.Completed)
        {
            var now = row.GetCurrentWord();
            // The first wrong place. One exists as long as the row differs from its text.
            var place = Enumerable.Range(0, now.Length).First(i => now[i] != row.Text[i]);
            Host.Tap(row.Letters.First(letter => letter.Index == place).SceneObject);
            Host.Step(12);
            // Skips letters that are already right, so an exchange never spoils one and the loop
            // comes to an end. For "otto" shown as "toto", place 0 takes the o from place 1 and
            // not the one at the end.
            Host.Tap(row.Letters.First(letter => letter.Index != place && letter.Sign == row.Text[place] && row.Text[letter.Index] != letter.Sign).SceneObject);
            Host.Step(40);
        }
    }

    [Theory]
    [InlineData(0, "English")]
    [InlineData(1, "German")]
    [InlineData(2, "English")]
    [InlineData(3, "German")]
    [InlineData(4, "English")]
    [InlineData(5, "English")]
    [InlineData(5, "German")]
    public void ARoundIsWonWithTheMouse(int stars, string language)
    {
        // The language has to be set before the round is launched, as it decides which list the
        // words come from.
        InstancesManager.LocalizationManager!.SetLocalization(LocalizationManager.GetLocaleByName(language), load: true);
        Play(stars);
        Host.Step(120);
        Assert.All(Game.Words, static row => Assert.False(row.GetCurrentWord() == row.Text));
        foreach (var row in Game.Words) Solve(row);
        Assert.Equal((MiniGameState.GameWin, Game.Words.Count), (Game.State, WordsGameController.Instance!.Info.ItemsCount));
        Assert.True(Host.StepUntil(static () => UniversalController.Instance.CompleteWindow is HOCompleteWindowViewController, 300));
    }

    [Fact]
    public void ListsAreLargeAndFriendly()
    {
        foreach (var (language, count) in new[] { ("en", 2000), ("de", 800) })
        {
            var words = WordsList.Split(Assets.Load<TextAsset>($"MiniGames/Words/words_{language}")!.Text);
            Assert.True(words.Count >= count, $"{language}: {words.Count}");
            // "pear" and "reap" are barred too, because their letters can be muddled into another
            // word here.
            Assert.Empty(words.Intersect(["kill", "slave", "rape", "pear", "reap"]));
        }
        // Windows line ends and empty lines leave no trace in the words.
        Assert.Equal(["tar", "rat"], WordsList.Split("tar\r\n\r\nrat\n"));
    }

    // "aaa" has no second order and yields no row. Dragging the first letter to the end moves the
    // other two up instead of exchanging it with the last: "art" becomes "rta".
    [Fact]
    public void AnyWordOfTheListFinishesARow()
    {
        Play(0, "aaa", "tar");
        Assert.Equal("tar", Assert.Single(Game.Words).Text);
        Host.Step(120);
        var found = Row.Letters.OrderBy(static letter => letter.Index).ToList();
        Drag(found[0], 2);
        Assert.Equal(string.Concat(found[1].Sign, found[2].Sign, found[0].Sign), Row.GetCurrentWord());
    }

    /// <summary>It would be finished, and nobody would say so.</summary>
    [Fact]
    public void NoRowBeginsAsAWord()
    {
        Play(0, "ate", "eat", "tea", "eta", "aet");
        // Three different letters have six orders. Five are words of this list, so only "tae" is
        // left to begin with.
        Assert.Equal("tae", Row.GetCurrentWord());
    }

    /// <summary>From its place to another, as a mouse does.</summary>
    private void Drag(Letter letter, int place)
    {
        // The distance is added after the change to screen coordinates, so the width of a letter
        // is counted in screen units.
        var (from, to) = (PlaceOf(letter), PlaceOf(letter) + new Vector2((place - letter.Index) * Word.letterSizeX, 0));
        Host.Mouse.MoveTo(from);
        Host.Step(2);
        Host.Mouse.Down();
        // Moves in ten short stretches, so that the letter passes over its neighbours as under a
        // hand.
        for (var i = 1; i <= 10; i++)
        {
            Host.Mouse.MoveTo(Vector2.Lerp(from, to, i / 10f));
            Host.Step(2);
        }
        Host.Mouse.Up();
        Host.Step(60);

        static Vector2 PlaceOf(Letter letter) => InstancesManager.SceneLayersManager.SceneCamera!.WorldToScreen(letter.Transform.Position).ToVector2();
    }

    /// <summary>Whatever is moving, a tool leaves letters that can be moved.</summary>
    [Theory]
    [InlineData(TwoLettersHint.Path, 6, false)]
    [InlineData(TwoLettersHint.Path, 120, true)]
    [InlineData(CompleteWordHint.Path, 120, true)]
    public void ToolsComeAtAnyTime(string tool, int frames, bool swapping)
    {
        Play(0, "plane", "stone", "bread", "cat");
        // After 6 frames the letters are still arriving; after 120 they are at rest, and an
        // exchange is begun instead.
        Host.Step(frames);
        if (swapping)
        {
            Host.Tap(Row.Letters[0].SceneObject);
            Host.Step(12);
            Host.Tap(Row.Letters[1].SceneObject);
            // Too short for the exchange to end, since Solve allows 40 frames for one.
            Host.Step(3);
        }
        Assert.Equal(HOHintLayer.ReturnType.NormalPress, Game.HintLayer!.OnHintPress(tool));
        Host.Step(90);
        if (tool == CompleteWordHint.Path) Assert.Equal(1, WordsGameController.Instance!.Info.ItemsCount);
        // The tool may have finished this row, and then no letters are left to move.
        if (Row.State == Word.StateType.Completed) return;
        // A letter that stayed selected or stopped halfway would show in its state or scale.
        Assert.All(Row.Letters, static letter => Assert.Equal((Letter.StateType.Idle, Vector3.One), (letter.State, letter.Transform.LocalScale)));
        Solve(Row);
    }
}
