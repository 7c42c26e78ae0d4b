/*
 * Loads the design data anew in a running game and measures it, first untouched and then with a
 * player who has gathered a great deal. Measure replaces the game state, renews the controllers
 * that depend on it and reads the balances; PlayForHalfAYear then fills the state so that the
 * modifiers and the save have a realistic load. The steps build on each other, and the player's
 * save at SavePath is overwritten.
 */
using Engine;

namespace Benchmark;

/// <summary>The town's design data, and what a player gathers in them.</summary>
internal static class DesignData
{
    /// <summary>In a running game; afterwards its player owns everything.</summary>
    internal static void Measure()
    {
        // Without async the whole load happens inside the call, so the time covers all of it.
        Table.Write("the town's data loaded", Timing.Once(() => new LarkmoorCGS().Init(async: false, null)), 200);
        // Has to follow the load directly: a lookup of items before this would take away part of
        // the first-time cost.
        Table.Write("… all items handed out for the first time", Timing.Once(() => CurrentGameState.Instance.GetAllModelsInGroup<ItemModel>("Items")), 30);
        LogicControllersList.DisposeAll();  // they hold models of the state before
        // Ties the player to the new state. The player and place below are fetched only after
        // this, or they would belong to the old one.
        PlayerController.Instance.Init();

        var player = PlayerController.Instance.PlayerInfo;
        var place = CurrentGameState.Instance.GetModel<LocationModel>("Locations.OldWard")!;
        // The sum has no use but to read all four values. The place is looked up beforehand, so
        // that the garbage counted is only that of the readings, and the target is none at all.
        Table.Write("balances, level and the cost of a search: garbage",
            Timing.Garbage(() => _ = player.Coins + player.Crystals + player.Level + UniversalController.GetLocationEnergyCost(place)), 0, "bytes");

        PlayForHalfAYear(player);
        Table.Write("factors of all amulets and charged clothes rebuilt", Timing.Of(PlayerController.Instance.Modifiers.CalcCoefficients), 0.05);
        CurrentGameState.Instance.SaveToFile(PlayersManager.SavePath);
        // Kilobytes of 1,000 bytes with a fraction: 85,300 bytes are 85.3.
        Table.Write("the save of half a year", new FileInfo(PlayersManager.SavePath).Length / 1000.0, 100, "KB");
    }

    /// <summary>
    /// Changes the current state directly instead of playing: every item owned, bought where
    /// possible, amulets in use, clothes charging, and each place with points, used objects and
    /// finds. Its size decides the two rows that follow.
    /// </summary>
    private static void PlayForHalfAYear(PlayerInfoModel player)
    {
        var (state, inventory) = (CurrentGameState.Instance, PlayerController.Instance.Inventory);
        player.Avatar = PlayerInfoModel.AvatarType.Female;
        player.Experience = 150_000;
        foreach (var item in state.GetAllModelsInGroup<ItemModel>("Items"))
        {
            // The item is added before it is used or worn further down, so the player owns it by
            // then.
            inventory.AddInventoryItem(item, 7, false);
            if (item.CanBeBought()) item.BoughtCount = 3;
            if (item is AmuletItemModel amulet) PlayerController.Instance.UseAmulet(amulet);
            // What follows is for clothes only; all other items are done here.
            if (item is not ClothingItemModel clothing) continue;
            (clothing.PreviousRechargeTime, clothing.RechargeInterval) = (TimeService.CurSystemTime, 3_600_000);
            if (clothing.HasEffect) player.SetDressed(clothing.Type, clothing.GetFullPath());
        }
        var findable = state.GetAllModelsInGroup<ItemModel>("Items.Collection");
        foreach (var place in state.GetAllModelsInGroup<LocationModel>("Locations"))
        {
            place.HOData.Points = 9000;
            // Forty names, "Object 0" to "Object 39", give each place a list of used objects to
            // save.
            place.HOData.UsedObject = [.. Enumerable.Range(0, 40).Select(i => $"Object {i}")];
            place.HOData.CurrentMode = HOConstructor.CreateClassicGame().SceneAndGUIModifiers;
            foreach (var item in findable.Take(30))
            {
                // A new entry is made for each place, so places don't share one object and the
                // save has to write them all.
                var found = new InventoryModel.Item(item, 1);
                found.TriesList.AddRange([true, false, false, false]);
                place.LocationData.ContainingItems.Add(found);
            }
        }
        foreach (var collection in state.GetAllModelsInGroup<CollectionModel>("Collections")) collection.CollectCount = 3;
        foreach (var achievement in state.GetAllModelsInGroup<AchievementsSettingsBaseModel>("Achievements")) achievement.GetData().Star = 2;
        foreach (var monster in state.GetAllModelsInGroup<NPCModel>("NPC.Enemies")) NPCGenerator.Instance.npcData.GetMonsterKillCount(monster.GetFullPath()).Total = 20;
    }
}
