/*
 * Holds the player's money, energy and experience, and the settings that give their starting
 * values and the level curve. The player links to the settings by path; SetLinkedModel receives
 * them and fills in missing energy, and OnClonedModelCreated fills in missing money. The level is
 * not stored but worked out from experience at each reading.
 */
using Newtonsoft.Json;

namespace Larkmoor;

/// <summary>The player's parameters.</summary>
public sealed class PlayerInfoModel() : DataNode("PlayerInfo"), IModelLink
{
    public const string Path = "Player.PlayerInfo";

    [JsonProperty] private int coins = -1, crystals = -1;  // -1: not given yet
    [JsonProperty] public int experience;
    [JsonProperty] public int energy = -1;
    [JsonProperty] public int coupons;

    /// <summary>Monsters can be summoned.</summary>
    [JsonProperty] public bool SummoningEnabled;

    public PlayerSettingsModel? settings;

    public override NodeStorageType StorageType => NodeStorageType.AlwaysSave;
    /// <summary>
    /// Cannot go below 0, so money that was spent to the last coin is not taken for the -1 of a new
    /// player.
    /// </summary>
    public int Coins { get => coins; set => coins = Math.Max(value, 0); }
    public int Crystals { get => crystals; set => crystals = Math.Max(value, 0); }
    /// <summary>
    /// Without settings the level is 1.
    /// </summary>
    public int Level => settings?.GetLevelForXP(experience) ?? 1;

    public override IReadOnlyList<IModelLink> GetLinks() => [this];
    public string GetLinkPath() => PlayerSettingsModel.Path;

    public void SetLinkedModel(DataNode? model)
    {
        settings = model as PlayerSettingsModel;
        // Only -1 is filled, so energy used up to 0 stays 0.
        if (energy == -1 && settings is not null) energy = settings.GetMaxEnergyForLevel(1);
    }

    public override void OnClonedModelCreated()
    {
        // One missing amount is enough to set both. Without settings or a "default" entry they
        // stay as they are.
        if ((coins < 0 || crystals < 0) && settings?.GetInitialCurrency("default") is { } initial) (coins, crystals) = (initial.Coins, initial.Crystals);
        base.OnClonedModelCreated();
    }
}

/// <summary>What players start with and how they rise.</summary>
public sealed class PlayerSettingsModel() : DataNode("PlayerSettings")
{
    public const string Path = "Settings.PlayerSettings";

    public sealed class CurrencySetting
    {
        public string Name = "default";
        public int Coins, Crystals;
    }

    /// <summary>What each level from this one on adds to the maximum of energy.</summary>
    public sealed class EnergyIncrement
    {
        public int Level;
        public int Increment = 1;
    }

    [JsonProperty] private List<CurrencySetting> initialCurrency = [new() { Coins = 1000, Crystals = 10 }];
    [JsonProperty] private int expLevelEquation_A = 110, expLevelEquation_B = -250, expLevelEquation_C = 200;
    [JsonProperty] private List<EnergyIncrement> energyIncrementsByLevel = [];

    /// <summary>
    /// Ends the search for curves that do not rise past the experience.
    /// </summary>
    private const int HighestLevel = 1000;

    public override NodeStorageType StorageType => NodeStorageType.AlwaysStatic;

    public CurrencySetting? GetInitialCurrency(string name) => initialCurrency.Find(c => c.Name == name);

    /// <summary>The last level whose threshold the experience reaches.</summary>
    public int GetLevelForXP(int xp)
    {
        // Each threshold is the curve's value less the threshold before. With the default curve,
        // level 2 needs 140, level 3 needs 440 - 140 = 300 and level 4 needs 960 - 300 = 660, so
        // 200 points give level 2. Negative experience gives 0.
        var (level, threshold) = (0, 0);
        while (threshold <= xp && level < HighestLevel)
        {
            level++;
            var next = level + 1;
            threshold = expLevelEquation_A * next * next + expLevelEquation_B * next + expLevelEquation_C - threshold;
        }
        return level;
    }

    /// <summary>
    /// Sums the increments of all levels up to this one. With 10 from level 1 and 2 from level 5,
    /// level 6 has 4 * 10 + 2 * 2 = 44.
    /// </summary>
    public int GetMaxEnergyForLevel(int level)
    {
        var energy = 0;
        for (var l = 1; l <= level; l++) energy += GetEnergyIncrement(l);
        return energy;
    }

    /// <summary>
    /// Takes the last band that starts at or below the level, which needs the list in ascending
    /// order. Levels below all bands use the first; without bands it is 0.
    /// </summary>
    private int GetEnergyIncrement(int level) =>
        (energyIncrementsByLevel.FindLast(i => i.Level <= level) ?? energyIncrementsByLevel.FirstOrDefault())?.Increment ?? 0;

    protected override void Deserialized()
    {
        energyIncrementsByLevel.Sort((a, b) => a.Level.CompareTo(b.Level));
        base.Deserialized();
    }
}
