using Larkmoor.BackEnd;
using Larkmoor.HiddenObjectUI;
using Larkmoor.Models;
using Larkmoor.Quests;
using ItemType = Larkmoor.Models.ItemModel.ItemType;

namespace Larkmoor.Economy;

/// <param name="noDrop">The player has the items as soon as the window opens; otherwise they fly when it closes.</param>
/// <param name="onlyShow">Whoever opens the window gives the items.</param>
public sealed class BoughtWindowStarter(List<InventoryModel.Item> items, ResourceAnalytics.ItemType resourceOrigin, bool noDrop, bool onlyShow)
    : WindowStarter<BoughtWindowViewController>("BoughtWindow", "BoughtWindow")
{
    /// <summary>The quest that has ended a chapter, if the present is for that.</summary>
    public QuestModel.QuestData? LastOfChapter { get; init; }

    public BoughtWindowStarter(InventoryModel.Item item, ResourceAnalytics.ItemType resourceOrigin, bool noDrop, bool onlyShow) : this([item], resourceOrigin, noDrop, onlyShow) { }

    protected override void SetUp(BoughtWindowViewController window)
    {
        (window.Items, window.ResourceOrigin, window.NoDrop, window.OnlyShow, window.LastOfChapter) = (items, resourceOrigin, noDrop, onlyShow, LastOfChapter);
    }

    public static BoughtWindowViewController? ShowWindow(ViewController? parent, ItemModel item, ResourceAnalytics.ItemType resourceOrigin, bool noDrop)
    {
        var starter = new BoughtWindowStarter(new InventoryModel.Item(item, 1), resourceOrigin, noDrop, false);
        var window = InstancesManager.WindowsManager.CreateWindow<BoughtWindowViewController>(parent, starter)?.View;
        window?.Show();
        return window;
    }
}

/// <summary>Shows what the player has received. A small thing goes by itself into the bag, a chapter's present comes with its picture and whoever thanks for it.</summary>
public sealed class BoughtWindowViewController : LMViewController
{
    /// <summary>What a row holds at full size, and at the smaller one of two rows. More than two rows are scrolled.</summary>
    private const int OneRow = 4, LongRow = 6;
    private const float Smaller = 0.8f, Aside = 12;

    /// <summary>The ribbon for a chapter's name, which is longer than the usual titles.</summary>
    private const string LongRibbon = "ribbon-420";
    private const int BelowLongRibbon = 500;

    /// <summary>Seconds in which clicks are ignored after a chapter's present has opened by itself: they were meant for what it covers.</summary>
    internal const float Startled = 0.8f;

    /// <summary>Seconds after which a small thing goes into the bag by itself.</summary>
    private const float Glance = 2.2f;

    public ItemsListTemplate? itemTemplate;
    public Table? table;
    public ScrollView? scrollView;

    /// <summary>As large as what it holds, for the frame to follow.</summary>
    public UIWidget? container;

    /// <summary>Where the player says thank you; it hardly takes room where nobody waits for that.</summary>
    public UIWidget? thanks;

    /// <summary>The end of a chapter: its name, the place where it began, and who speaks.</summary>
    public UIWidget? chapter;
    public UILabel? titleLabel;
    public UISprite? ribbon;
    public PictureWidget? photo;
    public DiaryQuestIcon? speaker;

    [NotAuthored] public List<InventoryModel.Item> Items = [];
    [NotAuthored] public ResourceAnalytics.ItemType ResourceOrigin;
    [NotAuthored] public bool NoDrop = true, OnlyShow;
    [NotAuthored] public QuestModel.QuestData? LastOfChapter;

    private readonly List<DropData> dropData = [];
    private float answersFrom;

    public bool AnswersClicks => Clock.RealTime >= answersFrom;

    /// <summary>The open one; none from the moment that it begins to close.</summary>
    public static BoughtWindowViewController? Instance { get; private set; }

    /// <summary>Packs are shown, and given, by what they hold.</summary>
    private IEnumerable<InventoryModel.Item> Entries =>
        from item in Items where item.Count > 0 from entry in item.Model is ItemPackModel pack ? pack.ItemsList : [item] select entry;

    public override void Init()
    {
        base.Init();
        Instance = this;
        foreach (var item in Items) item.Model ??= CurrentGameState.Instance.GetModel<ItemModel>(item.ItemName);
        ShowItems();
        if (LastOfChapter is { SourceModel: { } last, QuestsChain: { } told }) Celebrate(last, told);
        else chapter?.SceneObject.Active = false;
        if (LastOfChapter is null && Entries.ToList() is [{ Model: { } only }] && IsSmall(only)) GoSoon();
        if (!OnlyShow) Drop(NoDrop);
    }

    private static bool IsSmall(ItemModel item) => item.Type is ItemType.HOTool or ItemType.Energetic or ItemType.CollectionsCharger or ItemType.MiraclesRequirement
        || item.GetFullPath() is PlayerController.CoinsResource or PlayerController.XPResource or PlayerController.EnergyResource;

    private void GoSoon()
    {
        thanks!.Transform[0].SceneObject.Active = false;
        thanks.Height = 2;
        OnWindowWasShown += _ => Tweens.AfterSeconds(SceneObject, Glance, () =>
        {
            if (IsVisible) Close();
        }).Unscaled();
    }

    private void Celebrate(QuestModel last, QuestsChainModel told)
    {
        if (titleLabel!.Get<GUILocalization>() is { } usual) usual.Enabled = false;
        titleLabel!.Text = LocalizationManager.GetLocalizedStringUseID($"{QuestModel.Storyline}.{told.QuestsNames[0]}");  // its first quest names a chapter
        ribbon!.SpriteName = LongRibbon;
        ribbon.MakePixelPerfect();
        container!.Width = Math.Max(container.Width, BelowLongRibbon);
        speaker!.Init(last);
        if (DiaryContentProvider.GetRoomForQuestChain(told) is { } room) PlacePicture.Show(photo!, room);
        container.Height += chapter!.Height;
        table!.Transform.LocalPosition -= new Vector3(0, chapter.Height / 2f, 0);
        answersFrom = float.PositiveInfinity;
        OnWindowWasShown += _ =>
        {
            answersFrom = Clock.RealTime + Startled;
            InstancesManager.AudioManager?.PlaySoundInGroup("Effects", "wonder_built");
        };
    }

    private void ShowItems()
    {
        itemTemplate!.SceneObject.Active = false;
        List<(ItemModel Model, int Count)> shown = [.. from entry in Entries where entry.Model is not null select (entry.Model, entry.Count)];
        var scrolls = shown.Count > 2 * LongRow;
        scrollView!.SceneObject.Active = scrolls;
        if (scrolls)
        {
            table!.Transform.SetParent(scrollView.Transform, false);
            table.Transform.LocalPosition = new Vector3(-Aside, 0, 0);
        }
        foreach (var (model, count) in shown)
        {
            var cell = SceneObject.Copy(itemTemplate.SceneObject, table!.SceneObject).Get<ItemsListTemplate>()!;
            cell.Init(scrolls ? scrollView : null, model, count, true, this, null, true, model.Type == ItemModel.ItemType.Resources, false);
        }
        Arrange(shown.Count, scrolls);
    }

    private void Arrange(int count, bool scrolls)
    {
        table!.Columns = count == 4 ? 2 : count <= OneRow ? count : Math.Min((count + 1) / 2, LongRow);
        if (count > 2 * OneRow) table.Transform.LocalScale = new Vector3(Smaller, Smaller, 1);
        table.Reposition();
        var size = scrolls ? scrollView!.Panel.ClipSize : WidgetMath.Relative(container!.Transform, table.SceneObject).Size.ToVector2();
        (container!.Width, container.Height) = (Math.Max(container.Width, (int)size.X), Math.Max(container.Height, (int)size.Y));
        scrollView!.ResetPosition();
    }

    public void Drop(bool applyImmediate)
    {
        dropData.AddRange(GameController.MakeDropFromItems(Items.FindAll(static item => item.Count > 0), onlyAdd: true, ResourceOrigin, ""));
        if (applyImmediate) DropController.Instance.ApplyDrop(dropData);
        InstancesManager.SaveSoon();
    }

    public override void Close()
    {
        if (AnswersClicks) base.Close();
    }

    /// <summary>Closes the window and lets its icons fly home, once, in whichever way it closes.</summary>
    public override void CloseSingle()
    {
        if (Instance == this) Instance = null;
        base.CloseSingle();
        if (NoDrop || OnlyShow) return;
        foreach (var drop in dropData) DropController.Instance.ShowDrop(drop, drop.SourcePosition.ToVector3(), false);
        dropData.Clear();
    }

    protected override void WhenDestroyed()
    {
        if (Instance == this) Instance = null;
        base.WhenDestroyed();
    }
}
