/*
 * Checks that a deed outlives a program that stops one frame later. A full save fixes the state
 * before the deed, Belongings describes it as text before and after, and a restart with a load
 * must give the later text again. Since no save follows the deed except what the deed itself sets
 * off, a lost one shows as a difference.
 */
using Larkmoor.Avatars;

namespace Larkmoor.Tests;

/// <summary>The program ends without a word, one frame after the player has done something in the town.</summary>
public sealed class SuddenEndTests : VisitTest
{
    private static PlayerController Owner => PlayerController.Instance;
    private static LocationModel Attic => CurrentGameState.Instance.GetModel<LocationModel>("Locations.OldWard")!;

    /// <summary>
    /// Items are sorted because their order in the dictionary may differ after loading. A new kind
    /// of deed needs its result in this text, or the test cannot see it.
    /// </summary>
    private static string Belongings => string.Join(", ",
    [
        Player.Coins, Player.Crystals, Player.Avatar, Player.PlayerName, Attic.LocationData.GetItemsNeeded().Count,
        .. Owner.Inventory.InventoryItems.Values.Select(static item => $"{item.Count} {item.ItemName}").Order(),
    ]);

    [Theory]
    [InlineData("portrait")]
    [InlineData("name")]
    [InlineData("purchase")]
    [InlineData("amulet")]
    [InlineData("drink")]
    [InlineData("key")]
    public void WhatWasChosenPaidOrUsedStays(string deed)
    {
        // Everything the deeds use up is handed out before the save, so that the deed is the sole
        // unsaved change.
        var (amulet, drink, key) = (Held<AmuletItemModel>(), Held<EnergyItemModel>(), Attic.LockLevels[0].Item);
        Owner.Inventory.AddInventoryItem(key.ItemName, key.Count, false);
        Attic.LocationData.AddItemNeeded(new InventoryModel.Item(key));
        Enter();
        InstancesManager.Save(false);
        var before = Belongings;
        switch (deed)
        {
            // Selecting an avatar is the one deed here for which the test itself requests the
            // save.
            case "portrait": AvatarSelectorViewController.SelectAvatar(Player, PlayerInfoModel.AvatarType.Male, AvatarSelectorViewController.RaceDark); InstancesManager.SaveSoon(); break;
            case "name":
                var window = Open<EnterYourNameViewController>(new EnterYourNameWindowStarter());
                window.Input!.Text = "Nell";
                window.SavePlayerName();
                // The name is not adopted at once, so this waits for it; otherwise the state after
                // the deed would be read too early.
                Assert.True(Host.StepUntil(static () => Player.PlayerName == "Nell", 60));
                break;
            case "purchase": Owner.BuyItem(new InventoryModel.Item(CurrentGameState.Instance.GetModel<ItemModel>(HOBulbHint.Path)!, 1), null, null, 1); break;
            case "amulet": amulet.Use(); break;
            case "drink": Owner.UseEnergyItem(drink); break;
            case "key": HOPreviewWindowController.ShowPreviewWindow(null, Attic)!.unlockLocationWindow!.OnBuyAllClick(); break;
        }
        var after = Belongings;
        // Without this, a deed that did nothing would pass the comparison after loading.
        Assert.NotEqual(before, after);
        Host.Step();

        Restart();
        Load();
        Assert.Equal(after, Belongings);
    }

    private static T Held<T>() where T : ItemModel
    {
        var item = CurrentGameState.Instance.GetAllModelsInGroup<ItemModel>("Items").OfType<T>().First();
        Owner.Inventory.AddInventoryItem(item, 1, false);
        return item;
    }

    private T Open<T>(IWindowStarter starter) where T : ViewController
    {
        var window = InstancesManager.WindowsManager.CreateWindow<T>(starter)!.View!;
        window.Show();
        Host.Step(40);
        return window;
    }
}
