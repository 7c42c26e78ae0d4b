/*
 * Fills a book page with a thousand generated finds, a search over them, a picture with its story
 * and a progress bar. Init makes the finds and subscribes to the row list; WhenStarted then runs
 * the first search and chooses the first find. The list Finds shows only what is in found, and its
 * RowShown event asks for the content of a row by its index there. A click on a FindRow goes up to
 * Choose, which marks the row and shows the find.
 */
using System.Numerics;
using Engine;

namespace Larkmoor.Demos;

/// <summary>A book in which every control of the interface is at work.</summary>
public sealed class InterfaceSample : ViewController
{
    private const int FindCount = 1000, MostPoints = 500;
    private static readonly string[] collections = ["Atlases/pictures/toy", "Atlases/pictures/tool", "Atlases/pictures/music"];
    private static readonly string[] places = ["in the attic", "at the harbour", "in the curio shop", "in the bakery", "in the old theatre", "in the clock tower"];

    public RowList? Finds;
    public TextInput? Search;
    public UISprite? Picture;
    public UILabel? Title, Story, Points;
    public ChoiceList? Places;
    public ProgressBar? Mastery;

    private readonly List<Find> finds = [], found = [];
    private Find? chosen;
    private float points = 340;

    public override void Init()
    {
        base.Init();
        var all = collections.Select(c => Assets.Load<SpriteCollection>(c)!).SelectMany(c => c.SpriteNames.Select(name => (Collection: c, Name: name))).ToList();
        for (var i = 0; i < FindCount; i++)
        {
            // The step has no factor in common with the number of pictures, so that all come up before any comes again.
            var (collection, name) = all[i * 89 % all.Count];
            // Steps of 7 through six places come to one place further each time. The count stays
            // within 1 to 12: for i = 3, 15 % 12 = 3 gives 4.
            finds.Add(new Find(i + 1, collection, name, places[i * 7 % places.Length], 1 + i * 5 % 12));
        }
        // Compares with chosen each time a row is shown, so the mark is right even if the find was
        // chosen while it had no row.
        if (Finds is not null) Finds.RowShown += (row, i) => row.Get<FindRow>()!.Show(found[i], found[i] == chosen);
        foreach (var place in places) Places?.Add(place);
        Places?.Choose(0, false);
    }

    protected override void WhenStarted()
    {
        OnSearch("");
        Choose(finds[0]);
    }

    public void OnSearch(string text)
    {
        found.Clear();
        found.AddRange(finds.Where(f => f.Title.Contains(text, StringComparison.CurrentCultureIgnoreCase)));
        // Set only after found is refilled, because rows read found by index.
        Finds!.Count = found.Count;
    }

    public void OnPractiseClick()
    {
        // From 340 the clicks lead to 400, 460 and 500, as the last step is cut off at the top;
        // the next goes back to 0.
        var next = points >= MostPoints ? 0 : Math.Min(points + 60, MostPoints);
        // Stops a run still under way. ShowPoints has kept points at the value on show, so the new
        // run goes on from there without a jump.
        Tweens.Cancel(SceneObject);
        Tweens.Value(SceneObject, points, next, 0.5f, ShowPoints).Ease(Easing.OutQuad);
    }

    /// <summary>
    /// Both buttons only close the box, and the back button counts as the second.
    /// </summary>
    public void OnLetterClick() => MessageBox.ShowMessageBox(this, new MessageBoxViewController.MessageBoxInformation(
        "", static bag => bag.MessageBox.Close(), "ID_Text_Yes", static bag => bag.MessageBox.Close(), "ID_Text_No",
        MessageBoxViewController.BackButtonActionSource.Second, useRedColorForRight: false)
    {
        messageText = "“Whoever finds the brass key may keep the music box.” Will you look for it?",
    });

    public void OnCloseClick() => Close();

    public void Choose(Find find)
    {
        // The old row must lose its mark before chosen is replaced, or it could no longer be
        // looked up.
        RowOf(chosen)?.Mark(false);
        chosen = find;
        RowOf(find)?.Mark(true);
        (Picture!.Atlas, Picture.SpriteName) = (find.Collection, find.Sprite);
        Title!.Text = find.Title;
        Story!.Text = $"Found {find.Place} and put on page {find.Number}.";
    }

    /// <summary>The row that shows a find at present.</summary>
    private FindRow? RowOf(Find? find) => find is null ? null : Finds![found.IndexOf(find)]?.Get<FindRow>();

    /// <summary>
    /// Called by the tween with each value on its way, and the only place that writes points after
    /// the start.
    /// </summary>
    private void ShowPoints(float now)
    {
        points = now;
        Mastery!.Value = now / MostPoints;
        Points!.Text = $"{now:0} / {MostPoints}";
    }
}

/// <summary>A thing that was found.</summary>
public sealed record Find(int Number, SpriteCollection Collection, string Sprite, string Place, int Count)
{
    /// <summary>
    /// Looked up once, when the find is made, so searching does not look it up again.
    /// </summary>
    public string Title { get; } = LocalizationManager.GetLocalizedString($"ID_Text_Picture_{Sprite}", true);
}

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
        // A row has no find until Show is first called; a click before that does nothing.
        if (shown is not null) this.GetUpwards<InterfaceSample>()?.Choose(shown);
    }
}
