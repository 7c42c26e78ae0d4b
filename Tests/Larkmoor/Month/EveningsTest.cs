/*
 * Plays whole evenings through the game's windows, measured by Host.DeviceTime. PlayAnEvening
 * follows the tutorial arrows until the first quest is dismissed, then repeats GoOn until time,
 * energy or ideas run out, and at last restarts the game and compares the belongings. GoOn tries a
 * lesson, finished quests, presents, open conditions and then pastimes. The steps share state:
 * wish is set before a pursuit because Enter and FinishRound read it, tired ends the evening, and
 * useless keeps places out until the next one.
 */
using Larkmoor.Events;
using Larkmoor.Utilities;

namespace Larkmoor.Tests;

/// <summary>Somebody new who comes to Larkmoor evening after evening, follows the quests and gets no presents but the game's own.</summary>
public abstract partial class EveningsTest() : PlayTest(new()
{
    Quest = "Meeting_PineCharm", Welcomed = false, Lessons = true, Awards = true, HasOffers = true, HasSeasons = true, HasNews = true, MayRate = true,
})
{
    private const float FirstMinutes = 60, Minutes = 70, ReadingSeconds = 10, SecondsAWindow = 5;

    /// <summary>Nobody looks longer than this for something to do.</summary>
    private const int MostIdleSteps = 6;

    // Runs on from evening to evening, unlike the fields that PlayAnEvening resets, so planned
    // losses stay evenly spaced over the whole test.
    private int rounds;

    /// <summary>How often each quest was followed this evening.</summary>
    private readonly Dictionary<string, int> followed = [];

    /// <summary>What the player is after.</summary>
    private string wish = "";

    /// <summary>There is no energy left for anything.</summary>
    private bool tired;

    // One ledger serves all evenings of a test, since it counts them; without a file it keeps its
    // figures in memory only.
    protected MonthLedger Ledger { get; init; } = new(null);
    protected int Seed { get; init; }

    private static GameController Town => GameController.Instance;

    /// <summary>Plays, closes the window and comes back a day later.</summary>
    protected void PlayAnEvening()
    {
        var began = Host.DeviceTime;
        Ledger.Begin(began);
        // Ledger.Begin has to come first, because it raises Evening. Seed 1 gives 103 on the third
        // evening, and no two seeds share a number while evenings stay below 100.
        Luck.Seed(100 * Seed + Ledger.Evening);
        tired = false;
        useless.Clear();
        followed.Clear();
        seasonRounds = 0;
        Assert.True(InstancesManager.LevelsManager!.GoTo("Map"));
        Arrive("Map");
        Rest();
        // Also ends when the quest is not found, as null does not match the pattern. The limit of
        // 20 minutes is game time.
        while (Town.GetQuest("Meeting_PineCharm") is { State: not QuestModel.QuestState.Dismissed })
        {
            Wait(SecondsAWindow);
            if (!LevelsManager.IsLevelLoading) FollowPointer();
            Assert.True(Host.DeviceTime < began.AddMinutes(20), $"Led no further than {TutorialController.FirstUncompleted()?.Name}: {Windows}. {refused}");
        }
        FoundAGuild();
        // Counted from the start, so the minutes spent being led are part of the evening.
        var end = began.AddMinutes(Ledger.Evening == 1 ? FirstMinutes : Minutes);
        // A success sets idle to 0 and the loop raises it to 1, so five fruitless steps in a row
        // then end the evening; at the very start it takes six. Time is checked between steps
        // only, so the last one may run over.
        for (var idle = 0; Host.DeviceTime < end && !tired && idle < MostIdleSteps; idle++)
            if (GoOn()) idle = 0;
        Rest();
        Treat();
        Ledger.End(Host.DeviceTime, tired);

        // Taken before the game closes, to compare with what loading brings back. The ledger has
        // to end first, because moving the clock would count the night as played.
        var belongings = MonthLedger.Belongings();
        CloseGame();
        Host.DeviceTime = began.AddDays(1);
        Restart();
        Load();
        Assert.Equal(belongings, MonthLedger.Belongings());
    }

    protected override void LookAround() => Wait(SecondsAWindow);

    /// <summary>Answers all windows, and lets rewards land.</summary>
    private void Rest()
    {
        if (Scenes.ActiveName != "Map") ComeHome();
        // Closing windows may release drops and drops may open windows, so both are repeated until
        // neither is left, ten times at most.
        for (var i = 0; i < 10; i++)
        {
            Host.StepUntil(static () => !DropController.Instance.HasActiveDrops, 1200);
            CloseWindows();
            Host.Step(30);
            if (!InstancesManager.WindowsManager.IsNonInitialWindowsExist && !DropController.Instance.HasActiveDrops) break;
        }
        Ledger.Look(Host.DeviceTime);
    }

    /// <summary>Does the next thing of use; false when there was none.</summary>
    private bool GoOn()
    {
        Rest();
        if (IsLed) return FollowLesson();
        if (CloseAQuest() || TakePresents()) return true;
        // The quest followed least comes first: one with 0 goes before one with 2, and ties keep
        // their order. The list is a copy, as pursuing a condition may change the quests in
        // progress.
        foreach (var quest in Town.QuestsInProgress.Where(static quest => quest.IsVisible).OrderBy(quest => followed.GetValueOrDefault(quest.Name)).ToList())
            foreach (var condition in quest.SourceModel!.CompleteConditions.OfType<BasicQuestCondition>().Where(static condition => !condition.Completed))
            {
                wish = quest.Name;
                if (!Pursue(condition)) continue;
                followed[wish] = followed.GetValueOrDefault(wish) + 1;
                if (quest.QuestsChain is not null) Ledger.Follow(wish, Host.DeviceTime);
                return true;
            }
        wish = "pleasure";
        // Asked again here because a failed pursuit may have used up the last energy.
        return !tired && (DoATask() || OpenAChest() || PlaySeason() || PlaySomewhere());
    }

    /// <summary>A lesson keeps clicks from everything else.</summary>
    private static bool IsLed => InstancesManager.WindowsManager.VisibleViews.OfType<TutorialArrowWindow>().Any(static arrow => arrow is { IsVisible: true, Blocking.Active: true });

    // Returns true even when the lesson goes on, so being led never counts as idling. When the
    // lesson leaves the map, the battle or round it opened is played to its end first.
    private bool FollowLesson()
    {
        for (var i = 0; i < 30 && Scenes.ActiveName == "Map" && !LevelsManager.IsLevelLoading; i++)
        {
            FollowPointer();
            Wait(SecondsAWindow);
        }
        if (Scenes.ActiveName == "Map" && !LevelsManager.IsLevelLoading) return true;
        Host.StepUntil(static () => !LevelsManager.IsLevelLoading, 2000);
        if (Scenes.ActiveName == "MemoryCardsGame") WinBattle();
        else FinishRound(null, Host.DeviceTime);
        return true;
    }

    /// <param name="preview">None when the place opens already.</param>
    private void FinishRound(HOPreviewWindowController? preview, DateTime begin)
    {
        Ledger.Note(Host.DeviceTime, $"{UniversalController.Instance.CurrentLocationModel?.Name} for {wish}");
        // With RoundsToALoss at 5, rounds 5, 10 and 15 would be meant to be lost. The ledger
        // counts what Play reports, not what was planned.
        if (!Play(preview, Balance.FindSeconds, begin, lost: ++rounds % Balance.RoundsToALoss == 0)) Ledger.Lost++;
        Ledger.Rounds++;
        if (Town.GetQuest(wish)?.QuestsChain is not null) Ledger.RoundsForTheStory++;
        Rest();
    }

    private bool CloseAQuest()
    {
        if (Town.QuestsCompleted.Find(static quest => quest.IsVisible) is not { } done) return false;
        if (done.QuestsChain is not null) Ledger.Follow(done.Name, Host.DeviceTime);
        if (!MainInterfaceViewController.ShowQuestWindow(done.Name, true)) return false;
        Host.StepUntil(() => Open<QuestViewController>()?.data == done, 600);
        // One click may not close the window, so up to three are made, each after time to read.
        // Only a dismissed quest counts as done.
        for (var i = 0; i < 3 && Open<QuestViewController>() is { } window; i++)
        {
            Wait(ReadingSeconds);
            window.OnDoneClicked();
            Host.Step(60);
        }
        Rest();
        return done.State == QuestModel.QuestState.Dismissed;
    }

    /// <summary>Where somebody who wants nothing goes: to the place that they know least.</summary>
    private bool PlaySomewhere() => Map.Locations.Where(place => place.GameType == GameType.HO && MapController.IsLocationAvailable(place) && !useless.Contains(place.Name)).MinBy(static place => place.HOData.Points) is { } place && PlayAt(place);

    private bool PlayAt(LocationModel? place)
    {
        if (place is null || place.NeededLevel > Player.Level || useless.Contains(place.Name)) return false;
        Rest();
        var begin = Host.DeviceTime.AddSeconds(Balance.TownSeconds - 5);
        HOPreviewWindowController.ShowPreviewWindow(MapController.FindMapSectorContainingLocation(place)?.Sector, place);
        return Enter(begin);
    }

    /// <summary>Plays what the open preview offers.</summary>
    private bool Enter(DateTime begin)
    {
        Assert.True(Host.StepUntil(static () => Preview?.State == ViewController.WindowState.Visible, 600), $"No preview under {Windows}");
        var (preview, place) = (Preview!, Preview!.LocationModel!);
        if (preview.LocationData!.GetItemsNeeded() is { Count: > 0 } keys)
        {
            // The search buys as it goes: it stops at the first key neither owned nor bought, and
            // keys bought before that are kept.
            if (keys.Find(key => !PlayerController.Instance.Inventory.IsEnough(key) && !Buy(key)) is { } missing)
            {
                preview.Close();
                useless.Add(place.Name);
                return Obtain(missing);
            }
            preview.unlockLocationWindow!.BuyItem(keys[0].Model!);
            preview.unlockLocationWindow.OnBuyAllClick();
            Host.Step(120);
        }
        // A heart is bought only for a quest, not for pleasure.
        if (RoadCampaignOrchestra.IsRoadMode(place) && PlayerController.Instance.CountOf(Heart) == 0 && (wish == "pleasure" || !Buy(new(CurrentGameState.Instance.GetModel<ItemModel>(Heart)!, 1))))
        {
            preview.Close();  // the road's next stone lies there, and wants a heart
            useless.Add(place.Name);
            return false;
        }
        if (!HasEnergy(preview.GetEnergyCost())) return false;
        FinishRound(preview, begin);
        return true;
    }

    /// <summary>Drinks what is in the bag, or what costs no more than small change; who has neither goes to bed.</summary>
    private bool HasEnergy(int price)
    {
        const int Change = 20;
        var drinks = CurrentGameState.Instance.GetAllModelsInGroup<EnergyItemModel>("Items").OrderBy(static drink => drink.Energy).ToList();
        while (Player.Energy < price)
        {
            if (drinks.Find(static drink => PlayerController.Instance.CountOf(drink.GetFullPath()) > 0) is not { } drink)
            {
                // A drink for 3 coins needs 60 in the purse. Once bought, it is found in the bag
                // on the next pass and drunk there.
                if (drinks.Exists(static drink => drink.Visible && drink.Price * Change <= Player.Coins && Buy(new(drink, 1)))) continue;
                tired = true;
                Rest();
                return false;
            }
            var before = Player.Energy;
            PlayerController.Instance.UseEnergyItem(drink);
            // Without this wait the loop would still see the old energy and might drink another.
            Host.StepUntil(() => Player.Energy > before, 600);
        }
        return true;
    }

    private static string Windows => string.Join(' ', InstancesManager.WindowsManager.VisibleViews.Select(static w => w.SceneObject.Name));
}
