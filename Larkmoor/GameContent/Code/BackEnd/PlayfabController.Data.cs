using Larkmoor.Services;
using ServerRecords = Larkmoor.Services.Records;

namespace Larkmoor.BackEnd;

/// <content>Profile, records and statistics. What is more than one request can hold goes out in batches, a second apart.</content>
public sealed partial class PlayfabController
{
    private const int DataUpdateLimit = 10;
    private const float BatchPause = 1;

    /// <param name="onError">The name is refused.</param>
    /// <param name="onSilence">Nobody is logged in, or nobody answers; an error, too, for whoever does not tell them apart.</param>
    public void SetUserDisplayName(string name, Action<string>? onResult, Action<string>? onError, Action? onSilence = null)
    {
        if (!Logged) Fail(new BackEndError(BackEndCode.NoAnswer, "Not logged"));
        else if (name == DisplayName) onResult?.Invoke(name);
        else
        {
            ServiceClient.Ask(new SetDisplayName(name), answer =>
            {
                DisplayName = answer.Name ?? "";
                onResult?.Invoke(DisplayName);
            }, Fail);
        }

        void Fail(BackEndError error)
        {
            if (error.Code == BackEndCode.NoAnswer && onSilence is not null) onSilence();
            else onError?.Invoke(error.Report);
        }
    }

    /// <summary>Sets where the service writes to the player.</summary>
    public void SetUserEmail(string address, Action<bool>? onComplete = null)
    {
        if (!Logged || address.Length == 0) return;
        Email = address;
        ServiceClient.Ask(new SetContactEmail(address), _ => onComplete?.Invoke(true), error =>
        {
            Log.Info($"Failed to set contact email: {error.Code} {error.Report}");
            onComplete?.Invoke(false);
        });
    }

    /// <summary>Writes records of the player's. After an error, what went out before stays written.</summary>
    public void SetUserData(Dictionary<string, string>? data, Permission permission, Action<ServerRecords>? onSuccess, Action<BackEndError?>? onError)
    {
        if (!Logged || data is null) onError?.Invoke(null);
        else SendBatches(data, batch => new WriteRecords(new Dictionary<string, string>(batch), permission), onSuccess, onError);
    }

    public void RemoveUserData(List<string>? keys, Action<ServerRecords>? onSuccess, Action<BackEndError?>? onError)
    {
        if (!Logged || keys is not { Count: > 0 }) onError?.Invoke(null);
        else SendBatches(keys, static batch => new RemoveRecords([.. batch]), onSuccess, onError);
    }

    /// <summary>Reads records of any player; those that are not for others come for the own ones only.</summary>
    public void GetUserData(string playerId, List<string> keys, Action<string, ServerRecords> onSuccess, Action<BackEndError?>? onError)
    {
        if (!Logged) onError?.Invoke(null);
        else ServiceClient.Ask(new ReadRecords(playerId, keys), records => onSuccess(playerId, records), onError);
    }

    /// <summary>Announces a statistic's new value; whoever collects them sends them.</summary>
    public void SetUserStatistic(string name, int value) => OnStatisticChanged?.Invoke(name, value);

    /// <summary>Sends statistics, and once more what was refused; true when all have arrived.</summary>
    public void FlushStatistics(Dictionary<string, int> statistics, Action<bool>? onComplete)
    {
        if (!Logged || statistics.Count == 0)
        {
            onComplete?.Invoke(false);
            return;
        }
        InstancesManager.ExecuteCoroutine(Send());

        IEnumerator<Wait> Send()
        {
            var waiting = new Queue<Statistic[]>(statistics.Select(static s => new Statistic(s.Key, s.Value)).Chunk(DataUpdateLimit));
            var refused = new List<Statistic[]>();
            for (var round = 0; round < 2; round++)
            {
                while (waiting.TryDequeue(out var batch))
                {
                    if (instance != this) yield break;  // another player may be logged in by now
                    bool? accepted = null;
                    ServiceClient.Ask(new UpdateStatistics([.. batch]), answer => accepted = answer, error =>
                    {
                        Log.Info($"Failed to send statistics: {error.Report}");
                        accepted = false;
                    });
                    while (accepted is null) yield return Wait.NextFrame;
                    if (!accepted.Value) refused.Add(batch);
                    if (waiting.Count + (round == 0 ? refused.Count : 0) > 0) yield return Wait.RealSeconds(BatchPause);
                }
                if (round == 0)
                {
                    refused.ForEach(waiting.Enqueue);
                    refused.Clear();
                }
            }
            onComplete?.Invoke(refused.Count == 0);
        }
    }

    /// <summary>Learns whether the player may write in the chat.</summary>
    /// <returns>A handle: closing it cancels the answer.</returns>
    public object? CheckBanFromChat(Action<bool> onComplete)
    {
        if (!Logged)
        {
            onComplete(false);
            return null;
        }
        var handle = GlobalHandles.CreateHandle();
        ServiceClient.Ask(new ReadStatistics(["BanFromChat"]), statistics =>
        {
            if (statistics.Values is [var first, ..]) IsBanFromChat = first.Value != 0;
            Finish(true);
        }, _ => Finish(false));
        return handle;

        void Finish(bool result)
        {
            var open = GlobalHandles.IsHandleActive(handle);
            GlobalHandles.CloseHandle(handle);
            if (open) onComplete(result);
        }
    }

    /// <summary>The two-letter code of the country that the player is in.</summary>
    public void GetLocation(Action<string> onComplete)
    {
        const string Unknown = "US";
        if (!Logged) onComplete(Unknown);
        else
        {
            ServiceClient.Ask(new ReadLocations(), locations => onComplete(locations.Countries.FirstOrDefault() ?? Unknown), error =>
            {
                Log.Info($"Failed to get location: {error.Report}");
                onComplete(Unknown);
            });
        }
    }

    /// <summary>The service's time, UTC.</summary>
    public void GetTime(Action<DateTime> onSuccess, Action? onFail)
    {
        if (Logged) ServiceClient.Ask(new ReadTime(), time => onSuccess(time.Utc), _ => onFail?.Invoke());
    }

    /// <summary>Texts that are the same for all players.</summary>
    public static void GetTitleData(List<string> keys, Action<ServerRecords> onSuccess, Action<BackEndError>? onError) =>
        ServiceClient.Ask(new ReadTitleData(keys), onSuccess, onError);

    /// <summary>For moderators: keeps a player out of the chat.</summary>
    public static void BanFromChat(string playerId) => ServiceClient.Ask(new BanFromChat(playerId));

    /// <summary>For moderators: marks the own account as a developer's.</summary>
    public static void MarkDeveloper() => ServiceClient.Ask(new SetDeveloper(),
        static _ => Log.Info("Developer marked"), static error => Log.Info($"Failed to mark developer: {error.Report}"));

    private void SendBatches<T>(IEnumerable<T> entries, Func<T[], Call<ServerRecords>> request, Action<ServerRecords>? onSuccess, Action<BackEndError?>? onError)
    {
        var waiting = new Queue<T[]>(entries.Chunk(DataUpdateLimit));
        if (waiting.Count == 0) waiting.Enqueue([]);
        SendNext();

        void SendNext()
        {
            if (instance != this) onError?.Invoke(null);  // another player may be logged in by now
            else
            {
                ServiceClient.Ask(request(waiting.Dequeue()), result =>
                {
                    if (waiting.Count == 0) onSuccess?.Invoke(result);
                    else InstancesManager.ExecuteMethodDelayed(BatchPause, SendNext);
                }, onError);
            }
        }
    }
}
