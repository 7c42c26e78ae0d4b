using Larkmoor.Economy;
using Larkmoor.Events;
using Larkmoor.Models;

namespace Larkmoor.Map;

/// <summary>The Curiosity Shop, where things are made. A mark hangs over it while finished work waits.</summary>
public sealed class MapCraftButton : MapSector
{
    private SceneObject? notifyIcon;

    /// <summary>None outside the town.</summary>
    public static MapCraftButton? Instance { get; private set; }

    public override int OpeningLevel => CraftController.RequiredPlayerLevel;

    protected override void WhenCreated()
    {
        base.WhenCreated();
        Instance = this;
    }

    protected override void WhenStarted()
    {
        base.WhenStarted();
        CraftController.Instance.OnCraftDone += UpdateIcon;
        CraftController.Instance.OnCraftItemTaken += UpdateIcon;
        UpdateIcon(null);
    }

    private void UpdateIcon(CraftModel? changed) => ShowNotifyIcon(CraftController.Instance.IsAnyDone);

    public void ShowNotifyIcon(bool show)
    {
        if (show && !notifyIcon.Exists)
        {
            notifyIcon = SceneObject.Copy(LoadableResources.Load<SceneObject>("Map/CraftDone")!);
            SceneLayer?.AddNewGameObject(SceneObject, notifyIcon);
            notifyIcon.Transform.LocalPosition = new Vector3(0, (Sprite?.LocalBounds.Size.Y ?? 0) / 2, -1);
        }
        if (notifyIcon.Exists) notifyIcon.Active = show;
    }

    public void Focus() => MapBuildings.FlyTo(Transform);

    protected override void UpdateLockSector() => LockSector(!CraftController.IsCraftAvailable);

    protected override void OnUp(SceneObject sender)
    {
        base.OnUp(sender);
        if (CraftController.IsCraftAvailable) InstancesManager.WindowsManager.CreateWindow(new CraftStarter())?.View?.Show();
        else CraftController.ShowUnavailableMessage();
    }

    protected override void WhenDestroyed()
    {
        if (Instance == this) Instance = null;
        if (CraftController.IsExists)
        {
            CraftController.Instance.OnCraftDone -= UpdateIcon;
            CraftController.Instance.OnCraftItemTaken -= UpdateIcon;
        }
        base.WhenDestroyed();
    }
}

/// <summary>The player's house.</summary>
public sealed class MapPlayerRoomSector : MapSector
{
    /// <summary>None outside the town.</summary>
    public static MapPlayerRoomSector? Inst { get; private set; }

    /// <summary>Shown while a present waits inside.</summary>
    public SceneObject? dailyBonusReadyEffect;

    protected override void WhenCreated()
    {
        base.WhenCreated();
        Inst = this;
    }

    protected override void WhenStarted()
    {
        base.WhenStarted();
        OnDailyBonusTimerStarted();
    }

    /// <summary>The present was taken, or the next one is on its way.</summary>
    public void OnDailyBonusTimerStarted()
    {
        if (PlayerRoomController.Instance.dailyBonusTimer is { } timer)
        {
            timer.OnTimerFinished -= ShowMark;
            timer.OnTimerFinished += ShowMark;
        }
        ShowMark(null);
    }

    private void ShowMark(Timer? ended) =>
        dailyBonusReadyEffect?.Active = PlayerRoomController.Instance is { dailyBonusTimer: null or { IsFinished: true }, BonusRewardAmount: > 0 };

    protected override void ShowMenu()
    {
        NotOpenYet.Tell();
        HideSelection();
    }

    protected override void StartLocation(LocationModel location) => ShowMenu();

    protected override void WhenDestroyed()
    {
        if (Inst == this) Inst = null;
        if (PlayerRoomController.IsExist && PlayerRoomController.Instance.dailyBonusTimer is { } timer) timer.OnTimerFinished -= ShowMark;
        base.WhenDestroyed();
    }
}

/// <summary>Leads to the player's house.</summary>
public sealed class MapPlayerRoomHint : MonoBehaviourEx
{
    public void OnClick()
    {
        if (MapPlayerRoomSector.Inst?.Sector is { } house) MapController.Instance.ShowSector(house.Name);
    }
}
