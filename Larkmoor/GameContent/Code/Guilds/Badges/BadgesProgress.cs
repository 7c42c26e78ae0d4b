/*
 * Runs a bar of chests that are opened with a gathered badge item, along with their contents popup
 * and their alert. BadgesProgress compares the item count with the reward levels and hands each
 * BadgeLevel its state through Init. A click on a ready chest plays its opening, then calls back
 * to BadgeRewardReceive, which records the claim, saves, and shows the gift window after the sync
 * or a limited wait. Closing that window runs Init again, so the chests are redrawn from the
 * recorded claims. BadgeRewardNotifier relies on the same readiness rule through a static check.
 */
using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.Models;

namespace Larkmoor.Guilds;

/// <summary>Chests along a bar of badges. Once all are open they close again, and ask for more.</summary>
public sealed class BadgesProgress : MonoBehaviourEx
{
    private const float PatienceSeconds = 10;

    // The bar's start, and the places of the chests on it.
    private static readonly float[] progressPoints = [0, 0.086f, 0.291f, 0.497f, 0.699f, 0.897f];

    public List<BadgeLevel> badgeLevels = [];
    public ProgressBar? progress;
    public InventoryItemPad? inventoryItemPad;
    public BadgesRewardsPopup? rewardsPopup;
    public BadgeRewardNotifier? notifier;

    /// <summary>
    /// The gift window between the claim and its showing; while it is set, no other chest can be
    /// claimed.
    /// </summary>
    private BoughtWindowViewController? given;
    private int patience = -1;

    internal static TournamentSettingsModel Settings => CurrentGameState.Instance.GetModel<TournamentSettingsModel>(TournamentSettingsModel.Path)!;
    private static TournamentSettingsModel.BadgesRewardData Data => Settings.BadgesData;
    /// <summary>
    /// Counts the present round only: opening chests takes no items away, so what finished rounds
    /// have used up is subtracted here.
    /// </summary>
    private static int Badges => PlayerController.Instance.CountOf(Settings.BadgerItem.ItemName) - Data.LastBadgesLevel;

    public static bool HasReadyBadgeLevel() => Settings.RewardLevels.Where(static (level, i) => Badges >= level.ItemNum && !Data.RewardsForNumBadgesReceived.Contains(i)).Any();

    public void Init()
    {
        rewardsPopup!.SceneObject.Active = false;
        inventoryItemPad!.ItemName = Settings.BadgerItem.ItemName;
        inventoryItemPad.Init();
        for (var i = 0; i < badgeLevels.Count; i++)
        {
            badgeLevels[i].SceneObject.Active = i < Settings.RewardLevels.Count;
            if (i >= Settings.RewardLevels.Count) continue;
            var needed = Settings.RewardLevels[i].ItemNum;
            // The label gets the total over all rounds, but readiness is judged within this one:
            // with 50 used up and 10 needed, it reads 60.
            badgeLevels[i].Init(this, i, needed + Data.LastBadgesLevel, Badges >= needed, Data.RewardsForNumBadgesReceived.Contains(i));
        }
        progress!.Value = Fill(Badges, Settings.RewardLevels.ConvertAll(static level => level.ItemNum));
        notifier!.Hide();
    }

    /// <summary>How far the bar is filled; after the last chest it goes on as before the first.</summary>
    internal static float Fill(int badges, List<int> needed)
    {
        // Finds the first chest still out of reach, so the amounts must ascend. There may be no
        // more than five, as progressPoints holds the start and five chests.
        var next = needed.FindIndex(count => badges < count);
        // The rest of the bar leads to the next round's first chest: with 10 to 50 needed and 55
        // badges, it is 0.897 + 0.103 * 5 / 10 = 0.9485, and it stays at 1 from 60 on.
        if (next < 0) return Math.Min(progressPoints[^1] + (1 - progressPoints[^1]) * (badges - needed[^1]) / needed[0], 1);
        var from = next == 0 ? 0 : needed[next - 1];
        // With 10 and 20 needed and 15 badges, next is 1 and the result 0.086 + 0.5 * 0.205 =
        // 0.1885. Without the cast, the whole-number division would give 0.
        return progressPoints[next] + (float)(badges - from) / (needed[next] - from) * (progressPoints[next + 1] - progressPoints[next]);
    }

    public void ShowRewardsPanel(int num) => rewardsPopup!.Init(badgeLevels[num], Settings.RewardLevels[num].Rewards);

    /// <summary>Opens a chest. What is in it is saved, also by the host, before the player sees it.</summary>
    public void BadgeRewardReceive(int num)
    {
        if (given is not null || Data.RewardsForNumBadgesReceived.Contains(num)) return;
        var levels = Settings.RewardLevels;
        Data.RewardsForNumBadgesReceived.Add(num);
        if (Data.RewardsForNumBadgesReceived.Count == levels.Count)
        {
            // The last chest begins a new round at once, and surplus badges carry over: 60 badges
            // with a last level of 50 leave 10.
            Data.RewardsForNumBadgesReceived.Clear();
            Data.LastBadgesLevel += levels[^1].ItemNum;
        }
        given = InstancesManager.WindowsManager.CreateWindow<BoughtWindowViewController>(new BoughtWindowStarter(levels[num].Rewards, ResourceAnalytics.ItemType.TournamentRewards, noDrop: true, onlyShow: false))?.View;
        given?.OnWindowClosed += _ =>
        {
            // The window can outlive this panel, so the redraw happens only while the panel
            // exists.
            if (this.Exists) Init();
        };
        Analytics.SendEvent("TrnmtBadgeChstReward", ("ChestLevel", num), ("ChestCost", Data.LastBadgesLevel + levels[num].ItemNum), ("BadgeCount", PlayerController.Instance.CountOf(Settings.BadgerItem.ItemName)));
        InputHelper.ShowActivityView(this);
        // Subscribed before Save is called, so that its answer cannot be missed. The timer below
        // stands in when no answer comes, with no delay for a player who is not logged in.
        PlayersManager.OnSaveWasSynced += ShowGiven;
        patience = Tweens.AfterSeconds(SceneObject, PlayfabController.Instance.Logged ? PatienceSeconds : 0, () => ShowGiven(false)).Id;
        InstancesManager.Save(true);
    }

    /// <summary>
    /// Comes from the sync, the timer or the destruction, whichever is first, and cancels the other
    /// ways so the gift is shown once. It is shown whatever synced says.
    /// </summary>
    private void ShowGiven(bool synced)
    {
        PlayersManager.OnSaveWasSynced -= ShowGiven;
        StopTween(ref patience, callOnComplete: false);
        InputHelper.HideActivityView(this);
        given?.Show();
        given = null;
    }

    public void OnTutorialClick() => MessageBox.ShowMessageBox(this.GetUpwards<ViewController>(), "ID_Text_GuildWindow_BadgesTutorial");

    protected override void WhenDestroyed()
    {
        // A gift still waiting is shown now, which also takes the handler off the event.
        if (given is not null) ShowGiven(false);
        base.WhenDestroyed();
    }
}

/// <summary>A chest: closed, ready, or open.</summary>
public sealed class BadgeLevel : MonoBehaviourEx
{
    private const float OpenSeconds = 0.8f;

    public UILabel? pointsLabel;
    public UISkeletonWidget? skeleton;

    private BadgesProgress? badgesProgress;
    private int num;
    private bool complete, rewardReceived, opening;

    public void Init(BadgesProgress progress, int level, int itemNum, bool isComplete, bool isReceived)
    {
        (badgesProgress, num, complete, rewardReceived) = (progress, level, isComplete, isReceived);
        pointsLabel!.Text = itemNum.ToText();
        skeleton!.Initialize(overwrite: false);
        // Received is asked first, because an opened chest normally has its badges too and would
        // otherwise look ready.
        skeleton.AnimationState?.SetAnimation(0, isReceived ? "OpenState" : isComplete ? "ready" : "CloseState", true);
    }

    public void OnRewardClick()
    {
        if (opening) return;
        if (!complete || rewardReceived)
        {
            badgesProgress!.ShowRewardsPanel(num);
            return;
        }
        opening = true;
        InstancesManager.AudioManager?.PlaySoundInGroup("Effects", "shell_open");
        skeleton!.AnimationState?.SetAnimation(0, "open", false);
        Tweens.AfterSeconds(SceneObject, OpenSeconds, FinishAnimationComplete);
    }

    private void FinishAnimationComplete()
    {
        if (!opening) return;
        opening = false;
        // Set before the next Init, so a further click shows the contents instead of opening
        // again. If another gift is pending, the claim is dropped and Init restores this flag from
        // the recorded claims.
        rewardReceived = true;
        badgesProgress!.BadgeRewardReceive(num);
    }
}

/// <summary>What is in a chest, beside it.</summary>
public sealed class BadgesRewardsPopup : MonoBehaviourEx
{
    public ItemsListTemplate? itemsListTemplate;
    public Grid? grid;

    private readonly List<ItemsListTemplate> itemListTemplates = [];

    public void Init(BadgeLevel chest, List<InventoryModel.Item> rewards)
    {
        // Clears the cells of the chest shown before, which would otherwise pile up in the grid.
        OnBackClick();
        SceneObject.Active = true;
        Transform.LocalPosition = Transform.LocalPosition.X(chest.Transform.LocalPosition.X);
        foreach (var reward in rewards)
        {
            if (reward.Model is not { } model) continue;
            var cell = SceneObject.Copy(itemsListTemplate!.SceneObject, grid!.SceneObject).Get<ItemsListTemplate>()!;
            cell.Init(null, model, reward.Count, true, null, null, true, true, false);
            itemListTemplates.Add(cell);
        }
        itemsListTemplate!.SceneObject.Active = false;
        grid!.Reposition();
    }

    public void OnBackClick()
    {
        itemListTemplates.ForEach(static cell => cell.SceneObject.DestroyNow());
        itemListTemplates.Clear();
        SceneObject.Active = false;
    }
}

/// <summary>A mark that a chest is ready.</summary>
public sealed class BadgeRewardNotifier : MonoBehaviourEx
{
    public SceneObject? alert;

    protected override void WhenCreated()
    {
        base.WhenCreated();
        // Listens for new items only when no chest is ready yet.
        if (!UpdateAlert()) PlayerController.Instance.Inventory.OnInventoryItemAdded += OnInventoryItemAdded;
    }

    public bool UpdateAlert() => alert!.Active = BadgesProgress.HasReadyBadgeLevel();
    public void Hide() => alert!.Active = false;
    private void OnInventoryItemAdded(InventoryModel.Item item, int count, bool fromShop) => UpdateAlert();

    protected override void WhenDestroyed()
    {
        // Removing a handler that was never added does nothing, so both cases of WhenCreated end
        // here.
        if (PlayerController.IsExists) PlayerController.Instance.Inventory.OnInventoryItemAdded -= OnInventoryItemAdded;
        base.WhenDestroyed();
    }
}
