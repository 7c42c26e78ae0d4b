namespace Larkmoor;

public sealed class CongratulationWindowStarter(int level = 1) : IWindowStarter
{
    public string GetGroup() => "Congratulation";
    public string GetName() => "CongratulationWindow";
    public void SetupModels(ViewController view) => ((CongratulationViewController)view).Level = level;
}

/// <summary>Celebrates a new level and shows what it brings and opens. The level pays when the window opens.</summary>
public sealed class CongratulationViewController : LMViewController
{
    /// <summary>More places than these are shown smaller.</summary>
    private const float PlacesInRow = 2;

    public UILabel? LevelLabel, CoinsLabel, EnergyLabel, CrystallsLabel;
    public Grid? RewardGrid;

    /// <summary>The whole page, and its part about the places that open.</summary>
    public UIWidget? Page, Opened;
    public Grid? UnlockGrid;
    public SceneObject? TemplateUnclock;
    public int HowMuchUnlockLocationsVisible = 6;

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
        ShowOpenedPlaces();
        if (PlayerController.Instance.PlayerInfo.Settings is not { } settings) return;
        ShowReward(CoinsLabel!, settings.LevelCompleteRewardCoins);
        ShowReward(EnergyLabel!, settings.LevelCompleteRewardEnergy);
        ShowReward(CrystallsLabel!, settings.GetCrystalsRewardForLeveleUp(Level));
        RewardGrid!.Reposition();
    }

    /// <summary>Only those that have a room to go into.</summary>
    private void ShowOpenedPlaces()
    {
        var places = CurrentGameState.Instance.GetAllModelsInGroup<LocationModel>("Locations")
            .Where(place => place.NeededLevel == Level && Assets.Has(place.AssetName)).Take(HowMuchUnlockLocationsVisible).ToList();
        foreach (var place in places)
        {
            var shown = SceneObject.Copy(TemplateUnclock!, UnlockGrid!.SceneObject);
            shown.Child("Name")!.Get<UILabel>()!.Text = LocalizationManager.GetLocalizedStringUseID(place.GetFullPath());
            PlacePicture.Show(shown.GetBelow<PictureWidget>()!, place.Name);
        }
        TemplateUnclock!.Active = false;
        UnlockGrid!.Reposition();
        if (places.Count > PlacesInRow) UnlockGrid.Transform.LocalScale = new Vector3(PlacesInRow / places.Count);
        if (places.Count > 0) return;
        Opened!.SceneObject.Active = false;
        Page!.Height -= Opened.Height;
    }

    /// <summary>What was just paid is not lost with a sudden end of the game.</summary>
    public override void OnShown()
    {
        base.OnShown();
        InstancesManager.AudioManager?.PlaySoundInGroup("Effects", "win_ho");
        InstancesManager.Save(false);
    }

    private static void ShowReward(UILabel label, int amount)
    {
        label.Text = $"+ {amount.ToText()}";
        label.Transform.Parent!.SceneObject.Active = amount > 0;
    }
}
