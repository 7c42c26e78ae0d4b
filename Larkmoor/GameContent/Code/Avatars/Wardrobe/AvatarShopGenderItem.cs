/*
 * Lets the player change figure, using the shop's cell and page classes with most of the clothing
 * behaviour switched off. The page hands each cell its item; a click asks for confirmation, and
 * ChangeGender then switches the avatar, its dressed entry and its hair before the shown figure is
 * updated and a save is requested.
 */
using Larkmoor.Economy;
using Larkmoor.Models;

namespace Larkmoor.Avatars;

/// <summary>One of the six figures. Each has its own wardrobe, which stays when the player becomes another one.</summary>
public sealed class AvatarShopGenderItem : AvatarShopItem
{
    public NewcomerFigure? avatar;

    /// <summary>Marks the one that the player is.</summary>
    public SceneObject? activeSprite;
    public PlayerInfoModel.AvatarType gender = PlayerInfoModel.AvatarType.Female;

    public override bool IsByLevel => true;
    /// <summary>
    /// A figure counts as owned only while it is worn, so there is no state of owned but not worn
    /// as with clothes.
    /// </summary>
    public override bool IsOwned => IsEquip;

    public override void Fill(InventoryModel.Item item)
    {
        orgItem = item;
        UpdateBuyButton();
    }

    public override void UpdateBuyButton()
    {
        // The base class calls this as soon as the cell is enabled, which can be before Fill has
        // given it an item.
        if (orgItem.Model is null) return;
        activeSprite!.Active = IsEquip;
        SceneObject.Get<Button>()!.Enabled = !IsEquip;
    }

    public override void UpdateDescription() { }
    public override void UpdateItemName() { }
    public override void UpdatePrice() { }
    public override void UpdateOwned() { }
    public override void OnEquip() { }
    public override void OnUnequip() { }
    public override void ShowContent() { }
    public override void OnHide() { }

    public override void OnBuyClick()
    {
        // The figure already worn only gets its button refreshed. Otherwise OK runs ChangeGender,
        // while Cancel and the back button just close the box.
        if (IsEquip) UpdateBuyButton();
        else MessageBox.ShowMessageBox(ViewController, "ID_Text_AvatarShop_ChangeGender", ChangeGender, "ID_Text_MessageBox_OK", static bag => bag.MessageBox.Close(), "ID_Text_MessageBox_Cancel",
            MessageBoxViewController.BackButtonActionSource.Second);
    }

    private void ChangeGender(MessageBoxViewController.MessageBoxBag bag)
    {
        // Sent before the assignment below, so that "Avatar" still names the old figure.
        Analytics.SendEvent("Avatar:Transgender", ("Avatar", Player.Avatar.ToString()), ("ToGender", gender.ToString()));
        Player.Avatar = gender;
        Player.SetDressed(ItemModel.ItemType.AvatarGender, orgItem.ItemName);
        AvatarSelectorViewController.MatchHair(Player, gender, avatar!.race);
        AvatarChooser.Instance?.UpdateAvatar();
        InstancesManager.SaveSoon();
        bag.MessageBox.Close();
    }
}

/// <summary>All figures, each in its place.</summary>
public sealed class AvatarShopGenderPage : InventoryPage
{
    public List<AvatarShopGenderItem> genderItems = [];

    public override int FillItemsPage(int pageIndex, List<InventoryModel.Item> items, int startIndex)
    {
        for (var i = 0; i < genderItems.Count && startIndex + i < items.Count; i++)
        {
            genderItems[i].Init(this);
            genderItems[i].Fill(items[startIndex + i]);
        }
        // Advances by the number of cells, not of items filled: six cells from index 0 give 6 even
        // when only four items were there, and the last two cells stay untouched.
        return startIndex + genderItems.Count;
    }

    public override void ShowContent() { }
    public override void HideContent() { }
}
