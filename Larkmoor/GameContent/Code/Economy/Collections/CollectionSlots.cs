using Larkmoor.BackEnd;
using Larkmoor.Map;
using Larkmoor.Models;
using Larkmoor.Quests;

namespace Larkmoor.Economy;

/// <summary>The cell of something that handing in a collection takes. It is pale until the player has enough.</summary>
public class CollectionAdditionalItem : MonoBehaviourEx
{
    private const float Missing = 0.35f;

    public ItemsListTemplate? itemInfo;

    /// <summary>Colours of the count, when the player has enough and when not.</summary>
    public Color heldColor, missingColor;

    protected InventoryModel.Item needed = new();
    private CollectionModel? album;

    public string ItemPath => needed.ItemName;

    /// <param name="itemNum">Its place in the row.</param>
    public virtual void Init(CollectionModel hostModel, InventoryModel.Item item, int itemNum)
    {
        (album, needed) = (hostModel, new InventoryModel.Item(item));
        itemInfo!.Init(this.GetUpwards<ScrollView>(), item.Model, item.Count, true, ViewController, hostModel, true, true, false);
        UpdateGUI(item.Count);
    }

    public bool IsEnough() => PlayerController.Instance.Inventory.IsEnough(needed);

    public virtual void UpdateGUI(int newNeedCount)
    {
        needed.Count = newNeedCount;
        var cell = itemInfo!;
        (cell.sprite!.Alpha, cell.count!.Color, cell.UISprite!.SpriteName) = IsEnough() ? (1, heldColor, "cell") : (Missing, missingColor, "cell-empty");
        if (needed.Model is { } item) cell.sprite.Get<InventoryWindowLauncher>()?.Init(item, ViewController, album, newNeedCount, false);  // its card sells no more than is needed
        cell.count.Text = $"{PlayerController.Instance.CountOf(ItemPath).ToText()}/{newNeedCount.ToText()}";
    }

    public void RemoveFromInventory() =>
        PlayerController.Instance.Inventory.RemoveInventoryItem(ItemPath, needed.Count, ResourceAnalytics.ItemSpentType.Collection);
}

/// <summary>A piece of a collection. A magnifier marks it while it is missing and can be found.</summary>
public sealed class CollectionRequiredItem : CollectionAdditionalItem
{
    public UISprite? Magnifier;

    private int search = -1;
    private bool canBeFound;

    /// <summary>Shows a piece, and looks some frames later where it can be found: each piece of a row in another frame.</summary>
    public override void Init(CollectionModel hostModel, InventoryModel.Item item, int itemNum)
    {
        canBeFound = false;
        base.Init(hostModel, item, itemNum);
        StopAndPlayTween(ref search, callOnComplete: false, () => Tweens.AfterFrames(SceneObject, itemNum + 1, UpdateFindState));
    }

    public void UpdateFindState()
    {
        search = -1;
        canBeFound = FindItemConditionGUI.CanBeFound(needed, ignoreCollections: true);
        UpdateGUI(needed.Count);
    }

    public override void UpdateGUI(int newNeedCount)
    {
        base.UpdateGUI(newNeedCount);
        Magnifier!.SceneObject.Active = canBeFound && !IsEnough();
    }
}

/// <summary>What a collection gives. It is pale until the player has had one.</summary>
public sealed class CollectionResultItem : MonoBehaviourEx
{
    private const float Missing = 0.35f;

    public ItemsListTemplate? itemInfo;

    /// <summary>The mark of an item that the player has.</summary>
    public SceneObject? HaveSprite;

    private CollectionModel collectionModel = null!;
    private CollectionsView collectionsView = null!;

    /// <summary>Whether one is on its way to the player, which counts already.</summary>
    private bool tempCollected;

    public void Init(CollectionModel model, CollectionsView hostView, bool wasCollected)
    {
        (collectionModel, collectionsView, tempCollected) = (model, hostView, wasCollected);
        itemInfo!.Init(this.GetUpwards<ScrollView>(), model.ItemReward.Model, 1, true, hostView, model, true, true, false);
        UpdateGUI();
    }

    public void UpdateGUI()
    {
        var count = PlayerController.Instance.CountOf(collectionModel.ItemReward.ItemName) + (tempCollected ? 1 : 0);
        itemInfo!.sprite!.Alpha = count > 0 ? 1 : Missing;
        itemInfo.sprite.Get<InventoryWindowLauncher>()?.UpdateButton();
        itemInfo.count!.Text = count > 1 ? count.ToText() : "";
        HaveSprite!.Active = count > 0;
    }

    /// <summary>The rewards are the player's from now on, and fly when the window has closed.</summary>
    public void AddToInventory()
    {
        tempCollected = true;
        UpdateGUI();
        foreach (var reward in collectionModel.ExtraRewards.Prepend(collectionModel.ItemReward))
            if (DropController.Instance.AddAndShowDrop(reward.ItemName, reward.Count, ResourceAnalytics.ItemType.Collection, "Collection", showManually: true) is { } drop) collectionsView.AddDrop(drop);
        AchievementsController.Instance.GetAchieveData<AchieveCounterData>(nameof(AchievementTypes.CollectionCollected))?.AddValue(1).Update();
    }
}
