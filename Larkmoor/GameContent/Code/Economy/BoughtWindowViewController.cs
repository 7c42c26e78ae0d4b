using Larkmoor.BackEnd;
using Larkmoor.Models;

namespace Larkmoor.Economy;

/// <param name="noDrop">The player has the items as soon as the window opens; otherwise they fly when it closes.</param>
/// <param name="onlyShow">Whoever opens the window gives the items.</param>
public sealed class BoughtWindowStarter(List<InventoryModel.Item> items, ResourceAnalytics.ItemType resourceOrigin, bool noDrop, bool onlyShow) : IWindowStarter
{
    public BoughtWindowStarter(InventoryModel.Item item, ResourceAnalytics.ItemType resourceOrigin, bool noDrop, bool onlyShow) : this([item], resourceOrigin, noDrop, onlyShow) { }

    public string GetGroup() => "BoughtWindow";
    public string GetName() => "BoughtWindow";

    public void SetupModels(ViewController view)
    {
        var window = (BoughtWindowViewController)view;
        (window.Items, window.ResourceOrigin, window.NoDrop, window.OnlyShow) = (items, resourceOrigin, noDrop, onlyShow);
    }

    public static BoughtWindowViewController? ShowWindow(ViewController? parent, ItemModel item, ResourceAnalytics.ItemType resourceOrigin, bool noDrop)
    {
        var starter = new BoughtWindowStarter(new InventoryModel.Item(item, 1), resourceOrigin, noDrop, false);
        var window = InstancesManager.WindowsManager.CreateWindow<BoughtWindowViewController>(parent, starter)?.View;
        window?.Show();
        return window;
    }
}

/// <summary>Shows what the player has received.</summary>
public class BoughtWindowViewController : LMViewController
{
    private const int OneRow = 5, MostRows = 2;

    public ItemsListTemplate? itemTemplate;
    public Table? table;

    /// <summary>Grows with the table, for the frame to follow.</summary>
    public UIWidget? container;

    [NotAuthored] public List<InventoryModel.Item> Items = [];
    [NotAuthored] public ResourceAnalytics.ItemType ResourceOrigin;
    [NotAuthored] public bool NoDrop = true, OnlyShow;

    private readonly List<DropData> dropData = [];

    /// <summary>The open one; none from the moment that it begins to close.</summary>
    public static BoughtWindowViewController? Instance { get; private set; }

    /// <summary>Packs are shown, and given, by what they hold.</summary>
    private IEnumerable<InventoryModel.Item> Entries =>
        from item in Items where item.Count > 0 from entry in item.Model is ItemPackModel pack ? pack.ItemsList : [item] select entry;

    public override void Init()
    {
        base.Init();
        Instance = this;
        if (itemTemplate is not null) ShowItems();
        if (!OnlyShow) Drop(NoDrop);
    }

    private void ShowItems()
    {
        itemTemplate!.SceneObject.Active = false;
        var shown = 0;
        foreach (var entry in Entries)
        {
            if ((entry.Model ?? CurrentGameState.Instance.GetModel<ItemModel>(entry.ItemName)) is not { } model) continue;
            var cell = SceneObject.Copy(itemTemplate.SceneObject, table!.SceneObject).Get<ItemsListTemplate>()!;
            cell.Init(null, model, entry.Count, true, this, null, true, model.Type == ItemModel.ItemType.Resources, false);
            shown++;
        }
        table!.Columns = shown == 4 ? 2 : shown <= OneRow ? shown : Math.Min((shown + 1) / MostRows, OneRow);
        // What does not fit on the page is shown smaller.
        var scale = 1f;
        for (var rows = MostRows; shown > rows * table.Columns; rows++) (scale, table.Columns) = ((float)MostRows / (rows + 1), OneRow * (rows + 1) / MostRows);
        table.Transform.LocalScale = new Vector3(scale, scale, 1);
        table.Reposition();
        if (container is null) return;
        var size = WidgetMath.Relative(container.Transform, table.SceneObject).Size;
        (container.Width, container.Height) = (Math.Max(container.Width, (int)size.X), Math.Max(container.Height, (int)size.Y));
    }

    public void Drop(bool applyImmediate)
    {
        foreach (var entry in Entries)
            if (DropController.Instance.AddDrop(entry.ItemName, entry.Count) is { } drop)
            {
                drop.ResourceOrigin = ResourceOrigin;
                dropData.Add(drop);
            }
        if (applyImmediate) DropController.Instance.ApplyDrop(dropData);
    }

    public override void Close()
    {
        if (Instance == this) Instance = null;
        base.Close();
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
