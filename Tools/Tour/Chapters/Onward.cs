/*
 * Repeats one round until the shell can be opened: open the diary, collect what is done, then
 * follow one unfinished task or pay to exchange one. Row picks the diary row for each of these
 * choices by the button it shows. A round that does not open the shell leaves the diary closed or
 * hidden, since the next one opens it again from the main screen.
 */
using Engine;
using Larkmoor.DailyQuests;
using Larkmoor.Prepared;

namespace Tour.Chapters;

/// <summary>The day's tasks are done one after the other by following Onward, until their pearls open the shell.</summary>
internal sealed class Onward : Chapter
{
    /// <summary>
    /// Exchanged tasks count as steps too. When the limit is used up, Play throws Stuck instead of
    /// going round forever.
    /// </summary>
    private const int MostSteps = 20;

    internal override PreparedPlayer Who => new() { Level = 6 };

    protected override void Play()
    {
        for (var steps = 0; steps < MostSteps; steps++)
        {
            Press<MainInterfaceViewController>(nameof(MainInterfaceViewController.OnDailyQuestsButtonClick));
            var book = Await<DiaryView>();
            // Row is asked again after each reward, so the loop ends when no row shows an active
            // button for collecting.
            while (Row(book, static row => row.getButton) is { } done)
            {
                See("a task is done");
                Player.Click("its reward", () => done.getButton, static () => Sight.Front is BoughtWindowViewController);
                Close<BoughtWindowViewController>();
                Hurry(4);
            }
            var shell = book.GetBelow<RepeatedDailyQuestRow>()!;
            if (shell.collectButton!.ActiveInScene)
            {
                See("enough pearls");
                Player.Click("the shell", () => shell.collectButton, static () => Sight.Front is BoughtWindowViewController);
                See<BoughtWindowViewController>("the shell has opened");
                return;
            }
            // Tasks that a visit can finish come first, and finding an item is taken only when
            // none of them is left. If neither search gives a row, the tasks are exchanged.
            if ((Row(book, static row => row.findButton, static task => task is CompleteLocationMiniQuest or MiniGameMiniQuest or CompleteHOWithAnomalyMiniQuest or SaveGameTimeMiniQuest)
                ?? Row(book, static row => row.findButton, static task => task is FindItemMiniQuest)) is not { } next)  // it turns up by chance
            {
                Press<DiaryView>(nameof(DailyQuestRow.OnUpdateClick));
                Player.Press("its price", static () => Sight.Window<UpdateDailyQuestWindow>()?.buyButton!.Get<Button>());
                Hurry(4);
                Close<DiaryView>();
                continue;
            }
            // The jump has worked when the diary is gone or hidden; only then does Follow deal
            // with the place it led to.
            Player.Click("Onward", () => next.findButton, () => !book.Exists || !book.IsVisible);
            Visit.Follow();
        }
        throw new Stuck("The shell stays closed.");
    }

    /// <summary>
    /// Gives the first fitting row, or null. The shell's row is left out because it is a daily
    /// quest row as well. Without a suits function every task passes, since null is not false.
    /// </summary>
    private static DailyQuestRow? Row(DiaryView book, Func<DailyQuestRow, SceneObject?> button, Func<MiniQuest, bool>? suits = null) =>
        Sight.AllIn<DailyQuestRow>(book).Find(row => row is not RepeatedDailyQuestRow && button(row) is { ActiveInScene: true } && suits?.Invoke(row.DailyQuest!.MiniQuest!) is not false);
}
