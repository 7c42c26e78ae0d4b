using Larkmoor.Models;

namespace Larkmoor.BackEnd;

/// <summary>What the platform's game services know of the awards: a key of the game's own for each, and the progress that waits to be told.</summary>
public sealed class AchievementsIDList
{
    public readonly List<AchievementSKU> skuList = [];

    public sealed class AchievementSKU
    {
        public string SKU = "", AndroidID = "";

        /// <summary>Steps for one that counts, else percent.</summary>
        public float Progress;
        public bool Incremental;

        public string ID => AndroidID;
    }

    public AchievementSKU? GetSKU(string sku) => skuList.Find(entry => entry.SKU == sku);
    public AchievementSKU? GetSKUByID(string id) => skuList.Find(entry => entry.AndroidID == id);
    public Dictionary<string, int> GetDictionary() => skuList.ToDictionary(static entry => entry.AndroidID, static _ => 0);

    /// <summary>One for each award of the design.</summary>
    internal static AchievementsIDList Make()
    {
        var list = new AchievementsIDList();
        foreach (var settings in AchievementsController.GetAllSettings())
            list.skuList.Add(new AchievementSKU { SKU = settings.GetFullPath(), AndroidID = settings.GetFullPath(), Incremental = settings.Incremental });
        return list;
    }
}

/// <summary>Tells the platform's game services of awards and scores. On a desktop they are a file of whoever is signed in there.</summary>
public sealed class AchievementsManager : ICoreManager
{
    public static event Action<bool>? OnConnected;

    private AchievementsIDList? achievementsIDs;

    public bool IsConnected { get; private set; }
    public bool IsConnecting { get; private set; }

    /// <summary>None before the game's data is there.</summary>
    public AchievementsIDList? AchievementsIDs => achievementsIDs ??= CurrentGameState.IsExist ? AchievementsIDList.Make() : null;

    public bool Init() => true;

    public void Connect(bool reportAchievements) => Connect(null, reportAchievements);

    /// <param name="onConnected">Comes on success only.</param>
    public void Connect(Action? onConnected, bool reportAchievements)
    {
        Log.Info($"Connecting to Game Service: IsConnected = {IsConnected} IsConnecting = {IsConnecting}");
        if (IsConnected || IsConnecting) return;
        IsConnecting = true;
        GameServices.SignIn(success =>
        {
            Log.Info($"Game Service connection result: {success}");
            IsConnected = success;
            if (success && reportAchievements) ReportAllAcquiredAchievements();
            if (success) onConnected?.Invoke();
            IsConnecting = false;
            Guard.Each(OnConnected, success);
        });
    }

    public void Disconnect()
    {
        GameServices.SignOut();
        InstancesManager.ExecuteMethodDelayed(1, () =>
        {
            IsConnected = IsConnecting = false;
            Guard.Each(OnConnected, false);
        });
    }

    public void ReportAllAcquiredAchievements()
    {
        if (IsConnected) AchievementsIDs?.skuList.ForEach(entry => ReportAchievement(entry, null));
    }

    public void ReportAchievement(AchievementsIDList.AchievementSKU? entry, Action<bool>? onReported)
    {
        if (entry is not { AndroidID.Length: > 0 } || !IsConnected || GameRecord.Of(GameServices.Player) is not { } record) return;
        if (entry.Incremental)
        {
            record.Progress[entry.ID] = record.Progress.GetValueOrDefault(entry.ID) + (int)entry.Progress;
            entry.Progress = 0;
        }
        else record.Progress[entry.ID] = entry.Progress;
        record.Save();
        onReported?.Invoke(true);
    }

    /// <summary>Tells the game services of an award's progress. Without a connection it waits for the next one.</summary>
    public void ReportAchievement(string sku, float progress, bool increment, Action<bool>? onReported)
    {
        if (progress == 0 || AchievementsIDs?.GetSKU(sku) is not { AndroidID.Length: > 0 } entry) return;
        (entry.Incremental, entry.Progress) = (increment, progress);
        ReportAchievement(entry, onReported);
    }

    public void ReportScore(string id, long score)
    {
        if (!IsConnected || GameRecord.Of(GameServices.Player) is not { } record) return;
        record.Scores[id] = score;
        record.Save();
    }

    public void GetScore(string id, Action<List<long>> callback)
    {
        if (IsConnected) callback(GameRecord.Of(GameServices.Player)?.Scores.TryGetValue(id, out var score) is true ? [score] : []);
    }

    /// <summary>Takes over what the game services know of the awards, except for those counted in steps, whose waiting steps it would replace.</summary>
    public void LoadAchievementsProgresses(Action? onLoaded)
    {
        if (!IsConnected) return;
        foreach (var (id, progress) in GameRecord.Of(GameServices.Player)?.Progress ?? [])
            if (AchievementsIDs?.GetSKUByID(id) is { Incremental: false } entry) entry.Progress = progress;
        onLoaded?.Invoke();
    }

    public void ShowAchievementsUI() => WhenConnected(static () => Show("Achievements", from entry in GameRecord.Of(GameServices.Player)?.Progress ?? []
        select (CurrentGameState.Instance.GetModel<AchievementsSettingsBaseModel>(entry.Key) is { } settings ? LocalizationManager.GetLocalizedString(settings.NameID, true) : entry.Key, $"{entry.Value:0}")));

    public void ShowLeaderboardUI() => WhenConnected(static () => Show("Scores", from entry in GameRecord.Of(GameServices.Player)?.Scores ?? [] select (entry.Key, $"{entry.Value}")));

    public string GetUserID() => IsConnected ? GameServices.Player?.Email ?? "" : "";
    public string GetUserName() => IsConnected ? GameServices.Player?.Name ?? "" : "";

    private void WhenConnected(Action show)
    {
        if (IsConnected) show();
        else Connect(show, true);
    }

    private static void Show(string title, IEnumerable<(string, string)> rows) => InstancesManager.WindowsManager.CreateWindow(new GameServicesListStarter(title, [.. rows]))?.View?.Show();
}
