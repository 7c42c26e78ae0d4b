/*
 * Brings items to a quest, the bag, an amulet's pad or a collection's pad, and puts them into the
 * inventory. The choice of target is kept in toQuest, amuletPad or collectionPad, and
 * AnimateFlying and FinishFly branch on the same field, so a new target needs a branch in both. An
 * icon that still has to pay ends in Hide, which applies the reward and removes the icon without
 * the base's pulse and fade. A collection piece reaches Hide only after its pad has closed.
 */
using Larkmoor.Events;
using Larkmoor.Map;
using Larkmoor.Models;
using Larkmoor.Quests;

namespace Larkmoor.Economy;

/// <summary>An item for the bag; one that a quest looks for goes there first.</summary>
public class ItemDropGUIItem : ScoredDropGUIItem
{
    /// <summary>
    /// QuestShare is a size, the other two are delays in seconds. With a hideTime of 0.5, a quest
    /// item is gone at 0.35 + 0.5 = 0.85 of the one-second flight, a bag item at 0.5 + 0.5 = 1,
    /// just as it lands.
    /// </summary>
    private const float QuestShare = 0.75f, QuestFade = 0.35f, BagFade = 0.5f;

    protected bool toQuest;

    protected override UIWidget? Destination => Interface!.inventoryDestination;

    protected override void InitDestination()
    {
        // Without the town's interface FindQuest gives null, so in a round the base picks the
        // score pad.
        myDestination = FindQuest();
        toQuest = myDestination.Exists;
        if (!toQuest) base.InitDestination();
    }

    protected UIWidget? FindQuest() => Interface is { } shown ? FindQuest(shown.questsList) ?? FindQuest(shown.timersItemsList?.questsList) : null;

    private UIWidget? FindQuest(QuestsList? quests)
    {
        if (!quests.Exists) return null;
        foreach (var quest in quests.QuestAliases)
            if (quest.Exists && quest.Model?.CompleteConditions.Exists(condition => condition is FindItemCondition find && find.ItemToFind.ItemName == Data.Name) == true)
                return quest.icon;
        return null;
    }

    protected override void AnimateFlying()
    {
        if (toQuest)
        {
            Fly(QuestShare);
            FadeOut(QuestFade);
            return;
        }
        // An icon that has paid or is only for show flies without fading, because the base's
        // FinishFly fades it after landing.
        if (!noApply) FlyToBag();
        else base.AnimateFlying();
    }

    protected void FlyToBag()
    {
        // Must come before Fly: without a target Fly calls FinishFly at once, and the interface
        // would hear of the arrival before the start.
        Interface?.OnDropStartFlying();
        FadeOut(BagFade);
        Fly(1);
    }

    protected override void FinishFly()
    {
        if (noApply)
        {
            base.FinishFly();
            return;
        }
        isFlying = false;
        if (!toQuest)
        {
            Interface?.OnDropArrived();
            PlaySound();
        }
        Hide();
    }

    protected override void PlaySound() => Play("reward_entered_inventory");

    protected virtual void Hide()
    {
        // Pays before the icon is removed. If the reward was applied earlier, noApply makes this
        // call do nothing and only the removal remains.
        ApplyDrop();
        OnHidden();
    }

    /// <summary>Puts the item into the bag and opens the window that belongs to it, unless the scene is ending.</summary>
    protected override void Give()
    {
        if (Model is not { } model) return;
        var player = PlayerController.Instance;
        player.Inventory.AddInventoryItem(model, Data.Count, false);
        player.SendItemAnalytic(new InventoryModel.Item(model, Data.Count), Data.Count, Data.ResourceOrigin);
        player.CollectionIsOpened(model);
        // The item is in the bag by now; what follows only opens windows or uses cards.
        if (!DropController.Instance.Initialized) return;
        if (SquirrelCampaignController.Instance is { CampaignActive: true, campaignModel: { } squirrels } && squirrels.Item.ItemName == Data.Name)
            SquirrelCampaignController.Instance.CreateWindow(false);
        if (SnowballCampaignController.Instance is { CampaignActive: true, campaignModel: { } snowballs } && snowballs.Item.ItemName == Data.Name)
            SnowballCampaignController.Instance.CreateWindow(false);
        // Three cards received together are used three times. A wonder's window opens only from
        // the required level on, and only if no other window or Lead would be disturbed.
        if (model is ScratchCardItemModel { InstantlyLaunch: true } card)
            for (var i = 0; i < Data.Count; i++) card.Use();
        else if (model.Type == ItemModel.ItemType.MiraclesRequirement && MapController.Instance.FindMapMiracleContainingItem(model) is { } wonder
            && player.PlayerInfo.Level >= GameController.Instance.GameSettings!.MiraclesMinLevel && !InstancesManager.WindowsManager.IsNonInitialWindowsExist && !Lead.IsUnderWay)
        {
            wonder.Focus(true);
            wonder.ShowCurStateWindow(model);
        }
    }
}

/// <summary>An amulet for the bag, or one just used, whose pad appears when it arrives there.</summary>
public sealed class AmuletDropGUIItem : ItemDropGUIItem
{
    private AmuletPadItem? amuletPad;

    /// <summary>
    /// Stricter than the base, as a score pad is not enough: InitDrop reads the interface without
    /// testing it again.
    /// </summary>
    public override bool IsTargetExists() => Interface is not null;

    public override bool InitDrop(DropData data, Camera? mainCamera, SceneObject? FollowToObject, Vector3 srcPosition)
    {
        if (!base.InitDrop(data, mainCamera, FollowToObject, srcPosition)) return false;
        // One that was won while another of its kind begins to work belongs into the bag.
        if (!DropController.Instance.DropItems.Exists(drop => ReferenceEquals(drop, data)) &&
            Interface!.timersItemsList?.amuletsList?.GetAmuletPadItem(data.Name) is { isVisible: false } pad) amuletPad = pad;
        myDestination = amuletPad?.amulet ?? Interface!.inventoryDestination;
        return true;
    }

    /// <summary>
    /// Empty on purpose: InitDrop has chosen already, and the inherited choice would replace the
    /// amulet's pad with a quest or the bag.
    /// </summary>
    protected override void InitDestination() { }

    protected override void AnimateFlying()
    {
        if (amuletPad is null) FlyToBag();
        else Fly(1);
    }

    protected override void FinishFly()
    {
        if (amuletPad is null)
        {
            base.FinishFly();
            return;
        }
        isFlying = false;
        if (amuletPad.Exists) amuletPad.Show();
        Hide();
    }
}

/// <summary>A piece of a collection: its pad opens, takes the piece in and closes again.</summary>
public sealed class CollectionItemDropGUIItem : ItemDropGUIItem
{
    private const float PadTime = 1;

    /// <summary>
    /// Null means that the piece travels like any other item, or that its pad has already closed.
    /// </summary>
    private CollectionPad? collectionPad;

    protected override void InitDestination()
    {
        if (Model is { CollectionReward: false } && Interface?.AddCollectionForItem(Data.Name) is { } pad && pad.GetItemPlace(Data.Name) is { } place)
            (collectionPad, myDestination) = (pad, place);
        else base.InitDestination();
    }

    protected override void AnimateFlying()
    {
        if (collectionPad is null) base.AnimateFlying();
        else Fly(1);
    }

    protected override void FinishFly()
    {
        if (collectionPad is null)
        {
            base.FinishFly();
            return;
        }
        isFlying = false;
        // The picture vanishes and the place in the pad becomes opaque in the same step, so the
        // piece seems to settle there. Nothing is paid yet.
        sprite!.Alpha = 0;
        PlaySound();
        if (myDestination.Exists) myDestination.Alpha = 1;
        // Without pad or interface no closing can be awaited, so the piece is paid now.
        if (!collectionPad.Exists || Interface is not { } shown)
        {
            Hide();
            return;
        }
        // Subscribed before the removal begins, so that the event can't be missed even if it comes
        // at once.
        collectionPad.OnPadHidden += OnPadHidden;
        shown.RemoveCollection(collectionPad.SceneObject, PadTime);
    }

    private void OnPadHidden(SceneObject pad)
    {
        if (collectionPad is null || !this.Exists) return;  // the scene's end has paid
        // Clearing the field after unsubscribing makes a repeated call return above.
        collectionPad.OnPadHidden -= OnPadHidden;
        collectionPad = null;
        Hide();
    }
}
