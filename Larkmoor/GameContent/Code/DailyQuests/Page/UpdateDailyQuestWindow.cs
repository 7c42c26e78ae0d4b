/*
 * Asks the player to confirm another daily task, paid or free, while a countdown runs to the next
 * reset. Init prepares the price and shows one of the two groups. Both buttons end in Confirm, the
 * paid one after BuyItem reports success and the free one after the modifier is checked again.
 * Confirm raises OnUpdateClick and closes; when the countdown ends, the window closes without
 * raising it.
 */
using Larkmoor.Economy;
using Larkmoor.Models;

namespace Larkmoor.DailyQuests;

public sealed class UpdateDailyQuestStarter() : WindowStarter<UpdateDailyQuestWindow>("DailyQuests", "UpdateDailyQuestWindow");

/// <summary>Asks whether another task may come, for a price or for nothing.</summary>
public sealed class UpdateDailyQuestWindow : LMViewController
{
    /// <summary>The player wants another, and has paid.</summary>
    public event Action? OnUpdateClick;

    public UILabel? timerLabel;
    public SceneObject? paidGroup, freeGroup;
    public BuyButton? buyButton;

    private Timer? resetTimer;
    private ShopModel.ShopItem? updateItem;

    public override void Init()
    {
        base.Init();
        var tasks = DailyQuestController.Instance;
        // In milliseconds: the last reset plus one day, less the present time. A reset 20 hours
        // ago leaves 4 hours, or 14,400,000.
        resetTimer = new Timer("ResetTimerForUpdateDailyQuestWindow", tasks.PrevResetTime + 86_400_000 - TimeService.CurSystemTime) { DontSave = true };
        resetTimer.OnTick += OnResetTimerTick;
        resetTimer.OnTimerFinished += OnTimerFinished;
        resetTimer.Start();
        OnResetTimerTick(resetTimer);
        updateItem = new ShopModel.ShopItem("UpdateDailyQuestItem", 1, tasks.Settings.UpdatePrice, ItemModel.PriceType.Crystals);
        // Replaces the crystals with the gifting resource, and must come before the button is set
        // up with the item.
        if (GlobalModifiers.ChangeUpdateDailyTasksPriceResource)
            (updateItem.PriceResourceOverride, updateItem.ItemToChangeOverride) = (ItemModel.PriceType.Item, GameController.Instance.GameSettings!.GiftingResource);
        buyButton!.Init(updateItem);
        buyButton.OnBuyClicked += OnBuyClick;
        ShowPrice(!GlobalModifiers.FreeUpdateDailyTasks);
    }

    private void ShowPrice(bool paid) => (paidGroup!.Active, freeGroup!.Active) = (paid, !paid);
    private void OnResetTimerTick(Timer timer) => timerLabel!.Text = timer.GetRemainingTimeString(true, true);
    private void OnTimerFinished(Timer timer) => CloseWithOpened();

    /// <summary>Brings another task for nothing, unless the amulet for that has ended while the question was open.</summary>
    public void OnFreeClick()
    {
        // Read again because the modifier may have ended since Init chose the free group. The
        // player then sees the price, and no task is exchanged.
        if (GlobalModifiers.FreeUpdateDailyTasks) Confirm();
        else
        {
            ShowPrice(true);
            MessageBox.ShowMessageBox(this, "ID_Text_Message_AmuletEnd");
        }
    }

    public void OnBuyClick(SceneObject src) => PlayerController.Instance.BuyItem(updateItem!, bought =>
    {
        if (bought) Confirm();
    }, this, 1);

    private void Confirm()
    {
        // Handlers are raised only while the window is opening or open, so a second click during
        // closing does nothing. They are taken out of the event before they run, so one that leads
        // back here finds none left to call.
        var (told, confirmed) = (OnUpdateClick, State is WindowState.Showing or WindowState.Visible);
        if (!confirmed) return;
        OnUpdateClick = null;
        Guard.Each(told);
        Close();
    }

    protected override void WhenDestroyed()
    {
        OnUpdateClick = null;
        resetTimer?.Stop(false);
        base.WhenDestroyed();
    }
}
