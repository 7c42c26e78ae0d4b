/*
 * Walks the static data tree through a row of columns and exposes the node chosen last. A click
 * goes from the list item to its column's Choose, which records and marks the node, and on to the
 * chooser, which empties the later columns and fills the next. Init must run before anything is
 * chosen and can be run again to start over; it needs at least one column.
 */
namespace Larkmoor.Utilities;

/// <summary>The town's data in columns: what is chosen in one opens in the next.</summary>
public sealed class PromoCodeEditorChooseItemWidget : MonoBehaviourEx
{
    public List<PromoCodeEditorListWidget> listWidgets = [];
    public UISprite? ItemIcon;

    public int CurrentLevel { get; private set; } = -1;
    /// <summary>
    /// Null before Init, and also after it until something is clicked.
    /// </summary>
    public DataNode? CurrentNode => CurrentLevel >= 0 ? listWidgets[CurrentLevel].Current : null;

    public void Init()
    {
        for (var i = 0; i < listWidgets.Count; i++) listWidgets[i].Init(this, i);
        CurrentLevel = 0;
        PromoCodeEditor.Show(ItemIcon!, null);
        var root = CurrentGameState.Instance.StaticDataRoot!;
        // Keeps the groups in which some child has children of its own, so flat groups are left
        // out. The two special nodes have no children and can be added straight from the first
        // column.
        listWidgets[0].Show([.. root.NestedData.Values.Where(static node => node.Name != "Achievements" && node.NestedData.Values.Any(static child => child.NestedData.Count > 0)), new DataNode(PromoCodeEditor.SaveAddress), new DataNode(PromoCodeEditor.LevelAddress)]);
    }

    /// <summary>A click in an earlier column closes the later ones.</summary>
    public void OnListItemClick(int level, DataNode node)
    {
        // Emptying a column also clears its Current. With four columns, a click in column 1
        // empties 2 and 3, then fills 2 if the node has children.
        for (var i = level + 1; i < listWidgets.Count; i++) listWidgets[i].Show([]);
        CurrentLevel = level;
        PromoCodeEditor.Show(ItemIcon!, node);
        if (node.NestedData.Count > 0 && level + 1 < listWidgets.Count) listWidgets[level + 1].Show([.. node.NestedData.Values]);
    }
}

/// <summary>One column.</summary>
public sealed class PromoCodeEditorListWidget : MonoBehaviourEx
{
    public RowList? rows;

    private PromoCodeEditorChooseItemWidget? widget;
    private List<DataNode> nodes = [];

    public int Level { get; private set; }
    public DataNode? Current { get; private set; }

    public void Init(PromoCodeEditorChooseItemWidget of, int level)
    {
        // Init runs at each NewClick; the null test subscribes once, or every row would be filled
        // several times over. The handler reads nodes when a row is shown, so it follows later
        // lists.
        if (widget is null) rows!.RowShown += (row, index) => row.Get<PromoCodeEditorListItem>()!.Init(this, nodes[index]);
        (widget, Level) = (of, level);
        Show([]);
    }

    public void Show(List<DataNode> shown)
    {
        (nodes, Current) = (shown, null);
        SceneObject.Active = shown.Count > 0;
        // The nodes and the cleared Current must be in place by now, as the rows read both while
        // they are filled.
        rows!.Count = 0;
        rows.Count = shown.Count;
        rows.Get<ScrollView>()!.ResetPosition();
    }

    public void Choose(DataNode node)
    {
        // Set before the chooser is told, whose CurrentNode reads it.
        Current = node;
        // A row that is not there now is skipped and gets its mark from Init when it is shown.
        for (var i = 0; i < nodes.Count; i++) rows![i]?.Get<PromoCodeEditorListItem>()!.Mark(nodes[i] == node);
        widget!.OnListItemClick(Level, node);
    }
}

public sealed class PromoCodeEditorListItem : MonoBehaviourEx
{
    public UILabel? Label;

    private PromoCodeEditorListWidget? listWidget;
    private DataNode? node;

    public void Init(PromoCodeEditorListWidget of, DataNode shown)
    {
        (listWidget, node) = (of, shown);
        // The arrow tells a branch, which opens the next column, from a thing that can be added.
        Label!.Text = shown.NestedData.Count > 0 ? $"{shown.Name} ›" : PromoCodeEditor.NameOf(shown);
        Mark(of.Current == shown);
    }

    public void Mark(bool chosen) => this.Get<Button>()!.NormalSprite = chosen ? "list-row-selected" : "list-row";
    public void OnClick() => listWidget!.Choose(node!);
}
