/*
 * Shows one collection as slots for what it takes, a cell for its result and small cells for extra
 * rewards, and carries out the exchange. Init binds the row to a collection and may be called
 * again for another. A click on the button either points at the first slot that lacks something or
 * goes on to Collect. Collect takes the items, gives the rewards, raises the counters, saves, and
 * then refreshes the row for the next hand-in.
 */
using Larkmoor.Map;
using Larkmoor.Models;

namespace Larkmoor.Economy;

/// <summary>A collection in the albums: what it needs, what it gives, and the button that hands it in.</summary>
public sealed class CollectionRow : MonoBehaviourEx
{
    public UILabel? CaptionLabel;
    public List<CollectionRequiredItem> RequiredItems = [];
    public List<CollectionAdditionalItem> AdditionalRequiredItems = [];
    public CollectionResultItem? ResultItem;
    public Button? CollectButton;

    /// <summary>Points at the button.</summary>
    public MapArrow? HintArrow;

    /// <summary>What comes with the result.</summary>
    public Table? rewardsTable;
    public UISprite? rewardTemplate;

    private readonly List<SceneObject> instantiatedRewards = [];
    private CollectionModel collection = null!;
    private CollectionsView collectionsView = null!;
    private SceneObject? rewardEffect;

    /// <summary>Comes with the result's path.</summary>
    public event Action<string>? OnRewardCollected;

    /// <summary>
    /// The slots in use, required ones before additional ones. Fill switches off those without an
    /// item, and that alone decides what is checked, taken and refreshed.
    /// </summary>
    private IEnumerable<CollectionAdditionalItem> Slots => RequiredItems.Concat(AdditionalRequiredItems).Where(static slot => slot.SceneObject.Active);

    /// <param name="wasCollected">A result waits for the window to close.</param>
    public void Init(CollectionModel shown, CollectionsView hostView, bool wasCollected)
    {
        (collection, collectionsView) = (shown, hostView);
        HintArrow?.Hide(true);
        CaptionLabel!.Text = LocalizationManager.GetLocalizedStringUseID(shown.GetFullPath());
        ShowRewards();
        Fill(RequiredItems, shown.GetItemsNeeded());
        Fill(AdditionalRequiredItems, shown.GetAdditionalItemsNeeded());
        ResultItem!.Init(shown, hostView, wasCollected);
        UpdateCollectButton();
    }

    private void ShowRewards()
    {
        // Cells of an earlier Init go first, or the table would show the rewards of both
        // collections.
        foreach (var old in instantiatedRewards) old.DestroyNow();
        instantiatedRewards.Clear();
        rewardTemplate!.SceneObject.Active = false;
        foreach (var reward in collection.ExtraRewards)
        {
            var entry = SceneObject.Copy(rewardTemplate.SceneObject, rewardsTable!.SceneObject);
            entry.Active = true;
            var (picture, model) = (entry.UISprite()!, CurrentGameState.Instance.GetModel<ItemModel>(reward.ItemName)!);
            (picture.Atlas, picture.SpriteName) = (model.Atlas, model.SpriteName);
            entry.GetBelow<UILabel>()!.Text = reward.Count.ToText();
            instantiatedRewards.Add(entry);
        }
        rewardsTable!.Reposition();
    }

    /// <summary>
    /// Five slots and three items leave the first three slots on and the last two off.
    /// </summary>
    private void Fill<T>(List<T> slots, List<InventoryModel.Item> items) where T : CollectionAdditionalItem
    {
        for (var i = 0; i < slots.Count; i++)
        {
            slots[i].SceneObject.Active = i < items.Count;
            if (i < items.Count) slots[i].Init(collection, items[i], i);
        }
    }

    /// <summary>What the player has, or what the next hand-in takes, has changed.</summary>
    public void UpdateView()
    {
        // Pairs slots and needs by position, so both must keep the order used in Init. With three
        // of five required slots in use, the fourth need meets the first additional slot, because
        // the two idle ones are filtered out. The counts are asked for again, as a hand-in may
        // have changed them.
        foreach (var (slot, item) in Slots.Zip(collection.GetItemsNeeded().Concat(collection.GetAdditionalItemsNeeded()))) slot.UpdateGUI(item.Count);
        ResultItem!.UpdateGUI();
        UpdateCollectButton();
    }

    /// <summary>Grey, it still tells what is missing.</summary>
    public void UpdateCollectButton() => CollectButton!.Greyed = !IsEnough();

    /// <summary>
    /// True also when no slot is in use, since there is nothing to lack.
    /// </summary>
    public bool IsEnough() => Slots.All(static slot => slot.IsEnough());

    public void OnCollectButtonClicked()
    {
        // Stops at the first slot that falls short and draws attention to it; nothing is taken.
        if (Slots.FirstOrDefault(static slot => !slot.IsEnough()) is { } missing)
        {
            collectionsView.AnimateRequirementItem(missing.SceneObject);
            return;
        }
        HintArrow?.Hide(false);
        Collect();
    }

    /// <summary>
    /// Does not check the slots itself, so a caller must have made sure of IsEnough.
    /// </summary>
    public void Collect()
    {
        InstancesManager.AudioManager?.PlaySoundInGroup("Effects", "collect");
        // The list is fixed before the first removal, so that nothing set off by a removal can
        // disturb the loop.
        foreach (var slot in Slots.ToList()) slot.RemoveFromInventory();
        ResultItem!.AddToInventory();
        // Raised after the items are taken and before the notification, so listeners and
        // UpdateView meet the new count.
        collection.CollectCount++;
        GameController.Instance.Notify(collection, GameController.EventType.CollectionCompleted);
        PlayerController.Instance.PlayerInfo.CollectionsNum++;
        // Asked for once items, rewards and both counters have changed, so that they are saved
        // together.
        InstancesManager.SaveSoon();
        UpdateView();
        OnRewardCollected?.Invoke(collection.ItemReward.ItemName);
        Burst();
        collectionsView.praise?.Show(collection);
    }

    private void Burst()
    {
        // Copied at the first hand-in and used again afterwards, or copied anew if it no longer
        // exists.
        if (!rewardEffect.Exists) rewardEffect = SceneObject.Copy(collectionsView.pickupEffect!, ResultItem!.SceneObject);
        // Switching it off and on starts the effect again even if it is still active from the last
        // hand-in.
        rewardEffect.Active = false;
        rewardEffect.Active = true;
    }
}
