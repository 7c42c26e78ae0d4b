/*
 * Shows one level as unplayed, active or done, together with its number, present and lock.
 * RoadCampaignView calls Init once for each stone in use, and later the animation and reward
 * methods. Each change of state first sets pictures, collider and number and then raises its
 * event, on which RoadLevelButtonEffects restyles the number. Whether a prize is due is not kept
 * here but read from the current campaign, which also pays it.
 */
using System.Globalization;
using Larkmoor.Economy;
using Larkmoor.Models;
using Larkmoor.Options;

namespace Larkmoor.Events;

/// <summary>A stone of a road, and the present beside it.</summary>
public sealed class RoadLevelButton : MonoBehaviourEx
{
    /// <summary>The names of the stones' pictures end in it.</summary>
    public enum ButtonSizeEnum { Small = 0, Big = 1 }

    public event Action? OnSetComplete, OnSetActive, OnSetUnActive;

    public TextMeshExt? levelNumTextMesh;
    public SceneSprite? uncompletedSprite, completedSprite, activeSprite;
    public SceneObject? rewardGO, rewardParticles;
    public SceneSprite? rewardPicture;
    public ClipPlayer? lockAnimation;

    private ButtonSizeEnum buttonSize;
    private RoadCampaignView campaignView = null!;
    private InventoryModel.Item reward = new();
    private Collider? buttonCollider;
    private int num;
    private bool hasVipReward, autoReward;

    [Authored]
    public ButtonSizeEnum ButtonSize
    {
        get => buttonSize;
        set
        {
            if (buttonSize == value) return;
            // The old size is still needed to find the word to replace, so buttonSize changes only
            // afterwards: a name ending in Small then ends in Big.
            foreach (var sprite in (SceneSprite?[])[uncompletedSprite, completedSprite, activeSprite])
                if (sprite is not null) sprite.SpriteName = sprite.SpriteName.Replace($"{buttonSize}", $"{value}", StringComparison.Ordinal);
            buttonSize = value;
        }
    }

    private SceneObject LockSign => lockAnimation!.Transform.Parent!.SceneObject;
    private static RoadCampaignController Campaign => RoadCampaignOrchestra.Instance.currentCampaign!;

    public void Init(RoadCampaignView view, int number, RoadLocationSettings level)
    {
        SceneObject.Active = true;
        rewardParticles!.Active = false;
        (campaignView, num, reward, hasVipReward, autoReward) = (view, number, level.Reward, level.IsVip, level.AutoReward);
        buttonCollider = this.Get<Collider>();
        var (passed, isVip) = (num < Campaign.CurrentLevel, Campaign.IsVip);
        // A plain present shows until its level is passed. One for the pass goes only when the
        // level is passed and the pass is there; without a pass it stays, sparkling, on passed
        // stones.
        rewardGO!.Active = reward.Model is not null && (hasVipReward ? !isVip || !passed : !passed);
        if (reward.Model is { } item)
        {
            (rewardPicture!.Collection, rewardPicture.SpriteName) = (item.Atlas, item.SpriteName);
            rewardGO.Get<InputSink>()!.OnUp += OnRewardClick;
            rewardParticles.Active = rewardGO.Active && passed;
        }
        LockSign.Active = hasVipReward && !isVip;
        levelNumTextMesh!.text = (num + 1).ToString(CultureInfo.InvariantCulture);
        if (num == Campaign.CurrentLevel) SetActive();
        else if (passed) SetComplete();
        else SetUnComplete();
        InputSinkSafe.OnUp += OnClick;
    }

    private void Show(SceneSprite state, bool answers)
    {
        buttonCollider?.Enabled = answers;
        // One picture stays on, the one passed in. Its collider answers on the active stone alone.
        foreach (var sprite in (SceneSprite[])[uncompletedSprite!, completedSprite!, activeSprite!]) sprite.SceneObject.Active = sprite == state;
    }

    public void SetActive()
    {
        if (completedSprite is null) return;
        Show(activeSprite!, true);
        Guard.Each(OnSetActive);
    }

    public void SetComplete()
    {
        if (activeSprite is null) return;
        Show(completedSprite!, false);
        levelNumTextMesh!.SceneObject.Active = false;
        // Raised after the number is hidden, so that a listener can bring it back, as the Easter
        // stones do.
        Guard.Each(OnSetComplete);
    }

    public void SetUnComplete()
    {
        Show(uncompletedSprite!, false);
        levelNumTextMesh!.SceneObject.Active = true;
        Guard.Each(OnSetUnActive);
    }

    public void ShowJustCompleteAnimationForPrevLevel(float seconds)
    {
        // Init has already shown this stone as done; it goes back to unplayed until the marker
        // lands.
        SetUnComplete();
        Tweens.AfterSeconds(SceneObject, seconds, SetComplete);
    }

    public void ShowJustCompleteAnimationForCurrentLevel(float seconds)
    {
        SetUnComplete();
        Tweens.AfterSeconds(SceneObject, seconds, SetActive);
    }

    /// <summary>The level was won. A present waits for a tap, one for holders of the pass until there is a pass.</summary>
    public void ShowRewards()
    {
        if (!hasVipReward && autoReward)
        {
            OnRewardTap();
            return;
        }
        // Init hid the present of a passed level, so it is switched on again for the tap.
        rewardGO!.Active = rewardParticles!.Active = true;
        // Without a pass nothing is paid, but the flag falls, so Passed now counts this level:
        // with Level 4 it goes from 3 to 4, and a later pass pays for it. Otherwise the flag stays
        // up until the tap.
        if (hasVipReward && !Campaign.IsVip) Campaign.LastGameWasWin = false;
        else InstancesManager.WindowsManager.CreateWindow(new BlankWindowStarter(OnRewardTap))?.View?.Show();
    }

    public void OnRewardTap()
    {
        // The controller clears the win flag as it pays, so a second tap gives nothing.
        Campaign.GetRewardsForWin();
        HideReward();
    }

    public void HideReward() => rewardGO!.Active = rewardParticles!.Active = false;

    private void OnClick(SceneObject stone) => campaignView.OnLevelButtonClick(num);
    private void OnRewardClick(SceneObject present) => InstancesManager.WindowsManager.CreateWindow(new ItemInfoWindowStarter(reward, null, null, 0, false))?.View?.Show();

    /// <summary>The lock springs open and goes.</summary>
    public void UnlockVip()
    {
        // Stones without a visible lock have nothing to play.
        if (!lockAnimation!.SceneObject.ActiveInScene) return;
        lockAnimation.Enabled = true;
        Tweens.AfterSeconds(SceneObject, lockAnimation.Length, () => LockSign.Active = false);
    }

    public void DeInit()
    {
        OnSetComplete = OnSetActive = OnSetUnActive = null;
        InputSinkSafe.OnUp -= OnClick;
    }

    protected override void WhenDestroyed()
    {
        DeInit();
        base.WhenDestroyed();
    }
}
