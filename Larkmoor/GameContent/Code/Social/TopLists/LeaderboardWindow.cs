using Larkmoor.Economy;

namespace Larkmoor.Social;

/// <param name="toAchievements">Opens on the awards.</param>
public sealed class LeaderboardStarter(bool toAchievements) : WindowStarter<LeaderboardWindow>("Achievements", "LeaderboardWindow")
{
    protected override void SetUp(LeaderboardWindow view) => view.ToAchievements = toAchievements;
}

/// <summary>The four great lists of the town, and the awards.</summary>
public sealed class LeaderboardWindow : LMViewController
{
    public InventorySelector? selector;

    /// <summary>The list that the first tabs share, and the page of awards.</summary>
    public LeaderboardScroll? leaderboard;
    public AchievementsWindowView? achievmentsPanel;

    /// <summary>For each list: the statistic, the picture of its points, and a sentence on how to rise.</summary>
    public List<string> leaderboardNames = [], spriteNames = [], hintLabels = [];

    [NotAuthored] public bool ToAchievements;

    private int curTab = -1;

    public override void Show()
    {
        base.Show();
        if (!realShow || curTab >= 0) return;
        ShowTab(ToAchievements ? leaderboardNames.Count : 0);
    }

    public void OnTabClick(Button button)
    {
        InstancesManager.AudioManager?.PlaySoundInGroup("Effects", "click_1");
        ShowTab(int.Parse(button.SceneObject.Name));
    }

    private void ShowTab(int tab)
    {
        if (tab == curTab) return;
        curTab = tab;
        selector!.Move(tab);
        var isBoard = tab < leaderboardNames.Count;
        leaderboard!.SceneObject.Active = isBoard;
        achievmentsPanel!.SceneObject.Active = !isBoard;
        if (isBoard) leaderboard.Init(leaderboardNames[tab], spriteNames[tab], hintLabels[tab]);
        else achievmentsPanel.Open();
    }
}
