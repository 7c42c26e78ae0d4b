/*
 * Shows one recipe as a row and drives its work through CraftController. Init binds the row to a
 * recipe and to that recipe's shared CraftData. From then on, changes of state, changes in what
 * the player holds and ticks of the timer redraw it. The button handlers check the state and hand
 * the work to the controller, whose change of state comes back through OnStateChanged. DeInit has
 * to undo these subscriptions before the row takes another recipe or goes away. The ingredient
 * slots keep their own counts and judge for themselves whether the player has enough.
 */
using Larkmoor.BackEnd;
using Larkmoor.Frame;
using Larkmoor.Models;
using Larkmoor.UI;
using StateType = Larkmoor.Economy.CraftData.StateType;

namespace Larkmoor.Economy;

/// <summary>A recipe: what it takes and makes, and a way to begin it, to hurry it or to take what it made.</summary>
public sealed class CraftRow : MonoBehaviourEx
{
    private const float HintSeconds = 4, HintFade = 1;

    public List<CraftRequiredItem> RequiredItems = [];
    public CraftResultItem? ResultItem;
    public UILabel? CaptionLabel, timerLabel;
    public Button? CraftButton, TakeButton;
    public BuyButton? SpeedUpButton;
    public UIWidget? HintArrow;

    /// <summary>What the row shows in each state of the work.</summary>
    public SceneObject? ReadyRoot, InProgressRoot, DoneRoot;

    private CraftModel model = null!;
    /// <summary>
    /// Null while the row has no recipe. DeInit and the button handlers rely on this.
    /// </summary>
    private CraftData? data;
    private CraftView window = null!;
    private ShopModel.ShopItem speedUpItem = null!;
    /// <summary>
    /// The timer that ShowTime is subscribed to, kept so that the same one can be unsubscribed
    /// later.
    /// </summary>
    private Timer? craftTimer;

    /// <summary>The path of the item.</summary>
    public string Makes => model.ItemReward.ItemName;

    private static CraftController Crafts => CraftController.Instance;
    private static PlayerController Player => PlayerController.Instance;

    /// <summary>A row is used for one recipe after another.</summary>
    public void Init(CraftModel shown, CraftView view, bool hinted)
    {
        // Must come before the fields are replaced, because it unsubscribes from the old data and
        // timer.
        DeInit();
        (model, window, data) = (shown, view, Crafts.GetData(shown.GetFullPath()));
        CaptionLabel!.Text = LocalizationManager.GetLocalizedStringUseID(model.ItemReward.ItemName, true);
        for (var i = 0; i < RequiredItems.Count; i++)
        {
            // With 4 slots and 2 ingredients, slots 0 and 1 are shown and 2 and 3 are switched
            // off. FindMissing skips inactive slots, so old contents there do no harm.
            RequiredItems[i].SceneObject.Active = i < model.ItemsNeeded.Count;
            if (i >= model.ItemsNeeded.Count) continue;
            var needed = model.ItemsNeeded[i];
            RequiredItems[i].Init(needed.Model!, needed.Count);
            RequiredItems[i].ItemSprite!.SceneObject.Need<InventoryWindowLauncher>().Init(needed.Model!, view, model, needed.Count, false);
        }
        ResultItem!.Init(model);
        ResultItem.ItemSprite!.SceneObject.Need<InventoryWindowLauncher>().Init(model.ItemReward.Model!, view, model, 0, false);
        speedUpItem = new ShopModel.ShopItem("CraftSpeedUp", 1, model.SpeedUpPrice, model.SpeedUpPriceType);
        SpeedUpButton!.Init(speedUpItem);
        SpeedUpButton.OnBuyClicked += OnSpeedUpClick;
        data.OnStateChanged += OnStateChanged;
        Player.OnHeldChanged += OnHeldChanged;
        if (hinted) ShowHint();
        UpdateView();
    }

    public void DeInit()
    {
        // Makes a second call harmless, as when a row is released and later destroyed.
        if (data is null) return;
        HintArrow!.SceneObject.Active = false;
        SpeedUpButton!.OnBuyClicked -= OnSpeedUpClick;
        data.OnStateChanged -= OnStateChanged;
        if (craftTimer is not null) craftTimer.OnTick -= ShowTime;
        (data, craftTimer) = (null, null);
        // When the game shuts down, the player may be gone before the row.
        if (PlayerController.IsExists) Player.OnHeldChanged -= OnHeldChanged;
    }

    private void ShowHint()
    {
        // A fade left over from an earlier hint would otherwise go on and dim the new one.
        Tweens.Cancel(HintArrow!.SceneObject);
        (HintArrow.SceneObject.Active, HintArrow.Alpha) = (true, 1);
        // Fully visible for 4 seconds, then faded out over 1, so it is gone after 5.
        Tweens.Alpha(HintArrow, 0, HintFade).DelaySeconds(HintSeconds).Unscaled();
    }

    public void HideHint()
    {
        if (!HintArrow!.SceneObject.Active) return;
        Tweens.Cancel(HintArrow.SceneObject);
        Tweens.Alpha(HintArrow, 0, HintFade).Unscaled();
    }

    private void OnStateChanged(CraftData changed)
    {
        HideHint();
        UpdateView();
    }

    private void OnHeldChanged(string path)
    {
        // Only a recipe that can still be begun depends on what is held, and only on its own
        // ingredients.
        if (data!.State == StateType.Ready && model.ItemsNeeded.Exists(needed => needed.ItemName == path)) UpdateView();
    }

    private void UpdateView()
    {
        var state = data!.State;
        (ReadyRoot!.Active, InProgressRoot!.Active, DoneRoot!.Active) = (state == StateType.Ready, state == StateType.InProgress, state == StateType.Done);
        // Unsubscribes first, since this method runs many times and ShowTime would otherwise be
        // called several times per tick.
        if (craftTimer is not null) craftTimer.OnTick -= ShowTime;
        // StartCraftProgress links the timer before it changes the state, so the timer can already
        // be found here.
        craftTimer = state == StateType.InProgress ? model.GetLinkedTimer(model.TimerName) : null;
        if (craftTimer is not null)
        {
            craftTimer.OnTick += ShowTime;
            ShowTime(craftTimer);
        }
        if (state == StateType.Ready) CraftButton!.Greyed = !IsEnough();
    }

    private void ShowTime(Timer running) => timerLabel!.Text = LMHelper.GetRemainingTimeStringDays(running);

    public bool IsEnough() => FindMissing() is null;

    private CraftRequiredItem? FindMissing()
    {
        CraftRequiredItem? missing = null;
        // Goes on after the first gap, because IsEnough also redraws each slot. Stopping early
        // would leave later slots with old counts.
        foreach (var slot in RequiredItems)
            if (slot.SceneObject.Active && !slot.IsEnough()) missing ??= slot;
        return missing;
    }

    public void OnCraftButtonClick()
    {
        if (data?.State != StateType.Ready) return;
        // StartCraftProgress takes the ingredients without checking, so both the limit and the
        // ingredients are tested here. Finished work that waits to be taken does not count towards
        // the limit.
        if (Crafts.CraftInProgressCount >= GlobalModifiers.ConcurrentItemsCraft)
        {
            MessageBox.ShowMessageBox(window, "ID_Text_Message_CraftInProgress");
            window.ScrollToItem(Crafts.GetCraftingItem(), asMomento: false);
        }
        else if (FindMissing() is { } missing) window.AnimateRequirementItem(missing);
        else
        {
            InstancesManager.AudioManager?.PlaySoundInGroup("Effects", "craft_start");
            Crafts.StartCraftProgress(model);
            CraftView.Report("Started", model);
        }
    }

    private void OnSpeedUpClick(SceneObject button)
    {
        if (data?.State != StateType.InProgress) return;
        // Held apart from the field, as the row may show another recipe by the time the purchase
        // is answered.
        var recipe = model;
        Player.BuyItem(speedUpItem, success =>
        {
            if (!success) return;
            CraftController.SpeedUp(recipe);
            CraftView.Report("SpeedUp", recipe);
        }, window, 1);
    }

    /// <summary>Hands the result out, which flies home when the window has made way.</summary>
    public void TakeCraftItem()
    {
        // Taking the result sets the state back to Ready, so a second click ends here and pays
        // nothing.
        if (data?.State != StateType.Done) return;
        var reward = model.ItemReward;
        var drop = DropController.Instance.AddAndShowDrop(reward.ItemName, reward.Count, ResourceAnalytics.ItemType.Craft, "Craft", showManually: true);
        Crafts.TakeCraftItem(model);
        if (drop is not null)
            window.OnWindowClosed += _ =>
            {
                if (drop.Exists) drop.Show();
            };
        // Comes after the subscription above, so that the drop is shown by this very closing.
        window.Close();
    }

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        DeInit();
    }
}

/// <summary>An ingredient. It is pale until the player has enough.</summary>
public sealed class CraftRequiredItem : MonoBehaviourEx
{
    private const float Missing = 0.35f;

    public UISprite? ItemSprite;
    public UILabel? CountLabel;

    /// <summary>Colours of the count, when the player has enough and when not.</summary>
    public Color heldColor, missingColor;

    private string itemName = "";
    private int needCount;

    public void Init(ItemModel item, int count)
    {
        (itemName, needCount) = (item.GetFullPath(), count);
        (ItemSprite!.Atlas, ItemSprite.SpriteName) = (item.Atlas, item.SpriteName);
        UpdateView();
    }

    public void UpdateView()
    {
        var have = PlayerController.Instance.CountOf(itemName);
        (ItemSprite!.Alpha, CountLabel!.Color) = have < needCount ? (Missing, missingColor) : (1, heldColor);
        // On a slot's first use the launcher may be missing, as the row sets it up only after the
        // slot's Init.
        ItemSprite.SceneObject.Get<InventoryWindowLauncher>()?.UpdateButton();
        // Holding 2 of 3 gives "2/3"; for a resource only the needed 3 is written.
        CountLabel.Text = PlayerController.IsItemResource(itemName) ? needCount.ToText() : $"{have.ToText()}/{needCount.ToText()}";
    }

    public bool IsEnough()
    {
        // Redraws as well, so the picture agrees with the answer.
        UpdateView();
        return PlayerController.Instance.CountOf(itemName) >= needCount;
    }
}

/// <summary>What a recipe makes.</summary>
public sealed class CraftResultItem : MonoBehaviourEx
{
    public UISprite? ItemSprite;
    public UILabel? CountLabel;

    public void Init(CraftModel model)
    {
        var item = model.ItemReward;
        (ItemSprite!.Atlas, ItemSprite.SpriteName) = (item.Model?.Atlas, item.Model?.SpriteName ?? "");
        // A single piece goes without a number.
        CountLabel!.SceneObject.Active = item.Count > 1;
        CountLabel.Text = item.Count.ToText();
    }
}
