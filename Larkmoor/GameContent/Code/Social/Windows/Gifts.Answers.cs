using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.Models;
using Request = Larkmoor.Social.RequestsController.GiftRequest;

namespace Larkmoor.Social;

/// <content>Gifts are taken, asks answered or refused. The back end always goes first.</content>
public sealed partial class Gifts
{
    /// <summary>Asks that the player does not want to see any more.</summary>
    private readonly List<Request> toRemove = [];

    /// <param name="onEnd">The player has it.</param>
    public void OnTakeButton(Request gift, Action onEnd)
    {
        if (gift.IsReceived) return;
        InputHelper.ShowActivityView(this);
        Controller.TakeGifts([gift], taken =>
        {
            InputHelper.HideActivityView(this);
            if (taken.Count == 0)
            {
                Tell();
                return;
            }
            InstancesManager.AudioManager?.PlaySoundInGroup("Effects", "gift_unwrapped");
            onEnd();
            if (this.Exists && opened) UpdateSurroundings();
        });
    }

    public void OnTakeAllGiftsClick()
    {
        takeAllGiftsWidget!.Active = false;
        var wanted = fullList.FindAll(static gift => !gift.IsReceived);
        if (wanted.Count == 0) return;
        InputHelper.ShowActivityView(this);
        Controller.TakeGifts(wanted, taken =>
        {
            InputHelper.HideActivityView(this);
            if (taken.Count == 0)
            {
                if (this.Exists && opened) UpdateSurroundings();
                Tell();
                return;
            }
            if (this.Exists) ViewController?.Close();
            InstancesManager.AudioManager?.PlaySoundInGroup("Effects", "gift_unwrapped");
            List<InventoryModel.Item> items = [.. from gift in taken group gift by gift.ItemModel into same select new InventoryModel.Item(same.Key!, same.Count())];
            InstancesManager.WindowsManager.CreateWindow(new BoughtWindowStarter(items, ResourceAnalytics.ItemType.Gift, noDrop: true, onlyShow: true))?.View?.Show();
        });
    }

    /// <summary>The card of what somebody asks for. It belongs to the ask, since its row may get another one meanwhile.</summary>
    private readonly BoundWindows card = new();
    private Request? cardOf;

    /// <summary>Opens the item's card, which shows how many the player has and sends one.</summary>
    internal void ShowCard(Request request)
    {
        if (card.AreOpen || request.ItemModel is not { } model) return;
        cardOf = request;
        var window = InstancesManager.WindowsManager.CreateWindow(ViewController, new ItemInfoWindowStarter(model, new Answer(this, request), null, 1))?.View;
        card.Add(window);
        window?.Show();
    }

    private sealed class Answer(Gifts page, Request request) : IItemInfoSend, IItemInfoBuy, IItemInfoWithoutCraft
    {
        public void BuyItem(ItemModel bought) { }

        public void SendItem(ItemModel sent)
        {
            page.OnSendButton(request);
            page.card.Close();
        }
    }

    public void OnSendButton(Request request)
    {
        if (!NoInternetMessageBox.CheckInternet(ViewController)) return;
        if (toRemove.Remove(request)) request.IsRemoved = false;
        InputHelper.ShowActivityView(this);
        if (FindFriend(request.FromID) is null)
        {
            Refuse(request);
            return;
        }
        Controller.SendGift(request, sent =>
        {
            if (!sent && FindFriend(request.FromID) is null)
            {
                Refuse(request);
                return;
            }
            InputHelper.HideActivityView(this);
            if (!sent) Tell();
            else if (!GiftRequests.Exists(left => left.ID == request.ID))  // or the host would not let go of the ask
            {
                InstancesManager.AudioManager?.PlaySoundInGroup("Effects", "gift_sent");
                RemoveGiftRequest(request);
            }
        });
    }

    /// <summary>Removes the asks of somebody who is no friend any more, and says so.</summary>
    private void Refuse(Request request) => GiftsController.RemoveAsk(request, _ =>
    {
        InputHelper.HideActivityView(this);
        // The next refresh takes off the host what is left there of strangers.
        foreach (var ask in GiftRequests.FindAll(ask => !ask.IsAnswer && ask.FromID == request.FromID)) Drop(ask);
        if (this.Exists && opened) OnSortValueChanged();
        MessageBox.ShowNotice(this.Exists ? ViewController : null, "ID_Text_FriendsWindow_NoFriend", request.NameToShow);
    });

    private void RemoveGiftRequest(Request request)
    {
        Drop(request);
        if (this.Exists && opened) OnSortValueChanged();
    }

    // Asks that are refused: marked first, gone when the player says so

    public void RemoveRequest(Request request)
    {
        if (!toRemove.Contains(request)) toRemove.Add(request);
        request.IsRemoved = true;
        UpdateSurroundings();
    }

    public void CancelRemoveRequest(Request request)
    {
        toRemove.Remove(request);
        request.IsRemoved = false;
        UpdateSurroundings();
    }

    public void OnApplyRemoveClicked()
    {
        List<Request> refused = [.. toRemove];
        toRemove.Clear();
        InputHelper.ShowActivityView(this);
        Server.requests.RemoveRequests(refused, (ids, failed) =>
        {
            InputHelper.HideActivityView(this);
            foreach (var request in refused)
                if (failed.Contains(request.instanceID)) request.IsRemoved = false;
                else Drop(request);
            if (this.Exists && opened) OnSortValueChanged();
            if (failed.Count > 0) Tell();
        });
    }

    public void OnCancelRemoveClicked()
    {
        ForgetMarks();
        OnSortValueChanged();
    }

    /// <summary>A refresh has brought new records of the same asks.</summary>
    private void KeepMarks()
    {
        var marked = toRemove.ConvertAll(static request => request.ID);
        toRemove.Clear();
        GiftRequests.FindAll(request => marked.Contains(request.ID)).ForEach(RemoveRequest);
    }

    private void ForgetMarks()
    {
        foreach (var request in toRemove) request.IsRemoved = false;
        toRemove.Clear();
    }

    private void Tell() => MessageBox.ShowMessageBox(this.Exists ? ViewController : null, "ID_Text_Request_Failed");
}
