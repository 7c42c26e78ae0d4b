using Larkmoor.BackEnd;
using Larkmoor.Quests;

namespace Larkmoor.Economy;

/// <content>Follows the quests from their first day to the last.</content>
public sealed partial class GameController
{
    /// <summary>What the player has done of a quest; none when the story has no such quest.</summary>
    public QuestModel.QuestData? GetQuest(string name) => QuestsInProgress.Find(quest => quest.Name == name) ?? QuestsCompleted.Find(quest => quest.Name == name);

    /// <summary>Closes a quest that is completed.</summary>
    public void DissmissQuest(QuestModel.QuestData quest)
    {
        if (quest.State == QuestModel.QuestState.Completed) quest.Dismiss();
    }

    private void QuestActivated(QuestModel.QuestData quest, bool met)
    {
        if (QuestsInProgress.Contains(quest)) return;
        QuestsInProgress.Add(quest);
        Report(quest);
        Guard.Each(OnNewQuestInProgress, quest);
        if (quest.IsVisible && met) InstancesManager.ExecuteMethodDelayed(1, () => Notify(null, EventType.None));
    }

    private void QuestDismissed(bool completed, QuestModel.QuestData quest, QuestModel? model)
    {
        QuestsInProgress.Remove(quest);
        QuestsCompleted.Remove(quest);
        if (completed && model is not null) Report(quest);
        Guard.Each(OnQuestDismissed, quest);
        if (model is null) return;
        if (!completed) Guard.Each(OnQuestDismissedUncompleted, quest, model);
        Notify(model, EventType.QuestCompleted);
    }

    private static void QuestRegistered(QuestModel.QuestData quest) => AnalyticsTimes.CurrentQuestStarts.TryAdd(quest.Name, TimeService.CurSystemTime);

    internal static AdditionalAnalyticsData AnalyticsTimes =>
        State.GenericDataStorage.GetSafeData(AdditionalAnalyticsData.DataTypeName, static () => new AdditionalAnalyticsData());

    /// <summary>Tells how far a quest has come.</summary>
    private static void Report(QuestModel.QuestData quest)
    {
        var state = quest.State switch
        {
            QuestModel.QuestState.New => "Started",
            QuestModel.QuestState.Completed => "Completed",
            QuestModel.QuestState.Dismissed => "Dismissed",
            _ => "Unknown",
        };
        List<(string, object)> report = [("QuestName", quest.Name)];
        if (quest.SourceModel.CompleteConditions is { Count: > 0 } conditions) report.Add(("Conditions", string.Concat(conditions.Select(static c => $"{c.GetType().Name}, "))));
        report.AddRange(PlayerController.Instance.Balances);
        report.Add(("State", state));
        if (quest.State == QuestModel.QuestState.Completed && AnalyticsTimes.CurrentQuestStarts.Remove(quest.Name, out var start))
            report.Add(("LeadTime", (TimeService.CurSystemTime - start) / 3_600_000.0));
        report.Add(("Network", Device.Reachability.ToString()));
        Analytics.SendEvent("Quests", report);
        Analytics.SendEvent($"Quest{state}", report);
    }
}
