/*
 * Plays the word game twice, and changes the points and the language between the rounds, before
 * the booth is entered again. Finish solves whatever rows the running game holds and takes the
 * reward, so it needs no knowledge of the words or the language.
 */
using Engine;
using Larkmoor;
using Larkmoor.MiniGames.Words;
using Larkmoor.Prepared;

namespace Tour.Chapters;

/// <summary>The bookstall: words are put in order with the mouse and both tools, then the longest ones in German.</summary>
internal sealed class Words : Chapter
{
    internal override PreparedPlayer Who => new() { Level = 16, Items = { [TwoLettersHint.Path] = 5, [CompleteWordHint.Path] = 5 } };

    private static WordsGame Game => (WordsGame)UniversalController.Instance.Game!;
    private static LocationModel Booth => CurrentGameState.Instance.GetModel<LocationModel>("Locations.Words")!;

    protected override void Play()
    {
        Visit.Enter(Booth);
        Player.Press("the dictionary", static () => Game.MainPanelViewController!.View!.GetHitElement(CompleteWordHint.Path)!.Get<Button>());
        Player.Wait(0.4f);
        Player.Snap("a finished word");
        Player.Wait(9);
        Player.Snap("two letters glow");
        Finish();

        Booth.HOData.Points = 99_999;
        InstancesManager.LocalizationManager!.SetLocalization(LocalizationManager.GetLocaleByName("German"), load: true);
        Visit.Enter(Booth);
        Player.Wait(2);
        See("the longest words");
        Finish();
    }

    private void Finish()
    {
        foreach (var row in Game.Words) Solve(row);
        Visit.TakeReward();
    }

    /// <summary>
    /// Puts one wrong place right in each pass. With Text "ALLA" and "LLAA" shown, place 0 is the
    /// first that differs and wants an A. The A at 3 already stands where it belongs and is passed
    /// over, so the letters at 0 and 2 are clicked.
    /// </summary>
    private void Solve(Word row)
    {
        while (row.State != Word.StateType.Completed)
        {
            Until("the letters", () => row.State == Word.StateType.Idle && row.Letters.All(static letter => letter.State == Letter.StateType.Idle));
            var now = row.GetCurrentWord();
            var place = Enumerable.Range(0, now.Length).First(i => now[i] != row.Text[i]);
            Player.Click(Sight.PlaceOf(row.Letters.First(letter => letter.Index == place).SceneObject));
            Player.Click(Sight.PlaceOf(row.Letters.First(letter => letter.Index != place && letter.Sign == row.Text[place] && row.Text[letter.Index] != letter.Sign).SceneObject));
            // Without this pause the next pass could find the row still idle and read the old
            // order.
            Player.Wait(0.6f);
        }
    }
}
