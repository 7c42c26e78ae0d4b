using Larkmoor;

namespace Larkmoor.Prepared;

/// <content>A star opens the page of awards by itself, so nobody hears of any who does not ask for it here.</content>
public sealed partial record PreparedPlayer
{
    /// <summary>Is told of new stars.</summary>
    public bool Awards { get; init; }

    [Preparation]
    private void HushAwards()
    {
        if (Awards) return;
        foreach (var award in CurrentGameState.Instance.GetAllModelsInGroup<AchievementsSettingsBaseModel>(AchievementsController.AchievementsGroup)) award.GetData().WasShown = true;
    }
}
