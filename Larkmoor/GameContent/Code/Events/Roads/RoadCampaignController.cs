using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.HiddenObject;
using Larkmoor.Map;
using Larkmoor.Models;
using Larkmoor.Quests;

namespace Larkmoor.Events;

/// <summary>A season's road of levels: each costs a heart, which comes back with a win.</summary>
public sealed class RoadCampaignController : ISeason
{
    /// <summary>What the road's monsters are called on the map.</summary>
    public const string MonsterName = "Road";

    private readonly SeasonWatch watch;
    private readonly BoundWindows cards = new();

    public event Action<RoadCampaignController>? OnCampaignStarted, OnCampaignEnded;

    /// <param name="endOthers">Ends the roads whose time is over: all are walked with the same hearts.</param>
    public RoadCampaignController(RoadCampaignModel settings, Action endOthers)
    {
        RoadSettings = settings;
        watch = new SeasonWatch(this, "Road", settings.Name) { BeforeStart = endOthers };
    }

    public RoadCampaignModel RoadSettings { get; private set; }
    public Timer? NextCampaignDateTimeIntervalTimer => watch.Next;
    public Timer? currentCampaignTimer => watch.Current;

    // The player has not been told yet.
    public bool NeedToShowStartWindow { get; private set; }
    public bool NeedToShowEndWindow { get; private set; }

    /// <summary>A level was won, and its reward is still to be shown.</summary>
    public bool LastGameWasWin { get => Data.LastGameWasWin; set => Data.LastGameWasWin = value; }
    public bool IsVip => Data.IsVip;
    public int CurrentLevel => Data.Level;
    public bool IsFinished => Data.Level >= Levels.Count;

    /// <summary>Whether the season is on for this player. It is over once the whole road is done and everything is paid, for the pass, too.</summary>
    public bool CampaignActive => Data.IsActive && !(IsFinished && Data is { IsVip: true, IsVipCollected: true, LastGameWasWin: false });

    private static PlayerInfoModel Player => PlayerController.Instance.PlayerInfo;
    private RoadSettingsData Data => RoadSettings.RoadSettingsData;
    private List<RoadLocationSettings> Levels => RoadSettings.RoadLocationSettings;
    private RoadLocationSettings? Current => IsFinished ? null : Levels[Data.Level];
    private string Heart => RoadSettings.HeartItem.ItemName;
    private int Hearts => PlayerController.Instance.CountOf(Heart);

    string ISeason.Key => RoadSettings.Name;
    int ISeason.MinLevel => RoadSettings.MinLevel;
    DateTimeIntervals ISeason.Dates => RoadSettings.DateTimeIntervals;
    bool ISeason.IsActive { get => Data.IsActive; set => Data.IsActive = value; }

    public void Init(RoadCampaignModel settings)
    {
        RoadSettings = settings;
        watch.Look();
    }

    public void EndIfOver() => watch.EndIfOver();

    public void StartCampaign()
    {
        Data.IsActive = true;
        RoadSettings.DateTimeIntervals.Start(RoadSettings.Name);
        NeedToShowStartWindow = true;
        if (RoadSettings.StartingItemCount - Hearts is > 0 and var missing) PlayerController.Instance.Inventory.AddInventoryItem(Heart, missing, false);
        CleanUpMonsters();
        watch.GoOn();
        InstancesManager.SaveSoon();
        Guard.Each(OnCampaignStarted, this);
    }

    public void EndCampaign()
    {
        PayUnseen();
        watch.EndRun();
        cards.Close();
        (NeedToShowStartWindow, NeedToShowEndWindow) = (false, true);
        (Data.IsActive, Data.Level, Data.IsVip, Data.IsVipCollected) = (false, 0, false, false);
        PlayerController.Instance.Inventory.RemoveInventoryItem(Heart, -1, ResourceAnalytics.ItemSpentType.Other);
        InstancesManager.SaveSoon();
        Guard.Each(OnCampaignEnded, this);
        watch.Look();
    }

    public bool IsRoadMode(LocationModel location) => CampaignActive && Current is { Type: RoadLocationSettings.GameType.Location } level && level.Task.LocationPath == location.GetFullPath();
    public bool IsRoadMode(NPCData.NPCState monster) =>
        CampaignActive && Current is { Type: RoadLocationSettings.GameType.Monster } level && monster.NPCName == MonsterName && monster.NPCPath == level.MonsterPath;

    public void OnGameStarted(LocationModel location)
    {
        if (IsRoadMode(location)) SpendHeart(nameof(RoadLocationSettings.GameType.Location));
    }

    public void OnGameStarted(NPCData.NPCState monster)
    {
        if (IsRoadMode(monster)) SpendHeart(nameof(RoadLocationSettings.GameType.Monster));
    }

    private void SpendHeart(string type)
    {
        PlayerController.Instance.Inventory.RemoveInventoryItem(Heart, 1, ResourceAnalytics.ItemSpentType.Other);
        Report("RoadCampaignLevelStarted", Hearts + 1, Data.Level, ("GameType", type));
    }

    public void GiveHeartBack() => PlayerController.Instance.Inventory.AddInventoryItem(Heart, 1, false);

    public void Win()
    {
        if (Current is null) return;
        PayUnseen();  // the level before was won, and the road has not been seen since
        RemoveMonster();
        GiveHeartBack();
        Data.Level++;
        LastGameWasWin = true;
        Report("RoadCampaignLevelCompleted", Hearts, Data.Level - 1);
        InstancesManager.SaveSoon();
    }

    public void Lose() => Report("RoadCampaignLevelFailed", Hearts, Data.Level);

    private void Report(string what, int lives, int level, params (string, object)[] more) => Analytics.SendEvent(what, [("Lives", lives), ("Energy", Player.Energy), ("Coins", Player.Coins),
        ("Crystals", Player.Crystals), ("PlayerLevel", Player.Level), ("Level", level), ("Type", RoadSettings.AnalyticsPrefix), .. more]);

    /// <summary>Makes the next level ready to be entered.</summary>
    public void SetCurrentLocationLevel()
    {
        if (Current is not { } level) return;
        if (level.Type == RoadLocationSettings.GameType.Location)
        {
            if (level.Task.HOMode is { IsEmpty: false }) level.Task.Execute();
        }
        else if (FindMonster(level.MonsterPath) is null) NPCGenerator.Instance.CreateNewState(level.MonsterPath, MonsterName);
    }

    public NPCData.NPCState? FindMonster(string path) => NPCGenerator.Instance.npcData.NPCList.Find(state => state.IsAlive && state.NPCName == MonsterName && state.NPCPath == path);

    public void RemoveMonster()
    {
        if (Current is { Type: RoadLocationSettings.GameType.Monster } level && FindMonster(level.MonsterPath) is { } monster) NPCGenerator.Instance.npcData.NPCList.Remove(monster);
    }

    public static void CleanUpMonsters() => NPCGenerator.Instance.SendAway(static state => state.NPCName == MonsterName);

    /// <summary>The levels before the one whose prize is still to be shown.</summary>
    public int Passed => LastGameWasWin ? Data.Level - 1 : Data.Level;

    /// <summary>The prize of the level that was won last, once, if this player gets it. It is the caller's to give.</summary>
    private List<InventoryModel.Item> TakeWon()
    {
        if (!LastGameWasWin) return [];
        LastGameWasWin = false;
        return Data.Level > 0 && Levels[Data.Level - 1] is var level && (!level.IsVip || Data.IsVip) && level.Reward.ItemName != InventoryModel.Item.None ? [level.Reward] : [];
    }

    /// <summary>What a pass that has come late would have paid for the levels passed, once. It is the caller's to give.</summary>
    private List<InventoryModel.Item> TakePassRewards()
    {
        if (Data is not { IsVip: true, IsVipCollected: false }) return [];
        Data.IsVipCollected = true;
        return [.. Levels.Take(Passed).Where(static level => level.IsVip && level.Reward.ItemName != InventoryModel.Item.None).Select(static level => level.Reward)];
    }

    /// <summary>What the road can show no more flies to the player wherever they are.</summary>
    private void PayUnseen() => GameController.MakeDropFromItems([.. TakePassRewards(), .. TakeWon()], onlyAdd: false, RoadSettings.RewardType, "");

    public void GetRewardsForWin()
    {
        if (TakeWon() is { Count: > 0 } won) InstancesManager.WindowsManager.CreateWindow(new BoughtWindowStarter(won, RoadSettings.RewardType, noDrop: true, onlyShow: false))?.View?.Show();
    }

    /// <returns>What was given.</returns>
    public List<InventoryModel.Item> GetRewardsForPass()
    {
        var rewards = TakePassRewards();
        GameController.GiveAtOnce(rewards, RoadSettings.RewardType);
        return rewards;
    }

    /// <summary>Whether the player has a heart for the next level; if not, the heart's card opens and says where to get one.</summary>
    public bool TryToEnterLevel(ViewController source)
    {
        if (Hearts > 0) return true;
        ShowHeartInfoWindow(source);
        return false;
    }

    /// <summary>At the goal the card sells none.</summary>
    public void ShowHeartInfoWindow(ViewController source)
    {
        var card = InstancesManager.WindowsManager.CreateWindow(new ItemInfoWindowStarter(RoadSettings.HeartItem, IsFinished ? null : source as IItemInfo, RoadSettings, RoadSettings.StartingItemCount, false))?.View;
        cards.Add(card);
        card?.Show();
    }

    public void ShowStartWindow()
    {
        NeedToShowStartWindow = false;
        InstancesManager.WindowsManager.CreateWindow(new RoadStartWindowStarter(this))?.View?.Show();
    }

    public ViewController? ShowEndWindow()
    {
        NeedToShowEndWindow = false;
        var window = InstancesManager.WindowsManager.CreateWindow(new QuestEndWindowStarter(RoadSettings.QuestEndString, null, "ID_Text_QuestTimerEnd_Road"))?.View;
        window?.Show();
        return window;
    }

    public void Dispose()
    {
        OnCampaignStarted = OnCampaignEnded = null;
        watch.Stop();
    }
}
