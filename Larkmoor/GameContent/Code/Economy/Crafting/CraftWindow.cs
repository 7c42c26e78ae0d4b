/*
 * Runs the workshop window: a starter hands the view an item and a hint flag, and the view lists
 * the recipes of one tab at a time. The handover has to come before Init, which picks the tab by
 * the item; the rows are built later, once, by BuildList. A tab change fades the rows out, swaps
 * the list and fades them in. Tab and scroll position are static, so they outlast the window.
 */
using Larkmoor.Models;
using Larkmoor.Tutorials;
using Larkmoor.UI;
using ItemType = Larkmoor.Models.ItemModel.ItemType;

namespace Larkmoor.Economy;

/// <param name="itemToShow">None: what is being made, or where the player was last.</param>
/// <param name="showHintArrow">Points at its recipe.</param>
public sealed class CraftStarter(InventoryModel.Item? itemToShow = null, bool showHintArrow = false) : WindowStarter<CraftView>("Craft", "CraftWindow")
{
    protected override void SetUp(CraftView view) => view.SetupModels(itemToShow, showHintArrow);
}

/// <summary>The workshop: its keeper, and the recipes by what they make.</summary>
public sealed class CraftView : SellingViewController, IItemInfoBuy, IItemInfoFind, IItemInfoToCollection
{
    public enum FilterType { Weapons = 0, Keys = 1, Other = 2 }

    private const string KeeperAddress = "Craft";
    private const float FadeTime = 0.25f, ScrollSeconds = 1, ArrowSeconds = 3, ArrowSize = 1.4f, ArrowWay = 50;

    // Where the player was last; not saved.
    private static FilterType filter = FilterType.Keys;
    private static float scrollPosition;

    public RowList? list;

    /// <summary>In the order of <see cref="FilterType"/>, each named like its kind.</summary>
    public List<Toggle> toggles = [];

    /// <summary>In the title: that of the open tab.</summary>
    public UISprite? TittleIcon;
    public SceneObject? shamanRoot;

    /// <summary>
    /// The open tab's recipes. Row i of the list shows entry i, so both have to change together, as
    /// in UpdateCraftList.
    /// </summary>
    private List<CraftModel> crafts = [];
    private InventoryModel.Item? itemToShow;
    private AssetLoad<SceneObject>? keeper;
    private SceneObject? requiredGO;
    private int arrowTween = -1, scrollTween = -1;
    private bool showHintArrow, isInited;

    private ScrollView Scroll => list!.Get<ScrollView>()!;

    /// <summary>
    /// Without an item given, one that is being made or is done stands in. If there is none either,
    /// itemToShow stays null and BuildList restores the last position.
    /// </summary>
    public void SetupModels(InventoryModel.Item? item, bool hintArrow) =>
        (itemToShow, showHintArrow) = (item ?? CraftController.Instance.GetCraftingOrDoneItem(), hintArrow);

    public override void Init()
    {
        base.Init();
        keeper = Assets.FromAddress<SceneObject>(KeeperAddress);
        keeper.Completed += load =>
        {
            // The figure may arrive after the window is gone, or not at all; then nothing is
            // copied.
            if (load is not { Valid: true, Result: { } figure } || !this.Exists) return;
            SceneObject.Copy(figure, shamanRoot!).GetBelow<UIPanel>()?.Depth = Depth + 1;
        };
        list!.RowShown += ShowRow;
        if (itemToShow is not null) filter = FilterOf(itemToShow);
        foreach (var toggle in toggles) toggle.Changes.Add(() => OnFilterChanged(toggle));
        // isInited is still false here, so the toggle's handler returns at once and no fade starts
        // before the list is built.
        toggles[(int)filter].Value = true;
        OnActualSizeInit += BuildList;
        CraftController.Instance.OnCraftDone += OnCraftDone;
    }

    private static void OnCraftDone(CraftModel made)
    {
        Report("Crafted", made);
        InstancesManager.AudioManager?.PlaySoundInGroup("Effects", "craft_done");
    }

    internal static void Report(string what, CraftModel recipe) => Analytics.SendEvent($"Craft:{what}", ("Name", recipe.ItemReward.Model?.Name ?? ""));

    /// <summary>
    /// An item that carries no model is looked up by its name. If that finds none, it falls under
    /// Other, like the types not named here.
    /// </summary>
    private static FilterType FilterOf(InventoryModel.Item item) => (item.Model ?? CurrentGameState.Instance.GetModel<ItemModel>(item.ItemName))?.Type switch
    {
        ItemType.Weapon => FilterType.Weapons,
        ItemType.LocationKey => FilterType.Keys,
        _ => FilterType.Other,
    };

    private void BuildList(ViewController window)
    {
        OnActualSizeInit -= BuildList;
        UpdateCraftList();
        // The list has just been reset, so a saved offset of -240 moves the rows by 240. An item
        // without a row in this tab leaves the list where the reset put it.
        if (itemToShow is null) Scroll.MoveRelative(new Vector3(0, -scrollPosition, 0));
        else if (FindRowIndex(itemToShow.ItemName) is >= 0 and var row) list!.ScrollTo(row);
        Scroll.RestrictWithinBounds(true);
        isInited = true;
    }

    private void UpdateCraftList()
    {
        TittleIcon!.SpriteName = toggles[(int)filter].SceneObject.Child("picture")!.UISprite()!.SpriteName;
        crafts = [.. CraftController.Instance.GetCraftModels().Where(static craft => FilterOf(craft.ItemReward) == filter)];
        list!.Count = crafts.Count;
        Scroll.ResetPosition();
    }

    private void ShowRow(SceneObject row, int index)
    {
        // A recipe that only needs the item can be scrolled to, but gets no arrow: the hint asks
        // for the item made.
        var hinted = showHintArrow && crafts[index].ItemReward.ItemName == itemToShow?.ItemName;
        row.Get<CraftRow>()!.Init(crafts[index], this, hinted);
        if (hinted) showHintArrow = false;  // not again when the row comes back into view
    }

    /// <summary>The row of the recipe that makes an item, or else of the first that needs it; -1 for none.</summary>
    private int FindRowIndex(string itemPath) => crafts.FindIndex(craft => craft.ItemReward.ItemName == itemPath) is >= 0 and var made ? made
        : crafts.FindIndex(craft => craft.ItemsNeeded.Exists(item => item.ItemName == itemPath));

    public void OnFilterChanged(Toggle toggle)
    {
        // Only a toggle that is switched on counts, and only when the change does not come from
        // Init or ScrollToItem.
        if (!isInited || !toggle.Value) return;
        // The object's name has to be that of a FilterType member, or Parse throws.
        filter = Enum.Parse<FilterType>(toggle.SceneObject.Name);
        InstancesManager.AudioManager?.PlaySoundInGroup("Effects", "click_1");
        FadeRows(1, 0, () =>
        {
            UpdateCraftList();
            ShowCollectionList();
        });
    }

    public void ShowCollectionList() => FadeRows(0, 1, null);

    private void FadeRows(float from, float to, Action? then)
    {
        var panel = Scroll.Panel;
        Tweens.Cancel(panel.SceneObject);
        panel.Alpha = from;
        var fade = Tweens.Alpha(panel, to, FadeTime).Unscaled();
        if (then is not null) fade.OnDone(then);
    }

    /// <param name="asMomento">At once.</param>
    public void ScrollToItem(InventoryModel.Item? item, bool asMomento)
    {
        if (item is null) return;
        // An item of another kind has its row in another tab. That list is swapped in first,
        // without a fade, because FindRowIndex searches the open tab only.
        if (FilterOf(item) is var kind && kind != filter)
        {
            (filter, itemToShow, isInited) = (kind, item, false);  // the tab only follows
            toggles[(int)kind].Value = true;
            isInited = true;
            UpdateCraftList();
        }
        if (FindRowIndex(item.ItemName) is not (>= 0 and var index)) return;
        var (panel, height) = (Scroll.Panel, list!.RowHeight);
        var most = Math.Max(height * crafts.Count + 2 * list.Padding - panel.ClipSize.Y, 0);
        // Centres the row as far as the ends allow, then takes off what is scrolled already. With
        // ten rows of 100, padding 10 and a view of 500, most is 520; row 6 gives 650 - 250 = 400,
        // and at a clip offset of -150 there are 250 left to go. Row 0 gives -200, which becomes
        // 0.
        var way = Math.Clamp(height * (index + 0.5f) - panel.ClipSize.Y / 2, 0, most) + panel.ClipOffset.Y;
        StopTween(ref scrollTween, callOnComplete: false);
        if (asMomento) Scroll.MoveRelative(new Vector3(0, way, 0));
        else
        {
            // MoveRelative takes steps while the tween gives totals: values of 30 and then 50 move
            // the rows by 30 and then 20.
            var gone = 0f;
            PlayTween(ref scrollTween, () => Tweens.Value(SceneObject, 0f, way, ScrollSeconds, now =>
            {
                Scroll.MoveRelative(new Vector3(0, now - gone, 0));
                gone = now;
            }).Ease(Easing.InOutSine).Unscaled());
        }
    }

    /// <summary>An arrow at what is missing, until the player touches anything.</summary>
    public void AnimateRequirementItem(CraftRequiredItem slot)
    {
        // Clears the arrow before, so that the touch handler is never added twice and the old
        // timer cannot hide the new arrow.
        HideArrow();
        requiredGO = slot.SceneObject;
        TutorialArrow.ShowObject(requiredGO, TutorialArrow.TypeOfDirection.ToBottom, nonBlocking: true, useDarkHole: false, ArrowSize, 1, ArrowWay);
        InputManager.OnTouchStarted += OnTouchStarted;
        PlayTween(ref arrowTween, () => Tweens.AfterSeconds(SceneObject, ArrowSeconds, HideArrow).Unscaled());
        for (var i = 0; i < crafts.Count; i++) list![i]?.Get<CraftRow>()!.HideHint();
    }

    private void OnTouchStarted(int fingerID, Vector2 position, SceneObject? startedObject) => HideArrow();

    /// <summary>
    /// May run at any time and repeatedly: removing a handler that is not there does nothing, and
    /// requiredGO is null after the first run.
    /// </summary>
    private void HideArrow()
    {
        InputManager.OnTouchStarted -= OnTouchStarted;
        StopTween(ref arrowTween, callOnComplete: false);
        if (requiredGO.Exists) TutorialArrow.HideObject(requiredGO);
        requiredGO = null;
    }

    public void BuyItem(ItemModel item) { }
    public void FindItem(ItemModel item) => Close();
    public void FindItemInCollection(ItemModel item) { }
    public void OnCloseButtonPressed() => Close();

    public override void CloseSingle()
    {
        base.CloseSingle();
        // A window closed before its list was built has no position worth keeping and would
        // overwrite the last one.
        if (isInited) scrollPosition = Scroll.Panel.ClipOffset.Y;
        PlayerController.Instance.collectionsWatcher.MarkAllCollectionsAsWatched();
    }

    protected override void WhenDestroyed()
    {
        HideArrow();
        keeper?.Release();
        // The handler is static, but left in place it would report each craft once more for every
        // window opened before.
        if (CraftController.IsExists) CraftController.Instance.OnCraftDone -= OnCraftDone;
        base.WhenDestroyed();
    }
}
