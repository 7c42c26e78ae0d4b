/*
 * Holds the diary's three tabs, contents, chapter and daily tasks, and shows one at a time. Clicks
 * go through Turn, which closes the current tab, plays the page sound and opens the next through
 * Show. CurrentTab must be set before Init, which opens that tab and starts listening for quest
 * news. The chapter list is shared through DiaryContentProvider and is reset on opening, on news
 * and on leaving a tab, so that it is read afresh.
 */
using Larkmoor.DailyQuests;
using Larkmoor.Economy;

namespace Larkmoor.Quests;

/// <param name="onDaily">Opens on the day's tasks, else on the story.</param>
public sealed class DiaryStarter(bool onDaily = true) : WindowStarter<DiaryView>("Diary", "Diary")
{
    protected override void SetUp(DiaryView view) => view.CurrentTab = onDaily ? DiaryView.Tasks : DiaryView.Chapter;
}

/// <summary>The diary: the day's tasks, and behind them the story as far as it was lived.</summary>
public sealed class DiaryView : LMViewController
{
    public const int Contents = 0, Chapter = 1, Tasks = 2;

    public DiaryTableOfContentsTab? diaryTableOfContentsTab;
    public DiaryStageTab? stageTab;
    public DailyQuestsWindow? dailyQuestsTab;

    /// <summary>Leads to the story; there the others lead on.</summary>
    public SceneObject? diaryButton, allButtons;

    [NotAuthored] public int CurrentTab = Tasks;

    public override void Init()
    {
        base.Init();
        // Show switches on one tab and leaves the others as they are, so all start hidden.
        diaryTableOfContentsTab!.SceneObject.Active = stageTab!.SceneObject.Active = dailyQuestsTab!.SceneObject.Active = false;
        DiaryContentProvider.Instance.ResetProgresses();  // the story has gone on since the book was closed
        Show(CurrentTab, DiaryContentProvider.Instance.GetCurrentHeadingsNum());
        GameController.Instance.OnNewQuestInProgress += TellNews;
        GameController.Instance.OnQuestDismissed += TellNews;
    }

    /// <summary>The story has gone on, under the open book.</summary>
    private void TellNews(QuestModel.QuestData quest)
    {
        if (quest.QuestsChain is null) return;  // errands are not written down
        DiaryContentProvider.Instance.ResetProgresses();
        // The reset above must come first, or the page would be filled from the old list.
        if (CurrentTab == Chapter) stageTab!.Renew();
        if (CurrentTab == Tasks) dailyQuestsTab!.ShowStory();
    }

    /// <summary>
    /// The heading matters to the chapter tab alone; callers that open another pass 0.
    /// </summary>
    private void Show(int tab, int heading)
    {
        CurrentTab = tab;
        (diaryButton!.Active, allButtons!.Active) = (tab == Tasks, tab != Tasks);
        if (tab == Tasks)
        {
            dailyQuestsTab!.Init();
            Analytics.SendEvent("DailyTasks", ("Open", ""));
        }
        else if (tab == Chapter) stageTab!.Init(heading, true, true);
        else diaryTableOfContentsTab!.Init();
    }

    private void DeInit()
    {
        if (CurrentTab == Contents) diaryTableOfContentsTab!.DeInit();
        if (CurrentTab == Chapter) stageTab!.DeInit(true, true);
        if (CurrentTab == Tasks) dailyQuestsTab!.DeInit();
        DiaryContentProvider.Instance.ResetProgresses();
    }

    private void Turn(int tab, int heading)
    {
        // DeInit goes by CurrentTab, which Show overwrites, so the old tab must be closed first.
        DeInit();
        InstancesManager.AudioManager?.PlaySoundInGroup("Effects", "page");
        Show(tab, heading);
    }

    public void OpenLastHeading()
    {
        if (CurrentTab == Chapter) return;
        // The number is worked out before Turn resets the list, and the chapter tab then fetches
        // the list again.
        Turn(Chapter, DiaryContentProvider.Instance.GetCurrentHeadingsNum());
        Analytics.SendEvent("Diary", ("Open", ""));
    }

    public void OpenHeading(int num)
    {
        if (CurrentTab != Chapter) Turn(Chapter, num);
    }

    public void OnTableOfContentsClick()
    {
        if (CurrentTab != Contents) Turn(Contents, 0);
    }

    public void OnDailyQuestsClick()
    {
        if (CurrentTab != Tasks) Turn(Tasks, 0);
    }

    protected override void WhenDestroyed()
    {
        // The controller may be gone before the window when the game closes, and asking for its
        // Instance is avoided then.
        if (GameController.IsExist)
        {
            GameController.Instance.OnNewQuestInProgress -= TellNews;
            GameController.Instance.OnQuestDismissed -= TellNews;
        }
        base.WhenDestroyed();
    }
}
