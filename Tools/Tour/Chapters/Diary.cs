/*
 * Leads the player through the diary: first the tasks and their rewards, then the pages of the
 * story, and last the diary once the open quests of the story are dismissed. The steps build on
 * each other, because the finished task has to be collected before the shell is awaited as full.
 * Progress is written straight into the task and the quests instead of being played for.
 */
using Engine;
using Larkmoor.DailyQuests;
using Larkmoor.Economy;
using Larkmoor.Map;
using Larkmoor.Prepared;
using Larkmoor.Quests;

namespace Tour.Chapters;

/// <summary>A small task is done, another exchanged; the shell opens, and the story is leafed through.</summary>
internal sealed class Diary : Chapter
{
    internal override PreparedPlayer Who => new() { Level = 6, Quest = "NobodyCame", Items = { ["Items.Others.Pearl"] = 4 } };

    private static DailyQuestController Tasks => DailyQuestController.Instance;

    protected override void Play()
    {
        Press<MainInterfaceViewController>(nameof(MainInterfaceViewController.OnDailyQuestsButtonClick));
        var book = See<DiaryView>("today's worries");
        // The nameof yields just "OnUpdateClick", so the row's type is not passed on; the button
        // is sought by that name within the diary.
        Press<DiaryView>(nameof(DailyQuestRow.OnUpdateClick));
        See<UpdateDailyQuestWindow>("another one, for its price");
        Close<UpdateDailyQuestWindow>();
        Close<DiaryView>();

        // The repeated quest is left out because it is the shell, which is collected separately
        // below.
        var task = Tasks.Quests.First(static quest => quest is not RepeatedDailyQuest);
        // The counter has to reach the target before the flag announces a finished task.
        task.DailyQuestData.Counter = task.Target;
        Tasks.NewDailyQuestComplete = true;
        // The first diary was closed above, so the variable must take the new one, which the
        // conditions below read.
        book = See<DiaryView>("the diary opens when a task is done");
        Press<DiaryView>(nameof(DailyQuestRow.OnCollectClick));
        See<BoughtWindowViewController>("what it pays");
        Close<BoughtWindowViewController>();
        Until("the full shell", () => book.GetBelow<RepeatedDailyQuestRow>()!.collectButton!.ActiveInScene);
        See("the shell is full");
        Player.Click("the shell", () => book.GetBelow<RepeatedDailyQuestRow>()!.collectButton, static () => Sight.Front is BoughtWindowViewController);
        See<BoughtWindowViewController>("the shell's reward");
        Close<BoughtWindowViewController>();

        Press<DiaryView>(nameof(DiaryView.OpenLastHeading));
        See("the story so far");
        Press<DiaryView>(nameof(DiaryStageTab.OnRightControlClick));
        Hurry(1);
        See("another chapter");
        Press<DiaryView>(nameof(DiaryStageTab.OnLeftControlClick));
        Hurry(1);
        Press<DiaryView>(nameof(DiaryView.OnTableOfContentsClick));
        See("the contents");
        Press<DiaryView>(nameof(DiaryTableOfContentsTab.OnLockClick));
        See("what has not happened yet");
        Close<DiaryView>();

        while (GameController.Instance.QuestsInProgress.Find(static quest => quest is { QuestsChain: not null, IsVisible: true }) is { } open) open.Dismiss();
        // The loop above ends when no visible quest with a chain is in progress, so each Dismiss
        // must take its quest out of that search.
        See<BoughtWindowViewController>("the chapter's present");
        Close<BoughtWindowViewController>();
        Press<MainInterfaceViewController>(nameof(MainInterfaceViewController.OnDailyQuestsButtonClick));
        See<DiaryView>("what the story waits for");
        Close<DiaryView>();
    }
}
