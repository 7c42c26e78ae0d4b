using Larkmoor.BackEnd;
using Larkmoor.Models;

namespace Larkmoor.Economy;

/// <content>Each level has a window, and pays when that opens.</content>
public sealed partial class PlayerController
{
    /// <summary>The windows that celebrate new levels, in the order of those; the first one is open.</summary>
    private readonly List<CongratulationViewController> levelWindows = [];

    private void OnLevelChanged()
    {
        if (GameController.IsSimulation)
        {
            for (var level = LastPassedLevel + 1; level <= PlayerInfo.Level; level++) ApplyLevelUpReward(level);
            return;
        }
        ShowCongratulationsWindow();
        if (FirebaseChecker.Ready) Analytics.SendEvent("level_up", ("character", "main"), ("level", PlayerInfo.Level));
    }

    private int LastPassedLevel => PlayerInfo.LevelsArePassed.LastOrDefault(1);

    /// <summary>Congratulates on each level that has not paid yet, one after another.</summary>
    /// <returns>The window that comes last; none when there is nothing to celebrate.</returns>
    public CongratulationViewController? ShowCongratulationsWindow()
    {
        if (LevelsManager.IsLevelEnding) return null;  // nobody would see it: the town congratulates when it opens next
        var celebrating = levelWindows.Count > 0;
        for (var level = LastPassedLevel + 1; level <= PlayerInfo.Level; level++)
            if (CongratulationViewController.CreateWindow(level) is { } window) levelWindows.Add(window);
        if (levelWindows.Count == 0) return null;
        var last = levelWindows[^1];
        if (!celebrating) ShowNextLevel();
        return last;
    }

    private void ShowNextLevel()
    {
        if (levelWindows.Count == 0 || LevelsManager.IsLevelEnding) return;
        var window = levelWindows[0];
        window.OnShowWindow += OnLevelWindowOpens;
        window.OnWindowClosed += OnLevelWindowClosed;
        window.ShowOverScene();  // or later, when others are before it
    }

    private void OnLevelWindowOpens(ViewController window)
    {
        window.OnShowWindow -= OnLevelWindowOpens;
        ApplyLevelUpReward(((CongratulationViewController)window).Level);
    }

    private void OnLevelWindowClosed(ViewController window)
    {
        window.OnWindowClosed -= OnLevelWindowClosed;
        levelWindows.RemoveAll(w => w == window);
        ShowNextLevel();
    }

    /// <summary>Forgets the windows, which end with their scene. Those that were not seen come again, since their levels have not paid.</summary>
    private void ForgetLevelWindows()
    {
        foreach (var window in levelWindows)
        {
            window.OnShowWindow -= OnLevelWindowOpens;
            window.OnWindowClosed -= OnLevelWindowClosed;
        }
        levelWindows.Clear();
    }

    private void ApplyLevelUpReward(int level)
    {
        if (PlayerInfo.Settings is not { } settings || PlayerInfo.LevelsArePassed.Contains(level)) return;
        PlayerInfo.Coins += settings.LevelCompleteRewardCoins;
        PlayerInfo.Energy += settings.LevelCompleteRewardEnergy;
        PlayerInfo.Crystals += settings.GetCrystalsRewardForLeveleUp(level);
        PlayerInfo.LevelsArePassed.Add(level);
        if (CongratulationViewController.PlacesOf(level).Count is > 0 and var opened)
            AchievementsController.Instance.GetAchieveData<AchieveCounterData>(nameof(AchievementTypes.LocationUnlocked))?.AddValue(opened).Update();
        PlayerInfo.LevelsArePassed.Sort();
        PlayerStatisticsCache.Instance.Flush();
    }

    private void ReportLevel()
    {
        var times = GameController.AnalyticsTimes;
        List<(string, object)> report = [.. Balances, ("PlayTimeInMinutes", GameController.Instance.GameStats.GetPlayTimeInMinutes())];
        if (times.LastLevelUpTime != 0) report.Add(("LeadTime", Moments.Since(ref times.LastLevelUpTime) / 3_600_000.0));
        Analytics.SendEvent("LevelUP", report);
        Analytics.LevelReached(Balances);
        times.LastLevelUpTime = TimeService.CurSystemTime;
        Log.Info($"LevelUp: {PlayerInfo.Level}, Coins:{PlayerInfo.Coins}, Crystals:{PlayerInfo.Crystals}, Coupons:{PlayerInfo.Coupons}");
    }

    /// <summary>What the player has of each currency, for analytics.</summary>
    internal IReadOnlyList<(string, object)> Balances =>
    [
        ("Level", PlayerInfo.Level), ("Energy", PlayerInfo.Energy), ("Coins", PlayerInfo.Coins), ("Crystals", PlayerInfo.Crystals), ("Coupons", PlayerInfo.Coupons),
    ];
}
