/*
 * Turns what a quest asks for into play. Pursue picks the means by the kind of condition, and
 * Obtain tries one source of an item after another. Those sources may find parts missing and call
 * Obtain for them, so a single wish can descend several levels, which depth limits. Success often
 * means one step forward and not the finished thing: the same condition has to be pursued again
 * until it is met.
 */
namespace Larkmoor.Tests;

/// <content>How the player gets what quests ask for. Each step tells whether something was done.</content>
public abstract partial class EveningsTest
{
    /// <summary>Things that need others that need others.</summary>
    private const int Deepest = 3;

    /// <summary>What has led nowhere this evening.</summary>
    private readonly HashSet<string> useless = [];
    /// <summary>
    /// How many calls of Obtain are nested at the moment; it is back at its former value whenever
    /// one of them ends.
    /// </summary>
    private int depth;

    private static InventoryModel Bag => PlayerController.Instance.Inventory;
    private static bool Has(InventoryModel.Item item) => PlayerController.Instance.CountOf(item.ItemName) >= item.Count;

    /// <summary>
    /// Conditions that match no case, such as a wonder already built, yield false. An item to be
    /// used is used if the bag holds one; otherwise a single piece is fetched, whatever count was
    /// asked for, and its use is left to a later call. A hunt needs a living monster with the
    /// wanted path.
    /// </summary>
    private bool Pursue(BasicQuestCondition condition) => condition switch
    {
        CompleteHOCondition place => PlayAt(CurrentGameState.Instance.GetModel<LocationModel>(place.LocationPath)),
        BuyItemCondition sale => Buy(sale.ItemToFind),
        FindItemCondition wanted => Obtain(wanted.ItemToFind),
        UseItemCondition use => PlayerController.Instance.CountOf(use.Item.ItemName) > 0 ? Use(use.Item.Model!) : Buy(new(use.Item) { Count = 1 }) || Obtain(new(use.Item) { Count = 1 }),
        KillMonsterCondition hunt => NPCGenerator.Instance.npcData.NPCList.Find(monster => monster.IsAlive && monster.NPCPath == hunt.NPCPath) is { } monster && Fight(monster),
        MiracleOfTheWorldBuildCondition { Miracle: { WasBuild: false } wonder } => Build(wonder),
        OpenPlayerRoomSlotCondition slot => Furnish(PlayerRoomController.Instance.GetSlotInRoom(slot.SlotLink.RoomPath, slot.SlotLink.SlotName)),
        _ => false,
    };

    private bool Use(ItemModel item)
    {
        if (!item.Use()) return false;
        Rest();
        return true;
    }

    /// <summary>For coins. Crystals are kept.</summary>
    private static bool Buy(InventoryModel.Item item)
    {
        // Stays false if the bag held enough from the start, so callers ask Has first. If the
        // coins run out halfway, the pieces bought are kept but the result is false.
        var bought = false;
        // Buys piece by piece and asks for the offer and the purse each time. With 1 of 3 in the
        // bag, it runs twice.
        while (!Has(item) && item.Model is { } model && model.CanBeBought() && PlayerController.Instance.GetShopModelItem(new(model, 1)) is var offer
            && offer.GetRealPriceResource() == ItemModel.PriceType.Coins && offer.GetRealPrice() <= Player.Coins)
        {
            var delivered = false;
            PlayerController.Instance.BuyItem(new(model, 1), done => delivered = done, null, 1);
            // Read straight after the purchase, so a delivery must be reported within the call.
            // Stopping here keeps a refused purchase from being repeated forever.
            if (!delivered) break;
            bought = true;
        }
        return bought && Has(item);
    }

    /// <summary>Takes the next step towards an item.</summary>
    private bool Obtain(InventoryModel.Item item)
    {
        // The outermost call enters at 0 and two more may nest inside it; a fourth finds 3 and
        // gives up. This also ends circles in which two things need each other.
        if (depth >= Deepest || tired) return false;
        depth++;
        // The first source that achieves something ends the row. Weapons are bought at once, while
        // for other things the shop comes last, after all that can be had by playing. The finally
        // restores the depth even when an assertion fails on the way.
        try { return item.Model is { Type: ItemModel.ItemType.Weapon } && Buy(item) || SearchFor(item) || Win(item) || HandIn(item) || Make(item) || Buy(item); }
        finally { depth--; }
    }

    private bool SearchFor(InventoryModel.Item item)
    {
        var places = MapController.FindLocationsContainingItem(item.ItemName, ignoreLevel: false, ignorePriority: false);
        // Places that ask for the fewest items come first, and Any stops at the first that could
        // be played.
        return places.OrderBy(static place => place.LocationData.GetItemsNeeded().Count).ThenBy(static place => place.GameType).Any(PlayAt);
    }

    private bool Win(InventoryModel.Item item) => MapController.FindExistingNPCContainingItem(item.ItemName, out var monster) is not null && Fight(monster!);

    private bool Fight(NPCData.NPCState monster)
    {
        var model = CurrentGameState.Instance.GetModel<NPCModel>(monster.NPCPath)!;
        if (model.NeededLevel > Player.Level) return false;
        // A weapon that can't be bought turns the whole call into a step towards that weapon, and
        // the fight waits for another time.
        foreach (var weapon in model.ItemsNeeded)
            if (!Has(weapon) && !Buy(weapon)) return Obtain(weapon);
        Rest();
        // Asked after Rest, because the monster and the energy may have changed in the meantime.
        if (!monster.IsAlive || !HasEnergy(model.NeededEnergy)) return false;
        InstancesManager.WindowsManager.CreateWindow(new NPCWindowStarter(model, monster))?.View?.Show();
        Assert.True(Host.StepUntil(static () => Open<NPCWindowView>() is { State: ViewController.WindowState.Visible }, 600), $"{model.Name} does not speak under {Windows}");
        Attack(Open<NPCWindowView>()!);
        return true;
    }

    private void Attack(NPCWindowView monster)
    {
        // Expects the monster's window to be open already, as both Fight and PlaySeason make sure.
        Wait(ReadingSeconds);
        Ledger.Note(Host.DeviceTime, $"{monster.NPC!.Name} for {wish}");
        monster.BuyItem(null!);  // looks into the bag again
        monster.OnAttackManualButtonClick();
        WinBattle();
    }

    private void WinBattle()
    {
        AwaitBoard();
        FindAll();
        ComeHome();
        // The result isn't looked at: a battle counts even if no window with a present comes
        // within 900 steps.
        Host.StepUntil(static () => Open<BoughtWindowViewController>() is not null, 900);  // the monster leaves, and what it had
        Ledger.Battles++;
        Rest();
    }

    private bool HandIn(InventoryModel.Item item)
    {
        // An album serves whether the item is its main reward or the additional one.
        if (Town.Collections.Find(album => album.ItemReward.ItemName == item.ItemName || album.AdditionalItemReward.ItemName == item.ItemName) is not { } album) return false;
        // While pieces are missing, the call only works on these: chargers are bought if possible,
        // the rest goes through Obtain, one level deeper.
        if (!album.IsReady()) return album.ItemsNeeded.Concat(album.AdditionalItemsNeeded).Where(static piece => !Has(piece)).Any(piece => piece.Model is { Type: ItemModel.ItemType.CollectionsCharger } && Buy(piece) || Obtain(piece));
        InstancesManager.WindowsManager.CreateWindow(new CollectionsStarter(album.ItemsNeeded[0], false))?.View?.Show();
        Assert.True(Host.StepUntil(static () => Open<CollectionsView>() is { State: ViewController.WindowState.Visible }, 600));
        Wait(ReadingSeconds);
        Open<CollectionsView>()!.GetRowByCollectionModelObject(album)!.OnCollectButtonClicked();
        Rest();
        return true;
    }

    private bool Make(InventoryModel.Item item)
    {
        if (!CraftController.IsCraftAvailable || CraftController.FindCraftItem(item.ItemName) is not { } recipe) return false;
        var work = CraftController.Instance.GetData(recipe.GetFullPath());
        // Work under way can only be waited for. Ready work needs its parts and no other craft in
        // progress, while finished work passes both checks below and is collected.
        if (work.State == CraftData.StateType.InProgress) return false;
        if (work.State == CraftData.StateType.Ready && recipe.ItemsNeeded.Exists(static part => !Has(part))) return recipe.ItemsNeeded.Where(static part => !Has(part)).Any(Obtain);
        if (work.State == CraftData.StateType.Ready && CraftController.Instance.CraftInProgressCount > 0) return false;
        CraftController.ShowRecipe(recipe.ItemReward);
        Assert.True(Host.StepUntil(static () => Open<CraftView>() is { State: ViewController.WindowState.Visible }, 600));
        Wait(ReadingSeconds);
        var rows = new List<CraftRow>();
        Open<CraftView>()!.SceneObject.AllBelow(rows);
        var row = rows.First(row => row.Makes == recipe.ItemReward.ItemName);
        if (work.State == CraftData.StateType.Done) row.TakeCraftItem();
        else row.OnCraftButtonClick();
        Rest();
        return true;
    }

    private bool Build(MiracleOfTheWorldModel wonder)
    {
        // Parts come first; the window is opened only when none is missing.
        if (wonder.ItemsNeeded.Exists(static part => !Has(part))) return wonder.ItemsNeeded.Where(static part => !Has(part)).Any(Obtain);
        Rest();
        var window = Map.GetMiracle(wonder)!.ShowBuildWindow()!;
        Host.StepUntil(() => window.State == ViewController.WindowState.Visible, 600);
        Wait(ReadingSeconds);
        window.OnBuildClicked();
        Host.Step(300);
        Rest();
        // Tells what the wonder's own state says, not merely that the button was pressed.
        return wonder.WasBuild;
    }

    /// <summary>Pays for a corner of the cottage, or furnishes it when the cart has come.</summary>
    private bool Furnish(PlayerRoomSlotModel? slot)
    {
        var house = PlayerRoomController.Instance;
        // Nothing to do without a slot or its room, in a disabled room, below the level of the
        // room's place, or while a delivery is on its way.
        if (slot?.GetRoom() is not { Data.State: not PlayerRoomData.StateType.Disabled } room || room.LocationModel is { } place && place.NeededLevel > Player.Level || house.IsInDelivery(slot)) return false;
        // What the room itself asks for comes before the price of the corner.
        if (PlayerRoomController.NeededFor(room).Where(static part => !Has(part)).ToList() is { Count: > 0 } missing) return missing.Any(Obtain);
        var price = new InventoryModel.Item(CurrentGameState.Instance.GetModel<ItemModel>(slot.PriceResource)!, slot.Price);
        // The price matters only while the corner is locked. If it can't be paid, Obtain is tried
        // just for resources that IsItemResource denies.
        if (slot.Data is { IsUnlocked: false } && !Has(price)) return !PlayerController.IsItemResource(slot.PriceResource) && Obtain(price);
        Rest();
        EnterRoom(room);
        PlayerRoom.Inst!.GetSlot(slot)!.OnSlotClick();
        Host.Step(60);
        Wait(ReadingSeconds);
        // Either window may be absent, depending on how far the corner has come, so each is used
        // only if it is open.
        Open<UnlockSlotView>()?.OnBuyButtonClick();
        Host.Step(120);
        if (Open<ItemShopView>() is { } choice)
        {
            // A selected piece that is available is put up; otherwise it is bought.
            if (choice.Selected.IsAviable) choice.OnActivateButtonClick();
            else choice.OnBuyButtonClick(choice.SceneObject);
        }
        Host.Step(60);
        CloseWindows();
        // The visit ends back on the map, from where the other steps set out.
        Assert.True(InstancesManager.LevelsManager!.GoTo("Map"));
        Arrive("Map");
        Rest();
        return true;
    }

    /// <summary>By its door in the open house, which takes what it asks for.</summary>
    private void EnterRoom(PlayerRoomModel room)
    {
        Tap(Place("LarkCottage"));
        Assert.True(Host.StepUntil(static () => Open<PlayerRoomMenuView>() is { State: ViewController.WindowState.Visible }, 600), $"The house does not open under {Windows}");
        Wait(ReadingSeconds);
        // Read before the door is tapped, as it decides whether a window asking for payment is to
        // be expected.
        var locked = PlayerRoomController.NeededFor(room).Count > 0;
        Host.Tap(Open<PlayerRoomMenuView>()!.buttons.Find(door => door.Room == room)!.GetBelow<Button>()!.SceneObject);
        if (locked) Click("UnlockPlayerHouse", "OnBuyAllClick");
        Arrive("PlayerRoomBaseScene");
        Host.Step(60);
        // Furnish taps a corner next, which needs the room to be open.
        Assert.Equal(PlayerRoomData.StateType.Unlocked, room.Data.State);
    }
}
