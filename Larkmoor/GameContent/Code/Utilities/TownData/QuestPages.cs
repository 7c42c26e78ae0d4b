/*
 * Turns the quests of the storyline, except the root, into lines for TownData, with actions that
 * complete them or set them back. EntryOf builds a line whose functions read the quest's state at
 * each refresh. Finish and "Come here" both go through FinishBefore, which gathers a quest's
 * ancestors and dismisses them in the order in which they become ready.
 */
using Larkmoor.Economy;
using Larkmoor.Quests;
using static Larkmoor.Quests.QuestModel;

namespace Larkmoor.Utilities;

/// <summary>The page on which the story is read, completed and begun again. Any word in a quest finds it.</summary>
internal static class QuestPages
{
    private static GameController Game => GameController.Instance;

    public static IEnumerable<TownEntry> All() => Game.StorylineData.Storyline.Where(static quest => quest.Name != Root).Select(EntryOf);

    private static QuestModel? ModelOf(QuestData quest) => Game.QuestsStorage.GetQuest(quest.Name, temporary: true);

    private static TownEntry EntryOf(QuestData quest)
    {
        // If no text is found for this id, isTold is false and the quest's own name becomes the
        // title.
        var id = $"{Storyline}.{quest.Name}".TryGetLocalizationIDForText();
        var title = LocalizationManager.TryGetLocalizedString(id, out var isTold);
        return new(isTold ? title : quest.Name, () => quest.QuestsChain?.Name ?? quest.Name, () => quest.State.ToString())
        {
            Sprite = "open-book",
            Marked = () => quest.IsInProgress,
            Says = text => ModelOf(quest)?.ContainsText(text) is true,
            Text = () => ModelOf(quest) is not { } model ? "" : $"""
                {quest.Name}, after {string.Join(", ", quest.ParentNames)}

                {(model.Visible ? TownEntry.TextOf(model.StartTextID) : "Players do not see it.")}
                {string.Join('\n', model.CompleteConditions.Select(static condition => $"• {condition.GetType().Name} {(condition.TextID == "" ? "" : TownEntry.TextOf(condition.TextID))}"))}
                {(model.Visible ? TownEntry.TextOf(model.EndTextID) : "")}
                """,
            Actions = [("Finish", () => Finish(quest)), ("Come here", () => FinishBefore(quest)), ("Reset", () => Game.ResetQuestState(quest.Name, includeChildrens: true))],
        };
    }

    private static void Finish(QuestData quest)
    {
        FinishBefore(quest);
        // Looked at after the quests before it are done, since they may have changed its state. A
        // quest that counts as completed but is in another state than Completed is left alone.
        if (!quest.IsCompleted || quest.State == QuestState.Completed) quest.Dismiss();
    }

    /// <summary>Completes all quests before one, one after the other as the story opens them.</summary>
    private static void FinishBefore(QuestData quest)
    {
        // The ancestors without the quest itself. The set lets a shared ancestor be walked once:
        // if D follows B and C, and both follow A, it ends up with B, C and A.
        var before = new HashSet<QuestData>();
        var waiting = new Queue<QuestData>(quest.Parents);
        // Walks up from parent to parent. Afterwards the quest to dismiss is searched anew each
        // time, because dismissing one can open the next. That loop ends when no ancestor is in
        // progress or Completed, so Dismiss has to take a quest out of both states.
        while (waiting.TryDequeue(out var parent))
            if (before.Add(parent)) parent.Parents.ForEach(waiting.Enqueue);
        while (before.FirstOrDefault(static parent => parent.IsInProgress || parent.State == QuestState.Completed) is { } next) next.Dismiss();
    }
}
