using Larkmoor.Economy;
using ParameterType = Larkmoor.Models.PlayerInfoModel.ParameterType;
using static Larkmoor.Quests.QuestModel;

namespace Larkmoor.Quests;

/// <summary>Tells at which level the story goes on. Empty where no level is missing.</summary>
public static class StoryWait
{
    private static StorylineData Story => GameController.Instance.StorylineData;

    /// <summary>Tells when the next chapter begins.</summary>
    public static string NextChapter => Chapters.FindIndex(static chapter => FirstOf(chapter) is { State: QuestState.Unknown }) is >= 0 and var next && LevelFor(FirstOf(Chapters[next])!) is { } gate
        ? LocalizationManager.Fill("ID_Text_Diary_Begins", next + 1, gate.Value) : "";

    /// <summary>Tells when the story goes on, while nobody in the diary asks for anything.</summary>
    public static string NextQuest
    {
        get
        {
            if (GameController.Instance.QuestsInProgress.Concat(GameController.Instance.QuestsCompleted).Any(static quest => quest is { QuestsChain: not null, IsVisible: true } && !WaitsForChapter(quest))) return "";
            var next = Story.Storyline.Where(static quest => quest is { QuestsChain: not null, State: QuestState.Unknown } && quest.Parents.TrueForAll(static before => before.State == QuestState.Dismissed || LevelOf(before) is not null))
                .Select(static quest => (Quest: quest, Gate: LevelFor(quest))).Where(static wait => wait.Gate is not null).OrderBy(static wait => wait.Gate!.Value + wait.Gate.Share).FirstOrDefault();
            if (next.Gate is not { } gate) return "";
            return Chapters.Find(static chapter => FirstOf(chapter) is { State: QuestState.Unknown }) is { } chapter && FirstOf(chapter) == next.Quest ? NextChapter
                : gate.Share > 0 ? LocalizationManager.Fill("ID_Text_Diary_GoesOnBefore", gate.Value + 1) : LocalizationManager.Fill("ID_Text_Diary_GoesOn", gate.Value);
        }
    }

    /// <summary>Whether a quest has nothing left to be done but other chapters.</summary>
    private static bool WaitsForChapter(QuestData quest) => quest is { IsInProgress: true, SourceModel.CompleteConditions: var wishes } && wishes.TrueForAll(static wish => wish is CompleteQuestChainCondition or BasicQuestCondition { Completed: true });

    /// <summary>In the order in which they are told.</summary>
    private static List<QuestsChainModel> Chapters => [.. Story.Storyline.Select(static quest => quest.QuestsChain).OfType<QuestsChainModel>().Where(static chain => chain.IsInDiary).Distinct()];

    private static QuestData? FirstOf(QuestsChainModel chapter) => Story.GetQuestData(chapter.QuestsNames[0]);
    private static PlayerParameterCondition? LevelFor(QuestData quest) => quest.Parents.Select(LevelOf).OfType<PlayerParameterCondition>().FirstOrDefault();

    /// <summary>What an invisible quest waits for, when that is a level.</summary>
    private static PlayerParameterCondition? LevelOf(QuestData quest) => quest is { IsInProgress: true, SourceModel: { Visible: false, CompleteConditions: var waits } }
        ? waits.OfType<PlayerParameterCondition>().FirstOrDefault(static wait => wait.Parameter == ParameterType.Level) : null;
}
