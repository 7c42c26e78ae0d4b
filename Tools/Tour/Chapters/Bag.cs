/*
 * Play makes one long run through the shop, the bag and an amulet at work, and its steps build on
 * each other: what the player brings or buys decides what a later window shows. Turn brings up a
 * tab, Cell finds a thing in the shop by its item name, and Buy clicks there until the player
 * holds more of it. The shop and its cells are looked up again at each use.
 */
using Engine;
using Larkmoor.Prepared;

namespace Tour.Chapters;

/// <summary>Shop and bag: leafed through, bought from until nothing is left for today, exchanged and wished for. An amulet is used, and ended again.</summary>
internal sealed class Bag : Chapter
{
    private const string Milk = "Items.Drinks.Milk", Clover = "Items.Amulets.Clover", Label = "Items.Chargers.Label", Pins = "Items.Chargers.Pins";

    /// <summary>
    /// The counts matter below: the one clover is used without being bought, and two pins are too
    /// few for the exchange. KeepsBooks stays false, as Buy spends coins outside the steps of the
    /// visit.
    /// </summary>
    internal override PreparedPlayer Who => new() { Level = 9, Coins = 9000, Energy = 20, Items = { [Clover] = 1, [Pins] = 2, ["Items.HOTools.Magnet"] = 3 } };

    private ShopWindowViewController Shop => Await<ShopWindowViewController>();

    protected override void Play()
    {
        Visit.LeaveTasksUndone();
        Press<MainInterfaceViewController>(nameof(MainInterfaceViewController.OnShopClick));
        See<ShopWindowViewController>("the shop opens on what is new");
        foreach (var tab in Shop.tabs)
        {
            Turn(tab);
            See($"shop, {tab.Type}");
        }
        Turn(Tab(ItemModel.ItemType.Amulets));
        Player.Press(Shop, nameof(InventoryWindowViewController.ScrollToNextPage));
        See("shop, the second page");

        // The loop below ends when the milk's button is no longer active, not after a set number,
        // so it fits whatever a day allows. Coffee must be on this tab too, as no other is turned
        // to before it is dragged.
        Turn(Tab(ItemModel.ItemType.Energetic));
        while (Cell(Milk).use!.SceneObject.Active) Buy(Milk);
        See("no more milk today");
        Player.DragOnto(Cell("Items.Drinks.Coffee").itemSprite!.sprite!.SceneObject, WishList.Inst!.SceneObject);
        Until("the wish", static () => WishList.Inst!.Items[0].Item is not null);
        See("a wish for coffee");
        Player.Click("the wish", () => WishList.Inst!.Items[0].ItemSprite!.SceneObject, static () => Sight.Front is ItemInfoWindowViewController);
        See<ItemInfoWindowViewController>("the wish's card");
        Close<ItemInfoWindowViewController>();

        Turn(Tab(ItemModel.ItemType.CollectionsCharger));
        Player.Click("a red label", () => Cell(Label).use!.SceneObject, static () => Sight.Front is ItemsChangeViewController);
        See<ItemsChangeViewController>("pins are missing");
        Close<ItemsChangeViewController>();
        // Each Buy brings at least one pin, so the 2 from the start become 5 or more, and the same
        // click on the label now leads to an exchange that can be made.
        for (var i = 0; i < 3; i++) Buy(Pins);
        Player.Click("a red label", () => Cell(Label).use!.SceneObject, static () => Sight.Front is ItemsChangeViewController);
        See<ItemsChangeViewController>("enough pins");
        Press<ItemsChangeViewController>(nameof(ItemsChangeViewController.OnChangeButtonClick));
        Until("the label", static () => PlayerController.Instance.CountOf(Label) == 1);

        Press<ShopWindowViewController>(nameof(ShopWindowViewController.OnMyThingsClick));
        // The shop is itself a kind of InventoryWindowViewController, so without the second half
        // this would already be true while the shop is still in front.
        Until("the bag", static () => Sight.Front is InventoryWindowViewController and not ShopWindowViewController);
        See("what the player holds");
        var bag = (InventoryWindowViewController)Sight.Front!;
        Player.Press("All", () => bag.tabs[0].Button);
        Until("all things", () => bag.GetPages()[0].ItemCells.Count(static cell => cell.SceneObject.Active) > 3);
        See("all of it");
        Player.Click("milk", () => bag.GetPages()[0].ItemCells.Cast<InventoryItem>().First(static cell => cell.Item.ItemName == Milk).SceneObject, () => bag.itemBox!.Item!.ItemName == Milk);
        See("milk is chosen");
        Player.Click("its use", () => bag.itemBox!.use!.SceneObject, () => !bag.Exists);
        Until("the energy", static () => !DropController.Instance.HasActiveDrops && Sight.Calm);

        Press<MainInterfaceViewController>(nameof(MainInterfaceViewController.OnShopClick));
        Turn(Tab(ItemModel.ItemType.Amulets));
        // No modifier is expected before this click, so any at all counts as the clover's; the
        // last step likewise takes a count of 0 for its end.
        Player.Click("the clover's use", () => Cell(Clover).useButton!.SceneObject, static () => PlayerController.Instance.Modifiers.modifiers.Count > 0);
        Until("the town", static () => Sight.Front is null && !DropController.Instance.HasActiveDrops && Sight.Calm);
        See("an amulet is at work");
        Player.Click("the amulet's pad", static () => Sight.AllIn<AmuletPadItem>(MainInterfaceViewController.Instance!).First().SceneObject.GetBelow<InventoryWindowLauncher>()!.SceneObject,
            static () => Sight.Front is ItemInfoWindowViewController);
        See<ItemInfoWindowViewController>("the amulet's card");
        Press<ItemInfoWindowViewController>(nameof(ItemInfoWindowViewController.OnCancelPress));
        See<MessageBoxViewController>("shall it go on working?");
        Player.Press("No", static () => (Sight.Front as MessageBoxViewController)?.ButtonRight);
        Until("its end", static () => PlayerController.Instance.Modifiers.modifiers.Count == 0);
    }

    private InventoryWindowViewController.InvButton Tab(ItemModel.ItemType type) => Shop.tabs.Single(tab => tab.Type == type);

    private void Turn(InventoryWindowViewController.InvButton tab)
    {
        Player.Press(tab.Type.ToString(), () => tab.Button);
        // No condition tells that the tab has come, so a fixed time is left for it before the
        // cells are looked for.
        Player.Wait(1.2f);
    }

    /// <summary>
    /// Single throws when no cell or more than one has the name, and that fails the chapter, so the
    /// right tab must be turned to first.
    /// </summary>
    private ShopItem Cell(string path) => Sight.AllIn<ShopItem>(Shop).Single(cell => cell.Item.ItemName == path);

    /// <summary>
    /// The wait compares with the count before the click, so it works whatever the player already
    /// holds and however many pieces one purchase brings.
    /// </summary>
    private void Buy(string path)
    {
        var before = PlayerController.Instance.CountOf(path);
        Player.Click(path, () => Cell(path).use!.SceneObject, () => PlayerController.Instance.CountOf(path) > before);
        Player.Wait(0.6f);
    }
}
