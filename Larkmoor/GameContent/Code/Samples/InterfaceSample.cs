/*
 * A book of 1000 invented finds, made from the sprites of four collections, with a searchable list
 * and a page for the chosen one. All finds stay in one list, and those that match the search are
 * copied to a second, whose indices are the row numbers. Rows are filled when the list shows them.
 * A click on a row climbs to the book, whose Choose moves the mark and fills the page. The book
 * also opens and closes windows and moves a bar of points.
 */
namespace Larkmoor;

/// <summary>A book in which every control of the interface is at work.</summary>
public sealed class InterfaceSample : SceneComponent
{
    private const int FindCount = 1000, MostPoints = 500;
    private static readonly string[] collections = ["Atlases/pictures/toy", "Atlases/pictures/tool", "Atlases/pictures/food", "Atlases/pictures/music"];
    private static readonly string[] places = ["the attic", "the harbour", "the curio shop", "the bakery", "the old theatre", "the clock tower"];

    public RowList? Finds;
    public TextInput? Search;
    public UISprite? Picture;
    public UILabel? Title, Story, Points;
    public ChoiceList? Places;
    public ProgressBar? Mastery;
    public SceneObject? Letter;

    private readonly List<Find> finds = [], found = [];
    private Find? chosen;
    private float points = 340;

    protected override void WhenCreated()
    {
        var all = collections.Select(c => Assets.Load<SpriteCollection>(c)!).SelectMany(c => c.SpriteNames.Select(name => (Collection: c, Name: name))).ToList();
        for (var i = 0; i < FindCount; i++)
        {
            // The step has no factor in common with the number of pictures, so that all come up before any comes again.
            var (collection, name) = all[i * 89 % all.Count];
            // Places come in turn, since 7 leaves 1 when divided by 6. Counts run from 1 to 12:
            // for i = 5 the place is number 5 and the count is 1 + 25 % 12 = 2.
            finds.Add(new Find(i + 1, collection, name, places[i * 7 % places.Length], 1 + i * 5 % 12));
        }
        // This is attached before WhenStarted sets the number of rows, so that the first rows are
        // filled too. The mark is worked out at each showing, because the chosen find can turn up
        // in another row after a search.
        if (Finds is not null) Finds.RowShown += (row, i) => row.Get<FindRow>()!.Show(found[i], found[i] == chosen);
        // Cuts off the first four characters and raises the next: "the attic" becomes "Attic". A
        // new place must therefore begin with "the ".
        foreach (var place in places) Places?.Add(char.ToUpperInvariant(place[4]) + place[5..]);
        Places?.Choose(0, false);
    }

    protected override void WhenStarted()
    {
        // The search comes first, because Choose looks for its row among the finds that matched.
        OnSearch("");
        Choose(finds[0]);
    }

    public void OnSearch(string text)
    {
        found.Clear();
        found.AddRange(finds.Where(f => f.Title.Contains(text, StringComparison.CurrentCultureIgnoreCase)));
        // The count is set last, so that rows shown because of it read from the new matches.
        Finds!.Count = found.Count;
    }

    public void OnPractiseClick()
    {
        // From 340, clicks lead to 400, 460 and 500, where the last step is cut short, and then
        // back to 0.
        var next = points >= MostPoints ? 0 : Math.Min(points + 60, MostPoints);
        // Without this, a tween still running would go on writing the points alongside the new
        // one. The new one starts from the value reached so far.
        Tweens.Cancel(SceneObject);
        Tweens.Value(SceneObject, points, next, 0.5f, ShowPoints).Ease(Easing.OutQuad);
    }

    public void OnLetterClick()
    {
        var letter = Open(Letter!, Transform.Parent!.SceneObject);
        // Each copy of the letter gets handlers bound to itself, so several open letters close one
        // by one.
        foreach (var name in (ReadOnlySpan<string>)["left", "right", "Frame/close"]) letter.Child(name)!.Get<Button>()!.Clicks.Add(() => Close(letter));
    }

    public void OnCloseClick() => Close(SceneObject);

    /// <summary>Puts a window over all others.</summary>
    public static SceneObject Open(SceneObject template, SceneObject root)
    {
        var window = SceneObject.Copy(template, root);
        // The background is copied into the window and so goes away with it.
        SceneObject.Copy(Assets.Load<SceneObject>("GUI/WindowBackground")!, window);
        UIPanel.BringForward(window);
        WindowMotion.Open(window.Get<UIPanel>()!);
        return window;
    }

    /// <summary>
    /// The window is destroyed only when its closing motion reports its end; otherwise the motion
    /// would not be seen.
    /// </summary>
    private static void Close(SceneObject window) => WindowMotion.Close(window.Get<UIPanel>()!, () => window.DestroyLater());

    /// <summary>The row that shows a find at present.</summary>
    private FindRow? RowOf(Find? find) => find is null ? null : Finds![found.IndexOf(find)]?.Get<FindRow>();

    private void ShowPoints(float now)
    {
        points = now;
        Mastery!.Value = now / MostPoints;
        Points!.Text = $"{now:0} / {MostPoints}";
    }

    public void Choose(Find find)
    {
        // The old mark must go before chosen changes, as the row is looked up by it. A find
        // without a row at present is skipped here and gets its mark when its row is shown.
        RowOf(chosen)?.Mark(false);
        chosen = find;
        RowOf(find)?.Mark(true);
        (Picture!.Atlas, Picture.SpriteName) = (find.Collection, find.Sprite);
        Title!.Text = find.Title;
        Story!.Text = $"Found in {find.Place} and put on page {find.Number}.";
    }
}

/// <summary>A thing that was found.</summary>
public sealed record Find(int Number, SpriteCollection Collection, string Sprite, string Place, int Count)
{
    /// <summary>
    /// Made once from the sprite's name, which must not be empty: "tin-drum" becomes "Tin drum".
    /// </summary>
    public string Title { get; } = char.ToUpperInvariant(Sprite[0]) + Sprite[1..].Replace('-', ' ');
}

/// <summary>
/// A row of the list. It remembers the find it was last given, so that a click can hand it to the
/// book above it in the scene.
/// </summary>
public sealed class FindRow : SceneComponent
{
    public UISprite? Picture;
    public UILabel? Title, Note, Count;

    private Find? shown;

    public void Mark(bool chosen) => this.Get<Button>()!.NormalSprite = chosen ? "list-row-selected" : "list-row";

    public void Show(Find find, bool chosen)
    {
        Mark(chosen);
        shown = find;
        (Picture!.Atlas, Picture.SpriteName) = (find.Collection, find.Sprite);
        Title!.Text = find.Title;
        Note!.Text = $"No. {find.Number} · {find.Place}";
        Count!.Text = find.Count.ToString();
    }

    public void OnRowClick()
    {
        if (shown is not null) this.GetUpwards<InterfaceSample>()?.Choose(shown);
    }
}
