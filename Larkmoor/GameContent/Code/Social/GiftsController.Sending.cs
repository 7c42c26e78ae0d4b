using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.Models;
using Larkmoor.Services;
using GiftRequest = Larkmoor.Social.RequestsController.GiftRequest;

namespace Larkmoor.Social;

/// <content>What the player sends. It leaves the bag first, and the save keeps its ask until the friend has it or it has come back.</content>
public sealed partial class GiftsController
{
    private const int RemoveRetries = 2;

    private List<GiftUnderWay> BeingSent => friendRequestGiftsData.BeingSent;

    /// <summary>Sends a friend a piece of what was asked for. If the game ends before that is done, the next one goes on with it.</summary>
    /// <param name="onComplete">Hears whether the friend has it.</param>
    public void SendGift(GiftRequest ask, Action<bool> onComplete)
    {
        if (BeingSent.Exists(gift => gift.Request.ID == ask.ID))
        {
            onComplete(false);  // on its way since the start, and soon off the list
            return;
        }
        Log.Info($"Sending item: {ask.ItemPath}");
        PlayerController.Instance.Inventory.RemoveInventoryItem(ask.ItemPath, 1, ResourceAnalytics.ItemSpentType.Gift);
        var gift = new GiftUnderWay(ask, Server.playFabID);
        BeingSent.Add(gift);
        InstancesManager.Save(false);
        Deliver(gift, onComplete);
    }

    /// <summary>Goes on with what was on its way when the game ended. The friends are known by now.</summary>
    private void SendWhatIsLeft()
    {
        if (fetchStopped || unsettled.Count == 0) return;
        if (!InstancesManager.ShouldSave)
        {
            InstancesManager.ExecuteMethodDelayed(1f, SendWhatIsLeft);  // the save that is being loaded may give way to another one
            return;
        }
        List<GiftUnderWay> gifts = [.. unsettled];
        unsettled.Clear();
        foreach (var gift in gifts)
            if (!gift.Request.IsAlive()) GiveBack(gift);  // nobody waits for it any more
            else if (gift.Account == Server.playFabID) Deliver(gift, _ => OnUpdateGiftsCacheComplete?.Invoke());
    }

    private void Deliver(GiftUnderWay gift, Action<bool> onComplete)
    {
        var ask = gift.Request;
        var friend = Server.friends.Find(ask.FromID);
        Server.requests.Send(friend is { IsFriend: true } ? [friend] : [], new GiftRequest(Server.playFabID, ask.ItemModel!, isAnswer: true), null, (_, reached) =>
        {
            if (fetchStopped) return;
            if (reached is { Count: > 0 })
            {
                RemoveAnswered(gift, 0, () => onComplete(true));
                return;
            }
            Log.Info($"Failed to sent item: {ask.ItemPath}");
            GiveBack(gift);
            onComplete(false);
        });
    }

    private void GiveBack(GiftUnderWay gift)
    {
        BeingSent.Remove(gift);
        PlayerController.Instance.Inventory.AddInventoryItem(gift.Request.ItemModel!, 1, false);
        InstancesManager.Save(false);
    }

    private void RemoveAnswered(GiftUnderWay gift, int retries, Action onEnd) => RemoveAsk(gift.Request, gone =>
    {
        if (fetchStopped) return;
        if (gone) Reward(gift, retries);
        else
        {
            Log.Info($"Failed to remove after sending, retry {retries}");
            if (retries < RemoveRetries)
            {
                InstancesManager.ExecuteMethodDelayed(2f * (retries + 1), () => RemoveAnswered(gift, retries + 1, onEnd));
                return;
            }
            GiveBack(gift);
            Analytics.SendEvent("GiftsV2", ("Item", gift.Request.ItemPath), ("Type", "FailedToRemoveAfterSend"));
        }
        onEnd();
    });

    /// <summary>Takes a friend's ask off the host. One that is no longer there counts as removed, since an earlier answer may have been lost.</summary>
    internal static void RemoveAsk(GiftRequest ask, Action<bool> done) => Server.requests.RemoveRequest(ask, removed =>
    {
        if (removed) done(true);
        else Server.requests.GetRequests((known, there) => done(known && !there.Exists(left => left.instanceID == ask.instanceID)));
    });

    /// <summary>Thanks the player, with the same save that forgets the ask.</summary>
    private void Reward(GiftUnderWay gift, int retries)
    {
        var (ask, settings) = (gift.Request, GameController.Instance.GameSettings!);
        Log.Info($"Item sent: {ask.ItemPath}");
        BeingSent.Remove(gift);
        friendRequestGiftsData.GiftRequestsCache.RemoveAll(same => same.ID == ask.ID);
        PlayerController.Instance.Inventory.AddInventoryItem(settings.GiftingResource, settings.SendReward, false);
        GameController.Instance.Notify(ask.ItemModel, GameController.EventType.GiftSent);
        InstancesManager.SaveSoon();
        InstancesManager.PushManager?.SendRemoteNotification("social", ask.FromID, InstancesManager.Settings.productName,
            LocalizationManager.Fill("ID_Text_Send_Message", Server.DisplayName), true, false, Color.White, Color.White);
        Analytics.SendEvent("GiftsV2", ("Item", ask.ItemPath), ("Type", "Send"), ("Retries", retries));
    }
}
