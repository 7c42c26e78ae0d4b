/*
 * Collects changed statistics by name in the saved data and sends them to PlayFab in batches.
 * Init() loads the cache before it subscribes, and a later change overwrites the value waiting
 * under the same name. Flush() sends a copy, one batch at a time, and removes what has arrived.
 */
using Larkmoor.BackEnd;

[assembly: TypeTag("Counts", typeof(GenericData<Dictionary<string, int>>))]

namespace Larkmoor.Economy;

/// <summary>Keeps statistics until the back end has them.</summary>
public sealed class PlayerStatisticsCache : BaseLogicController
{
    private const string DataTypeName = "StatisticsCache";

    private static PlayerStatisticsCache? instance;
    private GenericData<Dictionary<string, int>>? cache;
    private bool flushInProgress;

    public static PlayerStatisticsCache Instance => instance ??= new PlayerStatisticsCache();
    public static bool IsExist => instance is not null;

    public void Init()
    {
        cache = CurrentGameState.Instance.GenericDataStorage.GetSafeData(DataTypeName, static () => new GenericData<Dictionary<string, int>>([]));
        PlayfabController.Instance.OnStatisticChanged += OnStatisticChanged;
    }

    private void OnStatisticChanged(string name, int value) => cache!.Data[name] = value;

    /// <summary>Sends what has changed. Before the login it stays, and so does what changes until the answer.</summary>
    /// <param name="onDone">Comes also when there was nothing to send.</param>
    public void Flush(Action? onDone = null)
    {
        // The callback comes at once here, also before the login or during another flush, so it is
        // no proof of delivery.
        if (cache is not { Data.Count: > 0 } || flushInProgress || !PlayfabController.Instance.Logged)
        {
            onDone?.Invoke();
            return;
        }
        flushInProgress = true;
        // A copy, since the cache may change before the answer.
        var sent = new Dictionary<string, int>(cache.Data);
        PlayfabController.Instance.FlushStatistics(sent, success =>
        {
            Log.Info($"Statistics flushed: {success}");
            flushInProgress = false;
            // If 5 was sent and the value is 7 by now, 7 stays for the next flush. After a failure
            // everything stays. The cache is null when disposal came before the answer.
            if (success && cache is not null)
                foreach (var (name, value) in sent)
                    if (cache.Data.TryGetValue(name, out var now) && now == value) cache.Data.Remove(name);
            onDone?.Invoke();
        });
    }

    protected override void InternalDispose()
    {
        if (PlayfabController.IsExists) PlayfabController.Instance.OnStatisticChanged -= OnStatisticChanged;
        cache = null;
        instance = null;
    }
}
