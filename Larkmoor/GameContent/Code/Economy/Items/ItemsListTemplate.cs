using Larkmoor.Models;

namespace Larkmoor.Economy;

/// <summary>An item's cell: its picture, how many, and its card at a tap. Pictures are in memory while the cell can be seen.</summary>
public sealed class ItemsListTemplate : MonoBehaviourEx, IAtlasLoadedCallback
{
    public UISprite? sprite;
    public UILabel? count;

    /// <summary>The item's name, where there is room for it.</summary>
    public UILabel? title;

    /// <summary>Windows mark single cells with it.</summary>
    public UILabel? debugInfo;

    /// <summary>Shown while the picture loads. A cell without it takes the picture at once.</summary>
    public SceneObject? loading;

    private bool isLoaded, visibilityManagement = true, following;
    private ItemModel? model;

    public bool IsLoaded => isLoaded;
    public ItemModel? Model => model;

    public bool VisibilityManagement
    {
        get => visibilityManagement;
        set
        {
            visibilityManagement = value;
            Follow(value);
        }
    }

    /// <param name="parentScroll">Is dragged by the picture, too.</param>
    /// <param name="createInfoLauncher">A tap opens the item's card.</param>
    /// <param name="loadNow">Does not wait until the cell is seen.</param>
    /// <param name="showCountNecessarily">Also a count of 1.</param>
    public void Init(ScrollView? parentScroll, ItemModel? item, int itemsCount, bool createInfoLauncher, ViewController? vc, DataNode? containerModel,
        bool loadNow, bool showCountNecessarily, bool dontShowResourcesItemInfo)
    {
        SceneObject.Active = true;
        if (item is null) return;
        var seen = isLoaded;
        if (seen && loading is not null && model?.SpriteCollectionName != item.SpriteCollectionName) Unload();
        model = item;
        var path = item.GetFullPath();
        SceneObject.Name = path;
        title?.Text = LocalizationManager.GetLocalizedString(item.GetDefaultLocalizationID(), true);
        sprite!.SpriteName = item.SpriteName;
        sprite.SceneObject.Active = loading is null || isLoaded;
        if (loading is null)
        {
            sprite.Atlas = item.Atlas;
            isLoaded = true;
        }
        else if (loadNow)
        {
            VisibilityManagement = false;
            Load();
        }
        else
        {
            VisibilityManagement = true;
            if (seen) Load();  // nobody will tell again that the cell can be seen
        }

        if (count.Exists)
        {
            if (itemsCount > 1 || showCountNecessarily) count.Text = itemsCount.ToText();
            else count.SceneObject.DestroyNow();
        }
        if (createInfoLauncher && !(dontShowResourcesItemInfo && PlayerController.IsItemResource(path)))
            sprite.SceneObject.Need<InventoryWindowLauncher>().Init(item, vc, containerModel, 0, false);
        if (parentScroll is not null) sprite.SceneObject.Need<ScrollDrag>().Target = parentScroll;
    }

    private void Follow(bool follow)
    {
        if (follow == following || UIWidget is not { } widget) return;
        following = follow;
        if (follow) widget.VisibilityChanged += OnVisibilityChanged;
        else widget.VisibilityChanged -= OnVisibilityChanged;
    }

    public void Load()
    {
        if (isLoaded) return;
        isLoaded = true;
        loading?.Active = true;
        DynamicResourcesManager.Instance.LoadCollectionByNameAsync(model!.SpriteCollectionName, this, true);
    }

    void IAtlasLoadedCallback.OnAtlasLoaded(SpriteCollection? collection)
    {
        loading?.Active = false;
        sprite!.SceneObject.Active = true;
        (sprite.Atlas, sprite.SpriteName) = (collection, model!.SpriteName);
    }

    public void Unload()
    {
        if (!isLoaded) return;
        isLoaded = false;
        sprite!.Atlas = null;
        sprite.SceneObject.Active = false;
        Withdraw();
    }

    private void Withdraw()
    {
        if (model is not null) DynamicResourcesManager.Instance.UnsubscribeName(model.SpriteCollectionName, this);
    }

    /// <summary>Lets go of the item, since the cell is hidden or used again.</summary>
    public void DeInit()
    {
        Follow(false);
        Withdraw();
        isLoaded = false;
        loading?.Active = false;
    }

    public void OnVisibilityChanged(bool from, bool to)
    {
        if (to && !from) DelayedLoad();
        if (from && !to) DelayedUnLoad();
    }

    public void DelayedLoad() => StartRoutine(AtFrameEnd(Load));
    public void DelayedUnLoad() => StartRoutine(AtFrameEnd(Unload));

    private static IEnumerator<Wait> AtFrameEnd(Action step)
    {
        yield return Wait.FrameEnd;
        step();
    }

    protected override void WhenDestroyed()
    {
        Follow(false);
        Withdraw();
        base.WhenDestroyed();
    }
}
