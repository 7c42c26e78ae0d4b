using Larkmoor.Models;

namespace Larkmoor.Economy;

/// <content>Which albums are listed, and in what order.</content>
public sealed partial class CollectionsView
{
    private const float fadeTime = 0.25f;

    public enum CollectionsFilter { All = 0, Ready = 1 }

    public RowList? list;
    public Toggle? allCheckbox, readyCheckbox;
    public TextInput? nameInput;

    /// <summary>Empties the search.</summary>
    public SceneObject? nameInputCross;

    /// <summary>In place of a list: there are no albums at all, and none that fits the search.</summary>
    public SceneObject? noCollectionsLabel, cantFindCollectionsLabel;

    private List<CollectionModel> collections = [], filteredCollections = [];
    private string nameFilter = "";

    /// <summary>The list is filled.</summary>
    public bool RowsInitialized { get; private set; }

    private static CollectionsFilter Filter
    {
        get => PlayerController.Instance.collectionsWatcher.Order;
        set => PlayerController.Instance.collectionsWatcher.Order = value;
    }

    /// <summary>None while the album is out of sight.</summary>
    public CollectionRow? GetRowByCollectionModelObject(CollectionModel collection) => list![filteredCollections.IndexOf(collection)]?.Get<CollectionRow>();

    private void BuildList(ViewController window)
    {
        OnActualSizeInit -= BuildList;
        UpdateCollectionsList();
        RowsInitialized = true;
        if (itemToShow is not null && FindCollectionsWithItemIndex(itemToShow.ItemName) is >= 0 and var first) list!.ScrollTo(first);
    }

    private static bool Holds(CollectionModel collection, string itemPath) =>
        collection.ItemReward.ItemName == itemPath || collection.RawItemsNeeded.Exists(item => item.ItemName == itemPath);

    /// <summary>The place of the collection that an item belongs to: the one that gives it, else one that is made of it, else one that takes it besides.</summary>
    private int FindCollectionsWithItemIndex(string itemPath)
    {
        if (filteredCollections.FindIndex(collection => collection.ItemReward.ItemName == itemPath) is >= 0 and var gives) return gives;
        if (filteredCollections.FindIndex(collection => Holds(collection, itemPath)) is >= 0 and var needs) return needs;
        return filteredCollections.FindIndex(collection => collection.Contains(itemPath));
    }

    private void UpdateCollectionsList()
    {
        filteredCollections = (Filter == CollectionsFilter.All ? collections : SortedByReadiness()).FindAll(FitsName);
        list!.Count = filteredCollections.Count;
        list.ScrollTo(0);
        noCollectionsLabel!.Active = Filter == CollectionsFilter.Ready && nameFilter == "" && filteredCollections.Count == 0;
        cantFindCollectionsLabel!.Active = nameFilter != "" && filteredCollections.Count == 0;
    }

    /// <summary>All collections: first those that can be handed in, then those that lack only supplies, then the rest, by how little they lack.</summary>
    private List<CollectionModel> SortedByReadiness() =>
        [.. collections.OrderBy(static collection => collection.IsReady() ? 0 : collection.IsItemsReady() ? 1 : 2).ThenBy(GetCollectionItemsFillness)];

    /// <summary>How much is missing; supplies that are held make up for less than one piece.</summary>
    private static float GetCollectionItemsFillness(CollectionModel collection)
    {
        var (needed, held) = Count(collection.GetItemsNeeded());
        var (supplies, heldSupplies) = Count(collection.GetAdditionalItemsNeeded());
        return needed + supplies - held - heldSupplies - (supplies == 0 ? 0 : (float)heldSupplies / supplies);

        static (int Needed, int Held) Count(List<InventoryModel.Item> items) =>
            (items.Sum(static item => item.Count), items.Sum(static item => Math.Min(PlayerController.Instance.CountOf(item.ItemName), item.Count)));
    }

    /// <summary>The album's name, that of a piece or that of the result.</summary>
    private bool FitsName(CollectionModel collection) => nameFilter == "" || Says(collection) || Says(collection.ItemReward.Model) || collection.RawItemsNeeded.Exists(item => Says(item.Model));

    private bool Says(DataNode? named) =>
        named is not null && LocalizationManager.GetLocalizedString(named.GetDefaultLocalizationID(), true).Contains(nameFilter, StringComparison.CurrentCultureIgnoreCase);

    public void allCheckbox_CheckChanged(bool on) => SetCollectionFilter(on, CollectionsFilter.All);
    public void readyCheckbox_CheckChanged(bool on) => SetCollectionFilter(on, CollectionsFilter.Ready);

    private void SetCollectionFilter(bool on, CollectionsFilter chosen)
    {
        if (!on || Filter == chosen) return;
        Filter = chosen;
        HideAndRefill();
    }

    public void NameFilter()
    {
        nameFilter = nameInput!.Text.Trim();
        nameInputCross!.Active = nameFilter != "";
        HideAndRefill();
    }

    public void ResetNameFilter()
    {
        nameInput!.Text = "";
        NameFilter();
    }

    private void HideAndRefill()
    {
        var panel = list!.Get<UIPanel>()!;
        Tweens.Cancel(panel.SceneObject);
        Tweens.Alpha(panel, 0, fadeTime).OnDone(() =>
        {
            UpdateCollectionsList();
            Tweens.Alpha(panel, 1, fadeTime);
        });
    }
}
