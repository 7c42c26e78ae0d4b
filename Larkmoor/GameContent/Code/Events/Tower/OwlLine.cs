/*
 * Draws one floor of the tower and sells the saving of it. The tower's window makes one line for
 * each floor, fills it by Init, and later calls the update methods with the new marks; the line
 * keeps only its number and whether it has prizes. A click on the lock asks the player, buys, and
 * then calls back into the window, which stores the saved floor and recolours the lines.
 */
using System.Globalization;
using Larkmoor.Economy;
using Larkmoor.Models;

namespace Larkmoor.Events;

/// <summary>A floor: its number, its two prizes, and the button that saves it.</summary>
public sealed class OwlLine : MonoBehaviourEx
{
    private const float LightSeconds = 0.8f;
    private static readonly Color saved = new(1, 0, 0.7882353f, 1), reached = new(0, 1, 0.5725490f, 1), behind = new(0.66f, 0.66f, 0.72f, 1);

    public UILabel? levelLabel;
    public BuyButton? lockButton;
    public UISprite? wall;

    /// <summary>The flag of a floor that was reached; the light in its windows belongs to it.</summary>
    public UISprite? completeSprite;
    public ItemsListTemplate? itemTemplate, premiumItemTemplate;
    public SceneObject? premiumLock, unlockParticles;

    private OwlViewController owlViewController = null!;
    /// <summary>
    /// What the lock button sells. It is set when the button is shown, and LockClick relies on
    /// that.
    /// </summary>
    private ShopModel.ShopItem? lockItem;
    private int num;
    private bool withReward, withPremiumReward;

    public void Init(OwlViewController host, int levelNum, InventoryModel.Item reward, InventoryModel.Item premiumReward, int lockedLevel, bool complete, bool withLockButton, int maxLevel, int maxLevelVip, bool isVip)
    {
        (owlViewController, num) = (host, levelNum);
        SceneObject.Name = $"Floor{levelNum:00}";
        // The walls take turns: floor 4 gets storey-1, floor 5 gets storey-2.
        wall!.SpriteName = $"storey-{1 + levelNum % 2}";
        // Players count from one, the code from zero.
        levelLabel!.Text = (levelNum + 1).ToString(CultureInfo.InvariantCulture);
        lockButton!.OnBuyClicked += LockClick;
        UpdateLock(lockedLevel);
        ShowLockButton(withLockButton);
        (withReward, withPremiumReward) = (Fill(itemTemplate!, reward), Fill(premiumItemTemplate!, premiumReward));
        UpdateCompleteState(complete, maxLevel, maxLevelVip, isVip);
    }

    /// <summary>
    /// A floor without a prize hides its cell. The answer is remembered, so that
    /// UpdateCompleteState does not bring the empty cell back.
    /// </summary>
    private static bool Fill(ItemsListTemplate cell, InventoryModel.Item reward)
    {
        cell.SceneObject.Active = reward.Model is not null;
        if (reward.Model is { } item) cell.Init(null, item, reward.Count, true, null, null, true, true, false);
        return reward.Model is not null;
    }

    public void UpdateLock(int lockedLevel)
    {
        // Only the saved floor itself has its own colour; whether the flag is seen at all is up to
        // UpdateCompleteState.
        completeSprite!.Color = num == lockedLevel ? saved : reached;
        wall!.Color = num < lockedLevel ? behind : Color.White;  // a wall stays a wall: nothing shows through it
    }

    /// <summary>Sparks where a floor below the saved one is safe now, too.</summary>
    public void ShowUnlocked() => unlockParticles!.Active = true;

    public void ShowLockButton(bool withLockButton)
    {
        lockButton!.SceneObject.Active = withLockButton;
        if (!withLockButton) return;
        var settings = OwlController.Instance.OwlSettings!;
        // The price grows with the floor and is rounded up: a coefficient of 2.5 makes floor 3
        // cost 8, not 7.5.
        lockItem = new ShopModel.ShopItem("LockOwlLevelItem", 1, (int)MathF.Ceiling(settings.PriceCoef * num), settings.LockPriceResource);
        lockButton.Init(lockItem);
    }

    public void UpdateCompleteState(bool complete, int maxLevel, int maxLevelVip, bool isVip)
    {
        var flag = completeSprite!.SceneObject;
        // Asked before the flag is switched on below, so that only a flag that was hidden until
        // now fades in.
        if (!flag.Active && maxLevel >= num)
        {
            completeSprite.Alpha = 0;
            Tweens.Alpha(completeSprite, 1, LightSeconds);
        }
        flag.Active = maxLevel >= num;
        // The plain prize goes once the floor is complete or paid.
        itemTemplate!.SceneObject.Active = withReward && !complete && maxLevel < num;
        // Without the pass the second prize stays in view even on floors already passed, to show
        // what the pass would bring. With it the prize goes when paid: at maxLevelVip 4, floor 4
        // is empty and floor 5 still shows its own.
        premiumItemTemplate!.SceneObject.Active = withPremiumReward && (!isVip || maxLevelVip < num);
        premiumLock!.Active = withPremiumReward && !isVip;
    }

    /// <summary>Takes the lock off the prizes for holders of the pass.</summary>
    public void UnlockVip()
    {
        // The pass saves each floor the owl lands on, so there is nothing left to sell here.
        ShowLockButton(false);
        var sign = premiumLock!;
        if (sign.ActiveInScene) Tweens.Scale(sign, Vector3.Zero, 0.5f).Ease(Easing.InBack).OnDone(() => sign.Active = false);
    }

    public void HidePremium() => premiumItemTemplate!.SceneObject.Active = false;

    public void LockClick(SceneObject go)
    {
        if (!PlayerController.Instance.IsEnoughMoney(lockItem!)) return;
        // Listed among the offers, so that the question closes when the campaign ends and no floor
        // is bought after that.
        OwlController.Instance.Offers.Add(MessageBox.ShowAreYouSure(owlViewController, bag =>
        {
            bag.MessageBox.Close();
            PlayerController.Instance.BuyItem(lockItem!, bought =>
            {
                // The purchase answers later and may fail. Only a success saves the floor and
                // takes the button away.
                if (!bought) return;
                owlViewController.LockClick(num);
                Analytics.SendEvent("SaveFloor", ("floorNumber", num + 1), ("cost", lockItem!.GetRealPrice()), ("crystalsBalance", PlayerController.Instance.PlayerInfo.Crystals));
                ShowLockButton(false);
            }, null, 1);
        }, static bag => bag.MessageBox.Close()));
    }
}
