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
    public void Flush()
    {
        if (cache is not { Data.Count: > 0 } || flushInProgress || !PlayfabController.Instance.Logged) return;
        flushInProgress = true;
        var sent = new Dictionary<string, int>(cache.Data);
        PlayfabController.Instance.FlushStatistics(sent, success =>
        {
            Log.Info($"Statistics flushed: {success}");
            flushInProgress = false;
            if (!success || cache is null) return;
            foreach (var (name, value) in sent)
                if (cache.Data.TryGetValue(name, out var now) && now == value) cache.Data.Remove(name);
        });
    }

    protected override void InternalDispose()
    {
        if (PlayfabController.IsExists) PlayfabController.Instance.OnStatisticChanged -= OnStatisticChanged;
        cache = null;
        instance = null;
    }
}
