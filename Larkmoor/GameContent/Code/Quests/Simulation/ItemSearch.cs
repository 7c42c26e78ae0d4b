/*
 * Brings an item to the player by changing the state of the running game: energy, inventory, locks
 * and collections. SimulateFindItem starts a search and Obtain does the work, trying places,
 * monsters, a collection, buying and crafting until one succeeds. Keys, pieces and ingredients go
 * through Obtain again, so these ways call one another recursively. Three guards limit that: the
 * set of places being unlocked, the flag for collections and the depth of recipes. Obstacles are
 * noted in the context on the way.
 */
using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.HiddenObject;
using Larkmoor.Map;
using Larkmoor.Models;

namespace Larkmoor.Quests;

/// <summary>Gets hold of things in a simulated game as a very determined player would: by searching, fighting, collecting, buying and making.</summary>
/// <param name="context">Learns of every obstacle.</param>
public sealed class ItemSearch(SimulationContext context)
{
    /// <summary>An item that has not come after so many searches never will.</summary>
    private const int MostTries = 200;

    /// <summary>Recipes whose ingredients are made, too.</summary>
    private const int DeepestCraft = 2;

    /// <summary>
    /// Static, so it holds for all instances together: while one gathers the pieces of a
    /// collection, no other search begins a second.
    /// </summary>
    private static bool searchingCollection;
    /// <summary>
    /// Places whose keys are being looked for right now; an entry leaves when Unlock is through
    /// with the place.
    /// </summary>
    private readonly HashSet<LocationModel> unlocking = [];
    /// <summary>
    /// Goes up when a recipe is begun and down when it has yielded its item.
    /// </summary>
    private int craftDepth;

    private static PlayerController Player => PlayerController.Instance;
    /// <summary>
    /// Resources are compared with the player's own values, other things with the inventory. Give
    /// makes the same distinction, so what it adds is seen here.
    /// </summary>
    private static bool Has(InventoryModel.Item item) => PlayerController.IsItemResource(item.ItemName) ? Player.GetResourceValueByItem(item.ItemName) >= item.Count : Player.Inventory.IsEnough(item);

    /// <summary>True when the player has so many of it in the end.</summary>
    public bool SimulateFindItem(InventoryModel.Item item)
    {
        craftDepth = 0;
        return Obtain(item);
    }

    /// <summary>
    /// Nested searches must come here and not to SimulateFindItem, which would set the craft depth
    /// back to 0 and so lift the limit on recipes within recipes.
    /// </summary>
    private bool Obtain(InventoryModel.Item item)
    {
        if (Has(item)) return true;
        // Places above the player's level are asked for as well, so that CanEnter can note why
        // they are of no use.
        var places = MapController.FindLocationsContainingItem(item.ItemName, ignoreLevel: true, ignorePriority: false);
        // A collection is tried only when no place lists the item; otherwise a failed search of
        // the places is followed by monsters alone.
        if (places.Count > 0 ? SearchPlaces(places, item) || SimulateFindItemInMonster(item) : SimulateFindItemInMonster(item) || FindInCollection(item)) return true;
        // The failed attempts may have brought the item by the way, while they looked for
        // something else.
        if (Has(item)) return true;
        context.Note($"Failed to retrieve item {item}");
        // An item priced in ads counts as obtained though nothing is added. True from here is
        // therefore no proof that the player holds it, and Unlock asks Has as well.
        return item.GetRealPriceResource() == ItemModel.PriceType.Ads || Buy(item) || SimulateFindInCraft(item);
    }

    private bool SearchPlaces(List<LocationModel> places, InventoryModel.Item item)
    {
        var open = places.FindAll(place => CanEnter(place, tell: true));
        // With no place open, those that only lack their keys are taken. Once a single place is
        // open, the locked ones are left alone.
        if (open.Count == 0) open = places.FindAll(static place => place.NeededLevel <= Player.PlayerInfo.Level);
        foreach (var place in open)
        {
            if (!CanEnter(place, tell: false))
            {
                if (!Unlock(place))
                {
                    context.Note($"Location {place.GetFullPath()} is locked.");
                    continue;
                }
                // The place is open now, so the whole search starts over and its result stands;
                // the other locked places are not visited from here.
                return Obtain(item);
            }
            for (var tries = 0; tries < MostTries; tries++)
            {
                // Asked before each round, so the search ends early once the place can no longer
                // give the item.
                if (!UniversalController.GetPossibleRewards(place).Exists(reward => reward.ItemName == item.ItemName))
                {
                    context.Note($"Location {place.GetFullPath()} does not contain {item}");
                    break;
                }
                var found = new List<InventoryModel.Item>();
                if (!SimulateCompleteHO(place, found, context)) break;
                if (found.Count == 0) context.Note($"Complete HO {place.GetFullPath()}, got NO items");
                foreach (var one in found) context.Note($"Complete HO {place.GetFullPath()}, got item {one}");
                if (Has(item)) return true;
                if (tries == MostTries - 1) context.Note($"{item} did not come in {MostTries} searches of {place.GetFullPath()}");
            }
        }
        return false;
    }

    private bool CanEnter(LocationModel place, bool tell)
    {
        var player = Player.PlayerInfo;
        if (place.NeededLevel > player.Level)
        {
            if (tell)
                context.Note($"Location {place.Name} is unavailable by level({place.NeededLevel} level). Current Player Level: {player.Level} XP: {player.Experience}, XP needed: {player.Settings?.GetXPForLevel(place.NeededLevel)}");
            return false;
        }
        // No list and an empty list both mean that there is no lock.
        if (place.LocationData.GetItemsNeeded() is not { Count: > 0 } needed) return true;
        if (tell) context.Note($"Location {place.Name} locked by items({string.Join(' ', needed)})");
        return false;
    }

    /// <summary>Finds what a place asks for and opens it; false when that cannot be, as when its key lies behind its own lock.</summary>
    private bool Unlock(LocationModel place)
    {
        // If the key to a place can only be found in that same place, the nested call stops here
        // instead of going round for ever.
        if (!unlocking.Add(place)) return false;
        var opened = true;
        foreach (var key in place.LocationData.GetItemsNeeded())
        {
            if (!Obtain(key) || !Has(key))
            {
                // The other keys are still looked for. Those handed over stay so, and a later
                // attempt has fewer to find.
                opened = false;
                continue;
            }
            Take([key], ResourceAnalytics.ItemSpentType.Unlock);
            place.LocationData.RemoveItemNeeded(key);
        }
        unlocking.Remove(place);
        return opened;
    }

    /// <summary>Wins a search, or a game, without playing it.</summary>
    /// <param name="result">Takes what it brought.</param>
    public static bool SimulateCompleteHO(LocationModel location, List<InventoryModel.Item>? result, SimulationContext context)
    {
        // MathF.Round takes halves to the even number: 5 energy at a price of 0.5 makes 2.5 and
        // costs 2.
        Player.PlayerInfo.SimulateEnergyConsuming((int)MathF.Round(location.NeededEnergy * GlobalModifiers.EnergyPrice));
        var needed = location.LocationData.GetItemsNeeded();
        if (needed.Count > 0)
        {
            // All items are checked before any is taken, so a failure leaves the inventory whole.
            if (!IsThere(needed, context)) return false;
            // Take is an instance method but uses no field, so a fresh search serves just for this
            // call.
            new ItemSearch(context).Take(needed, ResourceAnalytics.ItemSpentType.Unlock);
            location.LocationData.ClearItemsNeeded();
        }
        var won = UniversalController.Instance.SimulateGameComplete(location, true);
        result?.AddRange(won);
        return true;
    }

    private static bool IsThere(List<InventoryModel.Item> needed, SimulationContext context)
    {
        var all = true;
        foreach (var item in needed)
        {
            if (Has(item)) continue;
            context.Note($"There is not enough required items\nNeeded:{item}, count {item.Count}\nIn Inventory: {Player.CountOf(item.ItemName)}\n");
            all = false;
        }
        return all;
    }

    /// <summary>
    /// True means that the attack took place, not that it brought a certain item; the caller has to
    /// check that. The monster must be alive beforehand.
    /// </summary>
    public bool SimulateMonsterKill(NPCModel model)
    {
        var path = model.GetFullPath();
        if (NPCGenerator.Instance.GetAliveData(path) is null)
        {
            context.Note($"There is no {path} at the moment");
            return false;
        }
        var needed = model.ItemsNeeded;
        if (!IsThere(needed, context))
            foreach (var item in needed)
                if (!Obtain(item)) return false;
        context.Note($"Attacking Monster {path}");
        Player.PlayerInfo.SimulateEnergyConsuming((int)MathF.Round(model.NeededEnergy * GlobalModifiers.EnergyPrice));
        MapController.SimulateMonsterAttack(model);
        return true;
    }

    private bool SimulateFindItemInMonster(InventoryModel.Item item)
    {
        if (MapController.FindAnyNPCContainingItem(item.ItemName, out _) is not { } model)
        {
            context.Note($"Failed to find Monster with item {item}");
            return false;
        }
        for (var tries = 0; tries < MostTries; tries++)
        {
            if (NPCGenerator.Instance.GetAliveData(model.GetFullPath()) is null)
            {
                NPCGenerator.Instance.CreateNewState(model, "");
                context.Note($"Spawn Monster {model.GetFullPath()}");
            }
            // A kill fails here when something the monster asks for cannot be had, and then more
            // tries are pointless.
            if (!SimulateMonsterKill(model)) return false;
            if (Has(item)) return true;
        }
        context.Note($"{item} did not come from {MostTries} monsters");
        return false;
    }

    private bool FindInCollection(InventoryModel.Item item)
    {
        var collection = GameController.Instance.Collections.Find(collection => collection.ItemReward.ItemName == item.ItemName || collection.AdditionalItemReward.ItemName == item.ItemName);
        if (collection is null)
        {
            context.Note($"Can not find container with {item}");
            return false;
        }
        if (!collection.IsReady())
        {
            foreach (var piece in collection.ItemsNeeded.Where(static piece => !Has(piece))) context.Note($"Collection {collection.Name}: item needed {piece}");
            foreach (var charger in collection.AdditionalItemsNeeded.Where(static piece => !Has(piece))) context.Note($"Collection {collection.Name}: charger needed {charger}");
            context.Note($"Collection {collection.Name} is incomplete");
            if (!SearchForCollectionItems(collection)) return false;
        }
        UseCollection(collection);
        // One use may give too few. If 2 are wanted and a use gives 1, Obtain runs again and can
        // fill the collection a second time.
        return Has(item) || Obtain(item);
    }

    private void UseCollection(CollectionModel collection)
    {
        Take(collection.ItemsNeeded, ResourceAnalytics.ItemSpentType.Collection);
        Take(collection.AdditionalItemsNeeded, ResourceAnalytics.ItemSpentType.Collection);
        Give(collection.ItemReward);
        if (collection.AdditionalItemReward.Model is not null) Give(collection.AdditionalItemReward);
        collection.CollectCount++;
        Player.PlayerInfo.CollectionsNum++;
    }

    private bool SearchForCollectionItems(CollectionModel collection)
    {
        // Only the way through a second collection is closed; Obtain still goes on to buy or craft
        // the piece.
        if (searchingCollection) return false;
        searchingCollection = true;
        try
        {
            var all = true;
            // A piece that fails does not end the loop, so the notes name all that is missing.
            foreach (var piece in collection.ItemsNeeded)
                if (!Has(piece)) all &= Obtain(piece);
            foreach (var charger in collection.AdditionalItemsNeeded)
            {
                if (Has(charger)) continue;
                context.Note($"Collection {collection.Name}: charger needed {charger} x {charger.Count}");
                all &= Obtain(charger);
            }
            return all;
        }
        finally { searchingCollection = false; }
    }

    private bool Buy(InventoryModel.Item item)
    {
        while (!Has(item))
        {
            var bought = false;
            // The callback must run before BuyItem returns, or the purchase counts as failed.
            Player.BuyItem(item, done => bought = done, null, 1);
            var (price, resource) = (item.GetRealPrice(), item.GetRealPriceResource());
            if (!bought)
            {
                context.Note($"Failed to buy item {item} Price resource:{resource}, Price:{price}, Player have: {Player.CountOf(PlayerController.GetResourceItemName(resource))}");
                return false;
            }
            context.Note($"Item was bought {item}");
        }
        return true;
    }

    private bool SimulateFindInCraft(InventoryModel.Item item)
    {
        if (CurrentGameState.Instance.GetAllModelsInGroup<CraftModel>("Craft").Find(recipe => recipe.ItemReward.ItemName == item.ItemName) is not { } recipe) return false;
        context.Note($"Trying to craft item {item}");
        // The wanted item is crafted at depth 0, its ingredient at 1 and that one's ingredient at
        // 2; a recipe at depth 3 is refused.
        if (craftDepth > DeepestCraft)
        {
            context.Note($"Craft recursion level is {craftDepth}. Breaking!");
            return false;
        }
        craftDepth++;
        // Runs the recipe until there is enough: for 5 items from a recipe that gives 2, three
        // rounds make 6 and one is left over.
        while (!Has(item))
        {
            var all = true;
            foreach (var ingredient in recipe.ItemsNeeded) all &= Obtain(ingredient);
            if (!all) return false;
            Take(recipe.ItemsNeeded, ResourceAnalytics.ItemSpentType.Craft);
            Give(recipe.ItemReward);
        }
        craftDepth--;
        return true;
    }

    /// <summary>
    /// Does not look at the stock itself, so callers gather the items first.
    /// </summary>
    internal void Take(List<InventoryModel.Item> items, ResourceAnalytics.ItemSpentType reason)
    {
        foreach (var item in items) Player.Inventory.RemoveInventoryItem(item.ItemName, item.Count, reason);
    }

    private static void Give(InventoryModel.Item item)
    {
        if (PlayerController.IsItemResource(item.ItemName)) Player.AddResourceByItem(item);
        else Player.Inventory.AddInventoryItem(item.ItemName, item.Count, false);
    }
}
