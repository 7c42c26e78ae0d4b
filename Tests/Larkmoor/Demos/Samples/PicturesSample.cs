/*
 * Shows the pictures marked for use in rows of six, loading each atlas only when a row needs it.
 * SamplePicture reads and sorts the table once, and PicturesSample cuts it into rows that never
 * mix atlases. PicturesSampleRow relies on this: it subscribes to the one atlas of its first
 * picture and fills its cells when OnAtlasLoaded is called.
 */
using Engine;

namespace Larkmoor.Demos;

/// <summary>A picture that may be hidden, and the dynamic atlas that it lies in.</summary>
public sealed record SamplePicture(string Name, string Collection, string Sprite)
{
    private static SamplePicture[]? all;

    /// <summary>Those of one atlas follow each other.</summary>
    public static IReadOnlyList<SamplePicture> All => all ??=
    [
        .. Assets.Load<TextAsset>("pictures")!.Text.Split('\n').Skip(1).Select(static line => line.Split('\t')).Where(static cells => cells.Length > 3 && cells[3] == "yes")
            .Select(static cells => new SamplePicture(cells[1], "pictures/" + cells[2], SpriteOf(cells[1]))).OrderBy(static p => p.Collection, StringComparer.Ordinal),
    ];

    /// <summary>
    /// Lower-cases the name and joins its parts with hyphens: "Cat's Toy (Red)" becomes
    /// "cat-s-toy-red".
    /// </summary>
    private static string SpriteOf(string name) =>
        string.Join('-', name.ToLowerInvariant().Split([' ', ',', '\'', '’', '-', '.', '(', ')'], StringSplitOptions.RemoveEmptyEntries));
}

/// <summary>A long list of pictures. Their atlases come and go with the rows in view.</summary>
public sealed class PicturesSample : ViewController
{
    public RowList? list;

    private readonly List<SamplePicture[]> rows = [];

    protected override void WhenStarted()
    {
        // Chunks are cut within a group: 14 pictures of one atlas make rows of 6, 6 and 2, and the
        // next atlas begins a new row.
        foreach (var group in SamplePicture.All.GroupBy(static p => p.Collection)) rows.AddRange(group.Chunk(PicturesSampleRow.Cells));
        list!.RowShown += (row, i) => row.Get<PicturesSampleRow>()!.Show(rows[i]);
        list.Count = rows.Count;
    }
}

public sealed class PicturesSampleRow : SceneComponent, IAtlasLoadedCallback
{
    public const int Cells = 6;

    public UISprite[] pictures = [];

    private SamplePicture[] shown = [];
    private string collection = "";

    public void Show(SamplePicture[] next)
    {
        shown = next;
        if (next[0].Collection == collection)
        {
            // The atlas may still be null if it is loading; OnAtlasLoaded then fills the row from
            // the newest shown.
            Fill(pictures[0].Atlas);
            return;
        }
        // Gives up the former atlas first, while collection still holds its name.
        DynamicResourcesManager.Instance.UnsubscribeName(collection, this);
        collection = next[0].Collection;
        // Clears the old pictures before the request, so that this cannot wipe out what the
        // callback fills in.
        Fill(null);
        DynamicResourcesManager.Instance.LoadCollectionByNameAsync(collection, this, loadInBackground: true);
    }

    public void OnAtlasLoaded(SpriteCollection? loaded) => Fill(loaded);

    protected override void WhenDestroyed() => DynamicResourcesManager.Instance.UnsubscribeName(collection, this);

    private void Fill(SpriteCollection? atlas)
    {
        for (var i = 0; i < pictures.Length; i++)
        {
            pictures[i].Atlas = atlas;
            pictures[i].SpriteName = i < shown.Length ? shown[i].Sprite : "";
            // Hides the whole cell around a picture that a short row does not need.
            pictures[i].Transform.Parent!.SceneObject.Active = i < shown.Length;
        }
    }
}
