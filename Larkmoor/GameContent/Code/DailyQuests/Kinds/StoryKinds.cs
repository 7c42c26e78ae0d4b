/*
 * Defines small tasks that count finished story quests and other finished daily tasks, both
 * through the inherited OnNotify.
 */
using Larkmoor.Economy;
using Larkmoor.Map;
using Larkmoor.Quests;

namespace Larkmoor.DailyQuests;

/// <summary>Quests of the story.</summary>
[TypeTag(nameof(CompleteQuestMiniQuest))]
public sealed class CompleteQuestMiniQuest : EventMiniQuest
{
    protected override GameController.EventType Event => GameController.EventType.QuestCompleted;
    /// <summary>
    /// Hidden quests and those with a lifetime give 0 and leave the count alone.
    /// </summary>
    protected override int StepOf(object? source) => source is QuestModel { Visible: true, Lifetime: 0 } ? 1 : 0;

    public override void OnWard(ViewController vc)
    {
        vc.Close();
        // Applies the same conditions as StepOf, so the quest opened is one that will count; with
        // none in progress, only the window closes.
        if (GameController.Instance.QuestsInProgress.Find(static quest => quest is { IsVisible: true, IsInProgress: true, SourceModel.Lifetime: 0 }) is { } next)
            MainInterfaceViewController.ShowQuestWindow(next.Name, false);
    }
}

/// <summary>Other tasks of the day.</summary>
[TypeTag(nameof(CompleteDailyTaskMiniQuest))]
public sealed class CompleteDailyTaskMiniQuest : EventMiniQuest
{
    protected override GameController.EventType Event => GameController.EventType.DailyTaskCompleted;

    public override void OnWard(ViewController vc)
    {
        vc.Close();
        // Below this level the diary stays shut.
        if (PlayerLevel >= GameController.Instance.GameSettings!.DailyQuestsButtonMinLevel) Show(new DiaryStarter());
    }
}
