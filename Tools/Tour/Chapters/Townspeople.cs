namespace Tour.Chapters;

/// <summary>Everybody who ever wants something, and everything that they ask for: of all quests, the first with a new face or a new kind of line.</summary>
internal sealed class Townspeople : Chapter
{
    protected override void Play()
    {
        var (game, met) = (GameController.Instance, new HashSet<string>());
        foreach (var quest in game.StorylineData.Storyline)
        {
            if (game.QuestsStorage.GetQuest(quest.Name, temporary: true) is not { Visible: true } model) continue;
            var news = model.CompleteConditions.Select(static condition => condition.GetGUIType()).Append(model.SourceNPCID).Where(one => one != "" && met.Add(one)).ToList();
            if (news.Count == 0) continue;
            var data = new QuestModel.QuestData(model) { State = QuestModel.QuestState.New, QuestsChain = quest.QuestsChain };
            InstancesManager.WindowsManager.CreateWindow(new QuestWindowStarter(data))!.View!.Show();
            See<QuestViewController>($"{quest.Name}, {string.Join(", ", news.Select(static one => one.Split('.')[^1]))}");
            Close<QuestViewController>();
        }
    }
}
