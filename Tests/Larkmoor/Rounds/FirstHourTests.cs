/*
 * Plays one hour of device time from a newcomer's start and checks pace, energy, keys and the use
 * of what is found. PlayAnHour is the clock and the loop: it enters the town, lets a given action
 * choose the next search, unlocks and plays it, waits for the drops and notes new levels. GoOn
 * chooses as a player who follows the quests does, while the quickest players tap the same place
 * again and again. The counters belong to the test's instance and are filled during that loop, so
 * they are read only after it. The last test plays nothing and compares the tables of items,
 * places and recipes.
 */
using Larkmoor.MiniGames.MemoryCards;

namespace Larkmoor.Tests;

/// <summary>A newcomer's first hour, played by the game's own rules and clock.</summary>
public sealed class FirstHourTests() : PlayTest(new() { Quest = "Meeting_PineCharm" })
{
    /// <summary>The first hour leads to it.</summary>
    private const int HighestLevel = 5;

    /// <summary>So many searches in a row may pass without anybody who needs the player.</summary>
    private const int MostAlone = 4;

    private static IReadOnlyList<ItemModel> Items => CurrentGameState.Instance.GetAllModelsInGroup<ItemModel>("Items");

    private static ItemModel ModelOf(InventoryModel.Item item) => MapController.GetItemModel(item)!;

    private readonly List<string> played = [];
    // Entry i holds the minutes until level i + 2, since a newcomer starts at level 1: entry 0 is
    // level 2, entry 3 is level 5.
    private readonly List<double> minutesOfLevels = [];
    // A search that a quest or a monster led to sets alone back to 0; longestAlone keeps the
    // highest count reached.
    private int keysUsed, alone, longestAlone;

    [Fact]
    public void WhoeverOnlyExploresAndFindsPlaysTheFirstChapter()
    {
        PlayAnHour(Balance.FindSeconds, Balance.TownSeconds, Balance.RoundsToALoss, GoOn);
        // With HighestLevel 5 this is entry 3, the time of reaching level 5. If that level was not
        // reached within the hour, the index is out of range and the test fails.
        Assert.InRange(minutesOfLevels[HighestLevel - 2], 40, 60);
        Assert.InRange(longestAlone, 0, MostAlone);
        Assert.True(GameController.Instance.GetChain("Arrival")!.GetProgress() > 0.7f, string.Join(' ', GameController.Instance.QuestsInProgress.Select(static quest => quest.Name)));
    }

    private static QuestViewController? Quest => InstancesManager.WindowsManager.VisibleViews.OfType<QuestViewController>().FirstOrDefault(static w => w.State == ViewController.WindowState.Visible);

    /// <summary>Opens what stands first, and does what its first line leads to, until that is a search.</summary>
    private void GoOn()
    {
        // A step deals with one window or one quest line. Most searches take only a few; the limit
        // keeps a quest that leads nowhere from looping for ever, and PlayAnHour then reports that
        // there is no way into the round.
        for (var steps = 0; steps < 20; steps++)
        {
            // Anything but a quest's window is closed first, so that the play button can be used.
            if (Quest is null) CloseWindows();
            // Completed quests count as well, because they still wait for their window's done
            // button.
            if (!GameController.Instance.QuestsInProgress.Concat(GameController.Instance.QuestsCompleted).Any(static quest => quest.IsVisible))
            {
                SearchAlone();  // the next quest waits for a level: Explore opens the diary or any room
                return;
            }
            if (Quest is null) MainInterfaceViewController.Instance!.OnPlayButtonClick();
            if (!Host.StepUntil(() => Quest is not null || Diary is not null || IsSearchOffered, 600)) continue;  // a new level came between
            if (Diary is not null)  // the chapter is told, and the next one wants a higher level
            {
                CloseWindows();
                SearchAlone();
                return;
            }
            // Without a diary or a quest window, the wait ended because a search is on offer,
            // which is what the caller needs.
            if (Quest is not { } quest) return;
            var lines = new List<ConditionGUI>();
            quest.contentTable!.AllBelow(lines);
            // The first line whose find button is active is the next thing to do. With no such
            // line, or with the quest completed, only the done button is left.
            if (quest.data!.State == QuestModel.QuestState.Completed || lines.Find(static line => line.find!.SceneObject.Active) is not { } next)
            {
                quest.OnDoneClicked();
                Host.Step(60);
            }
            else if (next is UseItemConditionGUI)
            {
                next.FindClick();
                // The line leads to the shop, where the item is used from the first cell that
                // shows a use button.
                Host.StepUntil(static () => Open<ShopWindowViewController>() is { State: ViewController.WindowState.Visible }, 600);
                var cells = new List<ShopItem>();
                Open<ShopWindowViewController>()!.SceneObject.AllBelow(cells);
                cells.Find(static cell => cell.useButton is { SceneObject.ActiveInScene: true })!.OnUseButtonClick();
                Host.Step(60);
            }
            else
            {
                next.FindClick();
                // A line can lead to a search, to the albums or to a monster, and each is handled
                // below. If none of them opens, the next step looks at the windows afresh.
                Host.StepUntil(() => IsSearchOffered || Albums is not null || Open<NPCWindowView>() is { State: ViewController.WindowState.Visible }, 900);
                if (Open<NPCWindowView>() is { } monster)
                {
                    // The fight needs its weapons at hand, so only those the inventory lacks are
                    // bought.
                    foreach (var weapon in monster.NPC!.ItemsNeeded.Where(static item => !PlayerController.Instance.Inventory.IsEnough(item))) PlayerController.Instance.BuyItem(weapon, Assert.True, monster, 1);
                    monster.BuyItem(null!);
                    monster.OnAttackManualButtonClick();
                    AwaitBoard();
                    FindAll();
                    Arrive("Map");
                    Host.StepUntil(static () => Open<BoughtWindowViewController>() is not null, 900);
                    // A monster is somebody who needs the player, so the row of lonely searches
                    // ends here too.
                    alone = 0;
                    continue;
                }
                if (IsSearchOffered)
                {
                    alone = 0;
                    return;
                }
                if (Albums is null) continue;
                // The line asks for a collection, so the first set that is ready is handed in. The
                // drops must land before the next step looks at the quests.
                Albums.GetRowByCollectionModelObject(GameController.Instance.Collections.First(static set => set.IsReady()))!.OnCollectButtonClicked();
                Albums.Close();
                Host.StepUntil(static () => !DropController.Instance.HasActiveDrops, 1200);
            }
        }
    }

    private void SearchAlone()
    {
        // The count goes up before the comparison, so the present search is included.
        longestAlone = Math.Max(longestAlone, ++alone);
        Tap(Place("ClockTower"));
    }

    private static DiaryView? Diary => Open<DiaryView>() is { State: ViewController.WindowState.Visible } view ? view : null;
    private static CollectionsView? Albums => InstancesManager.WindowsManager.VisibleViews.OfType<CollectionsView>().FirstOrDefault(static w => w.State == ViewController.WindowState.Visible);

    /// <summary>Whoever stays in one place earns most, and comes to its lock.</summary>
    [Theory]
    [InlineData(1000)]
    [InlineData(5)]
    public void TheQuickestHaveEnergyAndKeysEnough(int roundsToALoss)
    {
        // Finds take 3 seconds and the town 15. A loss every 5 rounds tests the energy of a
        // careless player; at 1000 the hour is in effect played without one.
        PlayAnHour(3, 15, roundsToALoss, () => Tap(Place("ClockTower")));
        Assert.InRange(Player.Level, HighestLevel, HighestLevel + 3);
        Assert.NotEqual(0, keysUsed);
    }

    private void PlayAnHour(float findSeconds, float townSeconds, int roundsToALoss, Action choose)
    {
        Enter();
        var start = Host.DeviceTime;
        while (Host.DeviceTime - start < TimeSpan.FromHours(1))
        {
            // The moment up to which the stay in town lasts, 5 seconds short of the full time:
            // with townSeconds 15 it lies 10 seconds after the last round.
            var begun = Host.DeviceTime.AddSeconds(townSeconds - 5);
            choose();
            // The choice must end in a visible preview. The message lists open quests and windows,
            // since that is what shows where GoOn stopped.
            Assert.True(Host.StepUntil(static () => Preview?.State == ViewController.WindowState.Visible, 600), $"No way into round {played.Count + 1}: {string.Join(' ', GameController.Instance.QuestsInProgress.Concat(GameController.Instance.QuestsCompleted).Where(static quest => quest.IsVisible).Select(static quest => $"{quest.Name} {quest.State}"))}, {string.Join(' ', InstancesManager.WindowsManager.VisibleViews.Select(static w => w.SceneObject.Name))}.");
            played.Add(Preview!.LocationModel!.Name);
            Unlock(Preview);
            Assert.True(Player.Energy >= Preview.GetEnergyCost(), $"No energy after {Host.DeviceTime - start}, at level {Player.Level}.");
            // The round is already counted here, so with roundsToALoss 5 the rounds 5, 10, 15 and
            // so on are lost.
            Play(Preview, findSeconds, begun, lost: played.Count % roundsToALoss == 0);
            Wait(1);
            Host.StepUntil(static () => !DropController.Instance.HasActiveDrops, 1200);
            CloseWindows();
            // Closing windows can release further drops, so the wait is repeated before the level
            // is read.
            Host.StepUntil(static () => !DropController.Instance.HasActiveDrops, 1200);
            // At most one entry is added per round. If a round brings two levels, the second is
            // noted after the following round.
            if (minutesOfLevels.Count + 1 < Player.Level) minutesOfLevels.Add((Host.DeviceTime - start).TotalMinutes);
        }
    }

    /// <summary>Buys what the place asks for.</summary>
    private void Unlock(HOPreviewWindowController preview)
    {
        // Goes on only if exactly one item is asked for. An open place asks for none and is left
        // as it is.
        if (preview.LocationData!.GetItemsNeeded() is not [var key]) return;
        // A key already in the inventory is used; only a missing one is bought.
        if (!PlayerController.Instance.Inventory.IsEnough(key)) PlayerController.Instance.BuyItem(key, Assert.True, preview, 1);
        preview.unlockLocationWindow!.OnBuyAllClick();
        Assert.Empty(preview.LocationData.GetItemsNeeded());
        keysUsed++;
    }

    // Compares tables without playing a round: whatever can be found, given or bought up to the
    // highest level must have a use within that level, and early locks must not need a key that
    // cannot be had.
    [Fact]
    public void EveryLevelOpensSomethingAndNothingIsADeadEnd()
    {
        Enter();
        var places = Map.Locations.Where(static l => l.GameType == GameType.HO && l.NeededLevel <= HighestLevel).ToList();
        Assert.All(new Balance(highestLevel: HighestLevel).Rows, static row => Assert.NotEmpty(row.Opens));

        var recipes = CurrentGameState.Instance.GetAllModelsInGroup<CraftModel>("Craft");
        var found = places.SelectMany(UniversalController.GetPossibleRewards).Select(ModelOf);
        // Level rewards come together with those of collections, but only of sets of which at
        // least one piece can be found in these places.
        var given = UniversalController.Instance.HOSettings.LocLevels.LocLevels.SelectMany(static level => level.Rewards)
            .Concat(GameController.Instance.Collections.Where(set => set.GetItemsNeeded().Select(ModelOf).Intersect(found).Any()).Select(static set => set.AdditionalItemReward!)).Select(ModelOf);
        var sold = Items.Where(static item => item.Visible && item.CanBeBought() && item.PriceResource != ItemModel.PriceType.Free && item.NeededLevel <= HighestLevel);
        var games = CurrentGameState.Instance.GetAllModelsInGroup<LocationModel>("Locations").ToList();
        var keys = places.SelectMany(static l => l.LockLevels).Select(static level => ModelOf(level.Item)).ToList();
        Assert.Empty(found.Concat(given).Concat(sold).Where(item => !IsOfUse(item)).Select(static item => item.GetFullPath()));

        var foundWithoutKey = places.Where(static l => l is { NeededLevel: 1, LockLevels: [] }).SelectMany(UniversalController.GetPossibleRewards).Select(ModelOf);
        // A key for level 1 must be both found in an unlocked place of level 1 and sold. Lacking
        // either, it stays in the list and its name is shown.
        Assert.Empty(keys.Where(static key => key.NeededLevel <= 1).Except(foundWithoutKey.Intersect(sold)).Select(static key => key.Name));

        // The arms are tried from the top, and the first that fits decides: a weapon that no
        // monster within the level needs is useless even if a recipe asks for it. Only the recipe
        // arm, being a condition, passes on to the last one when it fails. Packs and scratch cards
        // are of use only if all their contents are.
        bool IsOfUse(ItemModel item) => item switch
        {
            ItemPackModel pack => pack.ItemsList.Select(ModelOf).All(IsOfUse),
            ScratchCardItemModel card => card.UniqItems.Select(ModelOf).All(IsOfUse),
            ClothingItemModel => true,
            CoefficientAmuletModel amulet => amulet.Action.ToString() is var acts && (acts.StartsWith("HO") || acts.Contains("Energy") || acts.Contains("Battle") || acts.StartsWith("Quest")),
            { Type: ItemModel.ItemType.HOTool } => item.GetFullPath().StartsWith("Items.HOTools.") || games.Exists(place => GameTools.Of(place.MiniGameType).Contains(item.GetFullPath())),
            { Type: ItemModel.ItemType.Weapon } => NPCGenerator.Instance.AllMonsters.Any(monster => monster.NeededLevel <= HighestLevel && monster.ItemsNeeded.Exists(needed => ModelOf(needed) == item)),
            { Type: ItemModel.ItemType.LocationKey } => keys.Contains(item),
            _ when CraftController.RequiredPlayerLevel <= HighestLevel && recipes.Exists(recipe => recipe.ItemsNeeded.Exists(needed => needed.Model == item)) => true,
            _ => item.Type is ItemModel.ItemType.Resources or ItemModel.ItemType.Energetic or ItemModel.ItemType.Collection or ItemModel.ItemType.CollectionsCharger
                or ItemModel.ItemType.Amulets,
        };
    }
}
