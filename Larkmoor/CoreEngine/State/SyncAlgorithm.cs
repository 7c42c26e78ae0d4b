using System.Globalization;

namespace Larkmoor;

/// <summary>One synchronisation of the save with another copy of it.</summary>
public class SyncAlgorithm(string userID = "")
{
    protected readonly string userID = userID;
    protected CurrentGameState? saveData;
    private Action<bool>? onSaved;

    public void Init(CurrentGameState? sourceSave, Action<bool>? additionalOnSavedCallback)
    {
        saveData = sourceSave;
        onSaved += additionalOnSavedCallback;
    }

    public virtual void Sync() { }

    protected void OnSaved(bool result) => onSaved?.Invoke(result);
}

/// <summary>Synchronises the save with its copy in the cloud, of which a few numbers tell whether the two differ.</summary>
public sealed class LarkmoorSyncAlgorithm(string userID) : SyncAlgorithm(userID)
{
    private const string ServerSaveTimeKey = "SST", ServerSaveTimePlayerKey = "SST_PID";

    /// <summary>The last known time at which the server took a save of this player; empty when there is none.</summary>
    public static string GetServerSaveTime() =>
        Preferences.Get(ServerSaveTimePlayerKey, "") is var player && (player.Length == 0 || player == CurrentPlayer) ? Preferences.Get(ServerSaveTimeKey, "") : "";

    public static void SaveServerSaveTime(string time)
    {
        Preferences.Set(ServerSaveTimeKey, time);
        Preferences.Set(ServerSaveTimePlayerKey, CurrentPlayer);
        Preferences.Save();
    }

    /// <summary>A new game counts as never synchronised.</summary>
    public static void ClearServerSaveTime()
    {
        Preferences.Delete(ServerSaveTimeKey);
        Preferences.Delete(ServerSaveTimePlayerKey);
        Preferences.Save();
    }

    /// <summary>A state from the backup counts as newer than the copy in the cloud.</summary>
    public static void OnBackupLoaded() => SaveServerSaveTime(TimeService.CurSystemTimeUTC.ToString(CultureInfo.InvariantCulture));

    private static string CurrentPlayer => InstancesManager.Settings.GetUniqueUserID();

    /// <summary>The numbers that describe a save, as they are kept beside its copy in the cloud.</summary>
    public sealed class MetadataVersion
    {
        public static readonly string format = "format", time = "time", level = "level", xp = "xp", energy = "energy", coins = "coins",
            crystals = "crystals", coupons = "coupons", inventory = "inventory", autosync = "auto";

        private readonly Dictionary<string, string> parameters;

        public MetadataVersion(Dictionary<string, string>? parameters) => this.parameters = parameters ?? [];

        public MetadataVersion(PlayerInfoModel player) : this([])
        {
            AddParameter(format, LarkmoorCGS.Version);
            AddParameter(level, player.Level);
            AddParameter(xp, player.Experience);
            AddParameter(energy, player.Energy);
            AddParameter(coins, player.Coins);
            AddParameter(crystals, player.Crystals);
            AddParameter(coupons, player.Coupons);
        }

        public bool HasFormat => Has(format);
        public bool HasTime => Has(time);
        public bool HasLevel => Has(level);
        public bool HasXP => Has(xp);
        public bool HasEnergy => Has(energy);
        public bool HasCoins => Has(coins);
        public bool HasCrystals => Has(crystals);
        public bool HasCoupons => Has(coupons);
        public bool HasInventory => Has(inventory);

        /// <summary>The cloud's copy is to be taken without asking.</summary>
        public bool HasAutoSync => Has(autosync);

        /// <summary>Keeps what is there already.</summary>
        public void AddParameter(string key, string value) => parameters.TryAdd(key, value);
        public void AddParameter(string key, long value) => AddParameter(key, value.ToString(CultureInfo.InvariantCulture));

        public int GetValue(string key) => int.TryParse(parameters.GetValueOrDefault(key), CultureInfo.InvariantCulture, out var value) ? value : 0;
        public long GetValueLong(string key) => long.TryParse(parameters.GetValueOrDefault(key), CultureInfo.InvariantCulture, out var value) ? value : 0;
        public Dictionary<string, string> GetParameters() => new(parameters);

        /// <summary>Whether the other record says the same about everything that this one holds.</summary>
        public bool Compare(IReadOnlyDictionary<string, string> other) => parameters.All(p => other.TryGetValue(p.Key, out var value) && value == p.Value);

        private bool Has(string key) => parameters.ContainsKey(key);
    }
}
