/*
 * Turns the pointer into a cell of a layered mahjong layout, previews a tile there each frame, and
 * adds or removes tiles on clicks. LevelEditor keeps the layout and a list of drawn copies that
 * must match it index for index, so a change to one is made to the other too or ends in
 * RefreshLayout. The window's buttons hand their work to LevelEditor.Instance, which answers
 * through Say, ShowActive and UpdateNumTiles. Hidden layers are only unseen: their tiles stay in
 * the layout and are saved with it.
 */
using Larkmoor.MiniGames.Mahjong;

namespace Larkmoor.Utilities;

/// <summary>Draws boards of mahjong: a click lays a tile into the chosen layer, a click with the right button takes the one that lies there.</summary>
public sealed class LevelEditor : MonoBehaviourExSingleton<LevelEditor>
{
    /// <summary>
    /// Counted in cells from the middle of the board, so At lets through x from -19 to 18 and y
    /// from -8 to 7.
    /// </summary>
    private const int Width = 38, Height = 16;
    /// <summary>
    /// A cell is half a tile each way, so a tile spans two by two cells and can lie half a tile off
    /// its neighbours.
    /// </summary>
    private const float CellWidth = TileVision.BodyWidth / 2f, CellHeight = TileVision.BodyHeight / 2f;

    public SceneObject? TilePrefab, previewTile;

    /// <summary>The cells of the chosen layer.</summary>
    public SceneObject? grid;

    /// <summary>Takes the clicks.</summary>
    public SceneObject? table;

    /// <summary>Holds all layers.</summary>
    public Transform? board;

    /// <summary>In the order of the layout's.</summary>
    private readonly List<SceneObject> tiles = [];
    private readonly HashSet<int> hidden = [];
    private Layout layout = new();
    private int curGrid;
    private LevelEditorViewController? levelEditorView;

    public Layout Layout => layout;
    public const int Layers = 8;

    protected override void WhenCreated()
    {
        base.WhenCreated();
        instance = this;
    }

    protected override void WhenStarted()
    {
        var sink = table!.AddInputSinkIfNeeded();
        sink.OnDown += _ => At(PointerCell(), AddTile);
        sink.OnRDown += _ => At(PointerCell(), RemoveTileAt);
        levelEditorView = InstancesManager.WindowsManager.CreateWindow<LevelEditorViewController>(new LevelEditorStarter())?.View;
        levelEditorView?.Show();
        // Comes after the window is made, or the toggle of layer 0 would not be marked.
        ShowGrid(0);
        UnPreviewTile();
        if (DesignFiles.Load<Layout>(LoadableResources.LayoutsPath, LevelEditorWindow.Scratch) is { } last) layout = last;
        RefreshLayout();
    }

    protected override void EachFrame() => At(PointerCell(), PreviewTile);

    private void At((int X, int Y) cell, Action<int, int, int> act)
    {
        if (cell is { X: >= -Width / 2 and < Width / 2, Y: >= -Height / 2 and < Height / 2 }) act(cell.X, cell.Y, curGrid);
        else UnPreviewTile();
    }

    private (int, int) PointerCell()
    {
        if (InstancesManager.SceneLayersManager.SceneCamera is not { } camera) return default;
        // Takes off the shift that PlaceOf adds for the layer. Rounding puts the middle of a cell
        // at a whole multiple of its size: 3.4 cells from the centre gives cell 3, and a tile laid
        // there has its middle at 3.5, over cells 3 and 4.
        var place = board!.PointToLocal(camera.ScreenToWorld(RawInput.MousePosition.ToVector3())) - curGrid * TileVision.Snap;
        return ((int)MathF.Round(place.X / CellWidth), (int)MathF.Round(place.Y / CellHeight));
    }

    /// <summary>A tile covers its cell, and those to the right and above.</summary>
    private static Vector3 PlaceOf(int x, int y, int layer, int order) =>
        new Vector3((x + 0.5f) * CellWidth, (y + 0.5f) * CellHeight, order * 0.001f - layer) + layer * TileVision.Snap;

    public void AddTile(int x, int y, int layer)
    {
        if (!layout.IsFreeCell(x, y, layer)) return;
        var tile = new Tile(x, y, layer) { OrderInLayer = 0 };
        layout.Tiles.Add(tile);
        // Layers count from 0: a tile on layer 3 raises the count to 4, one on a lower layer
        // leaves it.
        layout.LayersCount = Math.Max(layout.LayersCount, layer + 1);
        DrawTile(tile);
    }

    /// <summary>Takes the tile that covers a cell.</summary>
    private void RemoveTileAt(int x, int y, int layer) => _ = RemoveTile(x, y, layer) || RemoveTile(x - 1, y, layer) || RemoveTile(x - 1, y - 1, layer) || RemoveTile(x, y - 1, layer);

    /// <summary>
    /// Finds a tile only by its lower left cell. RemoveTileAt therefore tries the four cells from
    /// which a tile could cover the clicked one, up to the first hit: with a tile at (4, 2), a
    /// click on (5, 3) misses at (5, 3) and (4, 3), then hits at (4, 2).
    /// </summary>
    public bool RemoveTile(int x, int y, int layer)
    {
        var index = layout.Tiles.FindIndex(tile => tile.X == x && tile.Y == y && tile.Layer == layer);
        if (index < 0) return false;
        layout.Tiles.RemoveAt(index);
        // The index found in the layout serves the drawn list too. The layout goes first, because
        // EraseTile shows its count.
        EraseTile(index);
        return true;
    }

    public void PreviewTile(int x, int y, int layer)
    {
        previewTile!.Active = layout.IsFreeCell(x, y, layer);
        previewTile.Transform.LocalPosition = PlaceOf(x, y, layer, 0);
    }

    public void UnPreviewTile() => previewTile!.Active = false;

    public void SetActiveLayer(int layer) => ShowGrid(layer);

    public void ShowGrid(int i)
    {
        curGrid = Math.Clamp(i, 0, Layers - 1);
        // On layer 2 the grid's depth is -1.5 before the snap, between tiles of order 0 on this
        // layer at -2 and on the one below at -1.
        grid!.Transform.LocalPosition = curGrid * TileVision.Snap + new Vector3(0, 0, 0.5f - curGrid);
        levelEditorView?.ShowActive(curGrid);
    }

    public void SetVisible(int layer, bool visible)
    {
        if (visible) hidden.Remove(layer);
        else hidden.Add(layer);
        UpdateVisibleLayers();
    }

    private void UpdateVisibleLayers()
    {
        // Pairs by position alone, so it is right only while both lists have the same order.
        foreach (var (tile, drawn) in layout.Tiles.Zip(tiles)) drawn.Active = !hidden.Contains(tile.Layer);
    }

    public void DrawTile(Tile tile)
    {
        var copy = SceneObject.Copy(TilePrefab!, board!.SceneObject);
        // A layer is one unit of depth and an order a thousandth, so the cap keeps a tile within
        // its layer: order 1500 on layer 2 gives 0.999 - 2 = -1.001, short of the -1 where layer 1
        // begins.
        copy.Transform.LocalPosition = PlaceOf(tile.X, tile.Y, tile.Layer, Math.Min(tile.OrderInLayer, 999));
        copy.Active = !hidden.Contains(tile.Layer);
        copy.SetSceneLayerRecursively();
        tiles.Add(copy);
        levelEditorView?.UpdateNumTiles(layout.Tiles.Count);
    }

    public void EraseTile(int index)
    {
        tiles[index].DestroyNow();
        tiles.RemoveAt(index);
        levelEditorView?.UpdateNumTiles(layout.Tiles.Count);
    }

    /// <summary>Writes the layout, and says so.</summary>
    public void Save(string name)
    {
        // Needed when writing fails: the name goes back then, while the centring and the new order
        // stay.
        var before = layout.Name;
        layout.Name = name;
        layout.Centralize();
        Reorder();
        var problem = DesignFiles.Save(LoadableResources.LayoutsPath, name, layout);
        if (problem is not null) layout.Name = before;
        levelEditorView?.Say(problem ?? (layout.FindFlaw() is { } flaw ? $"Saved, but {flaw}." : "Saved. The next build takes it."));
    }

    /// <summary>What is there stays until something else has been read.</summary>
    public void Load(string name)
    {
        var read = DesignFiles.Load<Layout>(LoadableResources.LayoutsPath, name);
        // The "and" binds first: a layout with tiles is refused for a mistake, an empty one is
        // taken in spite of it.
        if (read is null || read.FindMistake() is not null && read.Tiles is not [])
        {
            levelEditorView?.Say($"There is no layout '{name}' that can be read.");
            return;
        }
        layout = read;
        // Refresh changes only the buttons, so the set is emptied here, and before the tiles are
        // drawn, since DrawTile asks it.
        hidden.Clear();
        levelEditorView?.Refresh();
        RefreshLayout();
        levelEditorView?.Say(name);
    }

    public void Clear()
    {
        layout = new Layout();
        RefreshLayout();
    }

    public void Reorder()
    {
        layout.CalcNeisForTiles();
        layout.OrderTilesInLayers();
        RefreshLayout();
    }

    /// <summary>Draws all tiles anew.</summary>
    public void RefreshLayout()
    {
        foreach (var tile in tiles) tile.DestroyNow();
        tiles.Clear();
        // With an empty layout DrawTile never runs, and the old number would stay.
        levelEditorView?.UpdateNumTiles(0);
        foreach (var tile in layout.Tiles) DrawTile(tile);
        UpdateVisibleLayers();
    }
}

public sealed class LevelEditorStarter() : WindowStarter<LevelEditorViewController>("MiniGames/MahjongLevelEditor", "MahjongLevelEditor");

/// <summary>The buttons of the editor.</summary>
public sealed class LevelEditorViewController : LevelEditorWindow
{
    public UILabel? NumTilesLabel;

    /// <summary>Which layer is drawn on, and which are seen; from the bottom up.</summary>
    public List<Toggle> ActiveLayoutToggles = [];
    public List<VisibilityButton> VisibilityButtons = [];

    private static LevelEditor Editor => LevelEditor.Instance!;

    protected override string? KeepWork() => DesignFiles.Save(LoadableResources.LayoutsPath, Scratch, Editor.Layout);

    public void OnSaveClick() => Editor.Save(SaveInput!.Text.Trim());
    public void OnLoadClick() => Editor.Load(LoadInput!.Text.Trim());
    /// <summary>
    /// FindIndex gives -1 when no toggle is on, which becomes layer 0.
    /// </summary>
    public void OnSetActiveLayoutChanged() => Editor.SetActiveLayer(Math.Max(ActiveLayoutToggles.FindIndex(static toggle => toggle.Value), 0));
    public void Reorder() => Editor.Reorder();
    public void OnClearClick() => Editor.Clear();

    public void OnPlayClick()
    {
        // A mistake keeps the round from starting, whereas Save only reports a flaw. Play runs the
        // action after mounting the location and before launching the scene.
        if (Editor.Layout.FindMistake() is { } mistake) Say($"Nobody can play it: {mistake}.");
        else Play(MiniGames.MiniGameType.Mahjong, static () => MahjongController.Instance!.Info.Trial = new Layout(Editor.Layout));
    }

    public void UpdateNumTiles(int n) => NumTilesLabel!.Text = $"Num tiles: {n}";
    /// <summary>
    /// Set without a notice, so that showing the layer does not choose it again. The list needs a
    /// toggle for every layer up to Layers - 1.
    /// </summary>
    public void ShowActive(int layer) => ActiveLayoutToggles[layer].Set(true, notify: false);

    /// <summary>All layers are seen again.</summary>
    public void Refresh()
    {
        foreach (var button in VisibilityButtons) button.SetVisible(true);
    }
}

/// <summary>Hides a layer, so that those below can be worked on.</summary>
public sealed class VisibilityButton : MonoBehaviourEx
{
    private const float Hidden = 0.3f;

    /// <summary>The layer.</summary>
    public int ID;
    public UIWidget? BackGround;

    private bool visible = true;

    public void OnClick()
    {
        SetVisible(!visible);
        LevelEditor.Instance!.SetVisible(ID, visible);
    }

    /// <summary>
    /// Changes the button alone; OnClick tells the editor afterwards, with the state already
    /// flipped.
    /// </summary>
    public void SetVisible(bool shown) => BackGround!.Alpha = (visible = shown) ? 1 : Hidden;
}
