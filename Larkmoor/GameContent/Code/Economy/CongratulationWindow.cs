namespace Larkmoor;

public sealed class CongratulationWindowStarter(int level = 1) : IWindowStarter
{
    public string GetGroup() => "Rewards";
    public string GetName() => "Congratulation";
    public void SetupModels(ViewController view) => ((CongratulationViewController)view).Level = level;
}

/// <summary>Celebrates a new level and shows what it brings. The level pays when the window opens.</summary>
public sealed class CongratulationViewController : LMViewController
{
    public UILabel? LevelLabel, CoinsLabel, EnergyLabel, CrystallsLabel;

    [NotAuthored] public int Level = 1;

    /// <summary>A window that waits to be shown; none when the level has one already.</summary>
    public static CongratulationViewController? CreateWindow(int level)
    {
        var (starter, windows) = (new CongratulationWindowStarter(level), InstancesManager.WindowsManager);
        foreach (var window in windows.GetAllWindows(WindowsManager.GetFullWindowTypeName(starter), onlyActive: false))
            if (window is CongratulationViewController known && known.Level == level) return null;
        return windows.CreateWindow<CongratulationViewController>(starter)?.View;
    }

    public override void Init()
    {
        base.Init();
        LevelLabel!.Text = Level.ToString();
        if (PlayerController.Instance.PlayerInfo.Settings is not { } settings) return;
        ShowReward(CoinsLabel!, settings.LevelCompleteRewardCoins);
        ShowReward(EnergyLabel!, settings.LevelCompleteRewardEnergy);
        ShowReward(CrystallsLabel!, settings.GetCrystalsRewardForLeveleUp(Level));
    }

    /// <summary>What was just paid is not lost with a sudden end of the game.</summary>
    public override void OnShown()
    {
        base.OnShown();
        InstancesManager.Save(false);
    }

    private static void ShowReward(UILabel label, int amount)
    {
        label.Text = $"+ {amount.ToText()}";
        label.Transform.Parent!.SceneObject.Active = amount > 0;
    }
}
