namespace Larkmoor;

/// <summary>A book in which every control of the interface is at work.</summary>
public sealed class InterfaceSample : SceneComponent
{
    private const int FindCount = 1000;
    private static readonly string[] collections = ["Atlases/pictures/toy", "Atlases/pictures/tool", "Atlases/pictures/food", "Atlases/pictures/music"];
    private static readonly string[] places = ["the attic", "the harbour", "the curio shop", "the bakery", "the old theatre", "the clock tower"];

    public RowList? Finds;
    public TextInput? Search;
    public UISprite? Picture;
    public UILabel? Title, Story;

    private readonly List<Find> finds = [], found = [];

    protected override void WhenCreated()
    {
        var all = collections.Select(c => Assets.Load<SpriteCollection>(c)!).SelectMany(c => c.SpriteNames.Select(name => (Collection: c, Name: name))).ToList();
        for (var i = 0; i < FindCount; i++)
        {
            // The step has no factor in common with the number of pictures, so that all come up before any comes again.
            var (collection, name) = all[i * 89 % all.Count];
            finds.Add(new Find(i + 1, collection, name, places[i * 7 % places.Length], 1 + i * 5 % 12));
        }
        if (Finds is not null) Finds.RowShown += (row, i) => row.Get<FindRow>()!.Show(found[i]);
        WindowMotion.Open(this.Get<UIPanel>()!);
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
        Finds!.Count = found.Count;
    }

    public void OnCloseClick() => WindowMotion.Close(this.Get<UIPanel>()!, () => SceneObject.DestroyLater());

    public void Choose(Find find)
    {
        (Picture!.Atlas, Picture.SpriteName) = (find.Collection, find.Sprite);
        Title!.Text = find.Title;
        Story!.Text = $"Found in {find.Place}, and put on page {find.Number} of the book.";
    }
}

/// <summary>A thing that was found.</summary>
public sealed record Find(int Number, SpriteCollection Collection, string Sprite, string Place, int Count)
{
    public string Title { get; } = char.ToUpperInvariant(Sprite[0]) + Sprite[1..].Replace('-', ' ');
}

public sealed class FindRow : SceneComponent
{
    public UISprite? Picture;
    public UILabel? Title, Note, Count;

    private Find? shown;

    public void Show(Find find)
    {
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
