using Newtonsoft.Json;

namespace Larkmoor.MiniGames.Mahjong;

/// <summary>The shape of a board: where tiles lie and how they are stacked.</summary>
[JsonObject(MemberSerialization.OptIn)]
public sealed class Layout
{
    [JsonProperty] private int layersCount;
    [JsonProperty] private List<Tile> tiles = [];
    [JsonProperty] private string? name;
    [JsonProperty] private int randomSeed = 42;

    public Layout() { }

    /// <summary>A board to play on: tiles of its own, which know their neighbours.</summary>
    public Layout(Layout source)
    {
        (name, layersCount, randomSeed) = (source.name, source.layersCount, source.randomSeed);
        tiles = source.tiles.ConvertAll(static tile => new Tile(tile));
        CalcNeisForTiles();
    }

    public List<Tile> Tiles => tiles;
    public int LayersCount { get => layersCount; set => layersCount = value; }
    public string? Name { get => name; set => name = value; }
    public int RandomSeed { get => randomSeed; set => randomSeed = value; }

    /// <summary>None when there is no such board, or its text is none.</summary>
    public static Layout? Load(string name) =>
        LoadableResources.Load<TextAsset>(LoadableResources.LayoutsPath + name) is { } file ? Serialization.DeSerializeFromData<Layout>(file.Text) : null;

    /// <summary>Why nobody could play on it; none when all is well.</summary>
    public string? FindMistake()
    {
        if (tiles is null or []) return "it has no tiles";
        foreach (var (i, tile) in tiles.Index())
        {
            if (tile.Layer < 0 || tile.Layer >= layersCount) return $"the tile at {tile.X}, {tile.Y} lies in layer {tile.Layer} of {layersCount}";
            for (var j = 0; j < i; j++)
                if (tiles[j].Layer == tile.Layer && tile.Overlaps(tiles[j].X, tiles[j].Y)) return $"two tiles overlap at {tile.X}, {tile.Y} in layer {tile.Layer}";
        }
        return null;
    }

    /// <summary>Why it cannot be part of the game; none when it can.</summary>
    public string? FindFlaw()
    {
        if (FindMistake() is { } mistake) return mistake;
        if (tiles.Count % 2 != 0) return $"{tiles.Count} tiles are an odd number";
        if (tiles.Find(tile => tile.Layer > 0 && !tiles.Exists(tile.IsUpTo)) is { } loose) return $"the tile at {loose.X}, {loose.Y} in layer {loose.Layer} rests on nothing";
        var board = new Layout(this);
        return Enumerable.Range(0, MahjongGame.MostDeals).Any(seed => new FaceDeal(board, MahjongGame.UniqueTileImageCount, seed).Run()) ? null : "it cannot be cleared";
    }

    public void CalcNeisForTiles()
    {
        var layers = Enumerable.Range(0, layersCount).Select(static _ => new List<Tile>()).ToArray();
        foreach (var tile in tiles)
        {
            layers[tile.Layer].Add(tile);
            tile.LeftNeis.Clear();
            tile.RightNeis.Clear();
            tile.UpNeis.Clear();
            tile.DownNeis.Clear();
        }
        foreach (var layer in layers)
            foreach (var (i, first) in layer.Index())
                for (var j = i + 1; j < layer.Count; j++)
                    if (first.IsLeftTo(layer[j])) Join(first, layer[j]);
                    else if (first.IsRightTo(layer[j])) Join(layer[j], first);
        for (var i = 1; i < layersCount; i++)
            foreach (var tile in layers[i])
                foreach (var below in layers[i - 1])
                {
                    if (!tile.IsUpTo(below)) continue;
                    tile.DownNeis.Add(below);
                    below.UpNeis.Add(tile);
                }

        static void Join(Tile left, Tile right)
        {
            left.RightNeis.Add(right);
            right.LeftNeis.Add(left);
        }
    }

    /// <summary>Moves the board so that its middle is at 0, 0.</summary>
    public void Centralize()
    {
        if (tiles.Count == 0) return;
        var (minX, minY) = (tiles.Min(static t => t.X), tiles.Min(static t => t.Y));
        var (x, y) = (minX + (tiles.Max(static t => t.X) - minX) / 2, minY + (tiles.Max(static t => t.Y) - minY) / 2);
        foreach (var tile in tiles) (tile.X, tile.Y) = (tile.X - x, tile.Y - y);
    }

    /// <summary>Sorts the tiles by layer, and in each from the upper left, which lies behind.</summary>
    public void OrderTilesInLayers()
    {
        tiles = [.. tiles.OrderBy(static t => t.Layer).ThenBy(static t => t.Y - t.X)];
        foreach (var (i, tile) in tiles.Index()) tile.OrderInLayer = i;
    }

    public bool IsFreeCell(int x, int y, int layer) => !tiles.Exists(tile => tile.Layer == layer && tile.Overlaps(x, y));
}
