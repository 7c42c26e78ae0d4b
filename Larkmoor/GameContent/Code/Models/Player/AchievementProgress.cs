using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Newtonsoft.Json;

namespace Larkmoor.Models;

/// <summary>How far the player is with an achievement. Attached to its settings.</summary>
public abstract class AchieveBaseData
{
    public const string AchieveDataPath = "AchieveData";

    /// <summary>An entry for each star whose reward was taken.</summary>
    public List<bool> Submits = [];

    /// <summary>The current star was announced.</summary>
    public bool WasShown;

    /// <summary>The star that the player is after: as many as were rewarded.</summary>
    public int Star;
    public AchievementTypes Type;
    public int LastReportedValue;

    [JsonIgnore] public AchievementsSettingsBaseModel? Settings { get; set; }

    private List<AchievementsSettingsBaseModel.AchieveStarSettingsItem>? Stars => Settings is { Enabled: true } ? Settings.AchieveStars : null;

    public abstract int GetValue();
    public virtual int GetIncrement() => GetValue() - LastReportedValue;

    public virtual void OnReported(bool success)
    {
        if (success) LastReportedValue = GetValue();
    }

    /// <summary>True also when there is no star left.</summary>
    public bool IsCurrentStarDone() => Stars is { } stars && (Star >= stars.Count || GetValue() >= stars[Star].AchieveValue);

    public int GetSettingsValue() => Settings!.AchieveStars[Star].AchieveValue;

    /// <summary>Announces the current star once it is reached.</summary>
    public void Update()
    {
        if (WasShown || Star >= (Stars?.Count ?? 0) || !IsCurrentStarDone()) return;
        WasShown = true;
        AchievementsController.Instance.OnAchievementStarComplete(Settings!.GetFullPath(), Star);
    }

    /// <summary>The player takes the current star's reward; the next star's turn comes.</summary>
    public void GetCurrentReward()
    {
        if (Star >= (Settings?.AchieveStars.Count ?? 0)) return;
        WasShown = false;
        Star++;
        Submits.Add(false);
    }

    /// <summary>How far the player is on the way to a star, in percent.</summary>
    public float GetProgress(int star)
    {
        if (Stars is not { Count: > 0 } stars) return 0;
        var wanted = stars[Math.Clamp(star, 0, stars.Count - 1)].AchieveValue;
        return wanted == 0 ? 0 : Math.Clamp(GetValue() * 100f / wanted, 0, 100);
    }
}

[TypeTag("AchievementCount")]
public sealed class AchieveCounterData : AchieveBaseData
{
    public int Counter;

    public override int GetValue() => Counter;

    public AchieveCounterData AddValue(int value)
    {
        if (Settings is { Enabled: true }) Counter += value;
        return this;
    }
}

[TypeTag("AchievementEnergy")]
public sealed class AchieveEnergySpentData : AchieveBaseData
{
    private int last;

    public override int GetValue() => PlayerController.IsExists ? last = PlayerController.Instance.PlayerInfo.EnergySpent : last;
}

[TypeTag("AchievementLevel")]
public sealed class AchievePlayerLevelData : AchieveBaseData
{
    private int last;

    public override int GetValue() => PlayerController.IsExists ? last = PlayerController.Instance.PlayerInfo.Level : last;
}
