/*
 * Runs a window with tabs, a searchable list and a detail view over the entries that TownPages,
 * ModePages and QuestPages make. Open reads a tab's page into entries, OnSearch filters them into
 * Found, and Choose shows one entry and makes buttons for its actions. Clicks on a TownRow go
 * through Picked, whose change of selection leads back to Choose. EachFrame redraws the visible
 * values every quarter of a second and reads the page anew when the number of working amulets
 * changes. Found, Picked and Rows must agree in length and order, as a line's number is the index
 * in each.
 */
using Larkmoor.Economy;
using Larkmoor.StartUp;

namespace Larkmoor.Utilities;

/// <summary>Shows developers everything that the town consists of and lets them change what the player has of it. F3 opens and closes it.</summary>
public sealed class TownData : SceneComponent
{
    private const string Template = "GUI/Developer/TownData";
    private const float Refresh = 0.25f;
    /// <summary>
    /// In the order of Tabs, whose index picks the page. They are methods and not lists, so each
    /// Read gets new entries.
    /// </summary>
    private static readonly Func<IEnumerable<TownEntry>>[] pages = [TownPages.Items, TownPages.PlayersMeans, TownPages.Places, TownPages.Offers, ModePages.All, QuestPages.All];
    private static SceneObject? open;

    public List<Toggle> Tabs = [];
    public RowList? Rows;
    public TextInput? Search;
    public UISprite? Picture;
    public UILabel? Title, Text;
    public Grid? Actions;
    public SceneObject? Action;

    /// <summary>Which line is chosen. A double click does the first thing that can be done with it.</summary>
    public GUILayoutx? Picked;

    private readonly List<SceneObject> buttons = [];
    private List<TownEntry> entries = [];
    private TownEntry? chosen;
    private int page;
    private float refreshIn;
    /// <summary>
    /// The number of working amulets at the last Read. EachFrame compares it with Working to tell
    /// whether the page is out of date.
    /// </summary>
    private int amulets;

    /// <summary>Amulets that work. They come and go, and the player's page lists them.</summary>
    private static int Working => PlayerController.Instance.Modifiers.modifiers.Count;

    /// <summary>What the list shows.</summary>
    internal List<TownEntry> Found { get; private set; } = [];

    /// <summary>
    /// Closes a window that exists in any case, but opens one only once loading has finished,
    /// because the pages read the game's models.
    /// </summary>
    public static void Toggle()
    {
        if (open.Exists) open.DestroyLater();
        else if (LarkmoorGameSettings.State == LarkmoorGameSettings.LoadingState.Finished)
        {
            open = DeveloperOverlay.Make(Template);
            open.Name = nameof(TownData);
        }
    }

    public void OnCloseClick() => SceneObject.Transform.Parent!.SceneObject.DestroyLater();

    /// <summary>
    /// Also called by Read, so a filter stays in force when the page is read anew. An empty text
    /// keeps all entries; otherwise the title is compared without regard to case, and then Says is
    /// asked if the entry has one.
    /// </summary>
    public void OnSearch(string text)
    {
        Found = entries.FindAll(entry => text == "" || entry.Title.Contains(text, StringComparison.CurrentCultureIgnoreCase) || entry.Says?.Invoke(text) is true);
        Picked!.SelectionList(Found.Count);
        Rows!.Count = Found.Count;
    }

    internal void Choose(TownEntry entry)
    {
        chosen = entry;
        foreach (var button in buttons) button.DestroyNow();  // the grid would still count those that only will go
        buttons.Clear();
        Actions!.RepositionSoon = true;
        foreach (var (name, act) in entry.Actions)
        {
            var button = SceneObject.Copy(Action!, Actions.SceneObject);
            buttons.Add(button);
            button.Active = true;
            button.Name = button.GetBelow<UILabel>()!.Text = name;
            button.Get<Button>()!.Clicks.Add(() =>
            {
                act();
                // Lets the next EachFrame redraw at once, instead of up to a quarter of a second
                // after the click.
                refreshIn = 0;
            });
        }
        ShowChosen();
    }

    protected override void WhenStarted()
    {
        if (!DeveloperOverlay.Allowed) return;  // as a scene it can be asked for on the command line
        // A scene of its own has nobody to load the game.
        InstancesManager.CreateInstanceManager();
        // All of this has to be done before Open at the end, whose pages read the player, the
        // models and the quests.
        GameController.Instance.Init();
        PlayerController.Instance.Init();
        GameController.Instance.InitQuests();
        Rows!.RowShown += (row, i) => row.Get<TownRow>()!.Show(Found[i], Found[i] == chosen);
        Picked!.OnSelectionChanged += () => Choose(Found[Picked.Selection]);
        // An entry without actions yields an empty tuple whose Do is null, and then nothing
        // happens.
        Picked.OnDoubleClick += row => Found[row].Actions.FirstOrDefault().Do?.Invoke();
        for (var i = 0; i < Tabs.Count; i++)
        {
            // Copies for the handler. The loop has a single i, which would equal Tabs.Count by the
            // time somebody clicks.
            var (number, tab) = (i, Tabs[i]);
            tab.Changes.Add(() =>
            {
                if (tab.Value) Open(number);
            });
        }
        // FindIndex gives -1 if no tab is on, and Max turns that into the first page.
        Open(Math.Max(Tabs.FindIndex(static tab => tab.Value), 0));
    }

    protected override void EachFrame()
    {
        // Where the overlay is not allowed, WhenStarted has set up nothing, so there is nothing to
        // redraw either.
        if (!DeveloperOverlay.Allowed || (refreshIn -= Clock.RealDelta) > 0) return;
        if (amulets == Working) ShowChosen();
        else
        {
            Read();
            // Read has replaced the entries, and the buttons still call the actions of the old
            // one. Choosing again makes them anew.
            Choose(chosen!);
        }
    }

    private void Open(int number)
    {
        // The search is emptied before Read, which filters by it. Otherwise the new page would
        // open with the old page's filter.
        page = number;
        Search!.Text = "";
        Read();
        Choose(entries[0]);
    }

    private void Read()
    {
        amulets = Working;
        entries = [.. pages[page]()];
        // Read makes new objects, so the chosen entry is found again by its title. If it is gone,
        // the first one takes its place, which is why a page needs at least one entry.
        chosen = entries.Find(entry => entry.Title == chosen?.Title) ?? entries[0];
        OnSearch(Search!.Text);
    }

    /// <summary>
    /// Redraws without building anything: the entries' functions are called again and give the
    /// present values. Lines for which the list has no row are passed over.
    /// </summary>
    private void ShowChosen()
    {
        refreshIn = Refresh;
        for (var i = 0; i < Found.Count; i++) Rows![i]?.Get<TownRow>()!.Show(Found[i], Found[i] == chosen);
        if (chosen is null) return;
        TownRow.Show(Picture!, chosen);
        Title!.Text = chosen.Title;
        Text!.Text = chosen.Text();
    }
}

/// <summary>A line of the town's data.</summary>
public sealed class TownRow : SceneComponent, IDoubleClicked
{
    public UISprite? Picture;
    public UILabel? Title, Note, Value;

    private TownEntry? shown;

    internal void Show(TownEntry entry, bool chosen)
    {
        // The picture is loaded when the row gets another entry, while the texts below are written
        // each time because their values change.
        if (shown != entry) Show(Picture!, entry);
        shown = entry;
        this.Get<Button>()!.NormalSprite = chosen ? "list-row-selected" : "list-row";
        (Title!.Text, Note!.Text, Value!.Text) = (entry.Marked() ? $"★ {entry.Title}" : entry.Title, entry.Note(), entry.Value());
    }

    internal static void Show(UISprite picture, TownEntry entry) =>
        (picture.Atlas, picture.SpriteName) = (DynamicResourcesManager.Instance.LoadCollectionByName(entry.Collection), entry.Sprite);

    private TownData Page => this.GetUpwards<TownData>()!;

    public void OnRowClick()
    {
        // The index is looked up at the click, since a search may have moved the entry after the
        // row was shown.
        if (shown is not null) Page.Picked!.Press(Page.Found.IndexOf(shown), range: false);
    }

    void IDoubleClicked.OnDoubleClick()
    {
        if (shown is not null) Page.Picked!.DoubleClick(Page.Found.IndexOf(shown));
    }
}
