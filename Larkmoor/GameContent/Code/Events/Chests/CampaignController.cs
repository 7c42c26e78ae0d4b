using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.Map;
using Larkmoor.Models;

namespace Larkmoor.Events;

public enum CampaignType { Squirrel = 0, Snowball = 1 }

/// <summary>A season in which players gather an item and open chests with it.</summary>
public abstract class CampaignController : BaseLogicController
{
    private bool waitsForLevel;

    public event Action? OnCampaignStarted, OnCampaignEnded;

    /// <summary>What sells the items that open the chests.</summary>
    internal BoundWindows Offers { get; } = new();

    /// <summary>The chests that are left after the season's end, until the next one begins.</summary>
    internal BoundWindows Remains { get; } = new();

    public CampaignModel? campaignModel { get; private set; }

    /// <summary>One that ended while there were chests left, and something to open them with.</summary>
    public CampaignModel? previousCampaignModel { get; private set; }
    public Timer? NextCampaignDateTimeIntervalTimer { get; private set; }
    public Timer? currentCampaignTimer { get; private set; }
    public bool CampaignActive => campaignModel?.CampaignModelData.IsActive == true;
    protected abstract string CampaignPath { get; }

    private static PlayerInfoModel Player => PlayerController.Instance.PlayerInfo;
    private CampaignModelData Data => campaignModel!.CampaignModelData;
    private DateTimeIntervals Dates => campaignModel!.DateTimeIntervals;

    public static CampaignController GetInstance(CampaignType type) => type == CampaignType.Squirrel ? SquirrelCampaignController.Instance : SnowballCampaignController.Instance;

    /// <summary>Finds out what is on now, and waits for the next change.</summary>
    public virtual void Init()
    {
        campaignModel ??= CurrentGameState.Instance.GetModel<CampaignModel>(CampaignPath);
        if (campaignModel is null || waitsForLevel) return;
        if (Player.Level < campaignModel.MinLevel)
        {
            waitsForLevel = true;
            Player.OnLevelChanged += OnLevelChanged;
            return;
        }
        // A run that ended while the game was closed may have left chests.
        if (!CampaignActive && previousCampaignModel is null && !IsOver && Data.HasLeftChests) previousCampaignModel = campaignModel;
        var current = Dates.GetCurrentInterval(CampaignPath, TimeService.CurSystemTime);
        if (current == -1)
        {
            if (CampaignActive) EndCampaign();
            WaitForNextCampaign();
        }
        else if (current == Dates.GetInterval(DateTimeIntervals.LastStart(CampaignPath))) ContinueCampaign();
        else if (CampaignActive) EndCampaign();
        else StartCampaign();
    }

    public virtual void StartCampaign()
    {
        Offers.Close();
        Remains.Close();
        ClearItemsAfterEndCampaign();
        TakeItems();
        (Data.IsActive, Data.HasLeftChests) = (true, true);
        Dates.Start(CampaignPath);
        ContinueCampaign();
        InstancesManager.SaveSoon();
        Guard.Each(OnCampaignStarted);
    }

    protected virtual void ContinueCampaign()
    {
        currentCampaignTimer = Dates.WakeAtEnd($"{CampaignPath}_currentCampaignTimer", CampaignPath, () =>
        {
            currentCampaignTimer = null;
            Init();
        });
    }

    protected virtual void WaitForNextCampaign()
    {
        if (NextCampaignDateTimeIntervalTimer is not null || Dates.GetNextIntervalStart(TimeService.CurSystemTime) is not (not -1 and var next)) return;
        NextCampaignDateTimeIntervalTimer = DateTimeIntervals.Wake($"{CampaignPath}_nextCampaignTimer", next, () =>
        {
            NextCampaignDateTimeIntervalTimer = null;
            Init();
        });
    }

    public virtual void EndCampaign()
    {
        Data.IsActive = false;
        currentCampaignTimer?.Stop(false);
        currentCampaignTimer = null;
        var isOver = IsOver;
        if (isOver)
        {
            Offers.Close();
            ClearItemsAfterEndCampaign();
        }
        else previousCampaignModel = campaignModel;
        InstancesManager.SaveSoon();
        Guard.Each(OnCampaignEnded);
        if (isOver) Init();
        else WaitForNextCampaign();
    }

    /// <summary>Whether nothing is left to do: all chests are opened, or the player has nothing to open them with.</summary>
    private bool IsOver => Data.RewardReceived.Count >= campaignModel!.Rewards.Count || !HasItems;

    protected virtual bool HasItems => PlayerController.Instance.CountOf(campaignModel!.Item.ItemName) > 0;

    protected virtual void ClearItemsAfterEndCampaign()
    {
        Data.RewardReceived.Clear();
        Data.HasLeftChests = false;
        previousCampaignModel = null;
    }

    /// <summary>Where the player can search now.</summary>
    protected static IEnumerable<LocationModel> OpenSearches => MapController.Instance.Locations.Where(static place => place.GameType == GameType.HO && MapController.IsLocationAvailable(place));

    protected void TakeItems() => PlayerController.Instance.Inventory.RemoveInventoryItem(campaignModel!.Item.ItemName, -1, ResourceAnalytics.ItemSpentType.Other);

    /// <summary>A chest was opened; -1 gives up all that are left.</summary>
    public void AddReceivedReward(int num)
    {
        var received = Data.RewardReceived;
        if (num != -1) received.Add(num);
        else while (received.Count < campaignModel!.Rewards.Count) received.Add(-1);
        if (received.Count >= campaignModel!.Rewards.Count) EndCampaign();
    }

    /// <summary>Shows the chests; none when they are shown already.</summary>
    public abstract ViewController? CreateWindow(bool forFinishedCampaign);

    protected static ViewController? CreateWindow(CampaignType type, bool finished)
    {
        var starter = new CampaignWindowStarter(type, finished);
        if (InstancesManager.WindowsManager.HaveWindows(WindowsManager.GetFullWindowTypeName(starter))) return null;
        var window = InstancesManager.WindowsManager.CreateWindow(starter)?.View;
        window?.Show();
        return window;
    }

    private void OnLevelChanged()
    {
        waitsForLevel = false;
        Player.OnLevelChanged -= OnLevelChanged;
        Init();
    }

    protected override void InternalDispose()
    {
        OnCampaignStarted = OnCampaignEnded = null;
        currentCampaignTimer?.Stop(false);
        NextCampaignDateTimeIntervalTimer?.Stop(false);
    }
}
