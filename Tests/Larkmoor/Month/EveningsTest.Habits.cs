using Larkmoor.DailyQuests;

namespace Larkmoor.Tests;

/// <content>What comes back each day.</content>
public abstract partial class EveningsTest
{
    private static DailyQuestController Tasks => DailyQuestController.Instance;
    private static bool HasTasks => Player.Level >= Town.GameSettings!.DailyQuestsButtonMinLevel;

    /// <summary>Wonders' presents, and the cottage's.</summary>
    private bool TakePresents()
    {
        if (Map.MapMiracles.Find(static wonder => wonder.Model?.Data is { RewardReady: true }) is not { } wonder || wonder.ShowReward() is null) return false;
        Rest();
        return true;
    }

    /// <summary>Takes what the day's tasks pay, or follows the first that leads somewhere.</summary>
    private bool DoATask()
    {
        if (!HasTasks) return false;
        var done = Tasks.Quests.Exists(static task => task.IsDone() && !task.IsRewardReceived());
        if (!done && !Tasks.Quests.Exists(Leads)) return false;
        DailyQuestsButton.OpenDiary();
        Assert.True(Host.StepUntil(static () => Open<DiaryView>() is { State: ViewController.WindowState.Visible }, 600), $"No diary under {Windows}");
        Wait(ReadingSeconds);
        var rows = new List<DailyQuestRow>();
        Open<DiaryView>()!.SceneObject.AllBelow(rows);
        if (done)
        {
            rows.Find(static row => row.DailyQuest is { } task && task.IsDone() && !task.IsRewardReceived())?.OnCollectClick();
            Rest();
            return true;
        }
        var begun = Host.DeviceTime;
        if (rows.Find(row => row.DailyQuest is { } task && Leads(task)) is not { } next) return false;
        useless.Add(next.DailyQuest!.Name);  // once an evening: the way may lead nowhere
        next.OnFindClick();
        if (Host.StepUntil(static () => IsSearchOffered, 300)) return Enter(begun.AddSeconds(Balance.TownSeconds));
        if (Scenes.ActiveName != "Map" || LevelsManager.IsLevelLoading) ComeHome();  // it led to the wardrobe
        Rest();
        return false;

        bool Leads(BaseDailyQuest task) => !task.IsDone() && task.WithOnWardButton && !useless.Contains(task.Name);
    }
}
