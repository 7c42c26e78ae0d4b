/*
 * Keeps the state of the climb in the owls' tower and decides what it pays. A SeasonWatch calls
 * StartCampaign and EndCampaign as the dates say, through the ISeason members. Win and Lose move
 * Level and leave the old floor in PrevLevel, from which the tower's window knows how the owl has
 * to fly. Rewards are not given on a win: they stay due until TakeRewards or TakePassRewards hands
 * them out and moves the marks MaxLevel and MaxLevelVip. Whatever would be lost by a fall or by
 * the end of the campaign is paid before the levels change.
 */
using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.Map;
using Larkmoor.Models;
using Larkmoor.Quests;

namespace Larkmoor.Events;

/// <summary>The climb in the owls' tower: a won search leads a floor up, a lost one down to the floor that was saved.</summary>
public sealed class OwlController : BaseLogicController, ISeason
{
    private static OwlController? instance;
    private readonly SeasonWatch watch;

    public static OwlController Instance
    {
        get
        {
            if (instance is not null) return instance;
            // The field is set before Init runs, because Init can start or end a campaign, and
            // code called from there that asks for Instance would otherwise build a second
            // controller.
            instance = new OwlController();
            instance.Init();
            return instance;
        }
    }

    // Whatever greets the player in town comes first.
    private OwlController()
    {
        watch = new SeasonWatch(this, "Owl");
        InterfaceActivator.OnWindowsSequenceEnded += OnWindowsSequenceEnded;
    }

    public static bool IsExist => instance is not null;

    public event Action? OnCampaignStarted, OnCampaignEnded;

    public OwlSettingsModel? OwlSettings { get; } = CurrentGameState.Instance.GetModel<OwlSettingsModel>(OwlSettingsModel.Path);
    public Timer? currentCampaignTimer => watch.Current;
    public Timer? NextCampaignDateTimeIntervalTimer => watch.Next;
    public bool CampaignActive => OwlSettings?.OwlSettingsData.IsActive == true;

    /// <summary>What sells something in the tower.</summary>
    internal BoundWindows Offers { get; } = new();

    // The player has not been told yet.
    public bool NeedToShowStartWindow { get; private set; }
    /// <summary>
    /// Both flags live in this controller and not in the campaign's data. EndCampaign raises this
    /// one, and ShowEndWindow lowers it.
    /// </summary>
    public bool NeedToShowEndWindow { get; private set; }

    private static PlayerInfoModel Player => PlayerController.Instance.PlayerInfo;
    private OwlSettingsData Data => OwlSettings!.OwlSettingsData;
    /// <summary>
    /// Floors count from zero, so with 11 rewards the top is floor 10. Standing there ends the
    /// climb: no search leads further.
    /// </summary>
    private int Top => OwlSettings!.RewardsLevels.Count - 1;

    string ISeason.Key => OwlSettings!.Name;
    int ISeason.MinLevel => OwlSettings!.MinLevel;
    DateTimeIntervals ISeason.Dates => OwlSettings!.DateTimeIntervals;
    bool ISeason.IsActive { get => Data.IsActive; set => Data.IsActive = value; }

    public void Init()
    {
        // Without settings there are no dates to watch, and the watch reads them without asking.
        if (OwlSettings is not null) watch.Look();
    }

    public void StartCampaign()
    {
        // Reset also clears IsActive, so it has to come before the line that sets it.
        Reset();
        Data.IsActive = true;
        // Notes the start of this run under the season's name. The watch compares it with the
        // current interval to tell a run that has begun from one that is still to begin, so GoOn
        // comes after it.
        OwlSettings!.DateTimeIntervals.Start(OwlSettings.Name);
        NeedToShowStartWindow = true;
        UpdateLocation();
        watch.GoOn();
        InstancesManager.SaveSoon();
        Guard.Each(OnCampaignStarted);
    }

    public void EndCampaign()
    {
        // Must come before Reset, which sets to zero the levels from which the rewards are worked
        // out.
        PayUnseen();
        watch.EndRun();
        Offers.Close();
        (NeedToShowStartWindow, NeedToShowEndWindow) = (false, true);
        Reset();
        InstancesManager.SaveSoon();
        Guard.Each(OnCampaignEnded);
        // Comes last, with the campaign inactive and its listeners told, because it may begin the
        // next run at once.
        watch.Look();
    }

    private void Reset()
    {
        var data = Data;
        data.IsActive = data.IsVip = data.IsVipCollected = false;
        data.Level = data.PrevLevel = data.LockedLevel = data.MaxLevel = data.MaxLevelVip = 0;
        data.Location = "";
    }

    private void OnWindowsSequenceEnded(bool fromPause)
    {
        // The invitation waits while the player is on the way to an item on the map.
        if (CampaignActive && NeedToShowStartWindow && MapController.ItemToFind is null) ShowStartWindow();
    }

    public void ShowStartWindow()
    {
        NeedToShowStartWindow = false;
        // The castle on the map is the invitation: it is brought into focus, and no window is
        // created here.
        MapController.Instance.Castle?.Focus();
    }

    /// <summary>
    /// Gives null when the window could not be created; whoever waits for its closing must then go
    /// on alone.
    /// </summary>
    public ViewController? ShowEndWindow()
    {
        NeedToShowEndWindow = false;
        var window = InstancesManager.WindowsManager.CreateWindow(new QuestEndWindowStarter("ID_Text_Owl_QuestEndName", null, "ID_Text_QuestTimerEnd_Owl"))?.View;
        window?.Show();
        return window;
    }

    /// <summary>Whether a location is the tower's next floor.</summary>
    public static bool IsOwlMode(LocationModel? location) =>
        location is not null && Instance is { CampaignActive: true } owls && owls.Data.Level < owls.Top && owls.Data.Location == location.GetFullPath();

    /// <summary>
    /// From floor 3 this leaves PrevLevel 3 and Level 4. MaxLevel stays as it is, which keeps the
    /// reward due until it is taken.
    /// </summary>
    public static void Win()
    {
        var owls = Instance;
        var data = owls.Data;
        (data.PrevLevel, data.Level) = (data.Level, data.Level + 1);
        if (data.Level < owls.Top) owls.UpdateLocation();
        else data.Location = "";
        // Only for the report, not a payment. A floor climbed again after a fall has no reward, as
        // MaxLevel already covers it.
        var reward = data.Level < owls.Top && data.Level > data.MaxLevel ? owls.OwlSettings!.RewardsLevels[data.Level] : null;
        owls.Report(data.Level, reward);
    }

    public static void Lose()
    {
        var data = Instance.Data;
        // Before the fall, since rewards are counted up to Level and those of the floors above
        // would drop out.
        Instance.PayUnseen();
        // The pass saves the floor the player stands on. From floor 7 with floor 4 saved, a loss
        // leads to 4 without the pass, and with it the player stays on 7.
        if (data.IsVip) data.LockedLevel = data.Level;
        (data.PrevLevel, data.Level) = (data.Level, data.LockedLevel);
        Instance.Report(data.LockedLevel, null);
    }

    /// <summary>The rewards of the floors that were reached since the last time. They are the caller's to give.</summary>
    internal List<InventoryModel.Item> TakeRewards()
    {
        var data = Data;
        // With MaxLevel 2 and Level 5 this takes floors 3, 4 and 5, and a second call finds
        // nothing. MaxLevel starts at 0, so floor 0 pays nothing from this list.
        var rewards = Between(data.MaxLevel + 1, OwlSettings!.RewardsLevels);
        // The mark does not sink after a fall, so no floor pays twice.
        data.MaxLevel = Math.Max(data.MaxLevel, data.Level);
        // While the first payment of the pass is still due, its list is left to TakePassRewards,
        // which pays all floors in one go. Both methods are therefore called with that one first.
        if (data is not { IsVip: true, IsVipCollected: true }) return rewards;
        rewards.AddRange(Between(data.MaxLevelVip + 1, OwlSettings.PremiumRewardsLevels));
        data.MaxLevelVip = Math.Max(data.MaxLevelVip, data.Level);
        return rewards;
    }

    /// <summary>What a pass that has come late would have paid so far, once. It is the caller's to give.</summary>
    internal List<InventoryModel.Item> TakePassRewards()
    {
        if (Data is not { IsVip: true, IsVipCollected: false }) return [];
        (Data.IsVipCollected, Data.MaxLevelVip) = (true, Data.Level);
        // Starts at floor 0, unlike the plain rewards. A pass that comes on floor 4 pays floors 0
        // to 4 and sets MaxLevelVip to 4, so the next step up pays floor 5 only.
        return Between(0, OwlSettings!.PremiumRewardsLevels);
    }

    /// <summary>The rewards from a floor up to where the player stands.</summary>
    private List<InventoryModel.Item> Between(int floor, List<InventoryModel.Item> rewards) => [.. rewards.Take(Data.Level + 1).Skip(floor).Where(static item => item.Model is not null && item.Count > 0)];

    /// <summary>What the tower can show no more flies to the player wherever they are.</summary>
    private void PayUnseen() => GameController.MakeDropFromItems([.. TakePassRewards(), .. TakeRewards()], onlyAdd: false, ResourceAnalytics.ItemType.OwlTowerReward, "");

    /// <summary>
    /// The floor is sent as counted from zero. After a win the location is already the next one,
    /// because Win draws it first.
    /// </summary>
    private void Report(int floor, InventoryModel.Item? reward) => Analytics.SendEvent("OwlTower", ("Floor", floor), ("Item", reward?.ItemName ?? ""), ("Count ", reward?.Count ?? 0),
        ("Location", Data.Location), ("Energy", Player.Energy), ("Coins", Player.Coins), ("Crystals", Player.Crystals), ("Coupons", Player.Coupons), ("Level", Player.Level));

    /// <summary>Draws a place that the player can enter. Without one the last stays.</summary>
    public void UpdateLocation()
    {
        // The present place is not left out, so the same one can be drawn again.
        var places = MapController.Instance.Locations.Where(static place => MapController.IsLocationWithGame(place) && MapController.IsLocationAvailable(place)).ToList();
        if (Randomizer.GetRandomElement(places) is { } location) Data.Location = location.GetFullPath();
    }

    public static bool GoToOwl() => GameController.GoToStage(GameController.GameStageType.Owl, "");
    public static bool GoToMap() => GameController.GoToStage(GameController.GameStageType.Map, "");

    protected override void InternalDispose()
    {
        // The event belongs to a class and not to an object, and would otherwise keep calling a
        // controller that has been disposed of.
        InterfaceActivator.OnWindowsSequenceEnded -= OnWindowsSequenceEnded;
        OnCampaignStarted = OnCampaignEnded = null;
        watch.Stop();
        instance = null;
    }
}
