/*
 * Walks through the avatar shop in one unbroken sequence, where a step often leaves what a later
 * one needs: the straw hat bought early is the one that has worn off after the jump in time and is
 * then charged. Play opens tabs with Open and puts clothes on with TryOn, then waits on the
 * player's or the model's state before it goes on. Window, Worn and Below read the live game anew
 * at every call, so the conditions built on them see changes while they wait.
 */
using Engine;
using Larkmoor.Prepared;

namespace Tour.Chapters;

/// <summary>The player dresses anew: tries on, buys, takes off, charges, becomes somebody else, and has a photo taken.</summary>
internal sealed class Wardrobe : Chapter
{
    internal override PreparedPlayer Who => new() { Level = 12, Coins = 9000, Crystals = 60 };

    protected override void Play()
    {
        Press<MainInterfaceViewController>(nameof(MainInterfaceViewController.OnAvatarClick));
        See<AvatarShopWindowController>("wardrobe");
        Open(ItemModel.ItemType.AvatarTop);
        See("tops");
        TryOn("Top_Kimono");
        See("a robe is tried on");
        Press<AvatarShopWindowController>(nameof(AvatarShopTryOnItem.OnBackClicked));

        Open(ItemModel.ItemType.AvatarHat);
        TryOn("Hat_Straw");
        Player.Press("the price", static () => Window.tryOn!.buyButton!.Get<Button>());
        Until("the hat", static () => Worn.Contains("Items.Clothes.Female.Hat.Hat_Straw"));
        See("a hat is bought");

        Press<AvatarShopWindowController>(nameof(AvatarShopWindowController.OnTutorialClick));
        foreach (var cell in Await<AvatarShopTutorialViewController>().tutorial!.guildsTutorialCells)
        {
            Until("the next stage", () => cell.SceneObject.Active);
            See($"help on {cell.SceneObject.Name}");
            // Exists is asked first, so a cell that is gone ends the wait without its SceneObject
            // being read.
            Player.Click("the help", static () => Sight.Front!.GetBelow<ActionTrigger>()!.SceneObject, () => !cell.Exists || !cell.SceneObject.Active);
        }
        Until("the end of the help", static () => Sight.Front is null);

        Press<AvatarShopWindowController>(nameof(MakePhotoController.OnMakePhotoClick));
        See<MakePhotoView>("photo");
        Player.Wait(3);  // it stays for a while
        Close<MakePhotoView>();

        PutForward(TimeSpan.FromDays(40));
        // The hat tab was the last one opened, so another comes between and the hats are entered
        // afresh after the jump in time.
        Open(ItemModel.ItemType.AvatarAccessory);
        Open(ItemModel.ItemType.AvatarHat);
        See("the hat has worn off");
        Press<AvatarShopWindowController>(nameof(AvatarShopItem.OnRechargeClick));
        var charge = See<RechargeWindowViewController>("freshen up");
        Player.Press("a day's price", () => charge.GetBelow<BuyButton>()!.Get<Button>());
        Until("the charge", static () => CurrentGameState.Instance.GetModel<ClothingItemModel>("Items.Clothes.Female.Hat.Hat_Straw")!.Charged);

        Open(ItemModel.ItemType.AvatarGender);
        See("who to be");
        Player.Press("somebody else", static () => Below<AvatarShopGenderItem>().Last().Get<Button>());
        See<MessageBoxViewController>("really somebody else");
        Player.Press("yes", static () => ((MessageBoxViewController)Sight.Front!).ButtonLeft);
        See("somebody else");
        Press<AvatarShopWindowController>(nameof(ViewController.Close));
        Await<MainInterfaceViewController>();
        See("back in town");
    }

    /// <summary>
    /// Looks among all visible views, so the shop is found even with another window in front; First
    /// throws when no shop is visible.
    /// </summary>
    private static AvatarShopWindowController Window => InstancesManager.WindowsManager.VisibleViews.OfType<AvatarShopWindowController>().First();
    private static List<string> Worn => PlayerController.Instance.PlayerInfo.GetDressedList(PlayerController.Instance.PlayerInfo.Avatar);

    private static List<T> Below<T>() where T : class
    {
        var found = new List<T>();
        Window.SceneObject.AllBelow(found);
        return found;
    }

    private void Open(ItemModel.ItemType kind)
    {
        Player.Press(kind.ToString(), () => Await<AvatarShopWindowController>().tabs.First(tab => tab.Type == kind).Button);
        Player.Wait(1);
    }

    /// <summary>
    /// Find gives null when no cell's item name ends with the piece, and that null is handed on as
    /// the target. The end condition asks only whether something is tried on, not which piece, so
    /// one still on from before would satisfy it at once.
    /// </summary>
    private void TryOn(string piece) => Player.Click(piece,
        () => Below<AvatarShopItem>().Find(cell => cell.Item.ItemName.EndsWith(piece, StringComparison.Ordinal))?.itemSprite!.sprite!.SceneObject,
        () => PlayerController.Instance.PlayerInfo.TempDressedItem is not null);
}
