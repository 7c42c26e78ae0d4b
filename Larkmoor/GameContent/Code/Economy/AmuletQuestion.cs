using Larkmoor.Models;

namespace Larkmoor.Economy;

/// <summary>Reminds players who sit in the town with idle hands of an amulet that they have: once a session.</summary>
public sealed class AmuletQuestion : IObserver, IItemInfoUse, IItemInfoWithoutCraft, IDisposable
{
    public const string MonitorID = "amulet";

    /// <summary>The scene in which the question may come. On the way out of it, the card would lie over the search that opens.</summary>
    private const string TownScene = "Map";

    private bool newSession = true;

    public AmuletQuestion() => InstancesManager.OnPause += OnPause;

    public void Dispose() => InstancesManager.OnPause -= OnPause;

    private void OnPause(bool pause) => newSession |= !pause;

    public bool OnNotify(object? source, GameController.EventType type)
    {
        if (type != GameController.EventType.GameIsIdle || !newSession || source is not MonitorID) return false;
        if (GameController.GameStage != GameController.GameStageType.Map || Scenes.ActiveName != TownScene || LevelsManager.IsLevelLoading || InstancesManager.WindowsManager.IsNonInitialWindowsExist) return false;
        var candidates = PlayerController.Instance.Inventory.GetInventoryItems(ItemModel.ItemType.Amulets);
        candidates.RemoveAll(static item => item.Model is not AmuletItemModel { Visible: true, IgnoreIdlePromt: false } amulet || !amulet.CanBeUsed());
        if (candidates.Count == 0) return true;
        var chosen = candidates[Chance.Range(0, candidates.Count)];
        InstancesManager.WindowsManager.CreateWindow(new ItemInfoWindowStarter(chosen, this, null, 0, false))?.View?.Show();
        newSession = false;
        return true;
    }

    public void UseItem(ItemModel item) => item.Use();
}
