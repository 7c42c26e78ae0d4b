/*
 * Carries out what the player chooses on an item card. Handlers that involve the opener test
 * SourceController for the matching interface, so a card opened without one skips that step.
 * Buying needs no such test, since the buy button is offered only where the source implements
 * IItemInfoBuy. Asking friends runs in stages: AskItemFunction checks what is known locally,
 * CheckItemInGifts refreshes the gifts, and OnGiftsAreKnown decides when they arrive. Event
 * subscriptions made here are also dropped in WhenDestroyed.
 */
using Larkmoor.Map;
using Larkmoor.Models;
using Larkmoor.Quests;
using Larkmoor.Social;

namespace Larkmoor.Economy;

/// <content>What the card's buttons do.</content>
public sealed partial class ItemInfoWindowViewController
{
    /// <summary>
    /// Seconds and font factor: size 20 becomes 30. The rise lasts as long as the label's fade-out,
    /// 0.5 of delay plus 0.2, so change them together.
    /// </summary>
    private const float CountRise = 0.7f, CountSize = 1.5f;

    private void ToBuyPress(SceneObject button) => Player.BuyItem(BuyButton!.Offer, success =>
    {
        // The answer may come after the card has been destroyed, when its labels can no longer be
        // touched.
        if (!success || !this.Exists) return;
        Flourish.Puff(PreviewObject!);
        Flourish.Pulse(inventoryCount!.SceneObject);
        ShowRisingCount();
        ((IItemInfoBuy)SourceController!).BuyItem(Model);
        // OnHeldChanged closes the card only when the count first reaches the need, say from 2 to
        // 3 of 3. This also closes it when the player had enough before buying. With a need of 0
        // HasEnough is false, and the card stays open.
        if (HasEnough && IsVisible) Close();
    }, this, Item.GetRealItemsCount());

    private void ShowRisingCount()
    {
        // The copy brings the header's anchors along; they are cleared so that the position set
        // below holds.
        var label = SceneObject.Copy(HeaderName!.SceneObject, PreviewObject!.Transform.Parent!.SceneObject).Get<UILabel>()!;
        (label.Left, label.Right, label.Top, label.Bottom) = (default, default, default, default);
        (label.Transform.LocalScale, label.Transform.LocalPosition) = (Vector3.One, PreviewObject.Transform.LocalPosition + new Vector3(0, PreviewObject.Height / 2 + label.Height, 0));
        (label.FontSize, label.Text, label.Alpha) = ((int)MathF.Round(label.FontSize * CountSize), $"+{Item.GetRealItemsCount().ToText()}", 0);
        // Unscaled, because the card also runs while game time stands still.
        Tweens.MoveLocal(label.SceneObject, Axis.Y, label.Transform.LocalPosition.Y + 50, CountRise).Unscaled();
        Tweens.Alpha(label, 1, 0.2f).Unscaled();
        Tweens.Alpha(label, 0, 0.2f).DelaySeconds(0.5f).Unscaled().OnDone(() => label.SceneObject.DestroyLater());
    }

    /// <summary>Leads to where the item can be found, from elsewhere by way of the town.</summary>
    public void ToFindPress()
    {
        // -1 means no limit. With a limit of 5 and 5 held, the player gets the message and the
        // card stays.
        if (Model.MaxCountInInventory != -1 && GetInventoryCount() >= Model.MaxCountInInventory)
        {
            MessageBox.ShowMessageBox(this, "ID_Text_Message_MaxItemsInInventory");
            return;
        }
        CloseAllChain();
        if (GameController.GameStage != GameController.GameStageType.Map)
        {
            // This card does not outlast the change of stage, so the item waits in a static field.
            // The source's FindItem is not called on this path.
            MapController.ItemToFind = Item;
            GameController.GoToStage(GameController.GameStageType.Map, "");
            return;
        }
        FindItemConditionGUI.FindItem(Item, this, false);
        (SourceController as IItemInfoFind)?.FindItem(Model);
    }

    private void ToUsePress(SceneObject button)
    {
        (SourceController as IItemInfoUse)?.UseItem(Model);
        Close();
    }

    public void ToEquipPress()
    {
        (SourceController as IItemInfoEquip)?.ChangeEquip(Model);
        Close();
    }

    /// <summary>
    /// Unlike using and equipping, sending leaves the card open.
    /// </summary>
    public void ToSendPress() => (SourceController as IItemInfoSend)?.SendItem(Model);

    public void ToCollectionPress()
    {
        // Closed first, so that the album window opened next is not part of the chain being
        // closed.
        CloseAllChain();
        InstancesManager.WindowsManager.CreateWindow(new CollectionsStarter(Item, true))?.View?.Show();
        (SourceController as IItemInfoToCollection)?.FindItemInCollection(Model);
    }

    public void OnCraftPress()
    {
        CloseAllChain();
        CraftController.ShowRecipe(Item);
    }

    /// <summary>Asks whether the amulet is to end. The friendly answer keeps it.</summary>
    public void OnCancelPress() => MessageBox.ShowMessageBox(this, "ID_Text_CancelButton_Question", static bag => bag.MessageBox.Close(), "ID_Text_CancelButton_Keep", bag =>
    {
        // Dropped before cancelling, so that a finish event raised by the cancelling cannot close
        // the card ahead of the steps below.
        Player.Modifiers.OnAmuletTimerFinished -= OnAmuletTimerFinished;
        Player.Modifiers.CancelAmulet(Item.ItemName);
        InstancesManager.SaveSoon();
        bag.MessageBox.Close();
        Close();
    }, "ID_Text_CancelAmulet", MessageBoxViewController.BackButtonActionSource.First, useRedColorForRight: true);

    private void OnAmuletTimerFinished(PlayerInfoModifiers.Modifier modifier)
    {
        // The event speaks for whichever amulet has ended; others leave this card alone.
        if (modifier.AmuletName != Item.ItemName) return;
        Player.Modifiers.OnAmuletTimerFinished -= OnAmuletTimerFinished;
        Close();
    }

    private void TuneAskButton(bool cancels) => AskItem!.SceneObject.Active = !cancels && Scenes.ActiveName == "Map" && Model.AskItem
        && Player.PlayerInfo.Level >= GameController.Instance.GameSettings!.FacebookButtonMinLevel;

    /// <summary>Asks friends for the item, unless it is here or on its way already. Some quests are about the asking.</summary>
    public void AskItemFunction()
    {
        // Only the latest request for the item counts, and it blocks while it is not over. The
        // limit is inclusive: with 10 allowed, the eleventh is refused.
        var limit = GameController.Instance.GameSettings!.DailyRequestsLimit;
        if (GetInventoryCount() != 0 && !GameController.Instance.WaitsForAskOf(Model)) MessageBox.ShowMessageBox(this, "ID_Text_CantAsk_Exists");
        else if (GiftsController.Instance.sentRequests.GiftsDataRequests.FindLast(sent => sent.ItemPath == Item.ItemName) is { IsOver: false })
            MessageBox.ShowMessageBox(this, "ID_Text_CantAsk_RequestExists");
        else if (!NoInternetMessageBox.CheckInternet(this)) return;
        else if (Player.PlayerInfo.TodayRequestsCount >= limit)
            MessageBox.ShowNotice(this, "ID_Text_AskLimit_Exeeded", limit);
        else CheckItemInGifts();
    }

    private void CheckItemInGifts()
    {
        InputHelper.ShowActivityView(this);
        // Subscribed before the update starts, so that an immediate answer is not missed.
        GiftsController.Instance.OnUpdateGiftsCacheComplete += OnGiftsAreKnown;
        GiftsController.Instance.UpdateGiftsCache();
    }

    /// <summary>Asks friends for the item, unless one of them has sent it meanwhile.</summary>
    private void OnGiftsAreKnown()
    {
        // Answers once; otherwise each later refresh of the gifts would open the asking window
        // again.
        GiftsController.Instance.OnUpdateGiftsCacheComplete -= OnGiftsAreKnown;
        InputHelper.HideActivityView(this);
        if (!GiftsController.Instance.friendRequestGiftsData.GiftRequestsCache.Exists(gift => gift.IsAnswer && gift.ItemPath == Item.ItemName))
        {
            AskItemStarter.CreateWindow(Model)?.Show();
            return;
        }
        MessageBox.ShowMessageBox(this, "ID_Text_ItemIsInGifts", bag =>
        {
            bag.MessageBox.Close();
            CloseAllChain();
            InstancesManager.WindowsManager.CreateWindow(new FriendsStarter(2, 0))?.View?.Show();
        }, "ID_Text_FriendsWindow_Take", MessageBoxViewController.BackButtonActionSource.None);
    }
}
