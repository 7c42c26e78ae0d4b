namespace Larkmoor.Tests;

/// <summary>Quests that no file tells.</summary>
internal static class Quests
{
    public static QuestModel.QuestData Begin(string name, params List<IQuestCondition> conditions) => Begin(name, true, conditions);

    public static QuestModel.QuestData Begin(string name, bool visible, params List<IQuestCondition> conditions)
    {
        var quest = new QuestModel.QuestData(new QuestModel(name) { Visible = visible, CompleteConditions = conditions }) { State = QuestModel.QuestState.WaitingForFirstRegistration };
        quest.Register();
        return quest;
    }

    /// <summary>Puts a story into the game in place of its own, packed as the game reads it. Each quest begins after its parents, or else after the root.</summary>
    public static void Tell(params QuestModel[] quests)
    {
        var game = GameController.Instance;
        game.QuestsStorage.QuestsTable.Clear();
        game.QuestsStorage.ClearAllReferences();
        foreach (var quest in quests.Prepend(new QuestModel(QuestModel.Root) { Visible = false }))
            game.QuestsStorage.QuestsTable[quest.Name] = Zlib.Compress(System.Text.Encoding.UTF8.GetBytes(Serialization.Serialize(quest)));
        game.StorylineData.InitProgress(Graph(quests));
    }

    public static PrebuiltProgress Graph(params QuestModel[] quests) => new()
    {
        Quests = [new() { Name = QuestModel.Root }, .. quests.Select(static quest => new PrebuiltQuestData
        {
            Name = quest.Name, ParentsNames = quest.Parents.Count > 0 ? quest.Parents : [QuestModel.Root], ConditionsCount = quest.CompleteConditions.Count,
            Chain = GameController.Instance.QuestsChains.Find(chain => chain.Contains(quest.Name))?.Name ?? "",
        })],
    };
}
