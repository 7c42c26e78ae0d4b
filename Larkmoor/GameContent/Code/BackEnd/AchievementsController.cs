using Larkmoor.Models;

namespace Larkmoor.BackEnd;

/// <summary>Tells of achievements.</summary>
public sealed class AchievementsController
{
    public const string AchievementsGroup = "Achievements";

    private static AchievementsController? instance;

    public static AchievementsController Instance => instance ??= new AchievementsController();

    /// <summary>The achievement's path and the star, from 0.</summary>
    public static event Action<string, int>? OnAchievementStarAquired;

    /// <summary>The player's progress; none without such an achievement, or when it counts in another way.</summary>
    /// <param name="achieveID">What is counted, from the general to the particular.</param>
    public T? GetAchieveData<T>(params string[] achieveID) where T : AchieveBaseData =>
        CurrentGameState.Instance.GetModel<AchievementsSettingsBaseModel>($"{AchievementsGroup}.{string.Join('.', achieveID)}")?.GetData() as T;

    public void OnAchievementStarComplete(string achieveFullPath, int step)
    {
        Analytics.SendEvent("Achievements:Acquired", ("Star", step), ("Name", achieveFullPath));
        OnAchievementStarAquired?.Invoke(achieveFullPath, step);
    }
}
