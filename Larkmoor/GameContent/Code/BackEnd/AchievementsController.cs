namespace Larkmoor;

/// <summary>Tells of achievements.</summary>
public sealed class AchievementsController
{
    public const string AchievementsGroup = "Achievements";

    private static AchievementsController? instance;

    public static AchievementsController Instance => instance ??= new AchievementsController();

    /// <summary>The achievement's path and the star, from 0.</summary>
    public static event Action<string, int>? OnAchievementStarAquired;

    public void OnAchievementStarComplete(string achieveFullPath, int step)
    {
        Analytics.SendEvent("Achievements:Acquired", ("Star", step), ("Name", achieveFullPath));
        OnAchievementStarAquired?.Invoke(achieveFullPath, step);
    }
}
