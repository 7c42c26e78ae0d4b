using Larkmoor.Models;

namespace Larkmoor.Economy;

/// <summary>A collection in the albums: what it needs, what it gives, and the button that hands it in.</summary>
public sealed class CollectionRow : MonoBehaviourEx
{
    public UILabel? CaptionLabel;
    public List<CollectionRequiredItem> RequiredItems = [], AdditionalRequiredItems = [];
    public ItemsListTemplate? ResultItem;

    /// <summary>Marks a result that the player has.</summary>
    public SceneObject? HaveSprite;

    /// <summary>What comes with the result.</summary>
    public List<ItemsListTemplate> rewards = [];
    public Button? CollectButton;
    public SceneObject? pickupEffect;

    private CollectionModel collection = null!;
    private CollectionsView collectionsView = null!;

    /// <param name="wasCollected">A result waits for the window to close.</param>
    public void Init(CollectionModel shown, CollectionsView hostView, bool wasCollected)
    {
        (collection, collectionsView) = (shown, hostView);
        CaptionLabel!.Text = LocalizationManager.GetLocalizedStringUseID(shown.GetFullPath());
        Fill(RequiredItems, shown.GetItemsNeeded(), (slot, item) => slot.Init(shown, item));
        Fill(AdditionalRequiredItems, shown.GetAdditionalItemsNeeded(), (slot, item) => slot.Init(shown, item));
        Fill(rewards, shown.ExtraRewards, (cell, item) => cell.Init(null, CurrentGameState.Instance.GetModel<ItemModel>(item.ItemName), item.Count, false, hostView, shown, true, true, true));
        ResultItem!.Init(this.GetUpwards<ScrollView>(), shown.ItemReward.Model, 1, true, hostView, shown, true, false, false);
        HaveSprite!.Active = wasCollected || PlayerController.Instance.CountOf(shown.ItemReward.ItemName) > 0;
        CollectButton!.Greyed = !shown.IsReady();
    }

    private static void Fill<T>(List<T> slots, List<InventoryModel.Item> items, Action<T, InventoryModel.Item> show) where T : SceneComponent
    {
        for (var i = 0; i < slots.Count; i++)
        {
            slots[i].SceneObject.Active = i < items.Count;
            if (i < items.Count) show(slots[i], items[i]);
        }
    }

    /// <summary>While something is missing, its card says where it comes from.</summary>
    public void OnCollectButtonClicked()
    {
        if (RequiredItems.Concat(AdditionalRequiredItems).FirstOrDefault(static slot => slot.SceneObject.Active && !slot.IsEnough()) is { } missing)
        {
            missing.GetBelow<InventoryWindowLauncher>()!.Show();
            return;
        }
        collectionsView.Collect(collection);
        Flourish.Puff(ResultItem!.sprite!);
        pickupEffect!.Active = false;
        pickupEffect.Active = true;
    }
}

/// <summary>The cell of something that a collection needs. It is pale until the player has enough.</summary>
public sealed class CollectionRequiredItem : MonoBehaviourEx
{
    private const float Missing = 0.35f;

    public ItemsListTemplate? itemInfo;

    /// <summary>Of the count.</summary>
    public Color heldColor, missingColor;

    private InventoryModel.Item needed = new();

    public bool IsEnough() => PlayerController.Instance.Inventory.IsEnough(needed);

    public void Init(CollectionModel hostModel, InventoryModel.Item item)
    {
        needed = item;
        var cell = itemInfo!;
        (cell.sprite!.Alpha, cell.count!.Color, cell.UISprite!.SpriteName) = IsEnough() ? (1, heldColor, "cell") : (Missing, missingColor, "cell-empty");
        cell.Init(this.GetUpwards<ScrollView>(), item.Model, item.Count, true, ViewController, hostModel, true, true, false);
        cell.count.Text = $"{PlayerController.Instance.CountOf(item.ItemName).ToText()}/{item.Count.ToText()}";
    }
}
