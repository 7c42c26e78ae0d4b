using Larkmoor.HiddenObjectUI;
using Larkmoor.Models;

namespace Larkmoor.Economy;

public sealed class CongratulationWindowStarter(int level = 1) : IWindowStarter
{
    public string GetGroup() => "Congratulation";
    public string GetName() => "CongratulationWindow";
    public void SetupModels(ViewController view) => ((CongratulationViewController)view).Level = level;
}

/// <summary>Celebrates a new level and shows what it brings and opens. The level pays when the window opens.</summary>
public sealed class CongratulationViewController : LMViewController
{
    /// <summary>More than these are shown smaller.</summary>
    private const float InRow = 2;

    public UILabel? LevelLabel, CoinsLabel, EnergyLabel, CrystallsLabel, UnlcokLabel;
    public Grid? RewardGrid;

    /// <summary>The whole page, and its part about what opens.</summary>
    public UIWidget? Page, Opened;
    public Grid? UnlockGrid;
    public SceneObject? TemplateUnclock, TemplateGoods;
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
        ShowOpened();
        if (PlayerController.Instance.PlayerInfo.Settings is not { } settings) return;
        ShowReward(CoinsLabel!, settings.LevelCompleteRewardCoins);
        ShowReward(EnergyLabel!, settings.LevelCompleteRewardEnergy);
        ShowReward(CrystallsLabel!, settings.GetCrystalsRewardForLeveleUp(Level));
        RewardGrid!.Reposition();
    }

    /// <summary>The places that have a room to go into; at a level without any, the amulets that the shop begins to sell.</summary>
    private void ShowOpened()
    {
        var places = CurrentGameState.Instance.GetAllModelsInGroup<LocationModel>("Locations")
            .Where(place => place.NeededLevel == Level && place.HasScene).Take(HowMuchUnlockLocationsVisible).ToList();
        foreach (var place in places)
        {
            var shown = SceneObject.Copy(TemplateUnclock!, UnlockGrid!.SceneObject);
            shown.Child("Name")!.Get<UILabel>()!.Text = LocalizationManager.GetLocalizedStringUseID(place.GetFullPath());
            PlacePicture.Show(shown.GetBelow<PictureWidget>()!, place.Name);
        }
        var goods = CurrentGameState.Instance.GetAllModelsInGroup<ItemModel>("Items")
            .FindAll(item => places.Count == 0 && item.NeededLevel == Level && item.Type == ItemModel.ItemType.Amulets && item.Visible && item.CanBeBought());
        foreach (var item in goods) SceneObject.Copy(TemplateGoods!, UnlockGrid!.SceneObject).Get<ItemsListTemplate>()!.Init(null, item, 1, true, this, null, true, false, false);
        UnlcokLabel!.Text = LocalizationManager.GetLocalizedString(goods.Count > 0 ? "ID_Text_Congratulation_Goods" : "ID_Text_Congratulation_Opened", true);
        TemplateUnclock!.Active = TemplateGoods!.Active = false;
        UnlockGrid!.Reposition();
        var count = places.Count + goods.Count;
        if (count > InRow) UnlockGrid.Transform.LocalScale = new Vector3(InRow / count);
        if (count > 0) return;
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
