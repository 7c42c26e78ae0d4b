using System.ComponentModel.DataAnnotations;
using Newtonsoft.Json;

namespace Larkmoor.Models;

/// <summary>What players start with and how they rise.</summary>
[TypeTag("PlayerSettings")]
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

    /// <summary>Seconds until one point of energy has come back.</summary>
    [JsonProperty, Range(1, 86400)] private float energyRecoveryTime = 60;
    [JsonProperty] private List<EnergyIncrement> energyIncrementsByLevel = [];
    [JsonProperty] private int levelCompleteRewardCoins = 50, levelCompleteRewardEnergy = 50;
    [JsonProperty] private int levelCompleteCrystalsNCoeff = 10, levelCompleteCrystalsCCoeff = 1;
    [JsonProperty] private List<FaceBookRewardItem> faceBookRewardItems = [];
    [JsonProperty] private int firstFBLogReward = 15;
    [JsonProperty] private int airshipRewardMin = 1, airshipRewardMax = 3;

    /// <summary>Crystals for each friend who was added by code.</summary>
    [JsonProperty] public int AddByCodeReward = 25;

    public override NodeStorageType StorageType => NodeStorageType.AlwaysStatic;

    public int ExpLevelEquation_A => expLevelEquation_A;
    public int ExpLevelEquation_B => expLevelEquation_B;
    public int ExpLevelEquation_C => expLevelEquation_C;
    public float EnergyRecoveryTime => energyRecoveryTime;
    public int LevelCompleteRewardCoins => levelCompleteRewardCoins;
    public int LevelCompleteRewardEnergy => levelCompleteRewardEnergy;
    public int FirstFBLogReward => firstFBLogReward;
    public int AirshipRewardMin => airshipRewardMin;
    public int AirshipRewardMax => airshipRewardMax;
    public List<FaceBookRewardItem> FaceBookRewardItems { get => faceBookRewardItems; set => faceBookRewardItems = value; }

    /// <summary>More friends than this bring no further reward.</summary>
    public int FriendsLimit => faceBookRewardItems[^1].friends;

    public CurrencySetting? GetInitialCurrency(string name) => initialCurrency.Find(c => c.Name == name);

    private const int HighestLevel = 1_000_000;  // for curves that do not rise

    // The threshold of a level is what the curve says less the threshold before it. That is no running total: levels rise in pairs.
    private long Curve(long level) => expLevelEquation_A * level * level + expLevelEquation_B * level + expLevelEquation_C;

    /// <summary>The last level whose threshold the experience reaches; 0 for less than none.</summary>
    public int GetLevelForXP(int xp)
    {
        var level = 0;
        for (var threshold = 0L; threshold <= xp && level < HighestLevel; threshold = Curve(level + 1) - threshold) level++;
        return level;
    }

    public int GetXPForLevel(int level)
    {
        var threshold = 0L;
        for (var l = 2; l <= level; l++) threshold = Curve(l) - threshold;
        return (int)Math.Clamp(threshold, int.MinValue, int.MaxValue);
    }

    /// <summary>The level, and after the point how much of the way to the next lies behind.</summary>
    public float GetExactLevel(int xp)
    {
        var level = GetLevelForXP(xp);
        var (from, to) = (GetXPForLevel(level), GetXPForLevel(level + 1));
        return to > from ? level + Math.Clamp((float)(xp - from) / (to - from), 0, 0.999f) : level;
    }

    public int GetXPForLevelSimple(int level) => level == 1 ? 0 : (int)Math.Clamp(Curve(level), int.MinValue, int.MaxValue);

    public int GetMaxEnergyForLevel(int level)
    {
        var energy = 0;
        for (var l = 1; l <= level; l++) energy += GetEnergyIncrement(l);
        return energy;
    }

    /// <summary>What a level adds to the maximum of energy: that of its band, or of the first band below all of them.</summary>
    public int GetEnergyIncrement(int level)
    {
        for (var i = energyIncrementsByLevel.Count - 1; i >= 0; i--)
            if (energyIncrementsByLevel[i].Level <= level) return energyIncrementsByLevel[i].Increment;
        return energyIncrementsByLevel.Count == 0 ? 0 : energyIncrementsByLevel[0].Increment;
    }

    public int GetCrystalsRewardForLeveleUp(int level) =>
        levelCompleteCrystalsCCoeff + (levelCompleteCrystalsNCoeff == 0 ? 0 : level / levelCompleteCrystalsNCoeff);

    public void SortEnergyIncrements() => energyIncrementsByLevel.Sort(static (a, b) => a.Level.CompareTo(b.Level));

    protected override void Deserialized()
    {
        SortEnergyIncrements();
        base.Deserialized();
    }
}

/// <summary>What the player gets for having invited that many friends.</summary>
public sealed class FaceBookRewardItem : ICloneable
{
    public int friends, reward;

    public object Clone() => MemberwiseClone();
}
