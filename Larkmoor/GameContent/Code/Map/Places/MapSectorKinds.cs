/*
 * Two places on the map build on MapSector, and a signpost points to one of them. The workshop
 * listens to the craft controller for its mark and its lock, and a tap on it opens the craft
 * window. The house sends both a led visit and the start of a location into its own ShowMenu,
 * which opens a window instead of the list of locations. Each of the two places registers itself
 * in a static property on creation and clears it on destruction, so callers must expect null.
 */
using Larkmoor.Cottage;
using Larkmoor.Economy;
using Larkmoor.Models;

namespace Larkmoor.Map;

/// <summary>Nell's workshop, where things are made. A mark hangs on it while finished work waits.</summary>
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
        // Work may have finished before the handlers were attached, so the mark is set once by
        // hand.
        UpdateIcon(null);
    }

    private void UpdateIcon(CraftModel? changed) => ShowNotifyIcon(CraftController.Instance.IsAnyDone);

    /// <summary>
    /// The first call with true creates the sign and stores it in the field through the ref; later
    /// calls only switch it on or off.
    /// </summary>
    public void ShowNotifyIcon(bool show) => ShowMark(ref notifyIcon, show);

    public void Focus() => Lead.To(Transform);

    /// <summary>
    /// Asks the craft controller, since the inherited rule never locks a place without locations.
    /// </summary>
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
    private SceneObject? dailyBonusReadyEffect;

    /// <summary>The room to which the player is led.</summary>
    private string hintedLocation = "";
    private PlayerRoomMenuView? menu;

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
        if (PlayerRoomController.Instance.DailyBonusTimer is { } timer)
        {
            // Removing first keeps a single handler when this is called again for the same timer.
            timer.OnTimerFinished -= UpdateMark;
            timer.OnTimerFinished += UpdateMark;
        }
        UpdateMark(null);
    }

    /// <summary>
    /// The mark needs a reward above zero and no timer still running: with an amount of 5 it shows
    /// if the timer is null or finished, with 0 it stays hidden.
    /// </summary>
    private void UpdateMark(Timer? ended) =>
        ShowMark(ref dailyBonusReadyEffect, PlayerRoomController.Instance is { DailyBonusTimer: null or { IsFinished: true }, BonusRewardAmount: > 0 });

    public override void ShowSelection(string hintedLocation)
    {
        // Must be stored before the lead begins, because ShowMenu reads it on arrival.
        this.hintedLocation = hintedLocation;
        Assets.LoadAsync<SpriteCollection>(PlayerRoomMenuView.Pictures);  // while the camera flies there
        base.ShowSelection(hintedLocation);
    }

    public override void HideSelection()
    {
        base.HideSelection();
        // Otherwise the next plain tap would open the menu at the old room.
        hintedLocation = "";
    }

    protected override void ShowMenu()
    {
        if (PlayerController.Instance.PlayerInfo.Level < OpeningLevel) TellLevel(OpeningLevel);
        else if (menu.Exists) menu.Hint(hintedLocation);
        else
        {
            menu = InstancesManager.WindowsManager.CreateWindow<PlayerRoomMenuView>(new PlayerRoomMenuStarter(hintedLocation))?.View;
            menu?.Show();
        }
        // Ends the lead in all three cases, and clears the hint only after the menu has received
        // it.
        HideSelection();
    }

    protected override void StartLocation(LocationModel location) => ShowMenu();

    protected override void WhenDestroyed()
    {
        if (Inst == this) Inst = null;
        if (PlayerRoomController.IsExist && PlayerRoomController.Instance.DailyBonusTimer is { } timer) timer.OnTimerFinished -= UpdateMark;
        base.WhenDestroyed();
    }
}

/// <summary>A signpost that leads to the player's house.</summary>
public sealed class MapPlayerRoomHint : MonoBehaviourEx
{
    protected override void WhenCreated()
    {
        base.WhenCreated();
        InputSinkSafe.OnUp += _ => OnClick();
    }

    public void OnClick()
    {
        if (MapPlayerRoomSector.Inst?.Sector is { } house) MapController.Instance.ShowSector(house.Name);
    }
}
