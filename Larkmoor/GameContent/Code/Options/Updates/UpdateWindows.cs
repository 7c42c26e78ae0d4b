using Larkmoor.Economy;
using Larkmoor.Models;
using Larkmoor.StartUp;

namespace Larkmoor.Options;

public sealed class UpdateAvailableStarter() : WindowStarter<UpdateAvailableView>("AppUpdates", "UpdateAvailableWindow");

/// <summary>Tells of a newer version, above everything else.</summary>
public sealed class UpdateAvailableView : LMViewController
{
    private static UpdateAvailableView? instance;

    public static bool IsActive => instance.Exists;

    public override void Init()
    {
        base.Init();
        instance = this;
    }

    /// <summary>The queue may hold the window back; it keeps to the top once it is there.</summary>
    public override void Show()
    {
        base.Show();
        HoldsTop = realShow;
    }

    public void OnUpdateNowClick()
    {
        Extensions.OpenURL(AdsSettingsModel.GooglePlayLink);
        InstancesManager.Quit();
    }

    protected override void WhenDestroyed()
    {
        HoldsTop = false;
        if (instance == this) instance = null;
        base.WhenDestroyed();
    }
}

public sealed class UpdateCompletedStarter() : WindowStarter<UpdateCompletedView>("AppUpdates", "UpdateCompletedWindow");

/// <summary>Greets the player after an update and gives a present for it.</summary>
public sealed class UpdateCompletedView : LMViewController
{
    public Grid grid = null!;

    /// <summary>The cell that is copied for each thing.</summary>
    public ItemsListTemplate itemTemplate = null!;

    private bool granted;

    private static GameSettingsModel Settings => CurrentGameState.Instance.GetModel<GameSettingsModel>(GameSettingsModel.Path)!;

    public override void Init()
    {
        base.Init();
        granted = false;
        itemTemplate.SceneObject.Active = false;
        foreach (var entry in Settings.UpdateReward)
        {
            if (entry.Model is not ItemModel item) continue;
            var cell = SceneObject.Copy(itemTemplate.SceneObject, grid.SceneObject).Get<ItemsListTemplate>()!;
            cell.Init(null, item, entry.Count, true, this, Settings, loadNow: true, showCountNecessarily: false, dontShowResourcesItemInfo: false);
        }
        grid.Reposition();
    }

    public void OnOkClicked()
    {
        if (!granted)
        {
            granted = true;
            LarkmoorGameSettings.OwesPresent = false;
            foreach (var entry in Settings.UpdateReward)
            {
                if (PlayerController.IsItemResource(entry.ItemName)) PlayerController.Instance.AddResourceByItem(entry);
                else if (entry.Model is ItemModel item) PlayerController.Instance.Inventory.AddInventoryItem(item, entry.Count, false);
            }
            InstancesManager.SaveSoon();
        }
        Close();
    }

    /// <summary>Does nothing: the present has to be taken.</summary>
    public override void OnBackButton() { }
}
