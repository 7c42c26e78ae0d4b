/*
 * Shows one needed item as a row with its picture, the count held against the count needed, and a
 * button towards more of it. Fill hands each need to a row and hides the surplus rows; Init then
 * sets up the row and can be called again on the same row with another item. Where a loading
 * object is present, the picture comes later through OnAtlasLoaded, so a row holds a subscription
 * that has to be withdrawn before its item changes or the row goes.
 */
using Larkmoor.Economy;
using Larkmoor.Models;

namespace Larkmoor.Map;

/// <summary>A row of what a wonder needs: held and needed, and a way to more of it.</summary>
public sealed class MiracleRequiredItem : MonoBehaviourEx, IAtlasLoadedCallback
{
    private const float GrowSeconds = 0.5f, IconSize = 1.5f, CountSize = 2;

    public UISprite? icon;
    public UILabel? count, title;

    /// <summary>Shown when there is enough.</summary>
    public SceneObject? completed;

    /// <summary>Leads to a place that has the item, or, where none has, to what the item's card knows.</summary>
    public SceneObject? findButton, askButton;
    public SceneObject? loading;
    public InventoryWindowLauncher? itemInfoLauncher;

    private InventoryModel.Item? model;
    private ViewController? parent;
    private LocationModel? container;

    public bool IsCompleted { get; private set; }
    public bool CanBeFound => container is not null;

    private int Owned => PlayerController.Instance.CountOf(model!.ItemName);

    /// <summary>Fills the rows; those that nothing is needed for are hidden.</summary>
    /// <param name="arrived">What has just come is counted up.</param>
    /// <returns>The rows in use.</returns>
    public static List<MiracleRequiredItem> Fill(List<MiracleRequiredItem> rows, ViewController window, List<InventoryModel.Item> needed, ItemModel? arrived = null)
    {
        for (var i = 0; i < rows.Count; i++)
        {
            rows[i].SceneObject.Active = i < needed.Count;
            if (i < needed.Count) rows[i].Init(window, needed[i], arrived is not null && needed[i].Model == arrived);
        }
        // The smaller count keeps the slice within the list: with 4 rows and 2 needs the first 2
        // come back, and with no needs the result is empty.
        return rows[..Math.Min(rows.Count, needed.Count)];
    }

    public void Init(ViewController parentView, InventoryModel.Item item, bool withTween)
    {
        // This has to come before the model is replaced, because the old model names the
        // collection that the row is still subscribed to.
        Withdraw();
        (parent, model) = (parentView, item);
        var design = item.Model!;
        title?.Text = LocalizationManager.GetLocalizedStringUseID(item.ItemName, true);
        icon!.SceneObject.Active = loading is null;
        if (loading is null) (icon.Atlas, icon.SpriteName) = (design.Atlas, design.SpriteName);
        else
        {
            loading.Active = true;
            DynamicResourcesManager.Instance.LoadCollectionByNameAsync(design.SpriteCollectionName, this, true);
        }
        var owned = Owned;
        // An arrival is first shown as one less, so that CountUp has a step to make: with 3 held
        // of 5 it reads 2/5, then 3/5. With nothing held it stays at 0, not -1.
        ShowCount(withTween && owned > 0 ? owned - 1 : owned);
        container = MapController.FindLocationContainingItem(item.ItemName, false, true);
        // Completion goes by the true holding, not by the lowered count on the label, so the mark
        // and the buttons are right before the count-up ends.
        IsCompleted = owned >= item.Count;
        completed!.Active = IsCompleted;
        findButton!.Active = !IsCompleted && CanBeFound;
        askButton?.Active = !IsCompleted && !CanBeFound;
        itemInfoLauncher?.Init(design, parentView, null, item.Count, false);
        if (withTween) CountUp();
    }

    /// <summary>
    /// The sprite name is read from the model held now, which is why a row must not stay subscribed
    /// for an item it no longer shows.
    /// </summary>
    void IAtlasLoadedCallback.OnAtlasLoaded(SpriteCollection? collection)
    {
        loading!.Active = false;
        icon!.SceneObject.Active = true;
        (icon.Atlas, icon.SpriteName) = (collection, model!.Model!.SpriteName);
    }

    private void ShowCount(int owned) => count!.Text = $"{owned.ToText()}/{model!.Count.ToText()}";

    private void CountUp()
    {
        Tweens.Scale(icon!.SceneObject, new Vector3(IconSize, IconSize, 1), GrowSeconds).Unscaled();
        // When both have grown, after 0.5 seconds, the holding is read afresh, so the label is
        // right even if it has changed meanwhile. Both then stay large for 0.5 seconds and shrink
        // in another 0.5.
        Tweens.Scale(count!.SceneObject, new Vector3(CountSize, CountSize, 1), GrowSeconds).Unscaled().OnDone(() =>
        {
            ShowCount(Owned);
            foreach (var grown in (SceneObject[])[icon.SceneObject, count.SceneObject]) Tweens.Scale(grown, Vector3.One, GrowSeconds).DelaySeconds(GrowSeconds).Unscaled();
        });
    }

    public void OnFindClicked()
    {
        // The windows close only if a location could be shown; otherwise the player stays where he
        // was.
        if (MapController.Instance.ShowLocationWithItem(model!.ItemName, false)) parent!.CloseAllChain();
    }

    public void OnAskClicked() => itemInfoLauncher?.Show();

    private void Withdraw()
    {
        // Only a row with a loading object has subscribed, and before the first Init there is no
        // model, so in both cases nothing is withdrawn.
        if (loading is not null && model?.Model is { } shown) DynamicResourcesManager.Instance.UnsubscribeName(shown.SpriteCollectionName, this);
    }

    protected override void WhenDestroyed()
    {
        Withdraw();
        base.WhenDestroyed();
    }
}
