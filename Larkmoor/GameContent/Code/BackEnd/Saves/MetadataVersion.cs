using System.Globalization;
using Larkmoor.Models;

namespace Larkmoor.BackEnd;

public sealed partial class LarkmoorSyncAlgorithm
{
    /// <summary>The numbers that describe a save, as they are kept beside its copy in the cloud.</summary>
    public sealed class MetadataVersion
    {
        public static readonly string format = "format", time = "time", level = "level", xp = "xp", energy = "energy", coins = "coins",
            crystals = "crystals", coupons = "coupons", inventory = "inventory", autosync = "auto";

        /// <summary>What only changes when somebody plays. Energy comes back by itself.</summary>
        private static readonly string[] played = [level, xp, coins, crystals, coupons, inventory];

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

        /// <summary>How far the player is, the same for a save and its copy.</summary>
        internal string Progress => string.Join(' ', played.Select(key => $"{key}={GetValue(key).ToString(CultureInfo.InvariantCulture)}"));

        /// <summary>Keeps what is there already.</summary>
        public void AddParameter(string key, string value) => parameters.TryAdd(key, value);
        public void AddParameter(string key, long value) => AddParameter(key, value.ToString(CultureInfo.InvariantCulture));

        public int GetValue(string key) => int.TryParse(parameters.GetValueOrDefault(key), CultureInfo.InvariantCulture, out var value) ? value : 0;
        public long GetValueLong(string key) => long.TryParse(parameters.GetValueOrDefault(key), CultureInfo.InvariantCulture, out var value) ? value : 0;
        public Dictionary<string, string> GetParameters() => new(parameters);

        /// <summary>Whether the other record says the same about everything that this one holds.</summary>
        public bool Compare(IReadOnlyDictionary<string, string> other) => parameters.All(p => other.TryGetValue(p.Key, out var value) && value == p.Value);

        public override string ToString() => string.Join(", ", parameters.Select(static p => $"{p.Key}={p.Value}"));

        private bool Has(string key) => parameters.ContainsKey(key);
    }
}
