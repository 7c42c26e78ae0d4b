/*
 * Lets the player open the chests of a running season, or those left after it. Init finds the
 * controller by type, and InitInternal sets up the view for either state; it runs again when the
 * season ends while the window is open. UpdateView rebuilds the chest lines from the controller's
 * data and the items held. A click on a line comes to OpenChest, which either offers packs for
 * sale or pays, records the chest with the controller and starts the flight. The controller's
 * previousCampaignModel tells whether leftover chests can still be opened.
 */
using System.Globalization;
using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.HiddenObject;
using Larkmoor.Map;
using Larkmoor.Models;

namespace Larkmoor.Events;

public sealed class CampaignWindowStarter(CampaignType campaignType, bool campaignEnd) : WindowStarter<CampaignViewController>("Campaigns", "CampaignWindow")
{
    protected override void SetUp(CampaignViewController view) => (view.CampaignType, view.IsCampaignEnd) = (campaignType, campaignEnd);
}

/// <summary>The chests of a season, and what opens them.</summary>
public sealed class CampaignViewController : LMViewController
{
    /// <summary>
    /// The second number is in seconds: the reward window appears that long before the burst
    /// animation ends.
    /// </summary>
    private const float FlownScale = 3, ShownBeforeEnd = 0.4f;

    /// <summary>One for each chest, in their order.</summary>
    public List<CampaignChestLine> templateCampaignChestLine = [];
    public Grid? table;
    public UILabel? timeLabel, campaignDescription, campaignEndDescription;
    public SceneObject? topPanel, timerPad, endEventPad, findButton;
    public List<SceneObject> squirrelGOs = [], snowballGOs = [];

    [NotAuthored] public CampaignType CampaignType;

    /// <summary>The season is over, and these chests are left.</summary>
    [NotAuthored] public bool IsCampaignEnd;

    private CampaignController? controller;
    private Timer? countdown;
    /// <summary>
    /// True from the payment until the flight has ended. Meanwhile a second chest cannot be opened,
    /// the close button does nothing, and a change in the items held does not refresh the lines.
    /// </summary>
    private bool isOpening;

    private CampaignModel Model => controller!.campaignModel!;

    public override void Init()
    {
        base.Init();
        controller = CampaignController.GetInstance(CampaignType);
        foreach (var part in squirrelGOs) part.Active = CampaignType == CampaignType.Squirrel;
        foreach (var part in snowballGOs) part.Active = CampaignType == CampaignType.Snowball;
        InitInternal();
        PlayerController.Instance.OnHeldChanged += OnHeldChanged;
    }

    /// <summary>A chest on its way is left alone.</summary>
    private void OnHeldChanged(string path)
    {
        if (!isOpening && path == Model.Item.ItemName) UpdateView();
    }

    private void InitInternal()
    {
        // Windows in Remains are closed by the controller when the next season starts, since the
        // chests shown here are then void.
        if (IsCampaignEnd) controller!.Remains.Add(this);
        UpdateView();
        timerPad!.Active = campaignDescription!.SceneObject.Active = findButton!.Active = !IsCampaignEnd;
        endEventPad!.Active = campaignEndDescription!.SceneObject.Active = IsCampaignEnd;
        campaignDescription.Text = LocalizationManager.GetLocalizedString($"ID_Text_CampaignView_{CampaignType}", true);
        Follow(IsCampaignEnd ? null : controller!.currentCampaignTimer);
    }

    /// <summary>
    /// Leaves the old timer before it takes the new one, so no handler is attached twice. Null only
    /// detaches. The time is shown at once, without waiting for the first tick.
    /// </summary>
    private void Follow(Timer? timer)
    {
        if (countdown is not null)
        {
            countdown.OnTick -= ShowLeft;
            countdown.OnTimerFinished -= OnCampaignTimerFinished;
        }
        countdown = timer;
        if (countdown is null) return;
        countdown.OnTick += ShowLeft;
        countdown.OnTimerFinished += OnCampaignTimerFinished;
        ShowLeft(countdown);
    }

    private void ShowLeft(Timer timer) => timeLabel!.Text = LMHelper.GetRemainingTimeStringDays(timer);

    /// <summary>
    /// Counts on the controller having ended the season by now: EndCampaign sets
    /// previousCampaignModel only if chests and items to open them are left. In that case the
    /// window stays and changes to its end state; otherwise it closes.
    /// </summary>
    private void OnCampaignTimerFinished(Timer timer)
    {
        if (controller!.previousCampaignModel is null)
        {
            base.Close();
            return;
        }
        IsCampaignEnd = true;
        InitInternal();
    }

    public void UpdateView()
    {
        // Ending a season with nothing left to do clears RewardReceived, which alone would make
        // all chests look unopened. Hence isOver is checked first and hides them.
        var (isOver, held) = (!controller!.CampaignActive && controller.previousCampaignModel is null, PlayerController.Instance.CountOf(Model.Item.ItemName));
        for (var i = 0; i < templateCampaignChestLine.Count; i++)
        {
            var line = templateCampaignChestLine[i];
            line.SceneObject.Active = !isOver && i < Model.Rewards.Count && !Model.CampaignModelData.RewardReceived.Contains(i);
            if (line.SceneObject.Active) line.Init(this, i, held, Model.Rewards[i]);
        }
        table!.Reposition();
    }

    /// <summary>Pays and gives at once; then the chest flies to the middle and bursts open.</summary>
    internal void OpenChest(CampaignChestLine line)
    {
        if (isOpening || line.Reward?.Model is not { } chest) return;
        if (!line.CanOpen)
        {
            // The shop is bound to the controller's Offers, so it closes when a new season starts
            // or this one ends with nothing left to do.
            var shop = InstancesManager.WindowsManager.CreateWindow(this, new CampaignBuyWindowStarter(this))?.View;
            controller!.Offers.Add(shop);
            shop?.Show();
            return;
        }
        // Set before the payment, so that a change in the items held does not refresh the chest
        // that is about to fly.
        isOpening = true;
        if (chest.Price > 0) PlayerController.Instance.Inventory.RemoveInventoryItem(Model.Item.ItemName, chest.Price, ResourceAnalytics.ItemSpentType.Use);
        // What is in it belongs to the player before anything moves; the window only shows it.
        GameController.GiveAtOnce([line.Reward], ResourceAnalytics.ItemType.SpecialOfferQuest);
        // Recording the last chest ends the campaign within this call: with 3 of 4 received, the
        // fourth makes the count 4 and EndCampaign runs. The code after it must therefore not rely
        // on RewardReceived or on an active season.
        controller!.AddReceivedReward(line.Number);

        line.Fly(topPanel!, FlownScale, ShownBeforeEnd, () =>
        {
            isOpening = false;
            line.ResetChest();
            var window = InstancesManager.WindowsManager.CreateWindow(new BoughtWindowStarter([line.Reward], ResourceAnalytics.ItemType.SpecialOfferQuest, noDrop: true, onlyShow: true))?.View;
            window?.OnWindowClosed += _ =>
            {
                // The model is null during a running season and once nothing is left, so the chest
                // window then closes along with the reward window. It stays open only for leftover
                // chests. It may also be gone already, hence the check that it exists.
                if (this.Exists && controller.previousCampaignModel is null) base.Close();
            };
            window?.Show();
            UpdateView();
        });
    }

    /// <summary>
    /// Two passes: the first looks for a fitting location and, if there is none, tries to prepare
    /// one; the second looks again. Only if that fails too does the message appear.
    /// </summary>
    public void OnFindClick()
    {
        base.Close();
        for (var i = 0; i < 2; i++)
        {
            if (CampaignType == CampaignType.Snowball ? MapController.Instance.ShowLocationWithItem(Model.Item.ItemName, true)
                : MapController.Instance.ShowLocationWithHOMode(SceneAndGUIModifier.GUIModifier.RedReward)) return;
            if (i == 0 && CampaignType == CampaignType.Snowball) SnowballCampaignController.Instance.AddItemToRandomLocation();
            else if (i == 0) SquirrelCampaignController.Instance.AddModeToLocations();
        }
        MessageBox.ShowMessageBox(null, "ID_Text_CampaignView_NoAvailableLocations");
    }

    /// <summary>Closes the window. After the season's end that gives up all chests that are left, so the player is asked.</summary>
    public void OnCloseClick()
    {
        if (isOpening) return;
        if (!IsCampaignEnd || controller!.previousCampaignModel is null)
        {
            base.Close();
            return;
        }
        // The question goes into Remains as well, so a new season closes it and a late answer
        // cannot give up the new chests.
        controller.Remains.Add(MessageBox.ShowAreYouSure(this, "ID_Text_CampaignView_Exit", bag =>
        {
            bag.MessageBox.Close();
            base.Close();
            var player = PlayerController.Instance.PlayerInfo;
            // The event is put together before the chests are given up. With 1 received of 4, it
            // names chests 0, 2 and 3; AddReceivedReward(-1) then fills the list to 4, which ends
            // the campaign and clears it.
            var left = Model.Rewards.Where((_, i) => !Model.CampaignModelData.RewardReceived.Contains(i)).Select(static chest => $"{chest.Model?.Name}, ");
            Analytics.SendEvent("ChestsCampaignDeclined", ("Chests", string.Concat(left)), ("Coins", player.Coins), ("Crystals", player.Crystals), ("Coupons", player.Coupons),
                ("ItemsCount", PlayerController.Instance.CountOf(Model.Item.ItemName)), ("CampaignName", Model.Name));
            controller.AddReceivedReward(-1);
            InstancesManager.SaveSoon();
        }, static bag => bag.MessageBox.Close(), useRedColorForLeft: true));
    }

    public override void OnBackButton() => OnCloseClick();
    public override void OnBackgroundClick() => OnCloseClick();

    /// <summary>
    /// The timer and the player controller can both outlive the window, so their handlers are
    /// removed here. The player controller may also be gone first, and is then left alone.
    /// </summary>
    protected override void WhenDestroyed()
    {
        Follow(null);
        if (PlayerController.IsExists) PlayerController.Instance.OnHeldChanged -= OnHeldChanged;
        base.WhenDestroyed();
    }
}
