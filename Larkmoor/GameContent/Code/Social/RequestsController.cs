/*
 * Reads, sends and removes friends' asks and gifts on the back end for a player who is logged in.
 * A read is one question; its answer is dropped if its handle was closed, and asked again if
 * something was removed meanwhile. Sending and removing run as coroutines that take one batch
 * after the other and wait until a callback has filled a local variable. Closing a handle only
 * silences the caller's callbacks, while the work goes on. Without a login the callbacks hear of
 * the failure at once.
 */
using Larkmoor.BackEnd;
using Larkmoor.Services;
using Friend = Larkmoor.Social.FriendsController.Friend;

namespace Larkmoor.Social;

/// <summary>
/// Carries what friends ask and send. Both are items in the inventory that the back end keeps for whoever gets them. What does not arrive is sent again,
/// to fewer at a time.
/// </summary>
public sealed partial class RequestsController(PlayfabController host) : BasePlayfabController(host)
{
    private const int SendRequestsBatchSize = 30, RemoveRequestsBatchSize = 20, Retries = 4;
    private const float ShortestPause = 2, LongestPause = 5;

    private object? getRequestsHandle;

    /// <summary>How often something was taken off the host. A list that was on its way then may still tell of it, and is read anew.</summary>
    private int removals;

    private bool Logged => hostController?.Logged == true;

    public override void Dispose()
    {
        base.Dispose();
        GlobalHandles.CloseHandle(getRequestsHandle);
        getRequestsHandle = null;
    }

    public void GetRequests(Action<bool, List<GiftRequest>>? onComplete)
    {
        if (!Logged)
        {
            onComplete?.Invoke(false, []);
            return;
        }
        // The answer compares these local copies with the state at its arrival. A later call
        // overwrites the field, so the closure needs its own handle.
        var (handle, before) = (getRequestsHandle = GlobalHandles.CreateHandle(), removals);
        Ask(new ReadInventory(), inventory =>
        {
            if (!Close()) return;
            if (before != removals)
            {
                // The list may date from before a removal and could bring a gift back that is
                // already taken. The new reading makes its own handle and count.
                GetRequests(onComplete);
                return;
            }
            var all = inventory.Items.Where(static item => item.CustomData.ContainsKey("from") && item.CustomData.ContainsKey("item")).Select(item => new GiftRequest(hostController!.playFabID, item)).ToList();
            var unknown = all.FindAll(static request => !request.IsValid());
            if (unknown.Count > 0) RemoveRequests(unknown, null);
            onComplete?.Invoke(true, all.FindAll(static request => request.IsValid()));
        }, _ =>
        {
            if (Close()) onComplete?.Invoke(false, []);
        });

        bool Close()
        {
            var open = GlobalHandles.IsHandleActive(handle);
            GlobalHandles.CloseHandle(handle);
            if (getRequestsHandle == handle) getRequestsHandle = null;
            return open;
        }
    }

    /// <param name="onProgress">How many of how many have it.</param>
    /// <param name="onComplete">Gets those whom it reached; none when nothing could be sent.</param>
    /// <returns>A handle that silences the answers; none when nothing is sent.</returns>
    public object? Send(List<Friend> recipients, GiftRequest request, Action<int, int>? onProgress, Action<GiftRequest, List<Friend>?>? onComplete)
    {
        if (!Logged || recipients.Count == 0)
        {
            onComplete?.Invoke(request, null);
            return null;
        }
        if (onComplete is null) return null;
        var handle = GlobalHandles.CreateHandle();
        InstancesManager.ExecuteCoroutine(SendAll());
        return handle;

        IEnumerator<Wait> SendAll()
        {
            List<Friend> delivered = [], pending = [.. recipients];
            // Sizes run 30, 15, 7, 3, 1 over at most five rounds, so an id that spoils its batch
            // drags fewer others along each time. Max keeps the size at 1 or more, since Chunk
            // throws on 0.
            for (var (attempt, size) = (0, SendRequestsBatchSize); pending.Count > 0 && attempt <= Retries; attempt++, size = Math.Max(size / 2, 1))
            {
                if (attempt == 1)
                {
                    // The host takes nothing for those who have ended the friendship, however often it is asked.
                    var isRead = hostController is null;
                    hostController?.friends.ReadAnew(() => isRead = true);
                    while (!isRead && hostController is not null) yield return Wait.NextFrame;
                    // Without a host the test fails for everybody, so pending empties and the loop
                    // ends. Who is dropped here is missing from delivered, which is how the caller
                    // learns of it.
                    pending.RemoveAll(friend => hostController?.friends.Find(friend.ID) is not { IsFriend: true });
                    if (pending.Count == 0) break;
                }
                if (attempt > 0) yield return Wait.Seconds(Randomizer.GetRandValue(ShortestPause, LongestPause));
                var failed = new HashSet<string>();
                var sent = 0;
                Report(0);
                foreach (var batch in pending.Select(static friend => friend.ID).Chunk(size))
                {
                    List<string>? refused = null;
                    // An answer must come on every path, for the loop below waits until refused is
                    // no longer null. An empty list means that all were reached.
                    SendBatch(request, batch, answer => refused = answer);
                    while (refused is null) yield return Wait.NextFrame;
                    failed.UnionWith(refused);
                    sent += batch.Count(id => !failed.Contains(id));
                    Report(sent);
                }
                // Must come before the removal: the next line cuts pending down to those who
                // failed, and the others could no longer be found in it.
                delivered.AddRange(pending.Where(friend => !failed.Contains(friend.ID)));
                pending.RemoveAll(friend => !failed.Contains(friend.ID));
            }
            var open = GlobalHandles.IsHandleActive(handle);
            GlobalHandles.CloseHandle(handle);
            if (open) onComplete(request, delivered);

            void Report(int sent)
            {
                // Earlier rounds count through delivered, the present one through sent. With 40
                // recipients and 5 refused in the first round, the second starts at 35 of 40.
                // Dropped friends stay in the total, so the count can end below it.
                if (GlobalHandles.IsHandleActive(handle)) onProgress?.Invoke(delivered.Count + sent, recipients.Count);
            }
        }
    }

    /// <param name="onComplete">Gets all ids, and those that are still there.</param>
    public object? RemoveRequests(List<GiftRequest> requests, Action<List<string>, List<string>>? onComplete)
    {
        var chunks = new List<List<string>>();
        var (ids, known) = (new List<string>(), new HashSet<string>());
        foreach (var window in requests.Chunk(RemoveRequestsBatchSize))
        {
            // The set spans all windows, so an id given twice is sent once; empty ids are left
            // out. 45 distinct requests make chunks of 20, 20 and 5.
            var chunk = window.Select(static request => request.instanceID).Where(id => id.Length > 0 && known.Add(id)).ToList();
            if (chunk.Count > 0) chunks.Add(chunk);
            ids.AddRange(chunk);
        }
        if (!Logged || chunks.Count == 0)
        {
            // Without a login every id counts as still there. With no usable id both lists are
            // empty, which RemoveRequest recognises by ids.Count.
            onComplete?.Invoke(ids, [.. ids]);
            return null;
        }
        var handle = GlobalHandles.CreateHandle();
        InstancesManager.ExecuteCoroutine(RemoveAll());
        return handle;

        IEnumerator<Wait> RemoveAll()
        {
            var failed = new List<string>();
            foreach (var chunk in chunks)
            {
                List<string>? left = null;
                if (hostController is null) left = chunk;
                else
                {
                    // An answer that nobody can read may mean anything: nothing is given for what may still be there.
                    ServiceClient.Ask(new RemoveRequests(new(chunk)), still => left = still ?? [], error =>
                    {
                        Log.Info($"Failed to remove requests:{error.Report}");
                        // On an error the whole chunk counts as still there, so TakeGifts reads
                        // the list before it pays anything.
                        left = chunk;
                    });
                }
                while (left is null) yield return Wait.NextFrame;
                failed.AddRange(left);
                // Raised once a chunk, also after an error, when the host may have removed it all
                // the same. A GetRequests that started at 3 and finds 4 reads again.
                removals++;
            }
            Log.Info($"Requests removed: {ids.Count} - overall, {failed.Count} - fail");
            var open = GlobalHandles.IsHandleActive(handle);
            GlobalHandles.CloseHandle(handle);
            if (open) onComplete?.Invoke(ids, failed);
        }
    }

    /// <summary>
    /// A request without an id leaves ids empty, so that case gives false although nothing failed.
    /// </summary>
    public void RemoveRequest(GiftRequest request, Action<bool> onComplete) => RemoveRequests([request], (ids, failed) => onComplete(ids.Count > 0 && failed.Count == 0));

    private void SendBatch(GiftRequest request, string[] ids, Action<List<string>> onAnswer)
    {
        if (hostController is null) onAnswer([.. ids]);
        else
        {
            ServiceClient.Ask(new SendRequest(new([.. ids], request.IsAnswer ? "answer" : "request", hostController.playFabID, request.ItemPath)), failed => onAnswer(failed ?? []), error =>
            {
                Log.Info($"SendRequest: {error.Report}");
                onAnswer([.. ids]);
            });
        }
    }
}
