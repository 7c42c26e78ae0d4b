using Larkmoor.DailyQuests;

namespace Larkmoor.Tests;

/// <content>What comes back each day.</content>
public abstract partial class EveningsTest
{
    private static DailyQuestController Tasks => DailyQuestController.Instance;
    private static bool HasTasks => Player.Level >= Town.GameSettings!.DailyQuestsButtonMinLevel;

    private static readonly string[] tools = [HOBulbHint.Path, HOMagnetHint.Path, HOHammerHint.Path];

    /// <summary>The last things of a search are the hard ones: now and then a tool shows them.</summary>
    protected override void Help()
    {
        if (rounds % Balance.RoundsToATool != 0 || Game.HOObjects.Count != 2 || tools.MaxBy(PlayerController.Instance.CountOf) is not { } most || PlayerController.Instance.CountOf(most) == 0) return;
        Game.HintLayer!.OnHintPress(most);
        Host.StepUntil(static () => !Game.InAnimation, 1200);
        Host.Step(180);  // what was found leaves the list
    }

    /// <summary>Something nice at the end of the evening: the dearest clothes that half of the purse pays, later coupons.</summary>
    private void Treat()
    {
        const string coupons = "Items.Packs.CouponRoll";
        var things = CurrentGameState.Instance.GetAllModelsInGroup<ClothingItemModel>("Items").Where(piece => piece.GetFullPath().Contains($".{Player.Avatar}.") && PlayerController.Instance.CountOf(piece.GetFullPath()) == 0)
            .Append(CurrentGameState.Instance.GetModel<ItemModel>(coupons)!).Where(static thing => thing.PriceResource == ItemModel.PriceType.Coins && thing.NeededLevel <= Player.Level && thing.CanBeBought()).ToList();
        if (things.Where(static thing => thing.Price <= Player.Coins / 2).MaxBy(static thing => thing is ClothingItemModel ? thing.Price : 0) is not { } nicest) return;
        PlayerController.Instance.BuyItem(new(nicest, 1), static _ => { }, null, 1);
        Rest();
    }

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
        useless.Add(KeyOf(next.DailyQuest!));  // once an evening: the way may lead nowhere
        next.OnFindClick();
        if (Host.StepUntil(static () => IsSearchOffered, 300)) return Enter(begun.AddSeconds(Balance.TownSeconds));
        if (Scenes.ActiveName != "Map" || LevelsManager.IsLevelLoading) ComeHome();  // it led to the wardrobe
        Rest();
        return false;

        static string KeyOf(BaseDailyQuest task) => $"task {task.Name}";  // some are called like the places that they lead to
        bool Leads(BaseDailyQuest task) => !task.IsDone() && task.WithOnWardButton && !useless.Contains(KeyOf(task));
    }
}
